// Recharge and VIP levels. An order is made, then paid at the cashier, which credits it; the player's client is told and asks what it brought.
#include "base/digest.h"
#include "base/number.h"
#include "rules/common/constants.h"
#include "rules/common/settings.h"
#include "rules/common/texts.h"
#include "rules/common/usable.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/Owed.h"
#include "server/host/Page.h"
#include "server/host/Sale.h"
#include "server/host/Watch.h"
#include "server/host/cashier.h"
#include <algorithm>

using Type = ECommonAwardType;

// ---- Levels

static int growthOf(Player& player) { return std::max(player.own("Vip")["Exp"].num(), qoVipTable[player.vip()].growthValue); }

// Exp is a running total, not progress within a level, and one award may lift him several levels.
// With thresholds of 100, 300 and 700, a total of 50 plus 300 reaches level 2. The level starts
// from the present one and can't sink here.
static Gain growth(Type::VipExp, [](Player& player, const Award& award) {
    // growthOf yields at least the threshold of his present level, so a stored total that lags
    // behind the level is made good before the award is added.
    int exp = growthOf(player) + award.count, level = player.vip();
    while (level < MAX_VIPLEVEL && exp >= qoVipTable[level + 1].growthValue) level++;
    player.own("Vip").set("Exp", exp);
    player.data["BaseInfo"].set("VipLevel", level);
    return true;
});

// ---- Gifts, each taken once: ever, or a day

namespace {
// A claim put together anew for each request. The record in taken is shared with the player's
// data, so marking it in give is what makes the claim last; earned is a snapshot from the moment
// of building.
struct Gift {
    Value taken;  // the record that remembers it
    std::string name;
    bool earned;
    std::vector<Award> awards;

    // 0 is not earned, 1 ready to take, 2 taken. Taken goes first, so a gift whose condition has
    // lapsed since it was taken still shows 2.
    int state() const { return taken[name] ? 2 : earned; }
    Value shown() const { return {{"State", state()}, {"AwardList", awardList(awards)}}; }
    void give(Player& player) {
        if (state() != 1) refuse(taken[name] ? EErrorCode::AwardAlreadyGain : EErrorCode::ConditionNotMet);
        taken.set(name, 1);
        player.gain(awards);
    }
};
}

static const jxVipShopRecord& cardOf(int type) {
    return neededRow(qoVipShopTable, "config/vipShop", std::ranges::find(qoVipShopTable, type, &jxVipShopRecord::goodsType));
}
// Reads the time that credit stores for the goods. It stays after a card has run out, so this
// means bought at some time, not running now.
static bool hasBought(Player& player, const jxVipShopRecord& goods) { return player.own("Bought")[goods.id].flag(); }
// CardEnds holds the number of the first day without the card: an end of 130 on day 100 leaves 30.
// A card that has ended or was never bought gives 0.
static int daysLeft(Player& player, int card) { return std::max(player.own("CardEnds")[card].num() - player.day(), 0); }

// The level number is the key in VipGifts, which the first-purchase gifts share under words such
// as First and Month, so the two kinds can't collide.
static Gift levelGift(Player& player, const qoVipRecord& level) {
    return {player.own("VipGifts"), std::to_string(level.vipLevel), player.vip() >= level.vipLevel, level.vipGift};
}

// Recharge is raised in credit by the exp of the goods, so what opens this gift is a credited
// purchase that brings exp.
static Gift firstGift(Player& player) {
    return {player.own("VipGifts"),
            "First",
            player.done("Recharge") > 0,
            {{Type::Hero, 2011, 1}, {Type::Item, 1031072, 1}, {Type::BarMoney, 0, 5}, {Type::Item, 2040301, 20}, {Type::Gold, 0, 200000}}};
}

