// The maze. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoMazeHandler {
    Value mazeSelfBaseInfo;                                             // none until asked for
    bool isGetForceAward(int) const { return false; }                   // whether a star award has been taken
    bool getMazeRed() const { return false; }
};
inline Handler<qoMazeHandler> kMazeHandler;
