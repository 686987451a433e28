// What all windows share: tips, questions, the bar of currencies, figures and countdowns.
#include "base/clock.h"
#include "client/ui/MessageBox.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTimeLabel.h"
#include "client/ui/qoUIAnimation.h"
#include "client/ui/ui.h"
#include "engine/Painter.h"
#include "engine/Rich.h"
#include "features/battle/battle.h"
#include "features/guide/guide.h"
#include "features/items/items.h"
#include "features/items/qoItem.h"
#include "features/items/qoMoneyPanel.h"
#include "features/tips/tips.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroSkillTable.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/shop/qoShopTable.h"
#include "rules/shop/qoVipTable.h"
#include "support/Shaken.h"
#include "support/game.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <array>
#include <fmt/core.h>
#include <map>

// These tests open windows, tips and banners through the game's own calls, let time pass, and then
// read the node tree to see what the player would see. A tip is looked up among the shown windows
// of the overlay, while other windows are read as the front window or by name. Many tests first
// write g_GameData, and where a panel already stands they send the event that makes it read the
// data again. Time matters throughout: banners, counting figures, fresh questions and flying parts
// are checked at chosen moments of their course.
struct Interface : Game {
    // Gives an empty Ref when no tip is open, so the tests also use it to check that a tip has
    // gone.
    Ref<Node> inTip(const char* name) {
        for (auto* window : overlay().shown())
            if (window->name == "TipCommon") return findNode(window, name);
        return {};
    }
    // Needs an open tip, since the result of inTip is dereferenced unchecked. The text still holds
    // its colour marks, if it has any.
    std::string tipText() { return dynamic_cast<Rich&>(*inTip("text")).shown; }
};

TEST_F(Interface, ATipThatATapOpenedGoesWithTheNextTouch) {
    showAwardMuchWnd({{ECommonAwardType::Gold, 0, 5}, {ECommonAwardType::RoleExp, 0, 5}});
    tap("awards/0/award");
    EXPECT_EQ(tipText(), "有钱走遍天下，没钱寸步难行。");
    tap("awards/1/award");  // the same touch reaches the next cell
    EXPECT_NE(tipText().find("经验"), std::string::npos);
    // One tap has to take away both the tip and the window beneath it.
    tap("close");
    EXPECT_FALSE(inTip("card"));
    EXPECT_FALSE(frontWindow());
}

TEST(Signs, LeadWhereTheirHousesDoFromTopToBottom) {
    Shaken game;
    // Each row holds the window to look at, the sign to tap in it and the name that front() must
    // give afterwards.
    constexpr std::array<const char*, 3> signs[] = {
        {"LegionScene", "boss/plate", "LegionBoss"}, {"MazeMain", "lbEnemyName1", "MessageBox"}, {"WarForce", "stage3/name", "Level"}};
    for (auto [window, sign, opened] : signs)
        for (float part : {0.1f, 0.5f, 0.9f}) {
            // The tap of the round before has opened something else, so the window is sought anew
            // for each height.
            ASSERT_TRUE(lookAt(window));
            game.settle();
            Ref<Node> plate = findNode(frontWindow(), sign);
            ASSERT_TRUE(plate) << sign;
            // The tap is placed in the plate's own measures and then turned into stage
            // coordinates: the middle across, and a tenth, half or nine tenths of the height, so
            // that the edges must answer too.
            game.stage.tap(plate->toWorld({plate->width / 2, plate->height * part}));
            game.pass(1);
            EXPECT_EQ(game.front(), opened) << part;
            game.findCity();
        }
}

TEST_F(Interface, ATipTellsOfASkillsLevelsOnlyWhereTheyAddSomething) {
    // The first pair spells out its type so that the bare braces after it can take the same one.
    for (auto [skill, adds] : {std::pair(10170, true), {10173, false}}) {
        showSkillTip(skill, 3);
        EXPECT_EQ(tipText().find("下级效果") != std::string::npos, adds) << tipText();
    }
}

