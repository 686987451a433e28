/*
 * Drives the line-up through game windows, message answers and the shared globals g_GameData and
 * kFormation, and checks what is shown, said and sent. The fixtures build on each other: LineUp
 * supplies the player and his heroes, BeforeAFight adds fingers on the battle ground, and Hiring
 * and Forming each open one more window on top. A move goes from a drag to kFormation and from
 * there into a save message, whose answer may correct the layout. The last test asks the server
 * side instead, where the same layouts are judged, given a power or refused.
 */
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "features/arena/arena.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/hero/qoHeroHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/lineup/Troop.h"
#include "features/lineup/lineup.h"
#include "features/lineup/qoFormation.h"
#include "features/lineup/qoFormationHelper.h"
#include "features/tech/qoTechHandler.h"
#include "features/trial/trial.h"
#include "rules/battle/places.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/protocol/signature.h"
#include "rules/tech/qoTechTable.h"
#include "support/battle_fixture.h"
#include "support/game.h"
#include "support/server.h"
#include <algorithm>

// Most tests start from this player of level 45 with eight heroes, five of them fighting. The
// constructor fills g_GameData first and sets the layout last, because kFormation works with
// heroes and techs that must already be known. Tests that need something else overwrite single
// entries afterwards.
struct LineUp : Game {
    LineUp() {
        Value heroes = Value::list();
        // The power falls as the id rises: 1001 has 8000 - 1001 = 6999 and 4001 has 3999. So the
        // order here is also the order of strength, and 3001 is the sixth strongest, at index 5 of
        // the list.
        for (int hero : {1001, 1002, 2001, 2002, 2004, 3001, 3014, 4001})
            heroes.add({{"HeroBaseInfo",
                         {{"TemplateId", hero}, {"FV", 8000 - hero}, {"Level", 20}, {"Quality", 5}, {"Star", 2}, {"KnowledgeExp", 10}}}});
        g_GameData.set("HeroList", heroes);
        g_GameData.set("BaseInfo", {{"Level", 45}, {"PlayerId", 7}});
        // 2001 is the shape that the starting layout draws. 4001 opens the first partner cell,
        // number 10. 4003 belongs to cell 12, which stays locked at level 45, and nothing is
        // studied for cell 11.
        g_GameData.set(
            "TechList",
            Value::list({{{"TechId", 2001}, {"Level", 11}}, {{"TechId", 4001}, {"Level", 1}}, {{"TechId", 4003}, {"Level", 1}}}));
        stand({0, 1001, 0, 1002, 2001, 2002, 0, 2004, 0, 0, 0, 0});
    }
    // Sets the layout as if the server had sent it, so no save goes out. The power 12345 and GodId
    // 3 are fixed here; GodId 3 comes back in the save messages that the tests compare.
    static void stand(std::initializer_list<Value> cells, int tech = 2001) {
        kFormation->updateServerFormation({{"TechId", tech}, {"FV", 12345}, {"Layout", Value::list(cells)}}, {{"GodId", 3}});
    }
    // Cells count from 1 to AllCells. The first BattleCells of them are for fighters, and 10 to 12
    // are for partners. An empty cell is printed as 0, so one string shows who moved and that
    // nobody else did.
    static std::string cells() {
        std::string all;
        for (int cell = 1; cell <= AllCells; cell++) all += (cell > 1 ? "," : "") + std::to_string(kFormation->at(cell));
        return all;
    }
};

TEST_F(LineUp, NobodyIsSaidToBeLeftToHireBeforeTheLegionHasBeenAskedFor) {
    g_GameData.set("LegionInfo", {{"LegionId", 5}});
    showTeamForce();
    pass(0.5);
    // The friends' answer is empty too, but it says nothing about the legion. The notice on the
    // second tab has to wait for the members' own answer.
    answer(MSG_ID::WS_Friends_GetData_Ack, {{"FriendsList", Value::list()}});
    tap("tab2");
    EXPECT_FALSE(see<Node>("nobody").visible);
    answer(MSG_ID::WS_Legion_GetMembers_Ack, {{"MemberList", Value::list()}});
    pass(0.1);
    EXPECT_TRUE(see<Node>("nobody").visible);
}

// A shape needs exactly five fighters whom the player owns, on exactly its cells. Cells 2, 4, 5,
// 6, 8 give 2001, while moving the last man from 8 to 9 gives 0. 2006 is found although the tech
// list does not hold it, so recognising a shape does not depend on having studied it.
TEST_F(LineUp, DrawsAShapeWithFiveWhoFight) {
    struct {
        Value cells;
        int shape;
    } cases[] = {
        {Value::list({0, 1001, 0, 1002, 2001, 2002, 0, 2004, 0, 0, 0, 0}), 2001},
        {Value::list({0, 1001, 0, 1002, 2001, 2002, 0, 0, 2004, 0, 0, 0}), 0},
        {Value::list({0, 1001, 0, 1002, 2001, 2002, 0, 0, 0, 0, 0, 0}), 0},
        {Value::list({1001, 0, 1002, 0, 2001, 0, 2002, 0, 2004, 0, 0, 0}), 2006},
        {Value::list({1001, 0, 1002, 0, 2001, 0, 2002, 0, 4018, 0, 0, 0}), 0},     // the last one is no longer his
        {Value::list({1001, 0, 1002, 0, 2001, 0, 2002, 3001, 2004, 0, 0, 0}), 0},  // six
    };
    for (auto& [layout, shape] : cases) {
        qoFormation::Slots slots{};
        // The layout list counts from 0 and the slots from 1, hence cell - 1. Slot 0 stays empty.
        for (int cell = 1; cell <= AllCells; cell++) slots[cell] = layout[cell - 1].num();
        kFormation->replaceSlots(slots);
        EXPECT_EQ(kFormation->getTechId(), shape) << layout.json();
    }
}

