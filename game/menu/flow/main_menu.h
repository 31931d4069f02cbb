// The menu at rest: the hangar, and from there the feature that the player chooses. Each feature is a state in here; when it
// returns, the hangar is shown again.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MainMenu_Aircrafts;
class MainMenu_Hangar;

class Menu_MainMenu : public ZoFsmState {
public:
    static constexpr const char *s_StateName_Hangar = "Hangar", *s_StateName_Aircrafts = "Aircrafts",
                                *s_StateName_GameModeSelection = "GameModeSelection",
                                *s_StateName_Settings = "Settings";
    std::string startingStateName() const override { return s_StateName_Hangar; }
    EventPort<>& onMatchRequestedEvent() { return m_OnMatchRequestedEvent.port(); }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    void OnBattleSelected();
    void OnHangarSlotSelected(int i_SlotIndex);
    void OpenAircrafts(const std::string& i_AircraftId, int i_SlotIndex);
    Ref<MainMenu_Hangar> m_State_Hangar;
    Ref<MainMenu_Aircrafts> m_State_Aircrafts;
    Listening m_WhileHere;
    Event<> m_OnMatchRequestedEvent;
};

} // namespace game
