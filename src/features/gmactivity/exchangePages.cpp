// Activities in which something is given for something else: tokens, words, things of the bag, or diamonds in a shop. How many times
// is chosen in the bag's batch window, which leads on to the request.
#include "GmPage.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/campaign/campaign.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "features/shop/shop.h"
#include "gmactivity.h"
#include "msg_ActivityGm.h"
#include <algorithm>
#include <fmt/core.h>

using Type = ECommonAwardType;

namespace {

int held(int item) { return kBagItemHandler->getFreshCount(item); }
int diamonds() { return kWealthHandler->getWealthMoneyByType(Type::Diamond); }
std::string pictureOr(const Value& given, const std::string& otherwise) { return given.text().empty() ? otherwise : given.text(); }
// With a LimitNum of 10 and 3 times left this gives "3/10"; without a limit it is empty.
std::string limitOf(const Value& offer) {
    return offer["LimitNum"].flag() ? fmt::format("{}/{}", timesLeft(offer), offer["LimitNum"].num()) : "";
}

// Cells side by side: from a place on to the right (1) or up to it (-1).
void layFrom(const std::vector<Ref<Node>>& cells, float x, int side) {
    // layRow gets the middle of the stretch, not its edge. Two visible cells of 80 take 2 * (80 +
    // 6) = 172, so the middle is x + 86 on the right and x - 86 on the left. Hidden cells take no
    // room.
    constexpr float Gap = 6;
    float width = 0;
    for (auto& cell : cells) width += cell->visible ? cell->width + Gap : 0;
    layRow(cells, x + float(side) * width / 2, Gap);
}

// A row of an activity's list, found again whenever it is asked for: a new line replaces it, and the activity may end.
struct Offer {
    std::string_view kind;
    Uid act;
    const char* list;
    Value shown;

