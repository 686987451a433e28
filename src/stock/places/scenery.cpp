/*
 * Paints landscapes, strips of mountains and props such as walls, tents, rocks and trees with
 * cairo. A landscape is built from back to front, from sky and sun through the ranges to the
 * ground, so that nearer things cover farther ones. Each range starts as a list of ridge heights
 * by column, which serves both to shade it pixel by pixel and to stand pagodas on it. Pixels
 * written by hand share a surface with cairo's drawing, so those spells sit between a flush and a
 * mark_dirty. Where a Dice is used, one runs through the whole drawing, so an added or dropped
 * draw changes all that follows.
 */
#include "scenery.h"
#include "stock/signs/items.h"
#include <algorithm>
#include <cmath>
#include <vector>

struct Palette {
    Color sky, low, sun, far, peak, foot, mist, earth, soil;
};
// Indexed by the number of a Mood, so the rows must stay in the order of that enum and a new mood
// needs a row here.
static const Palette palettes[] = {
    {rgb(0xE2CFA2), rgb(0xF6ECD2), rgb(0xC8402C), rgb(0x9FB6AC), rgb(0x1F5A66), rgb(0x9DAA7C), rgb(0xF1E6CB), rgb(0xE4D6B2), rgb(0xB89C6C)},
    {rgb(0xB86E44), rgb(0xF0CD96), rgb(0xC0361F), rgb(0xC29A78), rgb(0x4A2E3A), rgb(0xB07850), rgb(0xF0CC98), rgb(0xCDA070), rgb(0x8A5A40)},
    {rgb(0x14181E), rgb(0x3C4040), rgb(0xD8C89C), rgb(0x3C4A50), rgb(0x101E24), rgb(0x2A363A), rgb(0x4C5656), rgb(0x3E3C36), rgb(0x1E1C1A)},
    {rgb(0xAEB9BC), rgb(0xECECE4), rgb(0xC8402C), rgb(0xB6C2C6), rgb(0x3E5664), rgb(0xC6CCCA), rgb(0xF2F2EC), rgb(0xE4E4DC), rgb(0xB4BAB8)},
    {rgb(0x2A1216), rgb(0xB8442A), rgb(0xF0B860), rgb(0x7A3026), rgb(0x1E1014), rgb(0x6A2A20), rgb(0xA84A2C), rgb(0x6A3A2C), rgb(0x2E1C1A)},
    {rgb(0xA8B8A4), rgb(0xE0E6D2), rgb(0xE8DCB8), rgb(0xA4B8A6), rgb(0x2E5648), rgb(0x8AA080), rgb(0xDCE4D0), rgb(0xB8C29C), rgb(0x6E7E58)},
};

// Channels run from 0 to 255 and keep their fractions, so blends lose nothing until put cuts the
// result to whole numbers.
struct Rgb {
    float r, g, b;
};
static Rgb flat(Color c) { return {float(c.r * 255), float(c.g * 255), float(c.b * 255)}; }
static Rgb blend(Rgb a, Rgb b, float t) { return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t}; }
// Lays c over a premultiplied ARGB pixel. Over a clear pixel, a red of 200 at a = 0.5 leaves alpha
// 127 and red 100. a must stay within 0 to 1, or a channel could spill into its neighbour.
static void put(uint32_t& p, Rgb c, float a) {
    float r = p >> 16 & 255, g = p >> 8 & 255, b = p & 255, cover = p >> 24;
    p = uint32_t(cover + (255 - cover) * a) << 24 | uint32_t(r + (c.r - r) * a) << 16 | uint32_t(g + (c.g - g) * a) << 8 |
        uint32_t(b + (c.b - b) * a);
}

