// Whoever stands in the player's way can be beaten by a line-up that he can have.
#include "rules/common/keyed.h"
#include "rules/worldmap/qoWorldTables.h"
#include "server/heroes/heroes.h"
#include "server/host/calendar.h"
#include "server/legion/legionHall.h"
#include "server/modes/campaign.h"
#include "server/modes/worldmap.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/foes.h"
#include "server/people/people.h"
#include "support/server.h"
#include "tools/life/Line.h"
#include <algorithm>
#include <cmath>

namespace {

// Plays fights that the server hands out and checks who wins. A test trains the player, asks for a
// battle, often puts the line-up of one of the people in place of his, and steps the fight to its
// end, either here with chosen seeds or through line, which also reports the result. Time passes
// only when a test moves it, and only forward.
struct Bosses : Served {
    // Gives the player a level and five heroes with the quality and star that the table holds for
    // it. A hero must be gained before his record can be changed and before the formation names
    // him; the login comes last, when all this is in place.
    void train(int level) {
        player->data["BaseInfo"].set("Level", level);
        for (int id : {1001, 2002, 2007, 2009, 3008}) {
            player->gain({ECommonAwardType::Hero, id, 1});
            HeroGrade grade = gradeAt(qoHeroTable[id], level);
            Value hero = infoOf(player->hero(id));
            hero.set("Level", level);
            hero.set("Quality", grade.quality);
            hero.set("Star", grade.star);
        }
        ask(MSG_ID::WS_Formation_Save_Req, {{"Layout", Value::list({1001, 0, 2002, 0, 2007, 0, 2009, 0, 3008, 0, 0, 0})}});
        line.login();
    }
    // Walks up the ids until seniority reaches people - 1. The loop has no other end, so somebody
    // must have it.
    static int strongest() {
        int id = firstPerson;
        while (seniorityOf(id) < people - 1) id++;
        return id;
    }
    // With the line-up of the best of the people after so many days, in one of a few tries
    bool isBeatenAfter(int days, Value order, CombatStart how) {
        while (daysPlayed() < days) moveClock(86'400'000);
        // The foes stay as they are in the order; only the line-up is replaced, by what the
        // strongest has on the day now reached. Since days can't be taken back, callers must ask
        // for 30 before 365.
        order.set("SelfFormation", Value::list({personTroop(strongest())}));
        how.record = order;
        // Any result but Fail counts, and the first one settles it, so false means that all three
        // seeds failed.
        for (int seed = 1; seed <= 3; seed++) {
            order.set("RandomSeed", seed);
            qoCombat fight(how);
            while (!fight.isOver()) fight.step();
            if (fight.result.result != EBattleResult::Fail) return true;
        }
        return false;
    }
    life::Line line{player};
};

}

TEST_F(Bosses, TheLastChaptersFallToALineUpOfAYearAndNotToOneOfAMonth) {
    train(110);
    conquer(*player, 420009, ELevelType::Normal);
    // Asked for once, before any day passes, so that the line-ups of the month and of the year
    // meet the same foes.
    std::map<int, Value> orders;
    for (int level : {400009, 410003, 410006, 420003, 420006, 420009})
        orders[level] = ask(MSG_ID::WS_GameLevel_FightStart_Req, {{"LevelId", level}, {"LevelType", ELevelType::Normal}})["BattleInfo"];
    // Days are the outer loop because the clock only moves forward. At 30 days > 30 is false, so
    // no level may fall in three tries; at 365 each of the six must.
    for (int days : {30, 365})
        for (auto& [level, order] : orders)
            EXPECT_EQ(isBeatenAfter(days, order, {.type = COMBAT_TYPE_LEVEL, .level = ELevelType::Normal}), days > 30) << level;
}

