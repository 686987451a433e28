// The legion's games, blessings, red envelopes and bosses.
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/ui.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "legion.h"
#include "msg_Legion.h"
#include "qoLegionHandler.h"
#include "rules/common/constants.h"
#include <utility>

// Sends the requests for the legion's games and bosses and puts their answers where the windows
// read them. takeOwn stores what concerns the player, and take adds one named part of the legion's
// detail; the handlers of the games are largely built from these two. A boss fight takes a longer
// path: the start answer begins the battle through bossFight, the result is sent signed, and its
// answer settles the fight and renews the counts and the bosses. That path relies on
// kLegionHandler->fightBossInfo having been set before the fight starts.
static void takeOwn(const Value& ack) {  // what the player has gained and paid, and his counts of the day
    g_Self->kDataChange.update(ack);
    // An answer without LegionInfo leaves the held one alone; setting it regardless would lose the
    // player's membership.
    if (Value own = ack["RetData"]["LegionInfo"]) g_GameData.set("LegionInfo", own);
}

// part names both the field of the answer and the part of the detail: take(ack, "Train") reads
// RetData.Train and stores it as Train.
static void take(const Value& ack, const char* part) {
    takeOwn(ack);
    kLegionHandler->updateLegionPart(part, ack["RetData"][part]);
}

// ---- The lucky cat and the welfare

void WS_LegionGame_RollingOpen_Req() { send(MSG_ID::WS_LegionGame_RollingOpen_Req); }
void WS_LegionGame_RollingContinue_Req() { send(MSG_ID::WS_LegionGame_RollingContinue_Req); }
// Serves the first spin and each further one. The event follows the storing, so its listeners can
// read the new result.
static void takeSpin(const Value& ack) {
    take(ack, "Rolling");
    sendEvent(Event_LegionRollingOpenAck);
}
static Ack spun(MSG_ID::WS_LegionGame_RollingOpen_Ack, takeSpin), spunAgain(MSG_ID::WS_LegionGame_RollingContinue_Ack, takeSpin);

void WS_LegionGame_RollingGain_Req() { send(MSG_ID::WS_LegionGame_RollingGain_Req); }
// Stores the same part as a spin but sends no Event_LegionRollingOpenAck, so what waits for a spin
// is not set off by collecting the gain.
static Ack won(MSG_ID::WS_LegionGame_RollingGain_Ack, [](const Value& ack) { take(ack, "Rolling"); });

void WS_LegionGame_Welfare_Req() { send(MSG_ID::WS_LegionGame_Welfare_Req); }
// The welfare changes nothing of the legion's detail, so takeOwn is enough.
static Ack welfare(MSG_ID::WS_LegionGame_Welfare_Ack, takeOwn);

// ---- Training

void WS_LegionGame_TrainStart_Req(const Value& heroes, int mode) {
    send(MSG_ID::WS_LegionGame_TrainStart_Req, {{"TemplateList", heroes}, {"TrainMode", mode}});
}
static Ack training(MSG_ID::WS_LegionGame_TrainStart_Ack, [](const Value& ack) {
    take(ack, "Train");
    sendEvent(Event_LegionTrainStart_Ack);
});

void WS_LegionGame_TrainComplete_Req(int slot) { send(MSG_ID::WS_LegionGame_TrainComplete_Req, {{"Index", slot}}); }
static Ack trained(MSG_ID::WS_LegionGame_TrainComplete_Ack, [](const Value& ack) {
    showEffectUIPlayWnd(UI_EFFECT_XUNLIAN_SUC);
    take(ack, "Train");
});

// ---- The dinner

void askLegionParty() { WS_LegionGame_GetDinner_Req(true); }
void WS_LegionGame_GetDinner_Req(bool show) {
    // The wish is kept here until the answer comes. The last request decides: one with false, sent
    // while one with true is still open, keeps the window shut.
    kLegionHandler->showLegionDinner = show;
    send(MSG_ID::WS_LegionGame_GetDinner_Req);
}
static Ack dinner(MSG_ID::WS_LegionGame_GetDinner_Ack, [](const Value& ack) {
    kLegionHandler->updateLegionPart("LegionDinner", ack["RetData"]["LegionDinner"]);
    // Cleared as it is read, so one wish opens the window once; the dinner is stored before that,
    // for the window to show.
    if (std::exchange(kLegionHandler->showLegionDinner, false)) showLegionParty();
});

