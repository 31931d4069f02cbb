#include "apps/siege/moving_siege.h"

#include "apps/siege/pilot.h"
#include "apps/siege/program.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/text/host_port.h"
#include "engine/text/household.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/web/web_server.h"
#include "framework/backend/host_proof.h"
#include "framework/backend/hosted_backend.h"
#include "game/records/match_results.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <stop_token>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr const char *c_Folder = "out/moving", *c_Game = "out/moving/game", // what he keeps, and his programs
                                                   *c_SecretFile = "out/moving/host/server_secret";
constexpr const char *c_Short = "127.0.0.1", *c_Long = "::1"; // both lead to the proxy, and to his matches
constexpr int c_LeastAnswers = 5;                             // of a match, while its host is away

// Asks the host for whoever comes, and says for whom. Each sort of address is that of another house.
class Proxy {
public:
    explicit Proxy(int i_HostPort)
        : m_Line(i_HostPort, 1),
          m_Server(0,
                   [this](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
                       m_Line.ComeThroughProxy(IsLongAddress(i_Question.Address()) ? "2001:db8:9::9" : "203.0.113.9");
                       const std::string ticket = framework::HostedBackend::c_TicketHeader;
                       const Stranger::Answer answer = m_Line.Post(i_Question.path, i_Question.body,
                                                                   ticket + ": " + i_Question.Header(ticket.c_str()));
                       i_Reply({int(answer.status ? answer.status : 502), answer.body});
                   }),
          m_Thread([this] {
              while (!m_bStop) m_Server.Work(20);
          }) {}
    ~Proxy() {
        m_bStop = true;
        m_Thread.join();
    }
    int port() const { return m_Server.port(); }

private:
    Stranger m_Line;
    WebServer m_Server;
    std::atomic<bool> m_bStop = false;
    std::thread m_Thread;
};

// The programs with documents of their own, which can be changed.
void CopyGame(const std::string& i_Programs) {
    fs::remove_all(c_Folder);
    fs::create_directories(std::string(c_Game) + "/content");
    for (const char* program : {"backend", "server"})
        fs::copy_file(i_Programs + "/" + program, std::string(c_Game) + "/" + program);
    for (const auto& part : fs::directory_iterator(Assets::root())) {
        const fs::path copy = std::string(c_Game) + "/content/" + part.path().filename().string();
        if (part.path().filename() == "documents")
            fs::copy(part, copy, fs::copy_options::recursive);
        else
            fs::create_symlink(fs::absolute(part), copy);
    }
}
bool ChangeADocument() {
    const std::string file = std::string(c_Game) + "/content/documents/Configs.json";
    std::string text;
    const bool bRead = Files::Read(file, text);
    const std::string changed = Replace(text, "\"GetTimeCooldown\": 600", "\"GetTimeCooldown\": 601");
    return bRead && changed != text && Files::Write(file, changed);
}

std::unique_ptr<Program> Open(int i_Port) {
    auto host = std::make_unique<Program>(
        fs::absolute(c_Game), "backend",
        std::vector<std::string>{"--data", c_Folder, "--port", std::to_string(i_Port), "--address",
                                 std::string(c_Short) + "," + c_Long, "--match-ports", std::to_string(i_Port + 1),
                                 "--matches", "2"},
        "moving_host");
    AwaitHost(*host, i_Port);
    return host;
}

std::string ProofAt(const std::string& i_Address, int i_Port) {
    const auto proof = framework::HostProof::Ask(
        framework::HostedBackend::BaseAddress(HostInUrl(i_Address) + ":" + std::to_string(i_Port)));
    for (const double end = Clock::realtime() + 5; Clock::realtime() < end && !proof.IsReady();) Loop::Frame();
    return proof.IsReady() ? proof.value().key : "";
}

