/*
 * Plays the hero windows from a player's side: the list, the detail window with its tabs,
 * equipment, growth, bonds, the picker and the handbook. Typically a test writes the server's
 * records first, through kept(), info(), have() and wear(); open() then logs in, which hands them
 * to the client, and shows a hero. Taps and holds go through the stage, and the outcome is read in
 * two places, from the nodes on show and from the player the server keeps. A change made at the
 * server after open() stays unknown to the window until another login.
 */
#include "base/Store.h"
#include "engine/EditBox.h"
#include "engine/Rich.h"
#include "features/bag/bag.h"
#include "features/equip/equip.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "server/heroes/heroes.h"
#include "support/played.h"
#include <algorithm>
#include <fmt/core.h>
#include <set>

using Type = ECommonAwardType;
using Tab = EHeroDetailTab;
constexpr int caocao = 1001, dianwei = 1002, guojia = 1003, wangyi = 1019, guanyu = 2002, pill = 2020301, skillBook = 2040201;

// Starts from one hero, empty bags and no money, so a test can state exact amounts. Player level
// 80 opens all eight tabs of the detail window; tests of locks lower it.
struct HeroWindows : Played {
    HeroWindows() {
        player->data["BaseInfo"].set("Level", 80);
        player->data.set("BagItemList", Value::list());
        player->data.set("BagEquipList", Value::list());
        player->gain({Type::Hero, caocao, 1});
        have(Type::Gold, 0, 0);
        have(Type::Diamond, 0, 0);
        have(Type::Soul, 0, 0);
    }
    Value kept(int hero = caocao) { return player->hero(hero); }  // by the server
    // Refers to the live record, so set() on it changes the hero at the server, though not yet in
    // the client.
    Value info(int hero = caocao) { return kept(hero)["HeroBaseInfo"]; }
    // Brings the stock to exactly count: with 5 held, count 3 gives more = -2 and pays 2 away,
    // count 8 gains 3. The client learns of it with the next login.
    void have(int type, int id, int count) {
        int more = count - player->count({type, id});
        if (more >= 0) player->gain({type, id, more});
        else player->pay({type, id, -more});
    }
    // gain() puts the new piece at the end of BagEquipList, from where it moves to the hero under
    // the slot its subType names. The slot must be empty, as nothing here takes off a piece that
    // is already worn.
    void wear(int hero, int piece) {
        player->gain({Type::Item, piece, 1});
        Value bag = player->data["BagEquipList"], equip = bag[bag.size() - 1];
        bag.remove(bag.size() - 1);
        kept(hero)["EquipList"].add({{"EEquipType", qoItemTable[piece].subType}, {"Equip", equip}});
    }
    // The login has to come first: the hero is looked up among the client's data, which would
    // otherwise be from before the test's changes.
    void open(Tab tab = Tab::Detail, int hero = caocao) {
        login();
        showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(hero), {}, EHeroTabType::UnUse, tab);
        pass(0.3);
    }
    // Keeps a finger on the middle of a button and runs meanwhile before it lifts, so a test can
    // look at a preview or bring down a second finger with another number. The point is taken
    // once, at the start: the lift lands there even if the window has changed by then.
    void hold(std::string_view path, double seconds, const Function<void()>& meanwhile = {}, int finger = 0) {
        Node& button = see<Node>(path);
        Point at = button.toWorld({button.width / 2, button.height / 2});
        stage.press(finger, at);
        pass(seconds);
        if (meanwhile) meanwhile();
        stage.lift(finger, at);
        pass(0.3);
    }
    bool shown(std::string_view path) { return see<Node>(path).shown(); }
    std::string front() const { return frontWindow() ? frontWindow()->name : ""; }
    std::string asked() { return front() == "MessageBox" ? text("text") : ""; }
    Value request() const { return Value::parse(sent())["Msg"]; }
    void back() {
        frontWindow()->onBack();
        pass(0.3);
    }
};

// ---- The list

TEST_F(HeroWindows, ListFiltersByKingdomAndItsCardsLeadToHeroesWhomTheArrowsStepThrough) {
    player->gain({{Type::Hero, wangyi, 1}, {Type::Hero, guanyu, 1}});
    login();
    kHeroHandler->isNewHero[caocao] = true;
    showHeroListWnd();
    tap("sub2");
    tap("tab3");
    ASSERT_EQ(see<Rows>("heroes").count(), 2);
    EXPECT_TRUE(shown("new3"));
    tap("heroes/0/btnTouch");
    ASSERT_EQ(front(), "HeroDetail");
    EXPECT_EQ(text("layerAvatar/name"), "曹操");
    tap("tab8");
    tap("btnLeft");  // around the end, to one who can have no partners
    EXPECT_EQ(text("layerAvatar/name"), "王异");
    EXPECT_FALSE(shown("tab8"));
    EXPECT_TRUE(shown("page1"));
    tap("btnRight");
    EXPECT_EQ(text("layerAvatar/name"), "曹操");
    tap("close");
    EXPECT_FALSE(shown("new3"));
    tap("close");
    showHeroListWnd();
    EXPECT_TRUE(see<Button>("tab1").selected && see<Button>("sub1").selected);
}

TEST_F(HeroWindows, TheArrowsComeToEveryHeroWhileOneAfterTheOtherGrows) {
    player->gain({{Type::Hero, dianwei, 1}, {Type::Hero, guojia, 1}, {Type::Item, pill, 100}});
    login();
    showHeroListWnd();
    tap("tab3");
    tap("heroes/0/btnTouch");
    std::set<std::string> seen{text("layerAvatar/name")};
    tap("btnRight");
    seen.insert(text("layerAvatar/name"));
    // Growing changes the order of strength. Suppose the list is A, B, C and B becomes the
    // strongest: sorted anew it is B, A, C, and the arrow from B would lead back to A and never to
    // C. Three different names prove that the order holds while the window is open.
    tap("layerBase/btnAddExp");
    tap("btnFast");
    tap("right");  // from now on he is the strongest, and the first in the list
    pass(1.5);
    tap("close");
    tap("btnRight");
    seen.insert(text("layerAvatar/name"));
    EXPECT_EQ(seen.size(), 3u);
}

