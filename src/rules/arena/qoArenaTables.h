// What the arena pays for places: daily for the present one, once for the best.
#pragma once
#include "rules/common/Table.h"

struct qoArenaDailyAwardRecord {  // rank: the last place that it holds for
    int rank = 0, diamond = 0, rankMoney = 0;
};
struct ArenaDailyAwardTable : Table<qoArenaDailyAwardRecord> {
    using Table::Table;
    const qoArenaDailyAwardRecord* getRecord(int place) const;  // none for places that are paid nothing
};
extern ArenaDailyAwardTable qoArenaDailyAwardTable;

struct qoArenaBestRankAwardRecord {  // for each place gained, from this place on
    int rank = 0;
    double diamond = 0;
};
struct ArenaBestRankAwardTable : Table<qoArenaBestRankAwardRecord> {
    using Table::Table;
    double getBestRankAward(int old, int best) const;
};
extern ArenaBestRankAwardTable qoArenaBestRankAwardTable;

int arenaResetPrice(int resetsToday);  // diamonds
