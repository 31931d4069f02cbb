// This bench measures what the rules of each mode cost in a step in which nothing happens, beside sixteen aircraft
// flown without any: 3.4 ms for a second. A twentieth of that is 3.4 us a step.
#include "apps/bench/allocations.h"
#include "apps/bench/bench_match.h"
#include "engine/text/log.h"

namespace {

void Rules(benchmark::State& state, const char* i_GameModeId) {
    engine::LogCapture silence;
    BenchMatch match(i_GameModeId);
    game::GameMode& mode = *match.mode;
    Allocations allocations(state);
    for (auto _ : state) { // time stands still: else the match would end under the bench
        mode.PreparePhysics();
        mode.PhysicsStep(0);
        mode.PostPhysicsStep(0);
    }
}
BENCHMARK_CAPTURE(Rules, dogfight, "gm_dogfight")->Name("rules of a step, dogfight")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Rules, koth, "gm_koth")->Name("rules of a step, king of the hill")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Rules, annihilation, "gm_annihilation")
    ->Name("rules of a step, annihilation")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Rules, defense, "gm_totaldefense")
    ->Name("rules of a step, total defense")
    ->Unit(benchmark::kMicrosecond);

} // namespace
