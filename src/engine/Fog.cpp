#include "Fog.h"
#include "Painter.h"
#include <cairo.h>

static constexpr float Coarse = 6;  // units to a pixel of the mask

Fog::Fog(std::string_view path, float width, float height) : Node(width, height), picture(Texture::of(path)) {
    ticks = true;
    commit();
}

void Fog::commit() {
    if (mask && holes == shown) return;
    shown = holes;
    Picture drawn(int(width / Coarse), int(height / Coarse));
    cairo_t* cr = cairo_create(drawn.surface());
    cairo_paint(cr);
    cairo_set_operator(cr, CAIRO_OPERATOR_DEST_OUT);
    cairo_pattern_t* hole = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(hole, 0.5, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(hole, 0.75, 0, 0, 0, 0.5);
    cairo_pattern_add_color_stop_rgba(hole, 1, 0, 0, 0, 0);
    cairo_scale(cr, 1 / Coarse, 1 / Coarse);
    for (Box box : holes) {
        cairo_save(cr);
        cairo_translate(cr, box.x + box.width / 2, height - box.y - box.height / 2);
        cairo_scale(cr, box.width / 2, box.height / 2);
        cairo_set_source(cr, hole);
        cairo_rectangle(cr, -1, -1, 2, 2);
        cairo_fill(cr);
        cairo_restore(cr);
    }
    cairo_pattern_destroy(hole);
    cairo_destroy(cr);
    mask = Texture::of(drawn);
}

void Fog::tick(float dt) {
    auto move = [&](float at, float by) { return at + by * dt - std::floor(at + by * dt); };
    now = {move(now.x, drift.x), move(now.y, drift.y)};
}

void Fog::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    painter.masked(*picture, *mask, at, {0, 0, width, height}, paint, now);
}
