/*
 * Draws the tutorial's pointing hand above the other windows, in one of two modes: a finger on a
 * control, with a button that carries the tap, or a hero's likeness dragged from his card to a
 * point. Repeated calls of pointFinger just move a finger that already stands; a change of mode
 * goes through hold, which stops what runs and drops the stored tap. A touch beside the finger
 * lights it up, but one on the card during a drag hides the mask.
 */
#include "qoGuideWnd.h"
#include "client/ui/Scene.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Stage.h"
#include "engine/Wheeled.h"
#include <algorithm>

namespace {

Point middleOf(const Node& node) { return node.toWorld({node.width / 2, node.height / 2}); }

class qoGuideWnd : public qoBaseWnd, public Wheeled {
public:
    void init() override;
    void wheel(Point, float) override {}  // what it points at stays where it is
    void hold();
    void setFingerPosition(Node& control, Function<void()> tap);
    float setHeroMove(int hero, Node& from, Point to);
private:
    void spotlight();
    Ref<Node> layerFinger;
    Ref<Button> btnFunc;
    Ref<Fill> layerShadow;
    Ref<qoUIAnimation> hand, dragged;
    // Watched, not owned: the card belongs to another window and may be gone, so the handler in
    // init tests it before use.
    Weak<Node> card;  // from which the likeness is dragged
};
Window<qoGuideWnd> window("Guide", Passing | OnTop);

void qoGuideWnd::init() {
    Layout ui = load("xkbi/guide.xkbi");
    layerFinger = ui.node("layerFinger");
    btnFunc = ui.button("btnFunc");
    layerShadow = ui.get<Fill>("layerShadow");
    hand = ui.get<qoUIAnimation>("hand");
    dragged = ui.get<qoUIAnimation>("dragged");
    ui.get<Pad>("beside")->pressed = [this](const Touch& touch) {
        bool hasSeenEnough = dragged->visible && card && card->has(touch.at) && !touch.lost;  // and begins to drag himself
        if (hasSeenEnough) hideGuideWnd();
        else spotlight();
        // False is returned just when the mask has been hidden for the player's own drag.
        return !hasSeenEnough;
    };
    hand->play("animation", true);
}

void qoGuideWnd::hold() {
    // Stopped before they are hidden: a glide or fade still under way would go on moving the
    // finger or changing its alpha after the next mode has set them.
    layerFinger->stop();
    layerShadow->stop();
    layerFinger->visible = layerShadow->visible = dragged->visible = false;
    btnFunc->tap = {};
}

// The finger stays on the screen, wherever the control is; in a corner the hand comes from the other side.
void qoGuideWnd::setFingerPosition(Node& control, Function<void()> tap) {
    constexpr float Margin = 30, Least = 100, Most = 320, Reach = 110;
    // Runs when the finger first appears or follows a drag. Done in every frame, it would set
    // alpha back to 0 each time and the finger would stay invisible.
    if (!layerFinger->visible || dragged->visible) {
        hold();
        layerFinger->visible = btnFunc->visible = true;
        layerFinger->alpha = 0;
        layerFinger->run().fadeTo(1, 0.15f);
    }
    Point at = middleOf(control);
    float left = g_Stage->seen().x, right = width - left;
    // With a width of 1280 and left at 80, x is kept within 110 to 1170. A control at 1190 gets
    // the finger at 1170, which is beyond 1200 - 110, so the hand is mirrored.
    layerFinger->put(std::clamp(at.x, left + Margin, right - Margin), std::clamp(at.y, Margin, height - Margin));
    layerShadow->centre = {layerFinger->x, layerFinger->y};
    hand->stretchX = layerFinger->x > right - Reach ? -1 : 1;
    hand->stretchY = layerFinger->y < Reach ? -1 : 1;
    // Each side is clamped by itself: a control 40 wide and 500 high gets a button of 100 by 320.
    btnFunc->resize(std::clamp(control.width, Least, Most), std::clamp(control.height, Least, Most));
    btnFunc->tap = std::move(tap);
}

// A touch beside the finger: the screen darkens, and a circle of light closes in on it.
void qoGuideWnd::spotlight() {
    constexpr float Wide = 400, Narrow = 64;
    // No light without a finger or during a drag, where btnFunc is hidden. The shadow's own
    // visibility blocks a second start until the run below ends with hide.
    if (!layerFinger->visible || !btnFunc->visible || layerShadow->visible) return;
    layerShadow->visible = true;
    layerShadow->alpha = 1;
    layerShadow->radius = Wide;
    layerShadow->run()
        .glide([this](float t) { layerShadow->radius = std::lerp(Wide, Narrow, t); }, 0.4f)
        .ease(Out)
        .wait(0.35f)
        .fadeTo(0, 0.15f)
        .hide();
}

float qoGuideWnd::setHeroMove(int hero, Node& from, Point to) {
    constexpr float Start = 0.3f, Glide = 1.5f, End = 0.2f;
    hold();
    layerFinger->visible = dragged->visible = true;
    btnFunc->visible = false;
    // Undoes what finger mode may have left: a hand mirrored in a corner, or a fade that hold
    // stopped halfway.
    hand->stretchX = hand->stretchY = layerFinger->alpha = 1;
    dragged->refreshHeroTemplateId(hero);
    if (!dragged->play("pickup", true)) dragged->play("idle", true);
    card = &from;
    layerFinger->put(middleOf(from).x, middleOf(from).y);
    layerFinger->run().wait(Start).moveTo(to.x, to.y, Glide).ease(InOut);
    // 2 seconds in all: 0.3 of waiting, 1.5 of gliding, and 0.2 in which the finger rests at its
    // goal. Nothing here repeats the drag; that is up to the caller.
    return Start + Glide + End;
}

}

void showGuideWnd() { window.show().hold(); }
void pointFinger(Node& control, Function<void()> tap) { window.show().setFingerPosition(control, std::move(tap)); }
float showHeroMove(int hero, Node& from, Point to) { return window.show().setHeroMove(hero, from, to); }

void liftFinger() {
    // shown() gives null while the mask is hidden, and then there is nothing to clear; show()
    // would bring the mask up.
    if (auto* mask = window.shown()) mask->hold();
}

void hideGuideWnd() {
    // Before the hiding, since liftFinger reaches the mask only while it is shown.
    liftFinger();
    window.hide();
}
