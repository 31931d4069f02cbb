/*
 * Runs queued requests one after another from a single routine, which waits a frame when there is
 * nothing to take. PushRequest sorts a request into m_Queue, TakeNext hands out the first once it
 * is due, and Execute awaits it. m_Pause works as a counted token: the queue moves on only while
 * the scheduler holds the sole copy. Pushes before Initialize are dropped and return an empty
 * handle.
 */
#include "game/requests/scheduler.h"

#include "game/app/game_ui.h"
#include "game/common/game_time.h"

#include <algorithm>

namespace game {

void ScheduledRequest::Cancel() {
    if (m_bCanceled) return;
    m_bCanceled = true;
    ForgetCallbacks();
}

void RequestsScheduler::Initialize() {
    if (m_bInitialized) return;
    m_bInitialized = true;
    Restart();
}
void RequestsScheduler::Restart() {
    if (!m_bInitialized) return;
    StopAllRoutines(); // with what they run
    m_Queue.clear();
    m_Pause = std::make_shared<int>();
    StartRoutine(ProcessRequests(), m_Processing);
}
void RequestsScheduler::Uninitialize() {
    // Restart does nothing once m_bInitialized is false, so it runs first; the loop it starts anew
    // is then stopped.
    Restart();
    m_Processing.Stop();
    m_bInitialized = false;
}
void RequestsScheduler::OnAppPaused(bool i_bPaused) {
    m_AppPause = i_bPaused ? m_Pause : nullptr;
}

DateTime RequestsScheduler::synchronizedNow() {
    // One value for the whole frame lets requests pushed together tie on time, so that priority
    // decides between them.
    if (m_SynchronizedNowFrame != Clock::frame) {
        m_SynchronizedNowFrame = Clock::frame;
        m_SynchronizedNow = GameTimeUtility::Round(GameTime::utcNowMain());
    }
    return m_SynchronizedNow;
}

ScheduledRequestHandle RequestsScheduler::PushRequest(const Request& i_Request, float i_DelaySeconds) {
    // Replaces a timestamp set before and, unlike the default one, is not rounded.
    if (i_Request)
        i_Request->timestamp =
            GameTime::utcNowMain() + TimeSpan{int64_t(double(i_DelaySeconds) * double(TimeSpan::c_PerSecond))};
    return PushRequest(i_Request);
}
ScheduledRequestHandle RequestsScheduler::PushRequest(const Request& i_Request) {
    if (!m_bInitialized) return {};
    if (!i_Request) {
        Log::Warning("[RequestsScheduler] PushRequest called with a NULL request. Skip.");
        return {};
    }
    if (!i_Request->timestamp) i_Request->timestamp = synchronizedNow();
    auto after = [](const Request& a, const Request& b) { // equals keep the order in which they came
        int order = GameTimeUtility::CustomCompare(*a->timestamp, *b->timestamp);
        return order != 0 ? order < 0 : a->priority > b->priority;
    };
    // upper_bound puts it behind its equals: with priorities 2000, 0, 0 due at the same moment, a
    // new 0 becomes the fourth.
    m_Queue.insert(std::upper_bound(m_Queue.begin(), m_Queue.end(), i_Request, after), i_Request);
    return ScheduledRequestHandle(i_Request);
}

RequestsScheduler::Request RequestsScheduler::TakeNext() {
    DateTime now = GameTime::utcNowMain();
    // Cancelled requests go wherever they stand, expired ones only when they reach the front.
    std::erase_if(m_Queue, [](const Request& i_Request) { return i_Request->bCanceled(); });
    while (!m_Queue.empty() && m_Queue.front()->IsExpired(now)) m_Queue.erase(m_Queue.begin());
    if (m_Queue.empty() || *m_Queue.front()->timestamp > now) return nullptr;
    Request next = m_Queue.front();
    m_Queue.erase(m_Queue.begin());
    return next;
}

Routine RequestsScheduler::ProcessRequests() {
    for (;;) {
        Request next = bScheduledRequestsQueueRunning() ? TakeNext() : nullptr;
        if (!next) {
            co_await NextFrame{};
            continue;
        }
        Routine execution = Execute(next);
        co_await std::move(execution);
    }
}
// Taken by value: TakeNext has already removed the request from the queue, and the copy in the
// coroutine's frame keeps it alive.
Routine RequestsScheduler::Execute(Request i_Request) {
    ScreenHold indicator;
    if (i_Request->bShowActivityIndicator) indicator = UIGameUtility::KeepActivityIndicator();
    try {
        Routine execution = i_Request->Execution();
        co_await std::move(execution);
    } catch (const std::exception& error) { // one that fails must not hold up the others
        Log::Exception(error, "[RequestsScheduler] " + i_Request->requestName);
    }
    i_Request->ForgetCallbacks(); // they may hold what holds the request
}

void RequestsScheduler::ExecuteImmediate(const Request& i_Request) {
    if (!m_bInitialized) return;
    if (i_Request)
        StartRoutine(ExecuteNow(i_Request));
    else
        Log::Warning("[RequestsScheduler] ExecuteImmediate called with a NULL request. Skip.");
}
Routine RequestsScheduler::ExecuteNow(Request i_Request) {
    // This extra copy keeps the use count above 1 until the routine ends, so the queue begins
    // nothing new meanwhile.
    Pause pause = m_Pause;
    Routine execution = Execute(i_Request);
    co_await std::move(execution);
}

} // namespace game

template struct engine::Class<game::RequestsScheduler>;
