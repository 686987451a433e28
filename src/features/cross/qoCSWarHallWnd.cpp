// The war of all servers below its ladder: the player's career, the way to his next office, and the fights that lead there.
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/offer.h"
#include "client/ui/qoTimeLabel.h"
#include "cross.h"
#include "entries.h"
#include "features/lineup/lineup.h"
#include "features/tips/tips.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/common/texts.h"
#include "rules/cross/qoCrossServerTables.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/shop/qoVipTable.h"
#include <cmath>
#include <fmt/core.h>
#include <optional>

using Phase = ECrossServerFightType;
static constexpr int appointPause = 30;  // seconds before other opponents are looked for

// Draws the player's standing and fights from what the handler holds, and moves him on when the
// phase of the war demands it. present and each update of the detail end in follow, which confirms
// a finished dan race, shows a pending result or leaves for the ladder. The buttons go through
// search and buyAppointment, which check the counts before anything is opened or sent. Apart from
// its layout the window keeps only the time of the appointment pause.
class qoCSWarHallWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    void onHide() override { kCrossServerHandler->confirming = false; }
private:
    void follow();
    void leaveForLadder();
    void showStanding();
    void showNextGrade(const Value& standing);
    void showFights();
    void showOpening() const;
    void showSeason() const;

    std::optional<Layout> ui;
    // Server time up to which btnAppoint stays disabled. At 0 it has long passed, so there is no
    // wait.
    double appointTime = 0;
};

static Window<qoCSWarHallWnd> window("CSWarHall", FullScreen, showCSWarHallWnd);
void showCSWarHallWnd() { window.show().present(); }
void hideCSWarHallWnd() { window.hide(); }

static int countOf(const char* field) { return kCrossServerHandler->counts()[field].num(); }
// Appointments made are taken from the maximum: 10 allowed and 3 made leave 7. Matches work the
// other way, as MatchNum is already what is left.
static double appointmentsLeft() { return double(countOf("CombatMaxNum")) - countOf("CombatNum"); }

static bool isMatchBack() {  // one that he had fought
    Value due = kCrossServerHandler->counts()["MatchRecoverTm"];
    // A time of 0 has to be ruled out first, because it lies in the past and would otherwise count
    // as due.
    return due.real() > 0 && secondsUntil(due) <= 0;
}
static int untilSeason() { return wholeSecondsUntil(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["StartTm"]); }

// Until the player's detail has come a tap does nothing, not even show the bubble, since the
// counts mean nothing yet.
static void search(ECSFightType type, double left) {
    if (!kCrossServerHandler->crossServerSelfDetail) return;
    if (left > 0) showCSMatchWnd(type);
    else showBubble("挑战次数已用完");
}

static void buyAppointment() {
    if (!kCrossServerHandler->crossServerSelfDetail) return;
    int most = qoVipTable[g_Self->getVipLevel()].csCombatBuyNum;
    if (countOf("CombatBuyNum") >= most) return showBubble("购买挑战次数已达上限，快去提升Vip等级吧!");
    // The text is put together whenever it is called for, so count and price are those of that
    // moment, while the limit stays the one read at the tap.
    auto question = [most] {
        if (!isSeasonOpen()) return std::string();
        return fmt::format("今日已购买挑战{}/{}次，本次购买挑战花费{}钻石", countOf("CombatBuyNum"), most, countOf("CombatBuyCost"));
    };
    askToPay(question, [] {
        // The diamonds are compared only after he has agreed, with the price as it is then.
        if (g_GameData["Wealth"]["Diamond"].num() < countOf("CombatBuyCost")) showBubble("钻石不足");
        else WS_CrossServer_CombatBuy_Req();
    });
}

