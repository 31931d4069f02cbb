/*
 * Keeps the client's end of the connection on one UdpManager and turns its callbacks into events.
 * Connect opens a peer and raises m_bConnecting, OnPeerConnected answers with the identification
 * on LOW_LEVEL, and the attempt ends in success only when CONNECTION_ESTABLISHED brings an id.
 * Until then Send lets nothing but LOW_LEVEL through. Poll drives the manager once per Network
 * slot of the frame while the component is enabled. The m_bConnecting flag and m_ClientId together
 * decide whether a lost peer means a failed attempt, an ended connection or nothing to report.
 */
#include "game/match/network/network_client.h"

#include "engine/objects/loop.h"
#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "game/match/network/network_machine.h"

#include <openssl/sha.h>

namespace game {

// The device's own id opens the player's account, and a match server may belong to anybody: it gets a word that is as
// unique, and opens nothing.
static std::string DeviceIdentifier() {
    const std::string text = "match/" + Device::uniqueId();
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest);
    std::string hex;
    // Half of the 32 digest bytes is used. Padding to two digits, so that 10 becomes "0a", keeps
    // the word at exactly 32 characters.
    for (int i = 0; i < 16; ++i) hex += fmt::format("{:02x}", digest[i]);
    return hex;
}

void NetworkClient::OnCreated() {
    m_Machine = &NetworkMachine::Current();
    m_Client = std::make_unique<UdpManager>(*this);
    if (!m_Machine->line.IsPerfect()) m_Client->line = m_Machine->line;
    m_Client->Start({.bLocalOnly = m_Machine->bByHand, .bByHand = m_Machine->bByHand});
}
void NetworkClient::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::Attach(this);
    Loop::On(FrameSlot::Network, this, &NetworkClient::Poll);
}
void NetworkClient::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Loop::On(FrameSlot::Network).Unsubscribe(this, &NetworkClient::Poll);
    Network::Detach(this);
}
void NetworkClient::OnDestroyed() {
    NetworkMachine::Turn turn(*m_Machine);
    // Needs the manager, so it runs before the reset; afterwards the null checks in Poll, Connect
    // and Send take over.
    Disconnect();
    m_Client = nullptr;
}

void NetworkClient::Poll() {
    if (!m_Client) return;
    NetworkMachine::Turn turn(*m_Machine);
    // A manager run by hand gets its time from here, in milliseconds: 2.5 seconds becomes 2500.
    // This goes on while the message queue is stopped.
    if (m_Machine->bByHand) m_Client->Service(uint32_t(Clock::unscaledTime * 1000));
    if (m_bMessageReceivedQueueRunning) m_Client->Poll();
}
void NetworkClient::SetMessageReceivedQueueRunning(bool i_bRunning) {
    m_bMessageReceivedQueueRunning = i_bRunning;
    if (!i_bRunning && m_Client) m_Client->Hold();
}

bool NetworkClient::IsNumericAddress(const std::string& i_Address) {
    return UdpManager::IsNumericAddress(i_Address);
}
void NetworkClient::SetIpAddress(const std::string& i_Address) {
    if (IsNumericAddress(i_Address))
        m_IpAddress = i_Address;
    else
        NetworkDebug::LogWarning("[NetworkClient] Trying to set {} as ip address but it's not valid.", i_Address);
}

void NetworkClient::RaiseConnected(bool i_bSucceeded) {
    m_OnConnectedEvent.Raise(i_bSucceeded);
    m_Machine->clientConnected.Raise(*this, i_bSucceeded);
}

void NetworkClient::Connect() {
    NetworkMachine::Turn turn(*m_Machine);
    if (!m_Client) {
        NetworkDebug::LogWarning("[NetworkClient] Client is null. No connection attempt will be performed.");
        return RaiseConnected(false);
    }
    // Must precede the check below: a peer can be connected while its id is still to come, and
    // success would be reported too early. No event is raised here, since the running attempt
    // raises its own.
    if (m_bConnecting)
        return NetworkDebug::LogWarning(
            "[NetworkClient] Client was already connecting. No additional connection attempt will be performed.");
    if (bIsConnected()) {
        NetworkDebug::LogWarning("[NetworkClient] Client was already connected. Nothing to do.");
        return RaiseConnected(true);
    }
    m_bConnecting = true;
    NetworkDebug::Log("[NetworkClient] Connecting to {}:{}...", m_IpAddress, m_Port);
    try {
        m_Peer = &m_Client->Connect(m_IpAddress, m_Port, NetworkConnection::c_Key);
    } catch (const UdpError& error) {
        // Cleared before the event, so that a listener may call Connect again at once without
        // being turned away.
        m_bConnecting = false;
        NetworkDebug::LogWarning("[NetworkClient] Connect raised ex: {}", error.what());
        RaiseConnected(false);
    }
}
bool NetworkClient::Disconnect() {
    // Cleared first, so that OnPeerDisconnected does not take an attempt given up on purpose for a
    // failed one. The result only says whether there was a manager, not whether anything was
    // connected.
    m_bConnecting = false;
    if (!m_Client) return false;
    m_Client->DisconnectAll();
    return true;
}

