// Around the lobby of the boss of a limited time: his page among the activities, the choice of a team, and the settlement.
#include "timeForce.h"
#include "GmPage.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/friends/profile.h"
#include "features/items/rareAwards.h"
#include "features/lineup/mates.h"
#include "gmactivity.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>

namespace {

class TimeForcePage : public GmPage {
public:
    explicit TimeForcePage(const GmTab& tab);
    // The boss speaks by himself a little after the page opens; a tap on him goes through the same
    // talk without the delay.
    void onOpen() override { talk(3); }
private:
    void show() override;
    void talk(float after);
};
PageKind<TimeForcePage> timeForcePage{"LimitTimeForce"};

TimeForcePage::TimeForcePage(const GmTab& tab) : GmPage("xkbi/gmactivity_timeforce.xkbi", tab) {
    ui.onTap("poke", [this] { talk(0); });
    // The activity may have ended while the page stood open, so this is asked at the tap. The
    // activity window is hidden before the lobby opens.
    ui.onTap("act", [this] {
        if (isRunningOrTip(act)) {
            hideGmActivityWnd();
            showGmTimeForceFightWnd(act);
        }
    });
}

void TimeForcePage::show() {
    ui.label("title")->show(title());
    ui.label("time")->show(activityTime(act));
    showLong(*ui.get<Scroll>("words"), *ui.label("about"), content());
    auto talk = ui.label("talk");
    auto bubble = ui.image("bubble");
    talk->show(act["BossTalk"].text());
    // The text must be set before its height is read. A height of 100 gives a bubble of 134, while
    // 40 would give 74 and is raised to 84.
    bubble->resize(bubble->width, std::max(84.f, talk->height + 34));
    // Uses the height just set, so it can't move above the resize: the text is placed half a
    // bubble away from the bubble's own y.
    talk->y = bubble->y - bubble->height / 2;
    showShining(ui, awardsOf(act["AwardList"]));
    auto figure = ui.get<qoUIAnimation>("boss");
    // Starts idle only when refreshHeroTemplateId returns true; otherwise the figure is left as it
    // is.
    if (figure->refreshHeroTemplateId(act["BossId"].num())) figure->play("idle", true);
}

// Stops what an earlier call left running and hides the speech before starting anew. Otherwise the
// hide of the first call could cut short the words of a second one, as when he is poked twice in a
// row.
void TimeForcePage::talk(float after) {
    auto speech = ui.node("speech");
    speech->stop();
    speech->visible = false;
    speech->run().wait(after).show().wait(3).hide();
}

}

// ---- The team

class qoGmTimeForceTeamWnd : public qoTabWnd {
public:
    void init() override;
    void present(const Value& boss);
    void refresh() override;
private:
    void doSelectTab() override;
    void showPlace(int place, const Value& info);
    bool rests(const Value& mate) const;
    void invite(const Value& mate);
    void onFight();

    std::optional<Layout> ui;
    // Looked up anew at each call instead of being kept, so that refresh notices when the activity
    // is gone.
    Value boss() const { return kGmActivityHandler->getInfoByActId("LimitTimeForce", actId); }
    // While it is 0 no boss has been presented yet, and refresh doesn't close the window for want
    // of one.
    Uid actId = 0;
    // Index 0 is place 2 and index 1 is place 3; place 1 is the player himself and isn't stored.
    TimeForceTeam selectList;
};
static Window<qoGmTimeForceTeamWnd> team("GmTimeForceTeam", Dark);
void showGmTimeForceTeamWnd(const Value& boss) { team.show().present(boss); }

void qoGmTimeForceTeamWnd::init() {
    ui = load("xkbi/gmTimeForceTeam.xkbi");
    ui->rows("players")->empty = ui->node("nobody");
    for (int i = 0; i < 2; i++)
        ui->onTap(fmt::format("place{}", i + 2), [this, i] {
            selectList[i] = {};
            refresh();
        });
    ui->onTap("fight", [this] { onFight(); });
    askAnew(gameDay, [] { askForMates(Mates::Legion); });  // friends come by themselves
    initTab(*ui);
}

// Selecting the tab comes last, because doSelectTab refreshes the window from the actId and the
// empty team set here.
void qoGmTimeForceTeamWnd::present(const Value& boss) {
    actId = boss["ActId"].whole();
    selectList = {};
    selectTab(1);
}

// Shows what is already known at once and only then asks for newer data, and asks only while the
// window is shown. The number of the tab serves directly as the Mates value.
void qoGmTimeForceTeamWnd::doSelectTab() {
    refresh();
    ui->rows("players")->scrollTo({});
    if (isShow()) askForMates(Mates(currTab));
}

// Compares with the FriendHire list of the boss, read afresh, so a mate is marked as soon as that
// list holds his id.
bool qoGmTimeForceTeamWnd::rests(const Value& mate) const {
    for (Value id : boss()["FriendHire"])
        if (id == mate["PlayerId"]) return true;
    return false;
}

