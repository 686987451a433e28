// For texts of any length in a room of one, names and what holds a number, and for cards that open where a finger is.
#pragma once
#include "engine/Stage.h"
#include <algorithm>

// after its text has changed
inline void fitWidth(Node& node, float room) { node.scale = std::min(1.f, room / std::max(node.width, 1.f)); }

// Where a card stands whole on the screen, that far from its edges, as near to there as it can.
inline Point onScreen(const Node& card, Point there, float rim) {
    auto within = [&](float at, float half, float from, float to) { return std::min(std::max(at, from + half + rim), to - half - rim); };
    Box seen = g_Stage->seen();
    return {within(there.x, card.width / 2, seen.x, seen.x + seen.width), within(there.y, card.height / 2, 0, Stage::Height)};
}
