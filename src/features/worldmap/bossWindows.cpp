// The world boss: where he waits, what strengthens the player before a fight, what a fight has done, who hurt him most, and the reward.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/offer.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/items/awardCells.h"
#include "features/items/needs.h"
#include "features/lineup/embattle.h"
#include "features/lineup/lineup.h"
#include "features/rank/standings.h"
#include "features/tips/tips.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "rules/common/colors.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/shop/qoVipTable.h"
#include "worldmap.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

constexpr int MostRanks = 100;

// Declared ahead because challenge leads to both, while their bodies need the windows defined near
// the end.
void showWorldBossInspire();
void drawUp();

// Read from the handler at each call, so that no window holds on to an old record. It can be
// empty, which refresh tests before showing the rank panel.
Value self() { return kWorldHandler->worldBossSelfInfo; }
int fightsLeft() { return self()["FightCount"].num(); }
std::string fightsText() { return fmt::format("{}/{}", fightsLeft(), bossSettings()["fightCount"].num()); }
// Worked out from the server's clock and the boss record at each call, so the answer can change
// between the drawing of a button and the tap on it.
BossPhase phaseNow() { return kWorldHandler->bossSchedule().phase(kTimeHandler->getServerTime(), kWorldHandler->worldBossInfo); }
std::string rankText(const Value& rank) { return rank.num() ? std::to_string(rank.num()) : "未上榜"; }
// Rounded to a whole number: 1234.6 reads as 1235. Zero counts as no damage.
std::string damageText(const Value& damage) { return damage.real() > 0 ? fmt::format("{:.0f}", damage.real()) : "未造成伤害"; }

// He falls or leaves while the player lingers.
std::string whyGone() { return phaseNow() == BossPhase::Open ? "" : "首领已被击杀或已经离开"; }
// Returns true when he is gone, having already told the player, so callers just stop.
bool tellGone() {
    std::string why = whyGone();
    if (!why.empty()) showBubble(why);
    return !why.empty();
}

// The boss's presence is checked before the fights, so a late tap is not blamed on the count. A
// player who already has a buff goes straight to the line-up; one without is offered it first.
void challenge() {
    if (tellGone()) return;
    if (fightsLeft() <= 0) return showBubble("挑战次数不足");
    if (kWorldHandler->worldBossBuffList.size()) drawUp();
    else showWorldBossInspire();
}

int bought() { return self()["BuyCount"].num(); }
// A VIP level that the table lacks still allows one purchase.
int mostBought() {
    auto* vip = qoVipTable.find(g_Self->getVipLevel());
    return vip ? vip->worldBoss : 1;
}

// The price is looked up by the number already bought: after one purchase of at most three, the
// question reads 1/3 and names bossFightPrice(1).
void buyFight() {
    if (tellGone()) return;
    int limit = mostBought();
    if (limit <= bought()) return showBubble("提升Vip购买更多挑战次数");
    // Passed on as a function, so phase, count and price are those of the moment it is called. It
    // gives an empty string once the boss is no longer open; only limit stays as it was at the
    // tap.
    auto question = [limit] {
        if (phaseNow() != BossPhase::Open) return std::string();
        return fmt::format("今日已购买{}/{}次，本次购买需花费{}钻石?", bought(), limit, bossFightPrice(bought()));
    };
    if (hasDiamonds(bossFightPrice(bought()))) askToPay(question, WS_WorldBoss_BuyFightTimes_Req);
}

// Only an awardable state opens the window. Otherwise the state picks the reason, and whatever is
// neither done nor waiting falls to the last text.
void claim() {
    int state = self()["AwardState"].num();
    if (kWorldHandler->isWorldBossAwardable()) return showWorldBossAward();
    showBubble(state == EWorldBossAwardState::HasDone ? "已经领取"
               : state == EWorldBossAwardState::InCD  ? "倒计时中，不能领取"
                                                      : "未达到要求");
}

