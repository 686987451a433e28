/*
 * Paints effects from their names, such as flames, shields and signs. The words of a name select a
 * row of a table with the painter, the colour and an optional sign; a tint in the name can replace
 * the colour. drawEffect packs these with a frame from 0 to 3 and seeded dice into a Brush and
 * calls the painter. Painters work in a square of 200 units, which effectArt scales to the wanted
 * size, and effectSketch keeps the textures for reuse. Results of c.at are held in variables
 * because a shift, scale or turn lasts as long as its variable.
 */
#include "effects.h"
#include "stock/signs/items.h"
#include <cmath>
#include <map>
#include <numbers>
#include <tuple>

namespace {

constexpr double Turn = 2 * std::numbers::pi;
constexpr Color Pale = rgb(0xFFF8E6);

struct Brush {  // a canvas of 200 x 200 for most kinds, and what all of them need
    Canvas& c;
    Color color;
    int frame;
    std::string_view sign;  // what stands in a ring or on a charm
    Dice dice;
    // Moves the dice on, so a painter that gains or loses a draw changes the random values of what
    // it draws later.
    uint32_t seed() { return dice.next(); }

    // Ink below, the colour over it, light along its middle.
    void stroke(std::string_view path, double width, double dry = 0.7, double head = 0, double tail = 0) {
        // One seed is drawn and shared by the three sweeps, which differ in width, colour and
        // dryness. Under a stroke of width 62 lies a dark one of about 79.6, and the light one on
        // top is about 26.
        uint32_t same = seed();
        Sweep s{width * 1.22 + 4, fade(dark(color, 0.72), 0.85), same, head, 1, tail, dry * 1.1};
        c.sweep(path, s);
        s.width = width;
        s.color = color;
        s.dry = dry;
        c.sweep(path, s);
        s.width = width * 0.42;
        s.color = light(color, 0.8);
        s.dry = dry * 1.2;
        c.sweep(path, s);
    }
    // Works on the shape set last, so the caller has to set one first. The line is drawn before
    // the fill and at twice the width asked for, as the fill then covers part of it.
    void solid(double line = 3) { c.line(fade(dark(color, 0.75), 0.9), line * 2).fill(light(color, 0.35), dark(color, 0.25)); }
    void halo(double x, double y, double r, double strength = 0.5) {
        c.circle(x, y, r).glow(fade(light(color, 0.3), strength), fade(color, 0), x, y, r);
    }
};

// ---- Blades and missiles

static void slash(Brush& b) {
    // One path for each frame. The index stays in range because drawEffect cuts the frame down to
    // 0 to 3.
    constexpr const char* bows[] = {
        "M156 14 Q-26 92 150 188", "M170 26 Q-20 70 120 190", "M140 10 Q-20 110 168 180", "M176 40 Q-10 60 90 188"};
    b.stroke(bows[b.frame], 62);
}

static void cross(Brush& b) {
    b.stroke("M184 22 Q90 84 16 178", 40);
    b.stroke("M20 26 Q112 80 186 176", 40);
}

static void claw(Brush& b) {
    b.stroke("M96 12 Q34 84 26 170", 26);
    b.stroke("M140 16 Q82 96 74 186", 32);
    b.stroke("M180 34 Q128 104 124 182", 26);
}

static void thrust(Brush& b) {
    b.stroke("M196 100 L4 100", 44, 0.9, 0.2, 0.05);
    // The height serves to pick the path: 66 takes the upper streak and 136 the lower one.
    for (double y : {66.0, 136.0})
        b.c.sweep(y < 100 ? "M180 66 L70 72" : "M176 136 L84 130", {10, fade(b.color, 0.8), b.seed(), 0, 1, 0, 0.9});
}

// Points to the left, with its tip at x 4 and its feathers up to 190, around a middle of 100, 100.
// volley relies on that middle when it shrinks and turns this picture.
static void arrow(Brush& b) {
    b.c.sweep("M196 100 L90 100", {26, fade(b.color, 0.55), b.seed(), 0.2, 1, 0.3, 1});
    b.c.shape("M34 97 L168 97 L168 103 L34 103 Z").line(Ink, 6).fill(rgb(0x95623A));
    b.c.shape("M4 100 L44 84 L38 100 L44 116 Z").line(Ink, 6).fill(rgb(0xDDE2E2), rgb(0x8E989C));
    b.c.shape("M146 98 L160 82 L190 82 L176 98 Z M146 102 L160 118 L190 118 L176 102 Z").line(Ink, 6).fill(b.color);
}

static void javelin(Brush& b) {  // as its thrower holds it
    b.c.sweep("M198 100 L110 100", {22, fade(b.color, 0.45), b.seed(), 0.2, 1, 0.3, 1});
    b.c.shape("M44 97 L190 97 L190 103 L44 103 Z").line(Ink, 6).fill(rgb(0x95623A));
    b.c.shape("M46 94 L66 88 L76 100 L66 112 L46 106 Z").line(Ink, 5).fill(b.color);
    b.c.shape("M2 100 L30 87 L48 95 L48 105 L30 113 Z").line(Ink, 6).fill(rgb(0xDDE2E2), rgb(0x8E989C));
}

static void volley(Brush& b) {  // many arrows, from above
    for (int i = 0; i < 7; i++) {
        // The first call shifts, shrinks and turns; the second moves the arrow's middle to the new
        // origin. Both variables have to live until arrow returns. The last arrow, i = 6, gets an
        // x between 170 and 186.
        auto place = b.c.at(34 + i * 24 + b.dice.in(-8, 8), 40 + b.dice.in(0, 110), 0.36, -0.95);
        auto centred = b.c.at(-100, -100);
        arrow(b);
    }
}

static void flyingSword(Brush& b) {
    b.c.sweep("M196 100 L60 100", {40, fade(b.color, 0.6), b.seed(), 0.1, 1, 0.5, 1});
    b.c.shape("M6 100 L34 88 L132 90 L132 110 L34 112 Z").line(Ink, 6).fill(Pale, light(b.color, 0.3));
    b.c.rule(22, 100, 128, 100).line(fade(b.color, 0.8), 2.5);
    // Guard and hilt come after the blade, since they meet it at x 132 and have to lie over its
    // outline.
    b.c.shape("M132 76 Q142 100 132 124 L144 122 Q152 100 144 78 Z M146 93 L182 93 L182 107 L146 107 Z").line(Ink, 5).fill(Gold);
}

static void rock(Brush& b) {
    // solid takes up this outline, so no other shape may be set between the two lines.
    b.c.shape("M40 150 L28 104 L62 58 L116 44 L164 76 L178 128 L150 164 L84 172 Z");
    b.solid(4);
    b.c.shape("M62 58 L92 96 L28 104 M92 96 L164 76 M92 96 L84 172 M92 96 L150 128 L178 128").line(fade(dark(b.color, 0.6), 0.7), 4);
    b.c.shape("M66 62 L114 50 L90 88 Z").fill(fade(Pale, 0.35));
}

// ---- Elements

static void flame(Brush& b) {
    constexpr const char* tongues[] = {
        "M100 192 C34 192 24 134 54 104 C58 122 68 124 72 116 C62 74 84 40 114 8 C110 46 138 62 142 90 C150 84 150 72 148 64 C178 96 182 192 100 192 Z",
        "M100 192 C30 190 30 126 60 90 C62 112 72 116 76 104 C70 66 96 48 92 14 C124 40 130 66 138 92 C148 88 152 80 152 70 C176 110 176 192 100 192 Z",
        "M100 192 C28 192 22 140 44 106 C52 122 62 120 66 108 C60 70 98 52 104 12 C122 44 126 66 144 84 C152 76 152 70 150 58 C184 104 178 192 100 192 Z",
        "M100 192 C32 192 26 130 58 100 C60 114 70 116 76 104 C74 74 82 44 122 14 C112 48 132 70 136 96 C146 92 154 82 154 74 C176 108 174 192 100 192 Z"};
    b.halo(100, 110, 98, 0.45);
    b.c.shape(tongues[b.frame]);
    b.solid(4);
    // The two calls scale around the foot of the flame at 100, 192, so that the smaller tongues
    // stand on the same spot. Each takes the path of a later frame, so the three differ at any
    // time.
    auto inner = b.c.at(100, 192, 0.62, 0.6, 0);
    auto centred = b.c.at(-100, -192);
    b.c.shape(tongues[(b.frame + 1) % 4]).fill(light(b.color, 0.65), light(b.color, 0.3));
    // inner and centred still hold here, so the scales multiply: the core is 0.62 x 0.55, about
    // 0.34 of the full width, and 0.6 x 0.52, about 0.31 of the height.
    auto core = b.c.at(100, 192, 0.55, 0.52, 0);
    auto again = b.c.at(-100, -192);
    b.c.shape(tongues[(b.frame + 2) % 4]).fill(Pale);
}

static void ice(Brush& b) {
    b.halo(100, 112, 96, 0.35);
    constexpr const char* shards[] = {
        "M62 190 L30 110 L46 76 L84 186 Z", "M138 190 L168 96 L152 66 L116 186 Z", "M78 192 L70 60 L100 8 L130 60 L122 192 Z",
        "M30 192 L14 150 L28 132 L54 190 Z", "M170 192 L188 146 L172 128 L148 190 Z"};
    // Later shards lie over earlier ones. The frame plays no part here, so the four frames look
    // the same.
    for (auto shard : shards) {
        b.c.shape(shard);
        b.solid(3);
    }
    b.c.shape("M100 8 L94 64 L78 192 M94 64 L70 60 M94 64 L130 60 M46 76 L50 112 L62 190 M152 66 L150 100 L138 190")
        .line(fade(Pale, 0.85), 3);
    b.c.shape("M78 68 L92 68 L84 150 Z").fill(fade(Pale, 0.6));
}

static void bolt(Brush& b) {
    constexpr const char* ways[] = {"M112 2 L74 58 L118 78 L66 130 L104 142 L84 198", "M88 2 L118 52 L72 84 L122 122 L86 150 L102 198",
                                    "M120 2 L92 44 L126 70 L78 108 L114 140 L92 198", "M96 2 L66 66 L110 86 L82 126 L124 146 L100 198"};
    b.halo(98, 100, 96, 0.35);
    // Three lines on one path, from wide to narrow, so that each leaves a rim of the one before:
    // 22 dark, 14 in the colour, 6 pale.
    b.c.shape(ways[b.frame]).line(fade(dark(b.color, 0.72), 0.9), 22).line(b.color, 14).line(Pale, 6);
    // The side branches have two forms, for odd and even frames, while the main path has four.
    b.c.shape(b.frame & 1 ? "M72 84 L36 104 L44 128 M122 122 L160 132" : "M118 78 L156 92 L150 118 M66 130 L34 148")
        .line(dark(b.color, 0.5), 9)
        .line(light(b.color, 0.6), 4);
}

static void wind(Brush& b) {
    // Each frame adds 22.5 degrees around the middle of the canvas. The second call lets the paths
    // below keep the coordinates of the full square.
    auto turned = b.c.at(100, 100, 1, b.frame * Turn / 16);
    auto centred = b.c.at(-100, -100);
    b.stroke("M186 70 C150 10 50 10 28 76 C14 130 76 168 116 140 C146 116 124 80 98 92", 26, 0.8);
    b.c.sweep("M192 126 C160 190 70 200 24 150", {14, b.color, b.seed(), 0, 1, 0, 0.9});
    b.c.sweep("M14 60 C34 16 80 0 120 6", {10, light(b.color, 0.4), b.seed(), 0, 1, 0, 0.9});
}

static void whirl(Brush& b) {  // a standing column of wind
    // Each ring is its height on the canvas, about half its width, and the thickness of its
    // stroke.
    constexpr double rings[][3] = {{34, 92, 16}, {70, 74, 15}, {104, 56, 13}, {136, 40, 11}, {164, 26, 9}};
    for (auto& r : rings) {
        double shift = std::sin(b.frame * Turn / 4 + r[0] * 0.03) * 8;
        auto place = b.c.at(100 + shift, r[0], r[1] / 100, 0.3 * r[1] / 100, 0);
        // The width is divided by r[1] because the scale of place multiplies by it again. The
        // first ring asks for 900 x 16 / 92 / 3.3, about 47, which comes out at some 44 sideways
        // and 13 up and down.
        b.c.sweep("M96 -20 C90 70 -90 80 -98 0 C-96 -70 60 -90 88 -34", {900 * r[2] / r[1] / 3.3, dark(b.color, 0.55), 7, 0, 1, 0, 0.6});
        b.c.sweep("M96 -20 C90 70 -90 80 -98 0 C-96 -70 60 -90 88 -34", {600 * r[2] / r[1] / 3.3, light(b.color, 0.3), 7, 0, 1, 0, 0.8});
    }
}

static void cloud(Brush& b, double x, double y, double r, double strength) {  // with the curl that painters give it
    // The paths are made for an r of 40, which gives a scale of 1; an r of 30 gives 0.75.
    auto place = b.c.at(x, y, r / 40);
    b.c.shape("M-44 14 C-58 4 -46 -14 -32 -10 C-30 -32 2 -38 10 -18 C24 -30 46 -18 40 -2 C56 0 54 18 40 18 C24 24 -30 24 -44 14 Z");
    b.c.line(fade(dark(b.color, 0.6), strength), 5).fill(fade(light(b.color, 0.45), strength), fade(b.color, strength * 0.8));
    b.c.shape("M-30 8 C-34 -6 -16 -12 -12 -2 C-10 6 -20 8 -21 2 M6 10 C0 -8 24 -12 26 0 C26 8 16 8 15 2")
        .line(fade(dark(b.color, 0.5), strength * 0.8), 3);
}

static void mist(Brush& b) {
    constexpr double puffs[][3] = {{60, 92, 34}, {138, 84, 38}, {96, 62, 30}, {52, 138, 36}, {150, 136, 34}, {100, 126, 46}};
    // Puffs swing sideways by up to 6, out of step with each other, and rise by 2 a frame; odd
    // ones sit 4 lower. Puff 1 in frame 3 has y = 84 - 6 + 4 = 82.
    for (int i = 0; i < 6; i++)
        cloud(b, puffs[i][0] + std::sin(b.frame * Turn / 4 + i) * 6, puffs[i][1] - b.frame * 2 + i % 2 * 4, puffs[i][2], 0.72);
}

static void smoke(Brush& b) {
    // Over the frames the puffs drift left, rise, grow and thin out. The first goes from 70, 140
    // with radius 30 and strength 0.8 to 61, 116 with radius 39 and strength 0.35.
    for (int i = 0; i < 3; i++)
        cloud(b, 70 + i * 32 - b.frame * 3, 140 - i * 26 - b.frame * 8, 30 + i * 5 + b.frame * 3, 0.8 - b.frame * 0.15);
}

static void water(Brush& b) {  // a breaking wave
    b.c.shape(
        "M4 190 C20 120 60 60 118 44 C160 34 190 62 182 92 C176 112 150 112 146 94 C136 78 112 92 112 120 C114 156 150 176 196 190 Z");
    b.solid(4);
    b.c.sweep("M18 186 C36 126 70 84 116 72", {11, light(b.color, 0.7), b.seed(), 0, 1, 0, 0.6});
    b.c.sweep("M46 188 C60 146 78 118 104 104", {9, light(b.color, 0.6), b.seed(), 0, 1, 0, 0.6});
    constexpr double foam[][3] = {
        {182, 92, 10}, {168, 106, 9}, {150, 102, 8}, {190, 72, 8}, {178, 52, 8}, {160, 40, 7}, {196, 112, 5}, {150, 126, 4}, {172, 128, 4}};
    // Odd frames set the foam 3 to the left and 4 lower, so it trembles between two places.
    for (auto& f : foam) b.c.circle(f[0] - b.frame % 2 * 3, f[1] + b.frame % 2 * 4, f[2]).line(fade(dark(b.color, 0.6), 0.9), 4).fill(Pale);
}

// ---- Rings, signs and shields

static void ring(Brush& b) {  // one turn of the brush
    // This path lies around the origin, so one call of at is enough; paths that use the full
    // square need a second one to centre them. A frame adds a quarter turn.
    auto turned = b.c.at(100, 100, 1, b.frame * Turn / 4);
    b.stroke("M16 -74 C112 -60 100 76 0 74 C-100 70 -94 -72 -8 -76", 24, 0.8, 0.8, 0.2);
}

static void shock(Brush& b) {  // spreads over the ground
    // Grows from 0.7 to 1 over the four frames. The height gets 0.38 of that scale, which lays the
    // rings flat.
    double r = 0.7 + b.frame * 0.1;
    auto flat = b.c.at(100, 100, r, 0.38 * r, 0);
    for (int i = 0; i < 2; i++) {
        // turned is nested in flat, so the second ring is squashed in the same way at 0.65 of the
        // size. Its 2.2 radians keep the open ends of the two rings apart.
        auto turned = b.c.at(0, 0, 1 - i * 0.35, i * 2.2);
        b.c.sweep("M16 -94 C140 -76 130 96 0 94 C-128 90 -120 -92 -8 -96", {i ? 22.0 : 36.0, dark(b.color, 0.6), 5, 0.7, 1, 0.1, 0.7});
        b.c.sweep("M16 -94 C140 -76 130 96 0 94 C-128 90 -120 -92 -8 -96", {i ? 14.0 : 24.0, light(b.color, 0.3), 5, 0.7, 1, 0.1, 0.8});
    }
}

static void rune(Brush& b) {
    b.halo(100, 100, 98, 0.4);
    b.c.circle(100, 100, 78).fill(fade(dark(b.color, 0.6), 0.55));
    b.c.circle(100, 100, 82).line(dark(b.color, 0.7), 9).line(b.color, 5).circle(100, 100, 64).line(fade(light(b.color, 0.4), 0.9), 2.5);
    for (int i = 0; i < 8; i++) {  // the eight signs around it
        // A frame adds 11.25 degrees, a quarter of the way to the next sign. place ends with each
        // round of the loop, so the sign in the middle stays upright.
        auto place = b.c.at(100, 100, 1, i * Turn / 8 + b.frame * Turn / 32);
        for (int line = 0; line < 3; line++) {
            double y = -79 + line * 4.6;
            // The bits of i choose the lines, from the rim inwards: a set bit gives a whole line,
            // a clear one a broken line. For i = 5, binary 101, they are whole, broken, whole.
            if (i >> line & 1) b.c.rule(-9, y, 9, y).line(Pale, 2.6);
            else b.c.rule(-9, y, -3, y).line(Pale, 2.6).rule(3, y, 9, y).line(Pale, 2.6);
        }
    }
    b.c.text(b.sign, 100, 100,
             {.size = 76, .color = Pale, .outline = 5, .edge = dark(b.color, 0.7), .face = Face::Hand, .foot = light(b.color, 0.35)});
}

static void sprout(Brush& b) {  // a seed's first two leaves
    // Has to come first, since the leaves lie over its disc, in the place where other runes show
    // their sign.
    rune(b);
    auto place = b.c.at(100, 128, 1.3, 0);
    b.c.shape("M0 18 Q4 -4 0 -22").line(dark(b.color, 0.8), 13).line(Pale, 7);
    b.c.shape("M0 -18 C-28 -20 -34 -42 -32 -50 C-10 -48 0 -36 0 -18 C0 -36 10 -48 32 -50 C34 -42 28 -20 0 -18 Z")
        .line(dark(b.color, 0.8), 7)
        .fill(Pale, light(b.color, 0.5));
}

static void shield(Brush& b) {
    b.c.circle(100, 100, 92).glow(fade(light(b.color, 0.6), 0.05), fade(b.color, 0.55), 100, 92, 96);
    b.c.circle(100, 100, 92).line(fade(dark(b.color, 0.65), 0.9), 9).line(light(b.color, 0.35), 5);
    {
        // Keeps the scales within the circle while this variable lives. The braces end that before
        // the gleam and the sign are drawn.
        auto inside = b.c.circle(100, 100, 89).inside();
        for (int i = 0; i < 35; i++) {  // scales like those of armour
            // Seven rows of five, with odd rows shifted by 22, half a step. Scale 7 is the third
            // of the second row: x = 88 + 22 - 10 = 100 and y = 32 - 6 = 26. This needs i / 5 to
            // stay a whole number.
            double x = (i % 5) * 44 + (i / 5 % 2) * 22 - 10, y = i / 5 * 32 - 6;
            b.c.circle(x, y, 25).line(fade(light(b.color, 0.5), 0.5), 3);
        }
    }
    b.c.sweep("M30 74 C40 40 66 24 96 20", {14, fade(Pale, 0.85), 3, 0, 1, 0, 0.5});
    if (!b.sign.empty())  // low, for a face is behind its middle
        b.c.text(b.sign, 100, 152,
                 {.size = 58, .color = Pale, .outline = 5, .edge = dark(b.color, 0.65), .face = Face::Print, .foot = light(b.color, 0.4)});
}

static void charm(Brush& b) {  // a paper with a spell. One side sees it mirrored: its sign is the same either way
    // Rocks through -0.12, -0.06, 0 and 0.06 radians. Paper, border and writing share this origin,
    // so they tilt as one.
    auto turned = b.c.at(100, 100, 1, -0.12 + b.frame * 0.06);
    b.c.shape("M-40 -88 L40 -92 L42 86 L20 80 L2 92 L-18 82 L-40 90 Z").line(Ink, 7).fill(rgb(0xF2D27A), rgb(0xD9A441));
    b.c.shape("M-31 -79 L31 -82 L32 70 L-31 72 Z").line(fade(Lacquer, 0.8), 3);
    b.c.text(b.sign, 0, -40, {.size = 50, .color = Lacquer, .face = Face::Hand});
    b.c.sweep("M-16 -8 L18 -10 L-14 12 L16 14 L-10 34 L14 38 L0 62", {9, Lacquer, 4, 1, 0.8, 0.2, 0.3});
}

static void taiji(Brush& b) {
    auto turned = b.c.at(100, 100, 1, b.frame * Turn / 8);
    b.c.circle(0, 0, 88).line(fade(b.color, 0.9), 12).line(Ink, 5).fill(Pale);
    // The dark half is one path: a large arc on the right and two smaller ones that make the S.
    // The dots come last, as each lies on the half of the other colour.
    b.c.shape("M0 -88 C60 -88 88 -44 88 0 C88 44 60 88 0 88 C-44 88 -44 0 0 0 C44 0 44 -88 0 -88 Z").fill(Ink);
    b.c.circle(2, -44, 12).fill(Ink).circle(-2, 44, 12).fill(Pale);
}

static void lock(Brush& b) {  // chains across
    for (int side : {1, -1})
        for (int i = 0; i < 7; i++) {
            // One chain runs from 22, 22 to 178, 178, the other from 22, 178 to 178, 22, each
            // turned by 45 degrees to follow its line. Links are 26 x 1.41, about 37 apart, and 36
            // or 40 long, so they meet.
            auto place = b.c.at(22 + i * 26, side > 0 ? 22 + i * 26 : 178 - i * 26, 1, side * Turn / 8);
            b.c.shape(i % 2 ? "M-20 -5 L20 -5 L20 5 L-20 5 Z" : "M-18 0 C-18 -14 18 -14 18 0 C18 14 -18 14 -18 0 Z")
                .line(Ink, 13)
                .line(light(b.color, 0.25), 6);
        }
}

// ---- Light things

static void burst(Brush& b) {  // where a blow lands
    b.halo(100, 100, 90, 0.6);
    for (int i = 0; i < 11; i++) {
        // The dice begin alike in each frame, so a ray keeps its length while all turn by 0.3
        // radians. At most it reaches 88 x 1.1, about 97 of the 100 to the edge.
        auto ray = b.c.at(100, 100, b.dice.in(0.7, 1.1), i * Turn / 11 + b.frame * 0.3);
        b.c.shape("M-10 -22 L0 -88 L10 -22 Z")
            .fill(fade(dark(b.color, 0.6), 0.85))
            .shape("M-6 -18 L0 -78 L6 -18 Z")
            .fill(light(b.color, 0.35));
    }
    b.c.circle(100, 100, 30).line(fade(dark(b.color, 0.6), 0.8), 5).glow(Pale, light(b.color, 0.35), 100, 100, 30);
}

static void splash(Brush& b) {  // ink thrown on paper
    Color ink = mix(b.color, Ink, 0.25);
    for (int i = 0; i < 26; i++) {
        // The square root keeps blots from crowding in the middle: a draw of 0.25 gives half the
        // reach, 29 in frame 0. The draws repeat in each frame, so the same blots move outwards as
        // the reach grows from 58 to 88. Far blots are smaller; the factor falls from 1.15 to
        // 0.35.
        double angle = b.dice.in(0, Turn), far = std::sqrt(b.dice.in(0, 1)) * (58 + b.frame * 10),
               r = b.dice.in(3, 15) * (1.15 - far / 110);
        auto place = b.c.at(100 + std::cos(angle) * far, 100 + std::sin(angle) * far, 1, angle);
        b.c.oval(0, 0, r * 1.5, r).fill(ink);
        // Every third blot gets a tail, which points away from the middle because place is turned
        // by the blot's own angle.
        if (i % 3 == 0) b.c.shape("M0 -3 Q20 -2 34 0 Q20 2 0 3 Z").fill(ink);
    }
    b.c.oval(100, 100, 40, 34).fill(ink);
}

static void drops(Brush& b) {
    constexpr double spots[][3] = {{100, 60, 1}, {56, 96, 0.7}, {146, 104, 0.8}, {88, 146, 0.6}, {124, 166, 0.45}};
    for (auto& s : spots) {
        // The third number is the scale. It does not touch the fall, which is 6 a frame for large
        // and small drops alike.
        auto place = b.c.at(s[0], s[1] + b.frame * 6, s[2]);
        b.c.shape("M0 -44 C10 -18 26 -6 26 12 C26 40 -26 40 -26 12 C-26 -6 -10 -18 0 -44 Z");
        b.solid(3);
        b.c.shape("M-14 10 Q-14 24 -4 28").line(fade(Pale, 0.8), 4);
    }
}

// Outline and vein have to be made around the same origin, as both are shifted, scaled and turned
// together.
static void scattered(Brush& b, std::string_view shape, std::string_view vein, int count) {
    for (int i = 0; i < count; i++) {
        // The remainders spread the pieces and bring those that run out of range back at the other
        // side. Piece 2 has x = 26 + 143 = 169 in frame 1, and in frame 2, where 152 wraps to 2, x
        // = 28.
        double x = 26 + (i * 67 + b.frame * 9) % 150, y = 24 + (i * 43 + b.frame * 12) % 156;
        // Sizes go round through 0.5, 0.72 and 0.94, and half a radian a frame makes the pieces
        // tumble.
        auto place = b.c.at(x, y, 0.5 + i % 3 * 0.22, i * 1.7 + b.frame * 0.5);
        b.c.shape(shape);
        b.solid(2.5);
        b.c.shape(vein).line(fade(dark(b.color, 0.4), 0.7), 2);
    }
}

static void petals(Brush& b) { scattered(b, "M0 -26 C18 -20 22 6 0 26 C-22 6 -18 -20 -4 -24 L0 -16 Z", "M0 20 Q2 4 0 -10", 9); }
static void leaves(Brush& b) {
    scattered(b, "M0 -32 C22 -14 18 16 0 32 C-18 16 -22 -14 0 -32 Z", "M0 30 L0 -24 M0 -6 L10 -14 M0 8 L-10 0", 8);
}
static void feathers(Brush& b) {
    scattered(b, "M0 -42 C20 -26 16 8 4 26 L0 44 L-4 26 C-16 8 -20 -26 0 -42 Z", "M0 42 L0 -34 M0 -4 L12 -12 M0 8 L-12 0", 6);
}

static void healing(Brush& b) {  // strokes that rise, with young leaves
    for (int i = 0; i < 5; i++) {
        // Four frames of 14 make 56, the whole span, so the last frame runs on into the first
        // without a jump. Stroke 1 is lifted by 37, 51, 9 and 23, and then by 37 again.
        double x = 30 + i * 35, lift = (i * 37 + b.frame * 14) % 56;
        auto place = b.c.at(x, 150 - lift, 0.9 - i % 2 * 0.25, 0);
        b.c.sweep("M0 44 Q6 10 0 -30", {16, fade(b.color, 0.8), uint32_t(i + 1), 0, 1, 0, 0.7});
        b.c.shape("M0 -26 C-24 -30 -28 -50 -26 -56 C-8 -54 0 -42 0 -26 C0 -42 8 -54 26 -56 C28 -50 24 -30 0 -26 Z");
        b.solid(2.5);
    }
}

static void pillar(Brush& b) {  // light from above
    {
        // Within this scale the beam is a box of 2 x 1 with a glow of radius 1, which comes out
        // 128 wide and 174 high. The braces end the scale, or the strokes below would be stretched
        // by it.
        auto beam = b.c.at(100, 176, 64, 174, 0);  // softer to the sides and upwards
        b.c.box(-1, -1, 2, 1).glow(fade(light(b.color, 0.45), 0.85), fade(light(b.color, 0.6), 0), 0, 0, 1);
    }
    for (int i = 0; i < 4; i++) {
        auto place = b.c.at(62 + i * 25 + b.frame % 2 * 4, 176);
        // The frame is part of the seed, so the strokes flicker from frame to frame.
        b.c.sweep("M0 0 L0 -170", {12, fade(i % 2 ? Pale : b.color, 0.8), uint32_t(i + b.frame), 0.6, 1, 0, 0.9});
    }
    b.c.oval(100, 176, 78, 18).glow(fade(Pale, 0.9), fade(b.color, 0), 100, 176, 78);
    b.c.oval(100, 176, 62, 14).line(fade(dark(b.color, 0.5), 0.7), 4).line(light(b.color, 0.5), 2);
}

static void rays(Brush& b) {  // behind someone great
    b.halo(100, 100, 100, 0.7);
    for (int i = 0; i < 16; i++) {
        auto ray = b.c.at(100, 100, 1, i * Turn / 16 + b.frame * Turn / 64);
        // Odd rays are slim and reach 98; even ones are broad, end at 80 and are lighter.
        b.c.shape(i % 2 ? "M-5 -30 L0 -98 L5 -30 Z" : "M-7 -30 L0 -80 L7 -30 Z").fill(fade(light(b.color, i % 2 ? 0.25 : 0.55), 0.8));
    }
}

static void sparks(Brush& b) {
    for (int i = 0; i < 11; i++) {
        // 2.4 radians is close to the golden angle, and with a distance that grows as a square
        // root it spreads the stars evenly, the last at about 82 from the middle. The final factor
        // makes them twinkle: over four frames each star has 0.625 twice and 0.875 twice.
        double angle = i * 2.4, far = 26 * std::sqrt(i), s = (0.45 + i * 5 % 7 * 0.1) * (1 - std::abs((i + b.frame) % 4 - 1.5) * 0.25);
        auto place = b.c.at(100 + std::cos(angle) * far, 100 + std::sin(angle) * far, s);
        b.c.shape("M0 -28 Q3 -3 28 0 Q3 3 0 28 Q-3 3 -28 0 Q-3 -3 0 -28 Z")
            .line(fade(dark(b.color, 0.6), 0.8), 5)
            .fill(light(b.color, 0.65));
    }
}

static void sound(Brush& b) {  // waves from a string, a flute or a drum
    for (int i = 0; i < 4; i++) {
        // The waves travel to the left, 5 a frame. Each stands 34 further on than the one before
        // and is larger by 0.17.
        auto place = b.c.at(150 - i * 34 - b.frame * 5, 100, 0.45 + i * 0.17);
        b.stroke("M20 -84 Q-34 0 20 84", 18, 0.7);
    }
}

static void heart(Brush& b) {
    for (int i = 0; i < 3; i++) {
        constexpr double spots[][3] = {{104, 84, 1}, {48, 138, 0.5}, {156, 148, 0.42}};
        // The third number is the scale; all hearts rise by 4 a frame, whatever their size.
        auto place = b.c.at(spots[i][0], spots[i][1] - b.frame * 4, spots[i][2]);
        b.c.shape("M0 62 C-76 12 -62 -56 -26 -56 C-8 -56 0 -40 0 -30 C0 -40 8 -56 26 -56 C62 -56 76 12 0 62 Z");
        b.solid(4);
        b.c.shape("M-38 -20 Q-36 -40 -22 -42").line(fade(Pale, 0.8), 6);
    }
}

static void ghost(Brush& b) {  // a soul that wanders as a flame
    // Moves the face alone: with the 0.4 below it stands 0, 4, 0 and -4 from the middle in the
    // four frames, while the flame keeps its place.
    double sway = std::sin(b.frame * Turn / 4) * 10;
    b.halo(100, 120, 90, 0.5);
    b.c.shape("M100 188 C44 188 30 142 48 112 C62 92 96 84 106 62 C114 44 108 26 96 12 C140 26 146 60 140 82 C168 104 172 188 100 188 Z");
    b.solid(4);
    auto face = b.c.at(100 + sway * 0.4, 136);
    b.c.shape("M-34 -8 C-30 -34 30 -34 34 -8 C34 20 14 38 0 38 C-14 38 -34 20 -34 -8 Z")
        .line(fade(dark(b.color, 0.7), 0.8), 5)
        .fill(Pale, light(b.color, 0.6));
    b.c.shape("M-24 -6 Q-12 -14 -6 -2 Q-16 6 -24 -6 Z M24 -6 Q12 -14 6 -2 Q16 6 24 -6 Z")
        .fill(Ink)
        .shape("M-8 20 Q0 16 8 20")
        .line(Lacquer, 4)
        .circle(0, -18, 3.5)
        .fill(Cinnabar);
}

static void eye(Brush& b) {
    b.halo(100, 100, 98, 0.45);
    b.c.shape("M8 100 Q100 10 192 100 Q100 190 8 100 Z").line(Ink, 12).fill(Pale, light(b.color, 0.6));
    // The glow starts at 92, 88 instead of the middle, towards the white spot, so that the light
    // seems to come from the upper left.
    b.c.circle(100, 100, 42)
        .line(Ink, 6)
        .glow(light(b.color, 0.3), dark(b.color, 0.3), 92, 88, 46)
        .oval(100, 100, 10, 34)
        .fill(Ink)
        .circle(84, 82, 9)
        .fill(Pale);
}

static void dragon(Brush& b) {
    auto whole = b.c.at(4, 5, 0.97);
    b.stroke("M182 22 C150 -4 102 18 112 62 C122 104 186 100 178 144 C168 186 104 184 78 140", 40, 0.4, 0.05, 0.8);
    constexpr double fins[][3] = {{146, 12, 0.1}, {106, 44, -1.4}, {142, 76, 2.9}, {180, 112, 0.9}, {158, 174, 2.4}, {114, 172, 3.3}};
    // A fin is its x, its y and its turn. Fins go over the body but before the head, which is
    // drawn on top.
    for (auto& f : fins) {
        auto place = b.c.at(f[0], f[1], 0.8, f[2]);
        b.c.shape("M-12 5 Q-4 -6 4 -24 Q12 -8 12 7 Z").line(dark(b.color, 0.75), 5).fill(Gold);
    }
    // Lies near 78, 140, where the stroke of the body ends, and covers that end. The mane and the
    // horns come before the skull, so that it hides their roots.
    auto head = b.c.at(64, 116, 1.1, -0.12);
    for (auto lock : {"M18 -10 C38 -16 46 -34 66 -34", "M24 2 C46 0 54 -12 74 -8", "M22 14 C40 22 54 16 68 26"})
        b.c.sweep(lock, {17, dark(b.color, 0.7), 2, 0.9, 1, 0, 0.4}).sweep(lock, {10, Gold, 2, 0.9, 1, 0, 0.5});
    b.c.shape("M6 -20 L22 -56 M16 -42 L34 -52 M12 -30 L-2 -46").line(Ink, 11).line(rgb(0xE8CF9A), 5.5);
    b.c.shape("M-34 10 L-6 8 L-14 18 Z").fill(Lacquer);
    b.c.shape(
        "M32 0 C28 -20 10 -28 -4 -20 C-12 -12 -22 -12 -32 -18 C-44 -24 -54 -14 -50 -4 C-48 2 -40 2 -32 3 L-6 7 C-14 12 -26 15 -38 13 C-34 24 -18 26 -4 24 C14 28 34 24 32 0 Z");
    b.solid(3.5);
    b.c.shape("M-40 2 L-36 10 L-33 3 Z M-26 4 L-23 11 L-19 5 Z")
        .fill(Pale)
        .shape("M-44 -10 Q-40 -14 -37 -9 M14 -8 Q22 2 14 14")
        .line(dark(b.color, 0.7), 3);
    b.c.oval(-2, -8, 7, 6).line(Ink, 4).fill(Gold).circle(-4, -8, 2.4).fill(Ink).shape("M-12 -16 Q-2 -22 10 -14").line(Ink, 4.5);
    b.c.sweep("M-46 -4 C-64 8 -40 30 -58 48", {6, Gold, 4, 0.8, 1, 0, 0}).sweep("M-12 24 Q-20 42 -8 56", {12, Gold, 5, 0.8, 1, 0, 0.5});
}

static void phoenix(Brush& b) {
    // Tail and wings come first, so that the body drawn after them hides where their strokes
    // begin.
    b.stroke("M112 104 C150 120 176 150 196 190", 24, 0.8, 0.8, 0);
    b.stroke("M108 108 C130 140 138 166 140 196", 20, 0.8, 0.8, 0);
    b.stroke("M112 90 C132 40 168 14 196 12", 46, 0.7, 0.7, 0);
    b.stroke("M92 92 C70 50 40 30 8 40", 42, 0.7, 0.7, 0);
    b.c.shape("M58 84 C52 66 70 58 80 70 C98 78 122 88 124 106 C112 124 84 116 74 96 Q66 90 58 84 Z");
    b.solid(3.5);
    b.c.shape("M60 74 L40 78 L58 86 Z").line(Ink, 4).fill(Gold).circle(68, 72, 3).fill(Ink);
    b.c.sweep("M74 64 Q84 44 100 44", {8, Gold, 3, 0.8, 1, 0.2, 0.2}).sweep("M70 62 Q72 46 84 36", {8, Gold, 4, 0.8, 1, 0.2, 0.2});
}

static void thing(Brush& b) {  // something that is thrown or falls
    b.halo(100, 100, 96, 0.4);
    // The sign is the name of an item here, not a character to write. This shift and scale take a
    // square of 100 to 20 up to 180, which leaves an equal margin on each side.
    auto place = b.c.at(20, 20, 1.6);
    drawItem(b.c, b.sign, 0, b.color);
}

// ---- From a name to its picture

constexpr Color Fire = rgb(0xD9622B), Frost = rgb(0x6FB4D8), Flash = rgb(0xE8C24A), Gale = rgb(0x9CC4B0), Venom = rgb(0x6C9A4A),
                Rose = rgb(0xD9808A), Violet = rgb(0x8656A4);

// A row of the table. words holds names parted by single spaces, the first of which effectWord
// gives out. paint has to cope with frames 0 to 3.
struct Kind {
    std::string_view words;
    void (*paint)(Brush&);
    Color color;
    std::string_view sign = {};
};
// clang-format off
static const Kind kinds[] = {
    {"burst hit shouji baoji zhongji baofa", burst, Gold}, {"slash dao zhan phyattack daoguang", slash, rgb(0xB9D0D6)}, {"cross shizi luanwu", cross, Cinnabar},
    {"claw zhua sizhua", claw, rgb(0xC8402C)}, {"thrust qiang ci tuci longdan", thrust, rgb(0x9FC4D8)}, {"arrow jian gongjian", arrow, Lacquer}, {"javelin", javelin, Lacquer},
    {"volley jianyu wanjian", volley, Lacquer}, {"sword feijian jianqi", flyingSword, Azurite}, {"rock stone shi luoshi tu", rock, rgb(0x8C8070)},
    {"flame fire huo ran shao jiuqi", flame, Fire}, {"ice bing dong frost xue", ice, Frost}, {"bolt lei dian shandian shandianzi mabi", bolt, Flash},
    {"wind feng baofeng fengren", wind, Gale}, {"whirl xuanfeng longjuan", whirl, Gale}, {"mist wu du", mist, Venom}, {"smoke yan chen zhadan", smoke, rgb(0x9C9488)},
    {"water shui lang bolang", water, Azurite}, {"ring quan guangquan huan", ring, Gold}, {"shock zhen zhenbo chongji doudong", shock, Ochre},
    {"shield dun hudun judun fangcunhe", shield, Gold}, {"immune mianyi mianyiwuli", shield, Gold, "免"}, {"absorb xishou xishouwuli gudingzhi", shield, Azurite, "御"},
    {"ward mianyifashu xishoufashu", shield, Violet, "法"}, {"drain xixue", shield, Cinnabar, "减"}, {"rune fazhen zhenfa", rune, Violet, "阵"},
    {"silence chenmo", rune, rgb(0x5E6E8C), "默"}, {"stun hunmi", rune, Gold, "眩"}, {"seal fengyin fenyin", rune, Violet, "封"}, {"weak xuruo", rune, Ash, "弱"},
    {"curse zuzhou", rune, rgb(0x7A3B5E), "咒"}, {"poison zhongdu", rune, Venom, "毒"}, {"sprout zhongzi", sprout, Jade},
    {"fear zhanli weiya", rune, rgb(0x5A4A5E), "栗"}, {"taunt chaofeng", rune, Cinnabar, "怒"}, {"charm fu zhouwen", charm, Gold, "天"}, {"taiji bagua yinyang", taiji, Gold},
    {"chain suoding suo lock", lock, rgb(0x9AA2A6)}, {"splash mo ink die", splash, Ink}, {"blood zhongshang liuxue xue_bao canfei", drops, Lacquer},
    {"petal hua taohua huaban", petals, Rose}, {"leaf ye luoye", leaves, Jade}, {"feather yu yumao heyu", feathers, Parchment},
    {"heal jiaxue zhiliao huifu", healing, Jade}, {"pillar guang guangzhu juexing shengguang", pillar, Gold}, {"rays beihouguangxiao shanguang halo", rays, Gold},
    {"spark xing shan guangxiao liuguang", sparks, Gold}, {"sound yin qinyin gu hao", sound, Violet}, {"heart meihuo aixin", heart, Rose}, {"ghost hun gui yehun chuisi", ghost, rgb(0x86A8A0)},
    {"eye yan_jing yanjing tong", eye, Violet}, {"dragon long qinglong yanlong", dragon, Jade}, {"phoenix huang feng_huang zhuque niao", phoenix, Fire},
    {"coin jinbi qian huobi", thing, Gold, "_coin_"}, {"bomb zhalei", thing, Ink, "_bomb_"}, {"wine jiu", thing, Lacquer, "_wine_"}, {"yuxi", thing, Jade, "_seal_"},
};
// clang-format on

}

