// Small signs: digits, stars, arrows, seals of rank, dots.
#include "items.h"
#include "rules/player/qoHeadBorderTable.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace painters {

// Paints small signs from a few plain shapes. A painter reads words or the number in the file name
// to choose colour and variant, fits a fixed layout to the file's size, mostly with at(), and
// paints from back to front. The named object from at() holds its scale until the block ends, so
// in a loop each turn starts again from the outer scale. The painters share nothing but the canvas
// they are given and some constants; stage, badge and unknown borrow a whole thing from drawItem.
constexpr Color PaleGold = rgb(0xFDEBBE), Violet = rgb(0x8656A4);

// One row of equal glyphs from "+" on: 15 for numbers over heads (to "9"), 19 where %, 万 and ? follow as ";", "<" and "=".
void digits(Canvas& c, const Name& n) {
    // The place in the list is the character's code less that of "+": "0" is 48 - 43 = 5. A glyph
    // put in or taken out would shift all that follow.
    constexpr const char* glyphs[] = {"+", ",", "-", ".", "/", "0", "1", "2", "3", "4", "5", "6", "7", "8", "9", ":", "%", "万", "?"};
    Color top =
        pick(n, {{"green", rgb(0x9BE08A)}, {"red", rgb(0xFF8A6A)}, {"purple", rgb(0xD8A8F0)}, {"white", Chalk}, {"orange", rgb(0xFFD080)}},
             rgb(0xFFE49A));
    // The lower colour of the same glyphs. It has the same words as the upper one, and a word
    // added to one list alone would pair its colour with the other list's default.
    Color foot = pick(
        n,
        {{"green", rgb(0x4FA850)}, {"red", rgb(0xD63A22)}, {"purple", rgb(0x9A5CC0)}, {"white", rgb(0xD8CBB0)}, {"orange", rgb(0xE8701E)}},
        rgb(0xE09A2A));
    int count = n.has("bubble/") ? 15 : 19;
    // The width of a cell stays a fraction, so that the row fills the picture exactly even when it
    // can't be divided by the count.
    double w = double(n.width) / count, s = n.height / 42.0;
    for (int i = 0; i < count; i++) {
        // Index 16 is the percent sign, squeezed to 0.72 of its width; index 17, the 万, gets a
        // smaller size below. Both are wide glyphs in cells no wider than the others.
        auto cell = c.at(i * w + w / 2, n.height / 2.0, i == 16 ? s * 0.72 : s, s, 0);
        c.text(glyphs[i], 0, 0, {.size = i == 17 ? 25.0 : 38.0, .color = top, .outline = 2.6, .face = Face::Print, .foot = foot});
    }
}

constexpr std::string_view Star = "M50 4 L64 35 L97 39 L72 61 L79 94 L50 77 L21 94 L28 61 L3 39 L36 35 Z";

void star(Canvas& c, const Name& n) {
    auto place = c.at(n.width * 0.035, n.height * 0.03, n.width * 0.0093, n.height * 0.0093, 0);  // room for the outline
    // Grey is tested first, so a grey star stays grey even when its name has "Awake".
    Color color = n.state == State::Grey ? Ash : n.has("Awake") ? rgb(0xD8452C) : Gold;
    if (n.has("half")) {
        c.shape(Star).line(Ink, 11).fill(light(Ash, 0.2), dark(Ash, 0.25));
        // From here on only the left half takes paint: the whole star is already there in ash with
        // its outline, and the colour goes over one side. The return leaves out the gleam.
        auto left = c.box(0, 0, 50, 100).inside();
        c.shape(Star).fill(light(color, 0.45), dark(color, 0.15));
        return;
    }
    c.shape(Star).line(Ink, 11).fill(light(color, 0.45), dark(color, 0.15));
    c.shape("M50 16 L57 42 L50 50 L40 41 Z").fill(fade(Chalk, 0.5));
}

void redDot(Canvas& c, const Name& n) {
    double r = n.width / 2.0;
    // The sizes are in pixels: 3 are left free around the dot for its shadow, and the white rim is
    // 5.5 - 3 = 2.5 wide.
    c.circle(r, r, r - 3).shade(0.4, 2).fill(Chalk).circle(r, r, r - 5.5).fill(rgb(0xD8381F));
}