// Depends on purchases, not on days left, so a gift not yet taken waits even after the card has
// ended. For Both, the two cards need not have run at the same time.
static Gift firstCardGift(Player& player, int card) {
    bool month = hasBought(player, cardOf(EVipGoodsType::Month)), quarter = hasBought(player, cardOf(EVipGoodsType::Quarter));
    switch (card) {
    case FirstCard_Month: return {player.own("VipGifts"), "Month", month, {{Type::BarMoney, 0, 5}}};
    case FirstCard_Quarter: return {player.own("VipGifts"), "Quarter", quarter, {{Type::Item, 3050006, 1}}};
    case FirstCard_Both: return {player.own("VipGifts"), "Both", month && quarter, {{Type::Item, 1032004, 1}}};
    default: refuse(EErrorCode::InvalidId);
    }
}

static Gift cardWage(Player& player, int card) {
    return {player.today("Cards"), std::to_string(card), daysLeft(player, card) > 0, {{Type::Diamond, 0, cardOf(card).dailyDiamond}}};
}

// Both cards must be running, so the shorter one decides: 12 and 80 days left give 12.
static int daysOfBoth(Player& player) { return std::min(daysLeft(player, EVipGoodsType::Month), daysLeft(player, EVipGoodsType::Quarter)); }
// Has its own key beside the card numbers in today's record, so it can be taken on top of both
// single wages.
static Gift bothWage(Player& player) {
    return {player.today("Cards"), "Both", daysOfBoth(player) > 0, {{Type::Tili, 0, 60}, {Type::Item, 2030001, 20}}};
}

static Value wageInfo(const Gift& wage, int days) {
    return {{"DailyAward", wage.state()}, {"LeftDay", days}, {"AwardList", awardList(wage.awards)}};
}
static Value cardInfo(Player& player, int card) { return wageInfo(cardWage(player, card), daysLeft(player, card)); }

static constexpr int SmallGiftDays = 3;
// Counts claims, not days: a day on which he takes nothing costs him none of them.
static int claimsLeft(Player& player, const jxVipShopRecord& goods) { return player.own("SmallGifts")[goods.id].num(); }
// Two records of the same name work together: the lasting one holds the claims left, today's one
// marks the claim of this day. After his last claim the state stays 2 until the day changes, then
// falls to 0.
static Gift smallGift(Player& player, const jxVipShopRecord& goods) {
    return {player.today("SmallGifts"), std::to_string(goods.id), claimsLeft(player, goods) > 0, goods.awardList};
}

static Value vipInfo(Player& player) {
    Value gifts = Value::list(), shop = Value::list(), small = Value::list();
    for (auto& row : qoVipTable)
        if (!row.vipGift.empty())
            gifts.add({{"Level", row.vipLevel},
                       {"ShowDiamond", row.vipGiftInitDiamond},
                       {"SaleDiamond", row.vipGiftDiamond},
                       {"State", levelGift(player, row).state()},
                       {"AwardList", awardList(row.vipGift)}});
    for (auto& goods : qoVipShopTable) {
        if (goods.goodsType == ActivityGoods) continue;
        // Goods of this type go into a list of their own, since they show claims left where the
        // others show prices and diamonds.
        if (goods.goodsType == EVipGoodsType::Limit)
            small.add({{"GoodsId", goods.id}, {"State", smallGift(player, goods).state()}, {"LeftCount", claimsLeft(player, goods)}});
        else
            shop.add(
                {{"GoodsId", goods.id},
                 {"GoodsType", goods.goodsType},
                 {"BuyState", int(hasBought(player, goods))},
                 {"IsHot", int(goods.isHot)},
                 {"Price", goods.price},
                 {"Diamond", goods.diamond},
                 {"Icon", goods.icon},
                 {"FirstDiamond", goods.firstDiamond},
                 {"FollowDiamond", goods.followDiamond},
                 {"DailyDiamond", goods.dailyDiamond}});
    }
    return {
        {"VipBaseInfo", {{"Exp", growthOf(player)}, {"NextTotalExp", qoVipTable[std::min(player.vip() + 1, MAX_VIPLEVEL)].growthValue}}},
        {"VipGift", gifts},
        {"VipShop", shop},
        {"DailyLimitShop", small},
        {"FirstBuy", firstGift(player).shown()},
        {"FirstMonthCard", firstCardGift(player, FirstCard_Month).shown()},
        {"FirstQuarterCard", firstCardGift(player, FirstCard_Quarter).shown()},
        {"FirstTwoCard", firstCardGift(player, FirstCard_Both).shown()},
        {"MonthCard", cardInfo(player, EVipGoodsType::Month)},
        {"QuarterCard", cardInfo(player, EVipGoodsType::Quarter)},
        {"TwoCard", wageInfo(bothWage(player), daysOfBoth(player))}};
}
static Block vip("VipInfo", vipInfo);
static Watch
    watched({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "VipInfo", .toldBy = {"WS_Vip_", "WS_ActivityAct_FirstRecharge"}});

