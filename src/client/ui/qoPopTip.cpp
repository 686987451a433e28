/*
 * Hangs a hint bubble over a button, one bubble at a time: a new one removes the last. A kind
 * counts as seen when its wait of three seconds has run out, not when it appears.
 */
#include "qoPopTip.h"
#include "Scene.h"
#include "effects.h"

Handler<qoPopTip> g_PopTip;

static bool isInFront(const Node& node) {
    const Node* at = &node;
    while (at && at != frontWindow()) at = at->parent();
    // Null, and so false, when the climb passes the topmost node without meeting the front window.
    return at;
}

void qoPopTip::show(EPopTip kind, Node& parent, Point at, std::string_view text) {
    if (!isInFront(parent)) return;                                          // a window behind waits until its own can be read
    if (seen[int(kind)] || (bubble && bubble->parent() == &parent)) return;  // it hangs there already
    if (bubble) bubble->remove();
    auto made = make<Image>("image/main/main_hitme.png", 180.f, 64.f);
    auto words = make<Label>(TextStyle{.size = 20}, text);
    words->put(90, 39);
    made->name = "popTip";
    made->add(words);
    made->put(at.x, at.y);
    parent.add(made, 10);
    bob(*made, 3, 0.5f);
    made->run().wait(3).then([kind] { g_PopTip->seen[int(kind)] = true; }).remove();
    bubble = made.get();
}
