// The player's way into a match: connection, admission, and either the match from its beginning or all that has happened in it.
#include "engine/json/json_fields.h"
#include "engine/render/land.h"
#include "engine/render/texture.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/runtime/asset_bundles.h"
#include "framework/runtime/asset_ref.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/static_configuration.h"
#include "game/app/common_popups.h"
#include "game/app/game_gc.h"
#include "game/app/match_modules.h"
#include "game/app/quality.h"
#include "game/common/analytics.h"
#include "game/economy/features.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_server.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/session/backend_call.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/game_fsm_master.h"
#include "game/match/session/loading_screen.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/show_down.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/startup/bundle_behaviors.h"
#include "game/startup/frame_limit.h"
#include "game/titledata/server_settings.h"

namespace game {

static void Count(const std::vector<std::string>& i_Event) { // how well lines hold; alone there is none
    if (!Network::bOfflineMode()) GA::NewDesignEventMain(i_Event);
}

std::string GameFsmClient::ExpectedMode() const { // who goes to a server by its address finds out there
    const auto* wanted = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>();
    // An empty answer differs from the mode that the match names later, so MatchConfig then
    // prepares the loading screen anew.
    return m_bRejoining || !wanted ? "" : wanted->gameModeId;
}
// Brings the program from the menu's state into that of a battle. Whether the player is rejoining
// must be read first: Clear comes right after it, and ExpectedMode depends on it.
Routine GameFsmClient::Setup() {
    if (auto* loading = ZoGameModulesManager::GetOrAddModuleMain<LoadingGameModule>()) {
        m_bRejoining = loading->bRejoiningGame;
        loading->Clear();
    }
    SetTimeScale(1);
    if (m_GameAudioSnapshot) m_GameAudioSnapshot->TransitionTo(0.5f);
    Network::SetMessageReceivedQueueRunning(true);
    const Quality* quality = QualityController::qualityMain();
    FrameLimit::Set(quality ? quality->matchFrameRate() : 60);
    LoadingScreen::Prepare(true, ExpectedMode());
    LoadingScreen::Show();
    GameGC::Run("a battle begins", GamePlayFab::Get<PTD_ClientSettings>()->gcSettings.enteringBattle);
    // Alone there is no other side to give the word, so the player's own program gives it.
    if (Network::bOfflineMode()) Network::SendCommand(std::make_shared<NC_CanStartMatch>());
    Go(ClientGameState::WaitingForServer);
    co_return;
}
Routine GameFsmClient::WaitingForServer() {
    LoadingScreen::Tell("loading_waiting_for_server", 0);
    // Only who plays alone has the deciding side in this program, and must wait until it listens
    // and has finished changing its state. For everybody else this is null and the loop ends at
    // once.
    const auto* master = Network::bOfflineMode() ? FindComponent<GameFsmMaster>() : nullptr;
    while (master && (master->fsmState() != MasterState::ListeningForClients || master->bIsInTransition()))
        co_await NextFrame{};
    Go(ClientGameState::Connecting);
}

// --- connection

RoutineFor<bool> GameFsmClient::TryToConnect() {
    constexpr double c_Patience = 30;
    NetworkClient* client = Network::client();
    // Three states: empty while there is no answer, then true or false. A failure left over from
    // the last try would end this one at once.
    m_Connected.reset();
    // Before Connect, so that a quick answer is not missed.
    client->onConnectedEvent().Subscribe(this, &GameFsmClient::OnConnected);
    // Unscaled, so the 30 s pass at the same pace whatever the time scale is.
    const double since = Clock::unscaledTime;
    client->Connect();
    while (!m_Connected && Clock::unscaledTime - since < c_Patience) co_await NextFrame{};
    client->onConnectedEvent().Unsubscribe(this, &GameFsmClient::OnConnected);
    // No answer in time counts as a failure.
    const bool bConnected = m_Connected.value_or(false);
    Log::Info("[GameFsmClient] {}.", bConnected ? "Connected" : "Connection failed");
    if (!bConnected) LeaveNetwork();
    co_return bConnected;
}
// Tries until there is a connection or the player gives up. Clock and object updates are started
// only after that, and authentication follows.
Routine GameFsmClient::Connecting() {
    LoadingScreen::Tell("loading_connecting", 0.05f);
    const auto* server = ZoGameModulesManager::GetOrAddModuleMain<GameServerInfoModule>();
    NetworkClient* client = Network::client();
    // Without an address module or a client there is nothing to try, so no question is asked
    // either.
    if (!server || !client) {
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    if (!server->serverIp.empty()) client->SetIpAddress(server->serverIp); // empty: it is in this program
    // Alone the server is in this program, at whatever port was free.
    client->SetPort(Network::bOfflineMode() && Network::server() ? Network::server()->serverPort()
                                                                 : server->serverPort);
    // Kept for Authenticating, where it is the proof of who this player is.
    m_PlayerSession = server->playerSession;
    while (true) {
        const bool bConnected = co_await TryToConnect();
        Count({"CONNECTION", "Connect", bConnected ? "Success" : "Fail"});
        if (bConnected) break;
        Count({"CONNECTIONPOPUP", "Connect", "View"});
        // True means once more. The address and port set above still hold for the next try.
        const bool bAgain = co_await Ask("dialog_connection_error", "return", true);
        Count({"CONNECTIONPOPUP", "Connect", bAgain ? "Retry" : "Cancel"});
        if (bAgain) continue;
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    Network::StartSyncingClock();
    Network::StartObjectStateUpdateLogic();
    Go(ClientGameState::Authenticating);
}
// Both version reasons share one text. An invalid session, and any reason without a text of its
// own, falls to the last one.
static const char* TextsOf(NC_ClientAccept::RejectionReason i_Reason) {
    using Reason = NC_ClientAccept::RejectionReason;
    switch (i_Reason) {
        case Reason::GameFull:
            return "dialog_refused_full";
        case Reason::GameClosed:
            return "dialog_refused_closed";
        case Reason::GameEnded:
            return "dialog_refused_ended";
        case Reason::InvalidTitleDataVersion:
        case Reason::InvalidBundlesVersion:
            return "dialog_refused_version";
        default:
            return "dialog_refused_unknown";
    }
}
Routine GameFsmClient::Authenticating() {
    LoadingScreen::Tell("loading_authenticating", 0.1f);
    // Both are cleared before the request goes out, since the loop below takes either of them for
    // its answer. One from an earlier try would end the wait at once.
    m_ClientAcceptCmd = nullptr;
    m_FullSyncCmd = nullptr;
    auto auth = std::make_shared<NC_Auth>();
    auth->m_PlayerId = ZoPlayFabManager::currentUserPlayFabIdMain();
    auth->m_Authorization = m_PlayerSession;
    auth->m_TitleDataVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version;
    auth->m_TitleDataVersionMinor = GamePlayFab::Get<PTD_ServerConfigs>()->VersionMinor;
    // Compared by the deciding side: older bundles than it requires are refused, and so is any
    // other version of the title data.
    auth->m_AbVersion = RemoteStaticConf::BundlesVersion;
    Network::SendCommand(auth);
    const double since = Clock::unscaledTime;
    while (!m_ClientAcceptCmd && !m_FullSyncCmd) { // that one may be faster, and says as much
        // A limit of 0 or less means to wait without end.
        if (m_MaxAuthResponseTime > 0 && Clock::unscaledTime - since > double(m_MaxAuthResponseTime)) {
            Count({"CONNECTION", "Auth", "Fail", "Timeout"});
            Go(ClientGameState::LoadMenu);
            co_return;
        }
        co_await NextFrame{};
    }
    if (m_ClientAcceptCmd) Log::Info("[GameFsmClient] {}", m_ClientAcceptCmd->ToString());
    // The acceptance may still be missing here, when the full sync has overtaken it. That sync is
    // sent only to clients that were accepted.
    if (m_ClientAcceptCmd && !m_ClientAcceptCmd->m_bAccepted) {
        Count({"CONNECTION", "Auth", "Fail", "RejectedByServer"});
        // No second try is offered: the same request would meet the same refusal.
        co_await Ask(TextsOf(m_ClientAcceptCmd->m_RejectionReason), "return", false);
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    Count({"CONNECTION", "Auth", "Success"});
    // The acceptance is read only if there is no full sync, and then it must be there, or the loop
    // above would not have ended.
    const bool bLate = m_FullSyncCmd || m_ClientAcceptCmd->m_bShouldWaitForSyncCommand;
    Go(bLate ? ClientGameState::WaitingForFullSync : ClientGameState::WaitingForPlayers);
}

// --- what did not ship with the game

// Others may fly some that this player has never seen.
static std::vector<std::string> BundlesOf(const NC_MatchConfig& i_Match) {
    // Goes through all hangars of all teams, including aircraft that may never leave the ground.
    std::vector<std::string> bundles;
    for (const TeamDescriptor& team : i_Match.m_TeamDescriptors)
        for (const CompetitorDescriptor& pilot : team.competitors)
            for (const InGameAircraft& aircraft : pilot.data.hangar.aircrafts)
                AddBundlesOfAircraft(bundles, aircraft.aircraftId, aircraft.skinId);
    return bundles;
}
// Loads the bundles one after another and asks the player when one fails. False means that he gave
// up and the match is already being left, so the caller must simply stop and not choose another
// state.
RoutineFor<bool> GameFsmClient::Fetch(std::vector<std::string> bundles, Stage i_Stage) {
    // Those already here need no loading. Those the manager does not know are dropped as well:
    // asking for them could only fail, however often the player tried.
    std::erase_if(bundles, [](const std::string& i_Bundle) {
        return AssetUtility::IsHere(i_Bundle) || !AssetBundleManager::DoesAssetBundleExistMain(i_Bundle);
    });
    // The index moves on only after a success, so another try repeats the one bundle that failed
    // and keeps those before it.
    for (size_t i = 0; i < bundles.size();) {
        // Counts the bundle under way as done. With 4 bundles and a stage from 0.6 to 0.9 the bar
        // shows 0.675 during the first and 0.9 during the last.
        const float done = float(i + 1) / float(bundles.size());
        LoadingScreen::Tell(i_Stage.text, i_Stage.from + done * (i_Stage.to - i_Stage.from),
                            fmt::format(" ({}/{})", i + 1, bundles.size()));
        // A new one for each try. The callbacks hold copies, so they have something to write to
        // even if this routine has been stopped meanwhile.
        Answer<bool> fetched;
        AssetBundleManager::LoadAssetBundleMain(
            bundles[i], [fetched] { fetched(true); },
            [fetched](BundleRequestError, const std::string&) { fetched(false); });
        co_await fetched;
        if (fetched.value()) {
            ++i;
            continue;
        }
        GA::NewDesignEventMain({"CONNECTIONPOPUP", i_Stage.failure, "View"});
        const bool bAgain = co_await Ask("dialog_resources_missing", "return", true);
        GA::NewDesignEventMain({"CONNECTIONPOPUP", i_Stage.failure, bAgain ? "Retry" : "Cancel"});
        if (bAgain) continue;
        LeaveMatch();
        co_return false;
    }
    // Also the answer when nothing had to be loaded.
    co_return true;
}
// The beginning match and the one under way show the same texts and count the same failures; only
// their share of the progress bar differs.
static constexpr const char *c_Aircraft = "loading_common_resources_acquisition",
                            *c_AircraftFailed = "CommonResourcesFail", *c_Mode = "loading_match_resources_acquisition",
                            *c_ModeFailed = "MatchResourcesFail";
Routine GameFsmClient::CommonResourcesAcquisition() {
    const bool bGood = co_await Fetch(BundlesOf(*m_MatchConfigCmd), {c_Aircraft, c_AircraftFailed, 0.6f, 0.9f});
    // Otherwise Fetch has already left the match.
    if (bGood) Go(ClientGameState::MatchConfig);
}
// What a mode puts on the map: units, and aircraft that come in waves. It knows them once it is configured.
Routine GameFsmClient::MatchResourcesAcquisition() {
    const bool bGood = co_await Fetch(m_GameMode->BuildBundleList(), {c_Mode, c_ModeFailed, 0.9f, 1});
    if (!bGood) co_return;
    // Only after the mode's bundles are here, as in FullSync.
    LoadEffects();
    Go(ClientGameState::MatchSetup);
}

// --- into a match that is under way

Routine GameFsmClient::WaitingForFullSync() {
    LoadingScreen::Tell("loading_waiting_for_fullsync", 0.2f);
    // Counted from here, not from the request. The deciding side sends the sync only once its
    // match runs, so the rest of its preparation falls into this time.
    const double since = Clock::unscaledTime;
    // If the sync came during authentication, this is passed at once.
    while (!m_FullSyncCmd) {
        if (m_MaxFullSyncResponseTime > 0 && Clock::unscaledTime - since > double(m_MaxFullSyncResponseTime)) {
            Go(ClientGameState::LoadMenu);
            co_return;
        }
        co_await NextFrame{};
    }
    Go(ClientGameState::FullSync);
}
// Does in one state what a beginning match spreads over several: aircraft bundles, the mode and
// its config, the mode's bundles, and then all objects. Each step needs the one before it.
Routine GameFsmClient::FullSync() {
    LoadingScreen::Tell("loading_fullsync", 0.2f);
    Count({"CONNECTION", "FullSync"});
    // Its own share in the command, which keeps it alive over all the waiting below.
    const auto sync = m_FullSyncCmd;
    m_MatchConfigCmd = std::make_shared<const NC_MatchConfig>(sync->m_MatchConfigCmd);
    // With this set, WaitingForStart has nothing left to wait for.
    m_MatchStartCmd = std::make_shared<const NC_MatchStart>(sync->m_MatchStartCmd);
    const bool bGood = co_await Fetch(BundlesOf(*m_MatchConfigCmd), {c_Aircraft, c_AircraftFailed, 0.2f, 0.4f});
    if (!bGood) co_return;
    // The mode loads the map, on which everything else stands.
    RecreateNetworkObjects(sync->m_Timestamp, {&sync->m_GameModeSnapshot});
    // The mode is found by the id in its own snapshot and handed over as if it had just been made
    // by the network. Without it nothing below can work, hence the check that follows.
    if (auto* object = NetworkObject::Find(sync->m_GameModeSnapshot.m_NetworkObjectId))
        OnGameModeMade("game_mode", object->object());
    if (!m_GameMode) {
        Log::Warning("[GameFsmClient] FullSync: Match controller not found (Config).");
        Go(ClientGameState::LoadMenu);
        co_return;
    }
    // Before the bundles are listed: until it is configured, the mode does not know what it puts
    // on the map.
    m_GameMode->Config(m_MatchConfigCmd);
    while (!m_GameMode->bConfigCompleted()) co_await NextFrame{};
    const bool bHasMode = co_await Fetch(m_GameMode->BuildBundleList(), {c_Mode, c_ModeFailed, 0.4f, 0.5f});
    if (!bHasMode) co_return;
    LoadEffects();
    LoadingScreen::Tell("loading_fullsync_rebuilding_scene", 0.6f);
    // The second round, for the objects in the sync. It has to wait for the mode's bundles, from
    // which units and waves are built.
    RecreateNetworkObjects(sync->m_Timestamp, sync->GetSnapshots());
    // Last, when the objects that the mode's state may refer to are there.
    m_GameMode->FullSync_Apply(*sync);
    Log::Info("[GameFsmClient] Full sync completed.");
    // From here on he steers: until now a bot has flown for him.
    Network::SendCommand(std::make_shared<NC_ClientReady>(ZoPlayFabManager::currentUserPlayFabIdMain()));
    Go(ClientGameState::WaitingForStart);
}

// --- into one that begins

Routine GameFsmClient::WaitingForPlayers() {
    // This wait has no limit, unlike those for an answer to this client alone.
    LoadingScreen::Tell("loading_waiting_for_players", 0.2f);
    while (!m_MatchConfigCmd) co_await NextFrame{};
    Go(ClientGameState::CommonResourcesAcquisition);
}
Routine GameFsmClient::MatchConfig() {
    const std::string& mode = m_MatchConfigCmd->m_GameModeId;
    // Setup has prepared the screen for the expected mode. It is done again only if the match
    // turns out to be another, as it does for one who rejoins, whose expected mode is empty.
    if (ExpectedMode() != mode) LoadingScreen::Prepare(true, mode);
    LoadingScreen::Tell("loading_match_config", 0.9f);
    // One who rejoins is not shown it again.
    if (!m_bRejoining) ShowDown::Show(*m_MatchConfigCmd);
    while (!m_GameMode) co_await NextFrame{};
    // The config and the mode's object arrive separately, so both must be here first. The next
    // state then asks the configured mode for its bundles.
    m_GameMode->Config(m_MatchConfigCmd);
    while (!m_GameMode->bConfigCompleted()) co_await NextFrame{};
    Go(ClientGameState::MatchResourcesAcquisition);
}
Routine GameFsmClient::MatchSetup() {
    // Holds the player here until the backend has taken note of the battle.
    if (Network::bOfflineMode()) co_await StartBattle(); // else the server has told the backend
    // Who rejoins a server's match was counted when he first entered it. Alone, each start counts.
    if (Network::bOfflineMode() || !m_bRejoining) CountConsumables();
    Go(ClientGameState::MatchReady);
}
void GameFsmClient::CountConsumables() const {
    const PlayerInstance* player = m_GameMode->referencePlayerInstance();
    // Nobody to count for.
    if (!player) return;
    const std::string &mode = m_GameMode->mode().gameModeId(), level = std::to_string(player->competitor().playerLevel);
    const CompetitorData& data = player->competitor().data;
    const std::pair<const char*, bool> counted[] = {
        {"WEP", data.consumables[ConsumableType::Wep]},
        {"EvasiveManeuver", data.consumables[ConsumableType::EvasiveManeuver]}};
    for (const auto& [name, bActive] : counted) {
        if (!bActive) continue;
        // Each consumable is counted twice, with mode and name in a different order, so that the
        // events can be summed up by mode as well as by consumable.
        GA::NewDesignEventMain({"CONSUMABLES", "UseByGameMode", mode, name, level});
        GA::NewDesignEventMain({"CONSUMABLES", "UseByConsumable", name, mode, level});
    }
}
Routine GameFsmClient::StartBattle() {
    const PlayerInstance* player = m_GameMode->referencePlayerInstance();
    // Stands in where the mode has no player for this user, so that the backend still gets one
    // participant with the right id.
    CompetitorDescriptor nobody;
    nobody.playerId = ZoPlayFabManager::currentUserPlayFabIdMain();
    const Json participant = DescribeParticipant(player ? player->competitor() : nobody);
    const Json request =
        Json::Object({{"matchId", m_MatchConfigCmd->m_BattleId}, {"playerList", Json::Array({participant})}});
    // Repeats the same request until the backend answers with an object; an empty result counts as
    // a failure, too.
    for (bool bDone = false; !bDone;) {
        BackendAnswer answer;
        co_await CallBackend("StartBattle_Client", request, answer);
        bDone = answer.bOk();
        if (bDone) continue;
        // Only the retry button answers this. If the player quits instead, the routine stays here
        // and the battle does not begin.
        Answer<bool> again;
        CommonPopups::ShowErrorPopupRetryQuit("ERR_START_BATTLE_CLIENT", answer.error, "", [again] { again(true); });
        co_await again;
    }
}
// On the first visit a land is painted, which takes a slow machine half a minute. Whoever said before that he is ready would
// sit before a picture that stands still while the others fight.
static bool IsLandBeingPainted() {
    const Land* land = Land::Current();
    // Without a land or a shape there is nothing to wait for.
    return land && land->shape && land->shape->picture().IsBeingPrepared();
}
Routine GameFsmClient::MatchReady() {
    LoadingScreen::Tell("loading_match_ready", 1);
    while (IsLandBeingPainted() && !m_AllClientsReadyCmd) co_await NextFrame{};
    // Looked at after the wait whatever ended it: the word may have come while the land was
    // painted, or just as it was finished.
    if (m_AllClientsReadyCmd) { // the others have begun without this player
        ReloadGame();
        co_return;
    }
    while (ShowDown::MustBeRead()) co_await NextFrame{};
    // Sent only now, when land and show-down hold this player up no longer, because the others may
    // begin upon it.
    Network::SendCommand(std::make_shared<NC_ClientReady>(ZoPlayFabManager::currentUserPlayFabIdMain()));
    Go(ClientGameState::WaitingForStart);
}
Routine GameFsmClient::WaitingForStart() {
    // Whoever came by a full sync passes through here at once, so the screen keeps its last text
    // and does not jump.
    if (!m_FullSyncCmd) LoadingScreen::Tell("loading_waiting_can_start", 1);
    while (!m_MatchStartCmd) co_await NextFrame{};
    Go(ClientGameState::Match);
}

} // namespace game
