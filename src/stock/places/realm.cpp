// The realm as an old map shows it: washes of colour, two great rivers and the sea, ranges of blue and green, the long wall in the north.
// Roads join the nodes of the world map's table, and nothing grows where one stands.
#include "rules/common/enums.h"
#include "rules/worldmap/qoWorldTables.h"
#include "stock/signs/items.h"
#include "world.h"
#include <algorithm>
#include <cmath>

namespace {

using Line = std::vector<Point>;
constexpr Color Deep = rgb(0x3F7C8E), Shallow = rgb(0x8FBDB6), Sand = rgb(0xEFE2B8), Leaf = rgb(0x5C8A54);

float apart(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

// Measures to the points of the line and not to the stretches between them, which is close enough
// because curve sets them about 9 apart. The cheap test on x spares most of the roots. An empty
// line is near nothing.
bool isNear(Point p, const Line& line, float reach) {
    return std::ranges::any_of(line, [&](Point on) { return std::abs(on.x - p.x) < reach && apart(p, on) < reach; });
}

// Through all its points, in short steps that wander a little.
Line curve(const Line& through, float wander) {
    Line line;
    int last = int(through.size()) - 1;
    for (int i = 0; i < last; i++) {
        // Each stretch from b to c is shaped by its neighbours a and d. At the two ends the
        // neighbour is missing and the end point is taken twice. With fewer than two points the
        // loop does not run and the line is empty.
        Point a = through[std::max(i - 1, 0)], b = through[i], c = through[i + 1], d = through[std::min(i + 2, last)];
        // The + 1 keeps the count above zero even when two points coincide, so the division for t
        // is defined. A stretch of 100 gets 12 steps of about 8.3.
        int steps = int(apart(b, c) / 9) + 1;
        // The end of a stretch is left out because the next one begins there; the last stretch
        // takes one step more to reach the final point.
        for (int step = 0; step < steps + (i + 1 == last); step++) {
            float t = float(step) / float(steps);
            // A Catmull-Rom curve, which passes through its points: t = 0 gives b, and at t = 1
            // the terms reduce to b + (2c - 2b) / 2 = c.
            auto at = [t](float a, float b, float c, float d) {
                return b + t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a))) / 2;
            };
            float x = at(a.x, b.x, c.x, d.x), y = at(a.y, b.y, c.y, d.y), u = x * 0.07f + 60, v = y * 0.07f + 60;
            // The shift depends on the place alone. A side river that ends on a point of a great
            // one, as at 1800, 1250, is moved almost as that one is, and the two still meet. A
            // wander of 0 gives the bare curve.
            line.push_back({x + (noise(u, v) - 0.5f) * wander, y + (noise(v + 90, u) - 0.5f) * wander});
        }
    }
    return line;
}

// Replaces the current path and leaves it for the caller to line or fill. The first cairo_line_to
// acts as a move, since a new path has no current point.
Canvas& trace(Canvas& c, const Line& line) {
    cairo_new_path(c.cr);
    for (Point p : line) cairo_line_to(c.cr, p.x, p.y);
    return c;
}

// ---- Where things are

struct River {  // half its width there
    // Runs from source to mouth; banksOf widens the river in this direction, so a reversed line
    // would be broad at its spring.
    Line line;
    float source, mouth;
};
struct Range {
    Line line;
    float size;
    Color peak;
    bool snow = false;
};
struct Wood {
    Point at;
    float reach;
    Color leaf;
    // The number of attempts and not of trees: those that fall on water, roads, nodes or writing
    // are dropped.
    int trees;
};
struct Word {
    Point at;
    const char* text;
    float size;
    Color color = Bronze;
};

constexpr Color Blue = rgb(0x24627C), Green = rgb(0x2C7566), Rust = rgb(0x9A5A34), Slate = rgb(0x587088);
// Pine is more than a colour, for paintTree gives the pointed shape to trees that have exactly
// this value.
constexpr Color Pine = rgb(0x35664E), Maple = rgb(0xC8642E), Blossom = rgb(0xDC8C94), Jungle = rgb(0x3A7A48);

constexpr Wood woods[] = {
    {{1160, 900}, 110, Blossom, 26}, {{1700, 930}, 130, Leaf, 44},    {{1950, 1350}, 130, Blossom, 34}, {{2200, 130}, 220, Pine, 110},
    {{1760, 330}, 130, Maple, 44},   {{320, 1480}, 300, Jungle, 220}, {{620, 1620}, 220, Jungle, 110},  {{1500, 1600}, 220, Jungle, 100},
    {{960, 1380}, 170, Leaf, 70},    {{700, 1050}, 140, Leaf, 50},    {{930, 540}, 110, Maple, 30},     {{2230, 1380}, 140, Leaf, 50},
    {{2230, 700}, 130, Pine, 40},    {{1470, 700}, 100, Leaf, 24},    {{1080, 1110}, 100, Maple, 26},   {{1250, 420}, 110, Pine, 30},
    {{2130, 900}, 110, Blossom, 22}, {{1400, 1130}, 100, Leaf, 22}};
