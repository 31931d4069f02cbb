// The wheel of fortune: when it turns, what is on it for which tier, and what a spin costs.
#pragma once

#include "game/records/prices.h"
#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_WheelEvent {
    struct Segment {
        TierRange tierRange;
        std::string rewardsId;
        void Visit(Fields& v);
    };
    std::string id, assetKey, translationKey;
    DateRange dateRange = DateRange::Always();
    std::vector<Segment> segments;
    int32_t priority = 0; // of several at one time the lowest comes first
    const Segment* GetSegmentByTier(int32_t i_Tier) const;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_WheelEvents final : TitleList<PTD_WheelEvent> {
    static constexpr const char* c_Key = "WheelEvents";
    void DelayAll(int64_t i_Seconds);
};

enum class WheelRewardRarity : int32_t { None, Jackpot, Epic, Rare, Common };
ENUM_NAMES(WheelRewardRarity)

struct PTD_WheelRewardsEntry {
    struct Slice {
        Reward reward;
        WheelRewardRarity rarity = WheelRewardRarity::None;
        void Visit(Fields& v);
    };
    struct SpinCost {
        int32_t step = 0; // by which the game orders it
        int32_t spinsAmount = 0;
        Price price, alternativePrice; // who can pay the second one pays that
        int32_t discountPercentage = 0;
        void Visit(Fields& v);
    };
    struct SpecialReward {
        int32_t requiredSpins = 0; // from one to the next; 0: there is none
        Reward reward;
        void Visit(Fields& v);
    };
    struct AdsSpin {
        int32_t spinsAmount = 0, limit = 0; // for a film; so many films in an event, 0: as many as one likes
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Slice> slices; // clockwise
    std::vector<SpinCost> spinCosts;
    SpecialReward specialReward;
    int32_t spinLimit = 0; // spins of all kinds; 0: no limit
    int32_t freeSpins = 0;
    AdsSpin adsSpin;
    const SpinCost* GetSpinCost(int32_t i_Step) const;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_WheelRewards final : TitleList<PTD_WheelRewardsEntry> {
    static constexpr const char* c_Key = "WheelRewards";
};

struct PTD_WheelRarity {
    WheelRewardRarity rarity = WheelRewardRarity::None;
    int32_t priority = 0; // in lists, the lowest first
    int32_t weight = 0;   // how often the wheel stops at one of this kind
    std::string GetIdentifier() const { return NameOf(rarity); }
    void Visit(Fields& v);
};
struct PTD_WheelRarities final : TitleList<PTD_WheelRarity> {
    static constexpr const char* c_Key = "WheelRarities";
    int32_t GetWeight(WheelRewardRarity i_Rarity) const;
};

} // namespace game
