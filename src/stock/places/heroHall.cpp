// Where heroes are shown: a terrace at night, the moon and the banners of their kingdom, their cards, and the scroll of the handbook.
// "herohall/moon_2.png": the part, then a kingdom from 1, a quality or a hero.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace painters {

namespace {

// Paints the parts of the hero screens, one painter for each part, chosen by heroHall from the
// beginning of the file's stem. The painters share no changing state and take what they need from
// the Name. Its number means a different thing to each: several read it as a kingdom through
// kingdomOf, which turns 1 to 4 into 0 to 3 and sends other values to 3, while the card reads a
// quality, the medal a state and the likeness a hero.
int kingdomOf(const Name& n) { return n.number >= 1 && n.number <= 4 ? n.number - 1 : 3; }
// The signs stand in the order of kingdomOf, so both must change together. The view points to a
// string literal and stays valid after the call.
std::string_view signOf(const Name& n) {
    constexpr std::string_view signs[] = {"魏", "蜀", "吴", "群"};
    return signs[kingdomOf(n)];
}

void cloud(Canvas& c, double x, double y, double size, Color color) {
    // Only the horizontal scale keeps the sign, so a negative size mirrors the cloud without
    // turning it upside down.
    auto place = c.at(x, y, size, std::abs(size), 0);
    c.shape("M-70 12 Q-52 10 -46 0 Q-46 -16 -28 -14 Q-22 -32 0 -28 Q18 -32 24 -14 Q42 -18 46 -2 Q60 10 96 12 Q30 22 -70 12 Z")
        .fill(light(color, 0.15), dark(color, 0.35));
    // The first line still strokes the outline laid above, because the canvas keeps its current
    // shape until another is set.
    c.line(fade(Gold, 0.8), 1.6).shape("M-28 -14 Q-14 -12 -16 0 Q-22 6 -28 0 M24 -14 Q8 -14 8 -2 Q14 6 20 0").line(fade(Gold, 0.8), 1.4);
}

void balustrade(Canvas& c, double foot) {
    constexpr Color stone = rgb(0x6A665E);
    c.box(0, foot - 46, 1480, 9)
        .line(Ink, 3)
        .fill(light(stone, 0.15), dark(stone, 0.2))
        .box(0, foot - 26, 1480, 26)
        .line(Ink, 3)
        .fill(dark(stone, 0.15), dark(stone, 0.45));
    for (double x = 12; x < 1480; x += 100) {
        // Posts are 14 wide and 100 apart. A panel from x + 16 to x + 84 therefore leaves the same
        // gap of 9 to the post on either side.
        c.plate(x + 16, foot - 20, 68, 14, 4).line(fade(Ink, 0.6), 1.6);
        c.box(x - 7, foot - 56, 14, 58)
            .line(Ink, 3)
            .fill(light(stone, 0.1), dark(stone, 0.4))
            .circle(x, foot - 62, 8)
            .line(Ink, 3)
            .fill(light(stone, 0.25), stone);
    }
}

void terrace(Canvas& c, const Name& n) {
    constexpr double edge = 436;
    Color country = kingdomColor(kingdomOf(n));
    auto place = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    // The land is 480 high and runs 44 below the edge, so no gap shows where the floor begins.
    // Each kingdom has its own seed, 5 to 8.
    c.draw(landscape(1480, 480, {.mood = Mood::Night, .tint = country, .sun = false}, 5 + kingdomOf(n)), 0, 0);
    Dice dice(n.seed);
    for (int i = 0; i < 70; i++) {
        double x = dice.in(0, 1480), y = dice.in(0, 130), r = dice.in(0.6, 1.5);
        c.circle(x, y, r).fill(fade(Chalk, 0.5));
    }
    c.box(0, edge, 1480, 720 - edge).fill(mix(rgb(0x4A463E), country, 0.15), rgb(0x12100E)).grain(0.14);
    // The gaps grow by 1.4 to give depth: the lines fall at 450, 470, 498, then about 537, 592 and
    // 669, and the next would be past 720.
    for (double y = edge + 14, deep = 20; y < 720; y += deep, deep *= 1.4) c.rule(0, y, 1480, y).line(fade(Ink, 0.4), 1.6);
    // The joints fan out from x 362, where the line is upright. One that starts 100 to the right
    // of it, at 462, ends 220 to the right, at 582.
    for (double x = -338; x < 1600; x += 100) c.rule(x, edge, 362 + (x - 362) * 2.2, 720).line(fade(Ink, 0.4), 1.6);
    balustrade(c, edge);
    c.box(0, 560, 1480, 160).fill(fade(Ink, 0), fade(Ink, 0.7));
}

void moon(Canvas& c, const Name& n) {
    Color country = kingdomColor(kingdomOf(n)), pale = rgb(0xF2DCA4);
    // The scale comes from the width alone, so the moon stays round in any format; its glow of
    // radius 250 just reaches both sides.
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 500.0);
    c.circle(0, 0, 250).glow(fade(pale, 0.75), fade(pale, 0), 0, 0, 250);
    c.circle(0, 0, 170)
        .fill(light(pale, 0.3), mix(pale, Gold, 0.55))
        .grain(0.1)
        .line(fade(Gold, 0.9), 3)
        .circle(0, 0, 181)
        .line(fade(Gold, 0.5), 1.4);
    c.text(signOf(n), 0, -8, {.size = 230, .color = fade(country, 0.24), .face = Face::Print});
    for (int i = 0; i < 24; i++) {
        // Each turn is 15 degrees about the centre, which spaces 24 studs evenly on the ring of
        // radius 181.
        auto stud = c.at(0, 0, 1, i * std::numbers::pi / 12);
        c.poly({0, -186, 3.5, -181, 0, -176, -3.5, -181}).fill(Gold);
    }
    // Drawn last to lie over the rim and the studs; the size of -1 mirrors this cloud against the
    // other.
    cloud(c, -128, 118, -1, dark(country, 0.1));
    cloud(c, 132, 134, 0.9, dark(country, 0.1));
}

