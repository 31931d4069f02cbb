/*
 * Carries achievements between their stored fields and memory, and finds the step that is being
 * worked on and the one that can be claimed. Both searches trust the ascending order of the steps;
 * neither sorts nor checks it.
 */
#include "game/titledata/events/achievements.h"

namespace game {

void PTD_Achievement::Step::Visit(Fields& v) {
    v("step", step);
    v("progressToClaim", progressToClaim);
    v("rewards", rewards);
}
void PTD_Achievement::Visit(Fields& v) {
    v("id", id);
    v("enabled", bEnabled);
    v("minAppVersion", minAppVersion);
    v("maxAppVersion", maxAppVersion);
    v("task", task);
    v("steps", steps);
    v("dependencyFeatures", dependencyFeatures);
    if (v.IsReading()) std::erase(dependencyFeatures, ""); // what is no name could never be switched on
}

// With steps at 10 and 50, a progress of 10 still gives the first step, 11 the second, and 60 the
// second as well.
const PTD_Achievement::Step* PTD_Achievement::GetStepByCurrentProgress(int32_t i_Progress) const {
    for (const Step& step : steps)
        if (step.progressToClaim >= i_Progress) return &step;
    return steps.empty() ? nullptr : &steps.back();
}
const PTD_Achievement::Step* PTD_Achievement::GetClaimableStep(int32_t i_Progress, int32_t i_NumClaimed) const {
    // The number of claimed steps serves as the index of the next one, so steps are claimed in
    // order: at progress 60 with none claimed, the step at 10 comes before that at 50.
    if (i_NumClaimed < 0 || size_t(i_NumClaimed) >= steps.size()) return nullptr;
    const Step& next = steps[size_t(i_NumClaimed)];
    return next.progressToClaim <= i_Progress ? &next : nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_Achievements>;
