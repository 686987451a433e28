/*
 * Loads the awards of a legion war and names the war as a way to get each item among them. The
 * tables are defined above the item source, so they are constructed before it.
 */
#include "qoWarAwardTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"

Table<qoWarPlayerScoreAwardRecord> qoWarPlayerScoreAwardTable(
    "config/legionWar/balancePlayerRank", [](Cells& c, qoWarPlayerScoreAwardRecord& r) { c >> r.rank >> r.awardList >> r.failAwardList; });
Table<qoWarLegionScoreAwardRecord> qoWarLegionScoreAwardTable(
    "config/legionWar/balanceLegionRank", [](Cells& c, qoWarLegionScoreAwardRecord& r) { c >> r.rank >> r.awardList; });
Table<qoWarForceWinAwardRecord> qoWarForceWinAwardTable("config/legionWar/balanceForceRank", [](Cells& c, qoWarForceWinAwardRecord& r) {
    c >> r.rank >> r.awardList1 >> r.awardList2 >> r.awardList3;
});

static ItemSource source([](ItemWays& ways) {
    auto list = [&](const std::vector<Award>& awards) {
        // The id goes before the type here, the other way round than in an Award.
        for (auto& award : awards) ways.add(EItemGetWayType::GetWay_Legionwar, award.id, award.type);
    };
    for (auto& row : qoWarForceWinAwardTable) {
        list(row.awardList1);
        list(row.awardList2);
        list(row.awardList3);
    }
    for (auto& row : qoWarLegionScoreAwardTable) list(row.awardList);
    for (auto& row : qoWarPlayerScoreAwardTable) {
        list(row.awardList);
        // The losers' awards are listed too, as an item may be found only there.
        list(row.failAwardList);
    }
});