void WS_LegionGame_DinnerOpen_Req() { send(MSG_ID::WS_LegionGame_DinnerOpen_Req); }
// The luxurious meal goes as 2 and the plain one as 0; the two are not neighbouring numbers.
void WS_LegionGame_DinnerGain_Req(bool luxurious) { send(MSG_ID::WS_LegionGame_DinnerGain_Req, {{"Type", luxurious ? 2 : 0}}); }
static void takeDinner(const Value& ack) { take(ack, "LegionDinner"); }
static Ack hosted(MSG_ID::WS_LegionGame_DinnerOpen_Ack, takeDinner), dined(MSG_ID::WS_LegionGame_DinnerGain_Ack, takeDinner);

void WS_LegionGame_GetDinnerLog_Req() { send(MSG_ID::WS_LegionGame_GetDinnerLog_Req); }
// The list goes straight to the log window and is not kept.
static Ack guests(MSG_ID::WS_LegionGame_GetDinnerLog_Ack, [](const Value& ack) {
    showLegionLog(ack["RetData"]["LogList"], ELegionPartLogType::Party);
});

// ---- Blessings

void WS_LegionGame_GetBless_Req() { send(MSG_ID::WS_LegionGame_GetBless_Req); }
void WS_LegionGame_BuyBless_Req(EAttrType attribute) { send(MSG_ID::WS_LegionGame_BuyBless_Req, {{"AttrType", attribute}}); }
static void takeBlessings(const Value& ack) { take(ack, "LegionBless"); }
// Asking and buying are answered alike, with LegionBless, so a purchase needs no second request.
static Ack blessings(MSG_ID::WS_LegionGame_GetBless_Ack, takeBlessings), blessed(MSG_ID::WS_LegionGame_BuyBless_Ack, takeBlessings);

void WS_LegionGame_GetBlessLog_Req() { send(MSG_ID::WS_LegionGame_GetBlessLog_Req); }
static Ack blessers(MSG_ID::WS_LegionGame_GetBlessLog_Ack, [](const Value& ack) {
    showLegionLog(ack["RetData"]["LogList"], ELegionPartLogType::Bless);
});

// ---- Red envelopes

void WS_LegionGame_GetHongbao_Req() { send(MSG_ID::WS_LegionGame_GetHongbao_Req); }
void WS_LegionGame_SendHongbao_Req(ELegionHongbaoType type, std::string_view words) {
    send(MSG_ID::WS_LegionGame_SendHongbao_Req, {{"Type", type}, {"Desc", words}});
}
static void takeEnvelopes(const Value& ack) { take(ack, "LegionHongbao"); }
static Ack envelopes(MSG_ID::WS_LegionGame_GetHongbao_Ack, takeEnvelopes), given(MSG_ID::WS_LegionGame_SendHongbao_Ack, takeEnvelopes);

void WS_LegionGame_GainHongbao_Req(const Value& uuid) { send(MSG_ID::WS_LegionGame_GainHongbao_Req, {{"UUID", uuid}}); }
static Ack grabbed(MSG_ID::WS_LegionGame_GainHongbao_Ack, [](const Value& ack) {
    takeOwn(ack);
    Value envelope = ack["RetData"]["HongbaoDetail"];
    // UUID is the key by which the one envelope is renewed within the list; the other envelopes
    // are not part of this answer.
    kLegionHandler->updateLegionEntry("LegionHongbao", "UUID", envelope);
    kLegionHandler->legionHongbaoLogList = ack["RetData"]["LogList"];
    // The same request also serves to see who has taken what. With the rank window open the player
    // was only looking, so he is not told that he came too late.
    if (envelope && !envelope["State"].flag() && !shownWindow("LegionRedRank")) showBubble("手慢了，红包已被抢完");
});

// ---- Bosses

static void takeFightCounts(const Value& ack) {
    // The answer calls the counts BaseInfo, while the boss windows read them as LegionBoss of the
    // player's own legion info. Without such info there is nowhere to put them, and they are
    // dropped.
    if (Value own = legionInfo()) own.set("LegionBoss", ack["RetData"]["BaseInfo"]);
}

