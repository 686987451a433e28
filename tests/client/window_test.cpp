/*
 * Drives real windows on a test stage and checks when they refresh, cover one another, fade and
 * close. A test sets records in g_GameData, opens windows, taps, and lets time run with pass() or
 * frame by frame with stage.update(). Notebook and the fixture Refreshing count refreshes and
 * requests; the long run of tests on full windows and pop-ups watches alpha, visible and parent()
 * during a fade. The rest covers the back key, the text tables and the scrolling notices. The
 * battle system is global and outlives a test, so the tests that start battles reset it.
 */
#include "base/clock.h"
#include "client/online/Mishap.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/named.h"
#include "client/ui/qoTimeLabel.h"
#include "engine/Painter.h"
#include "features/battle/qoCombatSystem.h"
#include "features/chat/Broadcast.h"
#include "features/city/city.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/office/office.h"
#include "features/profile/player.h"
#include "rules/common/Cells.h"
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include "support/game.h"
#include "support/server.h"
#include "tools/samples/samples.h"

struct Windows : Game {
    Windows() {
        g_GameData = Value::parse(
            R"({"HeroList":[{"HeroBaseInfo":{"TemplateId":1001,"Quality":1,"Level":1,"Exp":5},"HeroAttr":[[1,1,9.5]]}],"BagItemList":[{"TemplateId":2020301,"Count":9}]})");
    }
    // The notices are kept in a global; what is still waiting would otherwise run on in the next
    // test.
    ~Windows() override { g_Broadcast.clear(); }
};

TEST_F(Windows, HeroWindowFollowsTheServerUntilItGoes) {
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    EXPECT_EQ(see<Label>("layerAvatar/name").text, "曹操");
    EXPECT_FLOAT_EQ(see<Bar>("progressExp").filled, 0.5);
    g_GameData.set("BaseInfo", {{"Level", 10}});
    tap("btnAddExp");
    tap("pills/1/btnFrame");
    // The bag holds just the first pill, so the second asks the server for nothing.
    EXPECT_TRUE(wire->sent.empty());
    tap("pills/0/btnFrame");
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":600},"Msg":{"Count":1,"HeroTid":1001,"ItemTid":2020301}})");
    g_WsMsgHandler->receive(
        R"({"Header":{"MsgID":601},"Msg":{"RetData":{"UpLevel":1,"DataChange":{"Hero":{"Update":[{"HeroBaseInfo":{"TemplateId":1001,"Level":2}}]}}}}})");
    pass(0.1);
    EXPECT_EQ(see<Digits>("level").text, "2");
    endScene();  // the windows go, and with them their ears
    sendEvent(Event_Update_Hero);
    // A reply may still come in when the player is gone as well; there is nothing to compare here,
    // it just has to be survived.
    g_Self = nullptr;
    g_WsMsgHandler->receive(R"({"Header":{"MsgID":601},"Msg":{}})");
    g_Scene = make<Scene>();
}

TEST_F(Windows, WhatAFingerHasCountedStandsUntilTheAnswer) {
    g_GameData.set("BaseInfo", {{"Level", 10}});
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    auto& before = see<Digits>("layerBase/bmLevel");
    tap("btnAddExp");
    auto& level = see<Digits>("level");
    auto pill = findNode(frontWindow(), "pills/0/btnFrame");
    Point finger = pill->toWorld({pill->width / 2, pill->height / 2});
    // Sixty frames of a thirtieth are two seconds, long enough for the once-a-second refresh,
    // which must not put the record's level back over the counted one. Both displays are watched,
    // the dialog's and that of the hero window behind it.
    auto areSteady = [&] {
        std::string counted = level.text;
        EXPECT_NE(counted, "1");
        for (int frame = 0; frame < 60; frame++) {
            pass(1 / 30.0);
            if (level.text != counted || before.text != counted) return false;
        }
        return true;
    };
    stage.press(0, finger);
    pass(2);
    EXPECT_TRUE(areSteady()) << "under the finger";
    stage.lift(0, finger);
    EXPECT_TRUE(areSteady()) << "on the way to the server";
    // An empty answer changes no record, so both displays fall back to level 1: the "11" is two
    // texts of "1" joined.
    answer(MSG_ID::WS_Hero_Upgrade_Ack, {});
    pass(0.1);
    EXPECT_EQ(level.text + before.text, "11");
}

