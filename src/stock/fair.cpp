// The fair of the regular activities: strings of lanterns, the lucky cat and its reels, a laid table, and the claw machine.
#include "items.h"
#include "name.h"
#include "scenery.h"
#include <cmath>
#include <numbers>

namespace painters {

namespace {

constexpr Color Shine = rgb(0xFFE6A8), Timber = rgb(0x5A3420), Blush = rgb(0xE9A0A8);
constexpr double Turn = 2 * std::numbers::pi;

// Finishes the shape just set on the canvas and hands the canvas back, so a call can stand inside
// a chain.
Canvas& gilded(Canvas& c) { return c.fill(light(Gold, 0.35), dark(Gold, 0.25)).line(Ink, 3); }
Canvas& lacquered(Canvas& c) { return c.fill(light(Lacquer, 0.12), dark(Lacquer, 0.4)).line(Ink, 4); }

// size is half the width of the body, which reaches 30 units from the middle to the side. The cord
// ends at 96 units, so the lantern hangs 3.2 sizes below its hook.
void paperLantern(Canvas& c, double x, double y, double size) {      // hangs from that point
    auto place = c.at(x, y, size / 30);
    c.circle(0, 44, 62).glow(fade(Shine, 0.4), fade(Gold, 0), 0, 44, 62);
    c.rule(0, 0, 0, 96).line(Gold, 4).oval(0, 44, 30, 27).line(Ink, 4).glow(rgb(0xFFB060), Cinnabar, 0, 44, 32).oval(0, 44, 16, 27).line(fade(Lacquer, 0.6), 1.5);
    for (double end : {12, 69}) c.box(-12, end, 24, 7).line(Ink, 3).fill(Gold);
}

void lanterns(Canvas& c, const Name& n) {
    // Whole swags only: a width of 900 gives 3 of 300 each. Below 280 the division gives 0, and
    // the 1 keeps span from dividing by it.
    int swags = std::max(n.width / 280, 1);
    double span = double(n.width) / swags, sag = n.height * 0.26;
    for (int i = 0; i < swags; i++) {
        // A quadratic curve with its control point at 100 sinks to 50 in the middle, so a scale of
        // sag / 50 makes the lowest point exactly sag.
        auto swag = c.at(i * span, 2, span / 100, sag / 50, 0);
        c.shape("M0 0 Q50 100 100 0 Q50 108 0 3 Z").fill(Gold);
    }
    // The lanterns hang on that same curve: the middle one a full sag down, those at 0.2 and 0.8
    // at 0.64 of it. If the path above changes, the formula here must follow.
    for (int i = 0; i < swags; i++)
        for (double part : {0.2, 0.5, 0.8}) paperLantern(c, (i + part) * span, 2 + 4 * sag * part * (1 - part), n.height * (part == 0.5 ? 0.2 : 0.15));
}

void rays(Canvas& c, const Name& n) {
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 200.0);
    c.circle(0, 0, 80).glow(fade(Shine, 0.7), fade(Gold, 0), 0, 0, 80);
    for (int i = 0; i < 16; i++) {
        // With four arguments the last is an angle in radians. Sixteen steps are 22.5 degrees each
        // and a ray is about 11.5 wide, so the gaps come out about as wide as the rays.
        auto ray = c.at(0, 0, 1, i * Turn / 16);
        c.shape("M0 0 L-10 -99 L10 -99 Z").glow(fade(Shine, 0.75), fade(Gold, 0), 0, 0, 99);
    }
}

void luckyCat(Canvas& c, const Name& n) {                            // it beckons with one paw and holds a coin in the other
    auto place = c.at(0, 0, n.width / 200.0, n.height / 230.0, 0);
    auto fur = [&](std::string_view path) { c.shape(path).line(Ink, 5).fill(Chalk, Parchment); };
    fur("M52 116 Q22 170 40 208 Q100 226 160 208 Q178 170 148 116 Z");
    fur("M140 142 Q186 140 190 84 Q190 58 174 58 Q158 60 160 84 Q158 104 138 112 Z");
    for (auto* ear : {"M40 56 Q34 22 42 10 Q64 14 80 32 Z", "M152 56 Q158 22 150 10 Q128 14 112 32 Z"}) fur(ear);
    c.shape("M48 42 L48 22 L66 33 Z M144 42 L144 22 L126 33 Z").fill(Cinnabar).oval(175, 76, 7, 8).fill(Blush);
    c.shape("M48 112 Q96 150 146 112 L142 128 Q96 156 52 128 Z").line(Ink, 4).fill(Cinnabar, Lacquer);
    c.oval(96, 78, 64, 51).line(Ink, 5).fill(Chalk, light(Parchment, 0.4));
    c.shape("M80 29 Q96 26 112 29 Q108 50 96 52 Q84 50 80 29 Z").fill(Gold).oval(54, 92, 11, 7).fill(Blush).oval(138, 92, 11, 7).fill(Blush);
    c.shape("M58 76 Q69 62 80 76 M112 76 Q123 62 134 76").line(Ink, 4).shape("M80 96 Q88 108 96 95 Q104 108 112 96").line(Ink, 2.6);
    c.shape("M90 86 L102 86 L96 94 Z").fill(Cinnabar).shape("M48 86 L22 80 M48 95 L22 98 M144 86 L168 82 M144 95 L168 100").line(Ink, 1.6);
    gilded(c.oval(100, 176, 33, 39)).oval(100, 176, 26, 32).line(Bronze, 1.5);
    c.text("财", 100, 176, {.size = 38, .color = Lacquer, .face = Face::Print});
    gilded(c.circle(97, 138, 9));
    // Painted after the coin, since this paw has to lie over the coin's left edge to hold it.
    fur("M46 138 Q34 166 62 176 Q80 176 76 160 Q64 150 60 138 Z");
    for (double x : {56, 144}) c.oval(x, 210, 23, 13).line(Ink, 5).fill(Chalk, Parchment).oval(x, 211, 8, 5).fill(Blush);
}

// The rolls come from one Dice in a fixed order, so the same seed and size give the same hoard. A
// roll added or moved changes what comes after it.
void hoard(Canvas& c, const Name& n) {
    Dice dice(n.seed);
    double size = n.height * 0.6;
    for (int row = 0; row < 2; row++)
        for (double x = size * (1.1 - 0.5 * row); x < n.width - size * (1 - 0.5 * row); x += size * 0.66) {
            double foot = n.height * (0.72 + 0.22 * row) + dice.in(-4, 4);
            setItem(c, dice.chance(0.4) ? "_diamond_" : "_ingot_", x, foot, size);
        }
}

void reels(Canvas& c, const Name& n) {                               // 600 x 280; five windows of 88 x 120, 104 apart, the first at 48, 120
    auto place = c.at(0, 0, n.width / 600.0, n.height / 280.0, 0);
    lacquered(c.plate(16, 70, 568, 202, 16).shade(0.6, 5)).plate(30, 104, 540, 152, 10).fill(dark(Lacquer, 0.55)).line(Gold, 2.5);
    c.shape("M2 62 Q60 66 96 22 L504 22 Q540 66 598 62 Q590 88 560 90 L40 90 Q10 88 2 62 Z").shade(0.5, 4).fill(light(Jade, 0.1), dark(Jade, 0.45)).line(Ink, 4);
    // The ribs spread with the roof: the outermost goes from 100 above to 300 - 200 x 1.24 = 52
    // below, the middle one straight down. The sign comes later and covers the middle.
    for (double x = 100; x <= 500; x += 25) c.rule(x, 24, 300 + (x - 300) * 1.24, 88).line(fade(Ink, 0.35), 2);
    gilded(c.hex(76, 12, 448, 14, 8));
    c.plate(190, 26, 220, 62, 8).fill(Soot, Ink).line(Ink, 6).line(Gold, 2.5);
    c.text("聚财山庄", 300, 56, {.size = 42, .color = Shine, .face = Face::Print, .foot = Gold});
    for (int i = 0; i < 5; i++) c.box(48 + 104 * i, 120, 88, 120).line(Gold, 6).glow(light(Soot, 0.15), Ink, 92 + 104 * i, 180, 70);
}

void table(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 320.0, n.height / 110.0, 0);
    c.oval(160, 100, 150, 9).fill(fade(Ink, 0.25));
    // The second leg is the first mirrored, x becoming 320 - x, so change both. They come first
    // because the rail from 44 to 60 hides their upper ends.
    for (auto* leg : {"M34 52 Q44 80 28 102 L52 102 Q68 78 66 52 Z", "M286 52 Q276 80 292 102 L268 102 Q252 78 254 52 Z"}) lacquered(c.shape(leg));
    c.shape("M44 8 L276 8 L312 44 L8 44 Z").fill(dark(Lacquer, 0.1), light(Lacquer, 0.15)).line(Ink, 4);
    lacquered(c.box(8, 44, 304, 16)).rule(18, 52, 302, 52).line(Gold, 2);
    c.shape("M108 10 L212 10 L224 44 L224 76 L160 92 L96 76 L96 44 Z").fill(Shine, Gold).line(Ink, 2.5);
    c.text("膳", 160, 64, {.size = 28, .color = Lacquer, .face = Face::Print});
}

