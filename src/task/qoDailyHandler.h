// Daily tasks. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoDailyHandler {
    bool hasFinishDaily() const { return false; }                       // with an award to collect
};
inline Handler<qoDailyHandler> kDailyHandler;
