// Where god weapons are kept: an altar under the night sky, the ring that turns behind a weapon, and the signs of its star and kind.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <numbers>

namespace painters {

// Paints the scenes and signs of god weapons through four entry points. `altar` picks one of four
// painters by a word in the name, while `godSkill`, `godStar` and `godKind` turn the name's number
// into a place in a table. Those numbers are clamped first, so one out of range gets the nearest
// entry instead of reading past the end; a table that grows needs its clamp changed too.
static constexpr Color Starlight = rgb(0xFFE9B8);

// One round step, with `x`, `y` the centre of its top and `high` its height. The lower oval, the
// wall and the upper oval must come in that order, as each hides part of the one before.
static void terrace(Canvas& c, double x, double y, double rx, double high) {
    constexpr Color stone = rgb(0x56646C);
    double ry = rx * 0.17;
    c.oval(x, y + high, rx, ry).line(Ink, 4).fill(dark(stone, 0.55));
    c.box(x - rx, y, 2 * rx, high).fill(dark(stone, 0.3), dark(stone, 0.55));
    c.oval(x, y, rx, ry).line(Ink, 4).glow(light(stone, 0.45), stone, x, y, rx).line(fade(Gold, 0.7), 1.6);
    c.oval(x, y, rx * 0.88, ry * 0.88).line(fade(Gold, 0.3), 1.2);
}

static void nightAltar(Canvas& c, const Name& n) {  // the name's number is where it stands
    double x = n.number;
    // Called before the scale is set, so it works in the canvas's own units; all that follows is
    // in 1480 x 720, and so is `x`.
    drawLandscape(c, {.mood = Mood::Night, .sun = false}, 17);
    auto place = c.at(0, 0, n.width / 1480.0, n.height / 720.0, 0);
    // A fixed seed keeps the stars in the same places. Each takes three throws in the order x, y,
    // size, so an added throw would move the rest.
    Dice dice(7);
    for (int i = 0; i < 140; i++) {
        double sx = dice.in(0, 1480), sy = dice.in(0, 300), size = dice.in(0.6, 1.8);
        // Stars fade towards the horizon, from 0.75 at the top to 0.15 at 300, and so never reach
        // a negative opacity.
        c.circle(sx, sy, size).fill(fade(Starlight, 0.75 - sy / 500));
    }
    c.circle(x, 350, 420).glow(fade(Azurite, 0.6), fade(Azurite, 0), x, 350, 420);
    // Widest and lowest first, so each step covers the back of the one it stands on. The first
    // pair is spelled out because the list's type is deduced from it.
    for (auto [y, rx] : {std::pair(690, 520), {664, 400}, {640, 280}}) terrace(c, x, y, rx, 24);
    // The beams overlap, so the light is strongest in the middle, where all three lie.
    for (double half : {170.0, 110.0, 56.0})
        c.poly({x - half, 640, x + half, 640, x + half * 0.7, 0, x - half * 0.7, 0}).fill(fade(Starlight, 0), fade(Starlight, 0.08));
}

static void ring(Canvas& c, const Name& n) {  // the eight trigrams
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 400.0, n.height / 400.0, 0);
    c.circle(0, 0, 196).glow(fade(Gold, 0.42), fade(Ink, 0.3), 0, 0, 196).line(fade(Gold, 0.85), 2.4);
    for (double radius : {186.0, 138.0, 132.0}) c.circle(0, 0, radius).line(fade(Gold, 0.5), 1.2);
    for (int trigram = 0; trigram < 8; trigram++) {
        auto turned = c.at(0, 0, 1, trigram * std::numbers::pi / 4);
        for (int line = 0; line < 3; line++) {
            // The bits of the number are the lines, the lowest bit outermost, and a set bit means
            // a broken line. Trigram 5 is binary 101, so its first and third are broken: -26 to -4
            // and 4 to 26. With gap 0 the two halves meet at 0 as one bar.
            double y = -176 + line * 11, gap = trigram >> line & 1 ? 4 : 0;
            for (double left : {-26.0, gap}) c.box(left, y, 26 - gap, 6).fill(fade(Gold, 0.8));
        }
        // Adds to the turn already in force, which puts the diamond halfway to the next trigram.
        auto between = c.at(0, 0, 1, std::numbers::pi / 8);
        c.poly({0, -170, 5, -162, 0, -154, -5, -162}).fill(fade(Starlight, 0.7));
    }
}

