// look WINDOW FILE.png [1480x720 [SECONDS]]: how a window looks after one second, without a display. Without arguments it lists the windows.
// Clock and chance are fixed, so the same code gives the same picture.
#include "app/Client.h"
#include "base/Random.h"
#include "base/clock.h"
#include "base/log.h"
#include "client/ui/Window.h"
#include "tools/samples/samples.h"
#include <cstdio>
#include <cstdlib>
#include <set>
#include <string>

int main(int count, char** arguments) {
    std::set<std::string> names;
    std::string wanted = count > 2 ? arguments[1] : "";
    const AnyWindow* found = nullptr;
    for (auto* window = AnyWindow::first; window; window = window->next) {
        names.insert(window->name);
        if (wanted == window->name) found = window;
    }
    if (!found) {
        std::fprintf(stderr, "look WINDOW FILE.png [1480x720 [SECONDS]], where the window is one of\n");
        for (auto& name : names) std::fprintf(stderr, "  %s\n", name.c_str());
        return 2;
    }
    Screen::Options options{.hidden = true};
    if (count > 3 && std::sscanf(arguments[3], "%dx%d", &options.width, &options.height) != 2) {
        std::fprintf(stderr, "a size is 1480x720\n");
        return 2;
    }
    try {
        holdClock(1780459200000);  // a Wednesday at noon in China; from here on only pass() moves it
        seedRandomInt(1);
        Client client(options);
        v_PutoutLog = false;  // only what is wrong
        client.visit();
        lookAt(*found);
        client.pass(count > 4 ? std::atof(arguments[4]) : 1);
        if (client.screen.shot(client.stage).save(arguments[2])) return errorsLogged() ? 1 : 0;
        echoError(std::string("error: can't write ") + arguments[2]);
    } catch (const std::exception& fault) {
        echoError(std::string("error: ") + fault.what());
    }
    return 1;
}