// The claw machine: the inside of its case, what lies before it above and below, and the belt.
void clawCase(Canvas& c, const Name& n) {
    c.draw(landscape(n.width, 560, {.mood = Mood::Dusk, .floor = 0.8}, n.seed), 0, 0);
    drawCamp(c, n.width, 452, n.seed);
    c.box(0, 0, n.width, n.height).fill(fade(Ink, 0.45), fade(Ink, 0.1));
    // Each post is 38 wide with 8 of it beyond the edge, so 30 are seen and the outer outline is
    // not.
    for (double x : {-8.0, n.width - 30.0}) lacquered(c.box(x, 0, 38, n.height)).box(x + 15, 0, 8, n.height).fill(fade(Gold, 0.7));
}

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
    // One plank every 37, with 1.5 of ink on either side. Laid end to end, the pattern joins
    // without a break only if the width is a multiple of 37.
    for (double x = 0; x < n.width; x += 37) c.box(x + 1.5, 3, 34, n.height - 6).fill(light(Ochre, 0.3), dark(Ochre, 0.2)).circle(x + 18.5, n.height - 11, 3).fill(Gold);
}

}

void fair(Canvas& c, const Name& n) {
    // A new thing needs its function and an entry here. The comparison is exact, and a stem that
    // is not in the list leaves the canvas untouched.
    constexpr std::pair<std::string_view, Painter> things[] = {
        {"lanterns", lanterns}, {"rays", rays}, {"cat", luckyCat}, {"hoard", hoard}, {"reels", reels}, {"table", table}, {"case", clawCase}, {"board", board}, {"belt", belt}};
    for (auto& [word, paint] : things)
        if (n.stem == word) paint(c, n);
}

}
