// This document says how far the player is with the pass that runs for him, and which tasks were dealt to him.
#pragma once

#include "game/records/player_task.h"
#include "game/userdata/entry.h"

namespace game {

enum class BattlePassPremiumType : int32_t { None, Default, Extended };
ENUM_NAMES(BattlePassPremiumType)

struct BattlePass {
    struct ClaimedReward {
        std::string id;
        bool bFreeRewardClaimed = false, bPremiumRewardClaimed = false;
        void Visit(Fields& v);
        bool operator==(const ClaimedReward&) const = default;
    };
    struct Task {
        PlayerTaskState task;
        bool bPremium = false;
        void Visit(Fields& v);
        bool operator==(const Task&) const = default;
    };
    struct TasksGroup {
        std::string id;
        DateTime resetDate; // UTC; from then on there are other tasks
        std::vector<Task> tasks;
        void Visit(Fields& v);
        bool operator==(const TasksGroup&) const = default;
    };
    std::string id; // of the pass; empty: none has begun yet
    int32_t points = 0;
    BattlePassPremiumType premiumType = BattlePassPremiumType::None;
    int32_t loopRewardClaimedSteps = 0;
    int32_t tierWhenStarted = 0;
    std::vector<ClaimedReward> claimedRewards;
    std::vector<TasksGroup> tasksGroups;
    std::optional<int32_t> rewardsAmountForExtendedPremium; // empty: the configuration says how many

    bool IsPremium() const { return premiumType != BattlePassPremiumType::None; }
    bool IsClaimed(std::string_view i_RewardId, bool i_bPremium) const;
    void Visit(Fields& v);
    bool operator==(const BattlePass&) const = default;
};
struct PUD_BattlePass final : UserRecord<BattlePass> {
    static constexpr const char* c_Key = "BattlePass";
};

} // namespace game
