/*
 * Sends the tomb's requests and takes in the answers. New state goes into kYuanzhengHandler first;
 * then the window is opened or an event tells the listeners to look again. A fight runs from the
 * start request through tombFight to the result request, and currBtnIndex keeps the hole it
 * belongs to meanwhile.
 */
#include "msg_Bgz.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "expedition.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/gods/qoGodHandler.h"
#include "qoYuanzhengHandler.h"

static Ack got(MSG_ID::WS_Bgz_GetInfo_Ack, [](const Value& ack) {
    kYuanzhengHandler->updateYuanzhengInfo(ack["RetData"]["BgzInfo"]);
    showYuanZhengWnd();
});

// ---- A fight

void WS_Bgz_GetBossInfo_Req(int hole) { send(MSG_ID::WS_Bgz_GetBossInfo_Req, {{"Index", hole}}); }
static Ack met(MSG_ID::WS_Bgz_GetBossInfo_Ack, [](const Value& ack) {
    kYuanzhengHandler->updateFormationInfo(ack["RetData"]["PlayerTipsInfo"]);
    sendEvent(Event_Bgz_GetBossInfo_Ack);
});

static void WS_Bgz_FightResult_Req(const Value&, const qoCombat& battle) {
    // The hole comes from the handler, where the start request left it, and not from the battle.
    reportFight(MSG_ID::WS_Bgz_FightResult_Req, battle, {{"Index", kYuanzhengHandler->currBtnIndex}});
}
static CombatMode tombFight(COMBAT_TYPE_YUANZHENG, WS_Bgz_FightResult_Req, [] { showBalance(); });

void WS_Bgz_FightStart_Req(int hole) {
    kYuanzhengHandler->currBtnIndex = hole;  // since the line-up he may have looked at another
    send(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", hole}});
}
static Ack started(MSG_ID::WS_Bgz_FightStart_Ack, [](const Value& ack) {
    // A start that is told again begins no second fight, and the event goes out only if tombFight
    // accepts the data.
    if (!isToldAgain(ack["RetData"]) && tombFight.start(ack["RetData"])) sendEvent(Event_YuanzhengFight_Ack);
});

static Ack settled(MSG_ID::WS_Bgz_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    kYuanzhengHandler->updateYuanzhengInfo(data["BgzInfo"]);
    kGodHandler->updateGodInfo(data["GodInfo"]);
    tombFight.settled(ack);
    g_Self->updateBaseInfo(data["BaseInfo"]);
    // The events come last, so that whoever hears them reads the new tomb, god and player data.
    sendEvent(Event_Yuanzheng_FightResult_Ack);
    sendEvent(Event_Bgz_RefreshInfo_Ack);
});

// ---- Awards, and a second raid

void WS_Bgz_GetAward_Req() { send(MSG_ID::WS_Bgz_GetAward_Req); }
void WS_Bgz_GetScoreAward_Req(int score) { send(MSG_ID::WS_Bgz_GetScoreAward_Req, {{"Score", score}}); }
void WS_Bgz_Reset_Req() { send(MSG_ID::WS_Bgz_Reset_Req); }
void WS_Bgz_SaoDang_Req() { send(MSG_ID::WS_Bgz_SaoDang_Req); }

// What was gained and the state of the tomb are both taken in before the event goes out.
static void refreshed(const Value& ack) {
    g_Self->kDataChange.update(ack);
    kYuanzhengHandler->updateYuanzhengInfo(ack["RetData"]["BgzInfo"]);
    sendEvent(Event_Bgz_RefreshInfo_Ack);
}
static Ack changed[] = {
    {MSG_ID::WS_Bgz_GetAward_Ack, refreshed},
    {MSG_ID::WS_Bgz_GetScoreAward_Ack, refreshed},
    {MSG_ID::WS_Bgz_Reset_Ack, refreshed},
    {MSG_ID::WS_Bgz_SaoDang_Ack, refreshed}};
