// How things come into the bag and out of it.
#pragma once
#include "server/host/Answer.h"

struct qoItemBoxRecord;

namespace server {

// By chance, a row of a set of config/itemBox; its content is added to what there is already.
const qoItemBoxRecord* draw(int set, std::vector<Award>& awards);

// For what he takes by his own choice: refuses pieces for which his bag has no room. What he wins always goes in.
void stow(Player& player, const std::vector<Award>& awards);
int countFresh(Player& player, int item);                     // none once its time is over
void payFresh(Player& player, const Award& price);            // refuses an item whose time is over
std::vector<Award> summed(const std::vector<Award>& awards);  // each kind once, and none of which there is nothing

}
