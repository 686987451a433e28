// Things whose time is over: they are sold, and nothing else can be done with them.
#include "bag.h"
#include "client/ui/Window.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"

// Works from the expired entries at each refresh and closes itself when none is left, so it may be
// refreshed at any time while shown.
class qoBagTimeLimitWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    bool onBack() override { return true; }  // only its button closes it
private:
    Ref<Rows> items;
    Ref<Digits> total;
};
static Window<qoBagTimeLimitWnd> window("BagTimeLimit", Dark);

void showBagTimeLimitWnd() { window.show().refresh(); }

void qoBagTimeLimitWnd::init() {
    Layout ui = load("xkbi/bagLimitTip.xkbi");
    items = ui.rows("items");
    total = ui.digits("total");
    ui.onTap("sell", [this] {
        // The window closes at once, without waiting for an answer.
        WS_Bag_SaleLimit_Req();
        hide();
    });
}

void qoBagTimeLimitWnd::refresh() {
    std::vector<Award> over;
    double price = 0;
    for (Value& item : kBagItemHandler->getExpiredItems()) {
        over.push_back({ECommonAwardType::Item, item["TemplateId"].num(), item["Count"].num()});
        // Multiplied as double, because a product of two ints could overflow: 50000 times 60000 is
        // 3000000000, beyond 32 bits.
        price += double(itemOf(item).sellPrice) * over.back().count;
    }
    // Also covers an opening when nothing has expired.
    if (over.empty()) return hide();
    total->show(price);
    items->fill(int(over.size()), [&](const Layout& row, int i) { row.get<qoItem>("award")->refreshAward(over[i], {.name = true}); });
}
