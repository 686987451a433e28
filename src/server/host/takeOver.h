// The save of earlier versions, one JSON record for the whole world, becomes rows.
#pragma once
#include "Database.h"

namespace server {

void takeOver(const Value& earlier, Database& db);  // which has its tables, and nothing in them

}
