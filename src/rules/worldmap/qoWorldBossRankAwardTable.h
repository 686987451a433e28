// What the world boss leaves to those who hurt him most.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"

struct qoWorldBossRankAwardRecord {
    int rank = 0;
    std::vector<Award> award;
};  // rank: the last one that it holds for
extern Table<qoWorldBossRankAwardRecord> qoWorldBossRankAwardTable;
