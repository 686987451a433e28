// The legion's land and its buildings, the places inside them, and its small things: levels, technologies, red envelopes.
#include "fair.h"
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/signs/items.h"
#include <cmath>
#include <numbers>

namespace painters {

namespace {

// Paints by name: legionGrounds looks up a word in the stem and hands the canvas to a scene or a
// building, while the painters of the small things at the end are entered directly and go by the
// number. The parts below place themselves by foot and middle, so larger pictures are put together
// from them with plain coordinates. Scenes paint in the picture's own units; buildings are laid
// out in a box of 300 x 300, which legionGrounds scales once. Whatever is painted later covers
// what came before, so the order of calls is the depth of the picture.
constexpr Color Timber = rgb(0x95623A), Paving = rgb(0xEFE4C8), Sand = rgb(0xD9C494), Spring = rgb(0x7CC0B8), Flame = rgb(0xF0A040),
                PaleGold = rgb(0xFFE9B8);
constexpr double Width = 1480, Height = 720;

// ---- Parts. They stand on their foot and are centred on x.

void setHouse(Canvas& c, std::string_view word, double x, double foot, double size) {
    auto place = c.at(x - size / 2, foot - size * 0.95, size / 300);
    drawHouse(c, word, 1);
}

void standard(Canvas& c, double x, double foot, double height, Color cloth, std::string_view sign) {
    auto place = c.at(x, foot, height / 160);
    // The wide ink goes down first and the narrower colour over it, which leaves an edge of (6 -
    // 3) / 2 = 1.5 on both sides of the pole. Swapped, the ink would hide the colour.
    c.rule(0, 0, 0, -160)
        .line(Ink, 6)
        .line(Timber, 3)
        .rule(-22, -150, 22, -150)
        .line(Ink, 6)
        .line(Gold, 3)
        .circle(0, -163, 4)
        .line(Ink, 2)
        .fill(Gold);
    c.shape("M-19 -148 L19 -148 L19 -72 L0 -84 L-19 -72 Z")
        .line(Ink, 3)
        .fill(light(cloth, 0.15), dark(cloth, 0.2))
        .line(fade(Gold, 0.8), 1.2);
    c.text(sign, 0, -120, {.size = 28, .face = Face::Print});
}

void fence(Canvas& c, double from, double to, double foot, double height) {
    for (double part : {0.75, 0.35})
        c.rule(from, foot - height * part, to, foot - height * part).line(Ink, height / 6).line(Timber, height / 11);
    // Posts stand about one height apart, but the step is stretched so that the last one meets the
    // end: from 22 to 92 at height 30, 70 / 30 rounds to 2, the step is 35 and posts stand at 22,
    // 57 and 92. The + 1 keeps the last post when the sum of steps lands a hair beyond the end. A
    // stretch shorter than half a height rounds to 0, the step becomes infinite and one post is
    // left.
    for (double x = from; x <= to + 1; x += (to - from) / std::round((to - from) / height))
        c.box(x - height / 11, foot - height, height / 5.5, height).line(Ink, 2.4).fill(light(Timber, 0.2), dark(Timber, 0.2));
}

// Laid out for a size of 100 and scaled from there; the legs come first so that the target covers
// their upper ends.
void butt(Canvas& c, double x, double foot, double size) {  // of archers
    auto place = c.at(x, foot, size / 100);
    c.shape("M-24 0 L-6 -60 M24 0 L6 -60").line(Ink, 9).line(Timber, 5);
    setItem(c, "_target_", 0, -26, 76);
}

void pool(Canvas& c, double x, double y, double rx, double ry, uint32_t seed) {  // a hot spring in a ring of stones
    c.oval(x, y, rx, ry).line(Ink, 3).fill(light(Spring, 0.3), dark(Spring, 0.25));
    for (double part : {0.35, 0.65}) c.oval(x, y, rx * part, ry * part).line(fade(Chalk, 0.55), ry / 30 + 1);
    Dice dice(seed);
    for (int i = 0; i < 22; i++) {
        // The whole-number division gives stones 0 and 1 the same turn, one for the right and one
        // for the left, so 22 stones make 11 pairs. The turn runs from about 8 to 172 degrees, and
        // nearer stones therefore overlap those behind them.
        double turn = (i / 2 + 0.5) * std::numbers::pi / 11, r = ry * dice.in(0.24, 0.34);  // from the back to the front, on both sides
        c.oval(x + rx * std::sin(turn) * (i % 2 ? 1 : -1), y - ry * std::cos(turn), r * 2.2, r)
            .line(Ink, 2.4)
            .fill(rgb(0xCFC6B0), rgb(0x8E8672));
    }
}

void lanterns(Canvas& c, double y, double sag) {  // on a cord across the screen
    // Both ends hang at y and the middle at y + sag. The lanterns ask the same function for their
    // height, so they stay on the cord when the sag changes.
    auto cord = [=](double x) { return y + sag * std::sin(x / Width * std::numbers::pi); };
    // Cairo keeps adding to its current path, so anything left there has to be cleared before the
    // cord is laid.
    cairo_new_path(c.cr);
    for (double x = 0; x <= Width; x += 20) cairo_line_to(c.cr, x, cord(x));
    c.line(Ink, 3);
    // The sixth lantern falls on 60 + 5 * 136 = 740, the middle of the screen, where the cord is
    // lowest.
    for (double x = 60; x < Width; x += 136) {
        shine(c, x, cord(x) + 34, 70, Flame, 0.5);
        setItem(c, "_lantern_", x, cord(x) + 62, 66);
    }
}

// ---- Buildings, in a box of 300 x 300

void hall(Canvas& c) {
    setHouse(c, "_gongdian_", 150, 285, 290);
    standard(c, 24, 288, 150, Lacquer, "忠");
    standard(c, 276, 288, 150, Lacquer, "义");
}

void lair(Canvas& c) {
    setHouse(c, "_cave_", 150, 285, 300);
    shine(c, 150, 236, 70, Cinnabar, 0.75);
    setItem(c, "_tiger_head_", 150, 268, 70);
    c.plate(114, 162, 72, 32, 5).line(Ink, 3).fill(Lacquer, dark(Lacquer, 0.4)).line(Gold, 1.4);
    c.text("虎穴", 150, 177, {.size = 22, .color = PaleGold, .face = Face::Print});
    for (double x : {84.0, 216.0}) setItem(c, "_torch_", x, 286, 52);
}

void citadel(Canvas& c) {
    // The standards come before the house and stand 35 higher than its foot, so they rise behind
    // it. In the hall they are painted last and stand in front.
    standard(c, 40, 250, 170, Azurite, "诸");
    standard(c, 260, 250, 170, Jade, "侯");
    setHouse(c, "_barbican_", 150, 285, 280);
}

void catShrine(Canvas& c) {
    setHouse(c, "_dijiguanfu_", 150, 262, 250);
    shine(c, 150, 220, 96, Gold, 0.7);
    luckyCat(c, 150, 286, 140);
    setItem(c, "_coinbag_", 62, 288, 58);
    setItem(c, "_ingot_", 236, 292, 58);
}

void starTerrace(Canvas& c) {
    standard(c, 36, 262, 170, rgb(0x6B4684), "祈");
    standard(c, 264, 262, 170, rgb(0x6B4684), "福");
    setHouse(c, "_altar_", 150, 285, 290);
}

void warCamp(Canvas& c) {
    setHouse(c, "_camp_", 150, 285, 296);
    setItem(c, "_drum_", 34, 292, 56);
}

void bathHouse(Canvas& c) {
    setHouse(c, "_tavern_", 176, 236, 232);
    drawTree(c, Tree::Peach, 48, 236, 130, 3);
    pool(c, 140, 254, 116, 27, 4);
    setItem(c, "_wine_", 272, 288, 46);
}

void storehouse(Canvas& c) {
    setHouse(c, "_zhongjiguanfu_", 150, 272, 270);
    setItem(c, "_chest_", 104, 294, 62);
    setItem(c, "_grain_", 46, 292, 58);
    setItem(c, "_cart_", 236, 298, 96);
}

void drillYard(Canvas& c) {
    // The ground reaches from 8 to 292 of the box; the two fences along it end at 92 and begin
    // again at 208, which leaves the middle open before the tent.
    c.oval(150, 252, 142, 36).line(fade(Bronze, 0.7), 3).fill(light(Sand, 0.25), Sand).oval(150, 256, 62, 15).line(fade(Lacquer, 0.8), 3);
    setHouse(c, "_dijizhangpeng_", 150, 226, 170);
    fence(c, 22, 92, 238, 30);
    fence(c, 208, 278, 238, 30);
    standard(c, 70, 236, 136, Jade, "武");
    // The left butt has its foot at 256 and the right one at 274, so the nearer is painted second
    // and covers the other where they meet.
    for (double x : {232.0, 268.0}) butt(c, x, x < 250 ? 256 : 274, 66);
    setItem(c, "_halberd_", 34, 276, 70);
    setItem(c, "_spear_", 58, 282, 70);
    setItem(c, "_puppet_", 150, 268, 62);
}

// ---- The land, in units of the screen

void farLand(Canvas& c, const Name&) { drawLandscape(c, {.mood = Mood::Day, .floor = 0.47, .rise = 0.62}, 5); }

void nearLand(Canvas& c, const Name& n) {
    // The ground starts 44 below the top edge and no fill reaches above that; the wall is laid
    // across the seam.
    double w = n.width, h = n.height, wall = 44;
    c.box(0, wall, w, h - wall).fill(rgb(0xE3D6B0), rgb(0xB89C6C)).grain(0.1);
    drawWall(c, -6, wall + 8, w + 12, 40);
    // The way widens from 120 at its far end to 300 at the lower edge, which makes it run towards
    // the viewer. The crossing is painted over it and the red carpet over both, so this order must
    // stay.
    c.poly({w / 2 - 60, 120, w / 2 + 60, 120, w / 2 + 150, h, w / 2 - 150, h}).line(fade(Bronze, 0.45), 3).fill(Paving, dark(Paving, 0.1));
    c.box(-10, 178, w + 20, 62).line(fade(Bronze, 0.45), 3).fill(Paving, dark(Paving, 0.06));
    c.poly({w / 2 - 26, 120, w / 2 + 26, 120, w / 2 + 62, h, w / 2 - 62, h})
        .fill(light(Lacquer, 0.05), dark(Lacquer, 0.15))
        .line(Gold, 2.4);
    Dice dice(7);
    for (int i = 0; i < 110; i++) {
        double x = dice.in(10, w - 10), y = dice.in(70, h);
        // Keeps grass off the way, which reaches 150 from the middle. A tuft spreads 18 to the
        // left and is scaled by 1.1 at most, so it takes up to 19.8, just within the 20 left over.
        // Skipped spots are not rolled again, so fewer than 110 may appear.
        if (std::abs(x - w / 2) < 170) continue;
        // Marks grow with their distance from the top, up to 0.4 + 0.7 = 1.1 at the lower edge, to
        // look nearer.
        auto place = c.at(x, y, 0.4 + y / h * 0.7);
        // The crossing lies from 178 to 240 and gets cracks in place of grass. The band goes on to
        // 256 because a tuft rises up to 22 above its root, before scaling, and would otherwise
        // stand on the paving.
        if (y > 172 && y < 256) c.shape("M-22 -8 L-4 -13 L18 -9 L6 -3 Z").line(fade(Bronze, 0.25), 1.4);
        else c.shape("M-12 0 Q-13 -9 -18 -13 Q-9 -10 -7 0 Q-6 -14 -1 -22 Q1 -10 2 0 Q6 -9 14 -13 Q9 -7 9 0 Z").fill(rgb(0x6F8E72));
    }
    for (int side : {-1, 1}) {
        standard(c, w / 2 + side * 128, 300, 120, Lacquer, side < 0 ? "同" : "心");
        setItem(c, "_stonelion_", w / 2 + side * 160, 372, 66);
    }
}

void night(Canvas& c, uint32_t seed) { drawLandscape(c, {.mood = Mood::Night, .floor = 0.56}, seed); }

void banquet(Canvas& c, const Name&) {
    night(c, 3);
    shine(c, 500, 330, 420, Flame, 0.45);
    for (double x : {90.0, 900.0, 1380.0}) drawTree(c, Tree::Peach, x, 450, 300, uint32_t(x));
    setHouse(c, "_tavern_", 500, 450, 430);
    pool(c, 500, 520, 360, 66, 2);
    // The remainder sets the flowers unevenly without dice: 380, 520 and 640 leave 12, 14 and 19,
    // so their feet are at 552, 554 and 559.
    for (double x : {380.0, 520.0, 640.0}) setItem(c, "_lotus_", x, 540 + std::fmod(x, 23), 44);
    for (double x : {130.0, 846.0}) c.box(x, 672, 24, 48).line(Ink, 3).fill(dark(Lacquer, 0.4));
    c.poly({130, 626, 870, 626, 910, 668, 90, 668}).line(Ink, 4).fill(light(Lacquer, 0.1), dark(Lacquer, 0.15)).line(Gold, 2);
    c.box(90, 668, 820, 16).line(Ink, 3).fill(dark(Lacquer, 0.35));
    // Starts one step before the first dish, since x grows by 90 inside the call: the eight dishes
    // stand from 186 to 816, within the table's back edge from 130 to 870.
    double x = 96;
    for (auto* dish : {"_wine_", "_bun_", "_roast_", "_goblet_", "_fish_", "_fruit_basket_", "_teapot_", "_peach_"})
        setItem(c, dish, x += 90, 660, 84);
    lanterns(c, 96, 46);
}

void catStage(Canvas& c, const Name&) {
    night(c, 8);
    lanterns(c, 92, 26);
    shine(c, 270, 430, 330, Gold, 0.6);
    // Two ovals 16 apart make a round stand: the dark lower one shows below the upper as its side.
    c.oval(270, 634, 200, 44).line(Ink, 4).fill(dark(Lacquer, 0.2), dark(Lacquer, 0.5));
    c.oval(270, 618, 200, 40).line(Ink, 4).fill(light(Lacquer, 0.1), Lacquer).line(Gold, 2.4);
    luckyCat(c, 270, 630, 420);
    setItem(c, "_coinbag_", 90, 680, 120);
    setItem(c, "_ingot_", 420, 696, 110);
    setItem(c, "_ingot_", 190, 706, 80);
    setItem(c, "_coin_", 330, 700, 64);
}

void reelFrame(Canvas& c, const Name&) {  // stands on that ground, 510 from its left and 170 from its top
    // The shift lets the frame be written in the coordinates of the ground behind it; the plate's
    // corner at 530, 190 comes out at 20, 20 of this picture.
    auto place = c.at(-510, -170, 1);
    c.plate(530, 190, 880, 290, 26)
        .shade(0.6, 10)
        .line(Ink, 6)
        .fill(light(Lacquer, 0.1), dark(Lacquer, 0.35))
        .grain(0.1)
        .plate(542, 202, 856, 266, 22)
        .line(Gold, 3);
    // The five windows fill 580 to 1360, 50 from either side of the plate. Anything that moves
    // behind or over them must keep this step of 160.
    for (int i = 0; i < 5; i++) c.box(580 + i * 160, 230, 140, 210).line(Ink, 8).fill(Chalk, Parchment).line(Gold, 3);
    // The rows of studs lie 16 above and 16 below the windows, which reach from 230 to 440.
    for (double x = 590; x < 1360; x += 40)
        for (double y : {214.0, 456.0}) c.circle(x, y, 4).fill(PaleGold);
    c.shape("M548 317 L574 335 L548 353 Z M1392 317 L1366 335 L1392 353 Z").line(Ink, 4).fill(Gold);
}

void exerciseGround(Canvas& c, const Name&) {
    drawLandscape(c, {.mood = Mood::Dusk, .floor = 0.48, .rise = 0.7}, 4);
    setHouse(c, "_gaojizhangpeng_", 190, 392, 260);
    setHouse(c, "_zhongjizhangpeng_", 1310, 388, 220);
    // The fence runs 10 past both sides of the screen, so that its end posts are not seen whole.
    fence(c, -10, Width + 10, 400, 52);
    standard(c, 530, 425, 270, Lacquer, "演");  // the panel beside them covers neither on a screen of 16:9
    standard(c, 950, 425, 270, Lacquer, "武");
    c.oval(740, 456, 270, 56).line(Ink, 4).fill(rgb(0x9C917A));
    c.oval(740, 442, 270, 54).line(Ink, 4).fill(Paving, Sand).oval(740, 442, 210, 40).line(fade(Lacquer, 0.85), 5);
    butt(c, 90, 500, 140);
    butt(c, 230, 480, 120);
    setItem(c, "_drum_", 350, 500, 110);
    // Comes last and darkens the foreground from nothing at 500 to 85 percent at the bottom. The
    // butts and the drum have their feet at 500 or higher and so stay clear.
    c.box(0, 500, Width, Height - 500).fill(fade(Ink, 0), fade(Ink, 0.85));
}

void reelSymbol(Canvas& c, const Name& n) {
    constexpr std::string_view things[] = {"_ingot_", "_peach_", "_gourd_", "_lantern_", "_drum_", "_fish_"};
    // Numbers count from 1: 1 gives the ingot and 6 the fish, while 0 also falls on the fish.
    setItem(c, things[(n.number + 5) % 6], n.width / 2.0, n.height * 0.96, n.height);
}

}

// A stem that matches neither list leaves the canvas as it was.
void legionGrounds(Canvas& c, const Name& n) {
    constexpr std::pair<std::string_view, void (*)(Canvas&)> buildings[] = {
        {"hall", hall},         {"boss", lair},
        {"dispute", citadel},   {"cat", catShrine},
        {"bless", starTerrace}, {"war", warCamp},
        {"party", bathHouse},   {"welfare", storehouse},
        {"train", drillYard},   {"donate", [](Canvas& on) { drawHouse(on, "_academy_", 1); }}};
    constexpr std::pair<std::string_view, Painter> places[] = {
        {"far", farLand},     {"near", nearLand},       {"banquet", banquet},  {"stage", catStage},
        {"reels", reelFrame}, {"yard", exerciseGround}, {"symbol", reelSymbol}};
    // Places match by the beginning of the stem, so an ending may follow the word, and they return
    // before the scaling below. A new building must not begin with one of these words, or its
    // place would be painted instead.
    for (auto& [word, paint] : places)
        if (n.stem.starts_with(word)) return paint(c, n);
    // The closing 0 is the turn. It has to be written, because with four numbers the fourth is the
    // turn and not the scale of the height.
    auto place = c.at(0, 0, n.width / 300.0, n.height / 300.0, 0);
    for (auto& [word, paint] : buildings)
        if (n.stem == word) paint(c);
}

void legionBadge(Canvas& c, const Name& n) {  // a beast on a shield: the number chooses it and the colour
    constexpr std::string_view beasts[] = {"_dragonhead_", "_turtle_", "_crane_", "_eagle_",         "_snake_",      "_ox_",   "_sword_",
                                           "_sun_",        "_moon_",   "_wolf_",  "_phoenix_crest_", "_tiger_head_", "_lion_", "_horse_"};
    constexpr Color cloths[] = {Lacquer, Azurite, Jade, rgb(0x6B4684), rgb(0xB8622A)};
    // Cloth and beast repeat after 5 and 14, which share no divisor, so 70 numbers pass before a
    // badge returns: 17 is an eagle on jade. The bare 14 below must follow the length of the list.
    Color color = cloths[n.number % 5];
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.shape("M50 5 Q68 15 88 12 Q94 66 50 96 Q6 66 12 12 Q32 15 50 5 Z").line(Ink, 5).fill(light(Gold, 0.35), dark(Gold, 0.3));
    c.shape("M50 12 Q66 20 82 19 Q85 62 50 88 Q15 62 18 19 Q34 20 50 12 Z")
        .glow(light(color, 0.35), dark(color, 0.35), 50, 44, 46)
        .line(Ink, 1.5);
    setItem(c, beasts[n.number % 14], 50, 72, 54);
}

void legionLevel(Canvas& c, const Name& n) {
    // Works in the picture's own units instead of scaling a box, so the rim keeps its width at any
    // size while the number's letters grow with the height.
    double w = n.width, h = n.height;
    c.hex(2, 2, w - 4, h - 4, h * 0.3).fill(light(Lacquer, 0.05), dark(Lacquer, 0.35)).line(Gold, 1.8);
    c.text(std::to_string(n.number) + "级", w / 2, h / 2 - 1, {.size = h * 0.62, .color = PaleGold, .face = Face::Print});
}

void legionTech(Canvas& c, const Name& n) {
    constexpr std::string_view things[] = {"_flag_", "_helmet_", "_tiger_head_", "_book_", "_luckcat_", "_wine_", "_roast_"};
    // The colour runs through qualities 2 to 7 and the sign through seven things, so 42 numbers
    // differ; 8 gives quality 4 and the helmet.
    Color color = qualityColor(2 + n.number % 6);
    auto place = c.at(0, 0, n.width / 100.0, n.height / 100.0, 0);
    c.circle(50, 50, 46).line(Ink, 5).glow(light(color, 0.45), dark(color, 0.35), 50, 44, 54).line(Gold, 2.4);
    setItem(c, things[n.number % 7], 50, 83, 68);
}

void envelope(Canvas& c, const Name& n) {  // its seal shows what is in it; the costlier ones are darker
    constexpr std::string_view contents[] = {"_ingot_", "_ingot_", "_ingot_", "_diamond_", "_diamond_", "_buckle_"};
    // The shade hangs on odd or even alone: 3 and 4 both show a diamond, 3 on the lighter red and
    // 4 on the darker.
    Color color = n.number % 2 ? rgb(0xB5382A) : rgb(0x8C1F24);
    auto place = c.at(0, 0, n.width / 240.0, n.height / 460.0, 0);
    c.plate(4, 3, 232, 450, 12)
        .shade(0.5, 4)
        .fill(light(color, 0.06), dark(color, 0.4))
        .grain(0.1)
        .line(Ink, 3)
        .plate(11, 10, 218, 436, 10)
        .line(fade(Gold, 0.8), 1.6);
    c.shape("M11 22 Q22 22 22 10 L218 10 Q218 22 229 22 L229 84 Q120 150 11 84 Z")
        .shade(0.4, 4)
        .fill(light(color, 0.2), color)
        .line(Gold, 2.4);
    // The flap's curve comes down to (84 + 2 * 150 + 84) / 4 = 117 in the middle, so a seal
    // centred at 114 sits on its tip.
    c.circle(120, 114, 38).line(Ink, 4).fill(light(Gold, 0.45), dark(Gold, 0.15)).circle(120, 114, 32).fill(dark(color, 0.45));
    setItem(c, contents[n.number % 6], 120, 138, 50);
}

}
