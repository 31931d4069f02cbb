// This rule says what a product of the platform's store brings.
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::Products {

std::vector<Reward> RewardsOf(const std::string& i_ProductId,
                              PlayerState& p = LivePlayer()); // empty for an unknown product

} // namespace game::Products
