// Everything about aircraft: the tree of all of them, one of them alone, its equipment, and who stands in the hangar. Each is a
// state in here; going back leads the way that one came, and at last home.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/economy/hangar/item_lines.h"

namespace game {

class MainMenu_Aircrafts : public ZoFsmState {
public:
    static constexpr const char *s_State_Aircraft = "Aircraft", *s_State_Equipment = "Equipment",
                                *s_State_TechTree = "TechTree", *s_State_HangarSetup = "AircraftSelection",
                                *s_State_Traits = "Traits", *s_State_Paints = "Paints";

    // What the states in here show. They hand it to each other.
    struct Choice {
        std::string aircraftId;
        int slotIndex = -1;   // where the aircraft stands, or would go
        ItemLine place;       // of the aircraft, whose equipment is looked at
        std::string traitId;  // of the aircraft, which is looked at; none: one that can be unlocked
        bool bFromTop = true; // the tree is shown from its beginning
    };
    Choice choice;

    void Open(std::string i_AircraftId, int i_SlotIndex); // before it is entered; no aircraft: the tree
    void ShowAircraft(const std::string& i_AircraftId);   // with the slot that it stands in, or the first free one
    void GoBack();                                        // one step, or home
    std::string startingStateName() const override {
        return choice.aircraftId.empty() ? s_State_TechTree : s_State_Aircraft;
    }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;
};

} // namespace game
