/*
 * Carries the talk with the server about the legion war: its calendar, map, moves, standings and
 * fights. Answers are stored in the shared war handler, and for the map and the battlefield a flag
 * set by the request decides whether the answer also opens a window. Sign-up, result and map open
 * only if makeWay agrees, while their data is stored either way. A fight is held when its start
 * arrives, begun by a later call, reported by its CombatMode and settled by the answer to the
 * report; a heartbeat accompanies it.
 */
#include "msg_LegionWar.h"
#include "base/clock.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/legion/legion.h"
#include "features/worldmap/worldmap.h"
#include "legionwar.h"
#include "qoLegionWarHandler.h"
#include "rules/legionwar/qoWarTables.h"
#include "rules/protocol/signature.h"
#include "warDisplay.h"
#include <optional>
#include <utility>

static auto& war = kLegionWarHandler;

static bool makeWay() {  // not while he fights: what he has asked for before would cover that
    if (g_CombatSystem.isFighting()) return false;
    hideWorld();
    hideLegionScene();
    return true;
}

// ---- The calendar

static void takeSignUps(const Value& ack) {
    // This flag makes untold open the war again after a mishap, so an answer that did arrive must
    // take it back.
    war->goesOn = false;
    war->updateLegionWarBaseInfo(ack["RetData"]["LegionWarBaseInfo"]);
    war->forceApplyList = ack["RetData"]["ForceApplyList"];
}

void WS_LegionWar_Apply_Req(int force) { send(MSG_ID::WS_LegionWar_Apply_Req, {{"ForceId", force}}); }
static Ack applied(MSG_ID::WS_LegionWar_Apply_Ack, [](const Value& ack) {
    takeSignUps(ack);
    showBubble("恭喜您已成功报名，参与本轮军团战争夺！");
});

void refreshLegionWar() { WS_LegionWar_GetBaseInfo_Req(WarAsker::Grounds); }
void WS_LegionWar_GetBaseInfo_Req(int asker) { send(MSG_ID::WS_LegionWar_GetBaseInfo_Req, {{"test", asker}}); }
static Ack calendar(MSG_ID::WS_LegionWar_GetBaseInfo_Ack, [](const Value& ack) { war->updateLegionWarBaseInfo(ack["RetData"]); });

void WS_LegionWar_ApplyList_Req() { send(MSG_ID::WS_LegionWar_ApplyList_Req); }
static Ack signUps(MSG_ID::WS_LegionWar_ApplyList_Ack, [](const Value& ack) {
    takeSignUps(ack);
    if (makeWay()) showLegionWarJoinWnd();
});

void WS_LegionWar_ResultInfo_Req() {
    // The answer opens the result whether or not this is set. The flag is for untold, which
    // repeats the request if a mishap comes before the answer.
    war->openResultWnd = true;
    send(MSG_ID::WS_LegionWar_ResultInfo_Req);
}
static Ack outcome(MSG_ID::WS_LegionWar_ResultInfo_Ack, [](const Value& ack) {
    war->openResultWnd = war->goesOn = false;
    war->updateResultInfoData(ack["RetData"]);
    if (makeWay()) showLegionWarResultWnd();
});
static Mishap untold([](Mishap::Kind kind) {  // the map has closed for it, or the calendar for what has begun
    // Both flags are cleared before the checks below, so that a mishap which leads to nothing does
    // not leave a wish behind for a later one. If both were set, only the result is asked for.
    bool ended = std::exchange(war->openResultWnd, false), begun = std::exchange(war->goesOn, false);
    if (kind != Mishap::NewLine || !g_Self->hasLegion()) return;
    if (ended) WS_LegionWar_ResultInfo_Req();
    else if (begun) openLegionWar();
});

// ---- The map

void askLegionWarMap() {
    // Decided by the base info held now, not by a fresh answer: without an ApplyForceId he gets
    // the map of one who looks on.
    if (warBaseInfo()["ApplyForceId"].flag()) WS_LegionWar_GetDetail_Req(true);
    else WS_LegionWar_MapInfo_Req(true);
}