// The top of one range of mountains at every column: high on the side away from the sun.
static std::vector<float> ridge(int width, float base, float height, float sun, int peaks, Dice& dice) {
    std::vector<float> top(width, base);
    // A lower range gets a larger rough and so a finer grain: 130 pixels of height give 1, 260
    // give 0.5.
    float offset = dice.in(0, 200), rough = 130.f / height;
    for (int i = 0; i < peaks; i++) {
        float centre = width * (i + dice.in(0, 1)) / peaks, half = width / peaks * dice.in(0.3, 0.7);
        // The last factor is 0.35 for a peak right at the sun and grows to 1.25 from 0.55 of the
        // width away.
        float tall = height * dice.in(0.5, 1.0) * (0.35f + 0.9f * std::min(1.f, std::abs(centre - sun) / (width * 0.55f)));
        // Three halves out the slope is down to about 0.3% of tall, so stopping there leaves no
        // visible step. Since y grows downwards, min keeps the higher of two overlapping peaks.
        for (int x = std::max(0, int(centre - 3 * half)); x < std::min<int>(width, centre + 3 * half); x++)
            top[x] = std::min(top[x], base - tall * std::exp(-std::pow(std::abs(x - centre) / half, 1.25f) * 1.5f));
    }
    for (int x = 0; x < width; x++) {
        // 0 at the base and larger towards the summits, so crags are rough while the low ground
        // between them stays smooth.
        float lift = (base - top[x]) / height;
        top[x] -=
            (noise(x * 0.12f * rough + offset, offset) - 0.5f) * height * (0.12f + 0.5f * lift) + (noise(x * 0.7f, offset) - 0.5f) * 7;
    }
    return top;
}

// How one range is coloured: peak turns into foot on the way down, and edge inks the ridge line
// and the folds. deep is how many pixels below the ridge the paint has faded to nothing, and seed
// shifts the noise so that ranges don't repeat each other's folds.
struct Range {
    Rgb peak, foot, edge;
    float deep, strength, seed;
};
// top is of the whole strip that p is a part of
static void paintRange(const Picture& p, const std::vector<float>& top, const Range& r, int floor, int from = 0) {
    int first = std::max(0.f, *std::min_element(top.begin(), top.end())),
        last = std::min<float>(floor, *std::max_element(top.begin(), top.end()) + r.deep);
    const float* tile = noiseTile();
    int width = p.width();
    struct Wash {
        Rgb color;
        float strength = 0;
    };
    std::vector<Wash> washes(width / 2 + 1);  // below the ridge's own line four pixels share one
    for (int y = first; y < last; y++) {
        uint32_t* row = p.row(y);
        for (int x = 0; x < width; x++) {
            // Depth below the ridge in pixels; zero or less is open sky.
            float d = y - top[x + from];
            Wash& wash = washes[x / 2];
            if (d <= 0 || d >= r.deep) {
                // Zero marks the wash as stale, so the next pixel inside the range works out its
                // own instead of taking a colour left from elsewhere.
                wash.strength = 0;
                continue;
            }
            // Computes afresh where x and y are both even, where nothing valid is stored, and in
            // the top 5 pixels, where sharing would make the ridge blocky.
            if (!((x | y) & 1) || !wash.strength || d < 5) {
                float t = d / r.deep, fold = noise((x + from) * 0.22f + d * 0.07f + r.seed, d * 0.035f + r.seed, tile);
                // Low noise makes dark folds that weaken with depth. The second part is the ridge
                // line, gone after 3 pixels: at d = 1.5 it gives 0.3.
                float stroke = std::max(0.f, 0.4f - fold) * 1.8f * (1 - t) + std::max(0.f, 1 - d / 3) * 0.6f;
                wash.color =
                    blend(blend(r.peak, r.foot, std::clamp(t * 1.15f + (fold - 0.55f) * 0.9f, 0.f, 1.f)), r.edge, std::min(stroke, 0.8f));
                // min(d, 1) softens the ridge, so a pixel 0.4 below it gets 40% of the strength. 1
                // - t * t brings the wash to nothing at deep, so the foot has no hard end.
                wash.strength = r.strength * std::min(d, 1.f) * (1 - t * t);
            }
            put(row[x], wash.color, wash.strength);
        }
    }
}

// Stands on (x, y). The moves and scales add up, so each storey sits on the one below and is
// smaller. Five storeys reach about 86 units and the spire 17 more, so size is close to the full
// height in pixels.
static void pagoda(Canvas& c, double x, double y, double size, Color color) {
    auto place = c.at(x, y, size / 100);
    for (int i = 0; i < 5; i++) {
        c.shape("M-9 0 L-8 -14 L-20 -12 Q-9 -18 -7 -23 L7 -23 Q9 -18 20 -12 L8 -14 L9 0 Z").fill(color);
        cairo_translate(c.cr, 0, -19);
        cairo_scale(c.cr, 0.88, 0.95);
    }
    c.shape("M-1 0 L0 -22 L1 0 Z").fill(color);
}

