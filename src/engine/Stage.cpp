#include "Stage.h"
#include "Controls.h"
#include "Painter.h"
#include "Scroll.h"
#include "Wheeled.h"
#include "base/trap.h"
#include <algorithm>

Stage* g_Stage = nullptr;

Stage::Stage() {
    root->anchor = {};
    g_Stage = this;
}

Stage::~Stage() {
    g_Stage = nullptr;
    root = nullptr;
    Node::sweep();
}

void Stage::update(float dt) {
    frame++;
    time += dt;
    root->update(dt);
    eyes.look();
    for (size_t i = fingers.size(); i-- > 0;)  // a touch ends with the window it was in
        if (i < fingers.size() && fingers[i].owner && !fingers[i].owner->shown()) {
            Finger gone = fingers[i];
            fingers.erase(fingers.begin() + i);
            gone.touch.lost = true;
            trap("touch", [&] { gone.owner->lift(gone.touch); });
        }
    if (typing && !typing->shown()) focus(nullptr);
    Node::sweep();
}

float Stage::cutOn(float width, float height) {
    constexpr float Narrow = 1.775f;  // below it a screen shows all of the width
    return width < height * Narrow ? 0 : std::max(0.f, (Width - width * Height / height) / 2);
}

void Stage::draw(Painter& painter) const { root->paint(painter, Matrix(), Paint()); }

// ---- Touches

// From the front to the back. What stands in the way, and a modal node, stops the search.
Node* Stage::pressed(Node& node, const Touch& touch, bool& stopped) {
    if (!node.visible || (node.cuts() && !node.has(touch.at))) return nullptr;
    std::vector<Ref<Node>> children = node.children();  // who is asked may change the tree
    bool asked = false;
    auto askItself = [&]() -> Node* {
        asked = true;
        Touch felt = touch;
        felt.lost = isSecondHalf(&node, touch.at);
        if (node.press(felt)) return &node;
        if (node.solid && node.has(touch.at)) stopped = true;
        return nullptr;
    };
    for (size_t i = children.size(); i-- > 0;) {
        if (!asked && children[i]->z() < 0)
            if (Node* found = askItself(); found || stopped) return found;
        if (Node* found = pressed(*children[i], touch, stopped); found || stopped) return found;
    }
    if (!asked)
        if (Node* found = askItself()) return found;
    stopped |= node.modal;
    return nullptr;
}

static bool holdsWindow(const Node& node) {
    return node.visible && (node.modal || std::ranges::any_of(node.children(), [](auto& child) { return holdsWindow(*child); }));
}

static bool isBehindWindow(const Node& node) {
    bool before = false;
    for (const Node* part = &node; part->parent(); part = part->parent(), before = false)
        for (auto& child : part->parent()->children()) {
            if (before && holdsWindow(*child)) return true;
            before |= child.get() == part;
        }
    return false;
}

static bool mayTap(const Touch& touch) { return touch.moved() * touch.moved() <= MOVE_TEST_DELTA; }

// Whoever claims one thing after the other doesn't mean the button that takes the place of the last one.
static bool replaces(const Node* owner, const Node* first) {
    return owner && first && !first->visible && first->parent() == owner->parent();
}

// A double click is for whoever got its first half, not for what that has laid open or brought up.
bool Stage::isSecondHalf(const Node* owner, Point at) const {
    constexpr double Slow = 0.25, Read = 0.5;
    constexpr float Near = 20;
    const Node* first = ended.owner.get();
    double pause = replaces(owner, first) ? Read : Slow;
    return time - ended.time < pause && std::hypot(at.x - ended.at.x, at.y - ended.at.y) <= Near && first != owner;
}

void Stage::press(int finger, Point at) {
    if (!root->has(at)) return;  // on a band beside the stage
    eyes.press(at);
    if (locked() || std::ranges::any_of(fingers, [&](auto& f) { return f.touch.finger == finger; })) return;
    Touch touch{finger, at, at, at};
    touched = at;
    if (typing && !typing->has(at)) focus(nullptr);
    bool stopped = false;
    trap("touch", [&] {
        Node* owner = pressed(*root, touch, stopped);
        touch.lost = isSecondHalf(owner, at);
        fingers.push_back({touch, owner});
    });
}

