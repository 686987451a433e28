// Ground around a list from which a finger can pull something out: inside it scrolls, beyond its edge the finger holds what it
// went down on.
//
//   card->down = [reach, hero] { reach->hold(hero); };
//   reach->pulled = [camp](int hero, const Touch& touch) { camp->bring(hero, touch); };
#pragma once
#include "engine/Stage.h"

class Reach : public Node {
public:
    void hold(int what) {  // says what is pressed; 0: it doesn't come along
        held = what;
        pressedAt = g_Stage->touched;
    }
    Function<void(int held, const Touch&)> pulled, released;

    bool takesOver(const Touch& touch) override {
        return held && pulled && touch.start == pressedAt && !has(touch.at) && touch.moved() > 20;
    }
    bool press(const Touch& touch) override { return held && touch.moved() > 20; }
    void drag(const Touch& touch) override { pulled(held, touch); }
    void lift(const Touch& touch) override { released(std::exchange(held, 0), touch); }
private:
    int held = 0;
    Point pressedAt;  // another finger, or a later one beside the cards, brings nothing
};
