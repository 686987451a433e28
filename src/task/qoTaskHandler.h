// Main tasks. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoTaskHandler {
    bool hasFinishTask() const { return false; }                        // with an award to collect
};
inline Handler<qoTaskHandler> kTaskHandler;
