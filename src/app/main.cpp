// The client. --headless plays without a display, --seconds N ends after so long.
#include "Client.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/Audio.h"
#include <SDL.h>
#include <cstdlib>
#include <cstring>

int main(int count, char** arguments) {
    Screen::Options options{.title = "三国"};
    double seconds = 0;
    for (int i = 1; i < count; i++) {
        if (!std::strcmp(arguments[i], "--headless")) options.hidden = true;
        else if (!std::strcmp(arguments[i], "--seconds") && i + 1 < count) seconds = std::atof(arguments[++i]);
        else {
            echoError(std::string("client [--headless] [--seconds N]; what is ") + arguments[i] + "?");
            return 2;
        }
    }
    try {
        if (!options.hidden) audio::open();
        Client client(options);
        int64_t start = millisecondNow();
        while (client.turn())
            if (seconds > 0 && double(millisecondNow() - start) > seconds * 1000) break;
        audio::close();
        return errorsLogged() && options.hidden;
    } catch (const std::exception& fault) {
        echoError(std::string("error: ") + fault.what());
        return 1;
    }
}
