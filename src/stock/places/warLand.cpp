// The land that legions fight for, its strongpoints and roads, and the fields of their disputes and of the race for the throne.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cmath>
#include <vector>

namespace painters {

namespace {

constexpr Color Timber = rgb(0x95623A), Dust = rgb(0xF0E2B8), Water = rgb(0x5C9CA4), Flame = rgb(0xF0A040);
// Everything on the map is placed in these units; warMap stretches them to the picture asked for.
constexpr double MapWidth = 2400, MapHeight = 1500;

// Puts the middle of a house's ground line at x, foot. The house is drawn in a box of 300 with
// that line at 0.95 of its height: size 90 gives scale 0.3, moved 45 left and 85.5 up. The shift
// holds while place lives, so the variable must stay though nothing reads it.
void setHouse(Canvas& c, std::string_view word, double x, double foot, double size) {
    auto place = c.at(x - size / 2, foot - size * 0.95, size / 300);
    drawHouse(c, word, 1);
}

// A way of -1 makes just the sideways scale negative, so the cloth flies to the left of its pole.
void flag(Canvas& c, double x, double foot, double height, Color cloth, double way = 1) {
    auto place = c.at(x, foot, way * height / 160, height / 160, 0);
    c.rule(0, 0, 0, -160).line(Ink, 7).line(Timber, 3.4).circle(0, -162, 4.5).line(Ink, 2).fill(Gold);
    c.shape("M3 -154 Q36 -168 74 -146 L58 -126 L74 -102 Q36 -120 3 -104 Z")
        .line(Ink, 5)
        .fill(light(cloth, 0.2), dark(cloth, 0.15))
        .line(Gold, 1.6);
}

// ---- The map. Places count from its lower left corner, as those of its points do.

struct Thing {
    // The foot of the thing, with y counted upwards; the painters are handed MapHeight - y.
    double x, y, size;
    enum { Peak, Wood, Farm } kind;
    uint32_t seed;
};
struct Patch {
    double x, y, rx, ry;
    decltype(Thing::kind) kind;
};

// One run of dice goes through these in order, so a patch put in, taken out or given another count
// changes the things of the patches after it. Those before it stay as they are.
constexpr Patch patches[] = {
    {170, 1330, 300, 150, Thing::Peak},  {640, 1420, 330, 60, Thing::Peak}, {90, 900, 90, 260, Thing::Peak},
    {130, 330, 200, 250, Thing::Peak},   {600, 60, 420, 70, Thing::Peak},   {1750, 1400, 380, 70, Thing::Peak},
    {2250, 1230, 190, 220, Thing::Peak}, {2330, 700, 80, 240, Thing::Peak}, {2230, 200, 230, 170, Thing::Peak},
    {1650, 40, 330, 50, Thing::Peak},    {1030, 900, 60, 14, Thing::Peak},  {1470, 905, 50, 14, Thing::Peak},
    {990, 575, 70, 12, Thing::Peak},     {420, 1150, 120, 60, Thing::Wood}, {590, 690, 70, 30, Thing::Wood},
    {350, 400, 70, 90, Thing::Wood},     {950, 220, 150, 50, Thing::Wood},  {1010, 1330, 60, 70, Thing::Wood},
    {1500, 1290, 70, 50, Thing::Wood},   {2040, 1130, 80, 80, Thing::Wood}, {1410, 470, 50, 40, Thing::Wood},
    {1810, 590, 50, 16, Thing::Wood},    {1900, 220, 100, 50, Thing::Wood}, {2130, 480, 70, 70, Thing::Wood},
    {1400, 130, 100, 40, Thing::Wood},   {1150, 610, 50, 20, Thing::Wood},  {250, 640, 60, 60, Thing::Wood},
    {2110, 960, 60, 30, Thing::Wood},    {880, 1050, 1, 1, Thing::Farm},    {1700, 1020, 1, 1, Thing::Farm},
    {470, 250, 1, 1, Thing::Farm},       {1700, 385, 1, 1, Thing::Farm}};

float eastward(double x) { return ramp(900, 1500, float(x)); }  // autumn lies on red's half, spring on blue's

// Here y counts down from the top, unlike Thing::y. The colour depends on nothing but the place,
// so the ground and the feet of the peaks agree on it.
Color soilAt(double x, double y) {
    float across = float(x) / 4, down = float(y) / 4, east = eastward(x);
    float lush = 0.65f * noise(across * 0.07f + 9, down * 0.11f + 3) + 0.35f * noise(across * 0.3f, down * 0.45f);
    return mix(mix(rgb(0xE8D4A0), rgb(0xDCDAAA), east), mix(rgb(0xC9A864), rgb(0x9DB482), east), ramp(0.38f, 0.68f, lush));
}

// Finds one colour per 4 x 4 units, for the part in sight, and draws that small picture enlarged;
// noise for each single unit would take 16 times the work.
void soil(Canvas& c) {
    constexpr int Grain = 4;
    Box seen = c.seen();
    int left = int(seen.x) / Grain, top = int(seen.y) / Grain;
    // The spare cells make up for fractions cut off here and for starting one cell early below.
    // With seen.x 10 and a width of 600, left is 2 and 153 cells reach from 4 to 616, around the
    // 10 to 610 in sight.
    Picture coarse(int(seen.width) / Grain + 3, int(seen.height) / Grain + 3);
    for (int y = top; y < top + coarse.height(); y++)
        for (int x = left; x < left + coarse.width(); x++) {
            Color color = soilAt(x * Grain, y * Grain);
            coarse.row(y - top)[x - left] =
                0xFF000000 | uint32_t(color.r * 255) << 16 | uint32_t(color.g * 255) << 8 | uint32_t(color.b * 255);
        }
    // Cairo must be told that pixels were written directly, or it may draw from what it held
    // before.
    cairo_surface_mark_dirty(coarse.surface());
    c.draw(coarse, (left - 1) * Grain, (top - 1) * Grain, Grain);
    Box near = c.seen(16);
    Dice dice(5);
    for (int i = 0; i < 520; i++) {
        // Both rolls come before the test for sight, so a tuft keeps its spot whichever part of
        // the map is drawn.
        double x = dice.in(0, MapWidth), y = dice.in(0, MapHeight);
        if (!near.has({float(x), float(y)})) continue;
        auto place = c.at(x, y);
        c.shape("M-6 0 Q-7 -6 -11 -10 M-2 0 Q-1 -8 -1 -13 M2 0 Q3 -6 8 -9").line(fade(mix(Ochre, Jade, eastward(x)), 0.45), 1.8);
    }
}

// Strokes one course from the wide pale bank down to the narrow dark middle, so that each band
// shows beside the next. Boats and bridges come last, to lie on the water.
void river(Canvas& c) {
    constexpr std::string_view course =
        "M1090 -30 Q1200 120 1160 260 Q1140 380 1178 484 Q1210 570 1260 620 Q1310 680 1296 780 Q1330 920 1280 1020 "
        "Q1230 1110 1238 1200 Q1250 1290 1170 1370 Q1110 1440 1160 1530";
    c.shape(course)
        .line(fade(Dust, 0.7), 96)
        .line(fade(Ink, 0.6), 66)
        .line(light(Water, 0.35), 61)
        .line(Water, 44)
        .line(dark(Water, 0.12), 20);
    constexpr double ripples[] = {26, 44};
    cairo_set_dash(c.cr, ripples, 2, 0);
    for (double aside : {-14.0, 12.0}) {
        auto place = c.at(aside, aside * 2);
        c.shape(course).line(fade(Chalk, 0.55), 2.2);
    }
    // The dashes belong to the cairo context, and without this reset the outlines that follow
    // would be broken too.
    cairo_set_dash(c.cr, nullptr, 0, 0);
    for (auto [x, y] : {std::pair(1164.0, 220.0), {1308.0, 930.0}, {1200.0, 1350.0}}) setItem(c, "_boat_", x, y, 56);
    // These middles lie on the course, which passes 1178, 484 for the first. If it moves, they and
    // the boats must follow.
    for (auto [x, y] : {std::pair(1177.0, 484.0), {1297.0, 704.0}, {1242.0, 1139.0}}) {
        auto place = c.at(x, y);
        c.box(-56, -25, 112, 50).shade(0.5, 5).line(Ink, 4).fill(light(Timber, 0.3), Timber);
        for (double plank = -44; plank < 50; plank += 12) c.rule(plank, -24, plank, 24).line(fade(Ink, 0.35), 1.5);
        c.shape("M-58 -25 Q0 -38 58 -25 M-58 25 Q0 14 58 25").line(Ink, 8).line(Lacquer, 4.5);
    }
}

// One outline, 124 wide and 76 high, serves for every peak: even seeds mirror it, and seed % 5
// stretches its height by 0.85 to 1.21.
void peak(Canvas& c, const Thing& at, Color stone) {
    auto place = c.at(at.x, MapHeight - at.y, at.seed % 2 ? at.size : -at.size, at.size * (0.85 + at.seed % 5 * 0.09), 0);
    constexpr std::string_view ridge = "M-62 4 Q-44 -8 -36 -30 Q-30 -44 -23 -36 Q-14 -70 -2 -76 Q10 -70 16 -42 Q24 -50 31 -32 Q40 -8 62 4";
    // The lower colour is the soil at the foot, so the mountain runs out into the ground without a
    // hard edge.
    c.shape(ridge).fill(mix(stone, Ink, at.seed % 3 * 0.07), soilAt(at.x, MapHeight - at.y)).line(fade(Ink, 0.7), 1.5);
    c.shape("M-2 -76 Q10 -70 16 -42 Q24 -50 31 -32 Q40 -8 62 4 L8 4 Q14 -20 2 -38 Q-4 -56 -2 -76 Z").fill(fade(Ink, 0.26), fade(Ink, 0));
    c.shape("M-23 -36 Q-20 -20 -30 -4 M16 -42 Q18 -22 28 -8 M-7 -58 Q-14 -36 -8 -16").line(fade(Ink, 0.35), 1.2);
}

void warMap(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / MapWidth, n.height / MapHeight, 0);
    soil(c);
    river(c);
    std::vector<Thing> things;
    Dice dice(11);
    // A farm patch holds one house, the others at least 3 things and more by area. The first, 300
    // x 150 of peaks, gives 45000 / 1900 = 23, so 26; the wood of 120 x 60 gives 7200 / 520 = 13,
    // so 16.
    for (auto& patch : patches)
        for (int i = 0, count = patch.kind == Thing::Farm ? 1 : 3 + int(patch.rx * patch.ry / (patch.kind == Thing::Peak ? 1900 : 520));
             i < count; i++) {
            // The square root spreads things evenly over the ellipse; a plain roll for the
            // distance would crowd them at its centre.
            double turn = dice.in(0, 6.283), far = std::sqrt(dice.in(0, 1)), size = dice.in(0.8, 1.2);
            if (patch.kind == Thing::Peak) size *= patch.ry > 30 ? 1.75 : 0.95;
            things.push_back(
                {patch.x + patch.rx * far * std::cos(turn), patch.y + patch.ry * far * std::sin(turn), size, patch.kind, dice.next() >> 8});
        }
    // What lies highest on the map is farthest away and is painted first, so nearer things overlap
    // it.
    std::ranges::stable_sort(things, std::greater(), &Thing::y);
    Box seen = c.seen();
    for (auto& thing : things) {
        // Must cover the tallest drawing, or it would be missing at the edge of the part drawn. A
        // peak rises at most 76 x 1.21 = 92 per unit of size, under 96; the 1.1 gives a farm 92
        // for the 85.5 it needs.
        double reach = (thing.kind == Thing::Peak ? 96 : 84) * std::max(thing.size, 1.1);  // above its foot; less to the sides
        if (!seen.meets({float(thing.x - reach * 0.7), float(MapHeight - thing.y - reach), float(reach * 1.4), float(reach * 1.15)}))
            continue;
        bool east = thing.x > MapWidth / 2;
        // A quarter of the seeds are pines on both sides. The others are maples in the west; in
        // the east a remainder of 1 is a peach, 2 or 3 a willow.
        Tree tree = thing.seed % 4 == 0 ? Tree::Pine : !east ? Tree::Maple : thing.seed % 4 == 1 ? Tree::Peach : Tree::Willow;
        if (thing.kind == Thing::Peak) peak(c, thing, mix(rgb(0x96502E), rgb(0x2F6A70), eastward(thing.x)));
        else if (thing.kind == Thing::Wood) drawTree(c, tree, thing.x, MapHeight - thing.y, 72 * thing.size, thing.seed);
        else setHouse(c, "_farm_", thing.x, MapHeight - thing.y, 90);
    }
}

// ---- Pieces of it. The white ones take a side's colour where they are shown.

void stripe(Canvas& c, const Name& n, Color color, double part) {
    // Round ends reach half the line's width past the rule, so the rule stops half the height
    // short of each side. At 200 x 20 it runs from 10 to 190, and with a part of 1 the caps just
    // touch the edges.
    cairo_set_line_cap(c.cr, CAIRO_LINE_CAP_ROUND);
    c.rule(n.height / 2.0, n.height / 2.0, n.width - n.height / 2.0, n.height / 2.0).line(color, n.height * part);
}

void steps(Canvas& c, const Name& n) {
    for (double x = n.height / 2.0 + 4; x < n.width - n.height / 2.0 - 12; x += 24)
        c.plate(x, n.height / 2.0 - 3.5, 15, 7, 1).fill(rgb(0xFFFFFF));
}

void realm(Canvas& c, const Name& n) {
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 2.0, n.height / 2.0, 0);
    c.circle(0, 0, 1).glow(fade(rgb(0xFFFFFF), 0.7), fade(rgb(0xFFFFFF), 0), 0, 0, 1);
}

