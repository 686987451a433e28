// The way to the player's own things: line-up, heroes, bag, friends, tasks, the campaign and the handbook.
#pragma once
#include "engine/Layout.h"

class qoMainMenu {
public:
    explicit qoMainMenu(const Layout& main);
    void refresh();
private:
    Layout ui;
    Ref<Node> hint;  // for a new player: where to go on
};
