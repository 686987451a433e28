// Mail. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoMailHandler {
    bool hasAward() const { return false; }                             // or something unread
};
inline Handler<qoMailHandler> kMailHandler;
