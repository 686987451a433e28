// The grades that score earns in the war of all servers, and the offices that go with the places of its ladder.
#pragma once
#include "rules/common/Table.h"
#include <string>

constexpr int LADDER_PLACES = 50;
constexpr int LADDER_REACH = 5;  // so many places above his own a player may challenge
constexpr int DAN_RACE_FIGHTS = 5;

struct qoDanGradingRecord {  // score: at which it begins
    int level = 0;
    std::string name;
    int score = 0, officeId = 0;
};
extern Table<qoDanGradingRecord> qoDanGradingTable;

struct qoLadderRecord {
    int rank = 0, officeId = 0;
};
extern Table<qoLadderRecord> qoLadderTable;

bool isWithinReach(int ownRank, int rank);  // 0: he isn't on the ladder