void glow(Canvas& c, const Name& n) {
    double x = n.width / 2.0, y = n.height / 2.0, r = std::min(x, y);
    Color color =
        pick(n, {{"blue", rgb(0x8AD0F0)}, {"mp", rgb(0x8AD0F0)}, {"red", rgb(0xF06A40)}, {"warn", rgb(0xF06A40)}, {"green", rgb(0x9AE0A0)}},
             rgb(0xFFE09A));
    c.circle(x, y, r).glow(fade(color, 0.85), fade(color, 0), x, y, r);
    // One unit is now the radius of the glow, so the rays below run from 0.2 to 1 at any size.
    auto centre = c.at(x, y, r);
    for (int i = 0; i < 12; i++) {
        auto ray = c.at(0, 0, 1, i * std::numbers::pi / 6);
        // Rays with an odd number fade out at 0.95 and the others at 0.7, which makes long and
        // short ones alternate.
        c.shape("M-0.05 -0.2 L0 -1 L0.05 -0.2 Z").glow(fade(Chalk, 0.5), fade(color, 0), 0, 0, i % 2 ? 0.95 : 0.7);
    }
}

void arrow(Canvas& c, const Name& n) {
    bool up = n.stem.find("up") != n.stem.npos, down = n.stem.find("down") != n.stem.npos, left = n.stem.find("left") != n.stem.npos;
    Color color = down ? Cinnabar : n.has("rank_up") || n.has("arena_up") ? rgb(0x3F9A6E) : Gold;
    // The shape points to the right and y grows downwards, so minus half a pi turns it up, plus
    // half a pi down and a whole pi to the left. A stem without these words leaves it pointing
    // right.
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 100.0, (up ? -0.5 : down ? 0.5 : left ? 1 : 0) * std::numbers::pi);
    c.shape("M-40 -14 L4 -14 L-4 -38 L42 0 L-4 38 L4 14 L-40 14 Q-30 0 -40 -14 Z").line(Ink, 9).fill(light(color, 0.2), dark(color, 0.2));
}

void tick(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    // For "success" the tick is jade with a pale edge of 8; otherwise it is lacquer, and a width
    // of 0.01 leaves practically no edge.
    c.shape("M14 50 Q28 56 40 80 Q56 36 92 12 Q62 50 46 94 Q38 96 34 92 Q26 66 14 50 Z")
        .line(fade(Chalk, 0.8), n.has("success") ? 8 : 0.01)
        .fill(n.has("success") ? Jade : Lacquer);
}

void cross(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    // The two strokes differ in width, seed and dryness, so that neither looks like the other one
    // mirrored.
    c.sweep("M16 18 Q50 46 84 86", {24, Lacquer, 4, 0.7, 1, 0.3, 0.3}).sweep("M86 14 Q48 50 18 86", {26, Lacquer, 6, 0.7, 1, 0.2, 0.4});
}

void warning(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    Color color = n.has("error") ? rgb(0xD8381F) : Gold;
    c.shape("M50 8 L96 88 L4 88 Z").line(Ink, 11).fill(light(color, 0.25), dark(color, 0.1));
    c.shape("M45 36 L55 36 L53 64 L47 64 Z").fill(Ink).line(Ink, 3).circle(50, 76, 5).fill(Ink);
}

void check(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    c.plate(6, 6, 88, 88, 10).fill(light(Parchment, 0.3)).line(Bronze, 6);
}

void plus(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0);
    // One path is drawn three times, each line thinner than the last: 24 for the dark edge, 14 for
    // the body, 4 for the gleam. A weight of 0 or 1 makes mix give one of its two colours pure.
    c.shape("M50 22 L50 78 M22 50 L78 50").line(Ink, 24).line(mix(Jade, Gold, n.has("train") ? 0 : 1), 14).line(fade(PaleGold, 0.6), 4);
}

