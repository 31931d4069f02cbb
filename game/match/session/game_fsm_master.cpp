/*
 * Leads a match on the side that decides it: lets players in, settles the configuration, spawns
 * the game mode, starts it, waits for its end and reports the result. The states are routines that
 * pass on with Go, or close the program through EndSession and Fail. ClientAdmission keeps the
 * players, follows the match by its phase and asks back through the functions set here. The
 * commands for configuration and start are sent to all and kept, because GenerateFullSync packs
 * them again for a player who comes back. Offline the same way is taken without backend and
 * report.
 */
#include "game/match/session/game_fsm_master.h"

#include "engine/objects/fields.h"
#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "framework/runtime/application.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/game_time.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_server.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/client_states.h"
#include "game/match/session/match_setup.h"
#include "game/records/mode_assets.h"
#include "game/titledata/server_settings.h"

namespace game {

void GameFsmMaster::Visit(Fields& v) {
    v("port", m_Port);
    v("portCount", m_PortCount);
    v("maxClients", m_Local_MaxClients);
    v("maxConnectionTime", m_MaxConnectionTime);
    v("maxWaitingForFirstPlayerTime", m_MaxWaitingForFirstPlayerTime);
    v("maxWaitingForMatchPreSetupTime", m_MaxWaitingForMatchPreSetupTime);
    v("checkPlayerSessionInterval", m_CheckPlayerSessionInterval);
    v("mapSelectionConsiderAiPlayers", m_bMapSelectionConsiderAiPlayers);
    v("ignoreHosting", m_bIgnoreHosting);
    v("backendLogin", m_BackendLogin);
    v("teamSize", m_ForcedTeamSize);
    v("mode", m_GameModeId);
}
// Callers use the result unchecked, so a scene without the component stops here with an exception.
ClientAdmission& GameFsmMaster::admission() const {
    auto* admission = GetComponent<ClientAdmission>();
    if (!admission) throw MissingReference();
    return *admission;
}
// The scene's values serve as defaults for the command line, so this has to come after they are
// read.
void GameFsmMaster::OnCreated() {
    SessionMachine::OnCreated();
    m_GameModeId = Device::CommandLineValue("--mode", m_GameModeId);
    m_Local_MaxClients = NumberOption("--players", m_Local_MaxClients);
    // Who is early waits until it is known what all fly with.
    admission().SetPhase(ClientAdmission::Phase::Closed);
}
// Called when listening is over. From then on the loss of the backend ends the session as a
// failure.
void GameFsmMaster::ExpectBackend() { // players wait, and would wait for ever
    m_Backend.onGone = [this] { Fail("The backend is gone. Game session terminated."); };
}
void GameFsmMaster::OnEnabled() {
    SessionMachine::OnEnabled();
    Network::SubscribeForCommand(NetworkCommandCallback(this, &GameFsmMaster::OnClientReady),
                                 NetworkCommandId::CLIENT_READY);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &GameFsmMaster::OnCanStartMatch),
                                 NetworkCommandId::CAN_START_MATCH);
    admission().onConnectionChangedEvent().Subscribe(this, &GameFsmMaster::OnConnectionChanged);
}
void GameFsmMaster::OnDisabled() {
    admission().onConnectionChangedEvent().Unsubscribe(this, &GameFsmMaster::OnConnectionChanged);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &GameFsmMaster::OnCanStartMatch),
                                    NetworkCommandId::CAN_START_MATCH);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &GameFsmMaster::OnClientReady),
                                    NetworkCommandId::CLIENT_READY);
    // EndSession calls this too before the program quits, so EndHosting has to bear a second call.
    EndHosting();
    SessionMachine::OnDisabled();
}
Routine GameFsmMaster::WorkOf(MasterState i_State) {
    switch (i_State) {
        case MasterState::None:
            break;
        case MasterState::PreInitialization:
            return PreInitialization();
        case MasterState::ServerBootstrapping:
            return ServerBootstrapping();
        case MasterState::StartingGameSession:
            return StartingGameSession();
        case MasterState::PlayFabLogin:
            return PlayFabLogin();
        case MasterState::PlayFabLoggedIn:
            return PlayFabLoggedIn();
        case MasterState::Initialization:
            return Initialization();
        case MasterState::ActivatingGameSession:
            return ActivatingGameSession();
        case MasterState::ListeningForClients:
            return ListeningForClients();
        case MasterState::MatchPreSetup:
            return MatchPreSetup();
        case MasterState::MatchSetup:
            return MatchSetup();
        case MasterState::Match:
            return Match();
        case MasterState::MatchEnd:
            return MatchEnd();
    }
    return GoOn(MasterState::None);
}
Routine GameFsmMaster::GoOn(MasterState i_Next) {
    Go(i_Next);
    co_return;
}
// This asks for the end but does not stop the routine that calls it. A state has to co_return
// right afterwards, or it would go on to the next one.
void GameFsmMaster::EndSession(const std::string& i_Why) {
    Log::Info("[GameFsmMaster] {}", i_Why);
    EndHosting();
    ZoApplicationFunctionLibrary::QuitAsap();
}
void GameFsmMaster::Fail(const std::string& i_Why) {
    s_bFailed = true;
    EndSession(i_Why);
}

