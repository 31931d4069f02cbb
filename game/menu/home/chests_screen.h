// The four battle chests along the bottom of the home screen. One at a time is unlocked; what is ready opens with a click, and
// gold ends any wait.
#pragma once

#include "framework/ui/handles.h"
#include "framework/ui/ui_content.h"
#include "framework/ui/ui_element.h"
#include "game/app/game_ui.h"

namespace game {

class UIElement_Chests_Slot : public UIElementBase {
public:
    void SetSlot(int i_Slot) { m_Slot = i_Slot; } // from 1
    void Refresh();
    EventPort<int>& onClickEvent() { return m_OnClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int m_Slot = 0;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_Name, m_Line;
    Ref<UISwitchController> m_Switch; // layer "default": "empty", "waiting", "unlocking", "ready"
    Listening m_WhileEnabled;
    Event<int> m_OnClickEvent;
};

class UIContent_Chests : public UIContent {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void RefreshSlots();
    void OnSlotClick(int i_Slot);
    void StartUnlock(int i_Slot);
    void AskToOpenNow(int i_Slot);
    void Open(int i_Slot, int i_Price);
    Ref<Transform> PlaceOf(int i_Slot) const; // 0: it is ready
    std::vector<Ref<UIElement_Chests_Slot>> m_UiChestsSlots;
    double m_NextRefresh = 0;
    std::weak_ptr<const void> m_Busy; // an action that has not ended; whoever carries it out holds it
};

} // namespace game