TEST_F(Bosses, TheTopOfTheTowerFallsToALineUpOfAYearAndNotToOneOfAMonth) {
    constexpr int LastFight = 199;
    train(110);
    climbTower(*player, LastFight);
    Value climb = player->today("Tower");
    ask(MSG_ID::WS_Pata_GetInfo_Req);
    climb["BaseInfo"].set("Layer", LastFight);
    Value order = ask(MSG_ID::WS_Pata_FightStart_Req, {{"Layer", LastFight}})["BattleInfo"];
    EXPECT_FALSE(isBeatenAfter(30, order, {.type = COMBAT_TYPE_PATA}));
    EXPECT_TRUE(isBeatenAfter(365, order, {.type = COMBAT_TYPE_PATA}));
}

TEST_F(Bosses, AWeakLineUpBringsNoWeakerFoes) {
    train(68);
    celebrate(*player);
    Value boss = {{"ActId", ask(MSG_ID::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0]["ActId"]}};
    // Puts into one text the guard's FV, the timed boss's whole formation, and whether the
    // neighbour has more than half of the player's proven power. A change in any of them makes the
    // texts differ.
    auto foes = [&] {
        player->today("Tomb").remove("Might");  // as each morning does
        Value guard = ask(MSG_ID::WS_Bgz_GetBossInfo_Req, {{"Index", 1}})["PlayerTipsInfo"]["PlayerTipsInfo"];
        Value timed = ask(MSG_ID::WS_ActivityGm_ForceFightStart_Req, boss)["BattleInfo"]["EnemyFormation"];
        return Value::list({guard["FV"], timed, personInfo(neighbourOf(*player))["FV"].real() > provenPower(*player) / 2}).json();
    };
    std::string usual = foes();
    // A single hero and eleven empty cells. The foes must not change, so they can't be measured by
    // the line-up that is saved at the moment.
    ask(MSG_ID::WS_Formation_Save_Req, {{"Layout", Value::list({0, firstHero, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})}});
    EXPECT_EQ(foes(), usual);
}

// But never the farm to which the tutorial leads.
TEST_F(Bosses, SomeOfThoseWhoTakeALandBackFromHimHoldItAgainstHisLike) {
    constexpr int Farm = 20;
    const int like = strongest();
    train(68);
    player->gain({ECommonAwardType::Food, 0, 10'000'000});
    player->list("TechList").find("TechId", SCOUTING_TECH).set("Level", 16);
    // The record gets the FV of the very person whose troop fights below, so that both stand for
    // the same strength.
    player->own("Formation").set("BestFV", personInfo(like)["FV"]);
    life::Tally fights;
    for (auto& land : qoWorldNodeTable) {
        if (land.nodeType != EWorldNodeType::ResNode) continue;
        Value named = {{"NodeId", land.id}};
        if (land.needFood) ask(MSG_ID::WS_World_Unlock_Req, named);
        // Written by hand instead of taking and losing each land first, and before the refresh, so
        // that the server already finds the land taken once.
        player->own("WorldTaken").set(std::to_string(land.id), 1);
        ask(MSG_ID::WS_WorldRes_Refresh_Req, named);
        Value started = ask(MSG_ID::WS_WorldRes_FightStart_Req, named);
        // Replaced only after the start, when the server has already chosen the foes.
        started["BattleInfo"].set("SelfFormation", Value::list({personTroop(like)}));
        bool won = line.fight(started, {.type = COMBAT_TYPE_OCCUPY_PLAYER}, MSG_ID::WS_WorldRes_FightResult_Req, named);
        // The farm must be won and stays out of the tally. The other lands need both outcomes with
        // more won than lost: 9 to 3 would pass, 12 to 0 would not.
        if (land.id == Farm) EXPECT_TRUE(won);
        else fights.count(won);
    }
    EXPECT_GT(fights.won, fights.lost);
    EXPECT_GT(fights.lost, 0);
}

