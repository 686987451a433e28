// Shops. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoShopHandler {
    bool hasPurpleShopGift() const { return false; }
};
inline Handler<qoShopHandler> kShopHandler;
