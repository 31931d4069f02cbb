// Besieges programs of ours on this machine. First a host, with what strangers might ask of it. Then a match server: a match
// begins with honest guests and rogues, who do what rogues might do, each for a moment. The guests must not notice, and one whose
// line broke must still get back in.
//
// It happens in a network of its own, for which root or a system that lets anybody open one is enough.
//
//   ./build/siege                 two minutes; 0 when all held
//   ./build/siege --places        only the machines of a host, of which one falls
//   ./build/siege --moving        only a host who changes his game while others fly
//   ./build/siege --match         only the match server
#include "apps/siege/attacks.h"
#include "apps/siege/host_siege.h"
#include "apps/siege/moving_siege.h"
#include "apps/siege/own_network.h"
#include "apps/siege/places_siege.h"
#include "apps/siege/program.h"
#include "apps/siege/visitor.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "game/match/network/network_command.h"
#include "game/match/network/network_object_events.h"
#include "game/match/network/network_object_manager.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <functional>
#include <thread>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;
using namespace game;

namespace {

constexpr int c_Players = 6;            // an honest one, one who comes and goes, and rogues
constexpr long c_MostGrowth = 64 << 10; // kB that the server may need more than before

struct Siege {
    int port;
    std::deque<Visitor> visitors;
    int nextAddress = 10; // each attack comes from somewhere else
    std::string rogue;    // under whose name it is done, where it takes a player
    int aircraft = 0;     // his
    int sent = 0;

