// The player's end of the match's connection, and the conventions that both ends share.
//
// A reliable message travels on the channel of its logical number. An unreliable one always travels on COMMON, and its
// first byte is its logical channel, which the sender writes.
//
// After connecting, the client says which device it is, and is told its client id. That makes it known, not trusted:
// what it may do begins when the match admits it (NetworkServer::Admit).
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/udp/udp.h"
#include "game/common/namespace.h"

namespace game {

struct NetworkChannel {
    static constexpr uint8_t COMMON = 0, LOW_LEVEL = 1, PING = 2, CLOCK = 3, COMMAND = 4, NETWORK_OBJECT = 5;
};
struct NetworkLowLevelMessage {
    static constexpr uint8_t CLIENT_IDENTIFICATION = 0, CONNECTION_ESTABLISHED = 1;
};
struct NetworkConnection {
    static constexpr const char* c_Key = "match-1"; // keeps other programs and other versions out, not people
    static constexpr int c_DefaultPort = 42640;
};
struct NetworkMachine;

struct NetworkClientMessageReceivedArgs {
    NetDataReader& reader; // everybody who listens reads from the start: copy it
    uint8_t channel;
    DeliveryMethod method;
};

class NetworkClient final : public Component, public UdpListener {
public:
    int clientId() const { return m_ClientId; }
    void TakeClientId(int i_Id) { m_ClientId = i_Id; } // the match says who this is
    UdpManager* netClient() const { return m_Client.get(); }
    bool bIsConnected() const { return m_Peer && m_Peer->IsConnected(); }
    bool bIsConnecting() const { return m_bConnecting; }                   // until it has an id
    int latency() const { return bIsConnected() ? m_Peer->latency() : 0; } // milliseconds
    const std::string& ipAddress() const { return m_IpAddress; }
    void SetIpAddress(const std::string& i_Address); // numeric, or it stays as it was
    static bool IsNumericAddress(const std::string& i_Address);
    int port() const { return m_Port; }
    void SetPort(int i_Port) { m_Port = i_Port; }
    // While it does not run, everything waits, and comes in order afterwards.
    bool bMessageReceivedQueueRunning() const { return m_bMessageReceivedQueueRunning; }
    void SetMessageReceivedQueueRunning(bool i_bRunning);

    void Connect(); // onConnectedEvent tells how it went; whoever waits sets the limit
    bool Disconnect();
    void Send(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method);
    void Send(const NetDataWriter& i_Message, DeliveryMethod i_Method) {
        Send(i_Message, NetworkChannel::COMMON, i_Method);
    }

    EventPort<bool>& onConnectedEvent() { return m_OnConnectedEvent.port(); }
    EventPort<const DisconnectInfo&>& onDisconnectedEvent() { return m_OnDisconnectedEvent.port(); }
    EventPort<NetworkClientMessageReceivedArgs&>& onMessageReceivedEvent() { return m_OnMessageReceivedEvent.port(); }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void Poll();
    void RaiseConnected(bool i_bSucceeded);
    void OnPeerConnected(UdpPeer& i_Peer) override;
    void OnPeerDisconnected(UdpPeer& i_Peer, const DisconnectInfo& i_Info) override;
    void OnMessageReceived(UdpPeer& i_Peer, NetDataReader& i_Reader, uint8_t i_Channel,
                           DeliveryMethod i_Method) override;

    NetworkMachine* m_Machine = nullptr;
    std::string m_IpAddress = "127.0.0.1";
    int m_Port = NetworkConnection::c_DefaultPort;
    int m_ClientId = -1;
    std::unique_ptr<UdpManager> m_Client;
    Ref<UdpPeer> m_Peer; // of the latest attempt
    bool m_bConnecting = false, m_bMessageReceivedQueueRunning = true;
    Event<bool> m_OnConnectedEvent;
    Event<const DisconnectInfo&> m_OnDisconnectedEvent;
    Event<NetworkClientMessageReceivedArgs&> m_OnMessageReceivedEvent;
};

} // namespace game
