// The bosses on offer, and the settlement of a fight against one.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTimeLabel.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/items/ItemStrip.h"
#include "features/lineup/embattle.h"
#include "features/tips/tips.h"
#include "msg_Friends.h"
#include "profile.h"
#include "qoFriendHandler.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// Counted as real numbers, so a fraction survives: 2.5 left of 5 reads "2.5/5" in attacksOf, and
// whole numbers show no decimals.
static double attacksLeft(const Value& boss) { return boss["TotalFightCount"].real() - boss["FightCount"].real(); }
// A killed boss can't be fought even with attacks left over.
static bool mayBeFought(const Value& boss) { return attacksLeft(boss) > 0 && boss["Killed"].num() != 1; }
static std::string attacksOf(const Value& boss) { return fmt::format("{:g}/{}", attacksLeft(boss), boss["TotalFightCount"].num()); }

// Shared by the rows of the list and the settlement, so both layouts need controls with these
// names.
static void showBoss(const Layout& ui, const Value& boss) {
    int hero = boss["BossTid"].num();
    bool stronger = boss["BossDegree"].num() == 2;
    double health = boss["HpPercent"].real();
    ui.image("frame")->show(stronger ? "image/frame/frame_7.png" : "image/frame/frame_4.png");
    ui.image("boss")->show(qoIconHelper::getHeroIconPath(hero));
    ui.node("degree")->visible = stronger;
    ui.label("bossName")->show(qoHeroTable[hero].name);
    ui.label("level")->show(fmt::format("lv.{}", boss["Level"].num()));
    ui.label("health")->show(fmt::format("{:g}%", health));
    // The bar stops at 99 hundredths while the label tells the true figure: a health of 100 gives
    // "100%" beside a bar at 0.99.
    ui.bar("hp")->show(std::min(health, 99.0) / 100);
}

// Lists the bosses that the handler holds. Opening it scrolls to the default position, whereas a
// refresh alone leaves the scrolling out.
class qoFriendBossListWnd : public qoBaseWnd {
public:
    void init() override;
    void present() {
        refresh();
        bosses->scrollTo({});
    }
    void refresh() override;
private:
    Ref<Rows> bosses;
};
static Window<qoFriendBossListWnd> list("FriendBossList", DarkAll | Outside, showFriendBossListWnd);
void hideFriendBossListWnd() { list.hide(); }
void showFriendBossListWnd() { list.show().present(); }

void qoFriendBossListWnd::init() {
    Layout ui = load("xkbi/friendbosslist.xkbi");
    bosses = ui.rows("bosses");
    bosses->empty = ui.node("nothing");
}

void qoFriendBossListWnd::refresh() {
    // Drawing the list counts as having seen the bosses, so each refresh takes the mark of a new
    // one away.
    kFriendHandler->haveNewFriendBoss = false;
    bosses->fill(kFriendHandler->bossList, [](const Layout& row, const Value& boss) {
        showBoss(row, boss);
        // The record belongs to the boss and names the finder's fields differently, so they are
        // renamed for the head. Passing the record itself would show the boss's own Level in place
        // of the finder's RoleLevel.
        row.get<profile::Head>("finder")->show(
            {{"HeadId", boss["RoleHeadIcon"]}, {"HeadBorderId", boss["HeadBorderId"]}, {"Level", boss["RoleLevel"]}});
        row.label("finderName")->show(boss["RoleName"].text());
        fitWidth(*row.label("finderName"), 200);
        // The label gets a remaining time, not an end: an EndTm of 5000 at server time 4400 starts
        // it with 600.
        row.get<qoTimeLabel>("left")->start(boss["EndTm"].real() - kTimeHandler->getServerTime());
        row.label("attacks")->show(attacksOf(boss));
        row.node("btnFight")->grey = mayBeFought(boss) ? AsAbove : Yes;
        // Both controls open the boss's window, the grey button too. The row's boss is captured by
        // value because the tap comes long after this call has ended.
        for (auto* button : {"open", "btnFight"}) row.onTap(button, [boss] { showFriendBossWnd(boss); });
    });
}

