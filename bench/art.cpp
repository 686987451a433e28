// How long pictures take. An icon may cost 1 ms, a portrait 2, a ground 40.
#include "stock/art.h"
#include "stock/shows/effects.h"
#include <benchmark/benchmark.h>

// Times the drawing of still pictures and of effects, one picture a round. Each BENCHMARK_CAPTURE
// hands draw() the parts of a name before and after a number, and the number runs from 1 to 97 and
// starts over: round 0 asks for 1, round 96 for 97, round 97 for 1 again. The name is put together
// within the timed loop. effect() goes by index instead of by name.
static void draw(benchmark::State& state, std::string_view before, std::string_view after, int width = 0, int height = 0) {
    int i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(art(std::string(before) + std::to_string(1 + i++ % 97) + std::string(after), width, height));
    state.SetLabel(std::string(before) + "*" + std::string(after));
}

BENCHMARK_CAPTURE(draw, item, "image/icon/item/item_", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, skill, "image/icon/heroskill/", ".jpg")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, task, "image/icon/daily/", ".jpg")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, portrait, "image/icon/headicon/", ".jpg")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, card, "image/icon/herocard/", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, button, "image/common/btn140x80_red_", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, panel, "image/common/panel", ".png", 620, 480)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, title, "image/title/title_set", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, digits, "font/rank_num_yellow", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, house, "image/main/scene/building_", ".png")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, window, "image/background/bg_", ".jpg")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(draw, battlefield, "scene/zhanchang", "/layer03/layer03.jpg")->Unit(benchmark::kMillisecond);

static void effect(benchmark::State& state) {
    int i = 0;
    for (auto _ : state) {
        // The word changes every round, the second argument once all words have had their turn:
        // with 10 words, round 23 is word 3 with 2.
        benchmark::DoNotOptimize(effectArt(effectWord(i % effectCount()), i / effectCount()));
        i++;
    }
}
BENCHMARK(effect)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
