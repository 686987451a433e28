// Against and with the others: the arena, the war of all servers, the mines, friends, and the bosses that many wear down.
#include "Life.h"
#include "rules/cross/qoCrossServerTables.h"
#include <algorithm>

namespace life {

// ---- The arena: first the rival who is proposed, then the highest whom he dares, else the lowest. After a defeat he sweeps one below
// him with what is left.

static bool sweepArena(Life& life, const Value& arena) {
    for (Value rival : arena["PlayerList"]) {
        Value info = rival["PlayerFormationInfo"]["PlayerTipsInfo"];
        if (info["Rank"].num() <= arena["ArenaBaseInfo"]["Rank"].num()) continue;
        if (!life.line.ask(MSG_ID::WS_Arena_SaoDang_Req, {{"PlayerId", info["PlayerId"]}})) return false;
        life.note("an arena sweep");
        return true;
    }
    return false;
}

static void contestArena(Life& life) {
    constexpr double Daring = 1.1;
    Line& line = life.line;
    Value arena = line.ask(MSG_ID::WS_Arena_GetData_Req);
    int most = arena["ArenaCombatInfo"]["MaxCombatCount"].num();
    for (int left = most; left > 0; left--) {
        Value chosen;
        for (Value rival : arena["PlayerList"])
            if (!chosen || (left < most && chosen["FV"].real() > life.power() * Daring))
                chosen = rival["PlayerFormationInfo"]["PlayerTipsInfo"];
        Value started = line.ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", chosen["PlayerId"]}});
        if (!started) break;
        bool won = line.fight(started, {.type = COMBAT_TYPE_ARENA}, MSG_ID::WS_Arena_FightResult_Req);
        life.tries(Contest::Arena, won);
        arena = line.settlement["ArenaInfo"];
        if (!won && left > 1 && sweepArena(life, arena)) break;
    }
    life.arenaRank = arena["ArenaBaseInfo"]["Rank"].num();
    if (life.arenaRank == 1) life.note("first in the arena");
}

// ---- The war of all servers

static bool boutInWar(Life& life) {
    Line& line = life.line;
    using Phase = ECrossServerFightType;
    Value own = line.ask(MSG_ID::WS_CrossServer_GetSelfDetail_Req), counts = own["SelfBaseInfo"], started;
    switch (counts["FightType"].num()) {
    case Phase::Match:
        if (counts["CombatNum"].num() < counts["CombatMaxNum"].num()) {
            Value rival = line.ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"][0]["PlayerBaseInfo"]["PlayerId"];
            started = line.ask(MSG_ID::WS_CrossServer_CombatFightStart_Req, {{"PlayerId", rival}});
            bool won = line.fight(started, {.type = COMBAT_TYPE_CSCOMBAT}, MSG_ID::WS_CrossServer_CombatFightResult_Req);
            if (started) life.tries(Contest::Matches, won);
        } else {
            started = line.ask(MSG_ID::WS_CrossServer_MatchFightStart_Req);
            line.fight(started, {.type = COMBAT_TYPE_CSMATCH}, MSG_ID::WS_CrossServer_MatchFightResult_Req);
        }
        return bool(started);
    case Phase::DanRace: {
        int bout = 1;
        for (Value state : counts["DanRaceList"]) bout += state.num() != ECrossServerDanRaceState::None;
        started = line.ask(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", bout}});
        line.fight(started, {.type = COMBAT_TYPE_CSDANRACE}, MSG_ID::WS_CrossServer_DanRaceFightResult_Req);
        return bool(started);
    }
    case Phase::LadderRace: {
        constexpr int Breather = 120;
        Value weakest;
        for (Value rival : line.ask(MSG_ID::WS_CrossServer_GetLadderList_Req)["LadderList"])
            if (isWithinReach(own["SelfAchieveInfo"]["LadderRank"].num(), rival["Rank"].num()) &&
                (!weakest || weakest["PlayerBaseInfo"]["FV"].real() > line.known["Formation"]["FV"].real()))
                weakest = rival;
        line.wait(Breather);
        started = line.ask(MSG_ID::WS_CrossServer_LadderFightStart_Req,
                           {{"PlayerRank", weakest["Rank"]}, {"PlayerId", weakest["PlayerBaseInfo"]["PlayerId"]}});
        bool won = line.fight(started, {.type = COMBAT_TYPE_CSLADDER}, MSG_ID::WS_CrossServer_LadderFightResult_Req);
        if (started) life.tries(Contest::Ladder, won);
        return bool(started);
    }
    default: return bool(line.ask(MSG_ID::WS_CrossServer_DanRaceConfirm_Req));
    }
}

static void serveInWar(Life& life) {
    while (boutInWar(life)) {}
    life.line.ask(MSG_ID::WS_Office_GetAward_Req);
}

// ---- The mines: each day he fights for a better point at home, and raids one abroad

static void contestMines(Life& life) {
    constexpr int Points = 25, Servers = 20, Breather = 300;
    Line& line = life.line;
    int home = line.ask(MSG_ID::WS_MineWar_GetData_Req)["MineWarBaseInfo"]["OccupyPointId"].num(), point = 1 + life.day % Points;
    if (home) line.ask(MSG_ID::WS_MineWar_CollectRes_Req, {{"PointId", home}});
    Value holder =
        line.ask(MSG_ID::WS_MineWar_GetPointData_Req, {{"PointId", point}})["MineWarPointTipsInfo"]["IndexList"][0]["PlayerBaseInfo"];
    if (holder)
        line.fight(line.ask(MSG_ID::WS_MineWar_FightStart_Req, {{"PointId", point}, {"Index", 1}, {"PlayerId", holder["PlayerId"]}}),
                   {.type = COMBAT_TYPE_MINEWAR}, MSG_ID::WS_MineWar_FightResult_Req);
    else if (!home) line.ask(MSG_ID::WS_MineWar_OccupyEmptyPoint_Req, {{"PointId", point}});
    if (!life.isOpen(EFuncType::CrossServerMineWar)) return;
    line.wait(Breather);
    int server = 2 + life.day % (Servers - 1);
    for (Value abroad : line.ask(MSG_ID::WS_MineWar_CrossServerData_Req, {{"ServerId", server}})["TargetServerMapInfo"]["PointList"])
        if (abroad["PlayerCount"].flag() && abroad["FightState"].flag()) {
            line.fight(line.ask(MSG_ID::WS_MineWar_CrossServerFightStart_Req, {{"ServerId", server}, {"PointId", abroad["PointId"]}}),
                       {.type = COMBAT_TYPE_MINEWAR}, MSG_ID::WS_MineWar_CrossServerFightResult_Req);
            return;
        }
}

// ---- Friends and bosses

static void visitFriends(Line& line) {
    constexpr int Enough = 15;
    Value friends = line.ask(MSG_ID::WS_Friends_GetData_Req)["FriendsList"];
    if (friends.size() < Enough)
        for (Value stranger : line.ask(MSG_ID::WS_Friends_Recommend_Req)["RecommendList"])
            line.ask(MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", stranger["PlayerId"]}});
    line.ask(MSG_ID::WS_Friends_GiveTiliAll_Req);
    line.ask(MSG_ID::WS_Friends_GetTiliAll_Req);
    Value first = friends[0]["PlayerBaseInfo"]["PlayerId"];
    line.ask(MSG_ID::WS_Friends_Action_Req, {{"PlayerId", first}, {"ActionType", 1}});
    if (!line.battles.contains(MSG_ID::WS_Friends_FightResult_Req))
        line.fight(line.ask(MSG_ID::WS_Friends_FightStart_Req, {{"PlayerId", first}}), {.type = COMBAT_TYPE_FRIEND},
                   MSG_ID::WS_Friends_FightResult_Req, {{"PlayerId", first}});
}

static void huntFriendsBoss(Line& line) {
    Value boss = line.ask(MSG_ID::WS_FriendsBoss_GetInfo_Req)["BossInfo"]["BossList"][0];
    while (boss["HpPercent"].flag() && boss["FightCount"].num() < boss["TotalFightCount"].num()) {
        Value started =
            line.ask(MSG_ID::WS_FriendsBoss_FightStart_Req, {{"BossRoleId", boss["BossRoleId"]}, {"LevelIndex", boss["BossDegree"]}});
        if (!started) return;
        line.fight(started,
                   {.type = COMBAT_TYPE_FRIENDBOSS, .bossHpPercent = boss["HpPercent"].real(), .bossDegree = boss["BossDegree"].num()},
                   MSG_ID::WS_FriendsBoss_FightResult_Req);
        boss = line.settlement["BossInfo"];
    }
}

static void huntWorldBoss(Line& line) {
    Value hunt = line.ask(MSG_ID::WS_WorldBoss_GetInfo_Req);
    while (Value started = line.ask(MSG_ID::WS_WorldBoss_StartFight_Req)) {
        line.fight(started, {.type = COMBAT_TYPE_WORLDBOSS, .bossHpPercent = hunt["BossInfo"]["HpPercent"].real()},
                   MSG_ID::WS_WorldBoss_FightResult_Req);
        hunt = line.settlement;
    }
}

void meetRivals(Life& life) {
    if (life.isOpen(EFuncType::Friends)) visitFriends(life.line);
    if (life.isOpen(EFuncType::Arena)) contestArena(life);
    if (life.isOpen(EFuncType::FriendsBoss)) huntFriendsBoss(life.line);
    if (life.isOpen(EFuncType::WorldBoss)) huntWorldBoss(life.line);
    if (life.isOpen(EFuncType::CrossServer)) serveInWar(life);
    if (life.isOpen(EFuncType::MineWar)) contestMines(life);
}

}
