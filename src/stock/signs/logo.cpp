// The game's name, written with a brush: 一卷三国, the three kingdoms on one scroll.
#include "stock/art.h"
#include "stock/brush/name.h"

namespace painters {

namespace {

// Paints the logo on a layout of 620 x 300 units that is stretched to the picture: first the
// scroll, then sun and hills on its paper, the two rods, and at last the writing. Each character
// is a table of strokes, which write sends to the brush one after the other, so a later stroke
// lies over an earlier one. The two large characters are in ink on the paper, the two small ones
// in chalk on a lacquer label.
struct Stroke {  // in a box of 100 x 100, in the order in which it is written
    std::string_view path;
    // One width serves a whole character, so these three are what sets the thickness of one stroke
    // apart from another.
    double head, body, tail;
};
constexpr Stroke yi[] = {{"M6 56 Q46 46 94 52", 1.1, 0.7, 1.05}};
constexpr Stroke juan[] = {
    {"M28 4 Q34 10 37 18", 0.5, 0.8, 0.9},
    {"M70 2 Q66 12 57 19", 1, 0.7, 0.2},
    {"M22 28 Q50 22 80 25", 0.9, 0.55, 0.9},
    {"M6 46 Q50 37 96 42", 1, 0.6, 1},
    {"M50 10 Q48 44 4 70", 1, 0.8, 0.05},
    {"M54 42 Q68 58 98 68", 0.4, 1, 0.9},
    {"M34 62 Q50 58 66 60", 0.8, 0.5, 0.9},
    {"M66 59 Q66 70 60 78", 0.9, 0.7, 0.2},
    {"M35 62 Q33 76 35 86 Q40 94 74 92 Q82 90 82 76", 0.9, 0.8, 0.15}};
constexpr Stroke san[] = {
    {"M22 22 Q50 14 80 18", 1.05, 0.65, 1}, {"M28 51 Q50 45 74 48", 0.95, 0.6, 0.9}, {"M2 84 Q46 73 99 80", 1.2, 0.75, 1.15}};
constexpr Stroke guo[] = {
    {"M17 12 Q14 50 18 94", 1.1, 0.8, 0.9},  {"M15 16 Q50 8 86 12", 0.8, 0.6, 1.1},    {"M86 11 Q84 52 85 94", 1.2, 0.9, 0.9},
    {"M87 92 Q80 93 71 84", 1.2, 0.7, 0},    {"M32 33 Q50 28 70 30", 0.8, 0.5, 0.8},   {"M34 51 Q50 47 67 49", 0.75, 0.5, 0.75},
    {"M51 31 Q50 52 50 70", 0.8, 0.65, 0.8}, {"M29 72 Q50 67 73 70", 0.85, 0.55, 0.9}, {"M60 54 Q66 58 69 65", 0.3, 0.7, 0.8},
    {"M18 90 Q50 85 84 88", 0.7, 0.55, 0.8}};

template <size_t N> void write(Canvas& c, const Stroke (&strokes)[N], double width, Color color, double dry) {
    // A fixed start makes the logo come out alike each time, while the step of 7 gives the strokes
    // of a character different seeds: 18, 25, 32 and so on.
    uint32_t seed = 11;
    for (const Stroke& s : strokes) c.sweep(s.path, {width, color, seed += 7, s.head, s.body, s.tail, dry});
}

}

void logo(Canvas& c, const Name& n) {  // an unrolled scroll, so that it can be read on any ground
    auto place = c.at(0, 0, n.width / 620.0, n.height / 300.0, 0);
    c.shape("M34 40 L586 40 L586 262 L34 262 Z")
        .shade(0.5, 5)
        .fill(rgb(0x6E4A2C))
        .shape("M34 50 L586 50 L586 252 L34 252 Z")
        .fill(light(Parchment, 0.45), Parchment)
        .grain(0.12)
        .line(Gold, 2.4);
    {
        // Holds the sun and the hills inside the paper until the block ends. The glow reaches up
        // to 138 - 96 = 42, above the paper's edge at 51, and would otherwise spill over it; the
        // rods must come after the block or they would be cut as well.
        auto paper = c.shape("M34 51 L586 51 L586 251 L34 251 Z").inside();
        c.circle(252, 138, 96)
            .glow(fade(Cinnabar, 0.45), fade(Cinnabar, 0), 252, 138, 130)
            .circle(252, 140, 84)
            .fill(light(Cinnabar, 0.08), Lacquer);
        c.shape(
             "M34 251 L34 214 Q70 196 104 216 Q150 190 190 226 L240 238 L330 234 Q370 206 404 224 Q450 186 498 214 Q540 190 586 206 L586 251 Z")
            .fill(fade(Azurite, 0.32), fade(Azurite, 0.06));
    }
    for (double x : {20.0, 584.0}) {
        // Each rod laps 2 units over the paper's edge. Its knobs touch it at 22 and at 22 + 258 =
        // 280, so a change of length has to move them too.
        c.box(x, 22, 16, 258).line(Ink, 6).fill(light(Lacquer, 0.1), dark(Lacquer, 0.3)).box(x + 3, 26, 3, 250).fill(fade(Chalk, 0.3));
        for (double y : {12.0, 280.0}) c.box(x - 2, y, 20, 10).line(Ink, 5).fill(light(Gold, 0.2), dark(Gold, 0.2));
    }
    {
        auto letter = c.at(160, 54, 1.86, 1.86, 0);
        write(c, san, 17, Ink, 0.55);
    }
    {
        auto letter = c.at(370, 50, 1.9, 1.9, 0);
        write(c, guo, 14.5, Ink, 0.5);
    }
    c.shape("M62 76 L92 72 L132 74 L134 140 L131 230 L94 233 L60 231 L63 150 Z")
        .fill(Lacquer)
        .shape("M69 83 L125 82 L124 223 L69 224 Z")
        .line(fade(Chalk, 0.85), 2);
    {
        // Scaled to 48 x 52 units, and the character below to 53 x 60, so that both stay within
        // the thin frame from 69 to 125.
        auto letter = c.at(73, 86, 0.48, 0.52, 0);
        write(c, yi, 17, Chalk, 0.1);
    }
    {
        auto letter = c.at(71, 150, 0.53, 0.6, 0);
        write(c, juan, 13, Chalk, 0.1);
    }
}

}
