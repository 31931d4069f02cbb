// ClientAdmission decides who may take part in a match. A client that has connected shows its player id and the
// player's session; the session is its only proof, so it is compared and never shown. One answer follows, and from then
// on the network lets the client take part.
//
// A player who comes back gets the old client id again, with the aircraft that go with it, and everything that happened
// meanwhile in one message. Stands beside the NetworkServer on the side that decides:
//
//   admission->maxClients = 8, admission->generateFullSync = [] { ... };
//   admission->SetPhase(ClientAdmission::Phase::Match);
#pragma once

#include "engine/objects/component.h"
#include "game/match/network/match_commands.h"
#include "game/match/network/session_commands.h"

#include <deque>
#include <functional>

namespace game {

class NetworkServer;
class NetworkServerClient;

class ClientAdmission : public Component, public INetworkCommandReceiver {
public:
    struct ClientInfo {
        int id = Network::INVALID_CLIENT_ID;
        std::string playerId, playerSession;
        bool bSessionTimedOut = false, bSessionRemoved = false; // said by who hosts
        bool bReady = false, bDisconnected = false;
        bool bSynced = false; // since it connected: it is told everything once, however often it asks
    };
    // Closed: questions wait for their answer. Later than Listening: who comes must be brought up to date.
    enum class Phase { Closed, Listening, Preparing, Match };
    using Reason = NC_ClientAccept::RejectionReason;

    int maxClients = 16;
    bool bNewClientAllowed = true;
    int bundlesVersion = 0;
    std::function<bool()> hasGameEnded;
    std::function<Reason(const NC_Auth&)> askHost; // of new players; Unknown lets them in
    std::function<std::shared_ptr<NC_FullSync>()> generateFullSync;

    void SetPhase(Phase i_Phase) { m_Phase = i_Phase; }
    int clientCount() const { return int(m_Clients.size()); }   // who were ever admitted
    bool IsWaitingForSync(int i_ClientId) const;                // it came back, and has yet to hear what happened
    const ClientInfo* GetClientInfoByIndex(int i_Index) const { // in the order in which they were admitted
        return i_Index < 0 || i_Index >= clientCount() ? nullptr : &m_Clients[size_t(i_Index)];
    }
    ClientInfo* GetClientInfoByClientId(int i_ClientId);
    ClientInfo* GetClientInfoByPlayerId(const std::string& i_PlayerId);
    ClientInfo* GetClientInfoByPlayerSession(const std::string& i_PlayerSession);
    int GetClientIdByPlayerId(const std::string& i_PlayerId);
    EventPort<const ClientInfo&>& onConnectionChangedEvent() {
        return m_OnConnectionChangedEvent.port(); // gone, or back
    }

    void ExecuteNetworkCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId,
                               bool i_bIsLaunchedLocally) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    void ProcessRequest(int i_ClientId, const NC_Auth& i_Auth);
    Reason ReasonToRefuse(const NC_Auth& i_Auth);
    void Accept(ClientInfo& i_Client, bool i_bAgain);
    void Reject(int i_ClientId, Reason i_Reason, std::string i_CustomMessage = {});
    void OnClientDisconnected(NetworkServer& i_Server, NetworkServerClient& i_Client);

    NetworkMachine* m_Machine = nullptr;
    Phase m_Phase = Phase::Listening;
    std::deque<ClientInfo> m_Clients; // in order of admission
    std::deque<std::pair<int, std::shared_ptr<NC_Auth>>> m_Requests;
    std::vector<int> m_ClientsToResync;
    Event<const ClientInfo&> m_OnConnectionChangedEvent;
};

} // namespace game
