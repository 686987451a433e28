// A lever under a finger. It rests until the finger has moved far enough from where it went down.
//
//   stick->moved = [this] { claw->speed = stick->side() * 4; };
#pragma once
#include "Stage.h"

class Joystick : public Node {
public:
    Joystick(float width = 0, float height = 0) : Node(width, height) {}
    Point way;  // of length 1, or 0 while it rests
    int side() const { return way.x > 0 ? 1 : way.x < 0 ? -1 : 0; }
    float dead = 20;
    bool enabled = true;
    Function<void()> moved, released;

    bool press(const Touch& touch) override {
        if (!enabled || !has(touch.at)) return false;
        lean({});
        return true;
    }
    void drag(const Touch& touch) override {
        float far = touch.moved();
        lean(far > dead ? Point{(touch.at.x - touch.start.x) / far, (touch.at.y - touch.start.y) / far} : Point());
    }
    void lift(const Touch&) override {
        lean({});
        if (released) released();
    }
private:
    void lean(Point to) {
        way = to;
        if (moved) moved();
    }
};
