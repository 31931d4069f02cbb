// Messages between machines over UDP: reliable and in order on each of 8 channels, or unreliable.
//
//   struct Server : UdpListener {                                   // all callbacks come from inside Poll()
//       bool OnConnectionRequest(const std::string& i_Key, const std::string&) override { return i_Key == c_Key; }
//       void OnMessageReceived(UdpPeer& i_Peer, NetDataReader& i_Reader, uint8_t, DeliveryMethod) override { ... }
//       UdpManager udp{*this};
//   };
//   server.udp.Start({.port = 42637});
//   client.udp.Start();
//   client.udp.Connect("127.0.0.1", 42637, c_Key);
//   ...each frame:  udp.Poll();
//
// A thread of its own answers the peers meanwhile, so a connection survives a main thread that does not poll for a
// while; what arrives waits, in order. Main thread only.
#pragma once

#include "engine/objects/ref.h"
#include "engine/text/enum.h"
#include "engine/udp/wire.h"

#include <memory>

namespace engine {

enum class DeliveryMethod : uint8_t { ReliableOrdered, Unreliable }; // unreliable: any order, never twice
ENUM_NAMES(DeliveryMethod)

enum class DisconnectReason : int32_t {
    ConnectionFailed,
    ConnectionRefused,
    TimedOut,
    ClosedByPeer,
    ClosedHere,
    SentTooMuch
};
ENUM_NAMES(DisconnectReason)

struct DisconnectInfo {
    DisconnectReason reason = DisconnectReason::ConnectionFailed;
    int socketError = 0;                 // the system's number, 0 for none
    std::string socketErrorName() const; // "Success", "Network is unreachable"
};

struct UdpError : std::runtime_error {
    using runtime_error::runtime_error;
};

class UdpManager;
class UdpTransport;
struct UdpArrival;
struct UdpLink;

// The other end of a connection. It ends right after OnPeerDisconnected: hold a Ref.
class UdpPeer : public Tracked {
public:
    int id() const { return m_Id; } // counts up from 0; a manager never gives one twice
    bool IsConnected() const { return m_bConnected; }
    int latency() const;                                     // milliseconds there and back, smoothed
    const std::string& address() const { return m_Address; } // "127.0.0.1:42637"

    // Throws UdpError for one that is not connected, and for a message of more than c_LongestMessage bytes.
    void Send(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method);
    void LetIn();      // he keeps his place from now on: see UdpManager::Settings::bLetsInLater
    void Disconnect(); // after what was sent before; OnPeerDisconnected follows in the next poll
    static constexpr size_t c_LongestMessage = 4 << 20;

private:
    friend class UdpManager;
    UdpPeer(UdpManager& i_Manager, std::shared_ptr<UdpLink> i_Link, int i_Id, std::string i_Address);
    UdpManager& m_Manager;
    std::shared_ptr<UdpLink> m_Link; // shared with the manager's thread
    int m_Id;
    std::string m_Address;
    bool m_bConnected = false, m_bClosed = false;
};

class UdpListener {
public:
    virtual ~UdpListener() = default;
    virtual bool OnConnectionRequest(const std::string& /*i_Key*/, const std::string& /*i_Address*/) { return false; }
    virtual void OnPeerConnected(UdpPeer&) {}
    virtual void OnPeerDisconnected(UdpPeer&, const DisconnectInfo&) {} // a failed attempt ends here too
    virtual void OnMessageReceived(UdpPeer&, NetDataReader&, uint8_t /*i_Channel*/, DeliveryMethod) {}
};

// What a bad line does to datagrams, both ways. Tests and players who want to know set it before connecting; the
// environment variable BAD_LINE ("loss 0.05 doubled 0.01 delay 80 jitter 30") sets it for every manager.
struct LineQuality {
    float loss = 0, doubled = 0; // shares of all datagrams
    float delay = 0, jitter = 0; // milliseconds one way; jitter puts them out of order
    bool IsPerfect() const { return loss <= 0 && doubled <= 0 && delay <= 0 && jitter <= 0; }
    static LineQuality FromText(std::string_view i_Text); // throws FormatError
};

// What each stranger may send here. Who keeps sending more is thrown out, and his address has to wait before it may try
// again. Those whom we connected to are not held to it.
struct UdpLimits {
    float messages = 0, bytes = 0; // a second, over some seconds; 0: as many as come
    size_t longestMessage = 0;     // longer ones never arrive; 0: as long as any may be
};

class UdpManager : public Tracked {
public:
    explicit UdpManager(UdpListener& i_Listener);
    ~UdpManager() override; // stops, and tells the peers

    struct Settings {
        int port = 0;            // 0: any free one
        bool bLocalOnly = false; // reachable from this machine alone
        bool bByHand = false;    // no thread: whoever calls Service says what time it is
        UdpLimits limits{};
        // The key is no secret, and opens the door alone: until LetIn is called a peer may have to make room for newcomers, when
        // there are too many. Otherwise he keeps his place as soon as the key has fitted.
        bool bLetsInLater = false;
    };
    void Start(const Settings& i_Settings); // throws UdpError, such as for a port that is taken
    void Start() { Start(Settings()); }
    void Stop(bool i_bTellPeers = true); // no callbacks; the peers are gone when it returns
    bool IsRunning() const { return m_Transport != nullptr; }
    int port() const;

    static bool IsNumericAddress(const std::string& i_Text); // IPv4 or IPv6
    // The address is such a one. Throws UdpError for another; everything later is told by the callbacks.
    UdpPeer& Connect(const std::string& i_Address, int i_Port, std::string_view i_Key);
    const std::vector<std::unique_ptr<UdpPeer>>& peers() const { return m_Peers; } // connecting ones too
    UdpPeer* firstPeer() const { return m_Peers.empty() ? nullptr : m_Peers.front().get(); }
    void SendToAll(const NetDataWriter& i_Message, uint8_t i_Channel, DeliveryMethod i_Method);
    void DisconnectAll();

    void Poll();
    void Hold() { m_bHold = true; } // for a callback: what else has arrived waits for the next Poll

    void Service(uint32_t i_Milliseconds);

    LineQuality line;

private:
    friend class UdpPeer;
    void Handle(UdpArrival& i_Arrival);

    UdpListener& m_Listener;
    std::unique_ptr<UdpTransport> m_Transport;
    std::vector<std::unique_ptr<UdpPeer>> m_Peers;
    int m_NextId = 0;
    bool m_bHold = false;
};

} // namespace engine
