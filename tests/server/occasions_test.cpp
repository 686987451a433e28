// What the server brings about by itself, and what it keeps of every fight.
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/common/rest.h"
#include "rules/common/texts.h"
#include "rules/friends/friendRules.h"
#include "rules/gmactivity/tiers.h"
#include "rules/hero/bonds.h"
#include "rules/kingroad/qoKingRoadTables.h"
#include "rules/protocol/signature.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/heroes/smiths.h"
#include "server/host/calendar.h"
#include "server/host/cashier.h"
#include "server/host/times.h"
#include "server/legion/legionDispute.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/modes/expedition.h"
#include "server/modes/mazes.h"
#include "server/people/contests.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/server.h"
#include <algorithm>

using Type = ECommonAwardType;
using M = MSG_ID;

// Moves the clock through days, seasons and contests and checks what the server does by itself:
// letters, refunds, prizes and resets, and how a fight is settled once its day or activity has
// passed. The fixture puts the player at noon; wait and waitUntil only move the clock, and a
// request or keepInStep then lets the server catch up. Fights run from a start request to a signed
// result that repeats the seed of the start. What comes by letter is summed by enclosed, so a
// letter sent twice shows as a doubled count. Shared state such as a legion's contest is sometimes
// written directly.
struct Occasions : Served {
    Occasions() {
        player->data["BaseInfo"].set("RoleName", "赵子龙");
        player->line = [](const std::string&) {};  // news is for those who are there
        // Noon lies well away from five in the morning, when the server's day changes, so a short
        // wait doesn't cross into the next day.
        waitUntil(12);
    }
    // Sets the level directly, so the heartbeat has to follow for the server to draw its
    // consequences before a test goes on.
    void be(int level) {
        player->data["BaseInfo"].set("Level", level);
        settle();
    }
    void settle() { ask(M::WS_Common_HeartBeat_Req); }
    // The clock counts in milliseconds, and the LL keeps the product in 64 bits: 50 days are
    // 4,320,000,000 ms, more than an int holds.
    void wait(int seconds) { moveClock(seconds * 1000LL); }
    // Waits for the next time the local clock shows that hour. At 14:00 with hour 12 this is 43200
    // + 86400 - 50400 = 79200 seconds, or 22 hours; at exactly 12:00 it is 0. The added day keeps
    // the difference positive before the last remainder is taken.
    void waitUntil(int hour) { wait(int((hour * Hour + Day - (int64_t(serverTime()) + serverZone()) % Day) % Day)); }
    // Reports the outcome of a fight. The signature covers the fields, the player's id and his
    // ticket, so it is worked out when all others are set and added last; a field added later
    // wouldn't be covered.
    Value finish(M result, const Value& start, int energy = 0, EBattleResult outcome = EBattleResult::Win3) {
        Value fields = {{"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"Result", outcome}, {"Energy", energy}};
        fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
        return ask(result, fields);
    }
    // Goes to a local date, which has to lie ahead of the server's clock, as an earlier one would
    // give a negative wait.
    void waitUntil(const char* date) { wait(int(GetTimeByDate(date, serverZone()) - int64_t(serverTime()))); }
    // Stores an open order as if he had placed it now, which lets a test pay it much later. The id
    // joins his own to the next number in the list: player 7 with no open orders gets 7-1.
    std::string order(int goods) {
        std::string id = std::to_string(player->id()) + "-" + std::to_string(player->list("OpenOrders").size() + 1);
        player->list("OpenOrders").add({{"Id", id}, {"GoodsId", goods}, {"Tm", serverTime()}});
        return id;
    }
    void pay(int goods) { EXPECT_TRUE(payOrder(order(goods))); }
    // Adds up equal awards over the letters, so a comparison with the expected sum also notices a
    // second letter of the same title.
    std::vector<Award> enclosed(std::string_view title) {  // in all letters of that title
        std::vector<Award> all;
        for (Value letter : ask(M::WS_Mail_GetList_Req)["MailList"])
            if (letter["Title"].text() == title)
                for (auto& award : awardsOf(letter["AwardList"])) all.push_back(award);
        return summed(all);
    }
    // Gives the content of the first message of that kind among the frames, or an empty Value if
    // there is none, which callers read as false or 0.
    Value pushed(M notice) {
        for (auto& frame : frames)
            if (Value message = Value::parse(frame); message["Header"]["MsgID"].num() == int(notice)) return message["Msg"]["RetData"];
        return {};
    }
};

TEST_F(Occasions, TheGodWeaponsEnergyGoesFromFightToFight) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    struct {
        M start, result;
        Value ask;
    } modes[] = {{M::WS_GameLevel_FightStart_Req, M::WS_GameLevel_FightResult_Req, {{"LevelId", 10001}, {"LevelType", 1}}},
                 {M::WS_Pata_FightStart_Req, M::WS_Pata_FightResult_Req, {{"Layer", 1}}},
                 {M::WS_Trial_FightStart_Req, M::WS_Trial_FightResult_Req, {{"TrialType", ETrialType::GoldCopy}, {"Level", 1}}},
                 {M::WS_Bgz_FightStart_Req, M::WS_Bgz_FightResult_Req, {{"Index", 1}}}};
    // Each start must show the energy that the mode before it has left, and each result leaves 20
    // more: the starts see 0, 20, 40 and 60, and the last result 80.
    for (int energy = 0; auto& mode : modes) {
        Value start = ask(mode.start, mode.ask);
        EXPECT_EQ(start["BattleInfo"]["SelfFormation"][0]["BattleGod"]["Energy"].num(), energy) << nameOf(mode.start);
        energy += 20;
        EXPECT_EQ(finish(mode.result, start, energy)["GodInfo"]["Energy"].num(), energy) << nameOf(mode.result);
    }
}

TEST_F(Occasions, NoFightAgainstAPlayerChangesTheGodWeaponsEnergy) {
    be(40);
    Value level = {{"LevelId", 10001}, {"LevelType", 1}};
    finish(M::WS_GameLevel_FightResult_Req, ask(M::WS_GameLevel_FightStart_Req, level), 100);
    Value rival = ask(M::WS_Arena_GetData_Req)["PlayerList"][0]["PlayerFormationInfo"]["PlayerTipsInfo"];
    // The arena fight reports 20, which would replace the 100 if it counted. The next level still
    // starts with 100.
    finish(M::WS_Arena_FightResult_Req, ask(M::WS_Arena_FightStart_Req, {{"PlayerId", rival["PlayerId"]}}), 20);
    EXPECT_EQ(ask(M::WS_GameLevel_FightStart_Req, level)["BattleInfo"]["SelfFormation"][0]["BattleGod"]["Energy"].num(), 100);
}

TEST_F(Occasions, AFightAskedForAgainIsWonOnce) {
    be(20);
    Value rival = ask(M::WS_Arena_GetData_Req)["PlayerList"][0]["PlayerFormationInfo"]["PlayerTipsInfo"];
    Value challenge = {{"PlayerId", rival["PlayerId"]}}, first = ask(M::WS_Arena_FightStart_Req, challenge);
    // As long as a client waits for an answer before asking again. The repeated request has to
    // bring the same battle and count as one challenge.
    wait(NET_TIMEOUT);
    Value again = ask(M::WS_Arena_FightStart_Req, challenge);
    EXPECT_EQ(again["BattleInfo"].json(), first["BattleInfo"].json());
    EXPECT_EQ(player->done("Arena"), 1);

    finish(M::WS_Arena_FightResult_Req, first);
    // Taken after the first result has been paid, so that everything sent from here on can be
    // shown to add nothing.
    std::string wealth = player->data["Wealth"].json();
    ask(M::WS_Common_FightExpAddition_Req);  // a notice has had him ask that meanwhile
    // The very same result again, as from a client that missed the answer. It is answered and not
    // refused, but pays nothing.
    finish(M::WS_Arena_FightResult_Req, first);
    // The same fight with another ending. It is signed correctly, so the refusal comes from the
    // contradiction with the result already given and not from the signature.
    Value otherEnding = {{"RandomSeed", again["BattleInfo"]["RandomSeed"]}, {"Result", 2}};
    otherEnding.set("Sign", fightResultReqSign(otherEnding, player->id(), player->ticket));
    EXPECT_EQ(refused(M::WS_Arena_FightResult_Req, otherEnding), EErrorCode::ConditionNotMet);
    EXPECT_EQ(player->data["Wealth"].json(), wealth);
    // Once the result is in, the same challenge starts a new fight, so its battle must differ from
    // the first.
    EXPECT_NE(send(M::WS_Arena_FightStart_Req, challenge)["Msg"]["RetData"]["BattleInfo"].json(), first["BattleInfo"].json());
}

TEST_F(Occasions, TheLoneRideIsFoughtInWavesWithHisReserves) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    for (int hero : {2002, 2004, 2014}) player->gain({Type::Hero, hero, 1});
    // The one reserve raised above the others. He is expected at the head of the second wave,
    // which shows that the stronger ones come first.
    infoOf(player->hero(2004)).set("Level", 40);
    // This trial isn't open every day, so the loop goes on day by day until the refusal is no
    // longer NotOpen. The request that ends the loop is already a start, and the one after it asks
    // for the same again.
    Value lone = {{"TrialType", ETrialType::NarrowMeet}, {"Level", 1}};
    while (refused(M::WS_Trial_FightStart_Req, lone) == EErrorCode::NotOpen) wait(Day);
    Value order = ask(M::WS_Trial_FightStart_Req, lone)["BattleInfo"];
    EXPECT_EQ(order["EnemyFormation"].size(), 2);
    ASSERT_EQ(order["SelfFormation"].size(), 3);
    EXPECT_EQ(infoOf(order["SelfFormation"][1]["HeroList"][0])["TemplateId"].num(), 2004);
}

