/*
 * Draws small scenes on a Screen and judges them by pixels or by the figures that screen.last
 * holds for a frame. Nodes go under stage.root; look() takes a shot of the stage and at() reads
 * from the latest one, so a change shows only after another look(). Tests of effort and delay call
 * screen.show instead, as it is the frame shown that fills in those figures. Shelves and Mosaic
 * are tried without a screen, and input is tried by pushing SDL events and polling.
 */
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Mosaic.h"
#include "engine/Painter.h"
#include "engine/Screen.h"
#include "engine/Shelves.h"
#include "engine/Stage.h"
#include "engine/Wheeled.h"
#include "engine/stock.h"
#include <SDL.h>
#include <chrono>
#include <gtest/gtest.h>
#include <random>
#include <thread>
#include <utility>

// Pixels are 0xAARRGGBB, alpha in the highest byte.
constexpr uint32_t Red = 0xFFFF0000, Blue = 0xFF0000FF, White = 0xFFFFFFFF, Black = 0xFF000000;

// A picture in two colours, so that turning, flipping or sliding it can be seen. Row 0 is the top;
// of an odd height the foot gets the extra row.
static Picture plain(int width, int height, uint32_t top, uint32_t foot) {
    Picture picture(width, height);
    for (int y = 0; y < height; y++) std::fill_n(picture.row(y), width, y < height / 2 ? top : foot);
    return picture;
}

// 740 x 420: half size, with black bands of 30 above and below. Each test is drawn as by a graphics card, and as without one.
struct PainterTest : testing::TestWithParam<bool> {
    Screen screen{{.width = 740, .height = 420, .hidden = true, .retouch = GetParam()}};
    Stage stage;
    Picture seen;
    template <class T> Ref<T> put(Ref<T> node, float x, float y) {
        node->put(x, y);
        stage.root->add(node);
        return node;
    }
    // show() also gives the node its texture's size, which put() then centres on the point.
    Ref<Image> image(Ref<Texture> texture, float x, float y) {
        auto node = make<Image>();
        node->show(texture);
        return put(node, x, y);
    }
    void look() { seen = screen.shot(stage); }
    // Reads the colour at a point of the stage, whose y runs upwards: (100, 120) is column 50 of
    // row 330, the upper band's 30 rows included. It needs a look() first, as seen starts out
    // empty.
    uint32_t at(float x, float y) { return seen.row(30 + int(360 - y / 2))[int(x / 2)]; }
};

INSTANTIATE_TEST_SUITE_P(Drawn, PainterTest, testing::Bool(), [](auto& info) { return info.param ? "Retouched" : "Whole"; });

TEST_P(PainterTest, APlateThatGrowsKeepsItsRim) {
    // The makers are shared by the whole program, so the old ones are put back at the end. This
    // one draws a white plate with a black rim 8 wide on its left and right, at whatever size it
    // is asked for.
    Stock before = std::exchange(stock, {.picture = [](std::string_view, int width, int height) {
                                     Picture plate(width, height);
                                     for (int y = 0; y < height; y++)
                                         for (int x = 0; x < width; x++) plate.row(y)[x] = x < 8 || x >= width - 8 ? Black : White;
                                     return plate;
                                 }});
    auto plate = put(make<Image>("test/plate.png", 100.f, 80.f), 400, 400);
    look();
    EXPECT_EQ(at(353, 400), Black);
    plate->resize(600, 80);
    look();
    // The plate now spans 100 to 700. Simply stretched from 100 to 600 wide, its rim would be 48
    // wide and reach 148, and the white expected at 120 would be black.
    EXPECT_EQ(at(103, 400), Black);
    EXPECT_EQ(at(120, 400), White);
    stock = before;
}