void qoGmTimeForceTeamWnd::refresh() {
    if (actId && !boss()) return hide();
    // Whoever is no longer a mate loses his place. This runs before the rows are filled, so that
    // they and the places show the same team.
    for (Value& chosen : selectList)
        if (chosen && !isMate(chosen["PlayerId"].whole())) chosen = {};
    auto mates = strongestMates(Mates(currTab));
    ui->rows("players")->fill(int(mates.size()), [&](const Layout& row, int i) {
        Value mate = mates[i]["PlayerBaseInfo"];
        auto place =
            std::ranges::find_if(selectList, [&](const Value& chosen) { return chosen && chosen["PlayerId"] == mate["PlayerId"]; });
        // Passes the number of the place the mate holds, 2 or 3, or 0 if he isn't chosen; then
        // whether both places are taken.
        showMate(row, mate, rests(mate), place == selectList.end() ? 0 : int(place - selectList.begin()) + 2,
                 selectList[0] && selectList[1], [this, mate] { invite(mate); });
    });
    // An empty list that isn't known yet doesn't mean there is nobody, so the notice is taken
    // back. It has to come after fill, which was given this node as its empty sign.
    if (!areKnown(Mates(currTab))) ui->node("nobody")->visible = false;
    showPlace(1, g_GameData["BaseInfo"]);
    for (int i = 0; i < 2; i++) showPlace(i + 2, selectList[i]);
}

void qoGmTimeForceTeamWnd::showPlace(int place, const Value& info) {
    constexpr float NameRoom = 124;  // before the cross that sends him away
    std::string name = fmt::format("place{}/", place);
    ui->node(name + "taken")->visible = bool(info);
    ui->label(name + "name")->show(info ? info["RoleName"].text() : "虚位以待");
    fitWidth(*ui->label(name + "name"), NameRoom);
    if (info) ui->get<profile::Head>(name + "head")->show(info);
}

void qoGmTimeForceTeamWnd::invite(const Value& mate) {
    if (selectList[0] && selectList[1]) return showBubble("已经选择两名好友");
    // The first free place is taken. If the mate in place 2 was sent away while place 3 is still
    // held, the next one lands in place 2 again.
    selectList[selectList[0] ? 1 : 0] = mate;
    refresh();
}

void qoGmTimeForceTeamWnd::onFight() {
    // One action for both ways: with at least one mate it runs at once, and alone only after he
    // has agreed in the message box.
    Call go{this, [this] {
                hide();
                marchOnBoss(selectList);
            }};
    if (selectList[0] || selectList[1]) go();
    else g_MessageBox.showYesNo("您确定要单枪匹马出战吗？", go);
}

// ---- The settlement

class qoGmTimeForceBalanceWnd : public qoBaseWnd {
public:
    void init() override;
    void refreshResultData();
    bool onBack() override;
private:
    std::optional<Layout> ui;
    const Ref<Node> clock = make<Node>();
    // Stays none when the activity is gone by the time of the settlement; onBack then has no lobby
    // to return to.
    Value bossInfo;
};
static Window<qoGmTimeForceBalanceWnd> balance("GmTimeForceBalance", Dark);
void showGmTimeForceBalanceWnd() { balance.show().refreshResultData(); }

void qoGmTimeForceBalanceWnd::init() {
    add(clock);
    ui = load("xkbi/gmTimeForceBalance.xkbi");
    ui->onTap("btnReturn", [this] { onBack(); });
}

void qoGmTimeForceBalanceWnd::refreshResultData() {
    hideCombatUI();
    hideCombatHeros();
    Value result = g_CombatSystem.balanceAckData;
    bossInfo = kGmActivityHandler->getInfoByActId("LimitTimeForce", result["ActId"].whole());
    // The boss still needs a name and a picture when his activity has already ended, so
    // timeForceInfo stands in for the missing record. bossInfo itself stays empty.
    int boss = (bossInfo ? bossInfo : kGmActivityHandler->timeForceInfo)["BossId"].num();
    bool killed = result["Result"].num() == 1;
    ui->label("verdict")->show(killed ? "讨伐成功" : "战斗结束");
    ui->label("bossName")->show(qoHeroTable[boss].name);
    ui->image("boss")->show(qoIconHelper::getPlayerHeadIconPath(boss));
    ui->node("killed")->visible = killed;
    ui->digits("damage")->show(result["HurtHp"].real());
    auto cells = showShining(*ui, awardsOf(g_CombatSystem.awardList), {.name = true});
    layRow(cells, 740, 40);
    // The awards appear one after another, and the return button is queued behind the last of
    // them.
    Reveal reveal{*clock};
    for (auto& cell : cells) reveal.next(*cell);
    ui->node("btnReturn")->visible = true;
    reveal.next(*ui->node("btnReturn"));
}

// Serves both the button and the window's own way back. The settlement is closed before the lobby
// opens.
bool qoGmTimeForceBalanceWnd::onBack() {
    closeSettlement(*this);
    if (bossInfo) showGmTimeForceFightWnd(bossInfo);
    return true;
}