TEST_F(Interface, StatesThatSkillsNameAreExplained) {
    std::map<std::string, int> skills;
    std::map<int, std::string> heros;  // all that their skills say
    std::map<std::string, int> bare;   // named at the end of a sentence: who does so
    for (auto& skill : qoHeroSkillTable) {
        // The id without its last digit is the hero's key: 10170 and 10173 both belong to 1017.
        heros[skill.id / 10] += skill.descBase;
        for (size_t at = 0; (at = skill.descBase.find("【", at)) != std::string::npos; at++) {
            size_t end = skill.descBase.find("】", at);
            // Each bracket takes three bytes in UTF-8. For a name of two characters in brackets at
            // 0, the closing one is found at 9, and the name is the 6 bytes from 3 on.
            std::string state = skill.descBase.substr(at + 3, end - at - 3);
            skills[state]++;
            // A full stop right behind the closing bracket means that the sentence names the state
            // without going on to explain it. If several heroes do so, the last one stays.
            if (skill.descBase.compare(end + 3, 3, "。") == 0) bare[state] = skill.id / 10;
        }
    }
    showAttrExplainWnd();
    std::string text = dynamic_cast<Rich&>(*findNode(frontWindow(), "text")).shown;
    for (auto& [state, count] : skills)
        if (count > 2) EXPECT_NE(text.find(state), std::string::npos) << state;  // those of one hero alone stand in his own skills
    for (auto& [state, hero] : bare)
        if (skills[state] <= 2) EXPECT_NE(heros[hero].find(state), heros[hero].rfind(state)) << state;
}

TEST_F(Interface, GainsGiveWayToWindowsAndToWords) {
    showAwardWnd({{ECommonAwardType::Gold, 0, 5}});
    pass(0.3);
    // The window is looked up at each call, and y grows upwards, so a smaller value is lower on
    // the screen.
    auto height = [] { return findNode(shownWindow("Award"), "award1")->toWorld({0, 0}).y; };
    float middle = height();
    showHintWnd("提示", "每日五点刷新挑战次数。");
    pass(0.3);
    EXPECT_LT(height(), middle);  // at the foot of the screen
    showGuideTalkWnd(601);
    pass(0.3);
    EXPECT_GT(height(), Stage::Height / 2);  // where somebody speaks now
}

TEST_F(Interface, GainsThatNobodyHasSeenComeWithTheNext) {
    using Type = ECommonAwardType;
    auto smelt = [&](std::initializer_list<Type> yields) {
        std::vector<Award> gains;
        for (Type yield : yields) gains.push_back({yield, 0, 5});
        // The delay is set only around the call, so the gains are announced for two seconds later.
        // Only one second passes before the next batch, which therefore meets gains still waiting.
        g_AwardShowDelayTime = 2;
        showAwardWnd(gains);
        g_AwardShowDelayTime = 0;
        pass(1);
    };
    smelt({Type::Gold, Type::Soul});
    // Four gains make three cells, because both lots of gold share one.
    smelt({Type::Gold, Type::EquipSoul});
    pass(1.3);
    auto cells = [] {
        return std::array{findNode(shownWindow("Award"), "award3")->visible, findNode(shownWindow("Award"), "award4")->visible};
    };
    EXPECT_EQ(cells(), (std::array{true, false}));
    smelt({Type::Gold, Type::Soul, Type::EquipSoul});
    smelt({Type::Food, Type::Diamond, Type::Arena});  // too many for the banner
    // With the second inside smelt this makes 2.3 seconds, just past the delay of two.
    pass(1.3);
    ASSERT_TRUE(frontWindow());
    // Three kinds and three more were waiting together, so all six stand in the window with rows.
    EXPECT_EQ(see<Rows>("awards").count(), 6);
}

TEST_F(Interface, EveryItemsTipFitsTheScreenBesideTheFinger) {
    for (auto& item : qoItemTable)
        for (float cut : {0.f, 100.f}) {
            // The cut screen is tried with the finger far to the right, the whole one with the
            // finger near the left edge, so the card must find room on either side.
            stage.cut = cut;
            stage.touched = cut ? Point{1360, 700} : Point{20, 360};
            showAwardTip(ECommonAwardType::Item, item.id);
            // The seen area is asked for after the cut is set, as it is the measure for the card.
            Box card = inTip("card")->bounds(), screen = stage.seen();
            // Two opposite corners inside the screen are enough to prove that the whole card is.
            ASSERT_TRUE(screen.has({card.x, card.y}) && screen.has({card.x + card.width, card.y + card.height})) << item.name;
            ASSERT_FALSE(inTip("card")->has(stage.touched)) << item.name;
            ASSERT_EQ(inTip("sheet")->visible, item.type == EItemType::Equip) << item.name;
        }
}

