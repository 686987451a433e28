// The fair of the regular activities: strings of lanterns, the lucky cat and its reels, a laid table, and the claw machine.
#include "fair.h"
#include "scenery.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include <cmath>
#include <numbers>

namespace painters {

namespace {

// Paints the pieces of a fair, one picture for one name. fair looks up the name's stem in a table
// and hands the canvas to the painter beside it; a stem that isn't there leaves the canvas
// untouched. The painters measure from the name's width and height, mostly by setting a scale with
// at() and then drawing in fixed units from back to front. Chance comes from the name's seed, so
// the same seed heaps the hoard the same way. luckyCat takes a position and a size instead of a
// name, so it can be used in other pictures too.
constexpr Color Shine = rgb(0xFFE6A8), Timber = rgb(0x5A3420);
constexpr double Turn = 2 * std::numbers::pi;

Canvas& gilded(Canvas& c) { return c.fill(light(Gold, 0.35), dark(Gold, 0.25)).line(Ink, 3); }
Canvas& lacquered(Canvas& c) { return c.fill(light(Lacquer, 0.12), dark(Lacquer, 0.4)).line(Ink, 4); }

// size is half the width of the body. The cord runs 96 units at 30 to a size, so a lantern takes
// 3.2 times size from hook to end: 64 at size 20.
void paperLantern(Canvas& c, double x, double y, double size) {  // hangs from that point
    auto place = c.at(x, y, size / 30);
    c.circle(0, 44, 62).glow(fade(Shine, 0.4), fade(Gold, 0), 0, 44, 62);
    c.rule(0, 0, 0, 96)
        .line(Gold, 4)
        .oval(0, 44, 30, 27)
        .line(Ink, 4)
        .glow(rgb(0xFFB060), Cinnabar, 0, 44, 32)
        .oval(0, 44, 16, 27)
        .line(fade(Lacquer, 0.6), 1.5);
    for (double end : {12, 69}) c.box(-12, end, 24, 7).line(Ink, 3).fill(Gold);
}

void lanterns(Canvas& c, const Name& n) {
    // The division drops the rest: 840 gives three swags of 280, 500 gives one of 500. Without
    // max, a width below 280 would give 0 swags and an infinite span.
    int swags = std::max(n.width / 280, 1);
    double span = double(n.width) / swags, sag = n.height * 0.26;
    for (int i = 0; i < swags; i++) {
        // A curve with its handle at 100 hangs 50 deep in the middle, hence sag / 50. At a share p
        // of the span it is 4 * sag * p * (1 - p) deep, and the lanterns use that same formula to
        // meet the cord: with sag 50 they hang 32, 50 and 32 below its ends.
        auto swag = c.at(i * span, 2, span / 100, sag / 50, 0);
        c.shape("M0 0 Q50 100 100 0 Q50 108 0 3 Z").fill(Gold);
    }
    for (int i = 0; i < swags; i++)
        for (double part : {0.2, 0.5, 0.8})
            paperLantern(c, (i + part) * span, 2 + 4 * sag * part * (1 - part), n.height * (part == 0.5 ? 0.2 : 0.15));
}

void rays(Canvas& c, const Name& n) {
    // Only the width sets the scale. Half of it is 100 units, so rays of 99 end just inside the
    // left and right edges.
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 200.0);
    c.circle(0, 0, 80).glow(fade(Shine, 0.7), fade(Gold, 0), 0, 0, 80);
    for (int i = 0; i < 16; i++) {
        auto ray = c.at(0, 0, 1, i * Turn / 16);
        c.shape("M0 0 L-10 -99 L10 -99 Z").glow(fade(Shine, 0.75), fade(Gold, 0), 0, 0, 99);
    }
}

void cat(Canvas& c, const Name& n) { luckyCat(c, n.width * 0.47, n.height * 0.96, n.height * 0.92); }

void hoard(Canvas& c, const Name& n) {
    Dice dice(n.seed);
    double size = n.height * 0.6;
    // The back row comes first so that the front one overlaps it, and it starts half a size
    // further in at both ends. At 300 by 100, size is 60 and the rows hold five and six pieces.
    for (int row = 0; row < 2; row++)
        for (double x = size * (1.1 - 0.5 * row); x < n.width - size * (1 - 0.5 * row); x += size * 0.66) {
            double foot = n.height * (0.72 + 0.22 * row) + dice.in(-4, 4);
            setItem(c, dice.chance(0.4) ? "_diamond_" : "_ingot_", x, foot, size);
        }
}

void reels(Canvas& c, const Name& n) {  // 600 x 280; five windows of 88 x 120, 104 apart, the first at 48, 120
    auto place = c.at(0, 0, n.width / 600.0, n.height / 280.0, 0);
    lacquered(c.plate(16, 70, 568, 202, 16).shade(0.6, 5)).plate(30, 104, 540, 152, 10).fill(dark(Lacquer, 0.55)).line(Gold, 2.5);
    c.shape("M2 62 Q60 66 96 22 L504 22 Q540 66 598 62 Q590 88 560 90 L40 90 Q10 88 2 62 Z")
        .shade(0.5, 4)
        .fill(light(Jade, 0.1), dark(Jade, 0.45))
        .line(Ink, 4);
    // The ribs spread by 1.24 around the middle: the one from 100 ends at 52, the one from 500 at
    // 548, and the one at 300 falls straight.
    for (double x = 100; x <= 500; x += 25) c.rule(x, 24, 300 + (x - 300) * 1.24, 88).line(fade(Ink, 0.35), 2);
    gilded(c.hex(76, 12, 448, 14, 8));
    c.plate(190, 26, 220, 62, 8).fill(Soot, Ink).line(Ink, 6).line(Gold, 2.5);
    c.text("聚财山庄", 300, 56, {.size = 42, .color = Shine, .face = Face::Print, .foot = Gold});
    for (int i = 0; i < 5; i++) c.box(48 + 104 * i, 120, 88, 120).line(Gold, 6).glow(light(Soot, 0.15), Ink, 92 + 104 * i, 180, 70);
}

void table(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 320.0, n.height / 110.0, 0);
    c.oval(160, 100, 150, 9).fill(fade(Ink, 0.25));
    for (auto* leg : {"M34 52 Q44 80 28 102 L52 102 Q68 78 66 52 Z", "M286 52 Q276 80 292 102 L268 102 Q252 78 254 52 Z"})
        lacquered(c.shape(leg));
    c.shape("M44 8 L276 8 L312 44 L8 44 Z").fill(dark(Lacquer, 0.1), light(Lacquer, 0.15)).line(Ink, 4);
    lacquered(c.box(8, 44, 304, 16)).rule(18, 52, 302, 52).line(Gold, 2);
    c.shape("M108 10 L212 10 L224 44 L224 76 L160 92 L96 76 L96 44 Z").fill(Shine, Gold).line(Ink, 2.5);
    c.text("膳", 160, 64, {.size = 28, .color = Lacquer, .face = Face::Print});
}

