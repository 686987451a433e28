// The opening story: the river at Red Cliff by night, and the cloud on which the fairy travels.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"

namespace painters {

// Paints two pictures in fixed design units, 1480 by 720 for the burning fleet and 400 by 140 for
// the cloud, and stretches each to the size in its Name. The fleet is built from back to front.
// One Dice with a constant seed runs through ships, flames and sparks, so an added or removed draw
// shifts those after it.
static constexpr Color Flame = rgb(0xF08A2C), Night = rgb(0x10141C);

static void flames(Canvas& c, Dice& dice) {
    for (int i = 0; i < 9; i++) {
        auto place = c.at(dice.in(-70, 70), dice.in(-26, -12), dice.in(0.4, 1.1), dice.in(-0.35, 0));
        c.shape("M0 0 C-22 -8 -18 -34 -6 -50 C-6 -38 2 -36 2 -44 C2 -56 -4 -66 -8 -80 C16 -62 26 -14 0 0 Z")
            .fill(fade(Cinnabar, 0.85), rgb(0xFFD66B));
    }
}

// The hull comes last because it hides the feet of the flames where they reach below its deck at
// -16.
static void warship(Canvas& c, Dice& dice, double x, double y, double size) {
    auto place = c.at(x, y, size, 0);
    c.circle(0, -40, 190).glow(fade(Flame, 0.45), fade(Flame, 0), 0, -40, 190);
    for (int i = 0; i < 9; i++) {  // the fire in the water
        // From the first streak to the ninth this factor falls from 1 to 0.44 and the opacity from
        // 0.6 to 0.12, so the light narrows and fades away from the hull.
        double half = dice.in(20, 90) * (1 - i * 0.07);
        c.oval(dice.in(-24, 24), 22 + i * 9, half, 1.8).fill(fade(Flame, 0.6 - i * 0.06));
    }
    c.shape("M-34 -20 L-34 -150 L-30 -150 L-30 -20 Z M40 -20 L40 -116 L44 -116 L44 -20 Z").fill(Night);
    c.shape("M-72 -52 Q-78 -100 -60 -140 L2 -132 Q-6 -90 6 -50 Z M16 -46 Q12 -80 24 -108 L70 -102 Q64 -74 72 -44 Z")
        .fill(dark(Lacquer, 0.6), Lacquer)
        .line(Night, 2.5);
    flames(c, dice);
    c.shape("M-122 -34 Q-96 -16 -70 -16 L74 -16 L78 -36 L116 -40 Q108 8 70 16 L-70 16 Q-106 4 -122 -34 Z")
        .fill(Night)
        .line(fade(Flame, 0.5), 1.2);
}

void redCliff(Canvas& c, const Name& n) {
    drawLandscape(c, {.mood = Mood::Night, .sun = false}, 208);
    // Set after drawLandscape, so the scale applies only to what follows. The decimals prevent
    // integer division, which would turn a width of 740 into 0 instead of 0.5.
    auto place = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    Dice dice(208);
    c.box(0, 160, 1480, 350).fill(fade(Lacquer, 0), fade(Lacquer, 0.55));
    c.box(0, 510, 1480, 210).fill(mix(Night, Lacquer, 0.35), Night);
    for (double x : {90.0, 330.0, 560.0, 770.0, 980.0, 1210.0, 1420.0}) warship(c, dice, x, 526, 0.36);
    for (auto [x, y, size] : {std::tuple(470, 590, 0.6), {1010, 596, 0.64}, {180, 640, 0.95}, {1300, 646, 1.0}})
        warship(c, dice, x, y, size);
    for (int i = 0; i < 120; i++) {  // sparks on the east wind
        double x = dice.in(0, 1480), y = dice.in(20, 560), size = dice.in(0.8, 2.2);
        // Opacity rises from about 0.17 at y 20 to 0.77 at y 560, so the sparks glow most near the
        // fire.
        c.circle(x, y, size).fill(fade(Flame, 0.15 + y / 900));
    }
}

void fairyCloud(Canvas& c, const Name& n) {
    auto place = c.at(0, 0, n.width / 400.0, n.height / 140.0, 0);
    c.shape(
         "M56 104 C8 108 2 52 46 50 C46 14 98 6 116 34 C134 2 196 4 206 36 C232 14 278 26 278 58 C316 62 356 60 394 34 C378 82 326 104 268 102 "
         "C254 132 206 132 190 114 C170 138 122 136 110 114 C94 128 64 124 56 104 Z")
        .line(Ink, 6)
        .fill(Chalk, mix(Chalk, Azurite, 0.3));
    for (auto [x, y, size] : {std::tuple(76, 74, 1.0), {160, 68, 1.25}, {238, 72, 0.95}}) {
        auto curl = c.at(x, y, size, 0);
        c.shape("M-26 10 C-30 -22 18 -28 22 -2 C24 16 -4 20 -6 4 C-6 -6 8 -6 8 2").line(fade(Azurite, 0.7), 3);
    }
}

}
