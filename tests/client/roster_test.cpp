/*
 * Checks what the hero handlers make of the player's records. The fixture fills the global
 * g_GameData afresh with five heroes before a test body runs, the handlers look things up there,
 * and answer() plays a server reply that changes it and sends events. Records are shared handles:
 * what a test sets on a hero it has looked up is what the handlers see next, so the steps within a
 * test build on one another.
 */
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "rules/hero/growth.h"
#include "support/game.h"

struct Heroes : Game {
    // Layout names 1001 and 1008, 1019 has 1001 as its master, and 2001 and 3021 do nothing; the
    // lists asked for below rest on this split.
    Heroes() {
        g_GameData = Value::parse(R"({"HeroList":[
            {"HeroBaseInfo":{"TemplateId":1001,"Level":9,"FV":500,"Quality":2,"Star":2,"AwakeLevel":1},"EquipList":[{"EEquipType":4,"Equip":{"TemplateId":12}},{"EEquipType":1,"Equip":{"TemplateId":10}}],"FashionList":[5]},
            {"HeroBaseInfo":{"TemplateId":1008,"Level":7,"FV":900}},
            {"HeroBaseInfo":{"TemplateId":1019,"Level":8,"FV":950},"PartnerInfo":{"MasterTid":1001}},
            {"HeroBaseInfo":{"TemplateId":2001,"Level":1,"FV":100}},
            {"HeroBaseInfo":{"TemplateId":3021,"Level":1,"FV":300}}],
            "Formation":{"Layout":[0,1001,0,0,0,0,0,0,0,1008,0,0]}})");
    }
    static std::vector<int> ids(const std::vector<Value>& heroes) {
        std::vector<int> ids;
        for (auto& hero : heroes) ids.push_back(hero["HeroBaseInfo"]["TemplateId"].num());
        return ids;
    }
};
using Ids = std::vector<int>;

TEST_F(Heroes, ListsHeroesByWhatTheyDo) {
    EXPECT_EQ(ids(kHeroHandler->getWorkHeros()), (Ids{1001, 1008}));  // fighters before partners, whatever their power
    EXPECT_EQ(ids(kHeroHandler->getEntourageHeros()), Ids{1019});
    EXPECT_EQ(ids(kHeroHandler->getNoUseHeros()), (Ids{2001, 3021}));  // the higher aptitude first
    // By FV from high to low: 900, 500, 300, 100. 1019 is left out despite its 950, since it
    // serves a master.
    EXPECT_EQ(ids(kHeroHandler->getSortedHeros()), (Ids{1008, 1001, 3021, 2001}));
    EXPECT_EQ(ids(kHeroHandler->getHeroByTabType(EHeroTab::Tili)), Ids{2001});
    EXPECT_EQ(kHeroHandler->getHeroByTabType(9).size(), 0u);
    EXPECT_TRUE(kHeroHandler->isEntourage(1019));
    EXPECT_EQ(kHeroHandler->getHeroLevel(77), 1);
    // The fixture lists type 4 before type 1, so this shows that the equipment comes back sorted
    // by type.
    EXPECT_EQ(kHeroHandler->getHeroEquips(1001)[0]["EEquipType"].num(), 1);
    EXPECT_EQ(kHeroHandler->getEmboitement(1001, {10, 12}), 1);  // a weapon belongs to no suit
    EXPECT_EQ(kHeroHandler->getHasCountryNum(ECountryType::Wei), 3);
    EXPECT_EQ(kHeroHandler->getExitFasionList({4, 5}), Ids{5});
}

TEST_F(Heroes, AnswersAddChangeAndRemove) {
    int heard = 0;
    Ear ear{Event_Update_Hero, [&] { heard++; }};
    answer(
        MSG_ID::WS_Hero_Upgrade_Ack,
        Value::parse(
            R"({"DataChange":{"Hero":{"New":[{"HeroBaseInfo":{"TemplateId":4001}}],"Update":[{"HeroBaseInfo":{"TemplateId":1001,"Level":10}},{"HeroBaseInfo":{"TemplateId":4002}}],"Del":[2001,77]}}})"));
    // Three of the five changes take effect: 4001 arrives, 1001 changes, 2001 goes. The update of
    // 4002 and the removal of 77 concern heroes he does not have and raise no event.
    EXPECT_EQ(heard, 3);
    EXPECT_EQ(kHeroHandler->getHeroLevel(1001), 10);
    EXPECT_FALSE(kHeroHandler->hasHeroByTemplateId(2001) || kHeroHandler->hasHeroByTemplateId(4002));
    EXPECT_EQ(g_GameData["HeroList"][4]["HeroBaseInfo"]["TemplateId"].num(), 1001);  // what changed goes to the end
    answer(MSG_ID::WS_Hero_Upgrade_Ack, Value::parse(R"({"DataChange":{"Hero":{"Del":[77]}}})"));
    EXPECT_EQ(heard, 3);
}

