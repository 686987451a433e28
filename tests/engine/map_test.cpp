// What moves under fingers beyond plain lists: maps, a carousel, a lever; and the fog over a map.
#include "engine/Carousel.h"
#include "engine/Fog.h"
#include "engine/Joystick.h"
#include "engine/Screen.h"
#include "engine/Stage.h"
#include "engine/ZoomMap.h"
#include <gtest/gtest.h>

// A map of 2700 x 1700 on a stage of 1480 x 720, zoomed between 0.6 and 1. Each test starts at the
// smallest zoom with the map's middle in the middle of the stage.
struct MapTest : testing::Test {
    Stage stage;
    Ref<ZoomMap> map = make<ZoomMap>();
    MapTest() {
        map->content->resize(2700, 1700);
        map->range = {0.6f, 1};
        map->put(740, 360);
        stage.root->add(map);
        map->look({1350, 850}, 0.6f);
    }
    // Runs whole frames until the time is used up, so it may overshoot by part of one: 0.01 is one
    // frame, 0.02 is two.
    void pass(float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.f) stage.update(1 / 60.f);
    }
    // Compares the spot of the map that lies under a point of the stage, which tests position and
    // zoom together.
    void expectUnder(Point world, float x, float y) {
        Point at = map->under(world);
        EXPECT_NEAR(at.x, x, 0.01) << world.x;
        EXPECT_NEAR(at.y, y, 0.01) << world.y;
    }
};

TEST_F(MapTest, LooksWhereItIsToldWithinItsEdges) {
    expectUnder({740, 360}, 1350, 850);
    // At 0.6 the map measures 1620 x 1020, so it reaches 70 beyond the stage on the left and 150
    // below. Dividing by the zoom turns these into the map's own units.
    expectUnder({0, 0}, 70 / 0.6f, 150 / 0.6f);
    // Centring the corner would bare the ground beyond it, so the map stops with its corner in the
    // stage's corner.
    map->look({0, 0}, 1);
    expectUnder({0, 0}, 0, 0);
    // A zoom of 7 is held to the range's 1. The glide lasts half a second: it is under way after
    // 0.2 and over after 0.6.
    map->look({2700, 1700}, 7, 0.5f);  // glides there
    expectUnder({0, 0}, 0, 0);         // from the next frame on
    pass(0.2f);
    EXPECT_TRUE(map->gliding());
    pass(0.4f);
    EXPECT_FALSE(map->gliding());
    EXPECT_EQ(map->zoom(), 1);
    expectUnder({1480, 720}, 2700, 1700);
    map->zoomBy(-0.03f);
    EXPECT_FLOAT_EQ(map->zoom(), 0.97f);
}

TEST_F(MapTest, TheWheelZoomsAboutTheMouse) {
    map->look({1350, 850}, 0.8f);
    // Remembered before the wheel turns: this spot of the map has to stay under the mouse while
    // the zoom changes.
    Point under = map->under({900, 500});
    stage.wheel({900, 500}, 1);
    EXPECT_GT(map->zoom(), 0.8f);
    expectUnder({900, 500}, under.x, under.y);
    for (int notch = 0; notch < 20; notch++) stage.wheel({900, 500}, -1);
    EXPECT_EQ(map->zoom(), 0.6f);
}

TEST_F(MapTest, TwoFingersZoomAboutThePointBetweenThem) {
    std::string told;
    map->pressed = [&](Point) { told += "p"; };
    map->tapped = [&](Point) { told += "t"; };
    map->spring = 0.1f;
    map->look({1350, 850}, 0.8f);
    Point between = map->under({700, 300});
    stage.press(1, {600, 300});
    stage.press(2, {800, 300});
    pass(0.02f);
    // Both fingers move 10 a frame, so the point between them stays at 700 and the map must not
    // slide. Five frames bring the zoom from 0.8 to 0.85.
    for (int i = 1; i <= 5; i++) {
        stage.drag(1, {600 - 10.f * float(i), 300});
        stage.drag(2, {800 + 10.f * float(i), 300});
        pass(0.01f);
    }
    EXPECT_NEAR(map->zoom(), 0.85f, 1e-4);
    expectUnder({700, 300}, between.x, between.y);
    // After its first leap the finger gains only 1 a frame, yet the zoom still climbs to its
    // limit: it doesn't grow in proportion to the distance. At 0.01 a frame, as before, twenty
    // frames would give 1.05, which is held to 1.
    for (int i = 0; i < 20; i++) {
        stage.drag(2, {900 + float(i), 300});
        pass(0.01f);
    }
    EXPECT_EQ(map->zoom(), 1);  // and no further
    stage.lift(1, {550, 300});
    stage.lift(2, {919, 300});
    pass(0.6f);
    EXPECT_NEAR(map->zoom(), 0.9f, 1e-4);  // it springs back a little
    EXPECT_EQ(told, "p");                  // a pinch is no tap
    // A finger that strays by 14 still taps, one that strays by 15 doesn't: the first adds "pt",
    // the second only "p".
    stage.press(0, {700, 300});
    stage.drag(0, {714, 300});
    stage.lift(0, {714, 300});
    stage.press(0, {700, 300});
    stage.drag(0, {715, 300});
    stage.lift(0, {715, 300});
    EXPECT_EQ(told, "pptp");
}

