// Settings of a feature that aren't rows: res/config/*.json, read when first asked.
//
//   int fights = keyed("config/worldBoss/worldBossCommon")["fightCount"].num();
#pragma once
#include "base/Value.h"
#include <string>

const Value& keyed(const std::string& file);