void WS_LegionBoss_GetInfo_Req() { send(MSG_ID::WS_LegionBoss_GetInfo_Req); }
static void takeBosses(const Value& ack) {
    kLegionHandler->legionDetail.remove("BossInfoList");  // an answer without them says that there are none
    take(ack, "BossInfoList");
}
static Ack bosses(MSG_ID::WS_LegionBoss_GetInfo_Ack, takeBosses);

void WS_LegionBoss_GetHurtRank_Req(int boss) { send(MSG_ID::WS_LegionBoss_GetHurtRank_Req, {{"BossId", boss}}); }
static Ack ranked(MSG_ID::WS_LegionBoss_GetHurtRank_Ack, [](const Value& ack) { kLegionHandler->legionBossDamageRank = ack["RetData"]; });

void WS_LegionBoss_BuyBuff_Req(const Value& buffs) { send(MSG_ID::WS_LegionBoss_BuyBuff_Req, {{"BuffId", buffs}}); }
// The counts are stored before the event, because the halo window goes on to the line-up as soon
// as it hears it.
static Ack bought(MSG_ID::WS_LegionBoss_BuyBuff_Ack, [](const Value& ack) {
    takeFightCounts(ack);
    sendEvent(Event_LegionBossBuff_Ack);
});

void WS_LegionBoss_GetAward_Req(int boss) { send(MSG_ID::WS_LegionBoss_GetAward_Req, {{"BossId", boss}}); }
static Ack chest(MSG_ID::WS_LegionBoss_GetAward_Ack, [](const Value& ack) {
    // Comes first because it may replace LegionInfo, into which takeFightCounts then writes.
    takeOwn(ack);
    takeFightCounts(ack);
    kLegionHandler->updateLegionEntry("BossInfoList", "BossId", ack["RetData"]["BossInfo"]);
});

// Left is the player's side and Right the boss's. The damage is kept on the handler as well as
// sent, since the balance window shows it after the battle.
static void WS_LegionBoss_FightResult_Req(const Value& ack, const qoCombat& battle) {
    auto& own = battle.getCombatPlayer(ForceType::Left);
    kLegionHandler->legionbossHit = own.getBigBossHitHpStat();
    Value result = {
        {"RandomSeed", ack["BattleInfo"]["RandomSeed"]},
        {"Energy", own.legend.getEnergy()},
        {"HurtHp", kLegionHandler->legionbossHit},
        {"HpPercent", battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent()},
        {"BossId", kLegionHandler->fightBossInfo["BossId"].num()}};
    sendSigned(MSG_ID::WS_LegionBoss_FightResult_Req, result);
}
// Ties the combat type to the two steps that follow a battle: sending the result and showing the
// balance.
static CombatMode bossFight(COMBAT_TYPE_LEGIONBOSS, WS_LegionBoss_FightResult_Req, showLegionBossBalance);

void WS_LegionBoss_StartFight_Req(int boss) { send(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", boss}}); }
static Ack started(MSG_ID::WS_LegionBoss_StartFight_Ack, [](const Value& ack) {
    // An answer that isToldAgain recognises starts no second battle.
    if (isToldAgain(ack["RetData"])) return;
    CombatStart start;
    // Brings the chosen boss up to date before its health is read, as other members may have hurt
    // it since it was picked. LeftHp is a percentage: with 42.5 the battle starts at 42.5, and
    // without LeftHp the default of CombatStart stays.
    kLegionHandler->updateFightBossInfo();
    if (Value left = kLegionHandler->fightBossInfo["LeftHp"]) start.bossHpPercent = left.real();
    bossFight.start(ack["RetData"], start);
});

static Ack settled(MSG_ID::WS_LegionBoss_FightResult_Ack, [](const Value& ack) {
    // Win1 is passed however the battle went: the boss need not fall for the fight to be settled
    // and its awards given.
    bossFight.settled(ack["RetData"], ack["RetData"]["AwardList"], EBattleResult::Win1);
    takeFightCounts(ack);
    takeBosses(ack);
});
