/*
 * Drives UdpManagers against each other on one machine and compares what their callbacks recorded
 * with what had to happen. An End writes down what its manager tells it. A Pair holds two of them
 * and a counted clock, which Pass moves on in steps of 5 ms while it calls Service and Poll, so
 * that a minute of silence need not be waited for. Some tests crowd the server with raw ENet hosts
 * or bare sockets beside the Pair. The last two wait in real time instead.
 */
#include "engine/udp/udp.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "engine/udp/datagram.h"
#include "engine/udp/long_addresses.h"
#include "engine/udp/transport.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>
#include <chrono>
#include <thread>

using namespace engine;

namespace {

// Keeps its callbacks as plain data. Every connection and every end adds a piece to told, such as
// "connected 0. ClosedByPeer 0. ", so one comparison checks the events, their order and the peers'
// numbers together. Reliable messages are kept by channel, unreliable ones in a single list.
struct End : UdpListener {
    UdpManager udp{*this};
    std::vector<int32_t> received[8], unreliable;
    std::string told;
    bool bHoldAtMessage = false;

    std::string asker;
    bool OnConnectionRequest(const std::string& i_Key, const std::string& i_Address) override {
        asker = i_Address;
        return i_Key == "key";
    }
    void OnPeerConnected(UdpPeer& p) override { told += "connected " + std::to_string(p.id()) + ". "; }
    void OnPeerDisconnected(UdpPeer& p, const DisconnectInfo& i) override {
        told += NameOf(i.reason) + " " + std::to_string(p.id()) + ". ";
    }
    // Reads the leading number only, so whatever padding Send added is ignored. With fewer than
    // four bytes Get throws before anything is recorded.
    void OnMessageReceived(UdpPeer&, NetDataReader& r, uint8_t i_Channel, DeliveryMethod i_Method) override {
        (i_Method == DeliveryMethod::Unreliable ? unreliable : received[i_Channel]).push_back(r.Get<int32_t>());
        if (bHoldAtMessage) udp.Hold();
    }
    // Goes to all peers of this end. i_More pads the message behind its number: 5000 makes it 5004
    // bytes, too much for one ordinary datagram, so it has to travel in pieces.
    void Send(int32_t i_Number, uint8_t i_Channel = 0, DeliveryMethod i_Method = DeliveryMethod::ReliableOrdered,
              size_t i_More = 0) {
        NetDataWriter w;
        w.Put(i_Number);
        w.PutBytes(std::string(i_More, 'x').data(), i_More);
        udp.SendToAll(w, i_Channel, i_Method);
    }
};

// A busy machine delivers datagrams to itself late, and the counted time of a test would run away meanwhile. They stay in their
// order, so what was sent before this one is there when it comes.
class Delivery {
public:
    // Ties a socket to itself: bind with port 0 takes any free port, getsockname tells which one,
    // and connect makes it the target of send. The order matters, as the port is not known before
    // the bind.
    Delivery() {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        auto* plain = reinterpret_cast<sockaddr*>(&address);
        const bool bReady =
            !bind(m_Socket, plain, size) && !getsockname(m_Socket, plain, &size) && !connect(m_Socket, plain, size);
        if (!bReady) throw UdpError("no datagrams on this machine");
    }
    ~Delivery() { close(m_Socket); }
    // Blocks until the byte it sent has come back. If the send failed nothing would ever come, so
    // recv is tried only after a success.
    void Wait() const {
        char byte = 0;
        if (send(m_Socket, &byte, 1, 0) == 1) recv(m_Socket, &byte, 1, 0);
    }

private:
    const int m_Socket = socket(AF_INET, SOCK_DGRAM, 0);
};

// A server and a client whose time is counted, not waited for.
struct Pair {
    const Delivery delivery;
    End server, client;
    uint32_t now = 1000;

