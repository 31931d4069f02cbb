// The way of the game's data: documents as they arrive, up to the catalogues; and questions to the shipped backend.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "framework/backend/function_queue.h"
#include "game/app/application_context.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace engine;
using namespace framework;

namespace {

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
    ~Services() { std::filesystem::remove_all(folder); }
};

void TitleData(benchmark::State& state) {
    Services services;
    const std::string file = services.server->content().TitleDataFile();
    auto datasets = game::ApplicationContext::datasetsMain();
    for (auto _ : state) {
        CurrentTitleData()->LoadDataFrom(Json::Parse(file));
        datasets->InitLocalData();
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(file.size()));
}
BENCHMARK(TitleData)->Name("title data to joined catalogues")->Unit(benchmark::kMicrosecond);

void TitleDataAlone(benchmark::State& state) {
    Services services;
    const std::string file = services.server->content().TitleDataFile();
    for (auto _ : state) {
        Json all = Json::Parse(file);
        for (const auto& [key, text] : all.members()) benchmark::DoNotOptimize(Json::Parse(text.AsText()));
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(file.size()));
}
BENCHMARK(TitleDataAlone)->Name("title data to joined catalogues, reading alone")->Unit(benchmark::kMicrosecond);

void Calls(benchmark::State& state) {
    Services services;
    CurrentTitleData()
        ->GetEntry(ZoName("CloudScriptConfig"))
        ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
    ZoPlayFabManager::LoginWithDeviceIdMain("bench", true, nullptr, nullptr);
    LogCapture silence; // the queue tells about each call
    for (auto _ : state) {
        silence.lines.clear();
        bool bAnswered = false;
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            "Activities.refresh", Json::Object(), false, [&](const Json&) { bAnswered = true; }, nullptr, "bench");
        while (!bAnswered) services.Run(1);
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(Calls)->Name("a function call through the whole queue")->Unit(benchmark::kMicrosecond);

} // namespace
