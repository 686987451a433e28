/*
 * Plays fingers, clicks and the wheel on a stage and checks who gets them. Buttons made by the
 * fixture add their word to one string, so a single comparison shows which of them were tapped,
 * how often and in what order. Time passes only by stage.update(), and many tests depend on it:
 * quick taps after one another, prices that have just changed, buttons held down and lists that
 * glide are all judged by the frames in between. The later tests do the same for lists, where a
 * drag or the wheel must scroll without tapping what lies inside.
 */
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "engine/XkScrollbar.h"
#include <gtest/gtest.h>

struct Touching : testing::Test {
    Ref<Button> button(float x, float y, std::string word) {
        auto made = make<Button>("", 100.f, 60.f);
        made->put(x, y);
        made->tap = [this, word] { told += word; };
        stage.root->add(made);
        return made;
    }
    Stage stage;
    std::string told;
};

TEST_F(Touching, GoesToWhatIsInFront) {
    auto behind = button(100, 100, "behind "), front = button(130, 100, "front ");
    auto tap = [this] {
        // A second between taps keeps them from being taken for a double click.
        stage.update(1);
        stage.tap({120, 100});
    };
    tap();
    front->visible = false;
    tap();
    front->visible = true;
    front->enabled = false;  // still in the way
    tap();
    front->setZ(-1);
    tap();
    // A modal window keeps taps from all that lies behind it, and so does a lock for as long as it
    // is held.
    auto window = make<Node>(200.f, 200.f);
    window->modal = true;
    stage.root->add(window);
    tap();
    window->remove();
    auto lock = stage.lock();
    tap();
    lock = nullptr;
    tap();
    EXPECT_EQ(told, "front behind behind behind ");
}

TEST_F(Touching, FindsNothingUnderTheBandsBesideTheStage) {
    // Half of this button, from 1430 to 1530, reaches beyond the stage's 1480.
    button(Stage::Width, 100, "half seen ");
    stage.tap({Stage::Width + 20, 100});
    EXPECT_EQ(told, "");
    stage.tap({Stage::Width - 20, 100});
    EXPECT_EQ(told, "half seen ");
}

TEST_F(Touching, WhatHangsOutOfAButtonBelongsToIt) {
    auto one = button(100, 100, "tap ");
    auto box = make<Node>(), sign = make<Node>(100.f, 30.f);
    auto caption = make<Label>(TextStyle(), "商店");
    auto dot = make<Image>("image/common/notifytag.png", 30.f, 30.f), glow = make<Image>("image/common/light.png", 200.f, 200.f);
    caption->put(50, -20);
    dot->put(100, 60);
    glow->put(50, 30);
    sign->put(300, 100);
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{caption, dot, glow}) box->add(part);
    one->add(box);
    stage.root->add(sign);
    one->hanging = sign;
    // Parts count from the button's lower left corner at (50, 70): the caption is at (100, 50),
    // the dot at (150, 130). The glow covers (100, 180) but doesn't make the button larger.
    std::pair<Point, Node*> places[] = {
        {{100, 50}, caption.get()}, {{160, 140}, dot.get()}, {{320, 110}, sign.get()}, {{100, 180}, nullptr}};
    for (auto& [at, part] : places) {
        told.clear();
        stage.tap(at);
        EXPECT_EQ(told, part ? "tap " : "") << at.x;
        if (!part) continue;
        part->visible = false;
        stage.tap(at);
        // The word is still the one from the first tap: a part that is hidden catches nothing.
        EXPECT_EQ(told, "tap ") << at.x;
    }
}

TEST_F(Touching, ADoubleClickIsNotForWhatItsFirstHalfHasBroughtThere) {
    auto close = button(100, 100, "close "), behind = button(110, 100, "");
    close->setZ(1);
    behind->tap = [&] { told += "buy "; };
    behind->down = [&] { told += "down "; };
    // The halves are 9 frames apart, 0.15 s.
    auto tapTwice = [&] {
        for (int half = 0; half < 2; half++) {
            stage.tap({100, 100});
            for (int i = 0; i < 9; i++) stage.update(1 / 60.f);
        }
    };
    tapTwice();  // the same thing twice
    close->tap = [&] {
        // The button may remove itself here, as the test's own Ref still holds it.
        told += "closed ";
        close->remove();
    };
    for (int i = 0; i < 30; i++) stage.update(1 / 60.f);
    // The first half closes, and the second finds the other button there but gives it neither down
    // nor tap. It answers 18 frames later, 0.3 s after that second half.
    tapTwice();
    for (int i = 0; i < 9; i++) stage.update(1 / 60.f);
    stage.tap({100, 100});
    EXPECT_EQ(told, "close close closed down buy ");
}

