// The two games of chance: the lucky cat's reels and the wish turntable. The server has decided before either begins to move.
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Reel.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/offer.h"
#include "features/bag/bag.h"
#include "features/items/needs.h"
#include "features/items/rareAwards.h"
#include "msg_Activity.h"
#include "pages.h"
#include "qoActivityHandler.h"
#include "rules/common/colors.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

// The faces go in from 0 to 9, so a face's place in the list is the digit it shows. Reel::spin is
// later given bare digits on that footing. The nodes are made anew for each call, since five reels
// need ten faces of their own.
std::vector<Ref<Node>> tenDigits() {
    std::vector<Ref<Node>> faces;
    for (int digit = 0; digit < 10; digit++) {
        auto face = make<Digits>("font/rank_num_yellow.png");
        face->show(digit);
        face->scale = 2.2f;
        faces.push_back(face);
    }
    return faces;
}

// A tap on btnGet sends the request. The answer reaches calNum, which takes the gains into won and
// rolls the reels, and payOut shows them when the last reel is done. If the show is cut short,
// endShow pays out at once.
class qoActivityWnd_LuckCat : public Page {
public:
    qoActivityWnd_LuckCat() : Page("xkbi/activity_luckcat.xkbi") {
        for (int i = 0; i < Reels; i++) {
            reel(i)->setFaces(tenDigits(), 108);
            reel(i)->rest(6);
        }
        ui.onTap("btnGet", [this] { onGet(); });
        ui.node("light")->run().turnBy(15, 1).repeat();
        // Runs for as long as the page does; freshPlayer keeps its own place in the list, so the
        // names move on by two every two seconds.
        run().wait(2).then([this] { freshPlayer(); }).repeat();
    }
    void onOpen() override { WS_ActivityAct_LuckyDiamondLog_Req(); }
    void refresh() override {
        int price = cat()["Diamond"].num(), vip = cat()["NeedVip"].num();
        // A price of 0 means that the draws are used up, but only if there is a record at all,
        // hence the test of cat() first.
        ui.node("lbFinish")->visible = cat() && price == 0;
        ui.node("offer")->visible = price != 0;
        showMoney(*ui.digits("lbNeedMoney"), {ECommonAwardType::Diamond, 0, price});
        ui.label("lbNeedVIP")->show(vip > g_Self->getVipLevel() ? fmt::format("(需要VIP{})", vip) : "");
        ui.digits("lbMaxMoney")->show(price ? std::to_string(cat()["MaxIncome"].num()) : "-");
        ui.button("btnGet")->enabled = !won;
        // A VIP level that is too low merely greys the button and leaves enabled alone, so that
        // onGet can tell him the reason.
        ui.node("btnGet")->grey = vip > g_Self->getVipLevel() ? Yes : AsAbove;
    }
    void endShow() override {
        if (won) payOut();
    }
private:
    static constexpr int Reels = 5;
    static Value cat() { return activityOf("LuckyDiamond"); }
    // Power 0 is the units in reel5, and power 4 the ten thousands in reel1.
    Ref<Reel> reel(int power) const { return ui.get<Reel>(fmt::format("reel{}", Reels - power)); }  // of ten
    void onGet() {
        if (g_Self->getVipLevel() < cat()["NeedVip"].num()) return showBubble("VIP等级不足");
        if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, cat()["Diamond"].num())) return showBubble("钻石不足");
        if (cat()["Diamond"].num() == 0) return showBubble("活动已经全部完成");
        WS_ActivityAct_LuckyDiamond_Req();
    }
    void calNum() {  // the units stop first, the ten thousands last
        // Leaves before won is taken from the handler, so the reveal at the end of the answer's
        // handler still finds the gains and shows them without the reels.
        if (!shown()) return;
        // Emptying the handler's won keeps that same reveal from giving the result away while the
        // reels roll.
        won = std::exchange(kActivityHandler->won, {});
        // A negative amount would give negative digits, so it counts as 0. For 1234 the loop hands
        // out 4, 3, 2, 1 and 0, units first; of a number above 99999 the five lowest digits are
        // shown.
        int rest = std::max(kActivityHandler->HitDiamond, 0);
        for (int i = 0; i < Reels; i++, rest /= 10) {
            Run& rolling = reel(i)->spin(rest % 10, 3 + i, 1.4f + 0.5f * float(i)).then([] { g_Audio.playSound(UI_CLICK); });
            if (i == Reels - 1) rolling.wait(0.4f).then([this] { payOut(); });
        }
        // One swing takes 0.17 + 0.34 + 0.17 = 0.68, and five of them 3.4, which is also what the
        // last reel is given: 1.4 + 0.5 * 4.
        ui.node("cat")->run().turnTo(-6, 0.17f).ease(InOut).turnTo(6, 0.34f).ease(InOut).turnTo(0, 0.17f).repeat(5);
    }
    void payOut() {
        // The reveal comes before the refresh, because refresh reads won to decide whether the
        // button works.
        reveal(won);
        refresh();
    }
    void freshPlayer() {
        constexpr float Room = 314;  // before the button
        Value winners = kActivityHandler->RecordList;
        // Without winners the remainder below would divide by zero.
        if (won || !winners.size()) return;  // he may be the last of them
        for (auto* line : {"winner1", "winner2"}) {
            // The place is wrapped before it is used, as a new answer may have brought a shorter
            // list: 5 in a list of 3 becomes 2, and the next line wraps 3 to 0. A single winner is
            // named on both lines.
            Value winner = winners[playerNum %= winners.size()];
            ui.label(line)->show(fmt::format("{} 获得了 {} 钻石", winner["RoleName"].text(), winner["Diamond"].num()));
            fitWidth(*ui.label(line), Room);
            playerNum++;
        }
    }

    int playerNum = 0;  // the winner who is named next
    Ref<Gains> won;     // while the reels roll
    Ear drawn{Event_LuckyDiamond_Ack, [this] { calNum(); }}, told{Event_LuckyRecord_Ack, [this] { freshPlayer(); }};
};

