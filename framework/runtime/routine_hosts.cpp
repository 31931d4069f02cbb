/*
 * Lets work run where it belongs: actions from other threads wait in a locked queue for the
 * owner's poll, and routines run on a component, with an optional callback at their end.
 */
#include "framework/runtime/routine_hosts.h"

namespace framework {

void ZoThreadDispatcher::Run(std::function<void()> i_Action) {
    if (ManagesThisThread()) {
        i_Action();
        return;
    }
    std::lock_guard lock(m_QueueLock);
    m_Queue.push_back(std::move(i_Action));
}

void ZoThreadDispatcher::PollJobs() {
    if (!ManagesThisThread()) return;
    {
        // The lock covers only the handover, so other threads can go on queueing while actions
        // run. What an exception leaves in m_Cache stays ahead of newer work at the next poll.
        std::lock_guard lock(m_QueueLock);
        for (auto& action : m_Queue) m_Cache.push_back(std::move(action));
        m_Queue.clear();
    }
    while (!m_Cache.empty()) {
        auto action = std::move(m_Cache.front());
        m_Cache.pop_front(); // one that throws must not run again
        if (action) action();
    }
}

static Routine Perform(Routine i_Routine, std::function<void()> i_OnComplete) {
    co_await std::move(i_Routine);
    if (i_OnComplete) i_OnComplete();
}
void ZoStaticCoroutine::DoCoroutine(Routine i_Coroutine, std::function<void()> i_OnComplete) {
    StartRoutine(Perform(std::move(i_Coroutine), std::move(i_OnComplete)));
}

RoutineHandle ZoCoroutineWithData::StartRoutine() {
    // With a host, OnRoutineStop is therefore called on each start, the first included.
    StopRoutine();
    if (m_Host) m_Host->StartRoutine(MakeRoutine(), m_Routine);
    return m_Routine;
}
void ZoCoroutineWithData::StopRoutine() {
    if (!m_Host) return;
    OnRoutineStop();
    m_Routine.Stop();
}

} // namespace framework

template struct engine::Class<framework::ZoStaticCoroutine>;
