/*
 * The main thread's side of the connection: calls on peers and the manager become orders for the
 * transport, and its arrivals become calls of the listener. Orders go out at once, but the
 * listener hears only within Poll, which runs one arrival after another through Handle. An arrival
 * finds its peer through the owner of its link, and the peer's two flags decide whether it still
 * counts. Start has to come before Connect, Service and any traffic.
 */
#include "engine/udp/udp.h"

#include "engine/text/log.h"
#include "engine/udp/transport.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace engine {

std::string DisconnectInfo::socketErrorName() const {
    return std::strerror(socketError);
}

UdpPeer::UdpPeer(UdpManager& i_Manager, std::shared_ptr<UdpLink> i_Link, int i_Id, std::string i_Address)
    : m_Manager(i_Manager), m_Link(std::move(i_Link)), m_Id(i_Id), m_Address(std::move(i_Address)) {
    m_Link->owner = this;
}

int UdpPeer::latency() const {
    return m_bConnected ? m_Link->latency.load() : 0;
}

// Throws until the listener was told of the connection. The packet holds a copy of the bytes, so
// the message may be changed or reused right after.
void UdpPeer::Send(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method) {
    if (!m_bConnected) throw UdpError("peer " + std::to_string(m_Id) + " is not connected");
    if (i_Channel >= UdpTransport::c_Channels) throw UdpError("there is no channel " + std::to_string(i_Channel));
    if (i_Message.size() > c_LongestMessage)
        throw UdpError("a message of " + std::to_string(i_Message.size()) + " bytes is too long");
    // Without the fragment flag the library would send a large unreliable message reliably once it
    // has to go in pieces. Channel 3 travels as 11 when unreliable, and 11 % 8 gives 3 again on
    // arrival.
    uint32_t flags = i_Method == DeliveryMethod::ReliableOrdered
                         ? ENET_PACKET_FLAG_RELIABLE
                         : ENET_PACKET_FLAG_UNSEQUENCED | ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
    m_Manager.m_Transport->Order(
        {.kind = UdpOrder::Send,
         .link = m_Link,
         .packet = Packet(enet_packet_create(i_Message.bytes().data(), i_Message.size(), flags)),
         .channel = UdpTransport::ChannelOf(i_Channel, i_Method)});
}

// With bLetsInLater, a peer that came from outside may lose its place to a newcomer until this
// order is done.
void UdpPeer::LetIn() {
    if (m_bConnected) m_Manager.m_Transport->Order({UdpOrder::LetIn, m_Link});
}

// The transport reports no end for a link that it is closing, so the arrival is put in the list
// here. The peer lives on until Poll comes to it.
void UdpPeer::Disconnect() {
    if (m_bClosed) return;
    m_bClosed = true;
    m_bConnected = false;
    m_Manager.m_Transport->Order({UdpOrder::Close, m_Link});
    m_Manager.m_Transport->waiting.push_back(
        {.kind = UdpArrival::Disconnected, .link = m_Link, .info = {DisconnectReason::ClosedHere}});
}

UdpManager::UdpManager(UdpListener& i_Listener) : m_Listener(i_Listener) {
    static const bool s_bReady = enet_initialize() == 0;
    if (!s_bReady) throw UdpError("the network cannot be used here");
    if (const char* text = std::getenv("BAD_LINE")) line = LineQuality::FromText(text);
}
UdpManager::~UdpManager() {
    Stop();
}

void UdpManager::Start(const Settings& i_Settings) {
    if (m_Transport) throw UdpError("already running on port " + std::to_string(port()));
    m_Transport = std::make_unique<UdpTransport>(i_Settings);
}

// The listener hears nothing of the peers that go here, and references to them end.
void UdpManager::Stop(bool i_bTellPeers) {
    if (m_Transport) m_Transport->Stop(i_bTellPeers);
    m_Peers.clear();
    m_Transport = nullptr;
}

int UdpManager::port() const {
    return m_Transport ? m_Transport->port() : -1;
}

bool UdpManager::IsNumericAddress(const std::string& i_Text) {
    ENetAddress address;
    return enet_address_set_host_ip(&address, i_Text.c_str()) == 0 || LongAddresses::Read(i_Text, 0);
}