TEST_F(Touching, WhoeverClaimsOneAfterTheOtherDoesNotMeanWhatTakesThePlaceOfTheLast) {
    auto claim = button(100, 100, ""), leave = button(100, 100, "leave ");
    leave->visible = false;
    int left = 3;
    claim->tap = [&] {
        told += "claim ";
        claim->visible = --left > 0;
        leave->visible = !claim->visible;
    };
    auto wait = [&](int frames) {
        for (int i = 0; i < frames; i++) stage.update(1 / 60.f);
    };
    // Taps come every 21 frames. The third uses up the claims and shows "leave", which then gets
    // the other three; they do nothing, though 0.35 s lie between them.
    for (int i = 0; i < 6; i++, wait(21)) stage.tap({100, 100});
    EXPECT_EQ(told, "claim claim claim ");
    // With the 21 frames after the last tap this makes 33, or 0.55 s of rest.
    wait(12);
    stage.tap({100, 100});
    EXPECT_EQ(told, "claim claim claim leave ");
}

TEST_F(Touching, AButtonTakesNoTapBeforeWhatItNamesHasBeenRead) {
    auto price = make<Label>();
    price->name = "price";
    stage.root->add(price);
    auto buy = button(100, 100, "bought ");
    // The button finds the label by this name and takes a tap only when its text has been there
    // long enough to be read.
    buy->read = "price";
    buy->unread = [this] { told += "dearer "; };
    struct {
        double wait;
        const char* costs;  // from just before the tap
        const char* tells;
    } taps[] = {
        {0.1, "5", ""},        {0.5, "5", "bought "}, {0.1, "5", "bought "}, {0.1, "6", "dearer "},
        {0.3, "6", "dearer "}, {0.3, "6", "dearer "}, {0.5, "6", "bought "}, {2.0, "7", "dearer "},
        {0.1, "6", "dearer "}, {0.5, "6", "bought "}, {0.1, "", "bought "},  // free
        {0.1, "6", "dearer "},
    };
    auto wait = [this](int frames) {
        for (int i = 0; i < frames; i++) stage.update(1 / 60.f);
    };
    for (auto& tap : taps) {
        wait(int(tap.wait * 60));
        price->show(tap.costs);
        // An empty text hides the label, as its first character is the closing zero.
        price->visible = *tap.costs;
        told.clear();
        stage.tap({100, 100});
        EXPECT_EQ(told, tap.tells) << &tap - taps;
        EXPECT_EQ(buy->running(), told != "bought ") << &tap - taps;  // it shakes
    }
    wait(60);
    told.clear();
    buy->enabled = false;  // for a moment
    wait(1);
    buy->enabled = true;
    stage.tap({100, 100});
    buy->visible = false;  // it comes anew, as with its tab
    wait(60);
    stage.tap({100, 100});
    buy->visible = true;
    // 18 frames after the button has come back are too few to buy, and 36 are enough. The tap at
    // 400 lies beside it.
    wait(18);
    stage.tap({100, 100});
    stage.tap({400, 100});
    wait(18);
    EXPECT_EQ(told, "dearer ");
    stage.tap({100, 100});
    EXPECT_EQ(told, "dearer bought ");
}

TEST_F(Touching, AFingerThatWandersDoesNotTap) {
    auto one = button(100, 100, "tap ");
    one->up = [this] { told += "up "; };
    // A way of 70 is too far for a tap, though it ends on the button; the second, 30 across and 20
    // up, is still one. A tap comes before its up.
    stage.press(0, {60, 100});
    stage.drag(0, {130, 100});
    stage.lift(0, {130, 100});
    stage.press(0, {60, 100});
    stage.drag(0, {90, 120});
    stage.lift(0, {90, 120});
    stage.press(0, {60, 100});
    one->visible = false;
    // A pressed button that is hidden is let go by the next update: it gets its up and its full
    // size, but no tap.
    stage.update(0.02f);
    EXPECT_EQ(told, "up tap up up ");
    EXPECT_FLOAT_EQ(one->scale, 1);
}

