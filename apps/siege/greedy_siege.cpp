// Strangers who take more than their share of a host.
#include "apps/siege/attacks.h"
#include "apps/siege/stranger.h"
#include "backend/population/population.h"
#include "engine/time/clock.h"
#include "game/records/match_results.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <thread>

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;

// --- lines

static sockaddr_in At(int i_Address, int i_Port) {
    return {.sin_family = AF_INET,
            .sin_port = htons(uint16_t(i_Port)),
            .sin_addr = {htonl(INADDR_LOOPBACK - 1 + uint32_t(i_Address))},
            .sin_zero = {}};
}
Socket::Socket(int i_Type, int i_From) : m_Number(socket(AF_INET, i_Type | SOCK_CLOEXEC, 0)) {
    const sockaddr_in from = At(i_From, 0);
    bind(m_Number, reinterpret_cast<const sockaddr*>(&from), sizeof from);
}
Socket::~Socket() {
    close(m_Number);
}
void Socket::Connect(int i_Port) const {
    const sockaddr_in to = At(1, i_Port);
    connect(m_Number, reinterpret_cast<const sockaddr*>(&to), sizeof to);
}
void Socket::Say(std::string_view i_Text) const {
    send(m_Number, i_Text.data(), i_Text.size(), MSG_NOSIGNAL);
}
std::string Socket::Hear(int i_Milliseconds) const {
    pollfd ready{m_Number, POLLIN, 0};
    char text[2048];
    const ssize_t count = poll(&ready, 1, i_Milliseconds) == 1 ? recv(m_Number, text, sizeof text, 0) : 0;
    return {text, size_t(std::max<ssize_t>(count, 0))};
}
bool Socket::IsClosed() const {
    char byte;
    const ssize_t count = recv(m_Number, &byte, 1, MSG_PEEK | MSG_DONTWAIT);
    return count == 0 || (count < 0 && errno != EAGAIN);
}

static std::string InMilliseconds(double i_Seconds) {
    return std::to_string(int(i_Seconds * 1000)) + " ms";
}

// --- what they do

Outcome ReadAllPilots(HostSiege& s) {
    constexpr long c_MostGrowth = 48 << 10; // kB
    constexpr int c_Lines = 4, c_Each = 4000;
    const long before = s.host->kilobytes();
    std::atomic<int> read = 0;
    std::deque<std::thread> lines;
    for (int i = 0; i < c_Lines; ++i)
        lines.emplace_back([&, i] {
            Stranger line(s.port, 31);
            line.Login("reader");
            for (int k = 0; k < c_Each; ++k) {
                const std::string id = backend::Population::IdOf(i * c_Each + k);
                read += line.Ask("PublicPlayerProfile.getPublicProfile", Json::Object({{"playFabPlayerId", id}}))
                            .IsObject();
            }
        });
    for (std::thread& line : lines) line.join();
    const long grown = s.host->kilobytes() - before;
    return {read > c_Each && grown < c_MostGrowth,
            std::to_string(read) + " pages; the host takes " + std::to_string(grown) + " kB more"};
}

// Each line says a byte a second and never ends its question.
Outcome HoldAllLines(HostSiege& s) {
    constexpr int c_Addresses = 28, c_Each = 40;
    constexpr double c_Longest = 18; // s
    std::deque<Socket> lines;
    auto open = [&](int i_Address) {
        lines.emplace_back(SOCK_STREAM, i_Address).Connect(s.port);
        lines.back().Say("POST /call/GetTime HTTP/1.1\r\nHost: x\r\nContent-Length: 9999\r\n\r\n{");
    };
    const double began = Clock::realtime();
    for (int i = 0; i < c_Addresses * c_Each; ++i) open(100 + i % c_Addresses);
    double slowest = 0;
    bool bServed = true;
    while (Clock::realtime() - began < c_Longest) {
        for (const Socket& line : lines) line.Say(" ");
        Stranger newcomer(s.port, c_Honest), server(s.port, 1);
        bServed &= newcomer.Post("/call/GetTime", "{}").status != 0;
        bServed &= server.Post("/server/ask", "{}", "Server-Secret: " + s.secret).status == 200;
        slowest = std::max({slowest, newcomer.slowest(), server.slowest()});
        std::this_thread::sleep_for(std::chrono::seconds(1));
    }
    const auto held = std::count_if(lines.begin(), lines.end(), [](const Socket& line) { return !line.IsClosed(); });
    return {
        bServed && slowest < c_LongestWait && held == 0,
        "newcomers waited " + InMilliseconds(slowest) + " at most; " + std::to_string(held) + " lines are still held"};
}

