// The king road, a season from the 1st to the 25th of each month: its levels, weekly tasks, score shop and the awards of its ranks.
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

Value kingRoadBase(const char* key);
int kingRoadLevelExp();  // from one level to the next

struct KingRoadSeason {
    double start = 0, end = 0;
    bool runsAt(double time) const { return time >= start && time < end; }
};
KingRoadSeason kingRoadSeasonIn(double time, int zone);  // of that time's month

struct qoKingRoadLevelRecord {  // for all, and for who has bought the pass
    int level = 0;
    std::vector<Award> awardLow, awardHigh;
};
struct KingRoadLevelTable : Table<qoKingRoadLevelRecord> {
    using Table::Table;
    int maxLevel() const { return int(end() - begin()); }
    std::vector<Award> getAwardList() const;  // of all levels and both tracks
};
extern KingRoadLevelTable qoKingRoadLevelTable;

struct qoKingRoadRankRecord {
    int rank = 0;
    std::vector<Award> rankAward;
};
struct KingRoadRankTable : Table<qoKingRoadRankRecord> {
    using Table::Table;
    std::vector<Award> getAwardByRank(int rank) const;  // the last row's for all beyond it
};
extern KingRoadRankTable qoKingRoadRankTable;

struct qoKingRoadWeekScoreRecord {
    int grid = 0;
    std::vector<Award> award;
    int score = 0, numLimit = 0, unlockLv = 0;  // numLimit 0: as often as the score pays for
};
extern Table<qoKingRoadWeekScoreRecord> qoKingRoadWeekScoreTable;

constexpr int KingRoadTaskSlots = 5;
struct qoKingRoadWeekTaskRecord {
    int taskId = 0, grid = 0, star = 0, weight = 0;
    std::string name, desc;
    int targetType = 0, targetNum = 0, expAward = 0;
};
extern Table<qoKingRoadWeekTaskRecord> qoKingRoadWeekTaskTable;
bool isOnlyKingRoadTask(int taskId);  // of its grid: no other can be drawn in its place