TEST_F(Occasions, TheTowerRestsBeforeTheMorning) {
    be(40);
    // A refusal of 0 means that the request passed. The tower is closed at three and four o'clock
    // and open at two and five.
    for (auto [hour, refusal] : {std::pair(2, 0), {3, Resting}, {4, Resting}, {5, 0}}) {
        waitUntil(hour);
        EXPECT_EQ(refused(M::WS_Pata_FightStart_Req, {{"Layer", 1}}), refusal) << hour;
    }
}

// Nobody waits for ever at the same gate, and who storms it all day gains nothing by that.
TEST_F(Occasions, AGarrisonUnderSiegeStarves) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    Value level{{"LevelId", 70002}, {"LevelType", ELevelType::Normal}};
    // Fights the level once and returns the first attribute of the first enemy. It is read from
    // the start, so it shows their strength before this outcome counts.
    auto storm = [&](EBattleResult outcome) {  // and how strong they were
        Value start = ask(M::WS_GameLevel_FightStart_Req, level);
        finish(M::WS_GameLevel_FightResult_Req, start, 0, outcome);
        return start["BattleInfo"]["EnemyFormation"][0]["HeroList"][0]["HeroAttr"][0][2].real();
    };
    double fresh = storm(EBattleResult::Fail);
    // Five days of defeats leave the garrison at full strength. The three attempts a day show that
    // repeated storms on one day don't bring the weakening any nearer.
    for (int day = 1; day <= 5; day++) {
        for (int time = 0; time < 3; time++) EXPECT_EQ(storm(EBattleResult::Fail), fresh) << day;
        wait(Day);
    }
    // The sixth day of defeats is the first on which the enemies are weaker. The day after, they
    // are weaker still.
    double hungry = storm(EBattleResult::Fail);
    EXPECT_LT(hungry, fresh);
    wait(Day);
    EXPECT_LT(storm(EBattleResult::Win3), hungry);
    // The storm before this one was won, which ends the siege, so the garrison is back at exactly
    // its first strength.
    EXPECT_EQ(storm(EBattleResult::Fail), fresh);  // others have come since
}

