/*
 * Sends the requests of the hero trials and the claw machine and takes in their answers. An answer
 * goes into kHeroTrialHandler before a window opens or an event is sent, so whoever reacts reads
 * the new state. A fight runs through trialFight: the start's answer opens it, its end is
 * reported, and the result's answer settles it.
 */
#include "msg_HeroTrial.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/activity/activity.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/city/qoLinkHelper.h"
#include "features/gods/qoGodHandler.h"
#include "qoHeroTrialHandler.h"

void WS_Trial_GetInfo_Req() { send(MSG_ID::WS_Trial_GetInfo_Req); }
static Ack got(MSG_ID::WS_Trial_GetInfo_Ack, [](const Value& ack) {
    kHeroTrialHandler->updateAllTrialInfo(ack["RetData"]["AllTrialInfo"]);
    showHeroTrialWnd();
});

// ---- A fight

static void WS_Trial_FightResult_Req(const Value& ack, const qoCombat& battle) {
    // Reports what the right side has lost, not what it has left: with 30 percent remaining, 70 is
    // sent.
    int lost = 100 - battle.getCombatPlayer(ForceType::Right).getCurrHpPercent();
    reportFight(MSG_ID::WS_Trial_FightResult_Req, battle, {{"TrialType", ack["TrialType"]}, {"Level", ack["Level"]}, {"HpPercent", lost}});
}
static CombatMode trialFight(COMBAT_TYPE_TRIAL, WS_Trial_FightResult_Req, [] { showBalance(); });

void WS_Trial_FightStart_Req(ETrialType trial, ETrialLevel level) {
    send(MSG_ID::WS_Trial_FightStart_Req, {{"TrialType", trial}, {"Level", level}});
}
static Ack started(MSG_ID::WS_Trial_FightStart_Ack, [](const Value& ack) {
    // If the fight can't be started from this answer, neither the trial's state changes nor does
    // the event go out.
    if (!trialFight.start(ack["RetData"])) return;
    kHeroTrialHandler->updateTrialInfo(ack["RetData"]["TrialInfo"]);
    sendEvent(Event_Trial_FightStart_Ack);
});

// Trial and gods are stored before the fight is settled, the base info after it. The event comes
// last, so that its listeners find the whole result in place.
static Ack settled(MSG_ID::WS_Trial_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    kHeroTrialHandler->updateTrialInfo(data["TrialInfo"]);
    kGodHandler->updateGodInfo(data["GodInfo"]);
    trialFight.settled(ack);
    g_Self->updateBaseInfo(data["BaseInfo"]);
    sendEvent(Event_Trial_FightResultAck);
});

void WS_Trial_SaoDang_Req(ETrialType trial, ETrialLevel level) {
    send(MSG_ID::WS_Trial_SaoDang_Req, {{"TrialType", trial}, {"Level", level}});
}
// The trial's record and the player's changes are both taken in before the window shows the sweep.
static Ack swept(MSG_ID::WS_Trial_SaoDang_Ack, [](const Value& ack) {
    kHeroTrialHandler->updateTrialInfo(ack["RetData"]["TrialInfo"]);
    g_Self->kDataChange.update(ack);
    showHeroTrialSweepWnd(ack["RetData"]);
});

// ---- The claw machine

void WS_Dolls_GetInfo_Req() {
    // Set before sending, as the answer looks at it to decide whether to open the window.
    kHeroTrialHandler->opensDolls = true;
    send(MSG_ID::WS_Dolls_GetInfo_Req);
}

static Link way("wawaji", WS_Dolls_GetInfo_Req);
static Ack dolls(MSG_ID::WS_Dolls_GetInfo_Ack, [](const Value& ack) {
    kHeroTrialHandler->updateDollsInfo(ack["RetData"]["DollsInfo"]);
    // Takes the flag and puts it back to true in one step, so a quiet request keeps the window
    // shut for one answer only.
    if (std::exchange(kHeroTrialHandler->opensDolls, true)) showWawajiWnd();
});

// The machine is no part of the snapshot, and an answer that was lost with the line may have changed it.
static Mishap lineMade([](Mishap::Kind kind) {
    // Without DollsInfo the machine hasn't been asked for yet, so there is nothing to renew.
    if (kind != Mishap::NewLine || !kHeroTrialHandler->DollsInfo) return;
    // The state is fetched again without opening a window over whatever the player is doing.
    kHeroTrialHandler->opensDolls = false;
    send(MSG_ID::WS_Dolls_GetInfo_Req, {}, Quietly);
});

void WS_Dolls_PutCoin_Req(int count) { send(MSG_ID::WS_Dolls_PutCoin_Req, {{"Count", count}}); }
// The machine and the player's changes are both up to date before the event is sent.
static Ack inserted(MSG_ID::WS_Dolls_PutCoin_Ack, [](const Value& ack) {
    kHeroTrialHandler->updateDollsInfo(ack["RetData"]["DollsInfo"]);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_Dolls_PutCoinAck);
});

void WS_Dolls_Grab_Req(int index) { send(MSG_ID::WS_Dolls_Grab_Req, {{"Index", index}}); }
static Ack grabbed(MSG_ID::WS_Dolls_Grab_Ack, [](const Value& ack) {
    kHeroTrialHandler->updateDollsInfo(ack["RetData"]["DollsInfo"]);
    // Result and catch are left in the handler for the event's listeners, so both must be set
    // before it goes out. Unlike the coins' answer, this one isn't applied to g_Self here; hold()
    // takes it, and what it returns is kept in caught.
    kHeroTrialHandler->DollsGrabResult = ack["RetData"]["Result"].num();
    kHeroTrialHandler->caught = hold(ack);
    sendEvent(Event_Dolls_GrabAck);
});
