// One aircraft of the player: its screen, and from there the equipment of each place.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/economy/item_lines.h"

namespace game {

class MainMenu_Aircraft : public ZoFsmState {
public:
    void SetAircraft(std::string i_AircraftId, int i_SlotIndex) { // before it is entered
        m_AircraftId = std::move(i_AircraftId);
        m_SlotIndex = i_SlotIndex;
    }

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void OpenEquipment(const ItemLine& i_Line);
    void CloseEquipment();
    std::string m_AircraftId;
    int m_SlotIndex = 0;
    Listening m_WhileHere;
};

} // namespace game
