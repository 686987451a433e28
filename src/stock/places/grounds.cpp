// Where battles are fought. Fighters stand between 0.49 and 0.75 of the height, and the marks under their feet begin at 0.44: walls,
// tents and shores end above that. Cards cover the middle of the foot.
#include "scenery.h"
#include "stock/shows/effects.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Paints the backgrounds of battles, and two rooms that need no landscape. battlefield takes a row
// of places by number, makes the landscape with that row's mood, floor and soil, wraps canvas and
// picture in a Field, lets the row's painter add what stands there and darkens the corners with
// frame. A painter may move the Field's floor and shares its dice, so its steps can't be swapped
// freely: what is drawn later lies in front, and a roll added early shifts those after it. chamber
// and cellar build their walls and floors themselves in the same units.
constexpr double W = 1480, H = 720;  // the canvas has these units, whatever the picture's size
constexpr Color Stone = rgb(0xB8AE98), Clay = rgb(0x8A5A30), Wood = rgb(0x8E2F20), Ember = rgb(0xF08030);

// Holds references, so canvas and picture have to outlive it. floor is in canvas units, unlike the
// share in Place. river, arena and redCliffs push it down once their far part is painted, so that
// helpers called afterwards start from the new edge. seed goes into the shapes of trees and rocks,
// while dice decides where they stand.
struct Field {
    Canvas& c;
    const Picture& picture;
    double floor;  // where the ground begins
    uint32_t seed;
    Dice dice;
};

// ---- What stands on a field

void house(Canvas& c, std::string_view word, double x, double foot, double size, uint32_t seed = 1) {
    // x is the middle and foot the line it stands on. The drawing is 300 units wide and its ground
    // lies 0.95 of size below the top: with x 740, foot 305 and size 300 the corner lands at 590,
    // 20.
    auto place = c.at(x - size / 2, foot - size * 0.95, size / 300);
    drawHouse(c, word, seed);
}

void effect(Canvas& c, std::string_view word, double x, double foot, double size, int frame = 0) {
    // As in house, but for a drawing 200 units wide with its foot at 0.97 of size. Callers often
    // take frame from x or a counter, so that neighbours can differ.
    auto place = c.at(x - size / 2, foot - size * 0.97, size / 200);
    drawEffect(c, word, frame);
}

void glow(Canvas& c, double x, double y, double rx, double ry, Color color, double strength) {
    // A circle of radius 1 is stretched by rx and ry, which turns the round gradient into an
    // ellipse.
    auto place = c.at(x, y, rx, ry, 0);
    c.circle(0, 0, 1).glow(fade(color, strength), fade(color, 0), 0, 0, 1);
}

void grove(Field& f, std::initializer_list<Tree> kinds, double size, int count, double reach = 0.3) {  // at both ends
    for (int i = 0; i < count * 2; i++) {
        // Trees come in pairs, even i at the left and odd i at the right. out falls from reach
        // towards 0, so the first pair stands furthest in and later ones nearer the edges, mostly
        // a little lower and in front. With reach 0.3 and count 4 the first tree stands between
        // 366 and 444, the last one at the left between 33 and 111. The kind changes from pair to
        // pair, so kinds must not be empty.
        double out = reach * (1 - (i / 2 + f.dice.in(0, 0.7)) / count), x = W * (i & 1 ? 1 - out : out);
        drawTree(f.c, kinds.begin()[i / 2 % kinds.size()], x, f.floor + 8 + i * 12.0 / count + f.dice.in(0, 8), size * f.dice.in(0.8, 1.15),
                 f.seed + i);
    }
}

void stones(Field& f, Color color, int count) {
    for (int i = 0; i < count; i++) {
        // t runs from far to near, so rocks get lower and larger as they are drawn and near ones
        // cover far ones. With six, the sizes go from 41.5 to 116.5. The two ranges of x leave the
        // middle 72 percent to the fighters.
        double t = (i + 0.5) / count, x = i & 1 ? f.dice.in(-10, W * 0.14) : f.dice.in(W * 0.86, W + 10);
        drawRock(f.c, x, f.floor + (H - f.floor) * (0.08 + 0.95 * t), 34 + 90 * t, color, f.seed + i);
    }
}

void reeds(Field& f, double y, int count, Color color) {
    for (int i = 0; i < count; i++) {
        double x = f.dice.in(0, W);
        // Keeps the middle from 533 to 947 clear by dropping the reed, so count is an upper limit
        // and not the number drawn.
        if (std::abs(x - W / 2) < W * 0.14) continue;
        auto place = f.c.at(x, y + f.dice.in(-6, 8), f.dice.in(0.6, 1.1), f.dice.in(-0.1, 0.1));
        f.c.shape("M-3 0 Q-6 -30 -14 -44 M0 0 Q0 -34 2 -58 M3 0 Q8 -26 18 -38")
            .line(fade(Ink, 0.6), 3.2)
            .line(color, 1.9)
            .shape("M0 -58 L5 -58 L4 -40 L1 -40 Z")
            .line(Ink, 1.5)
            .fill(Clay);
    }
}

void banner(Canvas& c, double x, double foot, double height, Color cloth) {
    c.rule(x, foot, x, foot - height).line(Ink, 6).line(Clay, 3);
    // The pole above is drawn in canvas units and keeps its thickness. The cloth scales with
    // height, 130 units to the whole pole, and so hangs down about 0.63 of it.
    auto place = c.at(x, foot - height, height / 130);
    c.shape("M-20 4 L20 4 L20 82 L0 70 L-20 82 Z")
        .line(Ink, 3)
        .fill(light(cloth, 0.15), dark(cloth, 0.3))
        .shape("M-15 9 L15 9 L15 72 M-15 9 L-15 72")
        .line(fade(Gold, 0.7), 1.3)
        .circle(0, 36, 10)
        .line(Gold, 2);
    c.shape("M-24 4 L24 4").line(Ink, 5).line(Gold, 2.4);
}

void brazier(Canvas& c, double x, double foot, double size) {
    glow(c, x, foot - size * 0.7, size * 1.7, size * 1.4, Ember, 0.55);
    // The flame's foot lies at 0.42 of size and the bowl's rim at 0.5, so the bowl has to be drawn
    // afterwards to hide where the flame begins.
    effect(c, "_flame_", x, foot - size * 0.42, size * 0.8, int(x) % 4);
    auto place = c.at(x, foot, size / 100);
    c.shape("M-30 -50 L30 -50 L20 -28 L-20 -28 Z M-4 -28 L4 -28 L4 -8 L-4 -8 Z M-22 0 L-14 -10 L14 -10 L22 0 Z")
        .line(Ink, 5)
        .fill(rgb(0x6A5A48), rgb(0x3A3028))
        .shape("M-30 -50 L30 -50")
        .line(Gold, 3);
}