void sideRow(Canvas& c, const Name& n) {
    Color side = n.has("red") ? Lacquer : Azurite;
    c.plate(2, 2, n.width - 4, n.height - 6, 9).shade(0.4, 3).fill(light(Parchment, 0.25), Parchment).line(side, 3);
    // Keeps the slanted band within the plate's rounded corners, and must live until the band is
    // drawn.
    auto inside = c.inside();
    c.poly({0, 0, n.height * 1.15, 0, n.height * 0.95, double(n.height), 0, double(n.height)}).fill(light(side, 0.1), dark(side, 0.25));
}

// ---- Fields

void armies(Canvas& c, double width, double foot, double scale) {
    // Red camps on the left, blue on the right, with tents 330, 500, 670 and 840 from the middle.
    // Those farther out stand lower, are bigger and are painted later, so they seem nearer. The
    // flags stand on the inner side and fly towards the enemy.
    for (double way : {-1.0, 1.0}) {
        Color side = way < 0 ? Lacquer : Azurite;
        for (int i = 0; i < 4; i++) {
            double x = width / 2 + way * (330 + i * 170);
            setHouse(c, way < 0 ? "_redtents_" : "_bluetents_", x, foot + i * 6, (130 + i * 12) * scale);
            flag(c, x - way * 84, foot + 6 + i * 6, (130 + i * 10) * scale, side, -way);
        }
    }
}

