// Fashions, souls, casting, comments, smelting, passing on and starting again: by taps against the server.
#include "client/online/Mishap.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoTimeHandler.h"
#include "engine/EditBox.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/hero/windows/heroDisplay.h"
#include "features/task/msg_TargetTask.h"
#include "rules/hero/fashion.h"
#include "server/heroes/heroes.h"
#include "support/played.h"

using Type = ECommonAwardType;

// The player object is the server's side. What a test writes there shows in the windows only once
// login() has handed it to the client, so leaving that call out keeps old data on show.
struct Halls : Played {
    static constexpr int LvBu = 4001, GuanYu = 2002, ZhaoYun = 2014;
    Halls() {
        player->data["BaseInfo"].set("RoleName", "赵子龙");
        player->data["BaseInfo"].set("Level", 59);
        for (int hero : {LvBu, GuanYu, ZhaoYun}) player->gain({Type::Hero, hero, 1});
        login();
        kTimeHandler->setServerTime(serverTime());
    }
    // One login() follows all awards, and it also carries over whatever a test has changed through
    // info() before, so such changes belong ahead of this call.
    void give(const std::vector<Award>& awards) {
        player->gain(awards);
        login();
    }
    // The Value refers to the server's record rather than copying it, which is why
    // info(LvBu).set("Star", 4) changes the hero himself.
    Value info(int hero) { return infoOf(player->hero(hero)); }
    // Polls until the named window is in front, hiding each window whose name starts with Award on
    // the way. One that is already fading is left alone, or it would be hidden again at each poll.
    bool backAt(std::string_view window) {  // past whatever celebrates
        return until([&] {
            if (frontWindow()->name.starts_with("Award") && !frontWindow()->isFading()) frontWindow()->hide();
            return frontWindow()->name == window;
        });
    }
    void pick(std::string_view place, int index = 0) {  // among the idle heroes
        tap(place);
        tap("tab3");
        tap("heroes/" + std::to_string(index) + "/btnTouch");
    }
};

TEST_F(Halls, AFashionIsFoundActivatedAndWorn) {
    // He holds the item of fashion 40011 but hasn't activated it, so looks/1 offers btnActivity,
    // while looks/2, for which he holds nothing, only offers btnGet.
    give({{Type::Item, qoFashionTable[40011].itemTid, 1}});
    showHeroFashionWnd(LvBu);
    EXPECT_TRUE(see<Node>("worn").visible && see<Node>("looks/4/empty").visible);
    EXPECT_EQ(see<Label>("total").text, "无属性加成");
    tap("looks/2/btnTouch");
    EXPECT_TRUE(see<Node>("btnGet").visible && !see<Node>("btnActivity").visible);
    tap("looks/1/btnTouch");
    tap("btnActivity");
    // The same celebration comes twice. The first round follows the activation and ends with
    // btnWear on show; its last tap puts the fashion on, which brings the second round, ending
    // with worn.
    for (const char* then : {"btnWear", "worn"}) {
        ASSERT_TRUE(backAt("HeroFashionChange"));
        EXPECT_EQ(see<Label>("description").text, "默认时装");
        ASSERT_TRUE(until([&] { return see<Node>("btnClose").visible; }));
        EXPECT_EQ(see<Label>("bonus").text, "攻击、防御、血量+10%");
        tap("btnClose");
        ASSERT_TRUE(backAt("HeroFashion"));
        EXPECT_TRUE(see<Node>(then).visible) << then;
        tap("btnWear");
    }
    EXPECT_EQ(info(LvBu)["FashionId"].num(), 40011);
    EXPECT_EQ(see<Label>("total").text, "攻击、防御、血量+10%");
}

