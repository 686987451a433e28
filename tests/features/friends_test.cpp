/*
 * Plays the friends feature from both ends: taps drive the client's windows, while requests sent
 * as the player or as somebody else go straight to the server's rules. The two ends share one
 * world, so a test can change a server record directly and then check what a window makes of it.
 * What is changed behind the client's back becomes visible once its data are fetched again or the
 * player logs in anew, so that step has to come before the next look at a window. Several tests
 * also move the clock, because gifts, deletions, interactions and bosses are all bound to time.
 */
#include "engine/Rich.h"
#include "features/campaign/campaign.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/mail/qoMailHandler.h"
#include "rules/friends/friendRules.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/hunters.h"
#include "support/social.h"

using Type = ECommonAwardType;

// Tests hand out exactly this sum, so a single oath (offers/5) empties the purse: 20000 - 20000 =
// 0.
constexpr int OathPrice = 20000;  // of the dearest interaction, in gold

// Adds to Sociable the short walks that several tests below begin with.
struct Friends : Sociable {
    // Waits for the window before returning, since taps on its tabs need it to be there. A failed
    // ASSERT leaves only this helper; the test that called it goes on.
    void open() {
        kFriendHandler->openFriend();
        ASSERT_TRUE(until("Friend"));
    }
    // Takes the first boss in the list through the line-up and plays the battle. It stops short of
    // the result, so a caller waits for settlement("FriendBossBalance") itself.
    void fightBoss() {
        askFriendBoss();
        ASSERT_TRUE(until("FriendBossList"));
        tap("bosses/0/btnFight");
        pass(1.5);
        tap("fight");
        fight();
    }
    // Asks the server afresh at every call, as the other. It reads the first entry of his list, so
    // it fits only tests in which the player is his first friend.
    Value bondOfOther() { return asks(*other, MSG_ID::WS_Friends_GetData_Req)["RetData"]["FriendsList"][0]; }
};

// A search matches parts of names too: 孟德 also finds 曹孟德, but the exact match has to take row 0.
TEST_F(Friends, WhoBearsJustThatNameIsFoundFirst) {
    raise(*world.enter(1003, 1), "孟德");
    open();
    tap("tab4");
    type("wanted", "孟德");
    tap("btnSearch");
    EXPECT_EQ(see<Label>("found/0/name").text, "孟德");
    EXPECT_EQ(see<Label>("found/1/name").text, "曹孟德");
}

TEST_F(Friends, AreFoundAskedAndLost) {
    open();
    tap("tab4");
    tap("btnSearch");
    EXPECT_EQ(said(), "请输入玩家的名字");
    // The blanks around the name are typed on purpose; the answer must be about an unknown player,
    // not about a missing name.
    type("wanted", " 无名氏 ");
    tap("btnSearch");
    EXPECT_EQ(said(), "没有此玩家");
    tap("wanted");
    stage.type(" 孟德　");  // in the other one's place, and with a wide blank
    tap("btnSearch");
    tap("found/0/btnAdd");
    EXPECT_EQ(said(), "申请成功");
    EXPECT_EQ(see<Button>("found/0/btnAdd").title->text, "添加");  // he may yet refuse
    EXPECT_TRUE(friendsOf(*player).empty());
    EXPECT_NE(refusalOf(*player, MSG_ID::WS_Friends_ApplyPass_Req, {{"PlayerId", other->id()}}), 0);  // only the other can agree
    asks(*other, MSG_ID::WS_Friends_ApplyPass_Req, {{"PlayerId", player->id()}});
    // Leaving the tab and coming back shows the found row anew, now that the other has agreed.
    tap("tab1");
    tap("tab4");
    EXPECT_EQ(see<Button>("found/0/btnAdd").title->text, "已添加");
    tap("tab1");
    EXPECT_EQ(see<Label>("friends/0/name").text, "曹孟德");
    EXPECT_EQ(see<Label>("friends/0/seen").text, "在线");

    tap("friends/0/open");
    EXPECT_TRUE(see<Node>("heroes/item2").shown());
    EXPECT_FALSE(see<Node>("heroes/item3").shown());
    tap("btnDelete");
    tap("right");
    EXPECT_EQ(see<Rows>("friends").count(), 0);
    EXPECT_EQ(see<Digits>("deleted").text, "1/3");
    // Deleting works on both sides: the other loses the player as well.
    EXPECT_TRUE(friendsOf(*other).empty());

    // One deletion is already spent, so two more make 3 of 3. Three new friends less two leave one
    // whose card can still be opened.
    for (int i = 0; i < 3; i++) befriend(*player, firstPerson + i);
    for (int i = 0; i < 2; i++) asks(*player, MSG_ID::WS_Friends_Delete_Req, {{"PlayerId", firstPerson + i}});
    // The changes above went past the window, so the client has to fetch the list before row 0 is
    // right.
    WS_Friends_GetData_Req();
    pass(0.3);
    tap("friends/0/open");
    // A grey button still takes taps; it gives the reason and leaves the card open.
    EXPECT_EQ(see<Node>("btnDelete").grey, Node::Yes);
    tap("btnDelete");
    EXPECT_EQ(said(), "今日删除好友次数已用完");
    EXPECT_EQ(frontWindow()->name, "FriendInfo");
}

