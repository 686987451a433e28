// The five shops of the city, each with its clerk, and the pedlar's on the world map. All have the same shelves.
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/offer.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoTimeLabel.h"
#include "features/bag/price.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/qoMoneyPanel.h"
#include "features/items/rareAwards.h"
#include "features/worldmap/qoWorldHandler.h"
#include "goods.h"
#include "msg_Shop.h"
#include "qoShopHandler.h"
#include "rules/common/errors.h"
#include "rules/shop/qoShopTable.h"
#include "shop.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <optional>

void askToSpend(const Words& question, int diamonds, const Function<void()>& spend) {
    // The balance is checked when the player agrees, not when the question appears, because
    // diamonds may come or go in between. The amount checked is the one passed in, even if the
    // question words itself anew.
    askToPay(question, {g_Scene.get(), [=] {
                            if (canPay({{ECommonAwardType::Diamond, 0, diamonds}})) spend();
                            else showBubble("钻石不足");
                        }});
}

// ---- Shelves

static bool isSoldOut(const Value& goods) { return goods["SaleState"].num() == EShopItemState::Saleout; }

// Staleness comes first: a tap on an outdated list fetches the new one instead of offering goods
// that may no longer be there. Only then is the sale state looked at.
static void onGoods(const Value& goods, EShopType shop) {
    if (kShopHandler->needRefreshShop(shop)) WS_Shop_GetShopItems_Req();
    else if (isSoldOut(goods)) showBubble("该商品已售罄");
    else showShopBuyConfirm(goods, shop);
}

static void showGoods(const Layout& card, const Value& goods, EShopType shop) {
    Award award = goodsOf(goods), price{goods["MoneyType"].num(), 0, goods["DiscountPrice"].num()};
    auto cell = card.get<qoItem>("award");
    cell->refreshAward(award);
    // Sold-out goods lose their glow even if the award is rare, in keeping with the grey content
    // below.
    setGlow(*cell, isRareAward(award) && !isSoldOut(goods));
    card.label("name")->show(qoIconHelper::getAwardIconPath(award.type, award.id).name);
    card.image("coin")->show(qoIconHelper::getCurrencyIconPath(price.type).icon);
    card.label("cost")->show(std::to_string(price.count));
    fitWidth(*card.label("cost"), 88);  // beside the coin
    if (!canPay({price})) card.label("cost")->color(rgb(0xF08A6A));
    int full = goods["Price"].num();
    card.node("discount")->visible = full != price.count;
    // The price in tenths of the full one: 150 against 200 gives 7.5, which rounds to 8. A full
    // price of 0 yields 0 instead of a division by zero.
    card.label("tenths")->show(fmt::format("{}折", full > 0 ? std::round(10.0 * price.count / full) : 0));
    card.node("soldOut")->visible = isSoldOut(goods);
    card.node("content")->grey = isSoldOut(goods) ? Node::Yes : Node::AsAbove;
    card.onTap("buy", [goods, shop] { onGoods(goods, shop); });
}

static int refreshesToday(EShopType shop) { return kShopHandler->getShopData(shop)["FlushCount"].num(); }
// Reaching the limit is enough: with a refreshMaxCount of 5, the fifth refresh is the last.
static bool isRefreshedOut(EShopType shop) { return refreshesToday(shop) >= shopSettings(shop)["refreshMaxCount"].num(); }

// Fills the parts that the city shop and the pedlar's window have in common, so both layouts need
// the same names: goods, btnRefresh and refreshCount. It reads only what kShopHandler holds and
// asks the server for nothing; the windows see to that themselves.
static void stock(const Layout& ui, EShopType shop) {
    constexpr int MostGoods = 60;
    Value list = kShopHandler->getShopListByType(shop), data = kShopHandler->getShopData(shop);
    ui.rows("goods")->fill(std::min(list.size(), MostGoods), [&](const Layout& card, int i) { showGoods(card, list[i], shop); });
    double most = data["MaxFlushCount"].real();
    // Without data for the shop the button stays ungreyed, though onRefreshShopListReq then does
    // nothing.
    ui.node("btnRefresh")->grey = data && isRefreshedOut(shop) ? Node::Yes : Node::AsAbove;
    // Shows what is left, not what is used: 3 refreshes of 10 read 7/10. Without a MaxFlushCount
    // the label is empty.
    ui.label("refreshCount")->show(data["MaxFlushCount"] ? fmt::format("{}/{}", most - data["FlushCount"].real(), most) : "");
}

