// What the king road sells, the pass and levels, and the poster that stands in its place between two seasons.
#include "base/Store.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "features/items/needs.h"
#include "features/items/qoItem.h"
#include "features/shop/msg_Vip.h"
#include "features/shop/shop.h"
#include "kingroad.h"
#include "msg_KingRoad.h"
#include "panels.h"
#include "qoKingRoadHandler.h"
#include "rules/common/texts.h"
#include "rules/shop/qoVipTable.h"
#include <fmt/core.h>
#include <optional>

namespace {

// ---- The pass

class qoKingRoadActiveWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void onActive();
    // Empty until init has loaded the layout; refresh and the handlers use it without asking, so
    // init must have run.
    std::optional<Layout> ui;
};

Window<qoKingRoadActiveWnd> passWindow("KingRoadActive", Dark);

void qoKingRoadActiveWnd::init() {
    ui = load("xkbi/kingroad_active.xkbi");
    // The awards come from a fixed table and are laid out once; refresh handles what depends on
    // the player and the season.
    auto awards = qoKingRoadLevelTable.getAwardList();
    ui->rows("awards")->fill(int(awards.size()), [&](const Layout& cell, int i) { cell.get<qoItem>("award")->refreshAward(awards[i]); });
    ui->onTap("btnActive", [this] { onActive(); });
    on(Event_Update_Diamond, [this] {  // a recharge has come in, perhaps after he has closed the window
        hide();
        // Whether the pass is active is known from the server's records, so they are asked for
        // again after the recharge.
        WS_KingRoad_GetBaseInfo_Req();
    });
}

void qoKingRoadActiveWnd::refresh() {
    // If the goods are not in the table, the price and the line below it are left as they are.
    if (auto* goods = qoVipShopTable.find(kKingRoadHandler->KingRoadAwardInfo["GoodsId"].num())) {
        ui->label("price")->show(fmt::format("￥{}", goods->price));
        ui->label("included")->show(goods->diamond ? fmt::format("购买{}即可激活，\n钻石照常到账", goods->goodsName) : "");
    }
    ui->get<FeaturedHero>("layerDetail")->refresh();
    ui->node("btnActive")->grey = kKingRoadHandler->isSeasonOver() ? Yes : AsAbove;
}

// Before the records have come a tap does nothing. A set KingState closes the window without
// buying, and only then is the season's end checked, so nothing is bought after it.
void qoKingRoadActiveWnd::onActive() {
    Value info = kKingRoadHandler->KingRoadAwardInfo;
    if (!info) return;
    if (info["KingState"].flag()) return hide();
    if (tellSeasonOver()) return;
    buyOffer(info["GoodsId"].num());
}

// ---- Levels

constexpr const char* NoQuestion = "KingRoadLevelUp";

class qoKingRoadLevelUpWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void onUpgrade(const Value& tier);
    Ref<Rows> tiers;
};

Window<qoKingRoadLevelUpWnd> levelWindow("KingRoadLevelUp", Dark);

void qoKingRoadLevelUpWnd::init() { tiers = load("xkbi/kingroad_levelup.xkbi").rows("tiers"); }

static bool isSoldOut(const Value& tier) {
    // A limit of 0 means no limit. With a limit of 3 the tier is sold out from the third purchase
    // on.
    int limit = tier["LimitNum"].num();
    return limit && tier["BuyCount"].num() >= limit;
}