static void orbit(Canvas& c, const Name& n) {
    // The inset of 4 is half the widest stroke, so the glow just touches the picture's edge.
    c.oval(n.width / 2.0, n.height / 2.0, n.width / 2.0 - 4, n.height / 2.0 - 4).line(fade(Gold, 0.16), 8).line(fade(Gold, 0.7), 1.6);
}

static void setting(Canvas& c, const Name& n) {  // around a skill
    double r = n.width / 2.0;
    c.circle(r, r, r - 6).line(Ink, 11).line(Gold, 5).circle(r, r, r - 5).line(fade(Starlight, 0.8), 1.2);
}

// The first word found decides, and a name with none of them gets `setting`.
void altar(Canvas& c, const Name& n) { (n.has("night") ? nightAltar : n.has("ring") ? ring : n.has("orbit") ? orbit : setting)(c, n); }

// Skill 304 is the fourth of the third weapon: each weapon has its colour, and each skill a thing that its name calls to mind.
void godSkill(Canvas& c, const Name& n) {
    static constexpr struct {
        Color color;
        std::string_view things[9];
    } weapons[] = {
        {Azurite, {"bagua", "edict", "peach", "token", "flag", "crown", "tripod", "dragonhead", "bell"}},
        {rgb(0x3C6E78), {"turtle", "shield", "armor", "stone", "wall", "mountain", "tower", "snake", "hammer"}},
        {Jade, {"needle", "waterdrop", "gourd", "heart", "pill", "lingzhi", "ginseng", "crane", "lotus"}},
        {Lacquer, {"tiger_head", "horse", "helmet", "spear", "boat", "sword", "flameball", "drum", "flag"}},
        {rgb(0x8656A4), {"thunder", "charm", "sun", "soul", "mirror", "moon", "cloud", "astrolabe", "skylantern"}},
    };
    // Hundreds choose the weapon and the rest the thing: 304 gives row 2, Jade, and thing 3,
    // "heart". A number of 300 has no rest and is raised to the first thing, "needle".
    auto& weapon = weapons[std::clamp(n.number / 100, 1, 5) - 1];
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.box(0, 0, 100, 100).glow(light(weapon.color, 0.5), dark(weapon.color, 0.5), 50, 46, 62);
    auto inner = c.at(15, 13, 0.7);
    drawItem(c, wordsOf(weapon.things[std::clamp(n.number % 100, 1, 9) - 1]), n.seed, Gold);
}

void godStar(Canvas& c, const Name& n) {
    constexpr const char* numerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    Color color = qualityColor(n.number);
    auto place = c.at(n.width / 2.0, n.height / 2.0, n.width / 100.0, n.height / 100.0, 0);
    // Two square plates an eighth of a turn apart make a star of eight points. The turned one
    // comes first and darker, as it lies behind.
    for (double angle : {std::numbers::pi / 4, 0.0}) {
        auto turned = c.at(0, 0, 1, angle);
        c.plate(-35, -35, 70, 70, 6).line(Ink, 6).fill(dark(color, angle > 0 ? 0.45 : 0.05), dark(color, 0.55)).line(Gold, 2.2);
    }
    // The numeral is made a `std::string` because two plain literals can't be joined with +.
    // Numbers above 9 show 九, and those below 1 show 一.
    c.text(std::string(numerals[std::clamp(n.number, 1, 9) - 1]) + "阶", 0, -1,
           {.size = 28, .color = Starlight, .outline = 2, .face = Face::Print});
}

void godKind(Canvas& c, const Name& n) {  // numbered from 2
    static constexpr Tint kinds[] = {{"技巧", rgb(0x8656A4)}, {"生存", Jade}, {"法攻", Azurite}, {"防御", Ochre}, {"物攻", Lacquer}};
    // Number 2 is the first entry and 6 the last; anything lower also gives 技巧.
    auto& kind = kinds[std::clamp(n.number - 2, 0, 4)];
    stamp(c, kind.word, n.width / 2.0, n.height / 2.0, n.width * 0.98, kind.color);
}

}