// --- before the match

void GameFsmMaster::CompleteTimes() { // what the scene leaves open says the backend
    const auto* settings = GamePlayFab::Get<PTD_MasterSettings>();
    // The scene comes first, then the backend, then the default. A scene with 20 keeps 20; 0 in
    // the scene and 45 in the settings gives 45; 0 in both gives the default. So 0 means open here
    // and cannot switch a limit off.
    auto complete = [](float& io_Time, float i_Setting, float i_Default) {
        if (io_Time <= 0) io_Time = i_Setting;
        if (io_Time <= 0) io_Time = i_Default;
    };
    complete(m_MaxConnectionTime, settings->maxConnectionTime, 30);
    complete(m_MaxWaitingForFirstPlayerTime, settings->maxWaitingForFirstPlayerTime, 180);
    complete(m_MaxWaitingForMatchPreSetupTime, settings->maxWaitingForMatchPreSetupTime, 60);
    complete(m_CheckPlayerSessionInterval, settings->gameLiftCheckPlayerSessionInterval, 10);
    // A bool has no value that means open, hence the separate flag that says whether the backend's
    // choice counts.
    if (settings->bOverrideMapSelectionConsiderAiPlayers)
        m_bMapSelectionConsiderAiPlayers = settings->bMapSelectionConsiderAiPlayers;
}
Routine GameFsmMaster::Initialization() {
    // Has to come before listening. A connection time still at 0 would close the door to new
    // players about a frame after the first one came.
    CompleteTimes();
    Network::StartSyncingClock();
    Network::StartObjectStateUpdateLogic();
    Go(MasterState::ActivatingGameSession);
    co_return;
}
Routine GameFsmMaster::ListeningForClients() {
    Log::Info("[GameFsmMaster] Listening for clients...");
    ClientAdmission& admission = this->admission();
    // A hosted match knows from the matchmaker how many will come; otherwise the scene or
    // --players says it.
    admission.maxClients = m_bHosted ? m_MatchmakerData.AllPlayerCount() : m_Local_MaxClients;
    if (m_bHosted) admission.askHost = [this](const NC_Auth& i_Auth) { return AskHost(i_Auth); };
    admission.bundlesVersion = RemoteStaticConf::BundlesVersion;
    admission.bNewClientAllowed = true;
    // Asked long before there is a mode, so a missing one counts as a match that has not ended.
    admission.hasGameEnded = [this] { return m_GameMode && m_GameMode->mode().bGameEnded(); };
    admission.generateFullSync = [this] { return GenerateFullSync(); };
    admission.SetPhase(ClientAdmission::Phase::Listening);
    const double began = Clock::unscaledTime;
    std::optional<double> firstCame;
    // The flag is both the door and the condition of the loop, and whoever clears it ends the
    // listening. Times are unscaled, so they do not depend on the speed of the game.
    while (admission.bNewClientAllowed) {
        // Set once, and kept even if that player leaves again. The connection time runs from the
        // first arrival and later ones do not extend it: with 30 s and a first player after 12 s,
        // the door closes after 42 s.
        if (!firstCame && admission.clientCount() > 0) firstCame = Clock::unscaledTime;
        if (firstCame && Clock::unscaledTime - *firstCame > double(m_MaxConnectionTime)) {
            Log::Info(
                "[GameFsmMaster] No new incoming connection for {} seconds. Game will start and no other clients "
                "will be allowed.",
                m_MaxConnectionTime);
            admission.bNewClientAllowed = false;
        } else if (m_bHosted && !firstCame && Clock::unscaledTime - began > double(m_MaxWaitingForFirstPlayerTime)) {
            // This happens only when hosted. A local server waits for its first player without a
            // limit.
            admission.bNewClientAllowed = false;
            EndSession(fmt::format("No incoming connection for {} seconds. Game will be terminated.",
                                   m_MaxWaitingForFirstPlayerTime));
            co_return;
        }
        co_await NextFrame{};
    }
    ExpectBackend();
    admission.SetPhase(ClientAdmission::Phase::Preparing); // whoever comes back from now on is brought up to date
    Go(MasterState::MatchPreSetup);
}

