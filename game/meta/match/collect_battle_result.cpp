/*
 * Reads what the server paid for finished matches, joins several answers of one collection, and
 * hands the result to the player's data. Answers are combined in the order they came, since later
 * values replace earlier ones; Apply then announces each payment that is new.
 */
#include "game/meta/match/collect_battle_result.h"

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

// Entries are the same if their GUIDs are. The one held already is kept, so an answer that repeats
// a match does not double it.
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
    for (const StatUpdate& later : i_Later.bestStats) {
        // A later value takes the place of the earlier one of the same name, so each name stays
        // once.
        std::erase_if(bestStats, [&](const StatUpdate& i_One) { return i_One.statName == later.statName; });
        bestStats.push_back(later);
    }
    fightStats = i_Later.fightStats;
    chests = i_Later.chests;
    aircraftsStatistics = i_Later.aircraftsStatistics;
    // An empty list means no change, so it must not wipe out what an earlier answer brought.
    if (i_Later.dailyTasks) dailyTasks = i_Later.dailyTasks;
    bContinue = i_Later.bContinue;
}

void CollectBattleResult::Apply() const {
    for (const PUD_Redeem& redeem : redeems) {
        // Without this check, applying a result twice would show the same payment twice.
        if (GamePlayFab::Get<PUD_Redeems>()->GetRedeemByGUID(redeem.GUID)) continue; // seen already
        GamePlayFab::Get<PUD_Redeems>()->AddNewest(redeem);
        ApplicationContext::userMain()->statistics().PushPendingRedeem(redeem);
    }
    GamePlayFab::Get<PUD_FightStats>()->Add(fightStats);
    if (dailyTasks) ApplicationContext::userMain()->dailyTasks().UpdateDailyTasks(*dailyTasks);
}

} // namespace game
