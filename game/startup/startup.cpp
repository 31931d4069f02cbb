/*
 * Gathers the steps from the children of the Startup object into one row and runs them in a
 * coroutine. A step either counts as done when Execute returns or is awaited through its completed
 * event, which can also send the row back by one. Exceptions from steps are logged and the row
 * goes on; at the end the next scene is loaded, if one is named.
 */
#include "game/startup/startup.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/scenes.h"
#include "engine/text/log.h"

#include <utility>

namespace game {

void StartupBehavior::Visit(Fields& v) {
    v("groupPriority", m_GroupPriority);
    v("skipFrameAfterExecution", m_SkipFrameAfterExecution);
}
void StartupRoutine::Visit(Fields& v) {
    StartupBehavior::Visit(v);
    v("waitForComplete", m_bWaitForComplete);
}
void StartupRoutine::BeginRoutine() {
    m_Routine.Stop();
    StartRoutine(Guard(), m_Routine);
}
// Turns an exception of the routine into a normal completion, since Startup would otherwise wait
// for an event that never comes.
engine::Routine StartupRoutine::Guard() {
    bool bFailed = false;
    try {
        co_await Routine();
    } catch (
        const std::exception& error) { // without this service there may be a game; without the next steps there is none
        Log::Exception(error, "start-up step " + name());
        bFailed = true;
    }
    if (bFailed) RoutineCompleted();
}

void Startup::Visit(Fields& v) {
    v("sceneToLoad", m_SceneToLoad);
}

// Priorities are compared only among the steps of one child; the children keep their own order.
// With a and b at 1 and c at 0, c changes places with a, which gives c, b, a.
std::vector<Ref<StartupBehavior>> Startup::CollectSteps() const {
    std::vector<Ref<StartupBehavior>> steps;
    for (const SceneObject* child : object().children()) {
        auto group = child->GetComponents<StartupBehavior>();
        // Steps of equal priority change places with those that overtake them: content relies on where they end up.
        for (size_t i = 0; i < group.size(); ++i)
            for (size_t j = i + 1; j < group.size(); ++j)
                if (group[j]->groupPriority() < group[i]->groupPriority()) std::swap(group[i], group[j]);
        steps.insert(steps.end(), group.begin(), group.end());
    }
    return steps;
}

void Startup::BeginStartupRoutine() {
    EndStartupRoutine();
    m_bCompleted = false;
    StartRoutine(StartupRoutine(), m_StartupRoutine);
}

struct StepListener : Tracked {
    bool bProceed = false, bForward = true;
    void OnCompleted(bool i_bForward) {
        bProceed = true;
        bForward = i_bForward;
    }
};
Routine Startup::StartupRoutine() {
    const std::vector<Ref<StartupBehavior>> steps = CollectSteps();
    for (size_t i = 0; i < steps.size();) {
        bool bForward = true;
        if (StartupBehavior* step = steps[i].get()) {
            // Read before the step runs, because the step may be gone after a wait over several
            // frames.
            const bool bSkipFrame = step->bSkipFrameAfterExecution();
            if (step->bWaitForCompletedEvent()) {
                StepListener listener;
                // Subscribed before Execute, as a step may complete within that call; the loop
                // below then does not wait at all.
                step->onCompletedEvent().Subscribe(&listener, &StepListener::OnCompleted);
                step->Execute();
                while (!listener.bProceed) co_await NextFrame{};
                bForward = listener.bForward;
            } else {
                try {
                    step->Execute();
                } catch (const std::exception& error) {
                    Log::Exception(error, "start-up step " + step->name());
                }
            }
            if (bSkipFrame) co_await NextFrame{};
        }
        // After false from step 3 the row runs step 2 again, and then step 3 once more.
        if (bForward)
            ++i;
        else if (i > 0)
            --i; // the first one can only run again
    }
    OnStartupCompleted();
}

void Startup::OnStartupCompleted() {
    m_bCompleted = true;
    if (!m_SceneToLoad.empty()) Scenes::Load(m_SceneToLoad);
}

} // namespace game

template struct engine::Class<game::Startup>;