// Earth and grass like washes of colour that have dried with a dark rim; smaller towards the mountains.
static void paintSoil(const Picture& picture, float floor, const Soil& soil, uint32_t seed) {
    int w = picture.width(), h = picture.height();
    Rgb far = flat(soil.far), near = flat(soil.near), patch = flat(soil.patch);
    const float* tile = noiseTile();
    // Patches grow where the noise exceeds edge, so a cover of 0.42 sets the threshold at 0.58.
    float offset = seed % 97, edge = 1 - soil.cover;
    cairo_surface_flush(picture.surface());
    for (int y = std::max(0.f, floor); y < h; y++) {
        // t runs from 0 at the horizon to 1 at the bottom. scale falls from about 7.1 to 0.9,
        // which packs the pattern together far away, and the logarithm makes v shrink at the same
        // rate, so patches keep their proportions. With floor at or below the bottom the loop
        // never runs, so h - floor can't be zero here.
        float t = (y - floor) / (h - floor), scale = 1 / (0.14f + t), v = 60 * std::log(0.14f + t) + 160,
              haze = 0.35f + 0.65f * ramp(0, 0.3f, t);
        Rgb base = blend(far, near, t);
        uint32_t* row = picture.row(y);
        for (int x = 0; x < w; x += 2) {  // earth has no finer grain
            float u = (x - w / 2) * scale * 0.05f + 400,
                  d = 0.65f * noise(u + offset, v * 1.2f, tile) + 0.35f * noise(u * 3 + offset, v * 3, tile) - edge,
                  grit = noise(u * 5, v * 5 + offset, tile) - 0.5f;
            // The rim is darkest where d is 0, the very border of a patch, and gone once d is 1/30
            // to either side.
            float rim = std::max(0.f, 1 - std::abs(d) * 30) * 0.12f,
                  cover = std::clamp(d * 16 + 0.4f, 0.f, 1.f) * (0.42f + std::clamp(d, 0.f, 0.3f));
            Rgb c = blend(base, patch, cover * haze);
            float shade = 1 + (grit * 0.16f - rim) * haze;
            // Fully opaque, so it replaces whatever was there; the ground has to be painted before
            // anything that stands on it.
            uint32_t pixel = 0xFF000000 | uint32_t(std::min(255.f, c.r * shade)) << 16 | uint32_t(std::min(255.f, c.g * shade)) << 8 |
                             uint32_t(std::min(255.f, c.b * shade));
            row[x] = pixel;
            // An odd width has no partner for its last column.
            if (x + 1 < w) row[x + 1] = pixel;
        }
    }
    cairo_surface_mark_dirty(picture.surface());
}

static void tufts(Canvas& c, int w, int h, double y, Color blade, Dice& dice) {  // larger towards the eye
    for (int i = 0; i < 70; i++) {
        // Squaring t crowds the tufts near the horizon: half of them land in the first quarter of
        // the depth.
        double t = dice.in(0, 1), py = y + 26 + (h - y - 26) * t * t, px = dice.in(0, w), s = 0.35 + t;
        // Drops two of three in the middle. Every ninth tuft, which carries flowers, is a multiple
        // of three and so always stays.
        if (std::abs(px - w / 2) < w * 0.3 && i % 3) continue;  // fighters have trodden the middle
        auto place = c.at(px, py, dice.chance(0.5) ? s : -s, s, 0);
        Color color = mix(blade, Gold, dice.in(0, 0.25));
        c.shape(
             "M-14 0 Q-15 -9 -22 -14 Q-11 -11 -8 -1 Q-9 -14 -13 -22 Q-4 -14 -3 0 Q-3 -16 2 -26 Q4 -12 3 0 Q6 -12 14 -18 Q9 -8 8 0 Q12 -7 20 -9 Q14 -4 13 1 Q0 4 -14 0 Z")
            .fill(light(color, 0.12), dark(color, 0.25));
        if (i % 9 == 0) c.circle(-13, -23, 2.6).fill(Cinnabar).circle(2, -27, 2.6).fill(Parchment);
    }
}

