// The god weapons: which there are, their skills, and what levels, stars and skill levels cost.
#pragma once
#include "rules/common/Table.h"
#include <string>

struct qoGodBaseRecord {
    int id = 0;
    std::string name, iconPath;
    int type = 0;
    std::string desc;
    int open = 0;             // the chapter that opens it, 0: open from the start
    std::vector<int> skills;  // slot 1 is used in battle, the others always work
};
struct qoGodSkillRecord {  // two values, both put into desc
    int id = 0;
    std::string name, iconPath, desc;
    double base1 = 0, base2 = 0, powerFactor = 0, lvlFactor = 0;
};
struct qoGodSkillUpgradeRecord {
    int skilllv = 0, godlv = 0, costitemCount = 0, costgold = 0;
    double successrate = 0;
    int bless = 0;
};
struct qoGodStarRecord {
    int id = 0, costitemCount = 0, costgold = 0;
    double power = 0;
};
struct qoGodUpgradeRecord {
    int id = 0, exp = 0, power = 0;
};

extern Table<qoGodBaseRecord> qoGodBaseTable;
extern Table<qoGodSkillRecord> qoGodSkillTable;
extern Table<qoGodSkillUpgradeRecord> qoGodSkillUpgradeTable;
extern Table<qoGodStarRecord> qoGodStarTable;
extern Table<qoGodUpgradeRecord> qoGodUpgradeTable;
