// Raids whose answers are lost with the line, and one whose time runs out.
#include "base/clock.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "features/battle/qoCombatSystem.h"
#include "server/modes/mazes.h"
#include "support/Shaken.h"
#include <gtest/gtest.h>

namespace {

// The LateRaid tests start in the force window of a raid on village3, reached by the same taps a
// player makes. They then rewrite the raid on the server, lose chosen requests or answers with
// befall(), or jump to the raid's EndTm, and judge the outcome mostly by the window in front.
struct LateRaid : testing::Test, Shaken {
    LateRaid() {
        EXPECT_TRUE(follow("@maze village3 right btnMyP"));
        EXPECT_EQ(front(), "MazeForce");
    }
    Value raid() { return villageOf(*player)["Raid"]; }
    // On this map road2 leads to the exit that is won by a fight and road3 to the one for fleeing.
    // The pause after the transaction gives the client time to hear of it.
    void besideExits() {  // and nothing else lies in the maze: the guards to the right, the other way below
        transact([&] {
            Value raid = villageOf(*playerOf(player->id()))["Raid"];
            MazeGrid maze;
            maze.put({mazeEntry, EMazeEventType::Entry, 0, EMazeEventState::Activate});
            maze.put({{1, 0}, EMazeEventType::Exit, EMazeExitEventId::FightExit});
            maze.put({{0, -1}, EMazeEventType::Exit, EMazeExitEventId::FleeExit});
            raid.set("Map", maze.list());
            raid.set("Praised", 1);
        });
        pass(3);
    }
    // The cast drops the fraction: with 90.7 seconds left the clock moves by 90 and stands just
    // short of the end. The loop then waits up to 60 × 0.1 = 6 seconds for the first words, so a
    // message still standing from before would end it at once.
    void endTime() {
        moveClock(int64_t(raid()["EndTm"].real() - serverTime()) * 1000);
        for (int i = 0; i < 60 && said().empty(); i++) pass(0.1);
    }
};

// Four requests lose their answers in turn: the sweep, the doubling, the reset and the next start.
// Each step builds on the one before, so a client that missed an outcome would fail on the next
// route.
TEST_F(LateRaid, TheTakeShowsWhatWasPaidForWhenTheAnswerIsLost) {
    besideExits();
    ASSERT_TRUE(follow("road2 right ways/0/btnFight MazeBalanceWin:btnOk"));
    ASSERT_EQ(front(), "MazeDouble");
    std::string before = text("lbScore");
    befall(MSG_ID::WS_Maze_Sweep_Req, LostAnswer);
    ASSERT_TRUE(follow("btnSweep right"));
    settle();
    ASSERT_EQ(front(), "MazeDouble");
    EXPECT_EQ(text("lbScore"), before + "x2");
    befall(MSG_ID::WS_Maze_RandDouble_Req, LostAnswer);
    ASSERT_TRUE(follow("btnDouble"));
    settle();
    EXPECT_EQ(text("lbDoubles"), "(2)");
    int doubled = raid()["Result"]["MazeAwardRateList"][0]["Index"].num();
    EXPECT_EQ(text("list/" + std::to_string(doubled) + "/lbRate"), "x2");
    EXPECT_EQ(differences(), "");
    befall(MSG_ID::WS_Maze_ChallengeReset_Req, LostAnswer);
    ASSERT_TRUE(follow("close right right"));
    settle();
    EXPECT_EQ(front(), "MazeMain");
    befall(MSG_ID::WS_Maze_ChallengeStart_Req, LostAnswer);
    ASSERT_TRUE(follow("village1 right"));
    settle();
    EXPECT_EQ(front(), "MazeForce");
}

TEST_F(LateRaid, AStrategyThatWasDrawnIsShownWhenTheAnswerIsLost) {
    befall(MSG_ID::WS_Maze_RandTool_Req, LostAnswer);
    ASSERT_TRUE(follow("btnTool tools/0/btnIcon btnDraw"));
    settle();
    EXPECT_EQ(front(), "ShowNewMazeTool");
    frontWindow()->hide(false);
    EXPECT_EQ(text("lbCost"), "抽取消耗50钻石，今日抽取次数4/5");
}

TEST_F(LateRaid, AnEvacuationEndsWithItsSummaryWhateverTheLineDoes) {
    // The lost request comes first because the raid outlives it and serves the second round too.
    // When the answer alone is lost, the server has ended the raid, and the summary must come.
    for (Fate fate : {LostRequest, LostAnswer}) {
        besideExits();
        befall(MSG_ID::WS_Maze_ChallengeCancle_Req, fate);
        ASSERT_TRUE(follow("road3 right right"));
        settle();
        EXPECT_EQ(front(), fate == LostRequest ? "MazeForce" : "MazeBalance");
    }
}

TEST_F(LateRaid, WhoeverIsFreedAsTheTimeRunsOutJoinsTheVillage) {
    constexpr int Captives = 6011;
    transact([&] {
        MazeGrid maze;
        maze.put({mazeEntry, EMazeEventType::Entry, 0, EMazeEventState::Activate});
        maze.put({{1, 0}, EMazeEventType::NpcFight, Captives});
        villageOf(*playerOf(player->id()))["Raid"].set("Map", maze.list());
    });
    pass(3);
    int before = villageOf(*player)["Score"].num();
    ASSERT_TRUE(follow("road2"));
    // Waits up to 60 × 0.3 = 18 seconds. A question is answered with its right button, other
    // windows are tapped in the middle of the stage, and in the force window he just waits.
    for (int i = 0; i < 60 && !g_CombatSystem.isFighting(); i++) {  // through what the captives have to say
        if (front() == "MessageBox") tapAnyway("right");
        else if (front() != "MazeForce") stage.tap({Stage::Width / 2, Stage::Height / 2});
        pass(0.3);
    }
    ASSERT_TRUE(g_CombatSystem.isFighting()) << front() << " " << said() << " " << raid().json().substr(0, 700);
    moveClock(int64_t(raid()["EndTm"].real() - serverTime()) * 1000);
    settle();
    ASSERT_GT(villageOf(*player)["Score"].num(), before);
    EXPECT_TRUE(findCity());
    EXPECT_EQ(differences(), "");
}

// The first raid to end is the constructor's, the later ones are begun at the bottom of the loop.
// The Vip window stays until he closes it, while the other two places give way to Main at once.
TEST_F(LateRaid, ItsEndIsToldWhereverHeLooks) {
    for (auto [looksAt, staysAt] : {std::pair("btnTool tools/0/btnIcon", "Main"), {"btnSmall", "Main"}, {"money2", "Vip"}}) {
        ASSERT_TRUE(follow(looksAt)) << looksAt;
        endTime();
        EXPECT_EQ(front(), staysAt);
        EXPECT_EQ(said(), "时间已到，古村挑战关闭") << looksAt;
        pass(5);
        if (front() == "Vip") ASSERT_TRUE(follow("close"));
        EXPECT_EQ(front(), "Main") << looksAt;
        ASSERT_TRUE(follow("@maze village1 right btnMyP"));
    }
    ASSERT_TRUE(follow("close"));
    // With the maze closed nothing is said, so endTime() runs its full six seconds. The news waits
    // until he opens the maze again.
    endTime();
    EXPECT_EQ(said(), "");
    ASSERT_TRUE(follow("@maze"));
    EXPECT_EQ(said(), "时间已到，古村挑战关闭");
}

TEST_F(LateRaid, ItsEndLeavesNoQuestionBehind) {
    // Both routes stop one tap short: another right would confirm the evacuation or the sweep, as
    // in the tests above.
    for (auto* asking : {"road3 right", "road2 right ways/0/btnFight MazeBalanceWin:btnOk btnSweep"}) {
        besideExits();
        ASSERT_TRUE(follow(asking)) << asking;
        endTime();
        EXPECT_EQ(front(), "Main") << asking;
        pass(5);
        ASSERT_TRUE(follow("@maze village1 right btnMyP"));
    }
}

// ---- The wagon on the world map

struct Wagon : testing::TestWithParam<Shaken::Fate>, Shaken {};

// The window must open with its way out although the question for the formation has failed, and a
// second visit must lead on to the line-up.
TEST_P(Wagon, IsRobbedOrLeftWhateverBecomesOfTheQuestionWhoseItIs) {
    befall(MSG_ID::WS_Player_Formation_Req, GetParam());
    ASSERT_TRUE(follow("@world node47/btn"));
    settle();
    ASSERT_EQ(front(), "WorldRobInfo");
    EXPECT_TRUE(findNode(frontWindow(), "wayOut")->shown());
    ASSERT_TRUE(follow("wayOut node47/btn btnFight"));
    EXPECT_EQ(front(), "Embattle");
}

TEST_P(Wagon, IsRobbedFromTheWindowThatDidNotHear) {
    befall(MSG_ID::WS_Player_Formation_Req, GetParam());
    ASSERT_TRUE(follow("@world node47/btn"));
    settle();
    ASSERT_TRUE(follow("btnFight"));
    EXPECT_EQ(front(), "Embattle");
}

INSTANTIATE_TEST_SUITE_P(Journey, Wagon, testing::Values(Shaken::LostRequest, Shaken::LostAnswer, Shaken::Refused));

}
