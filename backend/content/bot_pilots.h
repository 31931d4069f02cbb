// The pilots who fill up matches. There are as many as c_Count, each computed from its number and stored nowhere: whoever is
// met twice is the same pilot, from the same country, with the same name.
#pragma once

#include "backend/content/content.h"
#include "game/results/match/matchmaking_players.h"

namespace backend {

struct BotOrder { // what a match needs
    int count = 0;
    std::vector<std::string> excluded; // ids
    int level = 1;                     // theirs lie around it
    std::vector<int32_t> tiers = {0};  // of the aircraft in the hangar that theirs resembles
    int itemLevel = 1;
    float skill = 0, performance = 0; // 0 to 1
};

namespace BotPilots {
inline constexpr int c_Count = 300;
std::vector<game::MmBot> Find(const Content& i_Content, const BotOrder& i_Order);
float SkillOfLevel(int i_Level); // what a player of this level can stand up to
} // namespace BotPilots

} // namespace backend