TEST_F(Touching, AFingerOverWhichAWindowOpensTapsNothingBehindIt) {
    auto one = button(100, 100, "tap ");
    one->up = [this] { told += "up "; };
    auto scene = make<Node>(), window = make<Node>(200.f, 200.f);
    window->modal = true;
    stage.root->add(scene);
    stage.press(0, {100, 100});
    // The window comes between press and lift, so the button is let go without a tap.
    scene->add(window);
    stage.lift(0, {100, 100});
    EXPECT_EQ(told, "up ");
    window->visible = false;
    stage.tap({100, 100});
    EXPECT_EQ(told, "up tap up ");
}

TEST_F(Touching, HoldingRepeatsAndThenIsNoTap) {
    auto one = button(100, 100, "tap");
    int held = 0;
    one->hold = [&] { held++; };
    one->again = 0.1f;
    stage.press(0, {100, 100});
    // 0.65 s give four calls at 0.1 s each, not six: the first one needs a longer wait than the
    // rest.
    for (int i = 0; i < 65; i++) stage.update(0.01f);
    stage.lift(0, {100, 100});
    EXPECT_EQ(held, 4);
    EXPECT_EQ(told, "");
}

TEST_F(Touching, AFingerThatSlidesOffHoldsNoLonger) {
    auto one = button(100, 100, "tap");
    int held = 0;
    one->hold = [&] { held++; };
    one->again = 0.1f;
    stage.press(0, {100, 100});
    stage.update(0.45f);
    int whenItLeft = held;
    // The button ends at 150, so the finger is off it while a whole second passes.
    stage.drag(0, {200, 100});
    for (int i = 0; i < 10; i++) stage.update(0.1f);
    EXPECT_GT(whenItLeft, 0);
    EXPECT_EQ(held, whenItLeft);
}

TEST_F(Touching, AButtonThatCountsHasTheFingersToItself) {
    auto counts = button(100, 100, "counts "), other = button(300, 100, "other ");
    counts->counts = true;
    // Without a tap of its own, this button is heard by its up alone.
    counts->tap = {};
    counts->up = [this] { told += "counted "; };
    stage.press(0, {300, 100});
    stage.press(1, {100, 100});
    stage.lift(0, {300, 100});  // what lay on another button before doesn't tap it
    // While finger 1 holds the counting button, a new press elsewhere does nothing either; the
    // other button answers once that finger is lifted.
    stage.press(0, {300, 100});
    stage.lift(0, {300, 100});
    stage.lift(1, {100, 100});
    stage.tap({300, 100});
    EXPECT_EQ(told, "counted other ");
}

TEST_F(Touching, AScrollBarFollowsAListThatIsLongEnough) {
    auto list = make<Scroll>(200.f, 400.f);
    auto bar = make<XkScrollbar>();
    list->name = bar->listName = "list";
    list->put(200, 200);
    stage.root->add(list);
    stage.root->add(bar);
    auto sliderAt = [&](float length, float offset) {
        list->content->resize(200, length);
        // The content hangs from its top, so it stands at the list's height when nothing is
        // scrolled and rises by the offset.
        list->content->y = list->height + offset;
        bar->tick(0);
        return bar->children().back()->bounds();
    };
    sliderAt(440, 0);
    // A list that is just 40 longer than its window gets no bar.
    EXPECT_FALSE(bar->visible);
    struct {
        float offset, y, length;
    } cases[] = {{0, 270, 130}, {200, 135, 130}, {400, 0, 130}, {-400, 357.75f, 42.25f}, {4000, 0, 20}};
    // The slider of 130 has 270 to go: an offset of 200 out of 400 puts it at 135. Pulled past an
    // end it shrinks against that end: 357.75 + 42.25 = 400 at the top, and 20 long at the bottom
    // for 4000.
    for (auto [offset, y, length] : cases) {
        Box slider = sliderAt(800, offset);
        EXPECT_NEAR(slider.y, y, 0.01) << offset;
        EXPECT_NEAR(slider.height, length, 0.01) << offset;
    }
    EXPECT_TRUE(bar->visible);
    EXPECT_GE(bar->bounds().x, 300);

    Box slider = sliderAt(800, 0);
    Point grip = bar->toWorld({7, slider.y + 100});
    stage.press(0, grip);
    stage.drag(0, {grip.x, grip.y - 100});
    EXPECT_NEAR(sliderAt(800, list->offset().y).y, slider.y - 100, 0.01);  // it stays under the finger
    // Once held, the slider follows the finger even 90 beside the bar, down to the list's end at
    // 800 - 400 = 400.
    stage.drag(0, {grip.x - 90, 0});
    stage.lift(0, {grip.x - 90, 0});
    EXPECT_EQ(list->offset().y, 400);
    stage.wheel(grip, 0.5f);
    EXPECT_LT(list->offset().y, 400);
}

