/*
 * Drives an EditBox as a player would, with taps, typed text and keys sent to a Stage, and
 * compares the text it ends up with. A box takes text only while it is being edited, so the tests
 * first tap it or call edit(). Where a key has to come from SDL, the event goes into SDL's queue
 * and screen.poll hands it on to the stage.
 */
#include "engine/EditBox.h"
#include "engine/Screen.h"
#include "engine/Stage.h"
#include <SDL.h>
#include <gtest/gtest.h>

struct EditTest : testing::Test {
    Stage stage;
    Ref<EditBox> box = make<EditBox>(200.f, 50.f);
    std::string told;
    EditTest() {
        box->put(300, 300);
        box->style.size = 20;
        // One letter per call, so told shows which of the two was called and in what order.
        box->changed = [this] { told += "c"; };
        box->done = [this] { told += "d"; };
        stage.root->add(box);
    }
    void keys(std::initializer_list<KeyPress> all) {
        for (auto key : all) stage.key(key);
    }
};

TEST_F(EditTest, IsTypedInWhereTheCaretIs) {
    using enum KeyPress;
    stage.type("x");  // nobody listens yet
    stage.tap({300, 300});
    stage.type("曹操来");
    // The caret goes from 3 to 2, Back takes 操 from before it, and the second Left leaves it at 0,
    // ahead of 曹. The line break typed next is dropped.
    keys({Left, Back, Left});
    stage.type("阿\n");
    EXPECT_EQ(box->text, "阿曹来");
    // Two signs are left for the Deletes; the third one and the last Back meet an empty text and
    // must do nothing.
    keys({End, Back, Home, Delete, Delete, Delete, Back});
    EXPECT_EQ(box->text, "");
    box->show("曹操");
    stage.tap({231, 300});  // between the two
    stage.type("孟");
    EXPECT_EQ(box->text, "曹孟操");
    told.clear();
    keys({Enter});
    EXPECT_EQ(told, "d");
    // Enter has ended the editing, so this goes nowhere.
    stage.type("x");
    EXPECT_EQ(box->text, "曹孟操");
}

TEST_F(EditTest, ChosenAsAWholeItGivesWayToWhatIsTyped) {
    box->most = 3;
    box->show("桃园三");
    box->edit();
    box->chooseAll();
    // The three chosen signs fill the limit by themselves: unless they go before it is checked,
    // nothing typed would fit.
    stage.type("曹操");
    EXPECT_EQ(box->text, "曹操");
    stage.type("来");
    EXPECT_EQ(box->text, "曹操来");
    box->chooseAll();
    keys({KeyPress::Delete});
    EXPECT_EQ(box->text, "");
}

TEST_F(EditTest, APickedFaceComesWholeOrNotAtAll) {
    box->most = 10;
    box->edit();
    box->add("#001");
    stage.key(KeyPress::Left);
    box->add("#002");  // not into the other's code
    EXPECT_EQ(box->text, "#001#002");
    // Eight of ten signs are used, and a code of four is refused rather than shortened.
    box->add("#003");
    EXPECT_EQ(box->text, "#001#002");
}

TEST_F(EditTest, KeepsItsLimits) {
    box->most = 4;
    box->edit();
    // The limit counts signs, not bytes: each of these takes three in UTF-8.
    stage.type("桃园三结义");
    EXPECT_EQ(box->text, "桃园三结");
    box->digits = true;
    box->show("");
    stage.type("1a2曹3");
    EXPECT_EQ(box->text, "123");
    box->enabled = false;
    // The box is still being edited; without this the next check couldn't tell whether the tap had
    // opened it.
    stage.focus(nullptr);
    stage.tap({300, 300});
    EXPECT_FALSE(box->editing());
    stage.tap({700, 300});
}

TEST_F(EditTest, TheTabKeyLeadsToTheNextLineOfTheWindow) {
    // SDL reads this when its video part starts, so it has to be set before the first Screen.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Screen hidden({.hidden = true});  // holds the driver
    Screen screen({.width = 740, .height = 420});
    auto window = make<Node>(400.f, 400.f);
    window->modal = true;
    Ref<EditBox> name = make<EditBox>(200.f, 50.f), unused = make<EditBox>(200.f, 50.f), password = make<EditBox>(200.f, 50.f);
    for (auto& line : {name, unused, password}) window->add(line);
    unused->visible = false;
    stage.root->add(window);
    // The first text is lost and Tab enters name; after "guanyu" Tab skips the invisible line to
    // password; after "taoyuan" it wraps round to name, which gets "88".
    for (auto* typed : {"nobody listens yet", "guanyu", "taoyuan", "88"}) {
        stage.type(typed);
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_TAB;
        SDL_PushEvent(&event);
        screen.poll(stage);
    }
    EXPECT_EQ(name->text, "guanyu88");
    EXPECT_EQ(password->text, "taoyuan");
    EXPECT_EQ(box->text, "");  // behind the window
}

TEST_F(EditTest, TheEnterKeySendsOnceHoweverLongItIsHeld) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Screen hidden({.hidden = true});  // holds the driver
    Screen screen({.width = 740, .height = 420});
    int sent = 0;
    // Sending opens the box again, so held-key repeats passed on as presses would make sent 3.
    box->done = [&] {
        sent++;
        box->edit();
    };
    box->edit();
    for (bool repeat : {false, true, true}) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_RETURN;
        event.key.repeat = repeat;
        SDL_PushEvent(&event);
        screen.poll(stage);
    }
    EXPECT_EQ(sent, 1);
}

TEST_F(EditTest, TheWholeLineCanBeCutAndPastedButNoPasswordIsCopied) {
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Screen hidden({.hidden = true});  // holds the driver
    Screen screen({.width = 740, .height = 420});
    auto press = [&](std::string_view keys) {
        for (char key : keys) {
            SDL_Event event{};
            event.type = SDL_KEYDOWN;
            event.key.keysym.sym = key;
            event.key.keysym.mod = KMOD_LCTRL;
            SDL_PushEvent(&event);
            screen.poll(stage);
        }
    };
    box->show("桃园");
    box->edit();
    press("x");  // nothing is chosen
    EXPECT_EQ(box->text, "桃园");
    press("ax");
    EXPECT_EQ(box->text, "");
    press("vv");
    EXPECT_EQ(box->text, "桃园桃园");
    box->password = true;
    // The copy is refused, so the clipboard still holds 桃园 from the cut, and that replaces the
    // four chosen signs. Had the copy worked, all four would have come back.
    press("acv");
    EXPECT_EQ(box->text, "桃园");
}