TEST_F(Bosses, TheGuardsOfALandRiseEachTimeThatHeTakesIt) {
    train(68);
    player->gain({ECommonAwardType::Food, 0, 10'000'000});
    for (int land : {20, 21}) {
        Value named = {{"NodeId", land}};
        auto seen = [&] { return realmOf(*player)["ViewNodeList"].find("NodeId", land); };
        // beaten is overwritten by each try, so after the inner loop it holds the level of the
        // guards he defeated. The next round must show a higher one; the first is only compared
        // with 0.
        for (int taken = 0, beaten = 0; taken < 4; taken++) {
            EXPECT_GT(seen()["NpcLevel"].num(), beaten) << land;
            // The wait follows the won fight as well. It is an hour in seconds, whereas moveClock
            // takes milliseconds.
            for (bool won = false; !won; line.wait(3600)) {
                beaten = ask(MSG_ID::WS_WorldRes_Refresh_Req, named)["WorldViewNode"]["NpcLevel"].num();
                won = line.fight(ask(MSG_ID::WS_WorldRes_FightStart_Req, named), {.type = COMBAT_TYPE_OCCUPY_PLAYER},
                                 MSG_ID::WS_WorldRes_FightResult_Req, {{"NodeId", land}});
            }
            for (; !seen(); line.login()) line.wait(86'400);  // until raiders take it back
        }
    }
}

TEST_F(Bosses, WhoComesInsteadOfOthersToALandIsWeakerButNotWithoutEnd) {
    train(68);
    player->own("WorldTaken").set("21", 1);
    // Twenty changes, an hour apart, to show that there is a floor: with a proven power of 1000
    // the last comer must still have more than 500, yet less than 700.
    for (int changes = 0; changes < 20; changes++, line.wait(3600)) ask(MSG_ID::WS_WorldRes_Refresh_Req, {{"NodeId", 21}});
    Value fight = ask(MSG_ID::WS_WorldRes_FightStart_Req, {{"NodeId", 21}})["BattleInfo"];
    EXPECT_GT(fight["EnemyBaseInfo"][0]["FV"].real(), provenPower(*player) / 2);
    EXPECT_LT(fight["EnemyBaseInfo"][0]["FV"].real(), provenPower(*player) * 0.7);
}

TEST_F(Bosses, EachTimedBossFallsToALonePlayerWithinHisFreeAttempts) {
    constexpr int Week = 7;
    train(68);
    celebrate(*player);
    for (Value boss : line.ask(MSG_ID::WS_ActivityGm_GetData_Req)["LimitTimeForce"]) {
        Value named = {{"ActId", boss["ActId"]}};
        // All free attempts of seven days: a FightLimit of 3 would give 21. What a fight leaves of
        // the boss is read from the settlement and handed to the next as bossHpPercent, so the
        // harm adds up, and the loop ends early once nothing is left.
        for (int left = Week * boss["FightLimit"].num(); left > 0 && boss["LeftHpPercent"].flag(); left--) {
            player->today("Activities").remove(boss["ActId"].text());  // as each morning does
            line.fight(line.ask(MSG_ID::WS_ActivityGm_ForceFightStart_Req, named),
                       {.type = COMBAT_TYPE_GMTIMEFORCE, .bossHpPercent = boss["LeftHpPercent"].real()},
                       MSG_ID::WS_ActivityGm_ForceFightResult_Req, {{"ActId", boss["ActId"]}});
            boss = line.settlement["LimitTimeForce"].find("ActId", boss["ActId"]);
        }
        EXPECT_EQ(boss["LeftHpPercent"], Value(0)) << boss["BossTitle"].text();
    }
    EXPECT_EQ(line.battles[MSG_ID::WS_ActivityGm_ForceFightResult_Req].won, 2);
}

TEST_F(Bosses, WhoComesAlongAgainstATimedBossFightsAndHelpsMoreTheStrongerHeIs) {
    constexpr int Fights = 10;
    train(68);
    celebrate(*player);
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    std::vector<int> mates = peopleOf(legionOf(player->id()));
    // Highest FV first, so places 0 and 1 make the stronger pair and 2 and 3 the weaker. at throws
    // if the legion has fewer than four members.
    std::ranges::sort(mates, std::greater(), [](int mate) { return personInfo(mate)["FV"].real(); });
    for (Value boss : ask(MSG_ID::WS_ActivityGm_GetData_Req)["LimitTimeForce"]) {
        // The average of ten fights, where the checks below read a higher number as more harm.
        // Only starts are requested and no result is sent, so these fights don't wear the boss
        // down for one another.
        auto woundedBy = [&](const Value& team) {
            double sum = 0;
            for (int i = 0; i < Fights; i++) {
                player->today("Activities").remove(boss["ActId"].text());  // as each morning does
                Value start = ask(MSG_ID::WS_ActivityGm_ForceFightStart_Req, {{"ActId", boss["ActId"]}, {"TeamList", team}});
                qoCombat fight({.record = start["BattleInfo"], .type = COMBAT_TYPE_GMTIMEFORCE});
                while (!fight.isOver()) fight.step();
                // His own line-up is the first section and each mate adds one: with two mates the
                // fight must reach the third, or not everyone has fought.
                EXPECT_EQ(fight.getCombatPlayer(ForceType::Left).curSection, 1 + team.size()) << boss["BossTitle"].text();
                sum += fight.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent();
            }
            return sum / Fights;
        };
        double alone = woundedBy(Value::list()), weaker = woundedBy(Value::list({mates.at(2), mates.at(3)}));
        // If he alone reached 10, the weaker pair would need more than 15; if it reached 16, the
        // stronger pair would need more than 17.6.
        EXPECT_GT(weaker, 1.5 * alone) << boss["BossTitle"].text();
        EXPECT_GT(woundedBy(Value::list({mates.at(0), mates.at(1)})), 1.1 * weaker) << boss["BossTitle"].text();
    }
}

// He gives nothing, is only as strong as the best of its people, and fights only until the newest boss has fallen once.
TEST_F(Bosses, ALegionOpensAllItsBossesWithinAYearAndFellsEachInItsTime) {
    constexpr int Year = 365, LongestSiege = 14, Last = 16;
    train(68);
    ask(MSG_ID::WS_Legion_JoinQuick_Req);
    Legion legion = legionOf(player->id());
    int best = std::ranges::max(peopleOf(legion), {}, seniorityOf);
    std::map<int, int> openedOn, fellOn;
    for (int day = 1; day <= Year && !fellOn.contains(Last); day++) {
        moveClock(86'400'000);
        ask(MSG_ID::WS_Common_HeartBeat_Req);
        liveOn(legion);
        int newest = limitOf(legion, ELegionTechType::LegionBoss);
        // try_emplace keeps the first entry, so this stays the day on which a boss was first seen
        // as the newest. fellOn is filled the same way.
        openedOn.try_emplace(newest, day);
        // Goes on until the newest boss has fallen once or the server starts no further fight that
        // day. LeftHp is passed into each fight, so a siege can stretch over several days.
        while (!bossesOf(*player, legion).find("BossId", newest)["FirstKillTm"].flag()) {
            Value boss = bossesOf(*player, legion).find("State", ELegionBossState::Fighting);  // an earlier one may stand again
            Value started = line.ask(MSG_ID::WS_LegionBoss_StartFight_Req, {{"BossId", boss["BossId"]}});
            if (!started) break;
            started["BattleInfo"].set("SelfFormation", Value::list({personTroop(best)}));
            line.fight(started, {.type = COMBAT_TYPE_LEGIONBOSS, .bossHpPercent = boss["LeftHp"].real()},
                       MSG_ID::WS_LegionBoss_FightResult_Req);
        }
        for (Value one : bossesOf(*player, legion))
            if (one["FirstKillTm"].flag()) fellOn.try_emplace(one["BossId"].num(), day);
    }
    // The test must stop here if one is missing: fellOn[id] would then add a 0, and 0 minus the
    // opening day would pass the next check unnoticed.
    ASSERT_EQ(fellOn.size(), size_t(Last));
    for (auto [id, day] : openedOn) EXPECT_LE(fellOn[id] - day, LongestSiege) << id;
    // Whole numbers make this 182, so the last boss may open on day 183 at the earliest.
    EXPECT_GT(openedOn[Last], Year / 2);
}

// No blow at a boss counts for more than five plain ones, and theirs come near that without it.
TEST_F(Bosses, WhatIsPaidForBeforeTheFightAlsoHelpsThoseWhoseBlowsAreTheHeaviest) {
    constexpr int LiuBei = 2001, HuangZhong = 2011, Halo = 20002, Fights = 5;
    for (int id : {LiuBei, HuangZhong}) {
        player->gain({ECommonAwardType::Hero, id, 1});
        Value hero = player->hero(id);
        for (auto [field, value] : {std::pair("Level", 70), {"Quality", 28}, {"Star", 4}}) infoOf(hero).set(field, value);
        for (Value skill : hero["SkillList"]) skill.set("Level", 40);
    }
    ask(MSG_ID::WS_Formation_Save_Req, {{"Layout", Value::list({LiuBei, 0, HuangZhong, 0, 0, 0, 0, 0, 0, 0, 0, 0})}});
    // Sums the harm to the boss over seeds 1 to 5. Each set of buffs meets the same seeds, which
    // makes the ratios below comparable. The line-up is built anew for each seed, and the buffs go
    // in before the battle is made from it.
    auto harm = [&](const std::vector<int>& buffs) {
        double sum = 0;
        for (int seed = 1; seed <= Fights; seed++) {
            Value own = lineup(*player);
            for (int buff : buffs) own["BuffList"].add(buff);
            Value order = battle(*player, {own}, {wave({{.templateId = 708, .level = 60, .cell = 5, .strength = 1.7, .boss = true}})});
            order.set("RandomSeed", seed);
            qoCombat fight({.record = order, .type = COMBAT_TYPE_LEGIONBOSS});
            while (!fight.isOver()) fight.step();
            sum += fight.getCombatPlayer(ForceType::Left).getBigBossHitHpStat();
        }
        return sum;
    };
    std::vector<int> inspiration;
    for (Value buff : keyed("config/worldBoss/worldBossCommon")["buffList"]) inspiration.push_back(buff["id"].num());
    double plain = harm({});
    // Against a plain sum of 1000, Halo must bring more than 1200 and all the buffs from the
    // config together more than 1050.
    EXPECT_GT(harm({Halo}) / plain, 1.2);
    EXPECT_GT(harm(inspiration) / plain, 1.05);
}

TEST_F(Bosses, EvenTheSmallestLegionOpensItsLastBossWithinAYear) {
    // The last legion in the list is taken for the smallest, which the level check confirms. The
    // player doesn't join it here, so it has to grow through liveOn alone.
    Legion legion = legions().back();
    ASSERT_EQ(legion.level(), 1);
    for (int day = 1; day <= 365; day++) {
        moveClock(86'400'000);
        liveOn(legion);
    }
    EXPECT_EQ(limitOf(legion, ELegionTechType::LegionBoss), 16);
}

TEST_F(Bosses, TheFirstRivalInTheArenaFallsToTheHeroesThatTheTutorialGives) {
    player->data["BaseInfo"].set("Level", 12);
    for (int id : {4018, 4009, 2008}) {
        if (!owns(*player, id)) player->gain({ECommonAwardType::Hero, id, 1});
        infoOf(player->hero(id)).set("Level", 8);
    }
    ask(MSG_ID::WS_Formation_Save_Req, {{"Layout", Value::list({0, 4018, 0, 4009, 2008, 0, 0, 0, 0, 0, 0, 0})}});
    Value rival = ask(MSG_ID::WS_Arena_GetData_Req)["PlayerList"][0]["PlayerFormationInfo"]["PlayerTipsInfo"];
    Value order = ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", rival["PlayerId"]}})["BattleInfo"];
    int won = 0;
    // won counts each result but Fail, and 16 of 20 leaves room for four defeats. The seeds are
    // fixed, so the count does not hang on a single lucky fight.
    for (int seed = 1; seed <= 20; seed++) {
        order.set("RandomSeed", seed);
        qoCombat fight({.record = order, .type = COMBAT_TYPE_ARENA, .autoCombat = true});
        while (!fight.isOver()) fight.step();
        won += fight.result.result != EBattleResult::Fail;
    }
    EXPECT_GE(won, 16);
}
