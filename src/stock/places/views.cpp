// Pictures that fill a window, a poster or a part of the city.
#include "scenery.h"
#include "stock/art.h"
#include "stock/brush/name.h"
#include "stock/people/hero.h"
#include "stock/signs/items.h"
#include "world.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>

namespace painters {

namespace {

// Turns a picture's path into a painted view. The table of kinds ties a word in the path to a
// default size and a painter, and the first matching row decides. The painters read width and
// height from the name; measureView fills them in when the width is zero, so it has to run before
// view. A typical painter lays down a landscape, battlefield or map, puts figures or washes over
// it and returns the picture by value. The city's strips use their part number as an offset, so
// that neighbouring pictures meet at the seams.
int numberAfter(const Name& n, std::string_view word) {
    int number = 0;
    std::from_chars(n.path.data() + n.path.find(word) + word.size(), n.path.data() + n.path.size(), number);
    return std::max(number, 0);
}

// A battlefield in any shape: cut from its middle, not squeezed.
Picture field(int number, const Name& n) {
    // The smallest size in the shape of 1480 x 720 that still covers the picture: 300 x 420 needs
    // 863 x 420, and 900 x 480 needs 986 x 480.
    int wide = std::max(n.width, n.height * 1480 / 720), high = std::max(n.height, wide * 720 / 1480);
    if (wide - n.width < 4 && high - n.height < 4) return battlefield(number, n.width, n.height, n.seed);
    if (n.height > n.width) {  // less of the ground
        wide = wide * 5 / 4;
        high = high * 5 / 4;
    }
    Picture part(n.width, n.height);
    // A tall picture keeps the top edge and loses the lower part; others are cut evenly. For 300 x
    // 420 the battlefield has grown to 1078 x 525 and starts 389 to the left.
    Canvas(part).draw(battlefield(number, wide, high, n.seed), (n.width - wide) / 2.0, n.height > n.width ? 0 : (n.height - high) / 2.0);
    return part;
}

// numberAfter needs the word to be in the path, and the table row that leads here has already
// matched it. Without digits right after the word the number is 0.
Picture battle(const Name& n) { return field(numberAfter(n, "zhanchang"), n); }

// behind windows it is night
Picture window(const Name& n) {
    View view{.mood = Mood::Night, .sun = false};  // of a moon only slivers would show between panels and rows
    view.tint =
        pick(n, {{"weiguo", kingdomColor(0)}, {"shuguo", kingdomColor(1)}, {"wuguo", kingdomColor(2)}, {"qunxiong", kingdomColor(3)}},
             view.tint);
    return landscape(n.width, n.height, view, n.seed);
}

Picture open(const Name& n) {
    // A word in the name wins over the seed: snow first, then night, then dusk. Without one, seeds
    // divisible by three give dusk and the rest day. City views have ground from 0.56 down.
    return landscape(
        n.width, n.height,
        {.mood = n.has("snow")                      ? Mood::Snow
                 : n.has("night")                   ? Mood::Night
                 : n.has("dusk") || n.seed % 3 == 0 ? Mood::Dusk
                                                    : Mood::Day,
         .floor = n.has("city") ? 0.56 : 1},
        n.seed);
}

void someone(Canvas& c, std::string_view hero, double x, double y, double size, bool right) {
    // The shift of -50 is applied inside the flip, so x stays the middle of the bust whichever way
    // it faces.
    auto place = c.at(x, y, right ? -size : size, size, 0);
    auto centred = c.at(-50, 0);
    drawBust(c, lookOf(hero));
}

void mistBelow(Canvas& c, double w, double h, double from, Color color) { c.box(0, from, w, h - from).fill(fade(color, 0), color); }

Picture login(const Name& n) {  // two who will meet, and the land between them
    Picture picture = landscape(n.width, n.height, {.mood = Mood::Day, .sun = false}, 11);
    // From here on coordinates run to 1480 x 720, whatever the picture's real size. The mist has
    // to follow the two heroes, since it swallows their lower parts.
    Canvas c(picture, 1480, 720);
    c.circle(740, 250, 300).glow(fade(rgb(0xFFF4DC), 0.7), fade(rgb(0xFFF4DC), 0), 740, 250, 300);
    someone(c, "guanyu", 190, 150, 4.5, true);
    someone(c, "lvbu", 1290, 150, 4.5, false);
    mistBelow(c, 1480, 720, 470, rgb(0xF1E6CB));
    c.box(0, 600, 1480, 120).fill(fade(Ink, 0), fade(Ink, 0.55));
    return picture;
}

Picture loading(const Name& n) {
    constexpr std::string_view heroes[] = {
        "zhaoyun", "diaochan", "zhugeliang", "caocao", "sunquan", "zhangfei", "zhouyu", "simayi", "guanyu", "lvbu"};
    Picture picture = landscape(n.width, n.height, {n.number % 3 == 1 ? Mood::Dusk : n.number % 3 == 2 ? Mood::Snow : Mood::Day}, n.seed);
    Canvas c(picture, 1480, 720);
    // Odd numbers stand on the left and are flipped, even ones stand on the right: 7 gives simayi
    // at 400, and 7 % 3 = 1 has made it dusk.
    someone(c, heroes[n.number % 10], n.number % 2 ? 400 : 1080, 96, 5.2, n.number % 2);
    c.box(0, 470, 1480, 250).fill(fade(Ink, 0), fade(Ink, 0.85));
    return picture;
}

Picture settled(const Name& n) {  // after a battle: dusk, and flags that still stand
    Picture picture = landscape(n.width, n.height, {.mood = n.number ? Mood::Night : Mood::Dusk, .floor = 0.72}, n.seed);
    Canvas c(picture, 1480, 720);
    Dice dice(n.seed);
    for (int i = 0; i < 22; i++) {
        // Eleven stand on each side, and their feet leave the middle from 420 to 1060 free.
        double x = i < 11 ? dice.in(0, 420) : dice.in(1060, 1480), tall = dice.in(90, 210);
        auto place = c.at(x, 690 + dice.in(-40, 30), 1, dice.in(-0.25, 0.25));
        if (i % 3) c.rule(0, 0, 0, -tall).line(fade(Ink, 0.8), 5).shape("M-6 -20 L0 -46 L6 -20 Z").fill(Ink);
        else {
            c.rule(0, 0, 0, -tall).line(fade(Ink, 0.85), 6);
            c.poly({2, -tall, 62, -tall + 12, 50, -tall + 34, 64, -tall + 58, 2, -tall + 50}).fill(fade(dark(Lacquer, 0.5), 0.9));
        }
    }
    c.box(0, 0, 1480, 720).fill(fade(Ink, 0.35), fade(Ink, 0.6));
    return picture;
}

Picture hidden(const Name& n) { return cellar(n.width, n.height, n.seed); }

Picture shop(const Name& n) {
    constexpr int places[] = {15, 15, 7, 6, 11, 8};
    Picture picture = field(places[std::clamp(n.number, 0, 5)], n);
    Canvas(picture).box(0, 0, n.width, n.height).fill(fade(Ink, 0.3), fade(Ink, 0.55));
    return picture;
}

Picture honour(const Name& n) { return field(n.number ? 22 : 6, n); }
Picture shrine(const Name& n) { return field(n.has("xuanyuan") ? 8 : n.has("shennong") ? 10 : 24, n); }

Picture chapter(const Name& n) {  // two for each lord, from Zhangjiao to Zuoci: where his story plays
    constexpr int places[] = {1,  9, 2, 4, 13, 5,  15, 11, 3, 16, 9,  12, 14, 8,  18, 4,  10, 7, 12, 20, 11,
                              22, 9, 3, 2, 13, 15, 14, 5,  3, 7,  23, 15, 10, 22, 9,  12, 23, 8, 14, 22, 24};
    // Numbers count from 1 and the table holds 42 places, so the clamp keeps the index inside it:
    // 5 reads the fifth entry, place 13.
    return field(places[std::clamp(n.number, 1, 42) - 1], n);
}

// The levels of a chapter lie along this road: y from the top of 720, x from 0 to 1480.
double odd(double x) { return 380 - 130 * std::sin(x * 0.0064 + 0.5); }
// The mirror of odd about y 380: at the same x the two add up to 760, and both stay between 250
// and 510.
double even(double x) { return 380 + 130 * std::sin(x * 0.0064 + 0.5); }

Picture chapterMap(const Name& n) {  // 601 to 606 and 901 to 906
    // Adding 99 turns a count from 1 into one from 0: 601 and 901 both get theme 0, and 606 gets
    // 705 % 100 % 6 = 5.
    Picture picture = mapPart(0, 0, n.width, n.height, (n.number + 99) % 100 % 6, n.number * 31, n.number > 900 ? even : odd);
    Canvas c(picture);
    double w = n.width, h = n.height;
    drawRim(c, w, h, {.middle = h / 2, .clear = h * 0.5, .full = w * 0.62, .color = fade(rgb(0x402914), 0.6)});
    return picture;
}

Picture worldMap(const Name& n) {  // 24 tiles, six in a row
    int tile = std::clamp(n.number, 1, 24) - 1;
    // Tile 20 has index 19, so column 1 and row 3, and starts at 512, 1536. The step stays 512 in
    // the last row too, though its pictures are lower.
    return realmPart(tile % 6 * 512, tile / 6 * 512, n.width, n.height);
}

Picture poster(const Name& n) {  // a view, someone or something on it, and its words
    double w = n.width, h = n.height, s = std::min(w, h);
    bool tall = h > w;
    Picture picture = landscape(n.width, n.height, {n.seed % 3 ? Mood::Dusk : Mood::Day}, n.seed);
    Canvas c(picture);
    c.box(0, 0, w, h).fill(fade(Lacquer, 0.15), fade(Ink, 0.5));
    double x = tall ? w / 2 : w * 0.78, y = tall ? h * 0.64 : h * 0.5;
    c.circle(x, y, s * 0.5).glow(fade(rgb(0xFFE6A8), 0.85), fade(Gold, 0), x, y, s * 0.5);
    constexpr std::string_view things[] = {
        "_redenvelope_", "_chest_", "_coinbag_", "_diamond_", "_fruit_basket_", "_gold_", "_firecracker_"};
    // 118 units of the bust reach from its top to the lower edge: at 640 x 240 the top is at 19.2,
    // so the scale is 220.8 / 118, about 1.87. The hero's number comes from the seed: 7 gives 1001
    // + 3000 + 7 = 4008.
    if (n.seed & 1) someone(c, std::to_string(1001 + n.seed % 4 * 1000 + n.seed % 14), x, y - s * 0.42, (h - y + s * 0.42) / 118, false);
    else {
        auto place = c.at(x - s * 0.34, y - s * 0.34, s * 0.0068);
        drawItem(c, things[n.seed / 2 % 7], n.seed, Lacquer);
    }
    auto text = captionOf(n);
    if (text.empty()) text = "限时活动";
    // These Han characters take three bytes each in UTF-8, so size() / 3 counts them. Four on a
    // 640 x 240 poster have room for 332.8 / 4 = 83.2 each, but the short side limits them to 72.
    double room = tall ? w * 0.8 : w * 0.52, size = std::min(s * 0.3, room / (text.size() / 3)), tx = tall ? w / 2 : w * 0.31,
           ty = tall ? h * 0.17 : h * 0.49;
    c.brush(tx + w * 0.02, ty + size * 0.05, room + size * 1.2, size * 1.6, dark(Lacquer, 0.1), n.seed);
    c.text(text, tx, ty,
           {.size = size,
            .color = rgb(0xFFF0C8),
            .outline = size * 0.04,
            .edge = dark(Lacquer, 0.5),
            .face = Face::Print,
            .foot = rgb(0xF0B850)});
    c.plate(3, 3, w - 6, h - 6, 12).line(Ink, 6).line(Gold, 2.4);
    return picture;
}

// The city is wider than the screen: sky.jpg stands still, and mountain_1 to 3, tower_1 to 4, earth_1 to 4 and fence_1 to 4 lie side by side, each 1280 wide.
constexpr int Part = 1280;

int leftOf(const Name& n) { return std::clamp(n.number - 1, 0, 3) * Part; }

Picture citySky(const Name& n) {
    Picture picture(n.width, n.height);
    Canvas c(picture, 1480, 720);
    c.box(0, 0, 1480, 720)
        .fill(rgb(0xE2CFA2), rgb(0xF6ECD2))
        .circle(494, 84, 250)
        .glow(fade(Cinnabar, 0.4), fade(Cinnabar, 0), 494, 84, 250)
        .circle(494, 84, 62)
        .fill(light(Cinnabar, 0.08), Cinnabar);
    constexpr double birds[][3] = {
        {510, 46, 0.9}, {585, 62, 0.7}, {664, 88, 0.6}, {488, 100, 0.9}, {636, 134, 0.6}, {1120, 70, 0.6}, {1160, 92, 0.5}};
    for (auto& b : birds) {
        auto place = c.at(b[0], b[1], b[2]);
        c.shape("M-16 -6 Q-7 -9 0 0 Q8 -9 18 -5 Q8 -5 0 4 Q-7 -4 -16 -6 Z").fill(fade(Ink, 0.75));
    }
    c.box(0, 0, 1480, 720).grain(0.06);
    return picture;
}

// Each part is a slice of one range 3 * Part long; total and seed have to be the same for the
// slices, or the ridges would not meet.
Picture cityMountains(const Name& n) { return mountains(leftOf(n), n.width, n.height, 3 * Part, 3); }

Picture cityWall(const Name& n) {
    Picture picture(n.width, n.height);
    Canvas c(picture);
    double foot = n.height - 4, high = n.height * 0.34;
    drawWall(c, -6, foot, n.width + 12, high);
    for (double x : {0.0, double(n.width)}) {  // a corner tower where two parts meet
        // The house is 300 * 0.48 = 144 wide and centred on the picture's edge: one half shows
        // here, and the neighbour draws the other.
        auto place = c.at(x - 72, foot - high - 108, 0.48);
        drawHouse(c, "_gatetower_", 1);
    }
    auto gate = c.at(n.width / 2.0 - 96, foot - high * 1.1 - 128, 0.64);
    drawHouse(c, n.number % 2 ? "_guanfu_" : "_gongdian_", 1);
    return picture;
}

Picture cityEarth(const Name& n) {
    int from = leftOf(n);
    double w = n.width, h = n.height;
    Picture picture(n.width, n.height);
    Canvas c(picture);
    c.box(0, 0, w, h).fill(rgb(0xE8DCBA), rgb(0xB89C6C)).grain(0.1);
    cairo_new_path(c.cr);  // a paved street from end to end, and ways down from it
    // One wave is exactly Part long and its phase includes the offset, so the street leaves one
    // picture at the height where it enters the next. The upper edge runs to the right and the
    // lower one back, which closes the band without crossing.
    for (int x = -50; x <= w + 50; x += 25) cairo_line_to(c.cr, x, h * 0.42 + 26 * std::sin((x + from) * 2 * std::numbers::pi / Part));
    for (int x = n.width + 50; x >= -50; x -= 25)
        cairo_line_to(c.cr, x, h * 0.66 + 26 * std::sin((x + from) * 2 * std::numbers::pi / Part));
    cairo_close_path(c.cr);
    c.fill(rgb(0xF0E6CC), rgb(0xDCCBA0)).line(fade(Bronze, 0.45), 3);
    Dice dice(from + 9);
    for (int i = 0; i < 90; i++) {
        // t stands for nearness and sets both place and size: 0.5 gives y at 0.51 of the height
        // and a scale of 0.85.
        double t = dice.in(0, 1), x = dice.in(30, w - 30), y = h * (0.06 + 0.9 * t);
        bool street = y > h * 0.38 && y < h * 0.7;
        auto place = c.at(x, y, 0.5 + t * 0.7);
        if (street) c.shape("M-22 0 L-4 -5 L18 -1 L6 5 Z").line(fade(Bronze, 0.3), 1.4);
        else if (i % 3)
            c.shape("M-12 0 Q-13 -9 -18 -13 Q-9 -10 -7 0 Q-6 -14 -1 -22 Q1 -10 2 0 Q6 -9 14 -13 Q9 -7 9 0 Z")
                .fill(mix(rgb(0x1F5A66), rgb(0x9DAA7C), 0.5 + t * 0.2));
        else c.shape("M-34 0 Q0 -4 40 1 Q4 3 -34 0 Z").fill(fade(Bronze, 0.2));
    }
    return picture;
}

Picture cityFence(const Name& n) {  // between the city and the eye
    double w = n.width, h = n.height;
    Picture picture(n.width, n.height);
    Canvas c(picture);
    for (double x = 0; x < w; x += 50) {
        c.box(x, h * 0.42, 9, h * 0.58)
            .line(Ink, 3)
            .fill(light(Lacquer, 0.1), dark(Lacquer, 0.3))
            .circle(x + 4.5, h * 0.4, 8)
            .line(Ink, 2.6)
            .fill(Gold);
        c.box(x + 9, h * 0.52, 41, 6)
            .line(Ink, 2)
            .fill(light(Lacquer, 0.1))
            .box(x + 9, h * 0.78, 41, 6)
            .line(Ink, 2)
            .fill(dark(Lacquer, 0.1));
    }
    Dice dice(n.number + 3);
    for (int i = 0; i < 7; i++) {
        double x = 110 + i * 168 + dice.in(-30, 30);
        if (i % 3 == 1) drawRock(c, x, h, 70, rgb(0xA8A08C), i);
        else drawTree(c, i % 2 ? Tree::Willow : Tree::Peach, x, h + 12, h * 0.9, i + n.number);
    }
    return picture;
}

struct Kind {
    std::string_view word;
    int width, height;
    Picture (*paint)(const Name&);
};
// Order matters where two words fit: background/shop_bg is a shop and not a window, as the shop's
// row comes first.
constexpr Kind kinds[] = {
    // the first whose word is in the path
    {"zhanchang", 1480, 720, battle},
    {"main/scene/sky", 1480, 720, citySky},
    {"main/scene/mountain_", Part, 400, cityMountains},
    {"main/scene/tower_", Part, 330, cityWall},
    {"main/scene/earth_", Part, 440, cityEarth},
    {"main/scene/fence_", Part, 130, cityFence},
    {"login_bg", 1480, 720, login},
    {"loading_bg", 1480, 720, loading},
    {"bg_balance", 1480, 720, settled},
    {"xunbao", 1480, 720, hidden},
    {"shop_bg", 1480, 720, shop},
    {"crossserver_bg", 1480, 720, honour},
    {"temple/xuanyuan", 1480, 720, shrine},
    {"temple/shennong", 1480, 720, shrine},
    {"temple/chiyou", 1480, 720, shrine},
    {"fl_forcetag_", 300, 420, chapter},
    {"warpath/map", 1480, 720, chapterMap},
    {"warforce", 1480, 720, chapterMap},
    {"world/map/", 512, 512, worldMap},
    {"gmactivity_", 640, 240, poster},
    {"subject/", 900, 480, poster},
    {"task_daily.jpg", 300, 420, poster},
    {"task_success.jpg", 300, 420, poster},
    {"background/", 1480, 720, window},
};

}

// Masks are refused first, even where a word fits. A .jpg under scene/ counts without a row of its
// own, and view then paints it with open.
bool isView(const Name& n) {
    if (n.has("_mask") || n.has("mask_")) return false;
    return n.path.ends_with(".jpg") && n.has("scene/") ? true : std::any_of(std::begin(kinds), std::end(kinds), [&](const Kind& k) {
        return n.has(k.word);
    });
}

// The result points into the constant table and is null when no row fits, so callers have to test
// it.
static const Kind* kindOf(const Name& n) {
    auto* kind = std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind& k) { return n.has(k.word); });
    return kind == std::end(kinds) ? nullptr : kind;
}

void measureView(Name& n) {
    const Kind* kind = kindOf(n);
    if (!n.width) {
        n.width = kind ? kind->width : 1480;
        n.height = kind ? kind->height : 720;
    }
    constexpr int Tile = 512, LastRow = 19;  // of the realm's tiles, which is lower
    // Numbers from 19 on lie in row (19 - 1) / 6 = 3. A height other than 512 is left as it is.
    if (kind && kind->paint == worldMap && n.number >= LastRow && n.height == Tile) n.height = 164;
}

Picture view(const Name& n) {
    const Kind* kind = kindOf(n);
    return kind ? kind->paint(n) : open(n);
}

}