    // The row is found by its Index, not by its place in the list, so a list that comes back in
    // another order still gives the same offer.
    Value now() const { return kGmActivityHandler->getInfoByActId(kind, act)[list].find("Index", shown["Index"]); }
    // The scarcest thing decides: with 8 times left and costs that suffice for 5 and 3, the result
    // is 3. An offer that can no longer be found gives 0, whatever the bag holds. Without costs
    // only the offer's own limit counts, which is how the shop uses it.
    int timesFor(const std::vector<Award>& costs) const {
        int most = now() ? timesLeft(now()) : 0;
        for (auto& cost : costs) most = std::min(most, kGmActivityHandler->getMutualExchangeTimes({cost}));
        return most;
    }
};

constexpr float AfterTwo = 250, AfterFive = 416;  // where the arrow stands behind so many costs

// A row: what it costs, an arrow, what it brings.
void showTrade(const Layout& row, const Offer& trade, const std::vector<Award>& costs, const std::vector<Award>& awards, float arrow,
               Function<void(const Function<int()>& most)> choose) {
    // Cells, limit and button state are drawn from the record the row was filled with; only
    // timesFor looks the offer up again.
    const Value& offer = trade.shown;
    std::vector<Ref<Node>> cells;
    for (size_t i = 0; i < 5; i++) {
        auto cell = row.get<qoItem>(fmt::format("cost{}", i + 1));
        cell->visible = i < costs.size();
        if (!cell->visible) continue;
        // Each cost is asked about alone, so just the cells of what is lacking turn grey, not the
        // whole row of costs.
        int times = kGmActivityHandler->getMutualExchangeTimes({costs[i]});
        cell->refreshAward(costs[i]);
        cell->grey = times ? Node::AsAbove : Node::Yes;
        cells.push_back(cell);
    }
    row.node("arrow")->x = arrow;
    // Both sides keep 26 from the arrow: the costs end there and the awards begin there, however
    // many cells are visible.
    layFrom(cells, arrow - 26, -1);
    layFrom(showShining(row, awards), arrow + 26, 1);
    row.label("limit")->show(limitOf(offer));
    if (!offer["LimitNum"].flag()) row.node("exchange")->y -= 12;
    row.root()->grey = timesLeft(offer) ? Node::AsAbove : Node::Yes;
    // Used-up times disable the button, while a lack of goods only greys it, so that a tap still
    // gets through to the bubble below.
    row.button("exchange")->enabled = timesLeft(offer) > 0;
    row.button("exchange")->grey = trade.timesFor(costs) > 0 ? Node::AsAbove : Node::Yes;
    // The count is handed on as a function, not a number. It holds its own copies of the offer and
    // the costs, so it can be asked long after this call has returned, and each time it counts
    // afresh.
    row.onTap("exchange", [choose, most = Function<int()>([trade, costs] { return trade.timesFor(costs); })] {
        if (most() < 1) showBubble("道具数量不足！");
        else choose(most);
    });
}

std::vector<Award> firstOf(const Value& list, size_t most) {
    auto awards = awardsOf(list);
    // The list is only ever shortened: without the min a single award asked for as two would be
    // followed by an empty one.
    awards.resize(std::min(awards.size(), most));
    return awards;
}

// ---- Tokens, and the chests that gathering them opens

class ExchangePage : public GmPage {
public:
    explicit ExchangePage(const GmTab& tab) : GmPage("xkbi/gmactivity_exchange.xkbi", tab) {}
private:
    void show() override;
    void showBoxes(const Value& theme);
};
PageKind<ExchangePage> exchangePage{"ItemExchange"};

void ExchangePage::show() {
    int token = act["TemplateId"].num();
    // Gathered means held now plus already spent. With 30 in the bag and 4 exchanges made at 5
    // each, it ends as 30 + 4 * 5 = 50. The spent part is added while the rows are filled, so the
    // total may be shown only after that.
    double gathered = held(token);
    showBanner(pictureOr(act["ThemeInfo"]["BgImg"], festiveScene("night", "lantern", 3009)));
    ui.rows("trades")->fill(act["ExchangeList"], [&](const Layout& row, const Value& offer) {
        std::vector<Award> costs;
        // A price of zero adds no cell, so an offer may cost tokens, diamonds or both.
        if (offer["CostNum"].flag()) costs.push_back({Type::Item, token, offer["CostNum"].num()});
        if (offer["CostDiamond"].flag()) costs.push_back({Type::Diamond, 0, offer["CostDiamond"].num()});
        gathered += offer["ExchangeNum"].real() * offer["CostNum"].real();
        showTrade(row, {kind, actId(), "ExchangeList", offer}, costs, awardsOf(offer["AwardList"]), AfterTwo, [this, offer](auto& most) {
            showItemBatchWnd(EBatchType::E_EXCHANGE, act, most, actId(), offer);
        });
    });
    ui.get<qoItem>("token")->refreshAward({Type::Item, token, 0});
    ui.label("tokenName")->show(qoIconHelper::getAwardIconPath(Type::Item, token).name);
    ui.digits("held")->show(held(token));
    ui.digits("gathered")->show(gathered);
    showBoxes(act["ThemeInfo"]);
}

void ExchangePage::showBoxes(const Value& theme) {
    enum { Waits = 0, Opened = 1 };
    Value boxes = theme["BoxList"];
    // The third box's need is the full length of the bar. It is raised to at least 1, as it is
    // divided by below.
    double top = std::max(boxes[2]["Count"].real(), 1.0);
    auto bar = ui.bar("part");
    // The whole block is hidden unless there are three boxes, since the layout and the reckoning
    // below are made for exactly three.
    ui.node("theme")->visible = boxes.size() >= 3;
    bar->show(theme["Count"].real() / top);
    ui.label("progress")->show(fmt::format("当前进度 {}", theme["Count"].num()));
    constexpr float Apart = 70;  // however close their needs lie
    auto placeOf = [&](int box) { return bar->width * float(std::clamp(boxes[box]["Count"].real() / top, 0.0, 1.0)); };
    // On a bar 300 wide with needs of 10, 20 and 100 the true places are 30, 60 and 300. The
    // second is pushed to 30 + 70 = 100 and the third is always the bar's end. Holding the first
    // at width - 140 or less keeps the lower bound of the clamp from passing its upper one, which
    // std::clamp does not allow.
    float first = std::min(placeOf(0), bar->width - 2 * Apart);
    float places[] = {first, std::clamp(placeOf(1), first + Apart, bar->width - Apart), bar->width};
    for (int i = 1; i <= 3; i++) {
        Value box = boxes[i - 1];
        std::string name = fmt::format("box{}", i);
        int state = box["State"].num();
        ui.node(name)->x = bar->bounds().x + places[i - 1];
        ui.label(name + "/need")->show(box["Count"].text());
        ui.node(name + "/light")->visible = state == Waits;
        // The first digit is the box, the second its look: box 2 shows giftbox22 while it waits,
        // giftbox23 once opened and giftbox21 in any other state.
        ui.button(name + "/open")
            ->show(fmt::format("image/warpath/forcedetail/giftbox{}{}.png", i,
                               state == Opened  ? 3
                               : state == Waits ? 2
                                                : 1));
        // Only a waiting box is asked for, by its number from 1; an opened or unreached one just
        // shows what is in it.
        ui.onTap(name + "/open", [this, box, state, i] {
            if (state == Waits) WS_ActivityGm_GetThemeBox_Req(actId(), i);
            else showTreaSureBoxView(box["AwardList"]);
        });
    }
}

// ---- Things for things

class MutualExchangePage : public GmPage {
public:
    explicit MutualExchangePage(const GmTab& tab) : GmPage("xkbi/gmactivity_mutualexchange.xkbi", tab) {}
private:
    void show() override {
        showBanner(pictureOr(act["BgImg"], festiveScene("day", "cart", 3013)));
        ui.rows("trades")->fill(act["MutualExchangeDetail"], [this](const Layout& row, const Value& trade) {
            // The row has room for five costs, hence the arrow's farther place, and the awards are
            // cut to two.
            showTrade(row, {kind, actId(), "MutualExchangeDetail", trade}, awardsOf(trade["TemplateList"]),
                      firstOf(trade["ExchangeList"], 2), AfterFive,
                      [this, trade](auto& most) { showItemBatchWnd(EBatchType::E_MutualExchange, trade, most, actId()); });
        });
    }
};
PageKind<MutualExchangePage> mutualExchangePage{"MutualExchange"};

// ---- Words

class JiZiPage : public GmPage {
public:
    explicit JiZiPage(const GmTab& tab) : GmPage("xkbi/gmactivity_jizi.xkbi", tab) {}
private:
    void show() override;
    void showSet(const Layout& row, const Value& set);
};
PageKind<JiZiPage> jiZiPage{"JiZiYouLi"};

void JiZiPage::show() {
    showBanner(festiveScene("snow", "brush", 4008));
    Value words = act["TemplateList"];
    // No more than five words are shown here, though the sets below may name others.
    ui.rows("words")->fill(std::min(words.size(), 5), [&](const Layout& row, int i) {
        row.get<qoItem>("word")->refreshAward({Type::Item, words[i].num(), 0});
        row.digits("held")->show(held(words[i].num()));
    });
    ui.rows("trades")->fill(act["ExchangeList"], [this](const Layout& row, const Value& set) { showSet(row, set); });
}

void JiZiPage::showSet(const Layout& row, const Value& set) {
    std::vector<Award> words;
    for (Value word : set["TemplateList"]) words.push_back({Type::Item, word.num(), 0});
    showTrade(row, {kind, actId(), "ExchangeList", set}, words, firstOf(set["AwardList"], 1), AfterFive, [this, set](auto& most) {
        showItemBatchWnd(EBatchType::E_JIZI, set, most, actId());
    });
    // A plain pointer, so the handler below does not hold the node; it is good for as long as the
    // row's nodes live.
    Node* tick = row.node("tick").get();
    row.node("remind")->visible = true;
    tick->visible = kGmActivityHandler->isReminded(actId(), set);
    // The tick itself carries the state: it is flipped first, and what is stored is its new
    // visibility.
    row.onTap("remind", [this, set, tick] {
        tick->visible = !tick->visible;
        kGmActivityHandler->setReminded(actId(), set, tick->visible);
    });
}

// ---- The shop

class TimeShopPage : public GmPage {
public:
    explicit TimeShopPage(const GmTab& tab) : GmPage("xkbi/gmactivity_timeshop.xkbi", tab) {}
private:
    void show() override;
    void showGoods(const Layout& card, const Value& goods);
    void onTouch(const Value& goods);
};
PageKind<TimeShopPage> timeShopPage{"LimitTimeShop"};

void TimeShopPage::show() {
    // Here BgImg is a bare file name within the shop's folder, not a whole path as on the other
    // pages, so pictureOr would not do.
    showBanner(act["BgImg"].text().empty() ? festiveScene("dusk", "abacus", 2019) : "image/gmactivity/shop/" + act["BgImg"].text());
    ui.rows("goods")->fill(act["GoodsList"], [this](const Layout& card, const Value& goods) { showGoods(card, goods); });
}

void TimeShopPage::showGoods(const Layout& card, const Value& goods) {
    Award award = awardOf(goods["AwardList"][0]);
    bool inStock = timesLeft(goods) > 0;
    auto cell = card.get<qoItem>("award");
    cell->refreshAward(award);
    // The glow goes out with the stock, even for a rare award.
    setGlow(*cell, inStock && isRareAward(award));
    card.label("name")->show(qoIconHelper::getAwardIconPath(award.type, award.id).name);
    showMoney(*card.digits("price"), {Type::Diamond, 0, goods["SalePrice"].num()});
    card.label("limit")->show(goods["LimitNum"].flag() ? "限购 " + limitOf(goods) : "不限量");
    card.node("discount")->visible = act["ShowHalf"].flag();
    card.node("soldOut")->visible = !inStock;
    // Sold-out goods are greyed but not disabled, as onTouch is what tells the player why nothing
    // opens.
    card.node("buy")->grey = inStock ? AsAbove : Yes;
    // The cell's own reactions to press and release are cleared, so that touching the award does
    // the same as the buy button.
    cell->down = cell->up = {};
    cell->tap = card.button("buy")->tap = [this, goods] { onTouch(goods); };
}

// Opens the batch window once stock and running time are checked. Diamonds are no matter here: the
// offer is asked with no costs, and the balance is compared only when the purchase is confirmed.
void TimeShopPage::onTouch(const Value& goods) {
    static constexpr int MostAtOnce = 99;  // of goods without a limit
    if (!timesLeft(goods)) return showBubble("该商品已售罄");
    if (!isRunningOrTip(act)) return;
    Offer offer{kind, actId(), "GoodsList", goods};
    auto most = [offer] {
        int left = offer.timesFor({});
        // Only goods without a limit are cut to 99; with 150 left of a limited one, 150 may be
        // chosen.
        return left == Unlimited ? MostAtOnce : left;
    };
    showItemBatchWnd(EBatchType::E_BUY, goods, most, actId());
}

}

void showGmShopBuyConfirm(const Value& goods, Uid actId, int count) {
    // The product is taken in floating point and capped before the cast: 50,000,000 * 99 would not
    // fit an int and becomes 2,000,000,000.
    int total = int(std::clamp(goods["SalePrice"].real() * count, 0.0, 2e9)), index = goods["Index"].num();
    // Both lambdas copy what they use, as they run after this function has returned. The balance
    // is read when the purchase is confirmed, not when the window opens.
    auto buy = [=] {
        if (diamonds() < total) showBubble("钻石不足");
        else WS_ActivityGm_LimitTimeShop_Req(actId, index, count);
    };
    // The goods must still read exactly as when the window was opened. Any changed field, such as
    // the price, makes the comparison fail, and so does a row that is gone or an activity that has
    // stopped running.
    auto isOnOffer = [=] {
        Value act = kGmActivityHandler->getInfoByActId("LimitTimeShop", actId);
        return kGmActivityHandler->isRunning(act) && act["GoodsList"].find("Index", index).json() == goods.json();
    };
    showBuyConfirm(awardOf(goods["AwardList"][0]), count, {Type::Diamond, 0, total}, buy, isOnOffer, "份");
}
