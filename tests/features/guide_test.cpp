// The tutorial: its steps, talks and mask, the first battle, and the guide book.
#include "base/log.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/city/city.h"
#include "features/city/newFunctions.h"
#include "features/city/qoLinkHelper.h"
#include "features/guide/guide.h"
#include "features/guide/qoFirstCombat.h"
#include "features/guide/qoGuide.h"
#include "features/lineup/qoFormation.h"
#include "features/office/office.h"
#include "features/task/msg_Task.h"
#include "features/tips/tips.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/keyed.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include "server/modes/campaign.h"
#include "server/modes/worldmap.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/played.h"
#include <algorithm>

using Type = ECommonAwardType;

namespace {

// Stands for a player who has come in by the loading window: without welcome the guide would not
// start at all, as the test with the plain fixture shows. The name is set because the talks speak
// of him by it.
struct Guided : Played {
    Guided() {
        player->data["BaseInfo"].set("RoleName", "刘玄德");
        g_Guide->welcome();
    }
    // The order matters. The server hears a heartbeat after the level is set, so whatever it does
    // on hearing one is done before login hands the data to the client.
    void reach(int level) {
        player->data["BaseInfo"].set("Level", level);
        player->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
        login();
    }
    // Writes the line-up straight into the player's record, so that a step finds both heroes
    // standing and needs no drag. Call it before reach, whose login brings it to the client. Only
    // 4009 is given here; 4018 has to be his already.
    void lineUpTwo() {
        player->gain({Type::Hero, 4009, 1});
        player->own("Formation").set("Layout", Value::list({4018, 4009, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    }
    static std::string front() { return frontWindow() ? frontWindow()->name : ""; }
    // Looks for a node in the guide's mask alone, passing over other windows of the overlay. Null
    // means either that there is no mask or that the node is hidden in it, so a test for absence
    // covers both.
    static Ref<Node> ofMask(const char* name) {
        for (auto* window : overlay().shown())
            if (Ref<Node> node = findNode(window, name); window->name == "Guide" && node->shown()) return node;
        return nullptr;
    }
    // Runs the guide frame by frame until done holds or the seconds are over. A talk is tapped
    // before done is asked, so a condition that waits for a talk could miss it; tests that look
    // for one call onFrameUpdate themselves.
    bool play(const Function<bool()>& done, double seconds = 20) {  // and taps talks away
        return until(
            [&] {
                g_Guide->onFrameUpdate(1 / 30.0);
                if (front() == "GuideTalk" || front() == "CombatTalk") ::tap("btnTouch");
                return done();
            },
            seconds);
    }
    // Follows one hint. It waits until the mask shows its button and the stage takes touches, or
    // until the guide has ended. False means that there was nothing to follow: the guide is over,
    // or no button came within the 20 seconds of play.
    bool followFinger() {
        if (!play([this] { return !g_Guide->isGuiding() || (ofMask("btnFunc") && !stage.locked()); }) || !g_Guide->isGuiding())
            return false;
        pass(0.3);  // until he has seen it
        stage.tap(ofMask("layerFinger")->toWorld({}));
        return true;
    }
    // The hero is owned but not lined up, unlike in lineUpTwo, so the guide has somebody to drag.
    // True once the demonstration has begun, which is where the tests that use it set in.
    bool isShownTheDrag() {  // of a hero into his first line-up
        player->gain({Type::Hero, 4009, 1});
        reach(1);
        showMain();
        g_Guide->execGuide(GUIDE_STEP_FRISTIN);
        return followFinger() && play([] { return bool(ofMask("dragged")); });
    }
    // Returns how many hints were followed; talks are not counted. The bound of 30 stops a guide
    // that leads in circles, and the check after the loop then fails, because it is still guiding.
    int followToTheEnd() {
        int taps = 0;
        while (taps < 30 && followFinger()) taps++;
        EXPECT_FALSE(g_Guide->isGuiding());
        EXPECT_FALSE(ofMask("beside"));
        return taps;
    }
};

}

// ---- The driver and its mask

TEST_F(Guided, ATouchBesideTheFingerOnlyShowsTheWay) {
    reach(1);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    ASSERT_TRUE(play([] { return bool(ofMask("btnFunc")); }));
    pass(1);
    float city = findNode(frontWindow(), "earth")->x;
    // Neither the wheel nor the tap may reach the city behind the mask: its place is compared
    // below, and no bag opens. All that answers is the shadow, and it is gone again a second
    // later.
    stage.wheel({700, 130}, -1);
    tap("menuBag");
    EXPECT_EQ(front(), "Main");
    EXPECT_TRUE(ofMask("layerShadow"));
    pass(1);
    EXPECT_EQ(findNode(frontWindow(), "earth")->x, city);
    EXPECT_FALSE(ofMask("layerShadow"));
    ASSERT_TRUE(followFinger());
    EXPECT_TRUE(until("Pub"));
}

TEST_F(Guided, WhatTheServerKeepsRefusingIsLeftToHimUntilHeHasDoneIt) {
    lineUpTwo();
    reach(2);
    conquer(*player, 10001, ELevelType::Normal);
    login();
    player->own("LevelStars").remove("1:10001");  // the server doesn't let him into the second level
    showMain();
    g_Guide->execGuide(GUIDE_STEP_LEVEL002);
    // Seven hints are followed, then the guide gives up and leaves him at the line-up window
    // instead of asking for ever.
    EXPECT_EQ(followToTheEnd(), 4 + 3);
    EXPECT_EQ(front(), "Embattle");
    conquer(*player, 10002, ELevelType::Normal);
    login();
    // The client learns here that 10002 is won, and guiding must begin again within a second.
    kWarPathHandler->updateForceDetail(1, g_GameData["ForceSection"][0]["ForceList"][0]);
    EXPECT_TRUE(play([] { return g_Guide->isGuiding(); }, 1));
}

TEST_F(Guided, LostFightsNeverEndAStep) {
    lineUpTwo();
    reach(1);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    for (int lost = 0; lost < 4; lost++) {
        while (!g_CombatSystem.isFighting()) {
            ASSERT_TRUE(followFinger()) << lost;
            pass(0.3);
        }
        // Sets the foes' health to 1e9 at each check, so that no blow struck in between can win
        // the fight. The battle is asked for each time because there may be none yet, or none any
        // more.
        auto loses = [] {
            if (auto& battle = g_CombatSystem.battle)
                for (auto& foe : battle->getCombatPlayer(ForceType::Right).heros) foe->curHp = foe->maxHp = 1e9;
            return front() == "BalanceLose";
        };
        ASSERT_TRUE(play(loses, 400)) << front();
        // The window of the defeat must offer a hint as well; from there the inner loop follows
        // the finger into the next fight.
        ASSERT_TRUE(followFinger()) << lost;
        pass(0.5);
    }
    // The mark stands although all four fights were lost, so it alone does not say that the level
    // is won.
    EXPECT_TRUE(player->data["Process"][int(EProcessTracking::FirstForceLevelEnd)]);
    // The combat system is global and would carry the last battle over into the next test.
    g_CombatSystem = {};
}

// The map shows its treasure last. He has come back between its discovery and the hunt.
TEST_F(Guided, WhatIsAboutToAppearIsWaitedFor) {
    lineUpTwo();
    server::conquer(*player, 10003, ELevelType::Normal);
    player->hear(MSG_ID::WS_GameLevel_StarAward_Req, {{"ForceId", 1}, {"LevelType", ELevelType::Normal}, {"StarCount", 2}});
    reach(3);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_LEVEL003);
    // Each hint must lead out of the window it was given in. These are the windows on the way to
    // the map, in their order.
    for (auto* way : {"Main", "WarPath", "WarForce"}) {
        ASSERT_TRUE(followFinger());
        EXPECT_NE(front(), way);
        until([this] { return !stage.locked(); });
        // One frame of ten minutes. If the guide took it for time spent waiting, its patience
        // would be used up at once and the step dropped before the treasure appears.
        g_Guide->onFrameUpdate(600);  // the phone has rung
    }
    EXPECT_TRUE(until("Treasure")) << front();
}

TEST_F(Guided, AHeroWhoIsDrawnLateStillJoinsTheLineUp) {
    reach(1);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    ASSERT_TRUE(followFinger() && until("Pub"));
    // Set only when the Pub stands, so that the way there is as usual, and cleared again on the
    // WarPath. In between the guide has to lead on without the hero.
    late = true;
    for (int taps = 0; taps < 6 && front() != "WarPath"; taps++) ASSERT_TRUE(followFinger()) << taps;
    EXPECT_EQ(front(), "WarPath");
    late = false;
    // Each round first gives the demonstration a second to appear and follows the finger only if
    // it has not. The result of followFinger is left aside, since the check of the front window
    // below decides.
    for (int taps = 0; taps < 6 && !play([] { return bool(ofMask("dragged")); }, 1); taps++) followFinger();
    EXPECT_EQ(front(), "Formation");
}

TEST_F(Guided, ALineUpThatIsLostWithTheLineIsAskedForAgain) {
    ASSERT_TRUE(isShownTheDrag());
    ASSERT_TRUE(play([] { return !ofMask("beside"); }, 3));
    kFormation->replace(5, 4009);
    kFormation->save();
    // Everything sent so far is marked as answered, the saved line-up included, so the server
    // never gets it. The client believes the hero stands and the guide goes on, until login brings
    // back the line-up without him.
    answered = wire->sent.size();  // which nobody has heard
    ASSERT_TRUE(play([] { return bool(ofMask("btnFunc")); }));
    login();
    EXPECT_TRUE(play([] { return bool(ofMask("dragged")); }, 12));
}

TEST_F(Guided, TheDragIsShownAgainUntilTheHeroStands) {
    ASSERT_TRUE(isShownTheDrag());
    ASSERT_TRUE(play([] { return !ofMask("beside"); }, 3));
    tap("close");
    EXPECT_EQ(said(), "请把所有武将托上阵");
    // Two spans tell when the demonstration returns: not within 6 seconds, but before 10 have
    // passed.
    EXPECT_FALSE(play([] { return bool(ofMask("dragged")); }, 6));
    EXPECT_TRUE(play([] { return bool(ofMask("dragged")); }, 4));
}

TEST_F(Guided, WhoHasTappedHastilyThroughTheTalkStillSeesTheDemonstration) {
    ASSERT_TRUE(isShownTheDrag());
    // This tap must not end what has just begun. A press on the hero's card does, as the next test
    // shows.
    stage.tap({740, 300});
    EXPECT_TRUE(ofMask("dragged"));
}

TEST_F(Guided, WhoDragsDuringTheDemonstrationNeedntWaitForItsEnd) {
    ASSERT_TRUE(isShownTheDrag());
    Point from = see<Node>("shelf/heroes/0/card").toWorld({20, 20}), to = see<Node>("own").toWorld(getCombatHeroPos(ForceType::Left, 5));
    stage.press(0, from);
    // The mask goes at the press and not only at the lift, or it would lie over the drag that
    // follows.
    EXPECT_FALSE(ofMask("beside"));
    for (float part : {0.3f, 0.6f, 1.f}) stage.drag(0, {std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part)});
    stage.lift(0, to);
    EXPECT_EQ(kFormation->at(5), 4009);
}

TEST_F(Guided, ATalkComesWhileTheWindowBeforeItCloses) {  // else the city's menu would rise, and go again
    reach(1);
    showMain();
    showOfficeWnd();
    g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    ASSERT_TRUE(followFinger());
    ASSERT_EQ(front(), "Main");
    // A single frame has to be enough. play would not do here, since it taps the talk away before
    // anyone can look at it.
    g_Guide->onFrameUpdate(1 / 30.0);
    EXPECT_EQ(front(), "GuideTalk");
}

TEST_F(Guided, TheMaskLeavesWithThePlayer) {
    reach(1);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_FRISTIN);
    ASSERT_TRUE(play([] { return bool(ofMask("btnFunc")); }));
    // The mask hangs in the overlay, apart from the city's window. It has to go together with the
    // player, without another frame of the guide.
    g_Self = nullptr;
    EXPECT_FALSE(ofMask("beside"));
}

