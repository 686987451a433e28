// The events of a new player's first seven days. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoSevenHandler {
    bool getSevenVisible() const { return false; }
    double getSevenLessTime() const { return 0; }                       // seconds left
    bool hasSevenGift() const { return false; }
};
inline Handler<qoSevenHandler> kSevenHandler;