void battleGround(Canvas& c, const Name& n) {
    drawLandscape(c, {.mood = Mood::Day, .floor = 0.38, .rise = 0.55}, 12);
    armies(c, n.width, 292, 0.8);
    for (double way : {-1.0, 1.0}) {
        double middle = n.width / 2.0;
        Color side = way < 0 ? Lacquer : Azurite;
        {
            // Stretches the round glow to 510 on either side. The block ends the stretch before
            // the drum and the rest are placed.
            auto place = c.at(middle + way * 500, 470, 3, 1, 0);
            c.circle(0, 0, 170).glow(fade(side, 0.3), fade(side, 0), 0, 0, 170);
        }
        setItem(c, "_drum_", middle + way * 170, 312, 60);
        setItem(c, "_cart_", middle + way * 720, 350, 84);
        drawRock(c, middle + way * 810, 600, 90, Ash, 3);
        flag(c, middle + way * 850, 610, 230, side, -way);  // beyond where anybody walks
    }
    c.box(0, n.height - 130, n.width, 130).fill(fade(Ink, 0), fade(Ink, 0.75));
}

void muster(Canvas& c, const Name& n) {
    drawLandscape(c, {.mood = Mood::Night, .floor = 0.66}, 6);
    // x is also the test for the side: 0 is red's edge, the other blue's.
    for (double x : {0.0, double(n.width)})
        c.circle(x, 420, 820).glow(fade(x ? Azurite : Lacquer, 0.7), fade(x ? Azurite : Lacquer, 0), x, 420, 820);
    armies(c, n.width, 520, 1.2);
    c.box(0, 0, n.width, n.height).fill(fade(Ink, 0.1), fade(Ink, 0.6));
}

