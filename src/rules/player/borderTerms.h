// What the frames ask for that a player unlocks himself.
//
//   if (auto* term = termOf(border); term && isMet(*term, merits)) ...
#pragma once
#include "base/Value.h"

struct Merits {  // of a player, as either side knows them
    int vip = 0, level = 0;
    Value heroes;
    int nightmareChapters = 0, days = 0, friends = 0, towerLayers = 0;
};

struct BorderTerm {
    enum Of { Vip, Level, Wei, Shu, Wu, Qun, Heroes, Fashions, NightmareChapters, Days, Friends, TowerLayers };
    int border;
    Of of;
    int count;
};
const BorderTerm* termOf(int border);  // none: that frame is given
bool isMet(const BorderTerm& term, const Merits& merits);
