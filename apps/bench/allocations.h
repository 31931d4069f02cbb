// Counts what a bench allocates, and shows it as the column "allocs": per iteration, and 0 in a steady state.
//
//   Allocations allocations(state);      // right before the loop
//   for (auto _ : state) ...
#pragma once

#include <benchmark/benchmark.h>

#include <cstdint>

struct Allocations {
    explicit Allocations(benchmark::State& i_State) : state(i_State), before(count) {}
    ~Allocations() { state.counters["allocs"] = double(count - before) / double(state.iterations()); }
    benchmark::State& state;
    int64_t before;
    static int64_t count; // of the main thread's benches; others may miss a few
};
