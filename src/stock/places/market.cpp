// Where the player drinks and buys: the tavern's hall, the shops and their clerks, cards, and what a recharge looks like.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace painters {

namespace {

// Picks a painter by the beginning of the stem and gives it a canvas in the units it was written
// for. Rooms are laid out on a screen of 1480 x 720 and pass through whole, which stretches them
// to the picture; small things use a box of 100 and pass through thing, which adds a light behind
// them. Cards and rays measure themselves by the picture, and the clerk scales its own box. The
// number chooses wall, clerk, rarity or thing.
constexpr double W = 1480, H = 720, Pi = std::numbers::pi;
constexpr Color Timber = rgb(0x5A3420), Lamplight = rgb(0xFFC070), Purple = rgb(0x8656A4);

void beam(Canvas& c, double x, double y, double w, double h, Color wood) {
    c.box(x, y, w, h).line(Ink, 4).fill(light(wood, 0.12), dark(wood, 0.3)).grain(0.15);
}

void lantern(Canvas& c, double x, double y, double size, std::string_view sign = "") {
    // Light and cord come before the scaling, since the cord has to reach the top of the canvas at
    // 0 whatever the lantern's size.
    shine(c, x, y, size * 4, Lamplight, 0.4);
    c.rule(x, 0, x, y).line(Ink, 3);
    auto place = c.at(x, y, size / 30);
    c.rule(0, 30, 0, 58)
        .line(Gold, 5)
        .oval(0, 0, 30, 33)
        .line(Ink, 4)
        .glow(rgb(0xFFB060), Cinnabar, 0, 0, 34)
        .oval(0, 0, 19, 33)
        .line(fade(Lacquer, 0.6), 1.4);
    for (double end : {-38, 30}) c.box(-13, end, 26, 8).line(Ink, 3).fill(Gold);
    if (!sign.empty()) c.text(sign, 0, 0, {.size = 30, .color = dark(Lacquer, 0.5), .face = Face::Print});
}

// A room by lamplight: a wall of lattices under a beam.
void room(Canvas& c, Color wall) {
    c.box(0, 0, W, H).fill(dark(wall, 0.72), dark(wall, 0.42)).grain(0.2);
    for (double x = 10; x < W; x += 122) {
        c.box(x, 96, 102, 330).fill(fade(Lamplight, 0.09)).line(fade(Ink, 0.55), 5);
        // The lattice is 330 high, so bars every 33 make ten rows; the first stands at 96 + 33 and
        // the frame itself closes the last.
        for (double y = 129; y < 420; y += 33) c.rule(x, y, x + 102, y).line(fade(Ink, 0.35), 2);
        for (double bar : {34, 68}) c.rule(x + bar, 96, x + bar, 426).line(fade(Ink, 0.35), 2);
    }
    beam(c, -10, -10, W + 20, 84, dark(Timber, 0.55));
}

void counter(Canvas& c, double x, double y, double width) {
    // The front runs down to the bottom of the screen, so y sets both where the counter stands and
    // how tall it is. The board comes last and covers the upper edge.
    beam(c, x, y + 20, width, H - y, dark(Timber, 0.2));
    for (double left = x + 22; left + 130 < x + width; left += 168)
        c.plate(left, y + 48, 146, H - y - 62, 12).fill(fade(Ink, 0.25)).line(fade(Gold, 0.3), 2);
    beam(c, x - 10, y, width + 20, 26, light(Timber, 0.16));
}

void hall(Canvas& c, const Name&) {
    room(c, rgb(0x8A4A28));
    {
        // Clips to the round opening until the brace closes; without the block the ring, pillars
        // and counter would be cut as well. The landscape of 440 reaches from 44 to 484 and so
        // fills the circle, which spans 48 to 476. The ring painted afterwards is 26 wide and
        // hides the cut edge.
        auto moonGate = c.circle(W / 2, 262, 214).inside();
        c.draw(landscape(440, 440, {.mood = Mood::Night}, 5), W / 2 - 220, 44);
        drawTree(c, Tree::Peach, W / 2 - 190, 440, 330, 3);
    }
    c.circle(W / 2, 262, 216).line(Ink, 26).line(Lacquer, 18).circle(W / 2, 262, 205).line(Gold, 2.4);
    for (double x : {452.0, W - 496}) beam(c, x, 70, 44, 400, Lacquer);
    for (double x : {474.0, W - 474}) lantern(c, x, 150, 34, "酒");
    counter(c, -10, 452, W + 20);
    for (int side : {-1, 1}) {
        setItem(c, "_wine_", W / 2 + side * 232, 460, 92);
        setItem(c, "_goblet_", W / 2 + side * 160, 460, 54);
    }
}

void store(Canvas& c, const Name& n) {
    constexpr Color walls[] = {rgb(0x8A5A30), rgb(0x8A5A30), rgb(0x2F5A66), rgb(0x8A3426), rgb(0x4A6A3C), rgb(0x5E4080)};
    room(c, walls[n.number % 6]);
    beam(c, 376, 70, 20, H, Timber);
    // Darkens what lies right of the post. The lamp and its light follow, so that the left side
    // stays bright.
    c.box(398, 74, W - 398, H).fill(fade(Ink, 0.45));
    lantern(c, 52, 236, 26);
    shine(c, 200, 380, 260, Lamplight, 0.35);
}

void clerk(Canvas& c, const Name& n) {  // behind a counter with the tools of the trade
    constexpr struct {
        std::string_view who, left, right;
    } clerks[] = {{"2019", "_cart_", "_coinbag_"},         {"3015", "_abacus_", "_coinbag_"},  {"4003", "_censer_", "_crystal_"},
                  {"2011", "_helmet_", "_tally_"},         {"2024", "_compass_", "_lingzhi_"}, {"1013", "_ruyi_", "_purplediamond_"},
                  {"2009", "_bamboo_slips_", "_inkstone_"}};
    // The cast turns a negative number into a large positive one, so the index stays within the
    // list. Number 9 leaves 2 and shows the third clerk.
    auto& shown = clerks[size_t(n.number) % std::size(clerks)];
    auto box = c.at(0, 0, n.width / 380.0);
    {
        // The negative scale mirrors the bust: its 0 lands at 350 and its 100 at 350 - 320 = 30.
        // The block ends the mirroring before the counter and the tools, and the counter then
        // covers the lower part of the bust.
        auto place = c.at(350, 62, -3.2, 3.2, 0);
        drawBust(c, lookOf(shown.who));
    }
    counter(c, 0, 410, 370);
    setItem(c, shown.left, 62, 418, 96);
    setItem(c, shown.right, 322, 418, 84);
}

// ---- Cards and their light

Color colorOfRarity(int rarity) { return rarity >= 3 ? Gold : rarity == 2 ? Purple : rarity == 1 ? Azurite : Jade; }

void cardBack(Canvas& c, const Name& n) {
    double w = n.width, h = n.height, r = w * 0.27;
    c.plate(3, 3, w - 6, h - 6, w * 0.06).line(Ink, 5).fill(light(Lacquer, 0.1), dark(Lacquer, 0.4)).grain(0.12).line(Gold, 2);
    c.plate(w * 0.07, w * 0.07, w * 0.86, h - w * 0.14, w * 0.06).line(fade(Gold, 0.6), 1.5);
    c.poly({w / 2, h * 0.12, w * 0.9, h / 2, w / 2, h * 0.88, w * 0.1, h / 2}).fill(fade(Ink, 0.22)).line(fade(Gold, 0.6), 1.5);
    c.circle(w / 2, h / 2, r).line(Ink, 4).fill(light(Gold, 0.3), dark(Gold, 0.25)).circle(w / 2, h / 2, r * 0.86).line(Bronze, 1.5);
    c.text(n.has("royal") ? "御" : "将", w / 2, h / 2 - r * 0.04, {.size = r * 1.15, .color = dark(Lacquer, 0.2), .face = Face::Print});
}

void cardFace(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Color color = colorOfRarity(n.number);
    // The glow is centred a little above the middle, at 42 percent of the height, and darkens
    // towards the edges.
    c.plate(3, 3, w - 6, h - 6, 10)
        .line(Ink, 5)
        .glow(light(color, 0.2), dark(color, 0.72), w / 2, h * 0.42, h * 0.62)
        .grain(0.1)
        .line(Gold, 2);
    c.plate(11, 11, w - 22, h - 22, 10).line(fade(Gold, 0.45), 1.4);
}

void rays(Canvas& c, const Name& n) {
    Color color = light(colorOfRarity(n.number), 0.35);
    // From here half the picture's width is 1, so the rays are written without regard to its size.
    auto centre = c.at(n.width / 2.0, n.height / 2.0, n.width / 2.0);
    shine(c, 0, 0, 0.8, color, 0.75);
    for (int i = 0; i < 24; i++) {
        // The turn is undone after each round, so it is counted from the start: 24 rays at 15
        // degrees close the circle. A ray is about 7 degrees wide, which leaves gaps, and odd ones
        // fade out at 0.72 of the length.
        auto ray = c.at(0, 0, 1, i * Pi / 12);
        c.poly({0, 0, -0.06, -1, 0.06, -1}).glow(fade(light(color, 0.5), 0.7), fade(color, 0), 0, 0, i % 2 ? 0.72 : 1);
    }
}

// ---- Things, in a box of 100 x 100

void wine(Canvas& c, int grade) {
    // Grade 3 sets two jars behind a larger one in the middle. Grades below 3 move the single
    // vessel left to 42 and put a smaller thing beside it.
    if (grade == 3) {
        setItem(c, "_wine_", 24, 86, 50);
        setItem(c, "_wine_", 76, 86, 50);
    }
    setItem(c, grade == 1 ? "_gourd_" : "_wine_", grade == 3 ? 50 : 42, 94, grade == 3 ? 68 : 78);
    if (grade < 3) setItem(c, grade == 1 ? "_barcard_" : "_goblet_", 78, 96, 44, Jade);
}

// The number is not used, but thing takes painters of this shape.
void jar(Canvas& c, int) {  // the great one that a draw breaks open
    c.shape("M32 26 L68 26 Q94 42 86 72 Q80 90 68 97 L32 97 Q20 90 14 72 Q6 42 32 26 Z")
        .line(Ink, 2.6)
        .glow(rgb(0xB8763C), dark(Timber, 0.35), 38, 46, 62)
        .grain(0.12);
    c.shape("M22 52 Q22 42 31 36").line(fade(Chalk, 0.45), 2.2).shape("M22 84 Q50 94 78 84").line(fade(Gold, 0.7), 1.2);
    c.shape("M30 11 Q50 2 70 11 L69 23 L77 35 Q62 31 50 37 Q38 31 23 35 L31 23 Z")
        .line(Ink, 2.4)
        .fill(light(Cinnabar, 0.1), dark(Lacquer, 0.15));
    c.shape("M30 22 Q50 28 70 22 M66 24 Q76 26 80 42").line(Ink, 3.6).line(Gold, 2);
    c.poly({50, 41, 71, 62, 50, 83, 29, 62}).line(Ink, 1.8).fill(Cinnabar, Lacquer).line(Gold, 0.8);
    c.text("酒", 50, 61.5, {.size = 21, .color = light(Gold, 0.55), .face = Face::Print});
}

void pass(Canvas& c, std::string_view sign, Color color, double x, double angle) {
    auto place = c.at(x, 52, 1, angle);
    c.plate(-26, -38, 52, 76, 5).line(Ink, 4).fill(light(color, 0.2), dark(color, 0.35)).line(Gold, 1.4);
    c.circle(0, -4, 19).fill(light(Gold, 0.35), Gold).line(Ink, 1.4);
    c.text(sign, 0, -5, {.size = 25, .color = dark(color, 0.35), .face = Face::Print});
    c.rule(-14, 25, 14, 25).line(Gold, 1.6);
}

void recharge(Canvas& c, int kind) {  // heaps that grow from 1 to 6, then the month's card, the quarter's, and both
    if (kind == 9) {
        pass(c, "月", Azurite, 36, -0.2);
        pass(c, "季", Lacquer, 66, 0.16);
    } else if (kind > 6) pass(c, kind == 7 ? "月" : "季", kind == 7 ? Azurite : Lacquer, 50, -0.12);
    // Cards end here; what follows is for heaps, and a kind of 0 or less paints no diamonds at
    // all.
    if (kind > 6) return;
    if (kind >= 4) setItem(c, kind == 4 ? "_coinbag_" : kind == 5 ? "_chest_" : "_tripod_", 50, 84, 78);
    int count = kind >= 4 ? kind - 1 : kind;
    double size = kind == 1 ? 62 : kind < 4 ? 46 : 30;
    // Counts down so that in an odd heap the middle diamond, number 0, is painted last and lies on
    // top.
    for (int i = count - 1; i >= 0; i--) {
        // An odd heap goes out from the middle as 0, -1, 1, -2, 2; an even one is spread evenly,
        // as -0.5 and 0.5 for two. Kind 3 has size 46, so its diamonds stand at 50 and about 27 to
        // either side, the outer ones 10 higher.
        double aside = count % 2 ? (i + 1) / 2 * (i % 2 ? -1 : 1) : i - (count - 1) / 2.0;
        setItem(c, "_diamond_", 50 + aside * size * 0.58, (kind < 4 ? 82 : 96) - std::abs(aside) * (kind < 4 ? 10 : 3), size);
    }
}

void emblem(Canvas& c, int ladder) {  // of the seven days
    constexpr std::string_view things[] = {
        "_sun_", "_sun_", "_diamond_", "_chest_", "_twinsword_", "_seal_", "_edict_", "_mountain_", "_star_"};
    // The list starts at 0 with a second sun, so 1 is the sun as well and 2 the diamond; 9 begins
    // again.
    setItem(c, things[size_t(ladder) % std::size(things)], 50, 92, 84);
}

// Scales by the width alone, so the picture should be square for the box to fill it.
template <void (*paint)(Canvas&, int)> void thing(Canvas& c, const Name& n) {
    auto box = c.at(0, 0, n.width / 100.0);
    shine(c, 50, 52, 48, Lamplight, 0.5);
    paint(c, n.number);
}

template <Painter paint> void whole(Canvas& c, const Name& n) {
    // Width and height scale apart, so a picture of another shape shows the whole room, stretched.
    auto box = c.at(0, 0, n.width / W, n.height / H, 0);
    paint(c, n);
}

void audience(Canvas& c, const Name& n) {
    // The chamber is made at full screen size from the name's seed, then dimmed, more towards the
    // bottom.
    c.draw(chamber(int(W), int(H), n.seed), 0, 0);
    c.box(0, 0, W, H).fill(fade(Ink, 0.45), fade(Ink, 0.6));
}

}

void market(Canvas& c, const Name& n) {
    constexpr struct {
        std::string_view word;
        Painter paint;
    } kinds[] = {
        {"hall", whole<hall>},
        {"store", whole<store>},
        {"audience", whole<audience>},
        {"clerk", clerk},
        {"card_back", cardBack},
        {"card_face", cardFace},
        {"rays", rays},
        {"wine", thing<wine>},
        {"jar", thing<jar>},
        {"vip_type", thing<recharge>},
        {"emblem", thing<emblem>}};
    // The first word that fits wins, so a word that begins another must stand after it. A stem
    // that fits none paints nothing.
    for (auto& kind : kinds)
        if (n.stem.starts_with(kind.word)) return kind.paint(c, n);
}

}