// Points that a hero gathers in battle: a bead in his own colour, with a sign of what the texts of his skills call them.
void orb(Canvas& c, const Name& n) {
    struct Bead {
        std::string_view word;
        Color color;
        std::string_view sign;
    };
    // The first word found decides. "red" and "green" stand last, so that a more particular word
    // in the same name goes before a plain colour.
    constexpr Bead beads[] = {
        {"dongbai", rgb(0xD0708C), "怨"},  // before "bai"
        {"hei", Soot, ""},
        {"bai", Parchment, ""},
        {"empty", Ash, ""},
        {"jianyi", Azurite, "霸"},
        {"xunyou", Violet, "谋"},
        {"wuhun", Jade, "战"},
        {"longdan", rgb(0x8FB6C8), "胆"},
        {"congyi", Parchment, "从"},
        {"yinlv", rgb(0xD0708C), "音"},
        {"liubei", Jade, "仁"},
        {"jiangwei", Azurite, "焰"},
        {"mateng", Ochre, "骑"},
        {"zhangliao", Azurite, "威"},
        {"zhouyu", Cinnabar, "火"},
        {"zhaoyun", rgb(0x8FB6C8), "龙"},
        {"wuxing", Gold, "势"},
        {"red", Cinnabar, ""},
        {"green", Jade, ""}};
    double r = n.width / 2.0;
    // Stays in use when no word matches: a colour of grade 2 to 8 from the seed, and no sign.
    Bead bead{"", qualityColor(2 + n.seed % 7), ""};
    for (const Bead& b : beads)
        if (n.has(b.word)) {
            bead = b;
            break;
        }
    // The halo is a picture of its own, in the same colours as the bead it belongs to, and ends
    // here without bead or sign.
    if (n.has("halo")) {
        c.circle(r, r, r).glow(fade(light(bead.color, 0.6), 0.95), fade(light(bead.color, 0.3), 0), r, r, r);
        return;
    }
    c.circle(r, r, r - 0.5)
        .fill(Ink)
        .circle(r, r, r * 0.89)
        .fill(light(bead.color, 0.12), dark(bead.color, 0.3))
        .line(fade(Gold, 0.8), r * 0.07);
    if (!bead.sign.empty())  // as large as it goes: these are small
        c.text(bead.sign, r, r,
               {.size = r * 1.42, .color = Chalk, .outline = r * 0.1, .edge = dark(bead.color, 0.75), .face = Face::Print});
}

void line(Canvas& c, const Name& n) {
    double half = n.width / 2.0;
    // Moves the origin to the middle without scaling, so the line reaches both ends of any width
    // while the diamond stays 14 by 12.
    auto place = c.at(half, n.height / 2.0);
    c.poly({-half, 0, 0, -1.5, half, 0, 0, 1.5}).fill(Bronze);
    c.shape("M-7 0 L0 -6 L7 0 L0 6 Z").fill(Gold).line(Bronze, 1);
}

void shadow(Canvas& c, const Name& n) {
    // Width and height are scaled apart, which turns the circle of radius 1 into an oval that
    // fills the picture.
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 2.0, n.height / 2.0, 0);
    c.circle(0, 0, 1).glow(fade(Ink, 0.6), fade(Ink, 0), 0, 0, 1);
}

void mask(Canvas& c, const Name& n) {  // white is what stays
    double w = n.width, h = n.height;
    constexpr Color white = rgb(0xFFFFFF);
    // The corner is 0.06 of the width, the same that fashion in icons.cpp cuts.
    if (n.has("frame")) c.plate(0, 0, w, h, w * 0.06).fill(white);
    else if (n.has("forcetag")) c.plate(0, 0, w, h, w * 0.07).fill(white);
    else c.circle(w / 2, h / 2, std::min(w, h) / 2).fill(white);
}

void stage(Canvas& c, const Name& n) {  // a stop on a road
    double r = n.width / 2.0;
    if (n.has("dot")) {  // or a step of a trail
        c.circle(r, r, r * 0.7).line(Ink, r * 0.5).fill(PaleGold, Gold);
        return;
    }
    // "passed" is tested before "disable", and a name with neither word gets lacquer.
    Color color = n.has("passed") ? Jade : n.has("disable") ? Ash : Lacquer;
    c.circle(r, r, r - 6).shade(0.5, 4).fill(light(color, 0.1), dark(color, 0.4)).line(Ink, 4).circle(r, r, r - 11).line(Gold, 2);
    // The thing is 1.08 r wide and starts at 0.46 r, so it ends at 1.54 r and is centred; from top
    // to bottom it sits a little above the middle.
    auto place = c.at(r * 0.46, r * 0.42, r * 0.0108);
    drawItem(c, n.has("passed") ? "_flag_" : "_helmet_", n.seed, Jade);
}

