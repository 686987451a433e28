// What others ask of the two wars across servers.
#pragma once
#include "server/host/Answer.h"

namespace server {

int homeServerOf(int player);                                // people come from all of them but that of whoever asks
void serveInWar(Player& player, int matches);                // he has fought so many this season, and won two of three
void settleAtMine(Player& player, int point, double since);  // in its first free slot, or in the last one's place

}
