// A player who is in the game without a login, and the server behind him without a socket: for looking at windows. He has seen
// something of the world: level 68, a dozen heroes, a full bag.
//
//   server::Guest guest;
//   g_GameData = guest.snapshot();
//   for (auto& frame : guest.ask(request)) receive(frame);
#pragma once
#include "World.h"

namespace server {

class Guest {
public:
    Guest();
    Value snapshot();
    std::vector<std::string> ask(const std::string& frame);
private:
    World world;
    Ref<Player> player;
};

}