// The claw machine: the inside of its case, what lies before it above and below, and the belt.
void clawCase(Canvas& c, const Name& n) {
    // The landscape is 560 high whatever the picture's height. A floor of 0.8 puts the ground at
    // 448 and the camp stands at 452, so these numbers change together.
    c.draw(landscape(n.width, 560, {.mood = Mood::Dusk, .floor = 0.8}, n.seed), 0, 0);
    drawCamp(c, n.width, 452, n.seed);
    c.box(0, 0, n.width, n.height).fill(fade(Ink, 0.45), fade(Ink, 0.1));
}

// Runs from above the picture to below it, so the ink along the top and bottom falls outside and
// posts set end to end show no joint.
void post(Canvas& c, const Name& n) { lacquered(c.box(2, -4, n.width - 4, n.height + 8)).box(17, 0, 8, n.height).fill(fade(Gold, 0.7)); }

void board(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    c.box(-4, 0, w + 8, h).fill(light(Timber, 0.05), dark(Timber, 0.55)).grain(0.15);
    for (double y : {2.0, h - 18}) {
        lacquered(c.box(-4, y, w + 8, 16));
        for (double x = 20; x < w; x += 40) c.circle(x, y + 8, 4.5).fill(Shine, Gold).line(Ink, 1.2);
    }
}

