// Ground around a list from which a finger can pull something out: inside it scrolls, beyond its edge the finger holds what it
// went down on.
//
//   card->down = [reach, hero] { reach->held = hero; };
//   reach->pulled = [camp](int hero, const Touch& touch) { camp->bring(hero, touch); };
#pragma once
#include "engine/Stage.h"

class Reach : public Node {
public:
    int held = 0;  // set by what is pressed; 0: nothing that comes along
    Function<void(int held, const Touch&)> pulled, released;

    bool takesOver(const Touch& touch) override { return held && pulled && !has(touch.at) && touch.moved() > 20; }
    bool press(const Touch& touch) override { return held && touch.moved() > 20; }
    void drag(const Touch& touch) override { pulled(held, touch); }
    void lift(const Touch& touch) override { released(std::exchange(held, 0), touch); }
};
