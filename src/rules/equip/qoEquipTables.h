// What equipment costs to grow and what that gives: upgrading, tempering, qualities, stars, holes and gems, suits.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <array>
#include <string>

struct qoEquipUpgradeRecord {  // gold to the next level, by quality
    int lvl = 0;
    std::array<int, 9> costValue{};
};
extern Table<qoEquipUpgradeRecord> qoEquipUpgradeTable;
struct qoItemRecord;
int getEquipUpgradeQuality(const qoItemRecord& item);        // the column of prices that a piece pays
int equipUpgradeCost(int item, int fromLevel, int toLevel);  // in gold

struct qoEquipCuilianUpgradeRecord {  // by quality, from green
    int lvl = 0;
    std::array<int, 9> exp{};
};
struct EquipCuilianUpgradeTable : Table<qoEquipCuilianUpgradeRecord> {
    using Table::Table;
    struct Progress {
        int level = 0, exp = 0, need = 0;
    };
    int getRecordbyQuality(int level, int quality) const;  // what fills the level; 0 for white
    Progress getCanUpgradeLevel(int level, int held, int added, int quality, int cap) const;
};
extern EquipCuilianUpgradeTable qoEquipCuilianUpgradeTable;

struct qoEquipQualityUpgradeRecord {  // by an equipment's qualityUpgradeId and its quality
    int id = 0, quality = 0;
    std::vector<Award> item;
    int frag = 0;
    double attrPhase = 0;  // of its main attributes at this quality
    std::string desc;
};
extern LevelTable<qoEquipQualityUpgradeRecord> qoEquipQualityUpgradeTable;

struct qoEquipUpStarRecord {
    int lvl = 0;
    std::string rate;
    int luckyValue = 0, upStarStone = 0, gold = 0;
    double addAttrRate = 0;
    Award stones() const;  // what an attempt costs
    Award fee() const;
};
extern Table<qoEquipUpStarRecord> qoEquipUpStarTable;

struct qoEquipQualityRecord {
    int quality = 0, composeFragNum = 0, composeGold = 0, decomposeEquip = 0, decomposeEquipFrag = 0, exchangeExp = 0, exchangeFragExp = 0;
};
extern Table<qoEquipQualityRecord> qoEquipQualityTable;

struct Melted {
    int gold = 0, soul = 0;
};
Melted meltPiece(const Value& equip);  // what it gives besides its gems
Melted meltFragments(int item, int count);

struct qoEquipHoleRecord {
    int index = 0, lvl = 0, cost = 0;
};
extern Table<qoEquipHoleRecord> qoEquipHoleTable;
constexpr int XilianCost = 5;  // drills, to roll the shapes of a piece's holes anew

// for as many pieces worn
struct qoEquipSuitRecord {
    int id = 0;
    std::string name;
    std::vector<Attr> abilityTwo, abilityThr, abilityFour;
};
extern Table<qoEquipSuitRecord> qoEquipSuitTable;

struct qoFvAttrRecord {  // what a point of it adds to the fight value
    int attr = 0;
    double value = 0;
};
extern Table<qoFvAttrRecord> qoFvAttrTable;

struct qoGemsComposeRecord {
    int level = 0, templateId = 0, weight = 0;
    std::string desc;
};
struct GemsComposeTable : ListTable<qoGemsComposeRecord> {  // what gems of a level may become
    using ListTable::ListTable;
    std::vector<const qoGemsComposeRecord*> getRecordBylevel(int level) const;
};
extern GemsComposeTable qoGemsComposeTable;
