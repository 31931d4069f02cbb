// Home: the player's aircraft, and the way into battle.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MainMenu_Hangar : public ZoFsmState {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void OnBattleSelected() { m_OnBattleSelectedEvent.Raise(); }
    Event<> m_OnBattleSelectedEvent;
};

} // namespace game
