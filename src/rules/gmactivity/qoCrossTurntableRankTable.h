// What the ranks of the turntable of all servers earn.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoCrossTurntableRankRecord {  // rank: the best of its bracket
    int rank = 0;
    std::vector<Award> rankAward;
};
struct CrossTurntableRankTable : Table<qoCrossTurntableRankRecord> {
    using Table::Table;
    static constexpr int LastRank = 50;                 // on the list
    std::vector<Award> getAwardByRank(int rank) const;  // none for a rank before the first
    // of the brackets, from 1: "第4-6名：【金币X100】、【...】"
    std::string getAwardStringByRank(int row, std::string (*nameOf)(const Award&)) const;
};
extern CrossTurntableRankTable qoCrossTurntableRankTable;