TEST_F(Heroes, GrowsAndNamesHeroes) {
    // The detour through JSON makes an independent copy; a plain assignment would share the
    // record, and clearing AwakeLevel would then change info as well.
    Value info = kHeroHandler->getHeroByTemplateId(1001)["HeroBaseInfo"], plain = Value::parse(info.json());
    plain.set("AwakeLevel", 0);
    EXPECT_DOUBLE_EQ(getHeroGrow(info, 2, 8)[0], getHeroGrow(plain, 2, 8)[0] * 1.1);
    EXPECT_EQ(getHeroGrow(info, 2, 99)[0], 0);
    EXPECT_EQ(heroName(info).text, "真·曹操+1");
    EXPECT_EQ(heroName(info).color, 4);
}

TEST_F(Heroes, KeepsTheBestCommentsAtTheTop) {
    auto add = [](int id) { kHeroHandler->addHeroCommentToList({{"UUID", id}}); };
    for (int id = 1; id <= 5; id++) add(id);
    // The first three keep their places and a newcomer is put in at index 3, so 5 pushes 4 back.
    EXPECT_EQ(kHeroHandler->heroCommentList.json(), R"([{"UUID":1},{"UUID":2},{"UUID":3},{"UUID":5},{"UUID":4}])");
    for (int id = 6; id <= 60; id++) add(id);
    // The list is cut at 50. Behind the three fixed ones there is room for 47, so after 60
    // comments these run from 60 down to 14, and 4 to 13 have dropped out.
    EXPECT_EQ(kHeroHandler->heroCommentList.size(), 50);
    EXPECT_EQ(kHeroHandler->heroCommentList[3]["UUID"].num(), 60);
    EXPECT_EQ(kHeroHandler->heroCommentList[49]["UUID"].num(), 14);
}

TEST_F(Heroes, AsksAndRemembersWhomItWasAbout) {
    WS_Hero_UpgradeStar_Req(1001);
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":604},"Msg":{"TemplateId":1001}})");
    EXPECT_EQ(kHeroHandler->lastTemplateId, 1001);
    WS_Hero_Xilian_Req(1001, 2, 10);
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":614},"Msg":{"Count":10,"TemplateId":1001,"Type":2}})");
    int heard = 0;
    Ear ear{Event_HeroSoulHall_Ack, [&] { heard++; }};
    answer(MSG_ID::WS_HeroSoul_GetInfo_Ack, Value::parse(R"({"HeroSoulHallInfo":{"HeroSoulHallList":[{"HallId":11}]}})"));
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(g_GameData["HeroSoulHallInfo"]["HeroSoulHallList"][0]["HallId"].num(), 11);
}

