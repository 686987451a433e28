/*
 * Checks the windows that tell of a gain or an arrival: a new level, god, hero star, greater
 * power, boss or VIP level. Tests put values into g_GameData or a handler, open a window by its
 * show or check function, let time run with pass and read named nodes. Opening often uses up the
 * state that called for it, so such state is set anew before each use. The fixture leaves a rise
 * from 50 to 51 untold, and tests that want no level window in the city first call tellLevel.
 */
#include "client/online/qoLogin.h"
#include "client/ui/named.h"
#include "client/ui/ui.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/city/city.h"
#include "features/city/newFunctions.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gods/qoGodHandler.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/lineup/lineup.h"
#include "features/tips/tips.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/qoHeroTable.h"
#include "support/game.h"
#include <algorithm>

struct Celebrations : Game {
    Celebrations() { rise(51); }
    static void is(int level) { g_GameData.set("BaseInfo", {{"Level", level}, {"AvatarId", 10002}}); }
    static void rise(int to) {
        // tellLevel takes the present level as told, so the step to the target is what remains to
        // celebrate. For rise(11), 10 is told and 11 is news.
        is(to - 1);
        kNewFunctions->tellLevel();
        is(to);
    }
    std::string digits(std::string_view name) { return see<Digits>(name).text; }
    // Gives an empty name when no window stands, so a test can compare without checking for null.
    static std::string front() { return frontWindow() ? frontWindow()->name : ""; }
};

TEST_F(Celebrations, ALevelIsCelebratedOnceAndThenTheNewGod) {
    // A god waiting here is shown after the level window closes, and the id is then put back to 0
    // so that he is not shown again.
    kGodHandler->getnewGodId = 5;
    EXPECT_TRUE(checkShowLevelUpWnd());
    // The first call has already told level 51, so nothing is left to show.
    EXPECT_FALSE(checkShowLevelUpWnd());
    // The shown stamina is the level plus 99: 50 gives 149 and 51 gives 150.
    EXPECT_EQ(digits("levelBefore") + " " + digits("levelNow") + " " + digits("tiliBefore") + " " + digits("tiliNow"), "50 51 149 150");
    pass(1.8);
    // The button can be seen at 1.8 seconds but does not act yet. The tap here must leave the
    // window standing at 1.9 seconds, while one at 2.3 seconds closes it.
    EXPECT_TRUE(see<Node>("finish").visible);
    ::tap("finish");  // a moment too early
    pass(0.1);
    EXPECT_EQ(front(), "ShowLevelUp");
    pass(0.4);
    tap("finish");
    EXPECT_EQ(front(), "ShowNewGod");
    EXPECT_EQ(kGodHandler->getnewGodId, 0);
    EXPECT_EQ(see<Label>("name").text, qoGodBaseTable[5].name);
}

TEST_F(Celebrations, FromLevel52StaminaGrowsNoMore) {
    checkShowLevelUpWnd();
    // Remembers where the stamina row stood at level 51, because the award has to move into that
    // place once the row is gone.
    float place = see<Node>("tili").y;
    is(52);
    checkShowLevelUpWnd();
    EXPECT_FALSE(see<Node>("tili").visible);
    EXPECT_EQ(see<Node>("award").y, place);
    pass(1.8);
    tap("close");  // a step sooner than with it
    EXPECT_EQ(front(), "");
}

TEST_F(Celebrations, ARiseOfSeveralLevelsIsToldAsAWhole) {
    rise(11);
    checkShowLevelUpWnd();
    // No check runs between these levels, so the next window has to span from 11, the last level
    // told, to 14.
    for (int now : {12, 14}) is(now);
    checkShowLevelUpWnd();
    EXPECT_EQ(digits("levelBefore") + " " + digits("levelNow") + " " + digits("tiliBefore") + " " + digits("tiliNow"), "11 14 110 113");
    // One award for each level left behind, 11, 12 and 13, which makes "+36".
    EXPECT_EQ(digits("awardCount"), "+" + std::to_string(11 + 12 + 13));
}

TEST_F(Celebrations, AHeroRises) {
    Value hero = {{"TemplateId", 1001}, {"Level", 30}, {"Star", 5}, {"Quality", 3}, {"AwakeLevel", 0}};
    kHeroHandler->updateHeroList(Value::list({{{"HeroBaseInfo", hero}}}));
    for (auto what : {EHeroDetailTab::StarUp, EHeroDetailTab::Phase}) {
        bool phase = what == EHeroDetailTab::Phase;
        // Names the hero to be celebrated. Opening the window sets it back to 0, so each round has
        // to set it again.
        kHeroHandler->lastTemplateId = 1001;
        showHeroStarUpWnd(what);
        // The hero already carries the new values, star 5 and quality 3. The state before is
        // worked out by taking one step back: star 4 for a new star, quality 2 for a new phase.
        double before = getHeroGrow(hero, phase ? 5 : 4, phase ? 2 : 3)[0], now = getHeroGrow(hero, 5, 3)[0];
        EXPECT_LT(before, now);
        // The tolerance covers a number rounded to one decimal, which is off by 0.05 at most, and
        // a little floating-point error.
        EXPECT_NEAR(std::stod(digits("forceBefore")), before, 0.051);
        EXPECT_NEAR(std::stod(digits("forceNow")), now, 0.051);
        EXPECT_EQ(kHeroHandler->lastTemplateId, 0);
        pass(0.8);
        EXPECT_EQ(see<Node>("name").visible, phase);
        EXPECT_EQ(see<Node>("stars").visible, !phase);
        tap("close");  // before all of it has appeared
        EXPECT_EQ(front(), "");
    }
    // lastTemplateId is 0 after the rounds above, so there is no hero to show and no window may
    // open.
    showHeroStarUpWnd(EHeroDetailTab::StarUp);  // of nobody
    pass(0.1);
    EXPECT_EQ(front(), "");
}

