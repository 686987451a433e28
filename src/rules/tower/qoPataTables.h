// The tower: what each layer is, whom the server matches there, and what cards and the score pay.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include "rules/rank/scoreAwards.h"

struct qoPataLayerBaseRecord {
    int layer = 0, layerType = 0;
};
struct PataLayerBaseTable : Table<qoPataLayerBaseRecord> {
    using Table::Table;
    int number() const { return int(end() - begin()); }  // the top layer
    int countBetween(int layerType, int above, int last) const;
};
extern PataLayerBaseTable qoPataLayerBaseTable;

struct qoPataMatchBossRecord {
    int layer = 0, level = 0;
    double rate = 0;
    int baseScore = 0;
};
extern Table<qoPataMatchBossRecord> qoPataMatchBossTable;

extern Table<ScoreAward> qoPataScoreAwardTable;

struct qoPataTurnBrandAwardRecord {
    struct Prize {
        Award award;
        int percent = 0;
    };
    int level = 0;                          // an award layer
    std::vector<std::vector<Prize>> pools;  // gold, experience, food, items ...
};
extern Table<qoPataTurnBrandAwardRecord> qoPataTurnBrandAwardTable;

constexpr int PataCards = 3;  // of an award layer, and the offers of a buff layer
double pataScoreRate(int stars);
int pataCardPrice(int layer, int turned);  // diamonds
