// Money, diamonds and the other coins: what he pays for, draws and buys.
#include "Life.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/fashion.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>

namespace life {

// ---- Money: on every thirtieth day the cards that have run out, then the largest packs that fit

void recharge(Life& life) {
    constexpr int Month = 30;
    Line& line = life.line;
    // True on days 1, 31, 61 and so on; on other days nothing is paid.
    if (life.day % Month != 1) return;
    int left = life.means.yuanAMonth;
    for (auto& goods : qoVipShopTable) {
        // Everything that isn't a month card looks up the quarter card here. That does no harm to
        // other goods, because the next line demands a daily diamond yield.
        Value card = line.known["VipInfo"][goods.goodsType == EVipGoodsType::Month ? "MonthCard" : "QuarterCard"];
        if (goods.dailyDiamond > 0 && goods.price <= left && !card["LeftDay"].flag()) {
            line.payFor(goods.id);
            left -= goods.price;
        }
    }
    // Packs are tried in the order of the table, each as often as it fits. With 100 left and
    // prices of 60, 30 and 10 he buys one of each. The loop relies on prices above zero, else left
    // would never shrink.
    for (auto& goods : qoVipShopTable)
        for (; goods.goodsType == EVipGoodsType::Common && goods.price <= left; left -= goods.price) line.payFor(goods.id);
}

// ---- Boxes

static std::vector<const qoItemBoxRecord*> contentsOf(const qoItemRecord& box) {
    // Flattens the parts of a box into one list and keeps their order, for choiceIn turns a place
    // in that list into the index sent to the server.
    std::vector<const qoItemBoxRecord*> all;
    for (auto& part : box.box) std::ranges::copy(qoItemBoxTable.getRecord(part.itemId), std::back_inserter(all));
    return all;
}

// The place of what he wished for first, from 1; 0 for none of it.
static int choiceIn(const Life& life, const qoItemRecord& box) {
    // The wishes form the outer loop, so the earlier wish wins over the earlier place. If he
    // wishes for A before B and the box holds B, A, the answer is 2.
    auto contents = contentsOf(box);
    for (auto& wish : life.wishList)
        for (size_t i = 0; i < contents.size(); i++)
            if (contents[i]->awardType == wish.type && contents[i]->templateId == wish.id) return int(i) + 1;
    return 0;
}

static void openBoxes(Life& life) {
    for (auto& box : qoItemTable) {
        if (box.type != EItemType::Box) continue;
        int count = life.line.count({Type::Item, box.id});
        // Each box uses up one key: 10 boxes and 4 keys open 4. A key of 0 means that none is
        // needed.
        if (box.key) count = std::min(count, life.line.count({Type::Item, box.key}));
        if (!count) continue;
        // Boxes without a choice are opened all at once. A selectable one takes the same choice
        // for the whole heap, and stays in the bag while it holds nothing he wishes for.
        if (box.subType != EBoxType::Selectable) life.line.ask(MSG_ID::WS_Bag_OpenBox_Req, {{"TemplateId", box.id}, {"Count", count}});
        else if (int choice = choiceIn(life, box))
            life.line.ask(MSG_ID::WS_Bag_SelectableBoxOpen_Req, {{"TemplateId", box.id}, {"Count", count}, {"Index", choice}});
    }
}

// ---- Shops

static bool lacksFashion(const Line& line, const qoItemRecord& item) {
    // The item counts as lacking only if the hero it belongs to doesn't own the fashion and no
    // copy waits in the bag.
    for (Value owned : line.hero(qoFashionTable[item.virtualValue].heroTid)["FashionList"])
        if (owned.num() == item.virtualValue) return false;
    return !line.count({Type::Item, item.id});
}

// The order of the tests matters: the two bans on fragments come before the wishes, and whatever
// passes the wishes is no wish of his and must earn its place as fashion or box.
static bool wants(const Life& life, const Award& goods, const Award& price) {
    constexpr int DearestFragment = 40;  // in diamonds
    // Ten fragments may cost 400 diamonds, but not 401.
    if (goods.type == Type::HeroFrag && price.type == Type::Diamond && price.count > goods.count * DearestFragment) return false;
    if (goods.type == Type::HeroFrag && price.type == Type::Soul) return false;  // which he needs for their stars
    // Gold is refused even when it is on the wish list.
    if (life.wishes(goods)) return goods.type != Type::Gold;
    if (goods.type != Type::Item) return false;
    auto& item = qoItemTable[goods.id];
    if (item.type == EItemType::Fashion) return price.type != Type::Diamond && lacksFashion(life.line, item);
    if (item.type != EItemType::Box) return false;
    if (item.subType == EBoxType::Selectable) return choiceIn(life, item) > 0;
    // A box without choice is judged by its first content alone, so it must have one; at() throws
    // on an empty list.
    auto& prize = qoItemTable[contentsOf(item).at(0)->templateId];
    if (life.wishes({price.type})) return false;  // he saves for his heroes
    return prize.type == EItemType::Gem && prize.subType >= EGemType::Level4;
}

static void browse(Life& life) {
    for (Value shop : life.line.ask(MSG_ID::WS_Shop_GetShopItems_Req)["AllShopInfo"]["AllShopList"]) {
        if (shop["ShopType"].num() == EShopType::World) continue;  // its pedlar is seldom there
        for (Value offer : shop["ItemList"]) {
            Award goods{offer["ItemType"].num(), offer["TemplateId"].num(), offer["Count"].num()};
            // Coins have no template, hence the 0. The discounted price is the one that he
            // compares and pays.
            Award price{offer["MoneyType"].num(), 0, offer["DiscountPrice"].num()};
            if (!offer["SaleState"].flag() && life.canSpare(price) && wants(life, goods, price))
                life.line.ask(MSG_ID::WS_Shop_Buy_Req, {{"ShopType", shop["ShopType"]}, {"ShopItemIndex", offer["ShopIndex"]}});
        }
    }
}

// times is the total for the counter, not an addition to it. With times 2 and a counter of 1 one
// more is asked for, and at 2 nothing is sent.
static void exchange(Life& life, EExchangeType what, const char* counter, int times) {
    if (int left = times - life.line.known["ExchangeInfo"][counter].num(); left > 0)
        life.line.ask(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", what}, {"CountTime", left}});
}

static void drawHeroes(Life& life) {
    constexpr int Ten = 10;
    Line& line = life.line;
    // Once the team is complete he draws no more, not even singly.
    if (life.hasHisTeam()) return;
    for (int single : {EBarDrawType::NormalSingle, EBarDrawType::DiamondSingle}) line.ask(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", single}});
    if (line.count({Type::BarCard}) >= Ten) line.ask(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", EBarDrawType::NormalTen}});
    if (line.count({Type::BarMoney}) >= Ten) line.ask(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", EBarDrawType::DiamondTen}});
}

// Exchanges and draws come first, then the shops, and the boxes last, so that those bought on the
// way can be opened in the same round.
void shop(Life& life) {
    constexpr int Rich = 10'000;
    exchange(life, EExchangeType::Tili, "TiliCount",
             life.line.count({Type::Diamond}) >= Rich ? qoVipTable[life.line.vip()].exchangeTiliNum : 2);
    constexpr int MostBundles = 20;
    // Tickets are bought only when he holds fewer than SweepTicket.count. If his VIP level allows
    // 30, the cap makes it 20, and after 5 exchanges 15 remain.
    if (life.line.count(SweepTicket) < SweepTicket.count)
        exchange(life, EExchangeType::Sweep, "SweepCount", std::min(qoVipTable[life.line.vip()].exchangeSweepNum, MostBundles));
    exchange(life, EExchangeType::Gold, "GoldCount", 1);
    exchange(life, EExchangeType::Food, "FoodCount", 1);
    drawHeroes(life);
    if (life.isOpen(EFuncType::Shop)) browse(life);
    openBoxes(life);
}

// ---- What he sells: of each kind of thing all that is more than he will use in a long time

void sellTheUseless(Life& life) {
    constexpr int Stock = 300;
    Value heaps = Value::list();
    for (Value held : life.line.known["BagItemList"]) {
        auto& item = itemOf(held);
        auto wished = std::ranges::find_if(life.wishList, [&](auto& wish) { return wish.type == Type::Item && wish.id == item.id; });
        // He keeps 300, or twice what he wishes for if that is more. Of 900 held with 200 wished
        // for he keeps 400 and sells 500; without a wish he sells 600.
        int needed = wished == life.wishList.end() ? 0 : wished->count, spare = held["Count"].num() - std::max(Stock, 2 * needed);
        // Only materials are sold, and they need both a price and the table's leave.
        if (item.type == EItemType::Material && item.sellPrice && qoItemTable.isItemCanSell(item.id) && spare > 0)
            heaps.add(Value::list({item.id, spare}));
    }
    if (heaps.size()) life.line.ask(MSG_ID::WS_Bag_SaleItem_Req, {{"ItemList", heaps}});
}

}