// A new search or refresh must put the list back at its top, even if the player had scrolled down.
TEST_F(Friends, NewFacesAreSeenFromTheFirstOn) {
    open();
    for (auto [tab, list, button] : {std::tuple("tab4", "found", "btnSearch"), {"tab5", "recommended", "btnRefresh"}}) {
        tap(tab);
        // Wrapping one side in std::string compares the text; two bare literals would compare
        // pointers.
        if (list == std::string("found")) type("wanted", "军师");
        tap(button);
        // Row 5 is the sixth, so scrolling to it needs more than five rows.
        ASSERT_GT(see<Rows>(list).count(), 5);
        see<Rows>(list).showRow(5);
        tap(button);
        EXPECT_EQ(see<Rows>(list).offset().y, 0) << list;
    }
}

TEST_F(Friends, ApplicantsAreRefusedOrTakenWhileThereIsRoom) {
    open();  // one of the people has noticed him
    asks(*other, MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", player->id()}});
    tap("tab3");
    // The other applied last and stands in row 1, behind the applicant who was there already.
    EXPECT_EQ(see<Label>("applicants/1/since").text, "一分钟内");
    tap("applicants/0/btnRefuse");
    tap("right");
    ASSERT_EQ(see<Rows>("applicants").count(), 1);
    EXPECT_TRUE(see<Node>("notifyApplyBtn").visible);

    // Fills the list right up to its limit, so that the remaining applicant finds no room.
    for (int i = 0; i < friendRules::mostFriends(6); i++) befriend(*player, firstPerson + i);
    WS_Friends_GetData_Req();
    pass(0.3);
    EXPECT_EQ(see<Node>("applicants/0/btnAgree").grey, Node::Yes);
    tap("applicants/0/btnAgree");
    EXPECT_EQ(said(), "好友数量已达上限[3851]");
    // One friend fewer leaves exactly one place, and the same applicant can now be taken.
    asks(*player, MSG_ID::WS_Friends_Delete_Req, {{"PlayerId", firstPerson}});
    tap("applicants/0/btnAgree");
    EXPECT_EQ(see<Rows>("applicants").count(), 0);
    EXPECT_EQ(friendsOf(*other), std::vector{player->id()});
}

// When an applicant is accepted the next one moves up under the finger, so quick further taps must
// not accept him too.
TEST_F(Friends, ADoubleTapAcceptsOneApplicant) {
    open();
    asks(*other, MSG_ID::WS_Friends_Apply_Req, {{"PlayerId", player->id()}});
    tap("tab3");
    ASSERT_EQ(see<Rows>("applicants").count(), 2);
    // The place is measured once and then tapped blindly, as a finger would, whatever row lies
    // there by then.
    Box agree = onStage(see<Node>("applicants/0/btnAgree"));
    pass(0.5);
    // Three taps, 0.3 apart, may take only the first applicant: 2 rows become 1. After a longer
    // pause a tap counts again.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap({agree.x + agree.width / 2, agree.y + agree.height / 2});
    EXPECT_EQ(see<Rows>("applicants").count(), 1);
    pass(0.3);
    tap("applicants/0/btnAgree");
    EXPECT_EQ(see<Rows>("applicants").count(), 0);
}

// On seven days running, the one new applicant has to be online when he appears.
TEST_F(Friends, WhoAsksForFriendshipIsThere) {
    for (int day = 1; day < 8; day++) {
        moveClock(86400'000);
        // Refusing everybody first empties the list, so the single applicant counted below has
        // come since.
        asks(*player, MSG_ID::WS_Friends_ApplyRefuseAll_Req);
        Value applicants = asks(*player, MSG_ID::WS_Friends_GetData_Req)["RetData"]["FriendsApplyList"];
        ASSERT_EQ(applicants.size(), 1) << day;
        EXPECT_EQ(applicants[0]["PlayerBaseInfo"]["Online"].num(), 1) << day;
    }
}

TEST_F(Friends, GiveEachOtherStaminaOnceADay) {
    befriend(*player, other->id());
    open();
    EXPECT_FALSE(see<Node>("friends/0/btnGet").visible);
    tap("friends/0/btnGive");
    EXPECT_EQ(see<Button>("friends/0/btnGive").title->text, "已赠送");
    // The gift waits on the receiver's side, and the giver gets no notice of his own gift.
    EXPECT_EQ(bondOfOther()["FriendsBaseData"]["GetTili"].num(), EGiftState::Waits);
    EXPECT_FALSE(kFriendHandler->hasFriendsTiliNotify());

    // Counted before the gift is taken, so the difference is the gift alone: 2 points of stamina.
    int stamina = player->count({Type::Tili});
    asks(*other, MSG_ID::WS_Friends_GiveTiliAll_Req);
    tap("friends/0/btnGet");
    EXPECT_EQ(g_GameData["Wealth"]["Tili"].num(), stamina + 2);
    EXPECT_NE(refusalOf(*player, MSG_ID::WS_Friends_GetTiliAll_Req), 0);
    // A day later the same friend may be given stamina again.
    moveClock(86400'000);
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_Friends_GiveTili_Req, {{"PlayerId", other->id()}}), 0);
}

// Uses 25 friends, more than a day's gifts, so that some are left without one when the limit is
// reached.
TEST_F(Friends, ADaysGiftsAreLimited) {
    for (int i = 0; i < 25; i++) befriend(*player, firstPerson + i);
    open();
    tap("btnGiveAll");
    EXPECT_EQ(player->doneToday("FriendGiveTili"), friendRules::tiliMax());
    tap("btnGiveAll");
    EXPECT_EQ(said(), "已达最大赠送次数");
    // The last row has to be scrolled into view before its button can be tapped.
    see<Rows>("friends").showRow(24);
    tap("friends/24/btnGive");
    EXPECT_EQ(said(), "已达最大赠送次数");
    // Goes past the window to show that the server keeps the limit by itself.
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_Friends_GiveTili_Req, {{"PlayerId", firstPerson + 24}}), 3859);

    tap("btnGetAll");  // whatever they have given can be taken
    // Taking is not held to the limit for giving: more than tiliMax() gifts arrive and all are
    // taken.
    EXPECT_GT(player->doneToday("FriendGetTili"), friendRules::tiliMax());
    EXPECT_FALSE(kFriendHandler->canTakeTili());
}