TEST_F(Occasions, ALordsFallIsNewsOnce) {
    be(20);
    int last = qoForceSetTable.getLastLevelId(4);
    // Stops one level short of the lord's last, so that the first fight of the loop is the one
    // that brings him down.
    conquer(*player, last - 1, ELevelType::Normal);
    for (bool first : {true, false}) {
        finish(M::WS_GameLevel_FightResult_Req, ask(M::WS_GameLevel_FightStart_Req, {{"LevelId", last}, {"LevelType", 1}}));
        // On the second round the level is won again but no such message comes. The lookup then
        // gives an empty Value, which reads as 0 and as an empty text.
        EXPECT_EQ(pushed(M::WS_Scroll_Ntf)["SysChat"].num(), int(first));
        EXPECT_EQ(pushed(M::WS_Scroll_Ntf)["Content"].text().find("了董卓势力，") != std::string::npos, first);  // of which this is 下篇
    }
}

TEST_F(Occasions, WhatARareBoxHoldsIsNews) {
    constexpr int RareBox = 3062411, CommonBox = 3023021, ItsKey = 4020001;
    be(20);
    player->gain({{Type::Item, RareBox, 50}, {Type::Item, CommonBox, 1}, {Type::Item, ItsKey, 1}});
    ask(M::WS_Bag_OpenBox_Req, {{"TemplateId", CommonBox}, {"Count", 1}});
    // An ordinary box makes no news, so the message after the rare ones is owed to what they are
    // and not to the opening itself.
    EXPECT_FALSE(pushed(M::WS_Scroll_Ntf));
    ask(M::WS_Bag_OpenBox_Req, {{"TemplateId", RareBox}, {"Count", 50}});
    EXPECT_NE(pushed(M::WS_Scroll_Ntf)["Content"].text().find("打开神将碎片箱·甲，获得了"), std::string::npos);
}

TEST_F(Occasions, ALanternKeepsForAWeekAndIsThenSold) {
    constexpr Award lanterns{Type::Item, 2042601, 3};
    player->gain(lanterns);
    wait(6 * Day);
    ask(M::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count(lanterns), 3);
    wait(Day);
    // The week is over but nothing has sold the lanterns yet. They may no longer be used to pay,
    // even while they still lie in the bag.
    EXPECT_EQ(refusal([&] { payFresh(*player, lanterns); }), EErrorCode::NotEnoughItem);
    // Taken before the sale, so the final sum covers both lots: the 3 that have expired and the 3
    // gained next, 6 in all.
    int gold = player->count({Type::Gold});
    player->gain(lanterns);  // new ones don't revive the old
    // Only the fresh three count. Had the new ones renewed the old, this would be 6.
    EXPECT_EQ(player->count(lanterns), 3);
    wait(7 * Day);
    ask(M::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count(lanterns), 0);
    EXPECT_EQ(player->count({Type::Gold}), gold + 6 * qoItemTable[lanterns.id].sellPrice);
}

TEST_F(Occasions, ALanternIsGoodForNoLongerThanItsFair) {
    constexpr int Lantern = 2042601;
    waitUntil("2024-03-05 12:00:00");
    player->gain({Type::Item, Lantern, 3});
    // A week from the start would reach to March 12 at noon. The fair closes on March 8 at five in
    // the morning, and the earlier end applies.
    EXPECT_EQ(player->data["BagItemList"].find("TemplateId", Lantern)["TimeLimit"].real(),
              GetTimeByDate("2024-03-08 05:00:00", serverZone()));
}

TEST_F(Occasions, HisCapacityGrowsAsHisPagesPromise) {
    // Stamina grows by one with each level from 100 and stops at 150: level 2 gives 101, level 51
    // gives 150 and level 52 no more. The bag follows the VIP level instead.
    for (auto [level, vip, stamina, bag] : {std::tuple(1, 0, 100, 150), {2, 4, 101, 170}, {51, 10, 150, 200}, {52, 10, 150, 200}}) {
        // The VIP level is set first, because be ends with the heartbeat that has to take both
        // into account.
        player->data["BaseInfo"].set("VipLevel", vip);
        be(level);
        Value capacity = ask(M::WS_SyncData_UpgradeInfo_Req)["CapacityInfo"];
        EXPECT_EQ(std::pair(capacity["Tili"].num(), capacity["Bag"].num()), std::pair(stamina, bag)) << level;
    }
}

