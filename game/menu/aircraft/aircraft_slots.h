// The places of the hangar in a row: who stands in each, which one can be bought, and which comes later. The aircraft screen
// shows the hangar as it is, the hangar's setup the one that is being planned.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/records/prices.h"

namespace game {

class UIElement_Aircraft_Slot : public UIElementBase {
public:
    void SetSlotId(int i_SlotId) { m_SlotId = i_SlotId; }
    void SetFree();
    void SetOccupied(const std::string& i_AircraftId);
    void SetUnlockable(const Price& i_Price, const std::string& i_Condition);
    void SetLocked();
    void SetSelected(bool i_bSelected); // raised, and with a frame
    EventPort<int>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void SetState(const char* i_State, const std::string& i_Name, const std::string& i_Tip = "");
    int m_SlotId = 0;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name;
    Ref<AtlasImage> m_Coin;
    Ref<SceneObject> m_Edge;
    Ref<Transform> m_Body;
    Ref<UISwitchController> m_Switch; // layer "default": "free", "occupied", "unlockable", "locked"
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<int> m_OnSelectedEvent;
};

class UIElement_Aircraft_SlotList : public UIElementBase {
public:
    // Slot by slot; an empty id is a free one. What lies beyond the last is for sale, or locked, or not there at all.
    void SetSlots(const std::vector<std::string>& i_AircraftIds, bool i_bMore = true);
    void SelectSlot(int i_SlotId);                                                 // -1: none
    void PointAtFreeSlot(bool i_bPoint);                                           // the first one, for a beginner
    EventPort<int>& onSlotSelectedEvent() { return m_OnSlotSelectedEvent.port(); } // one that is the player's
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Layout();
    void OnSelected(int i_SlotId);
    Ref<UIElement_Aircraft_Slot> m_SlotTemplate;
    std::vector<Ref<UIElement_Aircraft_Slot>> m_SlotList;
    int m_Owned = 0;
    Listening m_WhileEnabled;
    Event<int> m_OnSlotSelectedEvent;
};

} // namespace game
