// A window onto something larger: fingers move it, it goes on for a while and comes back from beyond its ends.
#pragma once
#include "Node.h"
#include <array>

class Scroll : public Node {
public:
    enum Way { Up = 1, Side = 2, Both = 3 };
    explicit Scroll(float width = 0, float height = 0, Way way = Up);
    const Ref<Node> content = make<Node>();  // what moves; give it its size, then call settle()

    Point offset() const;                            // how far it has been moved from its beginning: right and up
    void scrollTo(Point offset, float seconds = 0);  // held within its ends
    Point goal() const;                              // where it glides to, or stands
    void settle();                                   // its size may have changed: a short one stands at the beginning
    Point least() const;                             // the offset at its beginning: below 0 where the screen cuts it off
    Point most() const;                              // and at its end
    float more(Way way) const { return way == Up ? most().y - offset().y : most().x - offset().x; }

    Way way;
    bool movable = true, bounces = true;
    float pace = 1;             // how far it follows a finger's way
    Function<void()> scrolled;  // after every move

    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void lift(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    void tick(float dt) override;
    bool cuts() const override { return true; }
private:
    void move(Point offset);
    Point within(Point offset) const;  // its ends
    void narrow();

    float whole = 0, narrowed = 0;   // widths, when it stands between the sides
    std::array<float, 4> settled{};  // its sizes and its content's, when it last did
    Point speed, pulled, aim;
    bool held = false;
};