TEST_F(Occasions, AFullBagTakesNoPiecesFromBoxesButAllElse) {
    constexpr int Sword = 1010101, SuitBox = 3050006, GemBox = 3030201;
    // 150 swords take up the whole bag of a player without VIP levels. The boxes are items and
    // don't need its places.
    player->gain({{Type::Item, Sword, 150}, {Type::Item, SuitBox, 1}, {Type::Item, GemBox, 1}});
    // The table decides which of the two requests opens this box, so the test holds for either
    // kind.
    bool chosen = qoItemTable[SuitBox].subType == EBoxType::Selectable;
    EXPECT_EQ(
        refused(chosen ? M::WS_Bag_SelectableBoxOpen_Req : M::WS_Bag_OpenBox_Req, {{"TemplateId", SuitBox}, {"Count", 1}, {"Index", 1}}),
        EErrorCode::BagFull);
    // The refusal comes before the box is paid, so it isn't lost.
    EXPECT_EQ(player->count({Type::Item, SuitBox}), 1);
    ask(M::WS_Bag_OpenBox_Req, {{"TemplateId", GemBox}, {"Count", 1}});
}

TEST_F(Occasions, AnEquipmentFateGivesWhatItsHeroLacksByNature) {
    constexpr int Caocao = 1001, Fate = 1005;
    be(60);
    player->gain({{Type::Hero, Caocao, 1}, {Type::Gold, 0, 100000}, {Type::Item, qoFateTable.getRecord(Fate)->fateCondition[0], 1}});
    Value hero = player->hero(Caocao), bag = player->data["BagEquipList"];
    infoOf(hero).set("Level", 60);
    // The piece that the fate asks for was gained last, so it is at the end of the bag.
    putOn(*player, hero, bag[bag.size() - 1]);
    settle();
    // The attribute list is ordered by type and types count from 1, hence the index one lower.
    auto pierce = [&] { return player->hero(Caocao)["HeroAttr"][EAttrType::PierceDamage - 1][2].num(); };
    int before = pierce();
    ask(M::WS_Hero_ExchangeFate_Req, {{"TemplateId", Caocao}, {"FateIdDes", Fate}});
    EXPECT_EQ(pierce(), before + 350);
    // The fate stays exchanged, but a hero at level 1 no longer benefits from it, so the 350 must
    // vanish with the level.
    infoOf(hero).set("Level", 1);  // he has taught another
    settle();
    EXPECT_EQ(pierce(), before);
}

TEST_F(Occasions, TheOpeningContestIsHeldOnce) {
    double end = player->show("ActivityOp")["EndTm"].real();
    // The end is looked at on sixteen days in a row. A contest that began anew after its close
    // would show a later end on one of them.
    for (int day = 0; day < 16; day++) {
        wait(Day);
        EXPECT_EQ(player->show("ActivityOp")["EndTm"].real(), end) << day;
    }
}

// ---- The end of an occasion

TEST_F(Occasions, WhatADayLeavesUntakenComesByOneLetterOnce) {
    waitUntil(12);
    player->today("RobTreasure").set("Draws", 30);
    for (auto* count : {"Answered", "Right"}) player->today("Quiz").set(count, 10);
    // The card runs for three of the five days of absence, which gives the 3 * 100 diamonds below,
    // apart from the 60 owed for other things.
    player->own("CardEnds").set(std::to_string(EVipGoodsType::Month), serverDay() + 3);
    wait(5 * Day);  // the card goes on without him
    std::vector<Award> owed{
        {Type::Gold, 0, 150000},   {Type::Diamond, 0, 60 + 3 * 100}, {Type::Item, 2040201, 10}, {Type::Item, 2040301, 10},
        {Type::Item, 2040501, 30}, {Type::Item, 3040301, 1},         {Type::WishTicket, 0, 1}};
    // Looks on three days in a row. The letters are summed, so a reward sent again on a later day
    // would make the list grow.
    for (int look = 0; look < 3; look++) {
        EXPECT_EQ(awardList(enclosed("未领取的奖励")).json(), awardList(owed).json());
        wait(Day);
    }
}

TEST_F(Occasions, TasksDoneAndNotReportedOpenTheBoxesOfTheDayAndTheWeek) {
    be(40);
    for (auto* deed : {"NormalLevel", "ShopBuy", "BarDraw", "ExchangeGold", "ExchangeFood", "EquipUpgrade", "Arena", "HeroXilian"})
        player->did(deed, 20);
    wait(Day);
    auto left = enclosed("未领取的奖励");
    // Only the daily boxes at 20 and 50 points hold diamonds here, 10 and 20. The points also
    // remain in the week's count, which stands at 75 after the day has changed.
    EXPECT_EQ(std::ranges::find(left, Type::Diamond, &Award::type)->count, 10 + 20);  // diamonds for 20 and 50
    EXPECT_EQ(ask(M::WS_DailyTask_GetData_Req)["DailyTask"]["WeekTaskInfo"]["ActiveCount"].num(), 75);
}

TEST_F(Occasions, AttemptsBoughtAndNotUsedArePaidBackInTheMorning) {
    be(60);
    conquer(*player, 70001, ELevelType::Normal);
    // A date on which the timed boss is running, as its attempts are among those bought.
    waitUntil("2023-12-06 12:00:00");
    foundVillage(*player, 6000);
    // The refund is compared with the diamonds of the whole letter, so other claims of the village
    // are settled or removed before anything is bought.
    ask(M::WS_Maze_GetGongPinAward_Req);
    player->today("Maze").remove("Stars");
    player->gain({Type::Diamond, 0, 1000});
    Value boss{{"ActId", ask(M::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0]["ActId"]}};
    int had = player->count({Type::Diamond});
    // The boss is bought twice. What was paid is measured by the diamonds that are gone, so the
    // test needs no prices.
    for (auto& [buy, what] :
         {std::pair(M::WS_Maze_BuyCombatNum_Req, Value::record()),
          {M::WS_ActivityGm_ForceBuyFight_Req, boss},
          {M::WS_ActivityGm_ForceBuyFight_Req, boss},
          {M::WS_ShopKing_BuyCount_Req, Value::record()}})
        ask(buy, what);
    int paid = had - player->count({Type::Diamond});
    wait(Day);
    auto left = enclosed("未领取的奖励");
    EXPECT_EQ(std::ranges::find(left, int(Type::Diamond), &Award::type)->count, paid);
}

