#include "game/menu/base/queued_work.h"

#include "game/app/common_popups.h"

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
    m_Working.Stop();
    StartRoutine(Holding(std::move(i_Work)), m_Working);
}
void QueuedWork::OnStateExit() {
    CancelQueued();
    m_Working.Stop();
    m_Asking = {};
}

void QueuedWork::AskToRetry(const char* i_Category, const char* i_Code, std::function<void()> i_Retry) {
    m_Asking = RequestsScheduler::PauseMain();
    Ref<QueuedWork> self = this;
    CommonPopups::ShowErrorPopupRetryQuit(i_Category, i_Code, "", [self, i_Retry] {
        if (!self || !std::exchange(self->m_Asking, {})) return; // the state was left
        i_Retry();
    });
}

} // namespace game
