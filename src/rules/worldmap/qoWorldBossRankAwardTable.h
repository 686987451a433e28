// What the world boss leaves to those who hurt him most.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"

struct qoWorldBossRankAwardRecord {  // rank: the last one that it holds for
    int rank = 0;
    std::vector<Award> award;
};
extern Table<qoWorldBossRankAwardRecord> qoWorldBossRankAwardTable;
