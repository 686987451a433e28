// The game's name, written with a brush: 一卷三国, the three kingdoms on one scroll.
#include "art.h"
#include "name.h"

namespace painters {

namespace {

struct Stroke { std::string_view path; double head, body, tail; };       // in a box of 100 x 100, in the order in which it is written
constexpr Stroke yi[] = {{"M6 56 Q46 46 94 52", 1.1, 0.7, 1.05}};
constexpr Stroke juan[] = {
    {"M28 4 Q34 10 37 18", 0.5, 0.8, 0.9}, {"M70 2 Q66 12 57 19", 1, 0.7, 0.2}, {"M22 28 Q50 22 80 25", 0.9, 0.55, 0.9}, {"M6 46 Q50 37 96 42", 1, 0.6, 1},
    {"M50 10 Q48 44 4 70", 1, 0.8, 0.05}, {"M54 42 Q68 58 98 68", 0.4, 1, 0.9}, {"M34 62 Q50 58 66 60", 0.8, 0.5, 0.9}, {"M66 59 Q66 70 60 78", 0.9, 0.7, 0.2},
    {"M35 62 Q33 76 35 86 Q40 94 74 92 Q82 90 82 76", 0.9, 0.8, 0.15}};
constexpr Stroke san[] = {{"M22 22 Q50 14 80 18", 1.05, 0.65, 1}, {"M28 51 Q50 45 74 48", 0.95, 0.6, 0.9}, {"M2 84 Q46 73 99 80", 1.2, 0.75, 1.15}};
constexpr Stroke guo[] = {
    {"M17 12 Q14 50 18 94", 1.1, 0.8, 0.9}, {"M15 16 Q50 8 86 12", 0.8, 0.6, 1.1}, {"M86 11 Q84 52 85 94", 1.2, 0.9, 0.9}, {"M87 92 Q80 93 71 84", 1.2, 0.7, 0}, {"M32 33 Q50 28 70 30", 0.8, 0.5, 0.8}, {"M34 51 Q50 47 67 49", 0.75, 0.5, 0.75},
    {"M51 31 Q50 52 50 70", 0.8, 0.65, 0.8}, {"M29 72 Q50 67 73 70", 0.85, 0.55, 0.9}, {"M60 54 Q66 58 69 65", 0.3, 0.7, 0.8}, {"M18 90 Q50 85 84 88", 0.7, 0.55, 0.8}};

// N comes from the array, so each letter may have its own number of strokes. The seed starts
// afresh on each call and grows by 7, so a stroke gets the same one in both passes, 18 for the
// first.
template <size_t N> void write(Canvas& c, const Stroke (&strokes)[N], double width, Color color, double dry) {
    uint32_t seed = 11;
    for (const Stroke& s : strokes) c.sweep(s.path, {width, color, seed += 7, s.head, s.body, s.tail, dry});
}

}

void logo(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 620.0, n.height / 300.0, 0);
    c.circle(222, 128, 112).glow(fade(Cinnabar, 0.5), fade(Cinnabar, 0), 222, 128, 150);
    c.circle(222, 128, 98).fill(light(Cinnabar, 0.08), Lacquer);
    // Both letters go into one pass, so that the pale edge of the second cannot cover the ink of
    // the first. The factor 0.86 makes up for guo's larger scale: 0.86 x 2.5 = 2.15, against 2.2
    // for san.
    auto both = [&](double width, Color color, double dry) {
        { auto letter = c.at(116, 34, 2.2, 2.26, 0); write(c, san, width, color, dry); }
        { auto letter = c.at(346, 22, 2.5, 2.42, 0); write(c, guo, width * 0.86, color, dry); }
    };
    // Pale and 7 wider first, then the ink: what the second pass leaves uncovered is the edge that
    // sets the letters off from the red disc.
    both(23, fade(Chalk, 0.9), 0);
    both(16, Ink, 0.55);
    // The panel has to hold both small letters, whose boxes run from 74 to 130 and from 140 to
    // 202.
    c.shape("M26 62 L58 58 L98 60 L100 120 L97 222 L60 226 L24 223 L27 140 Z").line(fade(Chalk, 0.85), 5).fill(Lacquer).shape("M33 70 L91 68 L90 215 L33 216 Z").line(fade(Chalk, 0.85), 2);
    { auto letter = c.at(38, 74, 0.48, 0.56, 0); write(c, yi, 17, Chalk, 0.1); }
    { auto letter = c.at(36, 140, 0.53, 0.62, 0); write(c, juan, 13, Chalk, 0.1); }
}

}