void crowd(Field& f, double y, double from, double to, double size) {  // heads behind a fence
    constexpr Color clothes[] = {rgb(0x6A7A70), rgb(0x8A5A44), rgb(0x4E6478), rgb(0x7A6A4C), rgb(0x6A4A5A)};
    for (int line = 0; line < 3; line++)
        for (double x = from + line % 2 * size * 0.5; x < to; x += size) {
            double top = y - (2 - line) * size * 0.55 + f.dice.in(-2, 2), s = size / 20;
            f.c.oval(x, top + 13 * s, 9 * s, 9 * s).line(Ink, 1.6).fill(clothes[f.dice.below(5)]);
            f.c.circle(x, top, 5.4 * s).line(Ink, 1.6).fill(rgb(0xDDB08A)).oval(x, top - 3 * s, 5.4 * s, 3.4 * s).fill(Ink);
        }
}

// ---- What lies under the feet

void slabs(Field& f, Color stone, Color joint, int columns = 14) {  // a paved floor that runs to the horizon
    Canvas& c = f.c;
    c.box(0, f.floor, W, H - f.floor).fill(dark(stone, 0.08), light(stone, 0.12)).grain(0.16);
    // Keeps joints and tints on the ground. Without it the joint at the horizon would spread above
    // it by half its thickness, and the tints of the last round would run below the canvas.
    auto inside = c.inside();
    double deep = H - f.floor;
    for (int i = 0; i <= 9; i++) {
        // The power crowds the rows at the horizon: the first takes about 2 percent of the depth,
        // the ninth about 19.
        double y = f.floor + deep * std::pow(i / 9.0, 1.8);
        c.rule(0, y, W, y).line(fade(joint, 0.25 + i * 0.04), 1 + i * 0.22);
        for (int k = 0; k < 3; k++) {  // some stones are older than others
            double next = f.floor + deep * std::pow((i + 1) / 9.0, 1.8);
            int column = f.dice.below(columns * 2) - columns;
            // Has to give the same x as the joints drawn at the end, or the tints slip off their
            // slabs. Both widen from 0.5 of a column at the horizon to 2 at the bottom: with 14
            // columns a slab grows from 53 to 211 units.
            auto across = [&](double line, double at) { return W / 2 + line * W / columns * (0.5 + 1.5 * (at - f.floor) / deep); };
            c.poly({across(column, y), y, across(column + 1, y), y, across(column + 1, next), next, across(column, next), next})
                .fill(fade(k ? Ink : Chalk, 0.06));
        }
    }
    // At the horizon the outermost joints land exactly on 0 and W, so the paving fills the whole
    // width there and spreads beyond it further down.
    for (int i = -columns; i <= columns; i++)
        c.rule(W / 2 + i * W / columns * 0.5, f.floor, W / 2 + i * W / columns * 2, H).line(fade(joint, 0.35), 1.5);
}

void water(Field& f, double top, double bottom, Color far, Color near) {
    Canvas& c = f.c;
    c.box(0, top, W, bottom - top).fill(far, near);
    for (int i = 0; i < 34; i++) {
        double t = f.dice.in(0, 1), y = top + (bottom - top) * t, x = f.dice.in(-60, W), wide = 40 + 150 * t * f.dice.in(0.4, 1);
        c.rule(x, y, x + wide, y).line(fade(i % 3 ? Chalk : Ink, i % 3 ? 0.35 : 0.14), 1 + 1.6 * t);
    }
}

// Works on pixels, so floor is first turned from canvas units into a row. It copies what is in the
// picture at the moment of the call: lake calls it first, so its leaves and lights get no
// reflection.
void mirror(Field& f, Color tint) {  // still water that shows mountains and moon
    const Picture& p = f.picture;
    int w = p.width(), h = p.height(), shore = int(f.floor * h / H);
    // The rows are read and written behind cairo's back. Its own drawing has to be finished before
    // that, and the mark_dirty further down tells it of the change before the canvas draws again.
    cairo_surface_flush(p.surface());
    for (int y = shore; y < h; y++) {
        float t = float(y - shore) / (h - shore), sway = 2 + 9 * t;
        // The source climbs from the shore at 0.72 of the pace, which flattens the reflection. It
        // stays above the shore and so is never a row already overwritten, and clamp repeats the
        // top row when the sky runs out. With 720 rows and the shore at 280, row 380 copies row
        // 206.
        uint32_t *to = p.row(y), *from = p.row(std::clamp(shore - 2 - int((y - shore) * 0.72f), 0, h - 1));
        int shift = int(std::sin(y * 0.35f) * sway + std::sin(y * 0.11f) * sway);
        float keep = 0.62f - 0.3f * t;
        for (int x = 0; x < w; x++) {
            uint32_t s = from[std::clamp(x + shift, 0, w - 1)];
            // The copied channel weighs keep and the tint the rest, so the sum stays within 255
            // and can't spill into the next channel. keep falls from 0.62 at the shore to about
            // 0.32 at the foot, where the tint wins.
            auto part = [&](int at, float own) { return uint32_t((s >> at & 255) * keep + own * 255 * (1 - keep)) << at; };
            to[x] = 0xFF000000 | part(16, tint.r) | part(8, tint.g) | part(0, tint.b);
        }
    }
    cairo_surface_mark_dirty(p.surface());
    for (int i = 0; i < 46; i++) {
        double t = f.dice.in(0, 1), x = f.dice.in(-40, W), y = f.floor + 6 + (H - f.floor) * t * t;
        f.c.rule(x, y, x + 60 + 160 * t, y).line(fade(Chalk, 0.16), 1 + 1.4 * t);
    }
}

void frame(Canvas& c, Color color, double strength) {  // darker towards the corners, so that eyes stay in the middle
    drawRim(c, W, H, {.middle = H * 0.56, .clear = H * 0.66, .full = W * 0.64, .color = fade(color, strength)});
}

void fall(Field& f, Color color, int count, double size) {  // snow, sparks, petals
    for (int i = 0; i < count; i++)
        f.c.circle(f.dice.in(0, W), f.dice.in(0, H), size * f.dice.in(0.4, 1)).fill(fade(color, f.dice.in(0.4, 0.9)));
}

// ---- The fields

void plain(Field& f) {
    grove(f, {Tree::Pine, Tree::Willow}, 104, 4, 0.24);
    drawCamp(f.c, W, f.floor + 34, f.seed);
    stones(f, Stone, 6);
}

