// This bench measures what all that a pilot reads costs in a frame: pages, markers, letters and their geometry, in a
// full match that stands still but for its aircraft; beside the same frame without them.
#include "apps/bench/allocations.h"
#include "backend/whole_match.h"
#include "engine/ui/pane.h"
#include "game/match/combat/places/unit.h"
#include "game/match/rules/match_page.h"

using namespace engine;

namespace {

void Frame(benchmark::State& state, bool i_bPages, bool i_bMove) {
    backend::WholeMatch match({.mode = "gm_koth", .teamSize = 8, .hangar = {"fumk2"}});
    match.Start();
    match.FlyAll();
    match.PutPlayer({-900, 420, -1500}, 30);
    match.Run(20);
    if (!i_bPages)
        for (auto* page : FindComponents<game::MatchPage>()) page->object().SetActive(false);
    int frame = 0;
    auto run = [&] {
        ++frame;
        if (i_bMove)
            for (int i = 1; i < 16; ++i) {
                const float turn = float(frame) * 0.004f + float(i);
                match.Place(i, {std::sin(turn) * float(i) * 120, float(i % 5) * 40, 700 + std::cos(turn) * 600}, 180);
            }
        Loop::Frame(0.0001); // no step of the simulation
        for (Pane* pane : Pane::all()) pane->BuildNow();
    };
    for (int i = 0; i < 100; ++i) run();
    {
        Allocations allocations(state);
        for (auto _ : state) run();
    }
    state.counters["units"] = double(FindComponents<game::Unit>().size());
}
BENCHMARK_CAPTURE(Frame, Open, true, true)->Name("hud, in flight among 16 aircraft")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, Closed, false, true)->Name("hud, the same frame without it")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, Still, true, false)->Name("hud, nothing moves")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, StillClosed, false, false)
    ->Name("hud, nothing moves, without it")
    ->Unit(benchmark::kMicrosecond);

} // namespace
