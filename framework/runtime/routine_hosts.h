// Work in the right place: from any thread to the owner's, and routines for code that has no component of its own.
#pragma once

#include "framework/runtime/singleton.h"

#include <deque>
#include <mutex>
#include <thread>

namespace framework {

// What comes from the owner's thread runs at once; the rest waits until the owner polls.
class ZoThreadDispatcher {
public:
    explicit ZoThreadDispatcher(std::thread::id i_OwnerThreadId = std::this_thread::get_id())
        : m_OwnerThreadId(i_OwnerThreadId) {}
    bool ManagesThisThread() const { return std::this_thread::get_id() == m_OwnerThreadId; }
    void Run(std::function<void()> i_Action);
    void PollJobs();

private:
    std::thread::id m_OwnerThreadId;
    std::mutex m_QueueLock;
    std::deque<std::function<void()>> m_Queue, m_Cache;
};

class ZoStaticCoroutine : public ZoSingleton<ZoStaticCoroutine> {
public:
    RoutineHandle Run(Routine i_Routine) { return StartRoutine(std::move(i_Routine)); }
    void DoCoroutine(Routine i_Coroutine, std::function<void()> i_OnComplete);

    static void RunMain(Routine i_Routine) {
        if (auto* host = instance()) host->Run(std::move(i_Routine));
    }
};

// An object with one routine of its own, run by a component.
class ZoCoroutineWithData : public Tracked {
public:
    explicit ZoCoroutineWithData(Component* i_Host) : m_Host(i_Host) {}
    ~ZoCoroutineWithData() override { m_Routine.Stop(); } // it works on this object
    RoutineHandle StartRoutine();                         // stops the running one first
    void StopRoutine();

protected:
    virtual engine::Routine MakeRoutine() = 0;
    virtual void OnRoutineStop() {}

private:
    Ref<Component> m_Host;
    RoutineHandle m_Routine;
};

} // namespace framework
