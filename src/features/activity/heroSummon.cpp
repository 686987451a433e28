// The hero summon: for three days of a week players vote for a hero, for the other four they draw his fragments.
#include "activity.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/bag.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/tips/tips.h"
#include "msg_Activity.h"
#include "pages.h"
#include "qoActivityHandler.h"
#include "qoGiftHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/hero/qoHeroTable.h"
#include <fmt/core.h>

namespace {

// Holds what differs between the two phases, so the page reads phase() and needn't choose text by
// text. end is not a text to show but the key under which the record keeps the time when that
// phase ends.
constexpr struct Phase {
    const char *title, *caption, *time, *end, *description;
} votePhase{
    "供奉神将",
    "供奉时间：",
    "周一凌晨5:00 - 周四凌晨5:00",
    "VoteEtime",
    "1. 供奉期间消耗云虚符供奉神将，供奉次数最多的神将会脚踏万里祥云降临人间。\n"
    "2. 当玩家供奉的神将降临人间时，玩家对该神将的供奉会转化为神将碎片，通过邮件发放，其他没有降临的神将供奉会转化为云虚符返还给供奉的玩家。",
},
    drawPhase{
        "神将降临",
        "召唤时间：",
        "周四凌晨5:00 - 周一凌晨5:00",
        "DrawEtime",
        "1. 神将降临期间可以消耗云虚符召唤神将碎片。\n2. 下一期神将列表将会全部重置。\n3. 这次没有降临的神将供奉会转化为云虚符通过邮件返还给玩家。",
    };

// One page for both phases: State in the record decides which texts, which end time and which half
// of the layout are used. The record is read anew through info() each time, so a new one takes
// effect at the next refresh.
class qoActivityWnd_HeroSummon : public Page {
public:
    qoActivityWnd_HeroSummon() : Page("xkbi/activity_herosummon.xkbi") {
        ui.onTap("btnGet", [] { showActivityVoteWnd(EActivityConfiType::Draw, descended()); });
        ui.onTap("btnPreview", [] { previewActivityHero(descended()); });
        ui.onTap("btnRule", [] { showRuleWnd(RuleType_ActivityHeroSummon); });
        ui.node("light")->run().turnBy(12, 1).repeat();
        bob(*ui.node("cloud"), 6, 1.6f);
    }
    void onOpen() override {
        kGiftHandler->firstHeroSummon = true;
        // Asks for the record at each opening, so a page opened after a change of phase doesn't
        // stay with the old one.
        WS_ActivityAct_GetHeroSummonInfo_Req();
    }
    void refresh() override {
        ui.label("title")->show(phase().title);
        ui.label("time")->show(std::string(phase().caption) + phase().time);
        ui.label("description")->show(phase().description);
        ui.node("candidates")->visible = !isDrawing();
        ui.node("descent")->visible = isDrawing();
        // An empty text clears the hint. It is needed only while voting, since nothing on this
        // page ties drawing to a VIP level.
        ui.label("vipNeeded")->show(isDrawing() || mayVote() ? "" : VipNeeded);
        showCountdown();
        // Voting ends here: the lines below are about the one hero who has descended, while the
        // vote has a whole list.
        if (!isDrawing()) return ui.rows("candidates")->fill(info()["VoteRecord"], showCandidate);
        ui.image("card")->show(qoIconHelper::getHeroCardIconPath(descended()));
        ui.label("name")->show(qoHeroTable[descended()].name);
        ui.digits("frags")->show(kHeroFragHandler->getHeroFragCount(descended()));
    }
    void onSecond() override { showCountdown(); }
    // Without a record no phase is over. With one, 3 seconds past the end is still within the
    // grace and 6 seconds is not.
    static bool isPhaseOver() {
        constexpr double Grace = 5;  // for the server to begin the next phase
        return info() && timeLeft() < -Grace;
    }
private:
    static constexpr const char* VipNeeded = "Vip2可以进行供奉";
    static bool mayVote() { return g_Self->getVipLevel() >= 2; }
    static Value info() { return activityOf("SummonInfo"); }
    // Any state but 1 counts as voting.
    static bool isDrawing() { return info()["State"].num() == 1; }
    static const Phase& phase() { return isDrawing() ? drawPhase : votePhase; }
    static int descended() { return info()["TemplateId"].num(); }
    // Reads VoteEtime or DrawEtime, whichever belongs to the present phase, and falls below 0 once
    // that time has passed. isPhaseOver needs this, so it mustn't be cut off at 0.
    static double timeLeft() { return info()[phase().end].real() - kTimeHandler->getServerTime(); }

