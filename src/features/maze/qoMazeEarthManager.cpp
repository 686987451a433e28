/*
 * Keeps a square of cells around the entry and paints the part in view, layer over layer. Its
 * owner sets tiles through show() or showDesign(), which also pick a picture for a cell;
 * darkenWoods() then works out the light from the finished tiles, and draw() only reads the
 * result. Cells point to pieces in a shared map, so a change of theme has to clear both together.
 * What stands on cells are child nodes, made once for a cell and used again.
 */
#include "qoMazeEarthManager.h"
#include "engine/Painter.h"
#include "engine/Stage.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

using Earth = qoMazeEarthManager;
// 81 cells a side, 6561 in all. indexOf() gives 0 for (-40, -40), 3280 for the entry at (0, 0) and
// 6560 for (40, 40); a spot has to pass reaches() before it is used as an index.
constexpr int Side = 2 * Earth::Reach + 1;

static bool reaches(MazeSpot at) { return std::abs(at.x) <= Earth::Reach && std::abs(at.y) <= Earth::Reach; }
static size_t indexOf(MazeSpot at) { return size_t((at.y + Earth::Reach) * Side + at.x + Earth::Reach); }
// Scatters by position alone, so a cell looks the same in each frame without storing anything.
// Unsigned arithmetic lets negative coordinates wrap, and the shift leaves a number from 0 to
// 65535.
static unsigned whimOf(MazeSpot at) { return (unsigned(at.x) * 73856093u ^ unsigned(at.y) * 19349663u) * 2654435761u >> 16; }

MazeSpot Earth::spotAt(Point place) {
    // Rounding puts the borders halfway between middles: the entry's middle is at 6250, so an x of
    // 6320 is still column 0 and 6340 is column 1.
    return {int(std::lround((place.x - Size / 2) / Pitch)), int(std::lround((place.y - Size / 2) / Pitch))};
}

Earth::qoMazeEarthManager() : cells(Side * Side) {
    ticks = true;
    theme = &qoMazeFashionTable[0];
    changeImage(1);
}

// ---- Tiles

const Earth::Piece* Earth::piece(const std::string& name, Point size) {
    // A piece is made at the first request and shared afterwards, with the size it was first
    // given. Entries of a std::map don't move when others are added, so the pointers handed out
    // last until the map is cleared.
    auto [found, fresh] = pieces.try_emplace(name);
    if (fresh) {
        found->second.path = "image/maze/earth/" + name;
        found->second.size = size;
    }
    return &found->second;
}

void Earth::changeImage(int id) {
    auto* next = qoMazeFashionTable.find(id);
    if (!next || next == theme) return;
    theme = next;
    // The cells point into pieces and have to let go before these are cleared. That also sets all
    // tiles to None, so the owner has to show the land again.
    std::ranges::fill(cells, Cell());
    pieces.clear();
    auto named = [&](const char* part, size_t number = 0) { return fmt::format("{}_{}{:02}.png", part, theme->sign, number); };
    sky = piece(named("sky"), {16, 16});
    rim = piece(named("rim"));
    ground = piece(named("ground"));
    shade = piece(named("shade"));
    for (size_t i = 0; i < ways.size(); i++) ways[i] = piece(named("way", i));
    for (size_t i = 0; i < clouds.size(); i++) clouds[i] = piece(named("cloud", i), {480, 240});
}

void Earth::resetGrid(MazeTile all) {
    for (int y = -Reach; y <= Reach; y++)
        for (int x = -Reach; x <= Reach; x++) show({x, y}, all);
    // Marks are only hidden, so mark() can bring them back without making them anew.
    for (auto& [at, mark] : marks) mark->visible = false;
}

void Earth::show(MazeSpot at, MazeTile tile) {
    if (!reaches(at)) return;
    Cell& cell = cells[indexOf(at)];
    cell.tile = tile;
    // The random picture is drawn once for a cell and survives resetGrid(); otherwise the woods
    // would change their look at each redrawing of a design.
    if (tile == MazeTile::Road && !cell.road) cell.road = piece(theme->getRandomRoad());
    if (tile == MazeTile::Block && !cell.block) cell.block = piece(theme->getRandomBlock());
}