// Uses the plain fixture on purpose: nobody has called welcome here, so even a newly opened
// feature starts no guide.
TEST_F(Played, WhoDoesNotComeByTheLoadingWindowIsNeverGuided) {
    checkShowNewFuncWndImmRecord(EFuncType::Arena);
    EXPECT_FALSE(g_Guide->isGuiding());
}

// ---- Steps

namespace {
// One feature and what its guide comes to: the number of hints up to the end, the window that then
// opens, and the request that the last tap sends. A request left at its zero value means that none
// is looked for.
struct Opening {
    int func, taps;
    const char* window;
    MSG_ID request{};
};
struct Unlocked : Guided, testing::WithParamInterface<Opening> {};
}

TEST_P(Unlocked, LeadsToItsFirstDeed) {
    auto [func, taps, window, request] = GetParam();
    conquer(*player, 60009, ELevelType::Normal);
    player->gain({{Type::Item, 2040401, 50}, {Type::Food, 0, 100000}, {Type::Gold, 0, 100000}});
    // Level 15 is the least, and a feature that opens later gets its own level: one that needs 12
    // is tried at 15, one that needs 30 at 30.
    reach(std::max(qoFunctionUnlockTable[func].requireLevel, 15));
    showMain();
    ASSERT_TRUE(checkShowNewFuncWndImmRecord(func));
    EXPECT_EQ(followToTheEnd(), taps);
    EXPECT_TRUE(until(window)) << front();
    EXPECT_TRUE(request == MSG_ID{} || !sent(request).empty());
}

