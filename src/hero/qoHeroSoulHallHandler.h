// The soul hall: whether a soul waits to be lit somewhere.
#pragma once
#include "player/Handler.h"

class qoHeroSoulHallHandler {
public:
    bool hasHeroSoulHall() const;                                   // in any open hall
    bool hasHeroSoul(int hall, int position, int quality) const;    // the first soul of this quality
};
extern Handler<qoHeroSoulHallHandler> kHeroSoulHallHandler;
