/*
 * Sends the requests of the world map and applies the server's answers, which static Ack objects
 * receive. A handler mostly books gains and costs through merge, then changes kWorldHandler, and
 * sends its event last, because the windows that hear it read the new state from the handler. Each
 * of the three kinds of fight has a CombatMode: the answer to the start launches it, its callback
 * reports the outcome, and the answer to that report settles it.
 */
#include "msg_World.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/gods/qoGodHandler.h"
#include "qoWorldHandler.h"
#include "worldmap.h"

static void askAbout(int node, MSG_ID request) { send(request, {{"NodeId", node}}); }

// What an answer has brought and cost, and those parts of the map that it tells anew.
static void merge(const Value& ack, std::initializer_list<const char*> fields = {}) {
    g_Self->kDataChange.update(ack);
    // replace writes each named field even when RetData lacks it, which empties it in worldInfo.
    // Name a field only if the answer carries it; without names just the gains and costs are
    // booked.
    kWorldHandler->replace(ack["RetData"], fields);
}

// ---- The map

void WS_World_GetInfo_Req() { send(MSG_ID::WS_World_GetInfo_Req); }
static Ack gotInfo(MSG_ID::WS_World_GetInfo_Ack, [](const Value& ack) {
    // An answer without a map leaves the old one in place, but the event goes out in both cases.
    if (Value info = ack["RetData"]["WorldInfo"]; info.isRecord()) kWorldHandler->worldInfo = info;
    sendEvent(Event_UpdateWorldInfo);
});

void WS_World_Unlock_Req(int node) { askAbout(node, MSG_ID::WS_World_Unlock_Req); }
static Ack unlocked(MSG_ID::WS_World_Unlock_Ack, [](const Value& ack) {
    merge(ack);
    // This sets unlockedNodeId, which the world window reads when it hears the event, so the event
    // has to follow.
    kWorldHandler->updateUnlockInfo(ack["RetData"]);
    sendEvent(Event_UnlockWorldAck);
});

void WS_World_GetLog_Req() { send(MSG_ID::WS_World_GetLog_Req); }
static Ack gotLog(MSG_ID::WS_World_GetLog_Ack, [](const Value& ack) {
    kWorldHandler->worldLogList = ack["RetData"]["LogList"];
    sendEvent(Event_WorldLog_Ack);
});

// ---- Resources

static Ack gotResources(MSG_ID::WS_WorldRes_GetInfo_Ack, [](const Value& ack) {
    merge(ack);
    // Takes over just the lists that the answer holds, so an answer with one of them leaves the
    // other as it was.
    kWorldHandler->updateResourceLists(ack["RetData"]);
    sendEvent(Event_UpdateNodeInfo);
});
// RetData is the bare node id here. No event follows: the node and the red point find changeNodeId
// on their next pass.
static Ack changedHands(MSG_ID::WS_WorldRes_Change_Ack, [](const Value& ack) { kWorldHandler->changeNodeId = ack["RetData"].num(); });

static CombatMode resourceFight(
    COMBAT_TYPE_OCCUPY_PLAYER,
    [](const Value& ack, const qoCombat& battle) {
        reportFight(MSG_ID::WS_WorldRes_FightResult_Req, battle, {{"NodeId", ack["NodeId"].num()}});
    },
    [] { showBalance(true); });

void WS_WorldRes_FightStart_Req(int node) {
    // Kept for the fireworks after a win, because the event at the end of a fight doesn't name the
    // land.
    kWorldHandler->fightResNodeId = node;
    askAbout(node, MSG_ID::WS_WorldRes_FightStart_Req);
}
static Ack resourceStarted(MSG_ID::WS_WorldRes_FightStart_Ack, [](const Value& ack) {
    // If the fight doesn't start, nothing is booked and no window is told.
    if (!resourceFight.start(ack["RetData"])) return;
    merge(ack);
    sendEvent(Event_WorldResFight_Ack);
});
static Ack resourceFought(MSG_ID::WS_WorldRes_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    merge(ack);
    // A win moves the land from ViewNodeList to HoldNodeList. It isn't among the held ones yet, so
    // updateEntry gets the flag that lets it add an entry.
    if (data["WorldHoldNode"] && data["Result"].num() >= EBattleResult::Win1) {
        kWorldHandler->delNodeFromViewNodeList(data["NodeId"].num());
        kWorldHandler->updateEntry("HoldNodeList", data["WorldHoldNode"], true);
        sendEvent(Event_UpdateNodeInfo);
    }
    kGodHandler->updateGodInfo(data["GodInfo"]);
    resourceFight.settled(data, data["AwardList"], data["Result"].num());
    sendEvent(Event_WorldRes_FightResult_Ack);
});

