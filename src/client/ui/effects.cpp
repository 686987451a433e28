/*
 * Moves nodes in endless beats and swings, lays out rows and columns, and shows dots and stars.
 * Each endless movement stops what the node was running before it starts its own. Hidden nodes
 * take no room in a row or column, so these are laid again when visibility changes. Stars pass
 * through lay() at each showing, which makes, places and hides them before their pictures and
 * greys are set.
 */
#include "effects.h"
#include "engine/Layout.h"
#include "rules/common/constants.h"
#include <algorithm>

void pulse(Node& node) {
    node.stop();
    node.scale = 1;
    node.run().scaleTo(1.15f, 0.3f).scaleTo(1, 0.2f).wait(2.5f).repeat().inStep();
}

static void swing(Node& node, float x, float y, float seconds) {
    node.stop();
    // The node's place at the call is the middle of the swing. It starts at one end, and each way
    // takes the given seconds, so there and back takes twice that.
    float fromX = node.x, fromY = node.y;
    node.put(fromX + x, fromY + y);
    node.run().moveTo(fromX - x, fromY - y, seconds).ease(InOut).moveTo(fromX + x, fromY + y, seconds).ease(InOut).repeat().inStep();
}
void bob(Node& node, float distance, float seconds) { swing(node, 0, distance, seconds); }
void sway(Node& node, float distance, float seconds) { swing(node, distance, 0, seconds); }

void breathe(Node& node) {
    node.stop();
    node.alpha = 0.08f;
    node.run().fadeTo(0.78f, 1.5f).fadeTo(0.08f, 0.7f).repeat().inStep();
}

void layRow(const std::vector<Ref<Node>>& nodes, float centre, float gap) {
    // Each visible node adds a gap, one too many, which this takes back: three of width 40 with a
    // gap of 10 make 140, and around 240 they start at 170.
    float whole = -gap;
    for (auto& node : nodes)
        if (node->visible) whole += node->width * node->scale + gap;
    float x = centre - whole / 2;
    for (auto& node : nodes) {
        if (!node->visible) continue;
        // x is where the anchor goes, not the left edge: with an anchor of 0.5, a node 40 wide
        // that starts at 170 stands at 190.
        node->x = x + node->width * node->scale * node->anchor.x;
        x += node->width * node->scale + gap;
    }
}

void layColumn(Node& box, float gap) {
    float whole = -gap;
    for (auto& node : box.children())
        if (node->visible) whole += node->height * node->scale + gap;
    // With nothing visible, whole is still -gap, which must not become a height.
    box.resize(box.width, std::max(whole, 0.f));
    float top = box.height;
    for (auto& node : box.children()) {
        if (!node->visible) continue;
        float high = node->height * node->scale;
        // y grows upward, so the column is laid from the top edge down, and the part above the
        // anchor is taken off.
        node->y = top - high * (1 - node->anchor.y);
        top -= high + gap;
    }
}

void reveal(float start, const std::vector<std::pair<Ref<Node>, float>>& controls) {
    for (auto& [control, step] : controls) {
        control->stop();
        control->visible = false;
        control->run().wait(start).show();
        // A step delays the control after its own: from 0.5, steps of 0.2 and 0.3 show two
        // controls at 0.5 and 0.7, and the last step has no effect.
        start += step;
    }
}

Dot::Dot() : Image(NOTIFY_TAG_PATH, 30, 30) { visible = false; }

void Dot::show(bool waits) {
    // Asked again with the same answer, the dot keeps its beat instead of starting it anew.
    if (waits == visible) return;
    visible = waits;
    if (waits) pulse(*this);
    else stop();
}

void pointToDot(Rows& list, std::string_view rowsDot, Button& sign, End end) {
    int next = -1;
    // Both ends find the nearest hidden dot: for First the last hit stays, for Last the search
    // ends at the first hit.
    for (int i = 0; i < list.count() && !(end == End::Last && next >= 0); i++) {
        auto dot = list[i].get<Dot>(rowsDot);
        Point at = list.toOwn(dot->toWorld({dot->width / 2, dot->height / 2}));
        // Above 0 when the dot's middle is beyond that end. In an upright list 500 high, y = 530
        // gives 30 before, and y = -20 gives 20 after.
        float before = list.way == Scroll::Up ? at.y - list.height : -at.x;
        float after = list.way == Scroll::Up ? -at.y : at.x - list.width;
        if (dot->visible && (end == End::First ? before : after) > 0) next = i;
    }
    sign.visible = next >= 0;
    static_cast<Dot&>(*findNode(&sign, "dot")).show(sign.visible);
    // The tap keeps a reference, so the list must live as long as the sign can be tapped.
    sign.tap = [&list, next] { list.showRow(next, 0.3f); };
}

void Stars::lay(int places) {
    while (int(stars.size()) < places) stars.push_back(make<Image>(picture, size, size));
    for (auto& star : stars)
        if (!star->parent()) add(star);
    // Ten stars of size 28 in a width of 100 stand (100 - 28) / 9 = 8 apart instead of 18. Without
    // a width the step stays.
    float apart = width > 0 && places > 1 ? std::min(step, (width - size) / float(places - 1)) : step;  // many move closer
    for (int i = 0; i < int(stars.size()); i++) {
        Image& star = *stars[i];
        star.stop();
        star.visible = i < places;
        star.put(width / 2 + (float(i) - float(places - 1) / 2) * apart, height / 2);
    }
}

void Stars::show(int lit, int places, bool awake) {
    constexpr int most = 20;  // whatever a server says
    // More lit than places widens the row: 7 of 5 gives 7 places.
    lay(places = std::clamp(std::max(lit, places), 0, most));
    std::string shown = awake ? "image/star/star_herolistAwake.png" : picture;
    for (int i = 0; i < places; i++) {
        stars[i]->show(shown);
        stars[i]->grey = i < lit ? Node::No : Node::Yes;
    }
}

void Stars::showHalves(int rating) {
    lay(10);
    for (int i = 0; i < 10; i++) {
        // A rating of 7 gives three whole stars, a half one and six grey ones.
        stars[i]->show(rating == 2 * i + 1 ? "image/star/star_herodetailhalf.png" : "image/star/star_herodetail.png");
        stars[i]->grey = rating > 2 * i ? Node::No : Node::Yes;
    }
}

void Stars::reveal(int lit, int places) {
    show(lit, places);
    for (size_t i = 0; i < stars.size(); i++) {
        if (!stars[i]->visible) continue;
        stars[i]->visible = false;
        // Each wait counts from the call, so the third star comes after 0.4 s.
        run().wait(0.2f * float(i)).then([star = stars[i]] {
            star->visible = true;
            star->scale = 1.6f;
            star->run().scaleTo(1, 0.15f).ease(Out);
        });
    }
}

static Kind<Dot> dot("dot", [](Dot& d, const Element&) {
    d.resize(30, 30);
    d.stop();
    d.visible = false;
});
// A star takes its size when lay() makes it, so size must be set before the first showing.
static Kind<Stars> stars("stars", [](Stars& s, const Element& e) {
    s.step = e.number("step", 18);
    s.size = e.number("star", 28);
    if (e.has("picture")) s.picture = e.picture();
});
