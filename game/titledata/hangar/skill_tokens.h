// These documents say how one comes by skill tokens: the tiers for which random ones are, and the battles to win each
// day.
#pragma once

#include "engine/text/date_time.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

enum class SkillTokensDropMode : int32_t { None, Specific, Random, HighestUnlockedTier };
ENUM_NAMES(SkillTokensDropMode)
struct SkillTokensDrop {
    struct TierBounds { // both included
        int32_t from = -1, to = -1;
        void Visit(Fields& v);
    };
    std::string id, translationKey;
    SkillTokensDropMode mode = SkillTokensDropMode::None;
    TierBounds tiers; // for Specific
    const std::string& GetTranslationKey() const { return translationKey.empty() ? id : translationKey; }
    void Visit(Fields& v);
};
struct PTD_SkillTokensDrops final : TitleList<SkillTokensDrop> {
    static constexpr const char* c_Key = "RandomSkillTokensDrops";
};

struct SkillBattleRewards {
    struct StepReward {
        int32_t battlesToWin = 0;
        Reward reward, alternativeReward; // the second when no tier needs tokens any more
        void Visit(Fields& v);
    };
    DateTime startDate; // of the first period, UTC
    int32_t secondsToReset = 0;
    std::vector<StepReward> stepRewards;
    DateTime NextResetAfter(DateTime i_Now) const; // the same time when nothing begins anew
    const StepReward* GetStep(int32_t i_BattlesToWin) const;
    void Visit(Fields& v);
};
struct PTD_SkillBattleRewards final : TitleSettings<SkillBattleRewards> {
    static constexpr const char* c_Key = "SkillBattleRewards";
};

} // namespace game