// A rise often makes the line-up stronger too, and that is told above it at the same time.
TEST_F(Celebrations, TheTitleClearsWhatTellsOfTheGreaterPower) {
    kHeroHandler->updateHeroList(Value::list({{{"HeroBaseInfo", {{"TemplateId", 3014}, {"Level", 30}, {"Star", 5}, {"Quality", 3}}}}}));
    int power = 0;
    for (const char* rise : {"ShowLevelUp", "ShowHeroStarUp", "ShowHeroAwake"}) {
        kHeroHandler->lastTemplateId = 3014;
        if (std::string(rise) == "ShowLevelUp") checkShowLevelUpWnd();
        else if (std::string(rise) == "ShowHeroStarUp") showHeroStarUpWnd(EHeroDetailTab::StarUp);
        else showAwakeSuccessWnd();
        ASSERT_EQ(front(), rise);
        // The power must grow in each round, here 1000, 2000 and 3000, or there would be no gain
        // to tell.
        g_GameData.set("Formation", {{"FV", power += 1000}});
        showFightPowerUpWnd();
        pass(1.2);  // it has dropped in
        auto told = findNode(shownWindow("FightPowerUp"), "power");
        Node& title = see<Node>("title");
        // World y grows upward, so this holds the lower edge of the power against the upper edge
        // of the title.
        EXPECT_GE(told->toWorld({}).y, title.toWorld({0, title.height}).y) << rise;
        frontWindow()->hide(false);
    }
}

TEST_F(Celebrations, TheGreaterPowerLeavesWhatStandsBesideItToBeReadOnAnyScreen) {
    kNewFunctions->tellLevel();  // no rise waits in the city
    std::pair<void (*)(), const char*> windows[] = {
        // with the first of the wealth that each shows, or who strikes first
        {[] { showFormationWnd(); }, "knowledge"},
        {showHeroListWnd, "money2"},
        {[] { showWarPath(ELevelType::Normal); }, "money1"},
        {showMain, "money1"}};
    for (auto& [open, wealth] : windows)
        for (float cut : {0.f, 100.f}) {
            stage.cut = cut;
            open();
            pass(0.5);
            // Adds to the present value instead of setting a fixed one, so that each of the eight
            // rounds is a gain.
            g_GameData.set("Formation", {{"FV", g_Self->getFightValue() + 1000}});
            showFightPowerUpWnd();
            pass(1.2);
            Box told = onStage(*findNode(shownWindow("FightPowerUp"), "power"));
            // The right edge of the power may touch the left edge of the wealth but not pass it.
            EXPECT_LE(told.x + told.width, onStage(see<Node>(wealth)).x) << frontWindow()->name << cut;
            frontWindow()->hide(false);
        }
}

// Who has changed his line-up often closes it before he has read how much stronger it is.
TEST_F(Celebrations, TheGreaterPowerMakesWayForTheWealthOfTheNextWindow) {
    kNewFunctions->tellLevel();
    stage.cut = 100;
    showWarPath(ELevelType::Normal);
    showHeroListWnd();
    pass(0.5);
    g_GameData.set("Formation", {{"FV", 1000}});
    showFightPowerUpWnd();
    pass(1.2);
    Ref<Node> told = findNode(shownWindow("FightPowerUp"), "power");
    // Closes the hero list while the power is still being told, which uncovers the war path with
    // its own wealth in another place.
    frontWindow()->hide();
    pass(0.5);
    ASSERT_EQ(front(), "WarPath");
    // If the power had already left the screen, the comparison below would prove nothing.
    ASSERT_TRUE(g_Stage->seen().has(told->toWorld({})));
    EXPECT_LE(onStage(*told).x + onStage(*told).width, onStage(see<Node>("money1")).x);
}

TEST_F(Celebrations, TheBattleWaitsForItsBoss) {
    showShowNewBossWnd(4001, 0, 0);
    EXPECT_TRUE(g_CombatSystem.isPause());
    EXPECT_EQ(see<Label>("name").text, qoHeroTable[4001].name);
    pass(1.7);
    // At 1.7 seconds the tap is ignored; at 2.1 seconds it counts. The battle then goes on at
    // once, though the window may take another half second to go.
    stage.tap({740, 360});
    EXPECT_EQ(front(), "ShowNewBoss");
    pass(0.4);
    stage.tap({740, 360});  // anywhere, on the card too
    EXPECT_FALSE(g_CombatSystem.isPause());
    pass(0.5);
    EXPECT_EQ(front(), "");
}

