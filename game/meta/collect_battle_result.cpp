/*
 * Carries what the collecting of battles brought, folds a later answer into an earlier one, and
 * writes the result into the player's cached data. CombineTo must be called on the earlier answer,
 * because the later one wins wherever values are replaced. Apply changes nothing in the result
 * itself, but it does change the caches.
 */
#include "game/meta/collect_battle_result.h"

#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/meta/chests.h"
#include "game/player/application_context.h"
#include "game/player/daily_tasks.h"
#include "game/player/statistics.h"

namespace game {

void CollectBattleResult::StatUpdate::Visit(Fields& v) {
    v("Name", statName);
    v("Value", statValue);
    v("Version", statVersion);
}
void CollectBattleResult::Visit(Fields& v) {
    v("matches", matches);
    v("redeems", redeems);
    v("fightStats", fightStats);
    v("bestStats", bestStats);
    v("Chests", chests);
    v("aircraftsStatistics", aircraftsStatistics);
    v("dailyTasks", dailyTasks);
    v("continue", bContinue);
}

// Compares by GUID and keeps the entry already held, so an item that comes in both answers stands
// in the list once.
template <class T>
static void AddMissing(std::vector<T>& io_Held, const std::vector<T>& i_Later) {
    for (const T& later : i_Later)
        if (std::none_of(io_Held.begin(), io_Held.end(), [&](const T& i_One) { return i_One.GUID == later.GUID; }))
            io_Held.push_back(later);
}
void CollectBattleResult::CombineTo(const CollectBattleResult& i_Later) {
    CloudScriptResult::CombineTo(i_Later);
    AddMissing(matches, i_Later.matches);
    AddMissing(redeems, i_Later.redeems);
    // One entry per statName remains, the one from the later answer, and it moves to the end of
    // the list.
    for (const StatUpdate& later : i_Later.bestStats) {
        std::erase_if(bestStats, [&](const StatUpdate& i_One) { return i_One.statName == later.statName; });
        bestStats.push_back(later);
    }
    fightStats = i_Later.fightStats;
    chests = i_Later.chests;
    aircraftsStatistics = i_Later.aircraftsStatistics;
    // An answer without daily tasks does not wipe those that an earlier one brought.
    if (i_Later.dailyTasks) dailyTasks = i_Later.dailyTasks;
    bContinue = i_Later.bContinue;
}

void CollectBattleResult::Apply() const {
    PUD_Matches& known = *GamePlayFab::Get<PUD_Matches>();
    // The known matches are replaced, not merged. This happens before the test for redeems, so an
    // empty result still clears the list.
    known.Clear();
    for (const PUD_Match& match : matches) known.Add(match);
    // Without redeems the statistics, chests, daily tasks and aircraft records below stay
    // untouched.
    if (redeems.empty()) return;
    for (const PUD_Redeem& redeem : redeems) {
        if (GamePlayFab::Get<PUD_Redeems>()->GetRedeemByGUID(redeem.GUID)) continue; // seen: it would count twice
        GamePlayFab::Get<PUD_Redeems>()->AddNewest(redeem);
        ApplicationContext::userMain()->statistics().PushPendingRedeem(redeem);
    }
    std::vector<ZoPlayFabStatistic> statistics;
    for (const StatUpdate& update : bestStats) statistics.push_back({update.statName, update.statValue});
    if (auto* held = ZoGamePlayFabManager::statisticsMain()) held->UpdateResultStat(statistics);
    GamePlayFab::Get<PUD_FightStats>()->Add(fightStats);
    ChestsUtility::UpdateChests(chests);
    if (dailyTasks) ApplicationContext::userMain()->dailyTasks().UpdateDailyTasks(*dailyTasks);
    // Gathered into one record first, so that the cache gets a single update for all aircraft.
    PUD_AircraftsStatistics newer;
    for (const PUD_AircraftStatistics& aircraft : aircraftsStatistics) newer.Add(aircraft);
    GamePlayFab::Get<PUD_AircraftsStatistics>()->Update(newer);
}

} // namespace game
