// A new player's first twenty minutes, played by the robot.
#include "base/Random.h"
#include "client/online/msg_Sync.h"
#include "client/player/msg_Common.h"
#include "features/guide/qoGuide.h"
#include "features/hero/qoHeroHandler.h"
#include "support/road.h"
#include "tools/Robot.h"
#include <cstdlib>
#include <numeric>

TEST_F(Road, TheRobotPlaysTheFirstLevels) {
    stage.cut = Stage::cutOn(1920, 1080);  // the commonest screen: he touches only what it shows
    Robot robot([this](double seconds) { pass(seconds); });
    robot.playTo(10004);
    EXPECT_FALSE(g_Guide->isGuiding());
    EXPECT_TRUE(kWarPathHandler->blevelPassed(2, 20001));
    EXPECT_TRUE(kWarPathHandler->isGetForceAward(ELevelType::Normal, 1, 2));
    EXPECT_EQ(server::playerOf(g_Self->getPlayerId())->own("Process").size(), 9);  // all milestones
    ASSERT_EQ(kHeroHandler->getWorkHeros().size(), 3u);
    EXPECT_GT(kHeroHandler->getHeroLevel(2008), 1);
    Value first = kHeroHandler->getHeroByTemplateId(4018);
    EXPECT_EQ(first["HeroBaseInfo"]["Quality"].num(), 2);
    EXPECT_EQ(first["SkillList"].find("Index", 1)["Level"].num(), 2);
    EXPECT_GT(first["EquipList"][0]["Equip"]["Level"].num(), 1);
}

TEST_F(Road, TheTutorialOutlivesRestartsAndLostAnswers) {
    enroll("liubei");
    enter();
    WS_Common_SetFirst_Req(10002, "刘玄德");
    ASSERT_TRUE(play([] { return !g_Self->getName().empty(); }));
    stop();
    start();

    Robot robot([this](double seconds) { pass(seconds); });
    int troubled = 0;
    robot.beforeTouch = [&] {
        if (std::exchange(troubled, robot.guided) == robot.guided || robot.guided > 70) return;
        if (robot.guided % 11 == 0) {
            stop();
            start();
        } else if (robot.guided % 11 == 1 && !server->lines().empty()) server->lines()[0]->close();
    };
    robot.playTo(10004);
    EXPECT_GT(robot.guided, 50);
    EXPECT_GE(kHeroHandler->getWorkHeros().size(), 3u);  // more, if he has lost a battle and summoned for the next
    EXPECT_TRUE(play([] { return !g_Guide->isGuiding(); }, 30));
}

// Answers come when they like, some of them only after the client has given up waiting. GAME_LONG=1 plays many more such lines.
namespace {
struct SlowRoad : Road, testing::WithParamInterface<int> {
    static std::vector<int> seeds() {
        std::vector<int> all(std::getenv("GAME_LONG") ? 200 : 5);
        std::iota(all.begin(), all.end(), 1);
        return all;
    }
};
}

TEST_P(SlowRoad, LeadsThroughTheTutorialToo) {
    Random chance(static_cast<uint64_t>(GetParam()));
    Robot robot([this](double seconds) { pass(seconds); });
    robot.beforeTouch = [&] {
        int luck = chance.RandomRange();
        server->late = luck < 60 ? 0.1 : luck < 90 ? luck / 20.0 : luck / 8.0;
    };
    robot.playTo(10005);
    EXPECT_GE(kHeroHandler->getWorkHeros().size(), 2u);
}

INSTANTIATE_TEST_SUITE_P(Seeds, SlowRoad, testing::ValuesIn(SlowRoad::seeds()));
