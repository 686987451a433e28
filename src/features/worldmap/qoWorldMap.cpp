/*
 * Draws a scrolling map and keeps it in step with what kWorldHandler knows. refresh() sets which
 * land is shown, adds nodes for opened places, and rebuilds the signs and the fog only when the
 * remembered state (marked, cleared) no longer fits. worldUnlock() animates a place that has just
 * opened, so the handler must list it as open before the call. Rings, effects and waiting tries
 * all live in effectLayer; clearing that layer drops them together with their callbacks.
 */
#include "qoWorldMap.h"
#include "base/platform.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Mosaic.h"
#include "engine/Painter.h"
#include "features/bag/price.h"
#include "features/items/needs.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

constexpr float Width = WORLD_SCENE_WIDTH, Height = WORLD_SCENE_HEIGHT, UsualZoom = 0.9f, Glide = 0.5f;
constexpr int Tiles = 24, OuterScouting = 6;  // the level from which the rim of the land is there

// Map units count upwards and tiles downwards, so rows are taken off Height. Tile 7 is in row 1,
// column 1: x is 512 and its upper edge Height - 512. The lowest row gets only what is left above
// 0.
static Box tileAt(int tile) {
    constexpr float Side = 512;
    float top = Height - float(tile / 6) * Side, high = std::min(Side, top);
    return {float(tile % 6) * Side, top - high, Side, high};
}
// The lowest row, the column on the right, and the first tile of the third row.
static bool isOuter(int tile) { return tile / 6 == 3 || tile % 6 == 5 || tile == 12; }

// Clamping the point into a box gives the nearest point of that box. Inside an outer tile that is
// the point itself, so the distance there is 0.
static float distanceToOuter(Point from) {
    float least = Width;
    for (int tile = 0; tile < Tiles; tile++) {
        if (!isOuter(tile)) continue;
        Box box = tileAt(tile);
        Point nearest{std::clamp(from.x, box.x, box.x + box.width), std::clamp(from.y, box.y, box.y + box.height)};
        least = std::min(least, std::hypot(from.x - nearest.x, from.y - nearest.y));
    }
    return least;
}

constexpr int Coarse = 10;  // units to a pixel of the rim
// The fog lets some of the ground through, also where there is no land yet. So the land fades into a bare colour there.
static Picture drawRim() {
    constexpr float Soft = 180;
    constexpr uint32_t Bare[] = {0x8E, 0xC6, 0xB9};  // blue first
    Picture rim(int(Width) / Coarse, int(Height) / Coarse);
    for (int y = 0; y < rim.height(); y++)
        for (int x = 0; x < rim.width(); x++) {
            float apart = distanceToOuter({(float(x) + 0.5f) * Coarse, Height - (float(y) + 0.5f) * Coarse});
            // Opaque on the outer tiles, clear from 180 units away. At 90 units alpha is 127, and
            // the colours are scaled by it too, so 0x8E (142) becomes 70: the pixel is
            // premultiplied.
            uint32_t alpha = uint32_t(255 * std::max(1 - apart / Soft, 0.f)), pixel = alpha << 24;
            for (int i = 0; i < 3; i++) pixel |= (Bare[i] * alpha / 255) << (8 * i);
            rim.row(y)[x] = pixel;
        }
    return rim;
}

// 24 tiles, six in a row from the upper left. Those out of sight are made while nothing else is, so that
// none holds up a finger that scrolls to it.
class qoWorldMap::Land : public Node {
public:
    bool showsOuter = true;
    Land() {
        for (int i = 0; i < Tiles; i++) tiles.push_back(Texture::of(fmt::format("ui/image/world/map/{}.jpg", i + 1)));
    }
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override {
        for (int i = 0; i < Tiles; i++)
            if (showsOuter || !isOuter(i)) drawTile(painter, *tiles[i], at, tileAt(i), paint);
        if (!showsOuter) painter.picture(*rim, at, {0, 0, Width, Height}, paint);
        // At most one tile is handed on per draw, the first without a place. Outer tiles take
        // their turn even while they aren't drawn.
        auto next = std::ranges::find_if(tiles, [](auto& tile) { return !tile->place(); });
        if (next != tiles.end()) painter.soon(**next);
    }
private:
    std::vector<Ref<Texture>> tiles;
    const Ref<Texture> rim = Texture::of(int(Width) / Coarse, int(Height) / Coarse, drawRim);
};

