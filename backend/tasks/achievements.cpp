#include "backend/tasks/achievements.h"

#include "backend/tasks/tasks.h"
#include "game/meta/events/tasks.h"
#include "game/titledata/events/achievements.h"
#include "game/userdata/events/achievements.h"
#include "game/userdata/hangar/aircraft.h"

namespace backend {

using namespace game;

static int32_t KnownProgress(const PlayerTask& i_Task, PlayerState& p) {
    if (!i_Task.conditions.empty()) return 0;
    if (i_Task.type == "PlayBattle") return p.Statistic("TotPlayedBattles");
    if (i_Task.type == "WinBattle") return p.Statistic("TotalWonMatches");
    if (i_Task.type == "BuildAircraft") return p.Get<PUD_OwnedAircraftsInfo>().count();
    int32_t kills = 0;
    if (i_Task.type == "DestroyAircraft")
        for (const auto& aircraft : p.Get<PUD_AircraftsStatistics>()) kills += aircraft->kills;
    return kills;
}
void StartAchievements(PlayerState& io_Player) {
    PUD_Achievements& own = io_Player.Get<PUD_Achievements>();
    for (const auto& achievement : io_Player.Title<PTD_Achievements>())
        if (!own.GetById(achievement->id))
            own.Add({.id = achievement->id, .progress = KnownProgress(achievement->task, io_Player)});
}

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