    void showCountdown() {
        // Once the time is up the label is left alone, so no negative time is ever shown.
        if (double left = timeLeft(); left > 0) ui.label("countdown")->show(spanText(left));
    }
    static void showCandidate(const Layout& row, const Value& candidate) {
        int hero = candidate["TemplateId"].num(), votes = candidate["TotalCount"].num(), all = info()["TotalCount"].num();
        row.button("icon")->show(qoIconHelper::getTimeHeroIconPath(hero));
        row.label("name")->show(qoHeroTable[hero].name);
        // The share is of the votes for all heroes: 30 of 120 gives 0.25. Without the double,
        // whole-number division would give 0 there, and the test keeps the first moments, with no
        // votes at all, from dividing by zero.
        row.bar("share")->show(all > 0 ? double(votes) / all : 0);
        row.digits("votes")->show(votes);
        row.label("own")->show(fmt::format("您已供奉 {} 次", candidate["Count"].num()));
        row.onTap("icon", [hero] { previewActivityHero(hero); });
        row.node("btnVote")->grey = mayVote() ? AsAbove : Yes;
        row.onTap("btnVote", [hero] {
            // Checks the level at the tap and doesn't rely on the grey, which was set when the row
            // was filled.
            if (!mayVote()) showBubble(VipNeeded);
            else showActivityVoteWnd(EActivityConfiType::Vote, hero);
        });
    }
};

// Serves both voting and drawing. present sets voting and hero, and spend uses them to choose the
// request, so present has to come before any tap.
class qoActivityVoteWnd : public qoBaseWnd {
public:
    void init() override {
        ui = load("xkbi/activityvote.xkbi");
        ui->onTap("btnOne", [this] { spend(1); });
        ui->onTap("btnTen", [this] { spend(10); });
    }
    void present(EActivityConfiType what, int whom) {
        voting = what == EActivityConfiType::Vote;
        hero = whom;
        std::string verb = voting ? "供奉" : "召唤";
        ui->label("title")->show(voting ? "供奉确认" : "是否抽取");
        ui->image("icon")->show(qoIconHelper::getTimeHeroIconPath(hero));
        ui->label("question")->show("是否" + verb + "【" + qoHeroTable[hero].name + "】?");
        ui->button("btnOne")->titled(verb + "一次");
        ui->button("btnTen")->titled(verb + "十次");
    }
    void refresh() override {
        bool drawing = activityOf("SummonInfo")["State"].num() == 1;
        // The two being equal means a mismatch: opened for a vote while the draw is on (both
        // true), or for a draw while the vote is on (both false).
        if (voting == drawing) hide();  // the other phase has begun
    }
private:
    void spend(int tickets) {
        int owned = kWealthHandler->getWealthMoneyByType(ECommonAwardType::VoteTicket);
        // Asks for just the tickets that are missing: with 3 owned and 10 needed, 7 are passed on.
        // Nothing is sent and this window stays open, so the player can tap again afterwards.
        if (owned < tickets) return showItemBatchWnd(EBatchType::E_VOTETICKET, double(tickets) - owned);
        // The request carries a kind and not a number. Any amount above 1 goes out as Ten, so a
        // button for another amount would need a kind of its own.
        if (voting) WS_ActivityAct_HeroSummonVote_Req(hero, tickets > 1 ? HeroSummonVoteType::Ten : HeroSummonVoteType::Single);
        else WS_ActivityAct_HeroSummonDraw_Req(hero, tickets > 1 ? HeroSummonDrawType::Ten : HeroSummonDrawType::Single);
        hide();
    }

    std::optional<Layout> ui;
    bool voting = true;
    int hero = -1;
};
Window<qoActivityVoteWnd> window("ActivityVote", Dark);

}

// Works with no page open, since isPhaseOver is static and reads the shared record. Each call asks
// the server again until a record comes whose phase hasn't run out.
void watchSummonPhase() {
    if (qoActivityWnd_HeroSummon::isPhaseOver()) WS_ActivityAct_GetHeroSummonInfo_Req();
}

Ref<Page> createActivityWnd_HeroSummon() { return make<qoActivityWnd_HeroSummon>(); }
// The one window is used again each time; present overwrites the hero and the texts of the time
// before.
void showActivityVoteWnd(EActivityConfiType what, int hero) { window.show().present(what, hero); }
