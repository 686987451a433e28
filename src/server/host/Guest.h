// A player who needs no password, for tools that look at windows. He has seen something of the world: level 68, a dozen heroes,
// a full bag.
#pragma once
#include "World.h"

namespace server {

struct Guest {
    int account;
    std::string ticket;
};
Guest guest();  // on the first server

}
