// Rankings of players and people by one number. Whoever has a mode tells how it measures them:
//
//   static Measure layers{ERankType::PataLevel, [](const Player& player) { return Score{bestLayer(player)}; },
//                         [](const Value& person) { return Score{person["Level"].num()}; }};
#pragma once
#include "rules/common/enums.h"
#include "server/host/Trait.h"

namespace server {

// a value of 0 isn't ranked; without an extra, the time at which it was reached stands there
struct Score {
    int value = 0, extra = 0;
};

struct Measure : Listed<Measure> {
    Measure(ERankType type, Score (*ofPlayer)(const Player&), Score (*ofPerson)(const Value& info));
    const ERankType type;
    Score (*const ofPlayer)(const Player&);
    Score (*const ofPerson)(const Value&);  // by his PlayerBaseInfo
    const Trait standing;                   // the score, and when a player came to it
};

}
