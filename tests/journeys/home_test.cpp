// From the city into every feature, as a seasoned player with the server behind him.
#include "client/online/msg_Login.h"
#include "features/city/city.h"
#include "features/items/items.h"
#include "features/rank/msg_Rank.h"
#include "rules/bag/qoItemTable.h"
#include "server/host/Guest.h"
#include "support/played.h"
#include <algorithm>

// Taps houses, buttons and shortcuts of the main window and checks which window comes to the
// front, or where things stand on the stage. The constructor enters a player for the guest
// account, logs in and keeps the main window in home, under which at() finds controls by path.
// opens() taps, waits, notes the name of the front window and returns through goHome(), so that
// the next tap starts from the city again. goHome() hides only what g_Scene shows; windows of the
// overlay are left alone.
struct Home : Played {
    Home() {
        player = world.enter(server::guest().account, 1);
        // Client and player hold the same ticket by the time login() runs.
        player->ticket = g_Login.ticket;
        login();
        showMain();
        // Taken right after showMain(), while the main window is the one in front; later calls of
        // frontWindow() give whatever a tap has opened.
        home = frontWindow();
        WS_Login_GameComplete_Req();
        WS_Rank_Arena_Req(true);
        pass(1.5);
    }
    // The path must exist under home, since what is found is dereferenced at once.
    Node& at(const std::string& path) { return *findNode(home, path); }
    void goHome() {
        for (auto* window : g_Scene->shown())
            if (window != home.get()) window->hide(false);
        pass(0.5);
    }
    std::string opens(const std::string& control) {  // the window that a tap brings to the front
        tap(control);
        pass(0.3);
        // Copied before goHome() hides the window that bears the name.
        std::string name = frontWindow()->name;
        goHome();
        return name;
    }
    Ref<qoBaseWnd> home;
};

TEST_F(Home, EveryHouseLeadsToItsFeature) {
    using House = EBuildingType;
    std::pair<int, const char*> ways[] = {
        {House::Pub, "Pub"},     {House::Bgz, "ShenShanList"},     {House::World, "World"},          {House::Trial, "Trial"},
        {House::WaWa, "Wawaji"}, {House::Arena, "Arena"},          {House::Legion, "LegionScene"},   {House::God, "God"},
        {House::Tech, "Tech"},   {House::Smithy, "DecomposeList"}, {House::Rank, "RankList"},        {House::Kuafu, "CrossServerList"},
        {House::Mail, "Mail"},   {House::Home, "HeroTemple"},      {House::HeroSoul, "HeroSoulHall"}};
    at("street").visible = false;  // who walks past a sign would be tapped in its place
    for (auto [house, window] : ways) {
        // showBuilding() gives the house's node, whose name begins the path to its sign; the tap
        // then goes to that sign.
        std::string name = showBuilding(house)->name;
        pass(0.3);
        EXPECT_EQ(opens(name + "/plate"), window) << name;
    }
}

TEST_F(Home, TheSeasonedPlayerOwnsNothingUnknown) {
    for (auto* list : {"BagItemList", "BagEquipList", "EquipFragList"})
        for (Value entry : g_GameData[list]) EXPECT_TRUE(qoItemTable.find(entry["TemplateId"].num())) << list << entry["TemplateId"].num();
}

TEST_F(Home, TheSeasonedPlayersReportsTellWhatHeWasWorth) {
    int power = player->data["Formation"]["FV"].num();
    // Without any report the loop below would pass and prove nothing.
    ASSERT_GT(player->data["BattleRecords"].size(), 0);
    // Reports may tell of a weaker time, but of more than half of today's power: with 90001 now,
    // the integer division asks for more than 45000.
    for (Value report : player->data["BattleRecords"]) EXPECT_GT(report["SelfBaseInfo"]["FV"].num(), power / 2);
}

TEST_F(Home, EachLeaderOnTheTerraceCanBeWorshipped) {
    at("street").visible = false;
    auto terrace = showBuilding(EBuildingType::Worship);
    pass(1.1);
    // The numbers are shares of the terrace's width: if it were 200 wide, the taps would fall at
    // 50 and 150, the middle of each half.
    for (auto [side, window] : {std::pair{0.25f, "ArenaWorship"}, {0.75f, "CSWorship"}}) {
        stage.tap(terrace->toWorld({terrace->width * side, terrace->height * 0.3f}));
        EXPECT_TRUE(until(window)) << window;
        goHome();
    }
}