TEST_F(Friends, ACardOpensTheirInteractionsAsTheyStand) {
    befriend(*player, firstPerson);
    player->own("Wealth").set("Diamond", 100);
    // The purse was changed on the server; logging in brings the new sum to the client.
    login();
    open();
    tap("friends/0/open");
    tap("btnMeet");
    tap("offers/5/choose");
    ASSERT_TRUE(until("FriendJiaohu"));
    std::string points = see<Label>("points").text;
    tap("close");
    tap("btnMeet");
    // Reopened, the window must show the points reached before, and offer no second choice.
    EXPECT_EQ(see<Label>("points").text, points);
    EXPECT_FALSE(see<Node>("choice").visible);
}

TEST_F(Friends, WhatHeHasSpentOnOneTurnsTheNextOnesPriceRed) {
    for (int i = 0; i < 2; i++) befriend(*player, firstPerson + i);
    player->own("Wealth").set("Gold", OathPrice);
    login();
    open();
    tap("tab2");
    tap("interactions/0/btnMeet");
    EXPECT_EQ(see<Digits>("offers/5/cost").strip, "font/rank_num_white.png");
    tap("offers/5/choose");
    ASSERT_TRUE(until("FriendJiaohu"));
    tap("close");
    // Someone already met moves to the end of the list, so row 0 is now the second friend. The
    // purse holds 0, and his price has to be red at once.
    tap("interactions/0/btnMeet");
    EXPECT_EQ(see<Digits>("offers/5/cost").strip, "font/rank_num_red.png");
}

