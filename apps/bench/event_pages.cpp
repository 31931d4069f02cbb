// The pages of events and leagues: how long one waits for them, and what they cost while one looks at them.
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/trophies_screen.h"
#include "game/results/events/activities.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace backend;

namespace {

// Sets up a logged-in player of level 8 on a backend in memory, with the event and league season
// of his own time, and starts the UI for him. Both benchmarks build one such player and then show
// a page through Open. OpenPage opens the page again and again and stops the timer while it
// closes; LookAtPage leaves it open and times what follows. Argument 0 picks the trophies page of
// the league, 1 the page of the event.
struct Player {
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    UIManagerSettings settings;
    std::string event, season;
    Player() {
        backend->AllowDevelopers();
        player.Login("device");
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 8}}));
        // Both ids are those valid at the player's time, so the content must have an event and a
        // league at that moment.
        event = backend->content().calendar().At("event", player.now)->id;
        season = backend->content().calendar().At("league", player.now)->id;
        player.Ask("Activities.refresh");
        player.Ask("StartLeagueSeason", Json::Object({{"seasonId", season}}));
        player.Load();
        UIManager::InitializeMain(&settings);
        QLocalization::InitializeMain();
    }
    void Open(bool i_bEvent) {
        if (i_bEvent) {
            auto* page = UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneEvent>();
            page->SetMilestoneEventId(event);
            page->ShowImmediate();
        } else {
            auto* page = UIManager::GetOrLoadContentByTypeMain<UIContent_Leagues_Trophies>();
            page->SetLeaguesSeasonId(season);
            page->ShowImmediate();
        }
        // This run lies inside the measured time of OpenPage, because ShowImmediate alone would
        // not count what the page does afterwards.
        player.Run(1);
    }
    void Close() {
        // Takes whatever content is visible, so it serves both pages; with nothing visible it only
        // runs on.
        if (auto* page = UIManager::GetVisibleContentMain<UIContent>(false)) page->HideImmediate();
        player.Run(1);
    }
};

void OpenPage(benchmark::State& state) { // again: the first time its template is read
    Player one;
    one.Open(state.range(0));
    one.Close();
    for (auto _ : state) {
        one.Open(state.range(0));
        state.PauseTiming();
        one.Close();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenPage)->Name("event pages, opened again: road, event")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void LookAtPage(benchmark::State& state) {
    Player one;
    one.Open(state.range(0));
    // What is left over from opening is done here, before the loop, and does not weigh on the time
    // of a frame.
    one.player.Run(30);
    for (auto _ : state) one.player.Run(1);
}
BENCHMARK(LookAtPage)->Name("event pages, a frame of: road, event")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

} // namespace