TEST_F(Windows, ACountdownTellsItsEndThoughARefreshSeesItFirst) {
    Served::Clock clock;
    qoTimeLabel time;
    int ends = 0;
    time.over = [&] { ends++; };
    // start() comes before tick() here, as when a refresh brings the new remaining time before the
    // label has looked at the clock; the end of the old time must not get lost between the two.
    auto refreshAfter = [&](int milliseconds, double left) {
        moveClock(milliseconds);
        time.start(left);
        time.tick(0);
    };
    time.start(2);
    refreshAfter(1000, 1);
    refreshAfter(1000, 0);
    EXPECT_EQ(ends, 1);
    refreshAfter(1000, 0);
    EXPECT_EQ(ends, 1);
    time.start(60);
    refreshAfter(1000, 0);  // it has been called off
    EXPECT_EQ(ends, 1);
}

TEST_F(Windows, ARefreshMayCloseItsWindow) {
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    // The next refresh finds its hero gone and hides the window from within that refresh; 1.5
    // seconds are enough for one to come.
    g_GameData.set("HeroList", Value::list());
    pass(1.5);
    EXPECT_FALSE(frontWindow());
}

TEST_F(Windows, AnOpenOneFollowsItsRecordsAndKeepsWhatIsChosen) {
    // office stays a handle on the record stored in g_GameData, so the later set() reaches the
    // window's data.
    Value office = {{"OfficeId", 1002}, {"AwardState", 1}};
    g_GameData.set("OfficeBaseInfo", office);
    showOfficeWnd();
    tap("offices/4/choose");
    std::string chosen = see<Label>("title").text;
    ASSERT_FALSE(see<Node>("unpaid").visible);
    office.set("AwardState", 0);  // in place, and no event tells of it
    pass(1.1);
    EXPECT_TRUE(see<Node>("unpaid").visible);
    EXPECT_EQ(see<Label>("title").text, chosen);
}

struct Notebook : qoBaseWnd {
    void init() override {
        pad->put(740, 360);
        add(pad);
        // The first function gives the reason, the second asks: the latter is called when the
        // former's value has changed since the last look.
        askAnew([this] { return page; }, [this] { asked++; });
        on(Event_Update_Hero, [this] { hide(false); });
    }
    void refresh() override { refreshed++; }
    void onHide() override {
        if (card) card->hide(false);
    }
    bool isPerforming() const override { return performing; }
    const Ref<Pad> pad = make<Pad>(200.f, 200.f);
    int refreshed = 0, asked = 0, page = 1;
    bool performing = false;
    Weak<qoBaseWnd> card;
};
static Window<Notebook> notebook("Notebook", 0, [] { notebook.show(); });
// The same class once more, but FullScreen, so that showing it covers the first.
static Window<Notebook> cover("NotebookCover", FullScreen, [] { cover.show(); });

struct Refreshing : Windows {
    Refreshing() {
        pass(1.1);  // the next second begins
        // Half a second in, a check of 0.1 seconds stays clear of the next tick, so what it counts
        // has another cause.
        pass(0.5);
        window.refreshed = 0;
    }
    int refreshed(double seconds = 0.1) {
        pass(seconds);
        return std::exchange(window.refreshed, 0);
    }
    // Being a member with an initializer, it is shown before the constructor's body runs and lets
    // the time pass.
    Notebook& window = notebook.show();
};

TEST_F(Refreshing, ComesOnceAfterMessagesAndOnceASecond) {
    for (int message = 0; message < 3; message++) answer(MSG_ID::WS_Common_HeartBeat_Ack, {});
    EXPECT_EQ(refreshed(), 1);
    EXPECT_EQ(refreshed(), 0);
    EXPECT_EQ(refreshed(2), 2);
}

TEST_F(Refreshing, WaitsForTheEndOfAShowAndForTheFinger) {
    window.performing = true;
    EXPECT_EQ(refreshed(3), 0);
    window.performing = false;
    // Three seconds of refreshes were missed, but one makes up for them.
    EXPECT_EQ(refreshed(), 1);
    stage.press(0, {740, 360});
    EXPECT_EQ(refreshed(3), 0);
    stage.lift(0, {740, 360});
    EXPECT_EQ(refreshed(), 1);
}

