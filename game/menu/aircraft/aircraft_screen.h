// One of the player's aircraft: what it carries at the left, what it can do at the right, and the others in the hangar below.
// The model stands in the middle and can be turned.
#pragma once

#include "framework/ui/screen.h"
#include "game/common/namespace.h"
#include "game/economy/item_lines.h"

namespace game {

class UIElement_Hangar_Slot;

class UIContent_Aircraft : public UIContent_Screen {
public:
    void SetAircraft(const std::string& i_AircraftId);
    void SetSlot(int i_SlotIndex) { m_Slot = i_SlotIndex; } // where one in reserve would go
    const std::string& aircraftId() const { return m_AircraftId; }
    EventPort<const ItemLine&>& onItemSelectedEvent() { return m_OnItemSelectedEvent.port(); }
    EventPort<const std::string&>& onAircraftSelectedEvent() { return m_OnAircraftSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void UpdateUI();
    void OnPlace();
    Ref<ListView> m_Items, m_Stats;
    std::vector<Ref<UIElement_Hangar_Slot>> m_Others;
    Ref<TextLabel> m_Line;
    Ref<ZoNGUIButtonHandle> m_PlaceButton;
    Ref<TextLabel> m_PlaceLabel;
    std::string m_AircraftId;
    int m_Slot = 0;
    std::vector<ItemLine> m_Lines;
    std::vector<std::string> m_Owned; // those in the hangar first
    Event<const ItemLine&> m_OnItemSelectedEvent;
    Event<const std::string&> m_OnAircraftSelectedEvent;
};

} // namespace game
