/*
 * Draws the points and altars of the shown map onto a slanted grid and turns taps into requests,
 * hints or the point's window. The layouts are made once per id and kept; each refresh walks the
 * handler's lists and dresses the same nodes again, whichever server they now stand for. A node
 * can therefore be focused only after a refresh has made it.
 */
#include "qoMineCrossMap.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "engine/Stage.h"
#include "minewar.h"
#include "msg_MineCross.h"
#include "qoMineCrossHandler.h"
#include "rules/minewar/qoMineTables.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

static constexpr Point middle{1893 / 2.f, 1200 / 2.f};
static constexpr int altarLine = -3;             // one cell beyond the near edges of the grid
static constexpr double worthCollecting = 0.15;  // of a full store

static Point getNodePosByPixel(int x, int y) { return {middle.x + 120.f * float(x - y), middle.y + 60.f * float(x + y)}; }

// Depths run against height: what is placed at y gets -y, so that nearer things cover farther
// ones. The ground takes its full height as a negative, below them, and the ring at 1 lies above.
qoMineCrossMap::qoMineCrossMap(const Layout& ui) : ui(ui), view(ui.get<ZoomMap>("map")) {
    view->spring = 0.02f;
    view->content->add(ui.node("focus"), 1);
    view->content->add(ui.node("ground"), -int(view->content->height));
}

// Starts from the widest view and then glides in. A seen width of 1170 gives 1170 / 1560 = 0.75;
// wide screens stop at 0.9.
void qoMineCrossMap::doShow() {
    constexpr Point whole{middle.x, middle.y - 12};  // with the altars at its foot
    constexpr float withSigns = 1560;                // from the first altar's sign to the last one's
    view->look(whole, view->range.least);
    view->look(whole, std::min(0.9f, g_Stage->seen().width / withSigns), 0.5f);
}

void qoMineCrossMap::focusNode(int pointId) {
    auto point = points.find(pointId);
    if (point == points.end()) return;
    Point at{point->second.root()->x, point->second.root()->y};
    view->look(at, 0.9f, 0.5f);
    auto ring = ui.node("focus");
    ring->put(at.x, at.y + 20);
    // A second call within the two seconds starts the ring's time afresh.
    ring->stop();
    ring->run().show().wait(2).hide();
}

// Position, depth and bobbing are set on the first call alone. The reference may be kept across
// later calls, as a std::map does not move its entries.
const Layout& qoMineCrossMap::placed(std::map<int, Layout>& all, const char* kind, int id, Point at) {
    auto [place, isNew] = all.try_emplace(id, fmt::format("xkbi/minecross_{}.xkbi", kind));
    if (!isNew) return place->second;
    auto root = place->second.root();
    root->name = kind + std::to_string(id);
    root->put(at.x, at.y);
    view->content->add(root, -int(at.y));
    if (place->second.has("harvest")) bob(*place->second.node("harvest"), 20);
    return place->second;
}

void qoMineCrossMap::refresh() {
    Value map = kMineCrossHandler->shownMap();
    for (Value entry : map["PointList"]) showPoint(entry);
    for (Value entry : map["BuffList"]) showAltar(entry);
}

// ---- Points

static bool hasHarvest(int pointId) {
    if (!kMineCrossHandler->isAtHome() || pointId != kMineCrossHandler->getMyMineCrossNode()) return false;
    // Ready when full within a second, or above 15 percent: with a maxOut of 1000, from just over
    // 150.
    return secondsTo(kMineCrossHandler->baseInfo()["ResFullTm"]) <= 1 ||
           kMineCrossHandler->stored() > worthCollecting * qoMinenodeTable[pointId].maxOut;
}

// FightState counts abroad only; at home no point is sheltered.
static bool isSheltered(const Value& entry) { return !kMineCrossHandler->isAtHome() && !entry["FightState"].flag(); }