static Kind<qoWorldMap> kind("worldmap", nullptr);

qoWorldMap::qoWorldMap() : land(make<Land>()), fog(make<Fog>("image/world/scene/fog_1350x850.png", Width, Height)) {
    content->resize(Width, Height);
    range = {0.6f, 1};
    spring = 0.1f;
    if (getTargetPlatform() == "ios") step = 0.02f;
    fog->put(Width / 2, Height / 2);
    fog->visible = false;
    for (const Ref<Node>& layer : std::initializer_list<Ref<Node>>{land, fog, nodeLayer, titleLayer, effectLayer}) content->add(layer);
    for (auto& record : qoWorldNodeTable)
        if (record.nodeType == EWorldNodeType::MainCity) addNode(record);
    look({Width / 2, Height / 2}, range.least);
}

qoWorldMap::~qoWorldMap() = default;

void qoWorldMap::doShow() {
    effectLayer->clear();  // what he has left before it was over
    look({Width / 2, Height / 2}, range.least);
    look({Width / 2, Height / 2}, UsualZoom, Glide);
}

// The result keeps the table's order and points into it, so comparing two results with == tells
// whether the set has changed.
static std::vector<const qoWorldNodeRecord*> placesWhere(const Function<bool(const qoWorldNodeRecord&)>& fits) {
    std::vector<const qoWorldNodeRecord*> places;
    for (auto& node : qoWorldNodeTable)
        if (fits(node)) places.push_back(&node);
    return places;
}
static bool isOpen(const qoWorldNodeRecord& node) { return kWorldHandler->isNodeOpenById(node.id); }

void qoWorldMap::refresh() {
    land->showsOuter = kWorldHandler->getScoutingLevel() >= OuterScouting;
    refreshNodes();
    refreshTitles();
    // cleared is empty until the first drawing, so the first refresh draws the fog even if nothing
    // is open. While worldUnlock() lifts it, the sets are equal and the lift goes on undisturbed.
    // If they differ it has to stop, or its next step would draw a half-open hole into the new
    // picture.
    if (cleared == placesWhere(isOpen)) return;
    fog->stop();
    drawFog();
}

void qoWorldMap::setMarksVisible(bool shown) { nodeLayer->visible = titleLayer->visible = shown; }

// ---- Fog

void qoWorldMap::drawFog(int lifting, float part) {
    cleared = placesWhere(isOpen);
    fog->visible = true;
    fog->cover();
    for (auto* node : *cleared) {
        // Only the holes of the lifting node shrink. At step 3 of 15 part is 0.2, and they have a
        // fifth of their width and height; those of other open nodes stay full.
        float size = node->id == lifting ? part : 1;
        for (int id : node->gridList)
            if (auto* cell = qoWorldGridTable.find(id))
                fog->clear(cell->centre(), GRID_IMAGE_WIDTH * size, GRID_IMAGE_HEIGHT * 1.15f * size);
    }
    fog->commit();
}

void qoWorldMap::worldUnlock(int node) {
    constexpr int Steps = 15;
    fog->stop();
    // This has to come before refresh(): it stores the new set in cleared, without which refresh()
    // would open the whole hole at once. The node is looked up after refresh(), which is what adds
    // it. Its fade takes 0.6 s, as do the 15 steps of 0.04 s.
    drawFog(node, 0);
    refresh();
    Run& lift = fog->run();
    for (int step = 1; step <= Steps; step++) lift.then([this, node, step] { drawFog(node, float(step) / Steps); }).wait(0.04f);
    if (auto* found = getNodeById(node)) {
        found->alpha = 0;
        nodeLayer->run().glide([found](float part) { found->alpha = part; }, 0.6f);
    }
}

// ---- Nodes

