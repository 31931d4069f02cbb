/*
 * Keeps the server's list of clients and carries messages between them and the rest of the game. A
 * new peer is first a stranger; its identification makes it a client with an id, and Admit or
 * Resume opens the remaining channels to it. Poll drives the network once a frame and then ends
 * strangers that wait too long. A client that was once admitted stays in the list after its
 * connection ends, with m_LowLevel null, so that Resume can give it a new peer under its old id.
 */
#include "game/match/network/network_server.h"

#include "engine/objects/loop.h"
#include "engine/time/clock.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_command.h"
#include "game/match/network/network_machine.h"

#include <algorithm>

namespace game {

namespace {

// The id of a client's objects begins with its own in 16 bits.
constexpr int c_MostClientIds = 65535;
// Seconds from connecting to being admitted: an honest client needs two answers of the line.
constexpr float c_Patience = 6;

// One rule serves both directions, and the caller names the one command that may pass:
// CLIENT_ACCEPT on the way out, AUTH on the way in. The test for an empty message must come before
// its first byte is read.
bool MayPassBeforeAdmission(uint8_t i_Channel, std::span<const uint8_t> i_Message, uint8_t i_Command) {
    return i_Channel == NetworkChannel::CLOCK || i_Channel == NetworkChannel::LOW_LEVEL ||
           (i_Channel == NetworkChannel::COMMAND && !i_Message.empty() && i_Message[0] == i_Command);
}

} // namespace

void NetworkServerClient::SendMessage(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method) {
    if (!bIsConnected()) return;
    bool bUnreliable = i_Method == DeliveryMethod::Unreliable;
    // This comes before the channel tests below, which therefore see COMMON for a message that was
    // moved.
    if (bUnreliable && i_Channel != NetworkChannel::COMMON) {
        NetworkDebug::LogWarning("Unreliable messages cannot use channel numbers.");
        i_Channel = NetworkChannel::COMMON;
    }
    // A client that does not follow gets nothing on the object channel. Resume puts a returning
    // client in this state until Admit is called with i_bFollows set.
    if (i_Channel == NetworkChannel::NETWORK_OBJECT && !bFollows()) return;
    if (!m_bAdmitted &&
        (bUnreliable || !MayPassBeforeAdmission(i_Channel, i_Message.bytes(), NetworkCommandId::CLIENT_ACCEPT)))
        return;
    // A failure is logged and goes no further, so that SendAll still reaches the clients after
    // this one.
    try {
        m_LowLevel->Send(i_Message, i_Channel, i_Method);
    } catch (const UdpError& error) {
        NetworkDebug::LogWarning("Send failed to '{}' [DR: {}]. Ex: {}", m_ClientId, m_LowLevel ? m_LowLevel->id() : -1,
                                 error.what());
    }
}
void NetworkServerClient::Complain(const std::string& i_What) {
    // The same complaint is logged once per client, and after 64 different ones the rest are
    // silent. This bounds both the log and the set, however many bad messages come.
    if (m_Told.size() < 64 && m_Told.insert(i_What).second)
        NetworkDebug::LogWarning("Client '{}': {}", m_ClientId, i_What);
}

void NetworkServer::OnCreated() {
    m_Machine = &NetworkMachine::Current();
    Network::Init();
    GameNetwork::Init();
    m_Server = std::make_unique<UdpManager>(*this);
}
void NetworkServer::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::Attach(this);
    Loop::On(FrameSlot::Network, this, &NetworkServer::Poll);
}
void NetworkServer::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Loop::On(FrameSlot::Network).Unsubscribe(this, &NetworkServer::Poll);
    Network::Detach(this);
}
void NetworkServer::OnDestroyed() {
    // The list is emptied before the manager stops: a peer reported as ended from here on finds no
    // client, and raises no disconnect event on a server that is being destroyed.
    m_ClientList.clear();
    if (m_Server) m_Server->Stop(false);
    m_Server = nullptr;
}
void NetworkServer::Poll() {
    if (!m_Server || !m_Server->IsRunning()) return;
    NetworkMachine::Turn turn(*m_Machine);
    // Service takes milliseconds, and the clock runs in seconds: 2.5 becomes 2500.
    if (m_Machine->bByHand) m_Server->Service(uint32_t(Clock::unscaledTime * 1000));
    m_Server->Poll();
    // Comes after the messages of this frame, so that a client admitted by one of them is not
    // ended for having waited.
    EndIdleStrangers();
}
void NetworkServer::EndIdleStrangers() {
    if (m_Machine->bOfflineMode) return;
    // One that has not answered since this machine slept is not to blame for it.
    const float seconds = std::min(Clock::unscaledDeltaTime, 0.1f);
    std::erase_if(m_Strangers, [&](Stranger& stranger) {
        NetworkServerClient* client = stranger.peer ? ClientOf(*stranger.peer) : nullptr;
        // Having identified itself does not end the wait. The entry goes when the peer is gone or
        // its client is admitted.
        if (!stranger.peer || (client && client->bIsAdmitted())) return true;
        stranger.waited += seconds;
        if (stranger.waited < c_Patience) return false;
        stranger.peer->Disconnect();
        return true;
    });
}