static void ground(const Picture& picture, double y, const Palette& p, const View& view, uint32_t seed, Dice& dice) {
    int w = picture.width(), h = picture.height();
    Soil own{p.earth, p.soil, mix(p.foot, p.peak, 0.35), 0.42};
    paintSoil(picture, y, view.soil ? *view.soil : own, seed);
    Canvas c(picture);
    // The mist thickens down to the horizon and thins out again below it. The one row of overlap
    // keeps a seam from showing between the two boxes.
    c.box(0, y - 70, w, 71).fill(fade(p.mist, 0), p.mist);
    c.box(0, y, w, 80).fill(p.mist, fade(p.mist, 0));
    if (!view.soil) tufts(c, w, h, y, mix(p.peak, p.foot, 0.45), dice);
}

Picture landscape(int width, int height, const View& view, uint32_t seed) {
    // The least width of 160 is what ends the exchange with drawLandscape, which comes here for
    // narrower targets. The picture returned can thus be wider than asked for.
    Picture picture(std::max(width, 160), height);
    Canvas c(picture);
    drawLandscape(c, view, seed);
    return picture;
}

// Fills the whole target. paintRange and paintSoil count in pixels, so c must have one unit to a
// pixel and no offset, or the sky and pagodas would part from the mountains.
void drawLandscape(Canvas& c, const View& view, uint32_t seed) {
    const Picture& picture = c.target;
    int width = picture.width(), height = picture.height();
    if (width < 160) return c.draw(landscape(width, height, view, seed), 0, 0);  // too narrow for mountains
    Dice dice(seed);
    Palette pal = palettes[int(view.mood)];
    pal.peak = mix(pal.peak, view.tint, view.tint.a * 0.45);
    pal.far = mix(pal.far, view.tint, view.tint.a * 0.25);
    // The sun keeps out of the middle. Its place is drawn even when view.sun is off, since the
    // ridges are lower near it and the later dice must not shift.
    double floor = height * view.floor, sun = width * (dice.chance(0.6) ? dice.in(0.62, 0.8) : dice.in(0.2, 0.36)),
           sunY = floor * dice.in(0.2, 0.3), r = height * 0.085;
    c.box(0, 0, width, floor).fill(pal.sky, pal.low);
    if (view.sun)
        c.circle(sun, sunY, r * 4)
            .glow(fade(pal.sun, 0.4), fade(pal.sun, 0), sun, sunY, r * 4)
            .circle(sun, sunY, r)
            .fill(light(pal.sun, 0.08), pal.sun);
    for (int i = 0; i < 5; i++) {
        auto place = c.at(sun + dice.in(-1, 1) * r * 3.4, sunY + dice.in(-0.8, 1) * r, dice.in(0.5, 1), dice.in(-0.2, 0.2));
        c.shape("M-16 -6 Q-7 -9 0 0 Q8 -9 18 -5 Q8 -5 0 4 Q-7 -4 -16 -6 Z").fill(fade(dark(pal.peak, 0.5), 0.8));
    }
    constexpr int layers = 6;
    for (int i = 0; i < layers; i++) {
        // The nearest range has its base at 1.06 of floor, so the cut at floor hides its foot.
        float t = i / float(layers - 1), base = floor * (0.56f + 0.5f * t), tall = floor * (0.42f - 0.18f * t) * view.rise;
        auto top = ridge(width, base, tall, sun, 3 + i, dice);
        Color peak = mix(pal.far, pal.peak, std::min(1.f, t * 1.25f));
        cairo_surface_flush(picture.surface());
        Range range{flat(peak),
                    flat(mix(pal.mist, pal.foot, t * 0.9)),
                    flat(dark(peak, 0.3 + 0.35 * t)),
                    float(floor) * 0.34f,
                    0.8f + 0.2f * t,
                    float(dice.in(0, 200))};
        paintRange(picture, top, range, floor);
        cairo_surface_mark_dirty(picture.surface());
        for (int grove = 0; i > 1 && grove < 9; grove++)  // pines along the top, no more than dots
            for (int x = 12 + dice.below(width - 60), tree = 0; tree < 5; tree++, x += 3 + dice.below(6)) {
                double size = (1 + 3 * t) * dice.in(0.5, 1);
                c.oval(x, top[x] - size * 0.5, size * 0.55, size).fill(dark(peak, 0.45));
            }
        if (i == 2 || i == 4) {
            // Goes from the sun towards the other half of the picture: a sun at 0.7 of the width
            // puts the pagoda between 0.2 and 0.4.
            int x = std::clamp<int>(sun + (sun < width / 2 ? 1 : -1) * width * dice.in(0.3, 0.5), 0, width - 1);
            pagoda(c, x, top[x] + 6, height * (i == 2 ? 0.07 : 0.11), dark(peak, 0.45));
        }
    }
    if (view.floor < 1) ground(picture, floor, pal, view, seed, dice);
    c.box(0, 0, width, height).grain(0.05);
}

