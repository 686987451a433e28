// The maze: its three lands, what stands on their cells, the village and the signs of its map. A piece of land is 240 wide,
// around the middle of a cell that is 160, and overlaps its neighbours.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/shows/Puppet.h"
#include "stock/shows/effects.h"
#include "stock/shows/shows.h"
#include "stock/signs/items.h"
#include <cmath>
#include <numbers>
#include <tuple>

namespace {

using painters::Name;
constexpr double Pi = std::numbers::pi;
constexpr Color Wood = rgb(0x8A5A34), Stone = rgb(0xB4AC98), Water = rgb(0x5C9CB0), Straw = rgb(0xCFAE62);

// The palette of one land. The pieces that differ from land to land get theirs through landOf,
// while the village parts read forest directly, so a change to forest shows in both places. The
// four trees are slots: woods takes slot 0 and one more slot chosen by the number of the piece.
struct Land {
    Color ground, earth, way, cloud, mist, bloom, rock;
    Tree trees[4];
};
constexpr Land forest{rgb(0xA3B474), rgb(0x6E5436), rgb(0xE2CD9A), rgb(0x35575E),
                      rgb(0xE8ECE0), rgb(0xE08C98), rgb(0x9AA08C), {Tree::Pine, Tree::Willow, Tree::Peach, Tree::Bamboo}};
// Frosted stands in three of the four slots to make it the common tree here. Slot 2 is the
// exception: woods reaches it for number 3, since (3 + 3) % 4 = 2, and that piece gets bare trees
// among the frosted ones.
constexpr Land ice{rgb(0xE6EEF0), rgb(0x6C8CA8), rgb(0xB4C8D6), rgb(0x3C5274),
                   rgb(0xC4D4E6), rgb(0xC8402C), rgb(0x9CC0D8), {Tree::Frosted, Tree::Frosted, Tree::Bare, Tree::Frosted}};
constexpr Land volcano{rgb(0x87624C), rgb(0x40282A), rgb(0xCBA87C), rgb(0x4A2E32),
                       rgb(0xCDB8A8), rgb(0xF08A30), rgb(0x5E4C48), {Tree::Maple, Tree::Bare, Tree::Maple, Tree::Bare}};
// Tests for ice first, then for volcano, and a name with neither mark is forest. It returns a
// reference to one of the three constants and not a copy, because woods compares addresses to
// learn which land it has.
const Land& landOf(const Name& n) { return n.has("_ice") ? ice : n.has("_volcano") ? volcano : forest; }

// ---- Small things

Canvas& patch(Canvas& c, double half, double down, uint32_t seed) {  // a square with round, uneven edges
    // The remainder is taken first, so the phase runs from 0 to 6.2, about one full turn. Seeds
    // that are 63 apart give the same outline.
    double phase = seed % 63 / 10.0;
    cairo_new_path(c.cr);
    for (int i = 0; i < 72; i++) {
        // A circle uses the power 2 and a true square an endless one; the power 5 lies between,
        // with flat sides and round corners. At 0 degrees the reach is half itself. At 45 degrees
        // the sum is 0.354, its fifth root 0.812, and the reach 1.23 times half.
        double a = i * Pi / 36, reach = half / std::pow(std::pow(std::abs(std::cos(a)), 5) + std::pow(std::abs(std::sin(a)), 5), 0.2);
        // The angle is multiplied by whole numbers, so the waves meet where the outline closes;
        // 6.5 in place of 7 would leave a notch there. Together they move the edge by 5 at most.
        reach += 3 * std::sin(a * 7 + phase) + 2 * std::sin(a * 13);
        cairo_line_to(c.cr, reach * std::cos(a), reach * std::sin(a) + down);
    }
    // The path is left on the canvas for the caller, who lines or fills it in the same chain.
    cairo_close_path(c.cr);
    return c;
}

// Its origin is the middle of the foot and the blades rise to negative y, as with the other plants
// here. The guard has to be named, since the shift and the scale last until it goes out of scope.
void tuft(Canvas& c, double x, double y, Color color) {
    auto place = c.at(x, y, 0.7);
    c.shape("M-12 0 Q-13 -9 -18 -13 Q-9 -10 -7 0 Q-6 -14 -1 -22 Q1 -10 2 0 Q6 -9 14 -13 Q9 -7 9 0 Z").fill(color);
}

// Draws three numbers from the caller's dice for each of five blooms, so whatever is drawn from
// the same dice afterwards depends on this call.
void flowers(Canvas& c, double x, double y, const Land& land, Dice& dice) {
    tuft(c, x, y, dark(land.ground, 0.3));
    for (int i = 0; i < 5; i++) {
        // Two separate initialisers fix the order of the draws. As two arguments of one call they
        // could be drawn in either order, and the blooms might move with another compiler.
        double dx = dice.in(-13, 13), dy = dice.in(-18, -4);
        c.circle(x + dx, y + dy, 3.6).fill(light(land.bloom, dice.in(0, 0.5))).circle(x + dx, y + dy, 1.1).fill(Chalk);
    }
}

void stoneLantern(Canvas& c, double x, double y) {
    auto place = c.at(x, y);
    // The glow goes down before the stone, so that the light surrounds the lantern and does not
    // wash over its outlines.
    c.circle(0, -30, 30).glow(fade(Gold, 0.55), fade(Gold, 0), 0, -30, 30);
    c.shape("M-10 0 L-5 -6 L-4 -20 L-11 -24 L11 -24 L4 -20 L5 -6 L10 0 Z").line(Ink, 3).fill(Stone);
    c.box(-7, -37, 14, 13)
        .line(Ink, 3)
        .fill(light(Gold, 0.5))
        .shape("M-16 -36 Q-5 -40 0 -50 Q5 -40 16 -36 Z")
        .line(Ink, 3)
        .fill(dark(Stone, 0.2));
}

void house(Canvas& c, std::string_view word, double x, double foot, double size) {
    // The house is drawn from its top left corner on a field of 300, with the ground line at 0.92
    // of its size. For size 132, x 0 and foot 50 the corner goes to -66, -71.4 and the scale is
    // 0.44.
    auto place = c.at(x - size / 2, foot - size * 0.92, size / 300);
    drawHouse(c, word, 3);
}

// A bank of cloud in the old manner: round heads, each with its curl. It is 200 wide.
void cloudBank(Canvas& c, Color color, Color edge, uint32_t seed) {
    Dice dice(seed);
    // Middle x, middle y and radius of each head. They are painted in this order, so the last two,
    // which sit lowest, lie in front of the others.
    constexpr double heads[][3] = {{-22, -16, 27}, {24, -12, 24}, {-58, 6, 21}, {58, 8, 20}, {-16, 14, 22}, {22, 18, 19}};
    c.shape("M-98 26 Q-80 12 -56 16 L60 18 Q84 14 98 30 Q70 28 50 36 Q0 44 -52 34 Q-76 26 -98 26 Z")
        .line(edge, 2)
        .fill(color, dark(color, 0.1));
    for (auto& [x, y, r] : heads) {
        double dx = dice.in(-5, 5), dy = dice.in(-3, 3);
        // The unit circle is stretched to the radius and slightly flattened. A negative width
        // mirrors the heads right of the middle, so that the curls on the two sides turn opposite
        // ways.
        auto place = c.at(x + dx, y + dy, x < 0 ? r : -r, r * 0.86, 0);
        c.circle(0, 0, 1).fill(light(color, 0.13), dark(color, 0.05));
        // The pen is scaled along with the drawing, so its width is divided by the radius: 1.1 /
        // 27 drawn at scale 27 is 1.1 again. Without this the big heads would get thick curls and
        // the small ones thin.
        c.shape("M-0.95 0.3 C-1.25 -1.2 1.15 -1.35 1 0.1 C0.9 0.75 -0.2 0.8 -0.3 0.1 C-0.35 -0.4 0.35 -0.45 0.36 0").line(edge, 1.1 / r);
    }
}

// ---- Pieces of land

void sky(Canvas& c, const Name& n) { c.box(-120, -120, 240, 240).fill(dark(landOf(n).cloud, 0.25)); }
// Shares seed 1 with ground, so both outlines have the same waves. This one reaches down to about
// 9 + 101 = 110 and the ground to about -4 + 98 = 94, which leaves a strip of earth some 16 high
// as the visible edge.
void rim(Canvas& c, const Name& n) { patch(c, 101, 9, 1).line(fade(Ink, 0.85), 5).fill(light(landOf(n).earth, 0.15), landOf(n).earth); }

// Stretches the bank to about 231 of the 240 units in width and twice as much in height. The
// number lightens the colour by 0.03 a step, and the seed moves the heads.
void cloud(Canvas& c, const Name& n) {
    auto place = c.at(0, -6, 1.18, 2.36, 0);
    cloudBank(c, light(landOf(n).cloud, 0.03 * n.number), fade(Gold, 0.3), n.seed);
}

void ground(Canvas& c, const Name& n) {
    const Land& land = landOf(n);
    // The seed stays 1 whatever the piece, or the ground would no longer fit the rim beneath it.
    // What differs from piece to piece is the tufts, which follow n.seed.
    patch(c, 98, -4, 1).fill(land.ground).grain(0.07);
    Dice dice(n.seed);
    for (int i = 0; i < 9; i++) {
        double x = dice.in(-72, 72), y = dice.in(-64, 72);
        tuft(c, x, y, fade(dark(land.ground, 0.25), 0.5));
    }
}

void way(Canvas& c, const Name& n) {  // its number has a bit for each side that it leads to: up, right, down, left
    const Land& land = landOf(n);
    // Runs the given paint once for each open side, with the canvas turned so that the paint only
    // has to know the arm that points up. Number 5 is 0101 in bits, which gives sides 0 and 2, up
    // and down; 10 gives right and left.
    auto arms = [&](auto paint) {
        for (int side = 0; side < 4; side++)
            if (auto turned = c.at(0, 0, 1, side * Pi / 2); n.number >> side & 1) paint();
    };
    // 5 and 10 are the straight ways. Their yard of 30 is narrower than the half width of an arm,
    // 35, and so disappears inside it; bends, forks and dead ends get a round place of 47.
    double yard = n.number == 5 || n.number == 10 ? 30 : 47;
    // The whole figure is painted in the dark edge colour, a little larger, and then again in the
    // colour of the way. Finishing one arm after another would leave dark lines across the yard
    // where the arms meet it.
    for (auto [color, more] : {std::pair(dark(land.way, 0.42), 3.0), {land.way, 0.0}}) {
        c.circle(0, 0, yard + more).fill(color);
        // The edge starts at -80.5 but the fill at -83, so the outer end has no dark line and the
        // way runs on into the next cell, whose border is at 80.
        arms([&, color = color, more = more] { c.box(-35 - more, more ? -80.5 : -83, 70 + 2 * more, 83).fill(color); });
    }
    Dice dice(n.seed);
    // Turn and brightness come from the dice, and the outline is divided by the size to stay 1.3
    // thick on large and small stones alike.
    auto flagstone = [&](double x, double y, double size) {
        auto place = c.at(x, y, size, dice.in(0, 6));
        c.shape("M-10 -6 L-2 -10 L9 -7 L11 3 L4 9 L-8 8 Z")
            .fill(light(land.way, dice.in(0.15, 0.45)))
            .line(fade(dark(land.way, 0.45), 0.6), 1.3 / size);
    };
    flagstone(0, 0, 1.7);
    // The stones have the same places in each arm, but the dice run on from arm to arm, so their
    // turns and shades differ.
    arms([&] {
        flagstone(-13, -35, 1.15);
        flagstone(14, -42, 1);
        flagstone(-8, -65, 1.2);
        flagstone(19, -68, 0.6);
    });
}

void wayside(Canvas& c, const Name& n) {
    const Land& land = landOf(n);
    Dice dice(n.seed);
    // From 10 up there is a lantern; 5, 7 and 9 get a rock; lower or even numbers get neither.
    if (n.number > 9) stoneLantern(c, -62, -44);
    else if (n.number > 3 && n.number % 2) drawRock(c, 62, -46, 34, land.rock, n.seed);
    // Odd numbers have their flowers on the left, away from the rock on the right. Multiples of 3
    // have them at the top, the others at the bottom. Number 7 puts them at -60, 68 and number 6
    // at 60, -50; 0 and 1 stay empty.
    if (n.number > 1) flowers(c, n.number % 2 ? -60 : 60, n.number % 3 ? 68 : -50, land, dice);
}

void woods(Canvas& c, const Name& n) {
    const Land& land = landOf(n);
    // Number 1 gives slot 0, 2 gives slot 1, and 5 begins again at slot 0. The + 3 does the work
    // of - 1 without a negative remainder for number 0.
    Tree tree = land.trees[(n.number + 3) % 4];
    c.circle(0, 6, 104).glow(fade(dark(land.ground, 0.6), 0.55), fade(dark(land.ground, 0.6), 0), 0, 6, 104);
    // Compares addresses, which works because landOf hands out the constants themselves. The broad
    // red line lies beneath a thin bright one, so the crack seems to glow.
    if (&land == &volcano)
        c.shape("M-70 40 L-40 30 L-22 46 L10 34 L36 52 L68 44").line(fade(Cinnabar, 0.5), 10).line(light(land.bloom, 0.3), 3);
    // The painting goes from back to front, with feet at -14, -4, then about 60, then 70. Each
    // tree adds its own step to the seed, so two of the same kind do not look alike.
    drawTree(c, land.trees[0], -42, -14, 92, n.seed);
    drawTree(c, tree, 40, -4, 98, n.seed + 1);
    // Forest pieces numbered up to 2 get a third tree instead of the rock. The rock stands right
    // for odd numbers and left for even ones, opposite to the last tree, which would otherwise
    // hide it.
    if (n.number > 2 || &land != &forest) drawRock(c, n.number % 2 ? 40 : -38, 60, n.number > 2 ? 82 : 56, land.rock, n.seed);
    else drawTree(c, land.trees[0], n.number % 2 ? 48 : -48, 56, 82, n.seed + 2);
    drawTree(c, tree, n.number % 2 ? -22 : 22, 70, 116, n.seed + 3);
}

void fog(Canvas& c, const Name& n) {
    Color mist = landOf(n).mist;
    c.circle(0, 0, 118).glow(fade(mist, 0.95), fade(mist, 0), 0, 0, 118);
    // Two banks overlap to cover the cell. Their seeds come from y, 65 and 129, and adding 99
    // keeps the value positive, because a negative double may not be converted to an unsigned
    // number. n.seed is not used, so the fog of one land looks the same in each piece.
    for (auto [x, y] : {std::pair(12.0, -34.0), {-10.0, 30.0}}) {
        auto place = c.at(x, y, 0.98);
        cloudBank(c, mist, fade(dark(mist, 0.55), 0.8), uint32_t(y + 99));
    }
}

// Serves two names of the table in maze. With "dig" it is a strong golden plate with a cross,
// otherwise a faint white one with a single bar.
void highlight(Canvas& c, const Name& n) {
    bool dig = n.has("dig");
    Color color = dig ? light(Gold, 0.45) : Chalk;
    // The dark line of 15 goes under the pale one of 8 and shows on both sides of it. Its outer
    // edge is at 108 + 7.5 = 115.5, still within the 120 of the piece.
    c.plate(-108, -108, 216, 216, 22).fill(fade(color, dig ? 0.78 : 0.25)).line(fade(Ink, 0.7), 15).line(color, 8);
    c.shape(dig ? "M-36 0 L36 0 M0 -36 L0 36" : "M-36 0 L36 0").line(fade(Ink, 0.7), 26).line(Chalk, 15);
}

void chevron(Canvas& c, const Name& n) {  // points up
    Color color = n.has("aim") ? Cinnabar : Gold;
    c.circle(0, 0, 76).glow(fade(light(color, 0.5), 0.7), fade(color, 0), 0, 0, 76);
    c.shape("M0 -44 L54 14 L34 34 L0 4 L-34 34 L-54 14 Z").line(Ink, 13).fill(light(color, 0.55), dark(color, 0.1));
}

// ---- The village

void clearing(Canvas& c, const Name&) {
    // Flattens the ground to 0.92, so that the round place looks as if seen from slightly above.
    auto flat = c.at(0, 0, 1, 0.92, 0);
    c.circle(0, 0, 120).glow(fade(forest.way, 0.95), fade(forest.way, 0), 0, 0, 120).circle(0, 0, 92).fill(fade(forest.way, 0.7));
}

// The first tree may be any of the four kinds, the second only one of the first three. Number 3
// gives bamboo and willow. The dice matter for even numbers alone, where flowers take the place of
// the rock.
void grove(Canvas& c, const Name& n) {
    Dice dice(n.seed);
    drawTree(c, forest.trees[n.number % 4], -40, 70, 104, n.seed);
    drawTree(c, forest.trees[n.number / 3 % 3], 28, 84, 132, n.seed + 1);
    if (n.number % 2) drawRock(c, -22, 96, 48, forest.rock, n.seed);
    else flowers(c, -22, 96, forest, dice);
}

// All seeds are fixed, so the village looks the same each time. The order of the calls is the
// depth: the temple covers the inner edges of market and tavern, and the farm, the posthouse and
// the peach trees stand in front.
void home(Canvas& c, const Name&) {
    c.oval(0, 62, 118, 42).fill(fade(forest.way, 0.9));
    drawTree(c, Tree::Pine, -78, 26, 56, 4);
    drawTree(c, Tree::Willow, 80, 30, 54, 5);
    house(c, "_market_", -60, 36, 84);
    house(c, "_tavern_", 62, 38, 86);
    house(c, "_temple_", 0, 50, 132);
    house(c, "_farm_", -76, 88, 78);
    house(c, "_posthouse_", 78, 86, 66);
    drawTree(c, Tree::Peach, -34, 92, 46, 6);
    drawTree(c, Tree::Peach, 36, 94, 42, 7);
}

void valley(Canvas& c, const Name& n) {
    constexpr Soil soil{rgb(0xC9CB9C), rgb(0x93A86C), rgb(0x7C9A62), 0.45};
    // The landscape's own sun is switched off because this function paints one of its own at 570,
    // 58.
    drawLandscape(c, {.mood = n.has("dusk") ? Mood::Dusk : Mood::Day, .floor = 0.33, .soil = &soil, .sun = false}, 29);
    // From here on the coordinates belong to a picture of 1480 by 720, whatever size is asked for.
    // The landscape above was painted before this scale and is not affected by it.
    auto whole = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    c.circle(570, 58, 110)
        .glow(fade(Cinnabar, 0.3), fade(Cinnabar, 0), 570, 58, 110)
        .circle(570, 58, 34)
        .fill(light(Cinnabar, 0.1), Cinnabar);
    // Road, river and bridge depend on their order: the river is painted over the road and cuts
    // it, and the bridge then closes the gap between about x 464 and 602.
    c.shape("M250 470 Q400 560 560 530 Q760 470 920 500 Q1160 540 1500 470 M760 492 Q860 420 980 400 Q1240 370 1500 300");
    c.line(fade(Bronze, 0.25), 26).line(fade(forest.way, 0.85), 21);
    c.shape("M590 238 Q520 280 566 330 Q620 390 520 470 Q440 560 470 730 L590 730 Q540 570 600 490 Q690 390 604 324 Q556 282 604 238 Z");
    c.line(fade(dark(Water, 0.5), 0.6), 4).fill(light(Water, 0.55), Water);
    c.shape("M590 390 Q604 384 620 392 M530 590 Q510 584 494 592 M548 470 Q564 464 580 470").line(fade(Chalk, 0.7), 2.4);
    c.shape("M464 548 Q530 488 602 530 L602 552 Q532 514 466 570 Z").line(Ink, 4).fill(light(Stone, 0.4), Stone);
    c.shape("M466 530 Q530 470 600 512 M466 530 L466 548 M498 507 L498 524 M532 497 L532 514 M566 499 L566 516 M600 512 L600 530")
        .line(Ink, 7)
        .line(Lacquer, 4);
    Dice dice(7);
    // Trees follow the far edge of the valley at uneven steps of 20 to 58, with a gap of 44 on
    // either side of x 590, where the river comes in.
    for (double x = 0; x < 1480; x += dice.in(20, 58)) {
        double y = dice.in(240, 256), size = dice.in(30, 52);
        // The remainders weight the choice. Of 0 to 5 the first % makes 0, 1, 2, 3, 0, 1 and the
        // second 0, 1, 2, 0, 0, 1: three chances for pine, two for willow, one for peach, and none
        // for bamboo.
        if (std::abs(x - 590) > 44) drawTree(c, forest.trees[dice.below(6) % 4 % 3], x, y, size, dice.next());
    }
    for (int i = 0; i < 26; i++) {
        double x = dice.in(0, 1480), y = dice.in(290, 700);
        // Places within 110 of x 550 are dropped and not drawn again, which keeps the river free
        // and leaves fewer than 26 clumps if some fall there.
        if (std::abs(x - 550) > 110) flowers(c, x, y, forest, dice);
    }
}

// ---- The map

void mapSign(Canvas& c, const Name& n) {
    // The first word found in the name decides. The leading underscore keeps "_jiejiu" from
    // matching inside "_yijiejiu", and the dot ends "_ma." so that a longer word beginning with
    // the same letters does not match.
    static constexpr struct {
        std::string_view word, sign;
        Color color;
    } signs[] = {{"_hero", "我", Jade},           {"_chukou", "战", Lacquer}, {"_ma.", "撤", Azurite},
                 {"_wenhao", "谜", Bronze},       {"_yijiejiu", "安", Ash},   {"_jiejiu", "救", Cinnabar},
                 {"_jin", "金", dark(Gold, 0.2)}, {"_mu", "木", Malachite},   {"_shui", "水", Azurite},
                 {"_huo", "火", Cinnabar},        {"_tu", "土", Ochre}};
    for (auto& [word, sign, color] : signs) {
        if (!n.has(word)) continue;
        c.circle(0, 0, 100).line(Ink, 20).fill(light(color, 0.15), dark(color, 0.15)).line(light(Gold, 0.3), 8);
        c.text(sign, 0, -2, {.size = 124, .face = Face::Print});
        return;
    }
    // Reached when no word matched: a plain square tile, dark and slightly transparent for
    // "shade", pale otherwise.
    c.plate(-114, -114, 228, 228, 16).fill(n.has("shade") ? fade(Soot, 0.8) : mix(Silk, Gold, 0.35)).line(Bronze, 9);
}

// ---- Tools: a thing for each kind, a colour for each grade

void tool(Canvas& c, const Name& n) {
    static constexpr struct {
        std::string_view word, thing;
        int quality;
    } tools[] = {{"ycww", "_wolf_", 2},   {"pzyy", "_magnifier_", 2}, {"wzsy", "_ruyi_", 2},      {"jctq", "_cicada_", 2},
                 {"swct", "_ladder_", 3}, {"fskl", "_pickaxe_", 4},   {"dzxy", "_astrolabe_", 5}, {"random", "_dice_pair_", 6}};
    // Nothing is painted when no word matches, and the picture stays as it was.
    for (auto& [word, thing, quality] : tools) {
        if (!n.has(word)) continue;
        // The number in the name raises the base quality of the table: "swct" with number 1 asks
        // for the colour of 3 + 1 = 4.
        Color color = qualityColor(quality + n.number);
        c.plate(-120, -120, 240, 240, 14)
            .glow(light(color, 0.5), dark(color, 0.35), 0, 0, 160)
            .circle(0, 0, 102)
            .line(fade(Chalk, 0.35), 4);
        setItem(c, thing, 0, 92, 190);
    }
}

// ---- What stands on cells, around the origin, in a box of 200

void plinth(Canvas& c, double half) {
    // Built from the ground up: shadow, lower slab, then the upper one 9 higher, which leaves the
    // side of the lower slab visible. The flattening of 0.36 is shared, so the slabs stay parallel
    // for any half width.
    c.oval(0, 34, half + 8, half * 0.36).fill(fade(Ink, 0.25));
    c.oval(0, 28, half, half * 0.36)
        .line(Ink, 4)
        .fill(dark(Stone, 0.25))
        .oval(0, 19, half, half * 0.36)
        .line(Ink, 3)
        .fill(light(Stone, 0.35), Stone);
}

void chest(Canvas& c) {
    c.oval(0, 30, 46, 12).fill(fade(Ink, 0.3));
    setItem(c, "_chest_", 0, 40, 92);
}
void statue(Canvas& c) {
    plinth(c, 44);
    setItem(c, "_stonelion_", 0, 28, 100);
}
void snare(Canvas& c) {
    c.oval(0, 18, 50, 18).fill(fade(Ink, 0.4));
    setItem(c, "_trap_", 0, 52, 104);
}

void spring(Canvas& c) {
    drawRock(c, -18, 4, 66, Stone, 2);
    c.oval(0, 16, 56, 25).line(Ink, 4).fill(light(Water, 0.45), Water).oval(-12, 12, 22, 7).line(fade(Chalk, 0.8), 2);
    c.shape("M-14 -24 Q-6 -14 -10 10").line(light(Water, 0.6), 7);
    // The stones follow the front rim of the basin: for x -46, -16 and 44 the y is 32.5, 40 and
    // 33. Adding 50 makes the seeds 4, 34 and 94, none of them negative.
    for (double x : {-46.0, -16.0, 44.0}) drawRock(c, x, 44 - std::abs(x) / 4, 28, Stone, uint32_t(x + 50));
    setItem(c, "_lotus_", 22, 28, 44, forest.bloom);
}

void veteran(Canvas& c) {
    c.oval(0, 40, 30, 8).fill(fade(Ink, 0.3)).rule(30, 40, 34, -66).line(Ink, 7).line(Wood, 3.4);
    c.shape("M34 -90 L41 -66 L27 -66 Z").line(Ink, 4).fill(Chalk).shape("M-14 24 L-14 40 L-22 40 M10 24 L10 40 L2 40").line(Ink, 9);
    c.shape("M-16 -26 L16 -26 L26 26 L-26 26 Z")
        .line(Ink, 5)
        .fill(light(Azurite, 0.15), dark(Azurite, 0.3))
        .box(-21, 0, 42, 6)
        .fill(Lacquer);
    // The arm ends at 32, -12, which is on the spear shaft painted before it, so the hand seems to
    // hold the spear.
    c.shape("M14 -18 Q22 -4 32 -12").line(Ink, 13).line(Azurite, 8).circle(0, -38, 16).line(Ink, 4).fill(rgb(0xE2B48A));
    c.shape("M-10 -32 Q0 -36 10 -32 Q6 -14 0 -8 Q-6 -14 -10 -32 Z")
        .line(Ink, 2)
        .fill(Chalk)
        .shape("M-10 -40 L-4 -40 M4 -40 L10 -40")
        .line(Ink, 2.4);
    // The hat comes last and covers the top of the head. Its brim ends at -44, just above the eyes
    // at -40.
    c.shape("M-32 -44 Q-10 -54 0 -70 Q10 -54 32 -44 Z").line(Ink, 5).fill(light(Straw, 0.3), Straw);
}

void yellowTent(Canvas& c) {
    c.oval(0, 36, 66, 13).fill(fade(Ink, 0.3)).rule(0, -48, 0, -86).line(Ink, 4).shape("M2 -86 L34 -78 L2 -66 Z").line(Ink, 4).fill(Gold);
    c.shape("M-50 -4 L50 -4 L56 36 L-56 36 Z").line(Ink, 5).fill(Parchment, Silk).shape("M0 0 Q-6 24 -18 36 L18 36 Q6 24 0 0 Z").fill(Soot);
    c.shape("M0 -54 Q-20 -18 -60 -2 Q0 10 60 -2 Q20 -18 0 -54 Z").line(Ink, 5).fill(light(Gold, 0.4), Gold);
    c.text("黄", 0, -14, {.size = 24, .color = Lacquer, .face = Face::Print});
}

void well(Canvas& c) {
    c.oval(0, 36, 50, 12).fill(fade(Ink, 0.3)).shape("M-38 2 L-38 30 Q0 50 38 30 L38 2 Z").line(Ink, 5).fill(Stone, dark(Stone, 0.3));
    c.shape("M-38 16 Q0 34 38 16 M-16 24 L-16 38 M16 24 L16 38 M0 14 L0 25").line(fade(Ink, 0.5), 1.6);
    c.oval(0, 2, 38, 14).line(Ink, 4).fill(light(Stone, 0.4)).oval(0, 2, 28, 9).fill(Ink);
    c.shape("M-36 4 L-36 -48 M36 4 L36 -48 M-36 -30 L36 -30").line(Ink, 9).line(Wood, 5).rule(0, -30, 0, 0).line(Straw, 2.4);
    c.shape("M-54 -44 L-34 -70 L34 -70 L54 -44 Z").line(Ink, 5).fill(light(Straw, 0.25), dark(Straw, 0.15));
}

void powder(Canvas& c) {
    c.oval(0, 34, 54, 12).fill(fade(Ink, 0.3));
    // The smaller barrel stands further back and is painted first.
    for (auto [x, y, size] : {std::tuple(24.0, 26.0, 0.85), {-12.0, 38.0, 1.1}}) {
        auto place = c.at(x, y, size);
        c.shape("M-20 0 Q-32 -28 -20 -56 L20 -56 Q32 -28 20 0 Z").line(Ink, 5).fill(light(Wood, 0.25), dark(Wood, 0.2));
        c.shape("M-23 -9 L23 -9 M-23 -47 L23 -47").line(Soot, 4);
        stamp(c, "火", 0, -28, 26, Cinnabar);
    }
    // The fuse is outside the loop, in the coordinates of the whole picture. The front barrel's
    // lid is at 38 - 56 * 1.1, about -24, and that is where the fuse begins; moving the barrel
    // means moving the fuse too.
    c.shape("M-12 -24 Q-16 -42 0 -46").line(Ink, 3).circle(2, -47, 14).glow(Chalk, fade(Gold, 0), 2, -47, 14);
}

void hauntedTree(Canvas& c) {
    c.circle(0, -16, 70).glow(fade(rgb(0x8656A4), 0.6), fade(rgb(0x8656A4), 0), 0, -16, 70);
    c.shape(
        "M-34 40 Q-16 24 -20 -26 L-52 -48 L-58 -74 L-42 -54 L-12 -44 L-6 -84 L8 -46 L38 -58 L54 -80 L48 -50 L20 -26 Q16 24 36 40 Q0 32 -34 40 Z");
    c.line(Ink, 5).fill(rgb(0x5E4A48), Soot);
    c.shape("M-15 -24 L-3 -16 L-13 -12 Z M15 -24 L3 -16 L13 -12 Z M-12 0 L-6 4 L0 0 L6 4 L12 0 L7 16 L0 12 L-7 16 Z").fill(rgb(0xC8F08C));
}

void cage(Canvas& c, bool captives) {
    // The inside is dark while somebody is held there and pale once it is empty.
    c.oval(0, 38, 62, 12).fill(fade(Ink, 0.3)).box(-48, -44, 96, 80).fill(fade(Soot, captives ? 0.75 : 0.3));
    for (auto [x, cloth] : {std::pair(-19.0, Malachite), {19.0, Ochre}}) {
        if (!captives) break;
        auto place = c.at(x, 34);
        c.shape("M-16 0 Q-16 -34 0 -36 Q16 -34 16 0 Z")
            .line(Ink, 3)
            .fill(cloth)
            .circle(0, -60, 6)
            .fill(Ink)
            .circle(0, -44, 12)
            .line(Ink, 3)
            .fill(rgb(0xEBC49C));
        c.shape("M-7 -44 L-3 -46 M7 -44 L3 -46 M-3 -37 Q0 -40 3 -37").line(Ink, 1.6);
    }
    // The bars are painted after the captives, who therefore stand behind them. In the opened cage
    // the two bars at 0 and 32 are gone and one lies slanting on the ground.
    c.shape(captives ? "M-48 38 L-48 -52 M-32 36 L-32 -44 M0 36 L0 -44 M32 36 L32 -44 M48 38 L48 -52"
                     : "M-48 38 L-48 -52 M-32 36 L-32 -44 M-8 44 L30 54 M48 38 L48 -52");
    c.line(Ink, 8).line(Wood, 4).shape("M-56 -44 L56 -44 M-56 34 L56 34").line(Ink, 11).line(light(Wood, 0.15), 7);
    stamp(c, captives ? "救" : "安", 0, -66, 34, captives ? Cinnabar : Jade, -0.08);
}

void altar(Canvas& c, std::string_view sign, Color color, bool lit) {
    plinth(c, 58);
    setItem(c, "_tripod_", 0, 30, 70);
    // The cold altar ends here, so sign and colour have no effect when lit is false.
    if (!lit) return;
    c.circle(0, -54, 46)
        .glow(fade(light(color, 0.5), 0.9), fade(color, 0), 0, -54, 46)
        .circle(0, -54, 23)
        .line(Ink, 5)
        .fill(light(color, 0.3), dark(color, 0.15));
    c.text(sign, 0, -55, {.size = 30, .face = Face::Print});
}

void archway(Canvas& c) {
    c.shape("M-60 30 L-60 -62 M60 30 L60 -62").line(Ink, 14).line(Lacquer, 9).box(-70, -58, 140, 10).line(Ink, 4).fill(Lacquer);
    c.shape("M-88 -76 Q-66 -72 -58 -90 L58 -90 Q66 -72 88 -76 Q80 -62 66 -64 L-66 -64 Q-80 -62 -88 -76 Z")
        .line(Ink, 5)
        .fill(light(Jade, 0.15), dark(Jade, 0.3));
    c.box(-25, -70, 50, 26).line(Ink, 4).fill(Soot).line(Gold, 1.6);
    c.text("入口", 0, -57, {.size = 20, .color = light(Gold, 0.4), .face = Face::Print});
    // The lanterns hang at 60 * 1.3 = 78, outside the posts but still beneath the roof, which ends
    // at 88.
    for (double x : {-60.0, 60.0}) {
        c.box(x - 10, 22, 20, 12).line(Ink, 3).fill(Stone);
        setItem(c, "_lantern_", x * 1.3, -30, 32);
    }
}

void gate(Canvas& c, std::string_view word, std::string_view name, Color color) {
    house(c, word, 0, 52, 176);
    c.plate(-34, 46, 68, 30, 5).line(Ink, 4).fill(color).line(Gold, 1.6);
    c.text(name, 0, 61, {.size = 22, .face = Face::Print});
}

void mystery(Canvas& c) {
    c.circle(0, -10, 84).glow(fade(light(Gold, 0.4), 0.8), fade(Gold, 0), 0, -10, 84);
    c.shape("M-17 -56 Q-15 -74 2 -74 Q21 -72 17 -52 Q13 -44 0 -38 L0 -30 M0 -13 L0 -12").line(Ink, 17).line(light(Gold, 0.5), 10);
    auto place = c.at(0, 22, 0.72);
    cloudBank(c, light(Gold, 0.75), Bronze, 5);
}

Ref<Texture> prop(auto paint) {
    // Makes a texture of 240 pixels from a drawing field of 200 units, with the origin in the
    // middle; whatever passes 100 on a side is cut off. The painter is copied into the closure, so
    // it stays valid even if the closure runs after prop has returned.
    return Texture::of(240, 240, [paint] {
        Picture picture(240, 240);
        Canvas c(picture, 200, 200);
        auto middle = c.at(100, 100);
        paint(c);
        return picture;
    });
}

}