// Shop has no steps of its own: with 0 taps the announcement itself is the window that remains.
INSTANTIATE_TEST_SUITE_P(
    Guide, Unlocked,
    testing::Values(
        Opening{EFuncType::DailyTask, 2, "Task", MSG_ID::WS_DailyTask_Complete_Req}, Opening{EFuncType::Trial, 1, "Trial"},
        Opening{EFuncType::Tech, 2, "Tech", MSG_ID::WS_Tech_Upgrade_Req},
        Opening{EFuncType::HeroRefresh, 3, "HeroDetail", MSG_ID::WS_Hero_Xilian_Req},
        Opening{EFuncType::World, 4, "Combat", MSG_ID::WS_WorldRes_FightStart_Req},
        Opening{EFuncType::Arena, 4, "Combat", MSG_ID::WS_Arena_FightStart_Req}, Opening{EFuncType::Pata, 2, "Embattle"},
        Opening{EFuncType::Bgz, 3, "WorldYuanZheng", MSG_ID::WS_WorldSpe_Open_Req}, Opening{EFuncType::Shop, 0, "ShowNewFunc"}));

TEST_F(Guided, WhatARiseHasPassedIsAnnouncedToo) {
    player->gain({{Type::Food, 0, 100000}, {Type::Gold, 0, 100000}});
    reach(13);
    // Has to run at level 13, so that what is open by then counts as old. He is next seen at 15,
    // never at 14, and onSecond must find everything that opened in between.
    kNewFunctions->onEnterGame();
    reach(15);
    kNewFunctions->onSecond();
    showMain();
    ASSERT_TRUE(until("ShowLevelUp"));
    pass(3);
    tap("finish");
    ASSERT_TRUE(until("ShowNewFunc"));
    EXPECT_EQ(see<Label>("name").text, "学府");
    EXPECT_EQ(followToTheEnd(), 2);
    ASSERT_TRUE(until("Tech"));
    // The second announcement waits until the guide of the first is over and its window closed.
    tap("close");
    ASSERT_TRUE(until("ShowNewFunc"));
    EXPECT_EQ(see<Label>("name").text, "商店");
}

