// This result tells what finished matches paid. It is the player's already; here it is put into his lists of matches,
// and waits there to be shown (data::Statistics::pendingRedeems).
//
//   if (auto result = CloudScriptResult::Build<CollectBattleResult>(response.resObject)) result->Apply();
#pragma once

#include "framework/backend/documents.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/matches.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/daily_tasks.h"
#include "game/userdata/store/chests.h"

namespace game {

struct CollectBattleResult : CloudScriptResult {
    struct StatUpdate {
        std::string statName;
        int32_t statValue = 0, statVersion = 0;
        void Visit(Fields& v);
    };
    std::vector<PUD_Match> matches; // all that are not paid yet
    std::vector<PUD_Redeem> redeems;
    std::vector<PUD_FightStatsItem> fightStats;
    std::vector<StatUpdate> bestStats;
    Chests chests;
    std::vector<PUD_AircraftStatistics> aircraftsStatistics;
    std::optional<DailyTaskList> dailyTasks; // empty if the match changed no daily task
    bool bContinue = false;                  // there is more to collect

    void Visit(Fields& v);
    // Takes in a later answer of the same collection.
    void CombineTo(const CollectBattleResult& i_Later);
    void Apply() const;
};

} // namespace game
