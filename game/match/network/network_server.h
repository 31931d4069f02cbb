// The end of the match's connection on the side that decides, and its register of clients.
//
// Who connects may say which device it is, once, and gets a client id. Ids count up from 0, and none is given twice while
// somebody remembers who had it. Until the match has admitted a client, all it can do is ask for that (its clock and its
// authentication), and all it gets is the answer; who is not admitted within seconds has to go, and is forgotten. A
// player who comes back is a new client until authentication has shown who it is: then
// Resume gives it back its old id, and with it its objects.
//
//   Connected -> identified (an id) -> Admit, or Resume under the old id -> takes part
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/udp/udp.h"
#include "game/common/namespace.h"

#include <set>
#include <string>

namespace game {

struct NetworkMachine;

struct NetworkServerMessageReceivedArgs {
    int clientId;
    NetDataReader& reader; // everybody who listens reads from the start: copy it
    uint8_t channel;
    DeliveryMethod method;
};

// A client as its server knows it. It ends with the server only.
class NetworkServerClient final : public Tracked {
public:
    int clientId() const { return m_ClientId; }
    const std::string& identifier() const { return m_Identifier; }
    bool bIsConnected() const { return m_LowLevel && m_LowLevel->IsConnected(); }
    bool bIsAdmitted() const { return m_bAdmitted; }
    bool bFollows() const { return m_bAdmitted && m_bFollows; } // hears what happens in the match
    int protocol() const { return m_Protocol; }                 // that its game speaks
    void Disconnect() {
        if (m_LowLevel) m_LowLevel->Disconnect();
    }
    void SendMessage(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method);
    // What a client does wrong is told once for each kind, however often it does it.
    void Complain(const std::string& i_What);

private:
    friend class NetworkServer;
    int m_ClientId = -1;
    std::string m_Identifier;
    int m_Protocol = 1;
    Ref<UdpPeer> m_LowLevel; // none while it is away
    bool m_bAdmitted = false, m_bEverAdmitted = false, m_bFollows = false;
    std::set<std::string> m_Told;
};

class NetworkServer final : public Component, public UdpListener {
public:
    bool StartServer(int i_Port); // 0: any free one
    UdpManager* netServer() const { return m_Server.get(); }
    int serverPort() const { return m_Server ? m_Server->port() : -1; }

    // One that has to be brought up to date follows from then on: what happens before is in what it is told.
    void Admit(int i_ClientId, bool i_bFollows = true);
    // The newcomer has proven to be the player who was i_KnownClientId. False when either is unknown.
    bool Resume(int i_NewClientId, int i_KnownClientId);
    void Forget(int i_ClientId); // one who is away: its id becomes free

    int clientCount() const { return int(m_ClientList.size()); } // those who are away too
    NetworkServerClient* GetClient(int i_ClientId) const;
    NetworkServerClient* GetClientByIndex(int i_Index) const;
    std::vector<NetworkServerClient*> GetAllClients() const;
    void DisconnectClient(int i_ClientId);

    void SendAll(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method, int i_ExceptClientId = -1);
    void Send(int i_ClientId, const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method);

    EventPort<NetworkServerClient&>& onClientConnectedEvent() { return m_OnClientConnectedEvent.port(); }
    EventPort<NetworkServerClient&>& onClientReconnectedEvent() { return m_OnClientReconnectedEvent.port(); }
    EventPort<NetworkServerClient&>& onClientDisconnectedEvent() { return m_OnClientDisconnectedEvent.port(); }
    EventPort<NetworkServerMessageReceivedArgs&>& onClientMessageReceivedEvent() {
        return m_OnClientMessageReceivedEvent.port();
    }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void Poll();
    void EndIdleStrangers();
    int NextFreeId();
    bool OnConnectionRequest(const std::string& i_Key, const std::string& i_Address) override;
    void OnPeerConnected(UdpPeer& i_Peer) override;
    void OnPeerDisconnected(UdpPeer& i_Peer, const DisconnectInfo& i_Info) override;
    void OnMessageReceived(UdpPeer& i_Peer, NetDataReader& i_Reader, uint8_t i_Channel,
                           DeliveryMethod i_Method) override;
    void Identify(UdpPeer& i_Peer, NetDataReader& i_Reader);
    void SendEstablished(NetworkServerClient& i_Client);
    NetworkServerClient* ClientOf(const UdpPeer& i_Peer) const;

    NetworkMachine* m_Machine = nullptr;
    std::unique_ptr<UdpManager> m_Server;
    std::vector<std::unique_ptr<NetworkServerClient>> m_ClientList; // in the order in which they came
    struct Stranger {
        Ref<UdpPeer> peer;
        float waited = 0;
    };
    std::vector<Stranger> m_Strangers;
    int m_NextClientId = 0;
    Event<NetworkServerClient&> m_OnClientConnectedEvent, m_OnClientReconnectedEvent, m_OnClientDisconnectedEvent;
    Event<NetworkServerMessageReceivedArgs&> m_OnClientMessageReceivedEvent;
};

} // namespace game