    explicit Pair(LineQuality i_Line = {}, UdpLimits i_Limits = {}, bool i_bLetsInLater = false) {
        server.udp.Start({.bLocalOnly = true, .bByHand = true, .limits = i_Limits, .bLetsInLater = i_bLetsInLater});
        // The client's line alone is made bad. It works on datagrams both ways, so a delay of 40
        // adds 80 ms to a trip there and back. It has to be set before Connect.
        client.udp.line = i_Line;
        client.udp.Start({.bLocalOnly = true, .bByHand = true});
    }
    void Connect(const char* i_Key = "key", const char* i_Address = "127.0.0.1") {
        client.udp.Connect(i_Address, server.udp.port(), i_Key);
    }
    // Each step serves the server, then the client, and polls both afterwards; the waits between
    // let the datagrams of one side arrive before the other side looks. Times are rounded up to
    // whole steps: Pass(12) makes three and moves the clock by 15. The sum now + i_Milliseconds
    // must not pass the end of 32 bits, or the loop would end at once. Without i_bServerPolls the
    // server still answers its peers, but its main thread seems to sleep.
    void Pass(int i_Milliseconds, bool i_bServerPolls = true) {
        for (uint32_t until = now + uint32_t(i_Milliseconds); now < until; now += 5) {
            if (server.udp.IsRunning()) server.udp.Service(now);
            delivery.Wait();
            client.udp.Service(now);
            delivery.Wait();
            if (i_bServerPolls) server.udp.Poll();
            client.udp.Poll();
        }
    }
};

// What a channel must have received when nothing was lost, doubled or swapped: Numbers(3) is 0, 1,
// 2.
std::vector<int32_t> Numbers(int32_t i_Count) {
    std::vector<int32_t> numbers;
    for (int32_t i = 0; i < i_Count; ++i) numbers.push_back(i);
    return numbers;
}

} // namespace

// The refused attempt uses up the client's number 0, so the good one is 1 there. The server made
// no peer of the refused one, and its first is 0. The two ends therefore count differently for the
// same connection.
TEST(Udp, ConnectsWithTheRightKeyOnly) {
    Pair pair;
    pair.Connect("wrong");
    pair.Pass(200);
    EXPECT_EQ(pair.client.told, "ConnectionRefused 0. ");
    pair.Connect();
    pair.Pass(200);
    EXPECT_EQ(pair.client.told, "ConnectionRefused 0. connected 1. ");
    EXPECT_EQ(pair.server.told, "connected 0. ");
    pair.client.Send(7, 3);
    // Asked for before any time has passed since the Send, so the message is still on its way. The
    // server must get the 7 first and learn of the end afterwards.
    pair.client.udp.DisconnectAll();
    pair.Pass(200);
    EXPECT_EQ(pair.server.received[3], std::vector<int32_t>{7}) << "what was sent before the end arrives";
    EXPECT_EQ(pair.server.told, "connected 0. ClosedByPeer 0. ");
    EXPECT_EQ(pair.client.told, "ConnectionRefused 0. connected 1. ClosedHere 1. ");
    EXPECT_THROW(pair.client.udp.Connect("localhost", 1, ""), UdpError);
    End other;
    EXPECT_THROW(other.udp.Start({.port = pair.server.udp.port(), .bLocalOnly = true}), UdpError)
        << "the port is taken";
}

TEST(Udp, ABadLineKeepsTheOrder) {
    // Not much worse: now and then an answer would be lost so often in a row that the peer counts as gone.
    Pair pair(LineQuality::FromText("loss 0.04 doubled 0.1 delay 40 jitter 40"));
    pair.Connect();
    pair.Pass(3000);
    // One message of each kind goes out every 10 ms, while the jitter of 40 ms is longer than that
    // gap, so later datagrams overtake earlier ones. Channel 0 carries long messages and channel 5
    // does not: each has to keep its own order.
    for (int32_t i = 0; i < 200; ++i) {
        pair.server.Send(i, 0, DeliveryMethod::ReliableOrdered, i % 50 == 0 ? 5000 : 0); // some go in pieces
        pair.server.Send(i, 5);
        pair.client.Send(i, 0, DeliveryMethod::Unreliable, i % 50 == 0 ? 5000 : 0);
        pair.Pass(10);
    }
    // Time for what was lost to be sent again, perhaps several times over.
    pair.Pass(20000);
    EXPECT_EQ(pair.client.received[0], Numbers(200));
    EXPECT_EQ(pair.client.received[5], Numbers(200));
    auto& unreliable = pair.server.unreliable;
    // With a loss of 0.04 some 8 of 200 should be missing: a list of all 200 would mean that the
    // line lost nothing. The order has to be looked at before the sort, which then puts equal
    // numbers side by side for adjacent_find.
    EXPECT_GT(unreliable.size(), 150u);
    EXPECT_LT(unreliable.size(), 200u);
    EXPECT_FALSE(std::is_sorted(unreliable.begin(), unreliable.end()));
    std::sort(unreliable.begin(), unreliable.end());
    EXPECT_EQ(std::adjacent_find(unreliable.begin(), unreliable.end()), unreliable.end()) << "none twice";
    // Stops the test here if the connection has ended, since the next line would follow a null
    // pointer.
    ASSERT_TRUE(pair.client.udp.firstPeer()) << pair.client.told;
    // Passes from 75 to 165 ms. The delay alone makes 80 of it, there and back.
    EXPECT_NEAR(pair.client.udp.firstPeer()->latency(), 120, 45);
}

