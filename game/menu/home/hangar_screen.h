// The plates over the hangar: at each parking place the name of the aircraft that stands there, or a plus where one could.
// Clicking the aircraft itself does the same as clicking its plate.
#pragma once

#include "engine/ui/pointer.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/prices.h"

namespace game {

class HangarSlotsManager;
class UIElement_NotificationCounter;

class UIElement_Hangar_Slot : public UIElementBase {
public:
    void Init(int i_SlotIndex) { m_SlotIndex = i_SlotIndex; }
    void SetEmpty();
    void SetOccupied(const std::string& i_AircraftId, bool i_bSelected = false);
    void SetForSale(const Price& i_Price);
    void SetPointedAt(bool i_bPointedAt); // the mouse is over its aircraft
    bool IsOccupied() const { return m_bOccupied; }
    EventPort<int>& onClickEvent() { return m_OnClickEvent.port(); } // the index of the slot
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int m_SlotIndex = 0;
    bool m_bOccupied = false;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_Name, m_Line;
    Ref<Gauge> m_Upgrades;
    Ref<Visual> m_Rarity; // a stroke in its colour
    Ref<SceneObject> m_UpgradableMark;
    Ref<UIElement_NotificationCounter> m_Rewards; // It counts the rewards of the aircraft's mastery that wait.
    Ref<UISwitchController>
        m_Switch; // layers "default": "occupied", "empty", "selected", and "upgrades": "some", "all"
    Listening m_WhileEnabled;
    Event<int> m_OnClickEvent;
};

class UIContent_Hangar : public UIContent {
public:
    EventPort<int>& onAirplaneSelected() { return m_OnAirplaneSelected.port(); }
    EventPort<int>& onEmptySlotSelected() { return m_OnEmptySlotSelected.port(); }

    void RefreshSlots();
    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void UpdatePositions();
    void OnSlotClick(int i_SlotIndex);
    int SlotUnderMouse() const; // whose aircraft it points at; -1: none
    void PointAt(int i_SlotIndex);
    Ref<UIElement_Hangar_Slot> m_SlotTemplate;
    Ref<SceneObject> m_Background;
    std::vector<Ref<UIElement_Hangar_Slot>> m_HangarSlots;
    int m_PointedAt = -1;
    bool m_bMouseOverHangar = false; // and over no widget
    Event<int> m_OnAirplaneSelected, m_OnEmptySlotSelected;
};

} // namespace game