MazeTile Earth::tileAt(MazeSpot at) const { return reaches(at) ? cells[indexOf(at)].tile : MazeTile::None; }

void Earth::showWalls(const MazeGrid& grid, MazeSpot around) {
    for (MazeSpot side : mazeXY_Add)
        if (MazeSpot at = around + side; !grid.find(at) && at != mazeEntry) show(at, MazeTile::Block);
}

void Earth::showDesign(const MazeGrid& grid) {
    show(mazeEntry, MazeTile::Road);
    loop(mazeEntry, "rukou_loop");
    for (auto& cell : grid) {
        show(cell.at, MazeTile::Road);
        if (cell.type == EMazeEventType::Exit) loop(cell.at, "tiaozhanchukou_loop");
        // The id alone doesn't prove a trap: when the player removes one, only the type of the
        // cell is emptied.
        if (auto* event = qoMazeEventTable.find(cell.id); event && cell.hasEvent()) loop(cell.at, event->earthIcon + "_loop");
    }
}

// ---- What stands on cells

qoUIAnimation& Earth::mark(MazeSpot at) {
    auto& mark = marks[at];
    // Cells with a smaller y lie further in front: y = 40 gets order 0 and y = -40 gets 80, in
    // keeping with eachCell().
    if (!mark) add(mark = make<qoUIAnimation>(), -at.y + Reach);
    mark->put(placeOf(at).x, placeOf(at).y);
    mark->visible = true;
    return *mark;
}

qoUIAnimation& Earth::loop(MazeSpot at, const std::string& motion) {
    auto& effect = mark(at);
    effect.show("effect/vorl/migong1/migong1");
    // The node may have held a hero before, whom stand() shrinks to 0.7. A motion that can't be
    // played leaves it hidden.
    effect.scale = effect.stretchX = 1;
    if (effect.playing() != motion) effect.visible = effect.play(motion, true);
    return effect;
}

qoUIAnimation& Earth::stand(MazeSpot at, int hero) {
    auto& figure = mark(at);
    if (figure.refreshHeroTemplateId(hero)) figure.play("idle", true);
    figure.scale = 0.7f;
    // mark() has just put the figure back on the middle of its cell, so the offset doesn't add up
    // over repeated calls.
    figure.y -= 50;
    return figure;
}

// ---- Painting

struct Earth::Brush {
    Painter& painter;
    const Matrix& at;
    const Paint& paint;
    MazeSpot low, high;  // the cells in view
    bool far;            // seen from afar, smaller pictures look calmer

    // Textures are loaded when first painted, near and far ones apart: a piece of 240 is loaded at
    // 120 for the far view. Both are mutable because drawing is const.
    const Texture& textureOf(const Piece& piece) const {
        auto& texture = far ? piece.far : piece.near;
        int shrink = far ? 2 : 1;
        if (!texture) texture = Texture::of(piece.path, int(piece.size.x) / shrink, int(piece.size.y) / shrink);
        return *texture;
    }
    void put(const Piece& piece, Point place, bool mirrored = false, float light = 1) const {
        Matrix there = at * Matrix{mirrored ? -1.f : 1.f, 0, 0, 1, place.x, place.y};
        Paint lit = paint;
        for (float* part : {&lit.tint.r, &lit.tint.g, &lit.tint.b}) *part *= light;
        painter.picture(textureOf(piece), there, {-piece.size.x / 2, -piece.size.y / 2, piece.size.x, piece.size.y}, lit);
    }
    void eachCell(auto paintCell) const {  // from the back to the front
        for (int y = high.y; y >= low.y; y--)
            for (int x = low.x; x <= high.x; x++) paintCell(MazeSpot{x, y});
    }
};

// Each side sets the bit of its place in mazeXY_Add: sides 0 and 2 give 1 + 4 = 5, the index into
// ways. Shade counts too, so roads lead on into the fog.
int Earth::waysFrom(MazeSpot at) const {
    int sides = 0;
    for (int side = 0; side < 4; side++) {
        MazeTile beside = tileAt(at + mazeXY_Add[side]);
        if (beside == MazeTile::Road || beside == MazeTile::Shade) sides |= 1 << side;
    }
    return sides;
}