// ---- Where he waits. Whenever a countdown has run out, the server is asked what follows.

double restLeft() { return self()["FightCntCD"].real() - kTimeHandler->getServerTime(); }  // until he may fight once more

// The two cases use different clocks. After an ended day the hours are times of day: end 1000,
// AwardTm 300 and a time of day of 1100 leave 200. After a kill DeadTm is a full server time: 5000
// + 300 - 5100 also leaves 200. The other phases have nothing to wait for.
double awardDelay() {  // until the reward can be claimed
    Value boss = kWorldHandler->worldBossInfo;
    BossSchedule hours = kWorldHandler->bossSchedule();
    double now = kTimeHandler->getServerTime(), delay = boss["AwardTm"].real();
    switch (hours.phase(now, boss)) {
    case BossPhase::Ended: return hours.end + delay - hours.timeOfDay(now);
    case BossPhase::Killed: return boss["DeadTm"].real() + delay - now;
    default: return 0;
    }
}

// The remaining times are reduced to whether they are above 0, so the list changes when a phase
// turns or a wait ends, and not with each passing second.
Value countdowns() { return Value::list({int(phaseNow()), int(restLeft() > 0), int(awardDelay() > 0)}); }

class qoWorldBossWnd : public qoBaseWnd {
public:
    void init() override;
    void reset();
    void refresh() override;
private:
    void showBoss(const qoHeroRecord& boss, double health);
    void showPhase();
    void showOpen(double left);
    void showOver();
    void showAsleep(bool boss);
    void reveal(std::initializer_list<const char*> names, bool shown = true) {
        for (auto* name : names) ui->node(name)->visible = shown;
    }
    void countDown(const char* name, double seconds) { ui->get<qoTimeLabel>(name)->start(seconds); }

    std::optional<Layout> ui;
};

void qoWorldBossWnd::init() {
    ui.emplace(load("xkbi/world_boss.xkbi"));
    ui->onTap("btnFight", challenge);
    ui->onTap("btnAdd", buyFight);
    ui->onTap("btnAward", claim);
    ui->onTap("btnRule", showRuleWorldBossWnd);
    ui->onTap("btnRank", WS_WorldBoss_DamageRank_Req);
    askAnew(countdowns, WS_WorldBoss_GetInfo_Req);
}

// Hides whatever belongs to particular phases, so each phase need only reveal its own parts.
// refresh starts with it, and showWorldBoss uses it to clear the last state while the server's
// answer is awaited.
void qoWorldBossWnd::reset() {
    reveal({"beast", "about", "nodeRefresh", "nodeRank", "lbProgress", "lbFightEnd", "lbOpenTime", "btnFight", "nodeAdd", "nodeRelive",
            "nodeAward"},
           false);
    ui->node("beast")->grey = ui->node("health")->grey = AsAbove;
    ui->node("beast")->tint = {};
    ui->node("btnAward")->grey = kWorldHandler->isWorldBossAwardable() ? AsAbove : Yes;
    ui->label("lbOpenTime")->show(kWorldHandler->bossSchedule().text());
    // A phase that starts no clock of its own would otherwise leave an earlier one running.
    for (auto* name : {"mainTime", "reliveTime", "awardTime"}) countDown(name, 0);
}

// The common parts are revealed before showPhase, which has the last word: an announced boss hides
// the rank and the progress again.
void qoWorldBossWnd::refresh() {
    reset();
    reveal({"nodeRank"}, bool(self()));
    ui->label("rank")->show(rankText(self()["Rank"]));
    ui->label("damage")->show(fmt::format("{:.0f}", self()["HurtHp"].real()));

    Value boss = kWorldHandler->worldBossInfo;
    // Without a record the first boss in the settings lends his figure, tinted almost black and
    // named only by question marks, at full health.
    if (!boss) {  // a shadow of whoever will come
        showBoss({.id = bossSettings()["bossList"]["boss"][0].num(), .name = "？？？"}, 100);
        ui->node("beast")->tint = rgb(0x191919);
        return showAsleep(true);
    }
    auto* hero = qoHeroTable.find(boss["BossId"].num());
    // A boss id without a row in the hero table cannot be drawn, so the window closes.
    if (!hero) return hide();
    showBoss(*hero, std::clamp(boss["HpPercent"].real(), 0.0, 100.0));
    reveal({"lbProgress"});
    showPhase();
}

