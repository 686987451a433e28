// The tomb and the king road, for the seasoned player and for tests.
#pragma once
#include "server/host/Answer.h"

namespace server {

void raidTomb(Player& player, int layers, int score);  // today so deep, and so much in all the days before
int tombLayersPassed(Player& player);                  // today, before any reset too
bool isTombOver(Player& player);                       // until the morning: no exploration is left, and no reset
void walkKingRoad(Player& player, int levels);

}
