// What stands on the world map and lies over it, and the views in its windows.
#include "world.h"
#include "scenery.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace painters {
namespace {

constexpr Color Mist = rgb(0xEDE7D6), MistShade = rgb(0xB9BDB6);

void house(Canvas& c, std::string_view words, double x, double foot, double size) {
    auto place = c.at(x - size / 2, foot - size * 0.95, size / 300);
    drawHouse(c, words, 1);
}

// Trodden ground for a node to stand on, so it is painted first; x is fixed at the middle of the
// 200 box.
void clearing(Canvas& c, double y, double wide) {
    c.oval(100, y, wide, wide * 0.27).fill(fade(rgb(0xEFE2B8), 0.9), fade(rgb(0xD8C08C), 0.9)).line(fade(Bronze, 0.45), 1.5);
}

// ---- Nodes, in a box of 200 x 200

void site(Canvas& c, const Name& n) {
    clearing(c, 172, 94);
    house(c, n.words, 100, 180, 180);
}

void capital(Canvas& c, const Name&) {
    clearing(c, 170, 99);
    // From back to front: trees, palace, wall, then the towers over the wall's ends. The position
    // also serves as the seed, so the two trees differ.
    for (double x : {26.0, 174.0}) drawTree(c, Tree::Peach, x, 150, 52, uint32_t(x));
    house(c, "_palace_", 100, 160, 160);
    drawWall(c, 16, 182, 168, 25);
    for (double x : {20.0, 180.0}) setItem(c, "_tower_", x, 185, 52);
}

void lair(Canvas& c, const Name&) {
    c.oval(100, 170, 96, 26).fill(fade(rgb(0x5A3A30), 0.55));
    drawTree(c, Tree::Bare, 30, 160, 90, 3);
    drawRock(c, 104, 168, 170, rgb(0x6A5A58), 2);
    c.shape("M66 170 Q68 108 104 104 Q140 108 142 170 Z").line(Ink, 4).glow(rgb(0xF08A3A), dark(Lacquer, 0.75), 104, 172, 62);
    drawRock(c, 170, 180, 48, rgb(0x6A5A58), 1);
    setItem(c, "_bone_", 36, 190, 34);
}

void lantern(Canvas& c, const Name&) {  // something waits here
    clearing(c, 168, 72);
    c.circle(100, 96, 88).glow(fade(rgb(0xFFF0B8), 0.95), fade(Gold, 0), 100, 96, 88);
    drawRock(c, 58, 178, 52, Ash, 1);
    c.shape("M46 170 L46 34 Q46 14 68 14 L112 20 L112 42").line(Ink, 13).line(Ochre, 7);
    // The gold box reaches from 38 to 140 and the paper drawn over it from 45 to 133, so its ends
    // show as the caps of the lantern.
    c.rule(112, 136, 112, 166).line(Ink, 11).line(Gold, 6).box(92, 38, 40, 102).line(Ink, 7).fill(Gold);
    c.oval(112, 89, 50, 44).line(Ink, 8).glow(rgb(0xF07A40), dark(Lacquer, 0.15), 112, 84, 56);
    c.shape("M90 51 Q68 89 90 127 M134 51 Q156 89 134 127").line(fade(Gold, 0.8), 2.5);
    c.text("?", 112, 87, {.size = 66, .color = Chalk, .face = Face::Print});
}

void tomb(Canvas& c, const Name&) {
    clearing(c, 168, 88);
    house(c, "_cave_", 100, 180, 190);
    setItem(c, "_shovel_", 164, 190, 64);
}

void merchant(Canvas& c, const Name&) {
    clearing(c, 168, 92);
    setItem(c, "_tent_", 84, 176, 150, Azurite);
    setItem(c, "_coinbag_", 160, 188, 70);
}

void wagon(Canvas& c, const Name&) {
    clearing(c, 170, 94);
    setItem(c, "_cart_", 100, 186, 170);
    setItem(c, "_gold_", 34, 194, 46);
}

void flag(Canvas& c, const Name&) {
    c.rule(60, 196, 60, 8).line(Ink, 12).line(Gold, 5);
    c.shape("M64 16 Q110 0 176 22 Q154 52 178 92 Q120 76 64 100 Z").line(Ink, 8).fill(light(Jade, 0.2), dark(Jade, 0.2));
    c.text("我", 112, 52, {.size = 56, .color = Chalk, .face = Face::Print});
}

// ---- In their own size

void nameplate(Canvas& c, const Name& n) {
    Color color = pick(n, {{"own", Jade}, {"task", Azurite}, {"city", Lacquer}}, Soot);
    c.hex(2, 2, n.width - 4, n.height - 4, n.height * 0.35).fill(color, dark(color, 0.45)).line(Gold, 1.6);
}

// A cloud as they are painted on screens: scrolls on a long tail.
void scrollCloud(Canvas& c, double x, double y, double size, bool left, double alpha) {
    auto place = c.at(x, y, left ? -size : size, size, 0);
    c.shape("M-96 14 Q-70 12 -58 2 Q-62 -22 -36 -22 Q-30 -46 -2 -42 Q20 -48 30 -26 "
            "Q56 -30 58 -6 Q78 -4 76 10 Q92 14 112 12 Q84 26 40 22 Q0 30 -40 22 Q-70 24 -96 14 Z");
    // The pen is scaled along with the cloud, so its width is divided by size to come out as 1.4
    // on clouds big and small.
    c.fill(fade(Chalk, alpha), fade(mix(Mist, MistShade, 0.45f), alpha)).line(fade(Bronze, 0.3 * alpha), 1.4 / size);
    c.shape("M-36 -22 Q-18 -18 -22 -2 Q-28 8 -38 2 Q-42 -8 -32 -8 M30 -26 Q32 -6 14 -6 Q0 -10 6 -22 Q14 -26 17 -18 M58 -6 Q44 -4 44 8");
    c.line(fade(Bronze, 0.26 * alpha), 1.4 / size);
}

// It repeats without a seam, and the land shimmers through.
void mist(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Dice dice(n.seed);
    c.box(0, 0, w, h).fill(fade(mix(Mist, MistShade, 0.55f), 0.74));
    // One cloud for each cell of a grid of 9 x 12, moved by up to 0.8 of a cell: loose, but
    // without large holes. Number 20 belongs to column 2 of row 2.
    for (int i = 0; i < 108; i++) {
        double x = (i % 9 + dice.in(0, 0.8)) * w / 9, y = (i / 9 + dice.in(0, 0.8)) * h / 12, size = dice.in(0.45, 0.85),
               alpha = dice.in(0.35, 0.85);
        bool left = dice.chance(0.5);
        // A cloud that crosses an edge must come in again at the opposite one, so it is tried in
        // nine places, with rolls made once for all of them. Copies out of reach are skipped: the
        // widest cloud extends 112 x 0.85 = 95 from its middle, within the margin of 100. Bigger
        // clouds would need wider margins.
        for (double dx : {-w, 0.0, w})
            for (double dy : {-h, 0.0, h})
                if (std::abs(x + dx - w / 2) < w / 2 + 100 && std::abs(y + dy - h / 2) < h / 2 + 50)
                    scrollCloud(c, x + dx, y + dy, size, left, alpha);
    }
}

void cloudBank(Canvas& c, const Name& n) {
    // Places are fractions of the picture, and sizes are for a width of 1000: at 500 the first is
    // drawn at 1.7. Later clouds cover earlier ones.
    constexpr double clouds[][3] = {{0.42, 0.34, 3.4}, {0.62, 0.5, 3.2}, {0.34, 0.6, 2.8}, {0.52, 0.8, 3.6}};
    for (auto& [x, y, size] : clouds) scrollCloud(c, x * n.width, y * n.height, size * n.width / 1000, x < 0.5, 1);
}

void vignette(Canvas& c, const Name& n) {
    static constexpr Soil meadow{rgb(0xE4D6B2), rgb(0xC4BC84), rgb(0x7C9C68)}, steppe{rgb(0xD8AC78), rgb(0xA87850), rgb(0x7A5A3C)},
        moor{rgb(0x444A46), rgb(0x262A28), rgb(0x24383A)};
    View view{.mood = Mood::Day, .floor = 0.62, .soil = &meadow};
    if (n.has("dusk")) {
        view.mood = Mood::Dusk;
        view.soil = &steppe;
    }
    // Comes after dusk and so wins when a name has both words.
    if (n.has("night")) {
        view.mood = Mood::Night;
        view.soil = &moor;
    }
    drawLandscape(c, view, n.seed);
    c.plate(2, 2, n.width - 4, n.height - 4, 10).keep().line(Ink, 4).plate(6, 6, n.width - 12, n.height - 12, 10).line(Gold, 1.6);
}

void bossGround(Canvas& c, const Name& n) {
    drawLandscape(c, {.mood = Mood::Fire, .floor = 0.66}, 5);
    // Set after the landscape, which is painted in the picture's own measure; trees, rocks and
    // shadow are placed in 1480 x 720.
    auto place = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    for (auto [x, y, size] : {std::array{70.0, 560.0, 300.0}, {880.0, 520.0, 210.0}}) drawTree(c, Tree::Bare, x, y, size, uint32_t(x));
    for (auto [x, y, size] : {std::array{150.0, 580.0, 150.0}, {810.0, 560.0, 110.0}, {40.0, 640.0, 120.0}})
        drawRock(c, x, y, size, rgb(0x4A3634), uint32_t(size) / 10);
    c.oval(490, 590, 300, 46).fill(fade(Ink, 0.35));
}

void lampLight(Canvas& c, const Name& n) {
    // Six frames, each 2 further in and 0.18 stronger, from 0.1 at the rim to 1 at an inset of 12,
    // where the pale pane begins.
    for (int ring = 0; ring < 6; ring++)
        c.plate(2 + ring * 2, 2 + ring * 2, n.width - 4 - ring * 4, n.height - 4 - ring * 4, 8)
            .line(fade(rgb(0xFFE9A8), 0.1 + ring * 0.18), 3);
    c.plate(12, 12, n.width - 24, n.height - 24, 8).fill(fade(rgb(0xFFF0C0), 0.4));
}

}

