#include "log.h"
#include <atomic>
#include <cstdio>
#include <string>

static std::atomic<int> errors = 0;  // some threads tell of theirs too

void echoInfo(std::string_view line) {
    std::string whole(line);
    whole += '\n';
    std::fwrite(whole.data(), 1, whole.size(), stderr);  // in one piece, whoever else writes there
}

void echo(std::string_view line) {
    if (v_PutoutLog) echoInfo(line);
}

void echoError(std::string_view line) {
    errors++;
    echoInfo(line);
}

int errorsLogged() { return errors; }