void river(Field& f) {
    water(f, f.floor, f.floor + 62, rgb(0xB8D0CC), rgb(0x4E8A9A));
    setItem(f.c, "_boat_", 330, f.floor + 52, 86);
    setItem(f.c, "_boat_", 1130, f.floor + 44, 70, Azurite);
    // From here on floor is the near bank: with this row's 0.33 it goes from 237.6 to 299.6. The
    // boats used the old value; reeds, trees and stones need the new one.
    f.floor += 62;
    {
        auto shore = f.c.at(0, f.floor);
        // The closed shape is for the fill. The next line repeats its upper edge alone, so that
        // the pale line follows the water and doesn't run around the whole shape. Change both
        // together.
        f.c.shape("M0 2 Q240 -14 480 0 Q760 12 1020 -4 Q1260 -12 1480 4 L1480 16 L0 16 Z").fill(rgb(0xE8DAB4), fade(rgb(0xD8C490), 0));
        f.c.shape("M0 2 Q240 -14 480 0 Q760 12 1020 -4 Q1260 -12 1480 4").line(fade(Chalk, 0.9), 3);
    }
    reeds(f, f.floor + 8, 70, rgb(0x6E9058));
    grove(f, {Tree::Willow, Tree::Peach}, 150, 3, 0.2);
    stones(f, rgb(0x9AA49A), 8);
}

void thicket(Field& f) {
    for (int i = 0; i < 5; i++) {  // light between the stems
        auto ray = f.c.at(260 + i * 240, -20, 1, 0.28);
        f.c.poly({-26, 0, 26, 0, 92, 560, -92, 560}).fill(fade(rgb(0xF8F4D0), 0.34), fade(rgb(0xF8F4D0), 0));
    }
    // First a broad grove that reaches far in, then fewer and taller stems in front of it, close
    // to the edges.
    grove(f, {Tree::Bamboo}, 260, 6, 0.43);
    grove(f, {Tree::Bamboo}, 330, 3, 0.14);
    stones(f, rgb(0x8C9C84), 7);
}

void desert(Field& f) {
    {
        auto dunes = f.c.at(0, f.floor);
        f.c.shape("M0 14 Q180 -54 420 2 Q640 34 800 0 Q1040 -54 1240 -10 Q1380 14 1480 -16 L1480 56 L0 56 Z")
            .fill(rgb(0xE8BC80), rgb(0xD8A466));
        f.c.shape("M0 14 Q180 -54 420 2 Q640 34 800 0 Q1040 -54 1240 -10 Q1380 14 1480 -16").line(fade(dark(Clay, 0.2), 0.5), 2.4);
    }
    house(f.c, "_fort_", 1120, f.floor + 20, 190);
    house(f.c, "_feixu_", 300, f.floor + 28, 130);
    for (int i = 0; i < 26; i++) {  // combed by the wind
        double t = f.dice.in(0.05, 1), x = f.dice.in(-100, W), y = f.floor + 40 + (H - f.floor) * t;
        auto place = f.c.at(x, y, 0.4 + t);
        f.c.shape("M0 0 Q90 -16 240 2 Q90 -6 0 0 Z").fill(fade(dark(Clay, 0.1), 0.35));
    }
    grove(f, {Tree::Bare}, 120, 2, 0.14);
    setItem(f.c, "_bone_", 180, 640, 54);
    stones(f, rgb(0xC89864), 5);
}

void snowPass(Field& f) {
    for (int side : {0, 1}) {  // cliffs with a wall between them
        // The right cliff is the left one flipped at the right edge. Rock, cracks and snow share
        // the points of the ridge from 60 -286 to 300 -84, so a change to the ridge has to be made
        // in all three paths.
        auto place = f.c.at(side ? W : 0, f.floor + 30, side ? -1 : 1, 1, 0);
        f.c.shape("M-4 10 L-4 -300 L60 -286 L112 -214 L176 -196 L214 -120 L300 -84 L352 -18 L380 10 Z")
            .line(Ink, 4)
            .fill(rgb(0x8FA2AC), rgb(0x56707E));
        f.c.shape(
               "M60 -286 L74 -190 L52 -60 M112 -214 L128 -120 L110 10 M176 -196 L168 -90 L210 10 M214 -120 L232 -40 L222 10 M300 -84 L286 -20")
            .line(fade(Ink, 0.4), 3);
        f.c.shape(
               "M-4 -300 L60 -286 L112 -214 L176 -196 L214 -120 L300 -84 L352 -18 L330 -22 L286 -64 L262 -52 L204 -92 L188 -78 L168 -168 L140 -160 L104 -186 L88 -158 L58 -250 L28 -232 L-4 -262 Z")
            .fill(rgb(0xFAFAF6))
            .line(fade(Ink, 0.3), 1.4);
    }
    drawWall(f.c, 330, f.floor + 32, 820, 104);
    f.c.box(330, f.floor - 82, 820, 9).fill(rgb(0xFAFAF6));
    {
        // Sets the corner directly instead of going through house: 0.56 of 300 is 168, and half of
        // that is the 84 that centres it.
        auto keep = f.c.at(W / 2 - 84, f.floor - 244, 0.56);
        drawHouse(f.c, "_guanfu_", 1);
    }
    for (double x : {420.0, 560.0, 920.0, 1060.0}) banner(f.c, x, f.floor - 70, 92, Lacquer);
    grove(f, {Tree::Frosted}, 150, 3, 0.22);
    stones(f, rgb(0xA8B4BC), 6);
    fall(f, rgb(0xFFFFFF), 150, 4);
}

void arena(Field& f) {
    crowd(f, f.floor - 16, 10, W, 25);
    f.c.box(0, f.floor - 8, W, 26).line(Ink, 3).fill(light(Wood, 0.15), dark(Wood, 0.25));
    for (double x = 10; x < W; x += 46) f.c.rule(x, f.floor - 6, x, f.floor + 17).line(fade(Gold, 0.8), 2);
    // The fence ends 18 below the old floor, so paving from 16 on meets it without a gap. The
    // crowd and the fence have to be drawn before this.
    f.floor += 16;
    slabs(f, rgb(0xD8C49C), Clay, 12);
    f.c.poly({250, f.floor + 36, W - 250, f.floor + 36, W - 90, H - 92, 90, H - 92}).line(Lacquer, 6).line(fade(Gold, 0.8), 1.6);
    auto ring = f.c.at(W / 2, f.floor + 172, 1.9, 0.62, 0);
    f.c.circle(0, 0, 96).line(fade(Lacquer, 0.8), 6).circle(0, 0, 78).line(fade(Lacquer, 0.5), 2.4);
    // ring stays in force until the method ends, so this lays its inverse on top and what follows
    // is in canvas units again. For x, 1.9 * (-740 / 1.9) + 740 gives 0. A change to ring's
    // numbers has to be repeated here.
    auto back = f.c.at(-W / 2 / 1.9, -(f.floor + 172) / 0.62, 1 / 1.9, 1 / 0.62, 0);
    house(f.c, "_arena_", W / 2, f.floor + 12, 230);
    for (double x : {290.0, 1190.0}) setItem(f.c, "_drum_", x, f.floor + 26, 108);
    // The three positions at the left divide by 3 and get Azurite, the three at the right don't
    // and get Lacquer. Moving a banner can change its colour.
    for (double x : {60.0, 180.0, 420.0, 1060.0, 1300.0, 1420.0}) banner(f.c, x, f.floor + 12, 150, int(x) % 3 ? Lacquer : Azurite);
}

