#include "backend/functions/match/battle_pay.h"
#include "backend/letters/letters.h"
#include "backend/player/function.h"
#include "game/economy/hangar/power_score.h"
#include "game/meta/match/collect_battle_result.h"
#include "game/userdata/events/trade_shop.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/daily_tasks.h"
#include "game/userdata/store/chests.h"

#include <algorithm>

namespace backend {

using namespace game;

// Pays the matches that were reported and not yet paid, the oldest first. So many at once that nobody else has to wait.
static const Function s_CollectBattle("CollectBattle", [](Call& call) {
    Battles battles(call.player);
    CollectBattleResult result;
    constexpr int c_AtOnce = 50;
    const int wanted = call.parameters["maxMatches"].AsInt();
    const int atOnce = wanted > 0 ? std::min(wanted, c_AtOnce) : c_AtOnce;
    for (const Battle& battle : battles.ToCollect(atOnce, call.state, call.now)) {
        result.redeems.push_back(PayBattle(battle, result.fightStats, call));
        battles.MarkCollected(battle); // what has waited for it may end with the next one
    }
    PowerScoreUtility::Publish(call.state);
    result.bContinue = battles.waiting() > 0;
    for (const PUD_FightStatsItem& fight : result.fightStats)
        call.player.Append(PUD_FightStats::c_Key, engine::ToJson(fight), PUD_FightStats::c_Kept);
    for (const char* name : Player::c_Statistics)
        if (std::string_view(name) != "Exp") result.bestStats.push_back({name, call.player.Statistic(name), 0});
    Letters::WriteDue(call); // he may have come to another level
    result.chests = call.state.Get<PUD_Chests>();
    for (const auto& aircraft : call.state.Get<PUD_AircraftsStatistics>())
        result.aircraftsStatistics.push_back(*aircraft);
    call.result = engine::ToJson(result);
    call.result.Set("dailyTasks", call.state.Get<PUD_DailyTasks>().ToJson());
    call.result.Set("tradeShops", call.state.Get<PUD_TradeShops>().ToJson());
});

} // namespace backend