void lists(Canvas& c, const Name& n) {  // where teams meet
    double middle = n.width / 2.0;
    drawLandscape(c, {.mood = Mood::Dusk, .floor = 0.46, .rise = 0.66}, 9);
    armies(c, n.width, 346, 0.9);
    setHouse(c, "_barbican_", middle, 352, 270);
    // The same oval, darker and 14 lower: what the next one leaves uncovered looks like the
    // platform's thickness.
    c.oval(middle, 500, 690, 112).line(Ink, 4).fill(rgb(0x8C8068));
    c.oval(middle, 486, 690, 110).line(Ink, 4).fill(rgb(0xE4D4AC), rgb(0xC4AC7C)).oval(middle, 486, 640, 92).line(fade(Lacquer, 0.8), 4);
    c.oval(middle, 486, 120, 26).line(fade(Lacquer, 0.8), 4);
    c.box(0, 570, n.width, n.height - 570).fill(fade(Ink, 0), fade(Ink, 0.85));
}

void hills(Canvas& c, const Name&) { drawLandscape(c, {.mood = Mood::Day, .floor = 0.5, .rise = 0.7, .sun = false}, 2); }

// A belt of it, between the land and the mountains beyond. Its parts meet at whole pixels: else lines show there.
void mist(Canvas& c, const Name& n) {
    // Division of whole numbers gives whole pixels: a height of 300 is full mist from 105 to 165.
    int top = n.height * 35 / 100, foot = n.height * 55 / 100;
    c.box(0, 0, n.width, top).fill(fade(Silk, 0), Silk);
    c.box(0, top, n.width, foot - top).fill(Silk);
    c.box(0, foot, n.width, n.height - foot).fill(Silk, fade(Silk, 0));
}

