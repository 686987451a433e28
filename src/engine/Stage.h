// What is on the screen, in the design's 1480 x 720 units whatever the window's size, and where touches and typed text go. A screen
// that is a little narrower than the design is filled all the same, and cuts off as much at both sides: see Node::side.
// It works without a screen, so tests and the robot player touch what players touch.
#pragma once
#include "Eyes.h"

struct Touch {
    int finger = 0;
    Point at, start, last;  // on the stage: now, at its press, and at the move before
    bool lost = false;      // something else has taken it over, its window went, or nothing can be touched now
    float moved() const { return std::hypot(at.x - start.x, at.y - start.y); }
};

class Stage {
public:
    static constexpr float Width = 1480, Height = 720;
    Stage();
    ~Stage();
    void update(float dt);  // runs, ticks, and the end of the frame
    void draw(Painter& painter) const;

    void press(int finger, Point at);
    void drag(int finger, Point at);
    void lift(int finger, Point at);
    void tap(Point at) {
        press(0, at);
        lift(0, at);
    }
    void wheel(Point at, float up);
    bool isHeld(const Node& node) const;  // a finger rests on something in it, or counts, which may show anywhere
    void type(std::string_view text);     // to the edit box that has the keyboard
    void key(KeyPress key);

    void focus(Node* typed);  // gets type() and key(); nullptr puts the keyboard away
    Node* focused() const { return typing.get(); }
    Ref<Counted> lock();  // nothing can be touched while anybody holds it
    bool locked() const { return locks->holders() > 1; }

    static float cutOn(float width, float height);                  // a screen of these sides
    Box seen() const { return {cut, 0, Width - 2 * cut, Height}; }  // what the screen shows

    Ref<Node> root = make<Node>(Width, Height);
    float cut = 0;                         // units at each side that the screen doesn't show
    Point touched{Width / 2, Height / 2};  // where a finger was last
    Eyes eyes{*this};
    int frame = 0;
    double time = 0;  // seconds since it began
private:
    struct Finger {
        Touch touch;
        Weak<Node> owner;
    };
    struct Ended {
        double time = -1;
        Point at;
        Weak<Node> owner;
    };
    Node* pressed(Node& node, const Touch& touch, bool& stopped);
    bool isSecondHalf(const Node* owner, Point at) const;
    std::vector<Finger> fingers;
    Ended ended;  // the last touch of anything
    Weak<Node> typing;
    Ref<Counted> locks = make<Counted>();
};
extern Stage* g_Stage;  // the one there is
