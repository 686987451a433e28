// The maze: its tables and grid, the server's rules, and village, design and raids by taps.
#include "base/files.h"
#include "client/online/Mishap.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/named.h"
#include "engine/Rich.h"
#include "engine/Screen.h"
#include "engine/ZoomMap.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/settlement.h"
#include "features/maze/maze.h"
#include "features/maze/msg_Mazes.h"
#include "features/maze/qoMazeEarthManager.h"
#include "features/maze/qoMazeHandler.h"
#include "features/tips/tips.h"
#include "rules/bag/qoItemTable.h"
#include "rules/battle/buffs.h"
#include "rules/common/keyed.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include "rules/protocol/signature.h"
#include "server/modes/mazes.h"
#include "server/people/others.h"
#include "support/played.h"
#include <fmt/core.h>
#include <set>

namespace {

using Kind = EMazeEventType;
using Seen = EMazeEventState;
// Used to name a currency when counting what a player owns; the amount in them plays no part.
constexpr Award diamonds{ECommonAwardType::Diamond}, coins{ECommonAwardType::MazeMoney};

// ---- Tables and grids

TEST(MazeTable, FindsTheRowOfAPopulation) {
    // A row holds from its own score up to the next one's: 9999 people still get 30 roads, 10000
    // get 40.
    for (auto [score, roads] : {std::pair(0, 30), {9999, 30}, {10000, 40}, {1000000, 300}})
        EXPECT_EQ(qoMazeMapEventTable.getRecord(score).grid, roads);
    // A score below the first row, such as -1, still finds the first row instead of none.
    for (auto [score, tribute] : {std::pair(-1, 50), {5999, 50}, {6000, 75}, {780000, 5025}})
        EXPECT_EQ(qoMazeGongPinTable.getRecord(score).awardNormal.at(0).count, tribute);
    EXPECT_EQ(qoMazeMapEventTable.getRecord(50000).box.most, 11);
    EXPECT_EQ(qoMazeLevelTable.getRecord(7).gain(2), 7);
    EXPECT_EQ(qoMazeFashionTable[3].scene.at(0), 21);
}

TEST(MazeTable, NamesOnlyWhatExists) {
    // An event may do without a talk; one that names a talk must find at least one line under that
    // id.
    auto talks = [](auto& event) { return !event.talkId || keyed("config/mazetalk").find("id", event.talkId)["talk"].size(); };
    for (auto& box : qoMazeEventTable.boxes()) {
        // The chain is followed to its end: the event's award is an item, the item is a box, and
        // the box has contents to draw from.
        auto& item = qoItemTable[box.awardList.at(0).id];
        EXPECT_TRUE(item.type == EItemType::Box && !qoItemBoxTable.getRecord(item.box.at(0).itemId).empty() && talks(box)) << box.eventId;
    }
    for (auto& npc : qoMazeEventTable.npcs()) EXPECT_TRUE(talks(npc)) << npc.eventId;
    // The sign of param1 has to agree with the kind: above 0 for what helps, 0 or less for what
    // harms.
    for (auto& buff : qoMazeEventTable.buffs()) EXPECT_EQ(qoBuffTable[buff.buffId].param1 > 0, buff.buffType == Kind::Buff) << buff.eventId;
    for (auto& goods : qoMazeAchievementShopTable) EXPECT_TRUE(qoItemTable.find(goods.goods.id)) << goods.index;
    Skeleton effects("effect/vorl/migong1/migong1");
    // An event is drawn either with its own second icon or with an animation. Without the icon,
    // the effect file must contain a movement named after earthIcon with "_enter".
    for (auto* table : {&qoMazeEventTable.boxes(), &qoMazeEventTable.buffs(), &qoMazeEventTable.npcs(), &qoMazeEventTable.tools()})
        for (auto& event : *table) EXPECT_TRUE(event.earthIcon2 || effects.lengthOf(event.earthIcon + "_enter") > 0) << event.eventId;
}

TEST(MazeTable, TellsStoriesThatAskNothing) {  // whichever button he taps, the event goes on
    // Looks for the full-width question mark, the one used in Chinese text.
    for (auto* table : {&qoMazeEventTable.boxes(), &qoMazeEventTable.buffs(), &qoMazeEventTable.npcs()})
        for (auto& event : *table) EXPECT_EQ(event.desc.find("？"), std::string::npos) << event.eventId;
}

TEST(MazeTable, WhoStandsOnACellIsWhoSpeaksThere) {
    for (auto* table : {&qoMazeEventTable.boxes(), &qoMazeEventTable.npcs()})
        for (auto& event : *table) {
            // Without a talk nobody speaks, so there is no face to compare.
            if (!event.talkId) continue;
            EXPECT_NE(event.earthIcon, "laobing") << event.eventId;  // an old soldier, whose face no card shows
            // The figure on the map must be the speaker of the first line, otherwise the player
            // walks up to one person and hears another.
            if (event.earthIcon2)
                EXPECT_EQ(keyed("config/mazetalk").find("id", event.talkId)["talk"][0]["avatarId"].num(), event.earthIcon2)
                    << event.eventId;
        }
}

TEST(Maze, GrowsLinkedMazesOfEverySize) {
    for (auto& tier : qoMazeMapEventTable) {
        // The tier's score serves as the seed, so each run grows the same mazes and a failure can
        // be repeated.
        MazeGrid maze = growMaze(tier.grid, unsigned(tier.score));
        EXPECT_TRUE(maze.isLinked() && maze.roads() == tier.grid && maze.count(Kind::Exit) == 1) << tier.grid;
    }
}

TEST_F(Game, TheMazeShowsItsRedPointWhileSomethingWaits) {
    EXPECT_FALSE(kMazeHandler->getMazeRed());
    // Each pair is a fragment of the server's answer and whether something waits. With 12 stars
    // and chests 6 and 12 taken nothing is left; with just 6 taken, the chest for 12 is open; 5
    // stars reach none.
    for (auto [fields, red] :
         {std::pair(R"("StarNum":12,"StarGotList":[6,12])", false),
          {R"("StarNum":12,"StarGotList":[6])", true},
          {R"("StarNum":5)", false},
          {R"("CombatNum":1)", true},
          {R"("BestScoreAward":{"State":1})", true},
          {R"("BestScoreAward":{"State":0})", false}}) {
        // GongPinState is sent as 1 in each case, so that the tribute does not light the point by
        // itself. Each answer also has to replace the one before: the raid left over in one case
        // must not keep the last case red.
        answer(MSG_ID::WS_Maze_GetSelfBaseInfo_Ack, Value::parse(fmt::format(R"({{"GongPinState":1,{}}})", fields)));
        EXPECT_EQ(kMazeHandler->getMazeRed(), red) << fields;
    }
}

// ---- A player with a village

struct Village : Played {
    // Prepares a level 45 player with three heroes in his formation and the means to pay for
    // things. The heroes must be gained before the layout names them, and train comes after both
    // since its login brings everything to the client.
    Village() {
        player->data["BaseInfo"].set("Level", 45);
        player->gain({{diamonds.type, 0, 5000}, {ECommonAwardType::Food, 0, 50000}});
        for (int hero : {1001, 1002, 2002}) player->gain({ECommonAwardType::Hero, hero, 1});
        player->own("Formation").set("Layout", Value::list({0, 1002, 0, 2002, 1001, 0, 0, 0, 0, 0, 0, 0}));
        train(1);
        // The client measures remaining time by its own handler, which has to start from the
        // server's clock that the tests move.
        kTimeHandler->setServerTime(serverTime());
        // A design kept on disk by an earlier run would otherwise be loaded as this player's own.
        std::filesystem::remove(designFile());
    }
    // Raises or lowers all heroes together. By whole-number division level 90 gives Quality 19 and
    // Star 5, level 1 gives 1 and 1. The login at the end makes the client see the new strength.
    void train(int level) {
        for (Value hero : player->data["HeroList"])
            for (auto [field, grade] : {std::pair("Level", level), {"Quality", 1 + level / 5}, {"Star", 1 + level / 20}})
                hero["HeroBaseInfo"].set(field, grade);
        // Otherwise the best value from a stronger training would remain when a test trains him
        // down again, as from 110 to 1.
        player->data["Formation"].set("BestFV", 0);  // as if he had never been stronger
        player->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
        login();
    }
    // The player's id is part of the name, so each player on a device has his own draft.
    std::string designFile() const { return fmt::format("{}{}_mazeselfmap.txt", writablePath(), player->id()); }
    // The server's side of the village. Tests set fields through it to create a situation, and the
    // client learns of them when it asks again.
    Value village() { return villageOf(*player); }
    // Speaks to the server directly, past the checks the windows make, and returns the code of its
    // first reply; 0 means accepted.
    int refused(MSG_ID id, const Value& fields = Value::record()) {
        return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetCode"].num();
    }
    // Asks for the maze's state and waits for the window that this state leads to: the village by
    // default, MazeForce in the middle of a raid, MazeDouble when a finished raid still has its
    // take to collect.
    bool enter(std::string_view window = "MazeMain") {
        askMaze();
        return until(window);
    }
    // Cells are no named buttons, so the spot is computed: from the cell to its place on the map's
    // content, and from there to the stage. This holds at any scroll or zoom. The pauses let a
    // movement end before the tap and the tap take effect after it.
    void tapCell(MazeSpot at) {
        pass(0.3);
        stage.tap(see<ZoomMap>("map").content->toWorld(qoMazeEarthManager::placeOf(at)));
        pass(0.3);
    }
};

TEST_F(Game, TreesGiveAwayNoRoadAroundACorner) {
    MazeGrid grid;
    grid.put({{3, 3}});
    grid.put({{4, 3}});
    auto earth = make<qoMazeEarthManager>();
    earth->changeImage(qoMazeFashionTable.begin()->id);
    earth->showWalls(grid, {3, 3});
    // The player stands on (3,3). The empty cell (3,4) touches him and gets a wall, while (4,3) is
    // a road. The cell (4,4) touches just that road, so a wall there would tell him something
    // about ground he has not stepped on; it stays blank.
    EXPECT_EQ(earth->tileAt({3, 4}), MazeTile::Block);
    EXPECT_EQ(earth->tileAt({4, 3}), MazeTile::None);
    EXPECT_EQ(earth->tileAt({4, 4}), MazeTile::None);
}

TEST_F(Village, PaysEachAwardOnce) {
    // A village starts with 5000 people, so it now has 5400: under 5500 for the next award and 600
    // short of the 6000 that the second tribute level needs.
    addPopulation(*player, 400);
    player->today("Maze").set("Stars", 6);
    ASSERT_TRUE(enter());
    EXPECT_EQ(text("lbScore"), "当前人口:5400");
    // The second tap on the same chest must pay nothing and say so.
    tap("chest1");
    tap("chest1");
    EXPECT_EQ(said(), "已领取奖励");
    tap("btnAward");
    EXPECT_EQ(text("lbAward"), "拥有人口达到5500可领取奖励");
    tap("btnGongPin");
    EXPECT_EQ(text("lbNeed"), "还需600人口即可升级至2级");
    tap("btnGet");
    EXPECT_FALSE(see<Button>("btnGet").visible);
    // Three payments: 50 is the tribute for fewer than 6000 people, 20 and 100 come from the chest
    // and the population award. The purchase below costs 100 and leaves 70.
    EXPECT_EQ(player->count(coins), 20 + 100 + 50);
    tap("close");
    EXPECT_FALSE(see<Node>("notifyGongPin").visible);

    tap("btnExchange");
    tap("goods/1/btnBuy");  // 5400 is not more than 5400
    EXPECT_EQ(frontWindow()->name, "MazeShop");
    tap("goods/0/btnBuy");
    tap("right");
    EXPECT_EQ(see<Button>("goods/0/btnBuy").title->text, "已购买");
    EXPECT_EQ(player->count(coins), 70);

    // The same claims once more, now past the windows. The server has to tell what was already
    // paid (AwardAlreadyGain) from what has not been earned (ConditionNotMet).
    EXPECT_EQ(refused(MSG_ID::WS_Maze_GetStarAward_Req, {{"Star", 6}}), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_GetStarAward_Req, {{"Star", 12}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_GetGongPinAward_Req), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_BestScoreAward_Req), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_BuyAchievementItem_Req, {{"Index", 1}}), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_BuyStepNum_Req, {{"Count", 4294968}}), EErrorCode::ConditionNotMet);
}