TEST_F(HeroWindows, AHeroIsNewUntilHeHasBeenSeenOrServes) {
    info().set("Level", 9);  // so he can learn
    player->own("Formation").set("Layout", Value::list({caocao, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    player->gain({{Type::Hero, wangyi, 1}, {Type::Hero, guanyu, 1}});
    login();
    // All three are marked new. Guan Yu's mark goes as he is shown and Cao Cao's does not count
    // because he stands in the formation, so Wang Yi alone keeps new3 lit until that hero is shown
    // too.
    for (int hero : {caocao, wangyi, guanyu}) kHeroHandler->isNewHero[hero] = true;
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(guanyu));  // as the tutorial does
    tap("close");
    showHeroListWnd();
    EXPECT_TRUE(shown("dot1"));
    EXPECT_TRUE(shown("new3"));
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(wangyi));
    tap("close");
    EXPECT_FALSE(shown("new3"));
}

TEST_F(HeroWindows, ALineupWithSupportersShowsThatItGoesOn) {
    Value cells = Value::list();
    for (int hero : {caocao, dianwei, guojia, wangyi, guanyu, 0, 0, 0, 0, 2001, 2003, 2004}) {
        if (hero) player->gain({Type::Hero, hero, 1});
        cells.add(hero);
    }
    player->own("Formation").set("Layout", cells);
    login();
    showHeroListWnd();
    pass(0.5);
    ASSERT_EQ(see<Rows>("lineup").count(), 8);
    Node &list = see<Node>("lineup"), &sixth = see<Node>("lineup/5/btnTouch");
    // At least 40 units of the sixth must be inside the right edge of the list, a sign that there
    // is more to scroll to.
    EXPECT_LT(sixth.toWorld({0, 0}).x + 40, list.toWorld({list.width, 0}).x);
}

TEST_F(HeroWindows, FragmentCardsShowHowFarAHeroIs) {
    int needed = int(qoHeroTable.getHeroStarUpNeedFrag(guanyu, qoHeroTable[guanyu].star));
    // Guan Yu has just enough fragments and Dian Wei one, so the complete set comes first. Cao
    // Cao's 999 must not push in front of them, since he is already owned.
    player->gain({{Type::HeroFrag, guanyu, needed}, {Type::HeroFrag, dianwei, 1}, {Type::HeroFrag, caocao, 999}});
    login();
    showHeroListWnd();
    tap("tab4");
    EXPECT_TRUE(shown("dot4"));
    EXPECT_EQ(text("fragments/0/count"), std::to_string(needed) + "/" + std::to_string(needed));
    EXPECT_TRUE(shown("fragments/0/compose"));
    EXPECT_FALSE(shown("fragments/1/compose"));
    tap("fragments/1/btnTouch");
    EXPECT_TRUE(front().starts_with("GetWay")) << front();
}

TEST_F(HeroWindows, WhoHasAllHeroesOfAKingdomIsNotToldThatHeHasNone) {
    for (auto& hero : qoHeroTable)
        if (hero.country == ECountryType::Wei && hero.preShow > 0) player->gain({Type::Hero, hero.id, 1});
    login();
    showHeroListWnd();
    tap("sub2");
    tap("tab4");
    EXPECT_TRUE(shown("nobody"));
    EXPECT_EQ(text("why"), "此类武将已尽归帐下");
    tap("tab2");
    EXPECT_EQ(text("why"), "帐下暂无此类武将");
}

// ---- The frame

TEST_F(HeroWindows, TabsEndWithTheFirstLockedOneAndAreNewUntilSeen) {
    // Whether tab 5 has been seen is kept in the client's config under the player's id, not by the
    // server, so the test sets it before new5 is checked.
    qoGameCore::setConfigValue("HeroGuide" + std::to_string(player->id()) + "_5", "");
    // Pairs of player level and tabs shown, the last of which is still locked except at 80. At
    // level 10 five tabs show and tapping the fifth opens another window; going back must lead to
    // page 1 and not to the locked page.
    for (auto [level, tabs] : {std::pair(10, 5), {18, 6}, {30, 7}, {80, 8}}) {
        player->data["BaseInfo"].set("Level", level);
        open();
        for (int tab = 1; tab <= 8; tab++) EXPECT_EQ(shown("tab" + std::to_string(tab)), tab <= tabs) << level << " " << tab;
        EXPECT_EQ(shown("new5"), level > 10);
        if (tabs == 8) break;
        tap("tab" + std::to_string(tabs));
        EXPECT_NE(front(), "HeroDetail");
        back();
        EXPECT_TRUE(shown("page1"));
    }
    tap("tab5");
    tap("close");
    // Tab 0 opens the tab he used last, here the fifth.
    open(0);
    EXPECT_TRUE(shown("page5"));
    EXPECT_FALSE(shown("new5"));
}

TEST_F(HeroWindows, ChangesOfMoreThanFiveFloatButNotThoseOfAnotherHero) {
    auto with = [](int hero, int hp, int attack, int magic, int defence) {
        return Value{{"HeroBaseInfo", {{"TemplateId", hero}}},
                     {"HeroAttr",
                      Value::list({attrEntry(1, hp), attrEntry(4, hp), attrEntry(5, attack), attrEntry(6, defence), attrEntry(7, magic)})}};
    };
    // Replaces the client's own list, without server or login, and shows the hero afresh, which is
    // when the window compares him with what it showed before.
    auto show = [](const Value& hero) {
        g_GameData.set("HeroList", Value::list({hero}));
        showHeroDetailWnd(hero);
    };
    show(with(dianwei, 0, 0, 0, 0));
    show(with(caocao, 100, 100, 100, 100));
    pass(0.6);
    EXPECT_EQ(text("change1"), "");
    // Against 100 each: 106 is +6 and floats, 105 is only +5 and doesn't, 80 is -20 and does. The
    // +800 of magic isn't told for Cao Cao, so change3 stays empty.
    show(with(caocao, 106, 105, 900, 80));
    pass(0.6);
    EXPECT_EQ(text("change1"), "血量 +6");
    EXPECT_EQ(text("change2"), "物防-20");
    EXPECT_EQ(text("change3"), "");
}

TEST_F(HeroWindows, WhatAStarGivesFloatsOnceItsCelebrationIsLeft) {
    have(Type::HeroFrag, caocao, int(qoHeroTable.getHeroStarUpNeedFrag(caocao, 2)));
    have(Type::Soul, 0, 500);
    info().set("Level", 60);
    open(Tab::StarUp);
    tap("btnStarUp");
    // Were the text started at once, it would float behind the celebration during these 4 s and
    // nobody could read it; it must wait until back().
    pass(4);
    ASSERT_EQ(front(), "ShowHeroStarUp");
    back();
    EXPECT_TRUE(until([this] { return see<Node>("change1").alpha > 0.9f; }, 2));
    EXPECT_TRUE(text("change1").starts_with("血量 +"));
}

TEST_F(HeroWindows, AttributesTellWhatTrainingAndPartnersAdd) {
    // HeroAttr holds totals multiplied by Factor. 540 / 4 = 135, of which training gives 20 and
    // partners 15, hence 100 +35; 160 / 4 = 40 has no such part; 1001 / 4 is shown as 250.
    Value hero = Value::parse(R"({"HeroBaseInfo":{"TemplateId":1003},"Factor":4,"HeroAttr":[[1,1,540],[2,1,160],[7,1,1001]],
        "WashInfo":{"MAttr":[[1,1,20]]},"PartnerInfo":{"PartnerAttr":[[1,1,15]]}})");
    showHeroDetailWnd(hero);
    EXPECT_EQ(text("bases/0/value"), "100 +35");
    EXPECT_EQ(text("bases/1/value"), "40");
    EXPECT_EQ(text("page1/attrs/0/name"), "法攻");
    EXPECT_EQ(text("page1/attrs/0/value"), "250");
}