void qoWorldBossWnd::showBoss(const qoHeroRecord& boss, double health) {
    reveal({"beast", "about"});
    auto beast = ui->get<qoUIAnimation>("beast");
    // The idle action is started only when refreshHeroTemplateId returns true; otherwise the
    // figure is left as it is.
    if (beast->refreshHeroTemplateId(boss.id)) beast->play("idle", true);
    ui->label("name")->show(boss.name);
    ui->label("description")->show(boss.description);
    ui->label("lbProgress")->show(fmt::format("剩余血量：{:g}%", health));
    // The bar stops at 99: a health of 100 fills 0.99 of it while the text still says 100%, and 45
    // gives 0.45.
    ui->bar("health")->show(std::min(health, 99.0) / 100);
}

void qoWorldBossWnd::showPhase() {
    BossSchedule hours = kWorldHandler->bossSchedule();
    // The schedule's start and end are times of day, so the server's time is brought to the same
    // measure before subtracting.
    double time = hours.timeOfDay(kTimeHandler->getServerTime());
    switch (phaseNow()) {
    case BossPhase::Announced:
        showAsleep(true);
        // btnFight is revealed but disabled, so the player sees where he will fight while the
        // clock runs to the start.
        reveal({"nodeRefresh", "btnFight"});
        reveal({"nodeRank", "lbProgress"}, false);
        ui->label("mainCaption")->show("开启倒计时:");
        ui->button("btnFight")->enabled = false;
        return countDown("mainTime", hours.start - time);
    case BossPhase::Open: return showOpen(hours.end - time);
    case BossPhase::Ended: ui->node("health")->grey = Yes; return showOver();
    case BossPhase::Killed: return showOver();
    // A reward still to be claimed outlasts the day's event: the boss then keeps his colours and
    // the reward panel appears. With none, he is shown asleep with his opening hours.
    case BossPhase::Closed:
        showAsleep(!kWorldHandler->isWorldBossAwardable());
        if (kWorldHandler->isWorldBossAwardable()) showOver();
    }
}

// The main clock counts to the end of the hours, the other to the player's next fight; the
// latter's panel appears only while there is a wait.
void qoWorldBossWnd::showOpen(double left) {
    double rest = restLeft();
    reveal({"nodeRefresh", "nodeAdd", "btnFight"});
    reveal({"nodeRelive"}, rest > 0);
    ui->label("mainCaption")->show("结束倒计时:");
    ui->label("fights")->show(fightsText());
    ui->label("fights")->color(fightsLeft() > 0 ? FONT_COLOR_GREEN : FONT_COLOR_RED);
    ui->button("btnFight")->enabled = fightsLeft() > 0;
    // Grey only marks the limit as reached; buyFight checks it again and tells the player so.
    ui->node("btnAdd")->grey = bought() < mostBought() ? AsAbove : Yes;
    countDown("mainTime", left);
    countDown("reliveTime", rest);
}

void qoWorldBossWnd::showOver() {
    reveal({"lbFightEnd", "nodeAward"});
    // The caption about waiting goes once the delay is over, while the award button stays.
    reveal({"lbAwardTimeDesc"}, awardDelay() > 0);
    countDown("awardTime", awardDelay());
}

