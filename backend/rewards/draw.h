// Rewards that leave something open are decided here, before the game hears of them: how many, and for which aircraft.
#pragma once

#include "backend/player/function.h"
#include "game/records/reward.h"

namespace backend {

int Between(int i_Least, int i_Most); // both included

// Cards and blueprints for named aircraft, what is in a chest, silver for what nobody could use.
std::vector<game::Reward> Draw(const game::Reward& i_Reward, Call& call);

// Draws and grants them all. Returns what was granted, as answers carry it.
Json GrantAll(const std::vector<game::Reward>& i_Rewards, Call& call);

// For what comes without a click, as when something ends: the hangar shows it.
void GrantAndTell(const std::vector<game::Reward>& i_Rewards, Call& call);

} // namespace backend
