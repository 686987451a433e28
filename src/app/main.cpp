// The client.
#include "Client.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "base/number.h"
#include "engine/Audio.h"
#include <SDL.h>
#include <cstdio>
#include <cstdlib>
#include <cstring>

static const char* const Help = R"(client [--headless] [--seconds N]
The game. It brings its own server, unless res/settings.json says "standIn": false.

  --headless     play without a display
  --seconds N    end after so long

  GAME_HOME      the folder of the save, instead of ~/.local/share/three-kingdoms
  GAME_RES       the folder of tables, layouts and art, instead of res/
  GAME_LOG       if set, each message to and from the server is told here too
)";

// Ends with 0 when all went well or help was asked for, with 2 on an argument it can't use, and
// with 1 on an exception or, when headless, if errors were logged.
int main(int count, char** arguments) {
    Screen::Options options{.title = "三国"};
    double seconds = 0;
    // --seconds takes the next argument with it, hence the ++i. If that is missing or not above
    // zero, the option counts as unknown and ends in the help text.
    for (int i = 1; i < count; i++) {
        if (!std::strcmp(arguments[i], "--headless")) options.hidden = true;
        else if (!std::strcmp(arguments[i], "--seconds") && i + 1 < count && numberOf(arguments[i + 1]) > 0)
            seconds = numberOf(arguments[++i]);
        else {
            bool asked = !std::strcmp(arguments[i], "--help");
            std::fputs(Help, asked ? stdout : stderr);
            return asked ? 0 : 2;
        }
    }
    try {
        if (findAsset("xkbi/login.xkbi").empty())
            throw std::runtime_error("the game's own files aren't where they are looked for: see GAME_RES in --help");
        if (!options.hidden) audio::open();
        Client client(options);
        // Counted from here, so making the client isn't part of the time. With --seconds 2 the
        // loop ends after the first turn that finishes past 2000 ms; without it, when turn() says
        // so.
        int64_t start = millisecondNow();
        while (client.turn())
            if (seconds > 0 && double(millisecondNow() - start) > seconds * 1000) break;
        audio::close();
        return errorsLogged() && options.hidden;
    } catch (const std::exception& fault) {
        audio::close();
        echoError(std::string("error: ") + fault.what());
        return 1;
    }
}