void qoKingRoadLevelUpWnd::refresh() {
    tiers->fill(3, [this](const Layout& card, int i) {
        // Tiers count from 1 and cards from 0. A tier missing from the list gives an empty value,
        // and its card loses the button.
        Value tier = kKingRoadHandler->KingRoadAwardInfo["BuyLevelList"].find("Index", i + 1);
        int limit = tier["LimitNum"].num();
        card.node("btnBuy")->visible = bool(tier);
        card.digits("levels")->show(tier["AddLevel"].num());
        card.label("gain")->show(fmt::format("+{}级", tier["AddLevel"].num()));
        card.label("limit")->show(limit ? fmt::format("每日仅限购买{}/{}次", tier["BuyCount"].num(), limit) : "");
        showMoney(*card.digits("price"), {ECommonAwardType::PurpleDiamond, 0, tier["Price"].num()});
        card.node("btnBuy")->grey = kKingRoadHandler->isSeasonOver() || isSoldOut(tier) ? Yes : AsAbove;
        card.onTap("btnBuy", [this, tier] { onUpgrade(tier); });
    });
}

// The checks run from the season to the tier's limit to the purse, so the player is told the first
// reason that stands in the way and is not sent to recharge for a tier he could not buy.
void qoKingRoadLevelUpWnd::onUpgrade(const Value& tier) {
    int price = tier["Price"].num();
    if (tellSeasonOver()) return;
    if (isSoldOut(tier)) return showBubble("本档位今日购买次数已达上限,请选择其他进行购买~");
    if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::PurpleDiamond, price)) {
        Call recharge{this, [this] {
                          hide();
                          hideKingRoadWnd();
                          showVipBuyWnd();
                      }};
        return showMessageNewBoxWnd("紫钻不足，是否进行充值快速获得紫钻？", "确认提示", recharge, "充值", {}, "取消");
    }
    Call buy{this, [index = tier["Index"].num()] {
                 // The season is checked again here because it may end while the question stands
                 // open.
                 if (!tellSeasonOver()) WS_KingRoad_BuyLevel_Req(index, 1);
             }};
    if (qoGameCore::getConfigValue(NoQuestion) == "1") return buy();
    // Both answers to the question buy the level; this one first saves that it need not be asked
    // again.
    Call buyAlways{this, [buy] {
                       qoGameCore::setConfigValue(NoQuestion, "1");
                       buy();
                   }};
    showMessageNewBoxWnd(fmt::format("花费{}紫钻提升{}级，是否继续提示？", price, tier["AddLevel"].num()), "等级提升", buyAlways,
                         "不再提示", buy, "提升等级");
}

// ---- Between two seasons

class qoKingRoadSubjectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
private:
    // Zero or negative once the season has begun, which is what onSecond waits for.
    double left() const { return startTm - kTimeHandler->getServerTime(); }
    void showLeft() { countdown->show("开启倒计时:" + TimeMainBtn(left())); }
    Ref<Label> countdown;
    double startTm = 0;
};

Window<qoKingRoadSubjectWnd> poster("KingRoadSubject", DarkAll, showKingRoadSubjectWnd);

void qoKingRoadSubjectWnd::init() {
    Layout ui = load("xkbi/kingroad_subject.xkbi");
    countdown = ui.label("countdown");
    ui.image("hero")->show(fmt::format("image/herohall/likeness_{}.png", kingRoadBase("heroId").num()));
    ui.label("tasks")->show(fmt::format("{}级起完成每周任务，提升霸业等级", kKingRoadHandler->levelLimit));
    ui.onTap("btnKnow", [this] { hide(); });
}

void qoKingRoadSubjectWnd::refresh() {
    // The start must be read before showLeft, which counts from it.
    startTm = kKingRoadHandler->getKingRoadStartTmAndEndTm().start;
    showLeft();
}

void qoKingRoadSubjectWnd::onSecond() {
    if (left() > 0) return showLeft();
    hide();
    // The season has just begun, so its records are fetched, but only for a player who has reached
    // the level for it.
    if (g_Self->getLevel() >= kKingRoadHandler->levelLimit) WS_KingRoad_GetBaseInfo_Req();
}

}

// The window is shown before it is refreshed, since refresh works on what init has stored.
void showKingRoadActiveWnd() { passWindow.show().refresh(); }
void showKingRoadLevelUpWnd() { levelWindow.show().refresh(); }
void showKingRoadSubjectWnd() { poster.show().refresh(); }
