// Between two wars: signing a legion up for a side, the legions of a side, and how the last war ended.
#include "client/player/qoTimeHandler.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "features/legion/qoLegionWnd.h"
#include "features/rank/standings.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

using State = ELegionWarState;

constexpr int Day = 86400;

namespace {
// The name is the prefix of the side's nodes and part of its picture's file name: "red" leads to
// "redLegions", "redJoin" and row_red.png. The caption is what the player reads.
struct Side {
    int force;
    std::string name, caption;
};
}
static const Side sides[] = {{RedForce, "red", "红方"}, {BlueForce, "blue", "蓝方"}};

// Asks whether red has won and whether red is meant, and is true if both answers agree. With blue
// as the winner, blue gives false == false, which is true. Any winner's id other than red's counts
// as blue, so whether there is a result at all must be asked separately, through WinForce.
static bool hasWon(int force) { return (kLegionWarHandler->ResultInfo["WinForce"]["ForceId"].num() == RedForce) == (force == RedForce); }
// The result is stored by outcome, not by side, so the key is put together: for the winner
// "LegionList" becomes "WinLegionList", for the loser "FailLegionList".
static Value resultOf(int force, const std::string& part) { return kLegionWarHandler->ResultInfo[(hasWon(force) ? "Win" : "Fail") + part]; }

static std::string signUpTime(std::string (*dateOf)(int64_t)) {
    int64_t start = warBaseInfo()["ApplyStartTm"].whole();
    // Only the time of day has the zone's shift added here; dateOf gets the start as it is.
    return dateOf(start) + " " + SprintfHHMM(double(start) + kTimeHandler->getTimeZoneDelt());
}

static std::string headline() {
    // Rounded up, so 0.2 seconds still read as 1, and 0 appears only when the time is really over.
    double left = std::ceil(warTimeLeft());
    if (warState() == State::Apply) return "结束倒计时:" + SprintfHHMMSSNo24(left);
    if (warState() == State::BeforeWar) return "开战倒计时:" + SprintfHHMMSSNo24(left);
    if (warState() == State::Fighting) return "";
    // Reached only outside sign-up, waiting and fighting. With 86400 seconds or more left the date
    // is shown; from 86399 on it is the countdown, or the words that the war has ended if the
    // state is EndWar.
    if (left >= Day) return "报名时间:" + signUpTime(SprintfMMDD);
    return warState() == State::EndWar ? "军团战已结束" : "报名倒计时:" + SprintfHHMMSSNo24(left);
}

static void showLegionRow(const Layout& row, const Value& legion, int force) {
    qoLegionHelp::showLegion(row, legion);
    row.image("ground")->show(force == RedForce ? "image/warland/row_red.png" : "image/warland/row_blue.png");
    row.digits("fv")->show(legion["FV"].real());
    row.label("merit")->show(legion["LegionDKP"] ? "战功:" + legion["LegionDKP"].text() : "");
}

namespace {

// Counts down to the end of the war's present state, and asks for the next.
class CalendarWnd : public qoLegionWnd {
public:
    // Closes this window together with those over it and returns to the legion. goOnTo() uses it
    // too, so leaving for the next stage clears the screen in the same way.
    bool onBack() override {
        closeWithAllOverIt(*this);
        backToLegion();
        return true;
    }
protected:
    // Hides the base version of the same name and adds the two buttons that the calendar's windows
    // share. Subclasses must call it first in init(), since there is no layout before it.
    void arrange(const char* file) {
        qoLegionWnd::arrange(file);
        ruleIs(RuleType_WarApply);
        ui->onTap("preview", showLegionWarAwardWnd);
    }

    void showTime() {
        int left = int(std::ceil(warTimeLeft()));
        ui->label("headline")->show(headline());
        // The large picture shows for 3, 2 and 1 only; an empty path stands for no picture at
        // other times.
        ui->image("lastSeconds")->show(left >= 1 && left <= 3 ? fmt::format("image/common/leftTime_{}.png", left) : "");
    }

    // Tells whether the present state has run out and, if so, also asks for new base info. It
    // therefore sends again at each call while the time stays at zero: call it once in a tick and
    // keep the answer. Without base info it returns false and sends nothing.
    static bool timeIsUp(int asker) {
        if (std::ceil(warTimeLeft()) > 0 || !warBaseInfo()) return false;
        WS_LegionWar_GetBaseInfo_Req(asker);
        return true;
    }

    // The order matters: the request goes out first, then the window closes by way of the legion's
    // scene, and goesOn is set last, so that nothing done while closing can undo it.
    void goOnTo(void (*next)()) {  // which opens with its answer
        next();
        onBack();
        kLegionWarHandler->goesOn = true;
    }

    bool hasSleptOverWar(int asker) {  // then he is led to how it ended
        // closesForResult() stands last because it acts as well as answers: it is reached only if
        // the war is over, time is left in that state and the result is not known yet.
        return isWarOver() && warTimeLeft() > 0 && !kLegionWarHandler->knowsResult() && closesForResult(*this, asker);
    }

