// How a buff reads that lasts for several fights, in the tower or the maze: "物理伤害 +10%(3)".
#pragma once
#include "base/Value.h"

std::string buffLine(const Value& entry);  // its id, or {BuffId, Count}
