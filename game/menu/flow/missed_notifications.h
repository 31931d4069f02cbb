// What came due while the game was closed, that a comrade waits in his lobby, and that the last battle broke off with the game, is
// told once, in one line over the hangar. It holds up nobody.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

// Shows them in the hangar.
class FsmStateDecorator_MissedNotifications : public ZoFsmStateDecorator {
public:
    EventPort<>& onLobbySelectedEvent() { return m_OnLobbySelectedEvent.port(); }

protected:
    void OnStateEnter() override;
    void OnStateStep(float) override;
    void OnStateExit() override;

private:
    int m_Frames = 0; // that the hangar is seen: the first ones may take seconds
    bool m_bBattleBrokeOff = false;
    RoutineHandle m_Showing;
    Event<> m_OnLobbySelectedEvent;
};

} // namespace game
