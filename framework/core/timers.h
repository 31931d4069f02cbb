// Small things that their owners drive by hand: timers, a lock that several may hold, and a pool of plain objects.
#pragma once

#include "engine/objects/event.h"
#include "engine/text/date_time.h"
#include "framework/core/namespace.h"

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <vector>

namespace framework {

// Counts seconds down. A time of 0 or less is no limit.
class SimpleTimer {
public:
    using TimeEndedDelegate = std::function<void(SimpleTimer&)>;
    // Drops the limit and the callback as well; Start rewinds the time and keeps both.
    void Reset() { *this = SimpleTimer(); }
    void Start() {
        m_bStarted = true;
        m_bEnded = false;
        m_Time = 0;
    }
    // Lifting the pause also sets going a timer that was never started. It does not revive an
    // ended one, which needs Start.
    void Pause(bool i_bPaused) { m_bStarted = !i_bPaused; }
    SimpleTimer& SetTimeLimit(float i_TimeLimit) {
        m_TimeLimit = i_TimeLimit;
        return *this;
    }
    SimpleTimer& SetCallback(TimeEndedDelegate i_Callback) {
        m_Callback = std::move(i_Callback);
        return *this;
    }
    SimpleTimer& SetData(float i_TimeLimit, TimeEndedDelegate i_Callback) {
        return SetTimeLimit(i_TimeLimit).SetCallback(std::move(i_Callback));
    }
    void Update(float i_DeltaTime) {
        if (m_bEnded) return;
        if (m_bStarted) m_Time += i_DeltaTime;
        // Checked even while paused, so lowering the limit below the time already counted ends the
        // timer at the next Update.
        if (m_TimeLimit <= 0 || m_Time < m_TimeLimit) return;
        // The overshoot is dropped: with a limit of 1, 0.9 plus a step of 0.3 reads 1, not 1.2.
        m_Time = m_TimeLimit;
        m_bEnded = true;
        // The state is final before the call, so the callback may Start the timer again. It runs
        // from a copy because Reset or SetCallback inside it would otherwise destroy the function
        // being run.
        if (auto callback = m_Callback) callback(*this);
    }
    float time() const { return m_Time; }
    float timeLimit() const { return m_TimeLimit; }
    float timeLeft() const { return m_TimeLimit - m_Time; }
    // Without a limit there is nothing to divide by, so the share stays 0.
    float timeNormalized() const { return m_TimeLimit <= 0 ? 0 : m_Time / m_TimeLimit; }
    bool bStarted() const { return m_bStarted; }
    bool bEnded() const { return m_bEnded; }

private:
    TimeEndedDelegate m_Callback;
    float m_TimeLimit = 0, m_Time = 0;
    bool m_bStarted = false, m_bEnded = false;
};

// Ends at a date. After Reset that date is the earliest there is.
class RealTimeTimer {
public:
    using TimeEndedDelegate = std::function<void(RealTimeTimer&)>;
    void Reset() {
        *this = RealTimeTimer();
        // A new timer has no limit and does not end; this one has a limit that any time has
        // reached. Set another before the next Update, or it ends there.
        m_TimeLimit = DateTime::Min();
    }
    void Start(DateTime i_Time) {
        m_bStarted = true;
        m_bEnded = false;
        m_Time = i_Time;
    }
    void Pause(bool i_bPaused) { m_bStarted = !i_bPaused; }
    RealTimeTimer& SetTimeLimit(std::optional<DateTime> i_TimeLimit) {
        m_TimeLimit = i_TimeLimit;
        return *this;
    }
    RealTimeTimer& SetCallback(TimeEndedDelegate i_Callback) {
        m_Callback = std::move(i_Callback);
        return *this;
    }
    RealTimeTimer& SetData(std::optional<DateTime> i_TimeLimit, TimeEndedDelegate i_Callback) {
        return SetTimeLimit(i_TimeLimit).SetCallback(std::move(i_Callback));
    }
    void Update(DateTime i_TimeNow) {
        if (m_bEnded) return;
        // A pause only freezes the time shown. The end date does not move, so after a long pause
        // the next Update may end the timer at once.
        if (m_bStarted) m_Time = i_TimeNow;
        if (!m_TimeLimit || m_Time < *m_TimeLimit) return;
        m_Time = *m_TimeLimit;
        m_bEnded = true;
        if (auto callback = m_Callback) callback(*this);
    }
    DateTime time() const { return m_Time; }
    // Without a limit this is the current time, which makes timeLeft zero.
    DateTime timeLimit() const { return m_TimeLimit.value_or(m_Time); }
    TimeSpan timeLeft() const { return timeLimit() - m_Time; }
    bool bStarted() const { return m_bStarted; }
    bool bEnded() const { return m_bEnded; }

private:
    TimeEndedDelegate m_Callback;
    std::optional<DateTime> m_TimeLimit;
    DateTime m_Time;
    bool m_bStarted = false, m_bEnded = false;
};

// Locked while at least one holds it. Whoever asks gives its own address, or a text that names it.
class Lock {
public:
    bool locked() const { return !m_Requestors.empty() || !m_Names.empty(); }
    void ToggleLock(const void* i_Requestor, bool i_bValue) { Toggle(m_Requestors, i_Requestor, i_bValue); }
    void ToggleLock(const std::string& i_Requestor, bool i_bValue) { Toggle(m_Names, i_Requestor, i_bValue); }
    // Without this overload a literal would convert to const void* and be held by its address
    // instead of its text.
    void ToggleLock(const char* i_Requestor, bool i_bValue) { ToggleLock(std::string(i_Requestor), i_bValue); }
    template <class R>
    void Unlock(const R& i_Requestor) {
        ToggleLock(i_Requestor, false);
    }
    bool HasLock(const void* i_Requestor) const { return m_Requestors.count(i_Requestor) > 0; }
    bool HasLock(const std::string& i_Requestor) const { return m_Names.count(i_Requestor) > 0; }
    void Clear() {
        m_Requestors.clear();
        m_Names.clear(); // without a word
    }
    auto& onStateChangedEvent() { return m_OnStateChangedEvent.port(); }

private:
    template <class Set, class R>
    void Toggle(Set& io_Set, const R& i_Requestor, bool i_bValue) {
        // Only the first holder in and the last one out raise the event. If A and B lock, then A
        // and B unlock, listeners hear true at A's lock and false at B's unlock.
        bool bBefore = locked();
        if (i_bValue)
            io_Set.insert(i_Requestor);
        else
            io_Set.erase(i_Requestor);
        if (locked() != bBefore) m_OnStateChangedEvent.Raise(locked());
    }
    // Addresses serve as keys and are not followed. A holder counts once however often it asks,
    // and must unlock before it dies, or the lock stays shut.
    std::set<const void*> m_Requestors;
    std::set<std::string> m_Names;
    Event<bool> m_OnStateChangedEvent;
};

// Holds only the objects waiting for use; those handed out are not tracked. T needs a default
// constructor.
template <class T>
class Pool {
public:
    explicit Pool(int i_NumElements = 0) { Load(i_NumElements); }
    int numElements() const { return int(m_Instances.size()); }
    void Load(int i_NumElements) {
        while (i_NumElements-- > 0) m_Instances.push_back(std::make_shared<T>());
    }
    int Unload() {
        int count = numElements();
        m_Instances.clear();
        return count;
    }
    // Load alone adds to what is there: 3 waiting and Load(2) make 5, while Reload(2) leaves 2.
    void Reload(int i_NumElements) {
        Unload();
        Load(i_NumElements);
    }
    // Gives the one recycled last, in the state it was left in, so the user must reset it. An
    // empty pool makes a new one, so the result is not null.
    std::shared_ptr<T> Spawn() {
        if (m_Instances.empty()) return std::make_shared<T>();
        auto instance = std::move(m_Instances.back());
        m_Instances.pop_back();
        return instance;
    }
    // Hand an object back once only: a second time would put it in the list twice, and two users
    // could get it.
    void Recycle(std::shared_ptr<T> i_Instance) {
        if (i_Instance) m_Instances.push_back(std::move(i_Instance));
    }

private:
    std::vector<std::shared_ptr<T>> m_Instances;
};

} // namespace framework
