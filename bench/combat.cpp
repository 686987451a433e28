// A battle on screen: what a frame costs before the driver, all of it and the slowest. It may take 2 ms with ten heroes and
// their effects; the longest tells whether something that a skill needs was drawn too late. A driver that draws on the processor may
// take 28 ms more, of all cores together.
#include "app/Client.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

int main() {
    Client client({.hidden = true});
    client.visit();
    startSample();
    g_CombatSystem.setAutoCombat(true);
    std::vector<double> draws, drivers, steps;
    client.pass(1);
    client.screen.shot(client.stage);  // the window's own pictures
    while (!g_CombatSystem.battle->isOver()) {
        auto start = std::chrono::steady_clock::now();
        client.pass(1 / 32.0);
        steps.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        client.screen.shot(client.stage);
        draws.push_back(client.screen.last.cpu);
        drivers.push_back(client.screen.last.driver);
    }
    for (auto [name, times] : {std::pair{"draw", &draws}, {"driver", &drivers}, {"step", &steps}}) {
        std::ranges::stable_sort(*times);
        std::printf("%s  median %.2f ms  99%% %.2f  longest %.2f\n", name, (*times)[times->size() / 2], (*times)[times->size() * 99 / 100],
                    times->back());
    }
    std::printf("%zu frames, the last one %d pictures in %d calls\n", draws.size(), client.screen.last.quads, client.screen.last.calls);
}
