// What the player needs to rise, and gets for it. Its rows are also the highest level that anything in the game can have.
#pragma once
#include "rules/common/Table.h"

struct qoPlayerUpgradeRecord {  // from this level to the next
    int lvl = 0, exp = 0, tili = 0;
};
struct PlayerUpgradeTable : Table<qoPlayerUpgradeRecord> {
    using Table::Table;
    int getExpNeed(int level) const { return (*this)[level].exp; }
    int getLevelAward(int level) const { return (*this)[level].tili; }
    int maxLevel() const { return int(end() - begin()); }
};
extern PlayerUpgradeTable qoPlayerUpgradeTable;
