// What the functions answer that load the player at the login.
#pragma once

#include "game/results/cloudscript_result.h"

#include <map>

namespace game {

struct InitPlayerResult : CloudScriptResult {
    int32_t numOffersToClaim = 0, numGiftCodesToClaim = 0;
    int64_t marrowbyUserId = 0; // under which squadrons and leaderboards know the player
    Json playerData;            // {key: {Value: text}}, as the store takes it
    std::vector<std::pair<std::string, int32_t>> virtualCurrencies;
    Json playerStatistics;          // [{StatisticName, Value}]
    bool bHasFerrowActions = false; // things that our own tools left for this player
    void Parse(const Json& i_Json);
};

struct GetRefreshedPatchedTitleDataResult : CloudScriptResult {
    std::map<std::string, std::string> patchedTitleData;
    void Parse(const Json& i_Json);
};

} // namespace game
