// Chests: the kinds that matches bring, what is in them tier by tier, and bundles of rewards under one name.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct ChestsConfig {
    static constexpr bool c_bFirstOfArray = true;
    bool bIsEnabled = false;
    int32_t minLevel = 0, minWonMatches = 0; // from when on the player gets any
    int32_t battleVcsMultiplier = 0;         // of the silver that a match brings; below 1: once
    int32_t numSlotsAvailable = 0;           // how many chests one can keep; the home screen has room for four
    bool bIsTutorialCycleEnabled = false;
    std::string tutorialCycleId, defaultCycleId;
    int32_t adsToTime = 0, voucherToTimeSeconds = 0; // what one of them takes off the wait
    void Visit(Fields& v);
};
struct PTD_ChestsConfig final : TitleSettings<ChestsConfig> {
    static constexpr const char* c_Key = "ChestsConfig";
};

struct PTD_Chest {
    std::string id, assetKey, translationKey, contentId, bonusesId;
    int32_t unlockTime = 0;     // s
    int32_t openNowVcpCost = 0; // gold, before the wait has begun
    bool bUseAds = false;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_Chests final : TitleList<PTD_Chest> {
    static constexpr const char* c_Key = "Chests";
    Record GetChestById(const std::string& i_Id) const { return GetEntryById(i_Id); }
};

// What is in a chest. Its lists belong together, line by line, and are equally long.
struct PTD_ChestsContent {
    std::string id;
    int32_t minTier = 0;
    std::vector<std::string> rewardTypes, rewardIds;
    std::vector<int32_t> rewardMinAmounts, rewardMaxAmounts;
    void Visit(Fields& v);
};
struct PTD_ChestsContents final : TitleList<PTD_ChestsContent> {
    static constexpr const char* c_Key = "ChestsContents";
    // The one made for this tier, or for the nearest below.
    Record GetChestContentByIdAndTier(std::string_view i_Id, int32_t i_Tier) const;
};

struct PTD_RewardChest {
    struct Line {
        Reward::Type type = Reward::Type::None;
        std::string id;
        int32_t minAmount = 0, maxAmount = 0;
        void Visit(Fields& v);
    };
    std::string id, assetKey, translationKey;
    std::vector<Line> rewards;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_RewardChests final : TitleList<PTD_RewardChest> {
    static constexpr const char* c_Key = "RewardChests";
};

} // namespace game
