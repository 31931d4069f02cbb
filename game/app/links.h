// Links that brought the player here: with a present, or from a campaign whose players see some things otherwise.
//
//   client --link "reward|bonus7|campaigns|spring"
#pragma once

#include "game/common/namespace.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

struct DeepLink {
    std::string reward; // the last one that is named; empty: none
    std::vector<std::string> campaigns;
    static DeepLink Parse(std::string_view i_Value); // what is no part of either is left out
    bool IsEmpty() const { return reward.empty() && campaigns.empty(); }
};

namespace DeepLinks {

void Receive(std::string_view i_Value);
std::vector<std::string> Campaigns(); // of the newest link that has any
std::string NextReward();             // the oldest that was not granted yet; empty: none
void RemoveReward();

} // namespace DeepLinks

} // namespace game
