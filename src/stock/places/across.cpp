// The wars of all servers: the terraces of the ladder, the gates to the four modes, and the plots and signs of the mine war.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include "world.h"
#include <algorithm>
#include <cmath>

namespace painters {

// Paints one picture per call, chosen by the start of the name's stem: `across` looks it up in a
// table and passes canvas and name to the painter found, or to `roundIcon` if nothing matches.
// Most painters work in a fixed design size and first call `c.at` to scale it to the size asked
// for. The result is kept in a local because the transform lasts only as long as that local's
// scope. Painting runs from back to front, so moving a statement changes what covers what.
static constexpr Color Marble = rgb(0xEDE4CE), Paving = rgb(0xCFC2A2);

// `x` is the middle of the house and `foot` its ground line. The house is drawn 300 units wide, so
// a size of 320 at x 570 and foot 270 starts at 410, -34 with scale 1.067. The 0.95 leaves a
// twentieth of the size below the foot.
static void building(Canvas& c, std::string_view words, double x, double foot, double size) {
    auto place = c.at(x - size / 2, foot - size * 0.95, size / 300);
    drawHouse(c, words, 1);
}

// ---- The ladder, 1480 x 720

static void floorOf(Canvas& c, double top, double bottom) {
    c.box(-10, top, 1500, bottom - top).line(Ink, 4).fill(light(Paving, 0.25), Paving).grain(0.1);
    // Each gap is 1.2 times the last, so the rows widen towards the viewer: from top 262 they fall
    // at 284, 310, 341.2 and 378.6, and the next would pass 392.
    for (double y = top + 22, step = 26; y < bottom; y += step, step *= 1.2) c.rule(0, y, 1480, y).line(fade(Bronze, 0.2), 1.4);
    // Joints fan out from x = 570, the axis of the carpet and stairs. The factor depends on y
    // alone, so the joints of the upper floor line up with those of the lower one across the
    // stairs between them.
    auto spread = [](double x, double y) { return 570 + x * (0.55 + y / 1100); };
    for (double x = -1100; x < 1400; x += 110) c.rule(spread(x, top), top, spread(x, bottom), bottom).line(fade(Bronze, 0.2), 1.4);
}

static void balustrade(Canvas& c, double foot) {
    c.box(-10, foot - 26, 1500, 7).line(Ink, 2.4).fill(Marble);
    for (double x = 14; x < 1480; x += 56)
        c.box(x - 5, foot - 34, 10, 34).line(Ink, 2.4).fill(Marble, Paving).circle(x, foot - 37, 6).line(Ink, 2.4).fill(Marble);
}

static void standard(Canvas& c, double x, double foot, std::string_view sign, Color color) {
    // Two strokes on one path make an outlined pole: the ochre of 3.5 over the ink of 7 leaves
    // 1.75 of ink on either side.
    c.rule(x, foot, x, foot - 190).line(Ink, 7).line(Ochre, 3.5).circle(x, foot - 194, 6).line(Ink, 3).fill(Gold);
    auto place = c.at(x, foot - 182);
    // The ink goes under the fill, so only its outer half stays visible, while the gold is stroked
    // last and shows whole. Coordinates count from the top of the cloth, whose tip ends 60 above
    // the foot.
    c.shape("M-30 0 L30 0 L30 104 L0 122 L-30 104 Z").line(Ink, 5).fill(light(color, 0.12), dark(color, 0.25)).line(Gold, 2);
    c.text(sign, 0, 50, {.size = 40, .color = light(Gold, 0.5), .face = Face::Print});
}

static void terrace(Canvas& c, const Name& n) {
    bool top = n.has("_top");
    Color cloth = top ? Lacquer : Azurite;
    auto whole = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    // Only 300 high, since the floor starts at 262 and covers everything below.
    c.draw(landscape(1480, 300, {.mood = top ? Mood::Dusk : Mood::Day}, top ? 11 : 4), 0, 0);
    building(c, top ? "_palace_" : "_gatetower_", 570, 270, 320);
    for (double x : {110.0, 1030.0, 1330.0}) drawTree(c, top ? Tree::Maple : Tree::Pine, x, 268, 170, uint32_t(x));
    balustrade(c, 262);
    // Three bands must meet: the upper floor ends at 392, the riser is 78 high, and the lower
    // floor starts at 470. That one runs to 730, past the picture's 720, which keeps its bottom
    // outline out of sight.
    floorOf(c, 262, 392);
    c.box(-10, 392, 1500, 78)
        .line(Ink, 4)
        .fill(dark(cloth, 0.15), dark(cloth, 0.45))
        .grain(0.15)
        .box(-10, 392, 1500, 9)
        .line(Ink, 2)
        .fill(Marble);
    for (double x = 50; x < 1480; x += 130)
        c.plate(x - 50, 414, 100, 42, 8).line(fade(Gold, 0.5), 2).circle(x, 435, 9).line(fade(Gold, 0.5), 2);
    floorOf(c, 470, 730);
    // The carpet comes in three pieces whose edges must agree. This one ends at 490 to 650, just
    // where the first step begins. Six steps of 13 fill the riser of 78, and the last spans 470 to
    // 670, the top edge of the lower piece.
    c.poly({500, 262, 640, 262, 650, 392, 490, 392}).fill(cloth, dark(cloth, 0.1)).line(Gold, 2);
    for (int step = 0; step < 6; step++)
        c.box(490 - step * 4, 392 + step * 13, 160 + step * 8, 13).fill(light(cloth, 0.12), dark(cloth, 0.25)).line(fade(Ink, 0.6), 1.4);
    c.poly({470, 470, 670, 470, 700, 730, 440, 730}).fill(cloth, dark(cloth, 0.2)).line(Gold, 2);
    if (top)
        c.box(496, 272, 148, 36).line(Ink, 3).fill(Gold, dark(Gold, 0.4)).oval(570, 272, 80, 17).line(Ink, 3).fill(light(Gold, 0.45), Gold);
    for (double x : {190.0, 950.0}) standard(c, x, 340, top ? "王" : "将", cloth);
}

// ---- Signs of the war

static void gate(Canvas& c, const Name& n) {  // a card: the mode's land, and its house
    constexpr struct {
        std::string_view word, house;
        Mood mood;
    } modes[] = {{"war", "_palace_", Mood::Dusk},
                 {"mines", "_barbican_", Mood::Day},
                 {"throne", "_gatetower_", Mood::Fire},
                 {"maze", "_farm_", Mood::Mist}};
    double w = n.width, h = n.height;
    for (auto& mode : modes) {
        // The word may stand anywhere in the stem. The loop doesn't stop at a match, so a stem
        // with two of these words would be painted twice, the later mode on top; with none of
        // them, only the frame is drawn.
        if (n.stem.find(mode.word) == n.stem.npos) continue;
        auto inside = c.plate(4, 4, w - 8, h - 8, 14).inside();
        // Twice the card's width and shifted left by half of it, so the card shows the middle of
        // the land. The seed comes from the mode's word, which gives a mode the same land each
        // time.
        c.draw(landscape(n.width * 2, n.height, {.mood = mode.mood, .floor = 0.52}, hashOf(mode.word)), -w / 2, 0);
        building(c, mode.house, w / 2, h * 0.7, w * 0.92);
        c.box(0, h * 0.68, w, h * 0.1).fill(fade(Ink, 0), fade(Ink, 0.85)).box(0, h * 0.78, w, h).fill(fade(Ink, 0.85));
    }
    // Drawn after the loop, when `inside` has ended, so the frame lies over the edges of the land
    // and isn't cut by them.
    c.plate(4, 4, w - 8, h - 8, 14).line(Ink, 7).line(Gold, 3);
}

static void bout(Canvas& c, const Name& n) {  // of a dan race
    auto place = c.at(0, 0, n.width / 100.0);
    c.circle(50, 50, 44).fill(fade(Ink, 0.12)).line(fade(Bronze, 0.7), 3);
    // A name without "open" is a finished bout, and one that also lacks "won" counts as lost.
    if (n.has("open")) c.text("战", 50, 49, {.size = 44, .color = fade(Bronze, 0.45), .face = Face::Print});
    else stamp(c, n.has("won") ? "胜" : "负", 50, 50, 76, n.has("won") ? Cinnabar : Ash, -0.12);
}

static void compass(Canvas& c, const Name& n) {
    constexpr std::string_view ways[] = {"北", "东", "南", "西"};
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 200.0);
    // The needle is a picture of its own, with the same centre and scale as the dial. Its tips
    // reach 52, within the dial's inner circle of 58, so the two can be laid over each other.
    if (n.has("needle")) {
        c.shape("M0 -52 L11 0 L-11 0 Z")
            .line(Ink, 4)
            .fill(Cinnabar)
            .shape("M0 52 L11 0 L-11 0 Z")
            .line(Ink, 4)
            .fill(Chalk)
            .circle(0, 0, 8)
            .line(Ink, 3)
            .fill(Gold);
        return;
    }
    c.circle(0, 0, 94)
        .line(Ink, 6)
        .fill(light(Lacquer, 0.1), dark(Lacquer, 0.35))
        .line(Gold, 3)
        .circle(0, 0, 58)
        .fill(Parchment, Silk)
        .line(Gold, 3);
    for (int i = 0; i < 8; i++) {
        // Eighths of a turn, 0.7854 being a quarter of pi. Even steps take a letter, so i = 2 is a
        // quarter turn and gives `ways[1]`, 东; odd steps get the bars.
        auto turned = c.at(0, 0, 1, i * 0.7854);
        if (i % 2) c.shape("M-11 -84 L11 -84 M-10 -76 L-2 -76 M2 -76 L10 -76 M-9 -68 L9 -68").line(Gold, 3.5);
        else c.text(ways[i / 2], 0, -77, {.size = 26, .color = light(Gold, 0.5), .face = Face::Print});
    }
}

