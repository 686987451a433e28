// A screen of 16:9 is filled by the stage, whose sides it cuts off: what stands there moves inwards.
#include "engine/Controls.h"
#include "engine/Screen.h"
#include "engine/Scroll.h"
#include "engine/Stage.h"
#include <gtest/gtest.h>

// The cut is half of what the height leaves no room for: 1920 x 1080 shows the stage at 1.5, so
// 1280 of its 1480 are seen and 100 are lost at each side. The step from 1774 to 1775 is the limit
// below which bands come instead.
TEST(Sides, AreCutOffByScreensThatAreALittleNarrower) {
    struct {
        float width, height, cut;
    } screens[] = {
        {1920, 1200, 0},  // much narrower: all of the width is seen, between bands
        {1774, 1000, 0}, {1775, 1000, 101}, {1920, 1080, 100}, {1440, 720, 20},
        {2050, 1000, 2}, {1480, 720, 0},    {2340, 1080, 0},  // wider: between bands at the sides
    };
    for (auto& screen : screens) EXPECT_NEAR(Stage::cutOn(screen.width, screen.height), screen.cut, 0.01f) << screen.width;
}

struct OnNarrowStage : testing::Test {
    template <class T> Ref<T> put(Ref<T> node, float x, float y, Sides side) {
        node->put(x, y);
        node->side = side;
        stage.root->add(node);
        return node;
    }
    void pass(float seconds) {
        // Whole frames are played, so the last one may go a little beyond the time asked for.
        for (; seconds > 0; seconds -= 1 / 60.f) stage.update(1 / 60.f);
    }
    Stage stage;
};

TEST_F(OnNarrowStage, WhatStandsAtASideMovesInwards) {
    std::string told;
    auto button = [&](float x, Sides side, const char* word) {
        put(make<Button>("", 80.f, 60.f), x, 100, side)->tap = [&told, word] { told += word; };
    };
    button(60, Sides::Left, "left ");
    button(740, Sides::None, "middle ");
    button(1420, Sides::Right, "right ");
    auto tapAt = [&](std::initializer_list<float> places) {
        for (float x : places) stage.tap({x, 100});
        // Handing out the words and emptying them at once lets each call tell its own taps alone.
        return std::exchange(told, "");
    };
    EXPECT_EQ(tapAt({60, 740, 1420}), "left middle right ");
    stage.cut = 100;
    // With 100 cut off, the outer buttons stand at 160 and 1320; their old places, 60 and 1420,
    // must find nothing.
    EXPECT_EQ(tapAt({60, 160, 740, 1320, 1420}), "left middle right ");
}

TEST_F(OnNarrowStage, WhatReachesFromSideToSideShrinksAsOne) {
    auto one = put(make<Node>(200.f, 100.f), 100, 360, Sides::Both), other = put(make<Node>(1280.f, 100.f), 840, 360, Sides::Both);
    // Both nodes shrink to 0.9 about the middle of the stage, so they still touch: 0 to 200
    // becomes 74 to 254, and the other goes on from there to 1406. Heights shrink too, from 100 to
    // 90.
    stage.cut = 74;  // a tenth of the stage
    for (auto& [node, left, width] : {std::tuple(one, 74.f, 180.f), {other, 254.f, 1152.f}}) {
        Box place = node->bounds();
        EXPECT_NEAR(place.x, left, 0.01f);
        EXPECT_NEAR(place.y, 315, 0.01f);
        EXPECT_NEAR(place.width, width, 0.01f);
        EXPECT_NEAR(place.height, 90, 0.01f);
    }
}

TEST_F(OnNarrowStage, ARowBetweenTheSidesGrowsNarrowerAndScrollsToItsEnd) {
    auto row = put(make<Scroll>(1440.f, 100.f, Scroll::Side), 740, 100, Sides::Between);
    row->content->resize(1440, 100);
    row->settle();
    EXPECT_EQ(row->most().x, 0);
    // Unlike Sides::Both, this changes the width and not the scale: a cut of 100 leaves 1240 for a
    // content of 1440, so 200 can be scrolled. The cut gets smaller from round to round, which
    // shows that the row also grows back.
    for (float cut : {100.f, 20.f, 0.f}) {  // a window is resized
        stage.cut = cut;
        pass(0.1f);
        EXPECT_EQ(row->bounds(), (Box{20 + cut, 50, 1440 - 2 * cut, 100}));
        EXPECT_EQ(row->most().x, 2 * cut);
    }
}

TEST_F(OnNarrowStage, AGroundMovesUntilItsEdgesAreSeen) {
    auto ground = put(make<Scroll>(Stage::Width, Stage::Height, Scroll::Side), 740, 360, Sides::None);
    ground->content->resize(2000, 720);
    // What is seen now reaches from 100 to 1380. The ground has to scroll 100 further at both ends
    // than its own box would need, or its edges would stay hidden.
    stage.cut = 100;
    ground->scrollTo({-1000, 0});
    EXPECT_EQ(ground->content->toWorld({0, 0}).x, 100);
    ground->scrollTo({5000, 0});
    EXPECT_EQ(ground->content->toWorld({2000, 0}).x, 1380);
}

// Drawn as by a graphics card, and as without one: then a second frame is laid over the first.
TEST_F(OnNarrowStage, TheScreenShowsItsMiddle) {
    constexpr uint32_t Red = 0xFFFF0000, Black = 0xFF000000;
    for (bool retouch : {false, true}) {
        Screen screen({.width = 640, .height = 360, .hidden = true, .retouch = retouch});
        // Polling takes the cut from the window: at half size 640 pixels show 1280 of the stage's
        // 1480.
        screen.poll(stage);
        EXPECT_EQ(stage.cut, 100);
        stage.root->clear();
        auto mark = make<Fill>(rgb(0xFF0000), 40.f, 40.f);
        for (float x : {110.f, 1370.f}) {
            mark->put(x, 360);
            stage.root->add(mark);
            Picture seen = screen.shot(stage);
            // From stage to pixel: 100 is cut off and the rest halved, so 110 is column 5 and 1370
            // is column 635.
            auto at = [&](float there) { return seen.row(180)[int((there - 100) / 2)]; };
            EXPECT_EQ(at(110), x == 110 ? Red : Black);
            // On the second round the mark has moved, so its first place must have been painted
            // over.
            EXPECT_EQ(at(1370), x == 110 ? Black : Red);
            EXPECT_EQ(at(740), Black);
        }
    }
}
