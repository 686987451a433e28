// Technology, the hero temple and the offices of the court.
#include "features/hero/qoHeroHandler.h"
#include "features/office/office.h"
#include "features/tech/qoTechHandler.h"
#include "features/tech/qoTechItemDetail.h"
#include "features/tech/tech.h"
#include "features/temple/temple.h"
#include "rules/tech/qoTechTable.h"
#include "rules/temple/qoTempleTable.h"
#include "server/heroes/heroes.h"
#include "server/people/battles.h"
#include "support/played.h"
#include <map>

using Type = ECommonAwardType;

TEST(TechTable, ALeapGoesAsFarAsLevelAndFoodAllow) {
    struct Case {
        int tech, level, playerLevel, food, cost, reached;
    };
    // The first three show the two limits: at 100 food a level, 450 pays for four levels from 10
    // and leaves 50; at 15 the player's own level stops him however much food he has; 99 doesn't
    // buy even one. The last case stops at 16 with food to spare.
    constexpr Case cases[] = {
        {1001, 10, 15, 450, 400, 14},    {1001, 15, 15, 9999, 0, 15},          {1001, 10, 15, 99, 0, 10},
        {3001, 2, 40, 100000, 70000, 6}, {3001, 15, 100, 9000000, 850000, 16},
    };
    for (auto& c : cases) {
        auto leap = qoTechTable[c.tech].getTechMaxUpgradeCost(c.level, c.playerLevel, c.food);
        EXPECT_EQ(std::pair(leap.cost, leap.level), std::pair(c.cost, c.reached)) << c.tech << " at " << c.level;
    }
    EXPECT_EQ(totalGain(qoTechTable[2006], 5), "暴击 +40 增伤 +40");
    EXPECT_EQ(totalGain(qoTechTable[4001], 10), "提供自身战斗力的 +2.2%作为攻击加成");
}

TEST(TechTable, NoTwoReadAlike) {  // a shape strengthens only those who stand in it
    std::map<std::string, int> alike;
    // emplace keeps the first entry of a text and returns it, so a second technology with the same
    // words meets the id of the first and fails.
    for (auto& tech : qoTechTable) EXPECT_EQ(alike.emplace(tech.description, tech.id).first->second, tech.id) << tech.description;
}

struct Court : Played {
    // Writes to the server's side and then logs in, so the client sees the change. The list of
    // technologies is replaced as a whole: without the second argument he has studied nothing.
    void be(int level, const char* techs = "[]") {
        player->data["BaseInfo"].set("Level", level);
        player->data.set("TechList", Value::parse(techs));
        login();
    }
    bool shows(std::string_view path) { return see<Node>(path).shown(); }
    int inBattle(int attr) {
        // The answer is dropped; what is read is the line-up that the server would send into a
        // battle. An entry holds the attribute first and its value third, and an attribute that is
        // missing counts as 0.
        player->hear(MSG_ID::WS_Tech_GetData_Req, Value::record());
        for (Value entry : lineup(*player)["HeroList"][0]["HeroAttr"])
            if (entry[0].num() == attr) return entry[2].num();
        return 0;
    }
};

TEST_F(Court, ShapesWaitOnlyWhenAllCanRise) {
    player->gain({Type::Food, 0, 1000});
    for (auto [techs, waits] :
         {std::pair(R"([{"TechId":2001,"Level":20},{"TechId":2002,"Level":3}])", false),
          {R"([{"TechId":2001,"Level":5},{"TechId":2002,"Level":3}])", true},
          {R"([{"TechId":2001,"Level":0}])", false},
          {R"([{"TechId":2001,"Level":20},{"TechId":1001,"Level":3}])", true},
          {"[]", false}}) {
        be(20);
        // Set in the client's data after the login, so that exactly these entries are judged and
        // not what the server makes of them.
        g_GameData.set("TechList", Value::parse(techs));
        // At level 20 a shape on 20 has reached its limit, and then the other shape doesn't call,
        // though it could rise. A technology of another kind still calls by itself, as the fourth
        // case shows.
        EXPECT_EQ(kTechHandler->hasTechCanUpgrade(), waits) << techs;
    }
}

