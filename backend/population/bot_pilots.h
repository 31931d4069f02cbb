// The pilots of the game who fill up matches: those whose tier and level suit, each with aircraft out of his own hangar. How well
// they fly and are equipped stays with the order, which balances victories and defeats.
#pragma once

#include "backend/population/population.h"
#include "game/results/match/matchmaking_players.h"

namespace backend {

// What a match needs of its bots.
struct BotOrder {
    int count = 0;
    std::vector<std::string> excluded; // ids
    std::vector<std::string> rivals;   // of the player in his tables: half of the places are for them, where they suit
    int level = 1;                     // theirs lie around it
    std::vector<int32_t> tiers = {0};  // of the aircraft in the hangar that theirs resembles
    int itemLevel = 1;
    float skills = 0, traits = 0;     // 0 to 1: how far the player has come with them, and so have they
    float skill = 0, performance = 0; // 0 to 1
    struct Aircraft {
        std::string id;     // empty: any of his own
        bool bBest = false; // else as it leaves the factory
    };
    std::vector<std::vector<Aircraft>> hangars; // for the first pilots, who bring these; empty: his own
};

namespace BotPilots {
std::vector<game::MmBot> Find(const Population& i_Population, const Content& i_Content, DateTime i_Now,
                              const BotOrder& i_Order);
float SkillOfLevel(int i_Level); // what a player of this level can stand up to
// Nobody is stuck in the battles for beginners: until his first victory a player meets the weakest, and each defeat
// brings him better comrades.
struct Sides {
    float mates = 0, opponents = 0;
};
Sides SkillsForBeginner(int i_Defeats);
// How much sooner they go for a person than for one of their own: 0 not at all, 1 before anybody else.
inline constexpr float c_InterestInPeople = 0.85f;
} // namespace BotPilots

} // namespace backend
