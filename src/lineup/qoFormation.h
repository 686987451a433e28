// The player's line-up for every fight: nine cells of battle and three for partners.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

class qoFormation {
public:
    bool isInFormation(int hero) const { return standsIn(hero, 0, 12); }
    bool isPartner(int hero) const { return standsIn(hero, 9, 12); }
    int getWorkingHeroCount() const;                 // heroes who fight
    bool hasEmptyParter() const { return false; }    // a cell for a partner that technology has opened
    void updateServerFormation(const Value& formation, const Value& godInfo);
private:
    bool standsIn(int hero, int from, int to) const;
};
extern Handler<qoFormation> kFormation;