static Answer buyGift(MSG_ID::WS_Vip_VipGiftBuy_Req, [](Player& player, const Value& ask) -> Value {
    auto& level = qoVipTable[ask["VipLevel"].num()];
    if (level.vipGift.empty()) refuse(EErrorCode::InvalidId);
    // Asked before give, which would refuse a low level too, but with the less telling
    // ConditionNotMet.
    if (player.vip() < level.vipLevel) refuse(EErrorCode::NotEnoughVipLevel);
    levelGift(player, level).give(player);
    player.pay({Type::Diamond, 0, level.vipGiftDiamond});
    return {{"VipInfo", vipInfo(player)}};
});

static Answer takeFirst(MSG_ID::WS_ActivityAct_FirstRecharge_Req, [](Player& player, const Value&) -> Value {
    firstGift(player).give(player);
    return {{"FirstBuy", firstGift(player).shown()}};
});

static Answer takeFirstCard(MSG_ID::WS_Vip_FirstCardAward_Req, [](Player& player, const Value& ask) -> Value {
    firstCardGift(player, ask["CardType"].num()).give(player);
    return {{"VipInfo", vipInfo(player)}};
});

static Answer takeSmall(MSG_ID::WS_Vip_DailyLimitAward_Req, [](Player& player, const Value& ask) -> Value {
    auto& goods = qoVipShopTable[ask["GoodsId"].num()];
    smallGift(player, goods).give(player);
    // give has refused unless a claim was left, so the count can't drop below 0. Goods of other
    // types have no claims and stop there as well.
    player.own("SmallGifts").set(std::to_string(goods.id), claimsLeft(player, goods) - 1);
    return {{"VipInfo", vipInfo(player)}};
});

static Answer takeWage(MSG_ID::WS_ActivityAct_VipCardAward_Req, [](Player& player, const Value& ask) -> Value {
    int card = ask["GoodsType"].num();
    // cardWage looks up the goods of the given type, so types that are not one of the two cards
    // with a wage are turned away first.
    if (card != EVipGoodsType::Month && card != EVipGoodsType::Quarter) refuse(EErrorCode::InvalidId);
    cardWage(player, card).give(player);
    return {{"MonthCard", cardInfo(player, EVipGoodsType::Month)}, {"QuarterCard", cardInfo(player, EVipGoodsType::Quarter)}};
});

static Answer takeBothWage(MSG_ID::WS_ActivityAct_TwoCardAward_Req, [](Player& player, const Value&) -> Value {
    bothWage(player).give(player);
    return {{"TwoCard", wageInfo(bothWage(player), daysOfBoth(player))}};
});