bool PlayFor(std::deque<Pilot>& io_Pilots, double i_Seconds) { // true as soon as both fly
    for (const double end = Clock::realtime() + i_Seconds; Clock::realtime() < end;) {
        for (Pilot& pilot : io_Pilots) pilot.Step();
        if (std::ranges::all_of(io_Pilots, &Pilot::IsFlying)) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

// They fly on, however long that takes.
void PlayDuring(std::deque<Pilot>& io_Pilots, const std::function<void()>& i_Do) {
    const std::jthread flying([&](const std::stop_token& i_Stop) {
        while (!i_Stop.stop_requested()) {
            for (Pilot& pilot : io_Pilots) pilot.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    });
    i_Do();
}

// A match that somebody else leads or flies: it ends only after the host has changed.
struct BegunMatch {
    Stranger server, flyer, alone;
    Json data; // the number of those with which it began

    BegunMatch(int i_Port, const std::string& i_Secret) : server(i_Port, 1), flyer(i_Port, 2), alone(i_Port, 3) {
        server.Login(i_Secret + "_77");
        flyer.Login("led by a server");
        alone.Login("alone at home");
        Json answer;
        Json::TryParse(server
                           .Post("/call/GetTitleData", R"({"Keys": ["ServerConfigs"]})",
                                 std::string(framework::HostedBackend::c_TicketHeader) + ": " + server.ticket())
                           .body,
                       answer);
        const Json configs = answer["result"]["Data"]["ServerConfigs"];
        data = (configs.IsText() ? Json::Parse(configs.AsText()) : configs)[0]["TDVersion"];
        const Json player = Json::Object({{"playerId", flyer.id()}});
        Ask(server, "StartBattle_Server", {{"matchId", "led"}, {"playerList", Json::Array({player})}});
        Ask(alone, "StartBattle_Client", {{"matchId", "alone"}});
    }
    Json Ask(Stranger& io_Who, const char* i_Function, std::vector<std::pair<std::string, Json>> i_Parameters) {
        Json parameters = Json::Object({{"tdVersion", data}});
        for (const auto& [key, value] : i_Parameters) parameters.Set(key, value);
        return io_Who.Ask(i_Function, parameters);
    }
    bool IsToldOfChange() { return data.AsInt() && !Ask(flyer, "Activities.refresh", {}).IsObject(); }
    int64_t End() { // what it brings
        game::GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "own";
        game::PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(flyer.id());
        player.counts.destroyedAircrafts = 5;
        player.counts.damageDealt = 5000;
        const int64_t before = flyer.Wealth();
        Ask(server, "EndBattleServer", {{"matchId", "led"}, {"mST", 1000}, {"mET", 1300}, {"res", results.ToJson()}});
        flyer.Ask("CollectBattle", Json::Object()); // after a new start
        return flyer.Wealth() - before;
    }
    bool EndAlone() { return Ask(alone, "EndBattleClient", {{"matchId", "alone"}}).IsObject(); }
};

} // namespace

bool FlyWhileTheHostChanges(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report) {
    CopyGame(i_Programs);
    const std::unique_ptr<Program> host = Open(i_Port);
    std::string secret;
    std::ifstream(c_SecretFile) >> secret;
    const Proxy proxy(i_Port);
    const std::string key = ProofAt(c_Short, proxy.port());
    bool bGood = i_Report("a host behind a proxy is known by either address",
                          !key.empty() && ProofAt(c_Long, proxy.port()) == key, "");

    std::deque<Pilot> pilots;
    for (const char* address : {c_Short, c_Long})
        pilots.emplace_back(proxy.port(), address, std::string("pilot from ") + address).Search();
    const bool bFlying = PlayFor(pilots, 120);
    Stranger moved(proxy.port(), c_Long);
    const bool bHisOwn = moved.Login(std::string("pilot from ") + c_Short) && moved.id() == pilots[0].id();
    bGood &= i_Report("one with IPv4 and one with IPv6 fly together",
                      bFlying && bHisOwn && pilots[0].port() == pilots[1].port() && pilots[0].server() == c_Short &&
                          pilots[1].server() == c_Long,
                      pilots[0].server() + " and " + pilots[1].server());

    std::unique_ptr<BegunMatch> match;
    std::unique_ptr<Program> again;
    bool bChanged = false, bTold = false, bAlone = false;
    int64_t paid = 0;
    PlayDuring(pilots, [&] {
        match = std::make_unique<BegunMatch>(i_Port, secret);
        host->End();
    });
    for (Pilot& pilot : pilots) pilot.ForgetAnswers();
    PlayDuring(pilots, [&] {
        bChanged = ChangeADocument();
        again = Open(i_Port);
    });
    const bool bAnswered =
        std::ranges::all_of(pilots, [](const Pilot& pilot) { return pilot.answers() >= c_LeastAnswers; });
    PlayDuring(pilots, [&] {
        bTold = match->IsToldOfChange();
        bAlone = match->EndAlone();
        paid = match->End();
    });
    const bool bFlyOn = bAnswered && std::ranges::all_of(pilots, &Pilot::IsFlying);
    bGood &= i_Report("a host who changes his game while they fly", bChanged && bTold && bAlone && paid > 0 && bFlyOn,
                      "a match from before brings " + std::to_string(paid) + (bAlone ? "" : ", and one alone nothing") +
                          (bTold ? "" : ", and nobody hears of the change") + (bFlyOn ? "" : ", and others fall out"));
    return bGood;
}