constexpr Word words[] = {
    {{2590, 800}, "东", 84, Chalk}, {{2590, 910}, "海", 84, Chalk}, {{2380, 330}, "渤 海", 48, Chalk}, {{2420, 1590}, "南 海", 64, Chalk},
    {{1860, 400}, "冀 州", 50},     {{400, 150}, "大 漠", 60},      {{640, 620}, "雍 州", 50},         {{600, 1230}, "益 州", 50},
    {{1180, 1140}, "荆 州", 50},    {{1990, 1270}, "扬 州", 50},    {{1650, 870}, "豫 州", 50}};
// Half widths and half heights. The first two middles are also points of the side rivers in Realm,
// so a lake has to be moved together with its river.
constexpr struct {
    Point at;
    float wide, high;
} lakes[] = {{{1340, 1370}, 105, 52}, {{1830, 1390}, 70, 58}, {{230, 480}, 92, 44}};

// Keeps a margin of 60 by 26 around the middle of a word, whatever its size, and adds the extent
// of the thing itself. A caller with 10 and 5 is refused within 70 by 31.
bool isWritten(Point p, float wide, float high) {
    return std::ranges::any_of(words, [&](auto& word) {
        return std::abs(word.at.x - p.x) < 60 + wide && std::abs(word.at.y - p.y) < 26 + high;
    });
}

struct Thing {
    enum Kind { Peak, Tree, Field, Village, Tuft, Dune, Wave, Boat } kind;
    // The foot of the thing, by which it is sorted and around which it is painted. Size scales the
    // drawing, and the seed later decides its variants, so painting draws no dice.
    Point at;
    float size;
    Color color;
    uint32_t seed;
    bool snow = false;
};

// The lines of coast, wall and rivers are made before the body of the constructor runs, and the
// questions about water and free ground rest on them. The vectors at the end start empty and are
// filled in the order that the constructor sets.
struct Realm {
    Realm();
    bool isSea(Point p) const;
    bool isWet(Point p, float reach) const;
    bool isFree(Point p, float reach, float tall) const;
    void layRoads();
    void buildBridges(const Line& road);
    void raise(const Range& range, Dice& dice);
    void scatter(Dice& dice);

    // Goes from above the upper edge of the map to the far south, with land to the west. isSea
    // counts crossings of this line, so a row that it does not reach would have no sea at all.
    Line coast = curve(
        {{2480, -40},
         {2400, 120},
         {2230, 250},
         {2170, 380},
         {2290, 470},
         {2480, 480},
         {2500, 580},
         {2390, 700},
         {2390, 880},
         {2470, 1060},
         {2440, 1260},
         {2320, 1470},
         {2120, 1630},
         {1900, 1740}},
        50);
    Line wall = curve({{60, 190}, {330, 90}, {640, 60}, {950, 120}, {1250, 70}, {1560, 140}, {1850, 90}, {2130, 130}, {2290, 190}}, 40);
    // The second entry is addressed by its index when boats are set out, so the order matters. The
    // last three are side rivers, with mouths of 11 against 24 and 34.
    std::vector<River> rivers = {
        {curve({{-40, 610},
                {200, 660},
                {400, 630},
                {550, 520},
                {610, 330},
                {780, 230},
                {970, 260},
                {1020, 450},
                {1070, 590},
                {1320, 585},
                {1600, 590},
                {1900, 530},
                {2230, 420}},
               44),
         7, 24},
        {curve({{-40, 1060},
                {230, 1170},
                {470, 1320},
                {760, 1260},
                {1020, 1190},
                {1290, 1240},
                {1560, 1190},
                {1800, 1250},
                {2050, 1110},
                {2300, 1060},
                {2520, 1090}},
               44),
         7, 34},
        {curve({{740, 950}, {900, 1020}, {1120, 1060}, {1400, 1110}, {1540, 1195}}, 40), 2, 11},
        {curve({{1300, 1620}, {1290, 1500}, {1340, 1370}, {1300, 1240}}, 36), 2, 11},
        {curve({{1900, 1560}, {1830, 1390}, {1800, 1250}}, 36), 2, 11}};
    Line sites, towns;  // all nodes; those with a name
    // A road has many points; a bridge has just two, its ends.
    std::vector<Line> roads, bridges;
    std::vector<Thing> things;  // from north to south
};

