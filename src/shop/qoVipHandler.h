// VIP levels. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoVipHandler {
    Value getVipGiftDetailByLevel(int) const { return {}; }
};
inline Handler<qoVipHandler> kVipHandler;
