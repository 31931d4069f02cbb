// The achievements as a list of tasks: each deed of the player moves those that ask for it.
#include "game/titledata/events/achievements.h"
#include "backend/tasks/tasks.h"
#include "game/meta/events/tasks.h"
#include "game/userdata/events/achievements.h"

namespace backend {

using namespace game;

static const TaskBook s_Achievements("achievements", [](const Deeds& i_Deeds, Call& call) {
    for (const auto& achievement : call.state.Title<PTD_Achievements>()) {
        const int64_t amount = i_Deeds.AmountFor(achievement->task);
        if (amount <= 0) continue;
        call.state.Get<PUD_Achievements>().Change(achievement->id, [&](PUD_Achievement& o_Own) {
            PlayerTaskState state{.id = o_Own.id, .progress = o_Own.progress};
            TasksUtility::Advance(state, achievement->task, amount);
            o_Own.progress = state.progress;
        });
    }
});

} // namespace backend