TEST_F(Court, WhatHasJustOpenedWaitsToBeStudied) {
    player->gain({Type::Food, 0, 100000});
    be(13);
    EXPECT_EQ(g_GameData["TechList"].size(), 0);
    // At 13 his list was still empty; one level later a shape is open to him without his having
    // studied anything.
    be(14);
    EXPECT_TRUE(kTechHandler->hasTechFormationCanUpgrade());
    // None of these can rise at level 20, so the call below must come from a technology that the
    // list doesn't hold yet.
    const char* allAtTheirCap =
        R"([{"TechId":1001,"Level":20},{"TechId":1002,"Level":20},{"TechId":2001,"Level":20},{"TechId":3001,"Level":16}])";
    be(20, allAtTheirCap);
    EXPECT_TRUE(kTechHandler->hasTechCanUpgrade());
}

TEST_F(Court, TechnologyIsStudiedWithFood) {
    // 550 food pays for five levels at 100 each: one by btnUp, from 9 to 10, then four by
    // btnFastUp, up to 14. The 50 left don't reach for another, so the button is disabled although
    // his level would allow 15.
    player->data["Wealth"].set("Food", 550);
    be(15, R"([{"TechId":1001,"Level":9},{"TechId":1002,"Level":15}])");
    int crit = inBattle(EAttrType::Violent);
    showTechWnd({});
    tap("btnUp");
    EXPECT_EQ(see<Label>("total").text, "暴击 +40");
    tap("btnFastUp");
    tap("right");
    EXPECT_EQ(see<Digits>("detail/level").text, "14");
    EXPECT_EQ(player->count({Type::Food}), 50);
    EXPECT_FALSE(see<Button>("btnUp").enabled);
    // The five levels bring 10 in battle, measured on the server's line-up before and after and
    // not on the window's words.
    EXPECT_EQ(inBattle(EAttrType::Violent), crit + 10);
}

TEST_F(Court, AFirstLevelNeedsNoMoreFoodThanItsPriceSays) {
    // With no food at all, a price that differed from the shown 0 would keep him from the first
    // level.
    player->data["Wealth"].set("Food", 0);
    be(30, "[]");
    showTechWnd(ETechTab::Func);
    EXPECT_EQ(see<Digits>("price").text, "0");
    tap("btnUp");
    EXPECT_EQ(kTechHandler->getStudyedTechLevel(3001), 1);
}

TEST_F(Court, TechnologyWaitsForThePlayersLevel) {
    player->gain({Type::Food, 0, 100000});
    be(35, R"([{"TechId":3001,"Level":5}])");
    showTechWnd(ETechTab::Func);
    EXPECT_EQ(see<Label>("requirement").text, "需要: 角色37级");
    EXPECT_FALSE(see<Button>("btnFastUp").enabled);
    // Asks the server past the window, whose button is disabled, so that the server's own check is
    // tested. The first message that comes back carries the code.
    auto refusalOf = [&](int tech) {
        return Value::parse(player->hear(MSG_ID::WS_Tech_Upgrade_Req, {{"TechId", tech}}).at(0))["Msg"]["RetCode"].num();
    };
    EXPECT_EQ(refusalOf(3001), EErrorCode::NotEnoughLevel);
    EXPECT_EQ(refusalOf(4002), EErrorCode::NotEnoughLevel);
    // No technology has this number, which is told apart from one that is merely too high for him.
    EXPECT_EQ(refusalOf(7), EErrorCode::InvalidId);

    tap("tab4");
    tap("btnUp");
    EXPECT_TRUE(kTechHandler->parterEnableByPos(EParterAttrType::Attack));
    tap("tech4002/frame");
    EXPECT_TRUE(shows("locked"));
    EXPECT_EQ(see<Label>("requirement").text, "需要: 角色40级");
}

TEST_F(Court, APartnersPlaceOpensWithTheLevelThatItsLockNames) {
    for (int position : {EParterAttrType::Attack, EParterAttrType::Defend, EParterAttrType::HP}) {
        // The level is taken from the handler that words the lock, and tried on both sides: one
        // level below it the place is closed, on it open.
        int named = kTechHandler->getParterTechOpenLevel(position);
        be(named - 1);
        EXPECT_FALSE(kTechHandler->parterEnableByPos(position)) << position;
        be(named);
        EXPECT_TRUE(kTechHandler->parterEnableByPos(position)) << position;
    }
    be(50, R"([{"TechId":4001,"Level":0}])");  // of an older world
    EXPECT_TRUE(kTechHandler->parterEnableByPos(EParterAttrType::Attack));
}

