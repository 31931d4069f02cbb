// The running match, all the ways out of it, and what is told about it afterwards.
#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/physics_manager.h"
#include "framework/ui/page_manager.h"
#include "game/app/application_context.h"
#include "game/common/analytics.h"
#include "game/common/game_definitions.h"
#include "game/common/game_time.h"
#include "game/match/combat/map_references.h"
#include "game/match/session/backend_call.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/loading_screen.h"
#include "game/match/session/match_modules.h"
#include "game/player/match_documents.h"
#include "game/results/extra_result.h"

#include <cmath>

namespace game {

Routine GameFsmClient::Match() {
    LoadingScreen::Hide();
    Network::SetMessageReceivedQueueRunning(true);
    if (!m_GameMode) {
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    m_bLeaveRequested = m_bBadConnection = false;
    if (m_ConnectionStatusTracker) {
        m_ConnectionStatusTracker->onBadConnectionDetectedEvent().Subscribe(this, &GameFsmClient::OnBadConnection);
        m_ConnectionStatusTracker->StartTracking();
    }
    m_GameMode->onLeaveRequestedEvent().Subscribe(this, &GameFsmClient::OnLeaveRequested);
    m_GameMode->StartGame(m_MatchStartCmd, m_FullSyncCmd != nullptr);
    while (!m_GameMode->mode().bGameEnded() && !m_bLeaveRequested && !m_bBadConnection) co_await NextFrame{};
    if (m_ConnectionStatusTracker) m_ConnectionStatusTracker->StopTracking();
    if (m_GameMode->mode().bGameEnded())
        Go(ClientGameState::MatchEnded);
    else if (m_bLeaveRequested)
        LeaveMatch();
    else
        Go(ClientGameState::BadConnection);
}
static std::string LevelOfPlayer(const GameModeClient& i_GameMode) {
    const PlayerInstance* player = i_GameMode.referencePlayerInstance();
    return std::to_string(player ? player->competitor().playerLevel : 1);
}
void GameFsmClient::LeaveMatch() {
    AbortGame();
    const bool bStarted = m_GameMode && m_GameMode->mode().bGameStarted();
    const bool bSafe = bStarted && m_GameMode->bSafeToLeave();
    if (bStarted) {
        const std::string level = LevelOfPlayer(*m_GameMode);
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

void GameFsmClient::CountOutcome(const GameModeResults& i_Results) const {
    const GameMode& mode = m_GameMode->mode();
    const std::string root = GAUtility::GetGameModeEventRoot(mode.gameModeId()), level = LevelOfPlayer(*m_GameMode);
    const Team* own = m_GameMode->referenceTeam();
    const std::string outcome = own && own->teamName() == i_Results.winnerTeamName ? "Win" : "Lose";
    constexpr int64_t c_Short = 120; // s
    const auto& start = mode.matchStartCmd();
    const auto& end = mode.matchEndCmd();
    if (start && end && end->m_PlayFabEndTime - start->m_PlayFabStartTime < c_Short)
        GA::NewDesignEventMain({root, outcome + "OfflineDuration", std::to_string(c_Short), i_Results.mapId, level});
    GA::NewDesignEventMain({root, outcome + "Offline", level});
}
void GameFsmClient::ExpectReward() const { // the server reports by itself; who asks too early would hear nothing
    const GameMode& mode = m_GameMode->mode();
    const int64_t now = GameTime::utcNowMain().unixSeconds();
    const int64_t began = mode.matchStartCmd() ? mode.matchStartCmd()->m_PlayFabStartTime : 0;
    const auto longest = int64_t(std::ceil(mode.gameDuration()));
    const int64_t left = mode.matchEndCmd() ? 0 : std::max<int64_t>(longest - std::max<int64_t>(now - began, 0), 0);
    ApplicationContext::userMain()->forcedCollectTimestamps().push_back(now + left);
}
Routine GameFsmClient::MatchEnded() {
    Network::StopObjectStateUpdateLogic();
    Network::StopSyncingClock();
    if (m_EndGameAudioSnapshot) m_EndGameAudioSnapshot->TransitionTo(0.5f);
    const bool bAborted = m_GameMode->mode().bGameAborted();
    while (!bAborted && !m_GameMode->bGameEndCompleted()) co_await NextFrame{};
    const PlayerInstance* player = m_GameMode->referencePlayerInstance();
    if (!bAborted && player && player->bIsHangarEmpty())
        GA::NewDesignEventMain({GAUtility::GetGameModeEventRoot(m_GameMode->mode().gameModeId()), "LastDeath", "Remain",
                                LevelOfPlayer(*m_GameMode)});
    LoadingScreen::Prepare(false);
    LoadingScreen::Show();
    auto* results = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>();
    if (!bAborted && results) {
        m_GameMode->FillResultsModule(*results);
        Log::Info("GameModeResults: {}", results->results->ToJson().Write());
        if (Network::bOfflineMode()) CountOutcome(*results->results);
    }
    if (m_MatchConfigCmd->m_bShouldUploadResults) {
        constexpr double c_ServerReports = 2.5;
        if (Network::bOfflineMode())
            co_await EndBattle();
        else {
            ExpectReward();
            co_await RealSeconds{c_ServerReports};
        }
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

Routine GameFsmClient::AskAboutLine(std::string i_Texts, std::string i_EventName, bool& o_bRetry) {
    SetTimeScale(0);
    if (m_SilenceAudioSnapshot) m_SilenceAudioSnapshot->TransitionTo(0.5f);
    // The mode's own camera has gone with the line.
    if (Camera* idle = MapReferences::idleCameraMain()) idle->object().SetActive(true);
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, "View"});
    co_await Ask(i_Texts, "return", true, o_bRetry);
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, o_bRetry ? "Retry" : "Cancel"});
    LoadingScreen::Tell("loading_retrying_connection", 0);
}
Routine GameFsmClient::BadConnection() { // alone there is no line
    AbortGame();
    LeaveNetwork();
    bool bRetry = false;
    co_await AskAboutLine("dialog_badconnection", "BadConnection", bRetry);
    Go(bRetry ? ClientGameState::ReloadGame : ClientGameState::LoadMenu);
}
Routine GameFsmClient::Disconnected() {
    bool bRetry = false;
    co_await AskAboutLine("dialog_disconnected", "Disconnect", bRetry);
    bRetry ? ReloadGame() : LeaveMatch();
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
