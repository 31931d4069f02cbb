// These are the answers of the functions that load the player at the login.
#pragma once

#include "game/records/reward.h"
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
    // The documents that are different for him, and the patches among those he has that change matches: whoever flies
    // with him needs the same.
    static constexpr const char* c_OnlineFlag = "fragment-online";
    std::map<std::string, std::string> patchedTitleData;
    std::vector<std::string> onlinePatches;
    void Parse(const Json& i_Json);
};

// The title data of a match, by the segments of its first player.
struct GetPatchedTitleDataResult : CloudScriptResult {
    std::map<std::string, std::string> patchedTitleData;
    void Parse(const Json& i_Json);
};
struct GetPatchSegmentsResult : CloudScriptResult {
    std::string playerId;
    std::vector<std::string> segments;
    void Parse(const Json& i_Json);
};

struct StartDeletePlayerResult : CloudScriptResult {};
struct StopDeletePlayerResult : CloudScriptResult {};
struct NotifyAccountLinkResult : CloudScriptResult {};
struct NotifyAccountUnlinkResult : CloudScriptResult {};

struct DeepLinksGrantRewardResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v) { v("grantedRewards", grantedRewards); }
};

} // namespace game
