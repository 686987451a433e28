// One lock for each feature: its announcement, its links, its first step and the server agree on when it opens.
#include "client/player/qoRedPointHandler.h"
#include "features/bag/bag.h"
#include "features/city/city.h"
#include "features/city/newFunctions.h"
#include "features/city/qoFunHelper.h"
#include "features/equip/equip.h"
#include "features/hero/hero.h"
#include "features/shop/shop.h"
#include "features/task/task.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/hero/bonds.h"
#include "rules/hero/souls.h"
#include "rules/kingroad/qoKingRoadTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/tech/qoTechTable.h"
#include "server/host/locks.h"
#include "support/fought.h"
#include <algorithm>

// Looks at the level alone: 0 means that no level holds the feature back. Rows can carry a
// requireForce as well, which the tests that need it read for themselves.
static int levelOf(EFuncType func) { return qoFunctionUnlockTable[func].requireLevel; }

// Reaches a level without playing for it: the number goes straight into the server's record, and
// the login after it brings client and server to the same state. The level may also fall, as from
// 60 to 1 below.
struct Locks : Fighting {
    void reach(int level) {
        player->data["BaseInfo"].set("Level", level);
        login();
    }
};

// Each row is tried on both sides of its threshold. For a requireLevel of 30 the client and the
// server must both call it locked at 29 and both call it open at 30.
TEST_F(Locks, WhatALevelOpensIsAnnouncedThenAndOpensOnBothSides) {
    std::vector<const qoFunctionUnlockRecord*> all;
    for (auto& func : qoFunctionUnlockTable)
        if (func.requireLevel) all.push_back(&func);
    // Rising order keeps the walk close to a real career: at most one level is stepped back
    // between two rows, when both open at the same level.
    std::ranges::stable_sort(all, {}, &qoFunctionUnlockRecord::requireLevel);  // as he rises
    for (auto* next : all) {
        auto& func = *next;
        reach(func.requireLevel - 1);
        EXPECT_TRUE(qoFunHelper::isLockNoTip(func.id) && !hasOpened(*player, func.id)) << func.name;
        // Entering the game at the lower level sets the starting point. Without it onSecond would
        // have no rise from level - 1 to level to announce.
        kNewFunctions->onEnterGame();
        reach(func.requireLevel);
        EXPECT_TRUE(!qoFunHelper::isLockNoTip(func.id) && hasOpened(*player, func.id)) << func.name;
        kNewFunctions->onSecond();
        // The bool stands for 1 or 0, so a row with an announcement must wait exactly once, not
        // twice, and a NoTip row not at all. Rows are compared by address, which is why the loop
        // hands on pointers into the table.
        EXPECT_EQ(std::ranges::count(kNewFunctions->waiting(), &func), func.showTime != EFunShowTime::NoTip) << func.name;
    }
}

// Follows one announcement through to its target: the level-up window comes first and has to be
// finished, then the new feature is named, and its go button must end at the tech window with the
// right entry in view.
TEST_F(Locks, TheReservesAreAnnounced) {
    reach(29);
    kNewFunctions->onEnterGame();
    showMain();
    reach(30);
    ASSERT_TRUE(until("ShowLevelUp"));
    pass(3);
    tap("finish");
    kNewFunctions->onSecond();
    ASSERT_TRUE(until("ShowNewFunc"));
    EXPECT_EQ(see<Label>("name").text, "援军");
    pass(3);
    tap("btnGo");
    ASSERT_TRUE(until("Tech"));
    EXPECT_TRUE(see<Node>("tech4001").shown());
}

TEST_F(Locks, WhatOpenedWhileNobodyCouldTellHimIsToldInTheCity) {
    reach(11);
    // A temporary object takes note of level 11 and is gone at once. What it learned must outlast
    // it, since another object, kNewFunctions, has to find the rise from 11 to 12 later.
    NewFunctions().onEnterGame();
    reach(12);
    // Trial depends on campaign progress, so the last level of the force it requires is won as
    // well. One absence thus covers an opening by level and one by conquest.
    conquer(*player, qoForceSetTable.getLastLevelId(qoFunctionUnlockTable[EFuncType::Trial].requireForce), ELevelType::Normal);
    login();
    kNewFunctions->onEnterGame();  // the game was closed between the fight and its settlement
    showMain();
    ASSERT_TRUE(until("ShowLevelUp"));
    EXPECT_EQ(see<Digits>("levelBefore").text + " " + see<Digits>("levelNow").text, "11 12");
    pass(3);
    tap("finish");
    kNewFunctions->onSecond();
    // The two announcements queue up: finishing the first must bring the second, in this order.
    for (auto* name : {"竞技场", "烽火台"}) {
        ASSERT_TRUE(until("ShowNewFunc"));
        EXPECT_EQ(see<Label>("name").text, name);
        pass(3);
        tap("finish");
    }
}