TEST_F(Halls, AFashionThatIsBoughtElsewhereCanBeActivatedAtOnce) {
    showHeroFashionWnd(LvBu);
    tap("looks/1/btnTouch");
    ASSERT_TRUE(see<Node>("btnGet").visible);
    give({{Type::Item, qoFashionTable[40011].itemTid, 1}});
    pass(1.1);
    EXPECT_TRUE(see<Node>("btnActivity").visible);
    player->hear(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", qoFashionTable[40011].itemTid}});  // whose answer is lost
    login();
    pass(1.1);
    EXPECT_TRUE(see<Node>("btnWear").visible);
    EXPECT_EQ(see<Label>("total").text, "攻击、防御、血量+10%");
}

TEST_F(Halls, ASeriesCountsTheFashionsOfAllHeroes) {
    for (int fashion : {40011, 40012}) player->hero(LvBu)["FashionList"].add(fashion);
    login();
    showHeroFasionHallWnd();
    EXPECT_EQ(see<Label>("sets/0/owned").text + see<Label>("sets/0/tier3").text, "1/4(+3%)");
    EXPECT_EQ(see<Node>("sets/1").grey, Node::Yes);
    EXPECT_EQ(see<Image>("sets/5/ground").path, "image/herofasionhall/bg2.png");
    tap("sets/5/btnTouch");
    EXPECT_EQ(see<Label>("current").text + "|" + see<Label>("tier2").text + "|" + see<Label>("tier3").text,
              "攻防血 +5%|收集2个时装,攻防血+5%|");
    tap("places/1/btnTouch");
    EXPECT_EQ(see<Label>("status").text, "已拥有该时装");
}

TEST_F(Halls, AHallThatIsAllLitPaysOnce) {
    // diamonds reads the server and isRed the client's handler, so the red point can change only
    // after a login or an answer, while the diamonds can be compared at once.
    auto diamonds = [&] { return player->count({Type::Diamond}); };
    auto isRed = [] { return kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroSoulHall); };
    int before = diamonds();
    for (int position = 1; position <= 4; position++) lightSoul(*player, 11, position, 11);
    login();
    showHeroSoulView(11);
    tap("btnAward");
    EXPECT_EQ(said(), "所有武将全点亮可领取");
    EXPECT_FALSE(isRed());
    // Sent past the window, which has refused already, to find out whether the server checks the
    // condition on its own.
    WS_TargetTask_Award_Req(700112);
    pass(0.3);  // nor does the server pay
    EXPECT_EQ(diamonds(), before);

    lightSoul(*player, 11, 5, 11);
    login();
    EXPECT_TRUE(isRed());
    tap("btnAward");
    ASSERT_TRUE(backAt("HeroSoulView"));
    EXPECT_EQ(diamonds(), before + 300);
    EXPECT_TRUE(see<Node>("claimed").visible && !see<Node>("btnAward").visible && !isRed());
}

TEST_F(Halls, AHallTellsWhoseSoulsWaitForTheirHero) {
    showHeroSoulView(11);
    EXPECT_EQ(see<Label>("slots/0/unlit").text, "未点亮");
    EXPECT_EQ(see<Label>("slots/1/unlit").text, "需要拥有该武将");
}

TEST_F(Halls, SomeTapsAtAPositionDoNotBuyASoulUnread) {
    give({{Type::Gold, 0, 1000000}});
    showHeroSoulView(11);
    pass(1);
    tap("slots/0/btnTouch");
    auto& button = see<Node>("souls/0/btnBuy");
    Point at = button.toWorld({button.width / 2, button.height / 2});  // over other positions
    int before = player->count({Type::Gold});
    // Taps 0.3 s apart must not buy anything. The loop ends with a pause of 0.3 s and another
    // follows, so the tap that does buy comes 0.6 s after the one before it.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(player->count({Type::Gold}), before);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_LT(player->count({Type::Gold}), before);
}

TEST_F(Halls, ASoulLightsItsPositionInAllWindows) {
    info(LvBu).set("Star", 4);
    give({{Type::Gold, 0, 100000}});
    showHeroSoulHall();
    EXPECT_TRUE(see<Node>("halls/0/notify").visible);
    tap("halls/0/btnTouch");
    EXPECT_FALSE(see<Node>("btnLeft").visible);
    tap("slots/1/btnTouch");
    tap("souls/0/btnBuy");
    EXPECT_EQ(said(), "需要拥有该武将");
    tap("close");
    tap("slots/0/btnTouch");
    tap("tab2");
    EXPECT_EQ(said() + see<Label>("lock2").text, "等级不足(60级开放)");
    tap("souls/2/btnBuy");
    EXPECT_EQ(said(), "资源不足");
    tap("souls/0/btnBuy");
    ASSERT_TRUE(backAt("HeroSoulList"));
    EXPECT_TRUE(see<Node>("souls/0/inUse").visible && !see<Node>("notify1").visible);
    tap("close");
    tap("slots/0/btnTouch");
    EXPECT_EQ(see<Label>("bonus").text + " " + see<Label>("stars").text, "物攻:+230 吕布达到4星，属性额外提升15%");
    tap("close");
    tap("btnRight");
    EXPECT_EQ(see<Rows>("slots").count(), 4);
    tap("close");
    EXPECT_EQ(see<Digits>("halls/0/lit").text, "1/5");

    tap("btnRank");
    ASSERT_TRUE(until("HeroSoulRank"));
    EXPECT_GT(see<Rows>("ranks").count(), 3);
    // The ranks are fetched on the first opening only: the number of messages sent must not grow
    // with the second.
    size_t asked = wire->sent.size();
    tap("close");
    tap("btnRank");
    EXPECT_EQ(wire->sent.size(), asked);
}