void formation(Canvas& c, const Name& n) {  // five of nine places, the front to the right
    // Nine bits for each shape, read from the left in threes: front, middle and back column. Each
    // has five ones, and a new shape must keep to that.
    constexpr int shapes[] = {0b010111010, 0b100110011, 0b111010010, 0b011101100, 0b010101101, 0b101010101, 0b101101010, 0b100111001};
    double s = n.width / 100.0;
    for (int i = 0; i < 9; i++) {
        // Number 1 takes the first shape, 8 the last, and 9 starts again. Shifting by 8 - i makes
        // place 0 the leftmost digit: 010 111 010 has one in front, three in the middle and one
        // behind, a cross.
        bool taken = shapes[(n.number + 7) % 8] >> (8 - i) & 1;
        // i / 3 picks the column, from x = 82 in front to 18 behind, and i % 3 the row from the
        // top; place 4 is the centre at (50, 50).
        auto place = c.at((82 - i / 3 * 32) * s, (18 + i % 3 * 32) * s, s);
        Color color = taken ? Gold : Soot;
        c.plate(-13, -13, 26, 26, 5).line(Ink, 4).fill(light(color, 0.2), dark(color, 0.2));
    }
}

void medal(Canvas& c, const Name& n) {  // the first three, on a ribbon
    // A name with none of these words counts as third.
    int place = n.has("mvp") || n.has("1st") ? 0 : n.has("2nd") ? 1 : 2;
    constexpr Color metals[] = {rgb(0xE0AE4A), rgb(0xB4BEC4), rgb(0xB87A4A)};
    auto unit = c.at(0, 0, n.width / 60.0);
    c.shape("M16 30 L10 58 L20 52 L28 58 L30 40 L32 58 L40 52 L50 58 L44 30 Z").line(Ink, 4).fill(Lacquer);
    for (int i = 0; i < 8; i++) {
        // The spikes begin 16 units from the centre and are covered there by the disc of radius 19
        // that follows, so the disc has to come after them.
        auto point = c.at(30, 26, 1, i * std::numbers::pi / 4);
        c.shape("M-8 -16 L0 -26 L8 -16 Z").line(Ink, 4).fill(metals[place]);
    }
    c.circle(30, 26, 19)
        .line(Ink, 3)
        .fill(light(metals[place], 0.5), dark(metals[place], 0.2))
        .circle(30, 26, 15)
        .line(fade(dark(metals[place], 0.5), 0.8), 1.4);
    // substr counts bytes: three are one Chinese character in UTF-8, or three Latin letters.
    c.text(captionOf(n).substr(0, 3), 30, 26, {.size = 21, .color = dark(metals[place], 0.75), .face = Face::Print});
}

// The winged shield of an office: its grade from 1 to 8 chooses colours and emblem, from the commoner's hat to the crown.
void badge(Canvas& c, const Name& n) {
    constexpr std::string_view emblems[] = {"_hat_", "_spear_", "_bow_", "_sword_", "_helmet_", "_tally_", "_tiger_head_", "_crown_"};
    // The clamp also keeps grade - 1 inside the eight emblems; a name without a usable number gets
    // the first.
    int grade = std::clamp(n.number, 1, 8);
    Color color = qualityColor(grade);
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    for (int side : {-1, 1}) {
        // A width of -1 mirrors the wing, so one set of feathers serves both sides.
        auto wing = c.at(50, 54, side, 1, 0);
        // Grades 1 and 2 have two feathers on a side, 3 to 5 three, and 6 to 8 four. The shield is
        // painted afterwards and covers their roots.
        for (int i = 0; i < 2 + grade / 3; i++)
            c.shape(i == 0   ? "M20 6 Q44 4 48 -18 Q34 -10 18 -12 Z"
                    : i == 1 ? "M18 -8 Q38 -12 42 -34 Q28 -24 14 -24 Z"
                    : i == 2 ? "M16 18 Q38 22 46 6 Q32 6 20 2 Z"
                             : "M12 -22 Q26 -28 28 -46 Q16 -36 6 -34 Z")
                .line(Ink, 4)
                .fill(light(Gold, 0.3), Gold);
    }
    c.shape("M50 8 L80 20 Q84 62 50 94 Q16 62 20 20 Z").line(Ink, 8).fill(light(color, 0.2), dark(color, 0.35)).line(Gold, 3);
    auto inner = c.at(27, 22, 0.46);
    drawItem(c, emblems[grade - 1], 0, Lacquer);
}

