// These documents keep what the last matches brought: streaks, figures, trophies, and what each paid.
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

// The figures of one match.
struct PUD_FightStatsItem {
    float damageCaused = 0;
    int32_t kills = 0, groundTargets = 0;
    bool bIsVictory = false;
    std::string GetIdentifier() const { return ""; }
    void Visit(Fields& v);
    bool operator==(const PUD_FightStatsItem&) const = default;
};
// The figures of the last matches, the newest last.
struct FightStats {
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
    using ZoGamePlayFabPlayerDataEntry::Parse;
    void Clear() override { items.clear(); }
    Json ToJson() const override { return FightStats::ToJson(); }

private:
    void ParseValue(const Json& i_Value) override { FightStats::Parse(i_Value); }
};

struct PUD_AircraftTrophies {
    std::string id;
    int32_t value = 0, highestValue = 0;
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftTrophies&) const = default;
};
// How one match has changed the player's trophies.
struct PUD_TrophiesDelta {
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

// What one match has paid.
struct PUD_Redeem {
    static constexpr int32_t c_ShortestMatch = 45; // s; nobody earns anything in less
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
    bool bAdsBonusApplied = false; // a film was watched for more of it
    int32_t squadronChestPointDelta = 0;
    ChestReward chestReward;
    PUD_TrophiesDelta trophiesDelta;
    std::vector<Reward> battleRewards;
    const std::string& GetIdentifier() const { return GUID; }
    void Visit(Fields& v);
    bool operator==(const PUD_Redeem&) const = default;
};
// What the last matches have paid, the newest last.
struct PUD_Redeems final : UserList<PUD_Redeem> {
    static constexpr const char* c_Key = "Redeems";
    static constexpr int c_Kept = 100;
    void AddNewest(const PUD_Redeem& i_Redeem); // and forgets the oldest
    Entry GetRedeemByGUID(std::string_view i_Guid) const { return GetById(i_Guid); }
};

} // namespace game