// The checks run from cheap to binding: no settings or data means no action, a stale list is
// fetched free of charge, and a used-up limit ends in a bubble. Only after these is a paid refresh
// offered.
static void onRefreshShopListReq(EShopType shop) {
    Value settings = shopSettings(shop);
    if (!settings || !kShopHandler->getShopData(shop)) return;
    if (kShopHandler->needRefreshShop(shop)) return WS_Shop_GetShopItems_Req();
    if (isRefreshedOut(shop)) return showBubble("今日刷新次数已用完");
    auto cost = [=] { return priceAfter(refreshesToday(shop), settings["refreshMoney"]); };
    // The list is remembered as JSON when the question is put. If it has changed since, say
    // because something was sold, or has gone stale, or the shop has closed, the text turns empty,
    // as the offer was for replacing the goods the player saw.
    auto question = [=, seen = kShopHandler->getShopListByType(shop).json()] {
        bool same = !kShopHandler->needRefreshShop(shop) && kShopHandler->getShopListByType(shop).json() == seen;
        if (!same || !kShopHandler->isOpen(shop)) return std::string();
        return fmt::format("今日已刷新{}次,本次刷新需要{}钻石", refreshesToday(shop), cost());
    };
    // The question works out its cost at each call, but the amount to be paid is fixed here.
    askToSpend(question, cost(), [shop] { WS_Shop_Refresh_Req(shop); });
}

// ---- In the city

namespace {

using Money = EMoneyPanelResType;
// What sets one tab apart from the next: the shop whose goods it shows, the currencies in the
// panel at the top, and the clerk's words on opening the tab, on a tap at the clerk and after a
// purchase.
struct Counter {
    EShopType shop;
    std::vector<int> money;
    const char *greeting, *poke, *thanks;
};
// counter() looks up currTab - 1, so the first tab is 1 and the rows must stay in the order of the
// tabs. A row moved or left out would put a wrong shop behind a tab.
const Counter counters[] = {
    // by EShopTab
    {EShopType::Normal, {Money::Diamond, Money::Gold}, "瞧一瞧看一看啦！", "不买东西就别乱点。", "欢迎下次再来。"},
    {EShopType::Mystery,
     {Money::Diamond, Money::Soul, Money::EquipSoul},
     "走过路过不容错过！",
     "多买点你就能变得更强。",
     "排行榜上一定会有你的一席之地。"},
    {EShopType::Honor, {Money::Diamond, Money::Arena, Money::Legion}, "欢迎光临，大佬！", "走开，这里只欢迎强者！", "我能感觉你又变强了。"},
    {EShopType::Maze, {Money::Diamond, Money::MazeMoney}, "这里都是好东西！", "千载难逢的购买机会！", "哇，你又变帅了。"},
    {EShopType::Purple, {Money::Diamond, Money::PurpleDiamond}, "南北好货莫错过！", "我买了，所以我变强了。", "南北好货莫错过！"},
};

// One window serves the five tabs; everything that differs comes from counter(), which follows
// currTab. doSelectTab dresses the window for a new tab, while refresh only brings goods, purse,
// dot and timer up to date and can run again at any moment without the clerk speaking.
class qoShopWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void present(EShopTab tab);
private:
    // The lock is asked about for the maze tab alone. This variant is for a tap; refresh greys the
    // tab with isLockNoTip, as it runs without one.
    bool bopen(int tab) override { return tab != EShopTab::Maze || !qoFunHelper::isLockAndTip(EFuncType::Maze); }
    void doSelectTab() override;
    // Sends nothing while the list is current, so opening, a new day and the end of the countdown
    // can all call it. It doesn't wait: the old goods stay on the shelves until an answer comes.
    void fetchIfStale() {
        if (kShopHandler->needRefreshShop(counter().shop)) WS_Shop_GetShopItems_Req();
    }
    void performAnimationSay(std::string_view text);
    void showPurse();
    const Counter& counter() const { return counters[currTab - 1]; }
    std::optional<Layout> ui;
};

void qoShopWnd::init() {
    ui = load("xkbi/shop.xkbi");
    ui->onTap("btnAvatar", [this] { performAnimationSay(counter().poke); });
    ui->onTap("btnRefresh", [this] { onRefreshShopListReq(counter().shop); });
    // When the countdown ends, refresh also starts it again with the next refresh time.
    ui->get<qoTimeLabel>("refreshTime")->over = [this] {
        fetchIfStale();
        refresh();
    };
    initTab(*ui);
    askAnew(gameDay, [this] { fetchIfStale(); });
    on(Event_ShopItemBuySuccess, [this] { performAnimationSay(counter().thanks); });
}

void qoShopWnd::present(EShopTab tab) {
    // The tab has to be chosen first, since fetchIfStale checks the shop of the current tab.
    selectTab(tab);
    fetchIfStale();
}

