#include "qoCombatSystem.h"
#include "base/clock.h"
#include "battle.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/bubble.h"
#include "features/battle/view/combatWindow.h"
#include "features/lineup/lineup.h"
#include "rules/protocol/signature.h"
#include <algorithm>

constexpr double SettlementDelay = 2, AnswerTime = 7;  // seconds
constexpr int MaxResends = 3;

bool CombatMode::start(const Value& ack, CombatStart more) {
    auto& system = g_CombatSystem;
    if (system.isFighting()) return false;
    Value record = ack["BattleInfo"];
    std::string why = qoCombat::refuse(record, type);
    if (why.empty() && type != COMBAT_TYPE_ARENARECORD && fightReqAckSign(record) != record["Sign"].text()) why = "战斗数据校验失败";
    if (!why.empty()) {
        showBubble(why);
        return false;
    }

    more.record = record;
    more.type = type;
    more.trial = ack["TrialType"].num();
    more.level = ack["LevelType"].num();
    more.playerId = g_GameData["BaseInfo"]["PlayerId"].num();
    system.mode = system.current = this;
    system.ack = ack;
    system.view = combatView();
    more.speed = system.speed;
    more.autoCombat = alwaysAuto || system.autoCombat;
    system.balanceAckData = system.awardList = {};
    system.result = system.awardRank = system.resends = 0;
    system.backupRoleLevel = g_GameData["BaseInfo"]["Level"].num();
    system.paused = system.talking = system.over = system.answered = system.settlementShown = false;
    system.due = 0;
    system.lastTime = -1;
    system.battle = std::make_unique<qoCombat>(more, system.view);
    system.shown = true;
    showCombat();
    return true;
}

// An answer belongs to the fight that asked: those of earlier fights come first, and open nothing.
bool qoCombatSystem::Owed::arrives() {
    answers = std::max(answers - 1, 0);
    return std::exchange(late, std::max(late - 1, 0)) == 0;
}

void CombatMode::settled(const Value& ack, const Value& awards, int result, int awardRank) {
    auto& system = g_CombatSystem;
    if (!system.owed[this].arrives() || system.current != this || !system.over || system.talking) return;
    system.balanceAckData = ack;
    system.awardList = awards;
    system.result = result;
    system.awardRank = awardRank;
    system.answered = true;
}

void qoCombatSystem::refused() {
    if (waits()) owed[current].arrives();
}
static Refused refusal([](int) { g_CombatSystem.refused(); });

void qoCombatSystem::newLine() {
    owed.clear();
    if (waits()) send();
}

void qoCombatSystem::update() {
    double now = millisecondNow() / 1000.0, dt = lastTime < 0 ? 0 : now - lastTime;
    lastTime = now;
    if (!battle || paused) return;
    if (over) return updateFinish(dt);
    due = std::min(due + dt, 0.25);  // after a hitch nothing catches up
    for (; due >= 1.0 / 32 && !battle->isOver(); due -= 1.0 / 32) battle->step();
    if (!battle->isOver()) return;
    over = talking = true;
    if (!finishCombatTalk()) talkOver();
}

void qoCombatSystem::talkOver() {
    if (!talking) return;
    talking = false;
    sinceTalk = 0;
    owed[current].late = owed[current].answers;
    if (view) view->finish(battle->result.winForce);
    send();
}

void qoCombatSystem::send() {
    sinceSent = 0;
    if (!current->sendResult) {
        answered = true;
        return;
    }
    owed[current].answers++;
    current->sendResult(ack, *battle);
}

void qoCombatSystem::updateFinish(double dt) {
    if (talking || settlementShown) return;
    sinceTalk += dt;
    sinceSent += dt;
    if (answered && sinceTalk >= SettlementDelay) {
        settlementShown = true;
        if (current->showSettlement) current->showSettlement();
    } else if (!answered && sinceSent > AnswerTime && resends < MaxResends) {
        resends++;
        send();
    } else if (!answered && sinceSent > AnswerTime && resends == MaxResends) {
        resends++;
        auto leave = [] {  // unless the answer has come meanwhile: then its settlement leads away
            if (g_CombatSystem.waits()) {
                leaveCombat();
                gotoPrevWnd();
            }
        };
        g_MessageBox.showYesNo("亲，网络异常，点击确定退出战斗界面。", Call(leave), Call(leave));
    }
}

void qoCombatSystem::pause(bool on) {
    paused = on;
    if (battle) battle->pause(on);
}
void qoCombatSystem::setSpeed(int to) {
    speed = to;
    if (battle) battle->speed = to;
}
void qoCombatSystem::setAutoCombat(bool on) {
    autoCombat = on;
    if (battle) battle->autoCombat = on || current->alwaysAuto;
}

void qoCombatSystem::finish() {
    shown = false;
    battle = nullptr;
}