void Stage::drag(int finger, Point at) {
    touched = at;
    auto found = std::ranges::find_if(fingers, [&](auto& f) { return f.touch.finger == finger; });
    if (found == fingers.end() || found->touch.at == at) return;
    found->touch.last = std::exchange(found->touch.at, at);
    if (!mayTap(found->touch)) found->touch.lost = false;  // who drags doesn't click twice
    Finger moved = *found;
    if (!moved.owner) return;
    for (Node* node = moved.owner->parent(); node; node = node->parent())
        if (node->takesOver(moved.touch)) {  // a list begins to scroll under a finger that pressed a button in it
            found->owner = node;
            trap("touch", [&] {
                Touch lost = moved.touch;
                lost.lost = true;
                Weak<Node> taker = node;
                moved.owner->lift(lost);
                if (taker) taker->press(moved.touch);
            });
            return;
        }
    trap("touch", [&] { moved.owner->drag(moved.touch); });
}

void Stage::lift(int finger, Point at) {
    auto found = std::ranges::find_if(fingers, [&](auto& f) { return f.touch.finger == finger; });
    if (found == fingers.end()) return;
    Finger lifted = *found;
    fingers.erase(found);
    lifted.touch.last = std::exchange(lifted.touch.at, at);
    if (!lifted.owner) return;
    bool hasty = lifted.touch.lost && replaces(lifted.owner.get(), ended.owner.get());  // until the finger has paused
    if (mayTap(lifted.touch)) ended = {time, at, hasty ? ended.owner : lifted.owner};
    lifted.touch.lost |= locked();                             // a second finger asks for nothing while the first one's answer is awaited
    lifted.touch.lost |= isBehindWindow(*lifted.owner.get());  // which has opened since the finger went down
    trap("touch", [&] { lifted.owner->lift(lifted.touch); });
}

// The frontmost thing at that point that a wheel can move: a list is longer than what it shows.
static Node* wheeledAt(Node& node, Point at, bool& stopped) {
    if (!node.visible || (node.cuts() && !node.has(at))) return nullptr;
    auto& children = node.children();
    for (size_t i = children.size(); i-- > 0;)
        if (Node* found = wheeledAt(*children[i], at, stopped); found || stopped) return found;
    auto* list = dynamic_cast<Scroll*>(&node);
    if (node.has(at) && (dynamic_cast<Wheeled*>(&node) || (list && list->movable && !(list->most() == Point{})))) return &node;
    stopped = node.modal || (node.solid && node.has(at));
    return nullptr;
}

static void scroll(Scroll& list, float up) {
    constexpr float Notch = 120, Glide = 0.12f;  // a pad tells of many small parts of a notch, which need no gliding
    Point to = list.goal();
    (list.most().y > 0 ? to.y : to.x) -= up * Notch;
    list.scrollTo(to, std::abs(up) < 1 ? 0 : Glide);
}

// Nothing but what it moves feels it: what lies in it would take it for a touch.
void Stage::wheel(Point at, float up) {
    bool stopped = false;
    Node* found = locked() ? nullptr : wheeledAt(*root, at, stopped);
    if (!found) return;
    trap("wheel", [&] {
        if (auto* moved = dynamic_cast<Wheeled*>(found)) moved->wheel(at, up);
        else scroll(static_cast<Scroll&>(*found), up);
    });
}

bool Stage::isHeld(const Node& node) const {
    return std::ranges::any_of(fingers, [&](auto& finger) {
        const Node* part = finger.owner.get();
        if (auto* button = dynamic_cast<const Button*>(part); button && button->counts) return true;
        while (part && part != &node) part = part->parent();
        return bool(part);
    });
}

Ref<Counted> Stage::lock() { return locks; }

// ---- The keyboard

void Stage::focus(Node* typed) { typing = typed; }
void Stage::type(std::string_view text) {
    if (typing) trap("typing", [&] { typing->type(text); });
}
void Stage::key(KeyPress key) {
    if (key == KeyPress::Enter && locked()) return;  // it asks for something, as a tap does; typing goes on
    if (typing) trap("typing", [&] { typing->key(key); });
}
