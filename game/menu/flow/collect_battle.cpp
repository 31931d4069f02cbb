/*
 * Asks the backend what finished matches have paid and shows it in a rewards popup. Entering the
 * state schedules the first request; each successful answer goes through Apply, which schedules
 * the next, so the chain runs on until SecondsUntilCollect finds nothing to wait for. The player's
 * statistics are updated after the rewards are taken, or on exit if the popup is still open.
 */
#include "game/menu/flow/collect_battle.h"

#include "engine/text/text.h"
#include "framework/backend/server_time.h"
#include "framework/runtime/localization.h"
#include "game/app/match_modules.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/rewards_screen.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/requests/functions/match.h"
#include "game/requests/scheduled_requests.h"
#include "game/titledata/client_settings.h"
#include "game/userdata/match/results.h"

namespace game {

std::optional<int64_t> FsmStateDecorator_CollectBattle::SecondsUntilCollect(const std::vector<int64_t>& i_Forced,
                                                                            int64_t i_Now, int64_t i_NeedToCollect) {
    // -1 stands for no match that was left. An end one second ago gives -1 as well, so the next
    // line asks again whether the list is empty: that match is due at once.
    const int64_t forced = i_Forced.empty() ? -1 : *std::min_element(i_Forced.begin(), i_Forced.end()) - i_Now;
    if (i_NeedToCollect == 0 || (!i_Forced.empty() && forced <= 0)) return 0;
    // Two real waits give the sooner one: 30 and 50 make 30. If one side is negative the larger
    // counts, so 30 and -1 make 30 too, while -1 and -1 stay negative and become none.
    const int64_t wait =
        forced >= 1 && i_NeedToCollect >= 1 ? std::min(forced, i_NeedToCollect) : std::max(forced, i_NeedToCollect);
    return wait < 0 ? std::nullopt : std::optional(wait);
}

std::vector<Reward> FsmStateDecorator_CollectBattle::MergedRewards(const std::vector<PUD_Redeem>& i_Redeems) {
    std::vector<Reward> rewards;
    for (const PUD_Redeem& redeem : i_Redeems) {
        // Zero amounts add no entry. Menu_CollectMatch::ShowOthers relies on this: it opens no
        // popup for an empty list.
        if (redeem.vcs > 0) rewards.emplace_back(Currency::Silver, redeem.vcs);
        if (redeem.vcp > 0) rewards.emplace_back(Currency::Gold, redeem.vcp);
        rewards.insert(rewards.end(), redeem.battleRewards.begin(), redeem.battleRewards.end());
    }
    RewardUtility::MergeRewards(rewards);
    return rewards;
}

void FsmStateDecorator_CollectBattle::OnStateEnter() {
    Schedule(0);
}
void FsmStateDecorator_CollectBattle::Schedule(int64_t i_NotBefore) {
    const auto wait = SecondsUntilCollect(ApplicationContext::userMain()->forcedCollectTimestamps(),
                                          GameTime::utcNowMain().unixSeconds(), ResultsUtility::NeedToCollect());
    if (!wait) return;
    // The later of the two counts: with i_NotBefore at 20, a wait of 5 becomes 20 and a wait of
    // 300 stays.
    const int64_t seconds = std::max(*wait, i_NotBefore);
    // Zero seconds becomes a time two seconds ago, so the request is already due when it is
    // queued.
    const DateTime due = ZoPlayFabTime::GetUTCNowMain().AddSeconds(seconds ? double(seconds) : -2);
    const int32_t most = GamePlayFab::Get<PTD_ClientSettings>()->collectSettings.maxMatches;
    // A limit of zero or less is not sent at all, rather than sent as a limit of nothing.
    auto request = std::make_shared<ScheduledCloudScriptRequest<CollectBattleResult>>(
        PlayFabHandlers::Main::CollectBattle, most > 0 ? Json::Object({{"maxMatches", most}}) : Json::Object());
    request->requestName = "CollectBattle";
    request->timestamp = due;
    Ref<FsmStateDecorator_CollectBattle> self = this;
    request->successCallback = [self](const CollectBattleResult& i_Result) {
        if (self) self->Handle(self->Apply(i_Result));
    };
    Queue(request);
}

std::string FsmStateDecorator_CollectBattle::WhatElseCame(const std::vector<PUD_Redeem>& i_Redeems) {
    int exp = 0, trophies = 0, chests = 0;
    for (const PUD_Redeem& redeem : i_Redeems) {
        exp += redeem.exp;
        trophies += redeem.trophiesDelta.trophiesDelta;
        // The condition counts as 0 or 1, so a discarded or invalid chest adds nothing.
        chests += redeem.chestReward.IsValid() && !redeem.chestReward.bDiscarded;
    }
    std::vector<std::string> parts = {QLocalization::Format("collected_battles", i_Redeems.size())};
    auto add = [&parts](const char* i_Key, int i_Amount) {
        // Only a sum of exactly zero is left out. Trophies of 8 and -8 are not mentioned, but 8
        // and -10 are shown as a loss of 2.
        if (i_Amount != 0) parts.push_back(QLocalization::Format(i_Key, AppUtils::PrintAmount(i_Amount)));
    };
    add("collected_exp", exp);
    add("collected_trophies", trophies);
    add("collected_chests", chests);
    return Join(parts, " · ");
}

static bool HasJustLeft(const PUD_Redeem& i_Redeem) {
    const auto* last = ZoGameModulesManager::GetModuleMain<GameResultsModule>();
    // A last match without results was left before its end; the start time tells whether this
    // redeem belongs to it.
    return last && !last->results && last->playFabStartTime == i_Redeem.matchStartTS;
}
Routine FsmStateDecorator_CollectBattle::Apply(CollectBattleResult i_Result) {
    constexpr int64_t c_AskAgainAfter = 20; // s
    ResultsUtility::ForgetForcedCollects(i_Result.redeems, GameTime::utcNowMain().unixSeconds());
    // Without the pause, a wait of 0 would send the next request at once, again and again, while
    // the backend has nothing to give.
    if (i_Result.redeems.empty()) co_return Schedule(c_AskAgainAfter);
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    i_Result.Apply();
    // Scheduled before the popup, so the 20 seconds count from the answer and not from the moment
    // the player closes it.
    Schedule(c_AskAgainAfter);
    const std::vector<PUD_Redeem> redeems = user->statistics().pendingRedeems();
    engine::Answer<bool> taken;
    m_bShowing = true;
    // The texts for a match just left speak of a single one. The size is tested first, which also
    // keeps redeems[0] valid here and below.
    const bool bLeft = redeems.size() == 1 && HasJustLeft(redeems[0]);
    const char* title = bLeft ? "collected_left_title" : "popup_ui_collect_rewards_title";
    const char* message = !bLeft              ? "popup_ui_collect_rewards_msg"
                          : redeems[0].bIsWin ? "collected_left_won" // his team, on a host
                                              : "collected_left_lost";
    UIContent_Rewards::ShowRewards(QLocalization::Get(title), MergedRewards(redeems), [taken] { taken(true); },
                                   {.message = QLocalization::Format(message, WhatElseCame(redeems))});
    co_await taken;
    m_bShowing = false;
    user->statistics().UpdateUserStatsWithRewards();
}
void FsmStateDecorator_CollectBattle::OnStateExit() {
    QueuedWork::OnStateExit();
    // With the popup open, leaving does what Apply does after the wait. The flag is cleared in the
    // same step, so a second exit does not repeat it.
    if (!std::exchange(m_bShowing, false)) return;
    UIContent_Rewards::Dismiss();
    ApplicationContext::userMain()->statistics().UpdateUserStatsWithRewards();
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_CollectBattle>;
