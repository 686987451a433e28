/*
 * Keeps a larger content node behind a smaller window and turns touches into its position. The
 * position itself is the only record of the offset: all ways of moving end in move(), which places
 * the content and reports a change. A press takes hold, drags leave a speed behind, and tick uses
 * it up after the lift and draws the content back within its ends. After a change of size the
 * owner calls settle().
 */
#include "Scroll.h"
#include "Stage.h"
#include <algorithm>
#include <cmath>
#include <utility>

Scroll::Scroll(float width, float height, Way way) : Node(width, height), way(way) {
    ticks = true;
    content->anchor = {0, 1};  // its beginning is its upper left corner
    content->resize(width, height);
    content->put(0, height);
    add(content);
}

Point Scroll::offset() const { return {-content->x, content->y - height}; }

// A ground that fills the stage moves on until its own edge can be seen.
static float beyond(const Scroll& scroll) {
    // Applies to one that scrolls sideways, is as wide as the stage and has content to fill it;
    // others end at their own edge.
    bool ground =
        scroll.way & Scroll::Side && scroll.width >= Stage::Width && scroll.content->width * scroll.content->scale >= scroll.width;
    return ground && g_Stage ? g_Stage->cut : 0;
}

Point Scroll::least() const { return {-beyond(*this), 0}; }
Point Scroll::most() const {
    float wide = content->width * content->scale - width, high = content->height * content->scale - height;
    return {(way & Side ? std::max(wide, 0.f) : 0) + beyond(*this), way & Up ? std::max(high, 0.f) : 0};
}

void Scroll::move(Point to) {
    Point was = offset();
    content->put(-to.x, height + to.y);
    if (scrolled && !(was == to)) scrolled();
}

Point Scroll::within(Point p) const {
    Point from = least(), to = most();
    return {std::clamp(p.x, from.x, to.x), std::clamp(p.y, from.y, to.y)};
}

// whole is the width as it was given. With 1000 and a cut of 40 the width becomes 920; the next
// call finds its own 920 and starts from 1000 again, instead of shrinking further.
void Scroll::narrow() {
    if (side != Sides::Between || !g_Stage) return;
    if (width != narrowed) whole = width;
    width = narrowed = whole - 2 * g_Stage->cut;
}

// What has been pulled beyond an end and is as long as before comes back by itself.
void Scroll::settle() {
    narrow();
    std::array now{width, height, content->width * content->scale, content->height * content->scale};
    // While a finger holds it the new sizes are noted but nothing moves; tick brings it back after
    // the lift.
    if (std::exchange(settled, now) != now && !held) move(within(offset()));
}

void Scroll::scrollTo(Point to, float seconds) {
    speed = {};
    content->stop();
    // aim is what goal() answers while the glide runs.
    aim = to = within(to);
    if (seconds <= 0) return move(to);
    content->run()
        .glide(
            [this, from = offset(), to](float t) {
                move({std::lerp(from.x, to.x, t), std::lerp(from.y, to.y, t)});
            },
            seconds)
        .ease(Out);
}

Point Scroll::goal() const { return content->running() ? aim : offset(); }

bool Scroll::press(const Touch& touch) {
    if (!movable || !has(touch.at)) return false;
    held = true;
    speed = {};
    content->stop();
    // Starting where it stands, even in mid-glide, keeps the content from jumping under the
    // finger.
    pulled = offset();
    return true;
}

// A finger that went down on a button begins to scroll once it has moved far enough along the way.
bool Scroll::takesOver(const Touch& touch) {
    if (!movable || most() == Point{}) return false;
    float dx = std::fabs(touch.at.x - touch.start.x), dy = std::fabs(touch.at.y - touch.start.y);
    constexpr float enough = 16;
    if (way == Up) return dy > enough && dy > dx;
    if (way == Side) return dx > enough && dx > dy;
    return std::max(dx, dy) > enough;
}

void Scroll::drag(const Touch& touch) {
    if (!held || !movable) return;
    float dx = way & Side ? pace * (touch.last.x - touch.at.x) : 0, dy = way & Up ? pace * (touch.at.y - touch.last.y) : 0;
    // pulled follows the finger in full, apart from what is shown: 50 beyond an end shows 20, and
    // the way back is as long as the way out.
    pulled = {pulled.x + dx, pulled.y + dy};
    Point end = within(pulled);  // beyond an end it follows reluctantly
    float give = bounces ? 0.4f : 0;
    move({end.x + (pulled.x - end.x) * give, end.y + (pulled.y - end.y) * give});
    // Steps are smoothed and taken as sixtieths of a second: 5 from rest gives 5 * 0.6 * 60 = 180
    // a second.
    speed = {speed.x * 0.4f + dx * 0.6f * 60, speed.y * 0.4f + dy * 0.6f * 60};
}

void Scroll::lift(const Touch&) { held = false; }

void Scroll::tick(float dt) {
    narrow();
    if (held) {
        speed = {speed.x * 0.8f, speed.y * 0.8f};  // a finger that rests gives no push
        return;
    }
    // At rest and within its ends there is nothing to do; this also leaves a glide from scrollTo()
    // alone.
    if (speed == Point{} && offset() == within(offset())) return;
    Point now = offset();
    // Exponentials make the slowing the same at any frame rate; at 1/60 s about 0.94 of the speed
    // is left.
    float left = std::exp(-4 * dt), back = 1 - std::exp(-14 * dt);
    now = {now.x + speed.x * dt, now.y + speed.y * dt};
    speed = {speed.x * left, speed.y * left};
    if (std::hypot(speed.x, speed.y) < 8) speed = {};
    Point aim = within(now);
    if (!(aim == now)) {
        speed = {speed.x * 0.6f, speed.y * 0.6f};
        now = bounces ? Point{std::lerp(now.x, aim.x, back), std::lerp(now.y, aim.y, back)} : aim;
        // The way back shrinks by a share each time and would hardly end, so the last half unit is
        // skipped.
        if (std::hypot(now.x - aim.x, now.y - aim.y) < 0.5f) {
            now = aim;
            speed = {};
        }
    }
    move(now);
}