// The answer to a spin arrives in toTurn, which takes the gains into prize and sends the pointer
// round; rest ends the turn and shows them. A prize in hand also means "turning": isTurning
// reports it, and the window then blocks touches and the back key.
class qoActivityWnd_Desire : public Page {
public:
    qoActivityWnd_Desire() : Page("xkbi/activity_desire.xkbi") {
        ui.onTap("btnBegin", [this] { toBegin(); });
        ui.onTap("btnRefresh", refreshReward);
        ui.node("light")->run().turnBy(10, 1).repeat();
    }
    void refresh() override {
        if (pointer->running()) return;  // the slot that it will point at isn't shown as won before
        showOffer("Begin", turns, left(turns) > 0);
        // New slots are of use only to someone who can still spin, so a refresh needs a turn left
        // too.
        showOffer("Refresh", refreshes, left(turns) > 0 && left(refreshes) > 0);
        // Greyed but not disabled by this: the tap goes through to toBegin, which tells him to
        // refresh the wheel.
        ui.node("btnBegin")->grey = hasPrize() ? AsAbove : Yes;
        for (int i = 0; i < Slots; i++) {
            Value slot = wheel()["SlotList"][i];
            bool won = slot["State"].num() == 1;
            cell(i)->visible = bool(slot);
            if (slot) showAward(*cell(i), awardOf(slot["AwardItem"]));
            cell(i)->grey = won ? Yes : AsAbove;
            // Undoes the enlargement that point() has left on the cell under the pointer.
            cell(i)->scale = 1;
            ui.node(fmt::format("won{}", i + 1))->visible = won;
        }
    }
    void endShow() override {
        if (prize) rest();
    }
    bool isTurning() const override { return bool(prize); }
private:
    // Eight slots of 45 degrees. The layout's cells have to follow the same order as SlotList.
    static constexpr int Slots = 8, Sector = 360 / Slots;
    struct Use {  // of the wheel, by the fields of its record
        const char *count, *most, *cost;
    };
    static constexpr Use turns{"RunCount", "RunMax", "RunCost"}, refreshes{"RefreshCount", "RefreshMax", "RefreshCost"};
    static Value wheel() { return activityOf("WishTurntable"); }
    static double left(const Use& use) { return wheel()[use.most].real() - wheel()[use.count].real(); }
    static bool hasPrize() { return bool(wheel()["SlotList"].find("State", 0)); }  // that isn't won yet
    Ref<qoItem> cell(int i) const { return ui.get<qoItem>(fmt::format("award{}", i + 1)); }

