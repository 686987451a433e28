// The tomb: a chamber lit by braziers, with a ring of eight trigrams in its floor, and the coffins that stand on it.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include <numbers>

namespace painters {

namespace {

// Paints either a burial chamber or a coffin, as tombPart decides from the name. The chamber is
// laid out in 1480 x 720 units and stretched to the real size; its parts are painted from back to
// front, floor and wall first, the darkening of the edges last. WallFoot, where wall and floor
// meet, and Middle, the axis of gate and ring, tie the parts together. One set of dice, seeded by
// the name, passes from the wall to the rocks.
constexpr Color Stone = rgb(0x56605C), Ember = rgb(0xF2A840);
constexpr double WallFoot = 268, Middle = 700;

void wall(Canvas& c, Dice& dice) {
    // Row 0 stands on the wall's foot and row 5 reaches up to 268 - 276 = -8, past the top edge.
    // Odd rows start half a brick to the left, which staggers the joints.
    for (int row = 0; row < 6; row++)
        for (double x = row % 2 ? -56 : 0; x < 1480; x += 112) {
            Color brick = dark(Stone, dice.in(0.2, 0.42));
            c.box(x, WallFoot - 46 * (row + 1), 112, 46).fill(brick, dark(brick, 0.2)).line(fade(Ink, 0.8), 2.4);
        }
    c.box(0, WallFoot - 34, 1480, 34).fill(dark(Stone, 0.15), dark(Stone, 0.5)).line(Ink, 3);
    for (double x = 8; x < 1480; x += 36) {
        auto place = c.at(x, WallFoot - 26);
        c.shape("M0 18 L0 0 L26 0 L26 18 L9 18 L9 8 L18 8").line(fade(Gold, 0.4), 2);
    }
}

void gate(Canvas& c) {
    auto place = c.at(Middle, WallFoot);
    c.shape("M-136 0 L-136 -140 Q0 -290 136 -140 L136 0 Z")
        .shade(0.6, 8)
        .fill(light(Stone, 0.1), dark(Stone, 0.3))
        .grain(0.16)
        .line(Ink, 4);
    // The arch's curve peaks at (-128 - 246) / 2 = -187, which is why the seam between the leaves
    // starts at -186.
    c.shape("M-106 0 L-106 -128 Q0 -246 106 -128 L106 0 Z")
        .fill(dark(Lacquer, 0.35), dark(Lacquer, 0.7))
        .grain(0.14)
        .line(Ink, 4)
        .rule(0, -186, 0, 0)
        .line(Ink, 4);
    for (int side : {-1, 1}) {
        // Three columns by four rows on each leaf: stud 7 has column 1 and row 2, so it sits 65
        // from the seam and 82 above the foot.
        for (int stud = 0; stud < 12; stud++)
            c.circle(side * (42 + 23 * (stud % 3)), -24 - 29 * (stud / 3), 4.5).line(Ink, 2).fill(light(Gold, 0.1), Bronze);
        c.circle(side * 18, -70, 11).line(Ink, 7).line(Gold, 3.5).circle(side * 18, -82, 7).line(Ink, 2).fill(Gold);
    }
    c.poly({-150, 0, 150, 0, 164, 14, -164, 14}).fill(light(Stone, 0.1), dark(Stone, 0.3)).line(Ink, 3);
}

void pillar(Canvas& c, double x) {
    c.box(x - 30, 0, 60, WallFoot + 6).shade(0.6, 8).fill(dark(Stone, 0.35), dark(Stone, 0.1)).grain(0.16).line(Ink, 3);
    c.box(x + 12, 0, 18, WallFoot).fill(fade(Ink, 0.3));
    for (double y : {96.0, 200.0}) c.box(x - 33, y, 66, 12).fill(dark(Gold, 0.25), dark(Bronze, 0.3)).line(Ink, 2.4);
    c.poly({x - 36, WallFoot - 8, x + 36, WallFoot - 8, x + 46, WallFoot + 22, x - 46, WallFoot + 22})
        .fill(Stone, dark(Stone, 0.45))
        .line(Ink, 3);
}

void brazier(Canvas& c, double x) {
    auto place = c.at(x, WallFoot - 92);
    c.circle(0, -20, 210).glow(fade(Ember, 0.42), fade(Ember, 0), 0, -20, 210);
    c.shape("M-24 0 Q-36 -30 -14 -50 Q-12 -34 -4 -32 Q-12 -62 10 -82 Q8 -54 24 -40 Q36 -20 24 0 Z")
        .fill(Cinnabar, Ember)
        .line(dark(Lacquer, 0.4), 2);
    c.shape("M-11 0 Q-16 -18 2 -38 Q4 -24 12 -16 Q14 -6 10 0 Z").fill(light(Ember, 0.7));
    c.shape("M-6 26 L-6 84 L-26 104 L26 104 L6 84 L6 26 Z M-40 0 L40 0 Q34 30 0 32 Q-34 30 -40 0 Z")
        .fill(light(Bronze, 0.2), dark(Bronze, 0.4))
        .line(Ink, 3);
}

void ring(Canvas& c) {
    // Squeezing y to 0.34 lays the ring flat on the floor: its radius of 500 covers 170 up and
    // down, from 298 to 638. The turns below happen inside this squeeze, so the trigrams follow
    // the ellipse.
    auto place = c.at(Middle, 468, 1, 0.34, 0);
    c.circle(0, 0, 500).fill(dark(Stone, 0.25), dark(Stone, 0.05)).line(Ink, 12);
    c.circle(0, 0, 484).line(fade(Gold, 0.65), 6).circle(0, 0, 300).line(fade(Gold, 0.5), 5);
    for (int trigram = 0; trigram < 8; trigram++) {
        auto turned = c.at(0, 0, 1, trigram * std::numbers::pi / 4);
        c.rule(0, 300, 0, 484).line(fade(Gold, 0.4), 5);
        for (int line = 0; line < 3; line++) {
            // Each bit of the trigram's number decides one line, the innermost first; a set bit
            // opens a gap of 24. Number 5, binary 101, has its first and third lines broken and
            // the middle one whole.
            double y = 190 + 32 * line, gap = trigram >> line & 1 ? 12 : 0;
            c.box(-58, y, 58 - gap, 18).fill(fade(Gold, 0.6)).box(gap, y, 58 - gap, 18).fill(fade(Gold, 0.6));
        }
    }
    c.circle(0, 0, 150).fill(fade(Parchment, 0.7)).line(Gold, 6);
    {
        // Clipped to the disc, since the dark half is a plain box whose corners reach beyond it.
        // The small circles go over that half and bend the border; the light one is an opaque mix
        // because soot lies under part of it.
        auto inside = c.inside();
        c.box(0, -150, 150, 300).fill(Soot).circle(0, 75, 75).fill(Soot).circle(0, -75, 75).fill(mix(Parchment, dark(Stone, 0.15), 0.3));
    }
    c.circle(0, -75, 20).fill(Soot).circle(0, 75, 20).fill(Silk);
}

void burialChamber(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    Dice dice(n.seed);
    c.box(0, WallFoot, 1480, 720 - WallFoot).fill(dark(Stone, 0.3), dark(Stone, 0.7)).grain(0.16);
    // The gaps grow by 1.3 towards the eye: lines at 292, 324, 365.6 and so on.
    for (double y = WallFoot + 24, deep = 32; y < 720; y += deep, deep *= 1.3) c.rule(0, y, 1480, y).line(fade(Ink, 0.5), 2);
    // Joints spread from the middle as they come nearer: x 795 at the wall becomes 700 + 95 * 2 =
    // 890 at the lower edge.
    for (double x = -60; x < 1560; x += 95) c.rule(x, WallFoot, Middle + (x - Middle) * 2, 720).line(fade(Ink, 0.5), 2);
    wall(c, dice);
    gate(c);
    ring(c);
    for (double x : {-620.0, -390.0, 390.0, 620.0}) pillar(c, Middle + x);
    for (double x : {-240.0, 240.0}) brazier(c, Middle + x);
    setItem(c, "_tripod_", Middle + 505, WallFoot + 30, 120, Bronze);
    // These seeds come after the wall has drawn one value per brick, so another number of bricks
    // also changes the rocks.
    for (double x : {30.0, 90.0, 1230.0}) drawRock(c, x, 520 + x / 12, 56, dark(Stone, 0.3), dice.next());
    c.box(0, 0, 1480, 720).glow(fade(Ink, 0), fade(Ink, 0.8), Middle, 400, 1000).box(0, 0, 1480, 120).fill(fade(Ink, 0.8), fade(Ink, 0));
}

void coffin(Canvas& c, const Name& n) {
    bool open = n.has("over");
    Color wood = open ? mix(Lacquer, Ash, 0.65) : Lacquer;
    auto place = c.at(0, 0, n.width / 220.0, n.height / 170.0, 0);
    c.oval(110, 148, 106, 18).fill(fade(Ink, 0.5));
    c.poly({16, 130, 204, 130, 212, 152, 8, 152}).fill(light(Stone, 0.25), dark(Stone, 0.25)).line(Ink, 3);
    c.poly({22, 74, 198, 74, 190, 134, 30, 134}).fill(dark(wood, 0.15), dark(wood, 0.55)).grain(0.12).line(Ink, 3.5);
    c.poly({34, 86, 186, 86, 181, 125, 39, 125}).line(fade(Gold, 0.8), 1.6);
    for (int side : {-1, 1}) {
        auto cloud = c.at(110, 106, side, 1, 0);
        c.shape("M20 6 Q34 -14 46 -2 Q50 10 38 8 M46 -2 Q58 -12 66 4").line(fade(Gold, 0.8), 2);
    }
    c.circle(110, 105, 13).line(Ink, 3).fill(light(Gold, 0.2), Bronze).circle(110, 105, 5).fill(open ? Ash : Jade);
    if (open) c.poly({22, 74, 38, 52, 182, 52, 198, 74}).fill(Ink).line(dark(wood, 0.2), 4);
    // The closed lid's lower edge at 80 covers the body's rim at 74. The open one is shrunk,
    // tilted and moved up, which leaves part of the dark opening in sight.
    auto lid = c.at(open ? 140 : 110, open ? 48 : 78, open ? 0.8 : 1, open ? 0.3 : 0);
    c.shape("M-102 -30 Q-92 -18 -78 -30 Q0 -50 78 -30 Q92 -18 102 -30 L94 2 L-94 2 Z")
        .fill(light(wood, 0.2), dark(wood, 0.3))
        .grain(0.1)
        .line(Ink, 3.5);
    c.shape("M-90 -7 L90 -7 M-52 -34 L-56 -7 M52 -34 L56 -7").line(Gold, 3);
}

}

void tombPart(Canvas& c, const Name& n) {
    if (n.has("chamber")) burialChamber(c, n);
    else coffin(c, n);
}

}