TEST_P(PainterTest, DigitsChangeColourWithTheirStrip) {
    auto digits = put(make<Digits>("font/rank_num_green.png"), 400, 400);
    digits->show(8);
    // Takes a new shot and adds up red minus green along the middle of the digit: below zero means
    // green, above it red. Black ground adds nothing.
    auto redness = [&] {
        look();
        int sum = 0;
        for (float x = 380; x < 420; x += 2) sum += int(at(x, 400) >> 16 & 0xFF) - int(at(x, 400) >> 8 & 0xFF);
        return sum;
    };
    EXPECT_LT(redness(), 0);
    // The number shown stays the same, so the changed strip alone has to bring new pixels.
    digits->strip = "font/rank_num_red.png";
    EXPECT_GT(redness(), 0);
}

TEST_P(PainterTest, DrawsWhatNodesSay) {
    auto flag = Texture::of(plain(80, 80, Red, Blue));
    image(flag, 100, 100);
    image(flag, 300, 100)->angle = 90;  // clockwise: what was above is on the right
    image(flag, 500, 100)->stretchY = -1;
    // Takes the red away: the upper half turns black and the blue one stays.
    image(flag, 700, 100)->tint = {0, 1, 1, 1};
    image(flag, 900, 100)->grey = Node::Yes;
    image(flag, 1100, 100)->alpha = 0.5f;
    put(make<Fill>(rgb(0xFF0000), 100, 100), 100, 400)->centre = {50, 50};
    auto veil = put(make<Fill>(rgb(0x0000FF), 200, 200), 400, 400);
    veil->centre = {100, 100};
    // A radius leaves a round hole about the centre: bare at (400, 400), blue again 60 above. The
    // fill before this has a centre but no radius, and is whole.
    veil->radius = 50;
    look();
    struct {
        float x, y;
        uint32_t color;
    } cases[] = {
        {100, 120, Red},   {100, 80, Blue},  {320, 100, Red},         {280, 100, Blue}, {500, 80, Red},
        {700, 120, Black}, {700, 80, Blue},  {1100, 120, 0xFF800000}, {100, 400, Red},  {100, 460, Black},
        {400, 400, Black}, {400, 460, Blue}, {310, 490, Blue},
    };
    for (auto& c : cases) EXPECT_EQ(at(c.x, c.y), c.color) << c.x << ", " << c.y;
    // Red made grey has equal parts of each colour; the second check rules out black, which has
    // that too.
    uint32_t grey = at(900, 120);
    EXPECT_EQ(grey & 255, grey >> 8 & 255);
    EXPECT_GT(grey & 255, 30u);
    // A row of the band above the stage, where nothing may be drawn.
    EXPECT_EQ(seen.row(10)[300], Black);
}

TEST_P(PainterTest, CutsToBoxesAndMasks) {
    struct Frame : Node {
        using Node::Node;
        bool cuts() const override { return true; }
    };
    auto red = Texture::of(plain(200, 200, Red, Red));
    auto frame = put(make<Frame>(100.f, 100.f), 300, 300);
    auto inner = make<Frame>(100.f, 100.f);
    // In the outer frame's units, counted from its lower left corner. The inner frame so spans 300
    // to 400 and the outer one 250 to 350, and only what both let through is seen.
    inner->put(100, 50);  // seen from 300 to 350 only
    frame->add(inner);
    auto child = make<Image>();
    child->show(red);
    inner->add(child);
    auto turned = put(make<Frame>(100.f, 100.f), 600, 300);
    // The corners of the turned square reach about 71 from its middle, so (600, 360) is inside it,
    // while (645, 345), inside an upright square, is outside.
    turned->angle = 45;
    auto other = make<Image>();
    other->show(red);
    turned->add(other);
    // Transparent above and opaque below, so only the lower half of a masked picture is seen.
    auto round = Texture::of(plain(10, 10, 0, White));
    struct Masked : Node {
        void draw(Painter& painter, const Matrix& at, const Paint& paint) const override {
            painter.masked(*picture, *mask, at, {0, 0, 100, 100}, paint, drift);
        }
        Ref<Texture> picture, mask;
        Point drift;
    };
    // Without a drift the lower half shows the picture's blue foot. A drift of 0.5 slides the
    // picture by half its height beneath the mask, which stays, and red appears there.
    for (float drift : {0.f, 0.5f}) {
        auto masked = put(make<Masked>(), 900 + drift * 400, 300);
        masked->picture = Texture::of(plain(50, 50, Red, Blue));
        masked->mask = round;
        masked->drift = {0, drift};
    }
    look();
    struct {
        float x, y;
        uint32_t color;
    } cases[] = {
        {295, 300, Black}, {305, 300, Red},   {345, 300, Red},  {355, 300, Black},  {600, 300, Red},  {600, 360, Red},
        {645, 345, Black}, {950, 375, Black}, {950, 325, Blue}, {1150, 375, Black}, {1150, 325, Red},
    };
    for (auto& c : cases) EXPECT_EQ(at(c.x, c.y), c.color) << c.x << ", " << c.y;
}

