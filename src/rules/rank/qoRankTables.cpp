#include "qoRankTables.h"
#include "rules/common/Cells.h"

RankAwardTable::RankAwardTable(const char* file) : Table(file, [](Cells& c, qoRankAwardRecord& r) { c >> r.rank >> r.award; }) {}

std::vector<Award> RankAwardTable::getAwardByRank(int rank) const {
    const qoRankAwardRecord* bracket = nullptr;
    for (auto& row : *this)
        if (row.rank <= rank && (!bracket || row.rank > bracket->rank)) bracket = &row;
    return bracket ? bracket->award : std::vector<Award>();
}

static struct {
    int type;
    RankAwardTable table;
} categories[] = {
    {ERankType::FV, RankAwardTable("config/activity/OpenSerFV")},
    {ERankType::Legion, RankAwardTable("config/activity/OpenSerLegion")},
    {ERankType::Level, RankAwardTable("config/activity/OpenSerLevel")},
    {ERankType::PataLevel, RankAwardTable("config/activity/OpenSerPataLevel")},
    {ERankType::GameLevel, RankAwardTable("config/activity/OpenSerGameLevel")},
    {ERankType::Consume, RankAwardTable("config/activity/OpenSerConsume")},
    {ERankType::Recharge, RankAwardTable("config/activity/OpenSerRecharge")},
};

std::vector<Award> OpenSerTable::getAwardByRank(int rank, ERankType type) const {
    for (auto& category : categories)
        if (category.type == type) return category.table.getAwardByRank(rank);
    return {};
}

RankAwardTable qoActSgWuShuangAwardTable("config/activity/actSgWuShuangAward");
Table<qoActSgWuShuangRecord> qoActSgWuShuangTable("config/activity/actSgWuShuang", [](Cells& c, qoActSgWuShuangRecord& r) {
    c >> r.id >> r.name >> r.star >> r.desc >> r.icon >> r.linkUrl;
});