    void Step(const std::function<void()>& i_Do, Visitor& io_Guest) {
        i_Do();
        for (Visitor& visitor : visitors) visitor.Service();
        io_Guest.AskForTime();
        io_Guest.Service();
    }
    void Let(double i_Seconds, const std::function<void()>& i_Do, Visitor& io_Guest) {
        for (double end = Clock::realtime() + i_Seconds; Clock::realtime() < end;) {
            Step(i_Do, io_Guest);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    }
    Visitor& Come() { return visitors.emplace_back(nextAddress, port); }
    // The rogue comes back into the match as anybody would whose line broke, and then does this.
    void AsPlayer(const std::function<void(Visitor&)>& i_Do) {
        if (visitors.empty() || visitors.back().IsThrownOut())
            visitors.emplace_back(nextAddress, port, rogue).RememberAircraft(aircraft);
        Visitor& player = visitors.back();
        if (player.IsAdmitted())
            i_Do(player);
        else
            player.Greet();
    }
};

void SendNoise(Siege& s, Visitor& io_Player) {
    NetDataWriter noise;
    for (int i = Random::Shared().Range(0, 60); i > 0; --i) noise(uint8_t(Random::Shared().Range(0, 256)));
    io_Player.Send(noise, uint8_t(Random::Shared().Range(0, UdpTransport::c_Door + 1)));
    ++s.sent;
}
void SendDatagrams(Siege& s) {
    static const int s_Socket = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(uint16_t(s.port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    for (int i = 0; i < 100; ++i) {
        uint8_t bytes[200];
        for (uint8_t& byte : bytes) byte = uint8_t(Random::Shared().Next());
        sendto(s_Socket, bytes, size_t(Random::Shared().Range(0, 200)), 0, reinterpret_cast<sockaddr*>(&to), sizeof to);
        ++s.sent;
    }
}

// What whoever wants a connection says first. He never answers what the server replies.
std::string Greeting() {
    struct {
        uint16_t who = htons(uint16_t(int(ENET_PROTOCOL_MAXIMUM_PEER_ID) | int(ENET_PROTOCOL_HEADER_FLAG_SENT_TIME))),
                 sent = 0;
        ENetProtocolConnect connect{};
    } greeting;
    ENetProtocolConnect& connect = greeting.connect;
    connect.header = {uint8_t(int(ENET_PROTOCOL_COMMAND_CONNECT) | int(ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE)), 0xff,
                      htons(1)};
    connect.incomingSessionID = connect.outgoingSessionID = 0xff;
    connect.mtu = htonl(ENET_PROTOCOL_MINIMUM_MTU);
    connect.windowSize = htonl(ENET_PROTOCOL_MAXIMUM_WINDOW_SIZE);
    connect.channelCount = htonl(UdpTransport::c_Door + 1);
    connect.packetThrottleInterval = htonl(ENET_PEER_PACKET_THROTTLE_INTERVAL);
    connect.connectID = Random::Shared().Next();
    return {reinterpret_cast<const char*>(&greeting), sizeof greeting};
}
// Each from another address and port, which are made up as far as the server can see.
void GreetUnderFalseNames(Siege& s) {
    constexpr int c_EachSecond = 1000, c_AtOnce = 50;
    static const double s_Began = Clock::realtime();
    const int due = int((Clock::realtime() - s_Began) * c_EachSecond) - s.sent;
    for (int i = std::min(due, c_AtOnce); i > 0; --i, ++s.sent) {
        const Socket nobody(SOCK_DGRAM, Random::Shared().Range(1 << 8, 1 << 22)); // he will hear no answer
        nobody.Connect(s.port);
        nobody.Say(Greeting());
    }
}
// One household has more addresses than a match server has places, and knocks from each of them.
void KnockFromEveryRoom(Siege& s) {
    constexpr int c_Networks = 17, c_Each = 34, c_AtOnce = 4;
    static std::deque<int> s_Sockets;
    if (s_Sockets.empty())
        for (int i = 0; i < c_Networks * c_Each; ++i) {
            sockaddr_in6 from{
                .sin6_family = AF_INET6, .sin6_port = 0, .sin6_flowinfo = 0, .sin6_addr = {}, .sin6_scope_id = 0};
            char address[64];
            std::snprintf(address, sizeof address, "2001:db8:5:%x::1", i % c_Networks);
            if (i < c_Networks) OwnNetwork::AddAddress(address);
            inet_pton(AF_INET6, address, &from.sin6_addr);
            const int number = socket(AF_INET6, SOCK_DGRAM | SOCK_CLOEXEC, 0);
            if (bind(number, reinterpret_cast<const sockaddr*>(&from), sizeof from) != 0)
                return; // and nothing was sent
            s_Sockets.push_back(number);
        }
    sockaddr_in6 to{.sin6_family = AF_INET6,
                    .sin6_port = htons(uint16_t(s.port)),
                    .sin6_flowinfo = 0,
                    .sin6_addr = in6addr_loopback,
                    .sin6_scope_id = 0};
    for (int i = 0; i < c_AtOnce; ++i, ++s.sent) {
        const int number = s_Sockets[size_t(s.sent) % s_Sockets.size()];
        const std::string greeting = Greeting();
        sendto(number, greeting.data(), greeting.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    }
}

// Real addresses, from each of which somebody comes through the whole greeting, says the key, and then nothing more. They begin with
// as many as there are places.
void SayTheKeyAndFallSilent(Siege& s) {
    constexpr int c_Addresses = 16, c_First = 100, c_AtOnce = 20, c_Places = 512, c_EachSecond = 300;
    static const double s_Began = Clock::realtime();
    const int due = c_Places + int((Clock::realtime() - s_Began) * c_EachSecond) - s.sent;
    for (int i = std::min(due, c_AtOnce); i > 0; --i, ++s.sent)
        s.visitors.emplace_back(c_First + s.sent % c_Addresses, s.port);
    while (!s.visitors.empty() && (s.visitors.front().IsIn() || s.visitors.size() > c_Places)) s.visitors.pop_front();
}

struct Attack {
    const char* name;
    std::function<void(Siege&)> run; // some hundred times a second
    float delay = 150;               // ms one way, with which somebody must get in meanwhile
};
const Attack c_Attacks[] = {
    {"connections that say nothing",
     [](Siege& s) {
         if (s.visitors.size() < 200) s.Come();
         s.sent = int(s.visitors.size());
     }},
    {"a new client each time",
     [](Siege& s) {
         for (Visitor& visitor : s.visitors)
             if (visitor.IsIn() && !visitor.IsKnown()) visitor.Identify();
         while (!s.visitors.empty() && (s.visitors.front().IsKnown() || s.visitors.front().IsThrownOut()))
             s.visitors.pop_front();
         if (s.visitors.size() < 20) s.Come();
         ++s.sent;
     }},
    {"a trigger pulled a thousand times a frame",
     [](Siege& s) {
         s.AsPlayer([&](Visitor& player) {
             for (int i = 0; i < 1000 && !player.IsThrownOut(); ++i) {
                 uint8_t event = i % 2 ? NetworkObjectEventId::MACHINE_GUNS_REQUEST_START_FIRE
                                       : NetworkObjectEventId::MACHINE_GUNS_REQUEST_STOP_FIRE;
                 player.Tell(NetworkChannel::NETWORK_OBJECT, NetworkObjectMessage::EVENT, false,
                             int32_t(player.aircraft()), event, false);
                 ++s.sent;
             }
         });
     }},
    {"events of a megabyte for everybody",
     [](Siege& s) {
         s.AsPlayer([&](Visitor& player) {
             if (s.sent >= 100) return;
             NetDataWriter event;
             event(NetworkObjectMessage::EVENT, false, int32_t(player.aircraft()),
                   NetworkObjectEventId::AIRCRAFT_GROUND_COLLISION, true, int32_t(1));
             event.PutBytes(std::string(1 << 20, 'x').data(), 1 << 20);
             player.Send(event, NetworkChannel::NETWORK_OBJECT);
             ++s.sent;
         });
     }},
    {"a pilot who has the own aircraft taken away for a new one",
     [](Siege& s) {
         s.AsPlayer([&](Visitor& player) {
             if (!player.aircraft() || ++s.sent % 20 != 0) return;
             player.Tell(NetworkChannel::NETWORK_OBJECT, NetworkObjectMessage::DESTROY, int32_t(player.aircraft()));
         });
     }},
    {"noise from a player", [](Siege& s) { s.AsPlayer([&](Visitor& player) { SendNoise(s, player); }); }},
    {"datagrams of noise", SendDatagrams},
    {"one house that knocks from 578 addresses", KnockFromEveryRoom},
    {"a thousand greetings a second from nobody", GreetUnderFalseNames},
    {"sixteen addresses that say the key and fall silent", SayTheKeyAndFallSilent, 300},
};

bool Report(const char* i_What, bool i_bGood, const std::string& i_Details) {
    std::printf("%s  %-60s %s\n", i_bGood ? "ok  " : "FAIL", i_What, i_Details.c_str());
    std::fflush(stdout);
    return i_bGood;
}

// All of them until that is so; false when it takes longer.
bool PlayUntil(std::deque<Visitor>& io_Visitors, double i_Seconds, const std::function<bool()>& i_IsDone) {
    for (double end = Clock::realtime() + i_Seconds; Clock::realtime() < end && !i_IsDone();) {
        for (Visitor& visitor : io_Visitors) {
            visitor.Service();
            visitor.Greet();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return i_IsDone();
}
bool GetIn(Visitor& io_Guest, double i_Seconds, const std::function<void()>& i_Meanwhile) {
    for (double end = Clock::realtime() + i_Seconds; Clock::realtime() < end && !io_Guest.IsAdmitted();) {
        i_Meanwhile();
        io_Guest.Service();
        io_Guest.Greet();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return io_Guest.IsAdmitted();
}
std::string NameOfPlayer(int i_Number) {
    return "player " + std::to_string(i_Number);
}

} // namespace

int main(int argc, char** argv) {
    const std::string only = argc == 2 ? argv[1] : "";
    if (argc > 2 || (argc == 2 && only != "--places" && only != "--moving" && only != "--match")) {
        std::printf(
            "Besieges a host and a match server on this machine for two minutes. --places: only machines fall. "
            "--moving: only a host changes his game. --match: only the match server.\n");
        return 2;
    }
    if (const std::string why = OwnNetwork::Enter(); !Report("a network of its own", why.empty(), why)) return 1;
    enet_initialize();
    constexpr int port = 21000; // Linux gives none of these to lines that go out
    const std::string programs = std::filesystem::path(argv[0]).parent_path();
    if (only == "--places") return LoseAPlace(programs, port, &Report) ? 0 : 1;
    if (only == "--moving") return FlyWhileTheHostChanges(programs, port, &Report) ? 0 : 1;
    bool bHeld = true;
    if (only.empty()) {
        bHeld &= BesiegeHost(programs, port, &Report);
        bHeld &= LoseAPlace(programs, port, &Report);
        bHeld &= FlyWhileTheHostChanges(programs, port + 100, &Report);
    }
    Program server(programs, "server",
                   {"--lan", "--port", std::to_string(port), "--players", std::to_string(c_Players)});
    AwaitServer(server, port);
    std::deque<Visitor> players;
    for (int i = 0; i < c_Players; ++i) players.emplace_back(1, port, NameOfPlayer(i));
    auto all = [&](auto i_Has) { return std::all_of(players.begin(), players.end(), i_Has); };
    const bool bFlying = PlayUntil(players, 60, [&] { return all([](Visitor& v) { return v.aircraft() != 0; }); });
    if (!Report("a match begins for those who come", bFlying && server.IsRunning(), "")) return 1;

    std::vector<int> aircraft;
    for (const Visitor& player : players) aircraft.push_back(player.aircraft());
    while (players.size() > 1) players.pop_back(); // without a word; their places wait for them
    Visitor& guest = players.front();
    Siege peace{port, {}};
    peace.Let(
        0.5, [] {}, guest);
    const long before = server.kilobytes();
    int address = 10, rogue = 2;
    for (const Attack& attack : c_Attacks) {
        Siege siege{port, {}, address++, NameOfPlayer(rogue), aircraft[size_t(rogue)]};
        if (++rogue == c_Players) rogue = 2;
        guest.ForgetAnswers();
        siege.Let(
            0.9, [&] { attack.run(siege); }, guest);
        const double waited = guest.slowestAnswer();
        const long growth = server.kilobytes() - before;
        char details[200];
        std::snprintf(details, sizeof details, "%d sent, the guest waited %.0f ms at most, the server grew by %ld kB",
                      siege.sent, waited * 1000, growth);
        int taken = 0;
        for (const Visitor& visitor : siege.visitors) taken += visitor.lostAircraft();
        bool bOpen = true;
        const LineQuality far{.delay = attack.delay}, near;
        for (const auto& [from, line] : {std::pair("127.0.0.2", far), std::pair(OwnNetwork::c_Guest, near)}) {
            Visitor back(from, port, NameOfPlayer(1), "", line);
            bOpen &= GetIn(back, 5, [&] { siege.Step([&] { attack.run(siege); }, guest); });
        }
        if (!bOpen) std::printf("      Who lost the line does not get back in.\n");
        bHeld &= Report(attack.name,
                        bOpen && siege.sent > 0 && server.IsRunning() && !guest.IsThrownOut() &&
                            waited < c_LongestWait && growth < c_MostGrowth && taken == 0,
                        details);
    }
    if (!bHeld) std::printf("What the server said lies in out/siege_*.log\n");
    return bHeld ? 0 : 1;
}
