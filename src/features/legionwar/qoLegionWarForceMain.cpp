/*
 * Lays the war's figures over the map, reading them from kLegionWarHandler at each call instead of
 * keeping a copy. refreshDetail writes what changes with the server's answers, such as scores,
 * merit and supplies, then calls update for what follows the clock. refreshDetail also sets
 * takesPart, which decides whether update goes on past the war's clock to the player's own state.
 * Holding the bless button shows the buffs known so far at once and asks the server for newer ones
 * if the last request is old enough.
 */
#include "qoLegionWarForceMain.h"
#include "base/clock.h"
#include "base/number.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/heldCard.h"
#include "features/tips/tips.h"
#include "msg_LegionWar.h"
#include "qoLegionWarHandler.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/legionwar/qoWarTables.h"
#include "warDisplay.h"
#include <fmt/core.h>

static void onBack() {
    if (kLegionWarHandler->isMarching()) return showBubble("当前正在移动，到达目的地后可回城修整。");
    askAtWar("确定回军营修整？", backToCamp);
}

// The request time starts at the moment of construction, so holding the bless button sends nothing
// during the first 20 seconds.
qoLegionWarForceMain::qoLegionWarForceMain() : lastTipReqTime(millisecondNow() / 1000) {
    name = "overview";
    ui.root()->put(ui.root()->width / 2, ui.root()->height / 2);
    add(ui.root());
    ui.onTap("preview", showLegionWarAwardWnd);
    ui.onTap("rule", [] { showRuleWnd(RuleType_WarForce); });
    ui.onTap("rank", showLegionWarRankWnd);
    ui.onTap("achieve", showLegionWarAchieveWnd);
    ui.onTap("record", showLegionWarLogWnd);
    ui.onTap("rest", onBack);
    ui.onTap("cancelRest", showLegionWarBackWnd);
    // findSelf is read at the tap, not now: the window sets it after this constructor has run, so
    // a copy taken here would be empty.
    ui.onTap("self", [this] { findSelf(); });
    ui.onTap("buffs", [] {
        WS_LegionWar_GetBaseInfo_Req(WarAsker::BuffList);
        showLegionWarBuffWnd();
    });
    openWhileHeld(*ui.button("bless"), ui.node("buffTip"), [this] { onBlessTouchDown(); });
}

void qoLegionWarForceMain::refreshDetail(bool takingPart) {
    takesPart = takingPart;
    ui.node("own")->visible = ui.node("achieve")->visible = takesPart;
    ui.node("onlooker")->visible = !takesPart;

    int goal = warSettings()["winForceScoreMax"].num();
    ui.label("goal")->show(fmt::format("率先达到{}积分的一方直接获得胜利", goal));
    for (int side = 0; side < 2; side++) {
        std::string force = side ? "blue" : "red";
        Value score = kLegionWarHandler->LegionWarMapInfo["ForceScoreList"][side];
        // The bar takes a share of the winning score: 300 points towards a goal of 1000 give 0.3.
        ui.bar(force + "Bar")->show(score["ScoreCount"].real() / goal);
        ui.digits(force + "Score")->show(score["ScoreCount"].real());
        // ScoreSpeed counts by the second, so 0.5 is shown as 30 a minute.
        ui.label(force + "Gain")->show("(+" + textOf(score["ScoreSpeed"].real() * 60) + "每分钟)");
    }

    Value self = kLegionWarHandler->selfInfo();
    auto showSupply = [&](const std::string& supply, const char* caption, const char* left, const char* most) {
        ui.label(supply)->show(fmt::format("{}:{}/{}", caption, self[left].num(), self[most].num()));
        // 3 left of 12 fill the bar to 0.25; a maximum of 0 gives an empty bar instead of a
        // division by zero.
        ui.bar(supply + "Bar")->show(self[most].flag() ? self[left].real() / self[most].real() : 0);
    };
    ui.digits("merit")->show(self["DKP"].real());
    ui.digits("legionMerit")->show(self["LegionDKP"].real());
    showSupply("power", "行动力", "ActionPower", "ActionPowerMax");
    showSupply("attacks", "进攻次数", "AttackNum", "AttackMaxNum");
    showSupply("harvests", "收获次数", "ResGainNum", "ResGainMaxNum");
    update();
}

void qoLegionWarForceMain::update() {
    ui.label("clock")->show("结束倒计时:" + SprintfHHMMSSNo24(warTimeLeft()));
    if (!takesPart) return;
    double recovery = secondsUntil(kLegionWarHandler->selfInfo()["ResGainRecoverTm"]);
    ui.label("recovery")->show(recovery > 0 ? "(" + SprintfMMSSHave60(recovery) + "后恢复一点)" : "");
    ui.get<Dot>("achieveWaits")->show(kLegionWarHandler->hasAchieveGift());
    ui.node("cancelRest")->visible = kLegionWarHandler->isResting();
    ui.node("rest")->visible = !kLegionWarHandler->isResting();
    ui.node("rest")->grey = kLegionWarHandler->isMarching() ? Yes : AsAbove;
    // Written anew each frame while it is open, so that the times run down and a buff that ends
    // drops out.
    if (ui.node("buffTip")->visible) showBuffs();
}

void qoLegionWarForceMain::onBlessTouchDown() {
    constexpr int SecondsBetweenRequests = 20;
    ui.node("buffTip")->visible = true;
    showBuffs();
    // After a request at second 100, a touch at 120 is still too early and one at 121 asks again.
    if (millisecondNow() / 1000 - lastTipReqTime <= SecondsBetweenRequests) return;
    lastTipReqTime = millisecondNow() / 1000;
    WS_LegionWar_GetBaseInfo_Req(WarAsker::BuffTip);
}

void qoLegionWarForceMain::showBuffs() {
    std::string lines;
    for (auto& buff : qoWarBuffTable)
        if (double left = kLegionWarHandler->getBuffLeftTimeById(buff.buffid); left > 0)
            lines += fmt::format("{}{}  {}", lines.empty() ? "" : "\n", buff.desc, SprintfHHMMSSNo24(left));
    ui.label("support")->show(lines.empty() ? "暂无增益，击败首领可得" : lines);
}

void qoLegionWarForceMain::spotlight(Point at) {
    auto veil = ui.get<Fill>("spotlight");
    veil->centre = {at.x, at.y + 20};
    // A call during a running spotlight moves its centre but starts no second glide on top of the
    // first.
    if (veil->visible) return;
    veil->visible = true;
    // The radius shrinks from 370 at t = 0 to 70 at t = 1. The glide takes a plain pointer, so
    // that the veil's own action holds no counted reference to the veil.
    veil->run().glide([veil = veil.get()](float t) { veil->radius = 370 - 300 * t; }, 0.4f).wait(0.35f).hide();
}