TEST_F(Guided, NobodyIsLedToADaysAwardThatHeHasTaken) {
    player->did("BarDraw");  // another award waits
    reach(8);
    // The award is taken by speaking to the server directly, past the client's wire. So the check
    // at the end sees only what the client itself would ask for.
    player->hear(MSG_ID::WS_DailyTask_Complete_Req, {{"TaskType", EDailyTaskType::DailyAward}});
    login();
    showMain();
    ASSERT_TRUE(checkShowNewFuncWndImmRecord(EFuncType::DailyTask));
    // One hint instead of the two that lead to an award: the window is opened, but nothing in it
    // is pointed at.
    EXPECT_EQ(followToTheEnd(), 1);
    EXPECT_TRUE(until("Task"));
    EXPECT_EQ(sent(MSG_ID::WS_DailyTask_Complete_Req), "");
}

TEST_F(Guided, NobodyIsToldToTakeTheFarmThatHeHolds) {
    constexpr int Farm = 20;
    reach(qoFunctionUnlockTable[EFuncType::World].requireLevel);
    // The farm moves from the nodes in view to those he holds, so that it stands in one list only.
    // It fills up in an hour, so there is nothing to fetch yet either.
    dropNode(realmOf(*player)["ViewNodeList"], Farm);
    realmOf(*player)["HoldNodeList"].add({{"NodeId", Farm}, {"Output", 8}, {"FullTm", serverTime() + 3600}});
    showMain();
    ASSERT_TRUE(checkShowNewFuncWndImmRecord(EFuncType::World));
    ASSERT_TRUE(followFinger() && until("World"));
    // Steps the guide by hand, because play would tap the talk away before it could be noticed.
    auto isTold = [] {
        g_Guide->onFrameUpdate(1 / 30.0);
        return front() == "GuideTalk";
    };
    EXPECT_FALSE(until(isTold, 3));
    EXPECT_FALSE(g_Guide->isGuiding());
}

