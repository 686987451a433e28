// The map of the mine war: 25 points on a grid from -2 to 2, and an altar at the end of each row and column.
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

constexpr int MINE_SLOTS = 4;  // of a point

struct qoMinenodeRecord {
    int id = 0;
    std::string name;
    int x = 0, y = 0;
    Award resOut;  // an hour
    int maxOut = 0;
    std::vector<Award> awardList;  // for a fight that is won there
    std::string icon;
    int sceneId = 0;
    std::string desc;

    double grownIn(double seconds) const;  // up to maxOut
};
extern Table<qoMinenodeRecord> qoMinenodeTable;

struct qoMinebuffRecord {
    enum { Row = 1, Column = 2 };
    int id = 0;
    std::string name;
    int actCondition = 0, actValue = 0;
    EAttrType buffAttrType;
    double buffAddition = 0;
};
extern Table<qoMinebuffRecord> qoMinebuffTable;

Value mineSetting(const char* key);
bool isRaidTime(std::string_view timeOfDay);  // "12:00:00"

enum class RaidBar { None, Hours, Barren, Protected, Homeless };  // what keeps a player from raiding a server
// ownPoint: that he holds at home, or 0; while it lies in ruins he may raid the poorest too.
RaidBar raidBar(std::string_view timeOfDay, EServerMineState target, int ownPoint, bool isRuined);