TEST_P(PainterTest, DrawsLettersWhereTheyWereMeasured) {
    TextStyle style{.size = 60, .color = rgb(0xFFFFFF)};
    auto label = put(make<Label>(style, "曹操来了"), 500, 300);
    look();
    Box box = label->bounds();
    int inside = 0, outside = 0;
    for (int y = 0; y < 720; y += 2)
        for (int x = 0; x < 1480; x += 2)
            if (at(float(x), float(y) + 1) != Black) (box.has({float(x), float(y)}) ? inside : outside)++;
    EXPECT_GT(inside, 500);
    EXPECT_EQ(outside, 0);
}

TEST_P(PainterTest, ATypedLineEndsBeforeTheButtonThatLiesOnItsBox) {
    auto box = put(make<EditBox>(300.f, 60.f), 400, 400);
    // The box spans 250 to 550; the last 60, from 490 on, are kept free of text.
    box->beside = 60;
    stage.tap({400, 400});
    stage.type("mmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmm");
    look();
    // Looks for anything that isn't black between two x, through nearly the whole height of the
    // box.
    auto isWritten = [&](int from, int to) {
        for (int x = from; x < to; x++)
            for (int y = 372; y < 428; y++)
                if (at(float(x), float(y)) != Black) return true;
        return false;
    };
    EXPECT_TRUE(isWritten(400, 470));
    EXPECT_FALSE(isWritten(490, 550));
}

TEST_P(PainterTest, ManyPicturesTakeFewCalls) {
    std::mt19937 chance(5);
    std::vector<Ref<Image>> images;
    constexpr int Many = 300;  // more than the card has room for at first
    for (int i = 0; i < Many; i++) {
        // The sides run from 100 to 199, but each picture is scaled to 30 wide, so that all fit in
        // a grid with steps of 40.
        int side = 100 + int(chance() % 100);
        auto node =
            image(Texture::of(plain(side, side, 0xFF000000 | uint32_t(i) * 800, White)), float(20 + i % 30 * 40), float(20 + i / 30 * 40));
        node->scale = 30 / node->width;
        images.push_back(node);
        // Text between every two pictures: if letters and pictures couldn't share a call, there
        // would be hundreds.
        put(make<Label>(TextStyle{.size = 20}, std::to_string(i)), 1400, 700);
    }
    look();
    EXPECT_LE(screen.last.calls, GetParam() ? 2 : 1);  // one is for the ground
    for (int round = 0; round < 3; round++) {          // others take the places of those that went
        // Each round replaces another third and draws, so after three rounds each picture has its
        // second colour. The width is kept because the scale was worked out from it.
        for (int i = round; i < Many; i += 3)
            images[i]->show(Texture::of(plain(int(images[i]->width), 120, 0xFF000000 | uint32_t(i) * 900, White)));
        look();
    }
    for (int i = 0; i < Many; i++) {
        // 4 above the middle is in the upper half, which is at least 9 high: 120 rows scaled by 30
        // / 199 make 18. The colours may be off by 2 from the scaling.
        uint32_t color = at(images[i]->x, images[i]->y + 4), wanted = 0xFF000000 | uint32_t(i) * 900;
        for (int shift : {0, 8, 16}) EXPECT_NEAR(color >> shift & 255, wanted >> shift & 255, 2) << i;
    }
}