TEST_F(LineUp, MovesHeroesAndSavesThemAll) {
    kFormation->replace(10, 3001);
    kFormation->replace(5, 3001);  // leaves the partners' cell; who stood here leaves the line-up
    EXPECT_EQ(cells(), "0,1001,0,1002,3001,2002,0,2004,0,0,0,0");
    // Cell 5 becomes empty because 12 was empty. kFormation accepts the move although cell 12 is
    // still locked for this player; the windows are what keep fingers off locked cells.
    kFormation->exchange(5, 12);
    EXPECT_EQ(cells(), "0,1001,0,1002,0,2002,0,2004,0,0,0,3001");
    // 13 and 0 lie outside the cells, so both calls must leave the layout alone. The fighters left
    // are 1001, 1002, 2002 and 2004, in cells 2, 4, 6 and 8, which makes four.
    kFormation->exchange(2, 13);
    kFormation->replace(0, 4001);
    EXPECT_EQ(kFormation->getWorkingHeroCount(), 4);
    // 3001 in cell 12 counts as a partner and not as working. Hero 0 marks an empty cell, so it
    // must not be found in the line-up although several cells hold 0.
    EXPECT_TRUE(kFormation->isPartner(3001) && !kFormation->isWorking(3001) && !kFormation->isInFormation(0));
    kFormation->save();
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":1300},"Msg":{"GodId":3,"Layout":[0,1001,0,1002,0,2002,0,2004,0,0,0,3001],"TechId":0}})");
}

// Two saves are under way when the first answer comes. That answer still has 1002 in cell 4, and
// taking it over would undo the move to 7. Only the answer to the last save replaces the local
// layout, even where it differs: here it drops 2004.
TEST_F(LineUp, KeepsQuickMovesThatTheServerHasNotSeenYet) {
    auto saved = [](std::initializer_list<Value> cells, int power) -> Value {
        return {{"Formation", {{"TechId", 0}, {"FV", power}, {"Layout", Value::list(cells)}}}, {"GodInfo", {{"GodId", 3}}}};
    };
    kFormation->exchange(2, 1);
    kFormation->save();
    kFormation->exchange(4, 7);
    kFormation->save();
    answer(MSG_ID::WS_Formation_Save_Ack, saved({1001, 0, 0, 1002, 2001, 2002, 0, 2004, 0, 0, 0, 0}, 100));
    EXPECT_EQ(cells(), "1001,0,0,0,2001,2002,1002,2004,0,0,0,0");
    answer(MSG_ID::WS_Formation_Save_Ack, saved({1001, 0, 0, 0, 2001, 2002, 1002, 0, 0, 0, 0, 0}, 200));  // the server's word counts
    EXPECT_EQ(cells(), "1001,0,0,0,2001,2002,1002,0,0,0,0,0");
    EXPECT_EQ(kFormation->getCombatPower(), 200);
}

// A block that the server sends unasked comes as a login answer that holds only that.
TEST_F(LineUp, NewsOfOtherThingsMovesNobody) {
    // The save is still unanswered when the other news comes. 1001 has to stay in cell 1, where
    // the player has put him, and not fall back to cell 2.
    kFormation->exchange(2, 1);
    kFormation->save();
    answer(MSG_ID::WS_Login_Game_Ack, {{"TeamHire", {{"HireList", Value::list()}}}});
    EXPECT_EQ(kFormation->at(1), 1001);
}

TEST_F(LineUp, TellsWhatPartnersGive) {
    EXPECT_EQ(kFormation->getPartPropertyAdd(EParterAttrType::Attack), "攻击位:未上阵");
    EXPECT_EQ(kFormation->getPartPropertyAdd(EParterAttrType::Defend), "防御位:未解锁");
    EXPECT_EQ(kFormation->getPartPropertyAdd(EParterAttrType::HP), "生存位:未解锁");  // studied, but from 50 on
    // Only an open cell counts as empty. Cell 10 is open without a partner, so this is true; once
    // 3001 stands there it is false, although 11 and 12 still hold nobody.
    EXPECT_TRUE(kFormation->hasEmptyParter());
    g_GameData["HeroList"][5]["HeroBaseInfo"].set("FV", 8000);
    kFormation->replace(10, 3001);
    EXPECT_EQ(kFormation->getPartPropertyAdd(EParterAttrType::Attack), "攻击位:全体攻击+162  (孙权)");
    EXPECT_FALSE(kFormation->hasEmptyParter());
}

