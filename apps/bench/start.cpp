// This bench measures the way from the command to the hangar, without a window: the services, the game's data, and the
// whole way that a restart takes. At a real start the program tells the time of each step in its log.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/text/log.h"
#include "framework/backend/client.h"
#include "game/menu/base/main_menu.h"
#include "game/player/application_context.h"
#include "game/startup/restarter.h"
#include "game/startup/services.h"
#include "game/titledata/datasets.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace engine;

namespace {

// Times three ways to get going: starting the services alone, restarting the whole program until
// its menu runs, and initializing the title data with or without its cache. The last two share a
// player who has his own folder, preferences and embedded backend, and who has been through the
// start scene before the timing begins. Frames are run by hand, so waiting means running frames
// until a menu or a callback shows up.
void Services(benchmark::State& state) { // at most 100 ms
    LogCapture silence;
    for (auto _ : state) {
        state.PauseTiming();
        { TestWorld last; }
        state.ResumeTiming();
        game::StartServices(game::Program::Client);
    }
    // The loop makes and destroys a world ahead of each start. This one follows the last start,
    // after which no further round comes.
    TestWorld end;
}
BENCHMARK(Services)->Name("all services of the game")->Unit(benchmark::kMillisecond);

struct Player : TestWorld {
    LogCapture silence;
    // The process id in the name keeps two benches that run at once out of each other's files.
    std::string folder =
        (std::filesystem::temp_directory_path() / ("bench_start_" + std::to_string(getpid()))).string();
    Player() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        std::filesystem::copy(Files::Join(Assets::root(), "documents"), folder + "/documents",
                              std::filesystem::copy_options::recursive);
        // Has to follow the copy: without an option to overwrite, copy throws when a file already
        // exists. Only the copied documents are changed, and the raised limit leaves room for the
        // many requests of a long run.
        Files::Write(folder + "/documents/CloudScriptConfig.json", R"({"common": {"max_requests": "1000000"}})");
        // The order matters: first the folder, then the reload that reads from it, and only then
        // the new value, which a later reload could lose.
        Files::SetPersistentData(folder);
        Preferences::Reload();
        Preferences::SetInt("first_battle_already_done", 1);
        auto server = std::make_shared<backend::EmbeddedBackend>(folder + "/player.db", folder + "/documents");
        server->ServeContent();
        // Set before the start scene is loaded, so that its first requests already go to the
        // embedded backend.
        framework::PlayFabClient::SetTransport(server);
        Scenes::Load("Client_Startup");
        RunToMenu();
    }
    // Runs before the world underneath is torn down. Preferences are reloaded last, when the
    // folder is gone, so that nothing of this player stays in memory for the next benchmark.
    ~Player() {
        framework::PlayFabClient::SetTransport(nullptr);
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
        Preferences::Reload();
    }
    // Returns true as soon as a main menu is found running, and false after 4,000 tries, so a
    // start that hangs cannot hold up the bench forever.
    bool RunToMenu() {
        for (int i = 0; i < 4000; ++i) {
            Run(1);
            if (auto* menu = FindComponent<game::Menu_MainMenu>(); menu && menu->bRunning()) return true;
        }
        return false;
    }
};

void Restart(benchmark::State& state) {
    Player player;
    for (auto _ : state) {
        player.silence.lines.clear();
        game::ApplicationUtils::RestartApp();
        // Runs on a little before the search, because a menu still running from before the restart
        // would end it at once.
        player.Run(2);
        if (!player.RunToMenu()) state.SkipWithError("there is no menu");
    }
}
BENCHMARK(Restart)->Name("a restart, back to the hangar")->Unit(benchmark::kMillisecond);

void TitleData(benchmark::State& state) {
    Player player;
    for (auto _ : state) {
        // Argument 0 deletes the cache in every round, since the round before may have written it
        // again; 1 leaves it in place.
        if (!state.range(0)) Files::Delete(game::Datasets::CachePath());
        bool bDone = false;
        // Both callbacks raise the flag, so the wait ends whichever is called. They refer to a
        // local variable, which is why the round must not end before one of them has run.
        game::ApplicationContext::datasetsMain()->InitData([&] { bDone = true; }, [&] { bDone = true; });
        while (!bDone) player.Run(1);
    }
}
BENCHMARK(TitleData)
    ->Name("title data downloaded, or kept from last time")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond);

} // namespace
