// The skill trees: a tab for each tier, the tree with a panel for the chosen skill beside it, and the battles of the day below. Or
// in place of the tree the list of all skills that can still get better. The screen tells what was clicked; its state asks the
// backend.
#pragma once

#include "engine/ui/scroll.h"
#include "engine/ui/sparks.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/app/game_ui.h"
#include "game/menu/aircraft/drawable.h"
#include "game/menu/aircraft/skill_widgets.h"

namespace game {

class UIElement_NotificationCounter;
class UIElement_SkillTree_DailyBattles;

class UIElement_SkillTree_Tier
    : public UIElementBase { // beside a tab: how far the tier's tree is, and what can be had now
public:
    void Show(int i_Tier);
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label;
    Ref<Gauge> m_Bar;
    Ref<UIElement_NotificationCounter> m_Badge;
    Ref<UISwitchController> m_Switch; // layer "default": "default", "maxed"
};

class UIContent_SkillTree_Tree : public UIContent_Screen {
public:
    void Choose(int i_Tier, const std::string& i_SkillId); // no skill: the first that can be unlocked now
    int tier() const { return m_Tier; }
    UIElement_Drawable* Find(const std::string& i_SkillId) const; // where its wheel is; none: it isn't shown
    // Nothing, when another tier has been chosen meanwhile.
    void ShowUnlocked(int i_Tier, const std::string& i_SkillId); // with a flourish
    void ShowDraw(int i_Tier, const std::string& i_SkillId, const std::vector<float>& i_Values,
                  const Price& i_Kept = {});

    EventPort<const std::string&>& onUnlockEvent() { return m_OnUnlockEvent.port(); }
    EventPort<const std::string&, const UIElement_Drawable::Offer&>& onDrawEvent() { return m_OnDrawEvent.port(); }
    EventPort<>& onTierSelectedEvent() { return m_OnTierSelectedEvent.port(); }
    EventPort<int32_t>& onClaimEvent() { return m_OnClaimEvent.port(); } // of a step of the day's battles
    EventPort<int32_t>& onBonusEvent() { return m_OnBonusEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

    static std::vector<int> TiersWithTree(); // that are open to the player

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void ShowTabs();
    void PlaceTree();
    void ShowPanel();
    void ShowList(bool i_bList);
    void FillList();
    void Listen(UIElement_Drawable& i_Widget);
    void OnUnlock(UIElement_Drawable& i_Widget) { m_OnUnlockEvent.Raise(i_Widget.data().id); }
    void OnDraw(UIElement_Drawable& i_Widget, const UIElement_Drawable::Offer& i_Offer) {
        m_OnDrawEvent.Raise(i_Widget.data().id, i_Offer);
    }

    int m_Tier = 0;
    std::string m_SkillId;
    bool m_bList = false;
    std::vector<std::string> m_Listed; // that can get better: an order that stays while they are drawn
    uint64_t m_SeenVersion = 0;
    int m_SeenWidth = 0, m_SeenHeight = 0;

    Ref<UIElement_Tabs> m_Tabs;
    std::vector<Ref<UIElement_SkillTree_Tier>> m_TierTabs;
    Ref<Visual> m_Tree;
    Ref<UIElement_SkillTree_Lines> m_Lines;
    Ref<UIElement_SkillTree_Node> m_Pattern;
    std::vector<Ref<UIElement_SkillTree_Node>> m_Nodes;
    Ref<UIElement_Drawable> m_Panel;
    Ref<ListView> m_List;
    Ref<SceneObject> m_ListEmpty;
    Ref<TextLabel> m_Tokens, m_ListLabel;
    Ref<ZoNGUIButtonHandle> m_ListButton;
    Ref<Sparks> m_Sparks;
    ScreenHold m_Flourish; // the next press would buy a draw where "Unlock" stood
    Ref<UIElement_SkillTree_DailyBattles> m_DailyBattles;
    Event<const std::string&> m_OnUnlockEvent;
    Event<const std::string&, const UIElement_Drawable::Offer&> m_OnDrawEvent;
    Event<> m_OnTierSelectedEvent;
    Event<int32_t> m_OnClaimEvent, m_OnBonusEvent;
};

} // namespace game
