// How many times to buy or exchange something at once: maze steps, tickets, and the offers of activities.
#include "bag.h"
#include "client/online/messages.h"
#include "client/online/msg_Sync.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/CountBox.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/ui.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/kingroad/msg_KingRoad.h"
#include "features/maze/msg_Mazes.h"
#include "features/maze/qoMazeHandler.h"
#include "rules/common/keyed.h"
#include "rules/kingroad/qoKingRoadTables.h"
#include "rules/shop/exchanges.h"
#include <fmt/core.h>

using Batch = EBatchType;

// What is bought for diamonds. The setting's name, and the most at once.
struct Ticket {
    // Three numberings of the same ticket: the kind the window is opened with, the award type for
    // its icon and balance, and the exchange named in the request.
    int batch, award, exchange;
    const char* name;
    int most;
};
static constexpr Ticket tickets[] = {
    {Batch::E_BARMONEY, ECommonAwardType::BarMoney, EExchangeType::BarMoney, "征将令", 20},
    {Batch::E_WISHTICKET, ECommonAwardType::WishTicket, EExchangeType::WishTicket, "愿望币", 60},
    {Batch::E_VOTETICKET, ECommonAwardType::VoteTicket, EExchangeType::VoteTicket, "云虚符", 30},
};
// Also the test for whether a kind is a ticket at all: nullptr sends the callers on to the other
// kinds.
static const Ticket* ticketOf(int batch) {
    for (auto& ticket : tickets)
        if (ticket.batch == batch) return &ticket;
    return nullptr;
}

// Neither the exchange nor its setting is checked, so each line of tickets needs an exchange with
// a diamond price.
static int fullPrice(const Ticket& ticket) { return exchangeOf(ticket.exchange)->setting()["diamond"][0].num(); }
static int priceOf(const Ticket& ticket) {
    // The discount applies to one kind only and rounds down: 45 becomes 22.
    return fullPrice(ticket) / (ticket.batch == Batch::E_BARMONEY && kGmActivityHandler->isDiscountBar() ? 2 : 1);
}

static int worthOfDiamonds(const Ticket& ticket) {
    // A price of 0 counts as 1 here, which keeps the division valid.
    return kWealthHandler->getWealthMoneyByType(ECommonAwardType::Diamond) / std::max(priceOf(ticket), 1);
}
// With 700 diamonds at 50 each it gives 14; with 2000 the purse would allow 40, but a limit of 20
// holds.
static int affordable(const Ticket& ticket) { return std::min(worthOfDiamonds(ticket), ticket.most); }

// Fewer than ten tokens, say, don't bring him the ten draws for which he wants them.
static std::string shortOf(const Ticket& ticket, int wanted) {
    // Measured by the purse alone, without the limit per purchase. With 10 wanted and diamonds for
    // 4 the note names both numbers; with diamonds for none it stays empty.
    int has = worthOfDiamonds(ticket);
    return has > 0 && has < wanted ? fmt::format("还差{}个，钻石只够买{}个", wanted, has) : "";
}

// One window for all kinds of batch; batchType decides what is shown, what limits the count and
// what confirm does. present stores the offer, draws it and starts the CountBox; each change of
// the box comes back through refreshNum, which rewrites the texts and prices. When wealth or the
// offer changes, refresh sets a new limit first. onConfirm then buys, asks, or passes the number
// on to the next window.
class qoItemBatchWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(EBatchType type, const Value& entry, const Function<int()>& most, Uid actId, const Value& extra);
private:
    void showAwards();
    void refreshNum();
    void onConfirm();
    void buySteps();
    void buyTickets(const Ticket& ticket);
    int diamondsEach() const;
    int most() const;
    // Without a counter from the opener an offer never counts as over.
    bool isOver() const { return mostNow && mostNow() < 1; }  // the activity, or what it had

    Ref<Label> title, about, partText, priceFor, old, score, lack;
    Ref<qoItem> awards[2];
    Ref<CountBox> count;
    Ref<Bar> part;
    Ref<Node> price;
    Ref<Digits> full;
    Ref<Button> confirm;
    int batchType = Batch::E_EXCHANGE;
    Uid actId = 1;
    Value data, extraData;
    Function<int()> mostNow;  // as its opener counts it
};
static Window<qoItemBatchWnd> window("ItemBatch", Dark | Outside);
void showItemBatchWnd(EBatchType type, const Value& entry, const Function<int()>& most, Uid actId, const Value& extra) {
    window.show().present(type, entry, most, actId, extra);
}