int effectCount() { return std::size(kinds); }
// For a row with one word, such as javelin, find gives npos and substr takes the whole text. i has
// to be from 0 to effectCount() - 1.
std::string_view effectWord(int i) { return kinds[i].words.substr(0, kinds[i].words.find(' ')); }

// Of the names found in words, the one that ends furthest to the right wins: in fire_shield, fire
// ends at 4 and shield at 11, so the shield is taken. The comparison is strict, so at equal ends
// the earlier row stays; with no match the first row, burst, is the answer.
static const Kind& kindOf(std::string_view words) {
    const Kind* best = &kinds[0];
    size_t last = 0;
    for (const Kind& kind : kinds)
        for (size_t from = 0; from < kind.words.size();) {
            // min turns the npos after a row's last name into the end of the text; from then steps
            // past that end and the loop stops.
            size_t to = std::min(kind.words.find(' ', from), kind.words.size()), at = findWord(words, kind.words.substr(from, to - from));
            if (at != words.npos && at + to - from > last) {
                best = &kind;
                last = at + to - from;
            }
            from = to + 1;
        }
    return *best;
}

Color effectColor(std::string_view name) {
    std::string words = wordsOf(name);
    constexpr std::pair<std::string_view, Color> tints[] = {
        {"_red", Cinnabar}, {"_hongse", Cinnabar}, {"_blue", Azurite},    {"_green", Jade},      {"_yellow", Gold},
        {"_gold", Gold},    {"_purple", Violet},   {"_white", Parchment}, {"_baise", Parchment}, {"_black", Soot},
        {"_heise", Soot},   {"_orange", Fire},     {"_pink", Rose}};
    Color color = kindOf(words).color;
    // There is no break, so the tint that stands latest in the table wins, whatever the order in
    // the name: with _blue and _red both present it is Azurite.
    for (auto& [word, tint] : tints)
        if (words.find(word) != words.npos) color = tint;
    return color;
}

