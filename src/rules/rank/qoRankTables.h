// What places earn in the contest of a new server and in the race for fight value, and the ways to win that race.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

struct qoRankAwardRecord {  // rank: the first place that it holds for
    int rank = 0;
    std::vector<Award> award;
};
struct RankAwardTable : Table<qoRankAwardRecord> {
    explicit RankAwardTable(const char* file);
    std::vector<Award> getAwardByRank(int rank) const;
};

struct OpenSerTable {
    static constexpr int lastPaid = 50;  // the place
    std::vector<Award> getAwardByRank(int rank, ERankType type) const;
};
inline constexpr OpenSerTable qoOpenSerTable;

extern RankAwardTable qoActSgWuShuangAwardTable;

struct qoActSgWuShuangRecord {
    int id = 0;
    std::string name;
    int star = 0;
    std::string desc, icon, linkUrl;
};
extern Table<qoActSgWuShuangRecord> qoActSgWuShuangTable;
