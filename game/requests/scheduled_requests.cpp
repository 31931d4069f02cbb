/*
 * Each body does its work, if it was given any, and then completes with success.
 */
#include "game/requests/scheduled_requests.h"

namespace game {

Routine ScheduledCustomActionRequest::Execution() {
    if (m_Function) m_Function();
    CompleteWithSuccess({});
    co_return;
}
Routine ScheduledCustomRoutineRequest::Execution() {
    if (m_Routine) {
        Routine routine = m_Routine();
        // Success is reported only once the inner routine has ended.
        co_await std::move(routine);
    }
    CompleteWithSuccess({});
}
Routine ScheduledPendingRewardsRequest::Execution() {
    CompleteWithSuccess({rewards});
    co_return;
}

} // namespace game
