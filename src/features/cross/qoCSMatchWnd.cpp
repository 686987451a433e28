// The search for an opponent. It ends with four to choose from, or with one and a countdown to the fight.
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "cross.h"
#include "entries.h"
#include "msg_CrossServer.h"
#include "qoCrossServerHandler.h"
#include "rules/common/texts.h"
#include "rules/office/qoOfficeTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Runs the search as three steps driven by the one-second tick. present starts Search, in which
// onSecond counts the time and ask sends the request that fits the kind of fight. The server's
// answer arrives as an event: a found pair leads to Countdown, a list of players to Choice. When
// the countdown ends the window hides and starts the fight, while a search without an answer gives
// up by itself.
static constexpr int askAgainAt = 10, giveUpAfter = 15, countdownFrom = 4, candidates = 4;

class qoCSMatchWnd : public qoBaseWnd {
public:
    void init() override;
    void present(ECSFightType type);
    void refresh() override;
    void onSecond() override;
    bool onBack() override { return step == Countdown || qoBaseWnd::onBack(); }  // the fight has been paid for
private:
    enum Step { Search, Countdown, Choice };
    void enter(Step to);
    void search();
    void ask() const;
    void showPair(ECSFightType type);
    void countDown();
    void showCandidates();

    std::optional<Layout> ui;
    Step step = Search;
    ECSFightType kind;
    Value season;                                         // by its end
    int matchTime = 0, randomTime = 0, matchSuccess = 0;  // seconds: searched, at which the server is asked, until the fight
};

static Window<qoCSMatchWnd> window("CSMatch", Dark, [] { showCSMatchWnd(ECSFightType::Combat); });
void showCSMatchWnd(ECSFightType type) { window.show().present(type); }

void qoCSMatchWnd::init() {
    ui.emplace(load("xkbi/cs_match.xkbi"));
    ui->onTap("btnCancel", [this] { hide(); });
    ui->node("needle")->run().turnBy(360, 2).repeat();
    pulse(*ui->node("versus"));
    on(Event_CSFightStart_Ack, [this] { hide(); });
    on(Event_CSMatchStart_Ack, [this] { showPair(ECSFightType::Match); });
    on(Event_CSDanRaceStart_Ack, [this] { showPair(ECSFightType::DanRace); });
    on(Event_CSCombatStart_Ack, [this] { showCandidates(); });
}

// The three nodes share the window, and exactly the one that belongs to the step is visible.
// onSecond, refresh and onBack go by the same step, so it should change only here.
void qoCSMatchWnd::enter(Step to) {
    step = to;
    ui->node("search")->visible = step == Search;
    ui->node("pair")->visible = step == Countdown;
    ui->node("choice")->visible = step == Choice;
}

static Value currentSeason() { return g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"]; }

void qoCSMatchWnd::present(ECSFightType type) {
    kind = type;
    season = currentSeason();
    matchTime = 0;
    randomTime = randomInt(3, 5);
    ui->label("elapsed")->show(SprintfHHMMSSNo24(0));
    enter(Search);
}

// A countdown is left to finish even if the season changes meanwhile. In the other two steps a
// different end time closes the window together with what lies over it.
void qoCSMatchWnd::refresh() {  // opponents are found for the season in which he looks for them
    if (step != Countdown && season != currentSeason()) closeWithAllOverIt(*this);
}

void qoCSMatchWnd::onSecond() {
    if (step == Search) search();
    else if (step == Countdown) countDown();
}

// The second is counted before it is compared. With randomTime 4 the requests go out at 4 and 10,
// the 15th second still waits, and the 16th hides the window with the bubble.
void qoCSMatchWnd::search() {
    ui->label("elapsed")->show(SprintfHHMMSSNo24(++matchTime));
    if (matchTime == randomTime || matchTime == askAgainAt) ask();
    if (matchTime <= giveUpAfter) return;
    hide();
    showBubble("匹配失败");
}

void qoCSMatchWnd::ask() const {
    if (kind == ECSFightType::Match) return WS_CrossServer_MatchFightStart_Req();
    if (kind == ECSFightType::Combat) return WS_CrossServer_CombatPlayerList_Req();
    Value fights = kCrossServerHandler->counts()["DanRaceList"];
    // The first fight without an outcome is the next one. With two decided and the third at None
    // the loop stops at 2, and the request names fight 3, since the server is given numbers from
    // 1.
    int fought = 0;
    while (fought < fights.size() && fights[fought].num() != ECrossServerDanRaceState::None) fought++;
    WS_CrossServer_DanRaceFightStart_Req(fought + 1);
}

static std::string countdownText(int seconds) { return fmt::format("倒计时{}秒开战...", seconds); }

void qoCSMatchWnd::showPair(ECSFightType type) {
    Value own = ownEntry(), found = kCrossServerHandler->matchFightData["RetData"];
    // An opponent whose office is not in the table is shown with the player's own achievements, so
    // that showEntry gets an office that can be looked up.
    Value office = qoOfficeTable.find(found["PlayerAchieveInfo"]["OfficeId"].num()) ? found["PlayerAchieveInfo"] : own["PlayerAchieveInfo"];
    Value sides[] = {own, {{"PlayerBaseInfo", found["PlayerBaseInfo"]}, {"PlayerAchieveInfo", office}}};
    ui->rows("sides")->fill(2, [&](const Layout& side, int i) {
        showEntry(side, sides[i]);
        side.node("stand")->stretchX = i == 0 ? -1 : 1;  // face to face
    });
    // The answer decides which fight is started, not the search that was begun: countDown hands
    // this kind to startFoundFight.
    kind = type;
    ui->label("countdown")->show(countdownText(matchSuccess = countdownFrom));
    enter(Countdown);
}

// Starting from 4, the ticks show 3, 2, 1 and 0, and the fourth one starts the fight.
void qoCSMatchWnd::countDown() {
    ui->label("countdown")->show(countdownText(--matchSuccess));
    if (matchSuccess > 0) return;
    hide();  // also when the battle turns out to be forged
    startFoundFight(kind);
}

// Shows at most four cards, and fewer if the list is shorter.
void qoCSMatchWnd::showCandidates() {
    Value list = kCrossServerHandler->playerList;
    ui->rows("candidates")->fill(std::min(list.size(), candidates), [&](const Layout& card, int i) {
        showEntry(card, list[i]);
        // The handler runs long after this call has returned, so it holds the entry itself and not
        // a reference to the local list or an index into playerList, which the next answer
        // replaces.
        card.onTap("fight", [this, entry = list[i]] {
            askToChallenge(entry, {this, [entry] { WS_CrossServer_CombatFightStart_Req(entry); }});
        });
    });
    enter(Choice);
}