// The order is needed: roads join towns, peaks keep away from sites, and the small things keep
// away from roads and from peaks already raised. Sorting comes last, when nothing more is added.
Realm::Realm() {
    for (auto& node : qoWorldNodeTable) {
        sites.push_back({float(node.pixelX), float(node.pixelY)});
        // A NullNode still keeps its ground free as a site, but no road leads to it.
        if (node.nodeType != EWorldNodeType::NullNode) towns.push_back(sites.back());
    }
    layRoads();
    // A fixed seed gives the same realm in each run, so parts painted at different times fit
    // together. Another draw anywhere ahead in the sequence changes what comes after it.
    Dice dice(208);
    const Range ranges[] = {
        {{{20, 780}, {120, 800}, {330, 900}, {60, 980}, {240, 1060}}, 1.5f, Slate, true},
        {{{40, 400}, {200, 400}, {380, 540}}, 1.1f, Slate, true},
        {{{520, 900}, {640, 760}, {800, 830}, {980, 850}}, 1.15f, Blue},
        {{{480, 1000}, {700, 1000}, {830, 1130}}, 1, Green},
        {{{1420, 200}, {1430, 330}, {1290, 470}}, 1.1f, Blue},
        {{{700, 340}, {880, 340}, {930, 480}}, 0.85f, Rust},
        {{{1900, 690}, {2100, 590}, {2260, 590}}, 1.05f, Blue},
        {{{1480, 760}, {1560, 680}, {1700, 690}}, 0.8f, Green},
        {{{760, 1690}, {1050, 1560}, {1400, 1680}, {1640, 1620}, {1850, 1690}}, 1.1f, Green},
        {{{2280, 1240}, {2200, 1400}, {1980, 1590}}, 1.05f, Blue},
        {{{60, 1250}, {300, 1340}, {80, 1550}, {240, 1690}, {560, 1690}}, 1.2f, Green},
        {{{800, 1370}, {900, 1300}, {1040, 1470}}, 1, Blue},
        {{{1620, 1380}, {1700, 1340}, {1640, 1500}}, 0.9f, Green},
        {{{1690, 1000}, {1900, 950}}, 0.75f, Blue},
        {{{1650, 220}, {1850, 200}, {2120, 280}}, 0.9f, Slate},
        {{{760, 60}, {1100, 50}, {1500, 60}, {2000, 40}, {2330, 60}}, 0.8f, Rust}};
    for (auto& range : ranges) raise(range, dice);
    scatter(dice);
    // Things with their foot further south are painted later and cover those behind. The sort is
    // stable, so equal rows keep the order in which they were added.
    std::ranges::stable_sort(things, {}, [](auto& thing) { return thing.at.y; });
}

bool Realm::isSea(Point p) const {
    bool sea = false;
    // Counts how often the coast crosses the row of p to the west of it; an odd count means sea.
    // At 2500, 800 the coast near 2390 is crossed once, at 1000, 800 not at all. Taking just one
    // end's x is enough because the steps are short. One strict and one open side count a shared
    // point once.
    for (size_t i = 1; i < coast.size(); i++) sea ^= (coast[i - 1].y < p.y) != (coast[i].y < p.y) && coast[i].x < p.x;
    return sea;
}

// Generous on purpose: 12 more at the coast, and 0.8 of the mouth along the whole river, even near
// its source. With reach 3 the first river is wet up to 3 + 19.2 = 22.2 from its line.
bool Realm::isWet(Point p, float reach) const {
    return isSea(p) || isNear(p, coast, reach + 12) ||
           std::ranges::any_of(rivers, [&](auto& river) { return isNear(p, river.line, reach + river.mouth * 0.8f); }) ||
           std::ranges::any_of(lakes, [&](auto& lake) {
               // The distance in units of the lake's own half axes, where 1 is the plain oval. The
               // limit of 1.1 allows for the waves of its shore.
               return std::hypot((p.x - lake.at.x) / (lake.wide + reach), (p.y - lake.at.y) / (lake.high + reach)) < 1.1f;
           });
}

bool Realm::isFree(Point p, float reach, float tall) const {
    // p is the foot, so the test for nodes, wall and writing uses the middle of the body above it.
    // Water is tested at the foot. A peak 70 tall and 36 in reach must have its middle 88 or more
    // from any node.
    Point middle{p.x, p.y - tall / 2};
    return !isNear(middle, sites, 52 + reach) && !isNear(middle, {{1350, 820}}, 140 + reach) && !isWet(p, reach * 0.6f) &&
           !isNear(middle, wall, 16 + reach / 2) && !isWritten(middle, reach, tall / 2);
}

// Two towns are joined unless a third is nearer to both.
void Realm::layRoads() {
    for (size_t i = 0; i < towns.size(); i++)
        for (size_t k = 0; k < i; k++) {
            Point a = towns[i], b = towns[k];
            // The towns a and b are in the list too but never rule themselves out: for a the
            // larger distance is that from a to b, which is not less than itself. A <= here would
            // remove all roads.
            if (std::ranges::any_of(towns, [&](Point third) { return std::max(apart(a, third), apart(b, third)) < apart(a, b); })) continue;
            // Moves the middle of the road sideways by a tenth of its length, to one side or the
            // other by turns. From 0, 0 to 100, 0 with 0.1 the middle becomes 50, -10.
            float bend = (i + k) % 2 ? 0.1f : -0.1f;
            roads.push_back(curve({a, {(a.x + b.x) / 2 + (b.y - a.y) * bend, (a.y + b.y) / 2 - (b.x - a.x) * bend}, b}, 24));
            buildBridges(roads.back());
        }
}

