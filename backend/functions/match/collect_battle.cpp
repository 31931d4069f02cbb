#include "backend/functions/function.h"
#include "backend/rewards/battle_pay.h"
#include "game/meta/collect_battle_result.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

// Pays every match that was reported and not yet paid, the oldest first.
static const Function s_CollectBattle("CollectBattle", [](Call& call) {
    Battles battles(call.player);
    CollectBattleResult result;
    for (const Battle& battle : battles.ToCollect()) {
        result.redeems.push_back(PayBattle(battle, result.fightStats, call));
        battles.MarkCollected(battle.id);
    }
    for (const PUD_FightStatsItem& fight : result.fightStats)
        call.player.Append(PUD_FightStats::c_Key, engine::ToJson(fight), PUD_FightStats::c_Kept);
    for (const char* name : Player::c_Statistics)
        if (std::string_view(name) != "Exp") result.bestStats.push_back({name, call.player.Statistic(name), 0});
    result.chests = call.state.Get<PUD_Chests>();
    for (const auto& aircraft : call.state.Get<PUD_AircraftsStatistics>())
        result.aircraftsStatistics.push_back(*aircraft);
    call.result = engine::ToJson(result);
    call.result.Set("dailyTasks", call.player.Document("DailyTasks"));
    call.result.Set("tradeShops", call.player.Document("TradeShops"));
});

} // namespace backend
