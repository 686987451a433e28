// Five against five, as fast as it goes: "realtime" is how many seconds of battle pass in one of the processor, "kept" how many
// bytes the battles left behind.
#include "rules/battle/randomBattle.h"
#include <benchmark/benchmark.h>
#include <malloc.h>

static double play(int seed) {
    qoCombat battle(randomBattle(seed));
    while (!battle.isOver()) battle.step();
    return double(battle.now) / Second;
}

static void battles(benchmark::State& state) {
    play(0);  // loads the tables
    double seconds = 0, before = double(mallinfo2().uordblks);
    int seed = 0;
    for (auto _ : state) seconds += play(++seed);
    state.counters["realtime"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
    state.counters["kept"] = double(mallinfo2().uordblks) - before;
}
BENCHMARK(battles)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_MAIN();
