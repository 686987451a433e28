/*
 * Lays a drifting picture of fog over a map, seen through a coarse alpha mask. commit() turns the
 * list of holes into that mask, and the mask into the patches that still hold fog. tick() only
 * moves the picture's offset, and draw() paints patch by patch, so holes changed since the last
 * commit() don't show yet.
 */
#include "Fog.h"
#include "Painter.h"
#include <algorithm>
#include <cairo.h>

static constexpr float Coarse = 6;  // units to a pixel of the mask

Fog::Fog(std::string_view path, float width, float height) : Node(width, height), picture(Texture::of(path)) {
    ticks = true;
    commit();
}

// Looks at alpha alone. The range is cut to the mask, so callers may reach over its edges.
static bool isClear(const Picture& mask, int left, int top, int right, int foot) {
    for (int y = std::max(top, 0); y < std::min(foot, mask.height()); y++) {
        const uint32_t* row = mask.row(y);
        for (int x = std::max(left, 0); x < std::min(right, mask.width()); x++)
            if (row[x] >> 24) return false;
    }
    return true;
}

// In pixels of the mask, from above. It drifts all the time, and land under a clear sky needn't be drawn anew for that.
static std::vector<Box> patchesIn(const Picture& mask) {
    constexpr int Side = 16;
    std::vector<Box> patches;
    for (int y = 0; y < mask.height(); y += Side)
        for (int x = 0, end = 0; x < mask.width(); x = end + Side) {
            // The run grows while squares of 16 hold fog, each looked at with a rim of one pixel.
            // The square that stops it is clear, so the outer loop goes on behind that one.
            for (end = x; end < mask.width() && !isClear(mask, end - 1, y - 1, end + Side + 1, y + Side + 1);) end += Side;
            if (end == x) continue;
            Box found{float(x), float(y), float(std::min(end, mask.width()) - x), float(std::min(Side, mask.height() - y))};
            // A run that lies right under one of the same width lengthens that box instead of
            // adding another.
            auto above = std::ranges::find_if(patches, [&](Box& box) {
                return box.x == found.x && box.width == found.width && box.y + box.height == found.y;
            });
            if (above == patches.end()) patches.push_back(found);
            else above->height += found.height;
        }
    return patches;
}

void Fog::commit() {
    // In the constructor there is no mask yet, so the first one is drawn although both lists are
    // empty.
    if (mask && holes == shown) return;
    shown = holes;
    Picture drawn(int(width / Coarse), int(height / Coarse));
    cairo_t* cr = cairo_create(drawn.surface());
    // cairo's source is opaque black to begin with, so the mask starts full of fog and DEST_OUT
    // then takes alpha away.
    cairo_paint(cr);
    cairo_set_operator(cr, CAIRO_OPERATOR_DEST_OUT);
    cairo_pattern_t* hole = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(hole, 0.5, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(hole, 0.75, 0, 0, 0, 0.5);
    cairo_pattern_add_color_stop_rgba(hole, 1, 0, 0, 0, 0);
    cairo_scale(cr, 1 / Coarse, 1 / Coarse);
    for (Box box : holes) {
        cairo_save(cr);
        // Boxes count from the foot, the mask from the top.
        cairo_translate(cr, box.x + box.width / 2, height - box.y - box.height / 2);
        cairo_scale(cr, box.width / 2, box.height / 2);
        cairo_set_source(cr, hole);
        cairo_rectangle(cr, -1, -1, 2, 2);
        cairo_fill(cr);
        cairo_restore(cr);
    }
    cairo_pattern_destroy(hole);
    cairo_destroy(cr);
    patches = patchesIn(drawn);
    // 1700 units make 283 rows of about 6.007 units; with 6 the patches would end 2 units short.
    float wide = width / float(drawn.width()), high = height / float(drawn.height());
    for (Box& box : patches) box = {box.x * wide, height - (box.y + box.height) * high, box.width * wide, box.height * high};
    mask = Texture::of(drawn);
}

void Fog::tick(float dt) {
    // Keeps the fraction, also when moving backwards: 0.002 - 0.005 becomes 0.997.
    auto move = [&](float at, float by) { return at + by * dt - std::floor(at + by * dt); };
    now = {move(now.x, drift.x), move(now.y, drift.y)};
}

void Fog::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    for (Box patch : patches) {
        if (!painter.sees(at, patch)) continue;
        // Each patch clips the same whole rectangle, so the picture runs on from one to the next.
        painter.clip(at, patch);
        painter.masked(*picture, *mask, at, {0, 0, width, height}, paint, now);
        painter.unclip();
    }
}