void qoItemBatchWnd::init() {
    Layout ui = load("xkbi/itembatch.xkbi");
    title = ui.label("title");
    about = ui.label("about");
    partText = ui.label("partText");
    priceFor = ui.label("priceFor");
    old = ui.label("old");
    score = ui.label("score");
    lack = ui.label("lack");
    for (int i = 0; i < 2; i++) awards[i] = ui.get<qoItem>("award" + std::to_string(i + 1));
    count = ui.get<CountBox>("count");
    count->changed = [this] { refreshNum(); };
    part = ui.bar("part");
    price = ui.node("price");
    full = ui.digits("full");
    confirm = ui.button("confirm");
    confirm->tap = [this] { onConfirm(); };
}

void qoItemBatchWnd::refresh() {
    if (isOver()) return hide();
    showAwards();
    // The limit goes in before refreshNum, which reads both the number and the limit back from the
    // box.
    count->allow(most());
    refreshNum();
}

int qoItemBatchWnd::most() const {
    // Tickets are limited by diamonds, maze steps by food (950 food at 10 a step allows 95), the
    // rest by the opener's counter, or 0 if there is none.
    if (auto* ticket = ticketOf(batchType)) return affordable(*ticket);
    if (batchType == Batch::E_MAZEGO)
        return kWealthHandler->getWealthMoneyByType(ECommonAwardType::Food) / std::max(kMazeHandler->base("BuyStepCost"), 1);
    return mostNow ? mostNow() : 0;
}

int qoItemBatchWnd::diamondsEach() const {
    if (auto* ticket = ticketOf(batchType)) return priceOf(*ticket);
    // The price lies in extraData, not in the entry. Kinds that cost no diamonds give 0, by which
    // present hides the price.
    return batchType == Batch::E_EXCHANGE ? extraData["CostDiamond"].num() : 0;
}

void qoItemBatchWnd::present(EBatchType type, const Value& entry, const Function<int()>& limit, Uid act, const Value& extra) {
    batchType = type;
    mostNow = limit;
    data = entry;
    // An actId of 0 or an empty extra leaves the stored value as it was.
    if (act) actId = act;
    if (extra) extraData = extra;
    auto* ticket = ticketOf(type);
    title->show(ticket || type == Batch::E_BUY ? "批量购买" : "批量兑换");
    confirm->titled(ticket ? "购买" : "确认");
    confirm->read = type == Batch::E_KINGROAD ? "confirm" : "";  // the others ask once more
    // diamondsEach reads batchType and extraData, so both must be set by now.
    price->visible = ticket || diamondsEach();
    showAwards();
    bool byHundreds = type == Batch::E_MAZEGO, byTens = ticket || type == Batch::E_KINGROAD;
    count->step = byHundreds ? 100 : 1;
    // Steps move by 100 and leap by 5000; tickets and the king road move by 1 and leap by 10;
    // other kinds have no leap.
    count->leap = byHundreds ? 5000 : byTens ? 10 : 0;
    // For a ticket the entry is itself the number wanted, and the box starts there; everything
    // else starts at 1. The limit comes from most(), which needs the fields set above.
    count->start(ticket ? data.num() : 1, most());
}

void qoItemBatchWnd::showAwards() {
    using Type = ECommonAwardType;
    // Hidden first, since only an award list with a second entry shows it again.
    awards[1]->visible = false;
    auto show = [this](const Award& award) { awards[0]->refreshAward(award, {.name = true}); };
    if (auto* ticket = ticketOf(batchType)) show({ticket->award, 0, kWealthHandler->getWealthMoneyByType(ticket->award)});
    else if (batchType == Batch::E_EXCHANGE) show({Type::Item, data["TemplateId"].num(), extraData["CostNum"].num()});
    else if (batchType == Batch::E_KINGROAD) show({extraData["Type"].num(), extraData["Id"].num(), extraData["Count"].num()});
    else if (batchType == Batch::E_MAZEGO) {
        // Steps are not drawn as an award, so the picture, the amount and the name are set by
        // hand.
        awards[0]->refreshOther("image/icon/item/item_steps.png", kMazeHandler->mazeSelfBaseInfo["StepNum"].text());
        awards[0]->name->visible = true;
        awards[0]->name->show("辎重");
    } else {
        auto list = awardsOf(data[batchType == Batch::E_MutualExchange ? "ExchangeList" : "AwardList"]);
        for (size_t i = 0; i < std::min<size_t>(list.size(), 2); i++) {
            awards[i]->visible = true;
            awards[i]->refreshAward(list[i], {.name = true});
        }
    }
    layRow({awards[0], awards[1]}, 360, 40);
}

