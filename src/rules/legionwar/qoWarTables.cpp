/*
 * Loads the map of the war, its buffs and its awards, and answers which points are neighbours and
 * where a road bends. The bends have a table of their own, keyed by both ends of a road and
 * reached only through bendBetween.
 */
#include "qoWarTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>

const Value& warSettings() { return keyed("config/legionWar/base"); }

Table<qoWarNodeRecord> qoWarMapPointTable("config/legionWar/mapPoint", [](Cells& c, qoWarNodeRecord& r) {
    c >> r.pointId >> r.pointName >> r.pointType >> r.nearIdList >> r.actionPowerCost >> r.resAwardList;
    c >> r.occupySpeed >> r.scoreSpeed >> r.icon >> r.sceneId >> r.randPlayer;
});

// Only this point's own list is asked, so a road open both ways has to stand in the lists of both
// its ends.
bool qoWarNodeRecord::isNear(int point) const { return std::ranges::count(nearIdList, point); }

namespace {
struct qoWarPositionRecord {
    int pointId1 = 0, pointId2 = 0;
    std::vector<double> position;
};
}
static ListTable<qoWarPositionRecord> qoWarMapPointPositionTable("config/legionWar/mapPointPosition", [](Cells& c, qoWarPositionRecord& r) {
    c >> r.pointId1 >> r.pointId2 >> r.position;
    // Makes sure that there are exactly two numbers, as bendBetween reads both unchecked; missing
    // ones become 0.
    r.position.resize(2);
});

std::optional<Point> bendBetween(int from, int to) {
    for (auto& road : qoWarMapPointPositionTable)
        if (std::minmax(road.pointId1, road.pointId2) == std::minmax(from, to))
            return Point{float(road.position[0]), float(road.position[1])};
    // No row means a straight road.
    return {};
}

Table<qoWarBuffRecord> qoWarBuffTable("config/legionWar/buff", [](Cells& c, qoWarBuffRecord& r) {
    c >> r.buffid >> r.desc >> r.addition >> r.expire;
});

Table<qoWarAchieveAwardRecord> qoWarAchieveAwardTable("config/legionWar/achieveAward", [](Cells& c, qoWarAchieveAwardRecord& r) {
    c >> r.id >> r.preId >> r.type >> r.target >> r.awardList >> r.donate >> r.name >> r.desc;
});

Table<qoFightResultAwardRecord> qoFightResultAwardTable("config/legionDispute/fightResultAward", [](Cells& c, qoFightResultAwardRecord& r) {
    c >> r.star >> r.prestige >> r.donate >> r.awardList;
});
