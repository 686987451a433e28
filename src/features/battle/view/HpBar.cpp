/*
 * Draws a bar whose fill glides to its value while a pale remainder sinks after it. show sets the
 * targets of one or two layers, tick moves them, and draw paints what tick has left in them.
 */
#include "HpBar.h"
#include "engine/Painter.h"
#include <algorithm>

static Ref<Texture> part(std::string_view path, const char* end, float width, float height) {
    size_t dot = path.rfind('.');
    return Texture::of(std::string(path.substr(0, dot)) + end + std::string(path.substr(dot)), int(width), int(height));
}

HpBar::HpBar(std::string_view path, float width, float height, float seconds)
    : Node(width, height), ground(part(path, "_0", width, height)), upper(part(path, "", width, height)),
      lower(part(path, "_2", width, height)), seconds(seconds) {
    ticks = true;
}

void HpBar::glide(Layer& layer, double percent) {
    float to = float(percent / 100);
    // show may come every frame with the same value; working out the speed again from the
    // shrinking rest would slow the glide down.
    if (layer.wanted == to) return;
    layer.speed = (to - layer.shown) / seconds;
    layer.wanted = to;
}

void HpBar::show(double percent, bool halves) {
    if (!halves) {
        glide(first, percent);
        set(second, 0);
        return;
    }
    // Above 50 the upper layer carries the health: 75 gives 2 * 75 - 100 = 50.
    if (percent > 50) {
        glide(first, 2 * percent - 100);
        set(second, 99);
    } else {
        glide(second, 100 * percent / (100 - percent));
        set(first, 0);
    }
}

void HpBar::tick(float dt) {
    for (Layer* layer : {&first, &second}) {
        layer->shown += layer->speed * dt;
        // True once the layer has reached or passed its target from either side, so a large dt
        // can't overshoot.
        if ((layer->speed > 0) == (layer->shown > layer->wanted)) {
            layer->shown = layer->wanted;
            layer->speed = 0;
        }
    }
    float now = first.shown > 0 || second.shown == 0 ? first.shown : second.shown;
    // Sinks by 0.55 of the bar a second, but follows healing at once.
    lost = lost <= now ? now : std::max(now, lost - dt * 0.55f);
}

void HpBar::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!painter.sees(at, {0, 0, width, height})) return;
    auto fill = [&](const Texture& texture, float filled, const Paint& how) {
        // Place and texture are cut alike, so the picture isn't squeezed: a quarter from the right
        // starts at 0.75 in both.
        float x = fromRight ? 1 - filled : 0;
        if (filled > 0) painter.picture(texture, at, {x * width, 0, filled * width, height}, how, {x, 0, filled, 1});
    };
    painter.picture(*ground, at, {0, 0, width, height}, paint);
    Paint pale = paint;
    pale.tint.a *= 0.45f;
    pale.grey = true;
    fill(*upper, lost, pale);
    fill(*lower, second.shown, paint);
    fill(*upper, first.shown, paint);
}