TEST_F(Guided, WhoOwnsNothingIsLedToTheEndOfEachStep) {
    conquer(*player, 60009, ELevelType::Normal);
    // The numbers are those of the well-stocked player above: poverty must not shorten a step or
    // leave him stuck in it. Goods are emptied in each round before reach, whose login tells the
    // client.
    for (auto [func, taps] : {std::pair(EFuncType::Tech, 2), {EFuncType::HeroRefresh, 3}, {EFuncType::World, 4}}) {
        player->data.set("Wealth", Value::record());
        player->data.set("BagItemList", Value::list());
        reach(std::max(qoFunctionUnlockTable[func].requireLevel, 15));
        showMain();
        ASSERT_TRUE(checkShowNewFuncWndImmRecord(func));
        EXPECT_EQ(followToTheEnd(), taps) << func;
    }
    // Without goods the hint for the refresh is followed but no request goes out. The fight for a
    // resource costs nothing that he lacks, so that one is sent.
    EXPECT_EQ(sent(MSG_ID::WS_Hero_Xilian_Req), "");
    EXPECT_NE(sent(MSG_ID::WS_WorldRes_FightStart_Req), "");
}

TEST_F(Guided, AMazeThatIsNotReleasedIsDesignedFirst) {
    reach(qoFunctionUnlockTable[EFuncType::Maze].requireLevel);
    execLink("maze");
    ASSERT_TRUE(until("MazeMain"));
    EXPECT_EQ(followToTheEnd(), 1);
    ASSERT_TRUE(until("MazeDesign"));
    // The guide is over at this point, so he must be free to leave without finishing his design.
    EXPECT_TRUE(see<Button>("close").enabled);
}

TEST_F(Guided, TasksAndTheGodWeapon) {
    conquer(*player, 20003, ELevelType::Normal);
    player->gain({Type::Item, 2022101, 1});
    reach(5);
    showMain();
    g_Guide->execGuide(GUIDE_STEP_LEVEL005);
    followToTheEnd();
    auto claims = [](const std::string& frame) {
        return Value::parse(frame)["Header"]["MsgID"].num() == int(MSG_ID::WS_MainTask_Award_Req);
    };
    // Counted over all frames, because the step has to claim three awards and not just one.
    EXPECT_EQ(std::ranges::count_if(wire->sent, claims), 3);
    // He was given a single stone, so one upgrade is all that the step can bring about.
    EXPECT_TRUE(until([this] { return player->done("GodUpgrade") == 1; }));
}

TEST_F(Guided, ABattleWaitsOnceForItsTwoButtons) {
    reach(6);
    showEmbattleLevel(ELevelType::Normal, 1, 10001);
    tap("btnFight");
    ASSERT_TRUE(play([] { return bool(ofMask("btnFunc")); }));
    Time paused = g_CombatSystem.battle->now;
    pass(1);
    // The battle's clock stands still for as long as the guide waits for the tap, so he loses
    // nothing by reading.
    EXPECT_EQ(g_CombatSystem.battle->now, paused);
    EXPECT_EQ(followToTheEnd(), 2);
    EXPECT_EQ(g_CombatSystem.battle->speed, COMBAT_SPEED_20);
    EXPECT_TRUE(g_CombatSystem.battle->autoCombat);
    EXPECT_FALSE(g_CombatSystem.isPause());
    // Asked a second time, the guide stays silent: both buttons have been shown.
    guideFirstAutoCombat();
    EXPECT_FALSE(g_Guide->isGuiding());
    // The setting lives in the global combat system and would otherwise still be on for the next
    // test.
    g_CombatSystem.setAutoCombat(false);
}

