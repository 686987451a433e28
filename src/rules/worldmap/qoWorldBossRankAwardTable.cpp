/*
 * Fills the rank award table, one band of ranks a row.
 */
#include "qoWorldBossRankAwardTable.h"
#include "rules/common/Cells.h"

Table<qoWorldBossRankAwardRecord> qoWorldBossRankAwardTable(
    "config/worldBoss/worldBossRankAward", [](Cells& c, qoWorldBossRankAwardRecord& r) { c >> r.rank >> r.award; });
