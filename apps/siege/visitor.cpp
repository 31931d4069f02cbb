/*
 * Plays the client's side of the match protocol over ENet, and receives only while Service runs.
 * Once connected, it sends the key through the door channel; an answer there sets m_bIn, after
 * which Greet identifies and authenticates. ReceiveCommand follows the match from there to its
 * start. m_bEnded is final: Service and Send then do nothing.
 */
#include "apps/siege/visitor.h"

#include "engine/random/random.h"
#include "engine/text/household.h"
#include "engine/time/clock.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/session_commands.h"

#include <algorithm>
#include <cstdio>
#include <utility>

using namespace engine;
using namespace game;

// m_Session may be built from m_Name, so m_Name must stay declared before it: members are
// initialised in the order of their declaration.
Visitor::Visitor(const std::string& i_Address, int i_Port, const std::string& i_Name, const std::string& i_Session,
                 const LineQuality& i_Line)
    : m_Name(i_Name.empty() ? SecretHex(8) : i_Name),
      m_Session(i_Session.empty() ? "session of " + m_Name : i_Session) {
    ENetAddress from{}, to{};
    const bool bLong = IsLongAddress(i_Address);
    enet_address_set_host_ip(&from, bLong ? "127.0.0.1" : i_Address.c_str());
    enet_address_set_host_ip(&to, "127.0.0.1");
    to.port = enet_uint16(i_Port);
    // The port in from is 0, so the system picks a free one. One peer is enough for one server.
    m_Host = enet_host_create(&from, 1, UdpTransport::c_Door + 1, 0, 0);
    if (m_Host && bLong) {
        m_LongAddresses = std::make_unique<LongAddresses>(m_Host->address.port, false);
        to = m_LongAddresses->DoorTo(*LongAddresses::Read(i_Address, i_Port), enet_time_get());
    }
    // Takes the target as it is by now and puts its own address in its place, so it must come
    // after the long address and before the connection.
    if (!i_Line.IsPerfect()) to = (m_Line = std::make_unique<BadLine>(i_Line, to))->address();
    if (m_Host) m_Peer = enet_host_connect(m_Host, &to, UdpTransport::c_Door + 1, 0);
    // Covers a missing host as well, so that Send and Service do not touch a null pointer.
    m_bEnded = !m_Peer;
}
Visitor::~Visitor() {
    if (m_Host) enet_host_destroy(m_Host);
}

void Visitor::Send(const NetDataWriter& i_Message, uint8_t i_Channel) {
    if (m_bEnded) return;
    ENetPacket* packet = enet_packet_create(i_Message.bytes().data(), i_Message.size(), ENET_PACKET_FLAG_RELIABLE);
    // A packet that was queued belongs to ENet; only a refused one is still ours to destroy.
    if (enet_peer_send(m_Peer, i_Channel, packet) != 0) enet_packet_destroy(packet);
}

void Visitor::Pump() {
    if (m_LongAddresses) m_LongAddresses->Pump(enet_time_get());
    if (m_Line) m_Line->Pump(enet_time_get());
}
void Visitor::Service() {
    if (m_bEnded) return;
    Pump();
    // A timeout of 0 does not wait: the loop takes what is there and stops at no event or an
    // error.
    for (ENetEvent event; !m_bEnded && enet_host_service(m_Host, &event, 0) > 0;) {
        if (event.type == ENET_EVENT_TYPE_CONNECT) {
            NetDataWriter key;
            key.PutBytes(NetworkConnection::c_Key, std::char_traits<char>::length(NetworkConnection::c_Key));
            Send(key, UdpTransport::c_Door);
        }
        if (event.type == ENET_EVENT_TYPE_DISCONNECT) m_bEnded = true;
        if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
        // An unreadable message costs only itself: the packet is still destroyed below, and the
        // loop goes on.
        try {
            Receive(NetDataReader({event.packet->data, event.packet->dataLength}), event.channelID);
        } catch (const WireError& error) {
            std::printf("The server says what nobody can read: %s\n", error.what());
        }
        enet_packet_destroy(event.packet);
    }
    Pump();
}