// ---- The story

TEST_F(Guided, ATalkSpeaksOfThePlayerAndCallsBackOnce) {
    reach(1);
    int over = 0;
    showGuideTalkWnd(602, {g_Scene.get(), [&] { over += 100; }});
    // The second talk takes the place of the first, whose callback must then never run: it would
    // add 100, and the sum below stays at 1.
    showGuideTalkWnd(805, {g_Scene.get(), [&] { over++; }});
    EXPECT_EQ(see<Label>("leftName").text, "刘玄德");
    tap("btnTouch");
    EXPECT_TRUE(see<Node>("right").visible && !see<Node>("left").visible);
    EXPECT_EQ(over, 0);
    tap("btnTouch");
    EXPECT_EQ(over, 1);
    // A talk that does not exist calls back at once and opens no window, so whoever waits for its
    // end is not left hanging.
    showGuideTalkWnd(7, {g_Scene.get(), [&] { over++; }});  // there is none
    EXPECT_EQ(over, 2);
    EXPECT_EQ(front(), "");
}

TEST(GuideTable, EveryChapterAndResourceHasItsTalk) {
    auto has = [](int talk) { return keyed("config/guidetalk").find("id", talk)["talk"].size() > 0; };
    for (auto& force : qoForceTable) EXPECT_TRUE(has(10000 + force.id)) << force.id;
    // Talks are found by number: chapter 3 has talk 10003, a resource with technology 7 has 20007.
    // Nodes without such a technology need none.
    for (auto& node : qoWorldNodeTable) EXPECT_TRUE(!node.resTechId || has(20000 + node.resTechId)) << node.id;
}

TEST_F(Guided, TheFirstBattleFollowsItsScript) {
    auto side = [](ForceType force) {
        std::vector<int> heroes;
        for (qoHero* hero : g_CombatSystem.battle->getHeros(force)) heroes.push_back(hero->templateId);
        return heroes;
    };
    // Compared with the count at the end and not with zero, since earlier tests may have logged
    // errors of their own.
    int errors = errorsLogged();
    std::vector<int> order;
    const qoHero* last = nullptr;
    startFirstCombat();
    ASSERT_TRUE(play(
        [&] {
            if (!g_CombatSystem.battle) return false;
            auto& round = g_CombatSystem.battle->round;
            if (std::exchange(last, round.attackerHero) != last && last) order.push_back(last->templateId);
            return round.getCurRound() == 6;
        },
        150));
    // The five on the left strike in the same order twice. Between their turns come two strokes of
    // 5, who is gone from the right side at the end, when 902 stands there alone.
    EXPECT_EQ(order, (std::vector{1008, 1001, 3001, 3012, 3008, 5, 5, 1008, 1001, 3001, 3012, 3008, 902}));
    EXPECT_EQ(side(ForceType::Left), (std::vector{1001, 1008, 3001, 3012, 3008}));
    EXPECT_EQ(side(ForceType::Right), std::vector{902});
    EXPECT_TRUE(g_CombatSystem.battle->getLiveHeroByFormationIndex(ForceType::Left, 6));
    EXPECT_LT(g_CombatSystem.battle->getCombatPlayer(ForceType::Right).getCurrHpPercent(), 60);
    // No turn may have been ended by running out of time; each has to come to its end by itself.
    EXPECT_EQ(g_CombatSystem.battle->round.timeouts, 0);
    ASSERT_TRUE(until([] { return shownWindow("GuideTitle"); }, 7));
    EXPECT_TRUE(shownWindow("FirstCombat"));  // its closed eyes cover the field until the title stands
    EXPECT_TRUE(until("GuideTitle", 1));
    pass(0.5);
    EXPECT_FALSE(shownWindow("FirstCombat"));
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_TRUE(player->own("Process")[std::to_string(EProcessTracking::FirstFightEnd)]);
    EXPECT_EQ(errorsLogged(), errors);
}

// ---- The guide book