TEST(Udp, LongAddressesServeAsWell) {
    if (!LongAddresses(0, true).IsThere()) GTEST_SKIP() << "this system has none";
    for (const char* quality : {"", "loss 0.04 delay 40"}) { // and behind a bad line
        Pair pair(LineQuality::FromText(quality));
        pair.Connect("key", "::1");
        pair.Pass(3000);
        EXPECT_EQ(pair.server.told, "connected 0. ");
        EXPECT_TRUE(pair.server.asker.starts_with("[::1]:")) << pair.server.asker;
        for (int32_t i = 0; i < 50; ++i) {
            pair.server.Send(i, 0, DeliveryMethod::ReliableOrdered, i % 10 == 0 ? 5000 : 0);
            pair.client.Send(i, 2);
            pair.Pass(10);
        }
        pair.Pass(30000); // much longer than silence may last
        EXPECT_EQ(pair.client.received[0], Numbers(50));
        EXPECT_EQ(pair.server.received[2], Numbers(50));
        pair.client.udp.DisconnectAll();
        pair.Pass(2000);
        EXPECT_EQ(pair.server.told, "connected 0. ClosedByPeer 0. ");
    }
}

// A manager started without a port gets any free one. The same number must still be free among the
// long addresses afterwards, which the last line tries by asking for exactly that one.
TEST(Udp, WhoOnlyConnectsNeedsNoCertainPort) {
    if (!LongAddresses(0, true).IsThere()) GTEST_SKIP() << "this system has none";
    End other;
    other.udp.Start({.bLocalOnly = true});
    EXPECT_TRUE(LongAddresses(other.udp.port(), true).IsThere()) << "another program has that one";
}

TEST(Udp, ASleepingMainThreadLosesNothing) {
    Pair pair;
    pair.Connect();
    pair.Pass(100);
    pair.server.bHoldAtMessage = true;
    for (int32_t i = 0; i < 3; ++i) pair.client.Send(i);
    // A minute in which the server is served but never polled: the connection must hold, and the
    // three messages must wait.
    pair.Pass(60000, false);
    EXPECT_TRUE(pair.server.received[0].empty());
    EXPECT_TRUE(pair.client.udp.firstPeer()->IsConnected());
    pair.server.udp.Poll();
    EXPECT_EQ(pair.server.received[0], Numbers(1)) << "the callback held the rest back";
    // Four steps mean four polls. Each hands over one message, because the callback holds again
    // every time, and two are still waiting.
    pair.Pass(20);
    EXPECT_EQ(pair.server.received[0], Numbers(3));
    // Leaves without a word to the peers, so the client can find out by the silence alone. Hence
    // TimedOut and not ClosedByPeer.
    pair.server.udp.Stop(false);
    pair.Pass(15000);
    EXPECT_EQ(pair.client.told, "connected 0. TimedOut 0. ");
    EXPECT_FALSE(pair.client.udp.firstPeer());
}

// In one round only the client sleeps for 13 s, while the server goes on without an answer to its
// message; the client must learn within 3 s of waking that the connection is gone. In the other
// round both clocks jump by 13 s at once, as when nobody was served, and the connection must go
// on.
TEST(Udp, WhoWakesUpLearnsSoonWhetherHisLineStillStands) {
    for (const bool bBothSlept : {false, true}) {
        Pair pair;
        pair.Connect();
        pair.Pass(1000);
        pair.server.Send(1);
        const uint32_t woken = pair.now + 13000;
        for (; !bBothSlept && pair.now < woken; pair.now += 5) {
            pair.server.udp.Service(pair.now);
            pair.server.udp.Poll();
        }
        pair.now = woken;
        pair.Pass(3000);
        EXPECT_EQ(pair.client.told, bBothSlept ? "connected 0. " : "connected 0. TimedOut 0. ");
        pair.Pass(20000);
        EXPECT_EQ(pair.client.udp.firstPeer() != nullptr, bBothSlept);
    }
}