// The order decides which answer wins: a ruin can be neither attacked nor harvested, and a harvest
// comes before the window.
static void tapPoint(const Value& entry) {
    if (std::string ruin = kMineCrossHandler->ruinText(entry["PointId"].num()); !ruin.empty()) return showBubble(ruin);
    if (isSheltered(entry)) return showBubble("先摧毁最外圈全部据点才可攻打此据点");
    if (hasHarvest(entry["PointId"].num())) return WS_MineWar_CollectRes_Req(entry["PointId"].num());
    showMineCrossNodeInfoWnd(entry);
}

void qoMineCrossMap::showPoint(const Value& entry) {
    auto* record = qoMinenodeTable.find(entry["PointId"].num());
    if (!record) return;
    auto& point = placed(points, "point", record->id, getNodePosByPixel(record->x, record->y));
    int occupants = entry["PlayerCount"].num();
    double repair = secondsTo(entry["BreakRepairTm"]);
    bool ruined = repair > 0, home = kMineCrossHandler->isAtHome(), own = home && record->id == kMineCrossHandler->getMyMineCrossNode();

    point.image("plot")->show(fmt::format(
        "image/across/plot_{}.png",
        isSheltered(entry) ? "red"
        : own              ? "own"
        : occupants > 0    ? "held"
                           : "idle"));
    point.image("icon")->show(ruined ? "image/minecrossserver/mine_icon_feixu.png" : record->icon);
    point.node("icon")->visible = home || ruined || occupants > 0;
    point.node("shelter")->visible = isSheltered(entry) && occupants > 0;
    for (int mark = 1; mark <= MINE_SLOTS; mark++) point.node(fmt::format("mark{}", mark))->visible = mark <= occupants;
    point.node("repair")->visible = ruined;
    // Clamped to 1..100 before the 1 is taken off, so the figure stays within 0..99 and a ruin is
    // not called finished. With 150 of 600 seconds left it is 75 - 1 = 74.
    int percent = std::clamp(int(std::ceil(100 * (1 - repair / (mineSetting("breakRepairCD").real() * 60)))), 1, 100) - 1;
    point.bar("repaired")->show(percent / 100.0);
    point.label("percent")->show(fmt::format("{}%", percent));
    point.node("harvest")->visible = !ruined && hasHarvest(record->id);
    point.image("goods")->show(qoIconHelper::getAwardIconPath(record->resOut.type).icon);
    // Both nodes get the entry of this refresh, so a tap judges by the latest state.
    for (auto* button : {"touch", "harvest"}) point.onTap(button, [entry] { tapPoint(entry); });
}

// ---- Altars

void qoMineCrossMap::showAltar(const Value& entry) {
    auto* record = qoMinebuffTable.find(entry["BuffId"].num());
    if (!record) return;
    bool ofRow = record->actCondition == qoMinebuffRecord::Row, active = entry["BuffState"].flag();
    // A row's altar stands below the grid at its actValue, the others on the opposite edge. For a
    // row with value 2 the cell is (2, -3), at 1546.5 across and 540 high.
    Point at = ofRow ? getNodePosByPixel(record->actValue, altarLine) : getNodePosByPixel(altarLine, record->actValue);
    auto& altar = placed(altars, "altar", record->id, at);
    altar.node("shrine")->grey = active ? Node::AsAbove : Node::Yes;
    altar.node("light")->visible = active;
    altar.node("sign")->x = altar.root()->width / 2 + (ofRow ? 70.f : -70.f);  // away from the grid
    altar.label("buff")->show(active ? record->name : "占领整排后激活");
    altar.label("tipText")->show(record->name);
    Node* tip = altar.node("tip").get();
    altar.button("touch")->down = [tip] { tip->run().wait(0.5f).show(); };
    altar.button("touch")->up = [tip] {
        // Also cancels a show still waiting out its half second, so a short tap brings up no tip.
        tip->stop();
        tip->visible = false;
    };
}
