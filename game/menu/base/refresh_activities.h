// Asks the backend how things are with passes, events and wars: when the next change is due, and when something has opened that may
// have begun. Of the states in which that may happen under the player's eyes.
#pragma once

#include "game/menu/base/queued_work.h"

namespace game {

// Before the menu opens, so that its buttons are there at once. Who answers too late is not waited for: the decorator takes it.
Routine FetchActivities();

class FsmStateDecorator_RefreshActivities : public QueuedWork {
protected:
    void OnStateEnter() override;
    void OnStateStep(float) override;
    void OnStateExit() override;

private:
    double m_NextLook = 0;
    Listening m_WhileHere;
};

} // namespace game