// ---- Before a fight

struct BeforeAFight : LineUp {
    Point at(std::string path) {  // the middle of a control
        auto node = findNode(frontWindow(), path);
        return node->toWorld({node->width / 2, node->height / 2});
    }
    // Moves one finger in five steps of 0.05 seconds, so that the windows see a movement and not a
    // jump. The pauses before and after let windows and heroes come to rest, and positions passed
    // in are worked out before the first pause.
    void drag(Point from, Point to) {
        pass(0.4);
        stage.press(0, from);
        for (int i = 1; i <= 5; i++) {
            stage.drag(0, {std::lerp(from.x, to.x, float(i) / 5), std::lerp(from.y, to.y, float(i) / 5)});
            pass(0.05);
        }
        stage.lift(0, to);
        answerNothing();
        pass(0.4);
    }
    // A point 40 above the feet, as y grows upwards. Tests take hold of a hero by the body and let
    // him go at the feet of a cell, so both ways of aiming are covered.
    static Point body(int cell) {
        Point feet = getCombatHeroPos(ForceType::Left, cell);
        return {feet.x, feet.y + 40};
    }
    static Point feet(int cell) { return getCombatHeroPos(ForceType::Left, cell); }
};

TEST_F(BeforeAFight, FingersMoveHeroesAndEachMoveIsSaved) {
    showEmbattleLevel(ELevelType::Normal, 1, 10003);
    // 1002 goes from cell 4 to the empty cell 7. The line-up no longer draws 2001, so the save
    // carries TechId 0.
    drag(body(4), feet(7));
    EXPECT_EQ(cells(), "0,1001,0,0,2001,2002,1002,2004,0,0,0,0");
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":1300},"Msg":{"GodId":3,"Layout":[0,1001,0,0,2001,2002,1002,2004,0,0,0,0],"TechId":0}})");
    drag(body(7), feet(2));  // they change places
    EXPECT_EQ(cells(), "0,1002,0,0,2001,2002,1001,2004,0,0,0,0");
    // None of the next four drags changes the layout, so none may cost a message. The number sent
    // is compared rather than the text, since the last message would look the same.
    size_t before = wire->sent.size();
    drag(body(5), {740, 300});  // nobody's ground
    drag(body(5), feet(5));
    drag(body(5), {body(5).x + 15, body(5).y});  // a tap
    drag(feet(9), feet(1));                      // nobody there
    EXPECT_EQ(wire->sent.size(), before);

    EXPECT_TRUE(tap("btnFight"));
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":1800},"Msg":{"ForceId":1,"LevelId":10003,"LevelType":1,"TeamList":[]}})");
    Value record = battleInfo({{}}, {{}});
    // The signature is worked out from the finished record and added last. Changing the record
    // after this line would leave a signature that no longer belongs to it.
    record.set("Sign", fightReqAckSign(record));
    answer(MSG_ID::WS_GameLevel_FightStart_Ack, {{"ForceId", 1}, {"LevelId", 10003}, {"LevelType", 1}, {"BattleInfo", record}});
    pass(0.5);
    EXPECT_FALSE(shownWindow("Embattle"));
    // The combat system outlives the test, so the fight that the answer began has to be ended here
    // before the next test uses it.
    g_CombatSystem.finish();
}

