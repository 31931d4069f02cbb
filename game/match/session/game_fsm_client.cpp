/*
 * Gives the player's match its routine for each state, and takes in what network and system report
 * while these run. Commands are mostly just stored, so a state finds them whether they came before
 * or after it began. Events either change the state with Go or set a flag for the routines to
 * read. A question to the player goes through Ask, whose answer says whether to try once more.
 */
#include "game/match/session/game_fsm_client.h"

#include "engine/objects/fields.h"
#include "engine/render/window.h"
#include "framework/runtime/application.h"
#include "framework/runtime/object_pool.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/network/network_client.h"
#include "game/match/session/loading_screen.h"

namespace game {

void GameFsmClient::Visit(Fields& v) {
    v("maxAuthResponseTime", m_MaxAuthResponseTime);
    v("maxFullSyncResponseTime", m_MaxFullSyncResponseTime);
    v("dialogs", m_Dialogs);
    v("connection", m_ConnectionStatusTracker);
    v("gameSounds", m_GameAudioSnapshot);
    v("endSounds", m_EndGameAudioSnapshot);
    v("silence", m_SilenceAudioSnapshot);
}
// There is no default, so None and a value outside the enum leave the switch and end in None. A
// new state needs its own case here, or its work is never begun.
Routine GameFsmClient::WorkOf(ClientGameState i_State) {
    using State = ClientGameState;
    switch (i_State) {
        case State::None:
            break;
        case State::Setup:
            return Setup();
        case State::WaitingForServer:
            return WaitingForServer();
        case State::Connecting:
            return Connecting();
        case State::Authenticating:
            return Authenticating();
        case State::WaitingForFullSync:
            return WaitingForFullSync();
        case State::FullSync:
            return FullSync();
        case State::WaitingForPlayers:
            return WaitingForPlayers();
        case State::CommonResourcesAcquisition:
            return CommonResourcesAcquisition();
        case State::MatchConfig:
            return MatchConfig();
        case State::MatchResourcesAcquisition:
            return MatchResourcesAcquisition();
        case State::MatchSetup:
            return MatchSetup();
        case State::MatchReady:
            return MatchReady();
        case State::WaitingForStart:
            return WaitingForStart();
        case State::Match:
            return Match();
        case State::MatchEnded:
            return MatchEnded();
        case State::BadConnection:
            return BadConnection();
        case State::Disconnected:
            return Disconnected();
        case State::LoadMenu:
            return LoadMenu();
        case State::ReloadGame:
            return ReloadScene();
    }
    return GoOn(State::None);
}
void GameFsmClient::LoadEffects() { // what a fight needs again and again is made before it begins
    if (auto* pools = GetComponent<ZoObjectPoolController>()) pools->LoadAll();
}
// The co_return makes this a coroutine although it waits for nothing; WorkOf has to return a
// Routine in every case.
Routine GameFsmClient::GoOn(ClientGameState i_Next) {
    Go(i_Next);
    co_return;
}

// --- what comes in; the states read it when they need it

template <class Command, std::shared_ptr<const Command> GameFsmClient::*Member>
void GameFsmClient::Hold(const NetworkCommandPtr& i_Command, int, bool) {
    // The subscription goes by id, so the type is checked here, and a command of another type is
    // dropped.
    auto command = std::dynamic_pointer_cast<const Command>(i_Command);
    if (!command) return;
    // Of these two the first one counts, of the others the latest. Two MATCH_CONFIG leave the
    // first in its member, while a second CLIENT_ACCEPT replaces the answer to an earlier attempt.
    constexpr bool c_bOnce = std::is_same_v<Command, NC_MatchConfig> || std::is_same_v<Command, NC_MatchStart>;
    if (c_bOnce && this->*Member) return Log::Warning("[GameFsmClient] Received twice: {}", command->ToString());
    this->*Member = command;
}
// The queue is halted right in the handler. If that were left to the state that rebuilds the
// match, messages behind this one could be delivered before it is reached.
void GameFsmClient::OnFullSync(const NetworkCommandPtr& i_Command, int, bool) {
    if (m_FullSyncCmd) return; // he is told everything once
    m_FullSyncCmd = std::dynamic_pointer_cast<const NC_FullSync>(i_Command);
    // All that arrives behind it is news, and waits until the match is rebuilt.
    Network::SetMessageReceivedQueueRunning(false);
}
void GameFsmClient::OnEnabled() {
    SessionMachine::OnEnabled();
    auto hold = [this](uint8_t i_Id, void (GameFsmClient::*i_Hold)(const NetworkCommandPtr&, int, bool)) {
        Network::SubscribeForCommand(NetworkCommandCallback(this, i_Hold), i_Id);
    };
    hold(NetworkCommandId::CLIENT_ACCEPT, &GameFsmClient::Hold<NC_ClientAccept, &GameFsmClient::m_ClientAcceptCmd>);
    hold(NetworkCommandId::MATCH_CONFIG, &GameFsmClient::Hold<NC_MatchConfig, &GameFsmClient::m_MatchConfigCmd>);
    hold(NetworkCommandId::ALL_CLIENTS_READY,
         &GameFsmClient::Hold<NC_AllClientsReady, &GameFsmClient::m_AllClientsReadyCmd>);
    hold(NetworkCommandId::MATCH_START, &GameFsmClient::Hold<NC_MatchStart, &GameFsmClient::m_MatchStartCmd>);
    hold(NetworkCommandId::FULL_SYNC, &GameFsmClient::OnFullSync);
    Network::on_Client_ObjectInstantiatedEvent().Subscribe(this, &GameFsmClient::OnGameModeMade);
    Network::on_Client_DisconnectedEvent().Subscribe(this, &GameFsmClient::OnClientDisconnected);
    // Where there is no such manager, OnUnpaused is not called and a sleep has no consequences
    // here.
    auto* pauses = ZoApplicationPauseManager::instance();
    if (pauses) pauses->onApplicationUnpausedEvent().Subscribe(this, &GameFsmClient::OnUnpaused);
}
void GameFsmClient::OnDisabled() {
    // Subscriptions to commands and events end with this object, which the scene takes along.
    SessionMachine::OnDisabled();
}
// The object comes with both halves of the mode. A program that is not the master removes the
// deciding half, so that the rules run in one place; the master keeps both here.
void GameFsmClient::OnGameModeMade(const std::string& i_Tag, SceneObject& i_Object) {
    auto* client = i_Tag == "game_mode" ? i_Object.GetComponent<GameModeClient>() : nullptr;
    if (!client) return;
    if (!Network::bIsMaster()) Destroy(i_Object.GetComponent<GameModeMaster>()); // it is decided elsewhere
    m_GameMode = client;
}

// --- exits from anywhere

void GameFsmClient::AbortGame() {
    if (m_GameMode) m_GameMode->AbortGame();
}
void GameFsmClient::ReloadGame() {
    AbortGame();
    Go(ClientGameState::ReloadGame);
}
void GameFsmClient::OnClientDisconnected(NetworkClient&, const DisconnectInfo& i_Info) {
    Log::Info("[GameFsmClient] Client disconnected! (Reason: {}, SocketError: {})", NameOf(i_Info.reason),
              i_Info.socketErrorName());
    Network::StopSyncingClock();
    Network::StopObjectStateUpdateLogic();
    // No answer yet is not a refusal: it takes a command that came and says no.
    const bool bRefused = m_ClientAcceptCmd && !m_ClientAcceptCmd->m_bAccepted;
    // An attempt without a result counts like a failed one. If the server cannot be reached, the
    // state stays Connecting and its own routine deals with it; a line that breaks in the middle
    // of an accepted match fulfils none of the conditions below and leads to Disconnected.
    const bool bNotYetThere = fsmState() == ClientGameState::Connecting && !m_Connected.value_or(false);
    const bool bExpected = Network::bOfflineMode() || i_Info.reason == DisconnectReason::ClosedHere || bRefused ||
                           bNotYetThere || m_bGameEnded;
    if (!bExpected) Go(ClientGameState::Disconnected);
}
void GameFsmClient::OnUnpaused(float i_PausedTime, double) {
    if (fsmState() != ClientGameState::Match) return;
    // Among others the length of the pause does not matter: the match went on without him, so the
    // scene is loaded again.
    if (!Network::bOfflineMode()) return ReloadGame(); // much has happened meanwhile
    constexpr float c_LongestPause = 20;
    // A pause of exactly 20 s is still handed to the mode, one of 21 s ends the match. Without a
    // mode there is nobody to make up for the time, so that ends it too. The second flag keeps the
    // reason for leaving.
    if (m_GameMode && i_PausedTime <= c_LongestPause)
        m_GameMode->NotifyApplicationUnpause(i_PausedTime);
    else
        m_bLeaveRequested = m_bSleptTooLong = true;
}
void GameFsmClient::LeaveNetwork() {
    // There may be no client, and then no event of a broken line comes either. That is why clock
    // and object updates are stopped here as well as in OnClientDisconnected.
    if (Network::client()) Network::client()->Disconnect();
    Network::StopSyncingClock();
    Network::StopObjectStateUpdateLogic();
}

// --- questions

RoutineFor<bool> GameFsmClient::Ask(std::string i_Texts, std::string i_No, bool i_bMayRetry, std::string i_Message) {
    if (!m_Dialogs) co_return false; // nobody to ask
    // Nor does anybody look: he would try once more, and go when the server is gone.
    if (Window::IsOffscreen()) {
        // Real seconds pass even when the game's time stands still. The pause keeps attempts that
        // fail at once from following each other without a break.
        constexpr double c_Pause = 1;
        co_await RealSeconds{c_Pause};
        const bool bServerMayReturn = i_Texts != "dialog_connection_error";
        co_return (i_bMayRetry && bServerMayReturn);
    }
    if (MapReferences::idleCameraMain()) LoadingScreen::Hide(); // without a land there is nothing behind it
    Answer<bool> answer;
    // The keys are put together: "dialog_connection_error" with "return" asks for
    // "dialog_connection_error_title", "..._message" and the button "..._return", and for
    // "..._retry" if he may try again. All of them have to be among the texts.
    UIDialogConfig dialog{.title = i_Texts + "_title", .message = i_Texts + i_Message};
    using Styles = UIGameDialogOptionStyles;
    // The buttons hold copies of the answer, and the routine below wakes up through whichever is
    // pressed. The flag is true when this is the sole option.
    dialog.AddOption(i_Texts + "_" + i_No, i_bMayRetry ? Styles::Return : Styles::Cancel, !i_bMayRetry,
                     [answer] { answer(false); });
    if (i_bMayRetry) dialog.AddOption(i_Texts + "_retry", Styles::Retry, false, [answer] { answer(true); });
    m_Dialogs->RequestDialog(std::move(dialog));
    co_await answer;
    // Covers the scene again for either answer, since both a new attempt and the way to the menu
    // have something to load.
    LoadingScreen::Show();
    co_return answer.value();
}

} // namespace game

template struct engine::Class<game::GameFsmClient>;
