// His legion: its gifts, its bosses, its disputes and, once a week, its war.
#include "Life.h"
#include "base/clock.h"
#include "rules/legionwar/qoWarTables.h"
#include <algorithm>
#include <fmt/format.h>

namespace life {

static void huntBosses(Life& life) {
    Line& line = life.line;
    Value bosses = line.ask(MSG_ID::WS_LegionBoss_GetInfo_Req)["BossInfoList"];
    // Searches the newest list after every fight, so a boss who survives is found again with the
    // health he has left. A refused start ends the hunt, and the awards below are read from the
    // last list received.
    while (Value boss = bosses.find("State", ELegionBossState::Fighting)) {
        Value started = line.ask(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", boss["BossId"]}});
        if (!started) break;
        if (line.fight(started, {.type = COMBAT_TYPE_LEGIONBOSS, .bossHpPercent = boss["LeftHp"].real()},
                       MSG_ID::WS_LegionBoss_FightResult_Req))
            life.note(fmt::format("legion boss {}", boss["BossId"].num()));
        bosses = line.settlement["BossInfoList"];
    }
    for (Value boss : bosses)
        if (boss["AwardState"].num() == 1) line.ask(MSG_ID::WS_LegionBoss_GetAward_Req, {{"BossId", boss["BossId"]}});
}

// Has no count of its own: the start being refused is what ends it. The pause follows every fight,
// won or lost.
static void fightWhileHeMay(Line& line, MSG_ID start, CombatType type, MSG_ID report) {
    constexpr int Breather = 30;
    while (Value started = line.ask(start)) {
        line.fight(started, {.type = type}, report);
        line.wait(Breather);
    }
}

// ---- A legion of his own, which anybody may join

void leadLegion(Life& life) {
    constexpr int Badge = 1005;
    Line& line = life.line;
    if (!life.isOpen(EFuncType::Legion)) return;
    // Tried at every call, but the terms of entry are set only after an accepted founding: from
    // level 1 and without confirmation.
    if (line.ask(MSG_ID::WS_Legion_Create_Req, {{"LegionName", "白手起家"}, {"IconId", Badge}})) {
        line.ask(MSG_ID::WS_LegionManage_JoinSet_Req, {{"LimitLvl", 1}, {"Confirm", 0}});
        life.note("a legion of his own");
    }
    Value roster = line.ask(MSG_ID::WS_Legion_GetMembers_Req);
    // Only an empty seat is filled, by the second in the member list.
    if (!roster["ManagerInfo"]["Adviser"].size())  // who signs it up for the war while he is away
        line.ask(MSG_ID::WS_LegionManage_OfficeSet_Req,
                 {{"PlayerId", roster["MemberList"][1]["PlayerBaseInfo"]["PlayerId"]}, {"Office", ELegionOffice::Adviser}});
    // The side changes with the day: odd days ask for red, even days for blue.
    line.ask(MSG_ID::WS_LegionWar_Apply_Req, {{"ForceId", life.day % 2 ? RedForce : BlueForce}});
}

// ---- The contest for the throne, which ends each Saturday night

static void followRace(Life& life) {
    constexpr int Day = 24 * 3600;
    Line& line = life.line;
    Value detail = line.ask(MSG_ID::WS_ForKing_GetDetail_Req), race = detail["CrossServerForKingMapInfo"];
    if (Value last = line.ask(MSG_ID::WS_ForKing_WinResult_Req)["ServerId"])
        life.months.asked("throne: his server had won the last contest", last == race["SelfServer"]["ServerId"]);
    // With 30 hours to go he leaves, with 5 he looks for his rank. It enters the average only if
    // he stands in the list, so absence does not count as a bad rank.
    if (detail["CrossServerForKingBaseInfo"]["FightEndTm"].real() > double(deviceTime()) + Day) return;  // the next has just begun
    for (Value entry : line.ask(MSG_ID::WS_ForKing_PlayerRankList_Req)["RankList"])
        if (entry["PlayerBaseInfo"]["PlayerId"].num() == line.id())
            life.months.averaged("throne: his rank among its runners", entry["Rank"].num());
}

// ---- The war

static bool strike(Line& line) {
    // The answer to the start decides the kind of fight: with a BossId it is the boss of the
    // point, at the health he has left, otherwise a battle against players. What is returned tells
    // whether the start was accepted, not who won.
    Value started = line.ask(MSG_ID::WS_LegionWar_FightStart_Req);
    if (started["BossId"])
        line.fight(started,
                   {.type = COMBAT_TYPE_LEGIONWARBOSS, .bossHpPercent = started["LegionWarPointDetail"]["BossInfo"]["HpPercent"].real()},
                   MSG_ID::WS_LegionWar_BossFightResult_Req);
    else line.fight(started, {.type = COMBAT_TYPE_LEGIONBATTLE}, MSG_ID::WS_LegionWar_FightResult_Req);
    return bool(started);
}

// Towards the enemy, else to the point that counts most.
static int chooseRoad(const Value& war) {
    // The comparison serves as an index: red has its foes at place 1, anyone else at place 0.
    int foes = war["LegionWarBaseInfo"]["ApplyForceId"].num() == RedForce;  // their place in the lists of both sides
    auto merit = [&](int point) {
        Value sides = war["LegionWarMapInfo"]["PointBaseList"].find("PointId", point)["PointForceList"];
        // Pairs compare by their first part, then by their second. A point with 3 foes beats an
        // empty one whatever its score, and among empty ones the highest score speed wins. A camp
        // has -1 and so loses even to an empty point.
        return std::pair(isCamp(point) ? -1 : sides[foes]["PlayerCount"].num(), qoWarMapPointTable[point].scoreSpeed);
    };
    return std::ranges::max(qoWarMapPointTable[war["LegionWarSelfInfo"]["ToPoint"].num()].nearIdList, {}, merit);
}

// For an hour he strikes at whoever stands where he is. Every other time he only brings in one harvest.
static void goToWar(Life& life) {
    constexpr int Turn = 120, Hour = 3600, LongestWait = 3 * Hour, Week = 7;
    Line& line = life.line;
    auto look = [&] { return line.ask(MSG_ID::WS_LegionWar_GetDetail_Req); };
    // Asks every 120 seconds until he has a part in the war and gives up after three hours, that
    // is after 90 waits, without adding anything to the averages.
    for (int waited = 0; !look()["LegionWarSelfInfo"]; waited += Turn) {
        if (waited >= LongestWait) return;
        line.wait(Turn);
    }
    // He is called here on days divisible by 7, so the week number decides: on day 7 he fights, on
    // day 14 he harvests, on day 21 he fights again.
    bool fights = life.day / Week % 2;
    int merit = 0;
    double end = double(deviceTime()) + Hour;
    // The wait stands in the loop's step, so the continue after a strike passes through it as
    // well. The loop also ends when he no longer has a part in the war.
    for (Value war; double(deviceTime()) < end && (war = look())["LegionWarSelfInfo"]; line.wait(Turn)) {
        merit = war["LegionWarSelfInfo"]["DKP"].num();
        // On a harvest visit the first merit he sees is enough to go. On a fighting visit the
        // value is simply the latest one when the hour ends.
        if (!fights && merit) break;
        line.ask(MSG_ID::WS_LegionWar_ResGain_Req);
        if (fights && strike(line)) continue;
        // Reached when he does not fight or could not strike. With attacks left he moves on, and
        // if they are spent or the move is refused he returns to the city.
        bool isSpent = !war["LegionWarSelfInfo"]["AttackNum"].flag();
        if (isSpent || !line.ask(MSG_ID::WS_LegionWar_Move_Req, {{"PointId", chooseRoad(war)}}))
            line.ask(MSG_ID::WS_LegionWar_BackCity_Req);
    }
    life.months.averaged(fights ? "legion war: merit of an hour" : "legion war: merit of a harvest", merit);
}

void serveLegion(Life& life) {
    constexpr int Week = 7, Saturday = 2;  // in a world that begins on a Friday
    Line& line = life.line;
    if (!life.isOpen(EFuncType::Legion)) return;
    Value roster = line.ask(MSG_ID::WS_Legion_GetMembers_Req);
    // Without a roster a founder stops here, while others try to join any legion and stop only if
    // that is refused too.
    if (!roster && (life.means.leads || !line.ask(MSG_ID::WS_Legion_JoinQuick_Req))) return;
    life.months.stands("legion: members", roster["MemberList"].size());
    line.ask(MSG_ID::WS_LegionGame_Welfare_Req);
    line.ask(MSG_ID::WS_LegionGame_DinnerGain_Req, {{"Type", 1}});
    // Gives gold to each of the two until a donation is refused, the boss technology first.
    for (int tech : {ELegionTechType::LegionBoss, ELegionTechType::Legion})
        while (line.ask(MSG_ID::WS_Legion_Donate_Req, {{"LegionTechId", tech}, {"Type", Type::Gold}})) {}
    if (line.ask(MSG_ID::WS_LegionGame_RollingOpen_Req)) line.ask(MSG_ID::WS_LegionGame_RollingGain_Req);
    huntBosses(life);
    fightWhileHeMay(line, MSG_ID::WS_LegionDispute_FightStart_Req, COMBAT_TYPE_LEGIONDISPUTE, MSG_ID::WS_LegionDispute_FightResult_Req);
    fightWhileHeMay(line, MSG_ID::WS_ForKing_FightStart_Req, COMBAT_TYPE_FOFKING, MSG_ID::WS_ForKing_FightResult_Req);
    if (life.day % Week == Saturday) followRace(life);
    // The war stands last because it may hold him for hours.
    if (life.day % Week == 0) goToWar(life);
}

}