TEST_F(Interface, FragmentsTellWhatTheyAreGoodFor) {
    // No hero list has been set yet, so the tip speaks of gathering the hero. Only the end is
    // compared, which leaves the number of fragments to the tables.
    showAwardTip(ECommonAwardType::HeroFrag, 1001);
    EXPECT_TRUE(tipText().ends_with("个碎片可以合成角色" + qoHeroTable[1001].name)) << tipText();
    constexpr int Caocao = 1001, Yuejin = 1008;
    // At seven stars fragments still raise the hero; at eight the use depends on who he is, hence
    // two heroes with the same stars.
    for (auto& [hero, star, use] : {std::tuple(Caocao, 7, "升星"), {Caocao, 8, "祭祀"}, {Yuejin, 8, "多余的碎片可以熔炼"}}) {
        g_GameData.set("HeroList", Value::list({Value{{"HeroBaseInfo", {{"TemplateId", hero}, {"Star", star}}}}}));
        showAwardTip(ECommonAwardType::HeroFrag, hero);
        EXPECT_NE(tipText().find(use), std::string::npos) << tipText();
    }
}

TEST_F(Interface, ARuleIsSeenWholeOrHasABar) {
    // Counting through the numbers relies on the rule types following one another without gaps.
    for (int rule = RuleType_World; rule <= RuleType_CrossTurntable; rule++) {
        showRuleWnd(rule);
        pass(0.1);
        auto& scroll = see<Scroll>("scroll");
        // This holds both ways: a longer text must have the bar, and one that just fits must not.
        EXPECT_EQ(see<Node>("slider").shown(), scroll.content->height > scroll.height) << rule;
    }
}

TEST_F(Interface, AListShowsThatItGoesOn) {
    // The last number is how many entries the list holds before it needs a bar.
    constexpr struct {
        const char *file, *list;
        int fit;
    } lists[] = {{"friendbosslist", "bosses", 3},     {"cs_log", "lines", 8},
                 {"gmactivity_timeshop", "goods", 8}, {"gmactivity_scratchCard", "prizes", 4},
                 {"world_heroselect", "heroes", 8},   {"word", "news", 5},
                 {"heroTempleSelect", "cards", 12},   {"vip", "lines", 10},
                 {"awardmuchshow", "awards", 10}};
    for (auto& [file, list, fit] : lists)
        for (int more : {0, 1}) {
            Layout ui("xkbi/" + std::string(file) + ".xkbi");
            stage.root->add(ui.root());
            // Rows are left blank, since only their number decides about the bar: with 3 that fit,
            // 3 and then 4 are tried.
            ui.rows(list)->fill(fit + more, [](const Layout&, int) {});
            pass(0.1);
            auto slider = findNode(ui.root().get(), "slider");
            // A layout without a slider counts as showing none, so it fails only when there is one
            // entry too many.
            EXPECT_EQ(slider && slider->shown(), bool(more)) << file;
            ui.root()->remove();
        }
}

TEST_F(Interface, ALongLetterOrNoticeShowsThatItGoesOn) {
    for (auto& [file, sheet] : {std::pair{"mail_content", "view"}, {"gmactivity_notice", "sheet"}})
        for (bool isLong : {false, true}) {
            Layout ui("xkbi/" + std::string(file) + ".xkbi");
            stage.root->add(ui.root());
            auto text = ui.get<Scroll>(sheet);
            // Either exactly as high as the view, which must not bring the bar, or twice as high,
            // which must.
            text->content->resize(text->width, text->height * (isLong ? 2 : 1));
            text->settle();
            pass(0.1);
            auto slider = findNode(ui.root().get(), "slider");
            EXPECT_EQ(slider && slider->shown(), isLong) << file;
            ui.root()->remove();
        }
}

