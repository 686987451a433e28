// The tomb: eight layers of five holes, and what the score of all raids together pays.
#pragma once
#include "rules/rank/scoreAwards.h"

constexpr int BgzLayers = 8, BgzHoles = 5;
constexpr int BgzResetVip = 11;  // from which the tomb can be reset and swept

Value bgzCommon(const char* key);
Value bgzLayer(int level);                    // its row of the levelList
std::vector<Award> bgzLevelAward(int level);  // for each guard who is beaten there

extern Table<ScoreAward> qoBgzScoreAwardTable;