    static bool isPeace() { return isWarOver() || warState() == State::Unopen; }
};

// ---- Signing up

class qoLegionWarJoinWnd : public CalendarWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
private:
    void showSide(const Side& side);
};

// After the war the lists come from its result, before that from the sign-up, where entry 0 is red
// and entry 1 is blue. An empty or missing list leaves the rows to their "empty" node.
Value legionsOf(int force) {
    return isWarOver() ? resultOf(force, "LegionList") : kLegionWarHandler->forceApplyList[force == RedForce ? 0 : 1]["LegionList"];
}

void qoLegionWarJoinWnd::init() {
    arrange("xkbi/legionwar_join.xkbi");
    askAnew([] { return warBaseInfo()["ApplyForceId"]; },
            [] {
                int force = warBaseInfo()["ApplyForceId"].num();
                // No request is needed if no side has been chosen, if the war is over, or if the
                // list already held contains this legion.
                if (!force || isWarOver() || legionsOf(force).find("LegionId", legionInfo()["LegionId"])) return;
                WS_LegionWar_ApplyList_Req();  // another officer has signed the legion up
            });
    askAnew([] { return warState() == State::BeforeWar; },
            [] {
                // Some sign up at the last moment; and whoever has slept over the war wakes in the next sign-up.
                if (warState() == State::BeforeWar || warState() == State::Apply) WS_LegionWar_ApplyList_Req();
            });
    for (auto& side : sides) {
        // The number is copied for the handlers, which run long after this loop. They call
        // legionsOf() at the tap and so pass on the list of that moment, not the one from init().
        int force = side.force;
        ui->rows(side.name + "Legions")->empty = ui->node(side.name + "Empty");
        ui->onTap(side.name + "All", [force] {
            if (isWarOver()) showLegionWarResultWnd();
            else showLegionWarForceListWnd(legionsOf(force), force);
        });
        ui->onTap(side.name + "Join", [force] {
            if (kLegionHandler->myOffice() == ELegionOffice::Member) showBubble("仅军团长或军师可报名");
            else WS_LegionWar_Apply_Req(force);
        });
    }
}

void qoLegionWarJoinWnd::refresh() {
    // The sides are hidden before sign-up opens, and also after a war whose result is not there.
    bool open = warState() != State::Unopen && (!isWarOver() || kLegionWarHandler->ResultInfo["WinForce"]);
    ui->node("sides")->visible = open;
    ui->node("unopen")->visible = !open;
    // On the last day before sign-up the line counts down; earlier it gives the date and time.
    bool soon = warState() == State::Unopen && warTimeLeft() < Day;
    ui->label("opening")->show(soon ? headline() : "报名开始时间:" + signUpTime(getDateBySecond));
    showTime();
    for (auto& side : sides) showSide(side);
}

void qoLegionWarJoinWnd::showSide(const Side& side) {
    constexpr int LegionsShown = 4;
    // 0 means that the legion has not signed up. Any other value hides both join buttons, and the
    // mark appears on the chosen side alone.
    int applied = warBaseInfo()["ApplyForceId"].num();
    bool over = isWarOver(), signing = warState() == State::Apply, officer = kLegionHandler->myOffice() != ELegionOffice::Member;
    ui->rows(side.name + "Legions")
        ->fill(
            legionsOf(side.force), [&](const Layout& row, const Value& legion) { showLegionRow(row, legion, side.force); }, LegionsShown);
    auto join = ui->button(side.name + "Join");
    join->visible = !over && !applied;
    // Members see the button in grey even during sign-up; a tap that does arrive is answered by
    // the handler set in init(). The title depends on the state alone, not on the office.
    join->grey = signing && officer ? AsAbove : Yes;
    join->titled(signing ? "加入" + side.caption : "报名结束");
    ui->node(side.name + "Applied")->visible = !over && applied == side.force;
    ui->image(side.name + "Outcome")->show(!over ? "" : hasWon(side.force) ? "image/common/seal_胜.png" : "image/common/seal_unuse_败.png");
    ui->label(side.name + "Score")->show(over ? side.caption + "总积分:" + resultOf(side.force, "Force")["ScoreCount"].text() : "");
}

void qoLegionWarJoinWnd::onSecond() {
    // Both tests may mean that this window is no longer the one to act, so nothing else may run
    // after them. isAway() comes first and spares the second test its effects.
    if (isAway(*this) || hasSleptOverWar(WarAsker::SignUp)) return;
    bool up = timeIsUp(WarAsker::SignUp);
    // When peace runs out sign-up comes next, so the lists of both sides are requested anew.
    if (up && isPeace()) WS_LegionWar_ApplyList_Req();
    // The local clock may be ahead of the state: if waiting has run out and the fight still has
    // time left by the calendar, the map is opened without waiting for the new state. If the
    // fight's time is over too, only the base info is awaited.
    bool begins = up && warState() == State::BeforeWar && kLegionWarHandler->getTimeLeftByState(State::Fighting) > 0;
    if (warState() == State::Fighting || begins)
        goOnTo(askLegionWarMap);  // or he has slept through it, and the answer tells of another war
}