void lake(Field& f) {
    mirror(f, rgb(0x1E3A4A));
    for (int i = 0; i < 16; i++) {
        double t = f.dice.in(0.02, 0.95), x = i & 1 ? f.dice.in(0, W * 0.2) : f.dice.in(W * 0.8, W), s = 0.5 + 1.1 * t;
        // The height gets 0.45 of the width's scale, so the leaf seems to lie flat, and t makes
        // the nearer ones larger.
        auto place = f.c.at(x, f.floor + 14 + (H - f.floor) * t, s, s * 0.45, 0);
        f.c.shape("M0 0 L30 -14 C20 -36 -20 -36 -34 -8 C-40 20 10 40 34 12 Z")
            .line(Ink, 3.4)
            .fill(rgb(0x6A9A78), rgb(0x2E5E4C))
            .shape("M0 0 L-26 -12 M0 0 L-18 16 M0 0 L14 22 M0 0 L6 -26")
            .line(fade(Chalk, 0.4), 1.6);
    }
    for (double x : {110.0, 1370.0}) setItem(f.c, "_lotus_", x, f.floor + 190, 70);
    for (int i = 0; i < 9; i++) {  // lights set on the water
        double x = f.dice.in(60, W - 60), y = f.floor + f.dice.in(12, 60);
        glow(f.c, x, y - 6, 34, 26, rgb(0xFFC870), 0.7);
        f.c.box(x - 5, y - 12, 10, 11).line(Ink, 1.8).fill(rgb(0xFFE8B0), Ember);
    }
}

void fortress(Field& f) {
    for (double x : {250.0, 1230.0}) effect(f.c, "_smoke_", x, f.floor - 60, 200, 1);
    drawWall(f.c, -20, f.floor + 28, W + 40, 128);
    for (double x : {150.0, 1330.0}) {
        f.c.box(x - 76, f.floor - 152, 152, 184).line(Ink, 3.4).fill(rgb(0xA8A292), rgb(0x746E60)).grain(0.2);
        for (int i = 0; i < 5; i++) f.c.box(x - 74 + i * 32, f.floor - 170, 20, 20).line(Ink, 2.4).fill(rgb(0xB4AE9E));
        banner(f.c, x, f.floor - 140, 130, Lacquer);
    }
    {
        auto keep = f.c.at(W / 2 - 93, f.floor - 276, 0.62);
        drawHouse(f.c, "_gongdian_", 1);
    }
    for (double x : {430.0, 1020.0}) {  // ladders of those who came to take it
        // The turn leans both ladders towards the middle: 0.16 carries the top of the left one
        // about 27 units to the right.
        auto ladder = f.c.at(x, f.floor + 34, 1, x < 700 ? 0.16 : -0.16);
        f.c.shape(
               "M-12 0 L-12 -170 M12 0 L12 -170 M-12 -18 L12 -18 M-12 -44 L12 -44 M-12 -70 L12 -70 M-12 -96 L12 -96 M-12 -122 L12 -122 M-12 -148 L12 -148")
            .line(Ink, 7)
            .line(light(Clay, 0.2), 3.6);
    }
    for (int i = 0; i < 9; i++) banner(f.c, 240 + i * 125, f.floor - 96, 64, i % 2 ? Lacquer : Soot);
    stones(f, Stone, 6);
}

void terrace(Field& f) {  // a temple above the clouds
    // The clouds go first and the paving covers their lower part, so they seem to rise from behind
    // the terrace.
    for (int i = 0; i < 9; i++) effect(f.c, "_mist_white_", i * 185, f.floor + 66, 250 + i % 3 * 40, i % 4);
    slabs(f, rgb(0xD4DCCC), rgb(0x5C7A6C), 12);
    auto sign = f.c.at(W / 2, f.floor + 190, 2.5, 0.8, 0);
    f.c.circle(0, 0, 92).line(fade(Gold, 0.8), 5).circle(0, 0, 80).line(fade(Gold, 0.5), 2);
    f.c.shape("M0 -70 C46 -70 70 -36 70 0 C70 36 46 70 0 70 C-70 70 -36 0 0 0 C36 0 36 -70 0 -70 Z").fill(fade(rgb(0x3A5A4E), 0.3));
    // Undoes sign the way back does in arena, and repeats its 2.5, 0.8 and 190.
    auto back = f.c.at(-W / 2 / 2.5, -(f.floor + 190) / 0.8, 1 / 2.5, 1 / 0.8, 0);
    for (double x = 20; x < W; x += 72)
        f.c.box(x, f.floor - 34, 12, 46)
            .line(Ink, 2.4)
            .fill(rgb(0xF2F0E4), Stone)
            .circle(x + 6, f.floor - 38, 8)
            .line(Ink, 2.4)
            .fill(rgb(0xF2F0E4));
    f.c.box(0, f.floor - 26, W, 8)
        .line(Ink, 2)
        .fill(rgb(0xF2F0E4), Stone)
        .box(0, f.floor + 6, W, 9)
        .line(Ink, 2)
        .fill(rgb(0xF2F0E4), Stone);
    house(f.c, "_temple_", W / 2, f.floor + 22, 260);
    for (double x : {360.0, 1120.0}) {
        setItem(f.c, "_tripod_", x, f.floor + 40, 120);
        glow(f.c, x, f.floor - 80, 90, 80, Gold, 0.4);
    }
    for (double x : {180.0, 1290.0}) setItem(f.c, "_crane_", x, f.floor + 34, 84);
    grove(f, {Tree::Pine}, 170, 1, 0.06);
}

void farmland(Field& f) {
    house(f.c, "_farm_", 280, f.floor + 46, 260);
    house(f.c, "_posthouse_", 1200, f.floor + 34, 220);
    for (int i = 0; i < 11; i++) {  // rows of a field, towards the eye
        f.c.rule(W / 2 + (i - 5) * 46, f.floor + 8, W / 2 + (i - 5) * 190, H).line(fade(rgb(0x6E7A34), 0.4), 5);
    }
    // i sets both the line and the size, so the crops are drawn from far to near. They alternate
    // between right and left and are placed outside 230 to 1250, which leaves the middle free.
    for (int i = 0; i < 14; i++)
        setItem(f.c, "_food_", i & 1 ? f.dice.in(-10, 230) : f.dice.in(1250, 1490), f.floor + 90 + i * 24, 46 + i * 3);
    grove(f, {Tree::Willow, Tree::Peach}, 130, 2, 0.1);
}