TEST_F(Court, APartnerStrengthensThoseWhoFight) {
    player->gain({Type::Hero, 2002, 1});
    be(60, R"([{"TechId":4003,"Level":50}])");
    // Measured before the partner takes his place, so that the difference below is his share
    // alone.
    int alone = inBattle(EAttrType::HP);
    player->own("Formation").set("Layout", Value::list({0, firstHero, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2002}));
    // The partner's share is 0.3 of his power; for a power of 1000 that is 300. The 1 allows for
    // rounding.
    EXPECT_NEAR(inBattle(EAttrType::HP) - alone, 0.3 * infoOf(player->hero(2002))["FV"].num(), 1);
}

TEST(TempleTable, RoomsRiseAsFarAsThePlayerHasCome) {
    auto rise = [](int level, int exp, int playerLevel) {
        auto reached = qoTempleTable.rise({level, double(exp)}, playerLevel);
        return std::pair(reached.level, int(reached.exp));
    };
    // Two levels at 30 each use up the 60. From level 2 the next costs 30 as well, so 50 leave 20,
    // but only from player level 20 on; at 19 the 50 are kept unspent. At 200 the room is full and
    // what is left over is dropped.
    EXPECT_EQ(rise(0, 60, 1), std::pair(2, 0));
    EXPECT_EQ(rise(2, 50, 20), std::pair(3, 20));
    EXPECT_EQ(rise(2, 50, 19), std::pair(2, 50));
    EXPECT_EQ(rise(199, 9000, 110), std::pair(200, 0));
}

TEST_F(Court, FragmentsOfTheBestHeroesRaiseTheirRoom) {
    player->gain({{Type::Hero, 1002, 1}, {Type::Hero, 2002, 1}, {Type::Hero, 2009, 1}, {Type::Soul, 0, 1000}});
    for (int hero : {1002, 2002, 2009}) player->gain({Type::HeroFrag, hero, 3});
    // Only this hero gets the stars that his fragments need before they can be given; the first
    // card is his.
    infoOf(player->hero(2002)).set("Star", 8);
    be(25);
    showHeroTempleWnd(ETempleRoomType::Force);
    EXPECT_TRUE(shows("dot1") && !shows("dot2"));
    EXPECT_EQ(see<Label>("effect").text, "无");
    tap("sacrifice");
    EXPECT_EQ(see<Rows>("cards").count(), 2);
    tap("cards/1/cell");  // he lacks stars
    tap("sacrifice");
    EXPECT_EQ(said(), "没有任何祭祀材料");
    tap("cards/0/cell");
    tap("greatest");
    tap("confirm");
    // Three fragments at 500 jade each make 1500. He owns 1200, the 1000 from above and 200 from
    // the start, so the number is red and the button grey.
    EXPECT_EQ(see<Digits>("cost").text, "1500");
    EXPECT_EQ(see<Digits>("cost").strip, "font/rank_num_red.png");
    EXPECT_EQ(see<Label>("owned").text, "拥有:1200");
    EXPECT_EQ(see<Node>("sacrifice").grey, Node::Yes);
    tap("sacrifice");
    EXPECT_EQ(said(), "玉魂不足");
    player->gain({Type::Soul, 0, 5000});
    login();
    // The window stays open through the login and must take up the new jade by itself.
    pass(1.5);
    EXPECT_EQ(see<Digits>("cost").strip, "font/rank_num_green.png");
    // Three fragments bring 30 each, and 90 is just what the first three levels cost.
    EXPECT_EQ(see<Label>("exp").text, "0(+90)/30");
    EXPECT_EQ(see<Digits>("nextLevel").text, "3");
    tap("sacrifice");
    EXPECT_EQ(said(), "成功祭祀");
    EXPECT_EQ(see<Label>("attrs/0/now").text, "1200");

    player->gain({Type::HeroFrag, 2002, 1});
    login();
    tap("sacrifice");
    tap("cards/0/cell");
    // The room stands on 3, and the next level asks for a player of 30; he is 25, so even the
    // choice of a card is turned away.
    EXPECT_EQ(said(), "等级30级可以继续祭祀");

    // Written straight into the record, since no fragments could lift the room so far at his
    // level.
    player->data["TempleInfo"][0].set("Level", qoTempleTable.maxLevel());
    login();
    tap("close");
    pass(1);
    EXPECT_EQ(see<Node>("sacrifice").grey, Node::Yes);
    tap("sacrifice");
    EXPECT_EQ(said(), "已满级");
}