// Where a road goes straight across water, from a step before it to a step after it.
void Realm::buildBridges(const Line& road) {
    // Counted in steps of about 9, so water wider than some 126 gets no bridge.
    constexpr size_t Longest = 14;
    // Starts at 1 so that a point before the water exists. If points 5, 6 and 7 are wet, from is 5
    // and to stops at 8, and the bridge goes from point 4 to point 8. At a dry point to stays
    // equal to from and the search moves on.
    for (size_t from = 1, to = 1; from < road.size(); from = ++to) {
        while (to + 1 < road.size() && isWet(road[to], 3)) to++;
        if (to > from && to - from <= Longest) bridges.push_back({road[from - 1], road[to]});
    }
}

void Realm::raise(const Range& range, Dice& dice) {
    Line crest = curve(range.line, 0);
    for (size_t i = 0; i < crest.size(); i += 2) {
        // Peaks are largest on the crest and shrink to the sides: the last factor is 1.1 in the
        // middle and 0.65 at the edge, where across is 1 or -1.
        double across = dice.in(-1, 1), along = dice.in(-20, 20), size = range.size * dice.in(0.6, 1.15) * (1.1 - 0.45 * std::abs(across));
        Point at{float(crest[i].x + along), float(crest[i].y + across * 52 * range.size)};
        // A place that is not free is skipped without another try, which opens the range around
        // nodes, water and writing.
        if (isFree(at, float(36 * size), float(70 * size)))
            things.push_back({Thing::Peak, at, float(size), range.peak, dice.next(), range.snow && size > 0.95});
    }
}

void Realm::scatter(Dice& dice) {
    // The common test for things on land. What was planted earlier has the better right, since
    // later fields and villages are measured against it.
    auto plant = [&](Thing::Kind kind, Point at, float reach, Color color) {
        bool clear = isFree(at, reach, 10) && std::ranges::none_of(roads, [&](auto& road) { return isNear(at, road, reach + 6); });
        bool flat = kind == Thing::Field || kind == Thing::Village;
        // Fields and villages lie flat and would be hidden, so they keep 90 from peaks and 45 from
        // anything else. Trees and tufts may crowd together.
        if (flat && std::ranges::any_of(things, [&](auto& other) { return apart(at, other.at) < (other.kind == Thing::Peak ? 90 : 45); }))
            return;
        float size = float(dice.in(0.8, 1.2));
        if (clear) things.push_back({kind, at, size, color, dice.next()});
    };
    for (auto& wood : woods)
        for (int i = 0; i < wood.trees; i++) {
            // The distance is drawn evenly, not by area, so a wood is dense in the middle and
            // thins out. The factor 0.55 below flattens it like ground seen at a slant.
            double angle = dice.in(0, 6.283), far = wood.reach * dice.in(0.1, 1);
            plant(Thing::Tree, {float(wood.at.x + std::cos(angle) * far), float(wood.at.y + std::sin(angle) * far * 0.55)}, 10,
                  i % 4 ? wood.leaf : Leaf);
        }
    for (int row = 0; row < WORLD_SCENE_HEIGHT / 60; row++)
        for (int column = 0; column < WORLD_SCENE_WIDTH / 75; column++) {
            // One place for each cell of 75 by 60, moved about within it: the map is covered
            // evenly but the grid does not show.
            Point at{float((column + dice.in(0, 1)) * 75), float((row + dice.in(0.2, 0.8)) * 60)};
            // The desert is the corner above a slanting line: 1000, 60 gives 610 and belongs to
            // it, 1000, 100 gives 650 and does not. The plain is an oval around 1560, 900.
            bool desert = at.x * 0.55f + at.y < 620, plain = std::hypot((at.x - 1560) / 820, (at.y - 900) / 560) < 1;
            // One throw of 20 serves all cases. On the plain 0 to 4 are fields, 5 and 6 villages,
            // 7 to 10 trees and the rest tufts; elsewhere on green land 5 is a village and the
            // other numbers below 11 are trees.
            int lot = dice.below(20);
            if (isSea(at)) {
                // Boats and waves are added directly, because plant refuses wet places. They stay
                // 70 from the coast, off the paler shallows, and 10 of the 20 numbers leave the
                // water empty.
                if (lot < 10 && !isNear(at, coast, 70) && !isWritten(at, 30, 30))
                    things.push_back({lot == 0 ? Thing::Boat : Thing::Wave, at, 1, Chalk, dice.next()});
            } else if (desert) plant(lot < 12 ? Thing::Dune : Thing::Tuft, at, 20, Rust);
            else if (plain && lot < 5) plant(Thing::Field, at, 36, lot % 2 ? rgb(0xD2B450) : rgb(0x94B060));
            else if (lot == 5 || (plain && lot == 6)) plant(Thing::Village, at, 26, Chalk);
            else plant(lot < 11 ? Thing::Tree : Thing::Tuft, at, 10, at.y < 400 ? Pine : Leaf);
        }
    // Boats on the second river, beginning well below its source and then about 300 apart. If the
    // line had fewer than 131 points the loop would add none.
    for (size_t i = 130; i < rivers[1].line.size(); i += 34) things.push_back({Thing::Boat, rivers[1].line[i], 0.75f, Chalk, dice.next()});
}

