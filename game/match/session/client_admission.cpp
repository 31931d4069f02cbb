/*
 * Takes the clients' requests to join, answers each with an acceptance or a refusal, and remembers
 * who was admitted. A request waits in m_Requests until OnUpdate hands it to ProcessRequest, which
 * refuses it, recognises a known player or admits a new one. Accept puts those who come after the
 * beginning into m_ClientsToResync, and OnUpdate sends them the full sync once the phase is Match.
 * Entries in m_Clients are kept when a connection ends; that is how a player gets his old place
 * back.
 */
#include "game/match/session/client_admission.h"

#include "game/match/network/network_machine.h"
#include "game/match/network/network_server.h"
#include "game/titledata/server_settings.h"

#include <algorithm>

// Its log lines begin with GameFsmMaster, as whoever reads the logs of match servers expects: it is a part of him.
namespace game {

void ClientAdmission::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
void ClientAdmission::OnEnabled() {
    // The Network functions are static and work on the current machine, so this component's own is
    // made current until the end of the scope.
    NetworkMachine::Turn turn(*m_Machine);
    Network::SubscribeForCommand(this, NetworkCommandId::AUTH);
    Network::on_Server_ClientDisconnectedEvent().Subscribe(this, &ClientAdmission::OnClientDisconnected);
}
void ClientAdmission::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::UnsubscribeFromCommand(this, NetworkCommandId::AUTH);
    Network::on_Server_ClientDisconnectedEvent().Unsubscribe(this, &ClientAdmission::OnClientDisconnected);
}

// Gives a pointer into the list, or null. Pointers into m_Clients stay valid when clients are
// added, since a deque does not move its elements at the end.
template <class List, class F>
static ClientAdmission::ClientInfo* FirstWhere(List& i_List, F i_Is) {
    auto found = std::find_if(i_List.begin(), i_List.end(), i_Is);
    return found == i_List.end() ? nullptr : &*found;
}
bool ClientAdmission::IsWaitingForSync(int i_ClientId) const {
    return std::find(m_ClientsToResync.begin(), m_ClientsToResync.end(), i_ClientId) != m_ClientsToResync.end();
}
ClientAdmission::ClientInfo* ClientAdmission::GetClientInfoByClientId(int i_ClientId) {
    return FirstWhere(m_Clients, [&](const ClientInfo& c) { return c.id == i_ClientId; });
}
ClientAdmission::ClientInfo* ClientAdmission::GetClientInfoByPlayerId(const std::string& i_PlayerId) {
    return FirstWhere(m_Clients, [&](const ClientInfo& c) { return c.playerId == i_PlayerId; });
}
// An empty session would match the first client that has none, so the caller must rule that out
// first.
ClientAdmission::ClientInfo* ClientAdmission::GetClientInfoByPlayerSession(const std::string& i_PlayerSession) {
    return FirstWhere(m_Clients, [&](const ClientInfo& c) { return c.playerSession == i_PlayerSession; });
}
// Finds a player whose connection is gone, too, as his entry stays.
int ClientAdmission::GetClientIdByPlayerId(const std::string& i_PlayerId) {
    ClientInfo* found = GetClientInfoByPlayerId(i_PlayerId);
    return found ? found->id : Network::INVALID_CLIENT_ID;
}

void ClientAdmission::ExecuteNetworkCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId, bool) {
    auto auth = std::dynamic_pointer_cast<NC_Auth>(i_Command);
    if (!auth || !Network::IsValidClientId(i_SourceHostId)) return;
    // One question at a time: who asks again before the answer only replaces what was asked.
    auto waiting =
        std::find_if(m_Requests.begin(), m_Requests.end(), [&](const auto& r) { return r.first == i_SourceHostId; });
    // The newer request takes the place of the older in the queue; nobody loses or gains a turn by
    // asking again.
    if (waiting != m_Requests.end())
        waiting->second = auth;
    else
        m_Requests.emplace_back(i_SourceHostId, auth);
}