TEST_F(Home, EveryButtonLeadsToItsFeature) {
    // Only the window's name is compared, not the page it opens at: btnWelfare and btnLuckCat both
    // expect Activity, and three buttons expect GmActivity.
    std::pair<const char*, const char*> ways[] = {
        {"menuFormation", "Formation"},
        {"menuHero", "HeroList"},
        {"menuBag", "Bag"},
        {"menuFriend", "Friend"},
        {"menuTask", "Task"},
        {"menuFight", "WarPath"},
        {"menuPreshow", "HandBookList"},
        {"btnHead", "Setting"},
        {"btnVip", "Vip"},
        {"btnOffice", "Office"},
        {"btnMail", "Mail"},
        {"btnWelfare", "Activity"},
        {"btnGmActivity", "GmActivity"},
        {"btnSeven", "Seven"},
        {"btnRebate", "RebateAward"},
        {"btnCreateDay", "MonthGift"},
        {"btnSamllGift", "SmallGift"},
        {"btnLuckCat", "Activity"},
        {"btnLimitHero", "TimeHeroList"},
        {"btnRobber", "Robber"},
        {"btnLimitForce", "GmTimeForceFight"},
        {"btnChatHornGift", "GmActivity"},
        {"btnOnline", "OnlineAward"},
        {"btnMainOsRank", "OsRank"},
        {"btnBeginner", "ActBeginner"},
        {"btnKingRoad", "KingRoad"},
        {"btnTimeGift", "GmTimeGift"},
        {"btnCrossTurntable", "GmCrossTurntable"}};
    for (auto [button, window] : ways) EXPECT_EQ(opens(button), window) << button;
}

TEST_F(Home, ShortcutsKeepToTwoLinesAndFoldAwayTogether) {
    // A shortcut counts if it is visible, has a caption and starts more than 10 left of the
    // stage's right edge. One that is hidden or pushed out there by folding drops out of the
    // count.
    auto onScreen = [&] {
        std::vector<Point> places;
        for (auto& row : {findNode(home, "shortcut"), Ref<Node>(at("btnMore").parent())})
            for (auto& cell : row->children())
                if (Point place = cell->toWorld({0, 0}); cell->visible && findNode(cell, "caption") && place.x < Stage::Width - 10)
                    places.push_back(place);
        return places;
    };
    auto places = onScreen();
    // At least 17 have to be there at first, so that fewer than 8 after the fold means that many
    // have gone.
    ASSERT_GT(places.size(), 16u);
    for (Point place : places) {
        EXPECT_GT(place.x, 400);  // clear of the player's head and badges
        // Each place finds itself once; two shortcuts on the same spot would both count 2.
        EXPECT_EQ(std::ranges::count(places, place), 1);
    }
    tap("btnMore");
    EXPECT_LT(onScreen().size(), 8u);
    tap("btnMore");
    EXPECT_EQ(onScreen().size(), places.size());
}

TEST_F(Home, ShortcutsStandClearOfThePlayersOfficeOnANarrowScreen) {
    stage.cut = Stage::cutOn(1920, 1080);
    pass(1.1);
    Box office = onStage(at("btnOffice"));
    EXPECT_FALSE(office.meets(onStage(at("btnMore"))));
    // The icons are measured, not their cells, and a cell without an icon is passed over.
    for (auto& cell : at("btnMore").parent()->children())
        if (auto icon = findNode(cell, "icon"); cell->visible && icon) EXPECT_FALSE(office.meets(onStage(*icon))) << cell->name;
}

TEST_F(Home, WhoeverFoldsTheShortcutsAwayFindsThemAgainOnAnotherScreen) {
    tap("btnMore");
    pass(1.1);
    // The shortcuts stay folded through both changes, first to the narrower screen and then back
    // to the whole stage, where nothing is cut.
    for (float cut : {Stage::cutOn(1920, 1080), 0.f}) {
        stage.cut = cut;
        pass(1.5);
        // The button keeps 45 from the visible right edge: with a cut of 100 it would stand at
        // Stage::Width - 145.
        EXPECT_NEAR(at("btnMore").toWorld({0, 0}).x, Stage::Width - cut - 45, 1);
    }
}

TEST_F(Home, GainsThatRiseLetTapsThrough) {
    showAwardWnd({{ECommonAwardType::Gold, 0, 5}});
    pass(0.5);
    // The award window was shown last, so it is the last of the overlay's windows.
    auto cell = findNode(overlay().shown().back(), "award1");
    Point middle = cell->toWorld({cell->width / 2, cell->height / 2});
    // This button is put into the main window exactly under the award's middle. It can only be
    // tapped if the overlay above doesn't keep the tap for itself.
    auto below = make<Button>("", 40.f, 40.f);
    bool tapped = false;
    below->tap = [&] { tapped = true; };
    below->put(middle.x, middle.y);
    home->add(below);
    stage.tap(middle);
    EXPECT_TRUE(tapped);
}