static int place(int func) {
    // Counts from 1, as showGuideBookWnd expects it, and reads the client's data, so a login has
    // to come first. A feature that is not in the book gives one more than its length.
    int at = 0;
    while (at < g_GameData["GuideBook"].size() && g_GameData["GuideBook"][at]["FuncType"].num() != func) at++;
    return at + 1;
}

TEST_F(Guided, TheBookLeadsToTheTechnologiesThatItNames) {
    constexpr int Alchemy = 40, Shapes = 45, Reserves = 46;
    reach(30);
    showMain();
    for (auto [func, tech] : {std::pair(Alchemy, "tech3002"), {Shapes, "tech2001"}, {Reserves, "tech4001"}}) {
        showGuideBookWnd(place(func));
        tap("btnGoto");
        ASSERT_TRUE(until("Tech"));
        EXPECT_TRUE(see<Node>(tech).shown()) << func;
        tap("close");
    }
}

TEST_F(Guided, TheBookPaysOnceForWhatIsDone) {
    player->did("Chat", 10);
    player->did("TechUpgrade", 30);  // done, but not yet open
    player->did("DailyTask", 2);
    reach(8);
    // Asks the server for an award directly, past the buttons of the book, and returns its code.
    // So the server has to refuse by itself, whatever the window would allow.
    auto refusal = [this](int func) {
        return Value::parse(player->hear(MSG_ID::WS_GuideBook_Award_Req, {{"FuncType", func}}).at(0))["Msg"]["RetCode"].num();
    };
    showMain();
    tap("btnGuideBook/button");
    ASSERT_TRUE(until("GuideBook"));
    EXPECT_EQ(see<Label>("lbTitle").text, "聊天");  // it opens where an award waits
    int diamonds = player->count({Type::Diamond});
    tap("btnGet");
    EXPECT_EQ(player->count({Type::Diamond}), diamonds + 100);
    EXPECT_TRUE(see<Node>("page/spriteYlq").visible);
    // Four reasons in turn: already paid by the tap above, done but not yet open at level 8, only
    // 2 of 5 done, and not in the book at all.
    EXPECT_EQ(refusal(EFuncType::Chat), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refusal(EFuncType::Tech), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusal(EFuncType::DailyTask), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusal(EFuncType::Rank), EErrorCode::InvalidId);

    showGuideBookWnd(place(EFuncType::Tech));
    size_t asked = wire->sent.size();
    tap("btnGet");
    // The window knows that the award is not due and sends nothing.
    EXPECT_EQ(wire->sent.size(), asked);
    showGuideBookWnd(place(EFuncType::DailyTask));
    EXPECT_EQ(see<Label>("tasks/0/lbNum").text, "进度：2/5");
    tap("btnGoto");
    ASSERT_TRUE(until("Task"));
    tap("close");
    EXPECT_EQ(front(), "GuideBook");
}

TEST_F(Guided, TheBookOpensWhereHeHasGotTo) {
    constexpr int Had = 9;
    reach(30);
    // Marks the first nine as taken, and any later entry in state 1 as well: an award that waits
    // would draw the book to itself, as in the test above. After login the first entry not in
    // state 2 is where it must open.
    for (int i = 0; i < g_GameData["GuideBook"].size(); i++)
        if (Value entry = g_GameData["GuideBook"][i]; i < Had || entry["State"].num() == 1)
            player->own("GuideBookTaken").set(entry["FuncType"].text(), 1);
    login();
    showMain();
    showGuideBookWnd();
    pass(0.5);
    Value next;
    for (Value entry : g_GameData["GuideBook"])
        if (!next && entry["State"].num() != 2) next = entry;
    EXPECT_EQ(see<Label>("lbTitle").text, qoFunctionUnlockTable[next["FuncType"].num()].name);
    // That entry lies below the first nine, so the list must have scrolled down to it.
    EXPECT_GT(see<Rows>("entries").offset().y, 0);
}

TEST_F(Guided, TheBookTellsHowToSpeakWithoutAVipLevel) {
    befriend(*player, firstPerson);
    // One private word to a friend is enough for the whole task. The friendship has to be made
    // first, since the message goes to that person.
    player->hear(MSG_ID::WS_Chat_Send_Req, {{"ChatType", EChatType::EPrivate}, {"ChatMsg", "幸会"}, {"TargetId", firstPerson}});
    reach(8);
    showMain();
    showGuideBookWnd(place(EFuncType::Chat));
    EXPECT_EQ(see<Label>("tasks/0/lbNum").text, "进度：1/1");
    std::string task = see<Label>("tasks/0/lbTask").text;
    EXPECT_NE(task.find("私聊好友"), task.npos) << task;
}

