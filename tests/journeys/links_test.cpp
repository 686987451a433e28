// Links and sources of items, followed by a seasoned player against the server.
#include "base/log.h"
#include "client/online/messages.h"
#include "features/bag/bag.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/godRules.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/Guest.h"
#include "support/links.h"
#include "support/played.h"
#include <algorithm>
#include <cctype>
#include <map>

// Follows links through execLink(), and sources of items through their buttons, and judges each by
// where the player ends up. The constructor logs a guest's player in. After that arrived() is the
// common step: it lets half a second pass, takes the name of the front window or else the bubble's
// text, and hides the windows of both scenes. Whatever a test wants to read from a window must
// therefore be read before arrived(). Several tests first change the game data so that only one
// answer is right.
struct Links : Played {
    Links() {
        auto [account, ticket] = server::guest();
        player = world.enter(account, 1);
        player->ticket = g_Login.ticket;
        login();
        send(MSG_ID::WS_Login_GameComplete_Req);
        // Called for its closing: the first link then starts without the windows that logging in
        // has opened.
        arrived();
    }
    std::string arrived() {  // the window in front, else what the bubble says; then all are closed
        pass(0.5);
        // The text is copied, as the window it comes from is hidden next.
        std::string where = frontWindow() ? frontWindow()->name : said();
        for (Scene* scene : {g_Scene.get(), &overlay()})
            for (auto* window : scene->shown()) window->hide(false);
        return where;
    }
};

TEST_F(Links, OpenWhatTheyName) {
    static constexpr std::pair<const char*, const char*> links[] = {
        {"arena", "Arena"},
        {"bgz", "Yuanzheng"},
        {"chatgift", "ChatHorn"},
        {"equip_starup", "EquipDetail"},
        {"forceTreasure", "Treasure"},
        {"friend", "Friend"},
        {"friendboss", "FriendBossList"},
        {"god_skill", "GodSkillUp"},
        {"hero_fashion", "HeroFashion"},
        {"hero_levelup", "HeroAddExp"},
        {"herosoul_levelup", "HeroSoulView"},
        {"huilu", "HeroReset"},
        {"kingroad", "KingRoad"},
        {"legion_boss", "LegionBoss"},
        {"legion_party", "LegionParty"},
        {"maze", "MazeMain"},
        {"normalSweep", "Level"},
        {"office", "Office"},
        {"robber", "Robber"},
        {"world_shop", "ShopWorld"},
        {"world_task", "WorldTask"},
        {"desire", "Activity"},
        {"gmactivity", "GmActivity"},
        {"forking", "ForKing"},
        {"timehero", "TimeHeroList"},
        {"wawaji", "Wawaji"},
        {"csworship", "CSWorship"},
        {"kuafuzhan", "CSWarHall"},
        {"minecross", "MineCrossScene"}};
    // Compared again at the end, so a link that opens the right window but logs an error on the
    // way still fails the test.
    int errors = errorsLogged();
    for (auto [name, window] : links) {
        execLink(name);
        EXPECT_EQ(arrived(), window) << name;
    }
    EXPECT_EQ(errorsLogged(), errors);
}

TEST_F(Links, OfAllTablesLeadSomewhere) {
    for (auto& name : linksOfTables()) {
        execLink(name);
        std::string where = arrived();
        // A bubble is an answer too, unless it says that the feature isn't open yet. An empty text
        // means that neither window nor bubble came.
        EXPECT_TRUE(!where.empty() && where.find("暂未开放") == std::string::npos) << name << ": " << where;
    }
}

