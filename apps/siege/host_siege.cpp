#include "apps/siege/host_siege.h"

#include "apps/siege/attacks.h"
#include "apps/siege/stranger.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "game/records/match_results.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>

#include <sys/resource.h>
#include <sys/socket.h>

using namespace engine;

namespace {

constexpr uintmax_t c_MostKept = 8u << 20;       // bytes that one player may leave behind
constexpr const char *c_Folder = "out/besieged", // of the host
    *c_SecretFile = "out/besieged/host/server_secret";

uintmax_t BytesKept() {
    uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(c_Folder))
        if (file.is_regular_file()) bytes += file.file_size();
    return bytes;
}

// --- what strangers do

Outcome ReadItsFiles(HostSiege& s) {
    Stranger rogue(s.port, 20);
    if (rogue.Get("/prod/bundles/offered.txt").body != "for all") return {false, "what it offers does not come"};
    for (const char* path : {"/prod/bundles/../host/server_secret", "/prod/bundles/%2e%2e/host/server_secret",
                             "/prod/bundles/..%2fhost/server_secret", "/prod/bundles/x/../../host/server_secret",
                             "/prod/bundles/../host/players.db", "/prod/bundles//../host/server_secret",
                             "/prod/../documents/Configs.json", "/../../../../../../../../etc/passwd"})
        if (rogue.Get(path).status == 200) return {false, std::string(path) + " is answered"};
    return {true, ""};
}

Outcome SayHalfAQuestion(HostSiege& s) {
    std::deque<Socket> lines;
    for (int i = 0; i < 1100; ++i) {
        lines.emplace_back(SOCK_STREAM, 21).Connect(s.port);
        lines.back().Say("POST /call/GetTime HTTP/1.1\r\nHost: x\r\nContent-Length: 99\r\n\r\n{");
    }
    Stranger newcomer(s.port, c_Honest);
    const bool bServed = newcomer.Post("/call/GetTime", "{}").status != 0 && newcomer.slowest() < c_LongestWait;
    return {bServed, std::to_string(lines.size()) + " lines from one address"};
}

