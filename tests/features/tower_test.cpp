// The tower, the hero trials and the claw machine, by taps against the server.
#include "client/player/qoRedPointHandler.h"
#include "client/ui/named.h"
#include "engine/Screen.h"
#include "features/city/rest.h"
#include "features/items/ItemStrip.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "rules/common/rest.h"
#include "rules/task/qoTargetTaskTable.h"
#include "rules/tower/qoPataTables.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "server/people/contests.h"
#include "server/people/people.h"
#include "support/fought.h"
#include <algorithm>
#include <set>

using Type = ECommonAwardType;

// Height is gained by requests to the server, which is quick, and taps are kept for what a test is
// about. The client doesn't follow such requests, so standOn logs in before it opens the window.
struct Tower : Fought {
    Tower() { player->gain({{Type::Diamond, 0, 1000}, {Type::Gold, 0, 100000}}); }
    // Reports a win without playing the battle. The result must carry the seed of the order that
    // began it; on a layer without a guard no order comes and nothing is reported.
    void beat(const Value& here) {
        if (Value order = ask(MSG_ID::WS_Pata_FightStart_Req, here)["BattleInfo"])
            ask(MSG_ID::WS_Pata_FightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    }
    void climbFrom(const Value& here) {
        beat(here);
        // Asked on each layer alike. Where cards lie, one has to be turned before the way up
        // opens; elsewhere the answer doesn't matter.
        ask(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", 1}});
        ASSERT_FALSE(refused(MSG_ID::WS_Pata_NextLayer_Req, here));
    }
    void standOn(int layer) {  // climbs there past the client
        // Reads the layer anew after each climb. It can't lead down: who stands at that height or
        // above it stays there, until a night puts him back on 1.
        for (Value info = player->show("PataInfo"); info["BaseInfo"]["Layer"].num() < layer; info = player->show("PataInfo"))
            climbFrom({{"Layer", info["BaseInfo"]["Layer"]}});
        login();
        showPataWnd();
        pass(1.2);
    }
    void take(std::string_view path) {
        tap(path);
        closeAwards();
        pass(0.5);  // so that he can read what the next card costs
    }
    // It is done, but its answer went with the line: the client learns of it from the new snapshot.
    void lose(MSG_ID request, const Value& fields = Value::record()) {
        ASSERT_FALSE(refused(request, fields));
        login();
        pass(1.1);
    }
};

TEST_F(Tower, AWonFightScoresAndOpensTheWayUp) {
    standOn(1);
    // The server itself keeps the way closed while the guard stands, whatever the window shows.
    EXPECT_EQ(refused(MSG_ID::WS_Pata_NextLayer_Req, {{"Layer", 1}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(see<Label>("ahead/0/number").text, "当前1层");
    EXPECT_EQ(see<Image>("ahead/2/kind").path, "image/pata/pata_layerBox.png");
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("PataBalanceWin"));
    // The base of 50 times the rate of 2 makes the 100 that the score shows afterwards.
    EXPECT_EQ(see<Digits>("base").text + " " + see<Digits>("rate").text + " " + see<Digits>("total").text, "50 2 100");
    tap("btnReturn");
    ASSERT_TRUE(until("Pata"));
    EXPECT_TRUE(said().starts_with("恭喜您获得胜利"));
    EXPECT_EQ(see<Digits>("score").text, "100");
    EXPECT_FALSE(see<Node>("btnFight").visible);

    tap("btnFirstAward");
    tap("targets/0/btnClaim");
    // The guard is beaten, but the layer counts as passed only once he has gone on; the same
    // button pays further down.
    EXPECT_EQ(said(), "首次通过可获得奖励");
    tap("close");
    tap("btnGoOn");
    // The way up takes a while, and the button stays hidden until he has arrived.
    ASSERT_TRUE(until([&] { return see<Node>("btnFight").visible; }, 7));
    EXPECT_EQ(see<Digits>("layer").text, "2");
    // On the even layers he stands on the other side of the guard.
    EXPECT_GT(see<Node>("walker").x, see<Node>("guard").x);
    tap("btnFirstAward");
    take("targets/0/btnClaim");
    // The claimed target has left the list, so the one for layer 2 has moved to its top.
    EXPECT_EQ(see<Label>("targets/0/title").text, "首次通过2层获得：");
}

// Whoever stands before him decides by that number whether to try.
TEST_F(Tower, AGuardIsAsStrongAsHisPowerSays) {
    constexpr int Days = 60, Layers = 130, Apart = 4;
    struct {
        int fights = 0, won = 0;
    } weaker, stronger;
    // Sixty days are played first, one after another, so that the people whose troops are borrowed
    // below have had time to grow.
    for (int day = 0; day < Days; day++, daysPlayed()) moveClock(86'400'000);
    for (int layer = 1; layer <= Layers; layer++) {
        Value here = {{"Layer", layer}}, order = ask(MSG_ID::WS_Pata_FightStart_Req, here)["BattleInfo"];
        // Every fourth person is tried. A layer without a guard gives no order and is passed over.
        for (int id = firstPerson; order && id < firstPerson + people; id += Apart) {
            double power = order["EnemyBaseInfo"][0]["FV"].real() / personInfo(id)["FV"].real();
            // Keeps two bands, guards with 0.5 to 0.7 of the person's power and with 1.4 to 1.6. A
            // guard of 6000 against 10000 is 0.6 and counts as weaker; near 1 either side might
            // win.
            if (power < 0.5 || (power > 0.7 && power < 1.4) || power > 1.6) continue;
            // The guard stays as the server drew him up, and the person's troop takes the player's
            // place.
            order.set("SelfFormation", Value::list({personTroop(id)}));
            qoCombat battle({.record = order, .type = COMBAT_TYPE_PATA});
            while (!battle.isOver()) battle.step();
            auto& like = power < 1 ? weaker : stronger;
            like.fights++;
            like.won += battle.result.result != EBattleResult::Fail;
        }
        climbFrom(here);
    }
    // Both bands need more than 20 fights, or the shares below would say little.
    EXPECT_GT(std::min(weaker.fights, stronger.fights), 20);
    EXPECT_GT(weaker.won, weaker.fights * 0.9);
    EXPECT_LT(stronger.won, stronger.fights * 0.1);
}

TEST_F(Tower, TheGateBearsItsWordsTheRightWayRoundOnEveryLayer) {
    Screen screen({.hidden = true});
    // Cuts the same 50 by 18 pixels out of the picture on each layer. The scene changes sides
    // between odd and even layers, so words that turned with it would give other pixels.
    auto plaque = [&](int layer) {
        standOn(layer);
        Picture seen = screen.shot(stage);
        std::vector<uint32_t> pixels;
        for (int y = 290; y < 308; y++) pixels.insert(pixels.end(), seen.row(y) + 715, seen.row(y) + 765);
        return pixels;
    };
    EXPECT_TRUE(plaque(1) == plaque(2));
}

TEST_F(Tower, ALostFightLeavesTheGuardStanding) {
    weaken();
    standOn(12);
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("BalanceLose"));
    tap("btnReturn");
    EXPECT_TRUE(said().starts_with("很遗憾"));
    EXPECT_TRUE(see<Node>("btnFight").visible && see<Node>("close").visible && !see<Node>("btnGoOn").visible);
}

TEST_F(Tower, ARiseInVipLevelIsCelebratedAfterTheFight) {
    // The level rises in the middle of the fight, and the celebration has to wait for the
    // settlement and the way back.
    standOn(1);
    tap("btnFight");
    fight();
    Value risen = Value::parse(g_GameData["BaseInfo"].json());
    risen.set("VipLevel", 3);
    g_Self->updateBaseInfo(risen);
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Combat");
    ASSERT_TRUE(settlement("PataBalanceWin"));
    // Gives the celebration a chance to come too early; it may not get in the way of btnReturn.
    g_Self->update(0.1);
    tap("btnReturn");
    ASSERT_TRUE(until("Pata"));
    g_Self->update(0.1);
    EXPECT_TRUE(until("ShowVipLevelUp"));
}

TEST_F(Tower, WhoGoesToTheHeroesAfterADefeatComesBackToIt) {
    weaken();
    standOn(12);
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("BalanceLose"));
    tap("btnSkill");
    ASSERT_TRUE(until("HeroList"));
    tap("close");
    EXPECT_TRUE(until("Pata"));
}

TEST_F(Tower, WhoDrawsUpIntoTheNightIsToldThatItRests) {
    standOn(1);
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    // Turns the clock to half past three at night. The difference is in seconds and moveClock
    // takes thousandths, and the 64 bits keep the product from overflowing.
    moveClock((GetTimeByDate("2023-11-20 03:30:00") - int64_t(serverTime())) * 1000);
    pass(1.5);
    EXPECT_EQ(see<Node>("btnFight").grey, Node::Yes);
    tap("btnFight");
    // Nothing may go out at all: it isn't enough that the server would refuse.
    EXPECT_EQ(sent(MSG_ID::WS_Pata_FightStart_Req), "");
    EXPECT_TRUE(said().starts_with("夜间休整中")) << said();
}

TEST_F(Tower, NoLineUpOpensOverWhatHeHasTurnedTo) {
    standOn(1);
    for (auto* button : {"btnRank", "btnScoreAward", "btnFirstAward", "btnRule"}) {
        // The line-up takes a moment to open, and the second tap falls into that moment; whichever
        // window he turned to must stay in front.
        tap("btnFight");
        tap(button);
        pass(3);
        EXPECT_NE(frontWindow()->name, "Embattle") << button;
        frontWindow()->hide();
        ASSERT_TRUE(until("Pata")) << button;
        pass(3);
        // The buttons must come back as well, or the broken-off fight would leave him stuck in the
        // tower.
        EXPECT_TRUE(see<Node>("btnFight").visible && see<Node>("close").visible) << button;
        // Puts a line-up away that came after all, so that the next button starts from the tower.
        if (frontWindow()->name == "Embattle") frontWindow()->onBack();
    }
}

TEST_F(Tower, ALineUpLeftOpenOverNightBeginsNoOtherFight) {
    // After the night he is on 1 again. From 12 the number differs, but from 1 it is the same as
    // before, so the number of the layer alone doesn't tell that the line-up is out of date.
    for (int layer : {12, 1}) {
        standOn(layer);
        tap("btnFight");
        ASSERT_TRUE(until("Embattle"));
        moveClock(86400'000);
        login();
        tap("btnFight");
        ASSERT_TRUE(until("Pata")) << layer;
        EXPECT_TRUE(see<Digits>("layer").text == "1" && !g_CombatSystem.isFighting());
    }
}

TEST_F(Tower, ALineUpBroughtBackByADetourFightsNoGuardWhoLiesBeaten) {
    standOn(1);
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFormation");
    ASSERT_TRUE(until("Formation"));
    showPataWnd();  // as the heroes' windows do, which tell where to find something
    pass(1.2);
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("PataBalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("Pata"));
    tap("close");
    ASSERT_TRUE(until("Formation"));
    tap("close");
    ASSERT_TRUE(until("Embattle"));
    // This line-up was opened for the guard of layer 1, who has been beaten during the detour; it
    // must lead back to the tower instead of into a fight.
    tap("btnFight");
    EXPECT_TRUE(until("Pata")) << said();
}

TEST_F(Tower, CardsCostMoreEachTimeAndOneMustBeTurned) {
    standOn(10);
    EXPECT_EQ(see<Node>("btnGoOn").grey, Node::Yes);
    tap("btnGoOn");
    EXPECT_EQ(said(), "您有奖励未领取。");
    int diamonds = player->count({Type::Diamond});
    EXPECT_EQ(see<Label>("cards/0/state").text, "免 费");
    take("cards/0/touch");
    EXPECT_NE(see<Node>("btnGoOn").grey, Node::Yes);
    // On even layers the cards are numbered from the other side: the first touch is card 3, the
    // second card 2. On layer 3 the first touch is card 1.
    EXPECT_EQ(kPataHandler->part("AwardLayerInfo")["AwardLayerInfo"]["BrandList"][0]["Index"].num(), 3);  // an even layer
    EXPECT_EQ(see<Digits>("cards/1/cost").text, "10");
    take("cards/1/touch");
    take("cards/2/touch");
    // The first card is free, the second costs 10 and the third 20.
    EXPECT_EQ(player->count({Type::Diamond}), diamonds - 30);
    EXPECT_EQ(refused(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", 2}}), EErrorCode::AwardAlreadyGain);
}

TEST_F(Tower, NoCardCostsWhatCouldNotBeRead) {
    standOn(10);
    int diamonds = player->count({Type::Diamond});
    // The places are taken beforehand, because the taps below go to the stage itself, with one
    // finger still lying on a card.
    auto middle = [this](std::string_view card) {
        Box box = onStage(see<Node>(card));
        return Point{box.x + box.width / 2, box.y + box.height / 2};
    };
    Point first = middle("cards/0/touch"), second = middle("cards/1/touch"), third = middle("cards/2/touch");
    // A second finger rests on the third card while the first card is taken. When it lifts, the
    // card is no longer free, so he is told the new price and nothing is bought.
    stage.press(1, third);  // while it is free
    stage.tap(first);
    pass(1);
    stage.lift(1, third);
    EXPECT_EQ(said(), "价格已变为10钻石");
    pass(0.2);
    // Only 0.2 after the price was told is too soon to have read it; 0.5 later the same card is
    // sold for 10.
    stage.tap(second);
    EXPECT_EQ(player->count({Type::Diamond}), diamonds);
    pass(0.5);
    tap("cards/1/touch");
    EXPECT_EQ(player->count({Type::Diamond}), diamonds - 10);
}

TEST_F(Tower, ABuffIsBoughtOnceAndFightsAlong) {
    standOn(6);
    tap("offers/0/touch");
    tap("offers/0/touch");
    EXPECT_EQ(said(), "已经购买");
    tap("btnBuffs");
    EXPECT_TRUE(see<Label>("buffs/0/text").text.ends_with(" +20%(10)"));
    standOn(8);
    // Bought with a count of 10, of which the climb from 6 to 8 has used one.
    EXPECT_EQ(kPataHandler->part("BaseInfo")["BuffList"][0]["Count"].num(), 9);
    EXPECT_EQ(ask(MSG_ID::WS_Pata_FightStart_Req, {{"Layer", 8}})["BattleInfo"]["SelfFormation"][0]["BuffList"].size(), 1);
}

TEST_F(Tower, TheNextDayASweepPassesWhatWasClimbed) {
    standOn(22);
    moveClock(86400'000);
    standOn(1);
    // He had climbed to 22, and the sweep ends five layers lower.
    EXPECT_EQ(see<Label>("sweepsTo").text, "可扫荡到:17层");
    tap("btnSweep");
    ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
    // The 17 layers are 12 guards, two with buffs (6 and 16) and three with cards (3, 10 and 13);
    // the lines tell of the guards.
    EXPECT_EQ(see<Rows>("lines").count(), 12);
    Value told = kPataHandler->getSweepStep()["AwardList"];
    // The list is shared with the handler, so taking the twelfth entry away here changes what the
    // window reads.
    told.remove(11);  // as if the server had told it in two steps
    pass(1.1);
    EXPECT_EQ(see<Rows>("lines").count(), 11);
    EXPECT_FALSE(see<Node>("btnOk").visible);
    ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
    pass(1.1);
    EXPECT_TRUE(see<Node>("btnOk").visible);
    tap("btnOk");
    for (const char* hint : {"还有1层增益效果可激活", "还有0层增益效果可激活"}) {
        EXPECT_EQ(see<Label>("hint").text, hint);
        // A buff may be left unbought, so the way on is open from the start; the cards further
        // down hold him until one is turned.
        EXPECT_NE(see<Node>("btnNext").grey, Node::Yes);
        tap("offers/1/touch");
        tap("btnNext");
    }
    for (const char* layer : {"第 3 层", "第 10 层", "第 13 层"}) {
        EXPECT_EQ(see<Node>("btnNext").grey, Node::Yes);
        tap("btnNext");  // not before a card is turned
        EXPECT_EQ(see<Label>("title").text, layer);
        take("cards/0/touch");
        EXPECT_NE(see<Node>("btnNext").grey, Node::Yes);
        tap("btnNext");
    }
    ASSERT_TRUE(until("Pata"));
    EXPECT_EQ(see<Digits>("layer").text, "18");
    // The 12 guards bring 100 each.
    EXPECT_EQ(see<Digits>("score").text, "1200");
    // The day's sweep is done, and another is refused.
    EXPECT_EQ(refused(MSG_ID::WS_Pata_StartSaoDang_Req), EErrorCode::ConditionNotMet);
}

TEST_F(Tower, WhoStopsForTheNightWhereHeMayGoOnHasPassedThatLayer) {
    for (int layer : {12, 20, 200}) {  // a guard, cards, and the top
        standOn(layer);
        // The request for the next layer is left out on purpose: he has beaten the guard or turned
        // a card and then stopped there for the night.
        beat({{"Layer", layer}});
        ask(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", 1}});
        moveClock(86400'000);
        standOn(1);
        EXPECT_TRUE(kPataHandler->hasPassed(layer));
        // From 12 the best layer becomes 13 and from 20 it becomes 21, but above 200 there is
        // none, so it stays.
        EXPECT_EQ(kPataHandler->part("BaseInfo")["BestLayer"].num(), std::min(layer + 1, 200));
    }
}

TEST_F(Tower, ADoubleClickInASweepPassesNoBuffsUnseen) {
    climbTower(*player, 32);
    standOn(1);
    tap("btnSweep");
    ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
    tap("btnOk");
    ASSERT_EQ(see<Label>("title").text, "第 6 层");
    pass(1);
    Box button = onStage(see<Node>("btnNext"));
    // Two taps 0.1 apart on the same place. The first leads from 6 to 16; the second must not pass
    // 16 before he could see what it offers.
    for (int half = 0; half < 2; half++) {
        stage.tap({button.x + button.width / 2, button.y + button.height / 2});
        pass(0.1);
    }
    EXPECT_EQ(see<Label>("title").text, "第 16 层");
}

TEST_F(Tower, TheFreeCardsOfASweepOpenAsFastAsTheyAreTapped) {
    climbTower(*player, 32);
    // The earlier steps are passed by requests, so that the window opens on the first layer of
    // cards.
    for (MSG_ID step : {MSG_ID::WS_Pata_StartSaoDang_Req, MSG_ID::WS_Pata_SaoDangNext_Req, MSG_ID::WS_Pata_SaoDangNext_Req}) ask(step);
    standOn(1);
    Box card = onStage(see<Node>("cards/0/touch")), next = onStage(see<Node>("btnNext"));
    for (const char* layer : {"第 3 层", "第 10 层", "第 13 层"}) {
        EXPECT_EQ(see<Label>("title").text, layer);
        // The way on is tapped 0.1 after the card, without waiting for the award. That it worked
        // shows in the title of the next round.
        for (const Box& under : {card, next}) {
            stage.tap({under.x + under.width / 2, under.y + under.height / 2});
            pass(0.1);
        }
    }
}

TEST_F(Tower, AnImpatientClimberPassesNoBuffsUnseen) {
    standOn(5);
    beat({{"Layer", 5}});
    login();
    showPataWnd();
    pass(1.2);
    Box button = onStage(see<Node>("btnGoOn"));
    // Forty taps 0.2 apart go on long after he has reached layer 6, where buffs are offered. They
    // must not carry him past it; after a pause of 0.5 a single tap does.
    for (int taps = 0; taps < 40; taps++) {
        stage.tap({button.x + button.width / 2, button.y + button.height / 2});
        pass(0.2);
    }
    EXPECT_EQ(kPataHandler->getLayer(), 6);
    pass(0.5);
    tap("btnGoOn");
    EXPECT_EQ(kPataHandler->getLayer(), 7);
}

TEST_F(Tower, NoSweepBeginsOnTheWayToAFight) {
    climbTower(*player, 22);
    standOn(1);
    tap("btnFight");
    // The line-up is already on its way, so this tap must not begin a sweep; the fight below has
    // to start as usual.
    tap("btnSweep");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFight");
    EXPECT_TRUE(g_CombatSystem.isFighting());
}

TEST_F(Tower, ShowsWhereTheClimbStandsThoughAnAnswerWasLost) {
    standOn(2);
    beat({{"Layer", 2}});
    lose(MSG_ID::WS_Pata_NextLayer_Req, {{"Layer", 2}});
    pass(1);
    // He beat the guard of 2 and went on, but saw no answer; the login alone must bring him to the
    // free cards of 3.
    EXPECT_EQ(see<Digits>("layer").text + see<Label>("cards/0/state").text, "3免 费");
    lose(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", 1}});
    // The turned card is marked as taken, and the next one has its price, which is 5 on this
    // layer.
    EXPECT_EQ(see<Label>("cards/0/state").text + see<Digits>("cards/1/cost").text, "已领取5");
    EXPECT_TRUE(see<Node>("cards/1/price").shown());
    moveClock(86400'000);
    login();
    pass(1.1);
    // The night puts him back on layer 1 and clears the score, and the open window must follow.
    EXPECT_EQ(see<Digits>("layer").text + " " + see<Digits>("score").text, "1 0");
}

TEST_F(Tower, ASweepGoesOnWhereItStandsThoughAnAnswerWasLost) {
    standOn(22);
    moveClock(86400'000);
    standOn(1);
    tap("btnSweep");
    lose(MSG_ID::WS_Pata_SaoDangNext_Req);
    EXPECT_EQ(see<Label>("hint").text, "还有1层增益效果可激活");
    tap("btnNext");
    lose(MSG_ID::WS_Pata_SaoDangNext_Req);
    EXPECT_EQ(see<Label>("title").text, "第 3 层");
    // Neither request may leave a layer of cards while none has been turned; the window then says
    // the same in its own words.
    for (MSG_ID leave : {MSG_ID::WS_Pata_SaoDangNext_Req, MSG_ID::WS_Pata_SaoDangTurnBrandNext_Req})
        EXPECT_EQ(refused(leave), EErrorCode::ConditionNotMet);
    tap("btnNext");
    EXPECT_EQ(said(), "您有奖励未领取。");
}

TEST_F(Tower, ASweepByNightSellsNoBuffThatIsGoneByMorning) {
    climbTower(*player, 22);
    standOn(1);
    tap("btnSweep");
    ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
    tap("btnOk");
    while (!rests(EFuncType::Pata)) moveClock(600'000);
    pass(1.1);
    int diamonds = player->count({Type::Diamond});
    tap("offers/1/touch");
    EXPECT_TRUE(said().starts_with("夜间休整中")) << said();
    EXPECT_EQ(see<Node>("offers").grey, Node::Yes);
    Value offer = kPataHandler->getSweepStep()["BuffLayerInfo"]["BuyList"][1];
    // The server refuses too, so the diamonds stay even if a client should ask.
    EXPECT_EQ(refused(MSG_ID::WS_Pata_SaoDangBuyBuff_Req, {{"BuffId", offer["BuffId"]}}), Resting);
    EXPECT_EQ(player->count({Type::Diamond}), diamonds);
    // Only the sale stops at night: the sweep itself goes on, past the second layer with buffs to
    // the first one with cards.
    for (int step = 0; step < 2; step++) tap("btnNext");
    EXPECT_EQ(see<Label>("title").text, "第 3 层");
}

TEST_F(Tower, TheScorePaysEachThresholdOnce) {
    climbTower(*player, 8);
    standOn(1);
    EXPECT_TRUE(see<Node>("scoreNotify").visible);
    tap("btnScoreAward");
    for (auto* cell : {"cells/0/claimable", "cells/1/claimable", "cells/2/far"}) take(cell);
    EXPECT_EQ(player->count({Type::HeroFrag, 4010}), 2);
    EXPECT_EQ(see<ItemStrip>("claimed").filled().size(), 4u);
    EXPECT_FALSE(kPataHandler->getJiFenNotify());
    EXPECT_EQ(refused(MSG_ID::WS_Pata_GetScoreAward_Req, {{"AwardScore", 300}}), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_Pata_GetScoreAward_Req, {{"AwardScore", 1000}}), EErrorCode::ConditionNotMet);
    // Five steps lead from 1-10 to 51-60; the sixth has nowhere left to go.
    for (int i = 0; i < 6; i++) tap("btnRight");
    EXPECT_EQ(see<Label>("page").text, "51-60");
}

TEST_F(Tower, AnAwardWhoseAnswerWasLostIsShownAsTaken) {
    climbTower(*player, 8);
    standOn(1);
    tap("btnScoreAward");
    // Claimed past the open window, which learns of it only through the login.
    ask(MSG_ID::WS_Pata_GetScoreAward_Req, {{"AwardScore", 300}});
    login();
    pass(1.1);
    EXPECT_TRUE(see<Node>("cells/0/taken").visible);
}

TEST_F(Game, TheTowerCallsOnlyForFirstPassagesThatPay) {
    Value claimed = Value::list();
    for (auto& target : qoTargetTaskTable)
        if (target.type == ETargetTaskType::Pata && target.param2 < 100) claimed.add(target.id);
    g_GameData.set("TargetTask", Value::list({Value{{"TaskType", ETargetTaskType::Pata}, {"GetList", claimed}}}));
    auto calls = [](int best) {
        g_GameData.set("PataInfo", {{"BaseInfo", {{"Layer", 2}, {"BestLayer", best}}}});
        return kRedPointHandler->hasTargetTaskRed(ETargetTaskType::Pata);
    };
    // A best layer of 100 means that 99 is passed, and all targets below 100 are claimed, so
    // nothing calls. At 101 the target of layer 100 pays.
    EXPECT_FALSE(calls(100));
    EXPECT_TRUE(calls(101));
    // A number that the table doesn't know adds to the length of the list. Comparing how many are
    // claimed with how many are reached would then hide the open target.
    claimed.add(-1);  // taken when the table had it
    EXPECT_TRUE(calls(101));
}

TEST_F(Game, ALayerOfCardsCallsUntilOneIsTurned) {
    Served::Clock morning;
    g_GameData.set("BaseInfo", {{"Level", 30}});
    Value turned = Value::list();
    g_GameData.set("PataInfo", {{"BaseInfo", {{"Layer", 10}}}, {"AwardLayerInfo", {{"AwardLayerInfo", {{"BrandList", turned}}}}}});
    EXPECT_TRUE(hasTowerRed());
    // The list is shared with the client's data, so the card counts as turned there too.
    turned.add({{"Index", 1}});
    EXPECT_FALSE(hasTowerRed());
}

TEST_F(Game, TheTopOfTheTowerLeadsNowhere) {
    g_GameData.set("PataInfo", {{"BaseInfo", {{"Layer", 200}, {"BestLayer", 200}}}});
    showPataWnd();
    pass(1.5);
    // Passing a layer otherwise means that the best one lies above it; for 200 there is no such
    // layer, and it counts as passed all the same.
    EXPECT_TRUE(see<Node>("summit").visible && !see<Node>("btnGoOn").visible && kPataHandler->hasPassed(200));
    EXPECT_EQ(see<Image>("ahead/1/kind").path, "image/pata/pata_layerTop.png");
}

TEST(TowerAndTrialTables, HoldAllThatTheyName) {
    for (auto& layer : qoPataLayerBaseTable) {
        // Compared as two truths, so it fails both for a fight without a guard and for a guard on
        // a layer without a fight. The cards below are held to the same rule.
        EXPECT_EQ(bool(qoPataMatchBossTable.find(layer.layer)), layer.layerType == EPataLayerType::Fight) << layer.layer;
        EXPECT_EQ(qoPataTurnBrandAwardTable[layer.layer].pools.size() >= PataCards, layer.layerType == EPataLayerType::Award)
            << layer.layer;
    }
    EXPECT_TRUE(std::ranges::is_sorted(qoPataScoreAwardTable, {}, &ScoreAward::score));
    for (auto& degree : qoHeroTrialDegreeTable)
        for (int wave : degree.waves) {
            EXPECT_FALSE(qoHeroTrialBossTable[wave].monsterList.empty()) << wave;
            for (auto& monster : qoHeroTrialBossTable[wave].monsterList) EXPECT_TRUE(qoHeroTable.find(monster.monsterId)) << wave;
        }
}

// ---- Trials

struct Trials : Fought {
    // The weekday runs from 1 to 7, with 7 for Sunday: a serverDay of 3 gives 7 and one of 4 gives
    // 1. The clock only moves forward, by six days at most, and not at all if the day is right
    // already.
    void openOn(int weekday, int vip = 0) {
        while ((serverDay() + 3) % 7 + 1 != weekday) moveClock(86400'000);
        player->data["BaseInfo"].set("VipLevel", vip);
        login();
        kHeroTrialHandler->openHeroTrial();
    }
};

TEST_F(Trials, EachKindIsWonOnASundayAndAllTogetherPay) {
    // On a Sunday each kind is open, so all of them can be won on one day.
    openOn(7);
    for (int trial = 1; trial <= ETrialType::MaxCount; trial++) {
        // Before each win the common award must still be refused, since at least this kind is
        // missing.
        tap("btnClaim");
        EXPECT_EQ(said(), "所有类型的相同难度通过时可获得奖励");
        tap("trials/" + std::to_string(trial - 1) + "/btnOpen");
        EXPECT_EQ(see<Label>("levels/1/condition").text, "前置3星可挑战本难度");
        tap("levels/0/btnFight");
        fight();
        ASSERT_TRUE(settlement("BalanceWin")) << trial;
        tap("btnReturn");
        ASSERT_TRUE(until("TrialDetail"));
        // One win uses one attempt: the gold trial has a single one a day, the others have three.
        EXPECT_EQ(see<Digits>("count").text, trial == ETrialType::GoldCopy ? "0/1" : "2/3");
        EXPECT_EQ(see<Label>("levels/5/condition").text, "(85级开放）");
        tap("close");
    }
    tap("btnClaim");
    closeAwards();
    EXPECT_EQ(see<Label>("targetTitle").text, "全部通过普通难度可获得");
}

TEST_F(Trials, ALineUpLeftOpenOverNightOffersNoFightOnceItsTrialHasClosed) {
    openOn(7);
    tap("trials/2/btnOpen");
    tap("levels/0/btnFight");
    ASSERT_TRUE(until("Embattle"));
    EXPECT_NE(see<Node>("btnFight").grey, Node::Yes);
    // From Sunday to Monday the third trial closes, while its line-up is still open.
    moveClock(86400'000);
    login();
    pass(1.5);
    EXPECT_EQ(see<Node>("btnFight").grey, Node::Yes);
    tap("btnFight");
    EXPECT_EQ(said(), "今日不开放");
    pass(4);
    tap("close");
    ASSERT_TRUE(until("TrialDetail"));
    tap("levels/0/btnFight");
    EXPECT_EQ(said(), "今日不开放");  // he has used no attempt
}

TEST_F(Trials, ALineUpBroughtBackByADetourOffersNoFightOnceTheLastAttemptIsSwept) {
    passTrials(*player, ETrialLevel::Normal);
    // The sweep below needs vip 2, and the fifth trial has just one attempt a day, so a single
    // sweep uses it up.
    openOn(1, 2);
    tap("trials/4/btnOpen");
    tap("levels/0/btnSmallFight");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFormation");
    ASSERT_TRUE(until("Formation"));
    // Swept by a request while the line-up lies under another window; when it comes back, it has
    // to notice that no attempt is left.
    ASSERT_FALSE(refused(MSG_ID::WS_Trial_SaoDang_Req, {{"TrialType", ETrialType::GoldCopy}, {"Level", 1}}));
    login();
    tap("close");
    ASSERT_TRUE(until("Embattle"));
    EXPECT_EQ(see<Node>("btnFight").grey, Node::Yes);
    tap("btnFight");
    EXPECT_EQ(said(), "今日次数已用完");
}

TEST_F(Trials, AreSweptByVipsOnTheirDaysWhileAttemptsLast) {
    passTrials(*player, ETrialLevel::Normal);
    openOn(1);
    EXPECT_EQ(see<Label>("trials/2/days").text, "每周二,四,六,日开放");
    tap("trials/2/btnOpen");
    EXPECT_EQ(said(), "今日不开放");
    EXPECT_EQ(refused(MSG_ID::WS_Trial_FightStart_Req, {{"TrialType", 3}, {"Level", 1}}), EErrorCode::NotOpen);
    tap("trials/0/btnOpen");
    EXPECT_EQ(see<Label>("sweepsLocked").text, "扫荡vip2开启");
    tap("levels/0/btnSweep");
    EXPECT_EQ(said(), "扫荡vip2开启");
    tap("close");

    // It is Monday already, so only the vip level changes and the attempts are untouched.
    openOn(1, 2);
    tap("trials/0/btnOpen");
    tap("levels/0/btnSweep");
    // With the first sweep this makes four tries for three attempts: the last one is refused, and
    // three items have come in.
    for (int again = 0; again < 3; again++) {
        pass(0.5);
        tap("btnAgain");
    }
    EXPECT_EQ(said(), "今日次数已用完");
    EXPECT_EQ(see<Button>("btnAgain").grey, Node::Yes);
    EXPECT_EQ(player->count({Type::Item, 2040301}), 3);
    tap("close");
    ASSERT_TRUE(until("TrialDetail"));
    EXPECT_EQ(see<Digits>("count").text, "0/3");
}

TEST_F(Trials, TheTransportGivesMoreStarsForMoreDamage) {
    struct {
        int grade, damage, stars;
    } fights[] = {{EBattleResult::Win2, 30, 1}, {EBattleResult::Win1, 60, 2}, {EBattleResult::Win3, 100, 3}};  // as the battle grades them
    for (auto [grade, damage, stars] : fights) {
        // There is one attempt a day, so the count is cleared before each of the three fights.
        player->today("Trials").set(std::to_string(ETrialType::GoldCopy), 0);
        Value order = ask(MSG_ID::WS_Trial_FightStart_Req, {{"TrialType", ETrialType::GoldCopy}, {"Level", 1}})["BattleInfo"];
        Value result = signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", grade}, {"HpPercent", damage}});
        // The stars follow the damage: 30 gives one, 60 two and 100 three, though the grades sent
        // along are named in another order.
        EXPECT_EQ(ask(MSG_ID::WS_Trial_FightResult_Req, result)["Result"].num(), stars) << damage;
    }
}

TEST_F(Trials, NobodyRunsPastTheClawTwice) {
    for (int i = 0; i < 20; i++) {
        // Without the old record the server lays out new dolls. Chance decides which, hence the
        // twenty rounds.
        player->data.remove("Dolls");
        std::set<int> heroes;
        for (Value doll : ask(MSG_ID::WS_Dolls_GetInfo_Req)["DollsInfo"]["ItemList"]) heroes.insert(doll["Item"]["Id"].num());
        // The set drops repeated ids, so a doll that came twice would make it smaller than nine.
        ASSERT_EQ(heroes.size(), 9);  // with the bomb
    }
}

TEST_F(Trials, TheClawsPrizeIsHisAndShownByItsWindow) {
    player->gain({Type::DollsMoney, 0, 20});
    WS_Dolls_PutCoin_Req(20);
    int grabs = 0;
    for (; grabs < 20; grabs++) {
        // The answer to the last grab arrives with a frame, so the result is read after it and
        // before the next grab.
        frame();
        if (kHeroTrialHandler->DollsGrabResult == 1) break;
        Value dolls = kHeroTrialHandler->DollsList;
        WS_Dolls_Grab_Req(std::max(dolls[0]["Index"].num(), dolls[1]["Index"].num()));
    }
    // Each grab costs one coin, and the loop leaves before counting another, so `grabs` is the
    // number that were made.
    EXPECT_EQ(kHeroTrialHandler->DollsInfo["DollsCount"].num(), 20 - grabs);
    EXPECT_EQ(g_GameData["HeroFragList"][0]["Count"].num(), 5);
    // The fragments are his as soon as the claw has caught them, but the window waits until the
    // catch is revealed.
    EXPECT_FALSE(shownWindow("Award"));
    reveal(kHeroTrialHandler->caught);
    EXPECT_TRUE(shownWindow("Award"));
    // A negative number of coins must be refused and not booked the other way round.
    EXPECT_EQ(refused(MSG_ID::WS_Dolls_PutCoin_Req, {{"Count", -5}}), EErrorCode::ConditionNotMet);
}