TEST_F(Celebrations, AFriendsBossShowsWhatItsFormIsWorth) {
    Value boss = {{"BossTid", 901},  {"BossDegree", 1},      {"Level", 1}, {"HpPercent", 100},
                  {"FightCount", 3}, {"TotalFightCount", 5}, {"EndTm", 0}, {"BossRoleId", 7}};
    kFriendHandler->newBossInfo = boss;
    kFriendHandler->bossList = Value::list({boss});
    kFriendHandler->haveNewFriendBoss = true;
    kFriendHandler->bossList = Value::list({boss});
    // The flag alone is not enough: the boss in the list must carry the player's own id as
    // BossRoleId. Once told, the same boss is not reported again.
    EXPECT_FALSE(kFriendHandler->haveNewBoss());  // somebody else has found it
    g_GameData.set("BaseInfo", {{"PlayerId", 7}});
    EXPECT_TRUE(kFriendHandler->haveNewBoss());
    EXPECT_FALSE(kFriendHandler->haveNewBoss());
    pass(1);
    // Shows the tries that are left: 5 in total less 3 used gives 2.
    EXPECT_EQ(see<Label>("tries").text, "攻击次数: 2/5");
    EXPECT_EQ(see<Label>("health").text, "100%");
    EXPECT_FALSE(see<Node>("degree").visible);
    EXPECT_TRUE(see<Node>("award2").visible);
    EXPECT_FALSE(see<Node>("award3").visible);
    // The value is already a percentage, so 0.42 must appear as "0.42%" and not as 42.
    boss.set("HpPercent", 0.42);
    boss.set("BossDegree", 2);
    // With 5 of 5 tries used, the fight button answers with a message instead of starting a
    // battle.
    boss.set("FightCount", 5);
    showFriendBossWnd(boss);
    pass(1);
    EXPECT_TRUE(see<Node>("degree").visible);
    EXPECT_EQ(see<Label>("health").text, "0.42%");
    tap("fight");
    EXPECT_EQ(said(), "次数已经用完");
}

TEST_F(Celebrations, AHerosCardShowsHisGreatSkillAndTheCodeOfTheOwnChannel) {
    for (int channel : {0, int(EChannelType::qo)}) {
        g_Login.channel = channel;
        showShowPubShareWnd(2002);
        EXPECT_EQ(see<Node>("qrCode").visible, channel == EChannelType::qo);
    }
    EXPECT_EQ(see<Label>("skillName").text, "水淹七军");
}

TEST_F(Celebrations, AVipLevelShowsWhatItGrants) {
    g_GameData.set("BaseInfo", {{"VipLevel", 3}});
    g_GameData.set(
        "VipInfo",
        Value::parse(R"({"VipGift":[{"Level":3,"ShowDiamond":1000,"SaleDiamond":180,"AwardList":[{"Type":1,"Id":-1,"Count":5}]}]})"));
    showVipLevelUpWnd();
    EXPECT_GT(see<Rows>("privileges").count(), 10);
    EXPECT_EQ(see<Label>("salePrice").text, "180");
    EXPECT_TRUE(see<Node>("award1").visible);
    EXPECT_FALSE(see<Node>("award2").visible);
    auto isVeil = [](const Ref<Node>& node) { return dynamic_cast<Fill*>(node.get()) != nullptr; };
    EXPECT_EQ(std::ranges::count_if(frontWindow()->children(), isVeil), 2);  // or the words of a pop-up would stand beside its title
    // Scrolled away from the top so that the next opening can be seen to start at the top again.
    see<Rows>("privileges").scrollTo({0, 100});
    g_GameData.set("BaseInfo", {{"VipLevel", 4}});  // which has no gift: the prices stay
    showVipLevelUpWnd();
    EXPECT_EQ(see<Rows>("privileges").offset().y, 0);
    EXPECT_FALSE(see<Node>("award1").visible);
    EXPECT_EQ(see<Label>("salePrice").text, "180");
    pass(0.5);
    goBack();  // by the key, which does what its only button does
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Vip");
    EXPECT_EQ(see<Label>("shown").text, "VIP4 特权");
}

TEST_F(Celebrations, AnImpatientFingerDoesntBuyTheGiftOfAVipLevel) {
    g_GameData.set("BaseInfo", {{"VipLevel", 3}});
    g_GameData.set("VipInfo", Value::parse(R"({"VipGift":[{"Level":3,"State":1,"SaleDiamond":180}]})"));
    showVipLevelUpWnd();
    pass(0.5);
    auto& button = see<Node>("finish");
    // The place is worked out beforehand because the button goes with its window, while the finger
    // keeps hitting the same spot.
    Point at = button.toWorld({button.width / 2, button.height / 2});
    // The first tap leads on to the Vip window and the later ones, 0.3 seconds apart, fall on
    // whatever stands there. None of them may send a purchase.
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "Vip");
    EXPECT_EQ(sent(MSG_ID::WS_Vip_VipGiftBuy_Req), "");
}