// Starting again on the port already in use succeeds and changes nothing. A running server does
// not move to another port: that call fails.
bool NetworkServer::StartServer(int i_Port) {
    NetworkMachine::Turn turn(*m_Machine);
    auto fail = [](const std::string& i_Why) {
        NetworkDebug::Log("[NetworkServer] {}", i_Why);
        return false;
    };
    if (!m_Server) return fail("'StartServer' called but m_Server is null.");
    if (i_Port < 0) return fail("'StartServer' called but server port is invalid (< 0).");
    if (m_Server->IsRunning())
        return m_Server->port() == i_Port ||
               fail(fmt::format("'StartServer' called but on port {} but server was already running on port {}.",
                                i_Port, m_Server->port()));
    NetworkDebug::Log("[NetworkServer] Starting server on port {}...", i_Port);
    // Outside offline mode peers are let in later, which is what the LetIn calls in Admit and
    // Resume are for.
    try {
        // A match against the computer is nobody else's affair.
        m_Server->Start({.port = i_Port,
                         .bLocalOnly = m_Machine->bOfflineMode || m_Machine->bByHand,
                         .bByHand = m_Machine->bByHand,
                         .limits = m_Machine->bOfflineMode ? UdpLimits() : m_Machine->limits,
                         .bLetsInLater = !m_Machine->bOfflineMode});
    } catch (const UdpError& error) {
        // Called for its log line, which holds the cause; the next line gives the result.
        fail(fmt::format("'StartServer' raised ex: {}", error.what()));
        return fail("Server failed to start.");
    }
    NetworkDebug::Log("[NetworkServer] Server started.");
    return true;
}

// Also finds clients whose connection has ended, so a caller that needs the line must check for
// it.
NetworkServerClient* NetworkServer::GetClient(int i_ClientId) const {
    for (const auto& client : m_ClientList)
        if (client->m_ClientId == i_ClientId) return client.get();
    return nullptr;
}
NetworkServerClient* NetworkServer::GetClientByIndex(int i_Index) const {
    // An index holds only until the list changes: Forget and Resume erase entries, and those
    // behind move up.
    return i_Index < 0 || i_Index >= clientCount() ? nullptr : m_ClientList[size_t(i_Index)].get();
}
NetworkServerClient* NetworkServer::ClientOf(const UdpPeer& i_Peer) const {
    for (const auto& client : m_ClientList)
        if (client->m_LowLevel == &i_Peer) return client.get();
    return nullptr;
}
std::vector<NetworkServerClient*> NetworkServer::GetAllClients() const {
    std::vector<NetworkServerClient*> all;
    for (const auto& client : m_ClientList) all.push_back(client.get());
    return all;
}
void NetworkServer::DisconnectClient(int i_ClientId) {
    if (auto* client = GetClient(i_ClientId)) client->Disconnect();
}
void NetworkServer::SendAll(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method,
                            int i_ExceptClientId) {
    for (const auto& client : m_ClientList)
        if (client->m_ClientId != i_ExceptClientId) client->SendMessage(i_Message, i_Channel, i_Method);
}
void NetworkServer::Send(int i_ClientId, const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method) {
    if (auto* client = GetClient(i_ClientId)) client->SendMessage(i_Message, i_Channel, i_Method);
}

