// For texts of any length in a room of one: names, and what holds a number.
#pragma once
#include "engine/Node.h"
#include <algorithm>

// after its text has changed
inline void fitWidth(Node& node, float room) { node.scale = std::min(1.f, room / std::max(node.width, 1.f)); }
