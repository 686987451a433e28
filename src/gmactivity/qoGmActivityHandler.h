// Activities that the server runs. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoGmActivityHandler {
    bool getGmActivityDoubleDrop(EActDoubleDropType) const { return false; }            // whether it runs now
    bool hasGmActivityGift() const { return false; }
    int getActivityGmCount() const { return 0; }                        // tabs to show
};
inline Handler<qoGmActivityHandler> kGmActivityHandler;