TEST_F(Village, ReportsRaidersOnceAndSellsChallenges) {
    foundVillage(*player, 6000);
    // Both counters are cleared so that the report speaks just of the raiders who come during the
    // seven hours below.
    village().set("BeCombatCount", 0);
    village().set("BePassCount", 0);
    moveClock(7 * 3600 * 1000);
    ASSERT_TRUE(enter("MessageBox"));
    // The amount looted is read from the server's record instead of being fixed here, and the
    // message has to name the same number.
    int supplies = village()["Defence"]["AwardStepNum"].num();
    EXPECT_EQ(text("text"), fmt::format("城池被外敌骚扰3次，俘获辎重{}捆。", supplies));
    tap("left");
    EXPECT_EQ(said(), fmt::format("获得了{}辎重", supplies));
    // One of three raids counts as successful, so the defence held in 2 of 3 cases: 66.67%.
    // Entering again must lead straight to the village, since the report was already given.
    village().set("BePassCount", 1);
    ASSERT_TRUE(enter());
    pass(0.2);
    tap("btnHome");
    EXPECT_EQ(text("lbRate"), "66.67%");
    int before = player->count(diamonds);
    // Five purchases at 50 diamonds make 250. The sixth is refused without payment, and the day's
    // raids grow from 6 to 11.
    for (int i = 0; i < 5; i++) {
        tap("btnBuy");
        tap("right");
    }
    tap("btnBuy");
    EXPECT_EQ(said(), "购买次数已用完");
    EXPECT_EQ(player->count(diamonds), before - 250);
    tap("close");
    EXPECT_EQ(text("lbCombat"), "今日可挑战次数:11");
    tap("btnRank");
    EXPECT_TRUE(until("MazeRank") && see<Rows>("ranks").count() == 50);
}

TEST_F(Village, WhoeverWinsAllRaidsOfADayOpensEachChest) {
    int most = 0, needed = 0;
    for (auto& level : qoMazeLevelTable) most = std::max(most, level.stars);
    for (auto& chest : qoMazeStarAwardTable) needed = std::max(needed, chest.starId);
    ASSERT_TRUE(enter());
    // Six raids with the highest number of stars must at least reach the dearest chest; otherwise
    // a table change would have made it unattainable without buying raids.
    EXPECT_GE(kMazeHandler->base("CombatNum") * most, needed);
}

TEST_F(Village, NewsThatNoRaidGoesOnLeavesItsWindowsAsTheyLie) {  // it comes after each lost line
    ASSERT_TRUE(enter());
    tap("btnGongPin");
    // The answer holds no raid, and the client could take it as a reason to show the village
    // again. The tribute window the player has opened must stay in front.
    answer(MSG_ID::WS_Maze_GetChallengeInfo_Ack, mazeChallengeInfo(*player));
    EXPECT_EQ(frontWindow()->name, "MazeGongPin");
}