void WS_LegionWar_MapInfo_Req(bool open) {
    // The latest request decides: one sent without open, while an opening one is still unanswered,
    // takes the wish for the window back.
    war->openMapWnd = open;
    send(MSG_ID::WS_LegionWar_MapInfo_Req, {}, Quietly);
}
static Ack mapped(MSG_ID::WS_LegionWar_MapInfo_Ack, [](const Value& ack) {
    war->LegionWarMapInfo = ack["RetData"];
    war->goesOn = false;
    // The exchange must stand before makeWay, so that the wish is used up even if a fight forbids
    // the window. Otherwise a later quiet refresh would open the map unasked.
    if (std::exchange(war->openMapWnd, false) && makeWay()) showLegionWarForceWnd(false);
});

void WS_LegionWar_GetDetail_Req(bool open) {
    war->openForceWnd = open;
    send(MSG_ID::WS_LegionWar_GetDetail_Req);
}
static Ack detailed(MSG_ID::WS_LegionWar_GetDetail_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // Base info, detail and map come in one answer and are all stored before the window opens, so
    // it never starts from a mixture of old and new.
    war->updateLegionWarBaseInfo(data["LegionWarBaseInfo"]);
    war->updateLegionWarDetail(data);
    war->LegionWarMapInfo = data["LegionWarMapInfo"];
    war->goesOn = false;
    if (std::exchange(war->openForceWnd, false) && makeWay()) showLegionWarForceWnd(true);
});

void WS_LegionWar_PointTipsInfo_Req(int point) { send(MSG_ID::WS_LegionWar_PointTipsInfo_Req, {{"PointId", point}}); }
static Ack tips(MSG_ID::WS_LegionWar_PointTipsInfo_Ack, [](const Value& ack) { war->PointTipsInfo = ack["RetData"]; });

// ---- What he does there

static void takeDetail(const Value& ack) { war->updateLegionWarDetail(ack["RetData"]); }

// For the acts that can also change what the player owns: those changes are taken from the whole
// answer. The war's detail lies one level deeper here than in takeDetail.
static void takeChanges(const Value& ack) {
    g_Self->kDataChange.update(ack);
    war->updateLegionWarDetail(ack["RetData"]["LegionWarDetail"]);
}

void WS_LegionWar_MarkPoint_Req(int point) { send(MSG_ID::WS_LegionWar_MarkPoint_Req, {{"PointId", point}}); }
static Ack marked(MSG_ID::WS_LegionWar_MarkPoint_Ack, takeDetail);

void WS_LegionWar_Move_Req(int point) { send(MSG_ID::WS_LegionWar_Move_Req, {{"PointId", point}}); }
static Ack moved(MSG_ID::WS_LegionWar_Move_Ack, takeDetail);

void WS_LegionWar_ResGain_Req() { send(MSG_ID::WS_LegionWar_ResGain_Req); }
static Ack gathered(MSG_ID::WS_LegionWar_ResGain_Ack, takeChanges);

void WS_LegionWar_BackCity_Req() { send(MSG_ID::WS_LegionWar_BackCity_Req); }
static Ack home(MSG_ID::WS_LegionWar_BackCity_Ack, takeChanges);

// The choice travels as a number: 1 completes the rest for the price, 0 breaks it off.
void WS_LegionWar_CancelBackCity_Req(bool diamond) { send(MSG_ID::WS_LegionWar_CancelBackCity_Req, {{"Diamond", int(diamond)}}); }
static Ack rested(MSG_ID::WS_LegionWar_CancelBackCity_Ack, takeChanges);

void WS_LegionWar_AchieveAward_Req(int achievement) { send(MSG_ID::WS_LegionWar_AchieveAward_Req, {{"AchieveId", achievement}}); }
static Ack achieved(MSG_ID::WS_LegionWar_AchieveAward_Ack, takeChanges);

// ---- Standings and logs

void WS_LegionWar_LegionRank_Req() { send(MSG_ID::WS_LegionWar_LegionRank_Req); }
static Ack legionRanks(MSG_ID::WS_LegionWar_LegionRank_Ack, [](const Value& ack) { war->updateLegionRankData(ack["RetData"]); });