TEST_F(Links, TellBeforehandWhetherTheyAreClosed) {
    g_GameData["BaseInfo"].set("Level", 6);
    for (auto& name : linksOfTables()) {
        // Asked before the link is followed, so that the answer is a forecast and can't depend on
        // what following it changes.
        bool closed = isLinkClosed(name);
        execLink(name);
        std::string where = arrived();
        // Window names begin with a Latin letter, while a Chinese text in UTF-8 begins with a byte
        // above 127, such as 230 for 暂. The cast keeps that byte from reaching isalpha() as a
        // negative number. An empty text gives the closing zero and so counts as no window.
        bool isWindow = std::isalpha(uint8_t(where[0]));  // else a bubble
        EXPECT_EQ(!isWindow || where == "LockTip", closed) << name << ": " << where;
    }
}

TEST_F(Links, NeedSomebodyToShow) {
    g_GameData.set("HeroList", Value::list());
    g_GameData["GodInfo"].set("SkillList", Value::list());
    // Without heroes their two links open nothing and say nothing, whereas the one for skills
    // still falls back to the window God.
    for (auto [name, window] : {std::pair("hero_levelup", ""), {"hero_fashion", ""}, {"god_skill", "God"}}) {
        execLink(name);
        EXPECT_EQ(arrived(), window) << name;
    }
}

TEST_F(Links, OfAdviceLeadToAHeroWhomItCanHelp) {
    std::vector<Value> heroes = kHeroHandler->getWorkHeros();
    auto follow = [&](const char* name) {
        execLink(name);
        // Read while the window is still open; arrived() closes it.
        int hero = heroInDetail();
        arrived();
        return hero;
    };
    // First nobody can be helped: all are at the player's own level and have no skill points. The
    // link then has to fall back to the first hero.
    for (auto& hero : heroes) {
        hero["HeroBaseInfo"].set("Level", g_GameData["BaseInfo"]["Level"]);
        hero["HeroSubInfo"].set("SkillPoint", 0);
    }
    EXPECT_EQ(follow("hero_levelup"), heroIdOf(heroes[0]));
    // Two different heroes now have room to grow, the third in level and the second in skills, so
    // a link that looks at the wrong need names the wrong hero.
    heroes[2]["HeroBaseInfo"].set("Level", 1);
    heroes[1]["HeroSubInfo"].set("SkillPoint", 100000);
    EXPECT_EQ(follow("hero_levelup"), heroIdOf(heroes[2]));
    EXPECT_EQ(follow("hero_skill"), heroIdOf(heroes[1]));
    EXPECT_FALSE(qoHeroTable[follow("hero_fashion")].fashionList.empty());
}

TEST_F(Links, ToStrengtheningEquipmentLeadToAPieceThatCanRise) {
    // Worn pieces come first and those of the bag after them. Index 7 is thus a worn piece, if at
    // least eight are worn, and the last index is one from the bag, which mustn't be empty.
    std::vector<Value> pieces;
    for (auto& hero : kHeroHandler->getWorkHeros())
        for (Value slot : hero["EquipList"]) pieces.push_back(slot["Equip"]);
    for (Value spare : g_GameData["BagEquipList"]) pieces.push_back(spare);
    for (size_t open : {size_t(7), pieces.size() - 1}) {  // worn, and in the bag
        // Just one piece is left below the player's level: with open at 7, the eighth gets level 1
        // and all others his level.
        for (size_t i = 0; i < pieces.size(); i++) pieces[i].set("Level", i == open ? Value(1) : g_GameData["BaseInfo"]["Level"]);
        execLink("equip_upgrade");
        auto button = findNode(frontWindow(), "upgrade");
        // A missing button fails here too, as the null check comes before the look at its colour.
        EXPECT_TRUE(button && button->grey != Node::Yes) << open;
        EXPECT_EQ(arrived(), "EquipDetail");
    }
    execLink("equip");
    EXPECT_EQ(arrived(), "Bag");
    g_GameData.set("BagEquipList", Value::list());
    execLink("equip");
    EXPECT_EQ(arrived(), "EquipDetail");  // what he wears isn't in the bag
}

