/*
 * Plays the god weapon's windows as a player would and checks what comes of it, both on the labels
 * and in the record that the client holds. The fixture stocks the player, logs him in and opens
 * the window. From there the tests tap, hold or wait, and read the result from g_GameData, from
 * kGodHandler or from the frames sent. Some also change the player's own record or ask the server
 * directly, and a change of that kind needs a login before the client knows of it.
 */
#include "features/gods/gods.h"
#include "features/gods/qoGodHandler.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/gods/godRules.h"
#include "server/modes/campaign.h"
#include "support/played.h"

using Type = ECommonAwardType;
constexpr int smallStone = 2022101, bigStone = 2052101, starStone = 2042201, skillCharm = 2042301;

// begin fills the record before login, so that the client starts from it. The level matters: the
// weapon cannot rise above the player's 23.
struct Gods : Played {
    void begin(const std::vector<Award>& owned) {
        player->data["BaseInfo"].set("Level", 23);
        player->gain(owned);
        login();
        showGodWnd();
    }
    static Value god() { return g_GameData["GodInfo"]; }
};

TEST(GodRules, ALevelThatIsJustFullIsNotLeft) {
    // Level 1 takes 100 and level 2 another 200, so 300 in all is still level 2 and 301 is the
    // first of level 3. The cap of 3 holds 99999 there.
    for (auto [total, level] : {std::pair(0, 1), {100, 1}, {101, 2}, {300, 2}, {301, 3}, {99999, 3}})
        EXPECT_EQ(godRules::getLevelByexp(total, 3), level) << total;
}

TEST_F(Gods, TheFirstIsHisFromTheStartAndOthersComeWithChapters) {
    EXPECT_EQ(god()["GodId"].num(), 5);
    EXPECT_EQ(kGodHandler->getGodSkillDesc(101, 1), "对全体敌人造成1364点法术伤害，并有22%概率造成目标【昏迷】1回合。");

    conquer(*player, qoForceSetTable.getLastLevelId(4), ELevelType::Normal);
    kGodHandler->updateGodInfo(Value::parse(player->show("GodInfo").json()), true);
    EXPECT_EQ(kGodHandler->getnewGodId, 4);

    showGodWnd();
    tap("btnChange");
    EXPECT_TRUE(see<Node>("spuse").visible);
    tap("btnArrowleft");
    EXPECT_EQ(see<Label>("godGetWay").text, "通过" + qoForceTable[16].name + "章节获得");
    EXPECT_FALSE(see<Node>("btnSure").visible);
    // The first step goes back to the weapon in use, the second reaches weapon 4, which btnSure
    // takes below.
    for (int i = 0; i < 2; i++) tap("btnArrowright");
    showGodDetailWnd(4);
    EXPECT_TRUE(see<Node>("notInUse").visible);  // its skills are told as of level 0
    showGodDetailWnd(5);
    EXPECT_FALSE(see<Node>("notInUse").visible);
    tap("close");
    player->data["GodInfo"]["SkillList"][0].set("Level", 3);
    tap("btnSure");
    EXPECT_EQ(see<Label>("name").text, "黄金虎符");
    EXPECT_FALSE(see<Node>("slot9").visible);  // they come one after the other
    pass(1);
    EXPECT_TRUE(see<Node>("slot9").visible);
    EXPECT_EQ(kGodHandler->getSkillLevel(401), 3);  // as the choice has promised
    EXPECT_EQ(Value::parse(player->hear(MSG_ID::WS_God_Change_Req, {{"GodId", 2}}).at(0))["Msg"]["RetCode"].num(), EErrorCode::InvalidId);
}

TEST_F(Gods, OneThatIsTakenBeforeItsWindowOpensIsShownThere) {
    conquer(*player, qoForceSetTable.getLastLevelId(4), ELevelType::Normal);
    login();
    showGodListWnd();
    tap("btnArrowright");
    tap("btnSure");
    ASSERT_EQ(god()["GodId"].num(), 4);
    showGodWnd();
    EXPECT_FALSE(see<Node>("slot9").visible);
    pass(1.5);
    // The same weapon is reported again, and slots that have already appeared must not be hidden
    // by it.
    kGodHandler->updateGodInfo(god());
    EXPECT_TRUE(see<Node>("slot9").visible);
}

TEST_F(Gods, OneThatAWinHasOpenedIsNewThoughTheLineWasLostBeforeItsAnswer) {
    begin({});
    conquer(*player, qoForceSetTable.getLastLevelId(4), ELevelType::Normal);
    login();  // so that the answer, when it is repeated, says what he holds
    kGodHandler->updateGodInfo(god(), true);
    EXPECT_EQ(kGodHandler->getnewGodId, 4);
    // The same news again: weapon 4 is known by now, so it is not announced twice.
    kGodHandler->updateGodInfo(god(), true);
    EXPECT_EQ(kGodHandler->getnewGodId, 0);
}