// ---- The mine war

static void plain(Canvas& c, const Name& n) {  // 1893 x 1200: the heart of the realm, levelled where points and altars stand
    auto whole = c.at(0, 0, n.width / 1893.0, n.height / 1200.0, 0);
    // Asked for after the scale is set, because it is used in the units of the 1893 x 1200 plain.
    // Only the visible part of the realm is fetched, and it is put back at `left`, `top`, so the
    // land stays in place whichever part is drawn.
    Box seen = c.seen();
    int left = int(seen.x), top = int(seen.y);
    c.draw(realmPart(500 + left, 250 + top, int(std::ceil(seen.width)), int(std::ceil(seen.height))), left, top);
    c.poly({946, 262, 1742, 660, 946, 1058, 150, 660}).line(fade(Chalk, 0.3), 70).line(fade(Bronze, 0.5), 16).line(Marble, 12);
    // Still fills the diamond of the statement before, so no other shape may come between. It
    // covers the inner half of the three strokes and leaves them as a border outside.
    c.fill(rgb(0xC9CE9A), rgb(0xB4C088)).grain(0.14);
}

static void plot(Canvas& c, const Name& n) {
    Color soil = pick(n, {{"red", rgb(0xC8806A)}, {"own", rgb(0xF0D488)}, {"held", rgb(0xE4D8AC)}}, rgb(0xA9B08C));
    auto place = c.at(0, 0, n.width / 240.0, n.height / 132.0, 0);
    // The side of the slab, 10 units deep, goes first, because the top face then covers its upper
    // part.
    c.poly({10, 60, 120, 115, 230, 60, 230, 70, 120, 125, 10, 70}).line(Ink, 3).fill(dark(soil, 0.45));
    c.poly({10, 60, 120, 5, 230, 60, 120, 115}).line(Ink, 3).fill(light(soil, 0.15), soil).grain(0.12);
    c.poly({26, 60, 120, 13, 214, 60, 120, 107}).line(n.has("own") ? Lacquer : fade(Bronze, 0.35), n.has("own") ? 4 : 1.5);
}

