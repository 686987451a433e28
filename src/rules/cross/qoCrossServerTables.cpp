/*
 * Loads the grades and the ladder, and decides which places a player may challenge.
 */
#include "qoCrossServerTables.h"
#include "rules/common/Cells.h"

Table<qoDanGradingRecord> qoDanGradingTable("config/crossServer/danGrading", [](Cells& c, qoDanGradingRecord& r) {
    c >> r.level >> r.name >> r.score >> r.officeId;
});
Table<qoLadderRecord> qoLadderTable("config/crossServer/ladder", [](Cells& c, qoLadderRecord& r) { c >> r.rank >> r.officeId; });

bool isWithinReach(int ownRank, int rank) {
    // Someone off the ladder counts as 51st, so he may challenge places 46 to 50.
    int from = ownRank > 0 ? ownRank : LADDER_PLACES + 1;
    return rank > 0 && rank < from && rank >= from - LADDER_REACH;
}