// A ring in the colour of its grade. The shape and colour of its jewels tell it from others; that of a beginner has none.
void headBorder(Canvas& c, const Name& n) {
    static constexpr struct {
        int count;
        // Drawn where it stands at the top of the ring, at negative y, and turned around the
        // centre for the other places.
        std::string_view shape;
    } plain{4, "M0 -60 L7 -52 L0 -44 L-7 -52 Z"},
        studs[] = {
            {4, "M-15 -49 Q-14 -60 -6 -57 Q0 -68 6 -57 Q14 -60 15 -49 Q0 -42 -15 -49 Z"},
            {12, "M0 -59 Q7 -59 7 -52 Q7 -45 0 -45 Q-7 -45 -7 -52 Q-7 -59 0 -59 Z"},
            {6, "M0 -62 Q8 -54 6 -46 Q0 -40 -6 -46 Q-8 -54 0 -62 Z"},
            {8, "M-9 -47 Q-6 -58 0 -64 Q6 -58 9 -47 L0 -42 Z"},
        };
    static constexpr std::string_view kingdoms[] = {"魏", "蜀", "吴", "群"};  // the frames of those who have gathered their heroes
    double r = n.width / 2.0;
    // Numbers 5 to 8 become 0 to 3, the index of the kingdom for both its colour and its
    // character.
    int kingdom = n.number - 5;
    bool ofKingdom = kingdom >= 0 && kingdom < int(std::size(kingdoms));
    // Null for a number that is not in the table; the ring is then gold, and the jewels take the
    // ring's colour.
    auto* border = qoHeadBorderTable.find(n.number);
    Color color = ofKingdom ? kingdomColor(kingdom) : border ? qualityColor(border->quality) : Gold;
    // For the other frames in the table the jewels get a grade from 2 to 8 of their own: number 10
    // gives 2 + 30 % 7 = 4, and 10 % 4 = 2 picks the set of six.
    Color jewels = ofKingdom || !border ? color : qualityColor(2 + n.number * 3 % 7);
    c.circle(r, r, r - 8).line(Ink, 13).line(light(color, 0.2), 8).line(dark(color, 0.35), 1.5);
    auto& stud = n.number ? studs[n.number % 4] : plain;
    for (int i = 0; i < stud.count; i++) {
        auto place = c.at(r, r, r / 65, i * 2 * std::numbers::pi / stud.count);
        c.shape(stud.shape).fill(light(jewels, 0.4)).line(Ink, 2);
    }
    if (!n.number) return;
    if (ofKingdom) return stamp(c, kingdoms[kingdom], r, r * 0.2, r * 0.4, dark(color, 0.25));
    // Painted after the studs, so the crest lies over the one at the top.
    auto crest = c.at(r, r * 0.14, r / 65);
    c.shape("M-16 2 Q-8 -10 0 -8 Q8 -10 16 2 Q8 8 0 8 Q-8 8 -16 2 Z")
        .line(Ink, 3)
        .fill(light(Gold, 0.3), Gold)
        .circle(0, 0, 4.5)
        .fill(jewels)
        .line(Ink, 1);
}

void eye(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.shape("M6 50 Q50 8 94 50 Q50 92 6 50 Z").line(Bronze, 7).fill(Chalk).circle(50, 50, 17).fill(Ink).circle(44, 44, 5).fill(Chalk);
    // A stem that ends in 1 is the open eye; any other gets a bar across it, with a wider pale
    // line beneath to part it from the lid.
    if (!n.stem.ends_with("1")) c.rule(16, 84, 84, 16).line(Chalk, 14).line(Bronze, 7);
}

