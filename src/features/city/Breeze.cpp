/*
 * Draws a whole swarm from one clock without storing its members: draw() works out the place, size
 * and fading of each from `time`, its index and the fixed numbers of chance().
 */
#include "Breeze.h"
#include "engine/Layout.h"
#include "engine/Painter.h"
#include <algorithm>
#include <numbers>

static float chance(int one, int life, int what) {  // the same for the whole of a life
    // Unsigned, so that overflow simply wraps. The result runs from 0 to just below 1.
    unsigned n = unsigned(one) * 73856093 ^ unsigned(life) * 19349663 ^ unsigned(what) * 83492791;
    n = (n ^ n >> 13) * 1274126177;
    return float((n ^ n >> 16) & 0xFFFF) / 65536;
}

void Breeze::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    float room = std::max(grow.x, grow.y) + sway;
    Box reach{std::min(0.f, way.x) - room, std::min(0.f, way.y) - room, width + std::fabs(way.x) + 2 * room,
              height + std::fabs(way.y) + 2 * room};
    if (!painter.sees(at, reach)) return;
    if (!texture) texture = Texture::of(picture);
    for (int i = 0; i < count; i++) {
        // The index staggers the starts. With count 4, seconds 10 and time 5, number 1 gets 0.5 +
        // 0.25 + 1 = 1.75: life 1, three quarters over.
        double lives = time / seconds + double(i) / count + 1;
        int life = int(lives);
        float part = float(lives - life);
        float size = std::lerp(grow.x, grow.y, part) * (0.75f + 0.5f * chance(i, life, 1));
        float aside = sway * std::sin(2 * std::numbers::pi_v<float> * (part * 2 + chance(i, life, 2)));
        float x = width * chance(i, life, 3) + way.x * part + aside, y = height * chance(i, life, 4) + way.y * part;
        Paint faded = paint;
        // Fades in over the first fifth and out over the last third, so the jump to a new start
        // isn't seen.
        faded.tint.a *= std::min({1.f, part * 5, (1 - part) * 3});
        painter.picture(
            *texture, at * Matrix::place(x, y, turn * 360 * (part + chance(i, life, 5)), 1, 1), {-size / 2, -size / 2, size, size}, faded);
    }
}

static Kind<Breeze> breeze("breeze", [](Breeze& b, const Element& e) {
    b.picture = "image/main/scene/" + std::string(e["picture"]) + ".png";
    b.count = int(e.number("count", 10));
    // Kept above zero, since draw() divides by it.
    b.seconds = std::max(e.number("seconds", 10), 0.1f);
    b.way = e.pair("way");
    b.grow = e.pair("grow", {20, 20});
    b.sway = e.number("sway");
    b.turn = e.number("turn");
});