void flag(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color cloth = dark(kingdomColor(kingdomOf(n)), 0.25);
    c.poly({8, 10, w - 8, 10, w - 8, h - 44, w / 2, h - 20, 8, h - 44})
        .shade(0.5, 4)
        .fill(cloth, dark(cloth, 0.45))
        .grain(0.14)
        .line(Ink, 2.4);
    c.poly({13, 14, w - 13, 14, w - 13, h - 47, w / 2, h - 26, 13, h - 47}).line(fade(Gold, 0.8), 1.4);
    // The rod spans y 5 to 13 and so covers the upper edge of the cloth at 10; it has to follow
    // the cloth.
    c.box(3, 5, w - 6, 8).line(Ink, 3).fill(light(Gold, 0.2), Bronze);
    // Written as 6.0 because the list needs a single type and w - 6 is a double.
    for (double x : {6.0, w - 6}) c.circle(x, 9, 5).line(Ink, 2).fill(Gold);
    c.poly({w / 2, h - 22, w / 2 + 6, h - 2, w / 2 - 6, h - 2})
        .line(Ink, 2)
        .fill(Cinnabar)
        .circle(w / 2, h - 20, 4)
        .line(Ink, 2)
        .fill(Gold);
}

void plate(Canvas& c, const Name& n) {  // dark, so that names can stand on it in their quality's colour; 0 is of no quality
    double w = n.width, h = n.height;
    Color q = n.number ? qualityColor(n.number) : Bronze;
    c.plate(3, 3, w - 6, h - 8, 12).shade(0.5, 4).fill(dark(q, 0.7), dark(q, 0.9)).grain(0.1).line(Ink, 4).line(light(q, 0.15), 2);
    c.plate(8, 8, w - 16, h - 18, 12).line(fade(Gold, 0.45), 1.2);
    // Takes the inner plate as the clip, so it must come before another shape is laid. The hills
    // below need it: at scale 1.1 they run to w + 18 and h - 4, beyond the plate on both sides.
    auto inside = c.inside();
    auto place = c.at(w - 70, h - 26, 1.1);
    c.shape("M-150 20 Q-110 -8 -84 -4 Q-60 -44 -36 -30 Q-10 -70 16 -40 Q44 -48 80 -6 L80 20 Z").fill(fade(q, 0.2), fade(q, 0.02));
}

void disc(Canvas& c, const Name& n) {  // under a stage or a level: ink for the one he has, lacquer for the next
    Color ground = n.number == 1 ? Soot : dark(Lacquer, 0.15);
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 100.0);
    // The petals start at radius 38, under the disc of radius 40 that is drawn after them, so
    // their roots are hidden. Their tips at 49 stay within the 50 units available.
    for (int i = 0; i < 12; i++) {
        auto petal = c.at(0, 0, 1, i * std::numbers::pi / 6);
        c.shape("M-11 -38 Q-9 -46 0 -49 Q9 -46 11 -38 Z").line(Ink, 2).fill(light(Gold, 0.2), dark(Gold, 0.2));
    }
    c.circle(0, 0, 40).fill(light(ground, 0.08), dark(ground, 0.4)).line(Ink, 3).circle(0, 0, 36).line(fade(Gold, 0.8), 1.2);
}

void scroll(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color silk = dark(kingdomColor(kingdomOf(n)), 0.15);
    c.box(16, 14, w - 32, h - 28).shade(0.5, 5).fill(silk, dark(silk, 0.3)).line(Ink, 2);
    c.box(40, 26, w - 80, h - 52).fill(light(Parchment, 0.25), dark(Parchment, 0.05)).grain(0.09).line(Gold, 2);
    {
        auto inside = c.inside();
        // Two thirds of the height, placed one third down, end at the lower edge: for a height of
        // 300, 200 high from y 100. The clip to the paper ends with this block, as the rods stand
        // outside it.
        c.draw(mountains(kingdomOf(n) * 400, n.width, n.height * 2 / 3, 3000, 3), 0, h / 3, 1, 0.3);
    }
    for (double x : {16.0, w - 16}) {
        c.box(x - 6, 2, 12, h - 4)
            .line(Ink, 3)
            .fill(Gold, Bronze)
            .box(x - 13, 12, 26, h - 24)
            .line(Ink, 3)
            .fill(light(silk, 0.1), dark(silk, 0.3));
        c.box(x - 7, 14, 5, h - 28).fill(fade(Chalk, 0.25));
    }
}

void likeness(Canvas& c, const Name& n) {  // a bust without a ground
    Look look = lookOf(std::to_string(n.number));
    // Fits the bust from its top down to unit 108 into the height. With a top of -12 and a height
    // of 240 the zoom is 2 and the shift down 24. A top above 0 counts as 0, so such a bust is not
    // enlarged to fill the space.
    double top = std::min(topOf(look), 0.0), zoom = n.height / (108 - top);
    auto place = c.at(n.width / 2.0 - 50 * zoom, -top * zoom, zoom);
    drawBust(c, look);
}

}

void heroHall(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, Painter> parts[] = {
        {"terrace", terrace}, {"moon", moon},     {"banner", flag},      {"card", plate},
        {"medal", disc},      {"scroll", scroll}, {"likeness", likeness}};
    // Matching by prefix lets moon_2 find moon. No word here begins another, so at most one
    // painter runs without a break, and an unknown stem paints nothing. A new word must keep to
    // this.
    for (auto [word, paint] : parts)
        if (n.stem.starts_with(word)) paint(c, n);
}

}
