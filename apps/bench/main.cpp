// The bench shows how fast the parts are that could slow the game down.
//   ./build/bench --short     a quick look at all of them, for every commit
#include <benchmark/benchmark.h>

#include <cstring>
#include <vector>

int main(int argc, char** argv) {
    static char s_Short[] = "--benchmark_min_time=0.01";
    std::vector<char*> arguments(argv, argv + argc);
    for (char*& argument : arguments)
        if (!std::strcmp(argument, "--short")) argument = s_Short;
    int count = int(arguments.size());
    benchmark::Initialize(&count, arguments.data());
    if (benchmark::ReportUnrecognizedArguments(count, arguments.data())) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