// --- the match

static bool HasHuman(const NC_MatchConfig& i_Command) {
    for (const TeamDescriptor& team : i_Command.m_TeamDescriptors)
        for (const CompetitorDescriptor& competitor : team.competitors)
            if (!competitor.bIsAI) return true;
    return false;
}
Routine GameFsmMaster::MatchPreSetup() {
    if (!Network::bOfflineMode()) co_await PatchTitleData();
    co_await MatchPreSetup_GenerateMatchConfig();
    Log::Info("{}", m_MatchConfigCmd->ToString());
    if (!Network::bOfflineMode()) {
        // Checked before the backend hears of the start, so that a match of AI competitors alone
        // is not announced. A configuration without competitors counts the same.
        if (!HasHuman(*m_MatchConfigCmd)) {
            EndSession("Nobody is there to play. Game session terminated.");
            co_return;
        }
        co_await TellBackendOfStart();
    }
    SceneObject* object = MatchPreSetup_SpawnMatchController(*m_MatchConfigCmd);
    m_GameMode = object ? object->GetComponent<GameModeMaster>() : nullptr;
    if (!m_GameMode) {
        Log::Error("[GameFsmMaster] There is no game mode '{}'.", m_MatchConfigCmd->m_GameModeId);
        Fail("Game session terminated.");
        co_return;
    }
    if (Network::bIsServer()) Destroy(object->GetComponent<GameModeClient>()); // nobody looks
    m_GameMode->Config(m_MatchConfigCmd);
    while (!m_GameMode->bConfigCompleted()) co_await NextFrame{};
    // Until the mode is configured OnConnectionChanged drops what it is told, so the present state
    // of the players is passed on here once more. AI competitors, and players the admission does
    // not know, have no client and are skipped.
    for (const TeamDescriptor& team : m_MatchConfigCmd->m_TeamDescriptors) {
        for (const CompetitorDescriptor& competitor : team.competitors) {
            if (auto* client = admission().GetClientInfoByPlayerId(competitor.playerId)) OnConnectionChanged(*client);
        }
    }
    // Sent after the mode is configured, because a player's answer that he is ready would
    // otherwise not reach it.
    Network::SendCommand(m_MatchConfigCmd);
    co_await WaitUntilAllAreReady();
    Go(MasterState::MatchSetup);
}
Routine GameFsmMaster::MatchSetup() {
    // Setup may take several frames. Offline the start also waits for the player's
    // CAN_START_MATCH; among others WaitUntilAllAreReady has done the waiting already.
    m_GameMode->Setup();
    while (!m_GameMode->bSetupCompleted()) co_await NextFrame{};
    while (Network::bOfflineMode() && !m_bCanStartMatch) co_await NextFrame{};
    const GameModeDataAsset* asset = GetModeAsset(m_MatchConfigCmd->m_GameModeId);
    const int delay = asset && !IsTutorialMatch() ? asset->startDelay() : 0; // there is nothing to choose yet
    m_MatchStartCmd = std::make_shared<NC_MatchStart>();
    // The same moment on two clocks: server time for the play, Unix seconds for the backend. With
    // a delay of 10 and a server time of 52.5 the match starts at 62.5, and the other stamp lies
    // 10 s after the present UTC time. Both need the same delay, or report and match would
    // disagree.
    m_MatchStartCmd->m_StartTime = Network::serverTime() + float(delay);
    m_MatchStartCmd->m_PlayFabStartTime = GameTime::utcNowMain().unixSeconds() + delay;
    Network::SendCommand(m_MatchStartCmd);
    Go(MasterState::Match);
}
Routine GameFsmMaster::Match() {
    m_GameMode->StartGame(m_MatchStartCmd);
    admission().SetPhase(ClientAdmission::Phase::Match);
    m_OnMatchStartedEvent.Raise();
    while (!m_GameMode->mode().bGameEnded()) co_await NextFrame{};
    m_OnMatchEndedEvent.Raise();
    Go(MasterState::MatchEnd);
}
static bool IsAnybodyThere() {
    const auto clients = Network::server()->GetAllClients();
    return std::any_of(clients.begin(), clients.end(), [](const auto* client) { return client->bIsConnected(); });
}
static Json DescribeMatch(const NC_MatchConfig& i_Command, GameMode& io_Mode) {
    // Either command may be missing, and its time is then written as 0.
    const auto& start = io_Mode.matchStartCmd();
    const auto& end = io_Mode.matchEndCmd();
    return Json::Object({{"matchId", i_Command.m_BattleId},
                         {"mST", start ? start->m_PlayFabStartTime : 0},
                         {"mET", end ? end->m_PlayFabEndTime : 0},
                         {"res", io_Mode.results().ToJson()}});
}
// All of them are owed their pay, so a host that is away is awaited for a day, as long as he remembers the match himself.
Routine GameFsmMaster::ReportResult(Json i_Report) {
    // Makes a day if the attempts are 30 s apart: 2880 times 30 s are 86400 s.
    constexpr int c_Attempts = 2880;
    Json answer;
    co_await m_Backend.AskPatiently("EndBattleServer", i_Report, c_Attempts, answer);
    if (answer.IsNull()) Log::Error("[GameFsmMaster] The result could not be reported: nobody is paid.");
    // Set after a failure too. MatchEnd waits for this flag without a limit, and the program would
    // otherwise never quit.
    m_bReported = true;
}
Routine GameFsmMaster::MatchEnd() {
    if (Network::bOfflineMode()) co_return; // the player's own program goes on, and reports by itself
    const double since = Clock::unscaledTime;
    // Stops the play while the program stays for the report. The waiting below therefore goes by
    // unscaled time, as scaled time would stand still and the patience never run out.
    SetTimeScale(0);
    const Json report = DescribeMatch(*m_MatchConfigCmd, m_GameMode->mode());
    Log::Info("GameModeResults: {}", report["res"].Write());
    // A match whose results are not wanted counts as reported from the beginning, so nothing below
    // waits for it.
    m_bReported = !m_MatchConfigCmd->m_bShouldUploadResults;
    // Runs beside this routine, so that the players' time to leave and the report overlap. If the
    // report takes 3 s and the last player leaves after 4 s, the session ends after about 4 s, not
    // 7 s.
    if (!m_bReported) StartRoutine(ReportResult(report), m_Reporting);
    m_OnMatchEndedEvent.Raise();
    // Who lost the packet with the end would see a broken line instead of a summary.
    constexpr double c_Patience = 10;
    while (IsAnybodyThere() && Clock::unscaledTime - since < c_Patience) co_await NextFrame{};
    // True when the players are done with but the report is still on its way; from here the
    // program lives for that alone.
    s_bOnlyReports = !m_bReported;
    if (s_bOnlyReports) Network::server()->netServer()->Stop(); // others need its port
    while (!m_bReported) co_await NextFrame{};
    EndSession("The match is over.");
}