void ClientAdmission::OnUpdate() {
    NetworkMachine::Turn turn(*m_Machine);
    while (!m_Requests.empty() && m_Phase != Phase::Closed) {
        // A copy, and with it a share in the command, since the entry is removed before the
        // request is worked on.
        auto [client, auth] = m_Requests.front();
        m_Requests.pop_front();
        ProcessRequest(client, *auth);
    }
    // Whoever was accepted while the match was still being prepared waits here until it runs.
    if (m_Phase != Phase::Match || m_ClientsToResync.empty() || !generateFullSync) return;
    auto sync = generateFullSync();
    // The list is emptied before the first message goes out, so a client that is added meanwhile
    // waits for the next sync and does not disturb the loop. All who wait now get the same sync.
    for (int client : std::exchange(m_ClientsToResync, {})) {
        // Before the sync is sent: Accept had admitted this client only with the mark that it
        // still waits.
        if (Network::server()) Network::server()->Admit(client);
        Network::SendCommandTo(client, sync);
    }
}

// Asked only for players not known yet. Unknown means that nothing speaks against them.
ClientAdmission::Reason ClientAdmission::ReasonToRefuse(const NC_Auth& i_Auth) {
    if (!i_Auth.m_Authorization.empty() && GetClientInfoByPlayerSession(i_Auth.m_Authorization))
        return Reason::InvalidPlayerSession; // another player's
    if (!bNewClientAllowed) return Reason::GameClosed;
    // Those who have lost their connection count as well: with 8 places and 2 of 8 players gone,
    // the match is still full, and both can return.
    if (clientCount() >= maxClients) return Reason::GameFull;
    // The host comes last, when nothing here forbids it. Without one everybody is let in.
    return askHost ? askHost(i_Auth) : Reason::Unknown;
}

// The order of the checks decides which reason is told. The end of the game and the versions come
// before the player is looked up, so one who returns must meet them, too.
void ClientAdmission::ProcessRequest(int i_ClientId, const NC_Auth& i_Auth) {
    if (!Network::bOfflineMode()) { // gone again: nobody is there to take the place
        NetworkServerClient* client = Network::server() ? Network::server()->GetClient(i_ClientId) : nullptr;
        if (!client || !client->bIsConnected()) return;
    }
    if (hasGameEnded && hasGameEnded()) return Reject(i_ClientId, Reason::GameEnded);
    // Newer bundles than required will do, older ones will not. The title data below must be
    // exactly the same.
    if (i_Auth.m_AbVersion < bundlesVersion) return Reject(i_ClientId, Reason::InvalidBundlesVersion);
    const int titleDataVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version; // what one flies with, all fly with
    if (i_Auth.m_TitleDataVersion != titleDataVersion)
        return Reject(
            i_ClientId, Reason::InvalidTitleDataVersion,
            fmt::format("ServerVersion is {} while received is {}", titleDataVersion, i_Auth.m_TitleDataVersion));

    // Looked up by connection and by player. Both the same: it asks again. Only the player: he
    // returns over a new connection. Neither: he is new.
    ClientInfo *sameClient = GetClientInfoByClientId(i_ClientId), *known = GetClientInfoByPlayerId(i_Auth.m_PlayerId);
    if (sameClient && sameClient != known)
        return Reject(i_ClientId, Reason::InvalidPlayerSession); // one connection is one player
    if (known) {
        // A player id is no secret. Without a session there is nothing to recognise a player by, once the connection is
        // gone.
        bool bProven = known->playerSession == i_Auth.m_Authorization && (sameClient || !known->playerSession.empty());
        // Two empty sessions are equal, but that is enough only on the same connection. Over a new
        // one the session must be there and match.
        if (!bProven) return Reject(i_ClientId, Reason::InvalidPlayerSession);
        if (!sameClient) {
            // From here on the connection goes by the old id, and i_ClientId must not be used any
            // more. If it cannot be resumed, no answer is sent.
            if (!Network::server() || !Network::server()->Resume(i_ClientId, known->id)) return;
            std::erase(m_ClientsToResync, known->id); // as its connection before, whose end nobody may have noticed
            // Lets Accept queue the client for a sync once more. Left at true, it would never hear
            // what happened while it was away.
            known->bSynced = false;
        }
        return Accept(*known, true);
    }
    if (Reason reason = ReasonToRefuse(i_Auth); reason != Reason::Unknown) return Reject(i_ClientId, reason);
    Accept(m_Clients.emplace_back(ClientInfo{i_ClientId, i_Auth.m_PlayerId, i_Auth.m_Authorization}), false);
    if (clientCount() >= maxClients) {
        NetworkDebug::Log("[GameFsmMaster] Local server: {} of {} client connected.", clientCount(), maxClients);
        // Stays closed to new players, who hear GameClosed from now on. Known ones still return,
        // because they are accepted before this is asked.
        bNewClientAllowed = false;
    }
}

