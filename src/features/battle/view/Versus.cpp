#include "Versus.h"
#include "engine/Stage.h"
#include "features/rank/standings.h"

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

static Kind<Versus> kind("versus", nullptr);
