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
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"

struct HowMany {  // of what, and what happens then
    const char* title;
    Award shown;  // with the amount that the player has
    std::string name;
    int quality = 1, most = 0, price = 0;  // price: of one, when they are sold
    Function<void(int count)> confirm;
};

class qoItemCountSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const HowMany& asked);
private:
    Ref<Label> title, name;
    Ref<qoItem> cell;
    Ref<Digits> owned, price, total;
    Ref<Node> unit, sum;
    Ref<CountBox> count;
    HowMany asked;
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
    count->changed = [this] { total->show(double(count->count()) * asked.price); };
    ui.onTap("confirm", [this] {
        if (auto held = asked.confirm) held(count->count());
    });
    on(Event_Update_BagItem, [this] {  // it is done
        if (asked.shown.type == ECommonAwardType::Item) hide();
    });
}

void qoItemCountSelectWnd::present(const HowMany& what) {
    asked = what;
    title->show(asked.title);
    name->show(asked.name);
    colorByQuality(*name, asked.quality);
    cell->refreshAward(asked.shown);
    owned->show(asked.shown.count);
    price->show(asked.price);
    unit->visible = sum->visible = asked.price > 0;
    count->start(1, std::min(asked.most, 10000));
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
    window.show().present({"批量出售", {ECommonAwardType::Item, item.id, owned}, item.name, item.quality, owned, item.sellPrice, ask});
}

static void open(const Value& bagItem, const qoItemRecord& item) {
    int owned = bagItem["Count"].num(), most = item.key ? std::min(owned, kBagItemHandler->getItemCountByTemplateId(item.key)) : owned;
    auto open = [id = item.id](int count) {
        if (count) WS_Bag_OpenBox_Req(id, count);
        else showBubble("没有足够钥匙");
    };
    window.show().present({"批量打开", {ECommonAwardType::Item, item.id, owned}, item.name, item.quality, most, 0, open});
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
    window.show().present({"投币", {ECommonAwardType::DollsMoney, 0, coins}, "充军令", EItemQuality::White, coins, 0, insert});
}

void showMagnifierCountSelcetWnd(int maps, const Picked& picked) {
    constexpr int TreasureMap = 2041601, MostHunts = 1000;
    if (maps < 1) return;
    auto hunt = [picked](int count) {
        window.hide();
        picked(count);
    };
    window.show().present(
        {"寻宝", {ECommonAwardType::Item, TreasureMap, maps}, "藏宝图", EItemQuality::White, std::min(maps, MostHunts), 0, hunt});
}
