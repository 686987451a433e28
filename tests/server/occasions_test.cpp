// What the server brings about by itself, and what it keeps of every fight.
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/hero/bonds.h"
#include "rules/protocol/signature.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/heroes/smiths.h"
#include "server/host/times.h"
#include "server/modes/campaign.h"
#include "support/server.h"

using Type = ECommonAwardType;
using M = MSG_ID;

struct Occasions : Served {
    Occasions() {
        player->data["BaseInfo"].set("RoleName", "赵子龙");
        player->line = [](const std::string&) {};  // news is for those who are there
        waitUntil(12);
    }
    void be(int level) {
        player->data["BaseInfo"].set("Level", level);
        settle();
    }
    void settle() { ask(M::WS_Common_HeartBeat_Req); }
    void wait(int seconds) { moveClock(seconds * 1000LL); }
    void waitUntil(int hour) { wait(int((hour * Hour + Day - (int64_t(serverTime()) + serverZone()) % Day) % Day)); }
    Value finish(M result, const Value& start, int energy = 0) {
        Value fields = {{"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"Energy", energy}};
        fields.set("Sign", fightResultReqSign(fields, player->id(), player->ticket));
        return ask(result, fields);
    }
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
    for (int energy = 0; auto& mode : modes) {
        Value start = ask(mode.start, mode.ask);
        EXPECT_EQ(start["BattleInfo"]["SelfFormation"][0]["BattleGod"]["Energy"].num(), energy) << nameOf(mode.start);
        energy += 20;
        EXPECT_EQ(finish(mode.result, start, energy)["GodInfo"]["Energy"].num(), energy) << nameOf(mode.result);
    }
}

TEST_F(Occasions, AFightAskedForAgainIsWonOnce) {
    be(20);
    Value rival = ask(M::WS_Arena_GetData_Req)["PlayerList"][0]["PlayerFormationInfo"]["PlayerTipsInfo"];
    Value challenge = {{"PlayerId", rival["PlayerId"]}}, first = ask(M::WS_Arena_FightStart_Req, challenge);
    wait(NET_TIMEOUT);
    Value again = ask(M::WS_Arena_FightStart_Req, challenge);
    EXPECT_EQ(again["BattleInfo"].json(), first["BattleInfo"].json());
    EXPECT_EQ(player->done("Arena"), 1);

    finish(M::WS_Arena_FightResult_Req, first);
    std::string wealth = player->data["Wealth"].json();
    ask(M::WS_Common_FightExpAddition_Req);  // a notice has had him ask that meanwhile
    finish(M::WS_Arena_FightResult_Req, first);
    Value otherEnding = {{"RandomSeed", again["BattleInfo"]["RandomSeed"]}, {"Result", 2}};
    otherEnding.set("Sign", fightResultReqSign(otherEnding, player->id(), player->ticket));
    EXPECT_EQ(refused(M::WS_Arena_FightResult_Req, otherEnding), EErrorCode::ConditionNotMet);
    EXPECT_EQ(player->data["Wealth"].json(), wealth);
    EXPECT_NE(send(M::WS_Arena_FightStart_Req, challenge)["Msg"]["RetData"]["BattleInfo"].json(), first["BattleInfo"].json());
}

TEST_F(Occasions, TheLoneRideIsFoughtInWavesWithHisReserves) {
    be(40);
    conquer(*player, 70001, ELevelType::Normal);
    for (int hero : {2002, 2004, 2014}) player->gain({Type::Hero, hero, 1});
    infoOf(player->hero(2004)).set("Level", 40);
    Value lone = {{"TrialType", ETrialType::NarrowMeet}, {"Level", 1}};
    while (refused(M::WS_Trial_FightStart_Req, lone) == EErrorCode::NotOpen) wait(Day);
    Value order = ask(M::WS_Trial_FightStart_Req, lone)["BattleInfo"];
    EXPECT_EQ(order["EnemyFormation"].size(), 2);
    ASSERT_EQ(order["SelfFormation"].size(), 3);
    EXPECT_EQ(infoOf(order["SelfFormation"][1]["HeroList"][0])["TemplateId"].num(), 2004);
}

TEST_F(Occasions, TheTowerRestsBeforeTheMorning) {
    be(40);
    for (auto [hour, refusal] : {std::pair(2, 0), {3, EErrorCode::NotOpen}, {4, EErrorCode::NotOpen}, {5, 0}}) {
        waitUntil(hour);
        EXPECT_EQ(refused(M::WS_Pata_FightStart_Req, {{"Layer", 1}}), refusal) << hour;
    }
}

TEST_F(Occasions, ALordsFallIsNewsOnce) {
    be(20);
    int last = qoForceSetTable.getLastLevelId(4);
    conquer(*player, last - 1, ELevelType::Normal);
    for (bool first : {true, false}) {
        finish(M::WS_GameLevel_FightResult_Req, ask(M::WS_GameLevel_FightStart_Req, {{"LevelId", last}, {"LevelType", 1}}));
        EXPECT_EQ(pushed(M::WS_Scroll_Ntf)["SysChat"].num(), int(first));
    }
}

TEST_F(Occasions, ALanternKeepsForAWeekAndIsThenSold) {
    constexpr Award lanterns{Type::Item, 2042601, 3};
    player->gain(lanterns);
    wait(6 * Day);
    ask(M::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count(lanterns), 3);
    wait(Day);
    EXPECT_EQ(refusal([&] { payFresh(*player, lanterns); }), EErrorCode::NotEnoughItem);
    int gold = player->count({Type::Gold});
    player->gain(lanterns);  // new ones don't revive the old
    EXPECT_EQ(player->count(lanterns), 3);
    wait(7 * Day);
    ask(M::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count(lanterns), 0);
    EXPECT_EQ(player->count({Type::Gold}), gold + 6 * qoItemTable[lanterns.id].sellPrice);
}

TEST_F(Occasions, HisCapacityGrowsAsHisPagesPromise) {
    for (auto [level, vip, stamina, bag] : {std::tuple(1, 0, 100, 150), {2, 4, 101, 170}, {51, 10, 150, 200}, {52, 10, 150, 200}}) {
        player->data["BaseInfo"].set("VipLevel", vip);
        be(level);
        Value capacity = ask(M::WS_SyncData_UpgradeInfo_Req)["CapacityInfo"];
        EXPECT_EQ(std::pair(capacity["Tili"].num(), capacity["Bag"].num()), std::pair(stamina, bag)) << level;
    }
}

TEST_F(Occasions, AFullBagTakesNoPiecesFromBoxesButAllElse) {
    constexpr int Sword = 1010101, SuitBox = 3050006, GemBox = 3030201;
    player->gain({{Type::Item, Sword, 150}, {Type::Item, SuitBox, 1}, {Type::Item, GemBox, 1}});
    bool chosen = qoItemTable[SuitBox].subType == EBoxType::Selectable;
    EXPECT_EQ(
        refused(chosen ? M::WS_Bag_SelectableBoxOpen_Req : M::WS_Bag_OpenBox_Req, {{"TemplateId", SuitBox}, {"Count", 1}, {"Index", 1}}),
        EErrorCode::BagFull);
    EXPECT_EQ(player->count({Type::Item, SuitBox}), 1);
    ask(M::WS_Bag_OpenBox_Req, {{"TemplateId", GemBox}, {"Count", 1}});
}

TEST_F(Occasions, AnEquipmentFateGivesWhatItsHeroLacksByNature) {
    constexpr int Caocao = 1001, Fate = 1005;
    be(60);
    player->gain({{Type::Hero, Caocao, 1}, {Type::Gold, 0, 100000}, {Type::Item, qoFateTable.getRecord(Fate)->fateCondition[0], 1}});
    Value hero = player->hero(Caocao), bag = player->data["BagEquipList"];
    infoOf(hero).set("Level", 60);
    putOn(*player, hero, bag[bag.size() - 1]);
    settle();
    auto pierce = [&] { return player->hero(Caocao)["HeroAttr"][EAttrType::PierceDamage - 1][2].num(); };
    int before = pierce();
    ask(M::WS_Hero_ExchangeFate_Req, {{"TemplateId", Caocao}, {"FateIdDes", Fate}});
    EXPECT_EQ(pierce(), before + 350);
}

TEST_F(Occasions, TheOpeningContestIsHeldOnce) {
    double end = player->show("ActivityOp")["EndTm"].real();
    for (int day = 0; day < 16; day++) {
        wait(Day);
        EXPECT_EQ(player->show("ActivityOp")["EndTm"].real(), end) << day;
    }
}