// The server is not served for 3.5 s while the client keeps sending. The clock stands at 4000 when
// this begins and moves by 5, so the client sends at 4000, 4500 and so on to 7000: seven messages
// without an answer. Four seconds after the server is back the smoothed latency must be below 200
// ms again, without a lasting mark of the pause.
TEST(Udp, AnOutageThatIsOverIsSoonForgotten) {
    Pair pair;
    pair.Connect();
    auto play = [&](int i_Seconds) {
        for (int tenth = 0; tenth < 10 * i_Seconds; ++tenth) {
            pair.server.Send(0, 0, DeliveryMethod::Unreliable);
            if (tenth % 5 == 0) pair.client.Send(0);
            pair.Pass(100);
        }
    };
    play(3);
    const UdpPeer& server = *pair.client.udp.firstPeer();
    EXPECT_LT(server.latency(), 100);
    for (const uint32_t back = pair.now + 3500; pair.now < back; pair.now += 5) { // only the client lives on
        if (pair.now % 500 == 0) pair.client.Send(0);
        pair.client.udp.Service(pair.now);
        pair.client.udp.Poll();
    }
    play(4);
    EXPECT_EQ(pair.client.told, "connected 0. ");
    EXPECT_LT(server.latency(), 200);
}

// Ten messages a second are allowed, but measured over some seconds. So 40 at once pass, and 40
// more at one each 100 ms pass as well, which makes 80. Another 100 at once are too many: fewer
// than 60 of them may get through before the client is thrown out.
TEST(Udp, WhoSendsTooMuchIsThrownOut) {
    Pair pair({}, {.messages = 10, .longestMessage = 1000});
    pair.Connect();
    pair.Pass(100);
    for (int32_t i = 0; i < 40; ++i) pair.client.Send(i); // a hitch, and all at once
    pair.Pass(100);
    for (int32_t i = 40; i < 80; ++i) {
        pair.client.Send(i);
        pair.Pass(100);
    }
    EXPECT_EQ(pair.server.received[0], Numbers(80));
    for (int32_t i = 0; i < 100; ++i) pair.client.Send(i);
    pair.Pass(100);
    EXPECT_LT(pair.server.received[0].size(), 140u);
    EXPECT_EQ(pair.server.told, "connected 0. SentTooMuch 0. ");
    // The address has to wait, so an attempt right away is refused; after 10 s it is taken again.
    pair.Connect();
    pair.Pass(100);
    EXPECT_EQ(pair.client.told, "connected 0. ClosedByPeer 0. ConnectionRefused 1. ");
    pair.Pass(10000);
    pair.Connect();
    pair.Pass(100);
    size_t before = pair.server.received[0].size();
    pair.client.Send(7, 0, DeliveryMethod::ReliableOrdered, 2000);
    pair.Pass(1000);
    EXPECT_EQ(pair.server.received[0].size(), before) << "too long to be taken";
    pair.server.Send(7, 0, DeliveryMethod::ReliableOrdered, 2000);
    pair.Pass(100);
    EXPECT_EQ(pair.client.received[0].size(), 1u) << "the limit is for strangers";
}

TEST(Udp, WhoSaysNothingMakesRoomForWhoDoes) {
    constexpr int c_Addresses = 20, c_Each = 32; // more than there are places
    for (const bool bAnswers : {false, true}) {  // some made up their addresses, others take part up to the first word
        Pair pair;
        pair.Connect();
        pair.Pass(100);
        std::vector<std::unique_ptr<ENetHost, decltype(&enet_host_destroy)>> crowd;
        // Moves the Pair and the crowd on together. Hosts that are never served send their
        // greeting, by the flush below, but never answer the server's reply.
        auto pass = [&](int i_Milliseconds) {
            for (int i = 0; i < i_Milliseconds; i += 5) {
                pair.Pass(5);
                for (const auto& host : crowd)
                    if (bAnswers) enet_host_service(host.get(), nullptr, 0);
            }
        };
        for (int i = 0; i < c_Addresses; ++i) {
            ENetAddress from{}, to{};
            enet_address_set_host_ip(&from, ("127.0.0." + std::to_string(20 + i)).c_str());
            enet_address_set_host_ip(&to, "127.0.0.1");
            to.port = enet_uint16(pair.server.udp.port());
            ENetHost* host = crowd.emplace_back(enet_host_create(&from, c_Each, 1, 0, 0), &enet_host_destroy).get();
            for (int k = 0; k < c_Each; ++k) enet_host_connect(host, &to, 1, 0);
            enet_host_flush(host);
            pass(20);
        }
        // A slow line is the harder case: the newcomer needs 300 ms for each trip there and back,
        // and must keep his place in the crowd that long.
        pair.client.udp.line = LineQuality::FromText("delay 150");
        pair.Connect();
        pass(1000);
        EXPECT_EQ(pair.client.told, "connected 0. connected 1. ") << bAnswers;
        EXPECT_EQ(pair.server.told, "connected 0. connected 1. ") << bAnswers;
    }
}

