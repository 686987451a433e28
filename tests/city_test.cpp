// The player's home: what a finger does in the city, and what the city tells him.
#include "city/city.h"
#include "engine/Store.h"
#include "engine/clock.h"
#include "game.h"
#include "player/qoRedPointHandler.h"
#include "ui/effects.h"

// The clock is held before the window opens, so time moves as a test asks. BaseInfo has to stand
// before showMain(), and home is the window in front after one second.
struct City : Game {
    City() {
        holdClock(1000000);
        g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"RoleName", "赵云"}, {"Level", 20}, {"Exp", 150}});
        showMain();
        pass(1);
        home = frontWindow();
    }
    ~City() override { releaseClock(); }

    Node& at(std::string_view path) { return *findNode(home, path); }
    // Leaves the finger down after five equal steps, so a lift() with the same distance should
    // follow. By default each step takes 20 ms and covers a fifth of the way.
    void drag(float by, int milliseconds = 100) {
        stage.press(0, {700, 130});
        for (int i = 1; i <= 5; i++) moveClock(milliseconds / 5), stage.drag(0, {700 + by * float(i) / 5, 130});
    }
    void lift(float by) { stage.lift(0, {700 + by, 130}); }
    Ref<qoBaseWnd> home;
};

TEST_F(City, FollowsTheFingerAndGlidesOn) {
    drag(120);
    // Of the finger's 120 units the layers take 5/6, 2/3 and 1/2, so the farther ones lag behind.
    EXPECT_FLOAT_EQ(at("earth").x, 100);
    EXPECT_FLOAT_EQ(at("towers").x, 80);
    EXPECT_FLOAT_EQ(at("mountains").x, 60);
    lift(120);
    pass(1);
    // The last step was 24 finger units, 20 for the earth, in 20 ms: 1000 a second. Half of that,
    // 500, is the glide, so x ends near 600.
    EXPECT_NEAR(at("earth").x, 100 + 20 / 0.02 / 2, 1);          // 20 units in its last 20 ms
    drag(120);
    moveClock(31);                                               // the finger rests before it leaves
    float x = at("earth").x;
    lift(120);
    pass(1);
    EXPECT_FLOAT_EQ(at("earth").x, x);
    // With the finger far beyond either end, the earth must stop at the edges of its range, 1250
    // and -2270.
    drag(9000);
    EXPECT_FLOAT_EQ(at("earth").x, 1250);
    lift(9000);
    drag(-9000);
    EXPECT_FLOAT_EQ(at("earth").x, -2270);
    lift(-9000);
}

TEST_F(City, DragsFromAHouseAndNotFromTheMenu) {
    Point house = at("Pub").toWorld({128, 100}), menu = at("menu").toWorld({20, 20});
    stage.press(0, house), stage.drag(0, {house.x + 20, house.y}), stage.drag(0, {house.x + 80, house.y});
    EXPECT_GT(at("earth").x, 40);
    stage.lift(0, {house.x + 80, house.y});
    EXPECT_EQ(frontWindow(), home.get());                        // and the house stays shut
    pass(1);
    float x = at("earth").x;
    stage.press(0, menu), stage.drag(0, {menu.x + 100, menu.y}), stage.lift(0, {menu.x + 100, menu.y});
    EXPECT_EQ(at("earth").x, x);
}

TEST_F(City, OpensWhatIsUnlocked) {
    EXPECT_TRUE(at("Arena/lock").visible == false && at("World/lock").visible == false);
    // set() replaces the whole block, so PlayerId has to be given again. Levels 11 and 12 stand on
    // either side of the Arena's condition.
    g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"Level", 11}});
    pass(1.1);
    EXPECT_TRUE(at("Arena/lock").visible);
    EXPECT_EQ(dynamic_cast<Label&>(at("Arena/condition")).text, "玩家达到12级");
    g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"Level", 12}});
    pass(1.1);
    EXPECT_FALSE(at("Arena/lock").visible);
    tap("Arena");
    ASSERT_TRUE(frontWindow());
    EXPECT_EQ(frontWindow()->name, "Arena");
    pass(0.1);
    EXPECT_TRUE(home->covered);                                  // nobody draws what nobody sees
}

TEST_F(City, MarksANewHouseUntilItIsVisited) {
    EXPECT_TRUE(at("Shop/mark").visible);
    tap("Shop");
    EXPECT_FALSE(at("Shop/mark").visible);
    EXPECT_EQ(qoGameCore::getConfigValue("BuildIngGuide1234_7"), "1");
    // The visit is kept under the player's id, 1234; once cleared, the next run finds the Shop new
    // again.
    qoGameCore::setConfigValue("BuildIngGuide1234_7", "");
}

TEST_F(City, ShowsWhatWaits) {
    kRedPointHandler->setStateValue(ERedPointType::Pub, 1);
    kRedPointHandler->setStateValue(ERedPointType::Bag, 1);
    pass(1.1);
    EXPECT_TRUE(at("Pub/notify").visible && at("notifyBag").visible);
    EXPECT_FALSE(at("Arena/notify").visible || at("notifyTask").visible);
}