TEST_F(Court, AnEmptyRoomTellsWhoseFragmentsItTakes) {
    be(25);
    for (auto [room, words] : {std::pair(ETempleRoomType::Intelligence, "天生S级智将满星后，碎片才能用于祭祀"),
                               {ETempleRoomType::Tili, "天生S级体将满星后，碎片才能用于祭祀"}}) {
        showHeroTempleWnd(room);
        tap("sacrifice");
        EXPECT_EQ(see<Label>("nothing/words").text, words);
        tap("close");
    }
}

TEST_F(Court, ARoomThatWasGivenTooMuchRisesWithItsPlayer) {
    player->gain({{Type::Hero, 2002, 1}, {Type::HeroFrag, 2002, 10}, {Type::Soul, 0, 5000}});
    infoOf(player->hero(2002)).set("Star", 8);
    be(29);
    // Sent past the window. Ten fragments bring 300: 90 lift the room to 3, and the other 210
    // wait, because level 4 needs a player of 30.
    player->hear(MSG_ID::WS_Temple_Upgrade_Req, {{"RoomType", ETempleRoomType::Force}, {"FragList", Value::parse("[[2002,10]]")}});
    login();
    auto reached = [] { return g_GameData["TempleInfo"][0]["Level"].text() + " " + g_GameData["TempleInfo"][0]["Exp"].text(); };
    // The attributes are numbered from 1 and the list from 0, hence the 1 taken off.
    auto crit = [this] { return player->hero(2002)["HeroAttr"][EAttrType::Violent - 1][2].num(); };
    int before = crit();
    EXPECT_EQ(reached(), "3 210");
    player->data["BaseInfo"].set("Level", 40);
    // The notices of the risen level are handed to the client by hand, in place of a login. At 40
    // the room takes two more levels for 90 together, which leaves 120 of the 210.
    for (auto& notice : player->keepInStep()) g_WsMsgHandler->receive(notice);
    EXPECT_EQ(reached(), "5 120");
    EXPECT_EQ(crit() - before, 10);
}

TEST_F(Court, ARoomTakesNoMoreThanItsHighestLevelNeeds) {
    // Jade for 100 fragments, so that only the room's limit decides how many of the 80 are taken.
    player->gain({{Type::Hero, 2002, 1}, {Type::Hero, 1002, 1}, {Type::Soul, 0, 100 * templeCost()}});
    for (int hero : {2002, 1002}) {
        infoOf(player->hero(hero)).set("Star", 8);
        player->gain({Type::HeroFrag, hero, 40});
    }
    be(110);
    player->data["TempleInfo"][0].set("Level", 199);  // from there it takes 50
    int jade = player->count({Type::Soul});
    player->hear(MSG_ID::WS_Temple_Upgrade_Req,
                 {{"RoomType", ETempleRoomType::Force}, {"FragList", Value::parse("[[2002,40],[1002,40]]")}});
    EXPECT_EQ(player->data["TempleInfo"][0]["Level"].num(), 200);
    // The list is used in its order: all 40 of the first hero, then 10 of the second, which makes
    // the 50. Jade is charged for those alone.
    EXPECT_EQ(player->count({Type::HeroFrag, 1002}), 30);
    EXPECT_EQ(jade - player->count({Type::Soul}), 50 * templeCost());
}

TEST_F(Court, AnOfficePaysOnceADay) {
    player->own("Office").set("OfficeId", 1003);
    be(50);
    int gold = player->count({Type::Gold});
    showOfficeWnd();
    EXPECT_EQ(see<Label>("season").text, "新赛季重置官职【庶民】");
    tap("offices/60/choose");
    EXPECT_EQ(see<Label>("title").text, "伍长");
    EXPECT_FALSE(shows("getAward"));
    tap("offices/59/choose");
    tap("getAward");
    EXPECT_EQ(player->count({Type::Gold}), gold + 3000);
    EXPECT_FALSE(shows("offices/59/dot"));
    tap("getAward");
    EXPECT_EQ(said(), "今日俸禄已领取");
    // Asks once more past the window: the server itself must not pay a second time on the same
    // day.
    player->hear(MSG_ID::WS_Office_GetAward_Req, Value::record());
    EXPECT_EQ(player->count({Type::Gold}), gold + 3000);
    moveClock(24 * 3600 * 1000);
    player->hear(MSG_ID::WS_Office_GetAward_Req, Value::record());
    EXPECT_EQ(player->count({Type::Gold}), gold + 6000);
}