TEST(Carousel, BringsOneToTheMiddle) {
    Stage stage;
    auto ring = make<Carousel>(1000.f, 400.f);
    ring->put(740, 360);
    stage.root->add(ring);
    std::vector<Ref<Node>> cells;
    for (int i = 0; i < 5; i++) cells.push_back(make<Node>(200.f, 300.f));
    ring->fill(cells);
    int turned = 0, ended = 0, tapped = 0;
    ring->turned = [&] { turned++; };
    ring->ended = [&] { ended++; };
    ring->tapped = [&] { tapped++; };
    auto pass = [&](float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.f) stage.update(1 / 60.f);
    };

    ring->turnTo(-1);  // before the first comes the last
    pass(0.5f);
    EXPECT_EQ(ring->centre(), 4);
    EXPECT_EQ(turned, 1);
    EXPECT_EQ(ended, 1);
    EXPECT_NEAR(cells[4]->x, 500, 0.01);
    stage.tap({740, 360});
    EXPECT_EQ(tapped, 1);
    // The point is in the cell's own units, 10 from its right edge and so on the side away from
    // the middle cell.
    stage.tap(cells[0]->toWorld({190, 150}));  // its neighbour on the right comes, and isn't tapped
    pass(0.5f);
    EXPECT_EQ(ring->centre(), 0);
    EXPECT_EQ(tapped, 1);

    // From 0 the notches lead to 1, 2 and back to 1: a downward one goes on to the next cell.
    for (float notch : {-1.f, -1.f, 1.f}) stage.wheel({740, 360}, notch);  // each counts, however quickly they come
    pass(0.5f);
    EXPECT_EQ(ring->centre(), 1);
    // The parts add up to 1.2, which is one whole notch upwards and so one step back. Each pass
    // here is a single frame.
    for (int part = 0; part < 12; part++, pass(0.016f)) stage.wheel({740, 360}, 0.1f);  // a pad tells of parts of one
    pass(0.5f);
    EXPECT_EQ(ring->centre(), 0);

    stage.press(0, {900, 360});  // a swing to the left: on to the next ones
    for (int i = 1; i <= 10; i++) {
        stage.drag(0, {900 - float(i) * 40, 360});
        pass(0.01f);
    }
    // The ring follows the finger while it is held; the speed at the lift then carries it further.
    EXPECT_EQ(ring->centre(), 1);
    stage.lift(0, {500, 360});
    pass(3);
    EXPECT_GT(ring->centre(), 1);
    EXPECT_NEAR(cells[ring->centre()]->x, 500, 0.01);
    // turnTo, the neighbour's tap, the three quick notches, the pad's notch and the swing: five
    // turns that came to rest.
    EXPECT_EQ(ended, 5);
}

TEST(Joystick, LeansAfterItsDeadZone) {
    Stage stage;
    auto stick = make<Joystick>(100.f, 100.f);
    stick->put(200, 200);
    stage.root->add(stick);
    std::string told;
    // side() is -1, 0 or 1, which picks the sign for left, middle or right.
    stick->moved = [&] { told += "<.>"[stick->side() + 1]; };
    stage.press(0, {200, 200});
    // Exactly 20 from the middle still counts as no lean; 21 is the first that does.
    stage.drag(0, {220, 200});
    stage.drag(0, {221, 200});
    stage.drag(0, {100, 190});
    stage.lift(0, {100, 190});
    EXPECT_EQ(told, "..><.");
}

TEST(Fog, ShowsWhatWasCleared) {
    Stage stage;
    Picture white(64, 64);
    for (int y = 0; y < 64; y++) std::fill_n(white.row(y), 64, 0xFFFFFFFF);
    white.save(testing::TempDir() + "fog.png");
    auto fog = make<Fog>(testing::TempDir() + "fog.png", 1480, 720);
    fog->put(740, 360);
    stage.root->add(fog);
    Screen screen({.width = 370, .height = 180, .hidden = true});
    // The screen is a quarter of the stage's size, and its rows run downwards while y runs
    // upwards: 200 is read from row 129. The lowest byte is 255 under white fog and 0 on bare
    // ground.
    auto at = [&](int x, int y) { return screen.shot(stage).row(179 - y / 4)[x / 4] & 255; };
    EXPECT_EQ(at(300, 200), 255u);
    fog->clear({300, 200}, 100, 50);
    // A clearing is only noted until commit() brings it into what is drawn.
    EXPECT_EQ(at(300, 200), 255u);
    fog->commit();
    EXPECT_EQ(at(300, 200), 0u);
    EXPECT_EQ(at(300, 260), 255u);
    // The mirror image of 200 in a height of 720: this would be bare if the hole were made upside
    // down.
    EXPECT_EQ(at(300, 520), 255u);
    fog->cover();
    fog->commit();
    EXPECT_EQ(at(300, 200), 255u);
}

TEST(Fog, CostsNothingWhereItHasLifted) {  // though it drifts, and lies thick beyond the screen
    Stage stage;
    auto fog = make<Fog>("image/world/scene/fog_1350x850.png", 2960, 720);
    fog->put(1480, 360);
    stage.root->add(fog);
    Screen screen({.width = 370, .height = 180, .hidden = true});
    // The first frame takes up whatever changed before; the second is drawn only if the drift
    // itself altered something on the screen.
    auto isDrawnAnew = [&] {
        for (int frame = 0; frame < 2; frame++) {
            stage.update(0.5f);
            screen.show(stage);
        }
        return screen.last.drawn;
    };
    EXPECT_TRUE(isDrawnAnew());
    // Wide enough for the whole stage, while the fog's far end, up to 2960, stays covered.
    fog->clear({740, 360}, 2100, 3000);
    fog->commit();
    EXPECT_FALSE(isDrawnAnew());
}
