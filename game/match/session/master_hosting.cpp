// This part of the master finds out where the match server runs, for whom, and under which account of the backend.
#include "engine/objects/loop.h"
#include "engine/services/device.h"
#include "framework/runtime/ini.h"
#include "game/app/match_modules.h"
#include "game/match/network/network_server.h"
#include "game/match/session/game_fsm_master.h"

#include <charconv>
#include <cstdlib>

namespace game {

static MatchHosting& Host() {
    return Services::Get<MatchHosting>();
}
// Reads the leading digits only: "12ab" gives 12. A text that starts with a letter or a plus sign,
// or a number too large for int, leaves 0 and not the default.
int NumberOption(const char* i_Name, int i_Default) {
    const std::string text = Device::CommandLineValue(i_Name);
    if (text.empty()) return i_Default;
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

Routine GameFsmMaster::PreInitialization() {
    // The host is initialized only if none of these conditions holds, as the && below stops before
    // the call. m_bHosted is settled here, and the later states rely on it.
    const bool bStandsAlone = Network::bOfflineMode() || m_bIgnoreHosting || Device::HasCommandLine("--lan") ||
                              ZoIniParams::GetBoolDataMain("Server-GameLift", "ForceGameLiftLocal", false);
    m_bHosted = !bStandsAlone && Host().Initialize();
    if (m_bHosted) Log::Info("[GameFsmMaster] A host brings the players.");
    if (!bStandsAlone && !m_bHosted) { // it would let in anybody under any name
        Fail("Nobody hosts this server. For a match in your own network start it with --lan.");
        co_return;
    }
    Go(MasterState::ServerBootstrapping);
}

Routine GameFsmMaster::ServerBootstrapping() {
    NetworkServer* server = Network::server();
    // Each server of a machine has ports of its own, more than one: a new one begins while an old match still runs.
    const int index = std::max(NumberOption("-lnlindex", 0), 0);
    // With --port 7000, index 2 and a group of 4, the ports 7008 to 7011 are tried in turn. If
    // m_Port is 0 the group has one port. A first port of 0 is passed on as 0, whatever the index.
    // The max calls keep a negative index or an empty group out of the sum.
    const int count = m_Port ? std::max(NumberOption("-lnlgroupsize", m_PortCount), 1) : 1;
    const int first = NumberOption("--port", m_Port);
    for (int i = 0; server && i < count; ++i) {
        if (!server->StartServer(first ? first + index * count + i : 0)) continue;
        Log::Info("[GameFsmMaster] Server started [{}] on port {}.", i, server->serverPort());
        Go(MasterState::StartingGameSession);
        co_return;
    }
    // A missing server skips the loop and arrives here too, hence the two texts.
    Log::Error("[GameFsmMaster] {}", server ? "No port is free" : "NetworkServer is null.");
    Fail("Game session terminated.");
}

Routine GameFsmMaster::StartingGameSession() {
    if (m_bHosted) {
        MatchHosting::Callbacks callbacks;
        // The callback only stores the session. The routine below sees it at its next frame and
        // does the rest. A second start is dropped, so the session does not change under a running
        // match.
        callbacks.onStartGameSession = [this](const MatchHosting::GameSession& i_Session) {
            if (m_GameSession)
                return Log::Warning("[GameFsmMaster] Trying to start an already started game session. Skipped.");
            m_GameSession = i_Session;
        };
        // Asked again each frame until the host agrees. The port is told here, so
        // ServerBootstrapping must have started the server before.
        callbacks.onProcessTerminate = [this] { EndSession("The host wants this server to end."); };
        while (!Host().ProcessReady(Network::server()->serverPort(), callbacks)) co_await NextFrame{};
        Log::Info("[GameFsmMaster] Ready for a match.");
        // Who knocks now looks for the match of a server that stood here before, and hears that it is over.
        admission().hasGameEnded = [] { return true; };
        admission().SetPhase(ClientAdmission::Phase::Listening);
        while (!m_GameSession) co_await NextFrame{};
        admission().SetPhase(ClientAdmission::Phase::Closed);
        ExpectBackend();
        m_MatchmakerData = AwsMatchmakerData::Build(m_GameSession->matchmakerData);
        Log::Info("[GameFsmMaster] Match id: {}", m_MatchmakerData.matchId);
        // Checked before any login, since the later states need both: WatchPlayerSessions asks the
        // host by the session's id, and the match id comes from the matchmaker's data.
        if (m_GameSession->id.empty() || m_MatchmakerData.matchId.empty()) {
            Log::Error("[GameFsmMaster] The host started a game session without an id, a match id or players.");
            Fail("Game session terminated.");
            co_return;
        }
    }
    // An offline match skips the login and the loading of title data by PlayFabLoggedIn.
    Go(Network::bOfflineMode() ? MasterState::Initialization : MasterState::PlayFabLogin);
}

// --- the backend

Routine GameFsmMaster::PlayFabLogin() {
    // The host knows its servers by a secret. Without one this is an account like any other.
    const char* told = std::getenv("AIRGAME_SERVER_SECRET");
    // The secret from the environment goes before m_BackendLogin. The number behind it is
    // --account, else -lnlindex, else 0, and a negative one becomes 0: "name" with index 2 logs in
    // as "name_2". Servers with different indexes on one machine thus get different accounts.
    std::string login = m_BackendLogin;
    if (told) login = told;
    login += "_" + std::to_string(std::max(NumberOption("--account", NumberOption("-lnlindex", 0)), 0));
    co_await m_Backend.Login(login);
    Go(MasterState::PlayFabLoggedIn);
}
Routine GameFsmMaster::PlayFabLoggedIn() {
    const MmSegments* segments = m_MatchmakerData.GetSegments();
    std::string environment = segments ? segments->virtualEnvironment : "";
    constexpr const char* c_Allowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
    // One character outside the list discards the whole name, as the dot in "a.b" does. An empty
    // name passes, because nothing in it can offend.
    if (environment.find_first_not_of(c_Allowed) != environment.npos) { // a player says so, and it becomes an address
        Log::Warning("[GameFsmMaster] No virtual environment is called like that. Using standard title data.");
        environment.clear();
    }
    co_await m_Backend.LoadTitleData(environment);
    Go(MasterState::Initialization);
}

// --- players that the host sends

Routine GameFsmMaster::ActivatingGameSession() {
    if (m_bHosted && !Host().ActivateGameSession()) {
        Fail("The game session cannot be activated. Game session terminated.");
        co_return;
    }
    // Only a hosted server starts the watch, so m_GameSession, which the watch dereferences, is
    // set by then.
    if (m_bHosted) StartRoutine(WatchPlayerSessions(), m_PlayerSessions);
    Go(MasterState::ListeningForClients);
}
// The matchmaker's list is asked first, so the host hears nothing of a player who is not on it.
// Reason::Unknown is the good answer here: there is no reason to refuse.
ClientAdmission::Reason GameFsmMaster::AskHost(const NC_Auth& i_Auth) const {
    using Reason = ClientAdmission::Reason;
    if (!m_MatchmakerData.HasPlayer(i_Auth.m_PlayerId)) return Reason::PlayerIdNotExpected;
    return Host().AcceptPlayerSession(i_Auth.m_Authorization, i_Auth.m_PlayerId) ? Reason::Unknown
                                                                                 : Reason::InvalidPlayerSession;
}
// Waits before it looks, so the first check comes one interval after the start, 10 seconds by
// default. If the host cannot describe the sessions, the round is skipped and the next one tries
// again.
Routine GameFsmMaster::WatchPlayerSessions() {
    for (;;) {
        co_await RealSeconds{double(m_CheckPlayerSessionInterval)};
        std::vector<MatchHosting::PlayerSession> sessions;
        if (!Host().DescribePlayerSessions(m_GameSession->id, sessions)) continue;
        for (const auto& session : sessions) {
            auto* client = admission().GetClientInfoByPlayerSession(session.id);
            // Passes over sessions without a client here and those not timed out. bSessionRemoved
            // keeps a session that is still listed from being removed twice.
            if (!client || !session.bTimedOut || client->bSessionRemoved) continue;
            Host().RemovePlayerSession(session.id);
            client->bSessionTimedOut = client->bSessionRemoved = true;
        }
    }
}
// May be called repeatedly: the exchange sets the flag before the host is told, so ProcessEnding
// runs once at most. Without a host the flag stays untouched.
void GameFsmMaster::EndHosting() {
    if (m_bHosted && !std::exchange(m_bEndingTold, true)) Host().ProcessEnding();
}

} // namespace game
