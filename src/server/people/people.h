// Players whom nobody plays: friends, rivals, neighbours. An id always means the same one.
#pragma once
#include "server/host/Answer.h"

namespace server {

constexpr int firstPerson = 900001, people = 60;
Value personInfo(int id);    // his PlayerBaseInfo
Value personHeroes(int id);  // his line-up, a HeroList

}
