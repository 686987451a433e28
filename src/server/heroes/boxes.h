// How things come into the bag and out of it.
#pragma once
#include "server/host/Answer.h"

namespace server {

void draw(int set, std::vector<Award>& awards);  // by chance, a row of a set of config/itemBox, added to what there is already

// For what he takes by his own choice: refuses pieces for which his bag has no room. What he wins always goes in.
void stow(Player& player, const std::vector<Award>& awards);
void payFresh(Player& player, const Award& price);            // refuses an item whose time is over
std::vector<Award> summed(const std::vector<Award>& awards);  // each kind once, and none of which there is nothing

}
