// Five against five, as fast as it goes: "realtime" is how many seconds of battle pass in one of the processor.
#include "battle/rules/randomBattle.h"
#include <benchmark/benchmark.h>

static void battles(benchmark::State& state) {
    double seconds = 0;
    int seed = 0;
    for (auto _ : state) {
        qoCombat battle(randomBattle(seed++ % 64));
        while (!battle.isOver()) battle.step();
        seconds += double(battle.now) / Second;
    }
    state.counters["realtime"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
}
BENCHMARK(battles)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