TEST_F(Interface, ASixthEnvelopeIsSeenToWaitBesideFive) {
    Layout ui("xkbi/legion_red.xkbi");
    auto& envelopes = *ui.rows("envelopes");
    envelopes.fill(6, [](const Layout&, int) {});
    auto sixth = envelopes[5].root();
    // x is the middle of the envelope, so half its width is taken off to get the left edge. At
    // least 30 units of the sixth must lie within the list.
    EXPECT_LE(sixth->x - sixth->width / 2, envelopes.width - 30);
}

TEST_F(Interface, AQuestionShowsColoursAndNeverTheirMarks) {
    const char* question = "确定删除好友[color=0xff0000]关羽[/color]吗？";
    for (bool plain : {false, true}) {
        // The plain form uses the label and leaves the rich text empty. Otherwise the label is
        // hidden, yet its text must be free of marks as well.
        g_MessageBox.showYesNo(question, {}, {}, plain);
        EXPECT_EQ(see<Label>("text").text, "确定删除好友关羽吗？");
        EXPECT_EQ(see<Label>("text").visible, plain);
        EXPECT_EQ(see<Rich>("coloured").shown, plain ? "" : question);
    }
}

TEST_F(Interface, ASecondClickAnswersNoQuestionThatNobodyHasRead) {
    int answers = 0;
    // The box is handed a bare pointer, so this Ref keeps the asker alive for the whole test.
    Ref<Node> asker = make<Node>();
    g_MessageBox.showYesNo("确定出售吗？", {asker.get(), [&] { answers++; }});
    // After 0.35 seconds the question is still too fresh to be answered, so the tap that follows
    // must count for nothing, and the later one exactly once.
    pass(0.35);
    ::tap("right");
    EXPECT_EQ(answers, 0);
    tap("right");
    EXPECT_EQ(answers, 1);
}

TEST_F(Interface, WhatHeGainsLeavesAQuestionInSight) {
    g_MessageBox.showYesNo("确定购买吗？", {});
    pass(1);
    showAwardWnd({{ECommonAwardType::Gold, 0, 5}});
    pass(0.3);
    // The banner makes itself smaller while a question is open.
    EXPECT_LT(findNode(shownWindow("Award"), "place")->scale, 1);
}

TEST_F(Interface, TheBackKeySaysNo) {
    std::string answered;
    Node* asker = stage.root.get();
    // The first callback is for yes and the second for no. Both write to one string, so the test
    // can tell which was called.
    g_MessageBox.showYesNo("确定删除好友？", {asker, [&] { answered = "yes"; }}, {asker, [&] { answered = "no"; }});
    pass(0.5);
    goBack();
    EXPECT_EQ(answered, "no");
    EXPECT_FALSE(frontWindow());
}

TEST_F(Interface, ARestingFingerIsToldOfStamina) {
    g_GameData =
        Value::parse(R"({"BaseInfo":{"VipLevel":6},"Wealth":{"Tili":57},"CapacityInfo":{"Tili":120},"ExchangeInfo":{"TiliCount":2}})");
    auto panel = make<qoMoneyPanel>();
    panel->put(740, 600);
    panel->setMoneyTypeList({EMoneyPanelResType::Tili});
    stage.root->add(panel);
    // A single currency stands in the place money4. The finger is put down and not lifted, as it
    // is the holding that brings the tip.
    stage.press(0, findNode(panel, "money4")->toWorld({60, 20}));
    pass(0.5);
    EXPECT_EQ(dynamic_cast<Label&>(*inTip("line")).text, "已拥有:57/120");
    // The count of exchanges comes from the data, but both limits come from the table row of VIP
    // level 6. The 120 in the line above comes from CapacityInfo instead.
    EXPECT_TRUE(tipText().ends_with(fmt::format("兑换次数:2/{}\n最大体力值:{}", qoVipTable[6].exchangeTiliNum, qoVipTable[6].tiliMax)))
        << tipText();
    // The tip lasts only as long as the finger rests.
    stage.lift(0, stage.touched);
    EXPECT_FALSE(inTip("card"));
}

