// One offer in detail, before it is bought: goods of a shop, or a tool for the maze. And the shop's own offer for what is only
// good to be sold.
#include "base/lists.h"
#include "client/online/messages.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/msg_Bag.h"
#include "features/bag/price.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "features/maze/msg_Mazes.h"
#include "goods.h"
#include "msg_Shop.h"
#include "qoShopHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"
#include "rules/hero/fashion.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/maze/qoMazeEventTable.h"
#include "shop.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

using Type = ECommonAwardType;

// All other money has to be won, or comes with a recharge.
static bool isForSale(int money) { return money == Type::Diamond || money == Type::Gold || money == Type::Food; }

// Plain amounts go without a unit; heroes are counted as persons and everything else as pieces. A
// new type that is a mere amount belongs in this list.
static const char* unitOf(const Award& goods) {
    constexpr int amounts[] = {Type::Gold, Type::Diamond, Type::Food, Type::Tili, Type::Soul, Type::EquipSoul};
    if (std::ranges::count(amounts, goods.type)) return "";
    return goods.type == Type::Hero ? "名" : "件";
}

// One window for two kinds of offer: present shows goods of any type, refreshTool a tool for the
// maze. Both go through offer for the price and the reset of the texts, then write their own lines
// and set what a tap on the button does. A refresh leaves the texts alone and only checks that the
// offer still stands, then renews the owned count and the price.
class qoShopBuyConfirmWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/shopbuyconfirm.xkbi");
        on(Event_ShopItemBuySuccess, [this] { hide(); });
    }
    void refresh() override {
        // An empty isOnOffer means that the offer can't lapse, as with the tools.
        if (isOnOffer && !isOnOffer()) hide();
        else showOwned();
    }
    void present(const Award& goods, int count, const char* unit, const Award& price, Function<void()> buy, Function<bool()> isOnOffer);
    void refreshTool(const qoMazeEventRecord& tool);
private:
    void offer(const Award& price, int count, const char* unit = nullptr);
    void showOwned() {
        int owned = goods.type ? kShopHandler->gethaveShopItem(goods.type, goods.id) : 0;
        ui->label("owned")->show(fmt::format("拥有{}{}", owned, unitOf(goods)));
        showMoney(*ui->digits("cost"), price, "yellow");
        // Grey only if the money is short and can't be bought either: too little gold leaves the
        // button as it is, too little of a money outside isForSale greys it.
        ui->node("btnBuy")->grey = canPay({price}) || isForSale(price.type) ? AsAbove : Yes;
    }
    void write(const char* line, std::string_view text) {
        ui->label(line)->show(text);
        ui->node(line)->visible = !text.empty();
    }
    void describe();
    std::optional<Layout> ui;
    Award goods, price;  // goods without a type: a tool for the maze, which is only sold to those who have none
    Function<bool()> isOnOffer;
};

static Window<qoShopBuyConfirmWnd> confirm("ShopBuyConfirm", Dark);
// The window keeps both functions and runs them long after this call has returned, so whatever
// they capture has to be held by value or live as long.
void showBuyConfirm(const Award& goods, int count, const Award& price, Function<void()> buy, Function<bool()> isOnOffer, const char* unit) {
    confirm.show().present(goods, count, unit, price, std::move(buy), std::move(isOnOffer));
}
void hideBuyConfirm() { confirm.hide(); }

// Builds the two functions that the window keeps: buy, run at a tap, and the test at each refresh
// whether the offer still stands. Money and stock are looked at only when they run, so they go by
// the state of that moment and not by that of the opening.
void showShopBuyConfirm(const Value& entry, EShopType shop) {
    Award goods = goodsOf(entry), price{entry["MoneyType"].num(), 0, entry["DiscountPrice"].num()};
    auto buy = [=] {
        // A purchase names only a place on the shelves, so it waits until it is known what stands there.
        if (kShopHandler->needRefreshShop(shop)) WS_Shop_GetShopItems_Req();
        else if (canPay({price})) WS_Shop_Buy_Req(shop, entry["ShopIndex"].num());
        else showBubble(qoIconHelper::getCurrencyIconPath(price.type).name + "数量不足");
    };
    showBuyConfirm(goods, goods.count, price, buy, [=] {
        // The whole entry is compared as JSON, so the offer lapses with any change to it, be it
        // other goods at the same ShopIndex or just another price.
        Value now = kShopHandler->getShopListByType(shop).find("ShopIndex", entry["ShopIndex"]);
        return kShopHandler->isOpen(shop) && now.json() == entry.json();
    });
}

