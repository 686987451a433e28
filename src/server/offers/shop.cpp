// Shops: each player has shelves of his own, stocked anew at the shop's hours or for diamonds. And the emperor's cards.
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include "rules/shop/qoShopTable.h"
#include "server/heroes/boxes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/weights.h"
#include "server/legion/legionDispute.h"
#include "server/modes/worldmap.h"
#include <algorithm>

// The room on a shop's shelves, counted in grid units and not in goods: something with a grid of 2
// takes two of them.
static constexpr int Slots = 12;

// The price is settled when the goods are laid out and stays until the next stock. In a sale all
// go at half price; otherwise luck may give 5 to 9 tenths, and without it the full 10. A price of
// 50 at 7 tenths is 350 / 10 = 35. Multiplying first keeps the fraction from being cut off too
// early.
static Value offer(const qoShopRecord& goods, int index, bool sale) {
    int tenths = sale ? 5 : luck(200) ? roll(5, 9) : 10;
    return {{"ShopIndex", index},
            {"ItemType", goods.awardType},
            {"TemplateId", goods.templateId},
            {"Count", goods.count},
            {"MoneyType", goods.moneyType},
            {"Price", goods.price},
            {"DiscountPrice", goods.price * tenths / 10},
            {"SaleState", 0}};
}

// Gathers what his level and VIP level allow, then draws by weight until the room is used up or
// nothing is left. Three goods with a grid of 4 bring the room from 12 to 8, 4 and 0. Level and
// VIP are looked at only now, so a rise shows in the next stock.
static Value newStock(Player& player, int shop) {
    std::vector<const qoShopRecord*> left, drawn;
    for (auto& goods : qoShopTable)
        if (goods.shoptype == shop && goods.isSale && goods.comeOutLevel <= player.level() && player.level() <= goods.clearLevel &&
            goods.viplvl <= player.vip())
            left.push_back(&goods);
    for (int room = Slots; room > 0 && !left.empty(); room -= drawn.back()->grid) {
        drawn.push_back(&drawByWeight(left));
        // Whatever is drawn leaves the pot, so nothing lies on the shelves twice. This also ends
        // the loop when the table offers too little to fill them.
        std::erase(left, drawn.back());
    }
    // Puts the drawn goods back into the table's order. The ShopIndex given below is their place
    // in this list, from 1 on, and not the table's own index; buy looks for that place.
    std::ranges::sort(drawn, {}, &qoShopRecord::index);
    Value list = Value::list();
    bool sale = shop == EShopType::Normal && runs(player, "DiscountShop");
    for (auto* goods : drawn) list.add(offer(*goods, list.size() + 1, sale));
    return list;
}

// Names two records: the lasting one with the stock, and the one of the day with the number of
// refreshes.
static std::string nameOfShop(int shop) { return "Shop" + std::to_string(shop); }

// Stock is due if it was laid out before the latest renewal hour. With a renewal at 9:00, stock
// from 8:50 is due and stock from 9:05 isn't until the next one.
static bool isDue(Player& player, int shop) {
    return player.own(nameOfShop(shop))["Stocked"].real() < shopRenewals(shop, serverTime(), serverZone()).last;
}

// Replaces goods and time together, sold marks included. A stock that was paid for lasts no longer
// than another: the next renewal hour clears it too. The count of refreshes lies in the day's
// record and isn't touched.
static void restock(Player& player, int shop) {
    player.data.set(nameOfShop(shop), {{"ItemList", newStock(player, shop)}, {"Stocked", serverTime()}});
}

// Asking is enough to restock shelves that are due, so whoever calls this may change the player's
// data. The restocking must come before the list is read.
static Value shopInfo(Player& player, int shop) {
    if (isDue(player, shop)) restock(player, shop);
    return {{"ShopType", shop},
            {"ItemList", player.own(nameOfShop(shop))["ItemList"]},
            {"FlushCount", player.today(nameOfShop(shop))["Refreshes"].num()},
            {"MaxFlushCount", shopSettings(shop)["refreshMaxCount"]}};
}

// A shop without settings doesn't exist, so its number is refused before it becomes the name of a
// record.
static int shopOf(const Value& ask) {
    if (!shopSettings(ask["ShopType"].num())) refuse(EErrorCode::InvalidId);
    return ask["ShopType"].num();
}