void dice(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.shape("M14 34 L50 16 L86 34 L86 70 L50 90 L14 70 Z").line(Ink, 9).fill(light(Parchment, 0.3), dark(Parchment, 0.15));
    c.shape("M14 34 L50 52 L86 34 M50 52 L50 90").line(fade(Ink, 0.7), 3);
    auto dot = [&](double x, double y) { c.oval(x, y, 5.5, 4.5).fill(Lacquer); };
    // Odd numbers show one pip on top, two on the left and one on the right; even ones show two,
    // one and two.
    if (n.number % 2) {
        dot(50, 34);
        dot(26, 52);
        dot(38, 72);
        dot(68, 62);
    } else {
        dot(36, 34);
        dot(64, 34);
        dot(32, 62);
        dot(60, 66);
        dot(76, 50);
    }
}

void thumb(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    // Only number 2 has colour, in the hand as well as the cuff; any other number is grey.
    Color hand = n.number == 2 ? rgb(0xE2A070) : Ash;
    c.shape("M34 46 Q50 34 50 12 Q64 8 64 28 L62 42 L84 42 Q94 48 88 56 Q94 64 86 70 Q88 78 80 82 Q80 92 70 92 L46 92 L34 86 Z")
        .line(Ink, 8)
        .fill(light(hand, 0.25), dark(hand, 0.1));
    c.shape("M66 56 L86 56 M66 70 L84 70 M64 82 L78 82")
        .line(fade(Ink, 0.5), 3)
        .shape("M10 44 L32 44 L32 90 L10 90 Z")
        .line(Ink, 8)
        .fill(n.number == 2 ? Lacquer : dark(Ash, 0.3));
}

void finger(Canvas& c, const Name& n) {  // points upwards
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.shape("M42 10 Q52 0 58 12 L60 44 Q70 38 76 48 Q86 46 88 58 Q96 62 92 76 L86 100 L44 100 L22 68 Q18 56 30 56 L42 66 Z")
        .line(Ink, 8)
        .fill(rgb(0xF4CBA4), rgb(0xE2A070));
    c.shape("M60 44 L61 58 M76 48 L76 60 M88 58 L86 68").line(fade(Ink, 0.5), 3).shape("M40 92 L90 92 L90 100 L40 100 Z").fill(Lacquer);
}

void blossom(Canvas& c, const Name& n) {
    // From 1, with no petal lit, to 6, with all five lit and rays between them. Numbers outside
    // are drawn as the nearest of these.
    int open = std::clamp(n.number, 1, 6);
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    constexpr Color rose = rgb(0xD9808A);
    for (int i = 0; i < 5; i++) {
        auto petal = c.at(50, 52, 1, i * 2 * std::numbers::pi / 5);
        // One petal fewer than the number is lit: 3 lights petals 0 and 1.
        bool lit = i < open - 1;
        c.shape("M0 -4 C-24 -16 -20 -44 -5 -44 L0 -38 L5 -44 C20 -44 24 -16 0 -4 Z")
            .line(Ink, 6)
            .fill(lit ? light(rose, 0.4) : light(Ash, 0.35), lit ? rose : Ash);
    }
    c.circle(50, 52, 9).line(Ink, 3).fill(Gold);
    if (open > 5)
        for (int i = 0; i < 5; i++) {
            // The half step puts each ray in the gap between two petals.
            auto ray = c.at(50, 52, 1, (i + 0.5) * 2 * std::numbers::pi / 5);
            c.shape("M-4 -34 L0 -48 L4 -34 Z").line(Ink, 3).fill(Gold);
        }
}

void lamp(Canvas& c, const Name& n) {
    constexpr Color colors[] = {Ash, rgb(0x4FA86A), rgb(0x4FA86A), rgb(0xD8381F), Ash};
    double r = n.height / 2.0;
    // Numbers below 0 or above 4 fall on the grey at either end.
    Color color = colors[std::clamp(n.number, 0, 4)];
    c.circle(r, r, r - 5).line(Ink, 5).glow(light(color, 0.7), color, r * 0.8, r * 0.75, r);
    // Only a picture clearly wider than high has room for words. They are centred in what the lamp
    // leaves free: at 100 x 30 that runs from 30 to 100, with its middle at 65.
    if (n.width > n.height * 1.4)
        c.text(captionOf(n), (n.width + n.height) / 2.0, r,
               {.size = n.height * 0.7, .color = light(color, 0.4), .outline = 2, .face = Face::Print});
}