// Each entry names a feature, a window that can be opened without it, and the button in that
// window which leads to it. The button must be grey one level too early and normal at the level
// itself.
TEST_F(Locks, AWayToWhatIsStillClosedIsGrey) {
    struct {
        EFuncType func;
        void (*open)();
        const char* way;
    } ways[] = {
        {EFuncType::DailyTask, [] { showTaskWnd(ETaskType::Success); }, "tab2"},
        {EFuncType::Maze, [] { showShopWnd(); }, "tab4"},
        {EFuncType::Smelt, showBagWnd, "decompose"},
        {EFuncType::Shop, showEquipDecompose, "shop"},
        {EFuncType::HeroSoul, showHeroHandbookWnd, "btnSoul"},
    };
    for (auto& [func, open, way] : ways)
        for (int level : {levelOf(func) - 1, levelOf(func)}) {
            reach(level);
            open();
            pass(1);
            EXPECT_EQ(see<Button>(way).grey == Node::Yes, level < levelOf(func)) << way;
            // The window is closed before the next round, so that frontWindow and the button found
            // by name belong to the level just reached.
            frontWindow()->hide(false);
        }
}

// The same player goes from level 60 back to 1, so the notes kept under his name speak of a career
// that is over. They must be dropped whether or not the arena's announcement was still waiting
// when he left.
TEST_F(Locks, WhoBeginsAnewUnderHisNameIsToldAnew) {
    auto& arena = qoFunctionUnlockTable[EFuncType::Arena];
    for (bool waits : {false, true}) {  // when he left
        reach(60);
        NewFunctions().tellLevel();
        NewFunctions::setNewFunLocalFlag(arena, waits);
        reach(1);
        // A new object stands for the next start of the game and knows just what the earlier
        // temporaries left behind.
        NewFunctions again;
        again.onEnterGame();
        EXPECT_TRUE(again.waiting().empty());
        reach(arena.requireLevel);
        again.onSecond();
        EXPECT_EQ(std::ranges::count(again.waiting(), &arena), 1);
    }
}

// The counterpart of the test before: the notes here stop at level 12 with an announcement
// pending, while the player comes back at 60. Neither the old one nor those of the levels between
// may pop up.
TEST_F(Locks, WhatWaitsHereIsOldToWhoeverHasRisenFarElsewhere) {
    reach(12);
    NewFunctions().tellLevel();
    NewFunctions::setNewFunLocalFlag(qoFunctionUnlockTable[EFuncType::Arena], true);
    reach(60);
    NewFunctions again;
    again.onEnterGame();
    again.onSecond();
    EXPECT_TRUE(again.waiting().empty());
    EXPECT_TRUE(NewFunctions().waiting().empty());  // nor the next time
}

TEST_F(Locks, WhatHasJustOpenedCallsForHim) {
    reach(levelOf(EFuncType::Arena) - 1);
    g_Self->onAfterEnterGame();
    reach(levelOf(EFuncType::Arena));
    conquer(*player, qoForceSetTable.getLastLevelId(qoFunctionUnlockTable[EFuncType::Trial].requireForce), ELevelType::Normal);
    login();
    // The login has opened both features, yet their red points are not lit until the next update
    // compares the present state with the one noted on entering the game.
    for (int type : {ERedPointType::Arena, ERedPointType::HeroTrial}) EXPECT_FALSE(kRedPointHandler->hasRedPoint(type)) << type;
    g_Self->update(1);
    for (int type : {ERedPointType::Arena, ERedPointType::HeroTrial}) EXPECT_TRUE(kRedPointHandler->hasRedPoint(type)) << type;
}

// The player's level is not touched here, so campaign progress must be enough by itself. One level
// short of the required chapter the start is refused as NotOpen; with that last level won it
// returns 0.
TEST_F(Locks, TheHarderCampaignsOpenWithTheirChaptersAlone) {
    auto start = [this](int level, int mode) {
        return refused(MSG_ID::WS_GameLevel_FightStart_Req, {{"LevelId", level}, {"LevelType", mode}});
    };
    for (auto [func, first, mode] :
         {std::tuple(EFuncType::EliteLevel, 10003, ELevelType::Elite), {EFuncType::NightmareLevel, 10006, ELevelType::Nightmare}}) {
        int last = qoForceSetTable.getLastLevelId(qoFunctionUnlockTable[func].requireForce);
        // Progress is made in the type just below the one tested (mode - 1), because that is where
        // the required chapter has to be won.
        conquer(*player, last - 1, mode - 1);
        EXPECT_EQ(start(first, mode), EErrorCode::NotOpen) << mode;
        conquer(*player, last, mode - 1);
        EXPECT_EQ(start(first, mode), 0) << mode;
    }
}