static bool EnterByCode(Stranger& io_Who, const std::string& i_Code) {
    const Json request = Json::Object({{"AndroidDeviceId", "machine of " + i_Code}, {"Code", i_Code}});
    return io_Who.Post("/call/LoginWithDeviceCode", request.Write()).status == 200;
}
static std::string CodeOf(const HostSiege& s, const char* i_Player) {
    Stranger owner(s.port, c_Honest);
    owner.Login(i_Player);
    return owner.Ask("AccountLinking.makeDeviceCode", Json::Object())["code"].AsText();
}

// Each of them is refused soon, and nobody else.
Outcome GuessFromEverywhere(HostSiege& s) {
    constexpr int c_Strangers = 120, c_Each = 10;
    Stranger crowd(s.port, 1), honest(s.port, 1);
    for (int i = 0; i < c_Strangers * c_Each; ++i) {
        crowd.ComeThroughProxy("198.51.100." + std::to_string(i % c_Strangers));
        EnterByCode(crowd, std::string(12, char('A' + i % 8)));
    }
    honest.ComeThroughProxy("203.0.113.62");
    return {EnterByCode(honest, CodeOf(s, "owner in a crowd")),
            std::to_string(c_Strangers * c_Each) + " wrong codes, and a good one"};
}

// A proxy says for whom it asks. Whoever comes from elsewhere and says so is not believed.
Outcome HideBehindAProxy(HostSiege& s) {
    Stranger guesser(s.port, 1), liar(s.port, 32), honest(s.port, 1);
    for (int i = 0; i < 20; ++i) {
        guesser.ComeThroughProxy("198.51.100." + std::to_string(i) + ", 203.0.113.60"); // the first he has made up
        EnterByCode(guesser, std::string(12, char('A' + i % 8)));
        liar.ComeThroughProxy("198.51.100." + std::to_string(i));
        EnterByCode(liar, std::string(12, char('A' + i % 8)));
    }
    honest.ComeThroughProxy("203.0.113.61");
    const std::string code = CodeOf(s, "owner behind a proxy");
    if (EnterByCode(guesser, code) || EnterByCode(liar, code)) return {false, "he may guess for ever"};
    return {EnterByCode(honest, code), "his neighbour's code is good all the same"};
}

AloneAtHome::AloneAtHome(HostSiege& s) : m_Liar(std::make_unique<Stranger>(s.port, 33)), m_Began(Clock::realtime()) {
    m_Liar->Login("alone");
    m_Liar->Ask("StartBattle_Client", Json::Object({{"matchId", "at home"}}));
}
AloneAtHome::~AloneAtHome() = default;

Outcome AloneAtHome::Report() {
    constexpr double c_Shortest = 47; // s
    while (Clock::realtime() - m_Began < c_Shortest) std::this_thread::sleep_for(std::chrono::milliseconds(200));
    game::GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.winnerTeamName = "own";
    game::PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(m_Liar->id());
    player.counts.destroyedAircrafts = 24;
    player.counts.damageDealt = 1e6f;
    const int64_t before = m_Liar->Wealth();
    m_Liar->Ask("EndBattleClient",
                Json::Object({{"matchId", "at home"}, {"mST", 1000}, {"mET", 1300}, {"res", results.ToJson()}}));
    m_Liar->Ask("CollectBattle", Json::Object());
    const int64_t paid = m_Liar->Wealth() - before;
    const Json table = m_Liar->Ask("GetRankLeaderboard", Json::Object());
    const int trophies = table["Leaderboard"]["myPlayerEntry"]["score"].AsInt(-1);
    return {paid > 0 && trophies == 0, "his victory is paid with " + std::to_string(paid) + ", and brings " +
                                           std::to_string(trophies) + " trophies"};
}

static bool MayLead(Stranger& io_Server) {
    return io_Server.Ask("StartBattle_Server", Json::Object({{"matchId", "led"}, {"playerList", Json::Array()}}))
        .IsObject();
}
std::string LeadMatches(HostSiege& s) {
    Stranger server(s.port, 1);
    server.Login(s.secret + "_77");
    return MayLead(server) ? server.ticket() : "";
}
Outcome LeadWithAnOldWord(HostSiege& s, const std::string& i_OldTicket) {
    Stranger today(s.port, 1), yesterday(s.port, 1);
    yesterday.TakeTicket(i_OldTicket);
    const bool bStillIn = yesterday.Ask("Activities.refresh", Json::Object()).IsObject();
    today.Login(s.secret + "_77");
    return {!i_OldTicket.empty() && MayLead(today) && !MayLead(yesterday),
            bStillIn ? "he still has an account, and leads nothing" : "he is out"};
}
