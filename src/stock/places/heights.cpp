// The mountain that is climbed ledge by ledge, and the places of the trials.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include <algorithm>

namespace painters {

// Paints a climbing terrace, the icon of a buff and the picture of a trial. The terrace is layered
// from far crags to near clouds, and each layer hides the rough edges of the one before, so the
// order of the calls matters. The other two draw little themselves: they translate the number in
// the Name and pass the work on to matter or battlefield.
static constexpr Color Cliff = rgb(0x4E7C74), CliffFoot = rgb(0x8A7A58), Mist = rgb(0xF6EEDA);

static void cloudBank(Canvas& c, double y, double size, uint32_t seed) {
    Dice dice(seed);
    // Steps stay shorter than the clouds, so the bank has no gaps: at size 44 a step is at most
    // 74.8, while the smallest cloud has a scale of 0.66 and is about 92 wide. The Dice is the
    // bank's own, so the caller's draws are not disturbed.
    for (double x = -30; x < 1540; x += size * dice.in(1, 1.7)) {
        double r = size * dice.in(0.75, 1.2), lift = dice.in(-12, 12);
        auto place = c.at(x, y + lift, r / 50);
        c.shape("M-70 16 Q-84 -8 -56 -14 Q-52 -42 -22 -34 Q0 -58 26 -34 Q58 -40 58 -12 Q86 -6 70 16 Q0 34 -70 16 Z")
            .line(fade(Bronze, 0.5), 3)
            .fill(Mist, dark(Mist, 0.06));
        c.shape("M-38 -6 Q-34 -24 -16 -18 Q-6 -8 -18 -2 M12 -14 Q26 -26 38 -12 Q40 0 26 0").line(fade(Bronze, 0.35), 1.8);
    }
}

static void crag(Canvas& c, double x, double foot, double width, double height) {
    // The outline is about 100 units wide and 100 high with its base at 0, so width and height
    // come out nearly as given and foot is where the rock stands.
    auto place = c.at(x, foot, width / 100, height / 100, 0);
    c.shape("M-52 0 L-46 -38 L-34 -52 L-30 -82 L-12 -100 L6 -92 L16 -66 L32 -60 L42 -30 L54 0 Z")
        .line(Ink, 1.4)
        .fill(Cliff, CliffFoot)
        .grain(0.12);
    c.shape("M6 -92 L16 -66 L32 -60 L42 -30 L54 0 L14 0 L4 -40 Z").fill(fade(Ink, 0.2));
    c.shape("M-12 -100 L-14 -64 L-24 -40 L-20 -8 M-34 -52 L-36 -20 M16 -66 L4 -40 L14 0 M32 -60 L28 -28").line(fade(Ink, 0.45), 0.6);
}

static void pennant(Canvas& c, double x, double foot) {
    c.rule(x, foot, x, foot - 150).line(Ink, 6).line(Ochre, 3);
    auto place = c.at(x, foot - 146);
    c.shape("M2 0 L52 4 L50 78 L27 66 L2 80 Z").line(Ink, 3).fill(light(Lacquer, 0.15), dark(Lacquer, 0.2));
    c.circle(27, 34, 14).line(Gold, 2.4).circle(27, 34, 6).fill(Gold);
}

static void stairs(Canvas& c) {
    // Drawn from the lowest step up, since each step covers the back of the one below. It climbs
    // 19.6 but its front is 20 high, and the 0.4 of overlap closes the seam. The last step stands
    // at x 1470, y 304.
    for (int step = 0; step <= 10; step++) {
        double x = 1170 + step * 30, y = 500 - step * 19.6;
        c.box(x + 30, y + 30, 1500 - x, 20).line(Ink, 2.4).fill(rgb(0xB4A98E), rgb(0x968B72));
        c.poly({x, y - 44, x + 30, y - 44, x + 60, y + 30, x + 30, y + 30}).line(Ink, 3).fill(rgb(0xEFE6CE), rgb(0xDCD0B0));
        c.poly({x, y - 44, x + 30, y + 30, x + 30, y + 50, x, y - 24}).line(Ink, 2.4).fill(rgb(0x8C8168));
    }
}

// 1480 x 720, clear above: a terrace in the clouds that is entered from the left and left by stairs on the right. It is also seen
// mirrored, so it bears no words.
void ledge(Canvas& c, const Name& n) {
    auto whole = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    crag(c, 60, 450, 380, 300);
    crag(c, 1360, 450, 460, 380);
    crag(c, 1090, 450, 240, 150);
    drawWall(c, 420, 446, 640, 62);
    c.shape("M-10 596 L1490 590 L1490 650 L1300 690 L1040 668 L800 700 L520 672 L260 696 L-10 660 Z")
        .line(Ink, 4)
        .fill(Cliff, dark(Cliff, 0.35))
        .grain(0.12);
    // Shared by the gashes, the paving and the rocks, in that order; another draw in between
    // changes all that follows.
    Dice dice(7);
    // The flat tops at 600 vanish almost everywhere under the terrace, which is painted next and
    // must stay after them.
    for (double x = 30; x < 1480; x += dice.in(50, 110))
        c.poly({x, 600, x + 16, 636, x + 4, 680, x + 34, 632, x + 30, 600}).fill(fade(Ink, 0.25));
    c.shape("M-10 436 Q400 428 740 440 Q1100 430 1490 438 L1490 596 Q1280 622 1040 606 Q780 626 520 608 Q260 624 -10 604 Z")
        .line(Ink, 5)
        .fill(rgb(0xD9CFA2), rgb(0xB8A874))
        .grain(0.12);
    c.shape("M-10 496 Q600 478 1230 478 L1260 560 Q600 576 -10 572 Z").fill(rgb(0xEBE1C6), rgb(0xD8CAA2)).line(fade(Bronze, 0.4), 2);
    for (int i = 0; i < 46; i++) {
        // A slab reaches 24 to the right, so the last possible one ends at 1224, just before the
        // path does at 1230.
        double x = dice.in(0, 1200), y = dice.in(500, 562);
        auto slab = c.at(x, y);
        c.shape("M-26 0 L-6 -6 L24 -2 L8 7 Z").line(fade(Bronze, 0.28), 1.4);
    }
    stairs(c);
    pennant(c, 470, 456);
    pennant(c, 960, 456);
    drawTree(c, Tree::Pine, 110, 462, 250, 3);
    drawTree(c, Tree::Maple, 404, 450, 130, 8);
    drawTree(c, Tree::Pine, 1180, 446, 170, 5);
    for (double x : {40.0, 470.0, 980.0, 1380.0}) drawRock(c, x, 600, dice.in(36, 58), rgb(0xA8A08C), uint32_t(x) / 10);
    cloudBank(c, 680, 44, 4);  // whole ones: a climb shows what is below them
}

// A kind of buff looks like the attribute that is nearest to it.
void blessing(Canvas& c, const Name& n) {
    constexpr struct { int buffType, attribute; } looks[] = {{2018, 4}, {2041, 5}, {2042, 7}, {2043, 9}, {2044, 6}, {2045, 8}, {2046, 14}};
    Name shown = n;
    // The comparison uses n, not the copy, so a replaced number is never looked up again. A buff
    // outside the table keeps its own number.
    for (auto [buffType, attribute] : looks)
        if (n.number == buffType) shown.number = attribute;
    matter(c, shown);
}

// Where a trial is fought, cut from the middle of its battlefield.
void trialPlace(Canvas& c, const Name& n) {
    constexpr int places[] = {16, 3, 7, 12, 10};
    // Multiplies before dividing, as 1480 / 720 alone would be 2 in integers. For 200 by 200 the
    // field is 513 by 250: it is shifted left by 156.5 to centre it, and its lowest 50 are cut
    // off.
    int high = n.height * 5 / 4, wide = std::max(n.width, high * 1480 / 720);
    {
        // The block ends the clipping before the frame is drawn, or the outer half of the frame's
        // lines would be cut away.
        auto inside = c.plate(3, 3, n.width - 6, n.height - 6, 10).inside();
        // The clamp keeps the index within the table: 0 is shown as trial 1, and 9 as trial 5.
        c.draw(battlefield(places[std::clamp(n.number, 1, 5) - 1], wide, high, 5), (n.width - wide) / 2.0, 0);
    }
    c.plate(3, 3, n.width - 6, n.height - 6, 10).line(Ink, 6).line(Gold, 2.4);
}

}
