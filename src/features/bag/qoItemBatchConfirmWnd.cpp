// The last look at what an activity gives for what the player brings.
#include "bag.h"
#include "client/core/events.h"
#include "client/ui/Window.h"
#include "client/ui/qoIconHelper.h"
#include "features/gmactivity/msg_ActivityGm.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/hero/qoHeroTable.h"
#include <utility>

// Shows the awards and the cost of an exchange the player has already counted out, and sends the
// request on a tap. The tap does not close the window: refresh does, once the number of possible
// exchanges has dropped.
class qoItemBatchConfirmWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override {
        // left takes the new count each time. From 5 to 4 closes the window, from 4 to 6 keeps it
        // open with 6 to compare with next. Without a counter both sides are equal and it stays.
        if (int now = most ? most() : left; now < std::exchange(left, now)) hide();  // it is done, or can't be any more
    }
    void present(EBatchType type, const Value& entry, Uid actId, int count, const Function<int()>& most);
private:
    Ref<Label> about, count;
    std::vector<Ref<Node>> awards;
    int batchType = EBatchType::E_JIZI, times = 1;
    int left = 0;  // how often he could do it when it was last shown
    Uid actId = 0;
    Value data;
    Function<int()> most;
};
static Window<qoItemBatchConfirmWnd> window("ItemBatchConfirm", Dark | Outside);

void showItemBatchConfirmWnd(EBatchType type, const Value& entry, Uid actId, int count, const Function<int()>& most) {
    auto& wnd = window.show();
    if (entry) wnd.present(type, entry, actId, count, most);
}

void qoItemBatchConfirmWnd::init() {
    Layout ui = load("xkbi/itembatchconfirm.xkbi");
    about = ui.label("about");
    count = ui.label("count");
    for (int i = 1; i <= 3; i++) awards.push_back(ui.get<qoItem>("award" + std::to_string(i)));
    ui.onTap("exchange", [this] {
        // The three requests take the same arguments, so only the function is chosen; any kind but
        // the first two goes out as a mutual exchange.
        auto* ask =
            batchType == EBatchType::E_JIZI ? WS_ActivityGm_JiZiGet_Req
            : batchType == EBatchType::E_EXCHANGE
                ? WS_ActivityGm_ItemExchange_Req
                : WS_ActivityGm_MutualExchange_Req;
        ask(actId, data["Index"].num(), times);
    });
}

void qoItemBatchConfirmWnd::present(EBatchType type, const Value& entry, Uid act, int number, const Function<int()>& mostNow) {
    most = mostNow;
    // Counted anew at each opening; otherwise refresh would compare with the count of the previous
    // offer and might close this one.
    left = most ? most() : 0;
    batchType = type;
    data = entry;
    actId = act;
    // A number of 0 keeps the times already stored.
    if (number) times = number;
    auto list = awardsOf(data[type == EBatchType::E_MutualExchange ? "ExchangeList" : "AwardList"]);
    for (size_t i = 0; i < awards.size(); i++) {
        awards[i]->visible = i < list.size();
        // The cast holds because init puts nothing but qoItem into awards; they are kept as nodes
        // for layRow.
        if (awards[i]->visible) static_cast<qoItem&>(*awards[i]).refreshAward(list[i], {.name = true});
    }
    layRow(awards, 320, 30);
    // A single award is described; with several, or none, the general question stands instead.
    about->show(list.size() == 1 ? qoIconHelper::getAwardIconPath(list[0].type, list[0].id).description : "确认兑换此奖励?");
    // At 50 diamonds each, 3 times show 150. Other kinds give 0, which drops the diamond part from
    // the text.
    int diamonds = type == EBatchType::E_EXCHANGE ? data["CostDiamond"].num() * times : 0;
    count->show("兑换次数:" + std::to_string(times) + (diamonds ? "，花费" + std::to_string(diamonds) + "钻石" : ""));
}
