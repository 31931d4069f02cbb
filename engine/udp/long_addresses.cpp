/*
 * Carries datagrams between one IPv6 socket and a set of local IPv4 sockets, the doors, one for
 * each machine outside. What comes in is matched to its door by sender and sent on from that
 * door's socket; what the library sends to a door leaves through the IPv6 socket to the machine
 * behind it. Pump does both ways and then closes doors that were silent too long. Doors are also
 * opened by DoorTo, for connections that start here. Door sockets are closed by hand wherever a
 * door is removed.
 */
#include "engine/udp/long_addresses.h"

#include "engine/text/household.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <random>
#include <string_view>
#include <vector>

namespace engine {

namespace {
constexpr uint32_t c_LongSilence = 15000; // longer than anybody waits for an answer

// The leading bytes of the address, which a household shares. The view points into i_Machine and
// must not outlive it.
std::string_view HouseholdBytes(const sockaddr_in6& i_Machine) {
    return {reinterpret_cast<const char*>(i_Machine.sin6_addr.s6_addr), c_HouseholdBytes};
}
bool IsSame(const sockaddr_in6& a, const sockaddr_in6& b) {
    // The scope belongs to the comparison: the same link-local address on two network interfaces
    // means two machines.
    return a.sin6_port == b.sin6_port && a.sin6_scope_id == b.sin6_scope_id &&
           std::memcmp(&a.sin6_addr, &b.sin6_addr, sizeof a.sin6_addr) == 0;
}
bool IsSame(const ENetAddress& a, const ENetAddress& b) {
    return a.host == b.host && a.port == b.port;
}

} // namespace

bool IsOfStranger(const uint8_t* i_Bytes, size_t i_Length) {
    constexpr int c_Nobody = ENET_PROTOCOL_MAXIMUM_PEER_ID;
    // The first two bytes, high one first, hold the peer number in their low 12 bits, and all ones
    // means none yet: 0x8f 0xff gives 0xfff, a stranger; 0x80 0x05 gives 5, somebody with a place.
    return i_Length >= 2 && ((i_Bytes[0] << 8 | i_Bytes[1]) & c_Nobody) == c_Nobody;
}
bool IsGreeting(const uint8_t* i_Bytes, size_t i_Length) {
    constexpr size_t c_Header = sizeof(ENetProtocolHeader); // a greeting always tells when it was sent
    if (i_Length < c_Header + sizeof(ENetProtocolConnect) || !IsOfStranger(i_Bytes, i_Length)) return false;
    // Both header flags are compared, so the sent time must be there and compression must not: the
    // command byte behind the header could not be read from packed data.
    return ((i_Bytes[0] << 8) & ENET_PROTOCOL_HEADER_FLAG_MASK) == ENET_PROTOCOL_HEADER_FLAG_SENT_TIME &&
           (i_Bytes[c_Header] & ENET_PROTOCOL_COMMAND_MASK) == ENET_PROTOCOL_COMMAND_CONNECT;
}

LongAddresses::LongAddresses(int i_Port, bool i_bLocalOnly, GiveUpOne i_GiveUpOne)
    : m_Secret(uint64_t(std::random_device{}()) << 32 | std::random_device{}()), m_GiveUpOne(std::move(i_GiveUpOne)) {
    enet_address_set_host_ip(&m_Library, "127.0.0.1");
    m_Library.port = enet_uint16(i_Port);
    m_Socket = OpenLongSocket(i_Port, i_bLocalOnly);
    // If this fails as well, the socket stays -1, Pump does nothing and DoorTo throws.
    if (m_Socket < 0) m_Socket = OpenLongSocket(0, i_bLocalOnly);
    const int room = 1 << 18;
    if (m_Socket >= 0) setsockopt(m_Socket, SOL_SOCKET, SO_RCVBUF, &room, sizeof room);
}
LongAddresses::~LongAddresses() {
    for (const Door& door : m_Doors) enet_socket_destroy(door.socket);
    if (m_Socket >= 0) close(m_Socket);
}

std::optional<sockaddr_in6> LongAddresses::Read(const std::string& i_Numeric, int i_Port) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_INET6;
    // Numbers only, so no name server is asked and the call does not wait for one. An IPv4 address
    // or a name gives nothing.
    wanted.ai_flags = AI_NUMERICHOST; // "fe80::1%eth0" as well
    if (getaddrinfo(i_Numeric.c_str(), nullptr, &wanted, &found) != 0) return {};
    sockaddr_in6 address;
    std::memcpy(&address, found->ai_addr, sizeof address);
    freeaddrinfo(found);
    address.sin6_port = htons(uint16_t(i_Port));
    return address;
}

// The pointer stays good while other doors come and go, since a list does not move its elements.
LongAddresses::Door* LongAddresses::Find(const sockaddr_in6& i_Machine) {
    const auto it =
        std::ranges::find_if(m_Doors, [&](const Door& door) { return IsSame(door.machine.there, i_Machine); });
    return it == m_Doors.end() ? nullptr : &*it;
}

