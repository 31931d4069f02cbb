// The thread behind a UdpManager. It alone touches the sockets; orders go to it and arrivals come back through two
// lists, so the main thread never waits for the system.
#pragma once

#include "engine/udp/bad_line.h"
#include "engine/udp/long_addresses.h"
#include "engine/udp/making_room.h"
#include "engine/udp/udp.h"

#include <array>
#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

struct PacketEnd {
    void operator()(ENetPacket* i_Packet) const { enet_packet_destroy(i_Packet); }
};
using Packet = std::unique_ptr<ENetPacket, PacketEnd>;

struct UdpArrival {
    enum Kind { Request, Connected, Disconnected, Message } kind;
    std::shared_ptr<UdpLink> link;
    Packet packet{};
    uint8_t channel = 0;
    DeliveryMethod method{};
    std::string key{}, address{};
    DisconnectInfo info{};
};

struct UdpLink {
    UdpPeer* owner = nullptr; // the main thread's
    std::atomic<int> latency = 0;

    // The thread's:
    enum State { Greeting, Asking, Admitted, Closing } state = Greeting;
    ENetPeer* peer = nullptr;
    uint32_t doubted = 0;          // when it was asked whether it is still there; 0: nobody doubts it
    uint32_t measured = 0;         // when its latency was last asked for besides
    uint32_t best = UINT32_MAX;    // the latency of its best time, ms
    uint32_t counted = 0;          // when the next two were brought up to date
    float messages = 0, bytes = 0; // sent to us beyond what is allowed in that time
    bool bOutgoing = false;
    std::string key;               // what we say to get in
    std::vector<UdpArrival> early; // overtook the word that we are in
    bool bLetIn = false;           // see UdpPeer::LetIn
};

struct UdpOrder {
    enum Kind { Connect, Admit, Refuse, LetIn, Send, Close } kind;
    std::shared_ptr<UdpLink> link;
    Packet packet{};
    uint8_t channel = 0; // the transport's own number
    ENetAddress address{};
    std::optional<sockaddr_in6> longAddress{}; // in place of the other
    LineQuality line{};
};

class UdpTransport {
public:
    explicit UdpTransport(const UdpManager::Settings& i_Settings);
    ~UdpTransport();
    void Stop(bool i_bTellPeers);
    int port() const { return m_Host->address.port; }

    void Order(UdpOrder i_Order);
    void Service();

    std::deque<UdpArrival> waiting; // the main thread's: what has arrived and is not yet handled
    void Collect();                 // moves the new arrivals there
    void Handled(const UdpArrival& i_Arrival);

    static constexpr uint8_t c_Channels = 8;
    // Unreliable messages have channels of their own, so that none waits for a reliable one, and a large one that has to
    // go in pieces still arrives as what it was sent as. The last channel is for getting in.
    static uint8_t ChannelOf(uint8_t i_Channel, DeliveryMethod i_Method) {
        return i_Method == DeliveryMethod::Unreliable ? uint8_t(i_Channel + c_Channels) : i_Channel;
    }
    static constexpr uint8_t c_Door = 2 * c_Channels;

private:
    void Run();
    void PumpLines();
    void DoubtAfterSleep();
    static void ForgetOutage(UdpLink& io_Link);
    std::vector<Guest> Guests() const;
    std::optional<size_t> GiveUpOne(std::span<const ENetAddress> i_Doors);
    void Drop(ENetPeer& io_Peer);
    void MakeRoom(const ENetAddress& i_For);
    void DropOne(std::optional<uint32_t> i_Address);
    uint32_t& SinceOf(const ENetPeer& i_Peer) { return m_Since[i_Peer.incomingPeerID]; }
    ENetAddress WayTo(const UdpOrder& i_Order);
    void Do(UdpOrder& i_Order);
    void Take(const ENetEvent& i_Event);
    void TakeAtDoor(const std::shared_ptr<UdpLink>& i_Link, Packet i_Packet);
    void Arrive(UdpArrival i_Arrival);
    bool IsTooMuch(UdpLink& io_Link, size_t i_Bytes) const;
    void ThrowOut(UdpLink& i_Link);
    void Close(UdpLink& i_Link, uint32_t i_Why);
    void End(UdpLink& i_Link, DisconnectInfo i_Info);
    std::shared_ptr<UdpLink> Find(const ENetPeer* i_Peer) const;

    static constexpr size_t c_MostPeers = 512;
    ENetHost* m_Host = nullptr;
    std::array<uint32_t, c_MostPeers> m_Since{}; // when each has greeted, or was sent away
    std::unique_ptr<LongAddresses> m_LongAddresses;
    std::vector<std::shared_ptr<UdpLink>> m_Links;
    std::vector<std::unique_ptr<BadLine>> m_BadLines;
    UdpLimits m_Limits;
    bool m_bLetsInLater;
    uint32_t m_LastService = 0;
    std::map<uint32_t, uint32_t> m_ThrownOut; // addresses, and when

    std::mutex m_Mutex; // of the next two
    std::vector<UdpOrder> m_Orders;
    std::vector<UdpArrival> m_Arrivals;
    std::atomic<size_t> m_WaitingBytes = 0;

    int m_Wake = -1;
    std::atomic<bool> m_bStop = false;
    std::thread m_Thread;
};

} // namespace engine