void belt(Canvas& c, const Name& n) {
    c.box(0, 0, n.width, n.height).fill(Ink);
    // Plates 34 wide at steps of 37 leave 1.5 dark on both sides. A width that is a multiple of 37
    // ends on a whole step and can follow itself without a jump.
    for (double x = 0; x < n.width; x += 37)
        c.box(x + 1.5, 3, 34, n.height - 6).fill(light(Ochre, 0.3), dark(Ochre, 0.2)).circle(x + 18.5, n.height - 11, 3).fill(Gold);
}

}

void luckyCat(Canvas& c, double x, double foot, double size) {
    constexpr Color Fur = rgb(0xFFF8EA), Shade = rgb(0xE2D2B4), Ginger = rgb(0xE09A48), Rose = rgb(0xE88C88);
    auto place = c.at(x, foot, size / 400);
    auto fur = [&](std::string_view path) -> Canvas& { return c.shape(path).line(Ink, 9).fill(Fur, Shade); };
    fur("M86 -150 Q150 -170 166 -262 Q170 -312 134 -312 Q104 -310 106 -268 Q100 -226 70 -206 Z");  // the paw that beckons
    c.shape("O137 -272 12 O121 -291 5 O137 -297 5 O152 -290 5").fill(Rose);
    fur("M-84 -200 Q-140 -110 -124 -36 Q-116 0 -70 0 L70 0 Q116 0 124 -36 Q140 -110 84 -200 Z");
    for (int side : {-1, 1}) {
        // The factor -1 flips left and right, so one set of paths makes both feet and both ears.
        auto half = c.at(0, 0, side, 1, 0);
        fur("M44 -4 Q40 -46 82 -46 Q122 -44 118 -4 Q82 6 44 -4 Z").shape("M70 -2 L70 -20 M94 -2 L94 -20").line(Ink, 3.5);
        fur("M30 -346 Q62 -384 96 -396 Q116 -350 104 -296 Z").shape("M56 -346 Q72 -366 88 -372 Q96 -346 92 -322 Z").fill(Rose);
    }
    c.shape("M-88 -196 Q0 -150 88 -196 L94 -174 Q0 -120 -94 -174 Z").line(Ink, 7).fill(Cinnabar, Lacquer);
    fur("M0 -358 Q104 -358 118 -268 Q124 -176 0 -172 Q-124 -176 -118 -268 Q-104 -358 0 -358 Z");
    {
        // The ginger patch reaches up to -382 but the head ends at -358, so it is cut to the head
        // just drawn. The block ends that limit before the whiskers, which stick out past the
        // cheeks.
        auto head = c.inside();
        c.oval(-76, -340, 52, 42).fill(Ginger);
    }
    for (int side : {-1, 1}) {
        auto half = c.at(0, 0, side, 1, 0);
        c.oval(76, -238, 20, 12)
            .fill(fade(Rose, 0.6))
            .shape("M28 -268 Q50 -296 72 -268")
            .line(Ink, 7)
            .shape("M0 -240 Q4 -214 22 -216 Q32 -218 34 -228")
            .line(Ink, 4.5);
        c.shape("M84 -254 L136 -264 M86 -240 L140 -238 M84 -226 L132 -212").line(Ink, 2.6);
    }
    c.shape("M-11 -252 L11 -252 L0 -238 Z").line(Ink, 3).fill(Rose);
    c.oval(0, -66, 46, 62).line(Ink, 7).fill(light(Gold, 0.45), dark(Gold, 0.1)).oval(0, -66, 37, 53).line(Bronze, 2);
    c.text("招", 0, -88, {.size = 40, .color = Lacquer, .face = Face::Print});
    c.text("财", 0, -46, {.size = 40, .color = Lacquer, .face = Face::Print});
    fur("M-108 -140 Q-76 -150 -44 -118 Q-26 -92 -52 -84 Q-96 -80 -118 -108 Z");
    c.circle(0, -146, 19).line(Ink, 6).fill(light(Gold, 0.4), dark(Gold, 0.2)).shape("M-17 -150 L17 -150 M0 -140 L0 -128").line(Ink, 3);
}

void fair(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, Painter> things[] = {
        {"lanterns", lanterns}, {"rays", rays},     {"cat", cat},   {"hoard", hoard}, {"reels", reels},
        {"table", table},       {"case", clawCase}, {"post", post}, {"board", board}, {"belt", belt}};
    for (auto& [word, paint] : things)
        if (n.stem == word) paint(c, n);
}

}