// Paints the window of width pixels that starts at from in a strip of total pixels. No dice depend
// on from or width, so windows with the same height, total and seed show the same mountains and
// join up. from + width must not exceed total.
Picture mountains(int from, int width, int height, int total, uint32_t seed) {
    Picture picture(width, height);
    Dice dice(seed);
    const Palette& pal = palettes[int(Mood::Day)];
    for (int i = 0; i < 4; i++) {
        float t = i / 3.f, base = height * (0.74f + 0.4f * t), tall = height * (0.52f - 0.2f * t);
        // A sun at -total is so far from every peak that all get the full factor of 1.25.
        auto top = ridge(total, base, tall, -total, total / 300 + i * 2, dice);
        Color rock = mix(pal.far, pal.peak, 0.15 + t * 0.85);
        cairo_surface_flush(picture.surface());
        paintRange(picture, top,
                   {flat(rock), flat(mix(pal.mist, pal.foot, t * 0.8)), flat(dark(rock, 0.35 + 0.3 * t)), height * 0.9f, 0.9f,
                    float(dice.in(0, 200))},
                   height, from);
        cairo_surface_mark_dirty(picture.surface());
        Canvas c(picture);
        // Walks the whole strip even outside the window, so that each window uses up the same
        // dice.
        for (int x = 150 + i * 90; i > 0 && x < total; x += 430 + dice.below(300))
            if (x > from - 40 && x < from + width + 40) pagoda(c, x - from, top[x] + 5, height * (0.1 + 0.05 * i), dark(rock, 0.45));
    }
    return picture;
}

void drawRim(Canvas& c, double width, double height, const Rim& rim) {
    constexpr double Grain = 8;  // a round gradient is dear by the pixel, and so smooth that a coarse one looks the same
    Picture coarse(int(std::ceil(width / Grain)), int(std::ceil(height / Grain)));
    {
        // Gives the small canvas the full picture's units, so the gradient needs no conversion. At
        // 1280 by 720 it fills 160 by 90 pixels.
        Canvas small(coarse, coarse.width() * Grain, coarse.height() * Grain);
        auto* pattern = cairo_pattern_create_radial(width / 2, rim.middle, rim.clear, width / 2, rim.middle, rim.full);
        cairo_pattern_add_color_stop_rgba(pattern, 0, rim.color.r, rim.color.g, rim.color.b, 0);
        cairo_pattern_add_color_stop_rgba(pattern, 1, rim.color.r, rim.color.g, rim.color.b, rim.color.a);
        cairo_set_source(small.cr, pattern);
        // The context holds its own reference to the pattern, so ours can go before the paint.
        cairo_pattern_destroy(pattern);
        cairo_paint(small.cr);
    }
    auto place = c.at(0, 0, Grain);
    cairo_set_source_surface(c.cr, coarse.surface(), 0, 0);
    // Without padding, the filter would mix the outermost pixels with emptiness and the rim would
    // fade at the border. It also means the paint fills all of c's clip, not just width by height.
    cairo_pattern_set_extend(cairo_get_source(c.cr), CAIRO_EXTEND_PAD);
    cairo_pattern_set_filter(cairo_get_source(c.cr), CAIRO_FILTER_BILINEAR);
    cairo_paint(c.cr);
}

