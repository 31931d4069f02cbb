/*
 * Asks for the reward of a stored link from the steps of a state, at most once for each entry,
 * since OnStateEnter clears the flag. The stored reward is removed only in onGranted, so until
 * then a later entry can ask again.
 */
#include "game/menu/home/link_reward.h"

#include "game/app/links.h"
#include "game/menu/base/purchase.h"
#include "game/requests/functions/profile.h"
#include "game/requests/scheduler.h"
#include "game/results/profile/player_results.h"
#include "game/userdata/profile/account.h"

namespace game {

void FsmStateDecorator_DeepLinks::OnStateStep(float) {
    if (m_bAsked || DeepLinks::NextReward().empty() || GamePlayFab::Get<PUD_DeepLinks>()->bRewarded) return;
    // Returns without setting the flag, so that the next step tries again.
    if (Purchase::IsRunning() || !RequestsScheduler::bScheduledRequestsQueueRunningMain()) return;
    // Set before the request begins, or the following steps could send it a second time.
    m_bAsked = true;
    Purchase::Begin<DeepLinksGrantRewardResult>(
        PurchasePage(), // none: the hangar shows what it has brought
        {.function = &PlayFabHandlers::Main::DeepLinksGrantReward,
         .parameters = Json::Object({{"id", DeepLinks::NextReward()}}),
         .onGranted = [](const auto&) { DeepLinks::RemoveReward(); },
         .rewards = [](const auto& i_Result) { return i_Result.grantedRewards; }});
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_DeepLinks>;