TEST_F(Halls, TheHallsOpenWhereASoulCanBeLit) {
    // With position 1 lit in these halls, the first one that waits is far down in the list. has()
    // tells whether its corner lies within the visible part, thus whether the list has scrolled
    // there by itself.
    for (int hall : {11, 12, 13}) lightSoul(*player, hall, 1, 11);
    give({{Type::Gold, 0, 100000}});
    showHeroSoulHall();
    auto& waits = see<Node>("halls/13/notify");  // of his first hero
    EXPECT_TRUE(waits.visible && see<Rows>("halls").has(waits.toWorld({})));
}

TEST_F(Halls, HallsShowWhatIsLitThoughTheAnswerWasLost) {
    info(LvBu).set("Star", 4);
    login();
    showHeroSoulHall();
    tap("halls/0/btnTouch");
    EXPECT_TRUE(see<Node>("slots/0/unlit").visible);
    lightSoul(*player, 11, 1, 11);
    login();
    pass(1.1);
    EXPECT_FALSE(see<Node>("slots/0/unlit").visible);
    std::string bonus = see<Digits>("bonuses/0/value").text;
    // Discards the notices that have piled up, so that the second call returns just what the
    // change of star brings.
    player->keepInStep();
    info(LvBu).set("Star", 5);
    for (auto& notice : player->keepInStep()) g_WsMsgHandler->receive(notice);
    pass(0.3);
    EXPECT_NE(see<Digits>("bonuses/0/value").text, bonus);
    tap("close");
    EXPECT_EQ(see<Digits>("halls/0/lit").text, "1/5");
}

TEST_F(Halls, CastingTakesFragments) {
    give({{Type::HeroFrag, GuanYu, 14}});
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(GuanYu));
    tap("btnCast");
    EXPECT_EQ(see<Label>("forStar").text, "升星需要50个");  // of the same fragments
    tap("entries/1/btnUpgrade");
    ASSERT_TRUE(backAt("HeroExtraAttr"));
    // Levels 1 and 2 written together, then the 4 fragments left of 14: one casting has taken 10,
    // so a second can't be paid and leads to the window that tells where to get more.
    EXPECT_EQ(see<Digits>("entries/0/level").text + see<Digits>("entries/1/level").text + " " + see<Digits>("owned").text, "12 4");
    tap("entries/1/btnUpgrade");  // too few are left
    EXPECT_EQ(frontWindow()->name, "GetWayNewHero");
}

TEST_F(Halls, CommentsAreLikedOnceAndWrittenByVips) {
    openComments(GuanYu);
    pass(0.3);
    int likes = std::stoi(see<Label>("comments/0/likes").text);
    tap("comments/0/btnZan");
    tap("comments/0/btnZan");
    EXPECT_EQ(said() + see<Label>("comments/0/likes").text, "已赞过" + std::to_string(likes + 1));
    tap("btnComment");
    for (auto [vip, text, refusal] : {std::tuple(5, "好", "请先达到VIP等级6"), {6, "", "请输入聊天内容"}, {6, "\"好\"", "含有非法字符"}}) {
        player->data["BaseInfo"].set("VipLevel", vip);
        login();
        see<EditBox>("text").show(text);
        pass(1.1);
        // Closes the input and opens it again, so that it is set up with the new VIP level. The
        // draft survives this, or the quotation marks of the third round could not be refused.
        tap("beside");
        tap("btnComment");
        EXPECT_EQ(see<Node>("btnSend").grey == Node::Yes, vip < 6);
        EXPECT_EQ(see<EditBox>("text").placeholder, vip < 6 ? refusal : "在此输入评论内容...");
        EXPECT_EQ(see<EditBox>("text").editing(), vip >= 6);  // or he couldn't read it
        tap("btnSend");
        EXPECT_EQ(said(), refusal);
    }
    see<EditBox>("text").show("义薄云天");
    tap("btnSend");
    EXPECT_EQ(see<Label>("comments/3/content").text, "义薄云天");
    EXPECT_FALSE(see<Node>("input").visible);
    std::string longest;
    for (int sign = 0; sign < 100; sign++) longest += "义";
    tap("btnComment");
    see<EditBox>("text").show(longest);
    tap("btnSend");
    EXPECT_EQ(see<Label>("comments/3/content").text, longest);
    EXPECT_EQ(see<Label>("comments/3/content").scale, 1);  // so it can be read
}

