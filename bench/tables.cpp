// Loading all tables, as the start does. Under 100 ms.
#include "rules/common/Table.h"
#include <benchmark/benchmark.h>

static void loadAll(benchmark::State& state) {
    int rows = 0;
    for (auto _ : state) rows = AnyTable::loadAll();
    state.counters["rows"] = rows;
}
BENCHMARK(loadAll)->Unit(benchmark::kMillisecond)->Iterations(1);  // they stay once they are loaded

BENCHMARK_MAIN();
