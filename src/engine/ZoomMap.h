// A large ground seen through a window: one finger moves it, two change how near it is, about the point between them,
// and so does the wheel, about the mouse.
//
//   map->content->resize(2700, 1700);
//   map->range = {0.6f, 1};
//   map->look({1350, 850}, 0.9f, 0.5f);              // glides there within half a second
//   map->tapped = [this](Point at) { if (auto* node = pick(at)) open(*node); };
//
// In a layout it is <map name="world" size="1480,720" inside="2700,1700" zoom="0.6,1"/>.
#pragma once
#include "Scroll.h"
#include "Wheeled.h"

class ZoomMap : public Scroll, public Wheeled {
public:
    explicit ZoomMap(float width = 1480, float height = 720);
    float zoom() const { return content->scale; }
    void look(Point at, float zoom, float seconds = 0);           // that point of the ground in the middle, as far as its edges allow
    void look(Point at, float zoom, float seconds, Point under);  // or under a point of the window
    void zoomBy(float step, float seconds = 0);                   // about the middle
    Point under(Point world) const { return content->toOwn(world); }
    bool gliding() const { return glides; }

    struct {
        float least = 0.5f, most = 1;
    } range;
    float step = 0.01f;                        // each time the fingers have moved apart or together
    float apart = 0;                           // by more than this
    float spring = 0;                          // a pinch that ends at an end of the range goes back so far
    Function<void(Point at)> pressed, tapped;  // where on the ground; a finger that has moved 15 or more doesn't tap

    bool press(const Touch& touch) override;
    void drag(const Touch& touch) override;
    void lift(const Touch& touch) override;
    bool takesOver(const Touch& touch) override;
    void tick(float dt) override;
    void wheel(Point at, float up) override;
private:
    Point middle() const;
    std::vector<Touch> fingers;
    float distance = 0;  // between them; 0: not yet known
    bool pinching = false, glides = false;
};