TEST_F(HeroWindows, AStandingHeroIsNotDisturbedByBeingShownAgain) {
    auto avatar = make<qoHeroAvatar>();
    avatar->refresh(caocao);
    avatar->anim->play("phyattack");
    avatar->refresh(caocao);
    avatar->refresh(caocao, 0);
    EXPECT_EQ(avatar->anim->playing(), "phyattack");
    avatar->refresh(dianwei, 0);
    EXPECT_EQ(avatar->anim->playing(), "idle");
}

// ---- Equipment

TEST_F(HeroWindows, AWornPieceIsUpgradedAndTakenOff) {
    wear(caocao, 1010101);
    kept()["EquipList"][0]["Equip"].set("Level", 78);
    // A piece may rise to the player's level, 80. From 78 that takes two steps, and costValue is
    // looked up by the level each step starts from, so rows 78 and 79 add up.
    int gold = qoEquipUpgradeTable[78].costValue[EItemQuality::Black] + qoEquipUpgradeTable[79].costValue[EItemQuality::Black];
    have(Type::Gold, 0, gold - 1);
    open();
    tap("btnAuto");
    EXPECT_EQ(asked(), "升级全身装备需要" + std::to_string(gold) + "金币，是否用现有的金币尽量升级？");
    tap("left");
    have(Type::Gold, 0, gold);
    open();
    EXPECT_TRUE(shown("equipWeapon/arrow"));
    tap("btnAuto");
    EXPECT_EQ(asked(), "确定花费" + std::to_string(gold) + "金币升级全身装备吗？");
    tap("right");
    EXPECT_EQ(player->count({Type::Gold}), 0);
    EXPECT_FALSE(shown("equipWeapon/arrow"));
    EXPECT_EQ(see<Node>("btnAuto").grey, Node::Yes);
    tap("btnAuto");
    EXPECT_EQ(said(), "没有可升级的装备");
    tap("equipWeapon/btnFrame");
    tap("btnUnload");
    EXPECT_EQ(player->data["BagEquipList"].size(), 1);
    EXPECT_TRUE(shown("equipWeapon/plus") && shown("equipWeapon/dot"));
    EXPECT_FALSE(shown("equipArmor/plus"));
}

TEST_F(HeroWindows, GoldThatIsTooLittleForTheLowestPieceRaisesTheOthers) {
    wear(caocao, 1010101);
    wear(caocao, 1010301);
    auto levelOf = [&](int slot) { return kept()["EquipList"][slot]["Equip"]["Level"].num(); };
    // The pieces start at 78 and 79, and the gold is the price of the second one's step to 80. The
    // automatic upgrade can't pay for the lowest piece and has to go on to the next instead of
    // stopping.
    for (int slot : {0, 1}) kept()["EquipList"][slot]["Equip"].set("Level", 78 + slot);
    int price = equipUpgradeCost(1010301, 79, 80);
    have(Type::Gold, 0, price);
    open();
    tap("btnAuto");
    tap("right");
    EXPECT_EQ(levelOf(0), 78);
    EXPECT_EQ(levelOf(1), 80);
    EXPECT_EQ(player->count({Type::Gold}), 0);
    EXPECT_EQ(see<Node>("btnAuto").grey, Node::Yes);
    tap("btnAuto");
    EXPECT_EQ(said(), "金币不足");
}

