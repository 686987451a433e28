// The halls that collect: the soul hall with its niches, lamps and flames, and the screens before which the series of fashions stand.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"

namespace painters {

namespace {

// Paints the backdrops of the soul hall and the fashion screens onto a canvas the caller supplies.
// soulHall picks one of four painters by the marker words in the name, and fashionHall chooses
// between a landscape and a plate by the stem. Niche, lamp and soul are drawn in units of their
// own, which c.at scales to the real size for as long as the object it returns lives. Lamp and
// soul share one flame, so each first moves the origin to its wick.
constexpr Color Spirit = rgb(0x7FD8D0), Night = rgb(0x141A2A);

void flame(Canvas& c, Color color) {  // 100 high, standing on its point of origin
    c.circle(0, -40, 62).glow(fade(color, 0.55), fade(color, 0), 0, -40, 62);
    c.shape("M0 0 Q-34 -2 -31 -34 Q-29 -52 -18 -64 Q-17 -50 -9 -47 Q-14 -78 9 -98 Q6 -74 22 -58 Q34 -44 31 -28 Q28 -2 0 0 Z");
    c.fill(dark(color, 0.2), light(color, 0.35)).line(Ink, 3);
    c.shape("M0 -6 Q-17 -8 -14 -26 Q-10 -38 3 -52 Q3 -38 12 -30 Q18 -8 0 -6 Z").fill(light(color, 0.8));
}

void hall(Canvas& c, const Name& n) {
    double w = n.width, h = n.height;
    Dice dice(n.seed);
    c.draw(chamber(n.width, n.height, n.seed), 0, 0);
    c.box(0, 0, w, h).fill(fade(Night, 0.84), fade(Night, 0.7));
    for (int i = 0; i < 46; i++) {
        // The dice give x, y and r in this order; another order would scatter the lights
        // differently for the same seed.
        double x = dice.in(0, w), y = dice.in(0, h), r = dice.in(6, 22);
        c.circle(x, y, r).glow(fade(Spirit, 0.4), fade(Spirit, 0), x, y, r);
    }
}

void niche(Canvas& c, const Name& n) {
    constexpr Color silks[] = {Lacquer, Azurite, Jade, rgb(0x6B4684), Ochre};
    // The silks repeat every five numbers, counted from 1: number 1 gives (1 + 4) % 5 = 0,
    // Lacquer, and so does number 6.
    Color silk = silks[(n.number + 4) % std::size(silks)];
    auto place = c.at(0, 0, n.width / 330.0, n.height / 500.0, 0);
    c.box(34, 70, 262, 330).shade(0.6, 6).glow(light(silk, 0.25), dark(silk, 0.75), 165, 230, 220).grain(0.1).line(Ink, 3);
    c.circle(165, 232, 100).fill(fade(light(Parchment, 0.3), 0.7)).circle(165, 232, 108).line(fade(Gold, 0.8), 2);
    // Side -1 flips x about the middle line at 165, so one curtain and one post serve both sides:
    // the post's 116 to 138 lands at 281 to 303 and at 27 to 49.
    for (int side : {-1, 1}) {
        auto half = c.at(165, 0, side, 1, 0);
        c.shape("M40 80 Q70 150 118 168 L118 80 Z").fill(silk, dark(silk, 0.4)).line(fade(Gold, 0.8), 1.6);
        c.box(116, 70, 22, 330).fill(Lacquer, dark(Lacquer, 0.45)).line(Ink, 3).box(113, 96, 28, 8).fill(Gold, Bronze).line(Ink, 2);
    }
    c.shape("M4 62 Q52 62 78 16 L252 16 Q278 62 326 62 Q318 86 292 86 L38 86 Q12 86 4 62 Z")
        .shade(0.6, 5)
        .fill(rgb(0x4A5660), rgb(0x222A32))
        .line(Ink, 3);
    for (int tile = -6; tile <= 6; tile++) c.rule(165 + tile * 13.5, 20, 165 + tile * 21, 82).line(fade(Ink, 0.55), 2);
    c.shape("M64 4 Q74 16 90 14 L240 14 Q256 16 266 4 L258 24 L72 24 Z").fill(light(Gold, 0.2), Bronze).line(Ink, 2.4);
    c.plate(70, 56, 190, 54, 8).shade(0.5, 3).fill(Soot, Ink).line(Gold, 2.4);
    c.box(14, 396, 302, 16).fill(light(Lacquer, 0.1), dark(Lacquer, 0.3)).line(Ink, 3);
    c.box(26, 412, 278, 80).fill(Soot, Ink).line(Ink, 3).plate(34, 420, 262, 64, 8).line(fade(Gold, 0.55), 1.4);
}

void soulLamp(Canvas& c, const Name& n) {  // 1 is lit
    auto place = c.at(n.width / 2.0, n.height, n.height / 160.0);
    if (n.number) {
        // The flame comes before the bowl, whose rim at -52 then hides the flame's foot at -48.
        auto wick = c.at(0, -48);
        flame(c, Spirit);
    }
    Color metal = n.number ? Gold : Ash;
    c.shape("M-40 -52 L40 -52 Q34 -28 8 -26 L8 -14 L26 -3 L-26 -3 L-8 -14 L-8 -26 Q-34 -28 -40 -52 Z")
        .fill(light(metal, 0.2), dark(metal, 0.45))
        .line(Ink, 5);
}

void soul(Canvas& c, const Name& n) {  // bronze, silver, gold, platinum, diamond
    constexpr Color metals[] = {Spirit, rgb(0xC07C48), rgb(0xB8C4D0), rgb(0xF0B838), rgb(0xE6DCF4), rgb(0x58B8F0)};
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.height / 130.0);
    c.circle(0, 0, 61).fill(light(Night, 0.08), Night).line(Ink, 4).circle(0, 0, 56).line(Gold, 2);
    // At 0.9 the flame is about 88 high, so from 42 below the centre it ends 46 above it, inside
    // the gold ring of 56.
    auto wick = c.at(0, 42, 0.9);
    flame(c, metals[n.number % std::size(metals)]);
}

}

// The first test that fits wins, so a name with both _bg and _lamp gets the niche.
void soulHall(Canvas& c, const Name& n) { (n.has("_bg") ? niche : n.has("_lamp") ? soulLamp : n.has("_dengjie") ? soul : hall)(c, n); }

// "bg1" is a series' plate, "bg2" that of a complete one; a number alone is its landscape.
void fashionHall(Canvas& c, const Name& n) {
    constexpr Mood moods[] = {Mood::Dusk, Mood::Mist, Mood::Day, Mood::Snow, Mood::Fire, Mood::Night};
    double w = n.width, h = n.height;
    if (!n.stem.starts_with("bg")) return drawLandscape(c, {.mood = moods[n.number % std::size(moods)]}, n.seed);
    Color ground = n.number == 2 ? dark(Lacquer, 0.3) : Soot;
    c.plate(3, 3, w - 6, h - 8, 12)
        .shade(0.5, 4)
        .fill(ground, dark(ground, 0.5))
        .grain(0.1)
        .line(Ink, 4)
        .line(n.number == 2 ? Gold : Bronze, 2.4);
}

}
