/*
 * Gives access to the tomb's settings and score awards, and registers both kinds of award as ways
 * to get an item.
 */
#include "qoBgzTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"

Table<ScoreAward> qoBgzScoreAwardTable("config/bgzScoreAward", [](Cells& c, ScoreAward& r) { c >> r.score >> r.awardList; });

Value bgzCommon(const char* key) { return keyed("config/bgzCommon")[key]; }
Value bgzLayer(int level) { return bgzCommon("levelList").find("level", level); }

std::vector<Award> bgzLevelAward(int level) {
    std::vector<Award> awards;
    // Each triple is type, id and count, in the order of Award's fields.
    for (Value triple : bgzLayer(level)["levelAward"]) awards.push_back({triple[0].num(), triple[1].num(), triple[2].num()});
    return awards;
}

// Exists for its callback, which lists guards' awards and score awards under different ways. Mind
// that add takes the id before the type.
static ItemSource source([](ItemWays& ways) {
    for (int level = 1; level <= BgzLayers; level++)
        for (auto& award : bgzLevelAward(level)) ways.add(EItemGetWayType::GetWay_Yuanzheng, award.id, award.type);
    for (auto& row : qoBgzScoreAwardTable)
        for (auto& award : row.awardList) ways.add(EItemGetWayType::GetWay_YuanzhengJiFen, award.id, award.type);
});
