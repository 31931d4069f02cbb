// The running match, all the ways out of it, and what is told about it afterwards.
#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/physics_manager.h"
#include "framework/ui/screens/page_manager.h"
#include "game/app/match_modules.h"
#include "game/common/analytics.h"
#include "game/common/game_definitions.h"
#include "game/common/game_time.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/session/backend_call.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/loading_screen.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/player/broken_battle.h"

#include <cmath>

namespace game {

// Online this closes the record that Match() opened. Offline the record stays open, because the
// results are still to be sent by EndBattle(), and LoadMenu() closes it later.
static void CountWithoutPlayer() { // a server reports by itself; at home who is killed now has told nobody yet
    if (!Network::bOfflineMode()) BrokenBattle::End();
}
// Waits frame by frame until the game ends, the player asks to leave or the line goes bad. The
// event handlers only set flags; the change of state happens here, after the loop.
Routine GameFsmClient::Match() {
    LoadingScreen::Hide();
    Network::SetMessageReceivedQueueRunning(true);
    // Everything below dereferences the mode, so without one the routine has to stop here and not
    // merely ask for the menu.
    if (!m_GameMode) {
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    // A flag left over from an earlier pass would end the loop below before its first frame.
    m_bLeaveRequested = m_bBadConnection = m_bSleptTooLong = false;
    if (m_ConnectionStatusTracker) {
        m_ConnectionStatusTracker->onBadConnectionDetectedEvent().Subscribe(this, &GameFsmClient::OnBadConnection);
        m_ConnectionStatusTracker->StartTracking();
        if (!Network::bOfflineMode()) m_GameMode->SetConnectionStatusTracker(m_ConnectionStatusTracker.get());
    }
    // Subscribed before StartGame(), so that a request or an end raised while it runs is already
    // heard.
    m_GameMode->onLeaveRequestedEvent().Subscribe(this, &GameFsmClient::OnLeaveRequested);
    m_GameMode->mode().onGameEndedEvent().Subscribe(this, &GameFsmClient::OnGameEnded);
    m_GameMode->StartGame(m_MatchStartCmd, m_FullSyncCmd != nullptr);
    if (m_MatchConfigCmd->m_bShouldUploadResults) BrokenBattle::Begin();
    const int64_t began = m_MatchStartCmd->m_PlayFabStartTime;
    // Rounded up so that the latest end never falls before the real one: a start at 1000 and a
    // duration of 299.2 s give 1300, where a plain cast would give 1299. ExpectReward() relies on
    // it.
    m_LatestEnd = began + int64_t(std::ceil(m_GameMode->mode().gameDuration()));
    while (!m_bGameEnded && !m_bLeaveRequested && !m_bBadConnection) {
        // Copied each frame because LeaveMatch() and AskAboutLine() still read the flag when the
        // mode no longer exists; it then keeps its last value.
        if (m_GameMode) m_bSafeToLeave = m_GameMode->bSafeToLeave(); // the mode goes with the line
        if (m_bSafeToLeave) CountWithoutPlayer();
        co_await NextFrame{};
    }
    if (m_ConnectionStatusTracker) {
        m_ConnectionStatusTracker->StopTracking();
        if (!Network::bOfflineMode())
            Log::Info("[GameFsmClient] The line was: {}", m_ConnectionStatusTracker->GetNetworkData().Write());
    }
    // Sleeping does not end the loop by itself, one of the three flags must be set too. The answer
    // is dropped, since the dialog only informs; the branch below still decides where to go.
    if (m_bSleptTooLong && !m_bGameEnded) { // who comes back to his machine finds out why he is not flying any more
        AbortGame();
        co_await Ask("dialog_slept", "return", false);
    }
    // The order matters when several flags are set in one frame: a finished match keeps its
    // results even if the line broke with it, and a wish to leave goes before the question about
    // the line.
    if (m_bGameEnded)
        Go(ClientGameState::MatchEnded);
    else if (m_bLeaveRequested)
        LeaveMatch();
    else
        Go(ClientGameState::BadConnection);
}
// Falls back to level 1 without a player, so that the events keep the same number of parts.
static std::string LevelOfPlayer(const GameModeClient& i_GameMode) {
    const PlayerInstance* player = i_GameMode.referencePlayerInstance();
    return std::to_string(player ? player->competitor().playerLevel : 1);
}
// Reached from Match() and from Disconnected(), so the mode may be gone by now. In that case no
// event is sent and m_bSafeToLeave holds what the loop in Match() saw last.
void GameFsmClient::LeaveMatch() {
    AbortGame();
    const bool bStarted = m_GameMode && m_GameMode->mode().bGameStarted();
    if (bStarted) {
        // Read afresh, because the value from the loop may be a frame or a whole dialog old.
        m_bSafeToLeave = m_GameMode->bSafeToLeave();
        const std::string level = LevelOfPlayer(*m_GameMode);
        const std::string root = GAUtility::GetGameModeEventRoot(m_GameMode->mode().gameModeId());
        const bool bWinning = m_GameMode->IsLocalPlayerWinning();
        if (m_bSafeToLeave)
            GA::NewDesignEventMain({root, "LastDeath", bWinning ? "LeaveWin" : "LeaveLose", level});
        else
            GA::NewDesignEventMain({root, "Leave", bWinning ? "TeamWin" : "TeamLose", level});
    }
    if (auto* results = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>()) {
        // Cleared in either case, so that nothing of an earlier match is taken for this one. Only
        // a leaver who was free to go gets the start time filled in.
        results->Clear();
        if (m_bSafeToLeave) results->playFabStartTime = m_MatchStartCmd->m_PlayFabStartTime;
    }
    if (m_bSafeToLeave) ExpectReward();
    // Whoever could leave without loss passes through MatchEnded(), which sends or awaits the
    // results; the others go straight to the menu.
    Go(m_bSafeToLeave ? ClientGameState::MatchEnded : ClientGameState::LoadMenu);
}

// --- the end

void GameFsmClient::CountOutcome(const GameModeResults& i_Results) const {
    const GameMode& mode = m_GameMode->mode();
    const std::string root = GAUtility::GetGameModeEventRoot(mode.gameModeId()), level = LevelOfPlayer(*m_GameMode);
    const Team* own = m_GameMode->referenceTeam();
    // Only a matching team name is a win. A player without a team, or a result that names another
    // winner, counts as "Lose".
    const std::string outcome = own && own->teamName() == i_Results.winnerTeamName ? "Win" : "Lose";
    constexpr int64_t c_Short = 120; // s
    const auto& start = mode.matchStartCmd();
    const auto& end = mode.matchEndCmd();
    // A short match sends this event in addition to the usual one below. 119 s is short, 120 s is
    // not, and without both commands the length is unknown and the event is left out.
    if (start && end && end->m_PlayFabEndTime - start->m_PlayFabStartTime < c_Short)
        GA::NewDesignEventMain({root, outcome + "OfflineDuration", std::to_string(c_Short), i_Results.mapId, level});
    GA::NewDesignEventMain({root, outcome + "Offline", level});
}
void GameFsmClient::ExpectReward() const { // the server reports by itself; who asks too early would hear nothing
    if (Network::bOfflineMode() || !m_MatchConfigCmd->m_bShouldUploadResults) return;
    // After a finished game the time is now. For an early leaver it is not before the latest
    // possible end: leaving at 1100 with an end at 1300 gives 1300, leaving at 1350 gives 1350.
    const int64_t now = GameTime::utcNowMain().unixSeconds();
    ApplicationContext::userMain()->forcedCollectTimestamps().push_back(m_bGameEnded ? now
                                                                                     : std::max(now, m_LatestEnd));
}
void GameFsmClient::OnGameEnded(const GameEnd&) { // the server may go at any moment now, and the mode with it
    // Set first, because ExpectReward() at the end of this method chooses its time by this flag.
    m_bGameEnded = true;
    CountWithoutPlayer();
    if (auto* results = ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>()) {
        m_GameMode->FillResultsModule(*results);
        Log::Info("GameModeResults: {}", results->results->ToJson().Write());
        if (Network::bOfflineMode()) CountOutcome(*results->results);
    }
    ExpectReward();
}
void GameFsmClient::CountLastDeath() const {
    const PlayerInstance* player = m_GameMode ? m_GameMode->referencePlayerInstance() : nullptr;
    // Needs a game that ran to its end; whoever left earlier was already counted in LeaveMatch()
    // and would otherwise appear twice.
    if (m_bGameEnded && player && player->bIsHangarEmpty())
        GA::NewDesignEventMain({GAUtility::GetGameModeEventRoot(m_GameMode->mode().gameModeId()), "LastDeath", "Remain",
                                LevelOfPlayer(*m_GameMode)});
}
Routine GameFsmClient::MatchEnded() {
    Network::StopObjectStateUpdateLogic();
    Network::StopSyncingClock();
    if (m_EndGameAudioSnapshot) m_EndGameAudioSnapshot->TransitionTo(0.5f);
    while (m_bGameEnded && m_GameMode && !m_GameMode->bGameEndCompleted()) co_await NextFrame{};
    // Comes after the wait for the mode to finish, but before LoadMenu() leaves the network, while
    // player and hangar can still be asked.
    CountLastDeath();
    LoadingScreen::Prepare(false);
    LoadingScreen::Show();
    if (m_MatchConfigCmd->m_bShouldUploadResults) {
        constexpr double c_ServerReports = 2.5;
        // Offline this side sends the results and stays here until they arrive or the player gives
        // up. Online it only gives the server time for its own report.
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
    // Built once before the loop, so every retry sends the same request. Without a start command
    // "mST" is 0, whereas "mET" is left out entirely when there is no end.
    Json request = Json::Object({{"matchId", m_MatchConfigCmd->m_BattleId},
                                 {"mST", start ? start->m_PlayFabStartTime : 0},
                                 {"res", mode.results().ToJson()}});
    if (end) request.Set("mET", end->m_PlayFabEndTime); // who has left does not know
    for (bool bAgain = true; bAgain;) {
        BackendAnswer answer;
        co_await CallBackend("EndBattleClient", request, answer);
        // One flag serves two questions: first whether the call failed, then whether the player
        // wants another try. Success or a refusal ends the loop.
        bAgain = !answer.bOk();
        if (bAgain) bAgain = co_await Ask("dialog_endmatch_error", "cancel", true);
    }
}

// --- a broken line

RoutineFor<bool> GameFsmClient::AskAboutLine(std::string i_Texts, std::string i_EventName) {
    // Stays frozen beyond this routine; LoadMenu() and ReloadScene() set the scale back to 1.
    SetTimeScale(0);
    if (m_SilenceAudioSnapshot) m_SilenceAudioSnapshot->TransitionTo(0.5f);
    // The mode's own camera has gone with the line.
    if (Camera* idle = MapReferences::idleCameraMain()) idle->object().SetActive(true);
    // Taken once, so that the "View" event and the answer that follows carry the same mode. After
    // a disconnect it stays empty.
    const std::string mode = fsmState() == ClientGameState::Disconnected ? ""
                             : Network::bOfflineMode()                   ? "Offline"
                                                                         : "Online";
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, mode, "View"});
    const bool bPaidAnyway = m_bSafeToLeave && !Network::bOfflineMode(); // others read what it costs to stay away
    const bool bRetry =
        co_await Ask(i_Texts, "return", !Network::bOfflineMode(), bPaidAnyway ? "_message_spectator" : "_message");
    GA::NewDesignEventMain({"CONNECTIONPOPUP", i_EventName, mode, bRetry ? "Retry" : "Cancel"});
    LoadingScreen::Tell("loading_retrying_connection", 0);
    co_return bRetry;
}
Routine GameFsmClient::BadConnection() {
    // Game and network are given up before the question, so a retry starts from a fresh connection
    // and not from the broken one.
    AbortGame();
    LeaveNetwork();
    const std::string why =
        Network::bOfflineMode() ? "_unavailable_match" : ""; // alone, with a host who wants the line
    const bool bRetry = co_await AskAboutLine("dialog_badconnection" + why, "BadConnection");
    Go(bRetry ? ClientGameState::ReloadGame : ClientGameState::LoadMenu);
}
// Unlike BadConnection() it tears nothing down before asking; on a refusal LeaveMatch() aborts the
// game and still weighs whether leaving was free.
Routine GameFsmClient::Disconnected() {
    const bool bRetry = co_await AskAboutLine("dialog_disconnected", "Disconnect");
    bRetry ? ReloadGame() : LeaveMatch();
}

// --- to the next scene

Routine GameFsmClient::LoadMenu() {
    LeaveNetwork();
    // Has no offline check, unlike CountWithoutPlayer(): whichever way led to the menu, the record
    // is closed here. ReloadScene() leaves it open, as the match goes on.
    BrokenBattle::End();
    SetTimeScale(1);
    if (auto* loading = ZoGameModulesManager::GetOrAddModuleMain<LoadingGameModule>()) loading->Clear();
    if (m_Dialogs) m_Dialogs->Clear();
    LoadingScreen::Prepare(false);
    LoadingScreen::Show();
    LoadingScreen::Tell("loading_return_to_menu", 1);
    // Who asked for a mode by the command line wants more of it.
    Scenes::Load(Device::HasCommandLine("--mode") ? "match" : GameSceneUtility::GetSceneName(GameScene::Client_Menu));
    // Nothing is awaited above, so this statement is what makes the function a coroutine.
    co_return;
}
Routine GameFsmClient::ReloadScene() {
    LeaveNetwork();
    SetTimeScale(1);
    // Both flags must be set before the scene loads, since the new scene can learn only from the
    // module that it continues a match.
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
