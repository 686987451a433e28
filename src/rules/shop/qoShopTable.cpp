#include "qoShopTable.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>
#include <tuple>

Table<qoShopRecord> qoShopTable("config/shop", [](Cells& c, qoShopRecord& r) {
    c >> r.index >> r.shoptype >> r.awardType >> r.templateId >> r.count >> r.comeOutLevel >> r.clearLevel >> r.viplvl;
    c >> r.moneyType >> r.price >> r.isSale >> r.grid >> r.weight;
});

Value shopSettings(int shop) { return keyed("config/gameCommon")["shops"][shop]; }

Renewals shopRenewals(int shop, double now, int zone) {
    constexpr double Day = 86400;
    double midnight = std::floor((now + zone) / Day) * Day - zone;
    Renewals around{midnight - Day, midnight + 2 * Day};
    for (double day : {midnight - Day, midnight, midnight + Day})
        for (Value time : shopSettings(shop)["dailyRefreshTime"]) {
            double at = day + GetTimeByStr(time.text());
            if (at <= now) around.last = std::max(around.last, at);
            else around.next = std::min(around.next, at);
        }
    return around;
}

bool canBuyFlip(const Value& shopKingInfo) {
    int faceDown = 0;
    for (Value card : shopKingInfo["ShopKingList"]) faceDown += !card["ShopIndex"].flag();
    return faceDown > shopKingInfo["LeftCount"].num();
}

int priceAfter(int bought, const Value& ladder) { return ladder[std::min(std::max(bought, 0), ladder.size() - 1)].num(); }

static EItemGetWayType wayOf(int shop) {
    switch (shop) {
    case EShopType::Mystery: return EItemGetWayType::GetWay_ShopShenMi;
    case EShopType::Honor: return EItemGetWayType::GetWay_ShopHonor;
    case EShopType::Maze: return EItemGetWayType::GetWay_MazeShop;
    case EShopType::World: return EItemGetWayType::GetWay_ShopWorld;
    default: return EItemGetWayType::GetWay_ShopNormal;
    }
}

static ItemSource sold([](ItemWays& ways) {
    std::vector<const qoShopRecord*> goods;
    for (auto& row : qoShopTable)
        if (row.isSale) goods.push_back(&row);
    std::ranges::stable_sort(goods, {}, [](auto* row) { return std::tuple(row->shoptype, row->viplvl, row->comeOutLevel); });
    for (auto* row : goods) ways.addGoods(wayOf(row->shoptype), row->templateId, row->awardType, row->comeOutLevel, row->viplvl);
});
