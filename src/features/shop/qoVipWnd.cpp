// The player's VIP level, and two pages under it: what can be recharged, and what each level grants.
#include "client/online/qoChannelUtil.h"
#include "client/ui/Window.h"
#include "engine/Rich.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "msg_Vip.h"
#include "qoVipHandler.h"
#include "rules/common/constants.h"
#include "rules/shop/qoVipTable.h"
#include "shop.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Both pages lie in one layout, and open switches between them by visibility. refresh fills both,
// whichever is showing, so data that arrives late is right on either. curPage and curLv outlast a
// single opening as long as the window object does, which is how the privileges come back at the
// level last looked at.
class qoVipWnd : public qoBaseWnd {
public:
    enum Page { Recharge, Privileges };
    void init() override;
    void open(Page page);
    void openLevel(int level);
private:
    void refresh() override;
    void showGrowth();
    void showPrivileges();
    void showGift();
    void onPageChange(int by);

    std::optional<Layout> ui;
    Page curPage = Recharge;
    int curLv = 1;  // whose privileges are shown
};

static Window<qoVipWnd> window("Vip", FullScreen | Heavy, showVipBuyWnd);
void showVipBuyWnd() { window.show().open(qoVipWnd::Recharge); }
void showVipTequan() { window.show().open(qoVipWnd::Privileges); }
void showVipTequanOf(int level) { window.show().openLevel(level); }

static Link way("vip", showVipBuyWnd);

void qoVipWnd::init() {
    ui = load("xkbi/vip.xkbi");
    ui->onTap("btnPage", [this] { open(curPage == Recharge ? Privileges : Recharge); });
    ui->onTap("left", [this] { onPageChange(-1); });
    ui->onTap("right", [this] { onPageChange(1); });
    // curLv is read at the tap, so the request is for the level on display then.
    ui->onTap("btnBuy", [this] { WS_Vip_VipGiftBuy_Req(curLv); });
    showCB = qoChannelUtil_Pay::sendNextOrderReq;
}

void qoVipWnd::open(Page page) {
    curPage = page;
    ui->image("title")->show(page == Recharge ? "image/title/title_vip_duihuan.png" : "image/title/title_vip_tequan.png");
    ui->button("btnPage")->titled(page == Recharge ? "查看特权" : "去充值");
    ui->node("goods")->visible = page == Recharge;
    ui->node("privileges")->visible = page == Privileges;
    refresh();
}

// Two kinds of goods share this card. A Common one is a pack of diamonds: with BuyState 0 it
// carries the first badge and promises FirstDiamond, afterwards FollowDiamond. The others are
// cards that run for some days and promise DailyDiamond.
static void showPack(const Layout& card, const Value& goods) {
    bool pack = goods["GoodsType"].num() == EVipGoodsType::Common, first = pack && goods["BuyState"].num() == 0;
    int id = goods["GoodsId"].num();
    card.node("first")->visible = first;
    // Cards that run for days are always marked hot. A pack is only when IsHot is 1 and its first
    // purchase is over, so the two badges never show together.
    card.node("hot")->visible = !pack || (!first && goods["IsHot"].num() == 1);
    card.image("icon")->show("image/vip/" + goods["Icon"].text());
    card.label("name")->show(pack ? fmt::format("{}钻石", goods["Diamond"].num())
                                  : fmt::format("{} {}天", qoVipShopTable.getGoodName(id), cardDays(goods["GoodsType"].num())));
    card.label("bonus")->show(pack ? fmt::format("额外赠送{}钻", goods[first ? "FirstDiamond" : "FollowDiamond"].num())
                                   : fmt::format("每日赠送{}钻", goods["DailyDiamond"].num()));
    card.label("price")->show(fmt::format("{}元", goods["Price"].real()));
    card.onTap("buy", [id] { qoChannelUtil_Pay::onPay(id); });
}

void qoVipWnd::refresh() {
    constexpr int MostGoods = 40;
    Value goods = g_GameData["VipInfo"]["VipShop"];
    ui->rows("goods")->fill(std::min(goods.size(), MostGoods), [&](const Layout& card, int i) { showPack(card, goods[i]); });
    showGrowth();
    showPrivileges();
}

void qoVipWnd::showGrowth() {
    // The clamp keeps the level within the range that the comparison and the texts below rely on.
    int level = std::clamp(g_Self->getVipLevel(), 0, MAX_VIPLEVEL);
    bool highest = level == MAX_VIPLEVEL;
    Value growth = g_GameData["VipInfo"]["VipBaseInfo"];
    double exp = growth["Exp"].real(), next = growth["NextTotalExp"].real();
    ui->digits("level")->show(level);
    // Hidden at the highest level, where the text would name a level beyond the last.
    ui->node("next")->visible = !highest;
    ui->get<Rich>("next")->show(fmt::format(
        "再充值 [color=0xFFD978]{}[/color] 钻石，即可成为 [color=0xFFD978]VIP{}[/color]", std::max(next - exp, 0.0), level + 1));
    ui->label("growth")->show(highest ? "已达最大等级" : fmt::format("{}/{}", exp, next));
    // With an Exp of 300 and a NextTotalExp of 500, the text above asks for 200 more and the bar
    // glides to 0.6. The highest level fills it, and a NextTotalExp of 0 leaves it empty instead
    // of dividing by zero.
    ui->bar("bar")->glideTo(highest ? 1 : next > 0 ? std::clamp(exp / next, 0.0, 1.0) : 0, 0.1f);
}

void qoVipWnd::showPrivileges() {
    // curLv serves as the key into the table; it starts at 1 and changes only in openLevel, which
    // keeps it between 1 and MAX_VIPLEVEL.
    auto& lines = qoVipTequanTable[curLv].vipDescList;
    ui->label("shown")->show(fmt::format("VIP{} 特权", curLv));
    ui->rows("lines")->fill(int(lines.size()), [&](const Layout& row, int i) { row.get<Rich>("text")->show(lines[size_t(i)]); });
    showGift();
}

void qoVipWnd::showGift() {
    Value gift = kVipHandler->getVipGiftDetailByLevel(curLv);
    // State 1 can be bought and lights the dot. State 2 is bought, and the button gives way to the
    // bought mark. With another value the button stays visible but disabled.
    int state = gift["State"].num();
    auto cells = showShining(*ui, awardsOf(gift["AwardList"]));
    setGlow(*cells.front(), true);
    ui->label("need")->show(fmt::format("（VIP{}可购买）", curLv));
    ui->digits("price")->show(gift["ShowDiamond"].num());
    showMoney(*ui->digits("discountPrice"), {ECommonAwardType::Diamond, 0, gift["SaleDiamond"].num()}, "yellow");
    ui->button("btnBuy")->enabled = state == 1;
    ui->node("btnBuy")->visible = state != 2;
    ui->node("bought")->visible = state == 2;
    ui->get<Dot>("notifyBuy")->show(state == 1);
}

// The level must be set before open, whose refresh draws the privileges of curLv. The lines scroll
// back to the top last, once they are those of the new level.
void qoVipWnd::openLevel(int level) {
    curLv = std::clamp(level, 1, MAX_VIPLEVEL);
    open(Privileges);
    ui->rows("lines")->scrollTo({});
}

// Turns in a circle. The level is counted from 0 for the remainder, and MAX_VIPLEVEL is added
// because % keeps a negative sign in C++. If the maximum were 10, going left from 1 gives (0 - 1 +
// 10) % 10 + 1 = 10, and going right from 10 gives 1.
void qoVipWnd::onPageChange(int by) { openLevel((curLv - 1 + by + MAX_VIPLEVEL) % MAX_VIPLEVEL + 1); }