void qoWorldMap::addNode(const qoWorldNodeRecord& record) {
    auto node = createMapNode(record);
    // Nothing is stored then, so refreshNodes() tries an open place again at its next call.
    if (!node) return;
    nodelist[record.id] = node;
    nodeLayer->add(node, record.pixelY);  // those further south stand in front
}

void qoWorldMap::refreshNodes() {
    for (auto& record : qoWorldNodeTable)
        if (!nodelist.contains(record.id) && kWorldHandler->isNodeOpenById(record.id)) addNode(record);
    for (auto& [id, node] : nodelist) node->refresh();
}

qoMapNodeBase* qoWorldMap::getNodeById(int node) const {
    auto found = nodelist.find(node);
    return found != nodelist.end() && found->second->visible ? found->second.get() : nullptr;
}

void qoWorldMap::foucsNode(int node) {
    auto* record = qoWorldNodeTable.find(node);
    if (!record) return;
    look(record->place(), UsualZoom, Glide);
    ring(node);
}

void qoWorldMap::ring(int node) {
    if (frontWindow() == shownWindow("World")) return playEffect("effect/vorl/ui_tishiguangquan/ui_tishiguangquan", 0.8f, node, [] {});
    // The wait belongs to a node in effectLayer, so doShow() ends it too. If a window in front
    // closes after 0.5 s, the tries at 0.2 and 0.4 s only wait again and the one at 0.6 s rings.
    auto pause = make<Node>();
    pause->run().wait(0.2f).then([this, node] { ring(node); }).remove();
    effectLayer->add(pause);
}

void qoWorldMap::playVictorEffectNode(int node, const Function<void()>& after) {
    playEffect("effect/vorl/ui_shijielihua/ui_shijielihua", 0.8f, node, after);
}

void qoWorldMap::playEffect(const char* path, float size, int node, const Function<void()>& after) {
    auto* at = getNodeById(node);
    // With no visible node to play over, after runs at once, so that what the caller has put off
    // still happens.
    if (!at) return after();
    auto effect = make<qoUIAnimation>(path);
    effect->name = "effect";
    effect->put(at->x, at->y + at->height / 4);
    effect->scale = size;
    effect->play("animation");
    effect->run().wait(effect->lengthOf("animation")).then(after).remove();
    effectLayer->add(effect);
}

// ---- Signs over what can be opened now; when there is nothing, over what the next level of scouting opens

static Ref<Node> titleOf(const qoWorldNodeRecord& record, bool reached) {
    constexpr float Lowest = 176;  // in the corner, above the buttons that stand there
    Layout ui("xkbi/world_opennode.xkbi");
    ui.root()->name = "open" + std::to_string(record.id);
    ui.root()->put(record.place().x, std::max(record.place().y + 30, Lowest));
    ui.node("btn")->visible = ui.node("foodCostNode")->visible = reached;
    ui.node("locked")->visible = !reached;
    showMoney(*ui.digits("lblCost"), {ECommonAwardType::Food, 0, record.needFood});
    ui.label("lblLevelNeed")->show(fmt::format("侦查{}级开启", record.needTechLevel));
    ui.onTap("btn", [node = record.id] { WS_World_Unlock_Req(node); });
    return ui.root();
}

static bool canScout(const qoWorldNodeRecord* place) { return canPay({{ECommonAwardType::Food, 0, place->needFood}}); }

void qoWorldMap::refreshTitles() {
    if (!kWorldHandler->worldInfo) return;
    int level = kWorldHandler->getScoutingLevel(), next = kWorldHandler->getNextOpenNeedTechlv();
    Places places = placesWhere([level](auto& node) { return node.needTechLevel <= level && !isOpen(node); });
    bool reached = !places.empty();
    if (!reached) places = placesWhere([next](auto& node) { return node.needTechLevel == next && !isOpen(node); });
    auto payable = std::ranges::count_if(places, canScout);
    std::tuple now{places, reached, int(payable)};
    // The payable count is there to notice a change in food. Costs are fixed, so for the same
    // places an equal count means that the same ones can be paid, and the signs may stay.
    if (std::exchange(marked, now) == now) return;
    titleLayer->clear();
    for (auto* place : places) titleLayer->add(titleOf(*place, reached));
}