bool NetworkServer::OnConnectionRequest(const std::string& i_Key, const std::string&) {
    return i_Key == NetworkConnection::c_Key;
}
void NetworkServer::OnPeerConnected(UdpPeer& i_Peer) {
    // Clients that have left but are still known keep the list filled, so one who comes back to a
    // running match does not start its clock again.
    if (m_ClientList.empty() && m_Strangers.empty()) m_Machine->BeginClock(); // the first of a match, as far as we know
    m_Strangers.push_back({&i_Peer});
}
int NetworkServer::NextFreeId() {
    // The search goes on from the last id given, so a freed id is not reused at once. After 65534
    // comes 0, since 65535 % 65535 is 0. Ids of clients who left but are still known count as
    // taken.
    int id = m_NextClientId;
    while (GetClient(id)) id = (id + 1) % c_MostClientIds; // fewer are known than there are ids
    m_NextClientId = (id + 1) % c_MostClientIds;
    return id;
}

void NetworkServer::SendEstablished(NetworkServerClient& i_Client) {
    NetDataWriter writer;
    writer(NetworkLowLevelMessage::CONNECTION_ESTABLISHED, int32_t(i_Client.m_ClientId));
    i_Client.SendMessage(writer, NetworkChannel::LOW_LEVEL, DeliveryMethod::ReliableOrdered);
    NetworkDebug::Log("[NetworkServer] CONNECTION_ESTABLISHED sent [{}]", i_Client.m_ClientId);
}

void NetworkServer::Identify(UdpPeer& i_Peer, NetDataReader& i_Reader) {
    if (NetworkServerClient* known = ClientOf(i_Peer)) return known->Complain("identifies itself more than once");
    // Read before the client is made: if the text cannot be read, the exception leaves no
    // half-made entry in the list.
    auto identifier = i_Reader.Get<std::string>();
    NetworkDebug::Log("[NetworkServer] CLIENT_IDENTIFICATION received [{}]", engine::Log::Mask(identifier));
    const int id = NextFreeId();
    NetworkServerClient& client = *m_ClientList.emplace_back(std::make_unique<NetworkServerClient>());
    client.m_ClientId = id;
    client.m_Identifier = std::move(identifier);
    // The protocol byte is optional, and a greeting that ends after the identifier counts as
    // protocol 1.
    client.m_Protocol = i_Reader.remaining() > 0 ? i_Reader.Get<uint8_t>() : 1;
    client.m_LowLevel = &i_Peer;
    NetworkDebug::Log("[NetworkServer] Client ({}) connected.", client.m_ClientId);
    // Sent before the events are raised, so the client learns its id ahead of whatever the
    // handlers send it.
    SendEstablished(client);
    m_OnClientConnectedEvent.Raise(client);
    m_Machine->serverClientConnected.Raise(*this, client);
}