TEST_F(Guided, NewsOfHisProgressLeavesTheBookAtItsPage) {
    player->did("Chat", 10);
    reach(8);
    showMain();
    tap("btnGuideBook/button");
    ASSERT_TRUE(until("GuideBook"));
    EXPECT_EQ(see<Label>("lbTitle").text, "聊天");
    // Rows count from 0 and place from 1, so place - 1 is the row of the chat itself and place - 2
    // the one above.
    tap("entries/" + std::to_string(place(EFuncType::Chat) - 2) + "/btnFrame");  // the one above it
    std::string page = see<Label>("lbTitle").text;
    EXPECT_NE(page, "聊天");
    // The answer fills the book anew while the award for the chat still waits. It must not pull
    // him back there.
    WS_GuideBook_GetData_Req();
    pass(0.3);
    EXPECT_EQ(see<Label>("lbTitle").text, page);
}

TEST_F(Guided, WhatTheBookHasCountedStaysWhenItsPiecesAreMelted) {
    constexpr int Forging = 41;
    auto highestLevel = [this] {
        Value book = Value::parse(player->hear(MSG_ID::WS_GuideBook_GetData_Req, Value::record()).at(0))["Msg"]["RetData"]["GuideBook"];
        return book.find("FuncType", Forging)["AchieveList"].find("Index", 2)["Count"].num();
    };
    player->data.set("BagEquipList", Value::list({{{"EquipId", 1}, {"TemplateId", 1010301}, {"Level", 9}}}));
    // This question is also what lets the book count the piece, as nothing else is asked of the
    // server before the bag is emptied. From then on the highest level seen is kept.
    EXPECT_EQ(highestLevel(), 9);
    player->data.set("BagEquipList", Value::list());
    EXPECT_EQ(highestLevel(), 9);
    EXPECT_EQ(player->show("GuideBook").find("FuncType", Forging)["AchieveList"].find("Index", 2)["Count"].num(), 9);
}

TEST_F(Guided, TheBookCountsAllThatOneTapDoes) {
    constexpr int Armour = 1402003, Stone = 2021201, GodStone = 2022101;
    // The bag is emptied so that the armour gained next is its first piece, which the slot below
    // relies on.
    player->data.set("BagEquipList", Value::list());
    player->gain({{Type::Gold, 0, 1000000}, {Type::Item, Armour, 1}, {Type::Item, Stone, 3}, {Type::Item, GodStone, 3}});
    reach(60);
    Value slot = {{"EquipId", player->list("BagEquipList")[0]["EquipId"]}};
    player->hear(MSG_ID::WS_Equip_Upgrade_Req, {{"SrcSlot", slot}, {"ToLevel", 11}});
    player->hear(MSG_ID::WS_Equip_Cuilian_Req, {{"SrcSlot", slot}, {"ItemTid", Stone}, {"Count", 3}});
    player->hear(MSG_ID::WS_God_Upgrade_Req, {{"ItemTid", GodStone}, {"Count", 2}});
    player->hear(MSG_ID::WS_God_FastUpgrade_Req, Value::record());
    // Counted by levels and stones, not by requests: from level 1 to 11 makes 10, three stones in
    // one request make 3. The weapon takes 2 stones and then, with the fast upgrade, the last one,
    // which makes 3 again.
    EXPECT_EQ(player->done("EquipUpgrade"), 10);
    EXPECT_EQ(player->done("EquipCuilian"), 3);
    EXPECT_EQ(player->done("GodUpgrade"), 3);
}

TEST_F(Guided, TheBookHoldsEveryFeatureThatIsMarkedForIt) {
    Value book = player->show("GuideBook");
    // Checked both ways: a marked feature must be in the book, and one without a mark must not be.
    for (auto& func : qoFunctionUnlockTable) EXPECT_EQ(bool(book.find("FuncType", func.id)), func.guideBookTime != 0) << func.name;
}