void NetworkClient::Send(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method) {
    if (!m_Client) return;
    // A message sent as Unreliable on channel 4 goes out on 0 after the warning; the logical
    // channel byte inside it is left as the caller wrote it.
    if (i_Method == DeliveryMethod::Unreliable && i_Channel != NetworkChannel::COMMON) {
        NetworkDebug::LogWarning("[NetworkClient] Unreliable messages cannot use channel numbers.");
        i_Channel = NetworkChannel::COMMON;
    }
    // Without an id, messages on other channels are dropped silently. LOW_LEVEL is exempt because
    // the identification has to go out before an id can come back.
    if (i_Channel != NetworkChannel::LOW_LEVEL && !Network::IsValidClientId(m_ClientId)) return;
    try {
        if (bIsConnected()) m_Peer->Send(i_Message, i_Channel, i_Method);
    } catch (const UdpError& error) {
        NetworkDebug::LogWarning("[NetworkClient] Send failed. Ex: {}", error.what());
    }
}

void NetworkClient::OnPeerConnected(UdpPeer& i_Peer) {
    // Passes over a peer of an earlier attempt, and one whose attempt Disconnect has already
    // ended.
    if (!m_bConnecting || m_Peer != &i_Peer) return;
    NetworkDebug::Log("[NetworkClient] Connected!");
    const std::string identifier = DeviceIdentifier();
    NetDataWriter writer;
    writer(NetworkLowLevelMessage::CLIENT_IDENTIFICATION, identifier);
    // With protocol 1 the message ends after the identifier, so the reader has to take a missing
    // number as that case.
    if (m_Machine->protocol > 1) writer(m_Machine->protocol);
    Send(writer, NetworkChannel::LOW_LEVEL, DeliveryMethod::ReliableOrdered);
    NetworkDebug::Log("[NetworkClient] CLIENT_IDENTIFICATION sent [{}]", engine::Log::Mask(identifier));
}

void NetworkClient::OnMessageReceived(UdpPeer&, NetDataReader& i_Reader, uint8_t i_Channel, DeliveryMethod i_Method) {
    // Reading the byte also moves the reader on, so listeners find the payload next, as with a
    // reliable message. An unreliable message starting with 3 is thus handled as CLOCK.
    if (i_Method == DeliveryMethod::Unreliable) i_Channel = i_Reader.Get<uint8_t>();
    if (i_Channel == NetworkChannel::LOW_LEVEL) {
        if (i_Reader.Get<uint8_t>() != NetworkLowLevelMessage::CONNECTION_ESTABLISHED) return;
        // A second one comes when the match has recognised us: from then on we are again who we were before.
        m_ClientId = i_Reader.Get<int32_t>();
        NetworkDebug::Log("[NetworkClient] CONNECTION_ESTABLISHED received [{}]", m_ClientId);
        m_bConnecting = false;
        // Raised for each CONNECTION_ESTABLISHED, so listeners must bear hearing of success more
        // than once, possibly with another id.
        return RaiseConnected(true);
    }
    NetworkClientMessageReceivedArgs args{i_Reader, i_Channel, i_Method};
    m_OnMessageReceivedEvent.Raise(args);
    m_Machine->clientMessageReceived.Raise(*this, args);
}

void NetworkClient::OnPeerDisconnected(UdpPeer& i_Peer, const DisconnectInfo& i_Info) {
    NetworkDebug::Log("[NetworkClient] Disconnected (Reason: {}, {})", NameOf(i_Info.reason), i_Info.socketErrorName());
    if (m_bConnecting && m_Peer == &i_Peer) {
        m_bConnecting = false;
        NetworkDebug::LogError("[NetworkClient] Connection failed: {}", i_Info.socketErrorName());
        RaiseConnected(false);
    } else if (Network::IsValidClientId(m_ClientId)) {
        // The id goes before the events, so listeners already see this client as having none, and
        // a second disconnection raises nothing.
        m_ClientId = Network::INVALID_CLIENT_ID;
        m_OnDisconnectedEvent.Raise(i_Info);
        m_Machine->clientDisconnected.Raise(*this, i_Info);
    }
}

} // namespace game

template struct engine::Class<game::NetworkClient>;
