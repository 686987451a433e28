// The tavern. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoPubHandler {
    bool isCanFreeBarDraw() const { return false; }
};
inline Handler<qoPubHandler> kPubHandler;