TEST_F(BeforeAFight, NobodyFightsAloneOrTooEarly) {
    // 1001 stands in a partner's cell only, which does not count as a fighter. The second layout
    // has a fighter, so the next obstacle, the level that force 42 asks for, is reached. The tap
    // itself succeeds there; only the request is held back.
    stand({0, 0, 0, 0, 0, 0, 0, 0, 0, 1001, 0, 0});
    showEmbattleLevel(ELevelType::Normal, 42, 420001);
    tap("btnFight");
    EXPECT_EQ(said(), "请选择上阵角色");
    stand({1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
    EXPECT_TRUE(tap("btnFight"));
    EXPECT_EQ(said(), "玩家" + std::to_string(qoForceTable[42].loginLevel) + "级才能进入该关卡");
    EXPECT_TRUE(wire->sent.empty());
}

// The player's hero answers whoever provokes him, so nobody who may stand there alone keeps silent.
TEST_F(BeforeAFight, OnlyEnginesOfWarHaveNothingToSay) {
    std::vector<int> silent;
    for (auto& hero : qoHeroTable)
        if (hero.shortWord1.empty()) silent.push_back(hero.id);
    EXPECT_EQ(silent, (std::vector{17, 18, 19}));
}

TEST_F(BeforeAFight, ShowsTheFirstFiveOfAnotherPlayer) {
    Value heroes = Value::list();
    // Eight heroes arrive out of order. The one in cell 10 is a partner and is not drawn, and of
    // the seven others only the first five cells are, which leaves out 6 and 7.
    for (int cell : {10, 1, 2, 3, 4, 5, 6, 7}) heroes.add({{"Index", cell}, {"TemplateId", 1000 + cell}});
    showEmbattleArena({{"PlayerTipsInfo", {{"PlayerId", 77}, {"RoleName", "吕布"}, {"FV", 5000}}}, {"HeroList", heroes}});
    std::vector<int> shown;
    for (auto& hero : see<Troop>("enemies").standing()) shown.push_back(hero.cell);
    EXPECT_EQ(shown, (std::vector{1, 2, 3, 4, 5}));
    EXPECT_EQ(see<Label>("foeName").text, "吕布");
    // The player's own five fighters have a KnowledgeExp of 10 each, and 5 * 10 = 50. The
    // opponent's heroes come without any.
    EXPECT_EQ(see<Digits>("knowledgeSum").text, "50");
    tap("btnFight");
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":2102},"Msg":{"PlayerId":77}})");
}

TEST_F(BeforeAFight, NobodyWearsABorderThatIsNotHis) {
    showEmbattleArena({{"PlayerTipsInfo", {{"PlayerId", 77}, {"HeadBorderId", 5}}}, {"HeroList", Value::list()}});
    EXPECT_EQ(see<Image>("foeBorder").path, "image/icon/headborder/5.png");
    // The opponent of a level has no border of his own. The 5 of the player shown just before must
    // not stay on the screen, so the default 0 is expected.
    showEmbattleLevel(ELevelType::Normal, 1, 10003);
    EXPECT_EQ(see<Image>("foeBorder").path, "image/icon/headborder/0.png");
    g_GameData["BaseInfo"].set("HeadBorderId", 3);
    showEmbattleTrial(ETrialType::ImageFight, ETrialLevel::Easy);
    EXPECT_EQ(see<Image>("foeBorder").path, see<Image>("ownBorder").path);
}

TEST_F(BeforeAFight, WhateverIsSaidLeavesThePowersInSight) {
    // Gives the world height of a point in a node. As y grows upwards, a plate's top, at its full
    // height, has to be no higher than the bottom of the number, at 0.
    auto edge = [](const Node& node, float y) { return node.toWorld({0, y}).y; };
    for (int hero : {2014, 1016, 1001}) {  // riders are tall, and some talk much
        Value opponent = {{"Index", 7}, {"TemplateId", hero}};
        stand({0, 0, 0, 0, 0, 0, 2004, 0, 0, 0, 0, 0}, 0);
        for (int opening = 0; opening < 8; opening++) {  // each time another line
            showEmbattleArena({{"PlayerTipsInfo", {{"PlayerId", 77}, {"FV", 123456}}}, {"HeroList", Value::list({opponent})}});
            EXPECT_LE(edge(see<Image>("plate1"), see<Image>("plate1").height), edge(see<Digits>("enemyPower"), 0))
                << see<Label>("line1").text;
            EXPECT_LE(edge(see<Image>("plate2"), see<Image>("plate2").height), edge(see<Digits>("power"), 0)) << see<Label>("line2").text;
        }
    }
}

TEST_F(BeforeAFight, AnAnswerLeavesTheInitiativeInSight) {
    stage.cut = 100;  // on a narrower screen it stands close to the heroes
    stand({1001, 0, 2001, 0, 2002, 0, 3001, 0, 1002, 0, 0, 0}, 2006);
    // Large values make the number wide: with five fighters the sum has five digits instead of the
    // usual two. That is the hardest case for the gap between it and the speech plate.
    for (Value hero : g_GameData["HeroList"]) hero["HeroBaseInfo"].set("KnowledgeExp", 6500);
    for (int opening = 0; opening < 20; opening++) {
        showEmbattleArena({{"PlayerTipsInfo", {{"PlayerId", 77}}}, {"HeroList", Value::list()}});
        auto& number = see<Digits>("knowledgeSum");
        EXPECT_GE(see<Image>("plate2").toWorld({0, 0}).x, number.toWorld({number.width, 0}).x) << see<Label>("line2").text;
    }
}

TEST_F(BeforeAFight, TheMirrorStandsAsThePlayerDoes) {
    showEmbattleTrial(ETrialType::ImageFight, ETrialLevel::Easy);
    drag(body(2), feet(9));
    EXPECT_EQ(see<Troop>("enemies").heroIn(9), 1001);
    EXPECT_EQ(see<Troop>("enemies").heroIn(2), 0);
}

// Opens the window for hiring helpers over a fight. Player 11 is in the HireList and therefore
// rests. By power the rows become 11, 13, 12 and 14, so row 1 is player 13 and row 2 is player 12.
struct Hiring : BeforeAFight {
    Hiring() {
        g_GameData.set("TeamHire", {{"HireList", Value::list({11})}});
        g_GameData.set("LegionInfo", {{"LegionId", 1}});
        showEmbattleLevel(ELevelType::Nightmare, 1, 10006);
        tap("head2");
        answer(MSG_ID::WS_Friends_GetData_Ack, {{"FriendsList", list({{11, 900}, {12, 700}, {13, 800}, {14, 100}})}});
        pass(0.1);
    }
    // Friends and legion members arrive with the same fields, so both answers are built from pairs
    // of id and power here.
    static Value list(std::vector<std::pair<int, int>> players) {
        Value all = Value::list();
        for (auto [id, power] : players)
            all.add({{"PlayerBaseInfo", {{"PlayerId", id}, {"RoleName", "友" + std::to_string(id)}, {"FV", power}}}});
        return all;
    }
};

TEST_F(Hiring, TheStrongestWhoDoNotRestJoinTheFight) {
    EXPECT_TRUE(see<Node>("players/0/rest").visible);
    EXPECT_FALSE(see<Node>("players/0/hire").visible);
    tap("players/1/hire");
    tap("players/2/hire");
    // Clearing first makes sure that the choice checked below comes from the automatic one. It
    // passes over 11, who is strongest but rests, and takes 13 and then 12, the order that
    // TeamList has to keep.
    tap("btnClear");
    tap("btnAuto");
    EXPECT_EQ(see<Image>("players/1/order").path, "image/warpath/teamforce/teamforce_sort2.png");
    // Scrolls the list by pulling the rows upwards, since the fourth row lies outside the visible
    // part. The second's wait lets the list come to rest before the row is tapped.
    stage.press(0, at("players/1/row"));
    stage.drag(0, at("players/0/row"));
    stage.drag(0, {740, 600});
    stage.lift(0, {740, 600});  // the fourth is further down
    pass(1);
    // The button is grey but still answers a tap, so that the player is told that two friends are
    // already chosen.
    EXPECT_EQ(see<Button>("players/3/hire").grey, Node::Yes);
    tap("players/3/hire");
    EXPECT_EQ(said(), "已经选择两名好友");
    tap("close");
    EXPECT_FALSE(see<Node>("free2").visible || see<Node>("free3").visible);
    tap("btnFight");
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":1800},"Msg":{"ForceId":1,"LevelId":10006,"LevelType":3,"TeamList":[13,12]}})");
    showEmbattleLevel(ELevelType::Nightmare, 1, 10006);  // the next fight begins alone
    EXPECT_TRUE(see<Node>("free2").visible);
}

