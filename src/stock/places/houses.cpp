// Houses of the city and strongholds on maps: each is known by its shape and by what stands around it.
#include "scenery.h"
#include "stock/shows/effects.h"
#include "stock/signs/items.h"
#include <cmath>
#include <numbers>

namespace {

// Paints one city house or map stronghold on a canvas, chosen by the words of a name. drawHouse
// walks a table of words and painters, calls the first painter that matches and otherwise lets a
// seed make up a plain house. The painters put shared parts together from back to front, so later
// calls cover earlier ones and their order is part of the picture. They centre on x = 150 and
// mostly stand on y = 284. What they share is the canvas with its current path, place and clip; a
// place or clip lasts as long as the variable that holds it.
constexpr Color Wood = rgb(0x8E2F20), Teal = rgb(0x2F6B74), Green = rgb(0x3E7A5C), Slate = rgb(0x3A4A56), Clay = rgb(0x8A5A30),
                Stone = rgb(0xB8AE98), Plaster = rgb(0xEDE4CC), Straw = rgb(0xC8A45C);

// ---- Parts. All of them stand on y and are centred on x.

void shadowUnder(Canvas& c, double half) { c.oval(150, 284, half, 12).fill(fade(Ink, 0.28)); }

// The top y defaults to 266, the same floor that hall uses, so the two fit together without
// arguments. A painter that raises y, as temple does with 250, must start its walls from that y as
// well.
void plinth(Canvas& c, double half, double y = 266, double foot = 282) {
    shadowUnder(c, half * 1.25);
    c.poly({150 - half - 8, foot, 150 + half + 8, foot, 150 + half, y, 150 - half, y}).line(Ink, 3).fill(rgb(0xD8CDB4), rgb(0x9C917A));
    c.poly({128, foot + 3, 172, foot + 3, 166, y, 134, y}).fill(Plaster).line(fade(Ink, 0.6), 1.4);
    c.rule(131, foot - 5, 169, foot - 5).line(fade(Ink, 0.3), 1.2);
}

// One horn is drawn for the right end; a negative x scale mirrors it for the left, so both tips
// lean outward.
void horns(Canvas& c, double x, double y, double half, double size) {
    for (int side : {-1, 1}) {
        auto place = c.at(x + side * half, y, side * size, size, 0);
        c.shape("M-8 6 L-4 -4 Q8 -6 10 -22 Q22 -10 14 6 Z").line(Ink, 3).fill(Gold);
    }
}

// x and y mark the middle of the eaves, and h goes up from there. For w = 232 and h = 32 at y =
// 204 the eaves run 116 to each side, their tips turn up by about 5, and the ridge lies at 172,
// reaching about 67 to each side.
void roof(Canvas& c, double x, double y, double w, double h, Color tile) {
    double e = w / 2, r = w * 0.29, lift = h * 0.16;
    cairo_new_path(c.cr);
    cairo_move_to(c.cr, x - e, y - lift);
    cairo_curve_to(c.cr, x - e * 0.8, y + 4, x - e * 0.6, y + 6, x, y + 6);
    cairo_curve_to(c.cr, x + e * 0.6, y + 6, x + e * 0.8, y + 4, x + e, y - lift);
    cairo_curve_to(c.cr, x + e * 0.78, y - h * 0.34, x + r * 1.08, y - h * 0.66, x + r, y - h);
    cairo_line_to(c.cr, x - r, y - h);
    cairo_curve_to(c.cr, x - r * 1.08, y - h * 0.66, x - e * 0.78, y - h * 0.34, x - e, y - lift);
    cairo_close_path(c.cr);
    // Ink goes first and the fill covers the inner half of the stroke, so only the outer half
    // shows. The path stays current after both calls, and the clip below relies on that.
    c.line(Ink, 3.5).fill(light(tile, 0.18), dark(tile, 0.35));
    {
        // Keeps the ribs within the roof just drawn, for they run down to y + 8, past the eaves.
        // The block ends the clip before the gold edge and the ridge, which lie partly outside it.
        auto inside = c.inside();
        cairo_new_path(c.cr);
        // w must be at least 11: below that ribs is 0 and u becomes 0 / 0. A width of 232 gives
        // 21, hence 43 ribs with u going from -1 to 1.
        int ribs = int(w / 11);
        for (int i = -ribs; i <= ribs; i++) {
            double u = i / double(ribs);
            cairo_move_to(c.cr, x + r * u, y - h);
            cairo_curve_to(c.cr, x + r * u * 1.1, y - h * 0.5, x + e * u * 0.85, y - h * 0.25, x + e * u * 1.02, y + 8);
        }
        c.line(fade(Ink, 0.32), 1.6);
    }
    cairo_new_path(c.cr);
    // Follows the lower edge of the outline again, pulled in by a unit or two, so the gold lies on
    // the tiles and leaves the ink outside it visible.
    cairo_move_to(c.cr, x - e + 2, y - lift + 1);
    cairo_curve_to(c.cr, x - e * 0.8, y + 4, x - e * 0.6, y + 5, x, y + 5);
    cairo_curve_to(c.cr, x + e * 0.6, y + 5, x + e * 0.8, y + 4, x + e - 2, y - lift + 1);
    c.line(Gold, 2.4);
    c.box(x - r - 3, y - h - 5, 2 * r + 6, 7).fill(dark(tile, 0.45)).line(Ink, 1.6);
    horns(c, x, y - h - 3, r, w / 260);
}

// Drawn in a box 200 wide and 100 high whose foot is y, then scaled to w and h. The knob rises to
// -124 in that box, so the whole takes up 1.24 times h: at y = 148 with h = 74 it ends near 56.
void spire(Canvas& c, double x, double y, double w, double h, Color tile) {  // a roof with one point
    auto place = c.at(x, y, w / 200, h / 100, 0);
    c.shape("M-100 -12 Q-70 6 0 8 Q70 6 100 -12 Q40 -34 6 -100 L-6 -100 Q-40 -34 -100 -12 Z")
        .line(Ink, 4)
        .fill(light(tile, 0.18), dark(tile, 0.35));
    c.shape("M-4 -100 Q-24 -40 -62 2 M0 -100 L-22 7 M0 -100 L22 7 M4 -100 Q24 -40 62 2")
        .line(fade(Ink, 0.35), 2.4)
        .shape("M-96 -10 Q-70 5 0 7 Q70 5 96 -10")
        .line(Gold, 3);
    c.shape("M-9 -98 L9 -98 L5 -108 L-5 -108 Z O0 -116 8").line(Ink, 4).fill(Gold);
}

// Uses the same 200 by 100 box as spire, but the ragged edge hangs up to 12 units below y and 4
// beyond each side. Draw it after the wall, so that the straws hang over its top.
void thatch(Canvas& c, double x, double y, double w, double h) {
    auto place = c.at(x, y, w / 200, h / 100, 0);
    c.shape(
         "M-104 6 L-92 -14 Q-80 -70 -56 -96 Q0 -106 56 -96 Q80 -70 92 -14 L104 6 L88 2 L78 10 L62 3 L48 11 L30 4 L14 12 L-4 4 L-20 12 L-38 4 L-54 11 L-70 3 L-86 10 Z")
        .line(Ink, 4)
        .fill(light(Straw, 0.25), dark(Straw, 0.3));
    c.shape(
         "M-70 -6 L-56 -66 M-46 0 L-36 -80 M-20 -20 L-16 -88 M6 0 L4 -70 M28 -14 L22 -86 M52 0 L42 -72 M74 -10 L58 -64 M-84 -10 L-74 -44")
        .line(fade(dark(Straw, 0.6), 0.6), 2.6);
    c.shape("M-60 -94 Q0 -108 60 -94 L56 -84 Q0 -96 -56 -84 Z").line(Ink, 2).fill(dark(Straw, 0.3));
}

// Lattice windows between columns; a door in the middle if there is one.
void storey(Canvas& c, double x, double y, double half, double height, bool door, Color wood = Wood) {
    // With a door the count is odd, so that bay 2 is the middle one; without a door there are four
    // windows. A window is 10 narrower than its bay, so half must stay above 25 with a door and
    // above 20 without.
    int bays = door ? 5 : 4;
    double left = x - half, bay = 2 * half / bays, top = y - height;
    c.box(left, top, 2 * half, height).line(Ink, 3).fill(dark(rgb(0xE8C27A), 0.35), rgb(0xF0CE86));
    for (int i = 0; i < bays; i++) {
        // The door bay gets no lattice and shows the plain wall. A painter can lay its own doorway
        // there: half = 84 gives bays of 33.6, so the gap runs from 133.2 to 166.8, which is where
        // tavern and soulHall put a box 34 wide from 133.
        if (door && i == 2) continue;
        double at = left + i * bay + 5;
        c.box(at, top + 8, bay - 10, height - 14).fill(fade(wood, 0.25)).line(wood, 1.6);
        for (double u : {0.25, 0.5, 0.75}) c.rule(at + u * (bay - 10), top + 8, at + u * (bay - 10), y - 6).line(wood, 1.1);
    }
    // Columns come after the windows and number one more than the bays, as both ends need one.
    for (int i = 0; i <= bays; i++)
        c.box(left + i * bay - 3.5, top, 7, height).fill(light(wood, 0.12), dark(wood, 0.2)).line(fade(Ink, 0.7), 1);
    c.box(left - 3, top - 3, 2 * half + 6, 8).fill(rgb(0x2F6F6A)).line(Ink, 1.4);
}

void hall(Canvas& c, double half, int floors, Color tile, double y = 266) {  // the common house, storey on storey
    for (int floor = 0; floor < floors; floor++) {
        bool last = floor + 1 == floors;
        double wall = floor ? 34 : 58;
        // The wall goes before its roof so that the eaves hang over it, and the lower roof before
        // the next wall, which hides the ridge behind it.
        storey(c, 150, y, half, wall, !floor);
        roof(c, 150, y - wall - 2, half * 3.05, last ? 56 : 34, tile);
        // The next floor starts 32 above this wall while the ridge lies 36 above it, so the two
        // overlap by 4 and no gap shows. From 266 with two floors: the first wall ends at 208, its
        // ridge is at 172, the second floor stands on 176, and the top ridge is at 84.
        y -= wall + (last ? 58 : 32);
        half *= 0.74;
    }
}

void lantern(Canvas& c, double x, double y, double s = 1) {
    auto place = c.at(x, y, s);
    c.shape("M0 -14 L0 -6 M0 8 L0 19")
        .line(Gold, 1.8)
        .oval(0, 1, 8.5, 9)
        .line(Ink, 2.4)
        .fill(light(Cinnabar, 0.25), Lacquer)
        .shape("M-4 -7 Q-7 1 -4 9 M4 -7 Q7 1 4 9")
        .line(fade(Gold, 0.7), 1);
}

void banner(Canvas& c, double x, double foot, double height, Color cloth, std::string_view sign = {}, int side = 1) {
    // A wide dark line under a narrower brown one makes a pole with an ink edge. The same trick
    // draws ropes and rings further down.
    c.rule(x, foot, x, foot - height).line(Ink, 5).line(rgb(0x95623A), 2.4);
    auto place = c.at(x, foot - height + 4, side, 1, 0);
    c.shape("M2 0 L34 2 L33 58 L18 50 L2 60 Z")
        .line(Ink, 2.8)
        .fill(light(cloth, 0.15), dark(cloth, 0.2))
        .shape("M6 5 L30 6 L29 50")
        .line(fade(Gold, 0.8), 1.2);
    if (sign.empty()) return;
    // Turns the sign back when the cloth is mirrored: side times side is 1, so it reads the right
    // way round while its middle still falls 18 units from the pole on the side where the cloth
    // flies.
    auto upright = c.at(18, 27, side, 1, 0);
    c.text(sign, 0, 0, {.size = 24, .color = Chalk, .face = Face::Print});
}

void flag(Canvas& c, double x, double foot, double height, Color cloth, int side = 1) {
    c.rule(x, foot, x, foot - height).line(Ink, 4.4).line(rgb(0x95623A), 2);
    auto place = c.at(x, foot - height + 3, side, 1, 0);
    c.shape("M1 0 Q16 -8 36 4 L28 15 L36 27 Q16 20 1 30 Z")
        .line(Ink, 2.6)
        .fill(light(cloth, 0.15), dark(cloth, 0.2))
        .line(fade(Gold, 0.6), 0.9);
}

// x is the middle of the foot, and the rock reaches w / 2 to each side. Where crags overlap, the
// last one drawn stands in front.
void crag(Canvas& c, double x, double foot, double w, double h, Color rock) {
    auto place = c.at(x, foot, w / 100, h / 100, 0);
    c.shape("M-50 0 L-46 -34 L-34 -46 L-30 -72 L-12 -96 L8 -100 L18 -78 L32 -64 L38 -36 L50 -22 L50 0 Z")
        .line(Ink, 4)
        .fill(light(rock, 0.3), dark(rock, 0.2));
    c.shape("M-12 -96 L-8 -60 L-22 -40 L-14 0 M-8 -60 L12 -44 L8 -10 M18 -78 L12 -44 M32 -64 L28 -30 L36 0 M-34 -46 L-22 -40")
        .line(fade(dark(rock, 0.6), 0.7), 2.6);
    c.shape("M-12 -96 L8 -100 L12 -84 L2 -88 L-4 -76 Z").fill(fade(Chalk, 0.35));
}

// Fades to nothing at radius r, so it leaves no edge. Call it before the thing that burns, or the
// light will lie over it.
void glowAt(Canvas& c, double x, double y, double r, Color color, double strength = 0.8) {
    c.circle(x, y, r).glow(fade(light(color, 0.5), strength), fade(color, 0), x, y, r);
}

// The cloth comes to a point at 0.92 of h, and the knob goes on to 1.12 of h. Only the upper cloth
// takes the given colour; the walls stay parchment.
void tent(Canvas& c, double x, double foot, double w, double h, Color cloth) {
    auto place = c.at(x, foot, w / 100, h / 100, 0);
    c.shape("M-50 0 L-44 -34 Q-20 -50 0 -92 Q20 -50 44 -34 L50 0 Z").line(Ink, 4).fill(light(Parchment, 0.25), dark(Parchment, 0.15));
    c.shape("M-44 -34 Q-20 -50 0 -92 Q20 -50 44 -34 L36 -27 L28 -34 L18 -26 L9 -33 L0 -25 L-9 -33 L-18 -26 L-28 -34 L-36 -27 Z")
        .line(Ink, 2.6)
        .fill(light(cloth, 0.15), dark(cloth, 0.2));
    c.shape("M0 -84 L-20 -38 M0 -84 L20 -38")
        .line(fade(Gold, 0.8), 2)
        .shape("M-12 0 L-8 -26 L8 -26 L12 0 Z")
        .line(Ink, 2)
        .fill(dark(Lacquer, 0.6));
    c.shape("M-2 -92 L2 -92 L1 -106 L-1 -106 Z O0 -108 4").line(Ink, 2.4).fill(Gold);
}

void palisade(Canvas& c, double from, double to, double foot, double height) {
    // Posts are 10 wide and 11 apart, and the limit holds for where a post starts, so the last one
    // may reach past the end: from 14 to 104 the ninth starts at 102 and ends at 112. Leave room
    // for that beside a gap.
    for (double x = from; x < to; x += 11)
        c.poly({x, foot, x, foot - height, x + 5, foot - height - 9, x + 10, foot - height, x + 10, foot})
            .line(Ink, 2.2)
            .fill(light(Clay, 0.25), dark(Clay, 0.2));
    c.box(from - 2, foot - height * 0.6, to - from + 4, 5).line(Ink, 1.6).fill(dark(Clay, 0.3));
}

// ---- The city

void tavern(Canvas& c) {
    plinth(c, 92);
    storey(c, 150, 266, 84, 60, true);
    // Fills the middle bay that storey left open; the wine set next stands in front of it.
    c.box(133, 212, 34, 54).fill(dark(rgb(0xE8C27A), 0.2));
    setItem(c, "_wine_", 150, 262, 30);
    roof(c, 150, 204, 232, 32, Green);
    storey(c, 150, 176, 60, 38, false);
    // Covers the foot of the upper floor, which stands on 176, and the ridge of the lower roof
    // behind it.
    c.box(84, 166, 132, 12).line(Ink, 2.4).fill(light(Wood, 0.1), dark(Wood, 0.2));  // a balcony
    for (double x = 92; x < 212; x += 14) c.rule(x, 168, x, 177).line(Gold, 1.4);
    roof(c, 150, 136, 176, 54, Green);
    for (double x : {72.0, 104.0, 196.0, 228.0}) lantern(c, x, 216);
    banner(c, 256, 282, 130, Lacquer, "酒");
    for (double x : {40.0, 66.0}) setItem(c, "_wine_", x, 286, 40);
    setItem(c, "_wine_", 53, 268, 34);
}

void cave(Canvas& c) {
    shadowUnder(c, 130);
    crag(c, 92, 284, 150, 210, rgb(0x6F7F7A));
    crag(c, 220, 284, 130, 160, rgb(0x7C8A80));
    // The tallest crag comes last and so stands in front. It spans x = 85 to 235, which leaves
    // rock on both sides of the mouth at 112 to 196.
    crag(c, 160, 284, 150, 250, rgb(0x64766F));
    c.shape("M112 284 Q106 206 152 196 Q198 206 196 284 Z").line(Ink, 5).fill(dark(Lacquer, 0.75), Ink).line(Stone, 2);
    c.shape("M104 284 L112 196 L196 196 L204 284 L192 284 L186 208 L122 208 L116 284 Z")
        .line(Ink, 3)
        .fill(light(Stone, 0.1), dark(Stone, 0.3));
    c.box(126, 176, 56, 22).line(Ink, 2.6).fill(rgb(0x4A3A2C)).line(Gold, 1.2);
    c.text("古 墓", 154, 187, {.size = 16, .color = Gold, .face = Face::Print});
    for (double x : {92.0, 214.0}) {
        // The glow goes under its torch, and both lie over the stone frame.
        glowAt(c, x, 222, 26, rgb(0xE88A30));
        setItem(c, "_torch_", x, 268, 56);
    }
    auto pines = c.at(0, 0);
    // The pines stand on the side crags. The rock's edge is near 112 at x = 58 and near 139 at x =
    // 236, so feet at 118 and 142 sink a little into it and the trees do not float.
    drawTree(c, Tree::Pine, 58, 118, 56, 4);
    drawTree(c, Tree::Pine, 236, 142, 48, 8);
}

void gateTower(Canvas& c) {
    shadowUnder(c, 130);
    c.poly({34, 284, 266, 284, 252, 168, 48, 168}).line(Ink, 3.4).fill(light(Stone, 0.05), dark(Stone, 0.3)).grain(0.2);
    // Each course is 19 higher and starts 2 further in, about as the wall leans: 14 over a height
    // of 116. At i = 5 the rule starts at 46 and the wall's edge is at 45.5.
    for (int i = 1; i < 6; i++) c.rule(36 + i * 2, 284 - i * 19, 264 - i * 2, 284 - i * 19).line(fade(Ink, 0.2), 1.2);
    for (double x = 46; x < 246; x += 24) c.box(x, 154, 15, 16).line(Ink, 2.2).fill(light(Stone, 0.15), Stone);
    c.shape("M116 284 L116 236 Q118 204 150 202 Q182 204 184 236 L184 284 Z")
        .line(Ink, 8)
        .line(Stone, 4)
        .fill(rgb(0xF6ECD2), rgb(0xD8C49A));
    {
        // The arch is still the current path, so the hills, sun and road behind it are cut to its
        // shape. The block ends the clip before the pavilion is drawn.
        auto inside = c.inside();
        c.shape("M110 256 L130 236 L142 250 L160 226 L190 258 L190 284 L110 284 Z")
            .fill(rgb(0x6E9A94), rgb(0x9DAA7C))
            .circle(164, 222, 8)
            .fill(Cinnabar);
        c.shape("M140 284 Q156 266 146 252 L152 252 Q166 266 164 284 Z").fill(rgb(0xE8D8B0));
    }
    storey(c, 150, 156, 78, 44, false);
    roof(c, 150, 110, 220, 58, Slate);
    flag(c, 52, 156, 76, Lacquer, -1);
    flag(c, 248, 156, 76, Lacquer);
}

void worldGate(Canvas& c) {  // the way out into the world
    // Everything but the sign comes from gateTower, which has a row of its own in the table, so a
    // change there alters both gates.
    gateTower(c);
    c.box(118, 120, 64, 20).line(Ink, 2.4).fill(rgb(0x4A3A2C)).line(Gold, 1.2);
    c.text("世界", 150, 130, {.size = 16, .color = Gold, .face = Face::Print});
}

void trialTower(Canvas& c) {  // with a beacon at its top
    plinth(c, 66);
    double y = 266, half = 52;
    for (int floor = 0; floor < 3; floor++) {
        double wall = floor ? 22 : 36;
        storey(c, 150, y, half, wall, !floor);
        roof(c, 150, y - wall - 2, half * 2.9, 20, Teal);
        // The same overlap of 4 as in hall: a roof 20 high ends 22 above its wall, and the next
        // floor starts at 18. After three floors y is 266 - 54 - 40 - 40 = 132, just below the top
        // ridge, and the beacon is placed from it.
        y -= wall + 18;
        half *= 0.86;
    }
    {
        // The effect's own x = 100 is to land on the tower's middle: 150 - 52 + 100 * 0.52 = 150.
        // A new scale therefore needs a new 52 as well.
        auto fire = c.at(150 - 52, y - 120, 0.52);
        drawEffect(c, "_flame_", 1);
    }
    {
        // Drawn after the fire so that the bowl hides its foot; the rim is at y - 26 = 106.
        auto bowl = c.at(150, y);
        c.shape("M-40 -26 L40 -26 L26 -4 L-26 -4 Z").line(Ink, 3).fill(Gold, dark(Gold, 0.4));
    }
    setItem(c, "_twinsword_", 64, 284, 52);
    setItem(c, "_shield_", 236, 284, 48, Azurite);
}

void curios(Canvas& c) {  // a stall of toys under a striped awning
    shadowUnder(c, 110);
    c.box(62, 168, 176, 104).line(Ink, 3).fill(rgb(0x5A2A1C), rgb(0x35180F));
    constexpr std::string_view toys[] = {"_doll_", "_cat_", "_tally_", "_lantern_", "_dove_", "_ox_", "_doll_", "_drum_"};
    // Two rows of four: i % 4 picks the column and i / 4 the row, by whole division. The bound
    // must match the length of toys. Colours alternate from one toy to the next.
    for (int i = 0; i < 8; i++) setItem(c, toys[i], 85 + i % 4 * 43, 212 + i / 4 * 40, 36, i % 2 ? Jade : Azurite);
    c.rule(64, 214, 236, 214).line(Gold, 3);
    c.box(50, 254, 200, 30).line(Ink, 3).fill(light(Wood, 0.1), dark(Wood, 0.25)).line(Gold, 1.4);
    // Ten stripes widen downward, from 17.6 at the top (62 to 238) to 22 at the bottom (40 to
    // 260), so neighbours share their edges.
    for (int i = 0; i < 10; i++) {
        double x = 40 + i * 22;
        cairo_new_path(c.cr);
        cairo_move_to(c.cr, 62 + i * 17.6, 124);
        cairo_line_to(c.cr, 62 + (i + 1) * 17.6, 124);
        cairo_line_to(c.cr, x + 22, 164);
        // With y pointing down, going from 0 to pi passes through the lowest point, so each stripe
        // ends in a round scallop. It starts at x + 22, where the last line ended, and stops at x.
        cairo_arc(c.cr, x + 11, 164, 11, 0, std::numbers::pi);
        cairo_close_path(c.cr);
        c.line(Ink, 2.6).fill(i % 2 ? light(Parchment, 0.2) : Cinnabar, i % 2 ? Parchment : Lacquer);
    }
    for (double x : {54.0, 238.0}) c.box(x, 168, 8, 110).line(Ink, 2.4).fill(light(Wood, 0.2), dark(Wood, 0.1));
    roof(c, 150, 122, 150, 40, Clay);
    lantern(c, 42, 190, 1.2);
    lantern(c, 258, 190, 1.2);
}

void arena(Canvas& c) {  // a fenced stage under a gate of honour
    shadowUnder(c, 134);
    for (double x : {72.0, 218.0}) c.box(x, 92, 12, 130).line(Ink, 3).fill(light(Wood, 0.15), dark(Wood, 0.2));
    c.box(60, 112, 180, 30).line(Ink, 3).fill(rgb(0x2F6F6A), rgb(0x1E4A48)).line(Gold, 1.6);
    c.text("竞技场", 150, 127, {.size = 22, .color = Gold, .face = Face::Print});
    roof(c, 150, 104, 216, 44, Slate);
    setItem(c, "_drum_", 150, 224, 66);
    flag(c, 40, 220, 120, Lacquer, -1);
    flag(c, 260, 220, 120, Azurite);
    // The stage comes after the gate, drum and flags because it hides their feet: its top edge is
    // at 216, while the gate posts reach down to 222 and the flags to 220.
    c.poly({20, 284, 280, 284, 262, 216, 38, 216}).line(Ink, 3.4).fill(rgb(0xE2D2AA), rgb(0xB89C6C)).grain(0.12);
    c.poly({48, 276, 252, 276, 238, 224, 62, 224}).line(Lacquer, 4);
    c.oval(150, 250, 44, 14).line(fade(Lacquer, 0.8), 3);
    for (double x : {32.0, 66.0, 234.0, 268.0})
        c.box(x - 3, 224, 7, 42).line(Ink, 2.4).fill(Wood).circle(x, 222, 5).line(Ink, 2).fill(Gold);
    c.shape("M32 238 Q50 248 66 238 M234 238 Q250 248 268 238").line(Ink, 5).line(rgb(0xD8B070), 2.4);
    setItem(c, "_halberd_", 92, 240, 62);
    setItem(c, "_spear_", 208, 240, 62);
}

void market(Canvas& c) {
    plinth(c, 96);
    c.box(66, 202, 168, 64).line(Ink, 3).fill(rgb(0x6A3A22), rgb(0x3E2014));
    for (int i = 0; i < 10; i++) {  // shelves of goods
        constexpr Color pots[] = {Azurite, Jade, Gold, Parchment, Lacquer};
        // Five columns and two rows. The column also picks the colour, so the two pots above each
        // other match; pots needs as many entries as there are columns.
        double x = 80 + i % 5 * 35, y = 230 + i / 5 * 30;
        c.oval(x, y - 9, 8, 9).line(Ink, 2).fill(light(pots[i % 5], 0.2), dark(pots[i % 5], 0.2));
    }
    c.rule(68, 231, 232, 231).line(rgb(0xB0803C), 3);
    for (double x : {66.0, 230.0}) c.box(x, 200, 8, 66).line(Ink, 2).fill(light(Wood, 0.12), dark(Wood, 0.2));
    c.poly({56, 200, 244, 200, 262, 224, 38, 224}).line(Ink, 3).fill(rgb(0xD9A441), rgb(0xA86C20));
    // The stripes fan out with the awning: its top is 188 wide, its bottom 224, and an eighth of
    // each is 23.5 and 28. Starting at 1 and stopping before 8 leaves the two slanted edges bare.
    for (int i = 1; i < 8; i++) c.rule(56 + i * 23.5, 200, 38 + i * 28, 224).line(fade(Lacquer, 0.8), 6);
    roof(c, 150, 196, 222, 30, Clay);
    storey(c, 150, 170, 62, 34, false);
    roof(c, 150, 134, 180, 50, Clay);
    c.circle(150, 154, 19)
        .line(Ink, 4)
        .fill(light(Gold, 0.3), dark(Gold, 0.1))
        .circle(150, 154, 14)
        .line(fade(Ink, 0.6), 1.6)
        .box(145, 149, 10, 10)
        .fill(Ink);
    setItem(c, "_cart_", 48, 288, 62);
    setItem(c, "_coinbag_", 246, 286, 46);
    setItem(c, "_rice_", 268, 288, 28);
}

void camp(Canvas& c) {
    shadowUnder(c, 136);
    tent(c, 62, 262, 96, 84, Jade);
    tent(c, 240, 262, 92, 80, Azurite);
    // The great tent follows the two small ones and covers their inner sides; its foot is 8 lower,
    // which brings it nearer to the viewer.
    tent(c, 150, 270, 176, 176, Lacquer);
    palisade(c, 14, 104, 286, 26);
    palisade(c, 196, 286, 286, 26);
    // The banners stand at the two sides of the gap in the fence and fly away from each other,
    // which keeps the way to the tent open.
    banner(c, 106, 286, 150, Lacquer, "令", -1);
    banner(c, 194, 286, 150, Lacquer, "军");
    for (double x : {124.0, 176.0}) {
        glowAt(c, x, 252, 18, rgb(0xE88A30));
        setItem(c, "_torch_", x, 284, 40);
    }
}

void worship(Canvas& c) {  // two heroes stand here, so it stays low
    shadowUnder(c, 136);
    c.poly({16, 284, 284, 284, 262, 236, 38, 236}).line(Ink, 3.4).fill(Plaster, rgb(0xB8AC90)).grain(0.1);
    c.poly({126, 288, 174, 288, 168, 236, 132, 236}).line(Ink, 2).fill(light(Cinnabar, 0.05), Lacquer).line(fade(Gold, 0.7), 1.4);
    for (double x : {82.0, 218.0}) {
        // The darker oval, 10 lower, is the side of the round stand; the lighter one over it is
        // its top, centred on y = 234.
        c.oval(x, 244, 48, 16).line(Ink, 3.4).fill(dark(Stone, 0.35));
        c.oval(x, 234, 48, 16).line(Ink, 3).fill(light(Plaster, 0.3), Stone).oval(x, 234, 38, 12).line(Gold, 2.4);
    }
    setItem(c, "_censer_", 150, 246, 58);
    for (double x : {26.0, 274.0}) {
        c.box(x - 5, 196, 10, 50).line(Ink, 2.6).fill(Plaster, Stone);
        c.circle(x, 190, 8).line(Ink, 2.6).fill(Gold);
    }
}

void armoury(Canvas& c) {  // a great blade stands before the pavilion
    plinth(c, 88);
    storey(c, 150, 266, 78, 56, true);
    roof(c, 150, 208, 222, 30, Slate);
    storey(c, 150, 182, 54, 34, false);
    spire(c, 150, 148, 190, 74, Slate);
    glowAt(c, 150, 170, 86, rgb(0x8AC8E0), 0.5);
    // The sword hangs point down: its tip, at 70, falls on 178 + 70 * 1.5 = 283, and the knob of
    // its hilt ends at 64, in front of the upper roof.
    auto blade = c.at(150, 178, 1.5);
    c.shape("M0 70 L-13 52 L-11 -32 L11 -32 L13 52 Z")
        .line(Ink, 4)
        .fill(rgb(0xF4F8F6), rgb(0x8FAAB4))
        .rule(0, -26, 0, 62)
        .line(fade(Azurite, 0.7), 2);
    c.shape("M-27 -42 Q0 -26 27 -42 L23 -30 Q0 -18 -23 -30 Z")
        .line(Ink, 3)
        .fill(Gold)
        .shape("M-5 -42 L5 -42 L4 -66 L-4 -66 Z")
        .line(Ink, 3)
        .fill(Lacquer)
        .circle(0, -70, 6)
        .line(Ink, 2.4)
        .fill(Gold);
    // Rocks are laid over the tip, so the blade seems to be stuck in them.
    c.shape("M-30 70 L-20 56 L-6 62 L8 54 L22 62 L32 70 Z").line(Ink, 3).fill(rgb(0x8C8478), rgb(0x5C564C));
    lantern(c, 64, 222);
    lantern(c, 236, 222);
}

void academy(Canvas& c) {
    plinth(c, 104);
    c.box(54, 204, 192, 62).line(Ink, 3).fill(Plaster, rgb(0xD4C6A2));
    for (int i = 0; i < 4; i++) {  // shelves seen through round windows
        // Two pairs of windows leave the middle to the door: i % 2 steps 30 within a pair and i /
        // 2 jumps 118 to the other, which gives 76, 106, 194 and 224.
        double x = 76 + i % 2 * 30 + i / 2 * 118;
        c.circle(x, 234, 13).line(Ink, 4).fill(rgb(0x4A2E1C)).line(Teal, 2);
        // For k = -1 the remainder is -1, which still counts as true, so the colours alternate
        // evenly on both sides of the middle book.
        for (int k = -2; k < 3; k++) c.box(x + k * 4.4 - 1.8, 227, 3.4, 13).fill(k % 2 ? rgb(0xD9A441) : rgb(0x9AB8A0));
    }
    c.box(132, 214, 36, 52).line(Ink, 2.6).fill(rgb(0x4A2E1C), Ink).line(Gold, 1.4);
    roof(c, 150, 200, 246, 44, Teal);
    c.box(112, 134, 76, 24).line(Ink, 3).fill(Plaster, Stone);
    // This place holds to the end of the function, so everything below counts from (150, 106).
    auto sphere = c.at(150, 106);  // rings that show the stars
    c.circle(0, 0, 34).line(Ink, 8).line(Gold, 4);
    c.oval(0, 0, 34, 12)
        .line(Ink, 7)
        .line(Gold, 3.4)
        .oval(0, 0, 12, 34)
        .line(Ink, 7)
        .line(Gold, 3.4)
        .rule(-24, 24, 24, -24)
        .line(Ink, 5)
        .line(Gold, 2.4)
        .circle(0, 0, 7)
        .line(Ink, 2.4)
        .fill(Azurite);
    c.shape("M-22 30 L-10 24 L10 24 L22 30 L18 38 L-18 38 Z").line(Ink, 2.6).fill(dark(Gold, 0.3));
    // Measured from the sphere's centre: -108 and 180 come out at x = 42, y = 286 on the picture,
    // and the inkstone at x = 260, y = 286. Moving the sphere moves both.
    setItem(c, "_bamboo_slips_", -108, 180, 44);
    setItem(c, "_inkstone_", 110, 180, 40);
}

void smithy(Canvas& c) {
    shadowUnder(c, 128);
    // First, because the wall and the thatch have to cover its lower end.
    c.box(206, 90, 38, 130).line(Ink, 3.4).fill(light(rgb(0x8A6A5C), 0.1), rgb(0x5C463C));  // the chimney
    for (int i = 0; i < 6; i++) c.rule(208, 108 + i * 18, 242, 108 + i * 18).line(fade(Ink, 0.35), 1.4);
    c.box(200, 84, 50, 11).line(Ink, 3).fill(rgb(0x6E564A));
    {
        auto smoke = c.at(196, -8, 0.5);
        drawEffect(c, "_smoke_", 1);
    }
    c.box(54, 196, 192, 88).line(Ink, 3.4).fill(rgb(0x6A5648), rgb(0x3C2E26));
    c.shape("M176 284 L176 244 Q180 222 204 222 Q228 222 232 244 L232 284 Z").line(Ink, 4).fill(rgb(0xFFD070), rgb(0xE0561E));
    glowAt(c, 204, 256, 62, rgb(0xF08030), 0.7);
    auto flames = c.at(176, 232, 0.27);
    drawEffect(c, "_flame_", 2);
    // Undoes the place set for the flames, which is still in force: the scales multiply to 1 and
    // the shifts cancel, as 176 - 0.27 * 176 / 0.27 = 0. From here on numbers are picture units
    // again. All three numbers must follow any change to the flames' place.
    auto back = c.at(-176 / 0.27, -232 / 0.27, 1 / 0.27);
    thatch(c, 150, 198, 236, 74);
    for (double x : {56.0, 162.0}) c.box(x, 198, 9, 86).line(Ink, 2.6).fill(light(Clay, 0.2), dark(Clay, 0.2));
    c.shape("M84 262 L150 262 L142 270 L128 272 L126 284 L104 284 L102 272 Q88 272 74 262 Z")
        .line(Ink, 3.4)
        .fill(rgb(0x8E989C), rgb(0x4E585C));
    setItem(c, "_hammer_", 112, 264, 52);
    setItem(c, "_saber_", 40, 286, 58);
    setItem(c, "_ironbar_", 268, 288, 40);
}

void stele(Canvas& c) {  // names of heroes in stone
    plinth(c, 104);
    for (double x : {56.0, 112.0, 176.0, 232.0}) c.box(x, 96, 12, 170).line(Ink, 3).fill(light(Wood, 0.15), dark(Wood, 0.2));
    c.box(84, 146, 132, 120).line(Ink, 3.4).fill(rgb(0x4E5A5C), rgb(0x2E3638)).line(Gold, 2.4);
    // Columns go from right to left, as old Chinese is written. The remainder of column * 5 by 17
    // gives 0, 5, 10, 15, 3 and 8, so the ends are uneven, between 229 and 244.
    for (int column = 0; column < 6; column++)
        c.rule(198 - column * 19, 160, 198 - column * 19, 244 - column * 5 % 17).line(fade(Gold, 0.9), 5);
    // Short dark rules in nearly the colour of the slab cut the gold bars every 14 units, so that
    // they look like characters. Where a column is already over, the cut hardly shows on the
    // stone.
    for (int column = 0; column < 6; column++)
        for (double y = 172; y < 244; y += 14) c.rule(194 - column * 19, y, 202 - column * 19, y).line(rgb(0x3A4446), 4);
    roof(c, 62, 136, 92, 26, Green);
    roof(c, 238, 136, 92, 26, Green);
    c.box(104, 112, 92, 26).line(Ink, 3).fill(Lacquer, dark(Lacquer, 0.3)).line(Gold, 1.4);
    c.text("英雄榜", 150, 125, {.size = 20, .color = Gold, .face = Face::Print});
    roof(c, 150, 106, 150, 40, Green);
    for (double x : {38.0, 262.0}) setItem(c, "_stonelion_", x, 284, 48);
}

void moonGate(Canvas& c) {  // to other lands
    shadowUnder(c, 124);
    c.poly({26, 284, 274, 284, 262, 150, 38, 150}).line(Ink, 3.4).fill(Plaster, rgb(0xC8BC9C)).grain(0.1);
    roof(c, 150, 152, 260, 26, Slate);
    c.circle(150, 204, 68).line(Ink, 12).line(Stone, 7).fill(rgb(0x2A3A5E), rgb(0x0E1424));
    {
        // The clip's radius is 64 against 68 for the opening, so the effects stay clear of the
        // stone ring.
        auto inside = c.circle(150, 204, 64).inside();
        // Puts the effect's point (100, 100) on the gate's centre: 60 + 90 = 150 and 114 + 90 =
        // 204.
        auto swirl = c.at(60, 114, 0.9);
        drawEffect(c, "_wind_blue_", 1);
        // This place is set within the swirl's, not on the picture itself. It starts at 60 + 0.9 *
        // 10 = 69 and 114 + 9 = 123 with a scale of 0.81, so (100, 100) again falls on (150, 204).
        auto sparks = c.at(10, 10, 0.9);
        drawEffect(c, "_spark_", 2);
    }
    c.shape("M104 288 L116 260 Q150 246 184 260 L196 288 Z")
        .line(Ink, 3)
        .fill(Plaster, Stone)
        .shape("M111 274 L189 274 M114 264 L186 264")
        .line(fade(Ink, 0.4), 1.4);
    for (double x : {44.0, 256.0}) setItem(c, "_bagua_", x, 222, 34);
    drawTree(c, Tree::Willow, 30, 286, 76, 5);
    drawTree(c, Tree::Peach, 272, 286, 72, 7);
}

void postHouse(Canvas& c) {  // a stable from which letters leave
    shadowUnder(c, 130);
    c.box(50, 186, 200, 98).line(Ink, 3.4).fill(rgb(0xC49A62), rgb(0x8A6236));
    for (int i = 0; i < 3; i++) {
        double x = 66 + i * 60;
        c.box(x, 214, 48, 70).line(Ink, 3).fill(rgb(0x3A2820), Ink);
        // Only two stalls hold a horse; the third, whose middle is at 210, is left for the letter
        // drawn after the loop. The rails follow the horse, so it stands behind them.
        if (i < 2) setItem(c, "_horse_", x + 24, 264, 48, i ? rgb(0xD8D0C0) : rgb(0xA85A32));
        c.box(x - 2, 258, 52, 8).line(Ink, 2).fill(light(Clay, 0.25)).box(x - 2, 272, 52, 8).line(Ink, 2).fill(light(Clay, 0.15));
    }
    setItem(c, "_letter_", 210, 252, 34);
    thatch(c, 150, 194, 250, 86);
    // The dovecote comes after the thatch, whose top is near 108; its foot at 112 covers that
    // edge, so it seems to sit on the roof.
    c.box(136, 74, 28, 38).line(Ink, 2.6).fill(light(Clay, 0.3), Clay).circle(150, 94, 7).fill(Ink);
    spire(c, 150, 76, 60, 26, Slate);
    setItem(c, "_dove_", 188, 96, 36);
    banner(c, 268, 286, 136, Azurite, "驿");
    setItem(c, "_cart_", 30, 288, 48);
}

void temple(Canvas& c) {
    plinth(c, 110, 250);
    // Steps from the top down, each 10 wider and 11 lower, laid over the narrower ones that plinth
    // has drawn. They start just below its raised top at 250.
    for (int i = 0; i < 3; i++) c.box(118 - i * 5, 252 + i * 11, 64 + i * 10, 11).line(Ink, 2).fill(light(Plaster, 0.2), Stone);
    c.box(48, 186, 204, 64).line(Ink, 3).fill(light(Lacquer, 0.08), dark(Lacquer, 0.15));
    c.box(128, 194, 44, 56).line(Ink, 2.6).fill(rgb(0x3A1810), Ink).line(Gold, 2);
    // Rules only 1 long but 3 wide come out as studs, in a row down the middle of the door.
    for (int i = 0; i < 5; i++) c.rule(150, 200 + i * 9, 150, 201 + i * 9).line(Gold, 3);
    for (double x : {58.0, 92.0, 196.0, 230.0}) c.box(x, 186, 11, 64).line(Ink, 2).fill(light(Gold, 0.1), dark(Gold, 0.3));
    roof(c, 150, 184, 264, 34, Gold);
    c.box(84, 134, 132, 22).line(Ink, 3).fill(light(Lacquer, 0.08), dark(Lacquer, 0.15));
    c.box(122, 132, 56, 24).line(Ink, 2.4).fill(rgb(0x1E4A48)).line(Gold, 1.4);
    c.text("英灵殿", 150, 144, {.size = 16, .color = Gold, .face = Face::Print});
    roof(c, 150, 132, 204, 60, Gold);
    setItem(c, "_censer_", 150, 296, 52);
    for (double x : {40.0, 260.0}) setItem(c, "_stonelion_", x, 286, 46);
}

void soulHall(Canvas& c) {
    plinth(c, 92);
    storey(c, 150, 266, 84, 66, true, rgb(0x38445A));
    c.box(133, 206, 34, 60).fill(rgb(0x101824));
    roof(c, 150, 198, 238, 36, rgb(0x2E3450));
    storey(c, 150, 166, 56, 30, false, rgb(0x38445A));
    roof(c, 150, 134, 184, 60, rgb(0x2E3450));
    glowAt(c, 150, 230, 70, rgb(0x60B0D0), 0.7);
    // Each row holds the x and y of a fire and its scale. The glow grows with the scale: 0.26
    // gives a radius of about 34.
    constexpr double fires[][3] = {{150, 232, 0.26}, {52, 190, 0.2}, {248, 190, 0.2}, {36, 268, 0.24}, {264, 268, 0.24}};
    for (auto& f : fires) {
        glowAt(c, f[0], f[1], f[2] * 130, rgb(0x60B0D0), 0.6);
        // Puts the effect's point (100, 110) on the fire's x and y whatever the scale. For the
        // first row the place starts at 124 and 203.4, and 124 + 26 = 150, 203.4 + 28.6 = 232. It
        // ends with each turn of the loop, so the fires do not shift one another.
        auto place = c.at(f[0] - 100 * f[2], f[1] - 110 * f[2], f[2]);
        drawEffect(c, "_flame_blue_", int(f[0]) % 4);
    }
}

// ---- On maps

// Those of a war are of their side's colour or plain, and only the flags that are set beside them say who holds them.
void tents(Canvas& c, int rank, Color cloth, bool flies = true) {
    // Rank goes from 1 to 3 and adds things step by step: rank 2 brings the left tent and the
    // right fence, rank 3 the right tent. The shadow widens with them.
    shadowUnder(c, 104 + rank * 8);
    if (rank > 1) tent(c, 72, 264, 100, 96, Clay);
    if (rank > 2) tent(c, 232, 264, 100, 96, Clay);
    // The main tent grows from 160 by 144 at rank 1 to 180 by 172 at rank 3. It follows the side
    // tents because it stands in front of them.
    tent(c, 150, 276, 150 + rank * 10, 130 + rank * 14, cloth);
    if (flies) flag(c, 242, 280, 90 + rank * 20, Lacquer);
    palisade(c, 30, 106, 288, 20);
    if (rank > 1) palisade(c, 194, 270, 288, 20);
}
// The table holds plain pointers to functions that take a canvas and nothing else, so each mix of
// rank, colour and flag needs a small function of its own. Default arguments do not carry over to
// such pointers.
void tents1(Canvas& c) { tents(c, 1, Slate); }
void tents2(Canvas& c) { tents(c, 2, Ochre); }
void tents3(Canvas& c) { tents(c, 3, Lacquer); }
void plainTents(Canvas& c) { tents(c, 2, Ochre, false); }
void redTents(Canvas& c) { tents(c, 3, Lacquer, false); }
void blueTents(Canvas& c) { tents(c, 3, Azurite, false); }

// Rank goes from 1 to 3; the second floor comes at 3, the lions and flags at 2. Rank 3 already
// gives half = 93 and eaves 283.65 wide, which start at about x = 8. One more step of 9 would push
// them past x = 0.
void yamen(Canvas& c, int rank) {  // where an official sits
    plinth(c, 76 + rank * 10);
    hall(c, 66 + rank * 9, rank > 2 ? 2 : 1, rank > 1 ? Teal : Slate);
    for (double x : {30.0, 270.0}) setItem(c, rank > 1 ? "_stonelion_" : "_drum_", x, 286, 46);
    if (rank > 1) {
        flag(c, 46, 262, 120, Lacquer, -1);
        flag(c, 254, 262, 120, Lacquer);
    }
    setItem(c, "_seal_", 150, rank > 2 ? 262 : 262, 32);
}
void yamen1(Canvas& c) { yamen(c, 1); }
void yamen2(Canvas& c) { yamen(c, 2); }
void yamen3(Canvas& c) { yamen(c, 3); }

void palace(Canvas& c) {
    // Shrinks the whole palace but keeps its middle and its ground: 150 * 0.907 + 14 is 150, and
    // 284 * 0.907 + 26 is close to 284. At full size the horns of the top roof would rise above y
    // = 0.
    auto smaller = c.at(14, 26, 0.907);
    plinth(c, 118, 244);
    for (int i = 0; i < 4; i++) c.box(112 - i * 5, 246 + i * 10, 76 + i * 10, 10).line(Ink, 2).fill(light(Plaster, 0.2), Stone);
    hall(c, 96, 2, Gold, 244);
    // The third floor is a small hall of its own. Its foot, 118, is where the eaves of the second
    // roof lie: 244 - 58 - 32 = 154 for the second floor, then 34 of wall and 2 more. It must
    // follow the other hall, whose roof it covers.
    hall(c, 40, 1, Gold, 118);
}

void water(Canvas& c) {
    c.oval(150, 262, 140, 34).line(Ink, 3).fill(rgb(0x6FA0B0), rgb(0x2F6A86));
    // The remainder scatters the ripples without dice: i * 17 % 28 gives 0, 17, 6, 23, 12 and 1,
    // so the picture is the same each time.
    for (int i = 0; i < 6; i++) c.rule(50 + i * 36, 252 + i * 17 % 28, 78 + i * 36, 252 + i * 17 % 28).line(fade(Chalk, 0.6), 2);
}

void dock(Canvas& c) {  // a river bank
    water(c);
    c.box(52, 206, 110, 12).line(Ink, 3).fill(light(Clay, 0.3), Clay);
    // The posts begin inside the deck and end in the water, which has to be there before them.
    for (double x : {60.0, 104.0, 148.0}) c.box(x, 214, 8, 40).line(Ink, 2).fill(dark(Clay, 0.2));
    storey(c, 104, 206, 42, 42, false);
    thatch(c, 104, 166, 116, 50);
    setItem(c, "_boat_", 208, 272, 110);
    flag(c, 46, 206, 110, Lacquer, -1);
}

// flies decides only about the two flags, which stand over the middles of the towers: x + 28 gives
// 56 and 244.
void fort(Canvas& c, bool flies) {
    shadowUnder(c, 132);
    constexpr Color sand = rgb(0xD8B070);
    c.box(40, 186, 220, 98).line(Ink, 3.4).fill(light(sand, 0.2), dark(sand, 0.2)).grain(0.15);
    for (double x : {28.0, 216.0}) {
        c.poly({x, 284, x + 56, 284, x + 50, 132, x + 6, 132}).line(Ink, 3.4).fill(light(sand, 0.25), dark(sand, 0.15));
        for (int i = 0; i < 3; i++) c.box(x + 4 + i * 18, 120, 12, 14).line(Ink, 2.4).fill(light(sand, 0.3));
        c.box(x + 22, 162, 12, 22).line(Ink, 2).fill(Ink);
    }
    for (double x = 88; x < 208; x += 20) c.box(x, 174, 12, 14).line(Ink, 2.4).fill(light(sand, 0.3));
    c.shape("M126 284 L126 244 Q128 220 150 220 Q172 220 174 244 L174 284 Z").line(Ink, 4).fill(dark(Clay, 0.4), Ink);
    if (flies) {
        flag(c, 56, 122, 62, Lacquer, -1);
        flag(c, 244, 122, 62, Lacquer);
    }
    setItem(c, "_cart_", 60, 290, 56);
}
void desertFort(Canvas& c) { fort(c, true); }
void stronghold(Canvas& c) { fort(c, false); }  // of a war

void mineShaft(Canvas& c) {
    shadowUnder(c, 128);
    crag(c, 110, 284, 200, 200, rgb(0x8A7A68));
    crag(c, 212, 284, 150, 150, rgb(0x9A8A74));
    c.shape("M100 284 L108 208 L192 208 L200 284 Z").line(Ink, 4).fill(Ink);
    c.shape("M94 284 L104 196 L196 196 L206 284 L192 284 L186 212 L114 212 L108 284 Z")
        .line(Ink, 3)
        .fill(light(Clay, 0.2), dark(Clay, 0.2));
    setItem(c, "_ore_", 226, 286, 56);
    setItem(c, "_pickaxe_", 66, 288, 66);
    setItem(c, "_cart_", 150, 290, 66);
    lantern(c, 150, 226, 0.9);
}

void furrows(Canvas& c) {
    shadowUnder(c, 130);
    c.poly({16, 284, 284, 284, 250, 222, 50, 222}).line(Ink, 3).fill(rgb(0xC8B45C), rgb(0x8C9A44));
    // Furrows spread toward the viewer, 23 apart at the far edge and 31 at the near one. farm and
    // field both start from this ground and set their things on it.
    for (int i = 0; i < 9; i++) c.rule(56 + i * 23, 224, 24 + i * 31, 282).line(fade(dark(Clay, 0.2), 0.5), 3);
}

void farm(Canvas& c) {
    furrows(c);
    storey(c, 108, 226, 44, 40, false);
    thatch(c, 108, 190, 130, 58);
    for (double x : {176.0, 214.0, 252.0}) setItem(c, "_food_", x, 256, 46);
    setItem(c, "_ox_", 208, 292, 62);
}

void barbican(Canvas& c) {  // a city behind walls
    shadowUnder(c, 134);
    {
        // The hall is scaled about the middle, as 150 * 0.64 + 54 = 150. It comes before the
        // towers and walls, which stand in front, and the block ends its scale before they are
        // drawn.
        auto inner = c.at(54, -6, 0.64);
        hall(c, 88, 2, Gold, 280);
    }
    for (double x : {44.0, 256.0}) {
        c.box(x - 30, 168, 60, 116).line(Ink, 3.4).fill(light(Stone, 0.1), dark(Stone, 0.25));
        roof(c, x, 164, 82, 34, Slate);
    }
    c.box(66, 196, 168, 88).line(Ink, 3.4).fill(light(Stone, 0.05), dark(Stone, 0.3)).grain(0.2);
    for (double x = 68; x < 226; x += 20) c.box(x, 184, 12, 14).line(Ink, 2.2).fill(light(Stone, 0.15));
    c.shape("M124 284 L124 244 Q126 220 150 218 Q174 220 176 244 L176 284 Z").line(Ink, 7).line(Stone, 3.4).fill(dark(Lacquer, 0.55), Ink);
}

void ruin(Canvas& c) {
    shadowUnder(c, 120);
    c.shape("M50 284 L54 206 L72 196 L84 214 L104 206 L108 236 L126 244 L150 230 L160 252 L190 246 L196 190 L216 178 L230 200 L240 284 Z")
        .line(Ink, 3.4)
        .fill(Stone, rgb(0x7C7464))
        .grain(0.2);
    c.shape("M60 240 L104 240 M58 262 L150 262 M196 214 L236 214 M170 266 L238 266").line(fade(Ink, 0.3), 2);
    // Fallen beams come after the wall and lean across it.
    c.shape("M92 284 L150 166 L160 172 L106 284 Z M150 284 L214 206 L222 214 L166 284 Z").line(Ink, 3).fill(dark(Clay, 0.35));
    auto smoke = c.at(90, 60, 0.7);
    drawEffect(c, "_smoke_", 0);
}

void altar(Canvas& c) {
    shadowUnder(c, 134);
    // Tiers from the bottom up, each covering the back of the one below. They rise by 22 and
    // narrow by 30 to each side: half widths of 126, 96 and 66.
    for (int i = 0; i < 3; i++)
        c.oval(150, 268 - i * 22, 126 - i * 30, 28 - i * 5)
            .line(Ink, 3.4)
            .fill(light(Stone, 0.3 - i * 0.05), dark(Stone, 0.15))
            .oval(150, 262 - i * 22, 112 - i * 30, 22 - i * 5)
            .line(fade(Gold, 0.8), 1.6);
    glowAt(c, 150, 170, 100, Gold, 0.6);
    auto fire = c.at(96, 104, 0.54);
    drawEffect(c, "_flame_", 1);
    // Cancels the fire's place, as in smithy, so the tripod and posts below are in picture units
    // and lie over the flames. Keep its numbers in step with the line that sets the fire.
    auto back = c.at(-96 / 0.54, -104 / 0.54, 1 / 0.54);
    setItem(c, "_tripod_", 150, 242, 60);
    for (double x : {46.0, 254.0}) c.box(x - 6, 180, 12, 84).line(Ink, 3).fill(Plaster, Stone).circle(x, 174, 10).line(Ink, 3).fill(Gold);
}

// ---- Open land, where nobody lives

void pond(Canvas& c) {
    water(c);
    for (double x : {66.0, 106.0, 218.0}) setItem(c, "_lotus_", x, x > 200 ? 282 : 262, 38);
    setItem(c, "_crane_", 258, 252, 62);
}

void field(Canvas& c) {
    furrows(c);
    for (double x : {74.0, 112.0, 150.0, 188.0, 226.0}) setItem(c, "_food_", x, 258, 44);
    setItem(c, "_ox_", 96, 292, 62);
}

void rocks(Canvas& c) {
    shadowUnder(c, 112);
    crag(c, 118, 284, 130, 118, rgb(0x8FA39A));
    crag(c, 200, 286, 84, 66, rgb(0xA3AFA0));
}

// Used when no word in the table fits. The seed decides width, floors and tiles, so a caller that
// wants the same house again must pass the same seed. The walls end at 150 - half and 150 + half,
// where the lanterns hang.
void common(Canvas& c, uint32_t seed) {
    constexpr Color tiles[] = {Teal, Green, Slate, Clay};
    Dice dice(seed);
    double half = dice.in(66, 86);
    plinth(c, half * 1.25);
    // The 4 has to follow the length of tiles. At its widest, 86, the house has eaves of about
    // 262.
    hall(c, half, 1 + dice.below(2), tiles[dice.below(4)]);
    lantern(c, 150 - half, 216);
    lantern(c, 150 + half, 216);
}

// words holds one or more names parted by a single space; any of them picks this painter. Two
// spaces in a row would make an empty word.
struct House {
    std::string_view words;
    void (*paint)(Canvas&);
};
// Order matters when a name holds words of two rows: the upper row wins, wherever the words stand
// in the name. No row has building_17, so that word alone leads to common.
const House houses[] = {
    {"building_1 pub tavern jiu_guan", tavern},
    {"building_2 cave gu_mu", cave},
    {"building_3", worldGate},
    {"gatetower", gateTower},
    {"building_4 trial", trialTower},
    {"building_5 curios wa_wa", curios},
    {"building_6 arena", arena},
    {"building_7 market shop jinbi", market},
    {"building_8 legion camp", camp},
    {"building_9 worship", worship},
    {"building_10 armoury god", armoury},
    {"building_11 academy library tech", academy},
    {"building_12 smithy forge", smithy},
    {"building_13 stele rank", stele},
    {"building_14 moongate kuafu", moonGate},
    {"building_15 posthouse stable mail", postHouse},
    {"building_16 temple home", temple},
    {"building_18 soulhall hero_soul", soulHall},
    {"dijizhangpeng", tents1},
    {"zhongjizhangpeng", tents2},
    {"gaojizhangpeng zhangpeng", tents3},
    {"plaintents", plainTents},
    {"redtents", redTents},
    {"bluetents", blueTents},
    {"dijiguanfu", yamen1},
    {"zhongjiguanfu", yamen2},
    {"gaojiguanfu guanfu", yamen3},
    {"gongdian palace", palace},
    {"huangheyanan dock", dock},
    {"shamojudian fort", desertFort},
    {"stronghold", stronghold},
    {"mineshaft kuang", mineShaft},
    {"barbican city centercity", barbican},
    {"farm nongtian liangcang", farm},
    {"feixu ruin", ruin},
    {"jitan altar", altar},
    {"land_pond", pond},
    {"land_field", field},
    {"land_rocks", rocks},
};

}

// Paints exactly one house: the first match returns, and common runs only when the whole table has
// been tried.
void drawHouse(Canvas& c, std::string_view words, uint32_t seed) {
    for (const House& house : houses)
        for (size_t from = 0; from < house.words.size();) {
            // find gives npos at the last word, and min turns that into the end of the string. For
            // "building_2 cave gu_mu" the pieces are 0 to 10, 11 to 15 and 16 to 21; then from is
            // 22, beyond the size of 21, and the loop ends.
            size_t to = std::min(house.words.find(' ', from), house.words.size()),
                   at = findWord(words, house.words.substr(from, to - from));
            // The underscore after the word tells building_1 from building_10: in building_10_ the
            // next character is 0, so tavern is passed over. The name must go on after a word that
            // is found, because that next character is read without a check of the length.
            if (at != words.npos && words[at + to - from] == '_') {
                house.paint(c);
                return;
            }
            from = to + 1;
        }
    common(c, seed);
}
