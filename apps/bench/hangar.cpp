// This bench measures what a player waits for in the hangar: screens that he opens again and again.
#include "apps/bench/allocations.h"
#include "backend/simulated_player.h"
#include "engine/objects/scenes.h"
#include "engine/text/log.h"
#include "engine/ui/pane.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/aircraft/skill_tree_screen.h"
#include "game/menu/aircraft/tech_tree_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/home/hangar_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/profile/post_page.h"
#include "game/userdata/profile/inbox.h"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace backend;

namespace {

// Measures how long screens of the hangar take to show again, and what a frame costs with the home
// screens or without them. Open shows its screen once before the loop, then hides it with the
// timer paused and shows it with the timer running. HomeFrame brings a player to the wanted level,
// loads the scene, shows the screens and times single frames once 200 have passed. The function
// here gives the inbox its hundred letters before that screen is first shown.
void FillInbox() { // as full as it gets: half of the letters have something in them
    constexpr int c_Letters = 100;
    GamePlayFab::Get<PUD_Inbox>()->Change([](Inbox& o_Inbox) {
        for (int i = 0; i < c_Letters; ++i) {
            // The dates rise with the index, an hour apart: letter 0 is 100 hours old and letter
            // 99 is one hour old.
            InboxMessage letter{.id = std::to_string(i),
                                .type = InboxMessage::Type::Reward,
                                .date = DateTime::UtcNow().AddSeconds(-3600. * (c_Letters - i)),
                                .message = "On Sunday at eight we meet over the harbour, all squadrons together."};
            if (i % 2) letter.rewards = {Reward(Currency::Gold, 10)};
            // Odd letters carry gold and wait to be claimed; even ones have nothing to claim and
            // count as claimed.
            letter.bClaimed = letter.rewards.empty();
            o_Inbox.messages.push_back(std::move(letter));
        }
    });
}

template <class T>
void Open(benchmark::State& state) {
    LogCapture silence;
    SimulatedPlayer player(std::make_shared<EmbeddedBackend>(":memory:", "content/documents"));
    player.Login("device");
    framework::UIManagerSettings settings;
    framework::UIManager::InitializeMain(&settings);
    T* screen = framework::UIManager::GetOrLoadContentByTypeMain<T>();
    if (!screen) return state.SkipWithError("the screen is missing");
    // Must stay outside show: FillInbox appends, so a call for every opening would add a hundred
    // letters each time.
    if constexpr (std::is_same_v<T, UIContent_Inbox_Inbox>) FillInbox();
    // The choices by type are made at compile time, so a screen need not have the methods that
    // another one needs.
    auto show = [&] {
        if constexpr (std::is_same_v<T, UIContent_AircraftEquipment>)
            screen->SetData("fumk2", ItemLines::Of("fumk2").front());
        if constexpr (std::is_same_v<T, UIContent_Aircraft>) screen->ShowAircraft("fumk2", 0);
        if constexpr (std::is_same_v<T, UIContent_SkillTree_Tree>) screen->Choose(0, "");
        screen->ShowImmediate();
        Loop::Frame();
        // Panes are built here and not left for later, so that their cost falls into the measured
        // time of the opening.
        for (Pane* pane : Pane::all()) pane->BuildNow();
    };
    show(); // the first time is that of reading the template
    std::chrono::duration<double> spent{};
    for (auto _ : state) {
        state.PauseTiming();
        screen->HideImmediate();
        // The frame that follows the hiding belongs to the closing and passes while the timer is
        // paused.
        Loop::Frame();
        state.ResumeTiming();
        const auto began = std::chrono::steady_clock::now();
        show();
        spent += std::chrono::steady_clock::now() - began;
    }
    // The mean time of an opening, told in frames of a 60 Hz display: 0.05 seconds give 0.05 * 60
    // = 3 frames.
    state.counters["frames"] = spent.count() * 60 / double(state.iterations());
}
// The hangar alone, and with all that lies over it: few buttons at level 1, all of them for who has come far.
void HomeFrame(benchmark::State& state, int i_Level) {
    LogCapture silence;
    const auto backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    backend->AllowDevelopers();
    SimulatedPlayer player(backend);
    player.Login("device");
    // At levels 0 and 1 the player stays as the login left him. Only higher levels get the three
    // matches, the level itself, the tasks and the activities.
    if (i_Level > 1) {
        for (int match = 0; match < 3; ++match) player.Fly(true);
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", i_Level}}));
        player.DealTasks();
        player.RefreshActivities();
    }
    framework::UIManagerSettings settings;
    framework::UIManager::InitializeMain(&settings);
    // Loaded at level 0 too, where no screen follows: that run is the base from which the cost of
    // the screens can be read.
    Scenes::Load("Client_Hangar");
    auto show = [](framework::UIContent* i_Screen) { i_Screen->ShowImmediate(); };
    if (i_Level > 0) {
        show(framework::UIManager::GetOrLoadContentByTypeMain<UIContent_Hangar>());
        show(framework::UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>());
        show(framework::UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>());
        show(framework::UIManager::GetOrLoadContentByTypeMain<UIContent_Chests>());
    }
    // Work that comes only once after loading and showing is over before the allocations and the
    // time are counted.
    for (int i = 0; i < 200; ++i) Loop::Frame();
    Allocations allocations(state);
    for (auto _ : state) Loop::Frame();
}
// The second argument is only a label; the third arrives as i_Level, here 0, below 1 and 12.
BENCHMARK_CAPTURE(HomeFrame, plain, 0)->Name("hangar, a frame without screens")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HomeFrame, home, 1)->Name("hangar, a frame of the home screen")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(HomeFrame, full, 12)
    ->Name("hangar, a frame of the home screen with all buttons")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK(Open<UIContent_TechTree>)->Name("hangar, open the tech tree")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_Aircraft>)->Name("hangar, open an aircraft")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_AircraftEquipment>)->Name("hangar, open its engines")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_SkillTree_Tree>)->Name("hangar, open the skill tree")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_Inbox_Inbox>)->Name("hangar, open a hundred letters")->Unit(benchmark::kMillisecond);

} // namespace