// Puts and takes boxes of chance sizes on two pages and compares each new one with those still
// there. The seed is fixed, so a failure comes back on the next run.
TEST(Shelves, NothingLiesOnAnything) {
    Shelves shelves(512);
    shelves.addPage();
    shelves.addPage();
    struct Put {
        Shelves::Place place;
        int width, height;
    };
    std::vector<Put> put;
    std::mt19937 chance(1);
    int most = 0;
    for (int i = 0; i < 5000; i++) {
        int width = 4 + int(chance() % 100), height = 4 + int(chance() % 60);
        // A page below 0 means that there was no room; such a box isn't remembered, nor may it be
        // taken back.
        if (auto place = shelves.put(width, height); place.page >= 0) {
            EXPECT_LE(place.x + width, 512);
            EXPECT_LE(place.y + height, 512);
            // Two boxes overlap if they do so both across and upwards; edges that touch are
            // allowed. ASSERT stops at the first hit, which would otherwise be reported over and
            // over.
            for (auto& other : put)
                ASSERT_FALSE(other.place.page == place.page && place.x < other.place.x + other.width && other.place.x < place.x + width &&
                             place.y < other.place.y + other.height && other.place.y < place.y + height);
            put.push_back({place, width, height});
        }
        int area = 0;
        for (auto& p : put) area += p.width * p.height;
        most = std::max(most, area);
        if (chance() % 2) continue;
        size_t gone = chance() % put.size();
        shelves.take(put[gone].place, put[gone].width);
        put.erase(put.begin() + ptrdiff_t(gone));
    }
    // At some time at least 60 per cent of both pages, 314572 of 524288 pixels, must have been in
    // use: room may not be wasted to keep the boxes apart.
    EXPECT_GT(most, 512 * 512 * 2 * 6 / 10);
    for (auto& p : put) shelves.take(p.place, p.width);
    // Once everything is taken back, the free pieces must have grown together again into two whole
    // pages.
    EXPECT_GE(shelves.put(512, 512).page, 0);
    EXPECT_GE(shelves.put(512, 512).page, 0);
}

TEST(Shelves, TheFootOfAPageIsKeptForSome) {
    Shelves shelves(512, 100);
    shelves.addPage();
    // With false a box may not use the lowest 100 rows, so this stops while the foot is still
    // free.
    while (shelves.put(60, 60, false).page >= 0) {}
    auto place = shelves.put(20, 30);
    EXPECT_EQ(place.page, 0);
    // 512 less the 100 that were kept.
    EXPECT_GE(place.y, 412);
    shelves.take(place, 20);
    // A place given back in the foot stays reserved and doesn't become room for the others.
    EXPECT_LT(shelves.put(60, 60, false).page, 0);
}

