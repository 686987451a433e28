// The soul hall: whether a soul waits to be lit somewhere.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

class qoHeroSoulHallHandler {
public:
    Value getHallData(int hall) const;  // none until a soul is lit there
    Value getPositionData(int hall, int position) const { return getHallData(hall)["HeroSoulList"].find("Position", position); }

    bool hasHeroSoulHall() const;  // in any open hall
    bool hasHeroSoul(int hall) const;
    bool hasHeroSoul(int hall, int position) const;
    bool hasHeroSoul(int hall, int position, int quality) const;  // the first soul of this quality
};
extern Handler<qoHeroSoulHallHandler> kHeroSoulHallHandler;