// The button that opens the interactions lies partly under an offer in the window it opens, so
// repeated taps at one spot could buy something unseen.
TEST_F(Friends, SomeTapsAtOneOfThemBuyHimNothingUnread) {
    for (int i = 0; i < 2; i++) befriend(*player, firstPerson + i);
    player->own("Wealth").set("Gold", OathPrice);
    login();
    open();
    tap("tab2");
    tap("interactions/1/btnMeet");
    Box offer = onStage(see<Node>("offers/5/choose"));
    tap("close");
    Box meet = onStage(see<Node>("interactions/1/btnMeet"));
    ASSERT_TRUE(offer.meets(meet));
    // The middle of the strip both buttons share. With the offer from 100 to 200 and btnMeet from
    // 160 to 260, x would be (160 + 200) / 2 = 180.
    Point at{(meet.x + offer.x + offer.width) / 2, meet.y + meet.height / 2};
    // The first tap opens the window and the next three fall on the offer without buying. Only the
    // tap after a longer pause spends the gold.
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(player->count({Type::Gold}), OathPrice);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_EQ(player->count({Type::Gold}), 0);
}

TEST_F(Friends, WhatIsOpenAboutHimClosesWhenHeEndsTheFriendship) {
    befriend(*player, other->id());
    login();
    // The rounds put the card, the interactions and the question about deleting in front in turn;
    // each has to close.
    for (auto [button, window] : {std::pair("", "FriendInfo"), {"btnMeet", "FriendJiaohu"}, {"btnDelete", "MessageBox"}}) {
        open();
        tap("friends/0/open");
        if (*button) tap(button);
        ASSERT_EQ(frontWindow()->name, std::string(window));
        // He ends the friendship once a round, three times in all, which just uses up the
        // deletions of one day.
        asks(*other, MSG_ID::WS_Friends_Delete_Req, {{"PlayerId", player->id()}});
        WS_Friends_GetData_Req();  // as a notice has it fetched
        EXPECT_TRUE(until("Friend"));
        // Makes them friends again, so the next round finds a row to open.
        befriend(*player, other->id());
        WS_Friends_GetData_Req();
        pass(0.5);
    }
}

TEST_F(Friends, AWindowDoesNotOpenWithALaterAnswer) {
    late = true;
    askFriendBoss();
    kFriendHandler->openFriend();
    // An error arrives by hand while both windows still wait for their answers; it has to cancel
    // them, so the late answers open nothing.
    g_WsMsgHandler->receive(R"({"Header":{"MsgID":)" + std::to_string(int(MSG_ID::ErrorCode_Ack)) + R"(},"Msg":{"RetCode":3027}})");
    late = false;
    pass(0.5);
    EXPECT_TRUE(g_Scene->shown().empty());
}

