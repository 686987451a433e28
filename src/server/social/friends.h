// Who is whose friend.
#pragma once
#include "server/host/Answer.h"

namespace server {

std::vector<int> friendsOf(Player& player);
void befriend(Player& player, int other);  // both ways, without asking
void gatherFriends(Player& player);        // as for tools: some of the people, old friends and new, and more who would like to be

}
