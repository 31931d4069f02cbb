// How fast the parts are that could slow the game down.
#include <benchmark/benchmark.h>

BENCHMARK_MAIN();
