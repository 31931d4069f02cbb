// These documents say how far the hangar has come: tiers that are open, tiers whose rewards were taken, the power of
// each aircraft.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct UnlockedTiers {
    int32_t highestUnlockedTier = 0;
    void Visit(Fields& v);
    bool operator==(const UnlockedTiers&) const = default;
};
struct PUD_UnlockedTiers final : UserRecord<UnlockedTiers> {
    static constexpr const char* c_Key = "UnlockedTiers";
    void SetHighestUnlockedTier(int32_t i_Tier) { Update({i_Tier}); }
};

struct RewardedTiers {
    int32_t rewardAfterTier = 0; // up to here nothing waits: the account is older than the rewards
    std::vector<int32_t> rewardedTiers;
    bool IsRewarded(int32_t i_Tier) const {
        return i_Tier <= rewardAfterTier ||
               std::find(rewardedTiers.begin(), rewardedTiers.end(), i_Tier) != rewardedTiers.end();
    }
    void Visit(Fields& v);
    bool operator==(const RewardedTiers&) const = default;
};
struct PUD_RewardedTiers final : UserRecord<RewardedTiers> {
    static constexpr const char* c_Key = "RewardedTiers";
};

struct PUD_PowerScore {
    std::string aircraftId;
    double currentScore = 0, maxScore = 0; // as it is, and upgraded to the end
    void Visit(Fields& v);
    bool operator==(const PUD_PowerScore&) const = default;
};
struct PowerScores {
    std::vector<PUD_PowerScore> aircraftScores;
    void Merge(const PowerScores& i_Newer); // aircraft that the newer ones do not mention stay
    void Visit(Fields& v);
    bool operator==(const PowerScores&) const = default;
};
struct PUD_PowerScores final : UserRecord<PowerScores> {
    static constexpr const char* c_Key = "PowerScore";
};

} // namespace game
