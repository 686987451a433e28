// What a database must be to hold a world.
#pragma once
#include "Database.h"

namespace server {

void layOutSave(Database& db);  // an empty one
void checkSave(Database& db);   // throws a Fault for one that isn't whole
void renewSave(Database& db);   // one that an earlier version of the game has written

}