void painters::maze(Canvas& c, const Name& n) {
    // The beginning of a name chooses the painter, and the first match counts. The :: before fog
    // is needed because a function of painters looks among the names of that namespace first.
    static constexpr struct {
        std::string_view word;
        Painter paint;
    } parts[] = {{"sky_", sky},        {"cloud_", cloud},      {"rim_", rim},     {"ground_", ground}, {"way_", way},
                 {"flat_", wayside},   {"tree_", woods},       {"shade_", ::fog}, {"dig", highlight},  {"fill", highlight},
                 {"chevron", chevron}, {"clearing", clearing}, {"grove", grove},  {"home", home},      {"smallmap_", mapSign}};
    // The valley scales itself to width and height, so it has to leave before the common scale is
    // set.
    if (n.stem.starts_with("valley")) return valley(c, n);
    // Puts the origin in the middle and makes the picture 240 units wide and high at any pixel
    // size. At 120 pixels the scale is 0.5.
    auto middle = c.at(n.width / 2.0, n.height / 2.0, n.width / 240.0, n.height / 240.0, 0);
    if (n.has("mazeitem/")) return tool(c, n);
    for (auto& [word, paint] : parts)
        if (n.stem.starts_with(word)) return paint(c, n);
}

// One skeleton holds all that may stand on a cell. A thing appears (_enter) and waits (_loop, _loop_2) until it is used up (_loop_1).
Ref<SkeletonData> mazeShow() {
    using enum SkeletonData::Channel;
    Puppet p;
    auto hang = [&](auto paint, float y = 0) { return p.hang(prop(paint), 0, y, 200); };
    int soft = hang([](Canvas&c) { c.circle(0, 0, 96).glow(fade(light(Gold, 0.5), 0.9), fade(Gold, 0), 0, 0, 96); }),
        ring = p.hang(effectSketch("shock"), 0, -24, 190);
    // Gives one thing its four motions. The first part is what is seen until it is used up, the
    // second what remains; both may be the same part.
    auto stands = [&](const std::string& name, int whole, int used) {
        // The thing drops from 90 to the ground in 0.2 seconds, springs back to 12 and settles.
        // The ring below starts at 0.18, just before it lands.
        p.motion(name + "_enter", 0.5f).fade(whole, 0, 0.5f, 0.06f, 0).move(whole, Y, {{0, 90}, {0.2f, 0}, {0.3f, 12}, {0.4f, 0}});
        p.fade(ring, 0.18f, 0.5f, 0.02f, 0.2f).size(ring, {{0.18f, 0.4f}, {0.5f, 1.2f}});
        for (auto* waits : {"_loop", "_loop_2"})
            p.motion(name + waits, 2).steady(whole).sway(whole, ScaleY, 0.015f).pulse(soft, 0.3f, 0.7f);
        // The used state has neither glow nor sway, which tells it from the waiting one even when
        // the picture is the same.
        p.motion(name + "_loop_1", 2).steady(used);
    };
    static constexpr std::pair<const char*, void (*)(Canvas&)> things[] = {
        {"baoxiang", chest}, {"diaoxiang", statue},  {"quanshui", spring}, {"laobing", veteran},       {"huangjinjunzhang", yellowTent},
        {"shenjing", well},  {"zhayaotong", powder}, {"bushoujia", snare}, {"guimianshu", hauntedTree}};
    for (auto& [name, paint] : things) {
        int thing = hang(paint);
        stands(name, thing, thing);
    }
    // One cold altar serves all five elements as their used state, so it is hung once, before the
    // loop.
    int coldAltar = hang([](Canvas& c) { altar(c, "", Ash, false); });
    static constexpr struct {
        const char *name, *sign;
        Color color;
    } elements[] = {
        {"jitan_jin", "金", Gold},
        {"jitan_mu", "木", Jade},
        {"jitan_shui", "水", Azurite},
        {"jitan_huo", "火", Cinnabar},
        {"jitan_tu", "土", Ochre}};
    for (auto& element : elements) stands(element.name, hang([=](Canvas& c) { altar(c, element.sign, element.color, true); }), coldAltar);
    int fullCage = hang([](Canvas& c) { cage(c, true); });
    stands("qiulong", fullCage, hang([](Canvas& c) { cage(c, false); }));

    // These stay as they are and get a single loop, without the enter and used motions that stands
    // would add.
    int entry = hang(archway, 34), fort = hang([](Canvas&c) { gate(c, "_barbican_", "出口", Lacquer); }, 14), mist = hang(mystery);
    int stable = hang([](Canvas&c) { gate(c, "_posthouse_", "撤离", Azurite); }, 14), burst = p.hang(effectSketch("burst"), 0, 0, 220);
    p.motion("rukou_loop", 2).steady(entry);
    p.motion("tiaozhanchukou_loop", 2).steady(fort).pulse(soft, 0.3f, 0.9f);
    p.motion("taolichukou_loop", 2).steady(stable);
    p.motion("miwu", 3).steady(mist).sway(mist, X, 6).sway(mist, Y, 3, 2);
    p.motion("migong_chufa1", 0.7f).fade(burst, 0, 0.7f, 0.03f, 0.35f).size(burst, {{0, 0.3f}, {0.7f, 1.4f}});
    return p.data;
}