static void dome(Canvas& c, const Name& n) {  // over a point that can't be attacked yet
    auto place = c.at(0, 0, n.width / 150.0, n.height / 140.0, 0);
    c.shape("M6 108 C0 -28 150 -28 144 108 Q75 160 6 108 Z").fill(fade(Chalk, 0.42), fade(Gold, 0.12)).line(fade(Gold, 0.9), 2.4);
    c.shape("M24 66 Q30 30 58 19").line(fade(Chalk, 0.85), 4);
}

static void pennant(Canvas& c, const Name& n) {  // one for each occupant
    auto place = c.at(0, 0, n.width / 24.0);
    c.rule(4, 34, 4, 2).line(Ink, 3).shape("M5 3 L22 10 L5 18 Z").line(Ink, 2.6).fill(light(Cinnabar, 0.1), Lacquer);
}

static void stateSeal(Canvas& c, const Name& n) {
    Color color = pick(n, {{"贫瘠", Ash}, {"繁荣", rgb(0xB27A2A)}, {"正常", Jade}}, Lacquer);
    // The text is whatever follows the first underscore: "state_繁荣" is stamped 繁荣. A state not
    // listed above still gets its own words, in Lacquer.
    stamp(c, n.stem.substr(n.stem.find('_') + 1), n.width / 2.0, n.height / 2.0, n.width * 0.94, color);
}

static void roundIcon(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    Color ground = n.has("_red") ? Lacquer : Soot;
    c.circle(50, 50, 45).line(Ink, 6).fill(light(ground, 0.15), dark(ground, 0.3)).line(Gold, 2.6);
    setItem(c, n.words, 50, 84, 68);
}

void across(Canvas& c, const Name& n) {
    constexpr struct {
        std::string_view word;
        Painter paint;
    } kinds[] = {{"terrace", terrace}, {"gate_", gate}, {"bout_", bout},      {"compass", compass}, {"plain", plain},
                 {"plot_", plot},      {"dome", dome},  {"pennant", pennant}, {"state_", stateSeal}};
    // The first match wins. No word here begins another, so their order is free; a new word that
    // does must stand after the longer one.
    auto* kind = std::ranges::find_if(kinds, [&](auto& kind) { return n.stem.starts_with(kind.word); });
    (kind == std::end(kinds) ? roundIcon : kind->paint)(c, n);
}

}
