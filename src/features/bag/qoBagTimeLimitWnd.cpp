// Things whose time is over: they are sold, and nothing else can be done with them.
#include "bag.h"
#include "client/ui/Window.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"

class qoBagTimeLimitWnd : public qoBaseWnd {
public:
    void init() override;
    void present(const std::vector<Award>& over);
    bool onBack() override { return true; }  // only its button closes it
private:
    Ref<Rows> items;
    Ref<Digits> total;
};
static Window<qoBagTimeLimitWnd> window("BagTimeLimit", Dark);

void showBagTimeLimitWnd() {
    std::vector<Award> over;
    for (Value& item : kBagItemHandler->getExpiredItems())
        over.push_back({ECommonAwardType::Item, item["TemplateId"].num(), item["Count"].num()});
    window.show().present(over);
}

void qoBagTimeLimitWnd::init() {
    Layout ui = load("xkbi/bagLimitTip.xkbi");
    items = ui.rows("items");
    total = ui.digits("total");
    ui.onTap("sell", [this] {
        WS_Bag_SaleLimit_Req();
        hide();
    });
}

void qoBagTimeLimitWnd::present(const std::vector<Award>& over) {
    double price = 0;
    for (auto& item : over) price += double(qoItemTable[item.id].sellPrice) * item.count;
    total->show(price);
    items->fill(int(over.size()), [&](const Layout& row, int i) { row.get<qoItem>("award")->refreshAward(over[i], {.name = true}); });
}