UdpPeer& UdpManager::Connect(const std::string& i_Address, int i_Port, std::string_view i_Key) {
    if (!m_Transport) throw UdpError("not started");
    UdpOrder order{.kind = UdpOrder::Connect, .link = std::make_shared<UdpLink>(), .line = line};
    const bool bShort = enet_address_set_host_ip(&order.address, i_Address.c_str()) == 0;
    if (!bShort) order.longAddress = LongAddresses::Read(i_Address, i_Port);
    // Checked before the port is narrowed to 16 bits, where 65536 would become 0.
    if ((!bShort && !order.longAddress) || i_Port < 1 || i_Port > 65535)
        throw UdpError("no address to connect to: " + i_Address + ":" + std::to_string(i_Port));
    order.address.port = enet_uint16(i_Port);
    // The thread reads both as soon as it has the order, so they are set before.
    order.link->bOutgoing = true;
    order.link->key = i_Key;
    auto* peer = new UdpPeer(*this, order.link, m_NextId++,
                             (bShort ? i_Address : "[" + i_Address + "]") + ":" + std::to_string(i_Port));
    m_Peers.emplace_back(peer);
    m_Transport->Order(std::move(order));
    return *peer;
}

void UdpManager::SendToAll(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method) {
    for (const auto& peer : m_Peers)
        if (peer->IsConnected()) peer->Send(i_Message, i_Channel, i_Method);
}
void UdpManager::DisconnectAll() {
    // Disconnect only marks and queues, so the list keeps its length during this loop.
    for (const auto& peer : m_Peers) peer->Disconnect();
}

// For a manager started with bByHand; otherwise the transport's thread runs the same Service. The
// clock set here is the library's, one for the whole process.
void UdpManager::Service(uint32_t i_Milliseconds) {
    enet_time_set(i_Milliseconds);
    m_Transport->Service();
}

void UdpManager::Poll() {
    if (!m_Transport) return;
    m_Transport->Collect();
    m_bHold = false;
    Ref<UdpManager> self(this); // a callback may stop this manager, or destroy it
    // Counted once: with three waiting, what a callback adds comes fourth and is left for the next
    // Poll.
    for (size_t count = m_Transport->waiting.size(); count > 0; --count) {
        UdpArrival arrival = std::move(m_Transport->waiting.front());
        m_Transport->waiting.pop_front();
        // Before the callback, which may throw or end the transport: bytes never subtracted would
        // at last keep the peers waiting for good.
        m_Transport->Handled(arrival);
        try {
            Handle(arrival);
        } catch (const WireError& error) {
            Log::Warning("A message from {} was dropped: {}", arrival.address, error.what());
        } catch (const std::exception& error) {
            Log::Exception(error, "network message");
        }
        if (!self || !m_Transport || m_bHold || m_Transport->waiting.empty()) return;
    }
}

void UdpManager::Handle(UdpArrival& i_Arrival) {
    UdpPeer* peer = i_Arrival.link->owner;
    switch (i_Arrival.kind) {
        case UdpArrival::Request: {
            if (!m_Listener.OnConnectionRequest(i_Arrival.key, i_Arrival.address)) {
                if (m_Transport) m_Transport->Order({UdpOrder::Refuse, i_Arrival.link});
                break;
            }
            if (!m_Transport) break;
            peer = m_Peers.emplace_back(new UdpPeer(*this, i_Arrival.link, m_NextId++, i_Arrival.address)).get();
            // Ordered before the listener hears of the peer, so whatever it sends from
            // OnPeerConnected follows the admission.
            m_Transport->Order({UdpOrder::Admit, i_Arrival.link});
            [[fallthrough]];
        }
        case UdpArrival::Connected:
            if (!peer || peer->m_bClosed) break;
            peer->m_bConnected = true;
            m_Listener.OnPeerConnected(*peer);
            break;
        case UdpArrival::Message: {
            if (!peer || !peer->m_bConnected) break;
            // For the warning in Poll, should the reader throw.
            i_Arrival.address = peer->address();
            NetDataReader reader({i_Arrival.packet->data, i_Arrival.packet->dataLength});
            m_Listener.OnMessageReceived(*peer, reader, i_Arrival.channel, i_Arrival.method);
            break;
        }
        case UdpArrival::Disconnected: {
            // A refused request never had a peer, and a second end of the same link finds the
            // owner cleared.
            if (!peer) break;
            peer->m_bConnected = false;
            peer->m_bClosed = true;
            // Off the list first: a callback that connects again finds no trace of it.
            auto it = std::find_if(m_Peers.begin(), m_Peers.end(), [&](const auto& p) { return p.get() == peer; });
            auto leaving = std::move(*it);
            m_Peers.erase(it);
            i_Arrival.link->owner = nullptr;
            m_Listener.OnPeerDisconnected(*leaving, i_Arrival.info);
            break;
        }
    }
}

} // namespace engine