TEST_F(HeroWindows, TwoHeroesSwapWhatBothMayWear) {
    // Looks for a weapon whose heroTypeList is just type 1, which Guo Jia can't wear. It keeps
    // slot 0 closed, so of six slots only slot 3, with a piece for both, can be swapped.
    auto onlyForStrength = std::ranges::find_if(qoItemTable, [](auto& item) {
        return item.subType == EEquipType::Weapon && item.heroTypeList == std::vector{1};
    });
    ASSERT_NE(onlyForStrength, qoItemTable.end());
    player->gain({Type::Hero, guojia, 1});
    wear(caocao, onlyForStrength->id);
    wear(caocao, 1010401);
    open();
    tap("btnSwapAllequip");
    tap("tab3");
    ASSERT_EQ(text("heroes/0/name"), "郭嘉");
    tap("heroes/0/btnTouch");
    for (int slot = 0; slot < 6; slot++) EXPECT_EQ(see<Button>("slots/" + std::to_string(slot) + "/btnSwap").enabled, slot == 3) << slot;
    tap("slots/3/btnSwap");
    EXPECT_EQ(kept(guojia)["EquipList"].size(), 1);
    EXPECT_EQ(text("slots/3/leftName"), "空");
    tap("close");
    EXPECT_EQ(front(), "HeroDetail");
}

TEST_F(HeroWindows, ADoubleClickSwapsOnce) {
    player->gain({Type::Hero, guojia, 1});
    wear(caocao, 1010401);
    login();
    showHeroSwapWnd(kHeroHandler->getHeroByTemplateId(guojia), kHeroHandler->getHeroByTemplateId(caocao));
    // Swapping twice would put the piece back, so the wearer named here shows that one click
    // counted. The first round moves it to Guo Jia, the second back to Cao Cao. The global tap and
    // the explicit pass() keep the clicks 0.1 s apart.
    for (auto [button, wearer] : {std::pair("btnSwapAll", guojia), {"slots/3/btnSwap", caocao}}) {
        pass(0.5);
        ::tap(button);
        pass(0.1);
        ::tap(button);
        pass(0.3);
        EXPECT_EQ(kept(wearer)["EquipList"].size(), 1) << button;
    }
}

TEST_F(HeroWindows, WhoHasNothingToSwapIsTold) {
    player->gain({Type::Hero, guojia, 1});
    login();
    showHeroSwapWnd(kHeroHandler->getHeroByTemplateId(guojia), kHeroHandler->getHeroByTemplateId(caocao));
    tap("btnSwapAll");
    EXPECT_TRUE(said().starts_with("双方没有可以互换的装备")) << said();
    EXPECT_EQ(see<Node>("btnSwapAll").grey, Node::Yes);
}

// ---- Growing

TEST_F(HeroWindows, AFingerOnAPillCountsUntilThereAreNoMore) {
    // 41 pills: the tap sends 1, the hold counts the other 40 and is sent as one request when the
    // finger lifts. said() and the preview must be read before that, while the finger is still
    // down.
    have(Type::Item, pill, 41);
    open();
    tap("btnAddExp");
    tap("pills/0/btnFrame");
    EXPECT_EQ(request()["Count"].num(), 1);
    std::string previewed;
    hold("pills/0/btnFrame", 1.5, [&] {
        EXPECT_EQ(said(), "此经验药已用完");
        previewed = text("level");
    });
    EXPECT_EQ(request()["Count"].num(), 40);
    EXPECT_EQ(info()["Level"].text(), previewed);
    tap("btnFast");
    EXPECT_EQ(said(), "经验药已用完");
}

TEST_F(HeroWindows, WhatAFingerCountsIsItsOwn) {
    constexpr int dearPill = 2050301;
    have(Type::Item, pill, 40);
    have(Type::Item, dearPill, 40);
    have(Type::Item, skillBook, 90);
    player->gain({Type::Hero, dianwei, 1});
    for (int hero : {caocao, dianwei}) info(hero).set("Level", 20);
    open();
    tap("btnAddExp");
    // Finger 0 rests on the dear pill while finger 1 presses another. The second press must not be
    // counted, nor may its lifting change what the first is counting.
    hold("pills/3/btnFrame", 0.1, [this] { hold("pills/0/btnFrame", 1, {}, 1); });
    EXPECT_LT(player->count({Type::Item, dearPill}), 40);
    EXPECT_EQ(player->count({Type::Item, pill}), 40);
    back();

    open(Tab::Skill);
    // The arrow is pressed while the other finger still counts for Cao Cao; the levels must go to
    // him and not to Dian Wei.
    hold("skills/0/btnAddUp", 1.5, [this] { hold("btnRight", 0.1, {}, 1); });
    EXPECT_GT(kept()["SkillList"][0]["Level"].num(), 2);
    EXPECT_EQ(kept(dianwei)["SkillList"][0]["Level"].num(), 1);
}

TEST_F(HeroWindows, PillsStopAtThePlayersLevel) {
    player->data["BaseInfo"].set("Level", 12);
    have(Type::Item, pill, 900);
    open();
    tap("btnAddExp");
    hold("pills/0/btnFrame", 3);
    EXPECT_EQ(info()["Level"].num(), 12);
    EXPECT_LT(request()["Count"].num(), 100);
    size_t before = wire->sent.size();
    tap("pills/0/btnFrame");
    EXPECT_EQ(said(), "角色等级不能超过玩家等级");
    EXPECT_EQ(wire->sent.size(), before);
}