// They were paid for, so each day that passes without him is owed too.
static Owed wages("月卡", [](Player& player) {
    // Days since the one his data stands at, that day included and the present one not.
    int passed = serverDay() - player.day();
    std::vector<Award> left;
    auto owe = [&](const Gift& wage, int days) {
        for (auto award : wage.awards) {
            // Days without the card are not owed, nor is the day whose wage he has taken. With 5
            // days left, 10 passed and the first one taken, 4 wages are owed; with 2 passed, 1 is.
            award.count *= std::min(days, passed) - bool(wage.taken[wage.name]);
            left.push_back(award);
        }
    };
    for (int card : {EVipGoodsType::Month, EVipGoodsType::Quarter}) owe(cardWage(player, card), daysLeft(player, card));
    owe(bothWage(player), daysOfBoth(player));
    return left;
});

// ---- Orders

static void requireForSale(Player& player, const jxVipShopRecord& goods, double ordered = 0) {
    // State 0 is needed, so limited goods can't be bought again while claims are left, nor on the
    // day of the last claim. Other goods have no claims and pass. The sales then add their own
    // conditions, with ordered at 0 for a new order and at its time of creation for a paid one.
    if (smallGift(player, goods).state() != 0) refuse(EErrorCode::NotEnoughCount);
    for (auto* sale = Sale::first; sale; sale = sale->next) sale->check(player, goods, ordered);
}

static Value createOrder(Player& player, const Value& ask) {
    constexpr int MostOpen = 20;
    auto* goods = qoVipShopTable.find(ask["GoodsId"].num());
    if (!goods) refuse(EErrorCode::InvalidId);
    // The client must send the same digests: for player 7 and goods 12, Sign is that of 7:12. Cfm
    // covers Sign, the order key from the settings and Extra, so another Extra needs another Cfm.
    std::string who = std::to_string(player.id()), sign = getMd5(who + ":" + std::to_string(goods->id));
    std::string confirmation = getMd5(sign + settings()["keys"]["order"].text() + ask["Extra"].text());
    if (ask["Sign"].text() != sign || ask["Cfm"].text() != confirmation) refuse(EErrorCode::ConditionNotMet);
    requireForSale(player, *goods);
    // Counted before the id is made, so that each order gets a fresh number: the third of player 7
    // is 7-3.
    player.did("Order");
    std::string id = who + "-" + std::to_string(player.done("Order"));
    Value open = player.list("OpenOrders");
    Value order{{"GameOrderId", id}, {"GoodsId", goods->id}, {"Price", goods->price}, {"CCY", goods->ccy}, {"Extra", ask["Extra"].text()}};
    // The oldest makes room for the new one. An order dropped here can no longer be paid, as
    // payOrder looks it up in this list.
    if (open.size() >= MostOpen) open.remove(0);
    open.add({{"Id", id}, {"GoodsId", goods->id}, {"Tm", serverTime()}});
    // From here on who is no longer the player's id but the text to be signed: id, order, goods,
    // price and currency, joined by colons in this order. Changing the order of the fields changes
    // the signature.
    for (auto* field : {"GameOrderId", "GoodsId", "Price", "CCY"}) who += ":" + order[field].text();
    order.set("Sign", getMd5(who));
    return order;
}
static Answer create(MSG_ID::WS_Vip_CreateOrder_Req, createOrder), createOwn(MSG_ID::WS_Vip_QOCreateOrder_Req, createOrder);

// Takes the last field that isn't empty, so a plain id and a longer list both work: a;b;7-3; gives
// 7-3, and nothing but semicolons gives an empty id.
static std::string orderIdIn(std::string_view order) {
    auto fields = Split(order, ";");
    std::erase(fields, "");
    return fields.empty() ? "" : fields.back();
}

// The buyer is the part before the dash, as createOrder wrote it: 7-3 belongs to player 7.
static Ref<Player> buyerOf(const std::string& order) { return playerOf(toInt(numberOf(order.substr(0, order.find('-'))))); }