TEST_F(Halls, CommentsWithoutAnAnswerAreThoseOfTheHero) {
    openComments(GuanYu);
    pass(0.3);
    std::string likes = see<Label>("comments/0/likes").text;
    // While late is true the requests wait unanswered. The window counts the like at once, before
    // the server has confirmed it.
    late = true;
    tap("comments/0/btnZan");
    EXPECT_NE(see<Label>("comments/0/likes").text, likes);
    late = false;
    // Counting all messages as answered drops the waiting like. After the new line the window must
    // fetch the comments again and take back what it had added.
    answered = wire->sent.size();  // it never reaches the server
    answerNothing();
    Mishap::tell(Mishap::NewLine);
    pass(0.3);
    EXPECT_EQ(see<Label>("comments/0/likes").text, likes);
    tap("close");

    late = true;
    openComments(LvBu);
    pass(0.3);
    EXPECT_EQ(see<Rows>("comments").count(), 0);
    answered = wire->sent.size();
    late = false;
    answerNothing();
    Mishap::tell(Mishap::NewLine);
    pass(0.3);
    EXPECT_GT(see<Rows>("comments").count(), 0);
}

TEST_F(Halls, ChosenFragmentsBecomeJade) {
    give({{Type::HeroFrag, GuanYu, 9}, {Type::HeroFrag, ZhaoYun, 1}});
    int jade = player->count({Type::Soul});
    showHeroDecompose();
    pass(0.3);
    tap("smelt");
    EXPECT_EQ(said(), "请选择熔炼碎片");
    tap("add1");
    EXPECT_EQ(see<Rows>("cards").count(), 0);
    tap("tab3");
    tap("cards/0/cell");
    ASSERT_TRUE(until("DecomposeCountSelect"));
    // The count window starts at 1, so 1 of Guan Yu's 9 is chosen. Zhao Yun's card has a single
    // fragment and is taken without asking.
    tap("confirm");
    tap("cards/1/cell");
    EXPECT_EQ(see<Label>("count").text, "(2/5)");
    tap("confirm");
    EXPECT_EQ(see<Digits>("gain").text, "120");
    // Each fragment is worth 60, hence 120 for two. Tapping slot2 takes Zhao Yun's out again and
    // leaves 60.
    tap("slot2");
    tap("smelt");
    EXPECT_EQ(player->count({Type::Soul}) - jade, 60);
    // One sum checks both: 8 of Guan Yu's times 10 plus the 1 of Zhao Yun's is 81.
    EXPECT_EQ(player->count({Type::HeroFrag, GuanYu}) * 10 + player->count({Type::HeroFrag, ZhaoYun}), 81);
}

