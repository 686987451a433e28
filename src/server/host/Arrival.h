// What a feature does each time a player's client has loaded: it pushes what waited for him.
//
//   static Arrival record([](Player& player) { player.push(MSG_ID::WS_ChatRecord_Ntf, linesFor(player)); });
#pragma once
#include "Answer.h"

namespace server {

struct Arrival : Listed<Arrival> {
    explicit Arrival(void (*greet)(Player& player)) : greet(greet) {}
    void (*const greet)(Player&);
};

struct Comeback : Listed<Comeback> {  // the same after a lost line, for what no Watch tells
    explicit Comeback(void (*greet)(Player& player)) : greet(greet) {}
    void (*const greet)(Player&);
};

struct Departure : Listed<Departure> {  // when his client has gone, however that came
    explicit Departure(void (*part)(Player& player)) : part(part) {}
    void (*const part)(Player&);
};

}
