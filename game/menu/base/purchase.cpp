/*
 * Remembers the running purchase and brings its rewards to the player, on the open page or later
 * through the pending rewards.
 */
#include "game/menu/base/purchase.h"

#include "framework/runtime/localization.h"
#include "game/menu/base/rewards_screen.h"
#include "game/player/application_context.h"
#include "game/player/pending_rewards.h"

namespace game {

// One at a time: the next click is meant for what the answer to this one shows.
static std::weak_ptr<IRequest> s_Running;

bool Purchase::IsRunning() {
    return ResponseUtils::IsRunning(s_Running.lock());
}
void Purchase::Run(RequestPtr i_Request) {
    // Must come before the move, which leaves i_Request empty.
    s_Running = i_Request;
    ExecuteAndKeep(std::move(i_Request));
}

void Purchase::Show(const Reveal& i_Reveal, bool i_bHere) {
    if (i_Reveal.rewards.empty()) return;
    if (i_bHere) {
        UIContent_Rewards::Options options{};
        options.chest = i_Reveal.chest;
        return UIContent_Rewards::ShowRewards(QLocalization::Get(i_Reveal.title), i_Reveal.rewards, {}, options);
    }
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    // A copy, since the source is written into it. Listeners are told once, after all rewards are
    // in.
    for (Reward reward : i_Reveal.rewards) {
        reward.source.type = i_Reveal.source;
        pending.AddPendingReward(reward, false);
    }
    pending.NotifyChanges();
}

} // namespace game
