// How far a player has come today with his daily tasks (task.cpp), for gifts that wait for it.
#pragma once
#include "server/host/Answer.h"

namespace server {

int activenessReached(Player& player);  // today, with that of the tasks that he has done and not reported

}
