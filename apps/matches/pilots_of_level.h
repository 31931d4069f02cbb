// Those whom the backend sends to a player of a level, with as many aircraft as he has by then.
#pragma once

#include "backend/content/content.h"

#include <span>

namespace game {
struct NC_MatchConfig;
}

int TierOfPilots(int i_Level);
// In place of all who are in the teams; each team's pilots are better than usual by as much as is said for it.
void EnlistPilotsOfLevel(game::NC_MatchConfig& io_Config, const backend::Content& i_Content, int i_Level,
                         std::span<const float> i_Better = {});
