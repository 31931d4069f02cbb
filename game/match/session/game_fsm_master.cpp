#include "game/match/session/game_fsm_master.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/application.h"
#include "game/common/game_time.h"
#include "game/common/mode_assets.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_server.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/session/match_setup.h"
#include "game/titledata/server_settings.h"

namespace game {

void GameFsmMaster::Visit(Fields& v) {
    v("port", m_Port);
    v("maxClients", m_Local_MaxClients);
    v("maxConnectionTime", m_MaxConnectionTime);
    v("maxWaitingForMatchPreSetupTime", m_MaxWaitingForMatchPreSetupTime);
    v("teamSize", m_ForcedTeamSize);
    v("mode", m_GameModeId);
}
ClientAdmission& GameFsmMaster::admission() const {
    auto* admission = GetComponent<ClientAdmission>();
    if (!admission) throw MissingReference();
    return *admission;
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
    SessionMachine::OnDisabled();
}
Routine GameFsmMaster::WorkOf(MasterState i_State) {
    switch (i_State) {
        case MasterState::None:
            break;
        case MasterState::PreInitialization:
            return GoOn(MasterState::ServerBootstrapping);
        case MasterState::ServerBootstrapping:
            return ServerBootstrapping();
        case MasterState::StartingGameSession:
            return GoOn(Network::bOfflineMode() ? MasterState::Initialization : MasterState::PlayFabLogin);
        case MasterState::PlayFabLogin:
            return PlayFabLogin();
        case MasterState::PlayFabLoggedIn:
            return GoOn(MasterState::Initialization);
        case MasterState::Initialization:
            return Initialization();
        case MasterState::ActivatingGameSession:
            return GoOn(MasterState::ListeningForClients);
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
void GameFsmMaster::EndSession(const std::string& i_Why) {
    Log::Info("[GameFsmMaster] {}", i_Why);
    ZoApplicationFunctionLibrary::QuitAsap();
}

// --- before anybody comes

Routine GameFsmMaster::ServerBootstrapping() {
    // A new server finds a place while an old match still runs.
    constexpr int c_Ports = 4;
    NetworkServer* server = Network::server();
    for (int i = 0; server && i < (m_Port ? c_Ports : 1); ++i) {
        if (!server->StartServer(m_Port ? m_Port + i : 0)) continue;
        Log::Info("[GameFsmMaster] Hosting on port {}.", server->serverPort());
        Go(MasterState::StartingGameSession);
        co_return;
    }
    Log::Error("[GameFsmMaster] {}", server ? "No port is free" : "NetworkServer is null.");
    EndSession("Game session terminated.");
}
Routine GameFsmMaster::PlayFabLogin() {
    while (ZoPlayFabManager::currentUserPlayFabIdMain().empty()) co_await NextFrame{};
    Go(MasterState::PlayFabLoggedIn);
}
Routine GameFsmMaster::Initialization() {
    const auto* settings = GamePlayFab::Get<PTD_MasterSettings>();
    // What the scene leaves open.
    if (m_MaxConnectionTime <= 0) m_MaxConnectionTime = settings->maxConnectionTime;
    if (m_MaxWaitingForMatchPreSetupTime <= 0)
        m_MaxWaitingForMatchPreSetupTime = settings->maxWaitingForMatchPreSetupTime;
    Network::StartSyncingClock();
    Network::StartObjectStateUpdateLogic();
    Go(MasterState::ActivatingGameSession);
    co_return;
}
Routine GameFsmMaster::ListeningForClients() {
    Log::Info("[GameFsmMaster] Listening for clients...");
    ClientAdmission& admission = this->admission();
    admission.maxClients = m_Local_MaxClients;
    admission.bNewClientAllowed = true;
    admission.hasGameEnded = [this] { return m_GameMode && m_GameMode->mode().bGameEnded(); };
    admission.generateFullSync = [this] { return GenerateFullSync(); };
    admission.SetPhase(ClientAdmission::Phase::Listening);
    double firstCame = -1;
    while (admission.bNewClientAllowed) {
        if (firstCame < 0 && admission.clientCount() > 0) firstCame = Clock::unscaledTime;
        if (firstCame >= 0 && Clock::unscaledTime - firstCame > double(m_MaxConnectionTime)) {
            Log::Info(
                "[GameFsmMaster] No new incoming connection for {} seconds. Game will start and no other clients "
                "will be allowed.",
                m_MaxConnectionTime);
            admission.bNewClientAllowed = false;
        }
        co_await NextFrame{};
    }
    admission.SetPhase(ClientAdmission::Phase::Preparing); // whoever comes back from now on is brought up to date
    Go(MasterState::MatchPreSetup);
}

// --- the match

Routine GameFsmMaster::MatchPreSetup() {
    co_await MatchPreSetup_GenerateMatchConfig();
    Log::Info("{}", m_MatchConfigCmd->ToString());
    SceneObject* object = MatchPreSetup_SpawnMatchController(*m_MatchConfigCmd);
    m_GameMode = object ? object->GetComponent<GameModeMaster>() : nullptr;
    if (!m_GameMode) {
        Log::Error("[GameFsmMaster] There is no game mode '{}'.", m_MatchConfigCmd->m_GameModeId);
        EndSession("Game session terminated.");
        co_return;
    }
    if (Network::bIsServer()) Destroy(object->GetComponent<GameModeClient>()); // nobody looks
    m_GameMode->Config(m_MatchConfigCmd);
    while (!m_GameMode->bConfigCompleted()) co_await NextFrame{};
    for (const TeamDescriptor& team : m_MatchConfigCmd->m_TeamDescriptors) {
        for (const CompetitorDescriptor& competitor : team.competitors) {
            if (auto* client = admission().GetClientInfoByPlayerId(competitor.playerId)) OnConnectionChanged(*client);
        }
    }
    Network::SendCommand(m_MatchConfigCmd);
    co_await WaitUntilAllAreReady();
    Go(MasterState::MatchSetup);
}
Routine GameFsmMaster::MatchSetup() {
    m_GameMode->Setup();
    while (!m_GameMode->bSetupCompleted()) co_await NextFrame{};
    while (Network::bOfflineMode() && !m_bCanStartMatch) co_await NextFrame{};
    const GameModeDataAsset* asset = GetModeAsset(m_MatchConfigCmd->m_GameModeId);
    const int delay = asset ? asset->startDelay() : 0;
    m_MatchStartCmd = std::make_shared<NC_MatchStart>();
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
Routine GameFsmMaster::MatchEnd() {
    if (Network::bOfflineMode()) co_return; // the player's own program goes on
    Log::Info("GameModeResults: {}", m_GameMode->mode().results().ToJson().Write());
    // Who lost the packet with the end would see a broken line instead of a summary.
    constexpr double c_Patience = 10;
    const double since = Clock::unscaledTime;
    while (IsAnybodyThere() && Clock::unscaledTime - since < c_Patience) co_await NextFrame{};
    EndSession("The match is over.");
}

void GameFsmMaster::OnClientReady(const NetworkCommandPtr&, int i_ClientId, bool) {
    if (auto* client = admission().GetClientInfoByClientId(i_ClientId))
        client->bReady = true;
    else
        Log::Warning("[GameFsmMaster] Client '{}' ready but its ClientInfo structure cannot be found.", i_ClientId);
}
void GameFsmMaster::OnConnectionChanged(const ClientAdmission::ClientInfo& i_Client) {
    if (m_GameMode && m_GameMode->bConfigCompleted())
        m_GameMode->NotifyPlayerConnectionState(i_Client.playerId, !i_Client.bDisconnected);
}
std::shared_ptr<NC_FullSync> GameFsmMaster::GenerateFullSync() const {
    auto sync = std::make_shared<NC_FullSync>();
    sync->m_Timestamp = Network::serverTime();
    if (m_MatchConfigCmd) sync->m_MatchConfigCmd = *m_MatchConfigCmd;
    if (m_MatchStartCmd) sync->m_MatchStartCmd = *m_MatchStartCmd;
    if (!m_GameMode) return sync;
    if (auto* object = m_GameMode->GetComponent<NetworkObject>()) sync->m_GameModeSnapshot = *object->CreateSnapshot();
    m_GameMode->FullSync_Extract(*sync);
    return sync;
}

} // namespace game

template struct engine::Class<game::GameFsmMaster>;
