#pragma once
#include "server/host/Answer.h"

namespace server {

int starsOf(const Player& player, int level, ELevelType mode = ELevelType::Normal);  // won in a level of the campaign
int allStars(Player& player);                              // that its chapters show: those of soldiers don't count
void conquer(Player& player, int level, ELevelType mode);  // all up to that one, as for tools

}