TEST_F(Hiring, MembersOfTheLegionJoinToo) {
    tap("tab2");
    answer(MSG_ID::WS_Legion_GetMembers_Ack, {{"MemberList", list({{7, 9999}, {21, 500}})}});  // 7 is he himself
    // The choice is made from the open tab only: 21 joins although the friends 13 and 12 are
    // stronger and free. With the player himself left out, a single helper remains.
    tap("btnAuto");
    stage.tap({40, 40});  // beside the window
    pass(0.5);
    tap("btnFight");
    EXPECT_NE(sent().find(R"("TeamList":[21])"), std::string::npos);
}

TEST_F(Hiring, WhoEndsTheFriendshipIsHiredNoMore) {
    tap("players/1/hire");
    tap("players/2/hire");
    // The new list lacks 13, who was hired first. He drops out and 12 moves up from the third
    // place to the second, so free2 is taken and free3 is open again.
    answer(MSG_ID::WS_Friends_GetData_Ack, {{"FriendsList", list({{12, 700}, {14, 100}})}});
    pass(0.1);
    EXPECT_EQ(see<Label>("count").text, "已选择 1/2");
    tap("close");
    EXPECT_FALSE(see<Node>("free2").visible);
    EXPECT_TRUE(see<Node>("free3").visible);
    tap("btnFight");
    EXPECT_NE(sent().find(R"("TeamList":[12])"), std::string::npos);
}

// ---- The formation window

struct Forming : BeforeAFight {
    Forming() { showFormationWnd(); }
    // Finds the card by the hero's place in the sorted list, so call it again after the list has
    // changed. A hero who is not in the list gives a place behind the last card.
    Point card(int hero) {  // in the list
        int place = 0;
        for (auto& entry : kHeroHandler->getSortedHeros()) {
            if (entry["HeroBaseInfo"]["TemplateId"].num() == hero) break;
            place++;
        }
        return at("heroes/" + std::to_string(place) + "/card");
    }
    Point cell(int cell) { return at("own/cell" + std::to_string(cell)); }
};

TEST_F(Forming, HeroesComeFromTheListAndLeaveTheGround) {
    drag(card(3001), cell(5));  // takes the place of who stood there
    EXPECT_EQ(cells(), "0,1001,0,1002,3001,2002,0,2004,0,0,0,0");
    drag(card(3014), cell(10));
    EXPECT_EQ(cells(), "0,1001,0,1002,3001,2002,0,2004,0,3014,0,0");
    // 3014 leaves cell 10 by himself, so he never stands in two cells, and 1002, who stood in cell
    // 4, leaves the line-up.
    drag(card(3014), cell(4));  // a partner who fights from now on
    EXPECT_EQ(cells(), "0,1001,0,3014,3001,2002,0,2004,0,0,0,0");
    drag(cell(4), {900, 600});  // off the ground
    EXPECT_EQ(cells(), "0,1001,0,0,3001,2002,0,2004,0,0,0,0");
    // Four moves changed something and each was saved once. The three drags that follow are
    // ignored, so the number stays at four.
    EXPECT_EQ(wire->sent.size(), 4u);

    drag(card(1001), cell(1));     // who fights is moved on the ground
    drag(card(4001), card(2004));  // inside the list
    drag(card(4001), cell(11));    // locked
    EXPECT_EQ(wire->sent.size(), 4u);
}