TEST(Screen, HandsTouchesAndTextToTheStage) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Screen hidden({.hidden = true});  // holds the driver: what that keeps would pass for a leak once SDL has unloaded it
    Screen screen({.width = 740, .height = 420});
    Stage stage;
    std::string told;
    auto pad = make<Pad>();
    pad->put(740, 360);
    auto tell = [&](const char* what) {
        return [&told, what](const Touch& touch) {
            told += what + std::to_string(int(touch.at.x)) + "," + std::to_string(int(touch.at.y)) + " ";
        };
    };
    pad->moved = tell("moved ");
    pad->lifted = tell("lifted ");
    stage.root->add(pad);
    // SDL keeps the position of a motion and of a button in different parts of the event, so each
    // kind is filled in its own way. The motion also has to say that the button is down.
    auto push = [](uint32_t type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
            event.motion.state = SDL_BUTTON_LMASK;
        } else {
            event.button.x = x;
            event.button.y = y;
            event.button.button = SDL_BUTTON_LEFT;
        }
        SDL_PushEvent(&event);
    };
    push(SDL_MOUSEBUTTONDOWN, 100, 130);
    push(SDL_MOUSEMOTION, 150, 130);
    push(SDL_MOUSEBUTTONUP, 370, 210);
    EXPECT_TRUE(screen.poll(stage));
    // The window is half the stage's size with a band of 30 rows: column 150 of row 130 is x = 300
    // and y = (390 - 130) * 2 = 520. The press isn't listed because nobody listens to it.
    EXPECT_EQ(told, "moved 300,520 lifted 740,360 ");

    SDL_Event event{};
    for (auto [left, back] :
         {std::pair(SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED), {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_FOCUS_GAINED}}) {
        push(SDL_MOUSEBUTTONDOWN, 370, 210);
        event.type = SDL_WINDOWEVENT;
        // The pad is held when the window goes away, and must have been let go by the time it is
        // back, though no button-up ever comes.
        for (auto change : {left, back}) {
            event.window.event = uint8_t(change);
            SDL_PushEvent(&event);
            screen.poll(stage);
        }
        EXPECT_FALSE(stage.isHeld(*pad)) << left;  // he may have lifted his finger elsewhere
    }

    struct Turned : Node, Wheeled {
        // Big enough to cover the stage though it is centred on its corner, so the wheel meets it
        // wherever the mouse is.
        Turned() : Node(3000.f, 3000.f) {}
        void wheel(Point, float up) override { by += up; }
        float by = 0;
    };
    auto turned = make<Turned>();
    stage.root->add(turned);
    for (auto [right, up] : {std::pair(0.f, 1.f), {-4.f, 0.5f}}) {
        event = {};
        event.type = SDL_MOUSEWHEEL;
        event.wheel.preciseX = right;
        event.wheel.preciseY = up;
        SDL_PushEvent(&event);
    }
    screen.poll(stage);
    // The first turn gives 1. In the second the sideways part is the greater and counts alone, and
    // leftwards is up: 4 more.
    EXPECT_EQ(turned->by, 5);

    struct Typed : Node {
        void type(std::string_view text) override { got += text; }
        void key(KeyPress key) override { got += key == KeyPress::Back ? "<" : "?"; }
        std::string got;
    };
    auto typed = make<Typed>();
    stage.root->add(typed);
    stage.focus(typed.get());
    // Events share one piece of memory between their kinds; clearing it keeps the wheel's numbers
    // out of the text event.
    event = {};
    event.type = SDL_TEXTINPUT;
    SDL_strlcpy(event.text.text, "曹", sizeof event.text.text);
    SDL_PushEvent(&event);
    event = {};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_BACKSPACE;
    SDL_PushEvent(&event);
    screen.poll(stage);
    EXPECT_EQ(typed->got, "曹<");
    screen.show(stage);
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    EXPECT_FALSE(screen.poll(stage));
}

TEST_P(PainterTest, WordsDontWaitForASlowPicture) {
    // Longer than a whole frame at 60 a second. The picture comes before the label, yet the
    // label's sign must still be made in the same frame.
    auto slow = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(25));
        return plain(40, 40, Red, Red);
    };
    image(Texture::of(40, 40, slow), 100, 100);
    put(make<Label>(TextStyle{.size = 20}, "8"), 500, 300);
    screen.show(stage);
    EXPECT_EQ(screen.last.postponed, 0);
}

TEST_P(PainterTest, ATextThatArrivesLosesNoSign) {
    TextStyle style{.size = 40, .color = rgb(0xFFFFFF), .width = 1400, .leading = 0.5f};
    std::string text;
    // These three bytes are UTF-8 for U+5000 + i, which gives a thousand different signs, none of
    // them drawn before.
    for (int i = 0; i < 1000; i++) text.append({'\xE5', char(0x80 + i / 64), char(0x80 + i % 64)});  // more than a frame has time for
    auto label = put(make<Label>(style, text), 740, 360);
    label->scale = 1.04f;
    do screen.show(stage);
    while (screen.last.postponed);
    // Counted once nothing is postponed any more: the number of quads when no sign is missing.
    int whole = screen.last.quads;
    label->scale = 1;
    // The shifts add up, and half a unit of the stage is a quarter of a pixel here. New scale and
    // places may call for new shapes of the signs, but even the first frame must show them all.
    for (float quarter : {0.f, 0.5f, 0.5f}) {  // of a pixel
        label->x += quarter;
        screen.show(stage);
        EXPECT_EQ(screen.last.quads, whole);
    }
}

