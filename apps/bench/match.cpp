// This bench measures what a server's processor has to do for a match of 16, all in the air: pilots, units, rules and
// physics, without connections.
#include "apps/bench/allocations.h"
#include "apps/bench/bench_match.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "game/visuals/effects/effect.h"

namespace {

void SecondOfMatch(benchmark::State& state) { // at most 7 ms
    engine::LogCapture silence;
    game::ZoEffectFunctionLibrary::s_bEnabled = engine::Picture::bSeen = false; // nobody looks
    BenchMatch match("gm_koth");
    match.Run(50 * 10);
    Allocations allocations(state);
    for (auto _ : state) match.Run(50);
    game::ZoEffectFunctionLibrary::s_bEnabled = engine::Picture::bSeen = true;
}
BENCHMARK(SecondOfMatch)->Name("a second of a match of 16, with bots and units")->Unit(benchmark::kMillisecond);

} // namespace