TEST_F(Friends, ABossIsFoughtAsItStandsWhoeverHasWoundedIt) {
    befriend(*player, firstPerson);
    arrive();
    askFriendBoss();
    ASSERT_TRUE(until("FriendBossList"));
    // Bosses found by these people are kept per player, under finder:degree:player. The Value
    // refers to the server's record, so setting it here shows in the next answer.
    Value boss = shared("FriendBosses")[std::to_string(firstPerson) + ":1:" + std::to_string(player->id())];
    ASSERT_TRUE(boss);
    boss.set("HpPercent", 2);
    send(MSG_ID::WS_FriendsBoss_GetInfo_Req);
    pass(0.2);
    EXPECT_EQ(see<Label>("bosses/0/health").text, "2%");
    tap("bosses/0/btnFight");
    // The line-up is already open; it must follow the new health, and the battle must start from
    // 1, not from the 2 first shown.
    boss.set("HpPercent", 1);
    send(MSG_ID::WS_FriendsBoss_GetInfo_Req);
    pass(1.5);
    EXPECT_EQ(see<Label>("health").text, "1%");
    tap("fight");
    ASSERT_TRUE(until("Embattle"));
    fight();
    EXPECT_EQ(g_CombatSystem.battle->start.bossHpPercent, 1);
}

TEST_F(Friends, AFightThatOutlastsItsBossStillPaysButHurtsNoOther) {
    befriend(*player, firstPerson);
    arrive();
    fightBoss();
    moveClock(2 * 3600'000);  // he has paused it for dinner
    player->keepInStep();
    // Two hours on, a new boss stands under the same key. It has to be read after keepInStep(), or
    // it would be the one being fought.
    Value next = shared("FriendBosses")[std::to_string(firstPerson) + ":1:" + std::to_string(player->id())];
    double health = next["HpPercent"].real();
    // Read just before the settlement, so the gain is the pay for this fight; the new boss keeps
    // its health.
    int gold = player->count({Type::Gold});
    ASSERT_TRUE(settlement("FriendBossBalance"));
    EXPECT_GT(player->count({Type::Gold}), gold);
    EXPECT_EQ(next["HpPercent"].real(), health);
    EXPECT_TRUE(player->data["Mails"].find("Title", "好友首领"));
    tap("btnAgain");
    pass(1.5);
    tap("btnFight");
    EXPECT_TRUE(g_CombatSystem.isFighting());  // the next one
}

TEST_F(Friends, AnInteractionRaisesTheGoodwillOfBoth) {
    befriend(*player, other->id());
    befriend(*player, firstPerson);
    player->own("Wealth").set("Gold", OathPrice);
    login();
    open();
    // The notice lasts until the tab with the interactions has been opened once.
    EXPECT_TRUE(kFriendHandler->hasFriendsJhNotify());
    tap("tab2");
    EXPECT_FALSE(kFriendHandler->hasFriendsJhNotify());
    tap("interactions/0/btnMeet");
    tap("offers/5/choose");
    EXPECT_EQ(see<Label>("text").text, "你与曹孟德在桃园中焚香结义,增加好感度60点");
    ASSERT_TRUE(until("FriendJiaohu"));
    // Points count within a level: of the 60 gained, 10 stand towards the next 150.
    EXPECT_EQ(see<Label>("points").text, "10/150");
    EXPECT_EQ(plainText(see<Rich>("log1").shown), "一分钟内 你与曹孟德在桃园中焚香结义,增加好感度60点");
    EXPECT_FALSE(see<Node>("choice").visible);
    EXPECT_EQ(player->count({Type::Gold}), 0);
    // The other's own record rises as well, though only the player acted.
    EXPECT_EQ(bondOfOther()["FriendsBaseData"]["Level"].num(), 1);
    // A second interaction with the same friend on one day is refused, and so is an unknown
    // ActionType with someone not yet met.
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_Friends_Action_Req, {{"PlayerId", other->id()}, {"ActionType", 1}}),
              EErrorCode::NotEnoughCount);
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_Friends_Action_Req, {{"PlayerId", firstPerson}, {"ActionType", 7}}), EErrorCode::InvalidId);
    tap("close");
    EXPECT_EQ(see<Button>("interactions/1/btnMeet").title->text, "已互动");

    // Set on the server's record, hence the fetch that follows.
    player->list("Friends").find("Id", other->id()).set("Level", friendRules::TopGoodwill);
    WS_Friends_GetData_Req();
    pass(0.3);
    EXPECT_EQ(see<Label>("interactions/1/points").text, "10");  // there is no next level to reach
}

