// What a frame of the player's home costs the processor before the driver: it may take 1 ms. Without a graphics card the driver draws on
// the processor too; then that may take 10 ms more, of all cores together ("driver"). Beside it the game's own frame, and what it takes to
// open a window.
#include "features/city/city.h"
#include "app/Client.h"
#include "app/game.h"
#include "client/ui/Scene.h"
#include <benchmark/benchmark.h>
#include <chrono>

static Client& home() {
    static Client client({.hidden = true});
    static bool there = [] {
        client.visit();
        showMain();
        for (int i = 0; i < 30; i++) {  // everybody is in the streets, and on the card
            client.pass(1);
            client.screen.show(client.stage);
        }
        return true;
    }();
    benchmark::DoNotOptimize(there);
    return client;
}

static void drawn(benchmark::State& state) {
    Client& client = home();
    double driver = 0;
    for (auto _ : state) {
        client.screen.show(client.stage);
        state.SetIterationTime(client.screen.last.cpu / 1000);
        driver += client.screen.last.driver;
        client.pass(1 / 30.0);
    }
    state.counters["driver"] = driver / double(state.iterations());
    state.counters["quads"] = client.screen.last.quads;
    state.counters["calls"] = client.screen.last.calls;
}
BENCHMARK(drawn)->UseManualTime()->Iterations(600)->Unit(benchmark::kMillisecond);

static void stepped(benchmark::State& state) {  // runs, figures, touches, and half of the game's frames
    Client& client = home();
    for (auto _ : state) client.step(1 / 60.0);
}
BENCHMARK(stepped)->Iterations(1200)->Unit(benchmark::kMillisecond);

static void opened(benchmark::State& state) {  // a window shown again, until the driver has it; the first time it draws its pictures too
    Client& client = home();
    for (auto _ : state) {
        auto start = std::chrono::steady_clock::now();
        showBeStrongWnd();
        double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        client.screen.show(client.stage);
        state.SetIterationTime(seconds + client.screen.last.cpu / 1000);
        hideBeStrongWnd();
        client.pass(0.3);
    }
}
BENCHMARK(opened)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(opened)->UseManualTime()->Iterations(50)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
