// The tables of the maze beside its events: lands, what a design may hold, difficulties, awards and goods.
//
//   int roads = qoMazeMapEventTable.getRecord(bestScore).grid;
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <array>
#include <string>

struct qoMazeFashionRecord {  // a land: forest, ice, volcano
    int id = 0;
    std::string name;
    std::vector<std::string> road1, road2, road3, block1, block2;  // its tiles, from the common to the rare
    std::string sign;
    int weight = 0;
    std::vector<int> scene;  // of its fights
    std::string getRandomRoad() const;
    std::string getRandomBlock() const;
};
extern Table<qoMazeFashionRecord> qoMazeFashionTable;

// Rows that hold from a population on.
template <class Record> struct ScoreTable : Table<Record> {
    using Table<Record>::Table;
    const Record& getRecord(int score) const {
        const Record* best = &(*this)[0];
        for (auto& row : *this)
            if (row.score <= score && row.score > best->score) best = &row;
        return *best;
    }
};

struct qoMazeMapEventRecord {
    struct Range {
        int least = 0, most = 0;
    };
    int score = 0, grid = 0, debuff = 0;  // a design's roads, and what its traps may cost
    Range box, buff, npc, tool;           // what the server strews over it
    int combatCD = 0;                     // minutes that a raid may last
};
extern ScoreTable<qoMazeMapEventRecord> qoMazeMapEventTable;

struct qoMazeGongPinRecord {
    int score = 0, level = 0;
    std::vector<Award> awardNormal;
};
struct MazeGongPinTable : ScoreTable<qoMazeGongPinRecord> {
    using ScoreTable::ScoreTable;
    const qoMazeGongPinRecord& after(const qoMazeGongPinRecord& row) const;  // the highest is its own next
};
extern MazeGongPinTable qoMazeGongPinTable;

constexpr int MazeWays = 3;  // to attack an exit, counted from 1
constexpr const char* mazeWayNames[MazeWays] = {"暗中营救", "后方偷袭", "全面进攻"};
struct qoMazeLevelRecord {
    int index = 0, stars = 0;
    double matchLower = 0, matchUpper = 0;  // the defender's population, as a multiple of the attacker's
    int baseScore = 0;
    std::array<double, MazeWays + 1> star{}, starRate{};  // by way: of the population won, of the guards' strength
    std::vector<Award> awardList;
    int gain(int way) const { return int(star.at(size_t(way)) * baseScore); }
};
struct MazeLevelTable : Table<qoMazeLevelRecord> {
    using Table::Table;
    const qoMazeLevelRecord& getRecord(int index) const { return (*this)[find(index) ? index : 1]; }
};
extern MazeLevelTable qoMazeLevelTable;

struct qoMazeStarAwardRecord {
    int starId = 0;
    std::vector<Award> awardNormal;
};
extern Table<qoMazeStarAwardRecord> qoMazeStarAwardTable;

struct qoMazeIconSetRecord {
    int diff = 0, forceId = 0;
    std::string name, levelIcon;
};
struct MazeIconSetTable : ListTable<qoMazeIconSetRecord> {
    using ListTable::ListTable;
    std::vector<const qoMazeIconSetRecord*> getRecord(int diff) const;
};
extern MazeIconSetTable qoMazeIconSetTable;

struct qoMazeAchievementShopRecord {
    int index = 0;
    Award goods;
    int moneyType = 0, price = 0, score = 0;
    bool isUnlocked(int bestScore) const { return bestScore > score; }
};
extern Table<qoMazeAchievementShopRecord> qoMazeAchievementShopTable;
