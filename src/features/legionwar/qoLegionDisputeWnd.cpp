// The disputes: three of a legion are matched against three of another, see each other for a few seconds, and fight.
#include "base/Random.h"
#include "client/player/qoSelf.h"
#include "client/player/serverTimes.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/qoFunHelper.h"
#include "features/legion/qoLegionWnd.h"
#include "features/rank/standings.h"
#include "legionwar.h"
#include "msg_LegionDispute.h"
#include "qoLegionDisputeHandler.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <fmt/core.h>
#include <map>

constexpr int Places = 3, LongestMatching = 10, Countdown = 5;

class qoLegionDisputeWnd : public qoLegionWnd {
public:
    void init() override;
    void refresh() override;
    void onSecond() override;
    bool isPerforming() const override { return phase != Idle; }
    bool onBack() override { return phase != Idle || qoLegionWnd::onBack(); }
    void onHide() override { enter(Idle); }
    bool beginsFight() const override { return phase == Counting; }
private:
    enum Phase { Idle, Matching, Counting };
    void enter(Phase next);
    void showTeam(const char* side, const Value& players, bool awaited);
    void showPeriod();
    void showForKing();
    void refreshMatch();
    void match();
    void countDown();
    void onFight();
    void onForKing();
    std::map<std::string, Layout> stands;  // "own1" and so on
    Phase phase = Idle;
    int seconds = 0, randomTime = 0;  // in this phase; at which the matching asks
};

static Window<qoLegionDisputeWnd> window("LegionDispute", FullScreen | Heavy, askLegionDispute);
void showLegionDisputeWnd() {
    if (g_Self->hasLegion()) window.show().refresh();
}
void askLegionDispute() {
    WS_LegionDispute_GetDetail_Req();
    showLegionDisputeWnd();
}

static bool hasBegun() { return secondsUntil(disputeBaseInfo()["FightStartTm"]) <= 0; }

void qoLegionDisputeWnd::init() {
    arrange("xkbi/legiondispute.xkbi");
    askAnew(hasBegun, [] {
        if (hasBegun()) WS_LegionDispute_GetDetail_Req();
    });
    on(Event_LegionDispute_Match_Ack, [this] { refreshMatch(); });
    ruleIs(RuleType_LegionDispute);
    ui->onTap("fight", [this] { onFight(); });
    ui->onTap("cancel", [this] { enter(Idle); });
    ui->onTap("rank", [] { askDisputeRanks(ELegionDisputeType::Prestige); });
    ui->onTap("forKing", [this] { onForKing(); });

    auto& best = qoFightResultAwardTable[EBattleResult::Win3];
    std::vector<Award> awards{{ECommonAwardType::Legion, 0, best.donate}};
    awards.insert(awards.end(), best.awardList.begin(), best.awardList.end());
    qoLegionHelp::showAwards(*ui, awards);
}

void qoLegionDisputeWnd::enter(Phase next) {
    phase = next;
    seconds = 0;
    for (auto* button : {"fight", "close", "rank", "rule", "forKing"}) ui->button(button)->enabled = phase == Idle;
    for (auto* sign : {"rank", "rule"}) ui->node(sign)->grey = phase == Idle ? AsAbove : Yes;
    showForKing();
    ui->node("matching")->visible = phase == Matching;
    ui->label("elapsed")->show("00:00");
    ui->node("versus")->visible = phase == Idle;
    ui->digits("count")->show(phase == Counting ? std::to_string(Countdown) : "");
}

void qoLegionDisputeWnd::refresh() {
    Value legion = kLegionDisputeHandler->selfLegionInfo;
    int rank = legion["Rank"].num();
    showForKing();
    ui->label("attacks")->show(fmt::format("攻击剩余次数:{}", disputeBaseInfo()["AttackNum"].num()));
    ui->label("standing")->show(rank > 0 ? fmt::format("我的军团:第{}名", rank) : "我的军团:未上榜");
    ui->label("prestige")->show(fmt::format("军团声望:{}", legion["Prestige"].num()));
    showPeriod();
    if (phase == Counting) return;
    ui->label("ownLegion")->show(legion["LegionName"].text());
    ui->label("enemyLegion")->show("?");
    showTeam("own", Value::list({ownPlayerCard()}), true);
    showTeam("enemy", {}, true);
}