// A tool missing from the table opens nothing.
void showShopBuyTool(int tool) {
    if (auto* record = qoMazeEventTable.find(tool)) confirm.show().refreshTool(*record);
}

// The part common to both kinds of offer. goods has to be set before, because unitOf and showOwned
// read it, and price is stored first for the same reason.
void qoShopBuyConfirmWnd::offer(const Award& asked, int count, const char* unit) {
    price = asked;
    ui->image("coin")->show(qoIconHelper::getCurrencyIconPath(price.type).icon);
    ui->label("count")->show(fmt::format("购买{}{}", count, unit ? unit : unitOf(goods)));
    showOwned();
    // Clears what the previous offer left behind. Callers write their own lines afterwards;
    // written earlier, they would be wiped here.
    ui->node("rarity")->visible = false;
    for (auto* line : {"description", "attrs", "fate", "need"}) write(line, "");
}

// Percentages are stored as fractions: 0.15 is shown as +15%, while a plain 15 is shown as +15.
// The two spaces at the end part the attributes, which attrsOf strings together without a
// separator.
static std::string attrText(const Attr& attr, double value) {
    bool percent = attr.addition == EAttrAdditionType::Percent;
    return fmt::format("{}+{:g}{}  ", getItemPropStr(attr.type), percent ? value * 100 : value, percent ? "%" : "");
}

// Main attributes are multiplied by the phase of the piece's quality, the others get their growth
// added once. A main value of 100 with a phase of 1.5 shows 150, another of 20 with a growth of 3
// shows 23.
static std::string attrsOf(const qoItemRecord& equip) {
    std::string text;
    for (auto& attr : equip.mainAttrList)
        text += attrText(attr, attr.value * qoEquipQualityUpgradeTable.at(equip.qualityUpgradeId, equip.quality).attrPhase);
    for (auto& attr : equip.subAttrList) text += attrText(attr, attr.value + attr.grow);
    return text;
}

static std::string again(int fragments) { return fmt::format("再次获得将转化为{}个碎片", fragments); }

// Without the hero his name is asked for; with the fashion already in his list the fragments are
// announced; otherwise the text is empty and its line stays hidden.
static std::string needOf(const qoFashionRecord& fashion) {
    Value hero = kHeroHandler->getHeroByTemplateId(fashion.heroTid);
    if (!hero) return "激活需要武将:" + qoHeroTable[fashion.heroTid].name;
    return holds(hero["FashionList"], fashion.fashionId) ? again(fashion.turnNum) : "";
}

static std::string needOf(const Award& goods) {  // or, of a hero or a fashion that he has already, what he gets instead
    // The number follows from the star in the hero table, not from the one his own hero has
    // reached. A hero he lacks passes all the tests below and ends with an empty text.
    if (goods.type == Type::Hero && kHeroHandler->hasHeroByTemplateId(goods.id))
        return again(qoHeroTable.getHeroStarRate(goods.id, qoHeroTable[goods.id].star));
    // Ids mean something only together with their type, so the type must be tested as well before
    // the row counts as a fashion. virtualValue then leads to the row in the fashion table.
    if (auto& item = qoItemTable[goods.id]; goods.type == Type::Item && item.type == EItemType::Fashion)
        return needOf(qoFashionTable[item.virtualValue]);
    if (goods.type == Type::EquipFrag) return fmt::format("合成需要:{}", kEquipFragHandler->getEquipComposeNeeds(goods.id).frags);
    if (goods.type != Type::HeroFrag) return "";
    Value owned = kHeroHandler->getHeroByTemplateId(goods.id)["HeroBaseInfo"];
    if (owned && owned["Star"].num() >= qoHeroTable[goods.id].startMax) return "已满星";
    // The same lookup gives the number in both cases; only the words differ, raising a star for an
    // owned hero and composing one who is lacking.
    return fmt::format("{}{}", owned ? "升星需要:" : "合成需要:", kHeroFragHandler->getHeroComposeNeeds(goods.id).needFrag);
}