void qoShopWnd::doSelectTab() {
    if (currTab == EShopTab::Purple) {
        // Opening this tab counts as having seen it. The flag is set before the red points are
        // worked out anew and before refresh draws the tab's dot, so both can take it into
        // account.
        kShopHandler->firstPurpleShop = true;
        kRedPointHandler->refreshShop();
    }
    refresh();
    // Only a change of tab goes back to the top. refresh doesn't touch the scrolling, so the
    // player keeps the place when goods change.
    ui->rows("goods")->scrollTo({});
    ui->image("title")->show(fmt::format("image/shop/shop_title{}.png", currTab));
    ui->image("clerk")->show(fmt::format("image/market/clerk_{}.png", currTab));
    ui->image("ground")->show(fmt::format("image/market/store_{}.png", currTab));
    ui->get<qoMoneyPanel>("money")->setMoneyTypeList(counter().money);
    performAnimationSay(counter().greeting);
}

void qoShopWnd::refresh() {
    stock(*ui, counter().shop);
    showPurse();
    ui->get<Dot>("notifyPurpleShop")->show(kShopHandler->hasPurpleShopGift());
    tab(EShopTab::Maze)->grey = qoFunHelper::isLockNoTip(EFuncType::Maze) ? Yes : AsAbove;
    ui->get<qoTimeLabel>("refreshTime")->start(kShopHandler->getNextRefreshTime(counter().shop));
}

// What some goods cost, but the wealth at the top doesn't show.
void qoShopWnd::showPurse() {
    // 0 means that the panel at the top covers every price. If goods use several other currencies,
    // the last one found is shown. On the first counter, which lists diamonds and gold, an item
    // priced in souls would bring up the purse with souls.
    int currency = 0;
    for (Value goods : kShopHandler->getShopListByType(counter().shop))
        if (int type = goods["MoneyType"].num(); !std::ranges::count(counter().money, type)) currency = type;
    ui->node("purse")->visible = currency;
    if (!currency) return;
    ui->image("coin")->show(qoIconHelper::getCurrencyIconPath(currency).icon);
    ui->label("owned")->show(std::to_string(std::max(ownedOf(currency, 0), 0)));
}

// The clerk can't be tapped while speaking: the button comes back after 0.15 seconds of growing
// and 1.85 of waiting, two seconds in all. A greeting or thanks may still cut in, so the running
// animation is stopped first; its end would otherwise hide the new words too early.
void qoShopWnd::performAnimationSay(std::string_view text) {
    auto talk = ui->node("talk");
    ui->label("said")->show(text);
    ui->button("btnAvatar")->enabled = false;
    talk->stop();
    talk->visible = true;
    talk->scale = 0.7f;
    talk->run().scaleTo(1, 0.15f).ease(Back).wait(1.85f).hide().then([this] { ui->button("btnAvatar")->enabled = true; });
}

Window<qoShopWnd> city("Shop", FullScreen, [] { city.show().present(EShopTab::Normal); });

// ---- On the world map

class qoShopWorldWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/shop_world.xkbi");
        ui->onTap("btnRefresh", [] { onRefreshShopListReq(EShopType::World); });
        // Here the countdown runs to the pedlar's departure, not to new goods, so its end closes
        // the window.
        ui->get<qoTimeLabel>("refreshTime")->over = [this] { leave(); };
        askAnew(gameDay, fetchIfStale);
    }
    void present() {
        refresh();
        fetchIfStale();
    }
    void refresh() override {
        // Checked before the shelves are filled, so no goods are offered once the time is up.
        if (hasGone()) return leave();
        stock(*ui, EShopType::World);
        ui->get<qoTimeLabel>("refreshTime")->start(kWorldHandler->getWorldShopLessTimeByNodeId());
    }
    // Without worldInfo the answer is no: a remaining time of 0 would then say nothing about the
    // pedlar.
    static bool hasGone() { return kWorldHandler->worldInfo && kWorldHandler->getWorldShopLessTimeByNodeId() <= 0; }
private:
    static void fetchIfStale() {
        if (kShopHandler->needRefreshShop(EShopType::World)) WS_Shop_GetShopItems_Req();
    }
    void leave() {
        showBubble(errorText(MerchantGone));
        hide();
    }
    std::optional<Layout> ui;
};

Window<qoShopWorldWnd> pedlar("ShopWorld", FullScreen, showShopWorldWnd);

}

// The city's own opener above skips this function, so showShopAutoSell runs only for those who
// come through here, the links below among them.
void showShopWnd(EShopTab tab) {
    city.show().present(tab);
    showShopAutoSell();
}

void showShopWorldWnd() {
    // Asked before the window is shown, so that it doesn't open only to close again with the same
    // bubble.
    if (qoShopWorldWnd::hasGone()) showBubble(errorText(MerchantGone));
    else pedlar.show().present();
}

static Link links[] = {
    {"arenashop", [] { showShopWnd(EShopTab::Arena); }, EFuncType::Shop},
    {"mysteryshop", [] { showShopWnd(EShopTab::Mystery); }, EFuncType::Shop},
    {"purpleshop", [] { showShopWnd(EShopTab::Purple); }, EFuncType::Shop},
    {"shop", [] { showShopWnd(EShopTab::Normal); }, EFuncType::Shop},
};