void WS_WorldRes_Taunt_Req(int node, std::string_view content) {
    send(MSG_ID::WS_WorldRes_Taunt_Req, {{"NodeId", node}, {"Content", content}});
}

void WS_WorldRes_Gain_Req(int node) { askAbout(node, MSG_ID::WS_WorldRes_Gain_Req); }
static Ack gathered(MSG_ID::WS_WorldRes_Gain_Ack, [](const Value& ack) {
    merge(ack);
    kWorldHandler->updateEntry("HoldNodeList", ack["RetData"]["WorldHoldNode"], true);
    sendEvent(Event_UpdateNodeInfo);
});

void WS_WorldRes_GainAll_Req() { send(MSG_ID::WS_WorldRes_GainAll_Req); }
static Ack gatheredAll(MSG_ID::WS_WorldRes_GainAll_Ack, [](const Value& ack) {
    merge(ack);
    kWorldHandler->updateResourceLists(ack["RetData"]);
    sendEvent(Event_UpdateNodeInfo);
    // The event has gone out already, so the map is up to date behind the window with the awards.
    if (Value awards = ack["RetData"]["AwardList"]; awards.isList() && awards.size()) showWorldFastGetResWnd(awards);
    else showBubble("暂时没有可收获资源");
});

// Serves both answers that bring an opponent. It doesn't let updateEntry add, so an entry for a
// land that has left ViewNodeList meanwhile is dropped and not brought back.
static void sawOpponent(const Value& ack) {
    merge(ack);
    kWorldHandler->updateEntry("ViewNodeList", ack["RetData"]["WorldViewNode"]);
    sendEvent(Event_UpdateNodeInfo);
}
void WS_WorldRes_Refresh_Req(int node) { askAbout(node, MSG_ID::WS_WorldRes_Refresh_Req); }
void WS_WorldRes_ClearCD_Req(int node) { askAbout(node, MSG_ID::WS_WorldRes_ClearCD_Req); }
static Ack refreshed(MSG_ID::WS_WorldRes_Refresh_Ack, sawOpponent), cooled(MSG_ID::WS_WorldRes_ClearCD_Ack, sawOpponent);

void WS_WorldRes_Settle_Req() { send(MSG_ID::WS_WorldRes_Settle_Req); }
// The world window offers SettleList at each opening while it has entries, so the answer has to
// replace it here.
static Ack collected(MSG_ID::WS_WorldRes_Settle_Ack, [](const Value& ack) { merge(ack, {"SettleList"}); });

// ---- Tasks

static void taskChanged(const Value& ack) {
    merge(ack);
    kWorldHandler->updateEntry("TaskList", ack["RetData"]["WorldTaskNode"]);
    sendEvent(Event_UpdateWorldTaskNode);
}
void WS_WorldTask_Start_Req(int node, int steps, const std::vector<int>& heroes) {
    Value team = Value::list();
    for (int hero : heroes) team.add(hero);
    send(MSG_ID::WS_WorldTask_Start_Req, {{"NodeId", node}, {"Count", steps}, {"HeroList", team}});
}
void WS_WorldTask_Gain_Req(int node, int team) { send(MSG_ID::WS_WorldTask_Gain_Req, {{"NodeId", node}, {"Index", team}}); }
static Ack teamLeft(MSG_ID::WS_WorldTask_Start_Ack, taskChanged), teamBack(MSG_ID::WS_WorldTask_Gain_Ack, taskChanged);

// ---- Special nodes

static void listChanged(const Value& ack, const char* list) {
    merge(ack, {list});
    sendEvent(Event_UpdateSpecialInfo);
}

// All six are overwritten together, so a special that the answer leaves out disappears from the
// map.
static void specialsChanged(const Value& ack) {
    merge(ack, {"SpecialList", "HorseCarList", "FaceList", "BgzInfo", "ShopInfo", "AwardBoxList"});
    sendEvent(Event_UpdateSpecialInfo);
}