TEST_F(Occasions, AnAttemptCountsAsSpentOnceItIsUsed) {
    be(60);
    player->gain({Type::Diamond, 0, 1000});
    int had = player->count({Type::Diamond}), card = 0, spent = player->done("SpendDiamond");
    Value king = ask(M::WS_ShopKing_BuyCount_Req)["ShopKingInfo"];
    int price = had - player->count({Type::Diamond});
    ASSERT_GT(price, 0);
    // Uses up all attempts, the bought one last. Before each of them the spent diamonds are
    // unchanged; only when the last is gone does the price count.
    for (int left = king["LeftCount"].num(); left > 0; left--) {
        EXPECT_EQ(player->done("SpendDiamond"), spent) << left;
        ask(M::WS_ShopKing_GetAward_Req, {{"ShopIndex", ++card}});
    }
    ask(M::WS_ShopKing_BuyCount_Req);
    for (int morning = 0; morning < 2; morning++) {  // the second one comes back
        // The second attempt was paid but never used. It mustn't count as spent, neither on the
        // same day nor after the refund of the next morning.
        EXPECT_EQ(player->done("SpendDiamond"), spent + price) << morning;
        wait(Day);
    }
}

TEST_F(Occasions, WhatWasBoughtForADayAndNotUsedIsPaidBack) {
    int before = 0;
    // Each row writes the counters of one day, lets the day end and names the diamonds expected
    // back. The two arena rows differ only by one challenge, which is enough to make the resets
    // count as used.
    for (auto& [mode, today, price] : std::initializer_list<std::tuple<const char*, Value, int>>{
             {"Arena", {{"Resets", 2}, {"Challenges", 0}}, 50},
             {"Arena", {{"Resets", 2}, {"Challenges", 1}}, 0},
             {"Levels", {{"2:10001", {{"Resets", 1}, {"Fights", 0}}}}, 20},
             {"Tomb", {{"ResetCount", 1}, {"DayFightCnt", 0}}, 20},
             {"CrossServer", {{"Bought", 5}, {"Combats", 5}}, 50 + 100},
             {"CrossServer", {{"Resets", 1}, {"Climbs", 0}}, 200},
             {"ForKing", {{"Bought", 3}, {"Fights", 6}}, 100 + 150}}) {
        for (auto [field, value] : today.fields()) player->today(mode).set(field, value);
        wait(Day);
        auto all = enclosed("未领取的奖励");
        auto diamonds = std::ranges::find(all, int(Type::Diamond), &Award::type);
        int now = diamonds == all.end() ? 0 : diamonds->count;
        // Letters of earlier rows are still in the list, so only the growth since the last row
        // belongs to this one.
        EXPECT_EQ(now - before, price) << mode << today.json();
        before = now;
    }
}

TEST_F(Occasions, WhatIsOrderedInTimeIsDeliveredOnceAfterItsActivity) {
    constexpr int BeginnersPack = 25001, Card = 52601, CampaignGift = 52602;
    waitUntil("2023-12-05 12:00:00");
    ask(M::WS_ActivityGm_GetData_Req);
    // Two orders for each of the goods, all placed while the offers are running.
    std::vector<std::string> orders[2];
    for (auto& list : orders)
        for (int goods : {BeginnersPack, Card, CampaignGift}) list.push_back(order(goods));
    // More than a month later the activities are over. The first order of each is still delivered
    // since it was placed in time, and the second is turned down because the goods have been
    // delivered once.
    waitUntil("2024-01-09 12:00:00");
    for (auto& id : orders[0]) {
        int had = player->count({Type::Diamond});
        EXPECT_TRUE(payOrder(id)) << id;
        EXPECT_GT(player->count({Type::Diamond}), had) << id;
    }
    for (auto& id : orders[1]) EXPECT_FALSE(payOrder(id)) << id;
    // A card that had been counted for both orders would have 60 days.
    EXPECT_EQ(signiaDaysLeft(*player), 30);
}

TEST_F(Occasions, AFightCountsForTheDayInWhichItBegan) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    Value transport = {{"TrialType", ETrialType::GoldCopy}, {"Level", 1}};
    auto attempts = [&] {
        return ask(M::WS_Trial_GetInfo_Req)["AllTrialInfo"]["TrialList"].find("TrialType", ETrialType::GoldCopy)["FightCount"].num();
    };
    for (int minutes : {2, 40}) {
        // From four o'clock the loop moves on 59 minutes, so the fight begins at 4:59, just before
        // the day changes. If the trial is closed then, the rest of the day brings the clock back
        // to four.
        waitUntil(4);
        do {
            wait(59 * 60);
            if (!refused(M::WS_Trial_FightStart_Req, transport)) break;
            wait(Day - 59 * 60);
        } while (true);
        // The check for a refusal has itself started the fight, so its answer is taken from the
        // frames and not asked for again.
        Value started = Value::parse(frames.at(0))["Msg"]["RetData"];
        wait(minutes * 60);
        // Lets the server pass into the new day before the result arrives, at 5:01 or at 5:39.
        player->keepInStep();
        finish(M::WS_Trial_FightResult_Req, started);
        // The new day has no attempt used, because the fight belongs to the day before.
        EXPECT_EQ(attempts(), 0) << minutes;
    }
}