TEST_F(Friends, SparringGoesIntoTheirLogAndLeadsBack) {
    befriend(*player, firstPerson + 5);  // who is far stronger
    open();
    tap("friends/0/open");
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("BalanceLose"));
    tap("btnReturn");
    ASSERT_TRUE(until("Friend"));
    tap("friends/0/open");
    tap("btnMeet");
    EXPECT_TRUE(see<Rich>("log1").shown.ends_with("切磋了武艺,战败了"));
}

// With 0 to 39 friends the border is refused each time; with the fortieth it is granted.
TEST_F(Served, FortyFriendsEarnABorder) {
    for (int person = 0; person < 40; person++) {
        EXPECT_EQ(refused(MSG_ID::WS_Common_ActHeadBorderId_Req, {{"HeadBorderId", 27}}), EErrorCode::ConditionNotMet);
        befriend(*player, firstPerson + person);
    }
    ask(MSG_ID::WS_Common_ActHeadBorderId_Req, {{"HeadBorderId", 27}});
}

TEST_F(Friends, ABossIsFoundWornDownAndPaysAllWhoFought) {
    befriend(*player, other->id());
    auto child = world.enter(1004, 1);
    std::vector<std::string> heardByChild;
    child->line = [&](const std::string& frame) { heardByChild.push_back(frame); };
    // Lowers the child's level before any boss is found, since the check on what he heard depends
    // on it.
    child->data["BaseInfo"].set("Level", 10);
    befriend(*other, child->id());
    // One try need not find a boss, so the work and the heartbeat are repeated, at most 50 times;
    // the ASSERT below then ends a vain search.
    for (int tries = 0; tries < 50 && !kFriendHandler->haveNewFriendBoss; tries++) {
        other->did("NormalLevel", 10);
        asks(*other, MSG_ID::WS_Common_HeartBeat_Req);
    }
    ASSERT_TRUE(kFriendHandler->haveNewFriendBoss);
    for (auto& frame : heardByChild) EXPECT_EQ(frame.find("BossInfo"), std::string::npos);  // he may not hunt yet
    EXPECT_FALSE(kFriendHandler->haveNewBoss());                                            // not his own find
    // A boss found by a real player has a key of two parts, finder:degree, and is shared by all
    // who fight it.
    Value boss = shared("FriendBosses")[std::to_string(other->id()) + ":" + kFriendHandler->newBossInfo["BossDegree"].text()];
    Value named = {{"BossRoleId", other->id()}, {"LevelIndex", boss["BossDegree"]}};
    auto stranger = world.enter(1003, 1);
    raise(*stranger, "路人");
    // Only friends of the finder may fight; this man is nobody's friend here.
    EXPECT_EQ(refusalOf(*stranger, MSG_ID::WS_FriendsBoss_FightStart_Req, named), EErrorCode::InvalidId);

    boss.set("Level", 10);
    int gold = player->count({Type::Gold});
    fightBoss();
    ASSERT_TRUE(settlement("FriendBossBalance"));
    EXPECT_EQ(see<Label>("attacks").text, "攻击次数: 4/5");
    EXPECT_LT(boss["HpPercent"].real(), 100);
    ASSERT_GT(boss["HpPercent"].real(), 0);
    EXPECT_GT(g_GameData["Wealth"]["Gold"].num(), gold);

    boss.set("HpPercent", 0.01);
    // The client keeps its own copy of the boss, and btnAgain fetches nothing in between, so both
    // have to be worn down for the next blow to kill.
    kFriendHandler->curBossInfo.set("HpPercent", 0.01);
    tap("btnAgain");
    fight();
    ASSERT_TRUE(settlement("FriendBossBalance"));
    EXPECT_TRUE(see<Node>("killedByMe").visible);
    int heapsOfGold = 0;
    // Each comparison adds 0 or 1. Gold must come as one entry, not as a separate heap for each
    // reward.
    for (Value award : g_CombatSystem.awardList) heapsOfGold += award["Type"].num() == Type::Gold;
    EXPECT_EQ(heapsOfGold, 1);
    EXPECT_EQ(see<Node>("btnAgain").grey, Node::Yes);
    tap("btnAgain");
    EXPECT_EQ(said(), "BOSS已经被击杀");
    tap("btnReturn");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(kFriendHandler->bossList.size(), 0);
    // Gives the first line of a letter. Without a line break find() returns npos, and substr()
    // then gives the whole text.
    auto opening = [](const Value& letter) { return letter["Content"].text().substr(0, letter["Content"].text().find('\n')); };
    // The killer's own letter addresses him, while the finder's names him.
    EXPECT_TRUE(opening(kMailHandler->MailList.find("Title", "首领参与奖励")).ends_with("已被主公击杀。"));
    EXPECT_TRUE(opening(other->data["Mails"].find("Title", "首领发现奖励")).ends_with("已被刘玄德击杀。"));
    EXPECT_NE(refusalOf(*player, MSG_ID::WS_FriendsBoss_FightStart_Req, named), 0);
}