void WS_LegionWar_SelfRank_Req(ELegionWarRankType type) { send(MSG_ID::WS_LegionWar_SelfRank_Req, {{"RankType", type}}); }
static Ack playerRanks(MSG_ID::WS_LegionWar_SelfRank_Ack, [](const Value& ack) { war->updateSelfRankData(ack["RetData"]); });

void WS_LegionWar_LogData_Req(ELegionWarLogType type) { send(MSG_ID::WS_LegionWar_LogData_Req, {{"LogType", type}}); }
static Ack logs(MSG_ID::WS_LegionWar_LogData_Ack, [](const Value& ack) { war->updateWarLogData(ack["RetData"]); });

// ---- Fights

void askLegionWarPoint() {
    if (!g_Self->hasLegion()) return;
    if (war->selfInfo()) WS_LegionWar_GetPointDetail_Req(true);
    else openLegionWar();  // he has slept over the end of the war in which he fought
}
void WS_LegionWar_GetPointDetail_Req(bool open) {
    // Works like the flags of the map, but unanswered below also reads it, to ask again after a
    // new line.
    war->openBattleWnd = open;
    send(MSG_ID::WS_LegionWar_GetPointDetail_Req, {}, Quietly);
}
static Ack field(MSG_ID::WS_LegionWar_GetPointDetail_Ack, [](const Value& ack) {
    war->updateLegionWarPointDetail(ack["RetData"]);
    if (std::exchange(war->openBattleWnd, false)) showLegionWarBattleFieldWnd();
});
static Mishap unanswered([](Mishap::Kind kind) {
    // The exchange comes first, so any mishap ends the wait, though only a new line asks again.
    // That goes through askLegionWarPoint rather than the bare request, because by then he may
    // have no legion or no part in a war.
    if (std::exchange(war->openBattleWnd, false) && kind == Mishap::NewLine) askLegionWarPoint();
});

static void WS_LegionWar_FightResult_Req(const Value& start, const qoCombat& battle) {
    reportFight(MSG_ID::WS_LegionWar_FightResult_Req, battle,
                {{"PlayerId", start["PlayerId"]}, {"ResultInfo", battle.result.resultInfo()}});
}

static void WS_LegionWar_BossFightResult_Req(const Value& start, const qoCombat& battle) {
    // The two sides give different figures: the Right one, the boss, the percent of health he has
    // left, and the Left one the damage done and its energy.
    auto& own = battle.getCombatPlayer(ForceType::Left);
    sendSigned(MSG_ID::WS_LegionWar_BossFightResult_Req,
               {{"BossId", start["BossId"]},
                {"HpPercent", battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent()},
                {"HurtHp", own.getBigBossHitHpStat()},
                {"RandomSeed", start["BattleInfo"]["RandomSeed"]},
                {"Energy", own.legend.getEnergy()}});
}

// The heartbeat knows a war fight by the addresses of these two objects, so each must remain the
// single mode of its kind.
static CombatMode playerFight(COMBAT_TYPE_LEGIONBATTLE, WS_LegionWar_FightResult_Req, showLegionWarBalance, askLegionWarPoint);
static CombatMode bossFight(COMBAT_TYPE_LEGIONWARBOSS, WS_LegionWar_BossFightResult_Req, showLegionWarBossBalance, askLegionWarPoint);

// The same start serves twice: here it gives the scene, and later, as the ack kept by the combat
// system, the point named in each heartbeat.
static int pointOf(const Value& start) { return start["LegionWarPointDetail"]["PointTipsInfo"]["PointBaseInfo"]["PointId"].num(); }

static void begin(CombatMode& mode, const Value& start) {
    CombatStart more;
    // A boss for whom a percent is told enters with that much health. Without one the default of
    // CombatStart stands, as it does against a player.
    if (Value left = start["LegionWarPointDetail"]["BossInfo"]["HpPercent"]) more.bossHpPercent = left.real();
    // Set before the start, so that the battle opens on the scene of the point fought for.
    g_CombatSystem.combatSceneId = qoWarMapPointTable[pointOf(start)].sceneId;
    mode.start(start, more);
}
void startLegionWarBattle() { begin(playerFight, war->warFightStartAckData); }
void startLegionWarBossBattle() { begin(bossFight, war->warFightBossStartAckData); }