TEST_F(Forming, TheDotStandsWhereAPartnerIsMissing) {
    ASSERT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Formation));
    EXPECT_TRUE(see<Dot>("own/call10").visible);
    EXPECT_FALSE(see<Dot>("own/call11").visible);  // locked
    drag(card(3014), cell(10));
    EXPECT_FALSE(see<Dot>("own/call10").visible);
}

TEST_F(Forming, BesideTheCardsAFingerBringsNobody) {
    std::string before = cells();
    Point beside{1300, card(3001).y};
    // The tap shows that the window reacts to a card at all. Its window has to be hidden again, or
    // the drag below would land on that one and prove nothing.
    tap("heroes/5/card");
    ASSERT_EQ(frontWindow()->name, "RankTipSingle");
    frontWindow()->hide();
    drag(beside, cell(5));
    EXPECT_EQ(cells(), before);
}

TEST_F(Forming, LongNamesInTheListDontRunIntoEachOther) {
    Value heroes = Value::list();
    for (int hero : {2013, 3014})  // 真·祝融夫人+9 and 真·孙尚香+9
        heroes.add({{"HeroBaseInfo", {{"TemplateId", hero}, {"FV", hero}, {"Level", 70}, {"Quality", 20}, {"AwakeLevel", 1}}}});
    g_GameData.set("HeroList", heroes);
    // The list is replaced without an event, so the open window needs this second to show the new
    // heroes.
    pass(1.1);
    auto& first = see<Label>("heroes/0/name");
    auto& second = see<Label>("heroes/1/name");
    EXPECT_LT(first.toWorld({first.width, 0}).x, second.toWorld({}).x) << first.text << second.text;
}

TEST_F(Forming, RefusesASixthAndKeepsTheLast) {
    // Five already fight and cell 1 is empty, so 3001 would be the sixth. Partners do not count
    // towards the five, which is why cell 10 takes him. From there he can only change places with
    // a fighter, which keeps the number at five.
    drag(card(3001), cell(1));
    EXPECT_EQ(said(), "可上阵战斗角色已满");
    drag(card(3001), cell(10));
    size_t sent = wire->sent.size();
    drag(cell(10), cell(1));
    EXPECT_EQ(wire->sent.size(), sent);
    drag(cell(10), cell(2));  // they change places
    EXPECT_EQ(cells(), "0,3001,0,1002,2001,2002,0,2004,0,1001,0,0");

    stand({0, 1001, 0, 0, 0, 0, 0, 0, 0, 1002, 0, 0});
    pass(1.1);
    sent = wire->sent.size();
    // 1001 is the only fighter left. Dragging him onto the partner in cell 10 is refused just as
    // dropping him off the ground is, and neither sends a save.
    for (Point to : {cell(10), Point{900, 600}}) {
        drag(cell(2), to);
        EXPECT_EQ(said(), "至少要上阵一位角色");
    }
    EXPECT_EQ(wire->sent.size(), sent);
    // The player is past level 40, so it is the missing tech that keeps this cell locked. The
    // message names both conditions.
    tap("own/cell11");
    EXPECT_EQ(said(), "玩家40级开启【援军科技】援军防御位");
}

TEST_F(Forming, AHeroGoesWhereHisOwnFingerLetsHimGo) {
    pass(0.4);
    std::string before = cells();
    Point own = cell(2), other = card(3001), to = cell(9);
    // Presses and moves a finger without lifting it, so that two can be down at once and the test
    // decides which one goes up first.
    auto bring = [this](int finger, Point from, Point to) {
        stage.press(finger, from);
        for (float part : {0.5f, 1.f}) stage.drag(finger, {std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part)});
    };
    bring(1, own, cell(1));
    bring(2, other, to);  // out of the list
    // Finger 1 is still holding 1001. Lifting finger 2 must neither let him go nor place 3001;
    // 1001 reaches cell 1 only when finger 1 goes up.
    stage.lift(2, to);
    EXPECT_EQ(cells(), before);
    stage.lift(1, cell(1));
    EXPECT_EQ(kFormation->at(1), 1001);
}