void bridge(Field& f) {  // planks over a gorge
    effect(f.c, "_mist_white_", 180, f.floor + 70, 420, 1);
    effect(f.c, "_mist_white_", 1280, f.floor + 80, 440, 2);
    constexpr Color plank = rgb(0xA8764A);
    double top = f.floor + 20;
    f.c.poly({0, top, W, top, W, H, 0, H}).fill(dark(plank, 0.1), light(plank, 0.1)).grain(0.25);
    for (int i = 0; i < 34; i++) {
        // The near end, x * 1.06 - W * 0.03, widens around the middle: at i 17 the seam stays at
        // 740, at i 18 it runs from 790 to about 806.
        double x = W / 2 + (i - 17) * 62, far = W / 2 + (i - 17) * 50;
        f.c.rule(far, top, x * 1.06 - W * 0.03, H).line(fade(Ink, 0.55), 2.6);
        if (i % 3 == 0) f.c.poly({far, top, far + 50, top, x * 1.06 + 25, H, x * 1.06 - W * 0.03, H}).fill(fade(i % 2 ? Chalk : Ink, 0.07));
    }
    for (double y : {top, H - 84}) f.c.box(0, y, W, y < 400 ? 9 : 15).line(Ink, 3).fill(light(plank, 0.15), dark(plank, 0.3));
    for (int i = 0; i < 9; i++) {
        double x = i * 185;
        f.c.box(x - 8, top - 74, 16, 84)
            .line(Ink, 3)
            .fill(light(Wood, 0.15), dark(Wood, 0.2))
            .circle(x, top - 78, 10)
            .line(Ink, 3)
            .fill(Gold);
        // The rope is built straight in cairo, so the old path has to be cleared first. It is then
        // drawn twice, wide and dark below narrow and light, which leaves a dark border. It ends
        // 185 further on at the same height, where the next post stands.
        cairo_new_path(f.c.cr);
        cairo_move_to(f.c.cr, x, top - 60);
        cairo_curve_to(f.c.cr, x + 60, top - 34, x + 125, top - 34, x + 185, top - 60);
        f.c.line(Ink, 8).line(rgb(0xD0B080), 4.4);
    }
    for (double x : {370.0, 1110.0}) banner(f.c, x, top - 60, 130, Azurite);
}

void nightCamp(Field& f) {
    house(f.c, "_camp_", 740, f.floor + 40, 280);
    for (double x : {90.0, 330.0, 1150.0, 1390.0}) house(f.c, int(x) % 4 ? "_gaojizhangpeng_" : "_zhongjizhangpeng_", x, f.floor + 46, 210);
    for (double x : {210.0, 480.0, 1000.0, 1270.0}) {
        brazier(f.c, x, f.floor + 62, 74);
        glow(f.c, x, f.floor + 90, 230, 70, Ember, 0.22);
    }
    for (double x : {560.0, 920.0}) banner(f.c, x, f.floor + 52, 150, Lacquer);
    setItem(f.c, "_cart_", 60, H - 120, 120);
    setItem(f.c, "_quiver_", 1390, H - 130, 90);
}

void town(Field& f) {
    constexpr std::string_view row[] = {"_academy_", "_pub_", "_curios_", "_gatetower_", "_market_", "_smithy_", "_shop_"};
    f.c.box(0, f.floor - 40, W, 60).fill(rgb(0x9A7A5A), rgb(0x7A5A40));
    slabs(f, rgb(0xC8B08C), rgb(0x6A4E34), 13);
    // Houses of 290 at steps of 246 overlap and leave no gaps. The one with index 3 stands at 738,
    // close to the middle, and 10 units further back.
    for (int i = 0; i < 7; i++) house(f.c, row[i], i * 246, f.floor + (i == 3 ? 16 : 26), 290);
    for (int side : {0, 1})  // strings of lanterns over the street
        for (int i = 0; i < 7; i++) {
            // u runs along the string, and the sine makes it hang from 60 at the ends to 112 in
            // the middle.
            double u = i / 6.0, x = side ? W - 430 + u * 440 : u * 440 - 10, y = 60 + std::sin(u * std::numbers::pi) * 52;
            glow(f.c, x, y, 40, 36, rgb(0xFFB860), 0.45);
            f.c.oval(x, y, 13, 14).line(Ink, 3).fill(light(Cinnabar, 0.3), Lacquer).rule(x, y + 14, x, y + 28).line(Gold, 2.4);
        }
    setItem(f.c, "_fruit_basket_", 70, H - 130, 90);
    setItem(f.c, "_wine_", 1380, H - 120, 84);
    setItem(f.c, "_wine_", 1434, H - 100, 90);
}

void rampart(Field& f) {
    for (double x : {140.0, 620.0, 1290.0}) {
        glow(f.c, x, f.floor - 40, 150, 70, Ember, 0.5);
        effect(f.c, "_smoke_", x, f.floor - 40, 150, int(x) % 3);
    }
    slabs(f, rgb(0xA09684), Ink, 13);
    // Blocks 62 wide at steps of 92 leave gaps of 30. The ledge drawn next covers their feet.
    for (double x = -30; x < W; x += 92) f.c.box(x, f.floor - 62, 62, 72).line(Ink, 3.2).fill(rgb(0xB4AA98), rgb(0x80786A)).grain(0.15);
    f.c.box(0, f.floor - 18, W, 34).line(Ink, 3.2).fill(rgb(0xA89E8C), rgb(0x746C5E)).grain(0.15);
    for (double x : {110.0, 1370.0}) house(f.c, "_gatetower_", x, f.floor + 26, 300);
    for (double x : {330.0, 560.0, 920.0, 1150.0}) banner(f.c, x, f.floor + 10, 150, Lacquer);
    for (double x : {445.0, 1035.0}) {
        setItem(f.c, "_crossbow_", x, f.floor + 34, 92);
        // Puts the fire on the side of the crossbow that faces the middle: 445 gives 511, 1035
        // gives 969.
        brazier(f.c, x + (x < 700 ? 66 : -66), f.floor + 30, 62);
    }
}

