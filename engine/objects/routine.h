// Frame-resumed routines: functions that wait for frames, seconds or each other without blocking.
//
//   Routine Loader::Load(std::string i_Url) {          // parameters by value: the caller's may be gone
//       co_await NextFrame{};
//       co_await Seconds{0.5};                         // game time; RealSeconds ignores the time scale
//       co_await Until{[this] { return m_bDone; }};    // asked at once, then every frame
//       co_await Fade(1.f);                            // another routine, to its end; its error arrives here
//       co_await m_OtherHandle;                        // one that was started elsewhere
//       co_await m_Answer;                             // what a callback brings, see Answer
//       const bool bGood = co_await Login();           // a RoutineFor<bool>, which ends with co_return true or false
//   }
//   component.StartRoutine(Load(url), m_Handle);       // the handle is stored before the first segment runs
//
// The first segment runs inside the call that starts a routine. A routine may stop itself, or the one that waits
// for it: it still runs on to its next wait, and only then is anything released. Stopping a routine stops the one
// it waits for. What a routine holds by value is released when it ends, is stopped, or its host goes away.
// g++ 12 destroys the temporaries of a co_await expression twice: capture by reference there, or name the lambda on
// the line before.
#pragma once

#include "engine/time/clock.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

namespace engine {

class RoutineHandle;

// What a suspended routine waits for. Without a condition: the next frame.
struct Wait {
    std::function<bool()> condition;
    bool bAskNow = false;
    bool bEndOfFrame = false;
};

struct NextFrame {
    operator Wait() const { return {}; }
};
struct EndOfFrame {
    operator Wait() const { return {{}, false, true}; }
};
struct Until { // no aggregate, and no captures that need a destructor
    template <class F>
    Until(F&& i_Condition) : condition(i_Condition) {
        static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>,
                      "capture by reference: the routine outlives its wait");
    }
    std::function<bool()> condition;
    operator Wait() const { return {condition, true}; }
};
struct Seconds {
    double seconds;
    operator Wait() const {
        return {[end = Clock::time + seconds] { return Clock::time >= end; }};
    }
};
struct RealSeconds {
    double seconds;
    operator Wait() const {
        return {[end = Clock::unscaledTime + seconds] { return Clock::unscaledTime >= end; }};
    }
};

// An answer that a callback brings and a routine waits for. A second or late answer does nothing; one that comes inside
// the request call is fine. Copies share the answer, so the callback may outlive the routine.
template <class T>
class Answer {
public:
    void operator()(T i_Value) const {
        if (!*m_Value) *m_Value = std::move(i_Value);
    }
    bool IsReady() const { return m_Value->has_value(); }
    const T& value() const { return m_Value->value(); }
    void Reset() { m_Value = std::make_shared<std::optional<T>>(); }
    operator Wait() const {
        return {[value = m_Value] { return value->has_value(); }, true};
    }

private:
    std::shared_ptr<std::optional<T>> m_Value = std::make_shared<std::optional<T>>();
};

class Routine;
template <class T>
class RoutineFor;

// What a routine waits for, and what has come of it.
struct RoutinePromise {
    Wait wait;
    std::unique_ptr<Routine> child; // the routine this one waits for
    std::shared_ptr<void> answer;   // which that one gives
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    struct Suspend {
        RoutinePromise* promise;
        bool bReady;
        bool await_ready() const noexcept { return bReady; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const {
            if (auto childError = std::exchange(promise->error, nullptr)) std::rethrow_exception(childError);
        }
    };
    template <class T>
    struct SuspendFor : Suspend {
        T await_resume() const {
            Suspend::await_resume();
            return *std::static_pointer_cast<T>(this->promise->answer);
        }
    };
    Suspend await_transform(Wait i_Wait) {
        wait = std::move(i_Wait);
        return {this, wait.bAskNow && wait.condition()};
    }
    Suspend await_transform(const RoutineHandle& i_Other);
    Suspend await_transform(Routine i_Child);
    template <class T>
    SuspendFor<T> await_transform(RoutineFor<T> i_Child);
};

class Routine {
public:
    struct promise_type : RoutinePromise {
        Routine get_return_object() { return Routine(*this); }
        void return_void() {}
    };

