/*
 * Runs work on a job thread or on the thread that needs it, whichever claims it first under the
 * mutex. Both sides share State, so a job that starts late still finds it and sees that nothing is
 * left to do.
 */
#include "engine/time/ahead.h"

#include "engine/text/log.h"
#include "engine/time/jobs.h"

namespace engine {

void AheadWork::Start(std::function<void()> i_Work) {
    m_State = std::make_shared<State>();
    m_State->work = std::move(i_Work);
    Jobs::Start([state = m_State] {
        std::function<void()> work;
        {
            std::lock_guard lock(state->mutex);
            if (state->stage != State::Stage::Waiting) return;
            state->stage = State::Stage::Running;
            work = std::move(state->work);
        }
        try {
            work();
        } catch (const std::exception& error) {
            Log::Exception(error, "work ahead");
        }
        work = nullptr; // it may hold what its owner frees next
        std::lock_guard lock(state->mutex);
        // Set after the work is freed, because a waiting owner may be destroyed right after.
        state->stage = State::Stage::Done;
        state->done.notify_all();
    });
}

void AheadWork::Finish(bool i_bNeeded) {
    const std::shared_ptr<State> state = std::exchange(m_State, nullptr);
    if (!state) return;
    std::function<void()> own;
    {
        std::unique_lock lock(state->mutex);
        if (state->stage == State::Stage::Waiting) {
            state->stage = State::Stage::Done;
            own = std::move(state->work);
        }
        state->done.wait(lock, [&] { return state->stage == State::Stage::Done; });
    }
    // Runs outside the lock, and what it throws reaches the caller instead of the log.
    if (own && i_bNeeded) own();
}

} // namespace engine
