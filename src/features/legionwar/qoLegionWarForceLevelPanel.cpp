#include "qoLegionWarForceLevelPanel.h"
#include "client/core/events.h"
#include "client/player/qoSelf.h"
#include "client/ui/effects.h"
#include "client/ui/qoUIAnimation.h"
#include "qoLegionWarHandler.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <cmath>
#include <numbers>

static Value entryOf(int point) { return kLegionWarHandler->LegionWarMapInfo["PointBaseList"].find("PointId", point); }
static int holderOf(int point) { return isCamp(point) ? point : entryOf(point)["OccupyForceId"].num(); }
static Color dyeOf(int force) { return force == RedForce ? rgb(0xC8402C) : rgb(0x2F78B4); }
static int depthAt(float y) { return -int(y); }  // what is lower stands in front

qoLegionWarForceLevelPanel::qoLegionWarForceLevelPanel() {
    ui.root()->anchor = {};
    ui.root()->put(0, 0);
    add(ui.root());
    for (auto& point : qoWarMapPointTable) {
        addTag(point.pointId);
        for (int near : point.nearIdList)
            if (near > point.pointId) addRoad(point.pointId, near);
    }
    for (auto* sign : {"markFlag", "ownSign"}) bob(*ui.node(sign), 10, 0.6f);
}

Point qoLegionWarForceLevelPanel::placeOf(int point) const {
    if (!qoWarMapPointTable.find(point)) return {ui.root()->width / 2, ui.root()->height / 2};
    auto place = ui.node("place" + std::to_string(point));
    return {place->x, place->y};
}

void qoLegionWarForceLevelPanel::addTag(int point) {
    static constexpr float sizes[] = {0, 140, 170, 230, 200, 190};  // by its icon
    auto& record = qoWarMapPointTable[point];
    const Layout& tag = stages.emplace(point, Layout("xkbi/tb_legionwarstage.xkbi")).first->second;
    Point place = placeOf(point);
    float size = sizes[std::clamp(record.icon, 1, 5)];
    tag.root()->name = std::to_string(point);
    tag.root()->put(place.x, place.y);
    tag.node("picture")->resize(size, size);
    tag.node("above")->y += size * 0.72f;
    tag.label("name")->show(record.pointName);
    tag.image("yield")->show(yieldPicture(point));
    if (isCamp(point)) tag.node("name")->x = tag.node("plate")->x;
    tag.onTap("open", [this, point] { touched(point); });
    if (record.icon > 2) tag.button("open")->hanging = tag.node("picture");  // the greater ones stand out of its box
    auto& land = lands[point] = make<Image>("image/warland/realm.png", 440.f, 330.f);
    land->put(place.x, place.y);
    ui.node("lands")->add(land);
    ui.node("points")->add(tag.root(), depthAt(place.y));
}

void qoLegionWarForceLevelPanel::addRoad(int from, int to) {
    auto lay = [this](const char* layer, const char* picture, Point a, Point b) {
        constexpr float Width = 24;
        auto piece = make<Image>(picture, std::hypot(b.x - a.x, b.y - a.y) + Width, Width);
        piece->put((a.x + b.x) / 2, (a.y + b.y) / 2);
        piece->angle = -std::atan2(b.y - a.y, b.x - a.x) * 180 / std::numbers::pi_v<float>;
        ui.node(layer)->add(piece);
        return piece;
    };
    std::vector<Point> way{placeOf(from), placeOf(to)};
    if (auto bend = bendBetween(from, to)) way.insert(way.begin() + 1, *bend);
    for (size_t i = 1; i < way.size(); i++) {
        lay("verges", "image/warland/verge.png", way[i - 1], way[i]);
        lay("roads", "image/warland/road.png", way[i - 1], way[i]);
        roads.push_back({from, to, lay("dyes", "image/warland/steps.png", way[i - 1], way[i])});
    }
}