void WS_WorldSpe_GetInfo_Req() { send(MSG_ID::WS_WorldSpe_GetInfo_Req); }
void WS_WorldSpe_HCGiveUp_Req(int node) { askAbout(node, MSG_ID::WS_WorldSpe_HCGiveUp_Req); }
static Ack gotSpecials(MSG_ID::WS_WorldSpe_GetInfo_Ack, specialsChanged);
static Ack letGo(MSG_ID::WS_WorldSpe_HCGiveUp_Ack, [](const Value& ack) { listChanged(ack, "HorseCarList"); });

void WS_WorldSpe_Open_Req(int node) { askAbout(node, MSG_ID::WS_WorldSpe_Open_Req); }
static Ack opened(MSG_ID::WS_WorldSpe_Open_Ack, [](const Value& ack) {
    specialsChanged(ack);
    // Comes after specialsChanged so that the window opens on the new lists. This ends what a tap
    // on an unopened qoMapNodeRand began.
    kWorldHandler->openSpecial(ack["RetData"]["SpecialType"].num(), ack["RetData"]["NodeId"].num());
});

void WS_WorldSpe_BgzBribe_Req(int node) { askAbout(node, MSG_ID::WS_WorldSpe_BgzBribe_Req); }
static Ack bribed(MSG_ID::WS_WorldSpe_BgzBribe_Ack, [](const Value& ack) {
    merge(ack, {"BgzInfo"});
    sendEvent(Event_UpdateBgzInfo);
});

void WS_WorldSpe_FaceStart_Req(int node, EFaceResultType hand) {
    send(MSG_ID::WS_WorldSpe_FaceStart_Req, {{"NodeId", node}, {"Face", hand}});
}
// A round sends just Event_UpdateFaceInfo. The end of the game goes through listChanged as well,
// whose event concerns all specials.
static Ack played(MSG_ID::WS_WorldSpe_FaceStart_Ack, [](const Value& ack) {
    merge(ack, {"FaceList"});
    sendEvent(Event_UpdateFaceInfo);
});

void WS_WorldSpe_FaceEnd_Req(int node) { askAbout(node, MSG_ID::WS_WorldSpe_FaceEnd_Req); }
static Ack playedOut(MSG_ID::WS_WorldSpe_FaceEnd_Ack, [](const Value& ack) {
    listChanged(ack, "FaceList");
    sendEvent(Event_FaceEndAck);
});

void WS_WorldSpe_AwardBox_Req(int node) { askAbout(node, MSG_ID::WS_WorldSpe_AwardBox_Req); }
static Ack unpacked(MSG_ID::WS_WorldSpe_AwardBox_Ack, [](const Value& ack) {
    listChanged(ack, "AwardBoxList");
    sendEvent(Event_AwardBoxAck);
});

static int horseCarNode = 0;  // the answer that starts the fight doesn't name it
static CombatMode horseCarFight(
    COMBAT_TYPE_RANDROB,
    [](const Value&, const qoCombat& battle) {
        reportFight(MSG_ID::WS_WorldSpe_HCFightResult_Req, battle, {{"NodeId", horseCarNode}});
    },
    [] { showBalance(); });

void WS_WorldSpe_HCFightStart_Req(int node) {
    // Has to be set before the fight starts, since the report of the result takes the node from
    // here.
    horseCarNode = node;
    askAbout(node, MSG_ID::WS_WorldSpe_HCFightStart_Req);
}
static Ack horseCarStarted(MSG_ID::WS_WorldSpe_HCFightStart_Ack, [](const Value& ack) {
    if (!horseCarFight.start(ack["RetData"])) return;
    merge(ack);
    sendEvent(Event_WorldHorseFight_Ack);
});
static Ack horseCarFought(MSG_ID::WS_WorldSpe_HCFightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // The list is replaced before the fight is settled, so whatever follows finds the cars as they
    // are now.
    listChanged(ack, "HorseCarList");
    kGodHandler->updateGodInfo(data["GodInfo"]);
    horseCarFight.settled(data, data["AwardList"], data["Result"].num());
    sendEvent(Event_WorldHorse_FightResult_Ack);
});

// ---- The boss

static void keepBoss(const Value& data) {
    kWorldHandler->worldBossInfo = data["BossInfo"];
    kWorldHandler->worldBossSelfInfo = data["SelfInfo"];
    kWorldHandler->worldBossBuffList = data["BuffList"];
}