// ---- Ground and water

Color climate(float x, float y) {
    constexpr struct {
        float x, y, wide, high;
        Color color;
    } zones[] = {{1500, 1500, 1700, 620, rgb(0xB0C48C)}, {300, 1560, 700, 420, rgb(0x8FB27C)}, {1700, 60, 1200, 330, rgb(0xCFCB98)},
                 {800, 420, 520, 360, rgb(0xE2C890)},    {200, 100, 900, 520, rgb(0xE8C484)},  {60, 860, 520, 340, rgb(0xE6EAE4)}};
    Color color = rgb(0xDAD6A0);
    // Each zone counts in full within 0.45 of its half axes and fades to nothing at 1.15. Later
    // zones are mixed over earlier ones, so their order decides the colour where they overlap.
    for (auto& zone : zones)
        color = mix(color, zone.color, 1 - ramp(0.45f, 1.15f, std::hypot((x - zone.x) / zone.wide, (y - zone.y) / zone.high)));
    return color;
}

// Washes that have dried with a darker rim.
void paintGround(const Picture& picture, int x0, int y0) {
    const float* tile = noiseTile();
    int width = picture.width();
    // One entry for 8 pixels, with one more for the rest: width 20 needs indices 0 to 2 and gets
    // three.
    std::vector<Color> soil(width / 8 + 1);
    for (int y = 0; y < picture.height(); y++) {
        // The climate changes slowly, so it is worked out once in 8 rows and 8 columns; the noise
        // below hides the steps.
        if (y % 8 == 0)
            for (size_t i = 0; i < soil.size(); i++) soil[i] = climate(float(x0) + float(i * 8), float(y0 + y));
        uint32_t* row = picture.row(y);
        for (int x = 0; x < width; x += 2) {
            // Noise is read at the place on the whole map and not in the picture, so that washes
            // continue from one part to the next.
            float u = float(x + x0), v = float(y + y0),
                  wash = 0.7f * noise(u * 0.03f + 17, v * 0.055f + 40, tile) + 0.3f * noise(u * 0.11f, v * 0.2f, tile) - 0.53f;
            // Above zero the wash quickly reaches its full half strength, at 1/30, which gives it
            // a clear edge.
            float cover = std::clamp(wash * 30, 0.f, 1.f) * 0.5f;
            // The last term darkens a narrow band where the wash is within 1/70 of zero, exactly
            // at that edge.
            float shade = 0.965f + 0.07f * noise(u * 0.7f, v * 0.9f, tile) - std::max(0.f, 1 - std::abs(wash) * 70) * 0.035f;
            Color c = soil[x / 8];
            // The limit of 1 comes before the conversion, since a value above 255 would spill into
            // the neighbouring channel after the shift.
            auto byte = [&](float part, float less) { return uint32_t(std::min(part * (1 - less * cover) * shade, 1.f) * 255); };
            // Two pixels share one result to halve the work. With an odd width the last x + 1
            // would lie outside the row, so it is held at width - 1.
            row[x] = row[std::min(x + 1, width - 1)] = 0xFF000000 | byte(c.r, 0.22f) << 16 | byte(c.g, 0.1f) << 8 | byte(c.b, 0.2f);
        }
    }
    // Cairo has to be told that the pixels were written past it, or it may go on with what it knew
    // of the surface.
    cairo_surface_mark_dirty(picture.surface());
}

