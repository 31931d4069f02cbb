/*
 * Runs the player's battle pass: it works out level, prices and waiting rewards, deals tasks, and
 * makes the changes that claiming and buying bring. The player's record names the pass and the
 * tier at its start; GetSegment turns these into the title data on which nearly everything else
 * rests. Points are the common currency of progress: tasks, bought rewards and the extended
 * premium all end in AddPoints, and levels and rewards are derived from the total. Methods that
 * claim or buy check first, throw when a rule is broken, and return rewards for the caller to
 * grant.
 */
#include "game/meta/events/battle_pass.h"

#include "game/common/wrong_clock.h"
#include "game/economy/features.h"
#include "game/economy/store/rewards.h"
#include "game/meta/events/tasks.h"
#include "game/titledata/events/activities.h"
#include "game/titledata/old_rows.h"
#include "game/userdata/hangar/tiers.h"

#include <algorithm>

namespace game {

using PassSegment = PTD_BattlePass::Segment;

static const BattlePass& Own(PlayerState& p) {
    return p.Get<PUD_BattlePass>();
}
bool BattlePassUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::BattlePass, p);
}
// Without an activity for the player's pass id the answer is no.
bool BattlePassUtility::RunsAt(DateTime i_Moment, PlayerState& p) {
    const auto activity = p.Title<PTD_Activities>().GetActivityById(Own(p).id, ActivityType::BattlePass);
    return activity && activity->activeRange.IsCompatibleWith(i_Moment.As(DateTime::Kind::Unspecified));
}
static auto FindPass(PlayerState& p) {
    return FindRowOrAlike(p.Title<PTD_BattlePasses>(), Own(p).id);
}
// Picked by the tier the player had at the start, so unlocking a tier during the pass does not
// swap the rewards under him. Null when the pass or a fitting segment is not found.
const PassSegment* BattlePassUtility::GetSegment(PlayerState& p) {
    const auto pass = FindPass(p);
    return pass ? pass->GetSegment(Own(p).tierWhenStarted) : nullptr;
}
// The level is the index of the last reached reward, and the thresholds must ascend. With
// thresholds 0, 100, 250 and 120 points: level 1, 20 points into a stretch of 150.
BattlePassUtility::Level BattlePassUtility::GetLevel(const PassSegment& i_Segment, int32_t i_Points) {
    Level result;
    int32_t previous = 0;
    for (size_t i = 0; i < i_Segment.rewards.size(); ++i) {
        const int32_t threshold = i_Segment.rewards[i].pointsToUnlock;
        if (threshold > i_Points) {
            result.pointsBetweenLevels = threshold - previous;
            result.excessPoints = i_Points - previous;
            return result;
        }
        previous = threshold;
        result.level = int32_t(i);
    }
    if (!i_Segment.loopReward) return result;
    // Past the last threshold each full loop step counts as a level. With last points 250, steps
    // of 50 and 370 points: extra is 120, so level 2 + 2 = 4 with 20 points over. A step of zero
    // points is not divided by.
    const int32_t extra = i_Points - i_Segment.GetLastPoints(), each = i_Segment.loopReward->pointsPerStep;
    result.bReachedRepeatable = true;
    result.pointsBetweenLevels = each;
    result.excessPoints = each > 0 ? extra % each : extra;
    if (each > 0) result.level += extra / each;
    return result;
}
int32_t BattlePassUtility::GetLoopStepsToClaim(PlayerState& p) {
    const PassSegment* segment = GetSegment(p);
    if (!segment || !segment->loopReward || segment->loopReward->pointsPerStep < 1) return 0;
    // With last points 1000, steps of 200 and 1500 points, two steps are reached; if one was
    // claimed, one waits. The max keeps a player below the last reward at zero.
    const int32_t reached = std::max(Own(p).points - segment->GetLastPoints(), 0) / segment->loopReward->pointsPerStep;
    return std::max(reached - Own(p).loopRewardClaimedSteps, 0);
}
// Counts the free and the premium side of a step separately, and each waiting loop step as one.
// The conditions match those in TakeUnclaimed; a change in one belongs in the other.
int32_t BattlePassUtility::GetNumRewardsToClaim(PlayerState& p) {
    const PassSegment* segment = GetSegment(p);
    if (!segment) return 0;
    int32_t count = GetLoopStepsToClaim(p);
    for (const PTD_BattlePass::Step& step : segment->rewards) {
        if (step.pointsToUnlock > Own(p).points) continue;
        count += step.freeReward && !Own(p).IsClaimed(step.id, false);
        count += step.premiumReward && Own(p).IsPremium() && !Own(p).IsClaimed(step.id, true);
    }
    return count;
}
// Goes from the segment to the group, from there to its pool, and then to the task. An id that
// does not fit at some point gives null.
const PTD_BattlePassTasksPool::Task* BattlePassUtility::GetTask(std::string_view i_GroupId, std::string_view i_TaskId,
                                                                PlayerState& p) {
    const PassSegment* segment = GetSegment(p);
    const PTD_BattlePass::TasksGroup* group = segment ? segment->GetTasksGroupById(i_GroupId) : nullptr;
    const auto pool = group ? p.Title<PTD_BattlePassTasksPools>().GetEntryById(group->taskPoolId) : nullptr;
    return pool ? pool->GetTask(i_TaskId) : nullptr; // the title data keeps it
}
int32_t BattlePassUtility::ConvertPointsToVcp(int32_t i_Points, PlayerState& p) {
    const int32_t ratio = std::max(p.Title<PTD_BattlePassConfig>().vcpToPointsRatio, 1);
    // Rounds up, so a remainder costs a full unit: 101 points at a ratio of 10 cost 11. The ratio
    // is held at 1 or more to keep the division valid.
    return (std::max(i_Points, 0) + ratio - 1) / ratio;
}
int32_t BattlePassUtility::GetPointsToNextReward(PlayerState& p) {
    const PassSegment* segment = GetSegment(p);
    // Zero means there is no further reward to buy. Loop steps are not sold this way, which is why
    // the test stands before GetLevel.
    if (!segment || Own(p).points >= segment->GetLastPoints()) return 0;
    const Level level = GetLevel(*segment, Own(p).points);
    return level.pointsBetweenLevels - level.excessPoints;
}
// Zero says that the player has this premium or a better one, and GrantPremium relies on that.
// Moving from Default to Extended costs the difference: with prices 1000 and 1500 it is 500.
int32_t BattlePassUtility::GetPremiumPrice(bool i_bExtended, PlayerState& p) {
    const BattlePassConfig& config = p.Title<PTD_BattlePassConfig>();
    const BattlePassPremiumType has = Own(p).premiumType;
    if (has == BattlePassPremiumType::Extended || (has == BattlePassPremiumType::Default && !i_bExtended)) return 0;
    const int32_t price = i_bExtended ? config.extendedPremiumPrice : config.premiumPrice;
    return has == BattlePassPremiumType::Default ? std::max(price - config.premiumPrice, 0) : price;
}
int32_t BattlePassUtility::GetPremiumSticker(bool i_bExtended, PlayerState& p) {
    const auto pass = FindPass(p);
    return !pass ? 0 : i_bExtended ? pass->extendedPremiumSticker : pass->premiumSticker;
}
int32_t BattlePassUtility::GetStepsAhead(PlayerState& p) {
    // A number in the player's own record takes precedence over the config.
    return Own(p).rewardsAmountForExtendedPremium.value_or(
        p.Title<PTD_BattlePassConfig>().extendedPremiumStepsToAdvance);
}
// Turns steps into points by the average length of a step, rounded down: 1000 points over 30
// rewards make 33, so 10 steps bring 330. GrantPremium adds this same number, which keeps the
// preview in GetRewardsOfPremium in line with it.
static int64_t PointsAhead(const PassSegment& i_Segment, PlayerState& p) {
    if (i_Segment.rewards.empty()) return 0;
    return int64_t(BattlePassUtility::GetStepsAhead(p)) * (i_Segment.GetLastPoints() / int(i_Segment.rewards.size()));
}
// A preview that changes nothing: what the player would gain by buying. It compares the points he
// has with those he would have after the extended steps.
std::vector<Reward> BattlePassUtility::GetRewardsOfPremium(bool i_bExtended, PlayerState& p) {
    std::vector<Reward> rewards;
    const PassSegment* segment = GetSegment(p);
    if (!segment) return rewards;
    const int64_t before = Own(p).points, after = before + (i_bExtended ? PointsAhead(*segment, p) : 0);
    for (const PTD_BattlePass::Step& step : segment->rewards) {
        if (step.pointsToUnlock > after) continue;
        const bool bAhead = step.pointsToUnlock > before;
        // Suppose he has 100 points and would have 300. A step at 50 brings its premium side if he
        // has no premium yet; its free side is his already. A step at 200 brings both sides.
        if (step.premiumReward && (bAhead || !Own(p).IsPremium())) rewards.push_back(*step.premiumReward);
        if (step.freeReward && bAhead) rewards.push_back(*step.freeReward);
    }
    if (const auto& loop = segment->loopReward; loop && loop->pointsPerStep > 0) {
        auto steps = [&](int64_t i_Points) {
            return std::max<int64_t>(i_Points - segment->GetLastPoints(), 0) / loop->pointsPerStep;
        };
        Reward reward = loop->reward;
        // Only the steps gained count. With last points 1000 and steps of 100, going from 1050 to
        // 1380 gives 3 - 0 = 3 times the amount.
        reward.amount *= int32_t(steps(after) - steps(before));
        if (reward.amount > 0) rewards.push_back(reward);
    }
    RewardUtility::MergeRewards(rewards);
    const BattlePassConfig& config = p.Title<PTD_BattlePassConfig>();
    const PTD_Drops& drops = p.Title<PTD_Drops>();
    std::sort(rewards.begin(), rewards.end(), [&](const Reward& a, const Reward& b) {
        const size_t first = config.GetRewardPriority(a, drops), second = config.GetRewardPriority(b, drops);
        // ComesBefore settles equal priorities, so that such rewards also have a defined order.
        return first != second ? first < second : RewardUtility::ComesBefore(a, b);
    });
    return rewards;
}

