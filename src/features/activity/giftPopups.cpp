// Gifts with a window of their own: those of the first month, the beginner's pack, the rebate, and a look at awards to come.
#include "activity.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/items/rareAwards.h"
#include "features/shop/msg_Vip.h"
#include "features/tips/tips.h"
#include "msg_Activity.h"
#include "qoActivityHandler.h"
#include "qoGiftHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// The id is compared without regard to the kind of award; a count above 0 turns into true.
bool isNeedEffectId(int id) {
    constexpr int shining[] = {
        1040501, 1040601, 1402003, 1402004, 1402005, 1402006, 1501005, 1501006, 2040501, 6520141, 2042036, 1031069, 3040275};
    return std::ranges::count(shining, id);
}

bool isNeedEffectType(int type) { return type == ECommonAwardType::BarMoney || type == ECommonAwardType::VipExp; }

namespace {

// day chooses between the two gifts. A tab only changes it and calls refresh, which works out
// every text and button again from the gift handler, so the two views can't drift apart.
class qoMonthGiftWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/monthgift.xkbi");
        // The numbers in days are part of the node names: the layout must have tab15 and tab30,
        // and dot15 and dot30 for refresh.
        for (int tab : days)
            ui->onTap(fmt::format("tab{}", tab), [this, tab] {
                day = tab;
                refresh();
            });
        ui->onTap("btnGet", [this] { onGetAward(); });
    }
    void refresh() override {
        // Hides only if there is a record and its flag is off. With no record at all the window
        // stays and shows what the gift handler gives.
        if (Value all = activityOf("CreateDayAward"); all && !all["ActLeftTm"].flag()) return hide();
        auto gift = kGiftHandler->getAwardListByDay(day);
        // Only the first award glows. at(0) needs at least one cell in the layout.
        setGlow(*showShining(*ui, awardsOf(gift.awardList)).at(0), true);
        for (int tab : days) {
            ui->button(fmt::format("tab{}", tab))->selected = tab == day;
            ui->get<Dot>(fmt::format("dot{}", tab))->show(kGiftHandler->hasCreateDayGiftByDay(tab));
        }
        ui->get<Dot>("dotGet")->show(kGiftHandler->hasCreateDayGiftByDay(day));
        ui->button("btnGet")->show(untilDue() > 0 ? "ui/image/common/btn206x80_yellow.png" : "ui/image/common/btn206x80_green.png");
        ui->button("btnGet")->titled(gift.state == 2 ? "已领取" : "领取");
        // Grey for three reasons: already taken, days still to go, or all over. onGetAward refuses
        // for the same three, so a change to one belongs in the other.
        ui->node("btnGet")->grey = gift.state == 2 || untilDue() > 0 || isOver() ? Yes : AsAbove;
        ui->label("promise")->show(fmt::format("创角满{}天，即可领取", day));
        ui->label("untilEnd")->show(isOver() ? "活动已结束" : "活动倒计时:" + daysBegun(kGiftHandler->getCreateDayLessTime().activity));
        ui->label("untilDue")->show(untilDue() > 0 ? "领取倒计时：" + daysBegun(untilDue()) : "");
    }
private:
    static constexpr int days[] = {15, 30};
    // Adds a day of 86400 seconds so that a day begun counts as one: with an hour left, 3600
    // becomes 90000.
    static std::string daysBegun(double seconds) { return getExpireTime(86400 + seconds); }
    // Only a time below 0 is over; exactly 0 still counts as running.
    static bool isOver() { return kGiftHandler->getCreateDayLessTime().activity < 0; }
    double untilDue() const {
        auto left = kGiftHandler->getCreateDayLessTime();
        // Any day but 15 reads day30, so a further entry in days would need a case of its own
        // here.
        return day == 15 ? left.day15 : left.day30;
    }
    void onGetAward() const {
        // The order decides which reason the player reads when several hold: the end of the
        // activity comes before the missing days, and those before a gift already taken.
        if (isOver()) return showBubble("活动已结束");
        if (untilDue() > 0) return showBubble("未达领取天数");
        if (kGiftHandler->getAwardListByDay(day).state == 2) return showBubble("奖励已领取");
        WS_ActivityAct_CreateDayAward_Req(day);
    }

    std::optional<Layout> ui;
    int day = days[0];
};
Window<qoMonthGiftWnd> monthGift("MonthGift", Dark, showMonthGiftWnd);

class qoActBeginnerWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/activity_beginner.xkbi");
        ui->onTap("btnBuy", [this] {
            // Asked again at the tap, because the offer can run out while the window is open. The
            // window closes either way.
            if (isOffered()) buyOffer(pack()["GoodsId"].num());
            else showBubble("活动已结束");
            hide();
        });
    }
    void refresh() override {
        auto awards = awardsOf(pack()["AwardList"]);
        auto cells = showShining(*ui, awards);
        // Goes only as far as the shorter of the two: six awards on four cells set four glows, two
        // awards leave the other cells alone.
        for (size_t i = 0; i < std::min(awards.size(), cells.size()); i++)
            setGlow(*cells[i], isNeedEffectId(awards[i].id) || isNeedEffectType(awards[i].type));
        // The goods may be missing from the shop table; the button then says buy without a price.
        auto* goods = qoVipShopTable.find(pack()["GoodsId"].num());
        ui->image("title")->show(fmt::format("image/activity/beginner/t_{}.png", pack()["IndexId"].num()));
        ui->image("overlay")->show(fmt::format("image/activity/beginner/tt_{}.png", pack()["IndexId"].num()));
        ui->button("btnBuy")->titled(goods ? fmt::format("{}元购买", goods->price) : "购买");
        ui->node("btnBuy")->grey = isOffered() ? AsAbove : Yes;
        if (isOffered()) ui->label("countdown")->show("倒计时:" + getPassTime3(timeLeft()));
    }
    // GoodsId 0 means that nothing is on sale. Public and static, so that showActBeginnerWnd can
    // ask before it opens the window.
    static bool isOffered() { return pack()["GoodsId"].num() != 0 && timeLeft() > 0; }
private:
    static Value pack() { return activityOf("Beginner"); }
    static double timeLeft() { return pack()["EmdTm"].real() - kTimeHandler->getServerTime(); }

    std::optional<Layout> ui;
};
Window<qoActBeginnerWnd> beginner("ActBeginner", Dark, [] { beginner.show().refresh(); });

class qoRebateAwardWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/rebate.xkbi");
        ui->onTap("btnRule", [] { showRuleWnd(RuleType_Rebate); });
        ui->onTap("btnGet", [this] {
            // Without a record nothing is sent and the window stays open.
            if (!activityOf("RebateAward")) return;
            WS_ActivityAct_RebateAward_Req();
            hide();
        });
    }
    void refresh() override {
        Value rebate = activityOf("RebateAward");
        std::vector<Award> awards{
            awardOf(rebate["AwardList"][0]),
            {ECommonAwardType::VipExp, -1, rebate["VipExp"].num()},
            {ECommonAwardType::Diamond, -1, rebate["Diamond"].num()}};
        // Awards with a count of 0 go before any cell is filled. With no VipExp but 100 diamonds,
        // the diamonds move up and no empty cell is left between them and the first award.
        std::erase_if(awards, [](const Award& award) { return award.count == 0; });
        auto cells = showShining(*ui, awards);
        for (auto& cell : cells) setGlow(*cell, true);
        layRow(cells, ui->node("btnGet")->x, 30);
    }
private:
    std::optional<Layout> ui;
};
Window<qoRebateAwardWnd> rebate("RebateAward", Dark | Heavy, showRebateAwardWnd);

class qoOnlineAwardWnd : public qoBaseWnd {
public:
    void init() override { ui = load("xkbi/online_award.xkbi"); }
    // The awards are handed in by the caller and not kept, so there is nothing here from which a
    // refresh could rebuild them.
    void present(const Value& awardList) { layRow(showShining(*ui, awardsOf(awardList), {.name = true}), ui->root()->width / 2, 30); }
private:
    std::optional<Layout> ui;
};
// The other windows here are given a function that opens them; this one isn't, as it can't be
// filled without a list.
Window<qoOnlineAwardWnd> online("OnlineAward", Dark);

}

void showMonthGiftWnd() { monthGift.show().refresh(); }
// Also closes the window: called after the offer has ended, it hides one that still stands open.
void showActBeginnerWnd() {
    if (qoActBeginnerWnd::isOffered()) beginner.show().refresh();
    else beginner.hide();
}
void showRebateAwardWnd() { rebate.show().refresh(); }
void showOnlineAwardWnd(const Value& awardList) { online.show().present(awardList); }
