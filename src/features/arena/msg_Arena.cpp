/*
 * Sends the player's arena requests and carries the server's answers into the arena handler, the
 * player's data and the windows. A request function just sends; the static Ack next to it takes
 * the reply, stores what it brings and then raises the event on which listeners redraw. Fights run
 * through two CombatMode objects: the live one reports its result and is settled by the server's
 * reply, while the replay settles itself from the record. kArenaHandler is shared by nearly all
 * replies, so the order of storing, comparing and announcing matters within each.
 */
#include "msg_Arena.h"
#include "base/number.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/rank/qoRankHandler.h"
#include "features/tower/tower.h"
#include "qoArenaHandler.h"
#include <algorithm>

// Takes the two blocks that replies to a fight, a sweep and a like have in common.
static void updateOwn(const Value& info) {
    kArenaHandler->updateArenaBaseInfoData(info["ArenaBaseInfo"]);
    kArenaHandler->updateArenaCombatInfoData(info["ArenaCombatInfo"]);
}

void WS_Arena_GetData_Req() { send(MSG_ID::WS_Arena_GetData_Req); }
static Ack got(MSG_ID::WS_Arena_GetData_Ack, [](const Value& ack) {
    kArenaHandler->updateArenaInfoData(ack["RetData"]);
    sendEvent(Event_Update_Arena);
});

// ---- A fight

static void WS_Arena_FightResult_Req(const Value& ack, const qoCombat& battle) {
    // The opponent is taken from the reply that started the fight, so the report names the one who
    // was really fought.
    Value opponent = ack["BattleInfo"]["EnemyBaseInfo"][0];
    reportFight(MSG_ID::WS_Arena_FightResult_Req, battle, {{"PlayerId", opponent["PlayerId"]}, {"ResultInfo", battle.result.resultInfo()}});
}
static CombatMode arenaFight(COMBAT_TYPE_ARENA, WS_Arena_FightResult_Req, [] { showBalance(); });

void WS_Arena_FightStart_Req(Uid opponent) { send(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", opponent}}); }
static Ack started(MSG_ID::WS_Arena_FightStart_Ack, [](const Value& ack) {
    // A repeated reply is dropped before it can start the fight again. If the fight doesn't start,
    // the arena data stays as it was and no event goes out.
    if (isToldAgain(ack["RetData"]) || !arenaFight.start(ack["RetData"])) return;
    updateOwn(ack["RetData"]);
    // Kept now because the settling reply overwrites the rank; afterwards the two can be compared.
    kArenaHandler->oldRank = kArenaHandler->ArenaBaseInfo["Rank"].num();
    sendEvent(Event_Update_Arena);
    sendEvent(Event_ArenaFight_Ack);
});

static Ack settled(MSG_ID::WS_Arena_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    kArenaHandler->IsBestRank = data["IsBestRank"].num();
    kArenaHandler->updateAwardListData(data["AwardList"]);
    kArenaHandler->updateArenaInfoData(data["ArenaInfo"]);
    int awarded = data["AwardList"].find("Type", ECommonAwardType::Arena)["Count"].num();  // which a new line may have brought already
    // This must be worked out before the player's data is updated below, since it subtracts the
    // old wealth. From 500 to 560 the gain is 60. If the 560 had already arrived, the difference
    // would be 0, and the 60 from the award list is used.
    int gain = std::max(toInt(data["Wealth"]["Arena"].real() - g_GameData["Wealth"]["Arena"].real()), awarded);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_Update_Arena);
    g_GameData.set("balanceData", data["ResultInfo"]);
    arenaFight.settled(data, data["AwardList"], data["Result"].num(), gain);
    sendEvent(Event_ArenaFightResultSyn_Ack);
});

// ---- Fights that were

void WS_Arena_RecordList_Req() { send(MSG_ID::WS_Arena_RecordList_Req); }
static Ack listed(MSG_ID::WS_Arena_RecordList_Ack, [](const Value& ack) {
    kArenaHandler->updateRecordListData(ack["RetData"]["RecordList"]);
    sendEvent(Event_ArenaRecord_Ack);
});