void drawWall(Canvas& c, double x, double y, double w, double h) {
    Color brick = rgb(0x8F8A7C), seam = fade(Ink, 0.22);
    // The battlements come first and reach 0.04 of h below the wall's top, so the wall covers
    // their lower ends.
    for (double u = 0; u < w; u += h * 0.3) c.box(x + u, y - h * 1.16, h * 0.19, h * 0.2).line(Ink, 2).fill(light(brick, 0.15));
    c.box(x, y - h, w, h).line(Ink, 2.5).fill(light(brick, 0.12), dark(brick, 0.25)).grain(0.2);
    for (int i = 1; i < 6; i++) c.rule(x, y - h + i * h / 6, x + w, y - h + i * h / 6).line(seam, 1);
    double m = x + w / 2, a = h * 0.34;
    c.box(m - h * 0.95, y - h * 1.1, h * 1.9, h * 1.1).line(Ink, 2.5).fill(light(brick, 0.2), dark(brick, 0.15));
    cairo_new_path(c.cr);
    // cairo raises an end angle below the start by full turns, so this runs from the left over the
    // top to the right. The centre lies 1.1 radii above the foot, which leaves straight sides
    // below the arch.
    cairo_arc(c.cr, m, y - a * 1.1, a, 3.14159, 0);
    cairo_line_to(c.cr, m + a, y);
    cairo_line_to(c.cr, m - a, y);
    cairo_close_path(c.cr);
    // Strokes before fill: the thin ink lies on the broad pale border, and the fill hides the
    // inner half of both.
    c.line(rgb(0xC8BFA8), 7).line(Ink, 1.5).fill(dark(Lacquer, 0.55), Ink);
}

void drawCamp(Canvas& c, double width, double y, uint32_t seed) {
    Dice dice(seed);
    for (int i = 0; i < 26; i++) {
        // Each item stays within its own 26th of the width, so they run from left to right without
        // clumping.
        double u = (i + dice.in(0, 0.8)) / 26, x = u * width, s = dice.in(0.7, 1.1), side = u - 0.5;
        if (std::abs(side) < 0.07) continue;
        Color color = mix(side < 0 ? Jade : Lacquer, Parchment, 0.25);
        // Items on the right are mirrored, so flags on both sides point to the middle.
        auto place = c.at(x, y + dice.in(-6, 6), side < 0 ? s : -s, s, 0);
        if (i % 4 == 1) {
            c.shape("M-40 0 Q-16 -14 0 -38 Q16 -14 40 0 Z")
                .line(fade(Ink, 0.8), 2)
                .fill(mix(Parchment, color, 0.15), mix(Silk, color, 0.2));
            c.shape("M-7 0 Q-3 -14 0 -24 Q3 -14 7 0 Z").fill(fade(Ink, 0.7)).shape("M-26 -8 Q0 -14 26 -8").line(color, 2);
            continue;
        }
        c.rule(0, 0, 0, -66).line(fade(Ink, 0.85), 2.8);
        c.shape("M1 -64 Q16 -70 34 -58 Q24 -54 34 -44 Q16 -46 1 -38 Z").line(fade(Ink, 0.7), 1.5).fill(light(color, 0.1), dark(color, 0.2));
    }
}

// Only the two lowest bits of seed count: the first mirrors the rock, the second picks its
// outline. That gives four looks, and seed 4 repeats seed 0.
void drawRock(Canvas& c, double x, double y, double size, Color color, uint32_t seed) {
    auto place = c.at(x, y, seed & 1 ? -size / 100 : size / 100, size / 100, 0);
    c.oval(0, 0, 60, 9).fill(fade(Ink, 0.25));
    c.shape(seed & 2 ? "M-52 2 L-46 -28 L-22 -46 L4 -40 L20 -56 L44 -30 L54 2 Z" : "M-50 2 L-40 -34 L-14 -62 L16 -52 L36 -26 L50 2 Z")
        .line(Ink, 4)
        .fill(light(color, 0.3), dark(color, 0.25));
    // The cracks start at corners of the outline chosen by the same bit, so each pair of paths has
    // to be changed together.
    c.shape(seed & 2 ? "M-22 -46 L-16 -18 L-30 2 M4 -40 L-16 -18 M20 -56 L22 -20 L36 2 M22 -20 L4 -2"
                     : "M-14 -62 L-6 -24 L-24 2 M16 -52 L-6 -24 M-6 -24 L14 -6 L36 -26")
        .line(fade(dark(color, 0.6), 0.6), 2.4);
}