// Fills the lines that suit the type of goods. Since offer has hidden them all, each early return
// simply leaves the rest hidden; attributes and bonds are reached by equipment alone.
void qoShopBuyConfirmWnd::describe() {
    write("need", needOf(goods));
    if (goods.type == Type::Hero || goods.type == Type::HeroFrag) {
        ui->node("rarity")->visible = qoHeroTable.find(goods.id);
        ui->image("rarity")->show(fmt::format("image/herodetail/herodetail_rarity{}.png", qoHeroTable[goods.id].rarity));
        return write("description", qoHeroTable[goods.id].description);
    }
    // Only items and fragments of equipment take their description from the item table; the
    // remaining types get theirs from qoIconHelper.
    if (goods.type != Type::Item && goods.type != Type::EquipFrag)
        return write("description", qoIconHelper::getCurrencyIconPath(goods.type).description);
    write("description", qoItemTable[goods.id].description);
    if (!qoItemTable.isEquip(goods.id)) return;
    write("attrs", attrsOf(qoItemTable[goods.id]));
    if (std::string heroes = qoFateTable.getFateName(goods.id); !heroes.empty()) write("fate", "缘分武将:" + heroes);
}

// The sequence matters: goods before offer, which reads them; offer before describe, whose lines
// it would clear; and the column last, when it is settled which lines are visible.
void qoShopBuyConfirmWnd::present(const Award& offered, int count, const char* unit, const Award& price, Function<void()> buy,
                                  Function<bool()> isOnOffer) {
    this->isOnOffer = std::move(isOnOffer);
    goods = offered;
    offer(price, count, unit);
    showAward(*ui->get<qoItem>("award"), goods);
    write("name", qoIconHelper::getAwardIconPath(goods.type, goods.id).name);
    describe();
    layColumn(*ui->node("about"), 10);
    // A tap doesn't close the window, as buy may only fetch the lists or report a lack of money.
    // Event_ShopItemBuySuccess closes it.
    ui->onTap("btnBuy", std::move(buy));
}

void qoShopBuyConfirmWnd::refreshTool(const qoMazeEventRecord& tool) {
    // The window is shared, so the test of a shop offer shown earlier has to go, or the next
    // refresh could close the tool's offer.
    isOnOffer = {};
    goods = {};
    offer({Type::Diamond, 0, tool.price}, 1);
    ui->get<qoItem>("award")->refreshOther(tool.itemIcon);
    setGlow(*ui->node("award"), false);
    write("name", tool.name);
    write("description", tool.desc);
    layColumn(*ui->node("about"), 10);
    // Holds a reference to the record in qoMazeEventTable, which therefore must stay in place
    // while the button can be tapped.
    ui->onTap("btnBuy", [this, &tool] {
        WS_Maze_BuyTool_Req(tool.eventId, 1);
        // Hidden at once, because the event that closes the window is sent for purchases in the
        // shops only.
        hide();
    });
}

// ---- Selling

class qoShopAutoSellWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/shop_sell.xkbi"); }
    void refresh() override;
private:
    std::optional<Layout> ui;
};

static Window<qoShopAutoSellWnd> sale("ShopAutoSell", Dark | Outside);
static std::vector<Value> onlyForSale() { return kBagItemHandler->getItemListBySubType(EItemType::Material, EMaterialType::OnlySale); }
void showShopAutoSell() {
    if (!onlyForSale().empty()) sale.show().refresh();
}

// Shows up to three entries and sells just these: the tap holds its own copy of the list, so goods
// that arrive in the meantime aren't sold unseen. 10 pieces at 50 and 3 at 200 make a total of
// 1100.
void qoShopAutoSellWnd::refresh() {
    std::vector<Value> entries = onlyForSale();
    if (entries.empty()) return hide();
    std::vector<Award> shown;
    std::vector<std::pair<int, int>> sold;
    double total = 0;
    for (size_t i = 0; i < std::min<size_t>(entries.size(), 3); i++) {  // the others next time
        int item = entries[i]["TemplateId"].num(), count = entries[i]["Count"].num();
        shown.push_back({Type::Item, item, count});
        sold.emplace_back(item, count);
        // Turned into a double before multiplying, so that a high price times a large count
        // doesn't overflow an int.
        total += double(qoItemTable[item].sellPrice) * count;
    }
    layRow(showShining(*ui, shown, {.name = true}), 300, 30);
    ui->digits("total")->show(total);
    ui->onTap("btnSell", [this, sold] {
        WS_Bag_SaleItem_Req(sold);
        hide();
    });
}