void worldScene(Canvas& c, const Name& n) {
    struct Motif {
        std::string_view word;
        Painter paint;
    };
    // These take the picture's real size and are tried first; the others are scaled from a box of
    // 200. Words may stand anywhere in the stem and the first that fits wins, so the order of both
    // lists matters.
    constexpr Motif sized[] = {
        {"plate", nameplate}, {"fog", mist}, {"cloud", cloudBank}, {"view", vignette}, {"lair_ground", bossGround}, {"lamp", lampLight}};
    // The empty word is found in every stem, so site takes whatever is left. It must stay last:
    // further up it would hide those below it, and without it the search could end with nothing to
    // call.
    constexpr Motif boxed[] = {{"capital", capital}, {"boss", lair},   {"rand", lantern}, {"tuanshu", tomb},
                               {"shop", merchant},   {"wagon", wagon}, {"flag", flag},    {"", site}};
    auto fits = [&](const Motif& motif) { return n.stem.find(motif.word) != n.stem.npos; };
    if (auto* motif = std::ranges::find_if(sized, fits); motif != std::end(sized)) return motif->paint(c, n);
    auto place = c.at(0, 0, n.width / 200.0, n.height / 200.0, 0);
    std::ranges::find_if(boxed, fits)->paint(c, n);
}

}
