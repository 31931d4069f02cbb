/*
 * Turns tasks into sentences made of localized texts, picks the caption of a task's button, and
 * adds new results to a task's stored progress. The texts are found by keys made of the type, the
 * condition and the value in lower case. ListWithPoints builds on GetTaskDescription, while
 * Advance stands apart from the texts and changes nothing but the state it is given.
 */
#include "game/meta/events/tasks.h"

#include "framework/runtime/localization.h"
#include "game/common/sentences.h"

#include <algorithm>

namespace game {

// A word may have texts of its own for a condition; else those hold that all words share.
static std::string Text(const std::string& i_Own, const std::string& i_Shared, const std::string& i_ColorCode) {
    // TryGet serves here as the test whether a key exists; what it fetches is dropped, because
    // Format has to put the colour in.
    std::string text;
    if (QLocalization::TryGet(i_Own, text)) return QLocalization::Format(i_Own, i_ColorCode);
    return QLocalization::TryGet(i_Shared, text) ? QLocalization::Format(i_Shared, i_ColorCode) : "";
}
static std::string Describe(const PlayerTask& i_Task, const PlayerTask::Condition& i_Condition,
                            const std::string& i_ColorCode) {
    if (i_Condition.type.empty() || i_Condition.value.empty()) return "";
    // For DestroyAircraft with AircraftClass "bomber" the keys are
    // task_t_destroyaircraft_c_aircraftclass and task_c_aircraftclass, then the same two with
    // _bomber behind them. Condition and value are looked up apart, so one may have a text of its
    // own while the other uses the shared one.
    const std::string condition = "_c_" + ToLower(i_Condition.type), value = "_" + ToLower(i_Condition.value);
    const std::string own = "task_t_" + ToLower(i_Task.type) + condition, shared = "task" + condition;
    return Join({Text(own, shared, i_ColorCode), Text(own + value, shared + value, i_ColorCode)}, " ");
}
std::string TasksUtility::GetTaskDescription(const PlayerTask& i_Task, const std::string& i_ColorCode) {
    if (i_Task.type.empty()) return "";
    // "Drop bombs" says more than "use armament of the kind bomb".
    const std::string word = "task_t_" + ToLower(i_Task.type);
    std::string sentence;
    // Points at the condition that the main sentence already expresses, so that the second loop
    // can leave it out. It is an address inside i_Task.conditions, hence both loops must walk that
    // list by reference.
    const PlayerTask::Condition* said = nullptr;
    for (const PlayerTask::Condition& condition : i_Task.conditions) {
        // UseArmament with Armament "bomb" asks for task_t_usearmament_with_armament_bomb. The
        // first condition with such a text wins; later ones are appended like the rest.
        const std::string whole = word + "_with_" + ToLower(condition.type) + "_" + ToLower(condition.value);
        std::string text;
        if (said || !QLocalization::TryGet(whole, text)) continue;
        said = &condition;
        sentence = QLocalization::Format(whole, i_ColorCode);
    }
    if (!said) sentence = QLocalization::Format(word, i_ColorCode);
    // "in one battle" stands behind the deed in some languages, and before it in others.
    for (const PlayerTask::Condition& condition : i_Task.conditions) {
        if (&condition == said) continue;
        const std::string text(Trim(Describe(i_Task, condition, i_ColorCode)));
        if (!text.empty()) sentence = QLocalization::Format("task_sentence", sentence, text);
    }
    // The large initial has to wait until the parts are joined, since a translation may put a
    // condition in front.
    sentence = WithLargeInitial(Trim(sentence));
    return i_Task.bIsBestOf ? QLocalization::Get("task_best_of") + " " + sentence : sentence;
}
std::string TasksUtility::ListWithPoints(std::span<const PlayerTask> i_Tasks) {
    std::vector<std::string> lines;
    for (const PlayerTask& task : i_Tasks)
        lines.push_back(Format("+{0}  {1}", task.pointsPerCompletion, GetTaskDescription(task)));
    return Join(lines, "\n");
}
std::string TasksUtility::GetTaskActionTranslation(PlayerTaskButtonType i_Button, const PlayerTask* i_Task) {
    switch (i_Button) {
        case PlayerTaskButtonType::Hangar:
            return QLocalization::Get("milestone_event_task_button_hangar");
        case PlayerTaskButtonType::Wheel:
            return QLocalization::Get("milestone_event_task_button_wheel");
        case PlayerTaskButtonType::Battle: {
            if (!i_Task) return "";
            const PlayerTask::Condition* mode = i_Task->GetConditionByType("GameMode");
            return mode && !mode->value.empty() ? QLocalization::Get("gamemodes_" + mode->value + "_name")
                                                : QLocalization::Get("milestone_event_task_button_battle");
        }
        default:
            return "";
    }
}

int32_t TasksUtility::Advance(PlayerTaskState& io_State, const PlayerTask& i_Task, int64_t i_Amount) {
    // An amount of zero or less, or a task that is already completed, leaves the state untouched.
    if (i_Amount <= 0 || i_Task.IsCompleted(io_State)) return 0;
    const int64_t target = i_Task.progressToComplete;
    const bool bAtOnce = i_Task.GetConditionByType("OneMatch") != nullptr;
    // The sums run in 64 bits, so that they can pass the 32-bit limit before they are capped
    // below.
    const int64_t before = io_State.progress, all = bAtOnce ? i_Amount : before + i_Amount;
    // With OneMatch this match stands alone and the best one so far is kept: 7 stored and 5 now
    // stay 7, where adding up would give 12.
    int64_t progress = std::max(all, before), completions = io_State.completions;
    if (i_Task.bIsBestOf) {
        // With a target of 100, a best of 250 stands for 2 completions; a later 320 makes them 3,
        // and 1 is returned. The maximum keeps a weaker result from taking one back.
        progress = std::max(before, i_Amount);
        if (target > 0) completions = std::max(completions, progress / target);
    } else if (i_Task.bIsInfinite && target > 0) {
        // With a target of 10, 7 stored and 15 more make 22: two completions, and 2 carried over.
        // With OneMatch the 15 count alone, give one completion, and the rest is dropped.
        completions += all / target;
        progress = bAtOnce ? 0 : all % target;
    } else if (target > 0) {
        // The comparison adds 1 at most, however far the target is passed: 7 and 5 more towards 10
        // give one completion and a progress of 10.
        completions += progress >= target;
        progress = std::min(progress, target);
    }
    constexpr int64_t c_Most = INT32_MAX;
    // Kept before the state is overwritten; the difference is taken after the cap, so it tells of
    // completions that were really stored.
    const int32_t had = io_State.completions;
    io_State.progress = int32_t(std::min(progress, c_Most));
    io_State.completions = int32_t(std::min(completions, c_Most));
    return io_State.completions - had;
}

} // namespace game