void qoLegionDisputeWnd::showForKing() {
    ui->node("forKing")->visible = isForKingOpen();
    ui->node("forKing")->grey = phase != Idle || qoFunHelper::isLockNoTip(EFuncType::ForKing) ? Yes : AsAbove;
}

void qoLegionDisputeWnd::showTeam(const char* side, const Value& players, bool awaited) {
    bool own = side == std::string_view("own");
    for (int i = 0; i < Places; i++) {
        std::string name = fmt::format("{}{}", side, i + 1);
        auto [stand, fresh] = stands.try_emplace(name, "xkbi/tb_legiondispute_hero.xkbi");
        const Layout& place = stand->second;
        if (fresh) {
            place.root()->put(0, 0);
            ui->node(name)->add(place.root());
        }
        place.node("player")->visible = bool(players[i]);
        place.node("awaited")->visible = !players[i] && awaited;
        place.node("figure")->stretchX = own ? -1 : 1;
        if (players[i]) showPlayerCard(place, players[i]);
        place.label("name")->color(mix(qoColor::getItemColor(players[i]["OfficeQuality"].num()), FONT_COLOR_WHITE, 0.4));
    }
}

void qoLegionDisputeWnd::showPeriod() {
    ui->node("open")->visible = hasBegun();
    ui->label("opening")->show(hasBegun() ? "" : "暂未开启，距离下次开启还有" + spanText(secondsUntil(disputeBaseInfo()["FightStartTm"])));
    double pause = secondsUntil(disputeBaseInfo()["AttackNextTm"]);
    bool mayFight = disputeBaseInfo()["AttackNum"].num() > 0;
    auto fight = ui->button("fight");
    fight->enabled = phase == Idle && pause <= 0;
    fight->grey = mayFight ? AsAbove : Yes;
    fight->titled(phase == Idle && mayFight && pause > 0 ? SprintfMMSS(pause) : "开始匹配");
}

// The fight is paid for, so it is fought even if he has cancelled and left in the meantime.
void qoLegionDisputeWnd::refreshMatch() {
    Value battle = kLegionDisputeHandler->legionDispute_FightStartData["BattleInfo"];
    if (!isShow()) window.show();
    refresh();
    ui->label("enemyLegion")->show(kLegionDisputeHandler->enemyLegionInfo["LegionName"].text());
    showTeam("own", battle["SelfBaseInfo"], false);
    showTeam("enemy", battle["EnemyBaseInfo"], false);
    enter(Counting);
}

void qoLegionDisputeWnd::onSecond() {
    if (!disputeBaseInfo()) return;
    if (hasBegun() && secondsUntil(disputeBaseInfo()["FightEndTm"]) <= 0) WS_LegionDispute_GetDetail_Req();
    seconds++;
    if (phase == Matching) match();
    else if (phase == Counting) countDown();
    showPeriod();
}

void qoLegionDisputeWnd::match() {
    ui->label("elapsed")->show(fmt::format("00:{:02}", seconds));
    if (seconds == randomTime) WS_LegionDispute_FightStart_Req();
    if (seconds <= LongestMatching) return;
    showBubble("匹配失败");
    enter(Idle);
}

void qoLegionDisputeWnd::countDown() {
    if (int left = Countdown + 1 - seconds; left >= 0) return ui->digits("count")->show(left);
    enter(Idle);
    if (g_CombatSystem.isFighting()) return refresh();
    closeWithAllOverIt(*this);
    if (!startLegionDisputeCombatBattle()) showLegionDisputeWnd();
}

void qoLegionDisputeWnd::onFight() {
    if (isNewcomerAndTip()) return;
    if (disputeBaseInfo()["AttackNum"].num() <= 0) return showBubble("剩余攻击次数不足");
    randomTime = randomInt(3, 5);
    enter(Matching);
}

void qoLegionDisputeWnd::onForKing() {
    if (qoFunHelper::isLockAndTip(EFuncType::ForKing)) return;
    askForKing();
    showForKingWnd();
}