// For whatever changes a shop or buys in it: the World shop also needs its merchant to be there.
// The list of all shops goes without this check and shows that shop in any case.
static int openShopOf(Player& player, const Value& ask) {
    int shop = shopOf(ask);
    if (shop == EShopType::World && !hasMerchant(player)) refuse(MerchantGone);
    return shop;
}

static Answer all(MSG_ID::WS_Shop_GetShopItems_Req, [](Player& player, const Value&) -> Value {
    Value shops = Value::list();
    for (int shop = EShopType::Normal; shop <= EShopType::Max; shop++) shops.add(shopInfo(player, shop));
    return {{"AllShopInfo", {{"AllShopList", shops}}}};
});
// Looking at them must not restock them: a purchase from shelves that are due is refused.
static Value shelvesOf(Player& player) {
    // Nothing to show before the first visit, when no shelves have been stocked yet.
    if (!player.data[nameOfShop(EShopType::Normal)]) return {};
    Value shelves = Value::list();
    // Due turns true when a renewal hour passes, so the view changes then, although the stock
    // itself is still the old one.
    for (int shop = EShopType::Normal; shop <= EShopType::Max; shop++)
        shelves.add({{"Stock", player.data[nameOfShop(shop)]}, {"Due", isDue(player, shop)}, {"Today", player.today(nameOfShop(shop))}});
    return shelves;
}
static Watch watchedShelves({.fetch = MSG_ID::WS_Shop_GetShopItems_Req, .view = shelvesOf, .toldBy = {"WS_Shop_"}});

static Answer renew(MSG_ID::WS_Shop_Refresh_Req, [](Player& player, const Value& ask) -> Value {
    int shop = openShopOf(player, ask);
    Value today = player.today(nameOfShop(shop));
    // The number before this refresh sets both the limit and the price: the first of the day is
    // priced with 0. It is counted up only after the payment.
    int bought = today["Refreshes"].num();
    if (bought >= shopSettings(shop)["refreshMaxCount"].num()) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, priceAfter(bought, shopSettings(shop)["refreshMoney"])});
    today.set("Refreshes", bought + 1);
    restock(player, shop);
    return {{"ShopInfo", shopInfo(player, shop)}};
});

// The checks go from the shelf to the goods, and all of them before the payment. isDue is asked
// here instead of restocking, because after that the same index could mean other goods at another
// price.
static Answer buy(MSG_ID::WS_Shop_Buy_Req, [](Player& player, const Value& ask) -> Value {
    int shop = openShopOf(player, ask);
    Value goods = player.own(nameOfShop(shop))["ItemList"].find("ShopIndex", ask["ShopItemIndex"].num());
    if (!goods || isDue(player, shop)) refuse(EErrorCode::InvalidId);  // what he saw is gone
    if (goods["SaleState"].num() == EShopItemState::Saleout) refuse(EErrorCode::NotEnoughCount);
    // The price comes from the shelf and not from the table, so he pays what he was shown, even if
    // a sale has ended since.
    player.pay({goods["MoneyType"].num(), 0, goods["DiscountPrice"].num()});
    stow(player, {{goods["ItemType"].num(), goods["TemplateId"].num(), goods["Count"].num()}});
    // goods is the entry on the shelf itself, so the mark lasts until the next stock and the
    // answer below shows it.
    goods.set("SaleState", EShopItemState::Saleout);
    player.did("ShopBuy");
    return {{"ShopInfo", shopInfo(player, shop)}};
});

// ---- The audience with the emperor

namespace {
// One row of what a card can bring. The chance is its weight against the sum of all weights.
struct Prize {
    int id = 0;
    std::vector<Award> award;
    int weight = 0;
};
}
static Table<Prize> prizes("config/legionDispute/shopKing", [](Cells& c, Prize& r) { c >> r.id >> r.award >> r.weight; });

static constexpr int Cards = 8;
static Value kingSettings() { return keyed("config/legionDispute/shopKingBase"); }