TEST_F(Forming, MakesALineUpOfTheStrongestInEachShape) {
    g_GameData.set(
        "TechList",
        Value::parse(R"([{"TechId":2001,"Level":3},{"TechId":2007,"Level":5},{"TechId":4001,"Level":1},{"TechId":4003,"Level":1}])"));
    tap("btnAuto");  // the five strongest: the sturdy before the strong, the wise last
    EXPECT_EQ(kFormation->getTechId(), 2007);
    std::vector<int> types;
    for (int cell = 1; cell <= BattleCells; cell++)
        if (int hero = kFormation->at(cell))
            types.push_back(qoHeroTable[hero].heroType == EHeroType::Tili ? 0 : qoHeroTable[hero].heroType);
    EXPECT_TRUE(std::ranges::is_sorted(types));
    EXPECT_EQ(kFormation->at(10), 3001);  // the sixth
    EXPECT_EQ(kFormation->at(11) + kFormation->at(12), 0);
    EXPECT_NE(sent().find(R"("GodId":3)"), std::string::npos);
    // Each further tap takes the next studied shape and begins again after the last. 2007 has the
    // higher level and came first, so 2001 follows and then 2007 again.
    for (int shape : {2001, 2007}) {
        answerNothing();
        tap("btnAuto");
        EXPECT_EQ(kFormation->getTechId(), shape);
    }
}

TEST_F(Forming, TellsANewShapeOnceItHasStood) {
    auto& badge = see<qoFormationBadge>("badge");
    auto shown = [&] { return badge.visible && badge.children()[0]->visible; };
    pass(1.5);
    EXPECT_FALSE(shown());  // it stood so before
    kFormation->exchange(8, 9);
    kFormation->exchange(4, 1);
    kFormation->exchange(6, 4);
    kFormation->exchange(2, 8);  // 1, 4, 5, 8, 9
    g_GameData["TechList"].add({{"TechId", 2002}, {"Level", 4}});
    EXPECT_EQ(kFormation->getTechId(), 2002);
    sendEvent(Event_Update_Formation);
    // The badge is hidden 1.6 seconds after the first event, which is 0.8 after the second, and
    // shows 0.4 later. After another 1.6 it is gone. Changing the badge's times means changing
    // these pauses with them.
    pass(0.8);
    sendEvent(Event_Update_Formation);
    pass(0.8);
    EXPECT_FALSE(shown());
    pass(0.4);
    EXPECT_TRUE(shown());
    pass(1.6);
    EXPECT_FALSE(shown());
}

TEST_F(Forming, WhatTheLegionGivesIsShownWhole) {
    g_GameData.set("LegionInfo", {{"LegionId", 1}});
    Value blessing = {{"AttrType", 5}, {"Level", 1}, {"Addition", 15}, {"EndTm", kTimeHandler->getServerTime() + 80'000}};
    kLegionHandler->legionDetail = {{"LegionBless", Value::list({blessing})}};
    tap("partners");
    // The hint is the last child of its button. A tap opens this one, and holding the other button
    // has to close it again.
    auto& before = *see<Button>("partners").children().back();
    EXPECT_TRUE(before.shown());
    stage.press(0, at("blessings"));
    auto& told = *see<Button>("blessings").children().back();
    EXPECT_TRUE(told.shown());
    EXPECT_FALSE(before.shown());  // it would lie below
    EXPECT_LE(told.toWorld({told.width, 0}).x, Stage::Width);
}

TEST_F(Forming, LeadsBackToTheFight) {
    showEmbattleLevel(ELevelType::Normal, 1, 10003);
    tap("btnFormation");
    drag(cell(2), cell(1));
    tap("close");
    EXPECT_EQ(see<Troop>("own").heroIn(1), 1001);
    EXPECT_EQ(see<Label>("foeName").text, "首次交锋");
}

// On his way a hero's equipment has led him into another fight.
TEST_F(Forming, LeadsBackToTheFightThatItWasOpenedFrom) {
    showEmbattleLevel(ELevelType::Normal, 1, 10003);
    tap("btnFormation");
    // Another fight opens over the formation window and closes again. The name, the talk id and
    // the request must then all belong to 10003, so none of them may keep the 10001 from in
    // between.
    showEmbattleLevel(ELevelType::Normal, 1, 10001);
    hideEmbattle();
    pass(0.5);
    ASSERT_EQ(frontWindow()->name, "Formation");
    tap("close");
    EXPECT_EQ(see<Label>("foeName").text, "首次交锋");
    EXPECT_EQ(g_CombatSystem.combatTalkId, 10003);
    tap("btnFight");
    EXPECT_NE(sent().find(R"("LevelId":10003)"), std::string::npos);
}

TEST_F(LineUp, CallsForNobodyWhoServesAnother) {
    Value heroes = Value::list();
    // Only the five strongest remain, and four of them fight. 2004 is free, so the dot calls for
    // him.
    for (int i = 0; i < 5; i++) heroes.add(g_GameData["HeroList"][i]);
    g_GameData.set("HeroList", heroes);
    stand({0, 1001, 0, 1002, 2001, 2002, 0, 0, 0, 0, 0, 0});
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Formation));
    // Makes 2004 serve 1001, after which nobody is free to join. The list was handed to g_GameData
    // earlier, so the test relies on both being the same data. The dot is not worked out again by
    // itself, hence the refresh.
    heroes[4].set("PartnerInfo", {{"MasterTid", 1001}});
    kRedPointHandler->refreshFormation();
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Formation));
}