static void bamboo(Canvas& c, Dice& dice) {
    for (int i = 0; i < 4; i++) {
        double tall = dice.in(88, 126);
        Color green = mix(rgb(0x4E7E50), rgb(0x8AA860), dice.in(0, 1));
        auto stem = c.at(-24 + i * 15 + dice.in(-4, 4), 0, dice.chance(0.5) ? 1 : -1, tall / 100, dice.in(-0.06, 0.06));
        c.shape("M0 0 L0 -15 M0 -17 L0 -32 M0 -34 L0 -49 M0 -51 L0 -66 M0 -68 L0 -83 M0 -85 L0 -100").line(Ink, 6).line(green, 3.8);
        c.shape(
             "M0 -46 Q14 -56 28 -44 Q12 -42 0 -46 Q-10 -38 -22 -32 Q-12 -46 0 -46 Z M0 -68 Q-14 -80 -30 -68 Q-14 -64 0 -68 Q10 -60 22 -54 Q14 -68 0 -68 Z M0 -98 Q14 -110 30 -98 Q14 -92 0 -98 Q-12 -92 -24 -82 Q-14 -98 0 -98 Z")
            .line(Ink, 1.8)
            .fill(light(green, 0.15), dark(green, 0.1));
    }
}

void drawTree(Canvas& c, Tree kind, double x, double y, double size, uint32_t seed) {
    Dice dice(seed);
    auto place = c.at(x, y, dice.chance(0.5) ? -size / 100 : size / 100, size / 100, 0);
    constexpr Color bark = rgb(0x4A3428);
    c.oval(0, 0, 22, 4).fill(fade(Ink, 0.25));
    if (kind == Tree::Bamboo) {
        bamboo(c, dice);
        return;
    }
    c.shape("M-4 0 Q3 -26 -3 -46 Q-6 -62 6 -78 M-3 -44 Q-14 -56 -28 -62 M0 -54 Q14 -62 28 -64 M2 -64 Q0 -76 -12 -84")
        .line(Ink, 7)
        .line(bark, 4.6);
    if (kind == Tree::Bare) {
        // The twigs spring from the ends of the branches in the trunk's path above and must move
        // with them.
        c.shape(
             "M6 -78 L14 -98 M6 -78 L-2 -94 M-28 -62 L-42 -64 M-28 -62 L-34 -78 M28 -64 L44 -62 M28 -64 L36 -80 M-12 -84 L-24 -94 M14 -62 L18 -76")
            .line(Ink, 4.4)
            .line(bark, 2.4);
        return;
    }
    // Each crown spot is x, y and radius, in units where the tree is about 100 high.
    constexpr double spots[][3] = {{-30, -64, 17}, {28, -66, 18}, {-10, -72, 17}, {10, -88, 19}, {-20, -86, 15}, {30, -82, 13}};
    for (auto& s : spots) {
        double dx = s[0] + dice.in(-4, 4), dy = s[1] + dice.in(-3, 3), r = s[2];
        if (kind == Tree::Pine || kind == Tree::Frosted) {
            Color green = mix(rgb(0x2C5A4A), rgb(0x4C7C5A), dice.in(0, 1));
            auto cloud = c.at(dx, dy, r / 20);
            c.shape("M-28 4 Q-30 -4 -18 -5 Q-14 -12 -3 -9 Q6 -14 14 -7 Q28 -7 28 3 Q14 9 0 6 Q-14 10 -28 4 Z")
                .line(Ink, 2.6)
                .fill(light(green, 0.16), dark(green, 0.35));
            if (kind == Tree::Frosted)
                c.shape("M-28 3 Q-30 -4 -18 -5 Q-14 -12 -3 -9 Q6 -14 14 -7 Q28 -7 28 2 Q16 -2 8 0 Q0 -4 -8 1 Q-18 -3 -28 3 Z")
                    .fill(rgb(0xF6F6F0));
            else c.shape("M-18 0 Q-8 -5 0 -1 M4 -2 Q12 -6 20 -1").line(fade(Chalk, 0.2), 1.4);
            continue;
        }
        Color leaf = kind == Tree::Peach ? rgb(0xD9808A) : kind == Tree::Maple ? rgb(0xC8562C) : rgb(0x6C9058);
        for (int i = 0; i < 30; i++) {
            // The square root spreads leaves evenly over the disc; a plain draw would put half of
            // them in the inner quarter of its area. up is 1 at the top of the spot and -1 at the
            // bottom, and lightens the leaf accordingly.
            double angle = dice.in(0, 6.283), reach = std::sqrt(dice.in(0, 1)), up = -std::sin(angle) * reach;
            Color color = mix(dark(leaf, 0.25), light(leaf, 0.6), (0.5 + up / 2) * dice.in(0.6, 1));
            c.circle(dx + std::cos(angle) * reach * r * 1.1, dy - up * r, dice.in(2.2, 4.6)).fill(fade(color, 0.92));
        }
    }
}