void waiting(Canvas& c, const Name& n) {  // turns while the server thinks
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 200.0);
    c.sweep("M14 -78 C104 -68 104 76 0 78 C-96 80 -100 -60 -22 -76", {28, dark(Ink, 0.1), 5, 0.1, 1, 0.9, 0.2});
    // The same path and seed as the dark stroke before it, so the gold lies right on it and 5
    // units of dark show on each side.
    c.sweep("M14 -78 C104 -68 104 76 0 78 C-96 80 -100 -60 -22 -76", {18, Gold, 5, 0.1, 1, 0.9, 0.4});
    c.circle(-22, -76, 13).line(Ink, 4).fill(light(Cinnabar, 0.2), Lacquer);
}

void fog(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    // Seeded from the name, so the same picture always gets the same clouds. Each cloud takes five
    // throws in a fixed order, and one more or less would change all that follow.
    Dice dice(n.seed);
    c.box(0, 0, w, h).fill(fade(rgb(0xE4E0D2), 0.85));
    for (int i = 0; i < 40; i++) {
        double x = dice.in(0, w), y = dice.in(0, h), wide = dice.in(0.1, 0.2) * w, high = dice.in(0.06, 0.12) * h;
        // Thrown once for each cloud and not for each tile, because the nine copies must match for
        // the edges to fit.
        Color cloud = mix(rgb(0xF4F0E4), rgb(0xB8B6AC), dice.in(0, 1));
        for (int tile = 0; tile < 9; tile++) {  // what leaves at one side comes in at the other: it repeats without a seam
            // The copies are one picture apart in both directions. A cloud at 0.95 w that reaches
            // 0.2 w sideways is cut at the right edge, and its copy at -0.05 w shows the missing
            // 0.15 w on the left.
            auto place = c.at(x + (tile % 3 - 1) * w, y + (tile / 3 - 1) * h, wide, high, 0);
            c.circle(0, 0, 1).glow(fade(cloud, 0.7), fade(cloud, 0), 0, 0, 1);
        }
    }
}

void gauge(Canvas& c, const Name& n) {  // lanterns, one for each of seven days, lit up to its number
    double s = n.height / 60.0, step = n.width / 7.0;
    for (int i = 0; i < 7; i++) {
        auto place = c.at(step * (i + 0.5), n.height / 2.0, s);
        Color color = i < n.number ? Cinnabar : Ash;
        // The glow comes before the lantern so that it stays behind it. Number 3 lights lanterns
        // 0, 1 and 2; 0 lights none.
        if (i < n.number) c.circle(0, 0, 28).glow(fade(rgb(0xFFD98A), 0.7), fade(Gold, 0), 0, 0, 28);
        c.shape("M0 -24 L0 24")
            .line(Ink, 4)
            .oval(0, 0, 17, 15)
            .line(Ink, 5)
            .fill(light(color, 0.3), dark(color, 0.2))
            .shape("M-7 -13 Q-12 0 -7 13 M7 -13 Q12 0 7 13")
            .line(fade(Gold, 0.8), 1.6);
    }
}