// The throne's favour may fall after the free flips have been used: then a bought one still turns another card.
static int freeFlips(Player& player) { return kingSettings()["dailyCombatNum"][int(favourOf(player))].num(); }
// The turned cards, less those paid with bought flips, are the free ones used. With 4 cards turned
// and 1 Spent, 3 were free. If the favour now allows only 2, 2 - 3 would be -1 and would eat up a
// bought flip, so it stops at 0.
static int freeFlipsLeft(Player& player) {
    int used = player.today("ShopKingCards").size() - player.today("ShopKing")["Spent"].num();
    return std::max(freeFlips(player) - used, 0);
}
// Free flips left, and bought ones not yet spent. Spent grows only when no free flip is left and
// this isn't 0, so it can't pass Bought.
static int flipsLeft(Player& player) {
    Value today = player.today("ShopKing");
    return freeFlipsLeft(player) + today["Bought"].num() - today["Spent"].num();
}

static Value kingInfo(Player& player) {
    Value today = player.today("ShopKing"), turned = player.today("ShopKingCards"), cards = Value::list();
    // A card that is still covered shows ShopIndex 0. Nothing has been drawn for it yet: its prize
    // is settled when it is turned.
    for (int card = 1; card <= Cards; card++) cards.add(turned[card] ? turned[card] : Value{{"ShopIndex", 0}});
    return {
        {"LeftCount", flipsLeft(player)}, {"FreeCount", freeFlips(player)}, {"BuyCount", today["Bought"].num()}, {"ShopKingList", cards}};
}
static Block king("ShopKingInfo", kingInfo);
static Watch watchedKing({.block = "ShopKingInfo", .toldBy = {"WS_ShopKing_"}});

static Answer audience(MSG_ID::WS_ShopKing_GetDetail_Req, [](Player& player, const Value&) -> Value {
    return {{"ShopKingInfo", kingInfo(player)}};
});

static Answer turn(MSG_ID::WS_ShopKing_GetAward_Req, [](Player& player, const Value& ask) -> Value {
    int card = ask["ShopIndex"].num();
    Value turned = player.today("ShopKingCards");
    if (card < 1 || card > Cards) refuse(EErrorCode::InvalidId);
    if (turned[card]) refuse(EErrorCode::AwardAlreadyGain);
    if (!flipsLeft(player)) refuse(EErrorCode::NotEnoughCount);
    // Must come before the card is recorded, because freeFlipsLeft counts the cards. With 3 free
    // flips and 2 cards turned, the third is free; had it been recorded first, none would be left
    // and a bought flip would be charged.
    if (!freeFlipsLeft(player)) grow(player.today("ShopKing"), "Spent");
    std::vector<const Prize*> rows;
    for (auto& row : prizes) rows.push_back(&row);
    // Each card is drawn from the whole table, so the same prize can come twice. Only the first
    // award of a row is given, and a row without one would throw here.
    Award prize = drawByWeight(rows).award.at(0);
    player.gain(prize);
    // Keeps the prize itself, so the card shows the same even if the table changes during the day.
    turned.set(std::to_string(card), {{"ShopIndex", card}, {"ItemType", prize.type}, {"TemplateId", prize.id}, {"Count", prize.count}});
    return {{"ShopKingInfo", kingInfo(player)}, {"index", card}, {"AwardItem", awardList({prize})[0]}};
});

// Flips that were bought and not used: 3 bought and 1 spent leave 2. The price of each is worked
// out as in oneMore, from the number bought before it, so the two must stay alike.
static Unused flips("觐见天子", [](Player& player) {
    int bought = player.today("ShopKing")["Bought"].num(), left = bought - player.today("ShopKing")["Spent"].num();
    return paidInVain(bought, left, [](int before) { return priceAfter(before, kingSettings()["buyDiamond"]); });
});

static Answer oneMore(MSG_ID::WS_ShopKing_BuyCount_Req, [](Player& player, const Value&) -> Value {
    int bought = player.today("ShopKing")["Bought"].num();
    // Judged by the same block that the player is sent.
    if (!canBuyFlip(kingInfo(player))) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, priceAfter(bought, kingSettings()["buyDiamond"])});
    player.today("ShopKing").set("Bought", bought + 1);
    return {{"ShopKingInfo", kingInfo(player)}};
});
