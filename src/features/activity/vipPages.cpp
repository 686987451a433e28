// The pages of what VIP levels and cards give: the week of login gifts, each level's gift, the month cards and the signia card.
#include "client/ui/bubble.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/items/rareAwards.h"
#include "features/shop/shop.h"
#include "msg_Activity.h"
#include "pages.h"
#include "qoActivityHandler.h"
#include "qoGiftHandler.h"
#include "rules/activity/tables.h"
#include "rules/common/constants.h"
#include "rules/shop/qoVipTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

Value growth() { return g_GameData["VipInfo"]["VipBaseInfo"]; }
// It stays at 0 when the experience has already reached the next total, so the texts never show a
// negative amount.
double growthMissing() { return std::max(growth()["NextTotalExp"].real() - growth()["Exp"].real(), 0.0); }
bool isHighestVip() { return g_Self->getVipLevel() >= MAX_VIPLEVEL; }

void goRecharge() {
    hideActivityWnd();
    showVipBuyWnd();
}

// At the highest level there is no next one, so the bar is full and the text says so. Below it 300
// of 1200 fills a quarter, and a missing or zero total leaves the bar empty instead of dividing by
// zero.
void showVipProgress(const Layout& ui) {
    int level = g_Self->getVipLevel(), exp = growth()["Exp"].num(), needed = growth()["NextTotalExp"].num();
    ui.label("vipNow")->show(fmt::format("VIP{}", level));
    ui.label("vipNext")->show(fmt::format("VIP{}", isHighestVip() ? MAX_VIPLEVEL : level + 1));
    ui.label("vipDots")->show(isHighestVip() ? "已达最大等级" : fmt::format("{}/{}", exp, needed));
    ui.bar("vipBar")->glideTo(isHighestVip() ? 1 : needed > 0 ? double(exp) / needed : 0, 0.1f);
}

// Seven cards show the week, and their state is worked out anew from the snapshot at each refresh.
// A claim just sends the request; nothing is marked as taken here.
class qoActivityWnd_Vip : public Page {
public:
    qoActivityWnd_Vip() : Page("xkbi/activity_vip.xkbi") {
        showBanner({festiveScene("dusk", "vipexp", 3015), "人人VIP", "每日开放",
                    "每日活跃度达到100，即可领取钻石与等量的VIP经验。\n七日一轮，越领越多，不充值也能成为VIP！"});
        ui.onTap("btnGotoVip", goRecharge);
    }
    void refresh() override {
        ui.rows("days")->fill(7, [](const Layout& card, int i) { showDay(card, i + 1); });
        ui.digits("lbActAll")->show(fmt::format("{}/{}", activeness(), VIP_GIFT_ACTIVENESS));
        showVipProgress(ui);
    }
private:
    static int activeness() { return g_GameData["DailyTask"]["ActiveCount"].num(); }
    static int today() { return activityOf("LoginVip")["Day"].num(); }
    static void showDay(const Layout& card, int day) {
        // Earlier days count as done whatever the State, which belongs to today alone. On day 3
        // with State 0, days 1 and 2 are done, day 3 is still open and days 4 to 7 are grey.
        bool done = day < today() || (day == today() && activityOf("LoginVip")["State"].num() == 1);
        bool ready = day == today() && kGiftHandler->hasVIPGift();
        card.image("ground")->show(day == today() ? "ui/image/common/cell_sel.png" : "ui/image/common/cell.png");
        card.label("day")->show(fmt::format("第{}天", day));
        card.get<qoItem>("award")->refreshAward(Award{ECommonAwardType::Diamond, -1, qoActLoginVipTable.getDiamondByDay(day)});
        setGlow(*card.node("award"), ready);
        card.node("done")->visible = done;
        card.node("btnGet")->visible = !done;
        // The grey button still takes taps, so that onGet can say what is missing.
        card.node("btnGet")->grey = ready ? Node::AsAbove : Node::Yes;
        card.button("btnGet")->show(ready ? "ui/image/common/btn140x80_green.png" : "ui/image/common/btn140x80_yellow.png");
        card.onTap("btnGet", [day] { onGet(day); });
    }
    static void onGet(int day) {
        // The day is compared again at the tap, because the card may have been drawn before the
        // day changed. Other days do nothing, too little activity gets a hint, and the request
        // goes out only if the gift is really waiting.
        if (day != today()) return;
        if (activeness() < VIP_GIFT_ACTIVENESS) return showBubble("日常活跃度达到100即可领取！");
        if (kGiftHandler->hasVIPGift()) WS_ActivityAct_LoginVip_Req();
    }
};

