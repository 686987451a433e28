// What it costs to draw people by code.
#include "engine/stock.h"
#include "engine/SkeletonData.h"
#include "stock/people/hero.h"
#include <benchmark/benchmark.h>

// Times three things that are drawn by code: a bust on a new picture of 300 x 420 each round, a
// hero's figure, and an effect's skeleton. The look is found before the loop and isn't timed.
static void bust(benchmark::State& state) {
    Look look = lookOf("2002");
    for (auto _ : state) {
        Picture picture(300, 420);
        Canvas c(picture, 100, 140);
        drawBust(c, look);
    }
}
// A round is the skeleton and then the picture of each of its pieces.
static void figure(benchmark::State& state) {
    for (auto _ : state)
        for (auto data = stock.skeleton("animation/hero/character_lvbu/character_lvbu"); auto& piece : data->pieces)
            benchmark::DoNotOptimize(piece.picture->picture());
}
static void effect(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(stock.skeleton("effect/vorl/zhouyu_skill1/zhouyu_skill1_1"));
}
BENCHMARK(bust)->Unit(benchmark::kMillisecond);
BENCHMARK(figure)->Unit(benchmark::kMillisecond);
BENCHMARK(effect)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
