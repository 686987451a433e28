// Whom a player meets where the server chooses. Nobody gets weaker foes by leaving his best heroes at home.
#pragma once
#include "server/host/Player.h"

namespace server {

double provenPower(const Player& player);  // of the strongest line-up that he has ever saved
int neighbourOf(const Player& player);     // one of the people, about as strong as he is

}