void GameFsmMaster::OnClientReady(const NetworkCommandPtr&, int i_ClientId, bool) {
    auto* client = admission().GetClientInfoByClientId(i_ClientId);
    if (!client)
        return Log::Warning("[GameFsmMaster] Client '{}' ready but its ClientInfo structure cannot be found.",
                            i_ClientId);
    // Set before the call, which reads it to decide whether the player still counts as away.
    client->bReady = true;
    OnConnectionChanged(*client);
}
void GameFsmMaster::OnConnectionChanged(const ClientAdmission::ClientInfo& i_Client) {
    // Nothing is lost by leaving here: MatchPreSetup goes through the competitors again once the
    // mode is configured.
    if (!m_GameMode || !m_GameMode->bConfigCompleted()) return;
    // Two different questions. A player who is back on the line but still loading is connected and
    // away at once; he stops being away when his CLIENT_READY arrives.
    m_GameMode->NotifyPlayerConnectionState(i_Client.playerId, !i_Client.bDisconnected, i_Client.id);
    m_GameMode->NotifyPlayerAway(i_Client.playerId, i_Client.bDisconnected || !i_Client.bReady);
}
// Packs what exists at the moment it is asked for. Before the configuration is made that is the
// time alone, during the preparation the configuration comes with it, and after MatchSetup the
// start too. The mode adds its own part last, to a record that already holds the rest.
std::shared_ptr<NC_FullSync> GameFsmMaster::GenerateFullSync() const {
    auto sync = std::make_shared<NC_FullSync>();
    sync->m_Timestamp = Network::serverTime();
    if (m_MatchConfigCmd) sync->m_MatchConfigCmd = *m_MatchConfigCmd;
    if (m_MatchStartCmd) sync->m_MatchStartCmd = *m_MatchStartCmd;
    if (!m_GameMode) return sync;
    // The network object is optional; without one the snapshot stays as it was constructed.
    if (auto* object = m_GameMode->GetComponent<NetworkObject>()) sync->m_GameModeSnapshot = *object->CreateSnapshot();
    m_GameMode->FullSync_Extract(*sync);
    return sync;
}

} // namespace game

template struct engine::Class<game::GameFsmMaster>;