void cave(Field& f) {
    Canvas& c = f.c;
    // The rows that use this painter have rise 0, so there is no landscape beneath and the whole
    // canvas has to be covered here: the wall goes down to floor + 10, and the slabs from floor to
    // the bottom.
    c.box(0, 0, W, f.floor + 10).fill(rgb(0x14161A), rgb(0x3A3A38)).grain(0.4);
    for (int i = 0; i < 26; i++) {  // stone teeth from above
        // The distance from 12.5 makes the teeth long at the sides and short in the middle: 175 at
        // i 0 and 55 at i 12, before the roll adds up to 70.
        double x = i * 60 + f.dice.in(-14, 14), deep = 50 + 130 * std::abs(i - 12.5) / 13 + f.dice.in(0, 70);
        c.poly({x - 46, -4, x + 46, -4, x + 16, deep * 0.5, x + 2, deep, x - 14, deep * 0.55})
            .line(Ink, 3)
            .fill(rgb(0x565450), rgb(0x2E2E2E));
    }
    c.shape("M560 330 L584 160 L896 160 L920 330 Z").line(Ink, 6).line(rgb(0x7A7468), 3).fill(rgb(0x0C0C10), rgb(0x2A2018));
    house(c, "_altar_", W / 2, f.floor + 26, 230);
    for (double x : {300.0, 470.0, 1010.0, 1180.0})
        c.box(x - 24, 96, 48, f.floor - 70)
            .line(Ink, 3.4)
            .fill(rgb(0x6E685C), rgb(0x46423A))
            .grain(0.3)
            .box(x - 32, 84, 64, 16)
            .line(Ink, 3)
            .fill(rgb(0x7A7468))
            .box(x - 32, f.floor + 14, 64, 16)
            .line(Ink, 3)
            .fill(rgb(0x7A7468));
    slabs(f, rgb(0x5E5A50), Ink, 12);
    for (double x : {120.0, 1360.0}) setItem(c, "_casket_", x, f.floor + 66, 150);
    for (double x : {386.0, 1094.0}) {
        brazier(c, x, f.floor + 40, 84);
        glow(c, x, f.floor + 80, 280, 110, Ember, 0.25);
    }
    for (double x : {50.0, 1430.0}) {
        setItem(c, "_crystal_", x, H - 130, 110, Azurite);
        glow(c, x, H - 170, 130, 110, rgb(0x70B8D8), 0.4);
    }
}

void redCliffs(Field& f) {
    water(f, f.floor - 40, f.floor + 60, rgb(0x8A3A22), rgb(0x2E1A1E));
    for (int i = 0; i < 7; i++) {  // a fleet that burns
        // i % 3 spreads the boats over three lanes, and a lower lane has larger boats: 120, 146
        // and 172.
        double x = 90 + i * 218, y = f.floor + 16 + i % 3 * 14, s = 120 + i % 3 * 26;
        glow(f.c, x, y - 50, s * 1.1, s * 0.8, Ember, 0.6);
        setItem(f.c, "_boat_", x, y, s);
        effect(f.c, "_flame_", x - 10, y - s * 0.2, s * 0.9, i % 4);
        glow(f.c, x, y + 16, s * 0.8, 14, rgb(0xFFB050), 0.6);
    }
    for (double x : {160.0, 700.0, 1240.0}) effect(f.c, "_smoke_black_", x, f.floor - 110, 210, int(x) % 4);
    // The water ends 60 below the old floor, so a bank from 58 on overlaps it. Reeds and stones
    // then stand on the bank; the fleet and the smoke had to be placed before.
    f.floor += 58;
    {
        auto shore = f.c.at(0, f.floor);
        f.c.shape("M0 2 Q300 -14 640 2 Q980 16 1480 -6 L1480 18 L0 18 Z").fill(rgb(0x6A4634), fade(rgb(0x4A3028), 0));
    }
    reeds(f, f.floor + 10, 50, rgb(0x5A4A34));
    stones(f, rgb(0x6A5048), 8);
    fall(f, rgb(0xFFC060), 90, 3);
}

void glowingCracks(Field& f) {
    for (int i = 0; i < 13; i++) {
        double x = f.dice.in(0, W), t = f.dice.in(0.1, 0.95), y = f.floor + (H - f.floor) * t, s = 0.5 + t;
        auto place = f.c.at(x, y, s, s * 0.5, f.dice.in(-0.2, 0.2));
        // One path drawn three times, from wide and faint to narrow and bright, gives a hot core
        // with a glow around it.
        f.c.shape("M-90 0 L-52 -12 L-30 8 L6 -10 L34 12 L60 -6 L96 4 M-30 8 L-40 34 M34 12 L44 40 M6 -10 L0 -36")
            .line(fade(Ember, 0.35), 16)
            .line(Cinnabar, 8)
            .line(rgb(0xFFD080), 3);
    }
}

void volcano(Field& f) {
    glowingCracks(f);
    grove(f, {Tree::Bare}, 210, 3, 0.24);
    stones(f, rgb(0x5A4A48), 11);
    fall(f, rgb(0xFF9050), 70, 3.4);
}

void demonLand(Field& f) {
    glowingCracks(f);
    grove(f, {Tree::Bare}, 210, 3, 0.24);
    for (double x : {330.0, 1150.0}) {
        f.c.box(x - 26, f.floor - 170, 52, 196)
            .line(Ink, 4)
            .fill(rgb(0x5A4644), rgb(0x2E2226))
            .grain(0.3)
            .box(x - 36, f.floor - 182, 72, 18)
            .line(Ink, 3.4)
            .fill(rgb(0x6A5450));
        effect(f.c, "_flame_purple_", x, f.floor - 180, 110, int(x) % 4);
        setItem(f.c, "_facemask_", x, f.floor - 60, 62);
    }
    for (double x : {560.0, 920.0}) effect(f.c, "_ghost_", x, f.floor + 6, 100, int(x) % 4);
    stones(f, rgb(0x5A3A38), 7);
    fall(f, rgb(0xFF9050), 70, 3.4);
}

void storm(Field& f) {
    for (int i = 0; i < 9; i++) effect(f.c, "_smoke_black_", i * 185, 120 + i % 2 * 30, 260, i % 4);
    for (double x : {250.0, 1260.0}) {  // far from the fighters, or they would look like their skills
        glow(f.c, x, f.floor - 110, 220, 170, rgb(0xC8D8F0), 0.4);
        effect(f.c, "_bolt_white_", x, f.floor - 10, 220, int(x) % 3);
    }
    house(f.c, "_altar_", W / 2, f.floor + 26, 200);
    grove(f, {Tree::Bare, Tree::Pine}, 180, 3, 0.22);
    stones(f, rgb(0x5A5E60), 7);
    // The rain comes last and so falls in front of the rest. A drop drifts 12 to the left on its
    // way, so x may start up to 20 beyond the right edge to wet that side too.
    for (int i = 0; i < 260; i++) {  // rain
        double x = f.dice.in(0, W + 20), y = f.dice.in(-40, H);
        f.c.rule(x, y, x - 12, y + 40).line(fade(rgb(0xC8D8F0), f.dice.in(0.1, 0.35)), 1.4);
    }
}

