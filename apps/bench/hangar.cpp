// What a player waits for in the hangar: screens that he opens again and again.
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "engine/ui/pane.h"
#include "framework/ui/ui_manager.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/aircraft/tech_tree_screen.h"

#include <benchmark/benchmark.h>

using namespace backend;

namespace {

template <class T>
void Open(benchmark::State& state) {
    LogCapture silence;
    SimulatedPlayer player(std::make_shared<EmbeddedBackend>(":memory:", "content/documents"));
    player.Login("device");
    framework::UIManagerSettings settings;
    framework::UIManager::InitializeMain(&settings);
    T* screen = framework::UIManager::GetOrLoadContentByTypeMain<T>();
    if (!screen) return state.SkipWithError("the screen is missing");
    auto show = [&] {
        if constexpr (std::is_same_v<T, UIContent_AircraftEquipment>)
            screen->SetData("fumk2", ItemLines::Of("fumk2").front());
        if constexpr (std::is_same_v<T, UIContent_Aircraft>) screen->ShowAircraft("fumk2", 0);
        screen->ShowImmediate();
        Loop::Frame();
        for (Pane* pane : Pane::all()) pane->BuildNow();
    };
    show(); // the first time is that of reading the template
    for (auto _ : state) {
        state.PauseTiming();
        screen->HideImmediate();
        Loop::Frame();
        state.ResumeTiming();
        show();
    }
}
BENCHMARK(Open<UIContent_TechTree>)->Name("hangar, open the tech tree")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_Aircraft>)->Name("hangar, open an aircraft")->Unit(benchmark::kMillisecond);
BENCHMARK(Open<UIContent_AircraftEquipment>)->Name("hangar, open its engines")->Unit(benchmark::kMillisecond);

} // namespace