// Health is greyed in either case. The argument decides about the boss himself and, with him,
// whether the opening hours appear.
void qoWorldBossWnd::showAsleep(bool boss) {
    ui->node("health")->grey = Yes;
    ui->node("beast")->grey = boss ? Yes : AsAbove;
    reveal({"lbOpenTime"}, boss);
}

// ---- Before a fight

struct qoWorldBossInspireWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/world_boss_inspire.xkbi"));
        // There are three places for buffs; one that the settings leave empty is hidden.
        for (int i = 0; i < 3; i++) {
            Value buff = bossSettings()["buffList"][i];
            ui->node(numbered("buff", i))->visible = bool(buff);
            ui->label(numbered("attr", i))->show(buff["desc"].text());
        }
        ui->onTap("btnCommon", drawUp);
        // The boss may have gone while the player was deciding, so this is checked before his
        // diamonds. Nothing opens here after the request; the acknowledgement below does that.
        ui->onTap("btnInspire", [this] {
            if (tellGone()) hide();
            else if (hasDiamonds(price())) WS_WorldBoss_Inspire_Req();
        });
        // The paid way joins the free one of btnCommon here: both end in drawUp, which closes this
        // window.
        on(Event_WorldBoss_Inspire_Ack, drawUp);
        refresh();
    }
    void refresh() override { showMoney(*ui->digits("price"), {ECommonAwardType::Diamond, 0, price()}); }
    static int price() { return bossSettings()["InspireCostDiamond"].num(); }
    std::optional<Layout> ui;
};

// ---- After it

struct qoWorldBossBalanceWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/world_boss_balance.xkbi"));
        ui->onTap("btnReturn", [this] { onBack(); });
        // onBack has to come first: it closes the settlement and opens the boss window, over which
        // challenge can show its refusal or go on to the line-up.
        ui->onTap("btnAgain", [this] {
            onBack();
            challenge();
        });
        ui->onTap("btnDamageStat", [] { showBalanceData({}, COMBAT_TYPE_WORLDBOSS); });
    }

    // The result can arrive while combat is still on screen, so its interface and heroes are
    // hidden before the figures are filled in. The awards are those the combat system holds.
    void refreshResultData() {
        if (g_CombatSystem.isFighting()) {
            hideCombatUI();
            hideCombatHeros();
        }
        ui->digits("damage")->show(kWorldHandler->worldbossHit);
        ui->label("fights")->show("可挑战次数:" + fightsText());
        showAwards(*ui, "award", awardsOf(g_CombatSystem.awardList));
        auto back = ui->node("btnReturn");
        // Hidden first and shown after 0.15, so that it does not appear together with the result.
        back->visible = false;
        back->run().wait(0.15f).show();
        refresh();
    }
    // The same conditions as in challenge, which btnAgain runs through, so a tap on the grey
    // button is answered with the reason.
    void refresh() override { ui->node("btnAgain")->grey = fightsLeft() > 0 && phaseNow() == BossPhase::Open ? AsAbove : Yes; }

    bool onBack() override {
        closeSettlement(*this);
        showWorldBoss();
        return true;
    }
    std::optional<Layout> ui;
};

// ---- Who hurt him most

void showRanked(const Layout& row, const Value& entry, int place) {
    // The place comes from the position in the list, not from the entry itself.
    showStanding(row, {{"Rank", place}});
    showPlayerCard(row, entry["PlayerInfo"]);
    row.digits("damage")->show(std::floor(entry["HurtHp"].real()));
}

struct qoWorldBossRankWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/world_boss_rank.xkbi"));
        ui->rows("ranks")->empty = ui->node("nobody");
    }
    void present(const Value& ranking) {
        Value list = ranking["RankList"];
        ui->label("rank")->show(rankText(ranking["SelfRank"]));
        ui->label("damage")->show(damageText(ranking["SelfHurtHp"]));
        // A list of 250 entries gives 100 rows, one of 40 gives 40. Rows count from 0 and places
        // from 1.
        ui->rows("ranks")->fill(std::min(list.size(), MostRanks), [&](const Layout& row, int i) { showRanked(row, list[i], i + 1); });
    }
    std::optional<Layout> ui;
};

