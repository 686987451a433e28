// Awards for a score that only grows, each paid once: the tower's, the tomb's.
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/records.h"

struct ScoreAward {
    int score = 0;
    std::vector<Award> awardList;
};

struct ScoreAwards {
    const Table<ScoreAward>& table;  // the lowest score first
    int total = 0;
    Value claimed;  // the server's list of {Score}

    bool isClaimed(const ScoreAward& row) const { return bool(claimed.find("Score", row.score)); }
    bool isClaimable(const ScoreAward& row) const { return row.score <= total && !isClaimed(row); }
    bool waits() const;                     // one is claimable
    int firstUnclaimed() const;             // its place, from 0; 0 when all are claimed
    std::vector<Award> totalAward() const;  // of those that are claimed
};
