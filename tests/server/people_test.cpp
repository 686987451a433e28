// The people as rivals.
#include "rules/bag/qoItemTable.h"
#include "rules/battle/qoCombat.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/common/filter.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/office/qoOfficeTable.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/shop/qoShopTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/heroes.h"
#include "server/legion/legions.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/others.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/server.h"
#include <map>
#include <set>
#include <utility>

namespace {

// These tests look at the people who fill the server beside the real player: how they grow, fight,
// dress, talk, come online and fill the ranks. Most of them move the clock, ask the server as a
// client would or read a person directly, and compare the answers with each other or with the rule
// tables. Persons have consecutive ids from firstPerson on. How far one has come depends on his
// seniority and on the days played, so a test that needs progress has to let days be played first.
struct People : Served {
    // Steps one day at a time and calls daysPlayed after each step. A single long jump isn't the
    // same: the first test skips 100 days at once and expects less than a tenth of growth.
    void playDays(int days) {
        for (int day = 0; day < days; day++) {
            moveClock(86'400'000);
            daysPlayed();
        }
    }
    static int bySeniority(int ahead) {
        // The search ends only at a match, so ahead must be a seniority that somebody holds, from
        // 0 to people - 1.
        int id = firstPerson;
        while (seniorityOf(id) != ahead) id++;
        return id;
    }
    // The two ends of the scale: first has the highest seniority and last has none.
    const int first = bySeniority(people - 1), last = bySeniority(0);
};

}

TEST_F(People, TheyGrowOnTheDaysOnWhichSomebodyPlays) {
    double began = personInfo(first)["FV"].real();
    // The cast is needed because 100 days are 8,640,000,000 ms, more than a 32-bit int can hold.
    moveClock(int64_t(100) * 86'400'000);
    EXPECT_LT(personInfo(first)["FV"].real(), began * 1.1);
    playDays(300);
    EXPECT_EQ(personLevel(first), MAX_ROLE_LEVEL);
    EXPECT_GT(personInfo(first)["FV"].real(), began * 5);
    EXPECT_LT(personLevel(last), 20);  // a latecomer still finds his match
}