// The settlement after a fight against a boss. It holds on to the boss it shows, because a further
// attack starts from that record.
class qoFriendBossBalanceWnd : public qoBaseWnd {
public:
    void init() override;
    // The return button comes through here as well, so both ways out close the settlement alike.
    bool onBack() override {
        closeSettlement(*this);
        return true;
    }
    void refreshResultData();
private:
    void onAgain();
    const Ref<Node> clock = make<Node>();
    std::optional<Layout> ui;
    Value boss;
};
static Window<qoFriendBossBalanceWnd> balance("FriendBossBalance", Dark);
void showFriendBossBalance() { balance.show().refreshResultData(); }

void qoFriendBossBalanceWnd::init() {
    add(clock);
    ui.emplace(load("xkbi/friendBossBalance.xkbi"));
    ui->onTap("btnAgain", [this] { onAgain(); });
    ui->onTap("btnReturn", [this] { onBack(); });
    ui->onTap("btnDamageStat", [] { showBalanceData({}, COMBAT_TYPE_FRIENDBOSS); });
}

void qoFriendBossBalanceWnd::refreshResultData() {
    // The fight's own interface and heroes are put away before the result is filled in.
    hideCombatUI();
    hideCombatHeros();
    boss = kFriendHandler->curBossInfo;
    showBoss(*ui, boss);
    // Three outcomes follow: killed by this player, killed by another, or still alive, when
    // neither mark shows.
    bool killed = boss["Killed"].num() == 1, byHim = boss["KillerId"].whole() == g_Self->getPlayerId();
    ui->label("verdict")->show(killed ? "讨伐成功" : "战斗结束");
    ui->node("killedByMe")->visible = killed && byHim;
    ui->node("killedByOther")->visible = killed && !byHim;
    ui->label("killer")->show(boss["KillerName"].text());
    fitWidth(*ui->label("killer"), 180);
    ui->digits("damage")->show(kFriendHandler->hitStat);
    ui->label("attacks")->show("攻击次数: " + attacksOf(boss));
    ui->node("btnAgain")->grey = mayBeFought(boss) ? AsAbove : Yes;

    // The award cells are queued first and the two buttons after them, so the order of these calls
    // is the order of appearance.
    Reveal reveal{*clock};
    auto awards = ui->get<ItemStrip>("awards");
    awards->showAwards(awardsOf(g_CombatSystem.awardList));
    for (auto& cell : awards->filled()) reveal.next(*cell);
    for (auto* name : {"btnAgain", "btnReturn"}) {
        ui->node(name)->visible = true;
        reveal.next(*ui->node(name));
    }
}

void showEmbattleFriendBoss(const Value& boss) {
    Embattle fight = againstBoss(boss["BossTid"].num(), 6);
    // The boss is looked up anew whenever this is asked, since others may kill it or its time may
    // run out while the line-up is open. An empty text means that nothing stands against the
    // fight.
    fight.refusal = [boss]() -> std::string {
        Value now = kFriendHandler->bossNow(boss);
        return now && now["Killed"].num() != 1 ? "" : "首领已被击杀或已经离开";
    };
    fight.fight = [boss] {
        // The settlement reads curBossInfo, so it is set to the latest record before the request
        // is sent.
        kFriendHandler->curBossInfo = kFriendHandler->bossNow(boss);
        WS_FriendsBoss_FightStart_Req(boss["BossRoleId"].whole(), boss["BossDegree"].num());
    };
    embattle(fight);
}

void qoFriendBossBalanceWnd::onAgain() {
    // The kill is tested first, so a dead boss with no attacks left is reported as dead and not as
    // a lack of attacks.
    if (boss["Killed"].num() == 1) return showBubble("BOSS已经被击杀");
    if (attacksLeft(boss) <= 0) return showBubble("次数已经用完");
    // The settlement closes before the line-up for the next attack opens.
    closeSettlement(*this);
    showEmbattleFriendBoss(boss);
}
