// Things on a ring, one of them in front. Fingers and the mouse's wheel turn it; it comes to rest with one in the middle.
//
//   gods->fill(cells);
//   gods->turned = [this] { refreshGod(gods->centre()); };
//   gods->turnTo(3);
//
// In a layout it is <carousel name="gods" at="200,180" size="1080,400"/>.
#pragma once
#include "Node.h"
#include "Wheeled.h"

class Carousel : public Node, public Wheeled {
public:
    explicit Carousel(float width = 0, float height = 0) : Node(width, height) { ticks = true; }
    void fill(const std::vector<Ref<Node>>& cells);
    int count() const { return int(cells.size()); }
    int centre() const;                            // counted from 0
    void turnTo(int index, float seconds = 0.3f);  // the short way; beyond an end it begins again
    Function<void()> turned;                       // another one has come to the middle
    Function<void()> ended;                        // it rests
    Function<void()> tapped;                       // the one in the middle; another one is brought there first

    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void lift(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    void tick(float dt) override;
    void wheel(Point at, float up) override;
    float slowing = 0.6f;  // of its speed is left after a tenth of a second
private:
    void lay();
    std::vector<Ref<Node>> cells;
    float at = 0, speed = 0, aim = 0;  // in cells; a second
    int shown = 0;
    enum { Rests, Held, Rolls, Aims } state = Rests;
};