void NetworkServer::Admit(int i_ClientId, bool i_bFollows) {
    auto* client = GetClient(i_ClientId);
    if (!client || !client->bIsConnected()) return;
    client->m_LowLevel->LetIn();
    client->m_bAdmitted = true;
    // Unlike m_bAdmitted this is not cleared when the connection ends. It decides there whether
    // the client stays known.
    client->m_bEverAdmitted = true;
    client->m_bFollows = i_bFollows;
}
void NetworkServer::Forget(int i_ClientId) {
    // A client that still has a peer is left alone, whatever the caller asks.
    std::erase_if(m_ClientList,
                  [&](const auto& client) { return client->m_ClientId == i_ClientId && !client->m_LowLevel; });
}
// Moves the newcomer's peer into the record of the known client and drops the newcomer's. If
// client 3 returns as 7, the peer answers to 3 afterwards and 7 is gone from the list. Both must
// be in the list, and the newcomer connected; otherwise nothing changes and the result is false.
bool NetworkServer::Resume(int i_NewClientId, int i_KnownClientId) {
    NetworkMachine::Turn turn(*m_Machine);
    NetworkServerClient *newcomer = GetClient(i_NewClientId), *known = GetClient(i_KnownClientId);
    if (!newcomer || !known || newcomer == known || !newcomer->bIsConnected()) return false;
    Ref<UdpPeer> before = std::exchange(known->m_LowLevel, newcomer->m_LowLevel);
    known->m_Identifier = newcomer->m_Identifier;
    known->m_Protocol = newcomer->m_Protocol;
    // Destroys the newcomer's record, so whatever is needed from it must be copied above.
    std::erase_if(m_ClientList, [&](const auto& client) { return client.get() == newcomer; });
    // The old peer already belongs to no client here, so its disconnection does not mark the
    // returned one as gone.
    if (before) before->Disconnect(); // its end was not noticed yet
    NetworkDebug::Log("[NetworkServer] Client ({}) reconnected.", known->m_ClientId);
    // This leaves before the answer to its authentication, in the same datagram: it knows who it is when it is let in.
    SendEstablished(*known);
    known->m_LowLevel->LetIn();
    known->m_bAdmitted = true;
    known->m_bFollows = false;
    m_OnClientReconnectedEvent.Raise(*known);
    m_Machine->serverClientReconnected.Raise(*this, *known);
    return true;
}

void NetworkServer::OnMessageReceived(UdpPeer& i_Peer, NetDataReader& i_Reader, uint8_t i_Channel,
                                      DeliveryMethod i_Method) {
    NetworkServerClient* client = ClientOf(i_Peer);
    try {
        // Unreliable messages have no channel of their own, so theirs travels as the first byte
        // and must be taken off before anything else is read.
        if (i_Method == DeliveryMethod::Unreliable) i_Channel = i_Reader.Get<uint8_t>();
        if (i_Channel == NetworkChannel::LOW_LEVEL) {
            // Low-level messages that came unreliably are ignored, as are those of another kind
            // than the identification.
            if (i_Method != DeliveryMethod::Unreliable &&
                i_Reader.Get<uint8_t>() == NetworkLowLevelMessage::CLIENT_IDENTIFICATION)
                Identify(i_Peer, i_Reader);
            return;
        }
        // Caught below, where a peer without a client is disconnected.
        if (!client) throw WireError("[NetworkServer] A non LOW-LEVEL message received by a not-authenticated client.");
        if (!client->m_bAdmitted && !MayPassBeforeAdmission(i_Channel, i_Reader.rest(), NetworkCommandId::AUTH))
            return client->Complain("sends messages before it is admitted");
        NetworkServerMessageReceivedArgs args{client->m_ClientId, i_Reader, i_Channel, i_Method};
        m_OnClientMessageReceivedEvent.Raise(args);
        m_Machine->serverMessageReceived.Raise(*this, args);
    } catch (const std::exception& error) {
        // A handler may have given the client another id meanwhile.
        if (NetworkServerClient* now = ClientOf(i_Peer))
            return now->Complain(std::string("sends what cannot be read: ") + error.what());
        i_Peer.Disconnect(); // nobody we know, and it does not follow the greeting
        NetworkDebug::LogWarning("{}", error.what());
    }
}

void NetworkServer::OnPeerDisconnected(UdpPeer& i_Peer, const DisconnectInfo& i_Info) {
    NetworkServerClient* client = ClientOf(i_Peer);
    if (!client) return NetworkDebug::Log("[NetworkServer] Not-authenticated client disconnected.");
    NetworkDebug::Log("[NetworkServer] Client ({}) disconnected.", client->m_ClientId);
    if (i_Info.reason == DisconnectReason::SentTooMuch) client->Complain("was thrown out, since it sent too much");
    // Cleared before the events, so that handlers already see the client without a peer. Forget at
    // the end depends on it too, since it keeps a client that has one.
    client->m_LowLevel = nullptr;
    client->m_bAdmitted = false;
    m_OnClientDisconnectedEvent.Raise(*client);
    m_Machine->serverClientDisconnected.Raise(*this, *client);
    if (!client->m_bEverAdmitted) Forget(client->m_ClientId); // nothing in the match is its own
}

} // namespace game

template struct engine::Class<game::NetworkServer>;
