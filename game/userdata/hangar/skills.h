// The skill trees of the player: the tokens that he holds for each tier, what he has unlocked with them, and how many battles he
// has won today on the way to more.
#pragma once

#include "engine/text/date_time.h"
#include "game/userdata/entry.h"

namespace game {

struct PUD_SkillToken {
    int32_t tier = -1, amount = 0;
    std::string GetIdentifier() const { return tier < 0 ? "" : std::to_string(tier); }
    bool IsKept() const { return tier >= 0; }
    void Visit(Fields& v);
    bool operator==(const PUD_SkillToken&) const = default;
};
struct PUD_SkillTokens final : UserList<PUD_SkillToken> {
    static constexpr const char* c_Key = "SkillTokens";
    int32_t GetAmount(int32_t i_Tier) const;                 // 0 for a tier without any
    void ChangeAmount(int32_t i_Tier, int64_t i_Difference); // never below 0
};

struct PUD_SkillTree {
    struct UnlockedSkill {
        std::string id;
        float relativeValue = 0; // 0 to 1: how far it has come on the way to its best
        float absoluteValue = 0; // in percent
        void Visit(Fields& v);
        bool operator==(const UnlockedSkill&) const = default;
    };
    int32_t tier = -1;
    std::vector<UnlockedSkill> unlockedSkills;
    const UnlockedSkill* GetUnlockedSkillById(std::string_view i_SkillId) const;
    std::string GetIdentifier() const { return tier < 0 ? "" : std::to_string(tier); }
    bool IsKept() const { return tier >= 0; }
    void Visit(Fields& v);
    bool operator==(const PUD_SkillTree&) const = default;
};
struct PUD_SkillTrees final : UserList<PUD_SkillTree> {
    static constexpr const char* c_Key = "SkillTrees";
    Entry GetByTier(int32_t i_Tier) const { return GetById(std::to_string(i_Tier)); }
    // The skill as it is now, or a new one.
    void Put(int32_t i_Tier, const PUD_SkillTree::UnlockedSkill& i_Skill);
};

struct SkillBattles {
    int32_t progress = 0;                                 // battles won since it began anew
    DateTime resetDateTime;                               // UTC: when it does so again
    std::vector<int32_t> claimedSteps, bonusAppliedSteps; // known by the battles that each asks for
    bool IsStepClaimed(int32_t i_BattlesToWin) const;
    bool IsBonusApplied(int32_t i_BattlesToWin) const;
    void Visit(Fields& v);
    bool operator==(const SkillBattles&) const = default;
};
struct PUD_SkillBattleRewards final : UserRecord<SkillBattles> {
    static constexpr const char* c_Key = "SkillBattleRewards";
};

} // namespace game