TEST_F(Fought, ABossWhomAWinHasFoundStandsBeforeTheMap) {
    showLevelDialog(ELevelType::Normal, 7, 70002);
    tap("btnAttack");
    fight();
    ASSERT_TRUE(settlement("BalanceWin"));
    kFriendHandler->newBossInfo = {{"BossRoleId", player->id()}, {"BossDegree", 1}, {"BossTid", 4017}, {"Level", 1}, {"EndTm", 9e9}};
    // The boss has to be in the list too: one that is missing there counts as fallen and is not
    // announced.
    kFriendHandler->bossList.add(kFriendHandler->newBossInfo);
    kFriendHandler->haveNewFriendBoss = true;
    tap("btnNext");
    ASSERT_TRUE(until("ShowFriendBoss"));
    frontWindow()->hide();
    EXPECT_TRUE(until("WarForce"));
}

TEST_F(Friends, ABossThatHasFallenSinceItWasFoundIsNotAnnounced) {
    Value boss = {{"BossRoleId", player->id()}, {"BossDegree", 2}, {"HpPercent", 100}};
    for (bool stands : {true, false}) {
        answer(MSG_ID::WS_FriendsBoss_GetBossInfo_Ack, {{"BossInfo", boss}});
        // The later list no longer holds the boss, so the news of it must be dropped.
        if (!stands) answer(MSG_ID::WS_FriendsBoss_GetInfo_Ack, {{"BossInfo", {{"BossList", Value::list()}}}});
        EXPECT_EQ(kFriendHandler->haveNewBoss(), stands);
    }
}

// A finder's name made of wide letters must not run into the attacks or the button beside it.
TEST_F(Friends, TheLongestNameOfAFinderLeavesTheAttacksToBeRead) {
    answer(MSG_ID::WS_FriendsBoss_GetInfo_Ack,
           {{"BossInfo", {{"BossList", Value::list({Value{{"RoleName", "WWWWWWWWWWWWWWWW"}, {"TotalFightCount", 5}, {"EndTm", 9e9}}})}}}});
    showFriendBossListWnd();
    pass(0.5);
    for (auto* beside : {"attacks", "btnFight"})
        EXPECT_FALSE(onStage(see<Node>("bosses/0/finderName")).meets(onStage(see<Node>("bosses/0/" + std::string(beside))))) << beside;
}

TEST_F(Friends, ALineUpOffersNoFightOnceItsBossHasLeft) {
    befriend(*player, firstPerson);
    arrive();
    showEmbattleFriendBoss(kFriendHandler->bossList[0]);
    pass(0.5);
    EXPECT_NE(see<Node>("btnFight").grey, Node::Yes);
    // Empties the list without any message; the open line-up has to notice by itself as time
    // passes.
    kFriendHandler->bossList = Value::list();
    pass(1.5);
    EXPECT_EQ(see<Node>("btnFight").grey, Node::Yes);
    tap("btnFight");
    EXPECT_EQ(said(), "首领已被击杀或已经离开");
}

