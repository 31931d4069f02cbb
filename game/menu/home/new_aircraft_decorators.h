// These decorators celebrate in a quiet moment of the menu: a tier that has opened, and aircraft that have just become
// the player's. Each waits for its turn behind the other work of the menu.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/requests/scheduler.h"

namespace game {

class FsmStateDecorator_TierUnlocked : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void CheckUnlockedTier();
    ScheduledRequestHandle m_RequestHandle;
    Listening m_WhileHere;
};

class FsmStateDecorator_UnlockedAircraft : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void ScheduleRequest();
    ScheduledRequestHandle m_RequestHandle;
    Listening m_WhileHere;
};

} // namespace game
