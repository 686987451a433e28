// What a war of the legions brings: by the place of a player and of a legion, and by whose side has won.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"

struct qoWarPlayerScoreAwardRecord {
    int rank = 0;
    std::vector<Award> awardList, failAwardList;
};
extern Table<qoWarPlayerScoreAwardRecord> qoWarPlayerScoreAwardTable;

struct qoWarLegionScoreAwardRecord {
    int rank = 0;
    std::vector<Award> awardList;
};
extern Table<qoWarLegionScoreAwardRecord> qoWarLegionScoreAwardTable;

// of members, advisers, leaders; rank 1 has won
struct qoWarForceWinAwardRecord {
    int rank = 0;
    std::vector<Award> awardList1, awardList2, awardList3;
};
extern Table<qoWarForceWinAwardRecord> qoWarForceWinAwardTable;