void drawEffect(Canvas& c, std::string_view name, int frame) {
    // The reference points into the static table, not into the temporary words, so it stays valid
    // after this line.
    const Kind& kind = kindOf(wordsOf(name));
    Color color = effectColor(name);
    // The seed comes from the row's words, so the frames of one kind start from the same draws and
    // differ only by what the frame changes. frame & 3 lets a running counter be passed: 5 draws
    // as 1.
    Brush brush{c, color, frame & 3, kind.sign, Dice(hashOf(kind.words))};
    kind.paint(brush);
}

Picture effectArt(std::string_view words, int frame, int size) {
    return painted(size, size, [&](Canvas& c) {
        // Leaves 4 percent free on each side: at a size of 100 the origin moves to 4 and the 200
        // units become 92.
        auto place = c.at(size * 0.04, size * 0.04, size * 0.92 / 200);  // what whirls and spreads needs room
        drawEffect(c, words, frame);
    });
}

Ref<Texture> effectSketch(std::string_view words, int frame, int size) {
    static std::map<std::tuple<std::string, int, int>, Ref<Texture>> all;
    // Makes an empty entry if there is none, which the next line fills. Because of frame & 3 in
    // the key, frames 1 and 5 share a texture.
    auto& texture = all[{std::string(words), frame & 3, size}];
    // The words are copied into the lambda because the painting can come later, when the caller's
    // text may be gone.
    if (!texture) texture = Texture::of(size, size, [name = std::string(words), frame, size] { return effectArt(name, frame, size); });
    return texture;
}