    // The control's name completes those of the nodes: "Begin" leads to leftBegin, mostBegin,
    // freeBegin, priceBegin and btnBegin, which the layout must have.
    void showOffer(const std::string& control, const Use& use, bool possible) {
        bool free = wheel()[use.cost].num() == 0;
        ui.label("left" + control)->show(fmt::format("{:.0f}", left(use)));
        ui.label("left" + control)->color(left(use) > 0 ? FONT_COLOR_GREEN : FONT_COLOR_RED);
        ui.label("most" + control)->show(fmt::format("/{}次", wheel()[use.most].num()));
        ui.node("free" + control)->visible = free;
        ui.node("price" + control)->visible = !free && possible;
        ui.button("btn" + control)->enabled = possible;
    }
    // A cost of 0 or less passes without a look at the tickets. On false the caller sends nothing.
    static bool canPay(const Use& use) {  // else he is offered a ticket
        if (wheel()[use.cost].num() <= 0 || kWealthHandler->hasEnoughMoney(ECommonAwardType::WishTicket, 1)) return true;
        showItemBatchWnd(EBatchType::E_WISHTICKET, 1);
        return false;
    }
    void toBegin() {
        if (left(turns) <= 0) return showBubble("今日许愿次数已用完");
        if (!hasPrize()) return showBubble("本轮转盘已经全部领完，请刷新转盘");
        if (canPay(turns)) WS_ActivityAct_WishTabRun_Req();
    }
    static void refreshReward() {
        if (left(turns) <= 0) return showBubble("今日许愿次数已用完");
        auto cost = [] { return wheel()[refreshes.cost].num(); };
        // asked keeps the cost as it was when he tapped; the question holds only while the wheel
        // still has that cost.
        auto question = [=, asked = cost()] { return cost() == asked ? "确认刷新奖励吗" : ""; };
        if (canPay(refreshes)) askToPay(question, WS_ActivityAct_WishTabRefresh_Req);
    }

    void toTurn() {
        if (!shown()) return;
        prize = std::exchange(kActivityHandler->won, {});
        // The server names the slot by its Index field, while the angle needs its position in the
        // list, counted from 0.
        int place = 0;
        while (place < Slots && wheel()["SlotList"][place]["Index"].num() != kActivityHandler->wishTurntableSoltType) place++;
        // Eight full turns, then the slot's sector, then a random spot at least 3 degrees off its
        // edges. For position 2 and a random 20 that is 2880 + 90 + 20 = 2990; point() reduces it
        // to 110, and 110 / 45 gives 2 again.
        float from = pointer->angle, to = float(8 * 360 + place * Sector + randomInt(3, Sector - 3));
        // refresh does nothing while the pointer runs, so the buttons are shut here by hand; the
        // refresh in rest() sets them again.
        ui.button("btnBegin")->enabled = ui.button("btnRefresh")->enabled = false;
        pointer->stop();
        pointer->run().glide([this, from, to](float part) { point(from + (to - from) * part); }, 5).ease(InOut).then([this] { rest(); });
    }
    void point(float angle) {
        pointer->angle = std::fmod(angle, 360.f);
        // The angles of a turn aren't negative, so the remainder lies from 0 to below 360 and
        // under from 0 to 7.
        int under = int(pointer->angle) / Sector;
        // A cell at scale 1 has just been reached. It is enlarged below, so the click sounds once
        // per sector and not on every frame.
        if (cell(under)->scale == 1) g_Audio.playSound(UI_CLICK);
        for (int i = 0; i < Slots; i++) cell(i)->scale = i == under ? 1.2f : 1;
    }
    void rest() {
        // The pointer must be stopped first, or refresh would return at its first line and the
        // slot would not be shown as won. This also ends the glide when endShow calls in the
        // middle of a turn.
        pointer->stop();
        refresh();
        reveal(prize);
    }

    const Ref<Node> pointer = ui.node("pointer");
    Ref<Gains> prize;  // while it turns
    Ear spun{Event_WishTurntable_Ack, [this] { toTurn(); }};
};

}

Ref<Page> createActivityWnd_LuckCat() { return make<qoActivityWnd_LuckCat>(); }
Ref<Page> createActivityWnd_Desire() { return make<qoActivityWnd_Desire>(); }
