// Background work that belongs to a state of the menu. It waits its turn in the scheduler while the state is shown; what is
// shown or applied when the turn has come holds up all others; and leaving the state gives everything back.
//
//   class FsmStateDecorator_News : public QueuedWork {
//       void OnStateEnter() override { Queue(m_Request); }            // whose callback calls  Handle(ShowNews(...))
//   };
#pragma once

#include "framework/runtime/fsm.h"
#include "game/requests/scheduler.h"

namespace game {

class QueuedWork : public ZoFsmStateDecorator {
protected:
    void OnStateExit() override; // who overrides it calls the base
    void Queue(const RequestsScheduler::Request& i_Request) {
        m_Waiting.push_back(RequestsScheduler::PushRequestMain(i_Request));
    }
    void CancelQueued();         // also of what is under way: that goes on, and its callback never comes
    void Handle(Routine i_Work); // in place of what it still handles
    bool IsHandling() const { return m_Working.IsRunning(); }

private:
    static Routine Holding(Routine i_Work);
    std::vector<ScheduledRequestHandle> m_Waiting;
    RoutineHandle m_Working;
};

} // namespace game