TEST_F(LineUp, ListsStudiedShapesByLevel) {
    g_GameData.set(
        "TechList",
        Value::parse(
            R"([{"TechId":2002,"Level":7},{"TechId":2001,"Level":7},{"TechId":2007,"Level":9},{"TechId":2003,"Level":50},{"TechId":1001,"Level":60}])"));
    std::vector<int> ids;
    for (auto& tech : kTechHandler->sortFormationList()) ids.push_back(tech["TechId"].num());
    // The higher level comes first and equal levels go by id, so 2001 stands before 2002 although
    // it arrived after it. 1001 is a tech but no shape and is left out in spite of its level.
    EXPECT_EQ(ids, (std::vector{2007, 2001, 2002}));  // 2003 is for the level of 60
    EXPECT_EQ(qoTechTable[2006].attr2.at(5), 40);
    EXPECT_EQ(qoTechUpgradeTable.at(1001, 101).cost, 643250);
}

TEST_F(Served, KeepsALineUpThatIsAllowed) {
    for (int hero : {1001, 1002, 2001, 2002, 2004}) player->gain({ECommonAwardType::Hero, hero, 1});
    auto save = [](std::initializer_list<Value> cells) -> Value { return {{"TechId", 0}, {"GodId", 0}, {"Layout", Value::list(cells)}}; };
    // The last man stands in 9 instead of 8, so no shape is drawn and this power has no bonus in
    // it. The comparisons below build on it.
    Value plain = ask(MSG_ID::WS_Formation_Save_Req, save({0, 1001, 0, 1002, 2001, 2002, 0, 0, 2004, 0, 0, 0}))["Formation"];
    EXPECT_EQ(plain["TechId"].num(), 0);
    player->data["BaseInfo"].set("Level", 45);
    player->data.set("TechList", Value::list({{{"TechId", 2001}, {"Level", 10}}, {{"TechId", 4001}, {"Level", 10}}}));
    int power = plain["FV"].num();
    Value drawn = ask(MSG_ID::WS_Formation_Save_Req, save({0, 1001, 0, 1002, 2001, 2002, 0, 2004, 0, 0, 0, 0}))["Formation"];
    EXPECT_EQ(drawn["TechId"].num(), 2001);
    // The client sends TechId 0 and the server finds 2001 by itself. At level 10 the shape gives
    // each of the five fighters 40, which adds 200; the partner in cell 10 then has to lift the
    // power above that.
    EXPECT_EQ(drawn["FV"].num(), power + 5 * 40);
    EXPECT_GT(ask(MSG_ID::WS_Formation_Save_Req, save({0, 1001, 0, 1002, 2001, 2002, 0, 2004, 0, 4018, 0, 0}))["Formation"]["FV"].num(),
              power + 200);

    Value order = ask(MSG_ID::WS_GameLevel_FightStart_Req, {{"LevelId", 10001}, {"LevelType", ELevelType::Normal}})["BattleInfo"];
    Value wave = order["SelfFormation"][0], shape = wave["BattleAttrList"][0];  // what the battle's screen tells of it
    EXPECT_EQ(wave["TechDetail"]["Level"].num(), 10);
    EXPECT_EQ(shape["BattleAttrType"].num(), 1);
    EXPECT_EQ(shape["AttrList"][0][2].num(), 40);
    EXPECT_EQ(wave["BattleAttrList"][1]["BattleAttrType"].num(), 2);
    for (Value attr : wave["BattleAttrList"][1]["AttrList"]) EXPECT_EQ(attr[2].real(), std::floor(attr[2].real()));  // as his line-up says
    EXPECT_GT(order["SelfBaseInfo"][0]["FV"].num(), power + 200);

    // Takes 1002 out of the line-up before he is made a partner of 1001. After that he is refused
    // as a fighter, although the player owns him.
    ask(MSG_ID::WS_Formation_Save_Req, save({1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    player->hero(1001)["HeroBaseInfo"].set("Level", 80);
    ask(MSG_ID::WS_Hero_PutOnPartner_Req, {{"Index", 1}, {"HeroTemplateId", 1001}, {"PartnerTemplateId", 1002}});
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({1001, 1002, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})), EErrorCode::ConditionNotMet);
    // The same hero twice and a hero whom the player does not own give InvalidId. Cell 12 gives
    // NotOpen, as only the tech for cell 10 is studied. A partner without any fighter gives
    // ConditionNotMet.
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({1001, 1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})), EErrorCode::InvalidId);
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({3001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})), EErrorCode::InvalidId);
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2001})), EErrorCode::NotOpen);
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({0, 0, 0, 0, 0, 0, 0, 0, 0, 1001, 0, 0})), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refused(MSG_ID::WS_Formation_Save_Req, save({1001, 1002, 2001, 2002, 2004, 4018, 0, 0, 0, 0, 0, 0})),
              EErrorCode::ConditionNotMet);
}