void qoLegionWarForceLevelPanel::refreshTag(int point) {
    const Layout& tag = stages.at(point);
    int holder = holderOf(point);
    Value forces = entryOf(point)["PointForceList"];
    double most = std::max(forces[0]["OccupyPercent"].real(), forces[1]["OccupyPercent"].real());
    tag.image("picture")->show(strongpointPicture(point, holder));
    tag.label("name")->color(forceColor(holder));
    lands.at(point)->visible = isCamp(holder);
    lands.at(point)->tint = dyeOf(holder);
    tag.node("holds")->visible = most > 0 && most < 1;
    showHolds(tag, forces);
    tag.node("fought")->visible = forces[0]["PlayerCount"].flag() && forces[1]["PlayerCount"].flag();
    tag.node("boss")->visible =
        kLegionWarHandler->LegionWarMapInfo["BossList"].find("PointId", point)["BossState"].num() == ELegionWarBossState::Coming;
}

// Another point's, where his sign would hang over his head: it hangs beside it then.
bool qoLegionWarForceLevelPanel::hasNameAbove(int point) const {
    Point here = placeOf(point);
    return std::ranges::any_of(qoWarMapPointTable, [&](auto& other) {
        Point there = placeOf(other.pointId);
        return std::abs(there.x - here.x) < 65 && there.y > here.y + 150 && there.y < here.y + 250;
    });
}

void qoLegionWarForceLevelPanel::refreshStages(bool takingPart) {
    Value self = kLegionWarHandler->selfInfo();
    takesPart = takingPart && self;
    for (auto& [point, tag] : stages) refreshTag(point);
    for (auto& road : roads) {
        int holder = holderOf(road.from);
        road.dye->tint = isCamp(holder) && holder == holderOf(road.to) ? dyeOf(holder) : rgb(0xA88A5C);
    }

    int marked = kLegionWarHandler->LegionWarDetail["MarkPoint"].num();
    ui.node("mark")->visible = takesPart && stages.contains(marked);
    ui.node("mark")->put(placeOf(marked).x, placeOf(marked).y);

    auto avatar = ui.node("avatar");
    auto hero = ui.get<qoUIAnimation>("hero");
    marching = takesPart && kLegionWarHandler->isMarching();
    avatar->visible = takesPart && stages.contains(self["ToPoint"].num());
    avatar->put(placeOf(self["ToPoint"].num()).x, placeOf(self["ToPoint"].num()).y);
    if (hasNameAbove(self["ToPoint"].num())) ui.node("signPlace")->put(-88, -54);
    else ui.node("signPlace")->put(0, 0);
    hero->refreshHeroTemplateId(g_GameData["BaseInfo"]["HeadId"].num());
    if (const char* motion = marching ? "move" : "idle"; hero->playing() != motion) hero->play(motion, true);
    update();
}

void qoLegionWarForceLevelPanel::update() {
    int camp = warBaseInfo()["ApplyForceId"].num();
    for (int point : {RedForce, BlueForce}) {
        bool rests = takesPart && point == camp && kLegionWarHandler->isResting();
        stages.at(point).label("status")->show(
            rests ? "修整CD:" + SprintfHHMMSSNo24(secondsUntil(kLegionWarHandler->selfInfo()["BackCityTm"])) : "");
    }
    if (!marching) return;
    marching = kLegionWarHandler->isMarching();
    if (marching) march();
    else refreshStages(takesPart);
}

static double marchSeconds() {
    bool hastened = kLegionWarHandler->getBuffLeftTimeById(EWarBuff::Attacks) > 0;
    return warSettings()["moveCD"].real() * (hastened ? 1 - qoWarBuffTable[EWarBuff::Attacks].addition : 1) + 2;
}

// Each leg of a bent road takes half the time.
void qoLegionWarForceLevelPanel::march() {
    Value self = kLegionWarHandler->selfInfo();
    int from = self["FromPoint"].num(), to = self["ToPoint"].num();
    float part = std::max(0.f, float(1 - secondsUntil(self["ArriveTm"]) / marchSeconds()));
    Point start = placeOf(from), end = placeOf(to);
    if (auto bend = bendBetween(from, to)) {
        (part < 0.5f ? end : start) = *bend;
        part = part < 0.5f ? 2 * part : 2 * part - 1;
    }
    ui.node("avatar")->put(std::lerp(start.x, end.x, part), std::lerp(start.y, end.y, part));
    ui.node("hero")->stretchX = end.x > start.x ? -1 : 1;
}