static void takeDetails(const Value& data) {
    war->updateLegionWarDetail(data["LegionWarDetail"]);
    war->updateLegionWarPointDetail(data["LegionWarPointDetail"]);
}

static void takeStart(const Value& data, bool boss) {
    if (g_CombatSystem.isFighting() || isToldAgain(data)) return;
    // The signature is worked out again from BattleInfo and compared with the one sent along. If
    // they differ, nothing is stored and no event goes out, so a start held earlier stays as it
    // was.
    if (fightReqAckSign(data["BattleInfo"]) != data["BattleInfo"]["Sign"].text()) return showBubble("战斗数据校验失败");
    // One start is held at a time: filling one field empties the other. With boss true the
    // player's start becomes an empty Value and the boss's takes the data.
    war->warFightStartAckData = boss ? Value() : data;
    war->warFightBossStartAckData = boss ? data : Value();
    takeDetails(data);
    // Last of all, since a listener may begin the battle at once and needs the start and the
    // details in place.
    sendEvent(boss ? Event_War_FightBossStart_Ack : Event_LegionWar_FightStart_Ack);
}

void WS_LegionWar_FightStart_Req() { send(MSG_ID::WS_LegionWar_FightStart_Req); }
static Ack started(MSG_ID::WS_LegionWar_FightStart_Ack, [](const Value& ack) { takeStart(ack["RetData"], false); });
// The same request brings either a player or the boss, so this answer names the request it belongs
// to, having none of its own name.
static Ack bossStarted(MSG_ID::WS_LegionWar_BossFightStart_Ack, MSG_ID::WS_LegionWar_FightStart_Req, [](const Value& ack) {
    takeStart(ack["RetData"], true);
});

static void settle(CombatMode& mode, const Value& ack) {
    // The new state comes before settled, so that what the mode shows next does not read the old
    // one.
    takeDetails(ack["RetData"]);
    mode.settled(ack);
}
static Ack ended(MSG_ID::WS_LegionWar_FightResult_Ack, [](const Value& ack) { settle(playerFight, ack); });
static Ack bossEnded(MSG_ID::WS_LegionWar_BossFightResult_Ack, [](const Value& ack) {
    // Kept apart from the details, and set before settle for the same reason as they are.
    war->HurtHp = ack["RetData"]["HurtHp"].real();
    settle(bossFight, ack);
});

// While a fight runs the server is told so, and keeps the two who fight for each other.
namespace {
struct Heartbeat {
    void onFrameUpdate(double) {
        constexpr int Milliseconds = 5000;
        auto& combat = g_CombatSystem;
        // With no battle, or one of another mode, the last beat is forgotten, so the next war
        // fight sends its first at once instead of waiting out an old interval.
        if (!combat.battle || (combat.mode != &playerFight && combat.mode != &bossFight)) return last.reset();
        // A pause or a battle not yet opened sends nothing but keeps the time of the last beat.
        // After a beat at 10000 ms, a frame at 15000 is still too early, as the difference must
        // exceed 5000; one at 15001 sends.
        if (!combat.battle->isOpened() || combat.isPause() || (last && millisecondNow() - *last <= Milliseconds)) return;
        last = millisecondNow();
        // Just one of the two opponents' ids is filled in; the other goes out as 0.
        bool boss = combat.mode == &bossFight;
        send(MSG_ID::WS_LegionWar_FightingHeartBeat_Req,
             {{"PointId", pointOf(combat.ack)},
              {"PlayerId", boss ? 0 : combat.ack["PlayerId"].whole()},
              {"BossId", boss ? combat.ack["BossId"].num() : 0}},
             Quietly);
    }
    // Empty until the first beat of a fight, which is then due at once.
    std::optional<int64_t> last;
};
}
static Handler<Heartbeat> heartbeat;
static Ack beaten(MSG_ID::WS_LegionWar_FightingHeartBeat_Ack, [](const Value&) {});