void ClientAdmission::Accept(ClientInfo& i_Client, bool i_bAgain) {
    auto answer = std::make_shared<NC_ClientAccept>();
    answer->m_bAccepted = true;
    answer->m_bWasAlreadyAccepted = i_bAgain;
    answer->m_bShouldWaitForSyncCommand = m_Phase != Phase::Listening;
    // The flag is set only when a sync is due. A client accepted while listening that asks again
    // later is therefore still queued, and a third request does not queue it twice.
    if (answer->m_bShouldWaitForSyncCommand && !std::exchange(i_Client.bSynced, true))
        m_ClientsToResync.push_back(i_Client.id);
    // Must follow the queueing above, since that is what IsWaitingForSync looks at. The network
    // learns of the client before the answer is sent to it.
    if (Network::server()) Network::server()->Admit(i_Client.id, !IsWaitingForSync(i_Client.id));
    Network::SendCommandTo(i_Client.id, answer);
    NetworkDebug::Log("[GameFsmMaster] Client '{}' ({} - {}) accepted{}.", i_Client.id, i_Client.playerId,
                      Log::Mask(i_Client.playerSession), i_bAgain ? " again" : "");
    // Only a return is announced. The first admission raises nothing.
    if (std::exchange(i_Client.bDisconnected, false)) m_OnConnectionChangedEvent.Raise(i_Client);
}
void ClientAdmission::Reject(int i_ClientId, Reason i_Reason, std::string i_CustomMessage) {
    auto answer = std::make_shared<NC_ClientAccept>();
    answer->m_RejectionReason = i_Reason;
    answer->m_CustomMessage = std::move(i_CustomMessage);
    Network::SendCommandTo(i_ClientId, answer);
    NetworkDebug::Log("[GameFsmMaster] Client '{}' rejected ({}).", i_ClientId, NameOf(i_Reason));
}

void ClientAdmission::OnClientDisconnected(NetworkServer&, NetworkServerClient& i_Client) {
    NetworkDebug::Log("[GameFsmMaster] Client '{}' disconnected.", i_Client.clientId());
    // Its id may be another's when the question is looked at.
    std::erase_if(m_Requests, [&](const auto& request) { return request.first == i_Client.clientId(); });
    ClientInfo* info = GetClientInfoByClientId(i_Client.clientId());
    // It was never admitted, so there is nothing to keep for it.
    if (!info) return;
    std::erase(m_ClientsToResync, info->id);
    info->bDisconnected = true;
    info->bSynced = false;
    info->bReady = false; // whoever comes back has everything to load first
    // Raised last, so that whoever listens finds the entry already up to date.
    m_OnConnectionChangedEvent.Raise(*info);
}

} // namespace game

template struct engine::Class<game::ClientAdmission>;