void summit(Field& f) {
    for (int i = 0; i < 12; i++) effect(f.c, "_mist_white_", i * 135, f.floor + 40 + i % 2 * 16, 230 + i % 3 * 50, i % 4);
    grove(f, {Tree::Pine}, 190, 3, 0.2);
    stones(f, rgb(0x8FA0A0), 9);
    setItem(f.c, "_crane_", 430, f.floor - 120, 70);
    setItem(f.c, "_crane_", 1010, f.floor - 170, 54);
}

constexpr Soil Sand{rgb(0xEAC890), rgb(0xC08A54), rgb(0xD8A468), 0.4}, Snowfield{rgb(0xF0F2F0), rgb(0xDCE2E4), rgb(0xB8C8D0), 0.35},
    Shore{rgb(0xD8C896), rgb(0xA88C5C), rgb(0x8CA06A), 0.45}, Moss{rgb(0xA8B486), rgb(0x5E7048), rgb(0x7E6E4C), 0.4},
    Crops{rgb(0xD8CC84), rgb(0x9A9A48), rgb(0xB8A050), 0.5}, Night{rgb(0x4E4A40), rgb(0x2A2824), rgb(0x38443A), 0.45},
    Burnt{rgb(0x6A4634), rgb(0x34241E), rgb(0x8A4A30), 0.3}, Ashes{rgb(0x5A322A), rgb(0x241618), rgb(0x3E2224), 0.5};

// floor is a share of the height, which battlefield multiplies by H. With rise 0 no landscape is
// made and paint has to fill the canvas itself. soil may be null. A null paint sends the number to
// chamber, and the row's other values are then not used. rim and depth are the colour and strength
// for frame.
struct Place {
    Mood mood;
    double floor, rise;
    const Soil* soil;
    void (*paint)(Field&);
    Color rim;
    double depth;
};
// Counted from 0, so a row put in between would move the later ones to other battlefields. Some
// painters serve several numbers, summit for example with two moods.
const Place places[] = {
    // by the battlefield's number
    {Mood::Day, 0.37, 1, nullptr, plain, Ink, 0.3},
    {Mood::Day, 0.37, 1, nullptr, plain, Ink, 0.3},
    {Mood::Day, 0.33, 1, &Shore, river, Ink, 0.3},
    {Mood::Mist, 0.39, 1.3, nullptr, bridge, rgb(0x12201A), 0.4},
    {Mood::Dusk, 0.38, 0.5, &Sand, desert, dark(Clay, 0.5), 0.4},
    {Mood::Snow, 0.38, 1.1, &Snowfield, snowPass, rgb(0x2A3E4C), 0.4},
    {Mood::Day, 0.37, 0.8, nullptr, arena, Ink, 0.35},
    {Mood::Night, 0.39, 1, nullptr, lake, Ink, 0.4},
    {Mood::Night, 0.42, 1, nullptr, nullptr, Ink, 0.45},
    {Mood::Day, 0.38, 0.8, nullptr, fortress, Ink, 0.35},
    {Mood::Day, 0.38, 0.7, nullptr, terrace, rgb(0x1E3A34), 0.3},
    {Mood::Day, 0.37, 0.8, &Crops, farmland, Ink, 0.3},
    {Mood::Mist, 0.39, 0.9, &Moss, thicket, rgb(0x12201A), 0.5},
    {Mood::Night, 0.35, 1, &Night, nightCamp, Ink, 0.4},
    {Mood::Dusk, 0.37, 1, nullptr, summit, Ink, 0.35},
    {Mood::Dusk, 0.39, 0.7, nullptr, town, rgb(0x2A1612), 0.45},
    {Mood::Dusk, 0.39, 0.7, nullptr, rampart, rgb(0x2A1612), 0.45},
    {Mood::Snow, 0.38, 1.1, &Snowfield, snowPass, rgb(0x2A3E4C), 0.4},
    {Mood::Snow, 0.38, 1.1, &Snowfield, snowPass, rgb(0x2A3E4C), 0.4},
    {Mood::Night, 0.39, 0, nullptr, cave, Ink, 0.6},
    {Mood::Night, 0.39, 0, nullptr, cave, Ink, 0.6},
    {Mood::Fire, 0.39, 1.2, &Ashes, volcano, Ink, 0.5},
    {Mood::Day, 0.37, 1.2, nullptr, summit, Ink, 0.3},
    {Mood::Fire, 0.33, 0.8, &Burnt, redCliffs, Ink, 0.5},
    {Mood::Fire, 0.39, 1.2, &Ashes, demonLand, Ink, 0.55},
    {Mood::Night, 0.38, 1, &Night, storm, Ink, 0.5},
};

}