TEST_F(Heroes, ShowsWhatAHeroCouldDo) {
    // Set to fall just short: 49 fragments where a star takes 50, and exactly the 1000 gold that
    // the item step further down needs.
    g_GameData = Value::parse(
        R"({"BaseInfo":{"Level":60},"Wealth":{"Gold":1000,"Soul":500},"BagItemList":[],"HeroFragList":[{"TemplateId":1001,"Count":49}],
        "HeroList":[{"HeroBaseInfo":{"TemplateId":1001,"Level":5,"Quality":1,"Star":1},"SkillList":[{"SkillId":10010,"Level":5}],"HeroSubInfo":{"SkillPoint":9},"PartnerInfo":{"PartnerList":[0,0,0]}}]})");
    Value hero = kHeroHandler->getHeroByTemplateId(1001);
    EXPECT_FALSE(kHeroHandler->getHeroNotify(hero));  // his skill is as high as he is

    hero["SkillList"][0].set("Level", 4);
    EXPECT_TRUE(kHeroHandler->getHeroCanskillUp(hero));
    g_GameData["BagItemList"].add({{"TemplateId", 2020601}, {"Count", 2}});
    EXPECT_TRUE(kHeroHandler->getHeroCanJuxingUp(hero));
    g_GameData["Wealth"].set("Gold", 999);
    EXPECT_FALSE(kHeroHandler->getHeroCanJuxingUp(hero));

    EXPECT_FALSE(kHeroFragHandler->getHeroCanStarUp(1001));
    g_GameData["HeroFragList"][0].set("Count", 50);
    EXPECT_TRUE(kHeroFragHandler->getHeroCanStarUp(1001));
    hero["HeroBaseInfo"].set("AwakeLevel", 1);
    EXPECT_FALSE(kHeroFragHandler->getHeroCanStarUp(1001));  // now he needs more than fragments

    // At star 8 the fragments no longer decide; the answer now follows the temple room, and
    // TempleInfo is not there yet.
    hero["HeroBaseInfo"].set("Star", 8);
    EXPECT_FALSE(kHeroFragHandler->getHeroCanStarUp(1001));
    g_GameData.set("TempleInfo", Value::parse(R"([{"RoomType":1,"Level":200},{"RoomType":2,"Level":0}])"));
    EXPECT_FALSE(kHeroFragHandler->getHeroCanTemple());  // some room can rise, but not his
    EXPECT_FALSE(kHeroFragHandler->getHeroCanStarUp(1001));
    // With room 1 back at level 0 both answers turn, which shows that 1001 depends on that room
    // and that 200 was too high to rise from.
    g_GameData["TempleInfo"][0].set("Level", 0);
    EXPECT_TRUE(kHeroFragHandler->getHeroCanTemple());
    EXPECT_TRUE(kHeroFragHandler->getHeroCanStarUp(1001));
    g_GameData["HeroList"].add({{"HeroBaseInfo", {{"TemplateId", 1}, {"Star", 8}}}});
    EXPECT_FALSE(kHeroFragHandler->getHeroCanStarUp(1));  // from a common soldier no way leads there
}

TEST_F(Heroes, OffersPartnersRefiningAndSouls) {
    // Partner places count from 1. Place 1 holds 1008 with FV 900, and of the unattached heroes
    // 3021 is the strongest with 300; 1019 has 950 but already has a master. Raised to 901, 3021
    // beats 1008 by one.
    Value hero = Value::parse(
        R"({"HeroBaseInfo":{"TemplateId":1001,"Level":80},"PartnerInfo":{"PartnerList":[1008,0,0]},"WashInfo":{"Level":1,"MAttr":[[1,1,180],[2,1,90],[3,1,89]]}})");
    EXPECT_TRUE(kHeroHandler->getHeroCanParner(hero, 2));
    EXPECT_FALSE(kHeroHandler->getHeroCanParner(hero, 3));  // opens at level 90
    EXPECT_FALSE(kHeroHandler->getHeroCanParner(hero, 1));  // nobody free is stronger than the partner he has
    kHeroHandler->getHeroByTemplateId(3021)["HeroBaseInfo"].set("FV", 901);
    EXPECT_TRUE(kHeroHandler->getHeroCanParner(hero, 1));

    g_GameData.set("BaseInfo", {{"Level", 60}});
    int max = qoHeroMainAttrUpgradeTable.getRecord(3, 1)->max;
    // Fills attribute 1 to twice the table's max and attribute 2 to max, so the test follows the
    // table if its number changes.
    hero.set("WashInfo", Value::parse("{\"Level\":1,\"MAttr\":[[1,1," + std::to_string(2 * max) + "],[2,1," + std::to_string(max) + "]]}"));
    g_GameData.set("BagItemList", Value::parse(R"([{"TemplateId":2040401,"Count":9}])"));
    EXPECT_FALSE(kHeroHandler->getHeroCanXiLian(hero));  // the stage is full: stones of another kind are needed
    g_GameData["BagItemList"].add({{"TemplateId", 2040501}, {"Count", 9}});
    EXPECT_TRUE(kHeroHandler->getHeroCanXiLian(hero));

    EXPECT_FALSE(kHeroSoulHallHandler->hasHeroSoulHall());
    g_GameData.set("Wealth", {{"Gold", 100000}});
    EXPECT_TRUE(kHeroSoulHallHandler->hasHeroSoul(11, 3, 1));  // the third in the hall is a hero of his
    EXPECT_FALSE(kHeroSoulHallHandler->hasHeroSoul(11, 1, 1));
    // With a soul recorded at position 3 of hall 11 the same question is answered with no.
    g_GameData.set("HeroSoulHallInfo",
                   Value::parse(R"({"HeroSoulHallList":[{"HallId":11,"HeroSoulList":[{"Position":3,"SoulList":[{"HeroSoulId":11}]}]}]})"));
    EXPECT_FALSE(kHeroSoulHallHandler->hasHeroSoul(11, 3, 1));
}