TEST_F(Refreshing, WaitsForTheAnswerThatThePlayerWaitsFor) {
    // A request sent Quietly holds nothing back, while the one below stops even the once-a-second
    // refresh until its answer is there.
    send(MSG_ID::WS_Common_HeartBeat_Req, {}, Quietly);
    EXPECT_EQ(refreshed(1.1), 1);
    send(MSG_ID::WS_Tech_GetData_Req);
    EXPECT_EQ(refreshed(2), 0);
    answer(MSG_ID::WS_Tech_GetData_Ack, {});
    EXPECT_EQ(refreshed(), 1);
    // This one stays unanswered: coming back from under a cover refreshes the window even so.
    send(MSG_ID::WS_Tech_GetData_Req);
    cover.show();
    window.giveWay();
    pass(1);
    cover.shown()->hide(false);  // what it has missed meanwhile is seen at once
    EXPECT_EQ(refreshed(1 / 30.0), 1);
}

TEST_F(Refreshing, ComesBeforeACoveredOneIsSeenAgain) {
    cover.show();
    pass(1);
    // Throws away what was counted before the cover had closed over it.
    refreshed();
    EXPECT_EQ(refreshed(3), 0);
    cover.hide();
    while (window.covered) pass(1 / 30.0);
    // No time passes here: the refresh must have come with the uncovering itself, not a frame
    // later.
    EXPECT_EQ(refreshed(0), 1);
    cover.show();
    window.giveWay();
    EXPECT_EQ(refreshed(3), 0);
    cover.shown()->hide(false);
    EXPECT_EQ(refreshed(1 / 30.0), 1);
}

TEST_F(Refreshing, AnEventMayCloseTheWindowThatHearsIt) {
    sendEvent(Event_Update_Hero);
    EXPECT_FALSE(window.isShow());
}

TEST_F(Refreshing, AsksTheServerOnlyForItsReason) {
    EXPECT_EQ(window.asked, 0);
    window.page = 2;
    pass(3);
    EXPECT_EQ(window.asked, 1);
    window.hide(false);
    window.page = 3;
    notebook.show();  // whoever opens it asks
    pass(3);
    EXPECT_EQ(window.asked, 1);
}

TEST_F(Refreshing, AWindowMayTakeAnotherAlong) {
    // onHide closes the card at once, while the cover itself takes its time to fade.
    cover.show().card = &window;
    pass(2);
    cover.hide();
    EXPECT_TRUE(cover.get().parent() && !window.parent());  // it fades as ever
    pass(1);
    EXPECT_FALSE(cover.get().parent());
}

// As between the login and the game, and where the city comes up under the story.
TEST_F(Windows, TheFirstOfASceneDoesNotComeOutOfBlack) {
    endScene();
    g_Scene = make<Scene>();
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    // The Ref keeps the window alive once it has left the stage, so that the loops can still ask
    // for parent().
    Ref<qoBaseWnd> story = frontWindow();
    for (; story->isFading(); stage.update(1 / 60.f)) EXPECT_EQ(story->alpha, 1);
    story->hide();
    showMain();  // behind it
    for (stage.update(1 / 60.f); story->parent(); stage.update(1 / 60.f)) EXPECT_EQ(shownWindow("Main")->alpha, 1);
}

TEST_F(Windows, TheCityDoesNotFlashUpBeforeAFullOne) {
    // The old window can leave before the new one opens, leave after it, or step back to return
    // later. The picture must be the same in the three cases: the old one stays opaque until the
    // new one has faded in.
    enum Leaving { First, Then, GivesWay };
    for (auto* open : {showOfficeWnd, showSettingWnd})
        for (auto leaving : {First, Then, GivesWay}) {
            open();
            pass(1);
            Ref<qoBaseWnd> old = frontWindow();
            if (leaving == First) old->hide();
            showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
            if (leaving == Then) old->hide();
            if (leaving == GivesWay) old->giveWay();
            for (auto* next = frontWindow(); next->isFading(); stage.update(1 / 60.f))
                EXPECT_TRUE(old->parent() && old->visible && old->alpha == 1) << old->name << leaving;
            pass(1);
            EXPECT_FALSE(old->parent() && old->visible) << old->name << leaving;
            frontWindow()->hide(false);
            EXPECT_TRUE(leaving != GivesWay || old->visible);  // it is back
        }
}

TEST_F(Windows, NorIsItDrawnBehindThem) {
    showMain();
    showOfficeWnd();
    pass(1);
    frontWindow()->hide();
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    // Main counts as covered right across the change from one full window to the other, and is
    // uncovered as soon as the last one starts to go.
    for (auto* next = frontWindow(); next->isFading(); pass(1 / 30.0)) EXPECT_TRUE(shownWindow("Main")->covered);
    frontWindow()->hide();
    pass(1 / 30.0);
    EXPECT_FALSE(shownWindow("Main")->covered);
}

