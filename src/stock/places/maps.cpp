// Painted maps: any part of one fits the parts beside it, since land and what stands on it follow from the place alone.
#include "scenery.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cmath>
#include <vector>

namespace {

// Builds one rectangle of a larger map: mapPart chooses colours and noise, paintLand colours the
// ground pixel by pixel, then the road is stroked and things are set on a fixed grid of cells.
// Heights serves both passes, so a boat finds the same water that was coloured and a peak the same
// high ground. Land below the shore of a theme is water. All of it is computed from map
// coordinates, with x0 and y0 taken off when drawing, which is what makes neighbouring parts meet.
struct Theme {  // spring, hills, dry land, the green south, autumn, marsh; the realm
    Color low, high, deep, shallow, peak, tree;
    float shore;
};
constexpr Theme themes[] = {
    {rgb(0xD9D6A4), rgb(0xE8D8AC), rgb(0x4E8C96), rgb(0x9CC2B8), rgb(0x2F6A70), rgb(0x5E8A54), 0.34f},
    {rgb(0xC8CC9C), rgb(0xDCC898), rgb(0x467E92), rgb(0x94B8B4), rgb(0x3A5A5E), rgb(0x4C7A52), 0.33f},
    {rgb(0xE6CC92), rgb(0xD8A868), rgb(0x5A8A8A), rgb(0xB0C0A0), rgb(0x8A5234), rgb(0x8A9450), 0.27f},
    {rgb(0xC9CE98), rgb(0xD8D49E), rgb(0x468478), rgb(0x98C0A8), rgb(0x38694C), rgb(0x4C8648), 0.32f},
    {rgb(0xE4CC90), rgb(0xDDB57C), rgb(0x4E7E8A), rgb(0xA4BCAC), rgb(0x5A3E42), rgb(0xC0642E), 0.33f},
    {rgb(0xB4BC90), rgb(0xC8C094), rgb(0x4A6E64), rgb(0x8CA88C), rgb(0x3E5248), rgb(0x5C7A48), 0.39f},
    {rgb(0xDCD4A4), rgb(0xE4CFA0), rgb(0x4A8494), rgb(0x98BEB8), rgb(0x34666C), rgb(0x648C52), 0.29f},
};

constexpr float Origin = 4096;  // noise knows no coordinates below 0

// How high the land lies along one line from west to east. A road is a plain between the mountains.
class Heights {
public:
    Heights(float seed, float y)
        : y(y), seed(seed), hills((y + Origin) * 0.028f + seed), knolls((y + Origin) * 0.065f), stones((y + Origin) * 0.2f + seed) {}
    float at(float x, float road) const {
        float east = x + Origin;
        // The weights add up to 1, so the sum keeps the range of the noise itself.
        float e = 0.6f * hills.at(east * 0.022f + seed) + 0.32f * knolls.at(east * 0.055f + seed) + 0.08f * stones.at(east * 0.2f);
        float d = (y - road) / 150, near = std::max(0.f, 1 - d * d);
        // Pulls the land towards 0.44, fully on the road, by 0.56 at 75 away and not at all from
        // 150. That is above the highest shore, 0.39, and below 0.48, where groves become the
        // rule, so the road stays dry and open.
        return e + (0.44f - e) * near * near;
    }
private:
    float y, seed;
    NoiseRow hills, knolls, stones;
};

struct Land {
    float seed;
    double (*road)(double x);
    // Without a road the answer lies so far north that neither the levelling nor the clearance of
    // 44 takes effect on the map.
    float roadAt(double x) const { return road ? float(road(x)) : -9999; }
};

void paintLand(const Picture& p, int x0, int y0, const Theme& t, const Land& land) {
    auto bytes = [](Color c, float k) {
        return 0xFF000000 | uint32_t(std::min(c.r * k, 1.f) * 255) << 16 | uint32_t(std::min(c.g * k, 1.f) * 255) << 8 |
               uint32_t(std::min(c.b * k, 1.f) * 255);
    };
    int w = p.width(), h = p.height();
    std::vector<float> road(w);
    for (int x = 0; x < w; x++) road[x] = land.roadAt(x + x0);
    for (int y = 0; y < h; y++) {
        uint32_t* row = p.row(y);
        Heights heights(land.seed, float(y + y0));
        NoiseRow grain((y + y0 + Origin) * 0.7f);
        // One height serves two pixels, which halves the work on noise; the check below guards the
        // last column of an odd width.
        for (int x = 0; x < w; x += 2) {
            float e = heights.at(float(x + x0), road[x]), deep = t.shore - e;
            uint32_t pixel;
            if (deep > 0) {  // lines run along the shore, as on old maps
                // The fraction starts anew every 1 / 55 of depth, about 0.018, and its first 16
                // percent is brightened, down to a depth of 0.11. The dark rim at the shore hides
                // the first of these lines.
                float wave = deep * 55, line = wave - int(wave);
                pixel = bytes(mix(t.shallow, t.deep, std::min(1.f, deep * 9)),
                              deep < 0.006f                  ? 0.6f
                              : line < 0.16f && deep < 0.11f ? 1.16f
                                                             : 1);
            } else
                pixel = bytes(mix(t.low, t.high, std::min(1.f, -deep * 4)),
                              -deep < 0.005f ? 0.72f : 0.94f + 0.1f * grain.at((x + x0 + Origin) * 0.6f));
            row[x] = pixel;
            if (x + 1 < w) row[x + 1] = pixel;
        }
    }
    // Cairo must be told that pixels were written past it before it draws on this surface.
    cairo_surface_mark_dirty(p.surface());
}

void peak(Canvas& c, double size, const Theme& t, uint32_t seed) {
    auto place = c.at(0, 0, seed & 1 ? size : -size, size * (0.85 + seed % 5 * 0.08), 0);
    Color top = mix(t.peak, t.high, 0.12 + seed % 3 * 0.08);
    constexpr std::string_view outline = "M-46 4 Q-28 -8 -20 -34 Q-12 -58 -2 -62 Q8 -58 14 -34 Q24 -12 46 4 Q0 12 -46 4 Z";
    {
        auto around = c.at(0, 1.2, 1.04, 1.05, 0);  // a line would cost more
        c.shape(outline).fill(fade(Ink, 0.55));
    }
    c.shape(outline).fill(top, light(t.low, 0.15));
    c.shape("M-2 -62 Q-8 -40 -4 -20 Q0 -4 -8 6 M4 -56 Q10 -30 20 -16 M-14 -44 Q-18 -24 -28 -10").line(fade(dark(t.peak, 0.4), 0.5), 2.2);
}

void grove(Canvas& c, const Theme& t, uint32_t seed) {
    constexpr double at[][2] = {{-20, -4}, {4, -10}, {24, -2}, {-8, 6}, {16, 8}, {-30, 8}};
    // Gives 4 to 6 trees, as many as there are places; the fixed seed 1 used for lone groves gives
    // 5.
    for (int i = 0; i < 4 + int(seed % 3); i++) {
        Color leaf = mix(t.tree, t.high, (seed >> i & 3) * 0.08);
        c.rule(at[i][0], at[i][1] + 2, at[i][0], at[i][1] + 10).line(fade(Ink, 0.7), 3);
        c.circle(at[i][0], at[i][1] - 4, 10).line(fade(Ink, 0.6), 2).fill(light(leaf, 0.25), dark(leaf, 0.2));
    }
}

}