void Visitor::Receive(NetDataReader i_Message, uint8_t i_Channel) {
    if (i_Channel == UdpTransport::c_Door) m_bIn = true;
    if (i_Channel == NetworkChannel::LOW_LEVEL &&
        i_Message.Get<uint8_t>() == NetworkLowLevelMessage::CONNECTION_ESTABLISHED)
        m_ClientId = i_Message.Get<int32_t>();
    if (i_Channel == NetworkChannel::COMMAND) ReceiveCommand(i_Message);
    if (i_Channel == NetworkChannel::CLOCK) {
        m_SlowestAnswer = std::max(m_SlowestAnswer, Clock::realtime() - m_AskedAt);
        m_AskedAt = 0;
        ++m_Answers;
    }
    if (i_Channel != NetworkChannel::NETWORK_OBJECT) return;
    // Each Get moves the reader on, and && stops early, so the next number is read only for a kind
    // that has it there.
    auto kind = i_Message.Get<uint8_t>();
    if (kind == NetworkObjectMessage::INSTANTIATE_FOR && i_Message.Get<int32_t>() == m_ClientId) {
        std::string tag, prefab;
        Vector3 position;
        Quaternion rotation;
        int32_t id = 0;
        // The id comes last on the wire; the four fields before it are read only to reach it.
        i_Message(tag, prefab, position, rotation, id);
        m_Aircraft = id;
    }
    if (kind == NetworkObjectMessage::DESTROY && i_Message.Get<int32_t>() == m_Aircraft) {
        // Without an aircraft m_Aircraft is 0, and a message about id 0 must not count as a loss.
        m_LostAircraft += m_Aircraft != 0;
        m_Aircraft = 0;
    }
}

void Visitor::ReceiveCommand(NetDataReader& i_Message) {
    auto id = i_Message.Get<uint8_t>();
    if (id == NetworkCommandId::MATCH_CONFIG) Tell(NetworkChannel::COMMAND, NetworkCommandId::CLIENT_READY, m_Name);
    m_bSeenStart |= id == NetworkCommandId::MATCH_START;
    if (id != NetworkCommandId::CLIENT_ACCEPT) return;
    // With "ServerVersion is 42" the version becomes 42 and he authenticates again with it;
    // without such a text nothing more is sent.
    auto answer = i_Message.Get<NC_ClientAccept>();
    m_bAdmitted = answer.m_bAccepted;
    // The server's answer names the version that it wants.
    if (std::sscanf(answer.m_CustomMessage.c_str(), "ServerVersion is %d", &m_TitleDataVersion) == 1) Authenticate();
}

void Visitor::Identify() {
    Tell(NetworkChannel::LOW_LEVEL, NetworkLowLevelMessage::CLIENT_IDENTIFICATION, m_Name);
}
void Visitor::Greet() {
    // The exchange runs only once he is in, so earlier calls do not use up the one greeting.
    if (!m_bIn || std::exchange(m_bGreeted, true)) return;
    Identify();
    Authenticate();
}
void Visitor::Authenticate() {
    NC_Auth auth;
    auth.m_PlayerId = m_Name;
    auth.m_Authorization = m_Session;
    auth.m_TitleDataVersion = m_TitleDataVersion;
    auth.m_AbVersion = 1 << 30; // new enough
    Tell(NetworkChannel::COMMAND, NetworkCommandId::AUTH, auth);
}
void Visitor::AskForTime() {
    // One question at a time: m_AskedAt stays set until a message on the clock channel clears it.
    if (m_AskedAt > 0) return;
    m_AskedAt = Clock::realtime();
    Tell(NetworkChannel::CLOCK, 0.f);
}
double Visitor::slowestAnswer() const {
    // An open question counts with its wait so far: if the worst was 0.2 s and one has waited 3 s,
    // this gives 3.
    return m_AskedAt > 0 ? std::max(m_SlowestAnswer, Clock::realtime() - m_AskedAt) : m_SlowestAnswer;
}
