// What the player has achieved: trophies, streaks, the last matches and what they paid, rewarded tiers, chests won.
#pragma once

#include "game/records/reward.h"
#include "game/userdata/entry.h"

namespace game {

struct MatchesSummary {
    int32_t winStreak = 0, loseStreak = 0;
    void Log(bool i_bWon);
    void Visit(Fields& v);
    bool operator==(const MatchesSummary&) const = default;
};
struct PUD_MatchesSummary final : UserRecord<MatchesSummary> {
    static constexpr const char* c_Key = "MatchesSummary";
};

struct PUD_FightStatsItem { // one match
    float damageCaused = 0;
    int32_t kills = 0, groundTargets = 0;
    bool bIsVictory = false;
    std::string GetIdentifier() const { return ""; }
    void Visit(Fields& v);
    bool operator==(const PUD_FightStatsItem&) const = default;
};
struct FightStats { // the newest last
    static constexpr size_t c_Kept = 100;
    std::vector<PUD_FightStatsItem> items;
    void Add(const std::vector<PUD_FightStatsItem>& i_Newer);
    void Parse(const Json& i_Array);
    Json ToJson() const;
    bool operator==(const FightStats&) const = default;
};
class PUD_FightStats final : public ZoGamePlayFabPlayerDataEntry, public FightStats {
public:
    static constexpr const char* c_Key = "FightStatsUncompressed";
    void Clear() override { items.clear(); }
    void Parse(const Json& i_Document) override;
    Json ToJson() const override { return FightStats::ToJson(); }
};

struct PUD_AircraftTrophies {
    std::string id;
    int32_t value = 0, highestValue = 0;
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftTrophies&) const = default;
};
struct PUD_TrophiesDelta { // what one match changed
    struct AircraftTrophiesDelta {
        std::string aircraftId;
        int32_t deltaValue = 0, bonusValue = 0;
        void Visit(Fields& v);
        bool operator==(const AircraftTrophiesDelta&) const = default;
    };
    int32_t trophiesDelta = 0, bonusTrophiesDelta = 0, bonusTrophiesPercentage = 0;
    std::vector<AircraftTrophiesDelta> aircrafts;
    void Visit(Fields& v);
    bool operator==(const PUD_TrophiesDelta&) const = default;
};
struct Trophies {
    int32_t trophies = 0;
    int32_t highestStored = 0;
    std::vector<PUD_AircraftTrophies> aircraftTrophies;
    int32_t highestTrophies() const { return std::max(highestStored, trophies); }
    const PUD_AircraftTrophies* GetAircraftTrophiesByAircraftId(std::string_view i_AircraftId) const;
    void Apply(const PUD_TrophiesDelta& i_Delta); // never below 0; the highest values follow
    void Visit(Fields& v);
    bool operator==(const Trophies&) const = default;
};
struct PUD_Trophies final : UserRecord<Trophies> {
    static constexpr const char* c_Key = "Trophies";
};

struct PUD_Redeem { // what a match paid
    struct ChestReward {
        std::string chestId;
        bool bDiscarded = false; // all slots were full
        bool IsValid() const { return !chestId.empty(); }
        void Visit(Fields& v);
        bool operator==(const ChestReward&) const = default;
    };
    std::string GUID;
    int32_t matchStartTS = 0, matchEndTS = 0, redeemTS = 0; // seconds since 1970
    bool bIsOnline = false, bIsWin = false;
    int32_t vcs = 0, vcp = 0, exp = 0;
    bool expModifiedByVip = false, vcsModifiedByVip = false;
    int32_t squadronChestPointDelta = 0;
    ChestReward chestReward;
    PUD_TrophiesDelta trophiesDelta;
    std::vector<Reward> battleRewards;
    const std::string& GetIdentifier() const { return GUID; }
    void Visit(Fields& v);
    bool operator==(const PUD_Redeem&) const = default;
};
struct PUD_Redeems final : UserList<PUD_Redeem> { // the newest last
    static constexpr const char* c_Key = "Redeems";
    static constexpr int c_Kept = 100;
    void AddNewest(const PUD_Redeem& i_Redeem); // and forgets the oldest
    Entry GetRedeemByGUID(std::string_view i_Guid) const { return GetById(i_Guid); }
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

struct PUD_ChestsSlot {
    int32_t slot = 0;    // from 1
    std::string chestId; // empty: no chest
    int32_t playerTierWhenReceived = 0;
    int64_t endTimestamp = 0, endTimestampUnscaled = 0; // seconds since 1970; 0: the unlock has not begun
    float timeScale = 0;
    bool bIsUnlockStarted = false;
    void Empty() { *this = PUD_ChestsSlot{slot}; }
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const PUD_ChestsSlot&) const = default;
};
struct Chests {
    std::string lastCycleId;
    int32_t lastCycleIndex = 0;
    bool bTutorialCycleCompleted = false;
    std::vector<PUD_ChestsSlot> slots;
    const PUD_ChestsSlot* GetSlotById(int32_t i_Slot) const;
    PUD_ChestsSlot* GetSlotById(int32_t i_Slot) {
        return const_cast<PUD_ChestsSlot*>(std::as_const(*this).GetSlotById(i_Slot));
    }
    void Visit(Fields& v);
    bool operator==(const Chests&) const = default;
};
struct PUD_Chests final : UserRecord<Chests> {
    static constexpr const char* c_Key = "Chests";
};

struct PUD_DailyTask {
    std::string id;                // of the title data; empty: an empty place
    float levelFactor = 0;         // 0 to 1: between the least and the most that the task can ask and pay
    std::vector<int32_t> progress; // its parts; negative ones do not count
    int64_t refreshTimestamp = 0;  // seconds since 1970: until then the task waits
    void Visit(Fields& v);
    bool operator==(const PUD_DailyTask&) const = default;
};
struct DailyTaskList {
    std::vector<PUD_DailyTask> tasks;
    void Visit(Fields& v);
    bool operator==(const DailyTaskList&) const = default;
};
struct PUD_DailyTasks final : UserRecord<DailyTaskList> {
    static constexpr const char* c_Key = "DailyTasks";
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

struct PUD_FeatureFlags { // the player's own switch
    std::string id;       // the feature's name
    bool bEnabled = false;
    void Visit(Fields& v);
    bool operator==(const PUD_FeatureFlags&) const = default;
};
struct PUD_FeaturesFlags final : UserList<PUD_FeatureFlags> {
    static constexpr const char* c_Key = "FeatureFlags";
};

} // namespace game
