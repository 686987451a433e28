/*
 * Works out the limits, exp, power and prices of gods from their tables. Limits are the highest
 * keys found there, so adding rows raises them.
 */
#include "godRules.h"
#include "qoGodTables.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>

namespace godRules {

// Starts from 1, so even an empty table gives a limit of 1.
template <class Record> static int highest(const Table<Record>& table, int Record::*key) {
    int most = 1;
    for (auto& record : table) most = std::max(most, record.*key);
    return most;
}

int getGodMaxLevel(int playerLevel) { return std::min(highest(qoGodUpgradeTable, &qoGodUpgradeRecord::id), playerLevel); }
int getGodMaxStar() { return highest(qoGodStarTable, &qoGodStarRecord::id); }
int getGodMaxSkillLevel() { return highest(qoGodSkillUpgradeTable, &qoGodSkillUpgradeRecord::skilllv); }
int getSkillUpNeedLv(int skillLevel) { return std::max(qoGodSkillUpgradeTable[skillLevel].godlv, 1); }

int getCurLevelMaxExp(int level) { return qoGodUpgradeTable[level].exp; }

// Adds up the levels below the given one: for level 3, those of 1 and 2.
double getCurLevelAllExp(int level) {
    double sum = 0;
    for (auto& record : qoGodUpgradeTable) sum += record.id < level ? record.exp : 0;
    return sum;
}

// Takes the exp of each level off the total, counted from level 1. A level just filled isn't left
// yet: if level 1 asks 100, a total of 100 gives 1 and 101 gives 2.
int getLevelByexp(double total, int maxLevel) {
    for (int level = 1; level < maxLevel; level++)
        if ((total -= getCurLevelMaxExp(level)) <= 0) return level;
    return maxLevel;
}

// A level or star without a row counts as a factor of 1, so the other still applies.
double getGodPower(int level, int star) {
    auto* byLevel = qoGodUpgradeTable.find(level);
    auto* byStar = qoGodStarTable.find(star);
    return (byLevel ? byLevel->power : 1) * (byStar ? byStar->power : 1);
}

// The first material listed is the one charged, with id 0 if there is none; gold comes second.
static Price priceOf(const ItemRecords& materials, int count, int gold) {
    return {{ECommonAwardType::Item, materials.empty() ? 0 : materials[0]->id, count}, {ECommonAwardType::Gold, 0, gold}};
}
Price starPrice(int star) {
    return priceOf(qoItemTable.getGodStarUpItems(), qoGodStarTable[star].costitemCount, qoGodStarTable[star].costgold);
}
Price skillPrice(int skillLevel) {
    auto& step = qoGodSkillUpgradeTable[skillLevel];
    return priceOf(qoItemTable.getGodSkillUpItems(), step.costitemCount, step.costgold);
}

}