TEST_F(Interface, AGainIsCountedUpWhateverElseHasChanged) {
    g_GameData.set("Wealth", {{"Gold", 125}});
    auto panel = make<qoMoneyPanel>();
    panel->setMoneyTypeList({EMoneyPanelResType::Gold});
    stage.root->add(panel);
    auto& digits = dynamic_cast<Digits&>(*findNode(panel, "money4")->children().at(1));
    g_GameData.set("Wealth", {{"Gold", 1125}});
    sendEvent(Event_Update_Wealth);
    // A second event with the same amount must neither restart the count nor make it jump to its
    // end.
    sendEvent(Event_Update_BagItem);
    pass(0.25);
    // A quarter of a second in, a tenth of the gain of 1000 has been added: 125 + 100.
    EXPECT_EQ(digits.text, "225");
    pass(1.2);
    EXPECT_EQ(digits.text, "1125");
}

TEST_F(Interface, AmountsBeyondTwoThousandMillionsAreCountedOn) {
    // More than a signed 32-bit number can hold, which ends at 2147483647.
    g_GameData.set("Wealth", {{"Gold", 3'000'000'000.0}});
    auto panel = make<qoMoneyPanel>();
    panel->setMoneyTypeList({EMoneyPanelResType::Gold});
    // The bar shortens the amount to ten-thousands, 3000000000 / 10000 = 300000, with a sign
    // behind it, while the tip below gives it in full.
    EXPECT_EQ(dynamic_cast<Digits&>(*findNode(panel, "money4")->children().at(1)).text, "300000<");
    showAwardTip(ECommonAwardType::Gold, 0);
    EXPECT_EQ(dynamic_cast<Label&>(*inTip("line")).text, "拥有:3000000000");
    answer(MSG_ID::WS_Bag_SaleItem_Ack, {{"Wealth", {{"Gold", 3'000'500'000.0}}}});
    ASSERT_EQ(g_Self->kDataChange.awardList.size(), 1u);
    // The gain is the difference between the new wealth and the old, so both must be kept exactly
    // for 500000 to come out.
    EXPECT_EQ(g_Self->kDataChange.awardList[0].count, 500'000);
}

namespace {
struct Probe : Node {  // tells how high it is drawn
    explicit Probe(float& told) : told(told) {}
    void draw(Painter&, const Matrix& at, const Paint&) const override { told = at.ty; }
    // A reference to the caller's variable, which has to outlive every drawing of the probe.
    float& told;
};
}

TEST_F(Interface, AFullWindowsPartsFlyInAndComeToRest) {
    showBattleRecord(Value::list());
    Node& list = see<Node>("records");
    // Hangs a probe into the list, draws the stage once and reads where the drawing put it. The
    // probe is taken out before the return because it refers to the local y.
    auto drawnAt = [&] {
        float y = 0;
        auto probe = make<Probe>(y);
        list.add(probe);
        Painter painter;
        stage.draw(painter);
        probe->remove();
        return y;
    };
    float home = list.toWorld({}).y;
    pass(0.03);
    // Shortly after opening, the list is drawn more than 100 units below its place, while toWorld
    // already gives the final one: the flight changes the drawing and not the layout.
    EXPECT_LT(drawnAt(), home - 100);
    EXPECT_EQ(list.toWorld({}).y, home);
    pass(1);
    // Compared exactly, so no remainder of the flight may be left. The stage must also take input
    // again by then.
    EXPECT_EQ(drawnAt(), home);
    EXPECT_FALSE(stage.locked());
}

TEST_F(Interface, AnAwakenedHeroIsOneRarer) {
    showHeroTip({{"TemplateId", 2002}, {"Level", 90}, {"AwakeLevel", 1}});
    // One awakening adds one to the rarity in the table, and that sum picks the picture.
    EXPECT_EQ(dynamic_cast<Image&>(*inTip("rarity")).path, fmt::format("image/pub/pub_rarity{}.png", qoHeroTable[2002].rarity + 1));
}

TEST_F(Interface, ASecretLevelReadsTheSameInCellsAndDigits) {
    auto cell = make<qoItem>();
    cell->refreshHero({{"TemplateId", 2002}, {"Level", 90}});
    // The level is given in the form meant for digits, and the cell has to turn it into question
    // marks for its label.
    cell->setItemLevel("==");
    auto reads = [&](const char* text) {
        // Looks at the direct children of the cell's first child and counts only labels that are
        // visible.
        return std::ranges::any_of(cell->children().front()->children(), [&](auto& part) {
            auto* label = dynamic_cast<Label*>(part.get());
            return label && label->visible && label->text == text;
        });
    };
    EXPECT_TRUE(reads("??"));
    EXPECT_FALSE(reads("=="));
}

// The bag and the shop read the table, and other windows have the name in their own texts.
TEST_F(Interface, AThingHasOneNameEverywhere) {
    for (auto [panel, material] :
         {std::pair(EMoneyPanelResType::SkillBook, EMaterialType::HeroSkillBook),
          {EMoneyPanelResType::Reset, EMaterialType::HeroReset},
          {EMoneyPanelResType::GemOpen, EMaterialType::GemOpenHole},
          {EMoneyPanelResType::Sweep, EMaterialType::Sweep}})
        for (auto& item : qoItemTable)
            if (item.type == EItemType::Material && item.subType == material)
                EXPECT_EQ(item.name, qoIconHelper::getMoneyPanelIconPath(panel).name);
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Material && item.subType == EMaterialType::ChangeName) EXPECT_EQ(item.name, "改名卡");
}

TEST_F(Interface, ACoinsTipNamesTheShopThatTakesIt) {
    // Indexed by shop type. The two blanks hold the places of the types before Mystery, which the
    // loop passes over.
    constexpr const char* shops[] = {"", "", "神秘商店", "荣誉商店", "古村商店"};  // those with coins of their own
    for (auto& goods : qoShopTable) {
        bool common = goods.moneyType == ECommonAwardType::Gold || goods.moneyType == ECommonAwardType::Diamond;
        // Gold and diamonds are left out, as they belong to no single shop.
        if (common || goods.shoptype < EShopType::Mystery || goods.shoptype > EShopType::Maze) continue;
        std::string tip = qoIconHelper::getCurrencyIconPath(goods.moneyType).description;
        ASSERT_NE(tip.find(shops[goods.shoptype]), std::string::npos) << tip;
    }
}

TEST_F(Interface, TheTavernsMoneyIsMarkedWhileItIsCheaper) {
    auto panel = make<qoMoneyPanel>();
    // The last currency of the list stands in money4 and the one before it in money3.
    panel->setMoneyTypeList({EMoneyPanelResType::Gold, EMoneyPanelResType::BarMoney});
    EXPECT_FALSE(findNode(panel, "money4/discount")->visible);
    g_GameData.set("ActivityGm", Value::parse(R"({"DiscountBar":[{"GmBaseInfo":{"ActStartTm":0,"ActEndTm":0}}]})"));
    // The panel is already built, so it learns of the new activity through this event.
    sendEvent(Event_GmActivity_Ack);
    EXPECT_TRUE(findNode(panel, "money4/discount")->visible);
    EXPECT_FALSE(findNode(panel, "money3/discount")->visible);
}

TEST_F(Interface, AFigureKeepsTheSizeThatItWasGiven) {
    auto figure = make<qoUIAnimation>();
    figure->scale = 2;
    // Figure 40013 is drawn at nine tenths: 2 * 0.9 = 1.8. It comes twice because the factor must
    // apply to the given size and not to the last result, which would be 1.62. The next figure
    // must get the full 2 back.
    for (auto [avatar, scale] : {std::pair(1001, 2.f), {40013, 1.8f}, {40013, 1.8f}, {2002, 2.f}}) {
        figure->refreshAvatarId(avatar);
        EXPECT_FLOAT_EQ(figure->scale, scale) << avatar;
    }
}

TEST_F(Interface, ACountdownEndsOnceAndThenShowsItsText) {
    auto left = make<qoTimeLabel>();
    int ends = 0;
    left->normalTip = "可领取";
    left->over = [&] { ends++; };
    stage.root->add(left);
    left->start(3725);
    // 3725 seconds are 3600 + 2 * 60 + 5.
    EXPECT_EQ(left->text, "01:02:05");
    // The clock moves in milliseconds, here to one second past the end.
    moveClock(3726 * 1000);
    pass(1);
    EXPECT_EQ(left->text, "可领取");
    // The label goes on being updated after its end, but the callback must not come again.
    EXPECT_EQ(ends, 1);
}
