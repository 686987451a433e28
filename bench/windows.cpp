// What it takes to open each window, until the driver has it: the first time, when it draws its pictures too, and again.
// Either may take 50 ms. Then all are opened round after round, and memory must stay flat.
#include "app/Client.h"
#include "base/clock.h"
#include "base/log.h"
#include "client/ui/Scene.h"
#include "features/battle/qoCombatSystem.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <malloc.h>
#include <vector>

struct Timed {
    const char* name;
    double first = 0, again = 0;
};

static void closeAll(Client& client) {
    g_CombatSystem.finish();
    for (auto* window = AnyWindow::first; window; window = window->next)
        if (window->name != std::string_view("Main")) window->hide();
    client.pass(0.5);
}

static double open(Client& client, const AnyWindow& window) {
    lookAt(window);
    double shown = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - opening).count(), slowest = 0;
    for (int i = 0; i < 12; i++) {  // its pictures, and what it asks the server for, come in the next frames
        client.pass(1 / 30.0);
        client.screen.show(client.stage);
        slowest = std::max(slowest, client.screen.last.cpu);
    }
    closeAll(client);
    return shown + slowest;
}

static void report(std::vector<Timed> all, const char* when, double Timed::*time) {
    std::ranges::stable_sort(all, std::greater(), time);
    std::printf("%s: median %.1f ms, %td of %zu over 50 ms; the slowest:", when, all[all.size() / 2].*time,
                std::ranges::count_if(all, [&](auto& one) { return one.*time > 50; }), all.size());
    for (size_t i = 0; i < all.size() && (i < 5 || all[i].*time > 50); i++) std::printf(" %s %.0f", all[i].name, all[i].*time);
    std::printf("\n");
}

int main() {
    moveClock(0);
    Client client({.hidden = true});
    v_PutoutLog = false;
    client.visit();
    closeAll(client);
    std::vector<Timed> all;
    for (auto* window = AnyWindow::first; window; window = window->next)
        all.push_back({window->name, open(client, *window), open(client, *window)});
    report(all, "first", &Timed::first);
    report(all, "again", &Timed::again);

    for (size_t opened = 0; opened < 2000; opened += all.size()) {
        for (auto* window = AnyWindow::first; window; window = window->next) {
            lookAt(*window);
            client.pass(0.2);
            closeAll(client);
        }
        std::printf("after %zu more: %.1f MB in use\n", opened + all.size(), double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6);
    }
}
