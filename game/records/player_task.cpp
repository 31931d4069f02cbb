/*
 * Names the stored fields of tasks and works out how full their bars are.
 */
#include "game/records/player_task.h"

#include "engine/objects/fields.h"

#include <algorithm>

namespace game {

void PlayerTaskState::Visit(Fields& v) {
    v("id", id);
    v("progress", progress);
    v("completions", completions);
}
void PlayerTask::Condition::Visit(Fields& v) {
    v("type", type);
    v("value", value);
}
void PlayerTask::Visit(Fields& v) {
    v("id", id);
    v("type", type);
    v("progressToComplete", progressToComplete);
    v("pointsPerCompletion", pointsPerCompletion);
    v("isInfinite", bIsInfinite);
    v("isBestOf", bIsBestOf);
    v("conditions", conditions);
}
const PlayerTask::Condition* PlayerTask::GetConditionByType(std::string_view i_Type) const {
    for (const Condition& condition : conditions)
        if (!i_Type.empty() && condition.type == i_Type) return &condition;
    return nullptr;
}
// Completion is asked first, so a finished task shows a full bar whatever its progress says.
// Infinite and best-of tasks never count as completed and show their progress: 3 of 4 gives 0.75.
float PlayerTask::GetFilledPart(const PlayerTaskState& i_State) const {
    if (IsCompleted(i_State)) return 1;
    // Keeps a goal of 0 from dividing.
    if (progressToComplete < 1) return 0;
    return std::clamp(float(i_State.progress) / float(progressToComplete), 0.f, 1.f);
}

} // namespace game