TEST_F(People, WhateverTheyGuardTheyAreAboutAsStrongAsElsewhere) {
    player->data["BaseInfo"].set("Level", 60);
    ask(MSG_ID::WS_Bgz_GetInfo_Req);
    player->today("Tomb").set("Might", 150'000);
    std::set<int> guards;
    for (int hole = 1; hole <= 5; hole++) {
        Value guard = ask(MSG_ID::WS_Bgz_GetBossInfo_Req, {{"Index", hole}})["PlayerTipsInfo"]["PlayerTipsInfo"];
        int id = guard["PlayerId"].num();
        guards.insert(id);
        // Power shown at the hole divided by the power the same person shows elsewhere; it may be
        // neither half nor double.
        double share = guard["FV"].real() / personInfo(id)["FV"].real();
        EXPECT_TRUE(share > 0.5 && share < 2) << personName(id) << " " << share;
    }
    // The set drops duplicates, so five entries mean that each hole has a different guard.
    EXPECT_EQ(guards.size(), 5);
    Value met = ask(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", 1}})["BattleInfo"];
    // Comparing the JSON text covers the whole god weapon with all its nested fields, not just its
    // id.
    EXPECT_EQ(met["EnemyFormation"][0]["BattleGod"].json(), personTroop(met["EnemyBaseInfo"][0]["PlayerId"].num())["BattleGod"].json());

    ask(MSG_ID::WS_Pata_GetInfo_Req);
    for (int layer : {31, 61, 91}) {
        player->today("Tower")["BaseInfo"].set("Layer", layer);
        Value guard = ask(MSG_ID::WS_Pata_GetInfo_Req)["PataInfo"]["FightLayerInfo"]["PlayerInfo"]["PlayerBaseInfo"];
        // The guard's level may be up to 6 away from the person's own, on low layers as on high
        // ones.
        EXPECT_NEAR(guard["Level"].num(), personLevel(guard["PlayerId"].num()), 6) << layer;
    }

    constexpr int Mine = 21;
    Value seen = ask(MSG_ID::WS_World_GetInfo_Req)["WorldInfo"]["ViewNodeList"].find("NodeId", Mine);
    // The node tells only the holder's name, so his id is found by trying one person after
    // another. The name must belong to one of them, or the loop wouldn't end.
    int holder = firstPerson;
    while (personName(holder) != seen["PlayerName"].text()) holder++;
    EXPECT_NEAR(seen["NpcLevel"].num(), personLevel(holder), 12);
}

TEST_F(People, TheirHeroesAreWeighedLikeThoseOfPlayers) {
    for (int person : {first, last}) {
        Value troop = personTroop(person)["HeroList"], told = personHeroes(person);
        for (int i = 0; i < troop.size(); i++) {
            // Starts at zero so that attributes missing from the list add nothing. In each row,
            // entry 0 is the kind and entry 2 the value.
            HeroAttributes power{};
            for (Value attr : troop[i]["HeroAttr"]) power[attr[0].num()] = attr[2].real();
            // Both lists must hold the heroes in the same order, since they are matched by index.
            EXPECT_NEAR(told[i]["FV"].num(), worthOf(power, troop[i]["SkillList"]), 10) << person;
        }
    }
}

TEST_F(People, EachOfTheirHeroesWearsTheSuitOfHisKind) {
    constexpr int Stages = 12, Days = 20;
    // Playing the days is the loop's step, so the checks run after 0, 20, 40 and so on up to 220
    // days.
    for (int stage = 0; stage < Stages; stage++, playDays(Days)) {
        for (int id = firstPerson; id < firstPerson + people; id++)
            for (Value hero : personTroop(id)["HeroList"]) {
                // The rows are ordered by kind and kinds count from 1, hence kind - 1.
                auto attack = [&](EAttrType kind) { return hero["HeroAttr"][kind - 1][2].real(); };
                // Compares two truths, so it works both ways: heroes of intelligence must have the
                // greater magic attack, and all others must not.
                ASSERT_EQ(attack(EAttrType::MagicAttack) > attack(EAttrType::PhysicAttack),
                          kindOf(hero).heroType == EHeroType::Intelligence)
                    << kindOf(hero).name << " at level " << personLevel(id);
            }
        // The ranking shows the pieces themselves, so here each one is checked against the hero
        // types it is made for.
        for (Value entry : ask(MSG_ID::WS_Rank_Hero_Req)["RankList"])
            for (Value hero = entry["HeroDetail"]; Value slot : hero["EquipList"])
                ASSERT_TRUE(std::ranges::count(itemOf(slot["Equip"]).heroTypeList, kindOf(hero).heroType))
                    << kindOf(hero).name << " wears " << itemOf(slot["Equip"]).name;
    }
}

// Who has more initiative strikes first, so a player must be able to catch up with them.
TEST_F(People, TheyHaveStudiedNoBooksThatPlayersOfTheirLevelCantGet) {
    std::map<int, int> from;  // the level from which each thing drops or is sold
    // Keeps the lowest level for each thing. If one is given at 30, then 20, then 40, try_emplace
    // stores 30, the second call lowers it to 20 and the third leaves it there.
    auto given = [&](int thing, int level) { from[thing] = std::min(from.try_emplace(thing, level).first->second, level); };
    // A level counts for each mode from Normal up to its own type, and its drops are dated by the
    // login level of its force.
    for (auto& level : qoForceSetTable)
        for (int mode = ELevelType::Normal; mode <= level.levelType; mode++)
            for (auto& drop : qoForceSetTable.getLevelAwardItems(level.id, mode)) given(drop.id, qoForceTable[level.forceId].loginLevel);
    for (auto& goods : qoShopTable)
        if (goods.isSale) given(goods.templateId, goods.comeOutLevel);
    // Climbs the steps of a knowledge until a row is missing or needs something not yet to be had,
    // and returns the upgradeNum of the last step reached. If steps 0 and 1 can be paid at level
    // 35 but step 2 needs a thing from level 40, that is the number of step 1; if step 0 fails, it
    // is 0.
    auto mostAt = [&](int level, int knowledge) {
        int most = 0;
        for (int step = 0; auto* row = qoHeroKnowledgeTable.find(knowledge, step); step++) {
            // contains has to come first: from[] would insert an unknown thing with level 0, and
            // it would then pass as available to everybody.
            if (std::ranges::any_of(row->item, [&](auto& thing) { return !from.contains(thing.id) || from[thing.id] > level; })) break;
            most = row->upgradeNum;
        }
        return most;
    };
    for (int days = 0; days < 200; days += 5, playDays(5))
        for (Value hero : personTroop(first)["HeroList"]) {
            Value info = hero["HeroBaseInfo"];
            ASSERT_LE(info["KnowledgeExp"].num(), mostAt(personLevel(first), qoHeroTable[info["TemplateId"].num()].knowledgeId))
                << "at level " << personLevel(first);
        }
}

TEST_F(People, TheyComeAndGo) {
    std::set<int> seen;
    bool wasThere = false;
    for (int hour = 0; hour < 24; hour++, moveClock(3600'000)) {
        Value info = personInfo(firstPerson);
        bool isThere = info["Online"].num();
        seen.insert(isThere);
        // True only in the hour in which he went from there to away. The exchange must stand on
        // the left, because && would skip it whenever he is there and wasThere would never become
        // true.
        bool hasJustGone = std::exchange(wasThere, isThere) && !isThere;
        // He was still there at the last look an hour ago, so if he has just gone, his last time
        // is at most 3600 seconds back, with one to spare. Otherwise a day is the limit.
        EXPECT_LE(serverTime() - serverZone() - info["LastTm"].real(), hasJustGone ? 3601 : 86400);
        int there = 0;
        for (int i = 0; i < people; i++) there += personInfo(firstPerson + i)["Online"].num();
        EXPECT_NEAR(there, people / 2, 7);
    }
    // Holds both true and false, so within one day he was seen there and away.
    EXPECT_EQ(seen.size(), 2);
    auto hoursAgo = [](int id) { return int((serverTime() - serverZone() - personInfo(id)["LastTm"].real()) / 3600); };
    // Neighbours may not be exactly one hour apart in rising order: 3 and 4 hours fail, while 3
    // and 3 or 3 and 5 pass.
    for (int id = firstPerson; id + 1 < firstPerson + people; id++)
        EXPECT_NE(hoursAgo(id + 1), hoursAgo(id) + 1) << "whoever stand below each other in a list don't come one after the other";
}

TEST_F(People, TheStrongestGrowsALittleEachDay) {
    // Growth in one day is capped at 3 percent, and a day must never make him weaker.
    constexpr double Most = 1.03;
    for (int day = 2; day < 400; day++) {
        double before = personInfo(first)["FV"].real();
        playDays(1);
        EXPECT_GE(personInfo(first)["FV"].real(), before) << day;
        EXPECT_LE(personInfo(first)["FV"].real(), before * Most) << day;
    }
}

TEST_F(People, TheyComeToADuelWithEquipmentAndAGodWeapon) {
    Value troop = troopOf(first), hero = troop["HeroList"][0];
    // The same hero at the same level, built from nothing but these two numbers, as the measure
    // for what the person adds.
    Value bare = wave({{hero["HeroBaseInfo"]["TemplateId"].num(), personLevel(first)}})["HeroList"][0];
    for (int attr : {EAttrType::HP, EAttrType::Violent})
        EXPECT_GT(hero["HeroAttr"][attr - 1][2].num(), bare["HeroAttr"][attr - 1][2].num());
    qoCombat duel(
        {.record = battle(*player, {lineup(*player)}, {troop}, summaryOf(first)), .type = COMBAT_TYPE_ARENA, .playerId = player->id()});
    EXPECT_EQ(duel.getEnemyLegend().getEnergy(), 70);
    EXPECT_GT(troop["BattleGod"]["SkillList"][0]["Level"].num(), 0);
}

TEST_F(People, ABeginnerBeatsWhomHisPowerOutweighs) {
    std::vector<Foe> team;
    double power = 0;
    // The cells become 1, 3, 5, 7 and 9.
    for (int cell = 1; int hero : {4018, 4009, 2008, 4017, 1018}) {  // such as he has won by then
        team.push_back({.templateId = hero, .level = 22, .cell = cell});
        power += worthOf(team.back());
        cell += 2;
    }
    int fights = 0, won = 0;
    for (int id = firstPerson; id < firstPerson + people; id++) {
        double shown = personInfo(id)["FV"].real();
        // Takes only opponents with 60 to 85 percent of the team's power: for a team worth 10,000,
        // those from 6,000 to 8,500.
        if (shown < power * 0.6 || shown > power * 0.85) continue;
        qoCombat duel(
            {.record = battle(*player, {wave(team)}, {troopOf(id)}, summaryOf(id)), .type = COMBAT_TYPE_ARENA, .playerId = player->id()});
        while (!duel.isOver()) duel.step();
        fights++;
        won += duel.result.result != EBattleResult::Fail;
    }
    // Without this, a range with nobody in it would pass the next check as 0 >= 0.
    EXPECT_GE(fights, 3);
    EXPECT_GE(won, fights * 0.8);
}

TEST_F(People, EqualsHardlyEverStrikeInVain) {
    struct Eye : qoCombatView {
        int blows = 0, vain = 0;
        // Healing is positive and isn't counted. A loss of exactly 1 is a blow in vain, and it
        // counts among the blows too, so vain is a share of them.
        void hpChanged(const qoHero&, double amount, bool, int, Time, Time) override {
            blows += amount < 0;
            vain += amount == -1;
        }
    } eye;
    std::vector<int> heroes;
    for (auto& hero : qoHeroTable)
        if (hero.heroBookShow) heroes.push_back(hero.id);
    // An index into heroes here, which hides the fixture's member of the same name.
    for (size_t first = 0; first < heroes.size(); first++) {
        // Picks five heroes in strides of 17, wrapping round at the end of the list. With first at
        // 0, the indices 0, 17, 34, 51 and 68 meet 1, 18, 35, 52 and 69.
        auto team = [&](size_t next) {
            std::vector<Foe> five;
            for (int cell = 1; cell <= 9; cell += 2, next += 17)
                five.push_back({.templateId = heroes[next % heroes.size()], .level = 60, .cell = cell});
            return Value::list({wave(five)});
        };
        Value record = {{"RandomSeed", first}, {"MaxRound", 20}, {"SelfFormation", team(first)}, {"EnemyFormation", team(first + 1)}};
        // All battles share one view, so its counts add up over the whole loop.
        qoCombat battle({.record = record, .type = COMBAT_TYPE_ARENA}, &eye);
        while (!battle.isOver()) battle.step();
    }
    EXPECT_GT(eye.blows, 10'000);
    EXPECT_LT(eye.vain, eye.blows * 0.03);
}

TEST_F(People, NobodyHoldsAnOfficeBeforeItsGamesHaveOpenedForHim) {
    int opens = qoFunctionUnlockTable[EFuncType::CrossServer].requireLevel, commoner = qoOfficeTable.begin()->officeId;
    // If the games opened at level 0, nobody would be below it and the loop would check nothing.
    ASSERT_GT(opens, 0);
    for (int id = firstPerson; id < firstPerson + people; id++) {
        if (personLevel(id) >= opens) continue;
        EXPECT_EQ(personInfo(id)["OfficeId"].num(), commoner) << personLevel(id);
    }
    EXPECT_GT(personInfo(first)["OfficeId"].num(), commoner);
}

TEST_F(People, ALonePlayerWhoIsBehindThemLearnsFaster) {
    player->data["BaseInfo"].set("Level", 30);
    Value bonus = ask(MSG_ID::WS_Common_FightExpAddition_Req)["ExpAdditionInfo"];
    EXPECT_GT(bonus["NormalLevel"].num(), 60);
    EXPECT_GT(bonus["AddRate"].real(), 0);
}

TEST_F(People, InTimeEnoughOfThemBuyTheFundForEveryStepOfItsWelfare) {
    playDays(60);
    for (Value step : ask(MSG_ID::WS_ActivityGm_GetData_Req)["FundWelfare"]["WelfareList"])
        ask(MSG_ID::WS_ActivityGm_FundWelfare_Req, {{"Count", step["Count"]}});
    EXPECT_GT(player->count({ECommonAwardType::BarMoney}), 0);
}

TEST_F(People, WhoHasComeFurthestLeadsTheirLegion) {
    for (auto& legion : legions())
        for (int member : legion.members()) EXPECT_LE(personLevel(member), personLevel(legion.leader())) << legion.name();
}

TEST_F(People, TheirVipLevelsAgreeWithWhatTheyHaveRecharged) {
    for (Value entry : ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Recharge}})["RankList"]) {
        // The recharged sum must lie between the threshold of his level and that of the next: with
        // thresholds of 100 and 300, anything from 100 to 299 fits the lower level.
        int vip = entry["PlayerBaseInfo"]["VipLevel"].num(), recharged = entry["RankInfo"]["RankValue"].num();
        EXPECT_GE(recharged, qoVipTable[vip].growthValue) << vip;
        EXPECT_LT(recharged, qoVipTable[vip + 1].growthValue) << vip;
    }
}

TEST_F(People, AFriendAmongThemIsKindToo) {
    befriend(*player, firstPerson);
    for (int day = 0; day < 3; day++, moveClock(86'400'000)) ask(MSG_ID::WS_Login_Game_Req);
    Value deeds = ask(MSG_ID::WS_Friends_GetData_Req)["FriendsList"][0]["ActionList"];
    // Stops the test here if there are too few deeds, before the first one is read.
    ASSERT_GE(deeds.size(), 2);
    EXPECT_EQ(deeds[0]["PlayerId"].num(), firstPerson);
}

TEST_F(People, NoTwoRivalsInTheArenaBoastAlike) {
    player->data["BaseInfo"].set("Level", 30);
    for (int place = 5; place <= 60; place += 5) {
        enterArena(*player, place);
        // Starts afresh for each place, so a boast may come back in another list but not within
        // one. Empty signatures are skipped, since several rivals may have none.
        std::set<std::string> boasts;
        for (Value rival : ask(MSG_ID::WS_Arena_GetData_Req)["PlayerList"])
            if (std::string boast = rival["Signature"].text(); !boast.empty()) EXPECT_TRUE(boasts.insert(boast).second) << boast;
    }
}

TEST_F(People, TheCommentsOnOneHeroArentThoseOnTheNext) {
    std::string last;
    for (int hero = 1001; hero <= 1012; hero++) {
        Value all = ask(MSG_ID::WS_HeroComment_PullComment_Req, {{"HeroTemplateId", hero}})["CommentList"];
        // Looks for each comment in the whole JSON of the hero before, so only neighbours are
        // compared. For the first hero that text is still empty.
        for (Value comment : all) EXPECT_EQ(last.find(comment["Content"].text()), last.npos) << comment["Content"].text();
        last = all.json();
    }
}

TEST_F(People, AStrongerOneTakesBackAPlaceInTheArenaOverNight) {
    player->data["BaseInfo"].set("Level", 30);
    enterArena(*player, 1);
    moveClock(86'400'000);
    ask(MSG_ID::WS_Login_Game_Req);
    int rank = ask(MSG_ID::WS_Arena_GetData_Req)["ArenaBaseInfo"]["Rank"].num();
    Value record = ask(MSG_ID::WS_Arena_RecordList_Req)["RecordList"][0];
    EXPECT_GT(rank, 1);
    // The change is the old place minus the new one: falling from 1 to 4 gives -3.
    EXPECT_EQ(record["ChangeRank"].num(), 1 - rank);
    EXPECT_EQ(record["Result"].num(), 0);
    // Whoever stands at the top now must be the one named in the record of the lost place.
    EXPECT_EQ(ask(MSG_ID::WS_Rank_Arena_Req)["RankList"][0]["PlayerId"], record["PlayerBaseInfo"]["PlayerId"]);
}

TEST_F(People, WhatTheySayInTheChatIsNewForDays) {
    std::map<std::string, int> said;
    // Steps of 17 hours put the five visits at different times of day, 68 hours from first to
    // last.
    for (int visit = 0; visit < 5; visit++, moveClock(17 * 3'600'000)) {
        ask(MSG_ID::WS_Login_Game_Req);
        ask(MSG_ID::WS_Login_GameComplete_Req);
        size_t before = said.size();
        for (auto& frame : frames)
            for (Value line : Value::parse(frame)["Msg"]["RetData"]["ChatWorldRecord"]) {
                std::string text = line["ChatMsg"].text();
                // The counts live on across visits, so a line heard on an earlier one fails as
                // well.
                EXPECT_EQ(++said[text], 1) << text;
                EXPECT_EQ(text.find(line["SenderName"].text()), text.npos) << "he speaks of himself: " << text;
                // The chat filter must leave the line as it is.
                EXPECT_EQ(repValidText(text), text);
            }
        EXPECT_GE(said.size(), before + 10);
    }
}