Line banksOf(const River& river, float more) {
    const Line& line = river.line;
    Line left, right;
    for (size_t i = 1; i + 1 < line.size(); i++) {
        // The direction is taken over three points to each side, which keeps small wiggles from
        // making the banks cross or jag. At the ends the nearest existing point is used.
        Point a = line[i < 3 ? 0 : i - 3], b = line[std::min(i + 3, line.size() - 1)];
        // Dividing by the distance makes the product with b - a exactly half a width long. Below
        // zero it is held at 0, so a narrow river closes instead of turning inside out: 7 - 17 at
        // a source gives 0, and the deepest colour begins further down.
        float half = std::max(std::lerp(river.source, river.mouth, float(i) / float(line.size())) + more, 0.f) / apart(a, b);
        left.push_back({line[i].x + (b.y - a.y) * half, line[i].y - (b.x - a.x) * half});
        right.push_back({line[i].x - (b.y - a.y) * half, line[i].y + (b.x - a.x) * half});
    }
    // Down one bank and back up the other, which makes a closed outline for filling.
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

Line shoreOf(Point at, float wide, float high) {
    Line shore;
    for (int i = 0; i <= 60; i++) {
        // 60 steps of 6 degrees. The waves use 3 and 5 times the angle, so the shore closes, and
        // the lake's own place shifts them, so no two lakes share a shape.
        float angle = float(i) * 0.10472f, far = 1 + 0.12f * std::sin(3 * angle + at.x) + 0.07f * std::sin(5 * angle + at.y);
        shore.push_back({at.x + std::cos(angle) * wide * far, at.y + std::sin(angle) * high * far});
    }
    return shore;
}

// All waters layer by layer, so that they flow into each other: beach, ink, shallows, depths.
void paintWaters(Canvas& c, const Realm& realm) {
    // Positive values reach beyond the water line and negative ones stay within it. Each layer is
    // laid for all waters before the next, or the beach of one river would cut across the water of
    // another.
    constexpr struct {
        float more;
        Color color;
    } layers[] = {{9, Sand}, {2, mix(Deep, Ink, 0.55f)}, {0, Shallow}, {-7, mix(Shallow, Deep, 0.3f)}, {-17, mix(Shallow, Deep, 0.55f)}};
    Line sea = realm.coast;
    // Closes the sea far to the east, beyond the coast, so that it can be filled.
    sea.insert(sea.end(), {{3200, 1800}, {3200, -100}});
    auto seaFrom = [&](float out) {
        Line moved = sea;
        for (Point& p : moved) p.x += out;
        return moved;
    };
    for (auto [more, color] : layers) {
        for (auto& river : realm.rivers) trace(c, banksOf(river, more)).fill(color);
        for (auto& lake : lakes) trace(c, shoreOf(lake.at, lake.wide + more * 1.4f, lake.high + more)).fill(color);
        // Beach and ink are lines along the coast, half of them on the sea side, where the
        // shallows then cover them. From 0 down the sea is filled again, moved east by three times
        // the value: 0, 21 and 51.
        if (more > 0) trace(c, sea).line(color, more * 2.6);
        else trace(c, seaFrom(-more * 3)).fill(color);
    }
    trace(c, seaFrom(105)).fill(mix(Shallow, Deep, 0.78f));
    trace(c, seaFrom(180)).fill(Deep);
    // Fine pale lines on the borders between the depths, at the same three distances as the fills.
    for (float out : {21.f, 51.f, 105.f}) trace(c, seaFrom(out)).line(fade(Chalk, 0.35), 1.6);
}

void paintRoads(Canvas& c, const Realm& realm) {
    // All edges first, then all surfaces, so that roads flow together at a crossing and no edge
    // runs across another road.
    for (auto& road : realm.roads) trace(c, road).line(fade(Ochre, 0.3), 13);
    for (auto& road : realm.roads) trace(c, road).line(Sand, 9);
    constexpr double steps[] = {9, 10};
    cairo_set_dash(c.cr, steps, 2, 0);
    for (auto& road : realm.roads) trace(c, road).line(fade(Bronze, 0.55), 2);
    // The dash pattern belongs to the canvas state and would otherwise break up all later lines.
    cairo_set_dash(c.cr, nullptr, 0, 0);
}

void paintBridge(Canvas& c, const Line& bridge) {
    Point from = bridge.front(), to = bridge.back();
    double length = apart(from, to);
    // Turns the canvas so that the bridge lies along x from 0 to its length, and the deck, planks
    // and rails need no angles of their own.
    auto place = c.at(from.x, from.y, 1, std::atan2(to.y - from.y, to.x - from.x));
    c.box(0, -7, length, 14).line(fade(Ink, 0.8), 2.4).fill(light(Ochre, 0.4));
    for (double x = 5; x < length; x += 5) c.rule(x, -7, x, 7).line(fade(Bronze, 0.5), 1);
    for (double side : {-7.0, 7.0}) c.rule(0, side, length, side).line(Lacquer, 2.6);
}

void paintWall(Canvas& c, const Line& wall) {
    constexpr Color brick = rgb(0xB4A488);
    trace(c, wall).line(fade(Ink, 0.8), 17).line(dark(brick, 0.25), 13);
    {
        // The same line again, 6 higher and narrower, becomes the walk on top, and the darker band
        // below it reads as the face of the wall. The inner block ends the shift before the
        // battlements are set.
        auto top = c.at(0, -6);
        trace(c, wall).line(fade(Ink, 0.7), 8).line(light(brick, 0.35), 5);
    }
    for (size_t i = 0; i < wall.size(); i++) {
        auto place = c.at(wall[i].x, wall[i].y);
        c.box(-2.5, -14, 5, 5).line(fade(Ink, 0.7), 1.6).fill(brick);
        // A tower at points 4, 26, 48 and so on, roughly 200 apart; the other points get a
        // battlement alone.
        if (i % 22 != 4) continue;
        c.shape("M-14 10 L-11 -24 L11 -24 L14 10 Z")
            .line(Ink, 3)
            .fill(light(brick, 0.3), dark(brick, 0.2))
            .shape("M-4 10 L-4 -2 Q0 -8 4 -2 L4 10 Z")
            .fill(Ink);
        c.shape("M-20 -24 Q-9 -27 -7 -36 L7 -36 Q9 -27 20 -24 Z").line(Ink, 3).fill(Lacquer);
    }
}

// ---- What stands on it, each around its foot

void paintPeak(Canvas& c, const Thing& peak) {
    static constexpr struct {
        const char *ridge, *folds, *cap;
    } shapes[] = {
        {"M-62 6 Q-46 -6 -38 -28 Q-32 -44 -24 -38 Q-18 -70 -4 -86 Q4 -92 10 -78 Q16 -54 26 -48 Q34 -52 40 -32 Q48 -8 64 6",
         "M-2 -86 Q-8 -60 -2 -42 Q2 -26 -8 -8 M-24 -38 Q-22 -22 -30 -6 M26 -48 Q18 -30 24 -10 M8 -66 Q8 -50 14 -38",
         "M-40 -100 L40 -100 L24 -52 L12 -60 L4 -46 L-6 -60 L-16 -48 L-26 -58 Z"},
        {"M-58 6 Q-40 -10 -32 -44 Q-28 -72 -16 -74 Q-6 -72 -2 -50 Q4 -62 14 -60 Q24 -54 30 -30 Q40 -8 60 6",
         "M-16 -74 Q-20 -50 -14 -34 Q-12 -18 -20 -4 M-2 -50 Q2 -30 -2 -12 M16 -58 Q14 -38 22 -18",
         "M-40 -90 L40 -90 L28 -44 L16 -48 L6 -38 L-6 -50 L-16 -42 L-24 -52 L-34 -44 Z"},
        {"M-66 6 Q-52 -4 -44 -18 Q-36 -30 -28 -26 Q-18 -52 -2 -56 Q8 -74 18 -70 Q28 -62 32 -38 Q42 -10 62 6",
         "M18 -70 Q12 -48 18 -30 Q20 -16 12 -4 M-2 -56 Q-4 -36 -12 -22 M-28 -26 Q-26 -14 -32 -4",
         "M-30 -90 L50 -90 L32 -42 L22 -48 L12 -36 L2 -46 L-10 -38 L-20 -44 Z"}};
    // The looks come from different bits of the seed: outline, mirroring, height from 0.9 to 1.18,
    // and tint. A peak therefore looks the same in whichever part of the map it is painted.
    auto& shape = shapes[(peak.seed >> 8) % std::size(shapes)];
    auto place = c.at(0, 0, peak.seed & 64 ? 1 : -1, 0.9 + (peak.seed >> 12) % 5 * 0.07, 0);
    // The foot takes the colour of the ground at this place and fades out, so the mountain grows
    // from the map without a lower edge.
    Color foot = climate(peak.at.x, peak.at.y), top = mix(peak.color, Malachite, float((peak.seed >> 16) % 4) * 0.1f);
    cairo_pattern_t* wash = cairo_pattern_create_linear(0, -84, 0, 6);
    for (auto [part, color] :
         {std::pair(0.0, dark(top, 0.12)),
          {0.4, mix(top, Malachite, 0.45f)},
          {0.72, mix(foot, Ochre, 0.22f)},
          {0.88, foot},
          {1.0, fade(foot, 0)}})
        cairo_pattern_add_color_stop_rgba(wash, part, color.r, color.g, color.b, color.a);
    c.shape(shape.ridge);
    cairo_set_source(c.cr, wash);
    // The path is preserved because the snow uses it as its bounds.
    cairo_fill_preserve(c.cr);
    // May be released here, since cairo_set_source holds a reference of its own.
    cairo_pattern_destroy(wash);
    if (peak.snow) {
        // The cap is drawn far larger than the summit and cut to the ridge, so its upper edge
        // follows any outline exactly.
        auto within = c.inside();
        c.shape(shape.cap).fill(rgb(0xF8F8F2));
    }
    c.shape(shape.folds).line(fade(dark(top, 0.55), 0.55), 1.5);
    // Ends the ink line at -4, above the foot at 6, so that it does not run down into the faded
    // part.
    auto aboveTheMist = c.box(-70, -100, 140, 96).inside();
    c.shape(shape.ridge).line(fade(dark(top, 0.7), 0.85), 2);
}

void paintTree(Canvas& c, const Thing& tree) {
    Color leaf = mix(tree.color, Gold, float((tree.seed >> 8) % 4) * 0.06f);
    c.oval(2, 1, 11, 3).fill(fade(Ink, 0.16)).rule(0, 0, 0, -12).line(dark(Bronze, 0.5), 3);
    // The colour decides the shape, so a tree given Pine anywhere becomes a conifer.
    if (tree.color == Pine) c.shape("M-12 -7 L-5 -17 L-9 -17 L0 -34 L9 -17 L5 -17 L12 -7 Z");
    else c.shape("M-8 -8 Q-17 -12 -11 -20 Q-10 -30 0 -29 Q10 -31 11 -20 Q17 -12 8 -8 Q0 -5 -8 -8 Z");
    c.line(fade(dark(leaf, 0.7), 0.85), 2.6).fill(light(leaf, 0.3), dark(leaf, 0.18));
}

void paintField(Canvas& c, const Thing& field) {
    for (int i = 0; i < 3 + int(field.seed >> 8 & 1); i++) {
        // The plots form a larger diamond: top, left, right and, when the seed asks for a fourth,
        // bottom. The furrows run one way on the left and right and the other way on the top and
        // bottom.
        auto plot = c.at(i == 1 ? -25 : i == 2 ? 25 : 0, i == 0 ? -14 : i == 3 ? 14 : 0);
        Color crop = mix(field.color, i % 2 ? Leaf : Sand, 0.25f);
        c.shape("M-23 0 L0 -13 L23 0 L0 13 Z").fill(fade(crop, 0.85)).line(fade(Bronze, 0.4), 1.2);
        c.shape(i % 3 ? "M-15 -1 L2 9 M-9 -4 L8 5 M-3 -8 L14 2" : "M15 -1 L-2 9 M9 -4 L-8 5 M3 -8 L-14 2")
            .line(fade(dark(crop, 0.4), 0.5), 1.2);
    }
}

void paintVillage(Canvas& c, const Thing& village) {
    // From back to front by their y, so the nearest hut overlaps the others. The roof colour is
    // one bit of the seed and the same for the whole village.
    for (auto [x, y] : {Point{-13, -9}, {15, -5}, {-2, 6}}) {
        auto hut = c.at(x, y);
        c.box(-8, -9, 16, 9).line(fade(Ink, 0.8), 2).fill(Chalk).box(-2, -6, 4, 6).fill(Bronze);
        c.shape("M-13 -8 Q-8 -11 -7 -17 L7 -17 Q8 -11 13 -8 Z")
            .line(fade(Ink, 0.8), 2)
            .fill(village.seed & 256 ? rgb(0xC8A45C) : rgb(0x56666E));
    }
}

void paint(Canvas& c, const Thing& thing) {
    // Moves to the foot and scales, so each painter works around 0, 0 at its natural size. Boats
    // and waves pass through here as well.
    auto place = c.at(thing.at.x, thing.at.y, thing.size);
    switch (thing.kind) {
    case Thing::Peak: return paintPeak(c, thing);
    case Thing::Tree: return paintTree(c, thing);
    case Thing::Field: return paintField(c, thing);
    case Thing::Village: return paintVillage(c, thing);
    case Thing::Boat: return setItem(c, "_boat_", 0, 12, 54);
    case Thing::Tuft: c.shape("M-4 0 Q-4 -5 -8 -8 M0 0 Q0 -7 1 -11 M4 0 Q4 -5 8 -7").line(fade(thing.color, 0.55), 1.6); return;
    case Thing::Dune:
        c.shape("M-40 4 Q-14 -4 0 -18 Q14 -2 42 4").fill(fade(thing.color, 0.3), fade(thing.color, 0)).line(fade(thing.color, 0.5), 1.6);
        return;
    case Thing::Wave:
        c.shape("M-26 0 Q-17 -13 -8 0 Q1 -13 10 0 Q19 -13 28 0 M-17 9 Q-8 -3 1 9 Q10 -3 19 9").line(fade(thing.color, 0.45), 1.8);
    }
}

}

