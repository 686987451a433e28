// The war's map and rules, and what a dispute brings. Client and server read the same.
#pragma once
#include "base/Matrix.h"
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <optional>

constexpr int RedForce = 1101, BlueForce = 2101;  // a side has the id of its camp
constexpr bool isCamp(int point) { return point == RedForce || point == BlueForce; }
constexpr int NewcomerSeconds = 48 * 3600;  // until a new member may fight in the disputes and for the throne

const Value& warSettings();

struct qoWarNodeRecord {
    int pointId = 0;
    std::string pointName;
    int pointType = 0;
    std::vector<int> nearIdList;
    int actionPowerCost = 0;  // of marching there
    std::vector<Award> resAwardList;
    double occupySpeed = 0, scoreSpeed = 0;     // a second
    int icon = 0, sceneId = 0, randPlayer = 0;  // randPlayer: the side whose members may begin there
    bool isNear(int point) const;
};
extern Table<qoWarNodeRecord> qoWarMapPointTable;

std::optional<Point> bendBetween(int from, int to);  // of their road, either way; none of a straight one

struct qoWarBuffRecord {  // expire: minutes
    int buffid = 0;
    std::string desc;
    double addition = 0;
    int expire = 0;
};
struct EWarBuff : Enum {
    using Enum::Enum;
    enum { Rest = 1, ActionPower = 2, Attacks = 3 };
};
extern Table<qoWarBuffRecord> qoWarBuffTable;

struct qoWarAchieveAwardRecord {
    int id = 0, preId = 0, type = 0, target = 0;
    std::vector<Award> awardList;
    int donate = 0;
    std::string name, desc;
};
struct EWarAchieveState : Enum {
    using Enum::Enum;
    enum { Unfinished = 0, Reached = 1, Claimed = 2 };
};
extern Table<qoWarAchieveAwardRecord> qoWarAchieveAwardTable;

struct qoFightResultAwardRecord {
    int star = 0, prestige = 0, donate = 0;
    std::vector<Award> awardList;
};
extern Table<qoFightResultAwardRecord> qoFightResultAwardTable;
