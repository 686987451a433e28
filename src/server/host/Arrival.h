// What a feature does each time a player's client has loaded: it pushes what waited for him.
//
//   static Arrival letters{[](Player& player) { player.sync(MSG_ID::WS_Mail_GetList_Req); }};
#pragma once
#include "Answer.h"

namespace server {

struct Arrival : Listed<Arrival> {
    explicit Arrival(void (*greet)(Player& player)) : greet(greet) {}
    void (*const greet)(Player&);
};

}