// They know the key, which is the same in every copy of a game.
TEST(Udp, WhoOnlyKnowsTheKeyMakesRoomUntilHeIsLetIn) {
    constexpr int c_Addresses = 16, c_Each = 32, c_Between = 3; // ms; together they have as many as there are places
    for (const bool bLetsInLater : {true, false}) {
        Pair pair({}, {}, bLetsInLater);
        pair.Connect();
        pair.Pass(100);
        pair.server.udp.firstPeer()->LetIn();
        std::vector<std::unique_ptr<ENetHost, decltype(&enet_host_destroy)>> crowd;
        ENetAddress to{};
        enet_address_set_host_ip(&to, "127.0.0.1");
        to.port = enet_uint16(pair.server.udp.port());
        for (int i = 0; i < c_Addresses; ++i) {
            ENetAddress from{};
            enet_address_set_host_ip(&from, ("127.0.0." + std::to_string(20 + i)).c_str());
            crowd.emplace_back(enet_host_create(&from, 2 * c_Each, UdpTransport::c_Door + 1, 0, 0), &enet_host_destroy);
        }
        int come = 0;
        // Starts one attempt for each 3 ms on the clock, with a catch-up at first: at 1100 it
        // makes 367 at once. Attempts go round the 16 hosts, and each host uses its 64 peers in
        // turn, so from the 1025th on a slot is reset without telling the server. Who gets
        // connected says the key on the door channel, as a real client would.
        auto pass = [&](int i_Milliseconds) {
            for (const uint32_t until = pair.now + uint32_t(i_Milliseconds); pair.now < until;) {
                for (; come * c_Between < int(pair.now); ++come) {
                    ENetHost& host = *crowd[size_t(come % c_Addresses)];
                    enet_peer_reset(&host.peers[size_t(come / c_Addresses) % host.peerCount]);
                    enet_host_connect(&host, &to, UdpTransport::c_Door + 1, 0);
                }
                for (const auto& host : crowd)
                    for (ENetEvent event; enet_host_service(host.get(), &event, 0) > 0;)
                        if (event.type == ENET_EVENT_TYPE_CONNECT)
                            enet_peer_send(event.peer, UdpTransport::c_Door,
                                           enet_packet_create("key", 3, ENET_PACKET_FLAG_RELIABLE));
                        else if (event.type == ENET_EVENT_TYPE_RECEIVE)
                            enet_packet_destroy(event.packet);
                pair.Pass(5);
            }
        };
        pass(2500);
        EXPECT_GT(pair.server.udp.peers().size(), 400u);
        // Reads as: somebody lost his place exactly when bLetsInLater is set.
        EXPECT_EQ(pair.server.told.find("ConnectionFailed") == std::string::npos, !bLetsInLater)
            << "elsewhere nobody who has the key loses his place";
        if (!bLetsInLater) continue;
        pair.client.udp.line = LineQuality::FromText("delay 300");
        pair.Connect();
        pass(5000); // he has yet to prove who he is, which may take several answers
        EXPECT_EQ(pair.client.told, "connected 0. connected 1. ");
        for (int32_t i = 0; i < 3; ++i) pair.client.Send(i);
        pass(1000);
        // One Send goes to both peers of the client, so the server hears each number once over the
        // old connection and once over the new.
        EXPECT_EQ(pair.server.received[0], (std::vector<int32_t>{0, 1, 2, 0, 1, 2})) << "both are heard";
    }
}