TEST_F(Friends, ABossTakesFiveAttacksAndNoUnsignedResult) {
    befriend(*player, firstPerson);
    arrive();
    ASSERT_EQ(kFriendHandler->bossList.size(), 1);
    Value named = {{"BossRoleId", firstPerson}, {"LevelIndex", 1}};
    // Starting a fight is what uses up an attack: no result is sent, yet the sixth start is
    // refused.
    for (int i = 0; i < 5; i++) EXPECT_EQ(refusalOf(*player, MSG_ID::WS_FriendsBoss_FightStart_Req, named), 0);
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_FriendsBoss_FightStart_Req, named), EErrorCode::NotEnoughCount);
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_FriendsBoss_FightResult_Req, {{"HpPercent", 100}, {"Sign", "x"}}), EErrorCode::ConditionNotMet);
}

TEST_F(Friends, FinishABossThatHasOutlastedAllAttacks) {
    for (int i = 0; i < 10; i++) befriend(*player, firstPerson + i);
    arrive();
    Value named = {{"BossRoleId", firstPerson + 1}, {"LevelIndex", 2}};
    Value boss = shared("FriendBosses")[std::to_string(firstPerson + 1) + ":2:" + std::to_string(player->id())];
    boss.set("HpPercent", 25);
    auto attack = [&](int times) {
        for (int i = 0; i < times; i++) EXPECT_EQ(refusalOf(*player, MSG_ID::WS_FriendsBoss_FightStart_Req, named), 0);
    };
    // Fetches the mail at every call, as the letter may arrive between two looks.
    auto letter = [&] { return ask(MSG_ID::WS_Mail_GetList_Req)["MailList"].find("Title", "首领参与奖励"); };
    // With four of five attacks used the friends hold back, so an hour later the health is still
    // 25 and no letter has come.
    attack(4);
    moveClock(3600'000);
    EXPECT_FALSE(letter());
    EXPECT_EQ(boss["HpPercent"].real(), 25);  // he may still strike himself
    attack(1);
    moveClock(86400'000);  // he comes back when it has long been over
    // After the fifth attack the friends finish the boss, and the letter names the one who did.
    EXPECT_NE(letter()["Content"].text().find("已被" + personName(boss["KillerId"].num()) + "击杀"), std::string::npos);
    // The letter bears the time of the kill, not that of the player's return a day later.
    EXPECT_LT(letter()["SenderTm"].real(), boss["EndTm"].real());
}

// Both share one friend, yet each gets a boss of his own level, 100 for the other, which is why
// the key names the player.
TEST_F(Friends, ASharedFriendFindsEachABossOfHisOwnLevel) {
    other->data["BaseInfo"].set("Level", 100);
    for (Player* one : {other.get(), player.get()}) {
        befriend(*one, firstPerson);
        EXPECT_EQ(asks(*one, MSG_ID::WS_FriendsBoss_GetInfo_Req)["RetData"]["BossInfo"]["BossList"][0]["Level"].num(), one->level());
    }
}

TEST_F(Friends, ABossNeedsSomeAttacksAtAnyLevel) {
    for (int i = 0; i < 2; i++) befriend(*player, firstPerson + i);
    for (auto [level, strength] : {std::pair{22, 0.2}, {30, 0.5}, {70, 1.0}}) {  // of a player, and that of his heroes by then
        player->data["BaseInfo"].set("Level", level);
        moveClock(86400'000);  // those of the day before have left
        Value bosses = ask(MSG_ID::WS_FriendsBoss_GetInfo_Req)["BossInfo"]["BossList"];
        ASSERT_EQ(bosses.size(), 2);
        for (Value boss : bosses) {
            CombatStart start;
            // Starts the fight as the client would, so the wound is reckoned from the server's own
            // battle data.
            start.record = ask(MSG_ID::WS_FriendsBoss_FightStart_Req,
                               {{"BossRoleId", boss["BossRoleId"]}, {"LevelIndex", boss["BossDegree"]}})["BattleInfo"];
            start.type = COMBAT_TYPE_FRIENDBOSS;
            start.bossDegree = boss["BossDegree"].num();
            double wound = woundBy(level, strength, start);
            // Both bounds are strict. An attack must leave its mark on the boss, and none may come
            // near to felling it in one go, at any of the three levels.
            EXPECT_TRUE(wound > 3 && wound < 80) << wound << " at level " << level << " of form " << start.bossDegree;
        }
    }
}
