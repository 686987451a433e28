// How many of a stack the player wants to sell, open or use at once.
#include "bag.h"
#include "client/player/qoSelf.h"
#include "client/ui/CountBox.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/quality.h"
#include "features/items/qoItem.h"
#include "features/trial/msg_HeroTrial.h"
#include "msg_Bag.h"
#include "price.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include <utility>

struct HowMany {  // of what, and what happens then
    const char* title;
    Award shown;  // with the amount that the player has
    std::string name;
    int quality = 1, price = 0;  // price: of one, when they are sold
    Function<void(int count)> confirm;
    int limit = 10000;  // at once
    int key = 0;        // that each of them needs
};

class qoItemCountSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const HowMany& asked);
private:
    int most() const {
        int all = std::min(asked.shown.count, asked.limit);
        return asked.key ? std::min(all, kBagItemHandler->getItemCountByTemplateId(asked.key)) : all;
    }
    void showOwned();

    Ref<Label> title, name;
    Ref<qoItem> cell;
    Ref<Digits> owned, price, total;
    Ref<Node> unit, sum;
    Ref<CountBox> count;
    HowMany asked;
    int held = 0;  // when it was last shown
};
static Window<qoItemCountSelectWnd> window("ItemCountSelect", Dark | Outside);

void qoItemCountSelectWnd::init() {
    Layout ui = load("xkbi/itemcountselect.xkbi");
    title = ui.label("title");
    name = ui.label("name");
    cell = ui.get<qoItem>("cell");
    owned = ui.digits("owned");
    price = ui.digits("price");
    total = ui.digits("total");
    unit = ui.node("unit");
    sum = ui.node("sum");
    count = ui.get<CountBox>("count");
    Button* confirm = ui.button("confirm").get();
    count->changed = [this, confirm] {
        total->show(double(count->count()) * asked.price);
        confirm->grey = count->count() ? AsAbove : Yes;
    };
    confirm->tap = [this] {
        if (auto held = asked.confirm) held(count->count());
    };
}

void qoItemCountSelectWnd::present(const HowMany& what) {
    asked = what;
    title->show(asked.title);
    name->show(asked.name);
    colorByQuality(*name, asked.quality);
    price->show(asked.price);
    unit->visible = sum->visible = asked.price > 0;
    held = ownedOf(asked.shown.type, asked.shown.id);
    showOwned();
    count->start(1, most());
}

void qoItemCountSelectWnd::showOwned() {
    cell->refreshAward(asked.shown);
    owned->show(asked.shown.count);
}

void qoItemCountSelectWnd::refresh() {
    int now = ownedOf(asked.shown.type, asked.shown.id), before = std::exchange(held, now);
    if (now < before) return hide();  // it is done
    if (now > before) asked.shown.count = now;
    showOwned();
    count->allow(most());
}

// ---- What can be asked

static void sell(const Value& bagItem, const qoItemRecord& item) {
    int owned = bagItem["Count"].num();
    auto ask = [id = item.id, name = item.name](int count) {
        g_MessageBox.showYesNo("确定出售" + std::to_string(count) + "个" + name + "吗？",
                               {&window.get(), [=] {
                                    WS_Bag_SaleItem_Req({{id, count}});
                                }});
    };
    window.show().present({"批量出售", {ECommonAwardType::Item, item.id, owned}, item.name, item.quality, item.sellPrice, ask});
}

static void open(const Value& bagItem, const qoItemRecord& item) {
    auto open = [id = item.id](int count) {
        if (count) WS_Bag_OpenBox_Req(id, count);
        else showBubble("没有足够钥匙");
    };
    window.show().present(
        {"批量打开", {ECommonAwardType::Item, item.id, bagItem["Count"].num()}, item.name, item.quality, 0, open, 10000, item.key});
}

void showItemCountSelcetWnd(const Value& bagItem, EBagItemOption option) {
    auto* item = qoItemTable.find(bagItem["TemplateId"].num());
    if (!item || bagItem["Count"].num() < 1) return;
    if (option == EBagItemOption::E_OPEN) open(bagItem, *item);
    else sell(bagItem, *item);
}

void showOtherCountSelcetWnd(int coins) {
    if (coins < 1) return;
    auto insert = [](int count) {
        WS_Dolls_PutCoin_Req(count);
        window.hide();
    };
    window.show().present({"投币", {ECommonAwardType::DollsMoney, 0, coins}, "充军令", EItemQuality::White, 0, insert});
}

void showMagnifierCountSelcetWnd(int maps, const Picked& picked) {
    constexpr int MostHunts = 1000;
    if (maps < 1) return;
    auto hunt = [picked](int count) {
        window.hide();
        picked(count);
    };
    window.show().present({"寻宝", {ECommonAwardType::Item, TreasureMap, maps}, "藏宝图", EItemQuality::White, 0, hunt, MostHunts});
}
