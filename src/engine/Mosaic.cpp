/*
 * Cuts a large ground into tiles and draws those in sight. show() lays the tiles out for the size
 * at that moment, so it must be called again after a change of size. draw() passes each to
 * drawTile(), which puts plain colour where a picture isn't ready.
 */
#include "Mosaic.h"
#include "Layout.h"
#include "Painter.h"
#include "base/files.h"
#include <algorithm>
#include <fmt/core.h>

static constexpr int Side = 400;
static constexpr int Rim = 8;  // a tile's picture goes on beyond its edges, so that it blends into the next at any zoom

void Mosaic::show(std::string_view path) {
    int wide = int(width), high = int(height);
    tiles.clear();
    if (!findAsset(path).empty()) return tiles.push_back({Texture::of(path, wide, high), {0, 0, width, height}, {0, 0, 1, 1}});
    for (int y = 0; y < high; y += Side)
        for (int x = 0; x < wide; x += Side) {
            // On a ground 2400 wide, the tile at x = 400 has a picture from 392 to 808, 416
            // across, and shows 400 of it from 8 / 416 on. At the ground's own edges there is no
            // rim.
            int left = std::max(x - Rim, 0), top = std::max(y - Rim, 0);
            int across = std::min(x + Side + Rim, wide) - left, down = std::min(y + Side + Rim, high) - top;
            float w = float(std::min(Side, wide - x)), h = float(std::min(Side, high - y));
            tiles.push_back({Texture::of(fmt::format("{}@{}x{}+{}+{}", path, wide, high, left, top), across, down),
                             {float(x), height - float(y) - h, w, h},
                             {float(x - left) / float(across), float(y - top) / float(down), w / float(across), h / float(down)}});
        }
}

void drawTile(Painter& painter, const Texture& tile, const Matrix& at, Box place, const Paint& paint, Box part) {
    constexpr Color Bare = rgb(0xD3D4A2);
    // Asked before ready(), which may spend the frame's time on making the picture.
    if (!painter.sees(at, place)) return;
    if (painter.ready(tile)) return painter.picture(tile, at, place, paint, part);
    const Color& tint = paint.tint;
    painter.fill(at, place, {{Bare.r * tint.r, Bare.g * tint.g, Bare.b * tint.b, tint.a}, paint.grey});
}

void Mosaic::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    for (auto& tile : tiles) drawTile(painter, *tile.texture, at, tile.place, paint, tile.part);
}

static Kind<Mosaic> kind("mosaic", [](Mosaic& mosaic, const Element& e) { mosaic.show(e.picture()); });
