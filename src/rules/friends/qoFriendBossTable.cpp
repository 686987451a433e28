/*
 * Reads a row as its level, then the two forms one after the other, each with the same nine fields
 * in the same order.
 */
#include "qoFriendBossTable.h"
#include "rules/common/Cells.h"

Table<qoFriendBossRecord> qoFriendBossTable("config/friendBoss", [](Cells& c, qoFriendBossRecord& r) {
    c >> r.level;
    for (auto& f : r.bossInfo)
        c >> f.templateId >> f.index >> f.difficult >> f.victoryAward >> f.discoveryAward >> f.participationAward >> f.killAward >>
            f.time >> f.desc;
});
