// Against and with the others: the arena, the war of all servers, the mines, friends, and the bosses that many wear down.
#include "Life.h"
#include "base/clock.h"
#include "rules/common/texts.h"
#include "rules/cross/qoCrossServerTables.h"
#include "rules/minewar/qoMineTables.h"
#include <algorithm>

namespace life {

// ---- The arena: first the rival who is proposed, then the highest whom he dares, else the lowest. After a defeat he sweeps one below
// him with what is left.

static bool sweepArena(Life& life, const Value& arena) {
    // Takes the first in the list who stands below him; a larger rank number is a lower place.
    // False means that nobody is below or that the sweep was refused, and then the caller fights
    // on.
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
        // The first fight takes the first of the list. Later the choice moves on while it exceeds
        // his power by more than a tenth: with a power of 100 and rivals of 130, 105 and 90 he
        // picks 105. If all are above 110, the last one remains.
        Value chosen;
        for (Value rival : arena["PlayerList"])
            if (!chosen || (left < most && chosen["FV"].real() > life.power() * Daring))
                chosen = rival["PlayerFormationInfo"]["PlayerTipsInfo"];
        Value started = line.ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", chosen["PlayerId"]}});
        if (!started) break;
        bool won = line.fight(started, {.type = COMBAT_TYPE_ARENA}, MSG_ID::WS_Arena_FightResult_Req);
        life.months.tried("arena", won);
        // The settlement brings the new rank and the new rivals, from which both the sweep and the
        // next choice are made.
        arena = line.settlement["ArenaInfo"];
        // On the last try nothing is left for a sweep. A sweep that succeeds ends the day's
        // fights.
        if (!won && left > 1 && sweepArena(life, arena)) break;
    }
    life.arenaRank = arena["ArenaBaseInfo"]["Rank"].num();
    if (life.arenaRank == 1) life.note("first in the arena");
}

// ---- The war of all servers

