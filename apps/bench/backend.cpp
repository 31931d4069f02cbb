// The way of the game's data: documents as they arrive, up to the catalogues; and questions to the shipped backend.
#include "backend/hosting/backend_host.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/hosted_backend.h"
#include "game/player/application_context.h"
#include "game/records/nested_text.h"
#include "game/requests/functions/player.h"
#include "game/requests/request_builder.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/match/matchmaking_players.h"
#include "game/titledata/datasets.h"

#include <benchmark/benchmark.h>

#include <atomic>
#include <filesystem>
#include <thread>

using namespace engine;
using namespace framework;

namespace {

// The process id in the folder's name keeps two runs at the same time apart. The constructor still
// empties the folder first, since an earlier process may have had the same id, so each instance
// begins with a new player.db.
struct Services : TestWorld {
    std::string folder = (std::filesystem::temp_directory_path() / ("bench_" + std::to_string(getpid()))).string();
    std::shared_ptr<backend::EmbeddedBackend> server;
    Services() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        server = std::make_shared<backend::EmbeddedBackend>(folder + "/player.db", "content/documents");
        PlayFabClient::SetTransport(server);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        game::ApplicationContext::InitializeMain();
    }
    // This body runs before the members are destroyed, so the folder goes while server still
    // exists.
    ~Services() { std::filesystem::remove_all(folder); }
};

void TitleData(benchmark::State& state) {
    Services services;
    // The text is made once, before the loop, so only reading it is timed. Its size also gives the
    // bytes per second.
    const std::string file = services.server->content().TitleDataFile();
    auto datasets = game::ApplicationContext::datasetsMain();
    for (auto _ : state) {
        // The order matters: the parsed documents go into the current title data first, and
        // InitLocalData then builds the datasets again in every iteration.
        CurrentTitleData()->LoadDataFrom(Json::Parse(file));
        datasets->InitLocalData();
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(file.size()));
}
BENCHMARK(TitleData)->Name("title data to joined catalogues")->Unit(benchmark::kMicrosecond);

// The baseline for TitleData: the same text, parsed without filling any catalogue. The time
// between the two is what storing and joining cost.
void TitleDataAlone(benchmark::State& state) {
    Services services;
    const std::string file = services.server->content().TitleDataFile();
    for (auto _ : state) {
        Json all = Json::Parse(file);
        // Each member's value is itself JSON kept as text, so it takes a second parse.
        // DoNotOptimize keeps the compiler from dropping results that nobody uses.
        for (const auto& [key, text] : all.members()) benchmark::DoNotOptimize(Json::Parse(text.AsText()));
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(file.size()));
}
BENCHMARK(TitleDataAlone)->Name("title data to joined catalogues, reading alone")->Unit(benchmark::kMicrosecond);

// One at a time, as fast as the queue lets them through.
struct BusyLine : Services {
    LogCapture silence; // the queue tells about each call
    BusyLine() {
        game::CloudScriptExecutionLayer::InitializeMain();
        CurrentTitleData()
            ->GetEntry(ZoName("CloudScriptConfig"))
            ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
        ZoPlayFabManager::LoginWithDeviceIdMain("bench", true, nullptr, nullptr);
    }
    // Times one question after another. i_Ask gets a flag by reference and has to see that it
    // becomes true once the answer is there. Until then frames run, so a question that is never
    // answered would keep the loop going forever.
    template <class F>
    void Measure(benchmark::State& state, F i_Ask) {
        for (auto _ : state) {
            // The captured lines are dropped in each iteration, or they would pile up with the
            // number of calls.
            silence.lines.clear();
            // The flag lives for one iteration only. That is enough for callbacks that hold a
            // reference to it, because the iteration does not end before the answer.
            bool bAnswered = false;
            i_Ask(bAnswered);
            while (!bAnswered) Run(1);
        }
        state.SetItemsProcessed(state.iterations());
    }
};
void Calls(benchmark::State& state) {
    // The unnamed BusyLine lives until the end of the whole statement, and so through all of
    // Measure.
    BusyLine().Measure(state, [](bool& o_bAnswered) {
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            "Handlers.forceProcessNotifications", Json::Object(), false, [&](const Json&) { o_bAnswered = true; },
            nullptr, "bench");
    });
}
BENCHMARK(Calls)->Name("a function call through the whole queue")->Unit(benchmark::kMicrosecond);

void Requests(benchmark::State& state) {
    // Kept outside the lambda, so that the request stays alive while Measure runs frames until the
    // answer. The next iteration replaces it, when it is already answered.
    game::RequestPtr request;
    BusyLine().Measure(state, [&](bool& o_bAnswered) {
        request = game::RequestBuilderHelper::BuildInvisibleRequest<game::CloudScriptResult>(
            game::PlayFabHandlers::BeNotifications::ForceProcess, Json::Object(),
            [&](game::IRequest&) { o_bAnswered = true; });
        request->Execute();
    });
}
BENCHMARK(Requests)->Name("a function call as a request, with all that is around it")->Unit(benchmark::kMicrosecond);