TEST_F(Village, OffersNothingThatTheServerWouldRefuse) {
    addPopulation(*player, 400);
    Value today = player->today("Maze");
    // All 6 raids of the day are used but none has been bought, so the tap leads to an offer to
    // buy. Declining it costs nothing.
    today.set("Combats", 6);
    ASSERT_TRUE(enter());
    tap("village1");
    EXPECT_EQ(said(), "挑战次数已用完");
    EXPECT_EQ(text("text"), "今日还可购买5次。确定花50钻石购买一次挑战次数吗？");
    tap("left");
    // With 6 + 5 raids used and all five purchases made there is nothing left to offer, so no
    // question may open over the village.
    today.set("Combats", 11);
    today.set("Bought", 5);
    ASSERT_TRUE(enter());
    tap("village1");
    EXPECT_EQ(frontWindow()->name, "MazeMain");
    tap("btnExchange");
    tap("goods/0/btnBuy");
    EXPECT_EQ(said(), "古币数量不足");
    // Five draws are the day's limit; the window itself has to say so before a request goes out.
    today.set("Draws", 5);
    ASSERT_TRUE(enter());
    showMazeRandomWnd();
    tap("btnDraw");
    EXPECT_EQ(said(), "抽取次数已用完");
}

// ---- The design

TEST_F(Village, DesignsAMazeStepByStep) {
    ASSERT_TRUE(enter());
    tap("btnMyMaze");
    tap("btnDesign");
    // Tries to go on to the next step and expects to be held back with this reason.
    auto refuses = [&](const char* why) {
        tap("btnNext");
        EXPECT_EQ(said(), why);
    };
    refuses("最低路径要求30步");
    // A road must be laid next to what is already there. From the entry at (0,0), (1,0) is allowed
    // and (2,0) is not until (1,0) has been laid.
    tapCell({2, 0});
    EXPECT_EQ(said(), "修路只能放置在高亮处。");
    tapCell({1, 0});
    tapCell({2, 0});
    EXPECT_EQ(text("lbCount"), "2/30");
    // Filling in (1,0) cuts (2,0) off from the entry. The count alone would not show that, so the
    // refusal now names the connection and not the length.
    tap("btnPit");
    tapCell({1, 0});
    refuses("所有节点必须与入口连接");

    tap("btnRandom");
    tap("left");
    EXPECT_EQ(text("lbCount"), "1/30");  // what he has laid himself isn't lost by a tap
    tap("btnRandom");
    tap("right");
    tap("btnRandom");  // what chance has laid may go at once
    tap("btnDig");
    EXPECT_EQ(text("lbCount"), "30/30");
    tap("btnNext");
    refuses("请放置一个出口");
    // The first cell is the entry, so 1 and 2 are ordinary roads. The exit has to lie beside the
    // maze on a free cell, which is why tapping a road is refused.
    MazeGrid roads = qoMazeHandler::getMazeSelfMap().map;
    MazeSpot exit = besideMaze(roads, false), first = roads.begin()[1].at, second = roads.begin()[2].at;
    tapCell(first);
    EXPECT_EQ(said(), "出口只能放置在高亮处。");
    tapCell(exit);
    tap("btnNext");

    tapCell(first);
    // Rows count from 0. Trap 1 is still locked at this level and offers no button to place it,
    // while trap 3 can be used.
    tap("traps/1/btnTrap");
    EXPECT_TRUE(text("lbLock") == "未解锁" && !see<Button>("btnPlace").visible);
    tap("traps/3/btnTrap");
    tap("btnPlace");
    EXPECT_EQ(text("lbCount"), "防御值:1/2");
    tapCell(second);
    tap("traps/3/btnTrap");
    tap("btnPlace");  // a second one of its kind would do nothing, so it moves
    EXPECT_EQ(text("lbCount"), "防御值:1/2");
    tap("btnNext");
    ASSERT_TRUE(until("MazeSelf"));
    MazeGrid kept(village()["Map"]);
    // Trap 3 is the one with id 5004. It must be on the second cell and gone from the first, with
    // the exit and all 30 roads as they were designed.
    EXPECT_TRUE(kept.find(second)->id == 5004 && !kept.find(first)->hasEvent() && kept.exit()->at == exit && kept.roads() == 30);

    tap("btnDesign");
    tap("btnLast");
    tap("btnLast");  // without traps, then without the exit
    tap("btnPit");
    tapCell(first);
    tap("close");
    tap("left");  // not saved
    EXPECT_TRUE(until("MazeMain"));
    MazeDesign saved = qoMazeHandler::getMazeSelfMap();
    // The two steps back are kept without asking, so the draft has lost its traps and its exit.
    // The cell filled in afterwards was discarded: 31 cells are the entry and all 30 roads.
    EXPECT_TRUE(saved.step == EMazeStep::PathDesign && saved.map.size() == 31 && saved.map.trapCost() == 0);
    // A draft that can't be parsed counts as none, so the player starts with an empty map instead
    // of being stuck.
    writeFile(designFile(), "[nonsense");
    EXPECT_EQ(qoMazeHandler::getMazeSelfMap().map.size(), 0);
}

TEST_F(Village, ADoubleClickNeitherSubmitsADesignNorClearsIt) {
    ASSERT_TRUE(enter());
    showMazeDesignWnd();
    // Waits a second, so that the click before is not taken for part of this pair, then taps the
    // middle of the button twice, 0.1 seconds apart.
    auto clickTwice = [this](std::string_view button) {
        pass(1);
        Box box = onStage(see<Node>(button));
        for (int half = 0; half < 2; half++) {
            stage.tap({box.x + box.width / 2, box.y + box.height / 2});
            pass(0.1);
        }
    };
    tap("btnRandom");
    // The second click would fall on the next step's button in the same place. It must be
    // swallowed: from roads to exit, from exit to traps, and no further, as the window still being
    // open shows.
    clickTwice("btnNext");
    tapCell(besideMaze(qoMazeHandler::getMazeSelfMap().map, false));
    clickTwice("btnNext");
    ASSERT_EQ(frontWindow()->name, "MazeDesign");
    EXPECT_EQ(text("lbCount"), "防御值:0/2");
    // Going back must also move one step alone. The count 1/1 is the exit, still in its place; a
    // second step would have cleared it.
    clickTwice("btnLast");
    EXPECT_EQ(text("lbCount"), "1/1");
}

TEST_F(Village, KeepsAFirstDesignThatWasSaved) {
    ASSERT_TRUE(enter());
    showMazeDesignWnd();
    tap("btnRandom");
    tap("close");
    // Closing asks whether to keep the changes; the right button keeps them, so the draft returns
    // complete although it was never submitted.
    tap("right");
    showMazeDesignWnd();
    ASSERT_TRUE(until("MazeDesign"));
    EXPECT_EQ(text("lbCount"), "30/30");
}

TEST_F(Village, RefusesDesignsThatBreakTheRules) {
    constexpr int unmet = EErrorCode::ConditionNotMet, invalid = EErrorCode::InvalidId;
    // A cell is written as x, y, kind, id, and the entry is put in front of each case. The kinds
    // used are 0 for a road, 2 for the exit, 3 for a box and 5 for a trap. ConditionNotMet is for
    // a design against the rules, such as one without an exit or with the exit cut off; InvalidId
    // is for content that doesn't belong in a design at all, such as an altar's id under a trap.
    for (auto [cells, code] :
         {std::pair("[1,0,0,5001],[2,0,2,0]", 0),
          {"[1,0,0,0]", unmet},
          {"[2,0,2,0]", unmet},
          {"[1,0,5,5002],[2,0,2,0]", unmet},
          {"[1,0,5,5001],[2,0,5,5001],[3,0,5,5001],[4,0,2,0]", 0},  // the last one stays
          {"[1,0,5,5001],[2,0,5,5004],[3,0,5,5007],[4,0,2,0]", unmet},
          {"[1,0,5,4001],[2,0,2,0]", invalid},
          {"[1,0,3,3003],[2,0,2,0]", invalid},
          {"[1,0,2,0],[36,0,0,0]", invalid}})
        EXPECT_EQ(refused(MSG_ID::WS_Maze_MapDesignSubmit_Req, {{"GridList", Value::parse(fmt::format("[[0,0,1,0],{}]", cells))}}), code)
            << cells;
}