TEST_F(HeroWindows, WhatIsCountedBeyondThePlayersLevelIsHisToo) {
    constexpr int dearPill = 2050301, many = 3000;
    player->data["BaseInfo"].set("Level", 90);
    info().set("Level", 60);
    have(Type::Item, dearPill, many);
    open();
    tap("btnAddExp");
    float previewed = 0;
    // The last pill may carry him beyond level 90. What is over stays in the bar, and the preview
    // must be exactly what the server's answer then shows; the pills gone must equal the Count
    // requested.
    hold("pills/3/btnFrame", 4, [&] { previewed = see<Bar>("bar").filled; });
    EXPECT_EQ(info()["Level"].num(), 90);
    EXPECT_GT(previewed, 0.05f);
    EXPECT_EQ(see<Bar>("bar").filled, previewed);
    EXPECT_EQ(many - player->count({Type::Item, dearPill}), request()["Count"].num());
}

TEST_F(HeroWindows, AFingerOnASkillSpendsPointsAndThenBooksAsTheServerWill) {
    info().set("Level", 60);
    // Three points and one book: the tap spends a point, the hold the other two and then the book.
    // The client counts ahead on its own, so its level and points are compared with the server's
    // after the lift.
    kept()["HeroSubInfo"].set("SkillPoint", 3);
    have(Type::Item, skillBook, 1);
    open(Tab::Skill);
    tap("skills/0/btnAddUp");
    EXPECT_EQ(text("skills/0/level"), "2");
    std::string level, points;
    hold("skills/0/btnAddUp", 5, [&] {
        level = text("skills/0/level");
        points = text("skillPoint");
    });
    EXPECT_EQ(kept()["SkillList"][0]["Level"].text(), level);
    EXPECT_EQ(kept()["HeroSubInfo"]["SkillPoint"].text(), points);
    EXPECT_EQ(text("bookPoint"), "0");
    size_t before = wire->sent.size();
    tap("skills/0/btnAddUp");
    EXPECT_EQ(said(), "角色技能点不足");
    EXPECT_EQ(wire->sent.size(), before);
    EXPECT_TRUE(text("skills/4/need").ends_with("品质解锁"));
}

TEST_F(HeroWindows, AHintHangsAboveItsButtonForThreeSeconds) {
    auto isAbove = [this](std::string_view path) {
        constexpr float bobbing = 5;
        Node& button = see<Node>(path);
        return see<Node>("popTip").toWorld({0, 0}).y > button.toWorld({0, button.height}).y - bobbing;
    };
    info().set("Level", 20);
    open(Tab::Skill);
    EXPECT_TRUE(isAbove("skills/0/btnAddUp"));
    pass(3.2);
    EXPECT_FALSE(findNode(frontWindow(), "popTip"));
    tap("btnAddExp");
    EXPECT_TRUE(isAbove("pills/0/btnFrame"));
}

TEST_F(HeroWindows, AWindowBehindDoesntTakeTheHintAway) {
    info().set("Level", 20);
    open(Tab::Skill);
    tap("btnAddExp");
    pass(1.5);
    EXPECT_TRUE(findNode(frontWindow(), "popTip"));
    goBack();
    // By now more than 3 s have passed since the first window opened: 0.3 in open(), then 1.5
    // twice. Had its hint been timed while covered, it would be gone.
    pass(1.5);
    EXPECT_TRUE(findNode(frontWindow(), "popTip"));  // its own has its time afterwards
}

TEST_F(HeroWindows, TheCardOfASkillTellsTheNextLevelOnlyOfOneThatIsLearnt) {
    open(Tab::Skill);
    EXPECT_EQ(text("skills/1/need"), "(需要角色2级)");
    tap("skills/1/about");
    EXPECT_EQ(text("nowTitle"), "当前效果");
    EXPECT_TRUE(shown("next"));
    tap("card");
    EXPECT_EQ(front(), "HeroDetail");
    showHeroGetWay(guanyu);
    pass(0.3);
    // Guan Yu isn't owned, so his skill has no current level to tell and no next one. This card
    // shows only as long as the finger is down, hence the checks inside the hold.
    hold("skill2", 0.5, [this] {
        EXPECT_EQ(text("nowTitle"), "技能效果");
        EXPECT_FALSE(shown("next"));
    });
    EXPECT_EQ(front(), "GetWayNewHero");
}

TEST_F(HeroWindows, QualityAsksForMaterialsThenGold) {
    // Each try removes one obstacle: no materials leads to another window, all materials but one
    // coin too few is refused in words, and the exact sum succeeds.
    auto& step = qoHeroQualityUpgradeTable.at(qoHeroTable[caocao].qualityUpId, 1);
    open(Tab::Phase);
    EXPECT_EQ(text("nextName"), "曹操+1");
    EXPECT_EQ(see<Digits>("page3/costs/0/need").strip, "font/rank_num_red.png");
    tap("btnAdvance");
    EXPECT_NE(front(), "HeroDetail");
    back();
    player->gain(step.item);
    have(Type::Gold, 0, step.gold - 1);
    open(Tab::Phase);
    tap("btnAdvance");
    EXPECT_EQ(said(), "金币不足");
    have(Type::Gold, 0, step.gold);
    open(Tab::Phase);
    EXPECT_TRUE(shown("dot3"));
    tap("btnAdvance");
    EXPECT_EQ(front(), "ShowHeroStarUp");
    back();
    EXPECT_EQ(text("lbLimitLevel"), "需要角色3级");
    EXPECT_FALSE(shown("btnAdvance"));
}