void highway(Canvas& c, const Name& n) {  // runs on in its mirror image
    double w = n.width, h = n.height;
    c.box(0, 120, w, h - 120).fill(rgb(0xB4B880), rgb(0x7C8C58));
    // Runs 10 past both sides, so the upright edges of its outline stay out of the picture and
    // draw no line at the join.
    c.box(-10, 160, w + 20, 250).line(fade(Bronze, 0.6), 4).fill(rgb(0xE8D6A8), rgb(0xCDB07A)).grain(0.12);
    Dice dice(3);
    for (int i = 0; i < 46; i++) {
        // Streaks are at most 140 long, so one that starts by w - 140 ends before the seam.
        double x = dice.in(0, w - 140), y = dice.in(176, 396);
        c.rule(x, y, x + dice.in(40, 140), y).line(fade(Bronze, 0.22), 2);
    }
    for (double x = 90; x < w - 60; x += 186) {
        drawTree(c, dice.chance(0.5) ? Tree::Willow : Tree::Pine, x, 142, dice.in(96, 136), dice.next());
        flag(c, x + 92, 156, 110, Gold);
    }
    c.box(0, 400, w, h - 400).fill(fade(Ink, 0), fade(Ink, 0.8));
}

void palisade(Canvas& c) {
    setHouse(c, "_plaintents_", 150, 254, 240);
    // Stakes 17.5 apart on a curve that climbs towards the sides, to 254.6 at the outermost.
    // Leaving out -1, 0 and 1 opens a gate, 70 wide between the middles of its posts.
    for (int i = -7; i <= 7; i++) {
        if (std::abs(i) < 2) continue;
        auto place = c.at(150 + i * 17.5, 284 - i * i * 0.6);
        c.shape("M-8 0 L-8 -46 L0 -60 L8 -46 L8 0 Z").line(Ink, 5).fill(light(Timber, 0.3), dark(Timber, 0.2));
    }
}