// The outcome stands in the list entry and is kept here from the request until the reply starts
// the replay.
static bool replayWon = false;
// Declared ahead because the replay needs this function as its ending, and the function in turn
// settles the replay.
static void endReplay(const Value& ack, const qoCombat&);
static CombatMode replay(COMBAT_TYPE_ARENARECORD, endReplay, [] { showBalance(); });

static void endReplay(const Value& ack, const qoCombat&) {  // nobody waits for its result: it is the one that was
    replay.settled(ack, ack["AwardList"], ack["Result"].num());
    sendEvent(Event_ArenaFightRecordEnd_Ack);
}

void WS_Common_BattleRecord_Req(const Value& record) {
    replayWon = record["Result"].num() == 1;
    send(MSG_ID::WS_Common_BattleRecord_Req, {{"UUID", record["UUID"]}});
}
static Ack replayed(MSG_ID::WS_Common_BattleRecord_Ack, [](const Value& ack) {
    auto stood = [&](const char* side) { return ack["RetData"]["BattleInfo"][side][0]["PlayerId"].whole() == g_Self->getPlayerId(); };
    CombatStart start;  // a fight between others isn't steered
    // The record's result is the player's own, but the replay wants that of the left side. If he
    // stood on the left, it is taken as it is; if he stood on the right, his victory becomes a
    // defeat of the left. For a fight between others it stays unset.
    if (stood("SelfBaseInfo")) start.recordLeftWin = replayWon;
    else if (stood("EnemyBaseInfo")) start.recordLeftWin = !replayWon;
    // The scene is chosen before the start, so that the replay begins in the arena.
    g_CombatSystem.combatSceneId = ArenaScene;
    replay.start(ack["RetData"], start);
});

// ---- Without a fight

void WS_Arena_SaoDang_Req(Uid opponent) { send(MSG_ID::WS_Arena_SaoDang_Req, {{"PlayerId", opponent}}); }
static Ack swept(MSG_ID::WS_Arena_SaoDang_Ack, [](const Value& ack) {
    // The player's data and the arena data are stored first, so that the award window opens over
    // current values.
    g_Self->kDataChange.update(ack);
    updateOwn(ack["RetData"]["SelfArenaInfo"]);
    showPataSaoDangAwardWnd(ack["RetData"]["AwardList"], true);
    sendEvent(Event_Update_Arena);
});

void WS_Arena_Reset_Req() { send(MSG_ID::WS_Arena_Reset_Req); }
static Ack reset(MSG_ID::WS_Arena_Reset_Ack, [](const Value& ack) {
    // A reset touches the combat block alone; rank and the rest of the base block stay as they
    // are.
    kArenaHandler->updateArenaCombatInfoData(ack["RetData"]["ArenaCombatInfo"]);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_Update_Arena);
});

void WS_Arena_Signature_Req(std::string_view declaration) { send(MSG_ID::WS_Arena_Signature_Req, {{"Content", declaration}}); }
static Ack declared(MSG_ID::WS_Arena_Signature_Ack, [](const Value& ack) {
    kArenaHandler->updateArenaBaseInfoData(ack["RetData"]["ArenaBaseInfo"]);
    showBubble("宣言已发布");  // only his opponents see it
});

void WS_Arena_Like_Req(Uid leader) { send(MSG_ID::WS_Arena_Like_Req, {{"PlayerId", leader}}); }
static Ack liked(MSG_ID::WS_Arena_Like_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    updateOwn(ack["RetData"]["SelfArenaInfo"]);
    // The count in the rank list is raised here by one, so the new like shows without asking for
    // the list again. If the list has no first entry yet, there is nothing to raise.
    if (Value leader = kRankHandler->getArenaRankData(1)) leader.set("LikeCount", leader["LikeCount"].num() + 1);
    sendEvent(Event_Update_Arena);
});
