/*
 * Paints the rooms, tools and statues of the workshops, and the icons of technologies. A workshop
 * picture is found by the start of its name in a table of pieces, each with a painter and the box
 * it draws in; the canvas is stretched from that box to the wanted size first, so painters use
 * fixed coordinates. An icon is found by its number in a list of signs, and a number not listed
 * gets a formation instead.
 */
#include "workshops.h"
#include "scenery.h"
#include "stock/art.h"
#include "stock/people/hero.h"
#include "stock/shows/effects.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <array>
#include <numbers>

namespace painters {

namespace {

constexpr Color Ember = rgb(0xF08A30), Flame = rgb(0xFFD070), Iron = rgb(0x59606A), Timber = rgb(0x4A2C1C), Patina = rgb(0x4F7F6E);
constexpr double Turn = 2 * std::numbers::pi;

// Bricks of 108 x 40 in a grid of 112 x 44, odd rows moved half a brick, lower rows a little
// lighter. For a foot of 520 the twelfth row reaches 526, so the floor has to be painted
// afterwards. The dice are the caller's and move on with each brick.
void brickWall(Canvas& c, double foot, Dice& dice) {
    c.box(0, 0, 1480, foot).fill(rgb(0x15110F));
    for (int row = 0; row * 44 < foot; row++)
        for (double x = row % 2 ? -56 : 0; x < 1480; x += 112)
            c.box(x + 2, row * 44 + 2, 108, 40).fill(mix(rgb(0x221C19), rgb(0x3A2C24), dice.in(0, 0.6) + row * 0.03));
}

void room(Canvas& c) {  // the smithy by night, lit by its fire
    constexpr double Floor = 520, Middle = 770;
    Dice dice(12);
    brickWall(c, Floor, dice);
    c.box(0, Floor, 1480, 200).fill(rgb(0x40312A), rgb(0x17120F)).rule(0, Floor, 1480, Floor).line(Ink, 5);
    // The joints stand 96 apart at the wall and 170 at the front, which makes the floor seem to
    // come nearer.
    for (int i = -9; i <= 9; i++) c.rule(Middle + i * 96, Floor, Middle + i * 170, 720).line(fade(Ink, 0.5), 2);
    for (double y : {552.0, 596.0, 654.0}) c.rule(0, y, 1480, y).line(fade(Ink, 0.5), 2);
    constexpr std::string_view arms[] = {
        "_halberd_", "_saber_", "_bow_", "_spear_", "_axe_", "_shield_", "_sword_", "_hammer_", "_glaive_", "_mace_"};
    c.box(0, 196, 1480, 12).line(Ink, 3).fill(Timber);
    // Ten arms of 148 fill the width of 1480; another count needs another step.
    for (int i = 0; i < 10; i++) setItem(c, arms[i], 74 + i * 148, 290, 128);
    // Darkens the wall and its arms together. Posts, beam and firelight follow, so they keep their
    // full strength.
    c.box(0, 0, 1480, Floor).fill(fade(Ink, 0.72), fade(Ink, 0.5));
    for (double x : {0.0, 1436.0}) c.box(x, 0, 44, Floor + 30).line(Ink, 4).fill(Timber, dark(Timber, 0.4));
    c.box(0, 0, 1480, 96).line(Ink, 4).fill(dark(Timber, 0.65), dark(Timber, 0.35));
    shine(c, Middle - 80, 470, 560, Ember, 0.36);
    for (int i = 0; i < 46; i++) {
        double x = dice.in(200, 1100), y = dice.in(130, 560);
        shine(c, x, y, dice.in(2.5, 6), Flame, 0.8);
    }
    c.box(0, 0, 1480, 720).grain(0.08);
}

void anvil(Canvas& c) {  // in 400 x 300
    c.oval(200, 276, 180, 20).fill(fade(Ink, 0.55));
    c.shape("M86 170 L74 266 Q200 300 326 266 L314 170 Z").line(Ink, 7).fill(light(Timber, 0.18), dark(Timber, 0.2)).grain(0.3);
    for (double x : {112.0, 150.0, 204.0, 252.0, 290.0}) c.rule(x, 190, x + (x - 200) * 0.08, 274).line(fade(Ink, 0.35), 2.5);
    c.shape("M79 226 Q200 258 321 226 L323 242 Q200 274 77 242 Z").line(Ink, 4).fill(Iron, dark(Iron, 0.4));
    c.oval(200, 170, 114, 22).line(Ink, 6).fill(light(Ochre, 0.2), Ochre);
    c.shape(
         "M10 34 L112 26 L112 16 L372 16 L372 62 L316 70 Q256 82 256 112 Q258 140 296 150 L296 174 L104 174 L104 150 Q146 140 148 112 Q148 88 112 82 Q44 74 10 34 Z")
        .line(Ink, 8)
        .fill(light(Iron, 0.25), dark(Iron, 0.5));
    c.box(114, 18, 256, 14).fill(Flame, fade(Ember, 0.2)).rule(108, 152, 292, 152).line(fade(Ink, 0.6), 3);
    c.shape("M24 38 L110 32").line(fade(Chalk, 0.5), 3);
    stamp(c, "锻", 202, 106, 44, Lacquer);
}

void furnace(Canvas& c) {  // in 400 x 400: a bronze tripod over its fire
    c.oval(200, 378, 176, 18).fill(fade(Ink, 0.55));
    shine(c, 200, 330, 70, Ember, 0.9);
    // Draws one leg and one ear twice, mirrored about x 200. They come before the belly, which
    // covers their roots.
    for (int side : {-1, 1}) {
        auto half = c.at(200, 0, side, 1, 0);
        c.shape("M70 280 L124 262 Q146 310 124 346 Q122 362 144 380 L96 380 Q100 330 70 280 Z")
            .line(Ink, 7)
            .fill(Patina, dark(Patina, 0.55));
        c.shape("M104 108 L116 34 L164 38 L132 124 Z").line(Ink, 22).line(dark(Gold, 0.15), 13).line(light(Gold, 0.3), 3);
    }
    c.shape("M84 122 Q34 200 70 264 Q110 322 200 322 Q290 322 330 264 Q366 200 316 122 Z")
        .line(Ink, 8)
        .fill(light(Patina, 0.15), dark(Patina, 0.55))
        .grain(0.25);
    c.shape("M94 108 Q120 44 200 40 Q280 44 306 108 Z").line(Ink, 7).fill(light(Patina, 0.25), dark(Patina, 0.25));
    c.circle(200, 28, 17).line(Ink, 6).fill(light(Gold, 0.2), dark(Gold, 0.3));
    for (double x : {140.0, 180.0, 220.0, 260.0}) c.oval(x, 82, 8, 13).line(Ink, 3).fill(Flame, Ember);
    c.plate(68, 102, 264, 30, 6).line(Ink, 7).fill(light(Gold, 0.15), dark(Gold, 0.35));
    for (double x = 86; x < 320; x += 24) c.box(x, 111, 12, 12).line(fade(Ink, 0.55), 2.2);
    for (int i = 0; i < 8; i++) {  // the eight trigrams around its door
        auto turned = c.at(200, 226, 1, i * Turn / 8);
        for (int bar = 0; bar < 3; bar++) {
            // The three bits of i are the three bars, the lowest bit nearest the door. A set bit
            // leaves a gap and a clear one lets the halves meet: i = 5, or 101, breaks the first
            // and third bars.
            double y = -66 - bar * 7, gap = i >> bar & 1 ? 3 : 0;
            c.rule(-14, y, -gap, y).line(Gold, 3.6).rule(gap, y, 14, y).line(Gold, 3.6);
        }
    }
    c.circle(200, 226, 54).line(Ink, 10).glow(Flame, dark(Cinnabar, 0.3), 200, 246, 74).line(Gold, 4);
    auto fire = c.at(156, 180, 0.44);
    drawEffect(c, "_flame_", 1);
}

void ring(Canvas& c) {  // in 400 x 400: engraved, for what stands in a circle
    c.circle(200, 200, 194)
        .fill(fade(Ink, 0.6))
        .line(fade(Gold, 0.8), 3)
        .circle(200, 200, 182)
        .line(fade(Gold, 0.4), 1.4)
        .circle(200, 200, 104)
        .line(fade(Gold, 0.5), 2);
    for (int i = 0; i < 60; i++) {
        auto turned = c.at(200, 200, 1, i * Turn / 60);
        // Sixty marks, 6 degrees apart; every sixth is 20 long instead of 7.
        c.rule(0, -194, 0, i % 6 ? -187 : -174).line(fade(Gold, 0.55), 1.6);
    }
}

void link(Canvas& c) {  // in 200 x 40
    // The strokes lie over each other, so the glow grows towards the core: opacity 0.3 at the rim,
    // 0.51 further in and 0.66 where the three meet.
    for (double width : {30.0, 20.0, 11.0}) c.rule(18, 20, 182, 20).line(fade(Ember, 0.3), width);
    c.rule(18, 20, 182, 20).line(Flame, 5);
}

void medallion(Canvas& c) {  // in 100 x 100, around a round icon
    // The widest stroke covers radii from 38.5 to 49.5, which stays within the box and leaves the
    // middle open for the icon.
    c.circle(50, 50, 44).line(Ink, 11).line(dark(Gold, 0.15), 6).line(light(Gold, 0.4), 1.6);
}

void statue(Canvas& c, int god) {  // in 400 x 480: he rises from a cloud, in the gold of his shrine
    Look look = lookOf(god == 1 ? "liubei" : god == 2 ? "huatuo" : "menghuo");
    constexpr struct {
        Hat hat;
        Beard beard;
        Dress dress;
        EyeShape eyes;
    } gods[] = {{Hat::Crown, Beard::Long, Dress::Emperor, EyeShape::Keen},
                {Hat::Straw, Beard::Elder, Dress::Taoist, EyeShape::Gentle},
                {Hat::Horns, Beard::Wild, Dress::Furs, EyeShape::Glowing}};
    // The looks supply the face, while hat, beard, dress and eyes are replaced by the god's own.
    // Numbers above 3 count as the third god in both choices.
    auto& own = gods[std::clamp(god, 1, 3) - 1];
    look.hat = own.hat;
    look.beard = own.beard;
    look.dress = own.dress;
    look.eyes = own.eyes;
    shine(c, 200, 190, 190, Flame, 0.9);
    c.circle(200, 170, 138).line(fade(Gold, 0.9), 5).circle(200, 170, 150).line(fade(Gold, 0.5), 2);
    {
        // This box is not painted: it is the outline that the next line clips to, so the bust ends
        // at 390. The plinth starts at 384 and hides the cut, and it must be drawn after the
        // block, when the clip is gone.
        c.box(0, 0, 400, 390);
        auto above = c.inside();
        auto place = c.at(50, 44, 3);
        drawBust(c, look);
    }
    c.shape("M44 384 L356 384 L336 440 L64 440 Z").line(Ink, 6).fill(light(Lacquer, 0.05), dark(Lacquer, 0.4)).line(Gold, 2);
    for (auto [x, y, wide] : {std::array{24.0, 368.0, 352.0}, {36.0, 438.0, 328.0}, {8.0, 456.0, 384.0}})
        c.plate(x, y, wide, 20, 4).line(Ink, 6).fill(light(Gold, 0.1), dark(Gold, 0.4));
}

void yard(Canvas& c) { drawLandscape(c, {.mood = Mood::Night, .floor = 0.56, .sun = false}, 8); }

void court(Canvas& c) {
    // The chamber is wider than the box: moved 180 left, its 1660 end exactly at 1480, so a
    // further move would bare the right edge.
    c.draw(chamber(1660, 808, 3), -180, -30);  // its throne between the two panels
    c.box(0, 0, 1480, 720).fill(fade(Ink, 0.6), fade(Ink, 0.3));
}

struct Piece {
    std::string_view word;
    double width, height;
    void (*paint)(Canvas&, const Name&);
};
// Gives a painter that needs no name the signature that the table asks for.
template <void (*paint)(Canvas&)> void plain(Canvas& c, const Name&) { paint(c); }
constexpr Piece pieces[] = {
    {"room", 1480, 720, plain<room>},
    {"anvil", 400, 300, plain<anvil>},
    {"furnace", 400, 400, plain<furnace>},
    {"ring", 400, 400, plain<ring>},
    {"link", 200, 40, plain<link>},
    {"medallion", 100, 100, plain<medallion>},
    {"yard", 1480, 720, plain<yard>},
    {"court", 1480, 720, plain<court>},
    {"statue", 400, 480, [](Canvas& c, const Name& n) { statue(c, n.number); }},
};

}

void workshop(Canvas& c, const Name& n) {
    // The search goes on after a match, so no word may begin with another, or both pieces would be
    // painted over each other.
    for (const Piece& piece : pieces)
        if (n.stem.starts_with(piece.word)) {
            auto place = c.at(0, 0, n.width / piece.width, n.height / piece.height, 0);
            piece.paint(c, n);
        }
}

void technology(Canvas& c, const Name& n) {
    constexpr struct {
        int id;
        std::string_view thing;
        Color ground;
    } signs[] = {{1001, "_bagua_", Lacquer}, {1002, "_armor_", Azurite},  {1003, "_target_", Jade},     {1004, "_thunder_", rgb(0x6A4C8C)},
                 {1005, "_halberd_", Ochre}, {1006, "_flameball_", Soot}, {3001, "_compass_", Azurite}, {3002, "_gold_", Lacquer},
                 {3003, "_pickaxe_", Ochre}, {3004, "_wine_", Jade},      {4001, "_drum_", Ochre},      {4002, "_shield_", Azurite},
                 {4003, "_heart_", Jade}};
    auto sign = std::ranges::find(signs, n.number, [](auto& s) { return s.id; });
    // A number without a sign leaves the search at the end of the list, where there is nothing to
    // read; the lines below therefore ask for shape before they use sign.
    bool shape = sign == std::end(signs);
    Color ground = shape ? (n.number % 2 ? Azurite : Lacquer) : sign->ground;
    double size = n.width;
    c.box(0, 0, size, n.height).glow(light(ground, 0.3), dark(ground, 0.4), size / 2, size / 2, size * 0.6);
    // Both fill the middle 62 hundredths, with 19 on each side. A formation is drawn at the
    // picture's full size and shrunk by 0.62; an item is drawn in a box of 100, so a width of 200
    // gives it a scale of 1.24.
    auto place = c.at(size * 0.19, size * 0.19, shape ? 0.62 : size * 0.0062);
    if (shape) formation(c, n);
    else drawItem(c, sign->thing, n.seed, Parchment);
}

}
