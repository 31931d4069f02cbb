// The pass: the road of its rewards, the premium side above and everybody's below, and the tasks that bring points.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "framework/ui/widgets/toggles.h"
#include "game/menu/base/purchase.h"
#include "game/menu/events/task_row.h"
#include "game/meta/events/battle_pass.h"

namespace game {

class UIElement_Reward;
class UIElement_Road;
class UIElement_Sticker;

// One reward of a step: everybody's, or that of the premium side.
class UIElement_BattlePass_Side : public UIElementBase {
public:
    void SetReward(const PTD_BattlePass::Step& i_Step, bool i_bPremium);
    EventPort<const std::string&, bool>& onClaimEvent() { return m_OnClaimEvent.port(); } // of the step, on which side
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_StepId;
    bool m_bPremium = false;
    Ref<UIElement_Reward> m_Reward;
    Ref<ZoNGUIButtonHandle> m_Button, m_BuyButton;
    // Layer "state": "locked", "reached", "claimed", "nothing"; without the premium side "closed", and "offered" once it is reached.
    Ref<UISwitchController> m_Switch;
    Listening m_WhileEnabled;
    Event<const std::string&, bool> m_OnClaimEvent;
};
class UIElement_BattlePass_Step : public UIElementBase {
public:
    void SetStep(const PTD_BattlePass::Step& i_Step, int i_Number);
    UIElement_BattlePass_Side* free() const { return m_Free.get(); }
    UIElement_BattlePass_Side* premium() const { return m_Premium.get(); }
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Number;
    Ref<UIElement_BattlePass_Side> m_Free, m_Premium;
};

class UIContent_BattlePass : public UIContent_Screen {
public:
    EventPort<const PlayerTask&>& onTaskSelectedEvent() { return m_OnTaskSelectedEvent.port(); } // he wants to do it
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    struct ListedTask {
        std::string groupId;
        BattlePass::Task own;
    };
    void ShowTab(int i_Tab);
    void Refresh();
    void ShowHead();
    void ShowGroups();
    void ShowTimes(); // of the groups
    void PickGroup(UIElement_TaskGroupToggle& i_Tab);
    void ShowTasks();
    void ShowTask(UIElement_Task& o_Row, const ListedTask& i_Task);
    void GoToTask(UIElement_Task& i_Row);
    void UnlockTask(UIElement_Task&) { OpenPremiumSide(); }
    void WatchFilm(UIElement_Task& i_Row);
    void Claim(const std::string& i_StepId, bool i_bPremium);
    void ClaimLoop();
    void AskToBuy(const std::string& i_Title, const std::string& i_Message, int32_t i_Price,
                  const CloudScriptFunctionKey& i_Function, const Json& i_Parameters);
    void BuyNext();
    void BuyPremium(bool i_bExtended);
    void OpenPremiumSide(); // in the cheapest way that is sold
    PurchasePage m_Page;
    std::vector<ListedTask> m_Tasks;
    std::map<const UIElement_Task*, ListedTask> m_ShownTasks; // by row
    int m_Tab = 0;
    std::string m_GroupId; // whose tasks are listed
    std::vector<Ref<UIElement_TaskGroupToggle>>
        m_GroupTabs; // as many as the player has had, in the order of his groups
    uint64_t m_SeenVersion = 0;
    double m_NextTime = 0;
    Ref<TextureImage> m_Picture; // of the theme
    Ref<UIElement_Tabs> m_Tabs;
    Ref<UIElement_NotificationCounter> m_TasksBadge; // a film would finish one
    Ref<SceneObject> m_RewardsPage, m_TasksPage;
    Ref<FlowTable> m_Groups;
    Ref<UIElement_Road> m_Road;
    Ref<ListView> m_TaskList;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<TextLabel> m_Side, m_AfterLast; // whether the premium side is his; what comes again and again
    Ref<TextLabel> m_Points, m_NextPrice, m_PremiumPrice, m_ExtendedPrice, m_ExtendedLabel, m_Loop;
    Ref<UIElement_Sticker> m_PremiumSticker, m_ExtendedSticker;
    Ref<ZoNGUIButtonHandle> m_NextButton, m_PremiumButton, m_ExtendedButton, m_LoopButton;
    Event<const PlayerTask&> m_OnTaskSelectedEvent;
};

} // namespace game
