#include "game/menu/flow/collect_match.h"

#include "engine/random/random.h"
#include "engine/services/device.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/match_modules.h"
#include "game/common/game_time.h"
#include "game/match/network/network.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/flow/collect_battle.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/home/scoreboard_screen.h"
#include "game/menu/home/summary_screen.h"
#include "game/menu/matchmaking/menu_keys.h"
#include "game/menu/squadrons/fly_again.h"
#include "game/player/application_context.h"
#include "game/player/squadron_local.h"
#include "game/player/statistics.h"
#include "game/requests/functions/match.h"
#include "game/requests/scheduler.h"
#include "game/startup/function_answer.h"
#include "game/startup/loading_pages.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/match/match_extras.h"

namespace game {

static GameResultsModule* Results() {
    return ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>();
}
bool Menu_CollectMatch::IsNeeded() {
    return Results() && Results()->results;
}

static bool IsPaid(const LastMatch& i_Match, const CollectBattleResult& i_Collected) {
    return std::any_of(i_Collected.redeems.begin(), i_Collected.redeems.end(),
                       [&](const PUD_Redeem& redeem) { return redeem.matchStartTS == i_Match.playFabStartTime; });
}

static bool HasHost() { // a server in the own network reports to nobody who knows this player
    return Device::HasCommandLine("--join") || !Device::HasCommandLine("--server");
}

// Everything that can be paid by now. The server of a match may report a moment later than its players are back: then once more.
// So, too, when no answer comes; with the id of the question the backend pays only once, whichever answer was lost.
Routine Menu_CollectMatch::Collect(LastMatch i_Match, std::optional<CollectBattleResult>& o_All) {
    constexpr int c_MostQuestions = 5;
    constexpr double c_Pause = 1.5; // s
    const int32_t most = GamePlayFab::Get<PTD_ClientSettings>()->collectSettings.maxMatches;
    Json request = most > 0 ? Json::Object({{"maxMatches", most}}) : Json::Object();
    request.Set("callId", SecretHex(12));
    for (int question = 0; question < c_MostQuestions; ++question) {
        auto answer = AskFunction<CollectBattleResult>(PlayFabHandlers::Main::CollectBattle, request);
        co_await answer;
        const std::shared_ptr<const CollectBattleResult> result = answer.value().result;
        if (!result) { // the backend keeps it for the next time
            Log::Warning("What the last match paid could not be collected: {}", answer.value().error);
            co_await RealSeconds{c_Pause};
            continue;
        }
        request.Set("callId", SecretHex(12));
        if (o_All)
            o_All->CombineTo(*result);
        else
            o_All = *result;
        if (result->bContinue) continue;
        if (IsPaid(i_Match, *o_All) || Network::bOfflineMode() || !HasHost()) co_return;
        co_await RealSeconds{c_Pause};
    }
}

Routine Menu_CollectMatch::Run() {
    LastMatch match;
    if (auto* module = Results()) match = std::exchange(static_cast<LastMatch&>(*module), {});
    if (!match.results) co_return;
    const RequestsScheduler::Pause pause = RequestsScheduler::PauseMain(); // ends with this routine, however that ends
    MenuCommon::SetHadTroubleLastMatchPlayerPrefs(false);
    std::optional<CollectBattleResult> collected;
    co_await Collect(match, collected);
    if (!collected) {
        co_await ShowUnpaid(match);
        co_await ShowOthers(); // that were collected before
        co_return;
    }
    ResultsUtility::ForgetForcedCollects(collected->redeems, GameTime::utcNowMain().unixSeconds());
    collected->Apply();

    data::Statistics& statistics = ApplicationContext::userMain()->statistics();
    // The summary's match is known by its start; all others are shown after it.
    if (const auto own = statistics.TakePendingRedeem(match.playFabStartTime)) {
        const PlayerResults* player = match.results->GetPlayer(ZoPlayFabManager::currentUserPlayFabIdMain());
        const float damage = player ? player->counts.damageDealt : 0;
        MenuCommon::SetHadTroubleLastMatchPlayerPrefs(damage <
                                                      GamePlayFab::Get<PTD_InputModeSelection>()->damageThreshold);
        match.results->SortPlayers();
        const bool bWon = match.results->HasPlayerWon(ZoPlayFabManager::currentUserPlayFabIdMain());
        ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(bWon ? "sounds/ui_victory" : "sounds/ui_defeat").get(), 1);
        co_await ShowSummary(match, *own);
    } else {
        co_await ShowUnpaid(match);
    }
    co_await ShowOthers();
}

Routine Menu_CollectMatch::ShowScoreboard(const GameModeResults& i_Results, bool i_bAgain) {
    auto* scoreboard = UIManager::GetOrLoadContentByTypeMain<UIContent_Scoreboard>();
    if (!scoreboard) co_return;
    scoreboard->SetData(&i_Results);
    scoreboard->SetNextAvailable(!i_bAgain);
    scoreboard->SetBackAvailable(i_bAgain);
    engine::Answer<bool> left;
    Listening waiting;
    waiting.To(scoreboard->onNextEvent(), [left] { left(true); });
    waiting.To(scoreboard->onBackEvent(), [left] { left(true); });
    scoreboard->ShowImmediate();
    co_await left;
    scoreboard->HideImmediate();
}

// Who won is told also when nobody pays for the match, or not yet: after one in the own network, or with a host who is away.
Routine Menu_CollectMatch::ShowUnpaid(LastMatch i_Match) {
    i_Match.results->SortPlayers();
    LoadingPages::CloseAll();
    co_await ShowScoreboard(*i_Match.results, false);
}

Routine Menu_CollectMatch::ShowSummary(LastMatch i_Match, PUD_Redeem i_Redeem) {
    auto* summary = UIManager::GetOrLoadContentByTypeMain<UIContent_Summary>();
    LoadingPages::CloseAll();
    if (summary) summary->SetData(&*i_Match.results, i_Redeem); // once: a film may raise what it shows
    for (bool bSeen = false, bClaimed = !summary; !bClaimed; bSeen = true) {
        co_await ShowScoreboard(*i_Match.results, bSeen);
        engine::Answer<bool> left; // true: claimed; false: back to the scoreboard
        Listening waiting;
        waiting.To(summary->onClaimEvent(), [left] { left(true); });
        waiting.To(summary->onScoreboardEvent(), [left] { left(false); });
        summary->ShowImmediate();
        co_await left;
        summary->HideImmediate();
        bClaimed = left.value();
    }
    AircraftStage::Hide();
    if (auto* light = HangarEnvironment::GetHangarSummarySet()) light->SetVisible(false);
    if (ApplicationContext::userMain()->squadron().lobby()) co_await ShowFormation(*i_Match.results);
}

Routine Menu_CollectMatch::ShowOthers() {
    data::Statistics& statistics = ApplicationContext::userMain()->statistics();
    const std::vector<PUD_Redeem> redeems = statistics.pendingRedeems();
    const std::vector<Reward> rewards = FsmStateDecorator_CollectBattle::MergedRewards(redeems);
    if (!rewards.empty()) {
        LoadingPages::CloseAll();
        engine::Answer<bool> taken;
        UIContent_Rewards::ShowRewards(
            QLocalization::Get("popup_ui_collect_rewards_title"), rewards, [taken] { taken(true); },
            {.message = QLocalization::Format("popup_ui_collect_rewards_msg",
                                              FsmStateDecorator_CollectBattle::WhatElseCame(redeems))});
        co_await taken;
    }
    statistics.UpdateUserStatsWithRewards();
}

} // namespace game