void WS_WorldBoss_GetInfo_Req() { send(MSG_ID::WS_WorldBoss_GetInfo_Req); }
static Ack gotBoss(MSG_ID::WS_WorldBoss_GetInfo_Ack, [](const Value& ack) {
    merge(ack);
    keepBoss(ack["RetData"]);
    sendEvent(Event_WorldBoss_GetInfo_Ack);
});

static CombatMode bossFight(
    COMBAT_TYPE_WORLDBOSS,
    [](const Value& ack, const qoCombat& battle) {
        // The player stands on the left and the boss on the right. The damage is stored in the
        // handler as well as sent, because the battle is only lent to this callback.
        kWorldHandler->worldbossHit = battle.getCombatPlayer(ForceType::Left).getBigBossHitHpStat();
        sendSigned(MSG_ID::WS_WorldBoss_FightResult_Req,
                   {{"HpPercent", battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent()},
                    {"HurtHp", kWorldHandler->worldbossHit},
                    {"RandomSeed", ack["BattleInfo"]["RandomSeed"]},
                    {"FightCount", ack["SelfInfo"]["FightCount"].num()}});
    },
    showWorldBossBalance);

void WS_WorldBoss_StartFight_Req() { send(MSG_ID::WS_WorldBoss_StartFight_Req); }
static Ack bossStarted(MSG_ID::WS_WorldBoss_StartFight_Ack, [](const Value& ack) {
    // A repeated answer is dropped here, before it could start a second fight or be booked twice.
    if (isToldAgain(ack["RetData"])) return;
    CombatStart wounded;
    // The boss enters the fight with its wounds: its health comes from the last BossInfo and not
    // from this answer, so that info has to be there before.
    wounded.bossHpPercent = kWorldHandler->worldBossInfo["HpPercent"].real();
    if (!bossFight.start(ack["RetData"], wounded)) return;
    merge(ack);
    sendEvent(Event_WorldResFight_Ack);
});
static Ack bossFought(MSG_ID::WS_WorldBoss_FightResult_Ack, [](const Value& ack) {
    merge(ack);
    // Win1 is passed whatever the damage was, so a fight against the boss is never settled as a
    // defeat.
    bossFight.settled(ack["RetData"], ack["RetData"]["AwardList"], EBattleResult::Win1);
    keepBoss(ack["RetData"]);
    sendEvent(Event_WorldBossFightResult_Ack);
});

void WS_WorldBoss_Inspire_Req() { send(MSG_ID::WS_WorldBoss_Inspire_Req); }
static Ack inspired(MSG_ID::WS_WorldBoss_Inspire_Ack, [](const Value& ack) {
    merge(ack);
    kWorldHandler->worldBossBuffList = ack["RetData"]["BuffList"];
    sendEvent(Event_WorldBoss_Inspire_Ack);
});

void WS_WorldBoss_DamageRank_Req() { send(MSG_ID::WS_WorldBoss_DamageRank_Req); }
static Ack ranked(MSG_ID::WS_WorldBoss_DamageRank_Ack, [](const Value& ack) {
    // Nothing is stored: the ranking goes straight to its window, and without a record none opens.
    if (ack["RetData"].isRecord()) showWorldBossRank(ack["RetData"]);
});

// Serves the answers to buying fights, to clearing the wait and to fetching the award. It sends
// the same event as the full info, so listeners need no case of their own.
static void standingChanged(const Value& ack) {
    merge(ack);
    kWorldHandler->worldBossSelfInfo = ack["RetData"]["SelfInfo"];
    sendEvent(Event_WorldBoss_GetInfo_Ack);
}
void WS_WorldBoss_BuyFightTimes_Req() { send(MSG_ID::WS_WorldBoss_BuyFightTimes_Req); }
static Ack bought(MSG_ID::WS_WorldBoss_BuyFightTimes_Ack, standingChanged), rested(MSG_ID::WS_WorldBoss_ClearCD_Ack, standingChanged);

void WS_WorldBoss_GetAward_Req() { send(MSG_ID::WS_WorldBoss_GetAward_Req); }
static Ack rewarded(MSG_ID::WS_WorldBoss_GetAward_Ack, [](const Value& ack) {
    hideWorldBossAward();
    standingChanged(ack);
});