    template <class Promise>
    explicit Routine(Promise& i_Promise)
        : m_Handle(std::coroutine_handle<Promise>::from_promise(i_Promise)), m_Promise(&i_Promise) {}
    Routine(Routine&& i_Other) noexcept : m_Handle(std::exchange(i_Other.m_Handle, {})), m_Promise(i_Other.m_Promise) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() { Release(); }

    // Runs on if what it waits for has come; true once finished or stopped. An error that nobody caught ends it
    // and is thrown to the caller.
    bool Step() {
        if (IsFinished() || m_bStepping) return IsFinished();
        m_bStepping = true;
        if (IsReady(*m_Promise)) m_Handle.resume();
        m_bStepping = false;
        auto error = m_Handle.done() ? std::exchange(m_Promise->error, nullptr) : nullptr;
        if (m_bStopped) Release();
        if (error) std::rethrow_exception(error);
        return IsFinished();
    }
    void Stop() {
        if (m_bStepping)
            m_bStopped = true; // it, or one it waits for, is running: let it reach its wait
        else
            Release();
    }
    bool IsFinished() const { return !m_Handle || m_Handle.done(); }

    // The wait that holds it up, however deep; none when finished.
    const Wait* waitingFor() const {
        if (IsFinished()) return nullptr;
        return m_Promise->child ? m_Promise->child->waitingFor() : &m_Promise->wait;
    }

private:
    bool IsReady(RoutinePromise& i_Promise) {
        try {
            if (i_Promise.child ? !i_Promise.child->Step() : i_Promise.wait.condition && !i_Promise.wait.condition())
                return false;
        } catch (...) {
            i_Promise.error = std::current_exception(); // rethrown where the waiting routine goes on
        }
        i_Promise.child = nullptr;
        return !m_bStopped;
    }
    void Release() {
        if (m_Handle) std::exchange(m_Handle, {}).destroy();
    }

    std::coroutine_handle<> m_Handle;
    RoutinePromise* m_Promise; // in the frame behind the handle
    bool m_bStepping = false;
    bool m_bStopped = false;
};

// A routine that ends with an answer for the one that waits for it.
template <class T>
class RoutineFor {
public:
    struct promise_type : RoutinePromise {
        std::shared_ptr<T> given = std::make_shared<T>();
        RoutineFor get_return_object() { return RoutineFor(*this); }
        void return_value(T i_Answer) { *given = std::move(i_Answer); }
    };

private:
    friend struct RoutinePromise;
    explicit RoutineFor(promise_type& i_Promise) : m_Routine(i_Promise), m_Promise(&i_Promise) {}
    Routine m_Routine;
    promise_type* m_Promise;
};

inline RoutinePromise::Suspend RoutinePromise::await_transform(Routine i_Child) {
    wait = {};
    auto routine = std::make_unique<Routine>(std::move(i_Child));
    const bool bDone = routine->Step(); // throws straight into the routine that awaits it
    if (!bDone) child = std::move(routine);
    return {this, bDone};
}
template <class T>
RoutinePromise::SuspendFor<T> RoutinePromise::await_transform(RoutineFor<T> i_Child) {
    answer = i_Child.m_Promise->given;
    return {await_transform(std::move(i_Child.m_Routine))};
}

// Names a started routine. Copies name the same one; a finished or never started one is ignored.
class RoutineHandle {
public:
    bool IsRunning() const;
    void Stop();

    struct Entry; // the engine's
private:
    friend class RoutineList;
    std::shared_ptr<Entry> m_Entry;
};

inline RoutinePromise::Suspend RoutinePromise::await_transform(const RoutineHandle& i_Other) {
    return await_transform(Wait{[other = i_Other] { return !other.IsRunning(); }, true});
}

enum class RoutineLife { UntilDisabled, UntilDestroyed };

} // namespace engine
