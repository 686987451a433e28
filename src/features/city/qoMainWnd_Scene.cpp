/*
 * Moves the city sideways under finger, wheel or a call from outside. All of them end in
 * rotateScene(), which keeps the target within the bounds, stops a running glide and either jumps
 * or glides by calling move() for each step. earth->x is where the city is now, curRotate where it
 * is heading; drag() leaves two samples from which lift() takes the speed.
 */
#include "qoMainWnd_Scene.h"
#include "base/clock.h"
#include "engine/Stage.h"
#include "qoMainWnd_Building.h"
#include <algorithm>

constexpr float Rightmost = 1250, Leftmost = -2270;
// At x = -1000 the mountains stand at -600 and the towers at -800. The earth has to keep pace 1,
// because its x is read back as the city's position.
constexpr std::pair<const char*, float> layers[] = {{"mountains", 0.6f}, {"towers", 0.8f}, {"earth", 1.f}, {"fence", 1.f}};

qoMainWnd_Scene::qoMainWnd_Scene() : Node(Stage::Width, Stage::Height) {
    anchor = {};
    ui.root()->put(width / 2, height / 2);
    add(ui.root());
    // Goes through a copy, since adding the parts again works on earth's own list.
    for (auto& part : std::vector(earth->children())) {  // once more in their order, with the houses between the trees
        if (auto* building = dynamic_cast<qoBuildingCommon*>(part.get())) building->stepForward();
        else earth->add(part, part->z());
    }
}

void qoMainWnd_Scene::move(float x) {
    for (auto& [name, pace] : layers) ui.node(name)->x = x * pace;
}

void qoMainWnd_Scene::rotateScene(float x, bool animated, float seconds) {
    x = std::clamp(x, Leftmost, Rightmost);
    stop();
    curRotate = x;
    if (!animated) return move(x);
    // Fast at first, then slowing: halfway through the time about 97% of the way is done. The
    // formula ends 1/1024 short, so the last step sets x itself.
    run().glide([this, from = earth->x, x](float t) { move(t < 1 ? std::lerp(from, x, 1 - std::exp2(-10 * t)) : x); }, seconds);
}

bool qoMainWnd_Scene::press(const Touch& touch) {
    stop();  // a glide ends under the finger
    finger = touch.finger;
    // The abandoned target is dropped too, or the next wheel notch would count from it.
    curRotate = startRotate = earth->x;
    older = newer = {earth->x, millisecondNow()};
    return true;
}

bool qoMainWnd_Scene::takesOver(const Touch& touch) { return std::fabs(touch.at.x - touch.start.x) > 16; }

void qoMainWnd_Scene::drag(const Touch& touch) {
    if (touch.finger != finger) return;
    older = std::exchange(newer, {earth->x, millisecondNow()});
    // Counted from where the finger went down, not from the last event; 120 of the finger move the
    // city by 100.
    rotateScene(startRotate + (touch.at.x - touch.start.x) / 1.2f);
}

// It glides on for as far as its last speed covers in half a second.
void qoMainWnd_Scene::lift(const Touch& touch) {
    if (touch.lost || touch.finger != finger) return;
    // At least 20 ms are assumed, so two samples of the same millisecond don't divide by zero.
    float seconds = std::max(float(newer.time - older.time) / 1000, 0.02f), speed = (newer.x - older.x) / seconds;
    // A finger that rested before it was lifted throws nothing.
    if (millisecondNow() - newer.time > 30) speed = 0;
    rotateScene(earth->x + speed / 2, true);
}

void qoMainWnd_Scene::wheel(Point, float up) {
    constexpr float Notch = 150;
    // Added to the target, not to the present place, so quick notches add up: two from 0 lead to
    // 300.
    rotateScene(curRotate + up * Notch, true, 0.3f);
}
