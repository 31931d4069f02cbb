/*
 * Turns the player's pending rewards into queued requests, one for each source, and shows each
 * group on the rewards screen when its request comes up. Entering the state listens for changes
 * and queues what is there; a change clears the queue and builds it again from the current list.
 * Show waits for the player's answer before it removes the group's entries and tells of the
 * change.
 */
#include "game/menu/home/pending_rewards.h"

#include "framework/runtime/localization.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/rewards_screen.h"
#include "game/player/application_context.h"
#include "game/player/currency_check.h"
#include "game/requests/scheduled_requests.h"
#include "game/titledata/client_settings.h"

namespace game {

static PendingRewards& Pending() {
    return ApplicationContext::userMain()->pendingRewards();
}

std::vector<FsmStateDecorator_PendingRewards::Rewards> FsmStateDecorator_PendingRewards::GroupBySource(
    const PendingRewards& i_Pending) {
    std::vector<Rewards> groups;
    for (int i = 0; i < i_Pending.pendingRewardCount(); ++i) {
        const PendingRewards::Entry reward = i_Pending.GetPendingReward(i);
        // A group is made with its first reward and so is never empty: its front can stand for the
        // source. Sources A, B, A give two groups, A with two rewards and then B with one.
        auto group = std::find_if(groups.begin(), groups.end(),
                                  [&](const Rewards& g) { return g.front()->source == reward->source; });
        if (group == groups.end())
            groups.push_back({reward});
        else
            group->push_back(reward);
    }
    return groups;
}
int32_t FsmStateDecorator_PendingRewards::GetPriority(Reward::SourceType i_Source) {
    using Scope = RequestsSchedulerUtility::Scope;
    const Scope scope = i_Source == Reward::SourceType::Leagues          ? Scope::Leagues
                        : i_Source == Reward::SourceType::MilestoneEvent ? Scope::Milestone
                                                                         : Scope::Default;
    return RequestsSchedulerUtility::GetBasePriority(scope) - 1; // after what the feature itself has to tell
}

void FsmStateDecorator_PendingRewards::OnStateEnter() {
    // This comes before the listener is set. The first queue does not depend on the event, as
    // Schedule is called directly below.
    Pending().NotifyChanges();
    m_WhileHere.To(Pending().onPendingRewardsChangedEvent(), this, &FsmStateDecorator_PendingRewards::Schedule);
    // With rewards pending the check is left to Show, which runs its own after a group was taken.
    if (Pending().pendingRewardCount() == 0)
        CurrencyCheck::Run(GamePlayFab::Get<PTD_ClientSettings>()->currenciesSettings.onHangarEnter);
    Schedule();
}
void FsmStateDecorator_PendingRewards::OnStateExit() {
    // Stopped first, so that a change during the rest of the exit queues nothing for a state that
    // is being left.
    m_WhileHere.Stop();
    if (IsHandling()) UIContent_Rewards::Dismiss();
    QueuedWork::OnStateExit();
}

void FsmStateDecorator_PendingRewards::Schedule() {
    // The old requests hold copies of the old groups. Left in place, they would show the same
    // rewards a second time.
    CancelQueued();
    Ref<FsmStateDecorator_PendingRewards> self = this;
    for (const Rewards& group : GroupBySource(Pending())) {
        auto request = std::make_shared<ScheduledPendingRewardsRequest>();
        request->requestName = "PendingRewards";
        request->rewards = group;
        request->timestamp = DateTime::Min(); // before all that has a time of its own
        request->priority = GetPriority(group.front()->source.type);
        request->successCallback = [self](const ScheduledPendingRewardsResult& i_Result) {
            if (self) self->Handle(self->Show(i_Result.rewards));
        };
        Queue(request);
    }
}

static std::string TitleFor(const Reward::Source& i_Source) {
    const bool bPass = i_Source.customData["battlePass"].IsText(); // one that is over, as the shop
    const bool bShop = i_Source.customData["tradeShop"].IsText();
    return QLocalization::Get(bPass   ? "pending_rewards_title_battlepass"
                              : bShop ? "pending_rewards_title_tradeshop"
                                      : "pending_rewards_title_default");
}
// Takes its rewards by value: the coroutine sleeps at co_await, and a reference could outlive what
// it points to.
Routine FsmStateDecorator_PendingRewards::Show(Rewards i_Rewards) {
    std::vector<Reward> rewards;
    // Merging works on copies, because the removal below needs each entry as it was.
    for (const PendingRewards::Entry& reward : i_Rewards) rewards.push_back(*reward);
    RewardUtility::MergeRewards(rewards);
    engine::Answer<bool> taken;
    UIContent_Rewards::ShowRewards(TitleFor(i_Rewards.front()->source), rewards, [taken] { taken(true); });
    co_await taken;
    // The whole group must be gone before the change is told, or Schedule would find these rewards
    // still pending and queue them again.
    for (const PendingRewards::Entry& reward : i_Rewards) Pending().RemovePendingReward(reward, false);
    Pending().NotifyChanges(); // the others are queued anew
    CurrencyCheck::Run(GamePlayFab::Get<PTD_ClientSettings>()->currenciesSettings.afterPendingRewards);
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_PendingRewards>;
