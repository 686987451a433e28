/*
 * Remembers for each button with read that can be reached, and for the window around them, which
 * words stand there and since when. look carries these sights from one call to the next and makes
 * them Read after enough time, or Changed when read words differ. press notes the finger, and of
 * answers a button's tap from both.
 */
#include "Eyes.h"
#include "Controls.h"
#include "Layout.h"
#include "Stage.h"
#include "base/log.h"
#include <algorithm>
#include <sstream>
#include <utility>

static std::vector<Weak<Node>> namedBy(Button& button) {
    std::vector<Weak<Node>> parts;
    std::istringstream names(button.read);
    for (std::string name; names >> name;) {
        Ref<Node> part;
        // Searches the button first, then each parent in turn, so the nearest node of that name is
        // taken.
        for (Node* up = &button; up && !part; up = up->parent()) part = findNode(up, name);
        if (part) {
            parts.push_back(part.get());
        } else {
            Layout::missing++;
            echoError("warning: nothing to read is called " + name);
        }
    }
    return parts;
}

static std::string wordsOf(const Node& node) {
    if (!node.visible) return "";
    // Even a visible node without text gives a line break. Words are therefore empty only if
    // nothing named is shown, and look counts such a button as Read.
    std::string words = "\n";
    if (auto* button = dynamic_cast<const Button*>(&node)) return words + (button->title ? button->title->text : "");
    if (auto* label = dynamic_cast<const Label*>(&node)) words += label->text;
    if (auto* digits = dynamic_cast<const Digits*>(&node)) words += digits->text;
    if (auto* image = dynamic_cast<const Image*>(&node)) words += image->path;
    for (auto& child : node.children()) words += wordsOf(*child);
    return words;
}

// From the front to the back, up to the first window or the stage; that comes last.
template <class Found> static bool reach(Node& node, const Found& found) {
    if (!node.visible) return true;
    auto& children = node.children();
    for (size_t i = children.size(); i-- > 0;)
        if (!reach(*children[i], found)) return false;
    auto* button = dynamic_cast<Button*>(&node);
    if (node.modal || !node.parent() || (button && !button->read.empty())) found(node, button);
    // A window stops the walk, so nothing behind it is reached. It is found after its children,
    // which is why all.back() is the window.
    return !node.modal;
}

void Eyes::look() {
    constexpr double Pause = 0.4, Glance = 0.25;  // for so long his finger has rested, and the words have stood there
    auto before = std::exchange(all, {});
    reach(*stage.root, [&](Node& node, Button* button) {
        auto old = std::ranges::find_if(before, [&](auto& sight) { return sight.node.get() == &node; });
        bool isNew = old == before.end();
        Sight now = isNew ? Sight{&node, button ? namedBy(*button) : std::vector<Weak<Node>>()} : std::move(*old);
        std::string words = button && !button->enabled ? "not yet" : "";
        for (auto& part : now.parts)
            if (part && part->shown()) words += wordsOf(*part.get());
        if (isNew || words != now.words) {
            now.words = words;
            now.since = stage.time;
            // What was never read stays Unknown.
            if (now.state == Read) now.state = Changed;
        }
        // Both must have passed: words from 10.0 and a finger from 9.9 are Read at 10.3, not at
        // 10.25.
        bool hasTime = stage.time - now.since >= Glance && stage.time - pressed >= Pause;
        if (hasTime || (button && words.empty())) now.state = Read;
        all.push_back(std::move(now));
    });
    if (all.back().node->speed == 0)  // a window that waits for pictures stands still
        for (auto& sight : all) sight.since = stage.time;
}

void Eyes::press(Point at) {
    // First, as it must judge by the previous touch; finger and pressed are overwritten below.
    look();
    float dx = at.x - finger.x, dy = at.y - finger.y;
    bool knowsWindow = all.back().state == Read;
    aimed = knowsWindow && dx * dx + dy * dy > MOVE_TEST_DELTA;
    finger = at;
    pressed = stage.time;
}

double Eyes::rest() const { return stage.time - pressed; }

Eyes::State Eyes::of(const Button& button) {
    look();
    auto found = std::ranges::find_if(all, [&](auto& sight) { return sight.node.get() == &button; });
    if (found == all.end()) return Unknown;
    // Aiming helps only with what is new; a Changed button still has to be read again.
    if (found->state == Unknown && aimed) found->state = Read;
    return found->state;
}
