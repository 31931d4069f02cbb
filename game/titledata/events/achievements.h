// The long goals: each has steps, and a step that was reached can be claimed.
#pragma once

#include "game/records/player_task.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_Achievement : AppVersionWindow {
    struct Step {
        int32_t step = 0; // counted from 1; its texts are named by it
        int32_t progressToClaim = 0;
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    std::string id;
    bool bEnabled = false;
    PlayerTask task;
    std::vector<Step> steps;                     // in ascending order
    std::vector<std::string> dependencyFeatures; // without one of them it is not offered
    bool IsKept() const { return !id.empty() && bEnabled && CheckAppVersion(RunningAppVersion()); }

    // The one that is being worked on: the first that lies not below the progress, or the last. None without steps.
    const Step* GetStepByCurrentProgress(int32_t i_Progress) const;
    const Step* GetClaimableStep(int32_t i_Progress, int32_t i_NumClaimed) const; // or none
    void Visit(Fields& v);
};
struct PTD_Achievements final : TitleList<PTD_Achievement> {
    static constexpr const char* c_Key = "AchievementsV2";
};

} // namespace game
