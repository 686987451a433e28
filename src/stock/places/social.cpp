// Pictures of mail, chat and friends: the hanging scrolls beside their lists, letter paper, and balloons.
#include "scenery.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include "stock/signs/items.h"
#include <tuple>

namespace painters {

// Paints mail, chat and friend pictures onto the caller's canvas. social looks for words in the
// name: balloon and paper are drawn at the picture's own size, and other names become a hanging
// scroll around one of three scenes. hangingScroll takes the scene's painter as a function pointer
// and runs it in a space of 300 x 560, stretched to the real size and clipped to the plate.
static void brother(Canvas& c, std::string_view hero, double x, double y, double size, bool right) {
    auto place = c.at(x, y, right ? -size : size, size, 0);
    auto centred = c.at(-50, 0);
    drawBust(c, lookOf(hero));
}

static void peachGarden(Canvas& c, const Name& n) {  // where three became brothers
    c.draw(landscape(300, 560, {.mood = Mood::Day, .floor = 0.56}, 5), 0, 0);
    for (auto [x, y, size] : {std::tuple(150, 320, 150), {20, 380, 260}, {285, 390, 280}})
        drawTree(c, Tree::Peach, x, y, size, uint32_t(x));
    brother(c, "guanyu", 64, 290, 1.5, true);
    brother(c, "zhangfei", 238, 296, 1.5, false);
    brother(c, "liubei", 150, 350, 1.55, false);
    c.box(0, 470, 300, 90).fill(fade(Parchment, 0), Parchment);
    Dice dice(n.seed);
    for (int i = 0; i < 26; i++) {
        double x = dice.in(0, 300), y = dice.in(60, 330);
        auto petal = c.at(x, y, 1, dice.in(0, 3));
        c.oval(0, 0, 4.5, 2.4).fill(rgb(0xE9A0A8));
    }
}

static void postStation(Canvas& c, const Name&) {
    c.draw(landscape(300, 560, {.mood = Mood::Dusk, .floor = 0.66}, 9), 0, 0);
    {
        auto place = c.at(40, 246, 0.8);
        drawHouse(c, "_mail_", 1);
    }
    drawTree(c, Tree::Willow, 30, 520, 230, 3);
    drawRock(c, 250, 556, 64, rgb(0xA8A08C), 2);
    for (auto [x, foot, size] : {std::tuple(196, 190, 92), {106, 232, 56}}) setItem(c, "_dove_", x, foot, size);
}

static void wilds(Canvas& c, const Name&) {
    c.draw(landscape(300, 560, {.mood = Mood::Fire, .floor = 0.62}, 4), 0, 0);
    drawTree(c, Tree::Bare, 30, 430, 260, 1);
    drawTree(c, Tree::Pine, 280, 420, 220, 2);
    drawRock(c, 36, 566, 84, rgb(0x6A6258), 1);
    drawRock(c, 268, 570, 70, rgb(0x6A6258), 4);
}

static void hangingScroll(Canvas& c, const Name& n, void (*paint)(Canvas&, const Name&)) {
    auto place = c.at(0, 0, n.width / 300.0, n.height / 560.0, 0);
    {
        // The clip ends with this block. The border follows it, so that the scene cannot cover the
        // line and the clip cannot cut its outer half.
        auto clip = c.plate(3, 3, 294, 554, 12).inside();
        paint(c, n);
    }
    c.plate(3, 3, 294, 554, 12).line(Ink, 5).line(Gold, 2);
}

static void letterPaper(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    c.box(1, 1, w - 2, h - 2).fill(Chalk, light(Parchment, 0.35)).grain(0.05).line(fade(Lacquer, 0.75), 2);
    c.box(6, 6, w - 12, h - 12).line(fade(Lacquer, 0.4), 1);
    // Thirteen faint rules make 14 columns: a width of 292 gives steps of 20, from 26 to 266. The
    // limit w - 12 leaves out the rule that would fall on the frame.
    for (double x = 6 + (w - 12) / 14; x < w - 12; x += (w - 12) / 14) c.rule(x, 6, x, h - 6).line(fade(Lacquer, 0.07), 1);
}

// Its tail points at the speaker: to the left, or for the player himself to the right.
static void balloon(Canvas& c, const Name& n) {
    bool own = n.has("_own");
    double w = n.width, h = n.height;
    Color paper = own ? light(Malachite, 0.68) : Chalk, edge = own ? Jade : fade(Bronze, 0.8);
    // For the player's own balloon the origin moves to the right edge and x runs backwards, so the
    // tail's point at 1 lands at w - 1.
    auto place = c.at(own ? w : 0, 0, own ? -1 : 1, 1, 0);
    c.plate(11, 1, w - 13, h - 4, 6).shade(0.2, 2).fill(paper).line(edge, 1.5);
    // The path is left open and its fill reaches past the plate's edge at 11, so no line parts
    // tail and balloon.
    c.shape("M12.5 12 L1 14 L12.5 25").fill(paper).line(edge, 1.5);
}

void social(Canvas& c, const Name& n) {
    if (n.has("balloon")) return balloon(c, n);
    if (n.has("paper")) return letterPaper(c, n);
    hangingScroll(c, n, n.has("garden") ? peachGarden : n.has("station") ? postStation : wilds);
}

}