static void credit(Player& player, const jxVipShopRecord& goods) {
    std::string id = std::to_string(goods.id);
    // Must come before the purchase is stored below, or the first one would already get
    // followDiamond. The VipExp among these gains is what raises his level, through growth.
    player.gain({{Type::Diamond, 0, goods.diamond + (hasBought(player, goods) ? goods.followDiamond : goods.firstDiamond)},
                 {Type::PurpleDiamond, 0, goods.exp / 10},
                 {Type::VipExp, 0, goods.exp}});
    player.own("Bought").set(id, serverTime());
    player.did("Recharge", goods.exp);
    for (auto* sale = Sale::first; sale; sale = sale->next) sale->paid(player, goods);
    // Adds to the claims that are left instead of replacing them.
    if (goods.goodsType == EVipGoodsType::Limit) player.own("SmallGifts").set(id, claimsLeft(player, goods) + SmallGiftDays);
    // cardDays is 0 for goods that are no card. A renewal keeps the days still running: on day 100
    // with 5 left, a card of 30 days ends on day 135.
    if (int days = cardDays(goods.goodsType))
        player.own("CardEnds").set(std::to_string(goods.goodsType), player.day() + daysLeft(player, goods.goodsType) + days);
}

// An order counts from the moment in which it is paid, whenever his client hears of it. Nothing is paid beyond its limit: another order
// for the same may have used that up since this one was opened.
bool server::payOrder(std::string_view order) {
    std::string id = orderIdIn(order);
    return !attempt([&] {
        auto player = buyerOf(id);
        // An unknown buyer gets an empty list, so he is refused in the same way as an unknown
        // order.
        Value open = player ? player->list("OpenOrders") : Value::list();
        int at = 0;
        while (at < open.size() && open[at]["Id"].text() != id) at++;
        if (at == open.size()) refuse(EErrorCode::InvalidId);
        OnServer his(player->server());
        player->catchUp();
        auto& goods = qoVipShopTable[open[at]["GoodsId"].num()];
        // Asked again with the time of the order, because claims and sales may have changed since
        // createOrder asked.
        requireForSale(*player, goods, open[at]["Tm"].real());
        // Before all notices that follow from it: the first answer after it brings his gains, and only this one shows them.
        if (!player->data["PaidOrders"].size()) player->sync(MSG_ID::WS_Vip_SuccessOrder_Req);
        credit(*player, goods);
        player->list("PaidOrders").add({{"GoodsId", goods.id}});
        // Once it is off the list, a second payment of the same order finds nothing and is
        // refused.
        open.remove(at);
        player->settle();
    });
}

// Each pays for his own orders alone.
static Page cashier("/pay", [](const HttpAsk& ask) {
    std::string order = ask.field("order"), ticket = ask.field("ticket");
    // Stays false when the lookup is refused, so the page still answers, with paid as false.
    bool his = false;
    attempt([&] {
        auto buyer = buyerOf(orderIdIn(order));
        // An empty ticket is turned down by itself, since it would equal that of a buyer who has
        // none.
        his = buyer && !ticket.empty() && buyer->ticket == ticket;
    });
    return Value{{"paid", his && payOrder(order)}}.json();
});

static Answer success(MSG_ID::WS_Vip_SuccessOrder_Req, [](Player& player, const Value&) -> Value {
    Value paid = player.data["PaidOrders"];
    if (!paid.size()) refuse(EErrorCode::ConditionNotMet);
    for (Value order : paid)
        if (order.isNumber()) credit(player, qoVipShopTable[order.num()]);  // earlier versions credited them only now
    // Cleared once told, so asking again is refused until another order is paid.
    player.data.remove("PaidOrders");
    // His client learns the gains from the difference, also when a notice of his money is on its way already.
    return {{"VipInfo", vipInfo(player)}, {"BaseInfo", player.data["BaseInfo"]}, {"Wealth", player.data["Wealth"]}};
});
static Value paidOrders(Player& player) { return player.data["PaidOrders"]; }
static Watch watchedOrders({.fetch = MSG_ID::WS_Vip_SuccessOrder_Req, .view = paidOrders, .pace = Watch::FromArrival});
