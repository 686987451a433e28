#include "qoCombatSystem.h"
#include "base/clock.h"
#include "battle.h"
#include "client/online/Mishap.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/lineup/lineup.h"
#include "rules/protocol/signature.h"
#include <algorithm>

constexpr double SettlementDelay = 2, AnswerTime = 7;  // seconds
constexpr int MaxResends = 3;

// Replays are steered towards the end that their fight had. Where a close one would still miss it, it is fought with other luck.
static void chooseCourse(CombatStart& replay) {
    constexpr int MostTries = 10;
    Value record = Value::record();
    for (auto [name, value] : replay.record.fields()) record.set(name, value);
    replay.record = record;
    for (int i = 0; i < MostTries; i++) {
        qoCombat course(replay);
        while (!course.isOver()) course.step();
        if ((course.result.winForce == int(ForceType::Left)) == bool(replay.recordLeftWin)) return;
        record.set("RandomSeed", record["RandomSeed"].whole() + 1);
    }
}

bool CombatMode::start(const Value& ack, CombatStart more) {
    auto& system = g_CombatSystem;
    if (system.isFighting()) return false;
    Value record = ack["BattleInfo"];
    std::string why = qoCombat::refuse(record);
    if (why.empty() && type != COMBAT_TYPE_ARENARECORD && fightReqAckSign(record) != record["Sign"].text()) why = "战斗数据校验失败";
    if (!why.empty()) {
        showBubble(why);
        return false;
    }

    more.record = record;
    more.type = type;
    more.trial = ack["TrialType"].num();
    more.level = ack["LevelType"].num();
    more.playerId = g_GameData["BaseInfo"]["PlayerId"].whole();
    system.mode = this;
    system.beganInLineUp = shownWindow("Embattle");
    system.ack = ack;
    system.begun.insert(record["RandomSeed"].whole());
    system.view = combatView();
    more.speed = system.speed;
    more.autoCombat = system.autoCombat;
    if (type == COMBAT_TYPE_ARENARECORD && more.recordLeftWin >= 0) chooseCourse(more);
    system.balanceAckData = system.awardList = {};
    g_GameData.remove("balanceData");
    system.result = system.awardRank = system.resends = 0;
    system.backupRoleLevel = g_GameData["BaseInfo"]["Level"].num();
    system.paused = false;
    system.due = 0;
    system.lastTime = -1;
    system.battle = std::make_unique<qoCombat>(more, system.view);
    system.phase = qoCombatSystem::Phase::Fighting;
    showCombat();
    hideEmbattle();
    return true;
}

bool CombatMode::startInTheOpen(const Value& ack) {
    constexpr int OpenField = 1;
    if (!g_CombatSystem.isFighting()) g_CombatSystem.combatSceneId = OpenField;
    return start(ack);
}

// A server answers in order, so whatever it had to say of earlier fights came before it began this one.
void CombatMode::settled(const Value& data, const Value& awards, int result, int awardRank) {
    auto& system = g_CombatSystem;
    if (isPvPCombatType(type)) g_GameData.set("canGetBattleRecord", true);  // the list of his fights may have this one
    if (system.mode != this || !system.waits()) return;
    system.balanceAckData = data;
    system.awardList = awards;
    system.result = result;
    system.awardRank = awardRank;
    if (system.phase == qoCombatSystem::Phase::GivenUp) hideWindow("MessageBox");  // which asks him to leave
    system.phase = qoCombatSystem::Phase::Answered;
}

void CombatMode::settled(const Value& ack) {
    Value data = ack["RetData"];
    g_Self->kDataChange.update(ack);
    settled(data, data["AwardList"], data["Result"].num());
}

void qoCombatSystem::newLine() {
    if (waits()) send();
}
static Mishap lost([](Mishap::Kind kind) {
    if (kind == Mishap::NewLine) g_CombatSystem.newLine();
});

void qoCombatSystem::update() {
    double now = millisecondNow() / 1000.0, dt = lastTime < 0 ? 0 : now - lastTime;
    lastTime = now;
    if (isPause()) return;
    if (phase == Phase::Fighting) updateFight(dt);
    else updateFinish(dt);
}

void qoCombatSystem::updateFight(double dt) {
    due = std::min(due + dt, 0.25);  // after a hitch nothing catches up
    for (; due >= 1.0 / 32 && !battle->isOver(); due -= 1.0 / 32) battle->step();
    if (!battle->isOver()) return;
    phase = Phase::Talking;
    if (!finishCombatTalk()) talkOver();
}

void qoCombatSystem::talkOver() {
    if (phase != Phase::Talking) return;
    phase = mode->sendResult ? Phase::Reported : Phase::Answered;
    sinceTalk = 0;
    repeats = false;
    if (view) view->finish(battle->result.winForce);
    if (waits()) send();
}

void qoCombatSystem::send() {
    sinceSent = 0;
    mode->sendResult(ack, *battle);
    repeats = true;
}

void qoCombatSystem::updateFinish(double dt) {
    sinceTalk += dt;
    sinceSent = shownWindow("WsConnectWait") ? 0 : sinceSent + dt;  // the new line will send it
    if (phase == Phase::Answered && sinceTalk >= SettlementDelay) {
        phase = Phase::Settled;
        if (mode->showSettlement) mode->showSettlement();
    } else if (phase == Phase::Reported && sinceSent > AnswerTime) {
        if (resends++ < MaxResends) send();
        else giveUp();
    }
}

void qoCombatSystem::giveUp() {
    phase = Phase::GivenUp;
    auto leave = [] {  // unless the answer has come meanwhile: then its settlement leads away
        if (g_CombatSystem.phase == Phase::GivenUp) abandonCombat();
    };
    g_MessageBox.showYesNo("亲，网络异常，点击确定退出战斗界面。", Call(leave), Call(leave));
}

void qoCombatSystem::pause(bool on) {
    paused = on;
    if (battle) battle->pause(on);
}

// Also while the line is away: the window that says so keeps him from his heroes. Those who act by themselves and the story go on.
bool qoCombatSystem::isPause() const {
    bool needsHim = phase == Phase::Fighting && !battle->isPvP() && !battle->start.script;
    return paused || (needsHim && shownWindow("WsConnectWait"));
}

void qoCombatSystem::setSpeed(int to) {
    speed = to;
    if (battle) battle->speed = to;
}
void qoCombatSystem::setAutoCombat(bool on) {
    autoCombat = on;
    if (battle) battle->autoCombat = on;
}

void qoCombatSystem::finish() {
    phase = Phase::Left;
    battle = nullptr;
}
