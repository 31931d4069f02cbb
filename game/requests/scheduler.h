// The menu's background work, one thing at a time: collecting finished matches, showing what was won, refreshing offers.
//
//   auto request = std::make_shared<ScheduledCustomActionRequest>([this] { ShowNews(); });
//   request->priority = RequestsSchedulerUtility::GetBasePriority(RequestsSchedulerUtility::Scope::Leagues);
//   m_News = RequestsScheduler::PushRequestMain(request);            // m_News.Cancel() when the screen is left
//
//   m_Pause = RequestsScheduler::PauseMain();                        // nothing new begins as long as it is kept
//   m_Pause = {};
//
// What is due first runs first, and within the same moment what has the higher priority. The first in the row holds up the
// others until it is due. Other kinds of requests are in scheduled_requests.h; a new one derives from ScheduledRequestBase.
#pragma once

#include "engine/text/date_time.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

class ScheduledRequest {
public:
    std::string requestName;                     // for the log
    std::optional<DateTime> timestamp;           // due from then on; without one: now, to the second
    std::optional<DateTime> expirationTimestamp; // not begun any more from then on
    int32_t priority = 0;
    bool bShowActivityIndicator = false;

    virtual ~ScheduledRequest() = default;
    bool bCanceled() const { return m_bCanceled; }
    bool IsExpired(DateTime i_Now) const { return expirationTimestamp && i_Now >= *expirationTimestamp; }
    void Cancel(); // what has begun goes on, and tells nobody

protected:
    friend class RequestsScheduler;
    virtual Routine Execution() = 0; // calls back before it ends
    virtual void ForgetCallbacks() = 0;

private:
    bool m_bCanceled = false;
};

// Calls back at most once.
template <class Result>
class ScheduledRequestBase : public ScheduledRequest {
public:
    std::function<void(const Result& i_Result)> successCallback;
    std::function<void()> failCallback;

protected:
    void CompleteWithSuccess(const Result& i_Result) {
        auto callback = std::move(successCallback);
        ForgetCallbacks();
        if (callback) callback(i_Result);
    }
    void CompleteWithFail() {
        auto callback = std::move(failCallback);
        ForgetCallbacks();
        if (callback) callback();
    }
    void ForgetCallbacks() override {
        successCallback = nullptr;
        failCallback = nullptr;
    }
};

// Names a request that waits or runs.
class ScheduledRequestHandle {
public:
    ScheduledRequestHandle() = default;
    explicit ScheduledRequestHandle(const std::shared_ptr<ScheduledRequest>& i_Request) : m_Request(i_Request) {}
    bool IsNull() const { return m_Request.expired(); } // it is done, was dropped, or never was
    void Cancel() {
        if (auto request = m_Request.lock()) request->Cancel();
        m_Request.reset();
    }

private:
    std::weak_ptr<ScheduledRequest> m_Request;
};

struct RequestsSchedulerUtility {
    enum class Scope : int32_t { Default, Leagues, Milestone };
    static int32_t GetBasePriority(Scope i_Scope) {
        return i_Scope == Scope::Leagues ? 2000 : i_Scope == Scope::Milestone ? -1000 : 0;
    }
};

class RequestsScheduler : public QSingleton<RequestsScheduler> {
public:
    using Request = std::shared_ptr<ScheduledRequest>;
    using Pause = std::shared_ptr<const void>;

    void Initialize();
    void Restart(); // forgets everything, also what runs; older pauses hold no more
    void Uninitialize();
    bool bInitialized() const { return m_bInitialized; }

    [[nodiscard]] Pause KeepPaused() const { return m_Pause; }
    bool bScheduledRequestsQueueRunning() const { return m_bInitialized && m_Pause.use_count() == 1; }
    int scheduledRequestsCount() const { return int(m_Queue.size()); }

    ScheduledRequestHandle PushRequest(const Request& i_Request);
    ScheduledRequestHandle PushRequest(const Request& i_Request, float i_DelaySeconds);
    void ExecuteImmediate(const Request& i_Request); // past the queue, which waits meanwhile

    static constexpr Main<&RequestsScheduler::Initialize> InitializeMain{};
    static constexpr Main<&RequestsScheduler::Restart> RestartMain{};
    static constexpr Main<&RequestsScheduler::Uninitialize> UninitializeMain{};
    static constexpr Main<&RequestsScheduler::KeepPaused> PauseMain{};
    static constexpr Main<&RequestsScheduler::bScheduledRequestsQueueRunning> bScheduledRequestsQueueRunningMain{};
    static constexpr Main<&RequestsScheduler::scheduledRequestsCount> scheduledRequestsCountMain{};
    static constexpr Main<&RequestsScheduler::ExecuteImmediate> ExecuteImmediateMain{};
    static ScheduledRequestHandle PushRequestMain(const Request& i_Request) {
        auto* scheduler = instance();
        return scheduler ? scheduler->PushRequest(i_Request) : ScheduledRequestHandle();
    }
    static ScheduledRequestHandle PushRequestMain(const Request& i_Request, float i_DelaySeconds) {
        auto* scheduler = instance();
        return scheduler ? scheduler->PushRequest(i_Request, i_DelaySeconds) : ScheduledRequestHandle();
    }

protected:
    void OnAppPaused(bool i_bPaused) override;

private:
    DateTime synchronizedNow(); // whole seconds, the same all through a frame
    Routine ProcessRequests();
    Routine ExecuteNow(Request i_Request);
    Routine Execute(Request i_Request);
    Request TakeNext();

    bool m_bInitialized = false;
    std::vector<Request> m_Queue; // in the order in which they will run
    Pause m_Pause;                // whoever else has a copy holds the queue
    Pause m_AppPause;
    RoutineHandle m_Processing;
    int m_SynchronizedNowFrame = -1;
    DateTime m_SynchronizedNow;
};

} // namespace game
