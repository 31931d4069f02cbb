/*
 * Ties scheduled requests and one running routine to a menu state, and pauses the scheduler for as
 * long as that routine lives.
 */
#include "game/menu/base/queued_work.h"

namespace game {

void QueuedWork::CancelQueued() {
    for (ScheduledRequestHandle& request : m_Waiting) request.Cancel();
    m_Waiting.clear();
}
Routine QueuedWork::Holding(Routine i_Work) {
    const RequestsScheduler::Pause pause = RequestsScheduler::PauseMain(); // goes with the routine, however that ends
    co_await std::move(i_Work);
}
void QueuedWork::Handle(Routine i_Work) {
    // The old work ends first, and its pause with it.
    m_Working.Stop();
    StartRoutine(Holding(std::move(i_Work)), m_Working);
}
void QueuedWork::OnStateExit() {
    CancelQueued();
    m_Working.Stop();
}

} // namespace game
