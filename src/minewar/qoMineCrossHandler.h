// The mine war of all servers. So far it only keeps what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoMineCrossHandler {
    Value mineCrossPlayerFormationInfo;              // the line-up last asked for; none until it has come
};
inline Handler<qoMineCrossHandler> kMineCrossHandler;