void lair(Canvas& c) {
    setHouse(c, "_cave_", 150, 282, 290);
    c.circle(150, 240, 70).glow(fade(Flame, 0.8), fade(Flame, 0), 150, 240, 70);
    setItem(c, "_wolf_", 150, 270, 70);
    c.plate(118, 169, 72, 32, 5).line(Ink, 3).fill(Lacquer, dark(Lacquer, 0.4)).line(Gold, 1.4);
    c.text("蛮族", 154, 184, {.size = 22, .color = Gold, .face = Face::Print});
    for (double x : {84.0, 216.0}) setItem(c, "_torch_", x, 286, 60);
}

}

// The first word that begins the stem paints and ends the search; a name that fits none leaves the
// canvas untouched. A longer word that starts with a listed one would have to stand before it.
void warLand(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, Painter> pictures[] = {
        {"map", warMap},
        {"steps", steps},
        {"realm", realm},
        {"row", sideRow},
        {"field", battleGround},
        {"muster", muster},
        {"lists", lists},
        {"highway", highway},
        {"verge", [](Canvas& on, const Name& name) { stripe(on, name, rgb(0x9C7C4C), 1); }},
        {"road", [](Canvas& on, const Name& name) { stripe(on, name, Dust, 0.78); }},
        {"hills", hills},
        {"mist", mist}};
    for (auto& [word, paint] : pictures)
        if (n.stem.starts_with(word)) return paint(c, n);
}

void strongpoint(Canvas& c, const Name& n) {  // its number says which kind, under the flags of whoever holds it
    // The order counts, as the number's remainder by 5 picks the kind: 7 gives 2, the stronghold.
    constexpr void (*kinds[])(Canvas&) = {
        lair, palisade, [](Canvas& on) { drawHouse(on, "_stronghold_", 1); }, [](Canvas& on) { drawHouse(on, "_barbican_", 1); },
        [](Canvas& on) { drawHouse(on, "_altar_", 1); }};
    bool held = n.has("red") || n.has("blue");
    Color side = n.has("red") ? Cinnabar : n.has("blue") ? light(Azurite, 0.12) : Ash;
    auto place = c.at(0, 0, n.width / 300.0, n.height / 300.0, 0);
    c.oval(150, 258, 144, 38).fill(fade(side, 0.5)).line(side, 6);
    // Raised before the house is drawn, so that the poles stand behind it.
    if (held) {
        flag(c, 212, 220, 180, side);
        flag(c, 88, 220, 180, side, -1);
    }
    kinds[n.number % 5](c);
}

}