TEST_P(PainterTest, WhatIsHeldIsSeenTogetherOrNotAtAll) {
    struct Together : Node {
        // Hold and release enclose the children, which are drawn between draw and drawOver.
        // Release tells whether the group was shown; draw is const, hence the mutable flag.
        void draw(Painter& painter, const Matrix&, const Paint&) const override { painter.hold(); }
        void drawOver(Painter& painter, const Matrix&, const Paint&) const override { seen = painter.release(); }
        mutable bool seen = false;
    };
    image(Texture::of(plain(80, 80, Blue, Blue)), 100, 100);
    auto group = put(make<Together>(), 0, 0);
    for (int great = 0; great < 2; great++) {  // each is made in a frame of its own
        auto picture = make<Image>();
        picture->show(Texture::of(plain(1000, 1000, Red, Red)));
        picture->put(900, 300);
        group->add(picture);
    }
    screen.show(stage);
    int before = screen.last.quads;
    // Only part of the group can be ready after one frame, so none of it may be seen, and before
    // counts the frame without it.
    EXPECT_FALSE(group->seen);
    while (!group->seen) screen.show(stage);
    // Both pictures arrive in the same frame, and neither was counted earlier.
    EXPECT_EQ(screen.last.quads, before + 2);
}

TEST_P(PainterTest, PicturesThatMadeRoomComeBack) {
    auto red = Texture::of(plain(80, 80, Red, Red));
    auto first = image(red, 100, 100);
    look();
    // Holding on to the old place keeps its memory from being used again, so a new place can't
    // have the same address and pass for the old one below.
    Ref<Counted> place = red->place();
    first->visible = false;
    // Each of these has four million pixels and is drawn once, enough together to push out the
    // small red picture, which is hidden meanwhile.
    for (int i = 0; i < 8; i++) {
        auto large = image(Texture::of(plain(2000, 2000, Blue, Blue)), 740, 360);
        look();
        large->visible = false;
    }
    first->visible = true;
    look();
    // A new place proves that the picture really had to go; without this the colour alone would
    // prove little.
    EXPECT_NE(red->place(), place);
    EXPECT_EQ(at(100, 100), Red);
}

TEST_P(PainterTest, WhatStoodBehindSomeWindowsIsNotMadeAnew) {
    int made = 0;
    // Puts the window in place of all else and draws until nothing is postponed, so that made has
    // its final count on return.
    auto open = [&](const Ref<Node>& window) {
        stage.root->clear();
        stage.root->add(window);
        do screen.show(stage);
        while (screen.last.postponed);
    };
    Ref<Node> windows[4];
    for (auto& window : windows) {
        window = make<Node>();
        // Sixty pictures of different sizes in each window, 240 in all. The array keeps the
        // windows and so their textures; only the drawn copies could get lost.
        for (int side = 60; side < 300; side += 4) {
            auto picture = make<Image>();
            // The side is captured by value because the picture is made later, when it is drawn.
            picture->show(Texture::of(side, side, [&made, side] {
                made++;
                return plain(side, side, Red, Blue);
            }));
            picture->put(740, 360);
            window->add(picture);
        }
        open(window);
    }
    int before = made;
    open(windows[0]);
    EXPECT_EQ(made, before);
}

