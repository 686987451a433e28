/*
 * Loads the arena's payments and works out what a place, a new best place or a further reset is
 * worth.
 */
#include "qoArenaTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>

ArenaDailyAwardTable qoArenaDailyAwardTable("config/arenaDailyAward", [](Cells& c, qoArenaDailyAwardRecord& r) {
    c >> r.rank >> r.diamond >> r.rankMoney;
});
ArenaBestRankAwardTable qoArenaBestRankAwardTable("config/arenaBestRankAward", [](Cells& c, qoArenaBestRankAwardRecord& r) {
    c >> r.rank >> r.diamond;
});

const qoArenaDailyAwardRecord* ArenaDailyAwardTable::getRecord(int place) const {
    // Needs rows in ascending rank. With ranks 1, 5 and 10, place 3 gets the row of 5, and place
    // 11 gets none.
    auto found = std::find_if(begin(), end(), [&](auto& row) { return row.rank >= place; });
    return found == end() ? nullptr : found;
}

double ArenaBestRankAwardTable::getBestRankAward(int old, int best) const {
    double diamond = 0;
    for (auto row = begin(); row != end(); ++row) {
        // Each row pays for the places from its rank up to the next row's. With 10 diamonds from
        // rank 1 and 4 from rank 5, rising from 8 to 3 gives 2 * 10 + 3 * 4 = 32.
        int first = std::max(best, row->rank), last = row + 1 == end() ? old : std::min(old, row[1].rank);
        if (first < last) diamond += (last - first) * row->diamond;
    }
    return diamond;
}

int arenaResetPrice(int resetsToday) {
    Value prices = keyed("config/arenaBase")["resetDiamond"];
    // Resets beyond the list cost its last price. The size is checked first because clamp needs a
    // valid range.
    return prices.size() ? prices[std::clamp(resetsToday, 0, prices.size() - 1)].num() : 100;
}