void face(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    constexpr std::string_view eyes[] = {
        "M26 46 Q34 36 42 46 M58 46 Q66 36 74 46",
        "M34 38 L34 50 M66 38 L66 50",
        "M26 40 L42 48 M74 40 L58 48",
        "M26 44 L42 44 M58 44 L74 44",
        "M28 38 L40 50 M40 38 L28 50 M60 38 L72 50 M72 38 L60 50",
        "M30 48 Q34 38 42 42 M58 42 Q66 38 70 48",
        "M26 46 Q34 36 42 46 M58 44 L74 44",
        "M34 36 Q42 36 42 44 Q42 52 34 52 Q26 52 26 44 Q26 36 34 36 Z M66 36 Q74 36 74 44 Q74 52 66 52 Q58 52 58 44 Q58 36 66 36 Z",
        "M26 42 Q34 52 42 42 M58 42 Q66 52 74 42",
        "M28 38 L42 45 L28 52 M72 38 L58 45 L72 52"};
    constexpr std::string_view mouths[] = {
        "M32 62 Q50 82 68 62", "M30 60 L70 60 Q66 84 50 84 Q34 84 30 60 Z",       "M34 74 Q50 58 66 74",
        "M38 68 L62 68",       "M44 66 Q50 58 56 66 Q56 78 50 78 Q44 78 44 66 Z", "M34 66 Q42 72 50 66 Q58 60 66 66",
        "M34 62 Q54 76 68 60"};
    enum { Plain, Blushing, Sweating, Capped, Flushed, Bearded, Looks };
    // The tens choose the look, the last digit the eyes, and the remainder by 7 the mouth: 23 is
    // sweating, with eyes 3 and mouth 2. Negative numbers count as 0, and eyes and mouth come
    // together again only after 70.
    int k = std::max(n.number, 0), look = k / 10 % Looks;  // with ten pairs of eyes and seven mouths no two are alike
    Color color = look == Flushed ? rgb(0xE89070) : k > 60 ? rgb(0xE8D4B4) : rgb(0xF2C860);
    c.circle(50, 52, 42).line(Ink, 7).glow(light(color, 0.5), color, 40, 38, 50);
    if (look == Bearded) c.shape("M20 62 Q50 50 80 62 Q78 96 50 99 Q22 96 20 62 Z").line(Ink, 4).fill(rgb(0x6E5238), rgb(0x3E2C20));
    // Opens the beard around the mouth in the colour of the skin, so it belongs between the beard
    // and the mouth.
    if (look == Bearded) c.shape("M32 62 Q50 56 68 62 Q66 82 50 84 Q34 82 32 62 Z").fill(color);
    c.shape(eyes[k % 10]).line(Ink, 6).shape(mouths[k % 7]).line(Ink, 5.5);
    // Fills the shape drawn last, which is the mouth, so nothing may be drawn in between. Only
    // mouth 1, the wide open one, is filled.
    if (k % 7 == 1) c.fill(Lacquer);
    if (look == Blushing) c.oval(22, 62, 8, 5.5).fill(fade(Cinnabar, 0.6)).oval(78, 62, 8, 5.5).fill(fade(Cinnabar, 0.6));
    if (look == Sweating) c.shape("M80 22 Q92 40 85 49 Q76 52 73 42 Z").line(Ink, 3).fill(rgb(0x8AC0E0));
    if (look == Capped)
        c.shape("M20 28 Q24 4 50 4 Q76 4 80 28 Q50 18 20 28 Z").line(Ink, 5).fill(rgb(0x8C2A22)).circle(50, 12, 5).fill(Gold);
}

// Nobody has drawn this yet: a sheet of paper with the path's own stain, so that a window stays tidy.
void unknown(Canvas& c, const Name& n) {
    double w = n.width, h = n.height, s = std::min(w, h);
    c.plate(2, 2, w - 4, h - 4, s * 0.1).fill(light(Parchment, 0.2), Parchment).line(fade(Bronze, 0.7), 1.6);
    // The thing takes 72 hundredths of the shorter side, and going back 0.36 from the middle
    // centres it in both directions.
    auto place = c.at(w / 2 - s * 0.36, h / 2 - s * 0.36, s * 0.0072);
    drawItem(c, n.words, n.seed, qualityColor(2 + n.seed / 64 % 7));
}

// Leaves the canvas as it is, but has the same parameters as the other painters, so it can be
// called like them.
void nothing(Canvas&, const Name&) {}

void danger(Canvas& c, const Name& n) {  // the edges of the screen turn red
    for (int side = 0; side < 4; side++) {
        double length = side % 2 ? n.height : n.width, depth = n.height * 0.2;
        // Starts at the corners in clockwise order and turns a quarter each time, so the box runs
        // along its edge with its depth pointing inwards. Sides 1 and 3 are as long as the picture
        // is high. Where two strips cross in a corner, the red is stronger.
        auto place = c.at(side == 1 || side == 2 ? n.width : 0, side > 1 ? n.height : 0, 1, side * 1.5707963);
        c.box(0, 0, length, depth).fill(fade(Lacquer, 0.55), fade(Lacquer, 0));
    }
}

}
