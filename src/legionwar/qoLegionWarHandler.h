// The legion war. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoLegionWarHandler {
    int getTimeLeftByState(ELegionWarState) const { return 0; }         // seconds until that state is over
};
inline Handler<qoLegionWarHandler> kLegionWarHandler;