TEST_F(HeroWindows, AnOpenHeroFollowsMoneyAndEquipment) {
    auto& step = qoHeroQualityUpgradeTable.at(qoHeroTable[caocao].qualityUpId, 1);
    player->gain(step.item);
    open(Tab::Phase);
    EXPECT_FALSE(shown("dot3") || shown("equipWeapon/plus"));
    have(Type::Gold, 0, step.gold);
    player->gain({Type::Item, qoFateTable.getHeroFateRecord(caocao, EEquipType::Weapon).front()->fateCondition[0], 1});
    login();
    pass(1.1);
    EXPECT_TRUE(shown("dot3") && shown("equipWeapon/plus"));
    // The rows of costs list the materials first and gold after them, so gold has the index
    // step.item.size().
    EXPECT_NE(see<Digits>("page3/costs/" + std::to_string(step.item.size()) + "/need").strip, "font/rank_num_red.png");
}

TEST_F(HeroWindows, TheLastStarLeadsToTheTemple) {
    info().set("Star", 7);
    have(Type::HeroFrag, caocao, int(qoHeroTable.getHeroStarUpNeedFrag(caocao, 8)));
    open(Tab::StarUp);
    tap("btnStarUp");
    EXPECT_EQ(said(), "玉魂不足");
    have(Type::Soul, 0, 200000);
    open(Tab::StarUp);
    tap("btnStarUp");
    back();
    EXPECT_EQ(text("nowStar"), "8");
    EXPECT_TRUE(shown("btnTemple"));
    EXPECT_FALSE(shown("btnStarUp"));
}

TEST_F(HeroWindows, AwakeningTakesTheStonesOfAllHisStars) {
    constexpr int zhangliao = 1011;
    player->gain({Type::Hero, zhangliao, 1});
    open();
    tap("btnAwake");
    EXPECT_EQ(said(), "此武将尚未开放觉醒");
    info(zhangliao).set("Star", 2);
    open(Tab::StarUp, zhangliao);
    EXPECT_EQ(see<Node>("btnAwake").grey, Node::Yes);
    tap("btnAwake");
    EXPECT_EQ(said(), "只有不低于3星的武将可以觉醒");
    info(zhangliao).set("Star", 3);
    have(Type::Item, 2050901, 40);
    have(Type::Item, 2060912, 8);
    open(Tab::StarUp, zhangliao);
    tap("btnAwake");
    EXPECT_EQ(see<Digits>("costs/0/need").text, "40/40");
    EXPECT_EQ(see<Digits>("costs/1/need").text, "8/8");
    tap("btnAwake");
    ASSERT_EQ(front(), "ShowHeroAwake");
    g_Scene->top()->hide(false);
    EXPECT_EQ(text("layerAvatar/name"), "真·张辽");
    EXPECT_EQ(see<Node>("page4/costs").children().size(), 4u);
    tap("btnAwake");
    EXPECT_EQ(said(), "该武将已觉醒");

    // Fragments and jade are plentiful and the stones were used up by the awakening, so they alone
    // can hold the next star back.
    have(Type::HeroFrag, zhangliao, 1000);
    have(Type::Soul, 0, 1000000);
    open(Tab::StarUp, zhangliao);
    tap("btnStarUp");
    EXPECT_EQ(front(), "GetWay") << "of the stones that his next star takes too";
}

TEST_F(HeroWindows, TrainingInOneGoSaysWhatItWillCost) {
    player->gain({Type::Hero, wangyi, 1});
    kept(wangyi)["WashInfo"].set("MAttr", Value::list({attrEntry(1, 10), attrEntry(2, 30), attrEntry(3, 0)}));
    open(Tab::XiLian, wangyi);
    EXPECT_EQ(text("trained/0/points"), "10/60");
    tap("btnSelect");
    EXPECT_EQ(text("cost1"), "40");
    EXPECT_EQ(text("cost2"), "220");
    // Training for diamonds goes in steps of 20. 19 don't pay for one, so no question comes; 110
    // pay for 5 and the question names 100 of the 220 needed; 220 pay for all 11.
    struct {
        int diamonds;
        const char* question;
    } cases[] = {{19, ""}, {110, "钻石数量不足220个，是否花费100个钻石进行一键修炼！"}, {220, "是否花费220钻石进行一键修炼！"}};
    for (auto [diamonds, question] : cases) {
        have(Type::Diamond, 0, diamonds);
        open(Tab::XiLian, wangyi);
        tap("btnXiulian2");
        EXPECT_EQ(asked(), question);
        if (*question) tap("left");
    }
    EXPECT_TRUE(wire->sent.empty());
    // The 40 are what cost1 quoted, enough to bring the training to the cap of 60; then layerTupo
    // appears, and the breakthrough raises the cap to 120.
    have(Type::Item, qoItemTable.getHeroXilianItems()->id, 40);
    have(Type::Item, qoItemTable.getHeroTupoItems()->id, 1);
    open(Tab::XiLian, wangyi);
    tap("btnXiulian1");
    ASSERT_TRUE(shown("layerTupo"));
    EXPECT_EQ(text("caps/0/next"), "120");
    tap("btnTupo");
    EXPECT_EQ(text("trained/0/points"), "60/120");
}

TEST_F(HeroWindows, TrainingTellsHisAttributesAndHisLastStage) {
    player->gain({Type::Hero, wangyi, 1});
    info(wangyi).set("Level", 80);
    kept(wangyi)["WashInfo"].set("MAttr", Value::list({attrEntry(1, 27), attrEntry(2, 0), attrEntry(3, 0)}));
    open(Tab::Detail, wangyi);
    std::string force = text("bases/0/value");
    ASSERT_TRUE(force.ends_with(" +27")) << force;
    tap("tab6");
    // The base line reads like "100 +27"; stoi stops at the space and gives 100, so tab 6 must
    // show the sum, 127.
    EXPECT_EQ(text("trained/0/value"), std::to_string(std::stoi(force) + 27));
    EXPECT_EQ(text("highest"), fmt::format("(最高可升至{}级)", qoHeroTable[wangyi].tupo));
}