Picture mapPart(int x0, int y0, int width, int height, int number, uint32_t seed, double (*road)(double)) {
    const Theme& t = themes[std::clamp<int>(number, 0, std::size(themes) - 1)];
    Land land{seed % 89 + 40.f, road};
    Picture picture(width, height);
    paintLand(picture, x0, y0, t, land);
    Canvas c(picture);
    if (road) {
        cairo_new_path(c.cr);
        for (int x = -20; x < width + 20; x += 12) cairo_line_to(c.cr, x, road(x + x0) - y0);
        c.line(fade(dark(t.high, 0.35), 0.55), 17).line(light(t.high, 0.35), 11);
        constexpr double steps[] = {14, 12};
        cairo_set_dash(c.cr, steps, 2, 0);
        c.line(fade(rgb(0x7A4E1C), 0.6), 2.4);
        // Without this reset the outlines of all that follows would be dashed.
        cairo_set_dash(c.cr, nullptr, 0, 0);
    }
    constexpr int cell = 74, reach = 110;
    // Cells up to 110 outside are painted too, so that a peak standing in the next part reaches
    // into this one. The - 1 is needed because division rounds negative numbers towards 0: at x0 =
    // -200, -310 / 74 gives -4, but the cell wanted is -5. Going from north to south lets nearer
    // things cover farther ones.
    for (int row = (y0 - reach) / cell - 1; row * cell < y0 + height + reach; row++)
        for (int column = (x0 - reach) / cell - 1; column * cell < x0 + width + reach; column++) {
            // Seeded by the cell alone, so both parts that share a cell roll the same place and
            // kind, in the same order.
            Dice dice(seed + column * 7919 + row * 104729);
            double x = column * cell + dice.in(6, cell - 6), y = row * cell + dice.in(6, cell - 6);
            float way = land.roadAt(x), e = Heights(land.seed, float(y)).at(float(x), way);
            if (std::abs(y - way) < 44) continue;
            auto place = c.at(x - x0, y - y0);
            uint32_t kind = dice.next() >> 8;
            if (e > 0.56f) peak(c, 0.7 + (e - 0.56) * 4, t, kind);
            else if (e > 0.48f) grove(c, t, kind);
            else if (e > 0.4f && kind % 6 == 0) grove(c, t, 1);
            else if (e > 0.4f && kind % 23 == 1) {
                auto house = c.at(-30, -50, 0.2);
                drawHouse(c, kind % 2 ? "_farm_" : "_common_", kind);
            } else if (e < t.shore - 0.05f && kind % 17 == 2) {
                auto boat = c.at(-20, -20, 0.4);
                drawItem(c, "_boat_", kind, Lacquer);
            } else if (e > t.shore + 0.03f)
                c.shape("M-10 0 Q-9 -6 -13 -10 M-6 0 Q-5 -8 -5 -12 M-2 0 Q-2 -6 3 -9").line(fade(t.tree, 0.6), 1.8);
        }
    return picture;
}