void qoCSWarHallWnd::init() {
    ui.emplace(load("xkbi/cs_warHall.xkbi"));
    ui->onTap("btnFormation", [] { showFormationWnd(); });
    ui->onTap("btnRule", showRuleCrossServerWnd);
    ui->onTap("btnLog", [] { WS_CrossServer_GetLogData_Req(ECrossServerLogType::DanRace); });
    ui->onTap("btnAppoint", [] { search(ECSFightType::Combat, appointmentsLeft()); });
    ui->onTap("btnAdd", buyAppointment);
    ui->onTap("btnRandom", [] { search(ECSFightType::Match, countOf("MatchNum")); });
    // No count is checked here, unlike for the other two kinds of fight. The button belongs to the
    // promotion part, which showFights hides while he is matching.
    ui->onTap("btnPromote", [] { showCSMatchWnd(ECSFightType::DanRace); });
    askAnew(isMatchBack, [this] {
        if (!isMatchBack()) return;
        if (g_Scene->top() == this) WS_CrossServer_GetSelfDetail_Req();
        else WS_CrossServer_GetData_Req();  // the detail's answer would bring the hall before what has been opened over it
    });
    askAnew([] { return untilSeason() <= 0; }, WS_CrossServer_GetData_Req);
    on(Event_Update_CrossServerDetail, [this] {
        if (!isShow()) return;
        // In this phase follow would go on to leaveForLadder, which closes everything that lies
        // over the hall. A covered hall therefore only hides itself.
        bool leads = isSeasonOpen() && kCrossServerHandler->phase() == Phase::LadderRace;
        if (covered && leads) hide();  // he is elsewhere, as with his line-up or in a fight, and is left there
        else follow();
    });
    on(Event_CSFightStart_Ack, [this] { hide(); });
    // The pause runs from the arrival of the opponents, not from the tap that asked for them.
    on(Event_CSCombatStart_Ack, [this] { appointTime = kTimeHandler->getServerTime() + appointPause; });
}

void qoCSWarHallWnd::refresh() {
    bool open = isSeasonOpen();
    ui->node("closed")->visible = !open;
    ui->node("running")->visible = open;
    if (open) showSeason();
    else showOpening();
    showStanding();
    showFights();
}

// follow has to come last, because it may close this very window and open the ladder in its place.
void qoCSWarHallWnd::present() {
    refresh();
    if (isMatchBack()) WS_CrossServer_GetData_Req();
    follow();
}

// When he comes, and when the war has news of him.
void qoCSWarHallWnd::follow() {
    if (!isSeasonOpen() || !kCrossServerHandler->crossServerSelfDetail) return;
    Phase phase = kCrossServerHandler->phase();
    if (phase == Phase::LadderRace) return leaveForLadder();
    // Success and failure are both confirmed to the server, and the pending result is shown
    // without waiting for the answer.
    if (phase == Phase::DanRaceSuccess || phase == Phase::DanRaceFail) WS_CrossServer_DanRaceConfirm_Req();
    showPendingResult();
}

// The celebration comes first, then the result of the dan race, then the ladder.
void qoCSWarHallWnd::leaveForLadder() {
    // While a result is still on show nothing is closed and the hall stays.
    if (shownResultWnd()) return;
    closeWithAllOverIt(*this);
    WS_CrossServer_GetData_Req();
    showCSLadderWnd();
    showLadderUpWnd();
    // There was no result window at the top of this method, so one found now was opened by the
    // calls above. It gives way to keep the order.
    if (auto* result = shownResultWnd()) result->giveWay();
}

void qoCSWarHallWnd::showStanding() {
    Value own = ownEntry(), standing = own["PlayerAchieveInfo"];
    showEntry(*ui, own);
    showOwnLineup(*ui);
    showCareer(*ui, standing);
    // A negative rate stands for no rate at all and is shown as a dash.
    double rate = winPercent(standing);
    // Keeps two decimals: 66.6667 becomes 6666.67, is rounded to 6667 and shown as 66.67%.
    ui->label("rate")->show(rate < 0 ? "-" : textOf(std::round(rate * 100) / 100) + "%");
    ui->label("score")->show(std::to_string(standing["Score"].num()));
    showNextGrade(standing);
}

