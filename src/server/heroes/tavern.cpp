// The tavern: two bars with free draws of their own. A player's first free and first paid draw come from pools of their own, and
// so does one draw in every ten that are bought together.
#include "heroes.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tavern/qoBarRewardTable.h"
#include "server/host/Watch.h"
#include "server/host/weights.h"
#include <algorithm>

using Pool = EBarAwardPoolType;

namespace {
struct Bar {
    const char* name;
    int token, price;          // the price in diamonds is only told
    int freeDaily, freeEvery;  // free draws of a day, and the seconds between two
    Pool first, firstPaid, sure, common;
};
}
static constexpr Bar normal{
    "NormalBar", ECommonAwardType::BarCard, 1, 5, 600, Pool::NormalFirst, Pool::NormalFirstPaid, Pool::NormalTen, Pool::Normal};
static constexpr Bar high{
    "HighBar", ECommonAwardType::BarMoney, 240, 2, 12 * 3600, Pool::HighFirst, Pool::HighFirstPaid, Pool::HighTen, Pool::High};

static Value entryOf(Player& player, const Bar& bar) {
    Value own = player.own(bar.name);
    return {{"FreeCount", player.today(bar.name)["Free"].num()},
            {"FreeTotalCount", bar.freeDaily},
            {"NextFreeTm", own["NextFreeTm"].real()},
            {"SinglePrice", bar.price},
            {"BarMoneyPrice", 1},
            {"TenPrice", 10 * bar.price},
            {"IsMoneyFirst", !own["Paid"]}};
}

static Value barInfo(Player& player) { return {{"BarList", Value::list({entryOf(player, normal), entryOf(player, high)})}}; }
static Block info("BarInfo", barInfo);
static Watch watched({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "BarInfo", .toldBy = {"WS_Bar_"}});

static Pool payForOne(Player& player, const Bar& bar) {
    Value own = player.own(bar.name), today = player.today(bar.name);
    if (today["Free"].num() < bar.freeDaily && own["NextFreeTm"].real() <= serverTime()) {
        bool first = !own["NextFreeTm"];
        today.set("Free", today["Free"].num() + 1);
        own.set("NextFreeTm", serverTime() + bar.freeEvery);
        return first ? bar.first : bar.common;
    }
    player.pay({bar.token, 0, 1});
    bool first = !own["Paid"];
    own.set("Paid", 1);
    return first ? bar.firstPaid : bar.common;
}

static std::vector<Pool> payForTen(Player& player, const Bar& bar) {
    player.pay({bar.token, 0, 10});
    std::vector<Pool> pools(10, bar.common);
    pools[size_t(roll(0, 9))] = bar.sure;
    return pools;
}

// The first paid draw promises a hero: one whom he has, or has the fragments for, would only bring him fragments.
static std::vector<const qoBarRewardRecord*> rowsOf(const Player& player, const Bar& bar, Pool pool) {
    auto rows = qoBarRewardTable.getPool(pool, player.vip());
    auto isHis = [&](auto* row) {
        if (row->awardType != ECommonAwardType::Hero) return false;
        int hero = row->templateId, needed = int(qoHeroTable.getHeroStarUpNeedFrag(hero, qoHeroTable[hero].star));
        return owns(player, hero) || player.count({ECommonAwardType::HeroFrag, hero}) >= needed;
    };
    if (pool == bar.firstPaid && !std::ranges::all_of(rows, isHis)) std::erase_if(rows, isHis);
    return rows;
}

static Answer draw(MSG_ID::WS_Bar_Draw_Req, [](Player& player, const Value& ask) -> Value {
    using Draw = EBarDrawType;
    int kind = ask["DrawType"].num();
    if (kind < Draw::NormalSingle || kind > Draw::NormalTen) refuse(EErrorCode::InvalidId);
    const Bar& bar = kind == Draw::NormalSingle || kind == Draw::NormalTen ? normal : high;
    std::vector<Award> awards;
    for (Pool pool : kind <= Draw::DiamondSingle ? std::vector{payForOne(player, bar)} : payForTen(player, bar)) {
        auto& row = drawByWeight(rowsOf(player, bar, pool));
        awards.push_back({row.awardType, row.templateId, row.count});
    }
    player.gain(awards);
    player.did("BarDraw", int(awards.size()));
    player.did(bar.name, int(awards.size()));
    return {{"AwardList", awardList(awards)}, {"BarInfo", barInfo(player)}};
});