TEST_F(HeroWindows, SomeTapsThatDressHimDoNotTrainHimForDiamonds) {
    player->gain({Type::Item, 1010101, 1});
    have(Type::Diamond, 0, 100);
    open(Tab::XiLian);
    pass(0.3);
    Box train = onStage(see<Node>("btnXiulian2"));
    showEquipSelectWnd(caocao, EEquipType::Weapon);
    pass(0.6);
    Box wear = onStage(see<Node>("btnWear"));
    ASSERT_TRUE(train.meets(wear));
    // The corner of the area where both buttons overlap, 10 units inside it, so one point hits
    // btnWear first and btnXiulian2 once the upper window has closed.
    Point at{std::max(train.x, wear.x) + 10, std::max(train.y, wear.y) + 10};
    // The first tap dresses him and closes the window; the next two fall on the training button
    // and must not pay. After 0.6 s without a tap the button works.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "HeroDetail");
    EXPECT_EQ(player->count({Type::Diamond}), 100);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_LT(player->count({Type::Diamond}), 100);
}

TEST_F(HeroWindows, WhoeverComesFromATabToTrainHimPaysForEachOfHisQuickTaps) {
    have(Type::Diamond, 0, 5000);
    open();
    pass(0.5);
    ::tap("tab6");
    pass(0.1);
    Box train = onStage(see<Node>("btnXiulian2"));
    std::vector<int> costs;
    // Changing tabs stays within one window, so here no tap may be swallowed: six taps 0.1 s apart
    // each have to cost the same as the first, and the last check rules out that all cost nothing.
    for (int i = 0; i < 6; i++) {
        int before = player->count({Type::Diamond});
        stage.tap({train.x + train.width / 2, train.y + train.height / 2});
        pass(0.1);
        costs.push_back(before - player->count({Type::Diamond}));
    }
    EXPECT_EQ(costs, std::vector(6, costs[0]));
    EXPECT_GT(costs[0], 0);
}

TEST_F(HeroWindows, StudyGoesOnUntilTrainingLagsBehind) {
    auto& lesson = qoHeroKnowledgeTable.at(qoHeroTable[caocao].knowledgeId, 0);
    // Twice the materials and gold of the first lesson pay for two. The first brings 500 of 1000
    // points, the second the rest, and then the next stage waits for the training to reach 2.
    player->gain(lesson.item);
    player->gain(lesson.item);
    have(Type::Gold, 0, 2 * lesson.gold);
    open(Tab::Knowledge);
    EXPECT_EQ(text("page7/attrs/0/gain"), "+100");
    tap("btnStudy");
    EXPECT_EQ(text("page7/points"), "先攻：500/1000");
    tap("btnStudy");
    EXPECT_EQ(text("page7/limit"), "需要武将修炼突破至2级");
    EXPECT_FALSE(shown("btnStudy"));
}

TEST_F(HeroWindows, DessertsAreFedOneByOne) {
    have(Type::Item, 2020801, 1);
    open();
    tap("btnSatisfy");
    tap("desserts/0/btnFrame");
    EXPECT_EQ(text("satisfy"), std::to_string(qoItemTable[2020801].virtualValue));
    tap("desserts/0/btnFrame");
    EXPECT_EQ(said(), "已用完");
}

TEST_F(HeroWindows, DessertsFedAtOneTapLeaveWhatIsForStudying) {
    constexpr int Lamb = 2020801, Roast = 2030801;
    have(Type::Item, Lamb, 3);
    have(Type::Item, Roast, 2);
    open();
    tap("btnSatisfy");
    tap("btnFast");
    // Only the Lamb is fed at one tap. Roast is also of use for studying, so it stays, btnFast
    // turns grey although 2 are left, and each has to be given by hand.
    EXPECT_EQ(text("satisfy"), std::to_string(3 * qoItemTable[Lamb].virtualValue));
    EXPECT_EQ(player->count({Type::Item, Roast}), 2);
    EXPECT_EQ(see<Node>("btnFast").grey, Node::Yes);
    tap("btnFast");
    EXPECT_EQ(said(), "剩下的点心可用于研习学识，请逐个赠送");
    tap("desserts/1/btnFrame");
    EXPECT_EQ(player->count({Type::Item, Roast}), 1);
}

// ---- Bonds

TEST_F(HeroWindows, APartnerIsPickedServesAndLeaves) {
    player->gain({{Type::Hero, dianwei, 1}, {Type::Hero, wangyi, 1}});
    info().set("Level", 75);
    // A higher level puts Wang Yi before Dian Wei, who stays at his starting level.
    info(wangyi).set("Level", 50);
    open(Tab::Partner);
    EXPECT_EQ(text("page8/slots/1/lockText"), "80级解锁该栏位");
    tap("page8/slots/0/btnAdd");
    EXPECT_EQ(text("heroes/0/name"), "王异");  // the strongest, not the rarest
    EXPECT_EQ(text("heroes/1/name"), "典韦");
    tap("heroes/1/btnTouch");
    EXPECT_EQ(text("page8/slots/0/bonus"), "力量 +" + textOf(info(dianwei)["FV"].real() * 0.08));
    EXPECT_TRUE(shown("page8/slots/0/dot"));
    open(Tab::Partner, dianwei);
    EXPECT_EQ(text("page8/slots/2/lockText"), "已经是曹操的随从，不能再携带随从");
    open(Tab::Partner);
    tap("page8/slots/0/btnDown");
    EXPECT_TRUE(shown("page8/slots/0/btnAdd"));
}