Ref<SkeletonData> scoutDog() {
    constexpr Color fur = rgb(0xC88A44);
    Puppet p;
    auto leg = prop([=](Canvas& c) { c.shape("M0 0 L0 32 L-7 33").line(Ink, 14).line(fur, 9); });
    int legs[4];
    // One leg texture is hung four times, two at the head end and two at the tail. The leg is
    // drawn downwards from its origin, so it swings from the hip, and the hips at 38 lie inside
    // the body, whose lower edge is at 48 - 19 = 29.
    for (int i = 0; i < 4; i++) legs[i] = p.hang(leg, i < 2 ? -24.f : 26.f, 38, 200);
    int body = p.hang(prop([=](Canvas& c) {
                          c.shape("M36 -6 Q60 -14 50 -36 Q42 -40 40 -30")
                              .line(Ink, 13)
                              .line(light(fur, 0.3), 8)
                              .oval(0, 0, 42, 19)
                              .line(Ink, 5)
                              .fill(light(fur, 0.15), fur);
                          c.shape("M-26 -6 Q-22 -30 -30 -38 L-30 -54 L-42 -42 Q-54 -40 -58 -30 L-72 -26 Q-72 -14 -56 -14 Q-48 -12 -40 4 Z")
                              .line(Ink, 5)
                              .fill(light(fur, 0.25), fur);
                          c.circle(-50, -31, 2.6).fill(Ink).circle(-71, -25, 4).fill(Ink).rule(-44, -6, -26, -16).line(Cinnabar, 6);
                      }),
                      0, 48, 200);
    p.motion("move", 0.4f).steady(body).sway(body, SkeletonData::Y, 2, 2);
    // Legs 0 and 3 swing together, and 1 and 2 half a cycle later: i % 3 is 0 for the first pair
    // alone. These are the diagonal pairs, as in a trot, and the body bobs twice in a cycle, once
    // for each pair.
    for (int i = 0; i < 4; i++) p.steady(legs[i]).sway(legs[i], SkeletonData::Angle, 32, 1, i % 3 ? 0.5f : 0);
    return p.data;
}
