// A pass runs for some weeks: points come from its tasks, and at so many points there is a reward for everybody and one for who has
// bought the premium side. Which tasks and rewards there are depends on the tier that one had when it began.
#pragma once

#include "game/records/player_task.h"
#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"
#include "game/titledata/store/goods.h"

#include <optional>

namespace game {

struct PTD_BattlePass {
    struct Step {
        std::string id;
        int32_t pointsToUnlock = 0;
        std::optional<Reward> freeReward, premiumReward;
        void Visit(Fields& v);
    };
    struct LoopReward { // after the last step, again and again
        int32_t pointsPerStep = 0;
        Reward reward;
        void Visit(Fields& v);
    };
    struct TasksGroup {
        std::string id, taskPoolId, localizationKey;
        void Visit(Fields& v);
    };
    struct Segment {
        std::string id;
        std::optional<TierRange> tierRange; // a segment without a range is for nobody
        std::optional<LoopReward> loopReward;
        std::vector<Step> rewards; // rising
        std::vector<TasksGroup> tasksGroups;
        const Step* GetRewardById(std::string_view i_Id) const;
        const TasksGroup* GetTasksGroupById(std::string_view i_Id) const;
        int32_t GetLastPoints() const { return rewards.empty() ? 0 : rewards.back().pointsToUnlock; }
        void Visit(Fields& v);
    };
    std::string id;
    // What the stickers on the two premium offers say, in percent that one saves; 0: no sticker.
    int32_t premiumSticker = 0, extendedPremiumSticker = 0;
    std::vector<Segment> segments;
    const Segment* GetSegment(int32_t i_Tier) const; // the first one that fits; or none
    void Visit(Fields& v);
};
struct PTD_BattlePasses final : TitleList<PTD_BattlePass> {
    static constexpr const char* c_Key = "BattlePasses";
};

struct PTD_BattlePassTasksPool {
    struct Task {
        PlayerTask task;
        bool bPremium = false, bCanUseAdsToComplete = false;
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Task> tasks;
    const Task* GetTask(std::string_view i_TaskId) const;
    void Visit(Fields& v);
};
struct PTD_BattlePassTasksPools final : TitleList<PTD_BattlePassTasksPool> {
    static constexpr const char* c_Key = "BattlePassTasksPools";
};

struct RewardPriority { // a kind of reward that is shown before others
    struct Filter {
        std::string rewardId;               // empty: any
        std::vector<std::string> dropModes; // of rewards that name a drop; none: any
        void Visit(Fields& v);
    };
    Reward::Type type = Reward::Type::None;
    std::optional<Filter> filter;
    bool Check(const Reward& i_Reward, const PTD_Drops& i_Drops) const;
    void Visit(Fields& v);
};
struct BattlePassConfig {
    int32_t extendedPremiumStepsToAdvance = 0;
    int32_t vcpToPointsRatio = 0;                       // points for one gold
    int32_t premiumPrice = 0, extendedPremiumPrice = 0; // gold
    int32_t startPopupSecondsCooldown = 0;
    std::vector<RewardPriority> displayRewardsPriority;                               // of what the premium side brings
    size_t GetRewardPriority(const Reward& i_Reward, const PTD_Drops& i_Drops) const; // what is not named comes last
    void Visit(Fields& v);
};
struct PTD_BattlePassConfig final : TitleSettings<BattlePassConfig> {
    static constexpr const char* c_Key = "BattlePassConfig";
};

} // namespace game
