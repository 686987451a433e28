// From the start of the process until the login window has been drawn, without the seconds for which the logo is shown on
// purpose. It may take 400 ms.
#include "Client.h"
#include "core/qoGameStateMachine.h"
#include "engine/log.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

static int showLogin() {
    Client client({.hidden = true});
    v_PutoutLog = false;
    g_GameStateMachine.setStateImmediate(GameState_Login);
    client.pass(1 / 30.0);
    client.screen.show(client.stage);
    std::puts("drawn");
    return std::fflush(stdout);
}

int main(int count, char** arguments) {
    if (count > 1) return showLogin();
    std::vector<double> times;
    for (int i = 0; i < 11; i++) {
        auto start = std::chrono::steady_clock::now();
        FILE* child = popen(("exec " + std::string(arguments[0]) + " login 2>/dev/null").c_str(), "r");
        if (!child || std::fgetc(child) == EOF) return std::fprintf(stderr, "the login wasn't reached\n"), 1;
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        pclose(child);
    }
    std::ranges::stable_sort(times);
    std::printf("to the login: median %.0f ms, from %.0f to %.0f\n", times[times.size() / 2], times.front(), times.back());
}