void qoItemBatchWnd::refreshNum() {
    // At 50 each, a limit of 8 and a number of 3 give a total of 150. With a limit of 0 the number
    // is 0 but priced is 1, so 50 appears, labelled as the price of one.
    int number = count->count(), priced = count->most() ? number : 1;  // who can't pay for any is told what one costs
    confirm->grey = number ? AsAbove : Yes;
    // The limit can be 0, which must not become a divisor; 3 of 12 fills a quarter.
    part->show(count->most() ? double(number) / count->most() : 0);
    partText->show(std::to_string(number) + "/" + std::to_string(count->most()));
    auto* ticket = ticketOf(batchType);
    if (ticket) about->show(qoIconHelper::getCurrencyIconPath(ticket->award).description);
    else if (batchType == Batch::E_MAZEGO)
        about->show("消耗粮草：" + std::to_string(priced * kMazeHandler->mazeSelfBaseInfo["BuyStepCost"].num()));
    else about->show((batchType == Batch::E_BUY ? "批量购买：" : "批量兑换：") + std::to_string(number));
    // Compares with the number the window was opened for, not with the one now in the box.
    lack->show(ticket ? shortOf(*ticket, data.num()) : "");
    int points = batchType == Batch::E_KINGROAD ? priced * qoKingRoadWeekScoreTable[data["Index"].num()].score : 0;
    score->show(points ? "消耗积分：" + std::to_string(points) : "");
    priceFor->show(count->most() ? "总价" : "单价");
    showMoney(*full, {ECommonAwardType::Diamond, 0, priced * diamondsEach()}, "yellow");
    // Both prices use the same count: 3 tickets at 100, halved to 50, show 300 as the old price
    // beside 150.
    bool cheaper = ticket && priceOf(*ticket) < fullPrice(*ticket);
    old->show(cheaper ? "原价" + std::to_string(priced * fullPrice(*ticket)) : "");
}

// ---- What the button does

void qoItemBatchWnd::onConfirm() {
    int number = count->count(), kind = batchType;
    if (auto* ticket = ticketOf(kind)) return buyTickets(*ticket);
    if (kind == Batch::E_MAZEGO) return buySteps();
    // Asked again at the tap, because the offer may have ended since the last refresh. Tickets and
    // steps have left by now; they have limits of their own.
    if (isOver()) return hide();
    hide();
    // The king road sends its request at once, the others open another window. An exchange hands
    // over extraData as the entry, since the confirm window reads the diamond cost from there.
    if (kind == Batch::E_BUY) showGmShopBuyConfirm(data, actId, number);
    else if (kind == Batch::E_KINGROAD) WS_KingRoad_Exchange_Req(data["Index"].num(), number);
    else showItemBatchConfirmWnd(kind, kind == Batch::E_EXCHANGE ? extraData : data, actId, number, mostNow);
}

void qoItemBatchWnd::buySteps() {
    int number = count->count(), cost = number * kMazeHandler->mazeSelfBaseInfo["BuyStepCost"].num();
    if (!number) return showBubble("粮草不足");
    // The number is captured, so the purchase matches the question even if the box changes
    // meanwhile. This window stays open until the player agrees.
    g_MessageBox.showYesNo("确定花费" + std::to_string(cost) + "粮草兑换" + std::to_string(number) + "辎重嘛？",
                           {this, [this, number] {
                                WS_Maze_BuyStepNum_Req(number);
                                hide();
                            }});
}

void qoItemBatchWnd::buyTickets(const Ticket& ticket) {
    int number = count->count(), cost = number * priceOf(ticket);
    // A number of 0 means that not even one was affordable, so it gets the same answer as too few
    // diamonds.
    if (!number || !kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, cost)) return showBubble("钻石不足");
    hide();
    // A function, not a finished text: each call works out the price afresh, so a discount that
    // ends meanwhile shows up. The reference to the ticket stays valid because the table is
    // static.
    auto question = [&ticket, number] {
        return "是否消耗" + std::to_string(number * priceOf(ticket)) + "钻石，购买" + std::to_string(number) + ticket.name + "?";
    };
    // The request carries the exchange and the number, but no price.
    askToPay(question, "确认提示", {this, [&ticket, number] { WS_Common_DiamondExchange_Req(ticket.exchange, number); }}, "购买", "不购买");
}