// --- changes ---

static constexpr int64_t c_Day = 86400;
struct GroupRule { // how often a group gets other tasks, and how many
    const char* id;
    int days, tasks, premiumTasks;
};
// Zero days means that a group is dealt once and not renewed. A count of 99 makes Draw take the
// pool in its own order instead of by chance. Groups with other ids get no tasks from DealTasks.
static constexpr GroupRule c_Groups[] = {{"daily", 1, 3, 0}, {"weekly", 7, 5, 1}, {"battles", 0, 99, 0}};

// Draws without putting back. Each drawn task also removes the others of its type, so the result
// can be shorter than i_Count when the pool has few types.
static std::vector<BattlePass::Task> Draw(const PTD_BattlePassTasksPool& i_Pool, bool i_bPremium, int i_Count,
                                          BattlePassUtility::Random i_Random) {
    const bool bAll = i_Count >= 99;
    std::vector<const PTD_BattlePassTasksPool::Task*> fitting;
    for (const PTD_BattlePassTasksPool::Task& task : i_Pool.tasks)
        if (task.bPremium == i_bPremium) fitting.push_back(&task);
    std::vector<BattlePass::Task> drawn;
    while (!fitting.empty() && int(drawn.size()) < i_Count) {
        const auto* one = fitting[bAll ? 0 : size_t(i_Random(0, int(fitting.size()) - 1))];
        drawn.push_back({{.id = one->task.id}, i_bPremium});
        std::erase_if(fitting, [&](const auto* i_Other) { // two that ask for the same would be done as one
            return i_Other == one || (!bAll && i_Other->task.type == one->task.type);
        });
    }
    return drawn;
}
// i_When decides which day is dealt for and whether a period is over; i_Now is used for the clock
// check. Calling it again within a period keeps the tasks already dealt.
void BattlePassUtility::DealTasks(PlayerState& p, DateTime i_When, DateTime i_Now, Random i_Random) {
    const PassSegment* segment = GetSegment(p);
    if (!segment) return;
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        for (const PTD_BattlePass::TasksGroup& group : segment->tasksGroups) {
            const auto rule = std::find_if(std::begin(c_Groups), std::end(c_Groups),
                                           [&](const GroupRule& i_Rule) { return group.id == i_Rule.id; });
            const auto pool = p.Title<PTD_BattlePassTasksPools>().GetEntryById(group.taskPoolId);
            if (rule == std::end(c_Groups) || !pool) continue;
            auto own = std::find_if(o_Pass.tasksGroups.begin(), o_Pass.tasksGroups.end(),
                                    [&](const BattlePass::TasksGroup& i_Own) { return i_Own.id == group.id; });
            const bool bNew = own == o_Pass.tasksGroups.end();
            // The insert can move the elements, so the iterator it returns must replace the old
            // one.
            if (bNew) own = o_Pass.tasksGroups.insert(own, {.id = group.id});
            const TimeSpan length = TimeSpan::FromSeconds(rule->days * c_Day);
            // A period is over when its reset date is reached. WrongClock gets the start of the
            // period, the reset date less its length, and can end it early.
            const bool bOver = own->resetDate.unixSeconds() <= i_When.unixSeconds() ||
                               WrongClock::Wrote(own->resetDate.AddSaturated({-length.ticks}), i_Now);
            if (bNew || (rule->days > 0 && bOver)) {
                own->tasks = Draw(*pool, false, rule->tasks, i_Random);
                // A day begins at 6:00, for everybody at once; a week, when the pass has lasted so many days.
                const int64_t sixOClock = c_Day / 4;
                // Steps back six hours, cuts to the full day and adds the six hours again. At 5:00
                // this gives 6:00 of the day before, so a daily group dealt then is renewed an
                // hour later.
                const int64_t today = (i_When.unixSeconds() - sixOClock) / c_Day * c_Day + sixOClock;
                own->resetDate = rule->days ? DateTime::Epoch().AddSeconds(double(today)) + length : DateTime::Max();
            }
            // Those of the premium side stand beside the others, for everybody to see. They count once it is bought.
            const bool bHasPremium = std::any_of(own->tasks.begin(), own->tasks.end(),
                                                 [](const BattlePass::Task& i_Task) { return i_Task.bPremium; });
            // A fresh draw above replaced the whole list, premium tasks included, so they are
            // drawn anew. While a period lasts, those present are kept.
            if (!bHasPremium)
                for (BattlePass::Task& task : Draw(*pool, true, rule->premiumTasks, i_Random))
                    own->tasks.push_back(std::move(task));
        }
    });
}
void BattlePassUtility::Begin(const std::string& i_PassId, PlayerState& p, DateTime i_Now, Random i_Random) {
    BattlePass fresh;
    fresh.id = i_PassId;
    fresh.tierWhenStarted = p.Get<PUD_UnlockedTiers>().highestUnlockedTier;
    // Replaces the whole record, so points, claims and premium of an earlier pass do not carry
    // over. It has to precede DealTasks, which finds the segment through the new id and tier.
    p.Get<PUD_BattlePass>().Update(fresh);
    DealTasks(p, i_Now, i_Now, i_Random);
}
void BattlePassUtility::AddPoints(int32_t i_Points, PlayerState& p) {
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        // Added in 64 bits and capped, so a large sum stops at INT32_MAX instead of turning
        // negative. A negative amount counts as zero: points do not sink here.
        o_Pass.points = int32_t(std::min<int64_t>(int64_t(o_Pass.points) + std::max(i_Points, 0), INT32_MAX));
    });
}

