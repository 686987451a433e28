#include "qoPataTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>

PataLayerBaseTable qoPataLayerBaseTable("config/pata/pataLayerBase", [](Cells& c, qoPataLayerBaseRecord& r) {
    c >> r.layer >> r.layerType;
});
Table<qoPataMatchBossRecord> qoPataMatchBossTable("config/pata/pataMatchBoss", [](Cells& c, qoPataMatchBossRecord& r) {
    c >> r.layer >> r.level >> r.rate >> r.baseScore;
});
Table<ScoreAward> qoPataScoreAwardTable("config/pata/pataScoreAward", [](Cells& c, ScoreAward& r) { c >> r.score >> r.awardList; });

static void read(Cells& c, qoPataTurnBrandAwardRecord::Prize& prize) {
    c >> prize.award.type >> prize.award.id >> prize.award.count >> prize.percent;
}

Table<qoPataTurnBrandAwardRecord> qoPataTurnBrandAwardTable("config/pata/pataTurnBrandAward", [](Cells& c, qoPataTurnBrandAwardRecord& r) {
    c >> r.level;
    for (int pool = 0; pool < 6; pool++) c >> r.pools.emplace_back();
    std::erase_if(r.pools, [](auto& pool) { return pool.empty(); });
});

static ItemSource source([](ItemWays& ways) {
    auto list = [&](EItemGetWayType way, const Award& award, int layer = 0) {
        if (award.id > 0) ways.add(way, award.id, award.type, layer);
    };
    for (auto& row : qoPataScoreAwardTable)
        for (auto& award : row.awardList) list(EItemGetWayType::GetWay_PataJiFen, award);
    for (auto& row : qoPataTurnBrandAwardTable)
        for (auto& pool : row.pools)
            for (auto& prize : pool) list(EItemGetWayType::GetWay_PataDiaoluo, prize.award, row.level);
});

int PataLayerBaseTable::countBetween(int layerType, int above, int last) const {
    return int(
        std::count_if(begin(), end(), [&](auto& row) { return row.layerType == layerType && row.layer > above && row.layer <= last; }));
}

static Value common(const char* key) { return keyed("config/pata/pataCommon")[key]; }

double pataScoreRate(int stars) {
    Value entry = common("scoreRate").find("result", stars);
    return entry ? entry["rate"].real() : 1;
}

int pataCardPrice(int layer, int turned) {
    return common("randAwardDiamond")[turned].num() * (1 + std::clamp(layer, 0, qoPataLayerBaseTable.number()) / 10);
}
