#include "engine/udp/transport.h"

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <span>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace engine {

namespace {
constexpr size_t c_MostPeersOfAnAddress = 32;                  // one machine cannot take all places
constexpr size_t c_MostWaitingBytes = 32 << 20;                // beyond it the peers have to wait
constexpr uint32_t c_GreetingTime = 5000;                      // for a stranger to say what he wants
constexpr uint32_t c_Patience = 10000, c_LeastPatience = 5000; // without an answer
constexpr float c_Burst = 5;          // seconds' worth of messages that may come at once, as after a hitch
constexpr uint32_t c_OutTime = 10000; // until who was thrown out may come back
enum ClosingWord : uint32_t { TimedOutWord = 0, ClosedWord = 1, RefusedWord = 2 };

std::string AddressText(const ENetAddress& i_Address) {
    char ip[64] = "";
    enet_address_get_host_ip(&i_Address, ip, sizeof ip);
    return std::string(ip) + ":" + std::to_string(i_Address.port);
}
} // namespace

UdpTransport::UdpTransport(const UdpManager::Settings& i_Settings) : m_bLetsInLater(i_Settings.bLetsInLater) {
    static_assert(LongAddresses::c_MostDoors <= c_MostPeers / 2, "those with short addresses need places, too");
    ENetAddress address{};
    address.host = ENET_HOST_ANY;
    address.port = enet_uint16(i_Settings.port);
    if (i_Settings.bLocalOnly) enet_address_set_host_ip(&address, "127.0.0.1");
    if (i_Settings.port < 0 || i_Settings.port > 65535)
        throw UdpError("there is no port " + std::to_string(i_Settings.port));
    m_Host = enet_host_create(&address, c_MostPeers, c_Door + 1, 0, 0);
    if (!m_Host)
        throw UdpError("port " + std::to_string(i_Settings.port) + " cannot be opened: " + std::strerror(errno));
    m_LongAddresses = std::make_unique<LongAddresses>(
        port(), i_Settings.bLocalOnly, [this](std::span<const ENetAddress> i_Doors) { return GiveUpOne(i_Doors); });
    m_Host->duplicatePeers = c_MostPeersOfAnAddress;
    m_Host->peers->data = this; // the library tells its callback of the host alone
    m_Host->intercept = [](ENetHost* i_Host, ENetEvent*) {
        constexpr int c_Dropped = 1, c_ToBeRead = 0;
        if (IsGreeting(i_Host->receivedData, i_Host->receivedDataLength))
            static_cast<UdpTransport*>(i_Host->peers->data)->MakeRoom(i_Host->receivedAddress);
        else if (IsOfStranger(i_Host->receivedData, i_Host->receivedDataLength))
            return c_Dropped; // the library would give some of these a place, too
        return c_ToBeRead;
    };
    m_Limits = i_Settings.limits;
    if (m_Limits.longestMessage == 0) m_Limits.longestMessage = UdpPeer::c_LongestMessage;
    m_Host->maximumPacketSize = m_Limits.longestMessage;
    m_Host->maximumWaitingData = std::min(2 * UdpPeer::c_LongestMessage, 16 * m_Limits.longestMessage);
    if (i_Settings.bByHand) return;
    m_Wake = eventfd(0, EFD_NONBLOCK);
    m_Thread = std::thread([this] { Run(); });
}

UdpTransport::~UdpTransport() {
    Stop(true);
}

void UdpTransport::Stop(bool i_bTellPeers) {
    if (!m_Host) return;
    m_bStop = true;
    if (m_Thread.joinable()) {
        eventfd_write(m_Wake, 1);
        m_Thread.join();
    }
    if (i_bTellPeers) {
        Service(); // what was sent before goes out first
        for (const auto& link : m_Links)
            if (link->peer) enet_peer_disconnect_now(link->peer, ClosedWord);
        PumpLines();
    }
    enet_host_destroy(m_Host);
    m_Host = nullptr;
    if (m_Wake >= 0) close(m_Wake);
}

void UdpTransport::Run() {
    while (!m_bStop) {
        Service();
        pollfd sockets[] = {{m_Host->socket, POLLIN, 0}, {m_Wake, POLLIN, 0}, {m_LongAddresses->socket(), POLLIN, 0}};
        // Whatever comes or is to go out wakes it. Between that it repeats what was lost. Each look costs a tenth of a
        // millisecond, which a machine with forty match servers notices.
        poll(sockets, std::size(sockets), !m_BadLines.empty() ? 1 : m_Links.empty() ? 250 : 25);
        eventfd_t count;
        if (sockets[1].revents && eventfd_read(m_Wake, &count) == 0)
            std::this_thread::sleep_for(std::chrono::microseconds(300)); // more of the same frame: they travel together
    }
}

void UdpTransport::Order(UdpOrder i_Order) {
    std::lock_guard lock(m_Mutex);
    m_Orders.push_back(std::move(i_Order));
    if (m_Orders.size() == 1 && m_Wake >= 0) eventfd_write(m_Wake, 1);
}

void UdpTransport::Collect() {
    std::lock_guard lock(m_Mutex);
    std::move(m_Arrivals.begin(), m_Arrivals.end(), std::back_inserter(waiting));
    m_Arrivals.clear();
}
void UdpTransport::Handled(const UdpArrival& i_Arrival) {
    if (i_Arrival.packet) m_WaitingBytes -= i_Arrival.packet->dataLength;
}
void UdpTransport::Arrive(UdpArrival i_Arrival) {
    if (i_Arrival.packet) m_WaitingBytes += i_Arrival.packet->dataLength;
    std::lock_guard lock(m_Mutex);
    m_Arrivals.push_back(std::move(i_Arrival));
}

void UdpTransport::Service() {
    std::vector<UdpOrder> orders;
    {
        std::lock_guard lock(m_Mutex);
        orders.swap(m_Orders);
    }
    for (UdpOrder& order : orders) Do(order);

    PumpLines();
    while (true) {
        // While the main thread has too much to do, peers are still answered, but nothing more is taken from them.
        bool bFull = m_WaitingBytes > c_MostWaitingBytes;
        ENetEvent event;
        int result = enet_host_service(m_Host, bFull ? nullptr : &event, 0);
        if (result < 0)
            for (auto links = m_Links; const auto& link : links) // the system knows that a way does not exist
                if (link->bOutgoing && link->state == UdpLink::Greeting) {
                    enet_peer_reset(link->peer);
                    End(*link, {DisconnectReason::ConnectionFailed, errno});
                }
        if (result <= 0 || bFull) break;
        do Take(event);
        while (enet_host_check_events(m_Host, &event) > 0);
    }
    PumpLines();

    for (auto links = m_Links; const auto& link : links) {
        link->latency = int(link->peer->roundTripTime);
        ForgetOutage(*link);
        if (link->state == UdpLink::Greeting && !link->bOutgoing &&
            enet_time_get() - SinceOf(*link->peer) > c_GreetingTime)
            Close(*link, ClosedWord);
    }
    DoubtAfterSleep(); // what had arrived by then is answered
}

void UdpTransport::PumpLines() {
    for (const auto& line : m_BadLines) line->Pump(enet_time_get());
    m_LongAddresses->Pump(enet_time_get());
}

// The answers that come after an outage are as late as it was long, and weigh in the average until many others have followed. Those
// are asked for, or a line that is well again would be called slow for half a minute.
void UdpTransport::ForgetOutage(UdpLink& io_Link) {
    constexpr uint32_t c_Slow = 200, c_Between = 100; // ms
    const uint32_t now = enet_time_get(), latency = io_Link.peer->roundTripTime;
    const bool bAnswers = now - io_Link.peer->lastReceiveTime < 2 * c_Between;
    if (!io_Link.bOutgoing || io_Link.state != UdpLink::Admitted || !bAnswers) return;
    io_Link.best = std::min(io_Link.best, latency);
    if (latency < std::max(c_Slow, 2 * io_Link.best) || now - io_Link.measured < c_Between) return;
    io_Link.measured = now;
    enet_peer_ping(io_Link.peer);
}

// A program that was stopped, or slept with its machine, may have been given up by the others meanwhile, and they will never say so.
// They are asked at once, and have less time than usual to answer.
void UdpTransport::DoubtAfterSleep() {
    constexpr uint32_t c_Hurry = 1500;
    const uint32_t now = std::max(enet_time_get(), 1u);
    const bool bSlept = m_LastService > 0 && now - m_LastService >= c_LeastPatience;
    m_LastService = now;
    for (const auto& link : m_Links) {
        if (link->state != UdpLink::Admitted) continue;
        if (bSlept) {
            link->doubted = now;
            enet_peer_timeout(link->peer, 0, c_Hurry, c_Hurry);
            enet_peer_ping(link->peer);
        } else if (link->doubted && now - link->doubted > 2 * c_Hurry) {
            link->doubted = 0;
            enet_peer_timeout(link->peer, 0, c_LeastPatience, c_Patience);
        }
    }
}

std::vector<Guest> UdpTransport::Guests() const { // at each place of the library
    const uint32_t now = enet_time_get();
    std::vector<Guest> guests(m_Host->peerCount);
    for (size_t i = 0; i < guests.size(); ++i)
        guests[i] = {.address = m_Host->peers[i].address.host, .waited = now - m_Since[i]};
    for (const auto& link : m_Links) {
        const bool bHasKey = link->state == UdpLink::Asking || link->state == UdpLink::Admitted;
        const bool bStays = link->bOutgoing || (bHasKey && (link->bLetIn || !m_bLetsInLater));
        guests[link->peer->incomingPeerID].standing = bStays ? Guest::Stays : Guest::Proven;
    }
    return guests;
}

// Which of these doors, the oldest first, may be closed. Whoever is behind it loses his place here as well.
std::optional<size_t> UdpTransport::GiveUpOne(std::span<const ENetAddress> i_Doors) {
    std::vector<Guest> guests;
    for (const ENetAddress& door : i_Doors)
        guests.push_back({.address = door.host, .waited = uint32_t(i_Doors.size() - guests.size())});
    std::map<std::pair<uint32_t, uint16_t>, size_t> numbers;
    for (size_t i = 0; i < i_Doors.size(); ++i) numbers[{i_Doors[i].host, i_Doors[i].port}] = i;
    std::vector<std::pair<ENetPeer*, size_t>> behind;
    const std::vector<Guest> places = Guests();
    for (ENetPeer& peer : std::span(m_Host->peers, m_Host->peerCount)) {
        const auto door = numbers.find({peer.address.host, peer.address.port});
        if (peer.state == ENET_PEER_STATE_DISCONNECTED || door == numbers.end()) continue;
        Guest& guest = guests[door->second];
        guest.standing = std::max(guest.standing, places[peer.incomingPeerID].standing);
        behind.emplace_back(&peer, door->second);
    }
    const auto given = NextToGo(guests);
    for (const auto& [peer, door] : behind)
        if (door == given) Drop(*peer);
    return given;
}
void UdpTransport::Drop(ENetPeer& io_Peer) {
    const auto link = Find(&io_Peer);
    enet_peer_reset(&io_Peer);
    if (link) End(*link, {DisconnectReason::ConnectionFailed});
}

// The library gives whoever greets the first free place, and drops his greeting unseen when there is none or his address has its
// share. So there is always one: greetings cost nothing, and their senders may be made up.
void UdpTransport::MakeRoom(const ENetAddress& i_For) {
    const std::span peers(m_Host->peers, m_Host->peerCount);
    auto isFree = [](const ENetPeer& i_Peer) { return i_Peer.state == ENET_PEER_STATE_DISCONNECTED; };
    const auto ofAddress = std::ranges::count_if(
        peers, [&](const ENetPeer& i_Peer) { return !isFree(i_Peer) && i_Peer.address.host == i_For.host; });
    if (size_t(ofAddress) >= c_MostPeersOfAnAddress)
        DropOne(i_For.host);
    else if (std::ranges::none_of(peers, isFree))
        DropOne({});
    if (const auto place = std::ranges::find_if(peers, isFree); place != peers.end()) SinceOf(*place) = enet_time_get();
}
void UdpTransport::DropOne(std::optional<uint32_t> i_Address) {
    std::vector<ENetPeer*> peers;
    std::vector<Guest> guests;
    const std::vector<Guest> places = Guests();
    for (ENetPeer& peer : std::span(m_Host->peers, m_Host->peerCount)) {
        if (peer.state == ENET_PEER_STATE_DISCONNECTED || (i_Address && peer.address.host != *i_Address)) continue;
        peers.push_back(&peer);
        guests.push_back(places[peer.incomingPeerID]);
    }
    if (const auto next = NextToGo(guests)) Drop(*peers[*next]);
}

ENetAddress UdpTransport::WayTo(const UdpOrder& i_Order) {
    ENetAddress to =
        i_Order.longAddress ? m_LongAddresses->DoorTo(*i_Order.longAddress, enet_time_get()) : i_Order.address;
    if (!i_Order.line.IsPerfect()) try {
            to = m_BadLines.emplace_back(std::make_unique<BadLine>(i_Order.line, to))->address();
        } catch (const UdpError&) { // then the line is a good one
        }
    return to;
}

void UdpTransport::Do(UdpOrder& i_Order) {
    UdpLink& link = *i_Order.link;
    if (i_Order.kind == UdpOrder::Connect) {
        try {
            const ENetAddress to = WayTo(i_Order);
            link.peer = enet_host_connect(m_Host, &to, c_Door + 1, 0);
        } catch (const UdpError&) { // he hears of it like of any other way that does not exist
        }
        if (!link.peer) {
            Arrive({UdpArrival::Disconnected, i_Order.link});
            return;
        }
        enet_peer_timeout(link.peer, 0, c_LeastPatience, c_Patience);
        m_Links.push_back(i_Order.link);
        return;
    }
    if (!link.peer || link.state == UdpLink::Closing) return; // it ended meanwhile, and the main thread will hear of it
    switch (i_Order.kind) {
        case UdpOrder::Admit:
            link.state = UdpLink::Admitted;
            enet_peer_send(link.peer, c_Door, enet_packet_create("", 0, ENET_PACKET_FLAG_RELIABLE));
            break;
        case UdpOrder::LetIn:
            link.bLetIn = true;
            break;
        case UdpOrder::Send:
            m_Host->maximumPacketSize = UdpPeer::c_LongestMessage; // the limit is for what arrives
            if (enet_peer_send(link.peer, i_Order.channel, i_Order.packet.get()) == 0) (void)i_Order.packet.release();
            m_Host->maximumPacketSize = m_Limits.longestMessage;
            break;
        case UdpOrder::Refuse:
            Close(link, RefusedWord);
            break;
        default:
            Close(link, ClosedWord);
            break;
    }
}

// Counts what comes, and forgets it at the rate that is allowed.
bool UdpTransport::IsTooMuch(UdpLink& io_Link, size_t i_Bytes) const {
    float seconds = float(enet_time_get() - io_Link.counted) / 1000;
    io_Link.counted = enet_time_get();
    auto count = [&](float& io_Sent, float i_New, float i_Allowed) {
        io_Sent = std::max(0.f, io_Sent - seconds * i_Allowed) + i_New;
        return i_Allowed > 0 && io_Sent > i_Allowed * c_Burst;
    };
    bool bTooMany = count(io_Link.messages, 1, m_Limits.messages);
    bool bTooLong = count(io_Link.bytes, float(i_Bytes), m_Limits.bytes);
    return !io_Link.bOutgoing && (bTooMany || bTooLong);
}
void UdpTransport::ThrowOut(UdpLink& i_Link) {
    m_ThrownOut[i_Link.peer->address.host] = enet_time_get();
    enet_peer_disconnect_now(i_Link.peer, ClosedWord);
    End(i_Link, {DisconnectReason::SentTooMuch});
}

std::shared_ptr<UdpLink> UdpTransport::Find(const ENetPeer* i_Peer) const {
    auto it = std::find_if(m_Links.begin(), m_Links.end(), [&](const auto& link) { return link->peer == i_Peer; });
    return it == m_Links.end() ? nullptr : *it;
}

void UdpTransport::Close(UdpLink& i_Link, uint32_t i_Why) {
    i_Link.state = UdpLink::Closing;
    SinceOf(*i_Link.peer) = enet_time_get();
    enet_peer_disconnect_later(i_Link.peer, i_Why);
    if (i_Link.peer->state == ENET_PEER_STATE_DISCONNECTED) // it never was up: no word of its end will come
        std::erase_if(m_Links, [&](const auto& link) { return link.get() == &i_Link; });
}

void UdpTransport::End(UdpLink& i_Link, DisconnectInfo i_Info) {
    auto it = std::find_if(m_Links.begin(), m_Links.end(), [&](const auto& link) { return link.get() == &i_Link; });
    if (it == m_Links.end()) return;
    auto link = *it;
    m_Links.erase(it);
    link->peer = nullptr;
    link->early.clear();
    if (link->state != UdpLink::Closing) Arrive({.kind = UdpArrival::Disconnected, .link = link, .info = i_Info});
}

void UdpTransport::Take(const ENetEvent& i_Event) {
    Packet packet(i_Event.type == ENET_EVENT_TYPE_RECEIVE ? i_Event.packet : nullptr);
    auto link = Find(i_Event.peer);
    switch (i_Event.type) {
        case ENET_EVENT_TYPE_CONNECT:
            // Unreliable messages are never held back for the sake of the line: the game sends few, and needs them most
            // when the line is bad.
            enet_peer_throttle_configure(i_Event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                         ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
            if (link) {
                link->state = UdpLink::Asking;
                enet_peer_send(link->peer, c_Door,
                               enet_packet_create(link->key.data(), link->key.size(), ENET_PACKET_FLAG_RELIABLE));
                break;
            }
            std::erase_if(m_ThrownOut, [](const auto& out) { return enet_time_get() - out.second > c_OutTime; });
            if (m_ThrownOut.contains(i_Event.peer->address.host)) {
                enet_peer_disconnect_now(i_Event.peer, RefusedWord);
                break;
            }
            link = std::make_shared<UdpLink>();
            link->peer = i_Event.peer;
            link->counted = enet_time_get();
            enet_peer_timeout(link->peer, 0, c_LeastPatience, c_Patience);
            m_Links.push_back(link);
            break;
        case ENET_EVENT_TYPE_DISCONNECT:
            if (!link) break;
            End(*link, {i_Event.data == RefusedWord        ? DisconnectReason::ConnectionRefused
                        : link->state != UdpLink::Admitted ? DisconnectReason::ConnectionFailed
                        : i_Event.data == TimedOutWord     ? DisconnectReason::TimedOut
                                                           : DisconnectReason::ClosedByPeer});
            break;
        case ENET_EVENT_TYPE_RECEIVE: {
            if (!link || link->state == UdpLink::Closing) break;
            if (IsTooMuch(*link, packet->dataLength)) {
                ThrowOut(*link);
                break;
            }
            if (i_Event.channelID >= c_Door) {
                TakeAtDoor(link, std::move(packet));
                break;
            }
            bool bUnreliable = i_Event.channelID >= c_Channels;
            UdpArrival message{.kind = UdpArrival::Message,
                               .link = link,
                               .packet = std::move(packet),
                               .channel = uint8_t(i_Event.channelID % c_Channels),
                               .method = bUnreliable ? DeliveryMethod::Unreliable : DeliveryMethod::ReliableOrdered};
            if (link->state == UdpLink::Admitted)
                Arrive(std::move(message));
            else if (link->bOutgoing && link->early.size() < 10000)
                link->early.push_back(std::move(message));
            break; // a stranger has nothing to say but his key
        }
        default:
            break;
    }
}

void UdpTransport::TakeAtDoor(const std::shared_ptr<UdpLink>& i_Link, Packet i_Packet) {
    if (i_Link->bOutgoing && i_Link->state == UdpLink::Asking) {
        i_Link->state = UdpLink::Admitted;
        Arrive({UdpArrival::Connected, i_Link});
        for (UdpArrival& message : std::exchange(i_Link->early, {})) Arrive(std::move(message));
    } else if (!i_Link->bOutgoing && i_Link->state == UdpLink::Greeting) {
        i_Link->state = UdpLink::Asking;
        const std::string behind = m_LongAddresses->Behind(i_Link->peer->address);
        std::string key(reinterpret_cast<const char*>(i_Packet->data), std::min<size_t>(i_Packet->dataLength, 1024));
        Arrive({.kind = UdpArrival::Request,
                .link = i_Link,
                .key = std::move(key),
                .address = behind.empty() ? AddressText(i_Link->peer->address) : behind});
    }
}

} // namespace engine