void qoCSWarHallWnd::showNextGrade(const Value& standing) {
    auto* grade = qoDanGradingTable.find(standing["DanGrading"].num());
    // There is no next grade at the top of the table, nor when his own grade is not found. Both
    // offices are then the same, and the bar and its text fall back to the values for MAX.
    auto* next = grade ? qoDanGradingTable.find(grade->level + 1) : nullptr;
    int office = standing["OfficeId"].num(), nextOffice = next ? next->officeId : office;
    showOfficeName(*ui->label("from"), office);
    showOfficeBadge(*ui->image("fromBadge"), office);
    showOfficeName(*ui->label("to"), nextOffice);
    showOfficeBadge(*ui->image("toBadge"), nextOffice);

    auto& awards = qoOfficeTable[nextOffice].bestAward;
    // The award is announced only for an office above the best he has ever held, so not for one he
    // regains after a fall. The comparison needs office ids that rise with the rank.
    ui->node("firstReach")->visible = next && !awards.empty() && nextOffice > standing["HistoryBestOfficeId"].num();
    if (!awards.empty()) ui->digits("firstAward")->show(awards[0].count);

    // Progress is measured within the grade. With grades at 100 and 300 and a score of 150 it is
    // 50 of 200, a quarter of the bar. Without a next grade the bar stands at 99 of 100, and
    // needed is never taken from a missing row.
    double earned = next ? standing["Score"].real() - grade->score : 99, needed = next ? next->score - grade->score : 100;
    ui->bar("progress")->show(earned / needed);
    ui->label("progressText")->show(next ? textOf(earned) + "/" + textOf(needed) : "MAX");
}

void qoCSWarHallWnd::showFights() {
    using State = ECrossServerDanRaceState;
    Value counts = kCrossServerHandler->counts();
    // Before any counts have come the match part is shown, not the promotion.
    bool matching = !counts || kCrossServerHandler->phase() == Phase::Match;
    ui->node("match")->visible = matching;
    ui->node("promotion")->visible = !matching;
    ui->label("appointments")->show("剩余次数:" + textOf(appointmentsLeft()));
    ui->label("matches")->show(fmt::format("次数:{}/{}", countOf("MatchNum"), countOf("MatchMaxNum")));
    ui->node("btnAppoint")->grey = appointmentsLeft() > 0 ? AsAbove : Yes;
    ui->node("btnAdd")->grey = countOf("CombatBuyNum") < qoVipTable[g_Self->getVipLevel()].csCombatBuyNum ? AsAbove : Yes;
    ui->node("btnRandom")->grey = countOf("MatchNum") > 0 ? AsAbove : Yes;
    ui->get<qoTimeLabel>("recovery")->start(secondsUntil(counts["MatchRecoverTm"]));
    for (int i = 0; i < DAN_RACE_FIGHTS; i++) {
        int state = counts["DanRaceList"][i].num();
        // Every state other than None and Win is drawn as lost.
        const char* outcome = state == State::None ? "open" : state == State::Win ? "won" : "lost";
        ui->image(fmt::format("fight{}", i + 1))->show(fmt::format("image/across/bout_{}.png", outcome));
    }
}

void qoCSWarHallWnd::showOpening() const {
    int left = untilSeason();
    // The start time may have passed while the season does not yet count as open here. The text
    // then says that the war has begun instead of showing a negative time.
    ui->label("opening")->show(left > 0 ? daysOrClock(left) + "后开启下一赛季王者之路" : "跨服战已开启");
}

void qoCSWarHallWnd::showSeason() const {
    ui->label("season")->show(seasonEndText());
    // Ten seconds after opponents have come the wait is 20, so the button is disabled and carries
    // the time in place of its title.
    int wait = wholeSecondsUntil(appointTime);
    auto appoint = ui->button("btnAppoint");
    appoint->enabled = wait <= 0;
    appoint->titled(wait <= 0 ? "指定挑战" : SprintfMMSS(wait));
}
