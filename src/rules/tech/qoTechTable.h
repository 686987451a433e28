// Technology: what the player may study, what it gives at each level, and what the next one costs.
//
//   double crit = qoTechTable[2001].attr1.at(level);
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include <string>

struct TechAttr {
    EAttrType type;  // of partners' technologies an EParterAttrType; 0 for none
    double base = 0, growth = 0;
    double at(int level) const { return base + level * growth; }
};
struct qoTechRecord {
    int id = 0, type = 0;  // type: ETechType
    std::string name, history, description, iconPath;
    int unlockLvl = 0, maxLvl = 0, upInterval = 0;  // upInterval: levels of the player for one of the technology
    TechAttr attr1, attr2;
    int upgradeId = 0;

    struct Leap {
        int cost = 0, level = 0;
    };
    int needLevel(int level) const;                                          // of the player, to rise from that level
    int getTechUpgradeCost(int level) const;                                 // food, from that level to the next
    Leap getTechMaxUpgradeCost(int level, int playerLevel, int food) const;  // as far as both allow; the same level when they allow nothing
};
struct TechTable : Table<qoTechRecord> {
    using Table::Table;
    const qoTechRecord* getParterTechRecord(EParterAttrType position) const {
        return position >= 1 && position <= 3 ? find(EParterTechId::AttackTech - 1 + position) : nullptr;
    }
};
extern TechTable qoTechTable;

struct qoTechUpgradeRecord {  // cost: food, from this level to the next
    int upgradeId = 0, lvl = 0, cost = 0;
};
extern LevelTable<qoTechUpgradeRecord> qoTechUpgradeTable;