TEST_F(Locks, HisClientLearnsWhatARiseBrings) {
    reach(levelOf(EFuncType::Tech) - 1);
    // One point short of the next level, so that any experience from the single fight below makes
    // him rise.
    player->data["BaseInfo"].set("Exp", qoPlayerUpgradeTable.getExpNeed(player->level()) - 1);
    Value start = ask(MSG_ID::WS_GameLevel_FightStart_Req, {{"LevelId", 10001}, {"LevelType", ELevelType::Normal}});
    // The result has to repeat the seed that the start handed out, and to be signed, before the
    // server counts the victory.
    send(MSG_ID::WS_GameLevel_FightResult_Req, signedResult({{"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"Result", 3}}));
    pass(1);
    ASSERT_EQ(player->level(), levelOf(EFuncType::Tech));
    // No login follows the fight, so the new values must have reached the client with the rise
    // itself. The figure is 99 plus the level: a rise to 30 would show 129.
    EXPECT_EQ(g_GameData["CapacityInfo"]["Tili"].num(), 99 + player->level());
    EXPECT_GT(g_GameData["TechList"].size(), 0);
}

TEST_F(Locks, NoTaskAsksForWhatIsLocked) {
    constexpr int ArenaTask = 14;
    for (int level : {levelOf(EFuncType::Arena) - 1, levelOf(EFuncType::Arena)}) {
        reach(level);
        // The task must be there exactly when the arena is open: missing one level below, present
        // at the level.
        EXPECT_EQ(bool(g_GameData["DailyTask"]["TaskList"].find("TaskType", ArenaTask)), level == levelOf(EFuncType::Arena));
    }
    constexpr int FirstKindBeyondHisLevel = 11;
    reach(kingRoadBase("levelLimit").num());
    // The week's tasks are drawn anew, so ten weeks are sampled. The clock moves on by 7 x
    // 86,400,000 ms each time, and the request after it makes the server fill the slots of the new
    // week.
    for (int week = 0; week < 10; week++) {
        moveClock(7 * 86'400'000LL);
        ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
        Value slots = player->data["KingRoad"]["Week"]["Slots"];
        ASSERT_GT(slots.size(), 0);
        for (Value slot : slots) EXPECT_LT(qoKingRoadWeekTaskTable[slot["TaskId"].num()].targetType, FirstKindBeyondHisLevel);
    }
}

// Compares tables with one another and needs no player. If a feature opened before its first step,
// the player would be led to something he cannot use yet; if later, the step would be ready behind
// a lock.
TEST(LockTable, AFeatureOpensWithItsFirstStep) {
    EXPECT_EQ(levelOf(EFuncType::HeroSoul), qoHeroSoulHallTable.begin()->openLevel);
    for (auto& hero : qoHeroServantTable) EXPECT_EQ(levelOf(EFuncType::Follower), hero.slots[0].attrLevel) << hero.id;
    EXPECT_EQ(levelOf(EFuncType::WorldBoss), levelOf(EFuncType::World));  // its shortcut and its links go by the world's
    EXPECT_EQ(levelOf(EFuncType::God), 0);                                // the opening story presents the first
    // A hero's row of tabs ends at the first that is locked.
    EXPECT_TRUE(std::ranges::is_sorted(std::vector{
        levelOf(EFuncType::Fate), levelOf(EFuncType::HeroRefresh), levelOf(EFuncType::Knowledge), levelOf(EFuncType::Follower)}));
}

// Each page must have an award and a link, and claiming it at the start must be refused. Every
// listed task has to exist in the table, and the total must equal the table's size, so a task left
// out of the book shows up in the sum.
TEST_F(Locks, TheGuideBookMeasuresEveryTaskAndPaysForNoneAtFirst) {
    int tasks = 0;
    for (Value page : g_GameData["GuideBook"]) {
        auto& func = qoFunctionUnlockTable[page["FuncType"].num()];
        EXPECT_FALSE(func.AwardList.empty() || func.linkUrl.empty()) << func.name;
        EXPECT_EQ(refused(MSG_ID::WS_GuideBook_Award_Req, {{"FuncType", func.id}}), EErrorCode::ConditionNotMet) << func.name;
        for (Value task : page["AchieveList"]) EXPECT_TRUE(qoFunctionTaskTable.find(func.id, task["Index"].num())) << func.name;
        tasks += page["AchieveList"].size();
    }
    EXPECT_EQ(tasks, std::ranges::distance(qoFunctionTaskTable));
}

TEST_F(Locks, TheGuideBookCountsWholeStarsOfAPiece) {
    constexpr int Sword = 1031063, HighestStar = 1;  // the second of that page's tasks
    player->gain({ECommonAwardType::Item, Sword, 1});
    // Star is stored in halves and the book counts whole ones, rounded down: 1 half gives 0, 3
    // give 1, 6 give 3.
    for (auto [halves, stars] : {std::pair(1, 0), {3, 1}, {6, 3}}) {
        player->data["BagEquipList"][0].set("Star", halves);
        Value page = player->show("GuideBook").find("FuncType", EFuncType::EquipUpStar);
        EXPECT_EQ(page["AchieveList"][HighestStar]["Count"].num(), stars) << halves;
    }
}

TEST_F(Locks, HisExperienceEndsWithHisLastLevel) {
    int full = qoPlayerUpgradeTable.getExpNeed(MAX_ROLE_LEVEL);
    reach(MAX_ROLE_LEVEL);
    // If the last level needs 1000, he gains 999 and then 1000 more. The sum of 1999 has to stop
    // at 1000, and the level must not move past the maximum.
    for (int award : {full - 1, full}) player->gain({ECommonAwardType::RoleExp, 0, award});
    EXPECT_EQ(player->level(), MAX_ROLE_LEVEL);
    EXPECT_EQ(player->data["BaseInfo"]["Exp"].num(), full);
}