TEST_F(HeroWindows, AChosenFateOfEquipmentComesFirstAndHoldsOnlyWhenWorn) {
    auto& sword = *qoFateTable.getHeroFateRecord(caocao, EEquipType::Weapon).front();
    player->gain({{Type::Hero, dianwei, 1}, {Type::Item, sword.fateCondition[0], 1}, {Type::Gold, 0, sword.changeGold}});
    info().set("Level", 60);
    open(Tab::Fate);
    EXPECT_TRUE(shown("fates/2/holds"));
    EXPECT_FALSE(shown("fates/3/holds"));
    tap("page5/slots/1/btnChoose");
    EXPECT_EQ(text("items/0/limit"), "角色达到70级解锁");
    back();
    tap("page5/slots/0/btnChoose");
    tap("items/0/btnChange");
    tap("right");
    EXPECT_TRUE(shown("items/0/used"));
    back();
    EXPECT_EQ(text("fates/0/name"), sword.fateName);
    EXPECT_NE(see<Rich>("fates/0/condition").shown.find("0x079300"), std::string::npos);
    // The sword is chosen but still in the bag, so its fate doesn't hold yet. Later, at level 1,
    // it doesn't hold although the sword is worn.
    EXPECT_FALSE(shown("fates/0/holds"));
    wear(caocao, sword.fateCondition[0]);
    open(Tab::Fate);
    EXPECT_TRUE(shown("fates/0/holds"));
    info().set("Level", 1);  // he has taught another
    open(Tab::Fate);
    EXPECT_FALSE(shown("fates/0/holds"));
}

// ---- The picker

TEST_F(HeroWindows, ThePickerRefusesWhomItsCallerCannotUse) {
    player->gain({Type::Hero, wangyi, 1});
    // The reset takes heroes from level 10: 9 is refused, 10 is accepted.
    info().set("Level", 9);
    info(wangyi).set("Level", 10);
    login();
    std::vector<int> picked;
    // Collects whomever the picker reports; a refused tap must not call it, so only Wang Yi is in
    // picked at the end.
    Picked keep{g_Scene.get(), [&](int hero) { picked.push_back(hero); }};
    auto last = [this] { return "heroes/" + std::to_string(see<Rows>("heroes").count() - 1) + "/btnTouch"; };
    showHeroSelect(keep);
    tap("tab3");
    tap("heroes/0/btnTouch");
    EXPECT_EQ(said(), "武将达到10级以上才可回炉");
    tap(last());
    showHeroSelectChuangong(keep, {caocao, firstHero});
    tap("tab3");
    tap("heroes/0/btnTouch");
    EXPECT_EQ(said(), "良将不可以进行传功操作");
    EXPECT_EQ(picked, std::vector{wangyi});
}

// ---- The handbook

TEST_F(HeroWindows, CollectingAKingdomPaysOnceAndLeadsToItsPreview) {
    for (int hero = 2001; hero <= 2009; hero++) player->gain({Type::Hero, hero, 1});
    login();
    showHandBoolListWnd();
    EXPECT_TRUE(shown("dot"));
    tap("btnHero");
    EXPECT_FALSE(shown("dot1") || shown("award1/btnAward"));
    EXPECT_TRUE(shown("dot2"));
    tap("tab2");
    EXPECT_FALSE(shown("award2/btnAward"));
    tap("award1/threshold");  // the number below the chest belongs to it
    EXPECT_EQ(player->count({Type::Diamond}), 200);
    showHeroHandbookWnd();
    tap("tab2");
    EXPECT_TRUE(shown("award1/claimed"));
    EXPECT_FALSE(shown("dot2") || shown("award1/btnAward"));
    // The second award can't be tapped, so the server is asked directly; at(0) also fails the test
    // if there is no answer.
    EXPECT_EQ(Value::parse(player->hear(MSG_ID::WS_TargetTask_Award_Req, {{"TaskId", 600202}}).at(0))["Msg"]["RetCode"].num(),
              EErrorCode::ConditionNotMet);
    showHandBoolListWnd();
    EXPECT_FALSE(shown("dot"));
    showHeroHandbookWnd();
    tap("tab2");
    tap("btnPreview");
    std::string first = text("name");
    tap("heroes/1/cell");
    EXPECT_NE(text("name"), first);
    EXPECT_TRUE(shown("heroes/1/mark") && !shown("heroes/0/mark"));
    showHeroPreview(ECountryType::Shu, caocao);
    tap("skill1");
    EXPECT_EQ(text("skillName"), qoHeroSkillTable[qoHeroTable[caocao].skillId[0]].name);
}

TEST_F(HeroWindows, WhoeverHasReadToTheEndSeesHisCommentAppear) {
    constexpr int ItsPlace = 3, Earlier = 8;  // behind the best liked
    player->data["BaseInfo"].set("VipLevel", 12);
    // Eight comments make the list long enough to scroll. Reading to the end takes index 3 out of
    // sight, so the list has to move back for his new comment.
    for (int i = 0; i < Earlier; i++)
        player->hear(MSG_ID::WS_HeroComment_AddComment_Req, {{"HeroTemplateId", caocao}, {"Content", "早年的评论"}});
    open();
    tap("btnComment");
    Rows& list = see<Rows>("comments");
    list.scrollTo(list.most());
    tap("btnComment");
    see<EditBox>("text").show("治世之能臣");
    tap("btnSend");
    Box own = onStage(*list[ItsPlace].root()), seen = onStage(list);
    EXPECT_EQ(list[ItsPlace].label("content")->text, "治世之能臣");
    EXPECT_TRUE(own.y >= seen.y - 1 && own.y + own.height <= seen.y + seen.height + 1) << own.y << " in " << seen.y;
}