TEST_F(Windows, NorDoesOneThatHasGivenWay) {
    for (bool first : {true, false}) {
        showSettingWnd();
        pass(1);
        ::tap("changeHead");
        pass(1);
        // The setting window gave way to the faces. Closing these would bring it back, but with a
        // full window opening in the same moment it has to stay hidden until that one goes.
        Ref<qoBaseWnd> faces = frontWindow(), setting = shownWindow("Setting");
        if (first) faces->hide();
        showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
        if (!first) faces->hide();
        for (auto* next = frontWindow(); next->isFading(); stage.update(1 / 60.f))
            EXPECT_TRUE(faces->parent() && faces->alpha == 1 && !setting->visible) << first;
        pass(1);
        EXPECT_FALSE(faces->parent());
        frontWindow()->hide(false);
        EXPECT_TRUE(setting->shown()) << first;  // it is back
        setting->hide(false);
    }
}

TEST_F(Windows, NorDoesOneThatOpensWithIt) {
    for (auto* open : {showOfficeWnd, showChangeHead}) {
        showSettingWnd();
        pass(1);
        Ref<qoBaseWnd> old = frontWindow();
        old->hide();
        open();
        // It opens between the old and the full window and keeps alpha 0 during the fade, or it
        // would flash up over the old one; afterwards it is there in full.
        Ref<qoBaseWnd> below = frontWindow();
        showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
        for (auto* next = frontWindow(); next->isFading(); stage.update(1 / 60.f))
            EXPECT_TRUE(old->parent() && old->alpha == 1 && below->alpha == 0) << below->name;
        pass(1);
        frontWindow()->hide(false);
        EXPECT_TRUE(below->shown() && below->alpha == 1) << below->name;
        below->hide(false);
    }
}

TEST_F(Windows, NorDoesItBeforeOneThatOpensWithAPopUp) {
    showOfficeWnd();
    pass(1);
    Ref<qoBaseWnd> old = frontWindow();
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    Ref<qoBaseWnd> next = frontWindow();
    // The pop-up is now in front, yet it is the full window underneath whose fade decides how long
    // the old one stays.
    showChangeHead();
    old->giveWay();
    for (; next->isFading(); stage.update(1 / 60.f)) EXPECT_TRUE(old->visible && old->alpha == 1);
    pass(1);
    EXPECT_FALSE(old->visible);
    frontWindow()->hide(false);
    next->hide(false);
    EXPECT_TRUE(old->shown());  // it is back
}

struct Slow : Painter {
    // A call uses up one of frames: from 2 the answers are no, no, yes. complete() counts behind
    // down likewise, which has to be mutable because the method is const.
    bool release() override { return frames-- <= 0; }
    bool complete() const override { return behind-- <= 0; }
    int frames = 0;
    mutable int behind = 0;
};

