/*
 * Fills the maze's tables from their files and adds the lookups that need more than an id. Each
 * reader takes the columns in the file's order and steps over those that the record doesn't keep.
 * The random picks of tiles first draw a list by its chance and then a name from that list.
 */
#include "qoMazeTables.h"
#include "base/Random.h"
#include "rules/common/Cells.h"

Table<qoMazeFashionRecord> qoMazeFashionTable("config/maze/mazeFashion", [](Cells& c, qoMazeFashionRecord& r) {
    c >> r.id >> r.name >> r.road1 >> r.road2 >> r.road3 >> r.block1 >> r.block2 >> r.sign >> r.weight;
    c.next();
    c >> r.scene;
});

// Both ends of the draw can come up, hence the size less 1; an empty list gives "".
static std::string anyOf(const std::vector<std::string>& names) {
    return names.empty() ? "" : names[size_t(randomInt(0, int(names.size()) - 1))];
}

std::string qoMazeFashionRecord::getRandomRoad() const {
    // 1 to 79 takes road1, 80 to 94 road2 and 95 to 100 road3, that is 79, 15 and 6 in a hundred.
    int draw = randomInt(1, 100);
    return anyOf(draw < 80 ? road1 : draw > 94 ? road3 : road2);
}
std::string qoMazeFashionRecord::getRandomBlock() const { return anyOf(randomInt(1, 100) < 65 ? block1 : block2); }

// Both ends of a range share one cell, which is split into cells of its own.
static void read(Cells& c, qoMazeMapEventRecord::Range& range) { Cells(itemsOf(c.next())) >> range.least >> range.most; }
ScoreTable<qoMazeMapEventRecord> qoMazeMapEventTable("config/maze/mapEvent", [](Cells& c, qoMazeMapEventRecord& r) {
    c >> r.score >> r.grid >> r.debuff >> r.box >> r.buff >> r.npc >> r.tool >> r.combatCD;
});

MazeGongPinTable qoMazeGongPinTable("config/maze/gongPin", [](Cells& c, qoMazeGongPinRecord& r) {
    c >> r.score >> r.level >> r.awardNormal;
});

// A row of level 3 looks for level 4; a gap in the levels ends the climb as the highest level
// does.
const qoMazeGongPinRecord& MazeGongPinTable::after(const qoMazeGongPinRecord& row) const {
    for (auto& next : *this)
        if (next.level == row.level + 1) return next;
    return row;
}

MazeLevelTable qoMazeLevelTable("config/maze/mazeLevel", [](Cells& c, qoMazeLevelRecord& r) {
    c >> r.index;
    c.next();
    c >> r.stars >> r.matchLower >> r.matchUpper >> r.baseScore >> r.star[1] >> r.star[2] >> r.star[3];
    c >> r.starRate[1] >> r.starRate[2] >> r.starRate[3] >> r.awardList;
});

Table<qoMazeStarAwardRecord> qoMazeStarAwardTable("config/maze/starAward", [](Cells& c, qoMazeStarAwardRecord& r) {
    c >> r.starId >> r.awardNormal;
});

MazeIconSetTable qoMazeIconSetTable("config/maze/mazeIconSet", [](Cells& c, qoMazeIconSetRecord& r) {
    c >> r.diff >> r.forceId >> r.name >> r.levelIcon;
});

// The pointers lead into the table's own rows; an unknown diff gives an empty list.
std::vector<const qoMazeIconSetRecord*> MazeIconSetTable::getRecord(int diff) const {
    std::vector<const qoMazeIconSetRecord*> looks;
    for (auto& look : *this)
        if (look.diff == diff) looks.push_back(&look);
    return looks;
}

Table<qoMazeAchievementShopRecord> qoMazeAchievementShopTable("config/maze/achievementShop", [](Cells& c, qoMazeAchievementShopRecord& r) {
    c >> r.index >> r.goods >> r.moneyType >> r.price;
    c.next();
    c >> r.score;
});
