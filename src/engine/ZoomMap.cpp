/*
 * Zooms a scrolled content by pinch, wheel or call while a chosen point of it is held under a
 * chosen place in the view. All ways lead to the longer look(), which sets scale and offset
 * together. press() and drag() only note the fingers of a pinch, and tick() compares their
 * distance once a frame. While glides is set, Scroll's own tick is left out, so that the two don't
 * both move the content.
 */
#include "ZoomMap.h"
#include "Layout.h"
#include "Stage.h"
#include <algorithm>

ZoomMap::ZoomMap(float width, float height) : Scroll(width, height, Both) { bounces = false; }

void ZoomMap::look(Point at, float zoom, float seconds) { look(at, zoom, seconds, {width / 2, height / 2}); }
void ZoomMap::zoomBy(float step, float seconds) { look(under(toWorld({width / 2, height / 2})), zoom() + step, seconds); }

void ZoomMap::look(Point at, float to, float seconds, Point under) {
    to = std::clamp(to, range.least, range.most);
    Point was = offset();
    float from = std::exchange(content->scale, to);
    // The point's scaled position less its place in the view: for x = 500 under 200, zoom 1 asks
    // for offset 300 and zoom 0.5 for 50. Heights are turned round, as the offset counts from the
    // top.
    scrollTo({to * at.x - under.x, to * (content->height - at.y) - (height - under.y)});
    glides = seconds > 0;
    if (!glides) return;
    // Scale and offset are already at their goal here. aim is read back, so the glide ends where
    // the list really went; show(0) then returns the content to its start.
    auto show = [this, from, to, was, aim = offset()](float t) {
        content->scale = std::lerp(from, to, t);
        content->put(-std::lerp(was.x, aim.x, t), height + std::lerp(was.y, aim.y, t));
        glides = t < 1;
        if (scrolled) scrolled();
    };
    show(0);  // it begins with the next frame
    content->run().glide(show, seconds);
}

// Needs two fingers in the list; a third doesn't count.
Point ZoomMap::middle() const { return {(fingers[0].at.x + fingers[1].at.x) / 2, (fingers[0].at.y + fingers[1].at.y) / 2}; }

bool ZoomMap::press(const Touch& touch) {
    if (!Scroll::press(touch)) return false;
    glides = false;
    fingers.push_back(touch);
    // Zero makes the next tick() measure afresh, so a new finger causes no jump in zoom.
    distance = 0;
    if (fingers.size() > 1) pinching = true;
    else if (pressed) pressed(under(touch.at));
    return true;
}

void ZoomMap::drag(const Touch& touch) {
    for (auto& finger : fingers)
        if (finger.finger == touch.finger) finger = touch;
    if (!pinching) Scroll::drag(touch);
}

// Both fingers of a frame count as one move.
void ZoomMap::tick(float dt) {
    if (fingers.size() < 2) {
        if (!glides) Scroll::tick(dt);
        return;
    }
    float now = std::hypot(fingers[0].at.x - fingers[1].at.x, fingers[0].at.y - fingers[1].at.y);
    if (distance == 0) distance = now;
    // distance stays as it was until the change reaches apart, so a slow pinch adds up. If apart
    // were 10, going from 200 to 206 would do nothing, and to 211 one step.
    if (now == distance || std::abs(now - distance) < apart) return;
    look(under(middle()), zoom() + (now > distance ? step : -step), 0, toOwn(middle()));
    distance = now;
}

void ZoomMap::lift(const Touch& touch) {
    // A pinch that ends at a limit eases back by spring: with most 1 and spring 0.1 it settles at
    // 0.9. This comes before the finger is erased, since middle() needs both.
    if (fingers.size() > 1 && spring > 0 && (zoom() >= range.most || zoom() <= range.least)) {
        Point between = middle();
        look(under(between), zoom() >= range.most ? range.most - spring : range.least + spring, 0.5f, toOwn(between));
    }
    std::erase_if(fingers, [&](auto& finger) { return finger.finger == touch.finger; });
    if (!fingers.empty()) return;  // the other finger of a pinch doesn't drag
    Scroll::lift(touch);
    // Read before pinching is reset, or the last finger of a pinch would count as a tap.
    bool taps = !pinching && !touch.lost && touch.moved() < 15;
    pinching = false;
    if (taps && tapped) tapped(under(touch.start));
}

void ZoomMap::wheel(Point at, float up) {
    constexpr float Notch = 0.05f;
    if (!movable || !fingers.empty()) return;
    if (pressed) pressed(under(at));
    look(under(at), zoom() + up * Notch, 0, toOwn(at));
}

// With one finger on the map already, a second that pressed something inside it is taken over
// after 4 units and joins the pinch.
bool ZoomMap::takesOver(const Touch& touch) { return (!fingers.empty() && touch.moved() > 4) || Scroll::takesOver(touch); }

static Kind<ZoomMap> kind("map", [](ZoomMap& m, const Element& e) {
    Point inside = e.pair("inside", {m.width, m.height}), range = e.pair("zoom", {0.5f, 1});
    m.content->resize(inside.x, inside.y);
    m.range = {range.x, range.y};
    // Comes last because look() needs the content's height and clamps to the range: the map opens
    // at its middle, at the greatest zoom.
    m.look({inside.x / 2, inside.y / 2}, range.y);
});
