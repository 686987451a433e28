/*
 * Loads the tables of the king road and works out what its rows don't say directly: the dates of a
 * season, the awards of a rank, and whether a weekly task has rivals in its grid.
 */
#include "qoKingRoadTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include "rules/common/texts.h"
#include "rules/common/usable.h"
#include <algorithm>

Value kingRoadBase(const char* key) { return keyed("config/kingRoad/kingRoadBase")[key]; }

int kingRoadLevelExp() {
    constexpr int Usual = 1000;
    int exp = kingRoadBase("levelExp").num();
    if (exp <= 0) warnOfMissingRow("config/kingRoad/kingRoadBase");
    // A missing, zero or negative setting is reported and replaced by 1000, so the result is
    // always above 0.
    return exp > 0 ? exp : Usual;
}

KingRoadSeason kingRoadSeasonIn(double time, int zone) {
    // The dash turns 202405 into 2024-05, so this season runs from 2024-05-01 05:00:00 to
    // 2024-05-25 22:00:00 in the given zone.
    std::string month = SprintfYYYYMM(int64_t(time), zone).insert(4, "-");
    return {double(GetTimeByDate(month + "-01 05:00:00", zone)), double(GetTimeByDate(month + "-25 22:00:00", zone))};
}

KingRoadLevelTable qoKingRoadLevelTable("config/kingRoad/kingRoadLevel", [](Cells& c, qoKingRoadLevelRecord& r) {
    c >> r.level >> r.awardLow >> r.awardHigh;
});

// Awards are strung together level by level, low track first; equal ones aren't merged.
std::vector<Award> KingRoadLevelTable::getAwardList() const {
    std::vector<Award> all;
    for (auto& row : *this)
        for (auto* track : {&row.awardLow, &row.awardHigh}) all.insert(all.end(), track->begin(), track->end());
    return all;
}

KingRoadRankTable qoKingRoadRankTable("config/kingRoad/kingRoadRank", [](Cells& c, qoKingRoadRankRecord& r) {
    c >> r.rank >> r.rankAward;
});

// Each row that starts at or before the rank replaces the one before, so the rows must ascend.
// With rows 1, 4 and 10, rank 7 gets the awards of row 4, and rank 0 gets none.
std::vector<Award> KingRoadRankTable::getAwardByRank(int rank) const {
    std::vector<Award> awards;
    for (auto& row : *this)
        if (row.rank <= rank) awards = row.rankAward;
    return awards;
}

Table<qoKingRoadWeekScoreRecord> qoKingRoadWeekScoreTable("config/kingRoad/kingRoadWeekScore", [](Cells& c, qoKingRoadWeekScoreRecord& r) {
    c >> r.grid >> r.award >> r.score >> r.numLimit >> r.unlockLv;
});

Table<qoKingRoadWeekTaskRecord> qoKingRoadWeekTaskTable("config/kingRoad/kingRoadWeekTask", [](Cells& c, qoKingRoadWeekTaskRecord& r) {
    c >> r.taskId >> r.grid >> r.star >> r.weight >> r.name >> r.desc >> r.targetType >> r.targetNum >> r.expAward;
});

bool isOnlyKingRoadTask(int taskId) {
    int grid = qoKingRoadWeekTaskTable[taskId].grid;
    // The task counts itself, so 1 means that it is alone in its grid.
    return std::ranges::count(qoKingRoadWeekTaskTable, grid, &qoKingRoadWeekTaskRecord::grid) == 1;
}