// The same question to a backend in this process, and to one behind its own program's server. Both answer on this machine.
struct Host {
    // The flag and the port stand before the thread on purpose: members are initialized in this
    // order, and the thread starts at once and uses both.
    std::atomic<bool> bStop = false;
    std::atomic<int> port = 0;
    std::thread thread{[this] {
        backend::EmbeddedBackend backend(":memory:", "content/documents");
        backend::BackendHost host(backend, {});
        // The port is published only when the host is constructed, and 0 means that it is not
        // there yet. The flag is looked at between two calls of Work, so stopping waits for the
        // current one to return.
        for (port = host.port(); !bStop;) host.Work(10);
    }};
    Host() {
        while (!port) std::this_thread::yield();
    }
    // The flag has to be set before the join, or the thread would never leave its loop. The
    // backend and its host are locals of the thread and are gone when the join returns.
    ~Host() {
        bStop = true;
        thread.join();
    }
};
// Logs in once over the given line, then sends i_AtOnce calls per iteration and runs frames until
// all have answered. The time of an iteration is that of the whole batch, while the items count
// single calls: with 16 at once, 100 iterations are 1,600 items.
void Ask(benchmark::State& state, BackendTransport& io_Line, int i_AtOnce) {
    TestWorld world;
    std::vector<std::string> tickets;
    const Json login = Json::Object({{"CustomId", "bench"}, {"CreateAccount", true}});
    auto onLogin = [&](const Json& i_Result, PlayFabErrorPtr) {
        tickets.push_back(i_Result["SessionTicket"].AsText());
    };
    io_Line.Send("LoginWithCustomID", "", login, onLogin);
    while (tickets.empty()) Loop::Frame(0.001);
    const Json request =
        Json::Object({{"FunctionName", "Handlers.forceProcessNotifications"}, {"FunctionParameter", Json::Object()}});
    for (auto _ : state) {
        // Each answer lowers this local by reference. The wait below keeps it alive until the last
        // of the batch has come.
        int waiting = i_AtOnce;
        for (int i = 0; i < i_AtOnce; ++i)
            io_Line.Send("ExecuteCloudScript", tickets[0], request, [&](const Json&, PlayFabErrorPtr) { --waiting; });
        while (waiting) Loop::Frame(0.001);
    }
    state.SetItemsProcessed(state.iterations() * i_AtOnce);
}
void CallHere(benchmark::State& state) {
    backend::EmbeddedBackend backend(":memory:", "content/documents");
    Ask(state, backend, 1);
}
// Real time, as for the host below: there the work is done in another thread, which the CPU time
// of the main thread would not show.
BENCHMARK(CallHere)->Name("a call to the backend in this process")->Unit(benchmark::kMicrosecond)->UseRealTime();
void CallHost(benchmark::State& state) { // at most 1.5 ms more; 1,000 calls a second from 16 players
    // Declared before the line, so it is destroyed after it: the server outlives its client.
    Host host;
    HostedBackend line(HostedBackend::BaseAddress("127.0.0.1:" + std::to_string(host.port)));
    Ask(state, line, int(state.range(0)));
}
BENCHMARK(CallHost)
    ->Name("a call to the backend of a host, players at once")
    ->Arg(1)
    ->Arg(16)
    ->Unit(benchmark::kMicrosecond)
    ->UseRealTime();

// A whole player as a match server gets him, and the same record as JSON.
game::MmPlayerData MakePilot() {
    game::MmPlayerData pilot;
    for (int i = 0; i < 5; ++i) {
        game::MmAircraft& aircraft = pilot.aircrafts.emplace_back();
        aircraft.equip.equip = {.id = "fumk2",
                                .engine = {"engine_merlin", 2},
                                .fuselage = {"fuselage_light", 3},
                                .armor = {"armor_steel", 4},
                                .guns = {{"browning", "g1", 5}, {"browning", "g2", 6}},
                                .armaments = {{"bomb_250", "r1", 2}, {"bomb_250", "r2", 2}}};
        aircraft.skinId = "default";
        aircraft.traits = {0.25f, {{"speed", 1.5f}, {"turn", 0.5f}}};
    }
    pilot.consumables = {"wep", "shield"};
    pilot.additionalData.name = "Anna Vogler";
    return pilot;
}
void ReadPilot(benchmark::State& state) {
    // Both texts are written before the loop from equal players, so only reading is measured.
    const std::string nested = game::WriteNested(MakePilot()), json = engine::ToJson(MakePilot()).Write();
    for (auto _ : state) {
        // Argument 0 reads the JSON, 1 the nested text.
        if (state.range(0))
            benchmark::DoNotOptimize(game::ReadNested<game::MmPlayerData>(nested));
        else {
            game::MmPlayerData pilot;
            engine::ReadJson(Json::Parse(json), pilot);
            benchmark::DoNotOptimize(pilot);
        }
    }
}
BENCHMARK(ReadPilot)
    ->Name("a player as a match server reads him, from JSON and as nested text")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond);

void Scheduled(benchmark::State& state) { // the menu queues a lot when it opens: no frame may stutter
    TestWorld world;
    game::RequestsScheduler::InitializeMain();
    for (auto _ : state) {
        for (int i = 0; i < 200; ++i) {
            auto request = std::make_shared<game::ScheduledCustomActionRequest>(nullptr);
            // Priorities run from 0 to 6 and repeat, so the requests do not arrive in the order of
            // their priority.
            request->priority = i % 7;
            game::RequestsScheduler::PushRequestMain(request);
        }
        world.Run(1);
        // One frame has to take all 200. Otherwise the bench reports an error, since a time for
        // part of the work would mislead.
        if (game::RequestsScheduler::scheduledRequestsCountMain()) state.SkipWithError("some are left");
    }
}
BENCHMARK(Scheduled)->Name("frame, 200 scheduled requests")->Unit(benchmark::kMicrosecond);

} // namespace