// Shows three neighbouring level gifts, beginning with the last one taken, and offers either the
// next claim or the way to recharge.
class qoActivityWnd_VipDaily : public Page {
public:
    qoActivityWnd_VipDaily() : Page("xkbi/activity_vipdaily.xkbi") {
        showBanner({festiveScene("night", "chest", 1013), "特权礼包", "长期开放",
                    "每达到一级VIP，即可免费领取该级的特权礼包。\n逐级领取，一份也不会错过。"});
        for (auto* button : {"btnRecharge", "btnRecharge2"}) ui.onTap(button, goRecharge);
        // The levels are claimed in order, so the next is one above the highest taken. The button
        // is visible only while that is within the player's own VIP level.
        ui.onTap("btnGet", [] { WS_ActivityAct_GetVipDailyAward_Req(kGiftHandler->gettedVip() + 1); });
        ui.node("light")->run().turnBy(15, 1).repeat();
    }
    void refresh() override {
        showVipProgress(ui);
        ui.node("vipNext")->visible = ui.node("missing")->visible = !isHighestVip();
        // The name of the next level is read back from the label that showVipProgress has just
        // filled, so that call must come first.
        ui.label("missing")->show(fmt::format("再充值 {:.0f} 钻石即可升至 {}", growthMissing(), ui.label("vipNext")->text));
        ui.node("gifts")->visible = bool(activityOf("VipAward"));

        // With 3 taken the slots show levels 3, 4 and 5. With none taken they are 0, 1 and 2, and
        // showGift hides level 0. At the highest level the start is held one below it, so that the
        // last two gifts stay in view and the third slot is hidden.
        int taken = kGiftHandler->gettedVip(), first = std::min(taken, MAX_VIPLEVEL - 1);
        for (int slot = 1; slot <= 3; slot++) showGift(std::to_string(slot), first + slot - 1, taken);
        ui.node("lbGetted")->visible = taken == MAX_VIPLEVEL;
        // If a reached level is still unclaimed, the claim button shows; if all reached ones are
        // taken, the recharge button does. Once the highest gift is taken, both give way to
        // lbGetted.
        ui.node("btnGet")->visible = taken < g_Self->getVipLevel();
        ui.node("btnRecharge2")->visible = taken >= g_Self->getVipLevel() && taken < MAX_VIPLEVEL;
    }
private:
    void showGift(const std::string& slot, int level, int taken) {
        // A slot has room for one item, so just the first award of the level is shown.
        Value gift = kGiftHandler->getAwardListByVip(level)[0];
        ui.node("slot" + slot)->visible = gift && level >= 1 && level <= MAX_VIPLEVEL;
        if (gift) ui.get<qoItem>("gift" + slot)->refreshAward(gift);
        ui.node("gift" + slot)->grey = level <= taken ? Yes : AsAbove;
        ui.node("taken" + slot)->visible = level <= taken;
        ui.label("name" + slot)->show(fmt::format("VIP{}礼包", level));
    }
};

// The block is the key of the card in VipInfo, from which its days, awards and state are read. The
// claim is a plain function, so the lambdas here can't capture anything.
constexpr struct Card {
    const char *block, *name, *picture;
    void (*claim)();
} cards[] = {
    {"MonthCard", "月卡", "image/vip/vip_type7.png", [] { WS_ActivityAct_VipCardAward_Req(EVipGoodsType::Month); }},
    {"QuarterCard", "季卡", "image/vip/vip_type8.png", [] { WS_ActivityAct_VipCardAward_Req(EVipGoodsType::Quarter); }},
    {"TwoCard", "双卡加赠", "image/vip/vip_type9.png", WS_ActivityAct_TwoCardAward_Req},
};

std::string offerOf(const char* card, EVipGoodsType type) {
    int diamonds = g_GameData["VipInfo"]["VipShop"].find("GoodsType", type)["Diamond"].num();
    return fmt::format("{}{}天，购买即得{}钻石", card, cardDays(type), diamonds);
}

