/*
 * Redeems the gift codes that the login's InitPlayerResult counts, in one call to the backend. The
 * rewards of that call go through a helper that marks each with its source and adds it to the
 * player's pending rewards. The step then completes, with an error if the call brought no result.
 */
#include "game/startup/claim_behaviors.h"

#include "game/player/application_context.h"
#include "game/player/pending_rewards.h"
#include "game/requests/functions/store.h"
#include "game/results/profile/player_results.h"
#include "game/results/store/shop_results.h"
#include "game/startup/function_answer.h"

namespace game {

static void ShowInTheHangar(std::vector<Reward> i_Rewards, Reward::SourceType i_Source) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (Reward& reward : i_Rewards) {
        reward.source.type = i_Source;
        pending.AddPendingReward(reward, false);
    }
    // Told once after the loop, when the whole list is in.
    pending.NotifyChanges();
}

Routine IbClaimGiftCodes::Run() {
    const auto player =
        OwnerBlackboard().Get<std::shared_ptr<const InitPlayerResult>>(InitializationKeys::InitPlayerResult);
    // Without a login result, or with a count of 0, the step succeeds and no call is made.
    if (!player || player->numGiftCodesToClaim < 1) {
        Complete({});
        co_return;
    }
    auto answer =
        AskFunction<GiftCodesClaimResult>(PlayFabHandlers::Main::GiftCodesClaim, Json::Object({{"code", ""}}));
    co_await answer;
    if (const auto& claimed = answer.value().result) ShowInTheHangar(claimed->rewards, Reward::SourceType::GiftCode);
    Complete(answer.value().result ? InitializationError()
                                   : InitializationBehaviorError{"ClaimGiftCodesFailed", answer.value().error});
}

} // namespace game

template struct engine::Class<game::IbClaimGiftCodes>;