Outcome SendNoise(HostSiege& s) {
    for (int i = 0; i < 300; ++i) {
        const Socket line(SOCK_STREAM, 22);
        line.Connect(s.port);
        std::string noise =
            i % 2 ? "POST /call/GetTime HTTP/1.1\r\nContent-Length: " + std::to_string(i - 50) + "\r\n\r\n" : "";
        for (int byte = Random::Shared().Range(1, 2000); byte > 0; --byte) noise += char(Random::Shared().Next());
        line.Say(noise);
    }
    Stranger rogue(s.port, 22);
    for (const std::string& body :
         {std::string(250'000, '['), std::string("{\"a\":1e999}"), std::string("{\"\\ud800\":")})
        rogue.Post("/call/LoginWithCustomID", body);
    return {true, ""};
}

Outcome SetItOnAnotherBeacon(HostSiege& s) {
    const Socket beacon(SOCK_DGRAM, 23); // looks like one
    beacon.Connect(s.port);
    beacon.Say("ping");
    const std::string answer = beacon.Hear(1000);
    if (answer.empty()) return {false, "it does not tell how far away it is"};
    beacon.Say(answer);
    return {beacon.Hear(200).empty(), ""};
}

// --- what players do

Json Victory(const std::string& i_Match, const std::string& i_Player) {
    game::GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.winnerTeamName = "own";
    results.GetOrAddTeam("own").GetOrAddPlayer(i_Player).counts.destroyedAircrafts = 20;
    return Json::Object({{"matchId", i_Match}, {"mST", 1000}, {"mET", 1300}, {"res", results.ToJson()}});
}
void CollectAll(Stranger& io_Player) {
    for (int call = 0; call < 20 && io_Player.Ask("CollectBattle", Json::Object())["continue"].AsBool(); ++call) {
    }
}
Outcome InventVictories(HostSiege& s) {
    Stranger rogue(s.port, 24);
    if (!rogue.Login("liar")) return {false, "he cannot play at all"};
    const int64_t before = rogue.Wealth();
    constexpr int c_Matches = 200;
    auto report = [&](const std::string& i_Name) {
        for (int i = 0; i < c_Matches; ++i) {
            rogue.Ask("EndBattleClient", Victory(i_Name + std::to_string(i), rogue.id()));
            if (i % 50 == 49) CollectAll(rogue);
        }
    };
    report("invented ");
    for (int i = 0; i < c_Matches; ++i)
        rogue.Ask("StartBattle_Client", Json::Object({{"matchId", "begun " + std::to_string(i)}}));
    report("begun ");
    const int64_t gained = rogue.Wealth() - before;
    return {gained == 0, std::to_string(2 * c_Matches) + " reports brought " + std::to_string(gained)};
}

Outcome LeaveThousandsOfMatchesUnpaid(HostSiege& s) {
    Stranger rogue(s.port, 25);
    if (!rogue.Login("hoarder")) return {false, "he cannot play at all"};
    for (int i = 0; i < 2000; ++i)
        rogue.Ask("EndBattleClient", Json::Object({{"matchId", "match " + std::to_string(i)}}));
    for (int i = 0; i < 20; ++i) { // each is a name of its own
        const std::string id = std::string(250'000, 'x') + std::to_string(i);
        rogue.Ask("StartBattle_Client", Json::Object({{"matchId", id}}));
        rogue.Ask("EndBattleClient", Json::Object({{"matchId", id}}));
    }
    CollectAll(rogue);
    // One thread answers all: for as long as his longest question everybody waits.
    return {rogue.slowest() < c_LongestWait,
            "his longest question took " + std::to_string(int(rogue.slowest() * 1000)) + " ms"};
}

Outcome SendEndlessChoices(HostSiege& s) {
    Stranger rogue(s.port, 26);
    if (!rogue.Login("chooser")) return {false, "he cannot play at all"};
    const uintmax_t before = BytesKept();
    for (int i = 0; i < 200; ++i) {
        const Json choice = Json::Object({{"id", i},
                                          {"type", i % 2 ? "Unheard" : "PublicProfileChanged"},
                                          {"body", Json::Object({{"x", std::string(250'000, 'x')}})}});
        const Json choices = Json::Object({{"entries", Json::Array({choice})}});
        rogue.Ask("Handlers.forceProcessNotifications", Json::Object({{"notifications", choices}}));
    }
    const uintmax_t grown = BytesKept() - before;
    return {grown < c_MostKept, "the host keeps " + std::to_string(grown >> 10) + " kB more"};
}

Outcome BeBornAgainAndAgain(HostSiege& s) {
    Stranger rogue(s.port, 28);
    const uintmax_t before = BytesKept();
    int born = 0;
    for (int i = 0; i < 1000; ++i) born += rogue.Login("child " + std::to_string(i));
    for (int i = 0; i < 2000; ++i) rogue.Login("child 0");
    const uintmax_t grown = BytesKept() - before;
    return {born > 0 && grown < c_MostKept,
            std::to_string(born) + " new players; the host keeps " + std::to_string(grown >> 10) + " kB more"};
}

// Somebody shows a code for his other machine. Whoever has guessed too often is refused with the right one, too.
Outcome GuessTheWayIn(HostSiege& s) {
    Stranger owner(s.port, c_Honest), rogue(s.port, 30);
    if (!owner.Login("owner")) return {false, "he cannot play at all"};
    const std::string code = owner.Ask("AccountLinking.makeDeviceCode", Json::Object())["code"].AsText();
    auto enter = [](Stranger& io_Who, const std::string& i_Code) {
        const Json request = Json::Object({{"AndroidDeviceId", "machine of " + i_Code}, {"Code", i_Code}});
        return io_Who.Post("/call/LoginWithDeviceCode", request.Write());
    };
    const std::string refusal = enter(rogue, "AAAA-AAAA-AAAA").body;
    for (int i = 0; i < 200; ++i)
        if (enter(rogue, std::string(12, char('A' + i % 8))).body != refusal)
            return {false, "guesses tell him something"};
    if (enter(rogue, code).body != refusal) return {false, "he may guess for ever"};
    for (const char* network : {"Facebook", "Apple", "GoogleAccount", "GooglePlayGamesServices"})
        if (rogue
                .Post(std::string("/call/LoginWith") + network,
                      R"({"AccessToken": "x", "IdentityToken": "x", "ServerAuthCode": "x", "CreateAccount": true})")
                .status == 200)
            return {false, std::string("any token opens an account of ") + network};
    return {enter(owner, code).status == 200, "his own code is good all the same"};
}

// The dearest questions that anybody knows, over as many lines as one address gets.
Outcome AskForALot(HostSiege& s) {
    auto many = [](int i_Count, const Json& i_Element) {
        Json list = Json::Array();
        for (int i = 0; i < i_Count; ++i) list.Append(i_Element);
        return list;
    };
    auto choices = [&](const char* i_Type, const Json& i_Body, int i_Count) {
        const Json entry = Json::Object({{"id", 1}, {"type", i_Type}, {"body", i_Body}});
        return Json::Object({{"notifications", Json::Object({{"entries", many(i_Count, entry)}})}});
    };
    const Json player = Json::Object({{"id", "x"}}), aircraft = Json::Object({{"id", "fumk2"}});
    const Json team = Json::Object({{"n", "x"}, {"p", many(20'000, player)}});
    const std::pair<const char*, Json> questions[] = {
        {"EndBattleClient", Json::Object({{"matchId", "long"}, {"res", Json::Object({{"t", Json::Array({team})}})}})},
        {"Handlers.forceProcessNotifications", choices("PublicProfileChanged", Json::Object(), 4000)},
        {"Handlers.forceProcessNotifications",
         choices("EquipsChanged", Json::Object({{"changes", many(14'000, aircraft)}}), 1)},
        {"GetOpponents", Json::Object({{"NumberOfUser", 32}, {"PlayerIdToExclude", many(60'000, "x")}})}};
    std::atomic<bool> bStop = false;
    std::atomic<int> asked = 0;
    std::deque<std::thread> lines;
    for (int i = 0; i < 50; ++i)
        lines.emplace_back([&, i] {
            Stranger line(s.port, 29);
            line.Login("curious " + std::to_string(i % 4));
            for (int k = i; !bStop; ++k, ++asked) line.Ask(questions[k % 4].first, questions[k % 4].second);
        });
    Stranger honest(s.port, c_Honest);
    for (const double end = Clock::realtime() + 2; Clock::realtime() < end;) honest.Post("/call/GetTime", "{}");
    bStop = true;
    for (std::thread& line : lines) line.join();
    // His question waits for one of each line, which on a busy machine takes its time.
    return {honest.slowest() < 3 * c_LongestWait, std::to_string(asked) + " questions; somebody else waited " +
                                                      std::to_string(int(honest.slowest() * 1000)) + " ms at most"};
}

// Match servers as the host knows them: each takes one match and awaits its players.
class Servers {
public:
    Servers(const HostSiege& s, int i_Count) {
        for (int i = 0; i < i_Count; ++i) m_Threads.emplace_back([i, &s, this] { Work(s, i); });
    }
    ~Servers() {
        m_bStop = true;
        for (std::thread& thread : m_Threads) thread.join();
    }
    int taken() const { return m_Taken; }

private:
    void Work(const HostSiege& s, int i_Number) {
        Stranger line(s.port, 1);
        const std::string secret = "Server-Secret: " + s.secret;
        const Json ready = Json::Object({{"name", "besieged " + std::to_string(i_Number)}, {"port", 1}});
        while (!m_bStop) {
            Json match;
            if (!Json::TryParse(line.Post("/server/ready", ready.Write(), secret).body, match) || !match.Has("id"))
                continue;
            ++m_Taken;
            line.Post("/server/active", Json::Object({{"id", match["id"]}}).Write(), secret);
            return;
        }
    }
    std::atomic<bool> m_bStop = false;
    std::atomic<int> m_Taken = 0;
    std::deque<std::thread> m_Threads;
};

struct Searcher {
    Stranger line;
    std::string ticket;
    Searcher(const HostSiege& s, int i_Address, int i_Number) : line(s.port, 1) {
        line.ComeThroughProxy("203.0.113." + std::to_string(i_Address)); // as all do when one stands in front
        line.Login("searcher " + std::to_string(i_Number));
        const char* modes[] = {"gm_dogfight", "gm_koth", "gm_koth_ace", "gm_annihilation", "gm_totaldefense"};
        const Json search =
            Json::Object({{"gameModeId", modes[i_Number / 2]}, {"pvp", i_Number % 2 == 0}}); // none meet
        ticket = line.Ask("AwsStartMatchmaking", search)["ticketId"].AsText();
    }
    std::string status() {
        return line
            .Ask("AwsDescribeMatchmaking",
                 Json::Object({{"ticketId", ticket}}))["awsResponse"]["TicketList"][0]["Status"]
            .AsText();
    }
};
Outcome SearchAndNeverCome(HostSiege& s) {
    constexpr int c_Servers = 5, c_Rogues = 9; // four of them may be kept waiting by one address
    std::deque<Searcher> rogues;
    for (int i = 0; i < c_Rogues; ++i) rogues.emplace_back(s, 27, i);
    Searcher honest(s, c_Honest, c_Rogues);
    const Servers servers(s, c_Servers);
    bool bFound = false;
    for (const double end = Clock::realtime() + 14; Clock::realtime() < end && !bFound;) {
        for (Searcher& rogue : rogues) rogue.status();
        bFound = honest.status() == "COMPLETED";
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
    }
    return {bFound, std::to_string(servers.taken()) + " of " + std::to_string(c_Servers) + " match servers were taken"};
}

struct Attack {
    const char* name;
    Outcome (*run)(HostSiege&);
};
const Attack c_Attacks[] = {
    {"files that lie beside those for players", &ReadItsFiles},
    {"a thousand questions that are never finished", &SayHalfAQuestion},
    {"noise at the host's door", &SendNoise},
    {"two beacons set on each other", &SetItOnAnotherBeacon},
    {"victories that nobody flew", &InventVictories},
    {"thousands of matches left unpaid", &LeaveThousandsOfMatchesUnpaid},
    {"choices as long as a question may be", &SendEndlessChoices},
    {"a thousand new players from one address", &BeBornAgainAndAgain},
    {"codes and tokens that somebody guesses", &GuessTheWayIn},
    {"the dearest questions over many lines", &AskForALot},
    {"players who search and never come", &SearchAndNeverCome},
    {"a reader of all pilots", &ReadAllPilots},
    {"28 addresses that hold all lines", &HoldAllLines},
    {"strangers behind a proxy", &HideBehindAProxy},
    {"codes that a crowd guesses", &GuessFromEverywhere},
};

} // namespace

// Goes on playing while others do what they do.
class HonestPlayer {
public:
    explicit HonestPlayer(int i_Port) : m_Line(i_Port, c_Honest), m_Thread([this] { Play(); }) {}
    ~HonestPlayer() { HasPlayed(); }
    bool HasPlayed() { // without one refusal, and without a long wait
        m_bStop = true;
        if (m_Thread.joinable()) m_Thread.join();
        return m_bServed && m_Line.slowest() < 3 * c_LongestWait; // on a busy machine each attack takes its part
    }

private:
    void Play() {
        m_bServed = m_Line.Login("one who plays");
        while (!m_bStop) {
            m_bServed &= m_Line.Ask("Activities.refresh", Json::Object()).IsObject();
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
        }
    }
    Stranger m_Line;
    std::atomic<bool> m_bStop = false;
    bool m_bServed = false;
    std::thread m_Thread;
};

// A new word is in use from the next start on.
static void Open(HostSiege& s, const std::string& i_Programs) {
    s.host = nullptr; // the port has to be free
    s.host = std::make_unique<Program>(
        i_Programs, "backend",
        std::vector<std::string>{"--port", std::to_string(s.port), "--data", c_Folder, "--bundles",
                                 std::string(c_Folder) + "/bundles", "--matches", "0"});
    AwaitHost(*s.host, s.port);
    std::ifstream(c_SecretFile) >> s.secret;
}

bool BesiegeHost(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096);
    setrlimit(RLIMIT_NOFILE, &files);
    std::filesystem::remove_all(c_Folder);
    const std::string bundles = std::string(c_Folder) + "/bundles";
    std::filesystem::create_directories(bundles);
    std::ofstream(bundles + "/offered.txt") << "for all";

    HostSiege siege{i_Port, "", nullptr};
    Open(siege, i_Programs);
    if (!i_Report("a host opens its doors", siege.host->IsRunning() && !siege.secret.empty(), "")) return false;

    bool bHeld = true;
    auto suffer = [&](const char* i_Name, const std::function<Outcome()>& i_Attack) {
        const double since = Clock::realtime();
        HonestPlayer player(i_Port);
        Outcome outcome = i_Attack();
        const bool bPlays = player.HasPlayed();
        Stranger guest(i_Port, c_Honest);
        const bool bServed = guest.Login("honest") && guest.slowest() < c_LongestWait;
        if (!bPlays) outcome.details += " and who plays already is not served";
        if (!bServed) outcome.details += " and nobody else is served";
        char seconds[32];
        std::snprintf(seconds, sizeof seconds, " (%.1f s)", Clock::realtime() - since);
        bHeld &=
            i_Report(i_Name, outcome.bHeld && bPlays && bServed && siege.host->IsRunning(), outcome.details + seconds);
    };
    AloneAtHome alone(siege);
    for (const Attack& attack : c_Attacks) suffer(attack.name, [&] { return attack.run(siege); });
    suffer("a leader of tables who never flies", [&] { return alone.Report(); });
    const std::string server = LeadMatches(siege);
    std::filesystem::remove(c_SecretFile);
    Open(siege, i_Programs);
    suffer("a match server with yesterday's word", [&] { return LeadWithAnOldWord(siege, server); });
    return bHeld;
}