// Both sides of a reward share one entry with two flags, which is created at the first claim. It
// checks nothing; callers must have done so.
static void MarkClaimed(const std::string& i_RewardId, bool i_bPremium, PlayerState& p) {
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        auto own = std::find_if(o_Pass.claimedRewards.begin(), o_Pass.claimedRewards.end(),
                                [&](const BattlePass::ClaimedReward& i_One) { return i_One.id == i_RewardId; });
        if (own == o_Pass.claimedRewards.end()) own = o_Pass.claimedRewards.insert(own, {.id = i_RewardId});
        (i_bPremium ? own->bPremiumRewardClaimed : own->bFreeRewardClaimed) = true;
    });
}
// The id from the caller must match the player's current pass. Otherwise a request meant for one
// pass would act on another that has since begun.
static const PassSegment& Running(const std::string& i_PassId, PlayerState& p) {
    const PassSegment* segment = BattlePassUtility::GetSegment(p);
    Expect(segment && Own(p).id == i_PassId, "This pass does not run for the player");
    return *segment;
}
Reward BattlePassUtility::ClaimReward(const std::string& i_PassId, const std::string& i_RewardId, bool i_bPremium,
                                      PlayerState& p) {
    const PTD_BattlePass::Step* step = Running(i_PassId, p).GetRewardById(i_RewardId);
    Expect(step && step->pointsToUnlock <= Own(p).points, "This reward is not reached");
    Expect(!i_bPremium || Own(p).IsPremium(), "This reward is for the premium side");
    Expect(!Own(p).IsClaimed(i_RewardId, i_bPremium), "This reward was taken");
    const std::optional<Reward>& reward = i_bPremium ? step->premiumReward : step->freeReward;
    Expect(reward.has_value(), "There is no reward on this side");
    // Set after the last check, so a refused claim leaves no mark.
    MarkClaimed(i_RewardId, i_bPremium, p);
    return *reward;
}
// Needs a segment with a loopReward; both callers make sure by finding steps to claim first. The
// steps go into one reward: 3 steps of 50 give an amount of 150.
static Reward TakeLoop(const PassSegment& i_Segment, PlayerState& p) {
    const int32_t steps = BattlePassUtility::GetLoopStepsToClaim(p);
    Reward reward = i_Segment.loopReward->reward;
    reward.amount *= steps;
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) { o_Pass.loopRewardClaimedSteps += steps; });
    return reward;
}
Reward BattlePassUtility::ClaimLoopReward(const std::string& i_PassId, int32_t i_ExpectedSteps, PlayerState& p) {
    const PassSegment& segment = Running(i_PassId, p);
    const int32_t steps = GetLoopStepsToClaim(p);
    Expect(steps > 0, "Nothing waits after the last reward");
    // The player confirmed a certain number. If it differs by now, nothing is taken and the caller
    // can tell this case by its own code.
    if (steps != i_ExpectedSteps)
        throw RuleBroken("More waits than the player saw", BrokenRules::ExpectedValuesNotMatch);
    return TakeLoop(segment, p);
}
// Collects whatever is reached and still open, without throwing: no segment gives an empty list.
// What it returns is marked as claimed, so a second call does not bring it again.
std::vector<Reward> BattlePassUtility::TakeUnclaimed(PlayerState& p) {
    std::vector<Reward> rewards;
    const PassSegment* segment = GetSegment(p);
    if (!segment) return rewards;
    for (const PTD_BattlePass::Step& step : segment->rewards)
        for (bool bPremium : {false, true}) {
            const std::optional<Reward>& reward = bPremium ? step.premiumReward : step.freeReward;
            if (!reward || step.pointsToUnlock > Own(p).points || Own(p).IsClaimed(step.id, bPremium) ||
                (bPremium && !Own(p).IsPremium()))
                continue;
            MarkClaimed(step.id, bPremium, p);
            rewards.push_back(*reward);
        }
    // The test is needed, since TakeLoop reads loopReward without looking whether there is one.
    if (GetLoopStepsToClaim(p) > 0) rewards.push_back(TakeLoop(*segment, p));
    return rewards;
}