TEST_F(Halls, SurplusFragmentsAreOfferedBeforeThoseOfTheFighters) {
    // At full stars Lü Bu has no more use for his fragments, so they come first; Guan Yu stands in
    // the formation, so his come last. With 9 of each the number can't decide the order.
    info(LvBu).set("Star", qoHeroTable[LvBu].startMax);
    player->own("Formation").set("Layout", Value::list({GuanYu, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    give({{Type::HeroFrag, GuanYu, 9}, {Type::HeroFrag, ZhaoYun, 9}, {Type::HeroFrag, LvBu, 9}});
    showHeroDecompose();
    tap("add1");
    tap("tab3");
    auto& cards = see<Rows>("cards");
    ASSERT_EQ(cards.count(), 3);
    EXPECT_EQ(cards[0].label("name")->text, "吕布 X9");
    EXPECT_EQ(cards[2].label("name")->text, "关羽 X9");
}

TEST_F(Halls, TwoOfOneAptitudeExchangeTheirLevels) {
    info(LvBu).set("Level", 40);
    player->data["BaseInfo"].set("VipLevel", 10);
    // Leaves 249 diamonds, one fewer than the exchange costs.
    player->pay({Type::Diamond, 0, player->count({Type::Diamond}) - 249});
    login();
    showHeroChuangong();
    pick("left/btnHero");
    tap("btnChuangong");
    EXPECT_EQ(said(), "请选择需要传功的两个武将");
    pick("right/btnHero");
    tap("btnChuangong");
    EXPECT_EQ(said(), "钻石不足");
    give({{Type::Diamond, 0, 1}});
    tap("btnChuangong");
    // Here right is the button that agrees to the question in front, not the right half of the
    // window below.
    tap("right");
    ASSERT_TRUE(backAt("HeroChuangong"));
    EXPECT_EQ(see<Digits>("left/level").text + " " + see<Digits>("right/level").text, "1 40");
    EXPECT_TRUE(see<Node>("success").visible);
    EXPECT_EQ(player->count({Type::Diamond}), 0);
    info(LvBu).set("Level", 33);
    login();  // after a lost line
    pass(1.1);
    EXPECT_EQ(see<Digits>("left/level").text + " " + see<Digits>("right/level").text, "33 40");
}

TEST_F(Halls, AResetShowsWhatComesBackAndTakesAStone) {
    info(LvBu).set("Level", 40);
    // 700 covers exactly the 500 and 200 spent below. Both are gold, so returns shows a single row
    // for them.
    player->gain({Type::Gold, 0, 700});
    for (auto [kind, gold] : {std::pair(Growth::Learnt, 500), {Growth::Inborn, 200}})
        spendOn(*player, player->hero(LvBu), kind, {{Type::Gold, 0, gold}});
    login();
    showHeroReset();
    // Without a hero the button is disabled; with one but no stone it is grey and still takes a
    // tap, to say what is missing.
    EXPECT_FALSE(see<Button>("btnReset").enabled);
    EXPECT_EQ(see<Digits>("price").strip, "font/rank_num_red.png");  // before he looks for a hero
    pick("btnHero");
    EXPECT_EQ(see<Node>("btnReset").grey, Node::Yes);
    tap("btnReset");
    EXPECT_EQ(said(), "回炉石不足");
    EXPECT_EQ(see<Rows>("returns").count(), 1);
    give({{Type::Item, 2040701, 1}});
    tap("btnReset");
    ASSERT_TRUE(backAt("HeroReset"));
    EXPECT_EQ(info(LvBu)["Level"].num(), 1);
    EXPECT_TRUE(see<Node>("add").visible && !see<Rows>("returns").count());
}

TEST_F(Halls, AResetWhoseAnswerIsLostIsOver) {
    info(LvBu).set("Level", 40);
    give({{Type::Item, 2040701, 1}});
    showHeroReset();
    pick("btnHero");
    late = true;
    tap("btnReset");
    // The server carries the reset out, but its answer goes to no one; skipping the client's own
    // request below keeps it from being heard twice.
    player->hear(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", LvBu}});
    answered = wire->sent.size();
    late = false;
    answerNothing();
    login();
    Mishap::tell(Mishap::NewLine);
    pass(1.1);
    EXPECT_EQ(said(), "");
    EXPECT_TRUE(see<Node>("add").visible);
}

TEST_F(Halls, TrainingToTheCapsCostsNoMoreThanItsWindowQuotes) {
    give({{Type::Diamond, 0, 5000}});
    int diamonds = player->count({Type::Diamond});
    showHeroDetailWnd(kHeroHandler->getHeroByTemplateId(GuanYu), {}, EHeroTabType::UnUse, EHeroDetailTab::XiLian);
    tap("btnSelect");
    // Quoted before the training. The real cost may be lower, so only the upper bound is checked;
    // btnTupo shows that the caps were reached.
    std::string quoted = see<Digits>("cost2").text;
    tap("btnXiulian2");
    tap("right");
    EXPECT_LE(diamonds - player->count({Type::Diamond}), std::stoi(quoted));
    ASSERT_TRUE(backAt("HeroDetail"));
    EXPECT_TRUE(see<Node>("btnTupo").shown());
}
