// The running match, all the ways out of it, and what is told about it afterwards.
#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/physics_manager.h"
#include "game/common/analytics.h"
#include "game/common/game_definitions.h"
#include "game/match/session/backend_call.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/loading_screen.h"
#include "game/match/session/match_modules.h"
#include "game/player/match_documents.h"
#include "game/results/extra_result.h"

namespace game {

Routine GameFsmClient::Match() {
    LoadingScreen::Hide();
    Network::SetMessageReceivedQueueRunning(true);
    if (!m_GameMode) {
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    m_bLeaveRequested = false;
    m_GameMode->onLeaveRequestedEvent().Subscribe(this, &GameFsmClient::OnLeaveRequested);
    m_GameMode->StartGame(m_MatchStartCmd, m_FullSyncCmd != nullptr);
    while (!m_GameMode->mode().bGameEnded() && !m_bLeaveRequested) co_await NextFrame{};
    if (m_GameMode->mode().bGameEnded())
        Go(ClientGameState::MatchEnded);
    else
        LeaveMatch();
}
void GameFsmClient::LeaveMatch() {
    AbortGame();
    const bool bStarted = m_GameMode && m_GameMode->mode().bGameStarted();
    const bool bSafe = bStarted && m_GameMode->bSafeToLeave();
    if (bStarted) {
        const PlayerInstance* player = m_GameMode->referencePlayerInstance();
        const std::string level = std::to_string(player ? player->competitor().playerLevel : 1);
        const std::string root = GAUtility::GetGameModeEventRoot(m_GameMode->mode().gameModeId());
        const bool bWinning = m_GameMode->IsLocalPlayerWinning();
        if (bSafe)
            GA::NewDesignEventMain({root, "LastDeath", bWinning ? "LeaveWin" : "LeaveLose", level});
        else
            GA::NewDesignEventMain({root, "Leave", bWinning ? "TeamWin" : "TeamLose", level});
    }
    if (auto* results = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>()) results->Clear();
    Go(bSafe ? ClientGameState::MatchEnded : ClientGameState::LoadMenu);
}

// --- the end

Routine GameFsmClient::MatchEnded() {
    Network::StopObjectStateUpdateLogic();
    Network::StopSyncingClock();
    if (m_EndGameAudioSnapshot) m_EndGameAudioSnapshot->TransitionTo(0.5f);
    const bool bAborted = m_GameMode->mode().bGameAborted();
    while (!bAborted && !m_GameMode->bGameEndCompleted()) co_await NextFrame{};
    LoadingScreen::Prepare(false);
    LoadingScreen::Show();
    auto* results = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>();
    if (!bAborted && results) {
        m_GameMode->FillResultsModule(*results);
        Log::Info("GameModeResults: {}", results->results->ToJson().Write());
    }
    if (m_MatchConfigCmd->m_bShouldUploadResults) {
        constexpr double c_ServerReports = 2.5;
        if (Network::bOfflineMode())
            co_await EndBattle();
        else
            co_await RealSeconds{c_ServerReports};
    }
    Go(ClientGameState::LoadMenu);
}
Routine GameFsmClient::EndBattle() {
    GameMode& mode = m_GameMode->mode();
    const auto& start = mode.matchStartCmd();
    const auto& end = mode.matchEndCmd();
    Json request = Json::Object({{"matchId", m_MatchConfigCmd->m_BattleId},
                                 {"mST", start ? start->m_PlayFabStartTime : 0},
                                 {"res", mode.results().ToJson()}});
    if (end) request.Set("mET", end->m_PlayFabEndTime); // who has left does not know
    for (bool bAgain = true; bAgain;) {
        BackendAnswer answer;
        co_await CallBackend("EndBattleClient", request, answer);
        bAgain = !answer.bOk();
        if (bAgain) {
            co_await Ask("dialog_endmatch_error", "cancel", true, bAgain);
            continue;
        }
        const Json& result = answer.result;
        ExtraResult::Apply(result["extraResult"], "EndBattleClient");
        auto* matches = GamePlayFab::Get<PUD_Matches>();
        if (matches && result["lastMatch"].IsObject()) matches->Add(FromJson<PUD_Match>(result["lastMatch"]));
    }
}

// --- a broken line

Routine GameFsmClient::BrokenLine(std::string i_Texts, std::string i_EventName) {
    AbortGame();
    SetTimeScale(0);
    LeaveNetwork();
    if (m_SilenceAudioSnapshot) m_SilenceAudioSnapshot->TransitionTo(0.5f);
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, "View"});
    bool bRetry = false;
    co_await Ask(i_Texts, "return", !Network::bOfflineMode(), bRetry);
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, bRetry ? "Retry" : "Cancel"});
    LoadingScreen::Tell("loading_retrying_connection", 0);
    Go(bRetry ? ClientGameState::ReloadGame : ClientGameState::LoadMenu);
}

// --- to the next scene

Routine GameFsmClient::LoadMenu() {
    LeaveNetwork();
    SetTimeScale(1);
    if (auto* loading = ZoGameModulesManager::GetOrAddModuleMain<LoadingGameModule>()) loading->Clear();
    if (m_Dialogs) m_Dialogs->Clear();
    LoadingScreen::Prepare(false);
    LoadingScreen::Show();
    LoadingScreen::Tell("loading_return_to_menu", 1);
    // Who asked for a mode by the command line wants more of it.
    Scenes::Load(Device::HasCommandLine("--mode") ? "match" : GameSceneUtility::GetSceneName(GameScene::Client_Menu));
    co_return;
}
Routine GameFsmClient::ReloadScene() {
    LeaveNetwork();
    SetTimeScale(1);
    if (auto* loading = ZoGameModulesManager::GetOrAddModuleMain<LoadingGameModule>())
        loading->bRejoiningGame = loading->bReloadingGame = true;
    if (m_Dialogs) m_Dialogs->Clear();
    LoadingScreen::Prepare(true);
    LoadingScreen::Show();
    LoadingScreen::Tell("loading_reload_game", 1);
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Game));
    co_return;
}

} // namespace game
