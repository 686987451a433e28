// What it takes to open each window, until the driver has it: the first time, when it draws its pictures too, and again.
// Either may take 50 ms, and the refresh of an open one 3, after which the same picture is seen and isn't drawn again. Then all are opened
// round after round, and memory must stay flat. At last the player has every hero, and the tabs with his long lists may take no longer.
#include "app/Client.h"
#include "base/clock.h"
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/qoTabWnd.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/World.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <malloc.h>
#include <vector>

struct Timed {
    const char* name;
    double first = 0, again = 0, refreshed = 0;
    bool redrawn = false;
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
    return shown + slowest;
}

static double refresh(const AnyWindow& window) {  // the longest of some, in the processor's time
    auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
    };
    double longest = 0;
    for (int i = 0; i < 5 && window.shown(); i++) {
        double start = now();
        window.shown()->refresh();
        longest = std::max(longest, now() - start);
    }
    return longest;
}

static bool isRedrawn(Client& client, const AnyWindow& window) {
    constexpr int LongestPainting = 100;  // frames: a large ground comes tile by tile
    for (int i = 0; i < LongestPainting && (!i || client.screen.last.drawn); i++) client.screen.show(client.stage);
    if (window.shown()) window.shown()->refresh();
    client.screen.show(client.stage);
    return client.screen.last.drawn;
}

static void report(std::vector<Timed> all, const char* when, double Timed::*time, double most = 50) {
    std::ranges::stable_sort(all, std::greater(), time);
    std::printf("%s: median %.1f ms, %td of %zu over %.0f ms; the slowest:", when, all[all.size() / 2].*time,
                std::ranges::count_if(all, [&](auto& one) { return one.*time > most; }), all.size(), most);
    for (size_t i = 0; i < all.size() && (i < 5 || all[i].*time > most); i++) std::printf(" %s %.1f", all[i].name, all[i].*time);
    std::printf("\n");
}

static void gatherHeroes(Client& client) {
    server::transact([] {
        auto player = server::playerOf(g_Self->getPlayerId());
        for (auto& hero : qoHeroTable)
            if (hero.heroBookShow) player->gain({ECommonAwardType::Hero, hero.id, 1});
    });
    client.pass(5);  // until he has heard of them
}

static double refreshTabs(Client& client, const AnyWindow& window) {
    double longest = 0;
    lookAt(window);
    auto* tabs = dynamic_cast<qoTabWnd*>(window.shown());
    for (int tab = 1; tabs && window.shown() && tab <= tabs->tabCount(); tab++) {
        if (!tabs->tab(tab)->shown()) continue;
        tabs->selectTab(tab);
        client.pass(0.2);
        longest = std::max(longest, refresh(window));
    }
    return longest;
}

int main() {
    moveClock(0);
    Client client({.hidden = true});
    v_PutoutLog = false;
    client.visit();
    closeAll(client);
    std::vector<Timed> all;
    for (auto* window = AnyWindow::first; window; window = window->next) {
        Timed& one = all.emplace_back(Timed{window->name});
        one.first = open(client, *window);
        closeAll(client);
        one.again = open(client, *window);
        one.refreshed = refresh(*window);
        one.redrawn = isRedrawn(client, *window);
        closeAll(client);
    }
    report(all, "first", &Timed::first);
    report(all, "again", &Timed::again);
    report(all, "refreshed", &Timed::refreshed, 3);
    std::printf("drawn again by a refresh:");
    for (auto& one : all)
        if (one.redrawn) std::printf(" %s", one.name);
    std::printf("\n");

    for (size_t opened = 0; opened < 2000; opened += all.size()) {
        for (auto* window = AnyWindow::first; window; window = window->next) {
            lookAt(*window);
            client.pass(0.2);
            closeAll(client);
        }
        std::printf("after %zu more: %.1f MB in use\n", opened + all.size(), double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6);
    }

    gatherHeroes(client);
    all.clear();
    for (auto* window = AnyWindow::first; window; window = window->next) {
        all.push_back({.name = window->name, .refreshed = refreshTabs(client, *window)});
        closeAll(client);
    }
    report(all, "refreshed with every hero", &Timed::refreshed, 3);
}