// The library takes such a greeting, though nobody who means it leaves out when it was sent.
TEST(Udp, GreetingsThatNobodyMeansTakeNoPlace) {
    constexpr int c_Addresses = 20, c_Each = 32; // more than there are places
    ENetProtocolConnect connect{};
    connect.header = {uint8_t(int(ENET_PROTOCOL_COMMAND_CONNECT) | int(ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE)), 0xff,
                      htons(1)};
    connect.incomingSessionID = connect.outgoingSessionID = 0xff;
    connect.mtu = htonl(ENET_PROTOCOL_MINIMUM_MTU);
    connect.windowSize = htonl(ENET_PROTOCOL_MAXIMUM_WINDOW_SIZE);
    connect.channelCount = htonl(1);
    std::string greeting = "\x0f\xff";
    // Appended with its size, since the struct holds zero bytes that would end a C string.
    greeting.append(reinterpret_cast<const char*>(&connect), sizeof connect);

    Pair pair;
    pair.now = 0xb0000000; // as on most days: the clock is a part of the date
    pair.Pass(5);
    // Sends 640 greetings, 32 from each of 20 addresses. Each socket is closed right after its one
    // datagram, so nobody is there to take the server's answer.
    for (int i = 0; i < c_Addresses * c_Each; ++i) {
        ENetAddress from{}, to{};
        enet_address_set_host_ip(&from, ("127.0.0." + std::to_string(20 + i / c_Each)).c_str());
        enet_address_set_host_ip(&to, "127.0.0.1");
        to.port = enet_uint16(pair.server.udp.port());
        const ENetSocket socket = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
        enet_socket_bind(socket, &from);
        const ENetBuffer buffer{greeting.data(), greeting.size()};
        enet_socket_send(socket, &to, &buffer, 1);
        enet_socket_destroy(socket);
        if (i % c_Each == 0) pair.Pass(5);
    }
    pair.client.udp.line = LineQuality::FromText("delay 150");
    pair.Connect();
    pair.Connect();
    pair.Pass(800);
    EXPECT_EQ(pair.server.told, "connected 0. connected 1. ");
}

// One byte where the listener reads four: Take throws inside the callback. That has to cost this
// message alone, so the 5 sent behind it still arrives and the reason is in the log.
TEST(Udp, AShortMessageIsDroppedWhole) {
    Pair pair;
    pair.Connect();
    pair.Pass(100);
    LogCapture log;
    NetDataWriter broken;
    broken.Put(uint8_t(1));
    pair.client.udp.SendToAll(broken, 0, DeliveryMethod::ReliableOrdered);
    pair.client.Send(5);
    pair.Pass(50);
    EXPECT_EQ(pair.server.received[0], std::vector<int32_t>{5});
    EXPECT_TRUE(log.Contains("the message ends too early"));
}

TEST(Udp, TheThreadsDoTheSame) {
    End server, client;
    server.udp.Start({.bLocalOnly = true});
    client.udp.Start({.bLocalOnly = true});
    client.udp.Connect("127.0.0.1", server.udp.port(), "key");
    // Gives up after 5000 rounds of at least 1 ms, so a fault shows as a failed expectation and
    // not as a test that hangs.
    auto wait = [&](auto i_Until) {
        for (int i = 0; i < 5000 && !i_Until(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            server.udp.Poll();
            client.udp.Poll();
        }
    };
    wait([&] { return !client.told.empty() && !server.told.empty(); });
    for (int32_t i = 0; i < 1000; ++i) client.Send(i);
    wait([&] { return server.received[0].size() == 1000; });
    EXPECT_EQ(server.received[0], Numbers(1000));
    client.udp.Stop();
    wait([&] { return server.told.find("Closed") != std::string::npos; });
    EXPECT_EQ(server.told, "connected 0. ClosedByPeer 0. ");
}

TEST(Udp, EchoesTellTheDistance) {
    TestWorld world;
    EchoServer server;
    // Zero means that no word has come yet, which the loop below relies on; -1 is the word for no
    // answer in time. The callbacks write into these by reference, so they must outlive them.
    double near = 0, nobody = 0, another = 0;
    SendForEcho({"127.0.0.1"}, server.port(), "ping", 5000, [&](double ms) { near = ms; });
    SendForEcho({"127.0.0.1"}, 1, "ping", 50, [&](double ms) { nobody = ms; });
    // The length is given because the text begins with a zero byte, where a plain literal would
    // already end.
    SendForEcho({"127.0.0.1"}, server.port(), std::string("\0ping", 5), 50, [&](double ms) { another = ms; });
    for (int i = 0; i < 5000 && (near == 0 || nobody == 0 || another == 0); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        world.Run();
    }
    EXPECT_GT(near, 0);
    EXPECT_EQ(nobody, -1);
    EXPECT_EQ(another, -1) << "the answer of another such server: it would answer this one, too, and so on";
}
