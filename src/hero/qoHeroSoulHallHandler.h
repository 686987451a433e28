// The halls of hero souls. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoHeroSoulHallHandler {
    bool hasHeroSoulHall() const { return false; }                  // whether a soul can be set somewhere
};
inline Handler<qoHeroSoulHallHandler> kHeroSoulHallHandler;