TEST_F(Links, ToSkillsOfTheGodWeaponLeadPastOneAtItsTop) {
    Value skills = g_GameData["GodInfo"]["SkillList"];
    // With the first skill at its top, the link should pass on to the second, whose name is
    // expected as the title.
    skills[0].set("Level", godRules::getGodMaxSkillLevel());
    execLink("god_skill");
    EXPECT_EQ(see<Label>("title").text, qoGodSkillTable[skills[1]["SkillId"].num()].name);
}

TEST_F(Links, FromAVipGiftAsASourceOpenTheLevelWhoseGiftHoldsTheThing) {
    constexpr int Chitu = 1032004;
    showGetWayWnd(Chitu, {});
    auto ways = kGetWayHandler->getWays(Chitu);
    auto gift = std::ranges::find(ways, int(EItemGetWayType::GetWay_VipGift), &ItemWay::wayType);
    ASSERT_NE(gift, ways.end());
    // The position in the list serves as the row's name: a gift found third is tapped at
    // "ways/2/go". This needs the window to list the ways in the order of getWays().
    tap("ways/" + std::to_string(gift - ways.begin()) + "/go");
    EXPECT_EQ(see<Label>("shown").text, "VIP8 特权");
}

TEST_F(Links, WaitForALegionThatIsNotKnownYet) {
    for (auto [name, window] :
         {std::pair("legion_boss", "LegionBoss"), {"legion_party", "LegionParty"}, {"legion_luckcat", "LegionLuckyCat"}}) {
        // Emptied anew for each link, since the one before may have brought the legion's details.
        kLegionHandler->legionDetail = {};
        execLink(name);
        EXPECT_EQ(arrived(), window);
    }
}

TEST_F(Links, FromEveryKindOfSourceOpenItsFeature) {
    using Way = EItemGetWayType;
    std::map<int, std::string> windows = {
        {Way::GetWay_Pub, "Pub"},
        {Way::GetWay_ShopNormal, "Shop"},
        {Way::GetWay_ShopShenMi, "Shop"},
        {Way::GetWay_ShopHonor, "Shop"},
        {Way::GetWay_MazeShop, "Shop"},
        {Way::GetWay_ForceAward, "Level"},
        {Way::GetWay_YuanzhengJiFen, "Yuanzheng"},
        {Way::GetWay_Trial, "Trial"},
        {Way::GetWay_PataJiFen, "Pata"},
        {Way::GetWay_PataDiaoluo, "Pata"},
        {Way::GetWay_WorldTask, "World"},
        {Way::GetWay_WorldNode, "World"},
        {Way::GetWay_VipGift, "Vip"},
        {Way::GetWay_Legionwar, "LegionScene"},
        {Way::GetWay_WishTurn, "Activity"}};
    // Tries each kind of source once, at the first thing that offers it and whose way is passed.
    // Kinds without an entry in the table, or already tried, are skipped.
    auto follow = [&](int id, void (*show)(int, const Award&)) {
        auto ways = kGetWayHandler->getWays(id);
        for (int row = 0; row < int(ways.size()); row++) {
            auto window = windows.find(ways[row].wayType);
            if (window == windows.end() || !ways[row].passedValue) continue;
            // Shown again for each row, because arrived() has closed the window after the last
            // one.
            show(id, {});
            // The row may lie outside the visible part of the list, where a tap wouldn't reach it.
            see<Rows>("ways").showRow(row);
            tap("ways/" + std::to_string(row) + "/go");
            EXPECT_EQ(arrived(), window->second) << id;
            // Struck off even if the wrong window came, so one broken kind is reported once and
            // not for each thing that has it.
            windows.erase(window);
        }
    };
    for (auto& item : qoItemTable) follow(item.id, showGetWayWnd);
    for (auto& hero : qoHeroTable) follow(hero.id, showHeroGetWay);
    // What is left was offered by no item and no hero, so its way was never tried.
    for (auto& [way, window] : windows) ADD_FAILURE() << "nothing comes from source " << way;
}