TEST_F(Gods, AHeldStoneIsCountedOutAndSentOnce) {
    begin({{Type::Item, smallStone, 5}});
    EXPECT_TRUE(see<Node>("canLevelUp").visible);
    EXPECT_EQ(see<Label>("exp").text, "0/100");
    tap("btnLvUp");
    tap("btnFrame1");  // which just fills its first level
    ASSERT_TRUE(until("GodLevelUp"));
    EXPECT_EQ(see<Label>("exp").text, "0/200");
    auto& frame = see<Button>("btnFrame1");
    Point stone = frame.toWorld({frame.width / 2, frame.height / 2});
    stage.press(0, stone);
    pass(2);
    // While the finger is down only the window counts on; the record stays at 2 until the lift
    // sends one request for all four stones.
    EXPECT_EQ(see<Digits>("level").text, "3");
    EXPECT_EQ(god()["Level"].num(), 2);
    stage.lift(0, stone);
    EXPECT_EQ(Value::parse(sent())["Msg"]["Count"].num(), 4);
    pass(0.2);
    EXPECT_EQ(god()["Level"].num(), 3);
    // Four stones of 100 make 400: 200 fill level 2 and the other 200 stand in level 3.
    EXPECT_EQ(god()["Exp"].num(), 200);
    ASSERT_TRUE(until("GodLevelUp"));
    tap("btnAuto");
    EXPECT_EQ(said(), "神兵石已用完");
}

TEST_F(Gods, FeedingAllStopsAtThePlayersLevelAndWastesNothing) {
    begin({{Type::Item, bigStone, 50}});
    tap("btnLvUp");
    tap("btnAuto");
    tap("right");
    EXPECT_EQ(god()["Level"].num(), 23);
    EXPECT_EQ(50 - player->count({Type::Item, bigStone}), int(godRules::getCurLevelAllExp(23) / 10000) + 1);
    ASSERT_TRUE(until("GodLevelUp"));
    EXPECT_FALSE(see<Button>("btnAuto").enabled);
    EXPECT_FALSE(kGodHandler->isGodCanLevelUp());
}

TEST_F(Gods, AStarOpensASkill) {
    begin({{Type::Item, starStone, 6}, {Type::Gold, 0, 400000}});
    EXPECT_EQ(see<Label>("slot2/opens").text, "2阶开启");
    tap("btnQualityUp");
    EXPECT_EQ(see<Digits>("nextPower").text, "1302");
    EXPECT_EQ(see<Label>("skillName").text, "乾坤借法");
    tap("btnUp");
    ASSERT_TRUE(until("GodStarUp"));
    EXPECT_EQ(see<Digits>("power").text, "1302");
    // The first star took 5 of the 6 stones. The next costs 10, so the second tap leads to where
    // stones are found.
    EXPECT_EQ(see<Digits>("stonesOwned").text, "1/10");
    EXPECT_EQ(kGodHandler->getSkillLevel(502), 1);
    tap("btnUp");
    EXPECT_EQ(frontWindow()->name, "GetWay");
}

TEST_F(Gods, SomeTapsAtItsStarDoNotPayForTheNextOneUnread) {
    stage.cut = Stage::cutOn(1920, 1080);  // there the button lies over the one that pays
    begin({{Type::Item, starStone, 6}, {Type::Gold, 0, 400000}});
    pass(1);
    Box open = onStage(see<Node>("btnQualityUp"));
    Point at{open.x + 40, open.y + open.height / 2};
    // The first tap opens the window and the others fall on its paying button too early to count.
    // The fifth comes after 0.6 seconds of rest and pays.
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(god()["Star"].num(), 1);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_EQ(god()["Star"].num(), 2);
}

TEST_F(Gods, FailuresGatherBlessingUntilASkillRises) {
    begin({{Type::Item, skillCharm, 200}, {Type::Gold, 0, 400000}});
    player->data["GodInfo"]["SkillList"][0].set("Level", 7);
    login();
    showGodSkillUpWnd(1);
    EXPECT_EQ(see<Digits>("rate").text, "5;");
    EXPECT_EQ(see<Node>("btnUp").grey, Node::Yes);
    EXPECT_EQ(see<Label>("objection").text, "需要神兵20级");
    tap("btnUp");
    EXPECT_EQ(said(), "需要神兵20级");

    player->data["GodInfo"].set("Level", 20);
    // From 98 a single failure lifts the rate to 100, so the second try is sure to succeed.
    player->data["GodInfo"]["SkillList"][0].set("Bless", 98);
    login();
    tap("btnUp");
    EXPECT_EQ(said(), "技能升级失败");
    EXPECT_EQ(see<Digits>("rate").text, "100;");
    tap("btnUp");
    ASSERT_TRUE(until("GodSkillUp"));
    EXPECT_EQ(see<Digits>("fromLevel").text, "8");
    EXPECT_EQ(see<Label>("bless").text, "0/100");
    // Both tries cost 2 charms, the failed one too: 200 - 4 = 196.
    EXPECT_EQ(see<Digits>("stonesOwned").text, "196/2");
}