Picture realmPart(int x, int y, int width, int height) {
    // Built at the first call and kept for all later ones, so the parts are cut from one and the
    // same realm. The language lets just one thread build it.
    static const Realm realm;
    constexpr float Reach = 170;  // of the largest thing
    Picture picture(width, height);
    // Comes before the shift below, because it writes pixels directly and adds x and y itself.
    paintGround(picture, x, y);
    Canvas c(picture);
    auto place = c.at(-x, -y);
    // Things outside the part may still reach into it. They rise from their foot, so there is much
    // more room below the part, 170, than above it, about 57.
    Box seen{float(x) - Reach, float(y) - Reach / 3, float(width) + 2 * Reach, float(height) + Reach * 4 / 3};
    // Roads go under the water, which cuts them, and the bridges are then laid over the gaps.
    // Things follow in their sorted order.
    paintRoads(c, realm);
    paintWaters(c, realm);
    for (auto& bridge : realm.bridges) paintBridge(c, bridge);
    for (auto& thing : realm.things)
        if (seen.has(thing.at)) paint(c, thing);
    // The wall runs along the north, through points between 60 and 190, so parts that begin at 256
    // or lower can leave it out.
    if (y < 256) paintWall(c, realm.wall);
    // The writing comes last and is more than half transparent, so that the land remains visible
    // through it.
    for (auto& word : words)
        if (seen.has(word.at))
            c.text(word.text, word.at.x, word.at.y, {.size = word.size, .color = fade(word.color, 0.42), .face = Face::Print});
    return picture;
}
