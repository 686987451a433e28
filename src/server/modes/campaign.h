#pragma once
#include "server/host/Answer.h"

namespace server {

int starsOf(const Player& player, int level, ELevelType mode = ELevelType::Normal);  // won in a level of the campaign
void conquer(Player& player, int level, ELevelType mode);                            // all up to that one, as for tools

}
