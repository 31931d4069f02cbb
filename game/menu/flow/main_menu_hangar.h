// Home: the player's aircraft, and the way into battle and to everything else.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MainMenu_Hangar : public ZoFsmState {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }
    EventPort<>& onGameModeSelectedEvent() { return m_OnGameModeSelectedEvent.port(); }
    EventPort<>& onSettingsSelectedEvent() { return m_OnSettingsSelectedEvent.port(); }
    EventPort<>& onTechTreeSelectedEvent() { return m_OnTechTreeSelectedEvent.port(); }
    EventPort<int>& onHangarSlotSelectedEvent() { return m_OnHangarSlotSelectedEvent.port(); }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
    Event<> m_OnBattleSelectedEvent, m_OnGameModeSelectedEvent, m_OnSettingsSelectedEvent, m_OnTechTreeSelectedEvent;
    Event<int> m_OnHangarSlotSelectedEvent;
};

} // namespace game