class qoActivityWnd_Card : public Page {
public:
    qoActivityWnd_Card() : Page("xkbi/activity_card.xkbi") {
        // The offers are read once, when the page is made; refresh doesn't write the banner again.
        std::string offers = offerOf("月卡", EVipGoodsType::Month) + "；" + offerOf("季卡", EVipGoodsType::Quarter);
        showBanner({festiveScene("day", "", 3009), "月卡福利", "长期开放", offers + "。\n期间每日可领钻石，双卡同持另有加赠。"});
        ui.onTap("btnDbCardGift", [this] {
            // Both marks are set before the event goes out, so that whoever redraws on it already
            // finds them.
            dbfirstTouch = kGiftHandler->firstDbCardGift = true;
            sendEvent(Event_Activity_Ack);
            showDbCardGiftWnd();
        });
    }
    void refresh() override {
        ui.rows("cards")->fill(int(std::size(cards)), [](const Layout& slot, int i) { showCard(slot, cards[i]); });
        ui.node("btnDbCardGift")->visible = kGiftHandler->isFirstCardGiftOffered();
        // The dot stays until the button has been tapped on this page, and comes back whenever the
        // gift has been earned but not taken.
        ui.get<Dot>("giftDot")->show(!dbfirstTouch || kGiftHandler->isFirstCardGiftEarned());
    }
private:
    static void showCard(const Layout& slot, const Card& card) {
        Value info = g_GameData["VipInfo"], own = info[card.block];
        // The double-card entry is told apart by its claim function, so no other entry may use the
        // same one.
        bool both = card.claim == WS_ActivityAct_TwoCardAward_Req;
        int state = own["DailyAward"].num();
        // The double bonus lasts as long as the shorter card: 20 days of one and 65 of the other
        // give 20.
        int days = both ? std::min(info["MonthCard"]["LeftDay"].num(), info["QuarterCard"]["LeftDay"].num()) : own["LeftDay"].num();
        slot.label("title")->show(card.name);
        slot.image("picture")->show(card.picture);
        slot.label("days")->show(fmt::format("{}天", days));
        layRow(showShining(slot, awardsOf(own["AwardList"])), 262, 8);
        slot.node("taken")->visible = state == 2;
        slot.node("btnGet")->visible = own && state != 2;
        // State 0 means that the card is still to be bought and 2 that today's award is taken; any
        // other value can be claimed.
        slot.button("btnGet")->show(state == 0 ? "ui/image/common/btn206x80_red.png" : "ui/image/common/btn206x80_green.png");
        slot.button("btnGet")->titled(state == 0 ? "购买" : "领取");
        // The reference leads to an entry of the constant table and so stays valid after this
        // call. The state is read at the tap, not kept from the drawing.
        slot.onTap("btnGet", [&card] {
            if (g_GameData["VipInfo"][card.block]["DailyAward"].num() == 0) showVipBuyWnd();
            else card.claim();
        });
    }

    bool dbfirstTouch = false;
};

class qoActivityWnd_SigniaCard : public Page {
public:
    qoActivityWnd_SigniaCard() : Page("xkbi/activity_signiacard.xkbi") {
        ui.onTap("btnRecharge", goRecharge);
        ui.onTap("btnGet", onGet);
    }
    void onOpen() override {
        kGiftHandler->firstSigniaCard = true;
        // The data of the card is asked for at each opening; until the answer comes, refresh shows
        // what the snapshot holds.
        WS_ActivityAct_GetSigniaCard_Req();
    }
    void refresh() override {
        Value card = activityOf("SigniaCard");
        // VipIndex counts from 1 and the list from 0, so an index of 3 reads entry 2.
        int state = card["State"].num(), more = card["AwardList"][std::max(card["VipIndex"].num(), 0) - 1]["Count"].num();
        // The last day isn't counted: a LeftDay of 30 shows 29, and both 1 and 0 show 0.
        ui.digits("lbDay")->show(std::max(card["LeftDay"].num(), 1) - 1);
        showShining(ui, awardsOf(card["AwardList"]), {.name = true});
        ui.label("lbMoney")->show(
            isHighestVip() ? "每日奖励内容"
                           : fmt::format("再充值 {:.0f} 元，每日即可多领取 {} 钻石", std::trunc(growthMissing() / 10), more));
        ui.button("btnGet")->show(state == 0 ? "ui/image/common/btn206x80_red.png" : "ui/image/common/btn206x80_green.png");
        ui.button("btnGet")->titled(state == 0 ? "激活" : state == 1 ? "领取" : "已领取");
        // Grey if today's award is taken, or if the card isn't active and isn't on sale either. A
        // tap still reaches onGet, which names the reason.
        ui.node("btnGet")->grey = state == 2 || (state == 0 && !saleTab()) ? Yes : AsAbove;
    }
private:
    static int saleTab() { return kGmActivityHandler->firstTabOf("SigniaCard"); }  // where it is sold, 0 while it isn't
    static void onGet() {
        Value card = activityOf("SigniaCard");
        if (!card) return;
        if (card["State"].num() == 1) return WS_ActivityAct_SigniaCard_Req();
        if (card["State"].num() == 2) return showBubble("今日已领取");
        // Here the card is neither claimable nor taken, so it has to be bought first. That is
        // possible only while a sale tab exists, and 0 means none.
        int sale = saleTab();
        if (!sale) return showBubble("至尊卡活动暂未开放");
        showGmActivityWnd(sale);
        hideActivityWnd();
    }
};

}

Ref<Page> createActivityWnd_Vip() { return make<qoActivityWnd_Vip>(); }
Ref<Page> createActivityWnd_VipDaily() { return make<qoActivityWnd_VipDaily>(); }
Ref<Page> createActivityWnd_Card() { return make<qoActivityWnd_Card>(); }
Ref<Page> createActivityWnd_SignCard() { return make<qoActivityWnd_SigniaCard>(); }