// ---- The reward

struct qoWorldBossAwardWnd : qoBaseWnd {
    void init() override {
        ui.emplace(load("xkbi/world_boss_award.xkbi"));
        ui->onTap("btnAward", WS_WorldBoss_GetAward_Req);
        // The award for the kill comes from the settings and not from the player's result, so it
        // is filled once; his own share is set in present.
        showAwards(*ui, "kill", bossAward("killBossAward"));
    }
    // When the state is no longer awardable, as after a claim, the window closes itself at the
    // next refresh.
    void refresh() override {
        if (kWorldHandler->isWorldBossAwardable()) present();
        else hide();
    }
    void present() {
        // The state alone tells how he went, and exactly one of the two nodes below is visible.
        // The award follows the player's rank in either case.
        bool killed = self()["AwardState"].num() == EWorldBossAwardState::DeadAndPartInAward;
        ui->label("rank")->show(rankText(self()["Rank"]));
        ui->label("damage")->show(damageText(self()["HurtHp"]));
        showAwards(*ui, "award", getRankAward(self()["Rank"].num()));
        ui->node("killed")->visible = killed;
        ui->node("escaped")->visible = !killed;
    }
    std::optional<Layout> ui;
};

Window<qoWorldBossWnd> bossWindow("WorldBoss", FullScreen, showWorldBoss);
Window<qoWorldBossInspireWnd> inspireWindow("WorldBossInspire", Dark, showWorldBossInspire);
Window<qoWorldBossBalanceWnd> balanceWindow("WorldBossBalance", Dark, showWorldBossBalance);
Window<qoWorldBossRankWnd> rankWindow("WorldBossRank", Dark);
Window<qoWorldBossAwardWnd> awardWindow("WorldBossAward", Dark, showWorldBossAward);

void showWorldBossInspire() { inspireWindow.show(); }

// Takes the boss's id as it was when the line-up opened. refusal is the function and not its
// answer, so it can be asked again while the player arranges his troops.
void showEmbattleWorldBoss(int boss, const Value& buffList) {
    Embattle fight = againstBoss(boss, 5);
    fight.inspired = buffList.size() > 0;
    fight.refusal = whyGone;
    fight.fight = [boss] {
        // The id is compared again at the start: if 7 was drawn up against and the record now says
        // 9, no fight is requested and the player returns to the boss window.
        if (kWorldHandler->worldBossInfo["BossId"].num() == boss) return WS_WorldBoss_StartFight_Req();
        hideEmbattle();  // another has come since
        showWorldBoss();
    };
    fight.leave = showWorldBoss;
    embattle(fight);
}

// Reached from challenge, from btnCommon and from the inspire acknowledgement, so it makes its own
// checks. Without a record it does nothing; with the boss gone it closes the inspire window, which
// would have no purpose left.
void drawUp() {
    if (!kWorldHandler->worldBossInfo) return;
    if (tellGone()) return inspireWindow.hide();
    // Both windows must make way before the line-up opens; leaving the line-up brings the boss
    // window back through showWorldBoss.
    bossWindow.hide();
    inspireWindow.hide();
    showEmbattleWorldBoss(kWorldHandler->worldBossInfo["BossId"].num(), kWorldHandler->worldBossBuffList);
}

}

// Each opening asks the server again. reset rather than refresh is called, so the old state is not
// shown as if it were current.
void showWorldBoss() {
    bossWindow.show().reset();
    WS_WorldBoss_GetInfo_Req();
}
void showWorldBossRank(const Value& rank) { rankWindow.show().present(rank); }
void showWorldBossBalance() { balanceWindow.show().refreshResultData(); }
void showWorldBossAward() { awardWindow.show().present(); }
void hideWorldBossAward() { awardWindow.hide(); }
