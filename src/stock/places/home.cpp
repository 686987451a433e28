// What the city and its menus need beside houses: strokes of ink under them, the round seal that leads to war, trees, and
// what the wind carries.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include <numbers>

namespace painters {

void stroke(Canvas& c, const Name& n) {  // "..._left": the brush ran out to the left
    bool left = n.has("_left");
    double w = n.width, h = n.height;
    c.brush(w / 2 + (left ? 14 : -14), h / 2, w, h * 0.94, fade(Ink, 0.9), n.number + 5, left ? std::numbers::pi : 0);
}

void roundSeal(Canvas& c, const Name& n) {
    double s = n.width / 140.0;
    auto place = c.at(0, 0, s);
    bool down = n.state == State::Pressed;
    c.circle(70, 69, 64)
        .shade(0.5, 5)
        .fill(light(Lacquer, down ? 0 : 0.12), dark(Lacquer, down ? 0.5 : 0.4))
        .grain(0.15)
        .line(Ink, 5)
        .circle(70, 69, 57)
        .line(down ? dark(Gold, 0.2) : Gold, 3);
    c.text(n.has("seal_fight") ? "征战" : captionOf(n), 70, 67,
           {.size = 46, .color = rgb(0xFFEFC6), .outline = 2.5, .face = Face::Print, .foot = rgb(0xF0BC60)});
}

void plant(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, Tree> trees[] = {
        {"pine", Tree::Pine}, {"willow", Tree::Willow}, {"maple", Tree::Maple}, {"bamboo", Tree::Bamboo}};
    Tree kind = Tree::Peach;
    for (auto& [word, tree] : trees)
        if (n.has(word)) kind = tree;
    drawTree(c, kind, n.width / 2.0, n.height * 0.95, n.height * (kind == Tree::Bamboo ? 0.64 : 0.8), n.number * 7 + 3);
}

void carried(Canvas& c, const Name& n) {  // one petal, one puff of smoke, one lantern's light
    double w = n.width, h = n.height;
    auto place = c.at(0, 0, w / 100, h / 100, 0);
    if (n.has("puff")) {
        c.circle(50, 50, 48).glow(fade(rgb(0xF4EEDF), 0.85), fade(rgb(0xF4EEDF), 0), 50, 50, 48);
        c.circle(56, 58, 34).glow(fade(rgb(0xA79E8E), 0.45), fade(rgb(0xA79E8E), 0), 56, 58, 34);
    } else if (n.has("gleam")) {
        c.circle(50, 50, 50).glow(fade(rgb(0xFFD98A), 0.9), fade(rgb(0xFFB84A), 0), 50, 50, 50);
    } else if (n.has("bird")) {
        c.shape("M4 40 Q28 26 48 50 Q70 24 98 38 Q72 36 50 66 Q30 38 4 40 Z").fill(fade(Ink, 0.8));
    } else {
        c.shape("M50 96 Q8 70 18 30 Q24 8 46 6 Q50 14 52 6 Q78 8 84 34 Q90 72 50 96 Z")
            .fill(rgb(0xF3B4BA), rgb(0xD77F8C))
            .line(fade(dark(rgb(0xD77F8C), 0.4), 0.7), 4);
    }
}

}
