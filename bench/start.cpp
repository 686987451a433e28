// From the start of the process until the login window has been drawn whole, without the seconds for which the logo is shown on
// purpose. It may take 400 ms.
#include "app/Client.h"
#include "base/log.h"
#include "client/core/qoGameStateMachine.h"
#include "engine/Controls.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

static double since(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

static int showNothing() {  // the yardstick: what the graphics driver takes for one plain frame
    Stage stage;
    Screen screen({.hidden = true});
    stage.root->add(make<Fill>());
    screen.show(stage);
    std::puts("drawn");
    return std::fflush(stdout);
}

static int showLogin() {
    Client client({.hidden = true});
    v_PutoutLog = false;
    g_GameStateMachine.setStateImmediate(GameState_Login);
    do {
        client.pass(1 / 30.0);
        client.screen.show(client.stage);
    } while (client.screen.last.postponed);
    std::puts("drawn");
    return std::fflush(stdout);
}

static bool measure(const std::string& program, const char* what) {
    std::vector<double> times;
    for (int i = 0; i < 11; i++) {
        auto start = std::chrono::steady_clock::now();
        FILE* child = popen(("exec " + program + " " + what + " 2>/dev/null").c_str(), "r");
        if (!child || std::fgetc(child) == EOF) {
            std::fprintf(stderr, "%s: not drawn\n", what);
            return false;
        }
        times.push_back(since(start));
        pclose(child);
    }
    std::ranges::stable_sort(times);
    std::printf("%s: median %.0f ms, from %.0f to %.0f\n", what, times[times.size() / 2], times.front(), times.back());
    return true;
}

int main(int count, char** arguments) {
    if (count > 1) return std::string(arguments[1]) == "login" ? showLogin() : showNothing();
    return !(measure(arguments[0], "nothing") && measure(arguments[0], "login"));
}
