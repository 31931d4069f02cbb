// Lets the transport, whose library knows short addresses (IPv4) alone, talk to long ones (IPv6). Each machine with a long address
// is given a door on this machine, with a short address of its own: what the library sends there goes out to that machine, and
// what comes from it seems to come from there. All machines of one household share the number of their doors, so that limits for
// an address hold for them, too. Only the transport's thread uses it.
//
// A door is opened for a greeting alone, and whoever is not yet let in may lose it when there is no room for the next one. So nobody
// who sends greetings all day keeps others out.
#pragma once

#include "engine/udp/long_datagram.h"
#include "engine/udp/udp.h"

#include <enet/enet.h>

#include <functional>
#include <list>
#include <optional>
#include <span>

namespace engine {

// What the library says first to whom it does not know: that it wants a connection. Whatever else a stranger says it would ignore.
bool IsGreeting(const uint8_t* i_Bytes, size_t i_Length);
bool IsOfStranger(const uint8_t* i_Bytes, size_t i_Length); // whoever has a place names it

class LongAddresses {
public:
    // Chooses which of these doors, the oldest first, is closed for somebody else. None: all are needed.
    using GiveUpOne = std::function<std::optional<size_t>(std::span<const ENetAddress> i_Doors)>;
    // Listens at the same port as the library, so that others find it. Where another program has that one it is any free port, which
    // is good enough for whoever only connects from here. Where the system has no long addresses nobody ever comes from one.
    LongAddresses(int i_Port, bool i_bLocalOnly, GiveUpOne i_GiveUpOne = nullptr);
    ~LongAddresses();
    LongAddresses(const LongAddresses&) = delete;

    static std::optional<sockaddr_in6> Read(const std::string& i_Numeric, int i_Port);
    ENetAddress DoorTo(const sockaddr_in6& i_Machine, uint32_t i_Now); // throws UdpError
    std::string Behind(const ENetAddress& i_Door) const;               // "[2001:db8::7]:42637"; "": it is no door
    void Pump(uint32_t i_Now);
    bool IsThere() const { return m_Socket >= 0; }
    size_t count() const { return m_Doors.size(); }
    static constexpr size_t c_MostDoors = 256, c_MostOfAHousehold = 32;
    int socket() const { return m_Socket; } // -1: none

private:
    struct Door {
        LongWay machine;
        ENetSocket socket;
        ENetAddress address, inside; // where it stands, and who talks to it on this machine
        uint32_t heard;
    };
    Door* Find(const sockaddr_in6& i_Machine);
    Door* Open(const sockaddr_in6& i_Machine, uint32_t i_Now); // none: there are too many
    bool MakeRoom(const sockaddr_in6& i_Machine);
    void TakeFromOutside(uint32_t i_Now);
    void TakeFromInside(Door& io_Door);

    int m_Socket = -1;
    ENetAddress m_Library{};
    uint64_t m_Secret;       // nobody can choose an address that shares its doors with a stranger's
    std::list<Door> m_Doors; // in the order in which they were opened
    GiveUpOne m_GiveUpOne;
};

} // namespace engine