TEST_P(PainterTest, AFrameIsDrawnOnlyWhenItDiffersFromTheOneSeen) {
    auto texture = Texture::of(plain(80, 80, Red, Red));
    auto picture = image(texture, 100, 100);
    const struct {
        const char* what;
        Function<void()> change;
    } cases[] = {
        {"moved", [&] { picture->x += 1; }},
        {"other pixels in the same place", [&] { texture->replace(plain(80, 80, Blue, Blue)); }},
        {"a picture was taken", [&] { look(); }},
        {"hidden", [&] { picture->visible = false; }},
    };
    screen.show(stage);
    for (auto& c : cases) {
        // Nothing has changed since the last frame, so this one must be skipped. The cases run one
        // after another on the same picture, each starting from what the one before left.
        screen.show(stage);
        EXPECT_FALSE(screen.last.drawn) << c.what;
        c.change();
        screen.show(stage);
        EXPECT_TRUE(screen.last.drawn) << c.what;
    }
}

// Or a window would come in pieces for seconds.
TEST(Screen, AFrameThatTakesLongAnywayBringsMoreNewPictures) {
    using Clock = std::chrono::steady_clock;
    using std::chrono::milliseconds;
    // Builds a scene that takes at least the given time to draw, adds twelve slow icons and
    // returns how many of them the next frame put off.
    auto postponed = [](milliseconds frame) {
        Screen screen({.hidden = true, .retouch = false});
        Stage stage;
        auto cloth = Texture::of(plain(800, 800, Red, Blue));
        auto took = Clock::duration::zero();
        // The number of veils added doubles until a single frame takes long enough. The first two
        // rounds run in any case, so that the time is not judged by the first frame alone.
        for (int more = 1; more < 4 || took < frame; more *= 2) {  // the first frame waits for the driver's programs
            for (int i = 0; i < more; i++) {
                auto veil = make<Image>();
                veil->show(cloth);
                veil->put(740, 360);
                // Seen through, so each veil has to be painted over the ones below and costs time.
                veil->alpha = 0.5f;
                stage.root->add(veil);
            }
            auto start = Clock::now();
            screen.show(stage);
            took = Clock::now() - start;
        }
        // Together they take at least 48 ms to make, too long for a quick frame but little beside
        // one of 100 ms.
        for (int i = 0; i < 12; i++) {
            auto icon = make<Image>();
            icon->show(Texture::of(40, 40, [] {
                std::this_thread::sleep_for(milliseconds(4));
                return plain(40, 40, White, White);
            }));
            stage.root->add(icon);
        }
        screen.show(stage);
        return screen.last.postponed;
    };
    bool brought = false;
    // One success in four tries is enough, since the times depend on what else the machine is
    // doing.
    for (int tries = 0; tries < 4 && !brought; tries++)  // a busy machine may draw every frame slowly
        brought = postponed(milliseconds(100)) < postponed(milliseconds(0));
    EXPECT_TRUE(brought);
}

TEST(Mosaic, IsBareGroundWhereNoTileHasBeenMade) {
    // Stands in for the real painter and only adds up areas: what pictures cover, and what fills
    // cover, weighed by how opaque they are.
    struct Slow : Painter {
        // Says yes as many times as made tells, then no. The first half keeps the count from
        // falling below zero.
        bool ready(const Texture&) override { return made > 0 && made--; }
        void picture(const Texture&, const Matrix&, Box to, const Paint&, Box) override { painted += to.width * to.height; }
        void fill(const Matrix&, Box to, const Paint& paint) override { bare += to.width * to.height * paint.tint.a; }
        int made = 0;
        float painted = 0, bare = 0;
    };
    Mosaic ground;
    ground.resize(1200, 800);
    ground.show("test/ground.png");
    for (int made : {0, 1, 6}) {
        // A new one each time, so the sums start at zero.
        Slow painter;
        painter.made = made;
        ground.draw(painter, {}, {});
        // The ground is 3 x 2 tiles of 400: with one ready, 160000 is painted and 800000 left to
        // the fill.
        EXPECT_EQ(painter.painted, float(made) * 400 * 400);
        // The sum must be the whole ground, 960000, neither with a gap nor with anything covered
        // twice. Floats hold whole numbers of this size exactly, so they can be compared for
        // equality.
        EXPECT_EQ(painter.painted + painter.bare, 1200 * 800);
    }
}