static bool boutInWar(Life& life) {
    // Does one thing that suits the present phase and tells whether it was granted. The phase and
    // the counters are read anew each time, so serveInWar can call it until something is refused,
    // even across a change of phase.
    Line& line = life.line;
    using Phase = ECrossServerFightType;
    Value own = line.ask(MSG_ID::WS_CrossServer_GetSelfDetail_Req), counts = own["SelfBaseInfo"], started;
    switch (counts["FightType"].num()) {
    case Phase::Match:
        if (counts["CombatNum"].num() < counts["CombatMaxNum"].num()) {
            Value rival = line.ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"][0]["PlayerBaseInfo"]["PlayerId"];
            started = line.ask(MSG_ID::WS_CrossServer_CombatFightStart_Req, {{"PlayerId", rival}});
            bool won = line.fight(started, {.type = COMBAT_TYPE_CSCOMBAT}, MSG_ID::WS_CrossServer_CombatFightResult_Req);
            // A refused start is no defeat and isn't recorded.
            if (started) life.months.tried("matches", won);
        } else {
            started = line.ask(MSG_ID::WS_CrossServer_MatchFightStart_Req);
            line.fight(started, {.type = COMBAT_TYPE_CSMATCH}, MSG_ID::WS_CrossServer_MatchFightResult_Req);
        }
        return bool(started);
    case Phase::DanRace: {
        // Bouts count from 1, and each state other than None is one already behind him: two of
        // them lead to number 3.
        int bout = 1;
        for (Value state : counts["DanRaceList"]) bout += state.num() != ECrossServerDanRaceState::None;
        started = line.ask(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", bout}});
        line.fight(started, {.type = COMBAT_TYPE_CSDANRACE}, MSG_ID::WS_CrossServer_DanRaceFightResult_Req);
        return bool(started);
    }
    case Phase::LadderRace: {
        constexpr int Breather = 120;
        // The first rival within reach whose FV doesn't exceed his own stays chosen. With 100
        // against 140, 95 and 80 that is 95. If all within reach are above him, the last of them
        // is taken.
        Value weakest;
        for (Value rival : line.ask(MSG_ID::WS_CrossServer_GetLadderList_Req)["LadderList"])
            if (isWithinReach(own["SelfAchieveInfo"]["LadderRank"].num(), rival["Rank"].num()) &&
                (!weakest || weakest["PlayerBaseInfo"]["FV"].real() > line.known["Formation"]["FV"].real()))
                weakest = rival;
        line.wait(Breather);
        started = line.ask(MSG_ID::WS_CrossServer_LadderFightStart_Req,
                           {{"PlayerRank", weakest["Rank"]}, {"PlayerId", weakest["PlayerBaseInfo"]["PlayerId"]}});
        bool won = line.fight(started, {.type = COMBAT_TYPE_CSLADDER}, MSG_ID::WS_CrossServer_LadderFightResult_Req);
        if (started) life.months.tried("ladder", won);
        return bool(started);
    }
    // In every other phase he only confirms. If that is granted, the loop looks at the phase once
    // more.
    default: return bool(line.ask(MSG_ID::WS_CrossServer_DanRaceConfirm_Req));
    }
}

static void serveInWar(Life& life) {
    while (boutInWar(life)) {}
    // Read after the last bout, so that the grade includes it.
    Value own = life.line.ask(MSG_ID::WS_CrossServer_GetSelfDetail_Req)["SelfAchieveInfo"];
    life.months.stands("war of all servers: grade", own["DanGrading"].num());
    life.line.ask(MSG_ID::WS_Office_GetAward_Req);
}

// ---- The mines: he goes for the best point at home, and raids the weakest holders abroad

static int staminaAt(int point) {
    // Points are compared by stamina alone; one that yields anything else counts as 0.
    auto& yield = qoMinenodeTable[point].resOut;
    return yield.type == Type::Tili ? yield.count : 0;
}

static bool hasRoom(const Value& point) { return point["PlayerCount"].num() < MINE_SLOTS && !point["BreakRepairTm"].flag(); }

namespace {
// One who can be attacked: power is what the holders are ordered by, place the finished parameters
// that go unchanged into the request for the fight.
struct Prey {
    double power;
    Value place;
};
}

// Where nothing is free at the richest points he attacks the weakest who holds one. Until he wins he stays at the best that is free.
static void contestMines(Life& life) {
    Line& line = life.line;
    Value mines = line.ask(MSG_ID::WS_MineWar_GetData_Req), home = mines["MineWarBaseInfo"]["OccupyPointId"], points, free;
    // The yield is collected before anything is done that might move him to another point.
    if (home.flag()) line.ask(MSG_ID::WS_MineWar_CollectRes_Req, {{"PointId", home}});
    points = mines["MineWarMapInfo"]["PointList"];
    // Without a point he stands at -1, below even a point that yields 0, so any free one is an
    // improvement.
    int own = home.flag() ? staminaAt(home.num()) : -1, most = 0;
    for (Value point : points) {
        int yield = staminaAt(point["PointId"].num());
        most = std::max(most, yield);
        // Only a higher yield replaces the choice, so the first of equal points stays.
        if (hasRoom(point) && (!free || yield > staminaAt(free["PointId"].num()))) free = point;
    }
    if (own == most) return;
    int best = free ? staminaAt(free["PointId"].num()) : -1;
    std::vector<Prey> holders;
    // Holders are asked for only when none of the richest points is free, since each of those
    // points costs a request.
    for (Value point : points)
        if (Value there = {{"PointId", point["PointId"]}}; best < most && staminaAt(point["PointId"].num()) == most)
            for (Value slot : line.ask(MSG_ID::WS_MineWar_GetPointData_Req, there)["MineWarPointTipsInfo"]["IndexList"])
                if (Value holder = slot["PlayerBaseInfo"])
                    holders.push_back(
                        {holder["FV"].real(), {{"PointId", point["PointId"]}, {"Index", slot["Index"]}, {"PlayerId", holder["PlayerId"]}}});
    if (!holders.empty()) {
        Value started = line.ask(MSG_ID::WS_MineWar_FightStart_Req, std::ranges::min_element(holders, {}, &Prey::power)->place);
        bool won = line.fight(started, {.type = COMBAT_TYPE_MINEWAR}, MSG_ID::WS_MineWar_FightResult_Req);
        if (started) life.months.tried("mines", won);
        if (won) return;
    }
    // He moves only to gain: with 20 now, 30 free and 50 held by others, a lost fight leads to the
    // 30. Because best must exceed at least -1, free is sure to name a point here.
    if (best > own) line.ask(MSG_ID::WS_MineWar_OccupyEmptyPoint_Req, {{"PointId", free["PointId"]}});
}

// Only looks and records: free slots at the richest mines, and whether a legion war is on or near.
void lookAround(Life& life) {
    constexpr int Hour = 3600, Capital = 13;
    Line& line = life.line;
    if (life.isOpen(EFuncType::MineWar)) {
        bool capital = false, best = false;
        // Only points that yield as much stamina as the capital matter. One with room is enough to
        // set the answer for its group.
        for (Value point : line.ask(MSG_ID::WS_MineWar_GetData_Req)["MineWarMapInfo"]["PointList"])
            if (int id = point["PointId"].num(); staminaAt(id) == staminaAt(Capital)) (id == Capital ? capital : best) |= hasRoom(point);
        life.months.asked("mines: a free slot in the capital", capital);
        life.months.asked("mines: a free slot at the richest others", best);
    }
    if (Value war = line.ask(MSG_ID::WS_LegionWar_GetBaseInfo_Req); war && life.isOpen(EFuncType::Legion)) {
        double now = double(deviceTime());
        // Holds when the war begins within the hour or is under way. At 1000, a war from 4000 to
        // 8000 counts, as 4000 is below 4600.
        bool goesOn = war["FightStartTm"].real() < now + Hour && war["FightEndTm"].real() > now;
        life.months.asked("legion war: he could fight within the hour", goesOn && war["ApplyForceId"].flag());
    }
}

static std::vector<Prey> weakestAbroad(Line& line) {
    std::vector<Prey> all;
    for (Value server : line.ask(MSG_ID::WS_MineWar_ServerList_Req)["ServerList"]) {
        // His own server is left out, and so is every one where an attack costs more than 1.
        if (server["SelfServer"].flag() || server["AttackCost"].num() > 1) continue;
        Value there = {{"ServerId", server["ServerId"]}};
        for (Value point : line.ask(MSG_ID::WS_MineWar_CrossServerData_Req, there)["TargetServerMapInfo"]["PointList"]) {
            if (!point["PlayerCount"].flag() || !point["FightState"].flag()) continue;
            Value place = {{"ServerId", server["ServerId"]}, {"PointId", point["PointId"]}};
            Value holders = line.ask(MSG_ID::WS_MineWar_CrossServerPointData_Req, place)["TargetServerPointTipsInfo"]["IndexList"];
            // The first in the list of holders stands for the whole point; his FV decides its
            // place in the order.
            all.push_back({holders[0]["PlayerBaseInfo"]["FV"].real(), place});
        }
    }
    std::ranges::stable_sort(all, {}, &Prey::power);
    return all;
}

// For an hour, or until a further attempt costs as much as a victory brings.
void raidAbroad(Life& life) {
    constexpr int Hour = 3600, Breather = 300, Prize = 20;
    Line& line = life.line;
    // The check works on the local time of day, hence the zone added to the device's clock.
    auto isTime = [] { return isRaidTime(SprintfHHMMSS(double(deviceTime() + deviceZone()))); };
    if (!life.isOpen(EFuncType::CrossServerMineWar) || !isTime()) return;
    double end = double(deviceTime()) + Hour;
    for (auto& prey : weakestAbroad(line)) {
        // Asked again before each attack, for attempts, price and his own point may have changed
        // during the last fight and the wait. Without a point of his own he stops.
        Value own = line.ask(MSG_ID::WS_MineWar_GetData_Req)["MineWarBaseInfo"];
        if (!isTime() || double(deviceTime()) > end || !own["OccupyPointId"].flag()) return;
        // With no attempts left he buys one below a price of 20; at 20 or after a refusal the raid
        // ends.
        if (!own["AttackNum"].flag() && (own["BuyCost"].num() >= Prize || !line.ask(MSG_ID::WS_MineWar_BuyCount_Req))) return;
        line.fight(line.ask(MSG_ID::WS_MineWar_CrossServerFightStart_Req, prey.place), {.type = COMBAT_TYPE_MINEWAR},
                   MSG_ID::WS_MineWar_CrossServerFightResult_Req);
        line.wait(Breather);
    }
}

// ---- Friends and bosses

static void visitFriends(Line& line) {
    constexpr int Enough = 15;
    // Fetched before the applications, so the first friend used below is one he already had.
    Value friends = line.ask(MSG_ID::WS_Friends_GetData_Req)["FriendsList"];
    if (friends.size() < Enough)
        for (Value stranger : line.ask(MSG_ID::WS_Friends_Recommend_Req)["RecommendList"])
            line.ask(MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", stranger["PlayerId"]}});
    line.ask(MSG_ID::WS_Friends_GiveTiliAll_Req);
    line.ask(MSG_ID::WS_Friends_GetTiliAll_Req);
    Value first = friends[0]["PlayerBaseInfo"]["PlayerId"];
    line.ask(MSG_ID::WS_Friends_Action_Req, {{"PlayerId", first}, {"ActionType", 1}});
    // He fights the friend only while line.battles has no entry for this kind of result.
    if (!line.battles.contains(MSG_ID::WS_Friends_FightResult_Req))
        line.fight(line.ask(MSG_ID::WS_Friends_FightStart_Req, {{"PlayerId", first}}), {.type = COMBAT_TYPE_FRIEND},
                   MSG_ID::WS_Friends_FightResult_Req, {{"PlayerId", first}});
}

static void huntFriendsBoss(Line& line) {
    Value boss = line.ask(MSG_ID::WS_FriendsBoss_GetInfo_Req)["BossInfo"]["BossList"][0];
    // Ends when the boss has no health left or his fights are used up. Both are read from the
    // latest settlement, without which the loop would judge by old numbers.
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

// Once a week he also pays for it: for inspiration from the second blow on, and for one more.
static void huntWorldBoss(Life& life) {
    constexpr int Week = 7, Inspiration = 50;
    Line& line = life.line;
    Value hunt = line.ask(MSG_ID::WS_WorldBoss_GetInfo_Req);
    // On every seventh day, if he can spare 250 diamonds. buys is kept apart from pays because the
    // extra blow is bought once, while inspiration may be renewed.
    bool pays = life.day % Week == 0 && life.canSpare({Type::Diamond, 0, 5 * Inspiration}), buys = pays;
    // plain is the damage of his first blow, and 0 until there is one. He isn't inspired before
    // that, so the first blow gives the measure for the inspired ones.
    for (double plain = 0;;) {
        if (pays && plain && !hunt["BuffList"].size())
            if (Value inspired = line.ask(MSG_ID::WS_WorldBoss_Inspire_Req)) hunt = inspired;
        Value started = line.ask(MSG_ID::WS_WorldBoss_StartFight_Req);
        // exchange clears buys before the purchase is even asked for, so a second refused start
        // always leaves the loop.
        if (!started && std::exchange(buys, false) && line.ask(MSG_ID::WS_WorldBoss_BuyFightTimes_Req)) continue;
        if (!started) return;
        // Both this and the damage so far are noted before the fight, because the settlement then
        // replaces hunt.
        bool inspired = hunt["BuffList"].size();
        double before = hunt["SelfInfo"]["HurtHp"].real();
        line.fight(started, {.type = COMBAT_TYPE_WORLDBOSS, .bossHpPercent = hunt["BossInfo"]["HpPercent"].real()},
                   MSG_ID::WS_WorldBoss_FightResult_Req);
        hunt = line.settlement;
        // HurtHp is a running total. If it goes from 1000 to 2500 the blow did 1500, which is 150
        // percent of a first blow of 1000.
        double hurt = hunt["SelfInfo"]["HurtHp"].real() - before;
        if (!plain) plain = hurt;
        else if (inspired) life.months.averaged("world boss: an inspired blow, in percent of the first", 100 * hurt / plain);
    }
}

// The daily round among others, each part only if it is open. raidAbroad and lookAround aren't
// part of it and are called on their own.
void meetRivals(Life& life) {
    if (life.isOpen(EFuncType::Friends)) visitFriends(life.line);
    if (life.isOpen(EFuncType::Arena)) contestArena(life);
    if (life.isOpen(EFuncType::FriendsBoss)) huntFriendsBoss(life.line);
    if (life.isOpen(EFuncType::WorldBoss)) huntWorldBoss(life);
    if (life.isOpen(EFuncType::CrossServer)) serveInWar(life);
    if (life.isOpen(EFuncType::MineWar)) contestMines(life);
}

}
