#include "qoBarRewardTable.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

BarRewardTable qoBarRewardTable("config/barRewards", [](Cells& c, qoBarRewardRecord& r) {
    c >> r.poolType >> r.awardType >> r.templateId >> r.count >> r.weight >> r.viplimit >> r.bPreview;
});

std::vector<const qoBarRewardRecord*> BarRewardTable::getPool(EBarAwardPoolType pool, int vipLevel) const {
    std::vector<const qoBarRewardRecord*> rows;
    for (auto& row : *this)
        if (row.poolType == pool && row.viplimit <= vipLevel) rows.push_back(&row);
    return rows;
}

std::vector<const qoHeroRecord*> BarRewardTable::getHeroPreViewByCountry(ECountryType country) const {
    std::vector<const qoHeroRecord*> heroes;
    for (auto& row : *this) {
        if (!row.bPreview || (row.awardType != ECommonAwardType::Hero && row.awardType != ECommonAwardType::HeroFrag)) continue;
        auto* hero = qoHeroTable.find(row.templateId);
        if (hero && hero->country == country && !std::ranges::count(heroes, hero)) heroes.push_back(hero);
    }
    std::stable_sort(heroes.begin(), heroes.end(), [](auto* a, auto* b) { return a->rarity > b->rarity; });
    return heroes;
}

static ItemSource drawn([](ItemWays& ways) {
    for (auto& row : qoBarRewardTable) ways.add(EItemGetWayType::GetWay_Pub, row.templateId, row.awardType);
});