Picture chamber(int width, int height, uint32_t seed) {
    Picture picture(width, height);
    Canvas c(picture, W, H);
    // The ground begins at 300 while the wall is painted down to 312, so the slabs overlap it and
    // no gap shows.
    Field f{c, picture, 300, seed, Dice(seed)};
    c.box(0, 0, W, 312).fill(rgb(0x2A1210), rgb(0x5E241A)).grain(0.2);
    for (double x = 20; x < W; x += 96) c.box(x, 84, 76, 200).line(fade(Gold, 0.35), 2).box(x + 10, 94, 56, 180).fill(fade(Ink, 0.3));
    c.box(0, 0, W, 58).line(Ink, 3).fill(rgb(0x2F6F6A), rgb(0x1A3E3C)).box(0, 58, W, 12).line(Ink, 2).fill(Gold, dark(Gold, 0.3));
    for (double x = 24; x < W; x += 62) c.circle(x, 30, 15).line(fade(Gold, 0.8), 2).circle(x, 30, 6).fill(Cinnabar);
    slabs(f, rgb(0x6E5040), rgb(0x1E1210), 13);
    glow(c, W / 2, 230, 420, 260, rgb(0xF0B050), 0.5);
    for (int i = 0; i < 4; i++) {  // steps to the throne
        // Going down, a step is 34 wider at both ends and 15 lower. As it is 16 high, it covers
        // the last unit of the one above.
        double half = 190 + i * 34, y = 276 + i * 15;
        c.box(W / 2 - half, y, 2 * half, 16).line(Ink, 3).fill(light(Stone, 0.25), dark(Stone, 0.2));
    }
    c.poly({W / 2 - 70, 276, W / 2 + 70, 276, W / 2 + 300, H, W / 2 - 300, H})
        .fill(light(Lacquer, 0.05), dark(Lacquer, 0.2))
        .line(Gold, 3)
        .grain(0.15);
    c.shape("M560 276 L560 124 Q650 70 740 92 Q830 70 920 124 L920 276 Z")
        .line(Ink, 6)
        .fill(light(Gold, 0.15), dark(Gold, 0.35))
        .line(Lacquer, 3);
    for (int side : {-1, 1}) {
        // At 0.64 a drawing of 200 is 128 wide. Starting 52 from the middle it ends at 920, or
        // flipped at 560, which are the edges of the golden back drawn just before.
        auto place = c.at(W / 2 + side * 52, 132, side * 0.64, 0.64, 0);
        drawEffect(c, "_dragon_", 0);
    }
    c.shape("M676 276 L676 176 Q690 150 740 146 Q790 150 804 176 L804 276 Z")
        .line(Ink, 5)
        .fill(light(Lacquer, 0.08), dark(Lacquer, 0.3))
        .line(Gold, 3)
        .shape("M660 276 L660 226 L684 222 L684 262 L796 262 L796 222 L820 226 L820 276 Z")
        .line(Ink, 4)
        .fill(light(Gold, 0.3), dark(Gold, 0.15))
        .circle(740, 186, 17)
        .line(Gold, 3)
        .fill(Jade);
    for (int i = 0; i < 6; i++) {  // pillars, nearer ones larger
        // Two pillars share a depth. From depth 0 to 2 they stand 330, 520 and 710 from the
        // middle, are 44, 57 and 70 wide and have their feet at 330, 364 and 398, so they are
        // drawn from far to near.
        int depth = i / 2, side = i % 2 ? 1 : -1;
        double x = W / 2 + side * (330 + depth * 190), wide = 44 + depth * 13, foot = 330 + depth * 34;
        c.box(x - wide / 2, 0, wide, foot).line(Ink, 4).fill(light(Wood, 0.1), dark(Wood, 0.25));
        c.box(x - wide * 0.3, 0, wide * 0.14, foot).fill(fade(rgb(0xF0A070), 0.35));
        for (double y = 110; y < foot - 60; y += 74)
            c.sweep("M" + std::to_string(x - wide / 2) + " " + std::to_string(y + 26) + " Q" + std::to_string(x) + " " +
                        std::to_string(y + 34) + " " + std::to_string(x + wide / 2) + " " + std::to_string(y),
                    {9, Gold, 3, 0.7, 1, 0.7, 0.1});
        c.box(x - wide * 0.7, foot - 8, wide * 1.4, 20).line(Ink, 3.4).fill(light(Stone, 0.2), dark(Stone, 0.3));
        // The innermost pair has braziers on its outer side; the other pillars have a lantern on
        // the inner side.
        if (!depth) brazier(c, x + side * 95, foot + 30, 92);
        else {
            glow(c, x - side * 95, 118, 60, 56, rgb(0xFFB860), 0.5);
            c.rule(x - side * 95, 62, x - side * 95, 96)
                .line(Gold, 2.4)
                .oval(x - side * 95, 116, 22, 24)
                .line(Ink, 3)
                .fill(light(Cinnabar, 0.3), Lacquer)
                .rule(x - side * 95, 140, x - side * 95, 164)
                .line(Gold, 3);
        }
    }
    frame(c, Ink, 0.5);
    return picture;
}

Picture cellar(int width, int height, uint32_t seed) {
    constexpr double Floor = 310, Bay = W / 4, Brick = W / 20, Row = 42;
    Picture picture(width, height);
    Canvas c(picture, W, H);
    Dice dice(seed);
    // Draws the upper joint of a row and its upright joints from shift on. A stone is tinted only
    // if it fits whole before the right edge, and as && stops early, a cut one costs no roll.
    auto course = [&](double top, double high, double wide, double shift, double strength) {  // of stones, some older than others
        c.rule(0, top, W, top).line(fade(Ink, strength), 2);
        for (double x = shift; x < W; x += wide) {
            c.rule(x, top, x, top + high).line(fade(Ink, strength), 2);
            if (x + wide <= W && dice.chance(0.25)) c.box(x, top, wide, high).fill(fade(dice.chance(0.5) ? Chalk : Ink, 0.07));
        }
    };
    c.box(0, 0, W, Floor).fill(rgb(0x1A1A1E), rgb(0x4A4640)).grain(0.3);
    // Odd rows are shifted by half a brick, so upright joints don't line up. The last row starts
    // at 294 and reaches to 336, past the floor at 310, so the ground has to be painted
    // afterwards.
    for (int row = 0; row * Row < Floor; row++) course(row * Row, Row, Brick, row % 2 ? Brick / 2 : 0, 0.4);
    c.box(0, Floor, W, H - Floor).fill(rgb(0x4C483E), rgb(0x7A7464)).grain(0.16);
    double top = Floor;
    // Rows grow by 14, from 24 to 38 to 52, and so start at 310, 334 and 372, which makes the
    // ground seem to come nearer. The loop ends once top has passed H.
    for (int row = 0; top < H; row++) {
        double high = 24 + row * 14;
        course(top, high, Bay / 2, row % 2 ? Bay / 4 : 0, 0.45);
        top += high;
    }
    for (double x = Bay / 2; x < W; x += Bay)
        c.box(x - 26, 0, 52, Floor + 6)
            .line(Ink, 3.4)
            .fill(rgb(0x6E685C), rgb(0x46423A))
            .grain(0.3)
            .box(x - 36, Floor - 6, 72, 20)
            .line(Ink, 3)
            .fill(rgb(0x7A7468));
    // 370 and 1110 lie halfway between pillars, which stand at 185, 555, 925 and 1295.
    for (double x : {Bay, 3 * Bay}) {
        glow(c, x, Floor + 60, 280, 110, Ember, 0.25);
        brazier(c, x, Floor + 62, 84);
    }
    glow(c, 2.4 * Bay, Floor, 130, 100, rgb(0x70B8D8), 0.4);
    setItem(c, "_crystal_", 2.4 * Bay, Floor + 42, 84, Azurite);
    setItem(c, "_casket_", 1.75 * Bay, Floor + 52, 110);
    return picture;
}

Picture battlefield(int number, int width, int height, uint32_t seed) {
    // The remainder keeps the index inside the table: with 26 rows, number 26 leads to the first
    // again, and 34 to row 8, whose null paint means the chamber.
    const Place& place = places[number % std::size(places)];
    if (!place.paint) return chamber(width, height, seed);
    Picture picture =
        place.rise > 0 ? landscape(width, height, {.mood = place.mood, .floor = place.floor, .rise = place.rise, .soil = place.soil}, seed)
                       : Picture(width, height);
    Canvas c(picture, W, H);
    // The dice start anew from the seed, and the painter works in canvas units, so the same number
    // and seed put things in the same places at whatever size.
    Field field{c, picture, place.floor * H, seed, Dice(seed)};
    place.paint(field);
    // Comes last so that it darkens the painter's things together with the landscape.
    frame(c, place.rim, place.depth);
    return picture;
}
