// This state comes after a match: what it paid is fetched and shown, then whatever other matches have paid meanwhile. A
// match that was left early has no results here; the hangar collects it when it is over.
#pragma once

#include "game/menu/base/menu_step.h"
#include "game/meta/match/collect_battle_result.h"
#include "game/userdata/match/results.h"

#include <optional>

namespace game {

class GameModeResults;
struct LastMatch;

class Menu_CollectMatch : public MenuStep {
public:
    static bool IsNeeded(); // results of a match wait to be shown

private:
    Routine Run() override;
    Routine Collect(LastMatch i_Match, std::optional<CollectBattleResult>& o_All);
    Routine ShowScoreboard(const GameModeResults& i_Results, bool i_bAgain); // after the summary, on the way back to it
    Routine ShowUnpaid(LastMatch i_Match);
    Routine ShowSummary(LastMatch i_Match, PUD_Redeem i_Redeem);
    Routine ShowOthers();
};

} // namespace game