// ---- Raids

struct Raid : Village {
    // A road to the right with these events on it and the guarded exit at its end, or elsewhere; the other exit lies below the entry.
    void begin(std::initializer_list<int> events, MazeSpot exit = {}) {
        // A real raid is started first, so the server's record has its time, rival and counters;
        // then just its map is replaced by the one built here.
        player->hear(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", 1}});
        MazeGrid maze;
        maze.put({mazeEntry, Kind::Entry, 0, Seen::Activate});
        // The kind is the id divided by 1000: 3013 gives 3, a box, and 0 gives a plain road. The
        // maze's size before each put is the next x, so the first event lands on (1,0). Being next
        // to the entry, that one starts as Invisible, the others as Initial.
        for (int event : events) maze.put({{maze.size(), 0}, event / 1000, event, maze.size() == 1 ? Seen::Invisible : Seen::Initial});
        // The default exit equals the entry's spot and means the end of the road: with two events
        // that is (3,0).
        maze.put({exit == mazeEntry ? MazeSpot{maze.size(), 0} : exit, Kind::Exit, EMazeExitEventId::FightExit});
        maze.put({{0, -1}, Kind::Exit, EMazeExitEventId::FleeExit});
        raid().set("Map", maze.list());
        // The client asks again and so learns the replaced map instead of the one that was grown.
        ASSERT_TRUE(enter("MazeForce"));
        tap("btnMyP");
        pass(3.5);  // the camera shows the exit
    }
    // The raid in the server's record; it tests as false once the raid has been wound up.
    Value raid() { return village()["Raid"]; }
    // The position as the client believes it to be, written as "x_y".
    std::string at() { return kMazeHandler->mazeChallengeInfo["CurrentGrid"].text(); }
    // One cell to the right, with time for the answer. The roads are numbered clockwise: 1 up, 2
    // right, 3 down, 4 left.
    void step() {
        tap("road2");
        pass(0.5);
    }
    // Plays the part of the wire for one step. The server handles the move as usual, but its
    // answer is changed by retell before the client receives it. The target is fixed at 1_0, so
    // this works for the first step from the entry.
    void stepAndHear(void (*retell)(Value& data)) {  // something else than the server's answer
        ::tap("road2");
        // Marks the client's own request as already answered; otherwise the usual reply would
        // follow and undo the changed one.
        answered = wire->sent.size();
        Value ack = Value::parse(player->hear(MSG_ID::WS_Maze_MapMove_Req, {{"UUID", "1_0"}}).at(0)), data = ack["Msg"]["RetData"];
        retell(data);
        g_WsMsgHandler->receive(ack.json());
    }
    // Steps onto an event and agrees to its story. The cell must have one, since the test stops
    // here if no message box opens.
    void meet() {  // an event with a story
        tap("road2");
        ASSERT_TRUE(until("MessageBox"));
        tap("right");
    }
    // Taps through the talk line by line until its window is gone, however many lines it has.
    void hearOut() {
        ASSERT_TRUE(until("MazeTalk"));
        while (frontWindow()->name == "MazeTalk") tap("btnTouch");
    }
    // Waits for the fight, then runs its steps at once without waiting for the picture. What
    // follows is the ordinary way to the settlement, with time for its numbers to settle before
    // they are read.
    void fightUntil(std::string_view settlement) {
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
        g_CombatSystem.setAutoCombat(true);
        while (!g_CombatSystem.battle->isOver()) g_CombatSystem.battle->step();
        ASSERT_TRUE(until(settlement)) << frontWindow()->name;
        pass(2.5);
    }
    // Gives him exactly one of this tool, replacing whatever he held, and tells the client before
    // the list opens. Row 0 of the list is the random draw, so the first tool of the table is at
    // row 1.
    void use(int tool) {
        village().set("Tools", {{std::to_string(tool), 1}});
        kMazeHandler->updateMazeChallengeInfo(mazeChallengeInfo(*player));
        tap("btnTool");
        tap(fmt::format("tools/{}/btnIcon", 1 + qoMazeEventTable.find(tool) - qoMazeEventTable.tools().begin()));
        tap("right");
    }
};

TEST_F(Raid, BeginsFromTheVillageInAFoggedMaze) {
    ASSERT_TRUE(enter());
    tap("village2");
    tap("right");
    ASSERT_TRUE(until("MazeForce"));
    // The server keeps the whole maze, while the client is sent what the player has uncovered. The
    // boxes and traps of the first must therefore be absent from the second, not just hidden by
    // the window.
    MazeGrid known = kMazeHandler->challengeMap(), whole(raid()["Map"]);
    EXPECT_TRUE(whole.isLinked() && whole.count(Kind::Exit) == 2 && whole.count(Kind::Box) >= 2 && whole.trapCost() == 2);
    EXPECT_EQ(known.count(Kind::Box) + known.count(Kind::Debuff), 0);
    EXPECT_EQ(kMazeHandler->base("CombatNum"), 5);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", 1}}), EErrorCode::ConditionNotMet);
    // Cell 20 does not touch the entry, so a move there is a jump. The fight at the exit is
    // refused likewise, as he does not stand at the exit.
    EXPECT_EQ(refused(MSG_ID::WS_Maze_MapMove_Req, {{"UUID", whole.begin()[20].at.key()}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refused(MSG_ID::WS_Maze_ExitFightStart_Req, {{"Level", 1}}), EErrorCode::ConditionNotMet);
    // A raid lasts an hour. Its end must be noticed without any action by the player and leave the
    // village open to him.
    moveClock(3600 * 1000);
    pass(0.3);
    EXPECT_EQ(said(), "时间已到，古村挑战关闭");
    EXPECT_TRUE(enter());
}

TEST_F(Raid, ItsEndIsToldWhereThePlayerComesToEvenFromANewStrategy) {
    begin({3013, 0});
    // The strategy's window lies over the raid when the hour runs out; both have to go, or the
    // player would be left in front of a raid that is over.
    showShowNewMazeToolWnd(7011);
    moveClock(3600 * 1000);
    pass(0.5);
    EXPECT_EQ(said(), "时间已到，古村挑战关闭");
    EXPECT_FALSE(shownWindow("ShowNewMazeTool") || shownWindow("MazeForce"));
}

TEST_F(Raid, ShowsTheExitOnceAndATouchEndsTheRide) {
    player->hear(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", 3}});
    ASSERT_TRUE(enter("MazeForce"));
    // The starting offset is captured once, when this function is made, so each later call
    // measures how far the camera is from where the player stands.
    auto apart = [&, home = see<ZoomMap>("map").offset()] {
        Point now = see<ZoomMap>("map").offset();
        return std::hypot(now.x - home.x, now.y - home.y);
    };
    pass(1.5);
    EXPECT_GT(apart(), 100);
    // The touch has to bring the camera home at once. Coming back from the overview afterwards
    // must not start the ride to the exit a second time.
    stage.tap({740, 500});
    pass(0.5);
    EXPECT_LT(apart(), 1);
    tap("btnSmall");
    tap("btnBig");
    pass(1.5);
    EXPECT_LT(apart(), 1);
}

TEST_F(Raid, WithoutSuppliesOnlyKnownGroundLooksOpen) {
    // Food pays for the supplies bought at the end.
    player->gain({ECommonAwardType::Food, 0, 1000000});
    begin({0, 0, 3013});
    village().set("StepNum", 1);
    auto grey = [this](const char* road) { return see<Button>(road).grey == Node::Yes; };
    EXPECT_FALSE(grey("road2") || grey("road3"));
    // The single supply is spent on this step. Unknown ground to the right is now grey, but the
    // way back to the entry stays open, as known ground costs nothing.
    step();
    EXPECT_TRUE(grey("road2"));
    EXPECT_FALSE(grey("road4"));
    // Tapping the grey road must leave him where he is; the supplies bought below open it again.
    step();
    EXPECT_EQ(at(), "1_0");
    WS_Maze_BuyStepNum_Req(100);
    pass(0.5);
    EXPECT_FALSE(grey("road2"));
}

TEST_F(Raid, GathersWhatLiesOnTheWayAndEvacuates) {
    // The road runs from the box at (1,0) over altar, trap and strategy to a plain cell at (5,0),
    // with the exit at (6,0).
    begin({3013, 4001, 5001, 7011, 0});
    EXPECT_FALSE(see<Button>("road1").visible);
    meet();
    hearOut();
    pass(1.2);
    EXPECT_EQ(g_GameData["BagItemList"].find("TemplateId", 9000011)["Count"].num(), 1);
    for (int id : {4001, 5001}) {  // an altar, and a trap
        meet();
        auto* effect = qoMazeEventTable.find(id);
        EXPECT_TRUE(until([&] { return said() == effect->name + "：" + effect->rem; })) << id;
        pass(2.5);
    }
    // One icon for the altar and one for the trap: an effect stays with him after its message has
    // gone.
    EXPECT_EQ(see<Node>("buffs").children().size(), 2u);
    // The plain cell at (5,0) holds no event, so with the strategy at (4,0) everything counts as
    // explored and the game asks whether to go on.
    tap("road2");
    ASSERT_TRUE(until("MessageBox"));  // all is explored
    tap("left");
    EXPECT_EQ(said(), "获得新兵法:斗转星移");
    EXPECT_EQ(kMazeHandler->mazeChallengeInfo["MazeBagList"].find("ID", 7011)["TempCount"].num(), 1);
    // The client reckons supplies along the way; after all the steps and events it must have the
    // same number as the server.
    EXPECT_EQ(kMazeHandler->base("StepNum"), village()["StepNum"].num());

    pass(1);
    tapCell({6, 0});  // not visited
    EXPECT_EQ(at(), "4_0");
    tap("road4");
    pass(0.5);
    // A tap on a visited cell takes him there over any distance, here from 3_0 to 0_0, whereas the
    // unvisited exit above was ignored.
    tapCell({0, 0});
    pass(0.5);
    EXPECT_EQ(at(), "0_0");
    // Down from the entry is the unguarded exit. It asks twice before he leaves, and then the raid
    // is settled without a fight.
    tap("road3");
    tap("right");
    tap("right");
    ASSERT_TRUE(until("MazeBalance"));
    EXPECT_EQ(see<Rows>("list").count(), 1);
    pass(1.5);
    tap("btnOk");
    EXPECT_TRUE(until("MazeMain") && !raid());
}

TEST_F(Raid, NothingShinesThroughTheBandOfATalk) {
    // A hidden screen really draws the stage, so that the colours of single pixels can be
    // examined.
    Screen screen({.hidden = true});
    begin({3013});
    Box tool = onStage(see<Node>("btnTool")), rim{500, 0, 200, 10};
    auto brightest = [&](const Box& part) {
        Picture seen = screen.shot(stage);
        uint32_t most = 0;
        // The stage counts y from the bottom, the picture's rows from the top. The rim from 0 to
        // 10 is therefore the last ten rows, from Height - 10 up to Height.
        for (int y = int(Stage::Height - part.y - part.height); y < int(Stage::Height - part.y); y++)
            for (int x = int(part.x); x < int(part.x + part.width); x++) most = std::max(most, seen.row(y)[x] & 0xFF);
        // One colour channel of each pixel, its lowest byte, serves as the measure of brightness.
        return most;
    };
    // First makes sure that the tool's button is bright, otherwise its being dark under the band
    // would prove nothing.
    EXPECT_GT(brightest(tool), 150u);
    showMazeTalkWnd(3013, {});
    tap("btnTouch");  // the player answers from the left, where no portrait covers it
    EXPECT_LT(brightest(tool), 35u);
    EXPECT_LT(brightest(rim), 35u);
}

TEST_F(Raid, LosesNothingWhenAWalkIsCutOffOrRefused) {
    begin({3005, 0, 3005});
    meet();
    // He closes the window while the box's story is still going on. The step was already taken on
    // the server, so the item must be in his bag.
    tap("close");
    EXPECT_EQ(g_GameData["BagItemList"].find("TemplateId", 9000003)["Count"].num(), 1);
    // The client still believes it has supplies until it asks again, hence the new entry. With 0
    // the step fails and he stays; with 1 the same step succeeds, so the refusal has left nothing
    // blocked.
    village().set("StepNum", 0);
    ASSERT_TRUE(enter("MazeForce"));
    step();
    EXPECT_TRUE(said().starts_with("辎重不足") && at() == "1_0");
    village().set("StepNum", 1);
    step();
    EXPECT_EQ(at(), "2_0");
}

TEST_F(Raid, AStepOntoAnEnemyEndsInHisFightWhereverThePlayerLooks) {
    begin({6001, 6001});
    // Each round meets one of the two enemies and then leaves the window in a different way, by
    // closing it or by going to the overview. Either way the fight must begin at once, without the
    // rest of the talk.
    for (auto* away : {"close", "btnSmall"}) {
        tap("road2");
        if (frontWindow()->name == "MessageBox") tap("right");
        ASSERT_FALSE(g_CombatSystem.isFighting());
        tap(away);
        ASSERT_TRUE(g_CombatSystem.isFighting()) << away;
        // Giving up the fight leads back to the raid, where the second round steps on to the next
        // enemy.
        abandonCombat();
        pass(1);
        ASSERT_TRUE(shownWindow("MazeForce"));
    }
}

TEST_F(Raid, AnEnemyIsMetThoughTheLineBreaksBeforeHisFight) {
    begin({6001, 3005});
    meet();
    // The order matters: the line is renewed and the raid's state arrives anew while the talk is
    // still open. That state must not wipe out the fight that is to follow the talk.
    Mishap::tell(Mishap::NewLine);
    answer(MSG_ID::WS_Maze_GetChallengeInfo_Ack, mazeChallengeInfo(*player));
    hearOut();
    EXPECT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
}

TEST_F(Raid, GoesOnAfterAForgedFight) {
    begin({6001, 0});
    // The signature no longer fits the data, so the client refuses to fight. He must still be able
    // to walk on, and no late fight may start.
    stepAndHear([](Value& data) { data["BattleInfo"].set("Sign", "forged"); });
    EXPECT_EQ(said(), "战斗数据校验失败");
    step();
    EXPECT_TRUE(at() == "2_0" && !g_CombatSystem.isFighting());
}

TEST_F(Raid, GoesOnPastAnEnemyForWhomNoFightIsOrdered) {
    begin({6001, 0});
    // The answer lacks the fight altogether. Story and talk run as usual, and after them the raid
    // goes on as if on a plain road.
    stepAndHear([](Value& data) { data.remove("BattleInfo"); });
    ASSERT_TRUE(until("MessageBox"));
    tap("right");
    hearOut();
    pass(1.5);
    step();
    EXPECT_TRUE(at() == "2_0" && !g_CombatSystem.isFighting());
}

TEST_F(Raid, UsesEveryKindOfTool) {
    begin({5001, 0, 3005, 0, 0, 0, 0, 3006, 0});
    // Reads the state from the client's map, which is what the player gets to see.
    auto seen = [](MazeSpot at) { return int(kMazeHandler->challengeMap().find(at)->state); };
    meet();
    pass(2.5);
    // The trap's effect is on him from the first cell; this tool takes it away.
    use(7051);
    EXPECT_TRUE(see<Node>("buffs").children().empty());
    use(7011);
    // This tool asks for a direction first. Fingers replace the roads meanwhile, with one to the
    // right and none to the left, where he came from; cancelling brings the roads back.
    EXPECT_TRUE(see<Button>("finger2").shown() && !see<Button>("finger4").shown() && !see<Button>("road2").shown());
    tap("btnCancle");
    EXPECT_TRUE(see<Button>("road2").shown() && !see<Button>("btnCancle").shown());
    use(7021);
    tap("finger2");
    pass(4);
    // From (1,0) the view to the right covers the five cells from (2,0) to (6,0). The next one,
    // (7,0), is noticed as Invisible, and (8,0) stays unknown.
    EXPECT_EQ((std::vector{seen({3, 0}), seen({6, 0}), seen({7, 0}), seen({8, 0})}),
              (std::vector<int>{Seen::Visible, Seen::Visible, Seen::Invisible, Seen::Initial}));
    use(7041);
    pass(2);
    // The far box gets its id on the client's map although he has not been near it.
    EXPECT_EQ(kMazeHandler->challengeMap().find({8, 0})->id, 3006);
    use(7061);
    tap("finger1");
    // The tool opens a way up where there was no road, and there alone; the next one does the same
    // downwards without asking for a direction.
    EXPECT_TRUE(see<Button>("road1").shown() && !see<Button>("road3").shown());
    use(7071);
    EXPECT_TRUE(see<Button>("road3").shown());
    use(7071);
    // A second use would change nothing, so it is turned down and the tool stays in his hands.
    EXPECT_TRUE(said().starts_with("此时使用没有效果") && village()["Tools"][7071].num() == 1);
    use(7081);
    pass(1);
    // The exit is at (10,0), and he is set on the cell beside it, not on the exit itself.
    EXPECT_EQ(at(), "9_0");

    int before = player->count(diamonds);
    tap("btnTool");
    tap("tools/2/btnBuy");
    tap("btnBuy");
    ASSERT_TRUE(until("ShowNewMazeTool"));
    frontWindow()->hide(false);
    EXPECT_EQ(text("tools/2/lbCount"), "1");
    tap("tools/0/btnIcon");
    tap("btnDraw");
    ASSERT_TRUE(until("ShowNewMazeTool"));
    frontWindow()->hide(false);
    EXPECT_EQ(text("lbCost"), "抽取消耗50钻石，今日抽取次数4/5");
    // 30 for the strategy bought and 50 for the draw, which also leaves 4 of the day's 5 draws.
    EXPECT_EQ(player->count(diamonds), before - 30 - 50);
}

TEST_F(Raid, AStrategyLeadsToAnExitBesideTheEntry) {
    // The guarded exit lies just above the entry here, so the cell beside it is the entry. He must
    // be led back to it from (2,0), and the tool must be used up.
    begin({0, 0, 3005}, {0, 1});
    step();
    step();
    use(7081);
    pass(1);
    EXPECT_EQ(at(), "0_0");
    EXPECT_EQ(village()["Tools"][7081].num(), 0);
}

TEST_F(Raid, WhatAStrategyLeadsToIsExplored) {
    begin({3005, 4003});
    use(7081);
    pass(1);
    // He lands on the altar at (2,0) without having passed the box at (1,0). One of two events is
    // done, hence 50%, and the altar works as if he had walked there.
    EXPECT_EQ(text("lbExplored"), "探索度 50.00%");
    EXPECT_EQ(said(), "水之祭坛：受到法术伤害-50%");
}

TEST_F(Raid, AnotherStrategyEndsTheChoiceOfADirection) {
    begin({0, 0, 3005});
    use(7011);
    // The first tool still waits for a direction when the second is used. If that choice were not
    // ended, the roads would remain hidden and the step below could not be made.
    use(7041);
    pass(2);
    step();
    EXPECT_EQ(at(), "1_0");
}

TEST_F(Raid, FreesCaptivesBeatsTheGuardsAndSweeps) {
    train(90);
    begin({4005, 6011, 3005});
    meet();
    pass(2.5);
    meet();
    hearOut();
    fightUntil("BalanceWin");
    // The altar's effect has to go into the fight with him; it appears as a buff on his own
    // formation.
    EXPECT_EQ(g_CombatSystem.ack["BattleInfo"]["SelfFormation"][0]["BuffList"].json(), "[30005]");
    tap("btnReturn");
    ASSERT_TRUE(until("MazeForce"));
    pass(0.6);
    EXPECT_EQ(said(), "您已成功解救10名被囚禁的百姓。");

    meet();
    // The box was the last event, so the offer made when all is explored comes up and is answered
    // before he goes on to the exit.
    ASSERT_TRUE(until("MessageBox"));
    tap("right");
    pass(1);
    step();
    EXPECT_FALSE(see<Button>("left").visible);
    tap("right");
    ASSERT_TRUE(until("MazeExitInfo"));
    EXPECT_FALSE(text("lbName").empty());
    EXPECT_EQ(plainText(see<Rich>("ways/1/desc").shown), "守卫属性适当降低 战斗胜利获得150%人口");
    tap("ways/1/btnFight");
    fightUntil("MazeBalanceWin");
    EXPECT_EQ(player->data["BattleRecords"][0]["BattleType"].num(), EBattleType::MazeExit);
    // 150% of 5 is 7.5, and the fraction is cut off. Together with the 10 captives freed that
    // makes 17, so the village grows from 5000 to 5017.
    EXPECT_EQ(text("lbGain"), "7(后方偷袭奖励150% x 基础5)");
    EXPECT_EQ(see<Digits>("before").text + ">" + see<Digits>("after").text, "5000>5017");
    tap("btnOk");
    ASSERT_TRUE(until("MazeDouble"));
    // Nothing of the raid may be left underneath once its take is being settled.
    EXPECT_EQ(g_Scene->shown().size(), 1u);

    tap("btnDouble");
    pass(1);
    EXPECT_EQ(text("lbDoubles"), "(2)");
    EXPECT_EQ(text(fmt::format("list/{}/lbRate", raid()["Result"]["MazeAwardRateList"][0]["Index"].num())), "x2");
    tap("btnSweep");
    tap("right");
    pass(1);
    // The sweep repeats the raid's gain: 17 taken twice.
    EXPECT_EQ(text("lbScore"), "获得人口:17x2");
    tap("close");
    // Putting the decision off must not lose the take: entering again leads back to this window
    // until he really finishes.
    tap("left");  // for now
    ASSERT_TRUE(enter("MazeDouble"));
    tap("close");
    tap("right");
    tap("right");
    ASSERT_TRUE(until("MazeMain"));
    // The three texts are joined: 5000 + 2 x 17 = 5034 people, 4 raids left of 6 since the raid
    // and the sweep cost one each, and 2 stars.
    EXPECT_EQ(text("lbScore") + text("lbCombat") + see<Digits>("stars").text, "当前人口:5034今日可挑战次数:42");
}

TEST_F(Raid, PraisesTheExplorerWhenNothingLiesOverTheWords) {
    train(90);
    begin({6011});
    meet();
    hearOut();
    fightUntil("BalanceWin");
    tap("btnReturn");
    pass(1);
    EXPECT_EQ(said(), "您已成功解救10名被囚禁的百姓。");
    // With its one event done the maze is explored, and a message box is due. It has to wait until
    // the words about the captives have gone, so nothing may still be said when it appears.
    ASSERT_TRUE(until("MessageBox"));
    EXPECT_EQ(said(), "");
    tap("right");
    // The box paid the award for complete exploration by itself, so asking for it again is
    // refused.
    EXPECT_EQ(refused(MSG_ID::WS_Maze_EventCompleteAward_Req), EErrorCode::AwardAlreadyGain);
}

TEST_F(Raid, ComesBackFromLostFightsEmptyHanded) {
    begin({6011});
    // No fight has been started, so a reported victory has nothing to refer to.
    EXPECT_EQ(refused(MSG_ID::WS_Maze_NpcFightResult_Req, {{"UUID", "1_0"}, {"Result", 3}}), EErrorCode::ConditionNotMet);
    meet();
    hearOut();
    fightUntil("BalanceLose");
    tap("btnReturn");
    ASSERT_TRUE(until("MessageBox", 8));
    tap("right");
    // A lost fight also finishes the event: the cell is done with, it no longer stands out on the
    // map, and it counts towards the 100%.
    EXPECT_EQ(kMazeHandler->challengeMap().find({1, 0})->state, Seen::Offset);
    EXPECT_FALSE(kMazeHandler->challengeMap().find({1, 0})->isLandmark());  // he has read that the captives were led away
    EXPECT_EQ(text("lbExplored"), "探索度 100.00%");
    step();
    tap("right");
    tap("ways/2/btnFight");
    fightUntil("BalanceLose");
    // The hour runs out while the second defeat is still on the screen. The raid was already over
    // by then, so the message about time must not appear on top.
    moveClock(3600 * 1000);
    tap("btnReturn");
    ASSERT_TRUE(until("MazeMain"));  // there is nothing to double or to sweep
    EXPECT_EQ(said(), "") << "his defeat had ended the raid before its time was up";
    // Neither people nor coins came in: the village still has its first 5000.
    EXPECT_EQ(village()["Score"].num() + player->count(coins), 5000);
}

TEST_F(Raid, AFightThatOutlastsItIsSettledByItsOwnDifficulty) {
    // Lets the hour pass and gives the client the server's new view of the raid, as a regular
    // answer would.
    auto runOut = [&] {
        moveClock(3600 * 1000);
        answer(MSG_ID::WS_Maze_GetChallengeInfo_Ack, mazeChallengeInfo(*player));
    };
    for (bool won : {false, true}) {  // when the time is up
        // The raid begins with weak heroes and so against a weak rival; the strong training that
        // follows makes the victory certain.
        train(1);
        begin({3005});
        train(110);
        // Difficulty 3 has a base of 15 where the first has 5, so a settlement that had lost the
        // raid's difficulty would show another number: 300% of 15 is 45.
        raid().set("Index", 3);
        int score = village()["Score"].num();
        meet();
        ASSERT_TRUE(until("MessageBox"));
        tap("right");
        pass(1);
        step();
        tap("right");
        ASSERT_TRUE(until("MazeExitInfo"));
        tap("ways/2/btnFight");
        // The time runs out either here, before the fight is decided, or below, when the server
        // has its result but the player has not seen it. Both have to end in the same settlement.
        if (!won) runOut();
        while (!g_CombatSystem.battle->isOver()) g_CombatSystem.battle->step();
        ASSERT_TRUE(until([this] { return raid()["Result"].isRecord(); }));
        if (won) runOut();
        ASSERT_TRUE(until("MazeBalanceWin"));
        pass(2.5);
        EXPECT_EQ(text("lbGain"), "45(全面进攻奖励300% x 基础15)");
        EXPECT_EQ(see<Digits>("before").text + ">" + see<Digits>("after").text, fmt::format("{}>{}", score, score + 45));
        tap("btnOk");
        // The hour is over, so after the settlement comes the village and not the window for
        // doubling.
        ASSERT_TRUE(until("MazeMain")) << won;
        EXPECT_EQ(said(), "时间已到，古村挑战关闭");
    }
}

static bool isInSight(ZoomMap& map, MazeSpot sign) {
    // The sign is found by its cell's key; its origin is taken to the stage and from there into
    // the map's own frame. A point exactly on the edge counts as out of sight.
    Point seen = map.toOwn(findNode(&map, sign.key())->toWorld({}));
    return seen.x > 0 && seen.y > 0 && seen.x < map.width && seen.y < map.height;
}

TEST_F(Game, TheOverviewOpensWithThePlayerAndBothExitsInSight) {
    // Four sizes with 15 seeds each give 60 mazes, the same in each run. A failure names both
    // numbers.
    for (int roads : {30, 70, 130, 300})
        for (unsigned seed = 1; seed <= 15; seed++) {
            MazeGrid maze = growMaze(roads, seed);
            // A grown maze has one exit, which becomes the guarded one; the second is added on a
            // free cell beside it, as in a real raid.
            maze.find(maze.exit()->at)->id = EMazeExitEventId::FightExit;
            maze.put({besideMaze(maze, false), Kind::Exit, EMazeExitEventId::FleeExit});
            kMazeHandler->updateMazeChallengeInfo(
                {{"ChallengeIndex", 1}, {"CurrentGrid", mazeEntry.key()}, {"ChallengeMazeMap", maze.list()}});
            showMazeForceSmallWnd(EMazeForceType::ForceChallenge);
            auto& map = see<ZoomMap>("map");
            for (auto& cell : maze)
                if (cell.type == Kind::Exit || cell.type == Kind::Entry) EXPECT_TRUE(isInSight(map, cell.at)) << roads << " " << seed;
        }
}

TEST_F(Game, TheOverviewAlsoShowsAnAltarFarFromTheExits) {
    // Eight cells above the entry and with no road between, so an overview fitted to the entry and
    // the exits alone would leave it out.
    constexpr MazeSpot altar{0, 8};
    MazeGrid maze;
    maze.put({mazeEntry, Kind::Entry});
    maze.put({{0, -1}, Kind::Exit, EMazeExitEventId::FightExit});
    maze.put({altar, Kind::Buff, 4001});
    kMazeHandler->updateMazeChallengeInfo({{"ChallengeIndex", 1}, {"CurrentGrid", mazeEntry.key()}, {"ChallengeMazeMap", maze.list()}});
    showMazeForceSmallWnd(EMazeForceType::ForceChallenge);
    EXPECT_TRUE(isInSight(see<ZoomMap>("map"), altar));
}

TEST_F(Game, ADefeatAtTheExitOfWhichNothingMoreIsToldLeavesTheRaidToItsTake) {
    kMazeHandler->updateMazeChallengeInfo({{"ChallengeIndex", 2}});
    // The answer to a lost fight carries just a score and no further details. That must be enough
    // to know that the raid is over, and to lead from the village to the window where its take is
    // collected.
    answer(MSG_ID::WS_Maze_ExitFightResult_Ack, {{"Result", 0}, {"MazeResultInfo", {{"Score", 20}}}});
    showMazeMainWnd();
    EXPECT_EQ(frontWindow()->name, "MazeDouble");
}

// ---- Other players

struct Villagers : Village {
    // Makes two real players whose heroes and formation are equal, so differences in a fight come
    // from the rules and not from the heroes. Both villages are founded and saved before any raid
    // looks for a rival.
    Villagers() {
        foundVillage(*player, 6000);
        for (Player* one : {player.get(), other.get()}) one->data["BaseInfo"].set("RoleName", one == player.get() ? "刘玄德" : "曹孟德");
        other->data["BaseInfo"].set("Level", 45);
        for (auto* name : {"HeroList", "Formation"}) other->data.set(name, Value::parse(player->data[name].json()));
        other->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
        foundVillage(*other, 6000);
        world.save();
    }
    // Sends a request straight to the server and returns the data of its first reply.
    Value ask(MSG_ID id, const Value& fields = Value::record()) { return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetData"]; }
    // Clears the running raid and the day's count first, because the server refuses a second raid
    // while one goes on. Tests can therefore draw as many rivals as they need.
    Value startRaid(int index = 3) {
        village().remove("Raid");
        player->today("Maze").set("Combats", 0);
        return ask(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", index}})["MazeChallengeInfo"];
    }
    // Though declared last, it is initialised before the constructor's body runs, which already
    // relies on it.
    Ref<Player> other = world.enter(1002, 1);
};

TEST_F(Villagers, WalkEachOthersMazes) {
    Value raid;
    int visits = 0;
    for (int i = 0; i < 40; i++) {
        raid = startRaid();
        visits += raid["ChallengePlayerId"].num() == other->id();
    }
    // About half of the 40 raids should lead to the other player; 8 to 32 are let pass, as the
    // choice is random.
    EXPECT_NEAR(visits, 20, 12);
    while (raid["ChallengePlayerId"].num() != other->id()) raid = startRaid();
    // The raid's maze is the owner's design with more added to it: each designed cell must be
    // there, and each of his traps must have kept its id.
    MazeGrid walked(village()["Raid"]["Map"]), designed(villageOf(*other)["Map"]);
    for (auto& cell : designed) EXPECT_TRUE(walked.find(cell.at) && (cell.type != Kind::Debuff || walked.find(cell.at)->id == cell.id));
    EXPECT_EQ(
        ask(MSG_ID::WS_CrossServer_GetPlayerFormation_Req, {{"PlayerId", other->id()}})["PlayerFormationInfo"]["PlayerBaseInfo"]["RoleName"]
            .text(),
        "曹孟德");

    // His guards fall
    for (auto& cell : designed)
        if (cell.at.touches(designed.exit()->at)) village()["Raid"].set("At", cell.at.key());
    Value fight = ask(MSG_ID::WS_Maze_ExitFightStart_Req, {{"Level", 1}});
    double own = fight["BattleInfo"]["SelfFormation"][0]["HeroList"][0]["HeroAttr"][EAttrType::HP - 1][2].real();
    // Both sides have the same heroes, so the ratio shows how much the easiest way weakens the
    // guards: to about a fifth of the health.
    EXPECT_NEAR(fight["BattleInfo"]["EnemyFormation"][0]["HeroList"][0]["HeroAttr"][EAttrType::HP - 1][2].real(), own * 0.2, own * 0.05);
    Value result = {
        {"Level", 1}, {"PlayerId", other->id()}, {"RandomSeed", fight["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"Energy", 0}};
    // The signature covers the fields above together with the player's id and ticket, so it is
    // made last, when all of them are set.
    result.set("Sign", fightResultReqSign(result, player->id(), player->ticket));
    int score = villageOf(*other)["Score"].num(), passed = villageOf(*other)["BePassCount"].num();
    // EndTm and serverTime are in seconds and the clock moves in milliseconds. The result thus
    // arrives a minute after the raid's end and must still count.
    moveClock(int64_t(village()["Raid"]["EndTm"].real() - serverTime() + 60) * 1000);  // the fight outlasts the raid, while he looks on
    other->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
    ask(MSG_ID::WS_Maze_ExitFightResult_Req, result);
    other->hear(MSG_ID::WS_Maze_GetData_Req, Value::record());
    // The owner loses the 5 people that the log names, and the raid counts as one that got
    // through.
    EXPECT_EQ(villageOf(*other)["Score"].num(), score - 5);
    EXPECT_EQ(villageOf(*other)["BePassCount"].num(), passed + 1);
    EXPECT_NE(villageOf(*other)["Log"].json().find("刘玄德[/color]攻破了您的古村，掳走5人"), std::string::npos);
}

TEST_F(Villagers, ReadWhenEachRaiderHasCome) {
    auto fallen = int64_t(serverTime());
    // The raider is announced with a time 900 seconds ahead but wins now. The log has to give the
    // moment of the victory.
    transact([&] {
        receiveRaider(player->id(), *other, serverTime() + 900);
        yieldToRaider(player->id(), *other);
    });
    moveClock(9 * 3600'000);  // while nobody is at home
    Value log = ask(MSG_ID::WS_Maze_GetLogData_Req)["LogList"];
    int64_t last = int64_t(serverTime()), told = 0;
    for (Value line : log) {
        // The list runs from the newest entry to the oldest, so no line may be later than the one
        // before it, and none later than now. Entries for the nine hours of absence have to fit
        // into the same order.
        EXPECT_LE(line["LogTm"].whole(), last) << line["Log"].text();
        last = line["LogTm"].whole();
        if (line["Log"].text().find("曹孟德[/color]攻破") != std::string::npos) told = last;
    }
    EXPECT_EQ(told, fallen);
}

TEST_F(Villagers, AreReadWholeWhateverTheirNames) {
    // Sixteen of the widest letters, the worst case for both the log line and the name on the
    // card.
    other->data["BaseInfo"].set("RoleName", "WWWWWWWWWWWWWWWW");
    other->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
    transact([&] { receiveRaider(player->id(), *other, serverTime()); });
    moveClock(3600'000);
    auto rightOf = [](const Box& box) { return box.x + box.width; };
    WS_Maze_GetLogData_Req();
    ASSERT_TRUE(until("CSLog"));
    EXPECT_EQ(see<Rich>("lines/0/text").lines, 1);
    EXPECT_LT(rightOf(onStage(see<Node>("lines/0/text"))), rightOf(onStage(see<Node>("lines"))));
    // Rivals are drawn at random, so raids are begun until one leads to the player with the long
    // name.
    while (startRaid()["ChallengePlayerId"].num() != other->id()) {}
    kMazeHandler->updateMazeChallengeInfo(mazeChallengeInfo(*player));
    showMazeExitInfoWnd();
    ASSERT_TRUE(until([&] { return see<Node>("lbName").shown(); }));
    EXPECT_LE(onStage(see<Node>("lbName")).width, onStage(see<Node>("card")).width + 1);
}

TEST_F(Villagers, AreLeftInPeaceWhileTheMazeIsClosedToThem) {
    other->data["BaseInfo"].set("Level", 10);  // as after a version that opens it later
    // With both villages open about every second raid would go to the other player. Twenty in a
    // row missing him by chance is about one in a million, so this shows that he is left out.
    for (int i = 0; i < 20; i++) EXPECT_TRUE(isPerson(startRaid()["ChallengePlayerId"].num()));
}

TEST_F(Villagers, MeetNoAltarAndNoTrapTwice) {  // in a fight the second would do nothing
    for (int i = 0; i < 40; i++) {
        startRaid();
        // A fresh set for each maze: insert reports false in second when the id was already met,
        // which marks the repeated altar or trap.
        std::set<int> met;
        for (auto& cell : MazeGrid(village()["Raid"]["Map"]))
            if (cell.type == Kind::Buff || cell.type == Kind::Debuff) EXPECT_TRUE(met.insert(cell.id).second) << cell.id;
    }
}

TEST_F(Villagers, ARivalIsAMatchWhateverThePopulation) {
    for (int level : {45, 80, 110}) {
        train(level);
        // The player's own strength is the yardstick, as each training changes it.
        double own = player->show("Formation")["FV"].real();
        for (int index : {1, 3}) {
            double all = 0;
            // Averages ten rivals as a share of that strength: with 1000 of his own, rivals of 900
            // on average give 0.9. The first difficulty should lie near that and the third near
            // 1.1, whatever the level.
            for (int i = 0; i < 10; i++) all += summaryOf(startRaid(index)["ChallengePlayerId"].num())["FV"].real() / own / 10;
            EXPECT_NEAR(all, index == 1 ? 0.9 : 1.1, 0.25) << level;
        }
    }
}

}