TEST_F(Occasions, ATimedBossIsFoughtToTheEndOfTheFight) {
    be(40);
    // Two minutes before the boss leaves at five. The result is sent at 5:03, after his end.
    waitUntil("2023-12-08 04:58:00");
    Value boss = ask(M::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0];
    Value started = ask(M::WS_ActivityGm_ForceFightStart_Req, {{"ActId", boss["ActId"]}, {"TeamList", Value::list()}});
    wait(5 * 60);
    player->keepInStep();
    // Built by hand and not through finish, as this result also carries ActId and HpPercent, which
    // must be in place before it is signed.
    Value fields = {{"RandomSeed", started["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"ActId", boss["ActId"]}, {"HpPercent", 100}};
    fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
    EXPECT_GT(ask(M::WS_ActivityGm_ForceFightResult_Req, fields)["AwardList"].size(), 0);
    EXPECT_FALSE(enclosed("征讨吕布未领奖励").empty());  // his chest
}

TEST_F(Occasions, AFightThatHasBeenPausedBeyondItsActivityStillPays) {
    be(40);
    waitUntil("2023-12-08 04:58:00");
    Value boss = ask(M::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0];
    Value started = ask(M::WS_ActivityGm_ForceFightStart_Req, {{"ActId", boss["ActId"]}, {"TeamList", Value::list()}});
    // A whole hour and no step of the server in between, so the result itself is the first thing
    // to meet the end of the activity.
    wait(3600);
    Value fields = {{"RandomSeed", started["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"ActId", boss["ActId"]}, {"HpPercent", 100}};
    fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
    Value told = ask(M::WS_ActivityGm_ForceFightResult_Req, fields);
    EXPECT_GT(told["AwardList"].size(), 0);
    EXPECT_EQ(told["Result"].num(), 0);
    EXPECT_TRUE(player->data["Mails"].find("Title", "限时征讨"));
}

TEST_F(Occasions, StepsThatAnActivityLeavesComeByLetter) {
    constexpr int For648 = 16480;
    waitUntil("2023-12-07 12:00:00");
    ask(M::WS_ActivityGm_GetData_Req);
    pay(For648);
    std::vector<Award> waiting;
    // Collects what could be claimed on the last day. It has to be done before the end, when the
    // tiers are still shown with their state.
    for (Value tier : ask(M::WS_ActivityGm_GetData_Req)["RechargeSum"][0][tierKindOf("RechargeSum")->list])
        if (tier["State"].num() == ETierState::Waits)
            for (auto& award : awardsOf(tier["AwardList"])) waiting.push_back(award);
    ASSERT_FALSE(waiting.empty());
    // On the second morning the sum must be the same, so the letter is sent once and not with each
    // new day.
    for (int day = 0; day < 2; day++) {
        wait(Day);
        EXPECT_EQ(awardList(enclosed("累计充值未领奖励")).json(), awardList(summed(waiting)).json());
    }
}

TEST_F(Occasions, TheCofferOpensOnEachOfItsDays) {
    waitUntil("2030-03-01 12:00:00");
    // The day is advanced in the loop's own step, so each round finds a coffer that has just been
    // renewed.
    for (int day = 1; day <= 7; day++, wait(Day)) {
        ASSERT_EQ(ask(M::WS_ActivityGm_GetData_Req)["CipherBox"].size(), 1) << day;
        Activity coffer = running(*player, "CipherBox").at(0);
        // The answer is taken from the activity's state of that day, so the guess must be right.
        // One read on the day before might no longer be.
        Value guess = {{"ActId", coffer.id}, {"Cipher", coffer.today["Cipher"]}};
        EXPECT_EQ(ask(M::WS_ActivityGm_CipherBox_Req, guess)["Result"].num(), 1) << day;
    }
}

TEST_F(Occasions, APassThatIsPaidInTimeCountsWhoeverHearsOfItLate) {
    constexpr int Levels = 39;
    be(60);
    waitUntil("2023-12-24 12:00:00");
    walkKingRoad(*player, Levels);
    pay(kingRoadBase("goodsId").num());
    waitUntil("2023-12-26 12:00:00");
    // The login is the first the server hears of him since the season ended. The pass was paid two
    // days before and has to count for that season.
    ask(M::WS_Login_Game_Req);
    Value road = player->data["KingRoad"];
    // The season has moved him past the 39 levels he walked. With the pass, the rewards of kings
    // must stand as high as the ordinary ones.
    EXPECT_GT(road["KingAwardLv"].num(), Levels);
    EXPECT_EQ(road["KingAwardLv"], road["NormalAwardLv"]);
}

TEST_F(Occasions, APassThatIsPaidAfterItsSeasonOpensTheLevelsReachedInIt) {
    constexpr Award OfKings{Type::Item, 3040600, 40};  // ten on each tenth level
    be(60);
    waitUntil("2023-12-24 12:00:00");
    walkKingRoad(*player, 40);
    waitUntil("2023-12-26 12:00:00");
    // Takes him into the new season before he pays, so the payment comes when the old road is
    // already closed.
    settle();
    pay(kingRoadBase("goodsId").num());
    waitUntil("2024-01-02 12:00:00");
    auto left = enclosed("霸王之业未领奖励");
    // Levels 10, 20, 30 and 40 were reached, at 10 pieces each, so 40 have to be in the letter.
    EXPECT_TRUE(std::ranges::any_of(left, [&](auto& award) { return award.id == OfKings.id && award.count == OfKings.count; }));
}

TEST_F(Occasions, WhoComesBackAfterYearsReadsTheRankThatHeHadOnTheKingRoad) {
    auto rival = world.enter(1002, 1);
    rival->data["BaseInfo"].set("Level", 60);
    be(60);
    waitUntil("2023-12-24 12:00:00");
    walkKingRoad(*rival, 200);
    // With 150 levels against the 200 of his rival he ends second in this season, which is what
    // the letter must say.
    walkKingRoad(*player, 150);
    // Only the rival is heard from in the later seasons, so they pass while the player is away and
    // mustn't replace the rank he had in the first.
    for (auto* next : {"2024-01-02 12:00:00", "2024-02-02 12:00:00"}) {
        waitUntil(next);
        rival->hear(M::WS_KingRoad_GetBaseInfo_Req, Value::record());
    }
    settle();
    EXPECT_NE(ask(M::WS_Mail_GetList_Req).json().find("上一期霸王之业中名列第2，"), std::string::npos);
}

TEST_F(Occasions, WhatIsPaidOnTheLastOfSevenDaysCountsThoughHisClientIsGone) {
    constexpr int For648 = 16480;
    // Ten minutes before the seventh day ends. With the 1200 seconds after the payment, the next
    // request comes ten minutes after it.
    wait(int(startOfDay(player->data["Seven"]["FirstDay"].num() + 7) - serverTime()) - 600);
    pay(For648);
    wait(1200);
    // The payment was made without a request from him, and it still counts for the seven days
    // although he asks after their end.
    EXPECT_EQ(ask(M::WS_ActivityOs_GetData_Req)["OsBaseInfo"]["Recharge"].num(), 6480);
}

TEST_F(Occasions, AFightOfWhichHeHasNotHeardIsToldAgain) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    waitUntil("2023-12-07 12:00:00");
    ask(M::WS_Login_GameComplete_Req);
    befriend(*player, firstPerson);
    Value boss = ask(M::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0]["ActId"];
    for (auto& [start, fields] : {std::pair(M::WS_ActivityGm_ForceFightStart_Req, Value{{"ActId", boss}, {"TeamList", {firstPerson}}}),
                                  {M::WS_Bgz_FightStart_Req, {{"Index", 1}}}}) {
        Value fight = ask(start, fields);
        // A new login in the middle of a fight, as if the answer had been lost. The server then
        // sends the start once more by itself, with the same seed.
        send(M::WS_Login_Game_Req);
        EXPECT_EQ(pushed(answerTo(start))["BattleInfo"]["RandomSeed"], fight["BattleInfo"]["RandomSeed"]) << nameOf(start);
    }
    // Telling the fight again mustn't take another attempt at the boss.
    EXPECT_EQ(ask(M::WS_ActivityGm_GetData_Req)["LimitTimeForce"][0]["LeftCount"].num(), 2);
}

TEST_F(Occasions, AVillageLearnsOfEveryRaidOnIt) {
    constexpr int Raiders = 16;
    be(60);
    conquer(*player, 70001, ELevelType::Normal);
    foundVillage(*player, 6000);
    int passed = player->data["Maze"]["BePassCount"].num();
    for (int i = 0; i < Raiders; i++) {
        auto raider = world.enter(2000 + i, 1);
        // Each raid lasts 1800 seconds and a raider comes every minute, so all sixteen are under
        // way at once and none may replace another.
        receiveRaider(player->id(), *raider, serverTime() + 1800);
        // Every second raid succeeds. Of 16 raiders these are 8, the number by which BePassCount
        // has to grow.
        if (i % 2) yieldToRaider(player->id(), *raider);
        wait(60);
    }
    wait(1800 + LongestFight);  // a last fight may outlast a raid
    Value village = ask(M::WS_Maze_GetData_Req);
    EXPECT_EQ(village["MazeDefendInfo"]["BeCombatCount"].num(), Raiders);
    EXPECT_EQ(village["MazeSelfMapInfo"]["BePassCount"].num(), passed + Raiders / 2);
}

TEST_F(Occasions, WhoeverPursuesTheThronesRivalsMeetsHisLike) {
    be(60);
    leadBestLegion(*player);
    // Several pursuits, as one weak rival could be chance. His level of 60 was set directly, and
    // his heroes didn't grow with it.
    for (int pursuit = 0; pursuit < 5; pursuit++) {
        int rival = ask(M::WS_ForKing_FightStart_Req)["PlayerBaseInfo"]["PlayerId"].num();
        EXPECT_LT(personLevel(rival), 20);  // his heroes are still a beginner's
    }
}

TEST_F(Occasions, TheThronesPrizesAreHisWhoeverLeavesAfterwards) {
    be(60);
    leadBestLegion(*player);
    double end = ask(M::WS_ForKing_GetDetail_Req)["CrossServerForKingBaseInfo"]["FightEndTm"].real();
    Value runs = {{std::to_string(player->id()), 5000}};
    // Writes 5000 miles for him into the contest, under his legion and his own id, to make the
    // outcome certain without running them.
    shared("LegionDispute")["Contest"]["Miles"].set(std::to_string(legionOf(player->id()).id()), runs);
    // Half a minute before the contest ends, so the pursuit begins in time and its result comes
    // after the end, where it must still bring a distance.
    wait(int(end - serverTime()) - 30);
    Value pursuit = ask(M::WS_ForKing_FightStart_Req);
    wait(5 * 60);  // the winner is known by now
    EXPECT_GT(finish(M::WS_ForKing_FightResult_Req, pursuit)["Distance"].num(), 0);
    send(M::WS_Legion_Quit_Req);
    for (int day = 0; day < 6; day++) {  // they are paid once, and the next only in a week
        wait(Day);
        settle();
        // He has left the legion, yet the prize is his. It stays at 2000 through all six days, so
        // it is paid neither less nor again.
        EXPECT_EQ(enclosed("天子争夺战奖励").at(0).count, 2000);
    }
}

TEST_F(Occasions, TheThronesPrizesBearTheDateOfTheirContestHoweverLongHeStaysAway) {
    be(60);
    leadBestLegion(*player);
    finish(M::WS_ForKing_FightResult_Req, ask(M::WS_ForKing_FightStart_Req));
    double end = ask(M::WS_ForKing_GetDetail_Req)["CrossServerForKingBaseInfo"]["FightEndTm"].real();
    wait(50 * Day);
    // The letter is only read 50 days later, but must be dated within an hour of the end of the
    // contest.
    EXPECT_NEAR(ask(M::WS_Mail_GetList_Req)["MailList"].find("Title", "天子争夺战奖励")["SenderTm"].real(), end, Hour);
}

TEST_F(Occasions, ALegionRisesWithItsRivalsWhileItsPlayersStayAway) {
    be(60);
    leadBestLegion(*player);
    Legion legion = legionOf(player->id());
    auto given = [&] {
        int sum = 0;
        // The legion is looked up again for each sum, so what other requests have changed
        // meanwhile is included.
        for (Value member : legionById(legion.id()).data["Members"]) sum += member["Donate"].num();
        return sum;
    };
    settle();
    auto other = world.enter(2000, 1);
    int before = given();
    for (int day = 0; day < 8; day++) {
        wait(Day);
        // Another player's heartbeat keeps the server going each day while the first sends
        // nothing. The donations must grow all the same.
        other->hear(M::WS_Common_HeartBeat_Req, Value::record());
    }
    EXPECT_GT(given(), before);
}

TEST_F(Occasions, ALegionsBossWaitsForTheBlowThatIsFallingBeforeHeComesBack) {
    be(60);
    leadBestLegion(*player);
    waitUntil("2023-12-02 04:58:00");  // the morning on which all return
    Value boss = ask(M::WS_LegionBoss_GetInfo_Req)["BossInfoList"].find("State", ELegionBossState::Fighting);
    // A boss beyond the first, so that his return with the morning can be told from a legion that
    // has not got anywhere yet.
    ASSERT_GT(boss["BossId"].num(), 1);
    Value fields{{"RandomSeed", ask(M::WS_LegionBoss_StartFight_Req, {{"BossId", boss["BossId"]}})["BattleInfo"]["RandomSeed"]},
                 {"HpPercent", 100}};
    wait(5 * 60);
    // The day has changed while the blow is still under way. It must count for the boss of the day
    // before, and only then may the ranking be paid and the boss return with all his health.
    player->keepInStep();
    fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
    ask(M::WS_LegionBoss_FightResult_Req, fields);
    EXPECT_FALSE(enclosed("军团首领排名奖励").empty());
    EXPECT_FALSE(enclosed("军团首领未领奖励").empty());  // his chest
    EXPECT_EQ(ask(M::WS_LegionBoss_GetInfo_Req)["BossInfoList"].find("BossId", boss["BossId"])["LeftHp"].num(), 100);
}

TEST_F(Occasions, TheArenasNightlyChallengerComesInTheMorningWhoeverAsksWhen) {
    be(40);
    enterArena(*player, 30);
    waitUntil(23);
    // A whole day without a request, up to eleven at night. The fight must still be dated to the
    // start of the day and not to the moment of asking.
    wait(Day);
    settle();
    Value fight = ask(M::WS_Arena_RecordList_Req)["RecordList"][0];
    EXPECT_EQ(fight["RecordTm"].real(), startOfDay(serverDay()));
}

TEST_F(Occasions, ABoughtFlipTurnsACardWhateverTheThronesFavour) {
    be(60);
    leadBestLegion(*player);
    crownLegionOf(*player);
    player->gain({Type::Diamond, 0, 200});
    // The crown of his legion grants flips beyond the usual number, and he uses four of them.
    for (int card = 1; card <= 4; card++) ask(M::WS_ShopKing_GetAward_Req, {{"ShopIndex", card}});
    // Another legion now holds the throne, so he has used more flips than he is allowed. What is
    // left must read 0, and a bought flip must give a full 1 and not vanish in that debt.
    shared("LegionDispute").set("Winner", {{"ServerId", 9}, {"LegionId", 0}});
    EXPECT_EQ(ask(M::WS_ShopKing_GetDetail_Req)["ShopKingInfo"]["LeftCount"].num(), 0);
    EXPECT_EQ(ask(M::WS_ShopKing_BuyCount_Req)["ShopKingInfo"]["LeftCount"].num(), 1);
    ask(M::WS_ShopKing_GetAward_Req, {{"ShopIndex", 5}});
    // The one bought flip is used up, so the next card is refused.
    EXPECT_EQ(refused(M::WS_ShopKing_GetAward_Req, {{"ShopIndex", 6}}), EErrorCode::NotEnoughCount);
}

TEST_F(Occasions, AFriendsGiftWaitsUntilItIsTaken) {
    auto other = world.enter(1002, 1);
    befriend(*player, other->id());
    other->hear(M::WS_Friends_GiveTili_Req, {{"PlayerId", player->id()}});
    // The gift outlasts the day on which it was given. After it has been taken, another day
    // doesn't bring it back.
    wait(Day);
    Value taken = ask(M::WS_Friends_GetTili_Req, {{"PlayerId", other->id()}});
    EXPECT_EQ(taken["FriendsDetail"]["FriendsBaseData"]["GetTili"].num(), EGiftState::Taken);
    wait(Day);
    EXPECT_GT(refused(M::WS_Friends_GetTili_Req, {{"PlayerId", other->id()}}), 0);
}
