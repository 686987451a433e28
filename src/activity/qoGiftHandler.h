// Awards of regular activities. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoGiftHandler {
    bool hasGift() const { return false; }
    int getActivityTabCount() const { return EActivityType::E_MAX; }
};
inline Handler<qoGiftHandler> kGiftHandler;
