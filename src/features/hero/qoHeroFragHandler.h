// Fragments of heroes: enough of them make a hero or his next star; what the best heroes don't need the temple takes.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include <string>
#include <vector>

class qoHeroFragHandler {
public:
    struct Needs {  // star: the one that they bring
        int star = 0, needFrag = 0;
    };
    int getHeroFragCount(int hero) const;
    Needs getHeroComposeNeeds(int hero) const;
    bool hasAllStars(int hero) const;
    std::string getProgress(int hero) const;              // "26/250", or only what he has when no star is left
    std::vector<Value> getSortedHeroFragsByType() const;  // of heroes whom the player hasn't got, the nearest first
    bool getHeroCanStarUp(int hero) const;
    bool getHeroCanTemple(int room = 0) const;  // 0: any room
};
extern Handler<qoHeroFragHandler> kHeroFragHandler;
