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
    const std::string& aircraftId() const { return m_AircraftId; }
    EventPort<const ItemLine&>& onItemSelectedEvent() { return m_OnItemSelectedEvent.port(); }
    EventPort<const std::string&>& onAircraftSelectedEvent() { return m_OnAircraftSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void UpdateUI();
    Ref<ListView> m_Items, m_Stats;
    std::vector<Ref<UIElement_Hangar_Slot>> m_Others;
    Ref<TextLabel> m_Line;
    std::string m_AircraftId;
    std::vector<ItemLine> m_Lines;
    std::vector<std::string> m_Hangar;
    Event<const ItemLine&> m_OnItemSelectedEvent;
    Event<const std::string&> m_OnAircraftSelectedEvent;
};

} // namespace game