// The comparison comes before the charge, so a price that changed since the player saw it costs
// him nothing.
static void Pay(int32_t i_Price, int32_t i_Expected, PlayerState& p) {
    if (i_Price != i_Expected) throw RuleBroken("The price is another one", BrokenRules::ExpectedValuesNotMatch);
    p.ChangeBalance(Currency::Gold, -int64_t(i_Price));
}
void BattlePassUtility::BuyNextReward(const std::string& i_PassId, int32_t i_ExpectedVcp, PlayerState& p) {
    Running(i_PassId, p);
    // Read once, ahead of the payment, because AddPoints changes what is missing. At a ratio of
    // 50, 180 missing points cost 4, yet exactly 180 are added: rounding up affects the price, not
    // the progress.
    const int32_t points = GetPointsToNextReward(p);
    Expect(points > 0, "The last reward is reached");
    Pay(ConvertPointsToVcp(points, p), i_ExpectedVcp, p);
    AddPoints(points, p);
}
// The checks for the film and the premium side are made here and not in FinishTask, which
// therefore completes a task without asking for either.
void BattlePassUtility::CompleteTask(const std::string& i_PassId, const std::string& i_GroupId,
                                     const std::string& i_TaskId, PlayerState& p) {
    Running(i_PassId, p);
    const PTD_BattlePassTasksPool::Task* known = GetTask(i_GroupId, i_TaskId, p);
    Expect(known && known->bCanUseAdsToComplete, "No film does anything for this task");
    Expect(!known->bPremium || Own(p).IsPremium(), "The task is one of the premium side");
    Expect(FinishTask(i_GroupId, i_TaskId, p), "The task is done, or was not dealt");
}
bool BattlePassUtility::FinishTask(const std::string& i_GroupId, const std::string& i_TaskId, PlayerState& p) {
    const PTD_BattlePassTasksPool::Task* known = GetTask(i_GroupId, i_TaskId, p);
    // Passes the task's full progressToComplete, not what is left of it.
    return known && AdvanceTask(i_GroupId, i_TaskId, known->task.progressToComplete, p);
}
// Returns whether an open task was found, not whether it was completed: progress that falls short
// of the goal also gives true.
bool BattlePassUtility::AdvanceTask(const std::string& i_GroupId, const std::string& i_TaskId, int32_t i_Amount,
                                    PlayerState& p) {
    const PTD_BattlePassTasksPool::Task* known = GetTask(i_GroupId, i_TaskId, p);
    if (!known || i_Amount < 1) return false;
    int32_t completed = 0;
    bool bOpen = false;
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        for (BattlePass::TasksGroup& group : o_Pass.tasksGroups)
            for (BattlePass::Task& own : group.tasks)
                if (group.id == i_GroupId && own.task.id == i_TaskId && !known->task.IsCompleted(own.task)) {
                    bOpen = true;
                    completed = TasksUtility::Advance(own.task, known->task, i_Amount);
                }
    });
    // Outside the Change above, since AddPoints makes a change of its own. Two completions at 150
    // points bring 300; with none completed it adds zero.
    const int64_t points = int64_t(completed) * known->task.pointsPerCompletion;
    AddPoints(int32_t(std::min<int64_t>(points, INT32_MAX)), p);
    return bOpen;
}
void BattlePassUtility::BuyPremium(const std::string& i_PassId, bool i_bExtended, int32_t i_ExpectedVcp, PlayerState& p,
                                   DateTime i_Now, Random i_Random) {
    Running(i_PassId, p);
    // Must be read before GrantPremium, after which the price for this type is zero.
    const int32_t price = GetPremiumPrice(i_bExtended, p);
    Expect(price > 0, "The player has this pass");
    Pay(price, i_ExpectedVcp, p);
    GrantPremium(i_bExtended, p, i_Now, i_Random);
}
void BattlePassUtility::GrantPremium(bool i_bExtended, PlayerState& p, DateTime i_Now, Random i_Random) {
    const PassSegment* segment = GetSegment(p);
    // Lets a repeated grant pass without effect: an owner of Extended is not set back to Default,
    // and the extra points are not added twice.
    if (!segment || GetPremiumPrice(i_bExtended, p) == 0) return;
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        o_Pass.premiumType = i_bExtended ? BattlePassPremiumType::Extended : BattlePassPremiumType::Default;
    });
    if (i_bExtended) AddPoints(int32_t(std::min<int64_t>(PointsAhead(*segment, p), INT32_MAX)), p);
    // Adds premium tasks to groups that lack them and renews groups whose time is over. Running
    // tasks keep their progress.
    DealTasks(p, i_Now, i_Now, i_Random);
}

} // namespace game
