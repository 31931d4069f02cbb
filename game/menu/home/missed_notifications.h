// What came due while the game was closed is told once, in one line over the hangar. It holds up nobody.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class FsmStateDecorator_MissedNotifications : public ZoFsmStateDecorator { // of the hangar
protected:
    void OnStateStep(float) override;
    void OnStateExit() override;

private:
    RoutineHandle m_Showing;
};

} // namespace game