TEST_F(Windows, AFullOneIsSeenOnceAllOfItHasBeenPainted) {
    Slow painter;
    // The second pair would take 10,000 frames to paint, but the wait ends after about 60, a
    // second at this rate. The bound of 200 in the loops stops them should the wait go on.
    for (auto [frames, most] : {std::pair(20, 20), {10'000, 60}}) {  // but he doesn't wait for ever
        painter.frames = frames;
        showOfficeWnd();
        pass(1);
        Ref<qoBaseWnd> old = frontWindow();
        showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
        old->hide();
        Ref<qoBaseWnd> next = frontWindow();
        int waited = 0;
        for (; next->alpha < 0.3f && waited < 200; waited++) {
            stage.update(1 / 60.f);
            stage.draw(painter);
            EXPECT_TRUE(old->parent() && old->alpha == 1);
        }
        EXPECT_NEAR(waited, most, 5);
        pass(1);
        EXPECT_FALSE(next->isFading());
        painter.behind = frames;  // and it goes once all behind it has been
        next->hide();
        for (waited = 0; next->alpha == 1 && waited < 200; waited++) {
            stage.update(1 / 60.f);
            stage.draw(painter);
        }
        EXPECT_NEAR(waited, most, 5);
        pass(1);
    }
}

TEST_F(Windows, AndIsReadOnlyFromThenOn) {
    Slow painter;
    painter.frames = 40;
    showOfficeWnd();
    pass(1);
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    Ref<qoBaseWnd> next = frontWindow();
    auto pay = make<Button>("", 100.f, 100.f);
    int paid = 0;
    pay->name = pay->read = "pay";
    pay->put(740, 360);
    pay->tap = [&] { paid++; };
    next->add(pay, 100);
    while (next->isFading()) {
        stage.update(1 / 60.f);
        stage.draw(painter);
    }
    // A tap right at the end of the fade is still ignored; half a second later the same tap
    // counts.
    stage.tap({740, 360});
    EXPECT_EQ(paid, 0);
    pass(0.5);
    stage.tap({740, 360});
    EXPECT_EQ(paid, 1);
    // Its tap refers to the local paid, so it must not outlive the test.
    pay->remove();
}

TEST_F(Windows, AllThatHaveGivenWayToOneAreBackAfterIt) {
    showOfficeWnd();
    showSettingWnd();
    pass(1);
    Ref<qoBaseWnd> office = shownWindow("Office"), setting = frontWindow();
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(1001));
    for (auto& window : {office, setting}) window->giveWay();
    pass(1);
    EXPECT_FALSE(office->visible || setting->visible);
    frontWindow()->hide(false);
    EXPECT_TRUE(office->shown() && setting->shown());
}

TEST_F(Windows, NorDoesItAfterAChoice) {
    for (auto* way : {"btnHero", "btnFasion"}) {
        showHandBoolListWnd();
        pass(1);
        Ref<qoBaseWnd> choice = frontWindow();
        ::tap(way);
        ASSERT_NE(frontWindow(), choice.get());
        for (auto* next = frontWindow(); next->isFading(); stage.update(1 / 60.f))
            EXPECT_TRUE(choice->parent() && choice->alpha == 1) << way;
        pass(1);
        EXPECT_FALSE(choice->parent());
        frontWindow()->hide(false);
    }
}

TEST_F(Windows, NorDoesItBetweenTwoPopUps) {
    showSettingWnd();
    pass(1);
    ::tap("changeHead");
    // One frame is enough: pop-ups change places without a fade, the new one at alpha 1 and the
    // old one out of sight.
    stage.update(1 / 60.f);
    ASSERT_EQ(frontWindow()->name, "ChangeHead");
    EXPECT_FALSE(shownWindow("Setting")->visible);
    Ref<qoBaseWnd> faces = frontWindow();
    EXPECT_EQ(faces->alpha, 1);
    pass(1);
    faces->hide();
    stage.update(1 / 60.f);
    EXPECT_TRUE(shownWindow("Setting")->visible);
    EXPECT_EQ(faces->alpha, 0);

    pass(1);
    // The first round goes from Setting to ChangeHead, hiding before opening; the second goes
    // back, opening before hiding.
    for (bool first : {true, false}) {  // one leaves by itself
        Ref<qoBaseWnd> old = frontWindow();
        if (first) old->hide();
        if (first) showChangeHead();
        else showSettingWnd();
        if (!first) old->hide();
        stage.update(1 / 60.f);
        EXPECT_EQ(frontWindow()->alpha, 1) << first;
        EXPECT_EQ(old->alpha, 0) << first;
        pass(1);
    }

    g_MessageBox.showYesNo("换头像？", showChangeHead);  // on another scene
    pass(1);
    ::tap("right");
    stage.update(1 / 60.f);
    EXPECT_EQ(frontWindow()->name, "ChangeHead");
    EXPECT_EQ(frontWindow()->alpha, 1);
    EXPECT_EQ(frontWindow()->children().back()->scale, 1);  // in its place, and in full size
}

TEST_F(Windows, EveryWindowOpens) {
    g_GameData.set("BaseInfo", {{"RoleName", "常山赵子龙"}, {"Level", 1}});  // nobody without a name hears notices
    g_GameData.set("LegionInfo", {{"LegionId", 1}});
    kTimeHandler->setServerTime(1'700'000'000);  // what he owns may have expired
    // Walks the linked list from AnyWindow::first, so a window that joins the list is tried
    // without being named here.
    for (auto* window = AnyWindow::first; window; window = window->next) {
        lookAt(*window);
        EXPECT_TRUE(window->shown()) << window->name;
        pass(0.3);
    }
    g_CombatSystem = {};  // the samples' battles
}

TEST_F(Windows, TheBackKeyLeavesWhateverHasAWayOut) {
    for (auto* name : {"BalanceWin", "BalanceLose", "LegionWarBalance", "MazeBalance", "PataBalanceWin", "HeroFashionChange",
                       "PubGetNewHero", "BulletScreen", "CombatPause", "CSYesNo", "PataSaoDangBuy"}) {
        lookAt(name);
        if (shownWindow("PataSaoDangBuy")) Mishap::tell(Mishap::NewLine);  // else the sweep is gone through to its end
        pass(5);
        goBack();
        pass(0.5);
        EXPECT_FALSE(shownWindow(name)) << name;
        answerNothing();
    }
    g_CombatSystem = {};  // the samples' battles
}

TEST_F(Windows, TheBackKeyGoesThroughATalk) {
    for (auto* name : {"CombatTalk", "MazeTalk", "GuideTalk", "GuideTitle"}) {
        lookAt(name);
        // One press of the key a line, up to ten; a talk that still stands then has failed.
        for (int line = 0; line < 10 && shownWindow(name); line++) {
            pass(1);
            goBack();
        }
        EXPECT_FALSE(shownWindow(name)) << name;
    }
    g_CombatSystem = {};  // the sample's battle
}

TEST_F(Windows, TheBackKeyHoldsABattleUpAndLetsItGoOn) {
    lookAt("Combat");
    for (bool held : {true, false}) {
        pass(1);
        goBack();
        EXPECT_EQ(g_CombatSystem.isPause(), held);
    }
    g_CombatSystem = {};
}

TEST_F(Windows, ForgetsThePlayerWhoLeaves) {
    kHeroHandler->lastTemplateId = 5;
    // The handler's state goes with qoSelf: a new one starts with lastTemplateId at 0.
    g_Self = std::make_unique<qoSelf>();
    EXPECT_EQ(kHeroHandler->lastTemplateId, 0);
}

struct SampleRow {
    int level = 0, exp = 0;
    std::vector<Attr> attrs;
    std::vector<Award> awards;
};
// The reading order is the order of the columns, so the fields have to follow the file.
static Table<SampleRow> sample("../tests/data/sample", [](Cells& c, SampleRow& r) { c >> r.level >> r.exp >> r.attrs >> r.awards; });

TEST(Table, ReadsRowsListsAndWhatIsMissing) {
    EXPECT_EQ(sample[1].awards[1].count, 3000);
    EXPECT_EQ(sample[1].attrs[1].value, 0.5);
    EXPECT_EQ(sample[2].exp, 120);  // the later row
    EXPECT_EQ(sample[3].exp, 250);
    EXPECT_TRUE(sample[3].attrs.empty());
    // A missing key reads as a row of defaults; find() tells it from a row that holds zeros.
    EXPECT_EQ(sample[99].exp, 0);
    EXPECT_FALSE(sample.find(99));
    EXPECT_EQ(std::distance(sample.begin(), sample.end()), 3);
    // A bare 5 is read as a list of one, and a comma inside quotes does not split a text.
    Cells cells({"[[1,2],[3]]", "5", R"(["a,b","c"])"});
    std::vector<std::vector<int>> nested;
    std::vector<int> single;
    std::vector<std::string> texts;
    cells >> nested >> single >> texts;
    EXPECT_EQ(nested, (std::vector<std::vector<int>>{{1, 2}, {3}}));
    EXPECT_EQ(single, std::vector{5});
    EXPECT_EQ(texts, (std::vector<std::string>{"a,b", "c"}));
}

TEST_F(Windows, HearsPushesOfFilesThatNobodyNames) {
    g_GameData.set("BaseInfo", {{"RoleName", "刘备"}});
    for (auto [priority, text] : {std::pair(2, "later"), {1, "first"}, {1, "second"}})
        answer(MSG_ID::WS_Scroll_Ntf, {{"Priority", priority}, {"Repeat", 1}, {"Content", text}});
    pass(1);
    EXPECT_EQ(g_Broadcast.waiting(), 2);  // "later" came when nothing else was there
    pass(20);
    EXPECT_EQ(g_Broadcast.waiting(), 0);
}

TEST_F(Windows, ANoticeWaitsUntilItsTime) {
    Served::Clock clock;
    g_GameData.set("BaseInfo", {{"RoleName", "刘备"}});
    kTimeHandler->setServerTime(1000);
    // The first showing is due at 1000 and the second at 1000 + 60 = 1060, so one still waits at
    // 1058 and none at 1060.
    answer(MSG_ID::WS_Scroll_Ntf, {{"Repeat", 2}, {"Interval", 60}, {"Tm", 1000}, {"Content", "twice"}});
    pass(10);
    for (auto [time, waiting] : {std::pair(1058, 1), {1060, 0}}) {
        kTimeHandler->setServerTime(time);
        pass(1.1);
        EXPECT_EQ(g_Broadcast.waiting(), waiting) << time;
    }
}
