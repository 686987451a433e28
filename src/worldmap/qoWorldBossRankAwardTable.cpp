/*
 * Loads the boss's rank awards, reading rank before award in each row.
 */
#include "qoWorldBossRankAwardTable.h"
#include "core/Cells.h"

Table<qoWorldBossRankAwardRecord> qoWorldBossRankAwardTable("config/worldBoss/worldBossRankAward", [](Cells& c, qoWorldBossRankAwardRecord& r) {
    c >> r.rank >> r.award;
});