// A full household makes room for its own people alone.
bool LongAddresses::MakeRoom(const sockaddr_in6& i_Machine) {
    auto isOfHousehold = [&](const Door& door) {
        return HouseholdBytes(door.machine.there) == HouseholdBytes(i_Machine);
    };
    const bool bFullHousehold = size_t(std::ranges::count_if(m_Doors, isOfHousehold)) >= c_MostOfAHousehold;
    // Two limits: 32 doors for a household and 256 for all. At the first, only doors of the same
    // household are offered up; at the second alone, all of them are.
    if (!bFullHousehold && m_Doors.size() < c_MostDoors) return true;
    std::vector<std::list<Door>::iterator> doors;
    std::vector<ENetAddress> addresses;
    for (auto door = m_Doors.begin(); door != m_Doors.end(); ++door) {
        if (bFullHousehold && !isOfHousehold(*door)) continue;
        // Both vectors are filled in step, so the index that m_GiveUpOne returns for an address
        // finds the door as well. It must be below the size of the span.
        doors.push_back(door);
        addresses.push_back(door->address);
    }
    const std::optional<size_t> given = m_GiveUpOne ? m_GiveUpOne(addresses) : std::nullopt;
    if (!given) return false;
    enet_socket_destroy(doors[*given]->socket);
    m_Doors.erase(doors[*given]);
    return true;
}

LongAddresses::Door* LongAddresses::Open(const sockaddr_in6& i_Machine, uint32_t i_Now) {
    if (!MakeRoom(i_Machine)) return nullptr;
    std::string named(HouseholdBytes(i_Machine));
    named.append(reinterpret_cast<const char*>(&m_Secret), sizeof m_Secret);
    // 23 bits from the household and the secret, without port or the rest of the address, so all
    // machines of a household get the same number. Number 5 becomes 127.128.0.5.
    const uint32_t number = uint32_t(std::hash<std::string>{}(named)) & 0x7fffff;
    Door door{
        .machine = {.there = i_Machine},
        .socket = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM),
        .address = {.host = htonl(0x7f800000 | number), .port = 0}, // 127.128.0.0 and up: all of them are this machine
        .inside = m_Library,
        .heard = i_Now};
    if (door.socket == ENET_SOCKET_NULL) return nullptr;
    // Bound with port 0 and read back: doors that share a number differ by the port the system
    // gave them.
    if (enet_socket_bind(door.socket, &door.address) < 0 || enet_socket_get_address(door.socket, &door.address) < 0 ||
        enet_socket_set_option(door.socket, ENET_SOCKOPT_NONBLOCK, 1) < 0) {
        enet_socket_destroy(door.socket);
        return nullptr;
    }
    return &m_Doors.emplace_back(door);
}

ENetAddress LongAddresses::DoorTo(const sockaddr_in6& i_Machine, uint32_t i_Now) {
    Door* door = m_Socket < 0 ? nullptr : Find(i_Machine);
    if (!door && m_Socket >= 0) door = Open(i_Machine, i_Now);
    if (!door) throw UdpError("no way to such an address");
    // Renewed here too, so that a machine we are about to call has the full time to answer before
    // its door closes.
    door->heard = i_Now;
    return door->address;
}

std::string LongAddresses::Behind(const ENetAddress& i_Door) const {
    for (const Door& door : m_Doors) {
        if (!IsSame(door.address, i_Door)) continue;
        char text[INET6_ADDRSTRLEN] = "";
        inet_ntop(AF_INET6, &door.machine.there.sin6_addr, text, sizeof text);
        // The port of a sockaddr is in network order and must be turned; those in an ENetAddress
        // are in host order already.
        return "[" + std::string(text) + "]:" + std::to_string(ntohs(door.machine.there.sin6_port));
    }
    return "";
}

void LongAddresses::TakeFromOutside(uint32_t i_Now) {
    // New doors are dear: who floods this machine with greetings must not keep all others waiting.
    constexpr int c_AtOnce = 32;
    int opened = 0;
    uint8_t bytes[ENET_PROTOCOL_MAXIMUM_MTU];
    LongWay from;
    // Stops when nothing more waits, or after 32 attempts to open a door, failed ones included.
    // The rest stays in the socket's buffer for the next Pump.
    for (ssize_t length; opened < c_AtOnce && (length = ReceiveLong(m_Socket, bytes, sizeof bytes, from)) >= 0;) {
        Door* door = Find(from.there);
        if (!door && IsGreeting(bytes, size_t(length))) {
            door = Open(from.there, i_Now);
            ++opened;
        }
        if (!door) continue;
        // Keeps the newest way, with the address of ours that was written to, so that answers
        // leave from there. Only an IPv6 datagram or DoorTo renews `heard`; what the library sends
        // does not keep a door open.
        door->machine = from;
        door->heard = i_Now;
        const ENetBuffer buffer{bytes, size_t(length)};
        enet_socket_send(door->socket, &door->inside, &buffer, 1);
    }
}
void LongAddresses::TakeFromInside(Door& io_Door) {
    uint8_t bytes[ENET_PROTOCOL_MAXIMUM_MTU];
    ENetBuffer buffer{bytes, sizeof bytes};
    // The receive call also writes the sender into `inside`, so the next datagrams from outside go
    // to whoever last spoke through this door.
    for (int length; (length = enet_socket_receive(io_Door.socket, &io_Door.inside, &buffer, 1)) > 0;)
        SendLong(m_Socket, bytes, size_t(length), io_Door.machine);
}
void LongAddresses::Pump(uint32_t i_Now) {
    if (m_Socket < 0) return;
    TakeFromOutside(i_Now);
    // Before the silent doors are closed, so that what the library has already sent to them still
    // goes out.
    for (Door& door : m_Doors) TakeFromInside(door);
    std::erase_if(m_Doors, [&](const Door& door) {
        // Unsigned subtraction holds across the wrap of the clock. A door silent for exactly 15000
        // ms stays; at 15001 it goes.
        const bool bSilent = i_Now - door.heard > c_LongSilence;
        if (bSilent) enet_socket_destroy(door.socket);
        return bSilent;
    });
}

} // namespace engine
