// What diamonds buy at once: money, stamina, tickets. Each time of the day costs a little more; gold and food may come manifold.
#include "rules/shop/exchanges.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include <algorithm>

using Type = ECommonAwardType;

static Value exchangeInfo(Player& player) {
    Value info = player.today("Exchange");
    for (auto& offer : exchanges())
        if (offer.counter && !info[offer.counter]) info.set(offer.counter, 0);
    return info;
}
static Block info("ExchangeInfo", exchangeInfo);
static Watch watched({.block = "ExchangeInfo", .toldBy = {"WS_Common_DiamondExchange"}});

// How manifold the n-th exchange of the day is: a row of the setting says from when, how likely and by how much.
static int luckOf(const Value& rows, int nth) {
    Value row;
    for (Value next : rows)
        if (next[0].num() <= nth) row = next;
    return row && roll(1, 1000) <= row[1].real() * 1000 ? roll(row[2][0].num(), row[2][1].num()) : 1;
}

static Answer exchange(MSG_ID::WS_Common_DiamondExchange_Req, [](Player& player, const Value& ask) -> Value {
    int wanted = ask["ExchangeType"].num(), times = ask["CountTime"].num();
    auto* offer = exchangeOf(wanted);
    if (!offer || times < 1 || times > 100) refuse(EErrorCode::InvalidId);
    Value setting = offer->setting(), prices = setting["diamond"], info = exchangeInfo(player);
    bool halved = wanted == EExchangeType::BarMoney && runs(player, "DiscountBar");
    int manifold = 1, gained = 0;
    for (int i = 0; i < times; i++) {
        int nth = offer->counter ? info[offer->counter].num() + 1 : 1;
        if (offer->limit && nth > qoVipTable[player.vip()].*offer->limit) refuse(EErrorCode::NotEnoughCount);
        player.pay({Type::Diamond, 0, prices[std::min(nth, prices.size()) - 1].num() / (halved ? 2 : 1)});
        int luck = luckOf(setting["violent"], nth);
        manifold = std::max(manifold, luck);
        gained += setting["exchange"].num() * luck;
        if (offer->counter) info.set(offer->counter, nth);
    }
    Award award{offer->gives.type, offer->gives.id, gained};
    player.gain(award);
    if (wanted == EExchangeType::Gold) player.did("ExchangeGold", times);
    if (wanted == EExchangeType::Food) player.did("ExchangeFood", times);
    return {{"ExchangeInfo", info}, {"Violent", manifold}, {"AwardList", awardList({award})}};
});
