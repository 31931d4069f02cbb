// The four battle chests along the bottom of the home screen. One at a time is unlocked. What is ready opens with a click; a
// click on another shows what may be in it, and the ways to it: patience, gold and vouchers.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/purchase.h"
#include "game/menu/home/chest_popup.h"
#include "game/titledata/store/chests.h"

namespace game {

class UIElement_FeatureButton;

class UIElement_Chests_Slot : public UIElementBase {
public:
    void SetSlot(int i_Slot) { m_Slot = i_Slot; } // from 1
    void Refresh();
    void Rest() {
        if (m_Button) m_Button->Rest();
    }
    EventPort<int>& onClickEvent() { return m_OnClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int m_Slot = 0;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_Name, m_Line, m_Tier, m_Price;
    Ref<AtlasImage> m_Icon;
    Ref<SceneObject> m_PriceRow, m_Dot;
    Ref<UISwitchController> m_Switch; // layer "default": "empty", "waiting", "unlocking", "ready"
    Listening m_WhileEnabled;
    Event<int> m_OnClickEvent;
};

// Beside the chests: the way to those that the market sells, with a sign while it has one for nothing.
class UIElement_ChestsShortcut : public UIElementBase {
public:
    void Refresh(); // also whether it is there
    EventPort<>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<UIElement_FeatureButton> m_Button;
    Ref<UISwitchController> m_Switch; // layer "default": "none", "free", "vip"
    Listening m_WhileEnabled;
    Event<> m_OnSelectedEvent;
};

class UIContent_Chests : public UIContent {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    int SlotToPointAt() const; // 0: none
    void RefreshSlots();
    void OnSlotClick(int i_Slot);
    void OpenPopup(int i_Slot); // 0: closes it
    void OnAction(ChestAction i_Action);
    void WatchFilm(int i_Slot);
    void Open(int i_Slot, int i_Price); // 0: it is ready
    void ShortenWait(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters);
    void ShowContent(const PTD_Chest& i_Chest, int i_Slot, const std::vector<Reward>& i_Rewards);
    bool ShowsRewards() const { return !m_Shown.expired(); }
    Ref<Transform> PlaceOf(int i_Slot) const;
    std::vector<Ref<UIElement_Chests_Slot>> m_UiChestsSlots;
    Ref<UIElement_Chests_Slot_Popup> m_Popup;
    Ref<UIElement_ChestsShortcut> m_Shortcut;
    Ref<ZoNGUIButtonHandle> m_Background; // below the popup: a touch beside it closes it
    double m_NextRefresh = 0;
    PurchasePage m_Page;
    std::weak_ptr<const void> m_Shown; // rewards that the player looks at; whoever shows them holds it
};

} // namespace game
