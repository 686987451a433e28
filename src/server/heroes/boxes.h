// What is found by chance: a row of a set of config/itemBox, added to what there is already.
#pragma once
#include "server/host/Answer.h"

namespace server {
void draw(int set, std::vector<Award>& awards);
}