float Earth::daylight(MazeSpot at) const {
    constexpr int Far = 4;
    constexpr float Night = 0.35f;
    float nearest = Far;
    for (int y = -Far; y <= Far; y++)
        for (int x = -Far; x <= Far; x++)
            if (tileAt({at.x + x, at.y + y}) == MazeTile::Road) nearest = std::min(nearest, std::hypot(float(x), float(y)));
    // Full light up to a distance of 1 from a road, then evenly down to 0.35 at 4 and beyond: a
    // distance of 2 gives about 0.78.
    return std::lerp(1.f, Night, std::max(nearest - 1, 0.f) / (Far - 1));
}

// This looks at 81 cells around each of 6561, too much for every frame, so the light is stored. It
// has to be called again when roads change.
void Earth::darkenWoods() {
    for (int y = -Reach; y <= Reach; y++)
        for (int x = -Reach; x <= Reach; x++) cells[indexOf({x, y})].light = daylight({x, y});
}

void Earth::drawClouds(const Brush& brush) const {
    brush.painter.picture(brush.textureOf(*sky), brush.at, {0, 0, Size, Size}, brush.paint, {0.25f, 0.25f, 0.5f, 0.5f});
    brush.eachCell([&](MazeSpot at) {
        // Clouds hang on every other cell, as on a chessboard, and one stays until both its cell
        // and the neighbour at x + 1 are known.
        if ((at.x + at.y) % 2 || (tileAt(at) != MazeTile::None && tileAt(at + MazeSpot{1, 0}) != MazeTile::None)) return;
        unsigned whim = whimOf(at);
        Point place = placeOf(at);
        place.x += float(whim % 70) - 35 + 14 * float(std::sin(time * 0.4 + whim % 7));
        place.y += float(whim / 70 % 60) - 30;
        brush.put(*clouds[whim % clouds.size()], place, whim & 8);
    });
}

void Earth::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!sky) return;
    Point low = toOwn({0, 0}), high = toOwn({Stage::Width, Stage::Height});
    // The range is wider than the view because pieces are larger than the pitch of 160 and would
    // otherwise vanish at the edges while still partly visible. Far means that more than two stage
    // widths of land are in view.
    Brush brush{painter, at, paint, spotAt(low) + MazeSpot{-2, -1}, spotAt(high) + MazeSpot{2, 1}, high.x - low.x > 2 * Stage::Width};
    drawClouds(brush);
    // One layer is finished for all cells before the next begins, since pieces of 240 overlap and
    // a rim would otherwise cover the ground beside it.
    for (auto* layer : {rim, ground})
        brush.eachCell([&](MazeSpot spot) {
            if (tileAt(spot) != MazeTile::None) brush.put(*layer, placeOf(spot), whimOf(spot) & 1, cells[indexOf(spot)].light);
        });
    brush.eachCell([&](MazeSpot spot) {
        MazeTile tile = tileAt(spot);
        if (tile == MazeTile::Road || tile == MazeTile::Shade) brush.put(*ways[size_t(waysFrom(spot))], placeOf(spot));
    });
    brush.eachCell([&](MazeSpot spot) {
        MazeTile tile = tileAt(spot);
        if (tile == MazeTile::None) return;
        Point place = placeOf(spot);
        if (tile == MazeTile::Shade) place.x += 5 * float(std::sin(time + spot.x + spot.y));
        if (tile == MazeTile::Block) {  // woods grow in no rows
            place.x += float(whimOf(spot) % 21) - 10;
            place.y += float(whimOf(spot) / 21 % 25) - 16;
        }
        const Cell& cell = cells[indexOf(spot)];
        // The pointers can't be null here: show() picks a road or a block together with the tile.
        auto& piece = tile == MazeTile::Shade ? *shade : tile == MazeTile::Road ? *cell.road : *cell.block;
        brush.put(piece, place, whimOf(spot) & 2, cell.light);
    });
}