// ---- All legions of a side

class qoLegionWarForceListWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legionwar_forceList.xkbi");
        ui->rows("list")->empty = ui->node("nothing");
    }
    // list() first shows the list it is given and remembers the side; later refreshes fetch the
    // current list for that side.
    void refresh() override { list(legionsOf(force), force); }

    void list(const Value& legions, int side) {
        force = side;
        ui->label("title")->show(force == RedForce ? "红方势力" : "蓝方势力");
        ui->rows("list")->fill(legions, [side](const Layout& row, const Value& legion) { showLegionRow(row, legion, side); });
    }
private:
    int force = RedForce;
};

// ---- The result

class qoLegionWarResultWnd : public CalendarWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
private:
    // The tabs are counted from 1, and doSelectTab() compares currTab with these numbers.
    enum { Players = 1, Legions };
    void doSelectTab() override;
};

void qoLegionWarResultWnd::init() {
    arrange("xkbi/legionwar_result.xkbi");
    ui->onTap("achieve", showLegionWarAchieveWnd);
    initTab(*ui);
}

void qoLegionWarResultWnd::refresh() {
    // Once the state has moved on, what was last drawn stays until onSecond() leads away from
    // here.
    if (!isWarOver()) return;
    // Without this test hasWon() would name blue as the winner of a war that has no result yet.
    bool told = bool(kLegionWarHandler->ResultInfo["WinForce"]);
    ui->image("winner")->show(
        !told              ? ""
        : hasWon(RedForce) ? "image/legionwar/war_result_红方胜利.png"
                           : "image/legionwar/war_result_blue_蓝方胜利.png");
    ui->node("untold")->visible = !told;
    ui->node("achieve")->visible = kLegionWarHandler->achievements().size() > 0;
    ui->get<Dot>("achieveWaits")->show(kLegionWarHandler->hasAchieveGift());
    showTime();
    for (auto& side : sides) ui->digits(side.name + "Score")->show(resultOf(side.force, "Force")["ScoreCount"].real());
    // The lists are filled there, so calling it here brings new data into both tabs without
    // changing the chosen one.
    doSelectTab();
}

// Fills both kinds of list whichever tab is chosen; the tab decides only which of them is visible.
void qoLegionWarResultWnd::doSelectTab() {
    for (auto& side : sides) {
        auto players = ui->rows(side.name + "Players"), legions = ui->rows(side.name + "Legions");
        players->visible = currTab == Players;
        legions->visible = currTab == Legions;
        legions->fill(resultOf(side.force, "LegionList"), [&](const Layout& row, const Value& legion) {
            showLegionRow(row, legion, side.force);
        });
        players->fill(resultOf(side.force, "PlayerList"), [&](const Layout& row, const Value& player) {
            showPlayerCard(row, player);
            row.image("ground")->show("image/warland/row_" + side.name + ".png");
            row.label("legion")->show(player["LegionName"].text());
            row.label("merit")->show("战功:" + player["DKP"].text());
        });
    }
}

void qoLegionWarResultWnd::onSecond() {
    if (isAway(*this) || hasSleptOverWar(WarAsker::Result)) return;
    bool up = timeIsUp(WarAsker::Result);
    // True when peace runs out into a sign-up. EndWar is left out, so its end asks for new base
    // info but does not close the result.
    bool signsUp = up && isPeace() && warState() != State::EndWar;  // once the field is cleared he reads on
    // Sign-up and waiting lead on at once, whether or not their time is up. A fight does so only
    // while it has time left; if that has run out, the state held here is old and the answer to
    // timeIsUp() is awaited.
    if (warState() == State::Apply || warState() == State::BeforeWar || signsUp) goOnTo(WS_LegionWar_ApplyList_Req);
    else if (warState() == State::Fighting && !up) goOnTo(askLegionWarMap);  // the next war: he has slept through its sign-up
}

}

static Window<qoLegionWarJoinWnd> signUp("LegionWarJoin", FullScreen, showLegionWarJoinWnd);
void showLegionWarJoinWnd() {
    auto* open = signUp.shown();
    // A sign-up window that is shown and not covered is only refreshed where it is; show() is
    // called if there is none or if it is covered.
    if (!open || open->covered) open = &signUp.show();  // else it stays below what was opened from it
    open->refresh();
}

static Window<qoLegionWarForceListWnd> forceList("LegionWarForceList", Dark | Outside);
void showLegionWarForceListWnd(const Value& legionList, int force) { forceList.show().list(legionList, force); }

static Window<qoLegionWarResultWnd> outcome("LegionWarResult", FullScreen, showLegionWarResultWnd);
void showLegionWarResultWnd() { outcome.show().refresh(); }