TEST_F(Touching, AListThatIsPulledPastItsEndGlidesBackWhileItIsFilledAnew) {
    auto list = make<Scroll>(200.f, 200.f);
    list->put(200, 200);
    list->content->resize(200, 600);
    list->settle();
    stage.root->add(list);
    stage.press(0, {200, 250});
    for (int y = 245; y >= 150; y -= 5) stage.drag(0, {200, float(y)});
    stage.lift(0, {200, 150});
    float pulled = list->offset().y;
    ASSERT_LT(pulled, -10);
    // Settling at the same length leaves the pull alone, so refilling a list doesn't cut its glide
    // short. A new length puts it back within its bounds at once.
    list->settle();
    EXPECT_EQ(list->offset().y, pulled);
    list->content->resize(200, 500);
    list->settle();
    EXPECT_EQ(list->offset().y, 0);
}

TEST_F(Touching, AListScrollsUnderAButton) {
    auto list = make<Scroll>(200.f, 200.f);
    list->put(200, 200);
    list->content->resize(200, 600);
    list->settle();
    stage.root->add(list);
    auto inside = button(0, 0, "tap ");
    // Adding it here takes it out of the root, where button() has put it.
    list->content->add(inside);
    inside->put(100, 550);  // at the top
    // The content's top, 600, lies at the list's top, 300, so 550 in the content is 250 on the
    // stage.
    EXPECT_EQ(inside->toWorld({50, 30}), (Point{200, 250}));
    stage.press(0, {200, 250});
    // The finger starts on the button, but its way of 50 scrolls the list and so mustn't tap.
    for (int y = 255; y <= 300; y += 5) stage.drag(0, {200, float(y)});
    stage.lift(0, {200, 300});
    EXPECT_EQ(told, "");
    float first = list->offset().y;
    EXPECT_GT(first, 20);
    for (int i = 0; i < 60; i++) stage.update(0.016f);
    EXPECT_GT(list->offset().y, first);  // goes on for a while
    list->scrollTo({0, 5000});
    EXPECT_EQ(list->offset().y, 400);
    stage.tap({200, 250});  // the button is above the list's box now
    EXPECT_EQ(told, "");
}

TEST_F(Touching, TheWheelMovesTheListUnderItAndTapsNothing) {
    button(100, 100, "tap ")->down = [this] { told += "down "; };
    auto list = [this](float x, Scroll::Way way) {
        auto made = make<Scroll>(200.f, 200.f, way);
        made->put(x, 400);
        made->content->resize(way == Scroll::Side ? 900 : 200, way == Scroll::Side ? 200 : 900);
        made->settle();
        stage.root->add(made);
        auto inside = button(0, 0, "tap ");
        made->content->add(inside);
        inside->put(100, made->content->height - 100);
        return made;
    };
    auto high = list(300, Scroll::Up), wide = list(600, Scroll::Side);
    for (float turn : {-0.1f, -1.f}) {  // by a finger's breadth on a pad, by a notch
        // One turn over the button, the high list and the wide one; a wide list takes the same
        // turn sideways.
        Point before{wide->offset().x, high->offset().y};
        for (Point at : {Point{100, 100}, {300, 400}, {600, 400}}) stage.wheel(at, turn);
        for (int i = 0; i < 60; i++) stage.update(0.016f);
        EXPECT_GT(high->offset().y, before.y);
        EXPECT_LT(high->offset().y, before.y + high->height);  // no row is skipped
        EXPECT_GT(wide->offset().x, before.x);
    }
    EXPECT_EQ(told, "");
    float from = high->offset().y;
    for (int notch = 0; notch < 3; notch++, stage.update(0.016f)) stage.wheel({300, 400}, -1);
    for (int i = 0; i < 60; i++) stage.update(0.016f);
    // Each notch is worth 120. The next ones come after a single frame, while the list still
    // glides, and must add to what is left of the way.
    EXPECT_NEAR(high->offset().y, from + 360, 1);  // a quick turn loses none

    auto window = make<Node>(1480.f, 720.f);
    window->modal = true;
    stage.root->add(window);
    float before = high->offset().y;
    stage.wheel({300, 400}, -0.5f);
    EXPECT_EQ(high->offset().y, before);
}
