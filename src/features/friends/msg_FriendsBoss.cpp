// The bosses that friends have found, and a fight against one. Its wounds stay from fight to fight.
#include "client/core/events.h"
#include "client/online/messages.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/city/qoLinkHelper.h"
#include "msg_Friends.h"
#include "qoFriendHandler.h"
#include <utility>

// The flag goes up before the request leaves, and the answer's handler opens the window only when
// it finds it up. A list that comes without this call just replaces the held one.
void askFriendBoss() {
    kFriendHandler->openFriendBoss = true;
    send(MSG_ID::WS_FriendsBoss_GetInfo_Req);
}
static Link links[] = {
    {"friend_boss", askFriendBoss, EFuncType::FriendsBoss},
    {"friendboss", askFriendBoss, EFuncType::FriendsBoss},
};

// Anything but a list in the answer becomes an empty one, so bossList can still be looped over and
// added to. The exchange reads the flag and lowers it in one step, so one request opens the window
// once.
static Ack listed(MSG_ID::WS_FriendsBoss_GetInfo_Ack, [](const Value& ack) {
    Value list = ack["RetData"]["BossInfo"]["BossList"];
    kFriendHandler->bossList = list.isList() ? list : Value::list();
    if (std::exchange(kFriendHandler->openFriendBoss, false)) showFriendBossListWnd();
});

static Ack announced(MSG_ID::WS_FriendsBoss_GetBossInfo_Ack, [](const Value& ack) {
    kFriendHandler->newBossInfo = ack["RetData"]["BossInfo"];
    // Goes to the end of the list, where bossNow, which takes the last match, finds it ahead of an
    // older one with the same finder and degree.
    kFriendHandler->bossList.add(kFriendHandler->newBossInfo);
    kFriendHandler->haveNewFriendBoss = true;
});

static void WS_FriendsBoss_FightResult_Req(const Value&, const qoCombat& battle) {
    // The battle isn't asked which boss was fought. That is read from curBossInfo, so it must
    // still name the same boss when the fight ends.
    Value boss = kFriendHandler->curBossInfo;
    kFriendHandler->hitStat = battle.getCombatPlayer(ForceType::Left).getBigBossHitHpStat();
    Value result = {{"HpPercent", battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent()},
                    {"HurtHp", kFriendHandler->hitStat},
                    {"BossRoleId", boss["BossRoleId"]},
                    {"LevelIndex", boss["BossDegree"]}};
    sendSigned(MSG_ID::WS_FriendsBoss_FightResult_Req, result);
}
static CombatMode bossFight(COMBAT_TYPE_FRIENDBOSS, WS_FriendsBoss_FightResult_Req, showFriendBossBalance);

void WS_FriendsBoss_FightStart_Req(Uid finder, int degree) {
    send(MSG_ID::WS_FriendsBoss_FightStart_Req, {{"BossRoleId", finder}, {"LevelIndex", degree}});
}
static Ack started(MSG_ID::WS_FriendsBoss_FightStart_Ack, [](const Value& ack) {
    if (isToldAgain(ack["RetData"])) return;
    // Takes up wounds that others have dealt since the boss was chosen. If it is no longer in the
    // list, the record chosen before stays.
    if (Value now = kFriendHandler->bossNow(kFriendHandler->curBossInfo)) kFriendHandler->curBossInfo = now;
    Value boss = kFriendHandler->curBossInfo;
    if (bossFight.start(ack["RetData"], {.bossHpPercent = boss["HpPercent"].real(), .bossDegree = boss["BossDegree"].num()}))
        sendEvent(Event_FriendFight_Ack);
});

static Ack ended(MSG_ID::WS_FriendsBoss_FightResult_Ack, [](const Value& ack) {
    // Comes before settled and the event, so that what they set off reads the boss as it is after
    // the fight.
    kFriendHandler->updateBoss(ack["RetData"]["BossInfo"]);
    bossFight.settled(ack);
    sendEvent(Event_FriendBossFightResultSyn_Ack);
});
