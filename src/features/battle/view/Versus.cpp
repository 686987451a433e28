/*
 * Stands two player cards at opposite edges of the screen and fills them from player records,
 * which playerOf picks out of a battle's side.
 */
#include "Versus.h"
#include "engine/Stage.h"
#include "features/rank/standings.h"
#include "rules/battle/qoCombat.h"
#include <algorithm>

Versus::Versus() {
    Ref<Node> first = left.root(), second = right.root();
    first->name = "left";
    second->name = "right";
    first->put(20 + first->width / 2, first->height / 2);
    second->put(Stage::Width - first->x, first->y);
    first->side = Sides::Left;
    second->side = Sides::Right;
    add(first);
    add(second);
}

void Versus::show(const Value& leftPlayer, const Value& rightPlayer, bool hideRightLevel) {
    showPlayerCard(left, leftPlayer);
    showPlayerCard(right, rightPlayer, hideRightLevel);
}

Value playerOf(const qoCombatPlayer& side) {
    // Section 2 reads entry 1. If the present wave's entry is empty, the first one stands in.
    Value now = side.playerBaseInfoList[std::max(side.curSection - 1, 0)];
    return now ? now : side.playerBaseInfoList[0];
}

static Kind<Versus> kind("versus", nullptr);
