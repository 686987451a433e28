/*
 * Follows letters from the server's sendMail to the player's mail window, where taps read, claim
 * and delete them while counts, order and red point are checked. The tests work on a player with a
 * client and on a second one, other, who is reached by plain requests, which shows the server's
 * own refusals. After sending, a short pass lets the letters arrive. Where a test empties
 * player->line, they pile up on the server until arrive() delivers them together.
 */
#include "client/player/qoRedPointHandler.h"
#include "engine/Rich.h"
#include "features/hero/qoHeroHandler.h"
#include "features/mail/mail.h"
#include "features/mail/qoMailHandler.h"
#include "server/social/mail.h"
#include "support/social.h"

using Type = ECommonAwardType;
using Mail = Sociable;

TEST_F(Mail, IsReadTakenAndThrownAway) {
    int diamonds = player->count({Type::Diamond});
    sendMail(*player, "犒赏", "第一段\n第二段", {{Type::Diamond, 0, 70}});
    sendMail(*player, "闲话", "无事");
    pass(0.2);
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Mail));
    showMailWnd();
    EXPECT_EQ(see<Digits>("count").text, "3/3");  // with the one that greets him
    // The newest letter stands first, so row 0 is the one sent last. It carries no award, and
    // reading it is enough to finish it: the count goes from 3/3 to 2/3, the first number being
    // the letters still to be dealt with.
    tap("mails/0/btnRead");
    EXPECT_EQ(see<Rich>("text").shown, "无事");
    tap("close");
    EXPECT_EQ(see<Digits>("count").text, "2/3");
    EXPECT_EQ(see<Label>("mails/2/title").text, "闲话");  // what is done goes to the end

    // The finished letter has moved to the end, so row 0 is now the one with the 70 diamonds. It
    // can't be deleted while its attachment is still inside.
    tap("mails/0/btnGet");
    EXPECT_EQ(see<Node>("btnDelete").grey, Node::Yes);
    tap("btnDelete");
    EXPECT_EQ(said(), "请先领取附件再删除");
    tap("btnGet");
    EXPECT_EQ(g_GameData["Wealth"]["Diamond"].num(), diamonds + 70);
    ASSERT_TRUE(until("Mail"));
    // Once taken, the letter stands in the last row. Opened again it must not pay a second time,
    // and now it may be deleted, which leaves the greeting as 1/2.
    tap("mails/2/open");
    tap("btnGet");
    EXPECT_EQ(said(), "附件已领取");
    tap("btnDelete");
    ASSERT_TRUE(until("Mail"));
    EXPECT_EQ(see<Digits>("count").text, "1/2");

    tap("btnGetAll");
    EXPECT_FALSE(see<Button>("btnGetAll").visible);
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Mail));
}

TEST_F(Mail, NewsStaysToBeReadWhenAllIsTaken) {
    sendMail(*player, "军团来信", "主公已不在军中。");
    sendMail(*player, "犒赏", "", {{Type::Diamond, 0, 70}});
    pass(0.2);
    showMailWnd();
    // The first tap collects awards and leaves the letter without one unread, with the red point
    // lit for it. When nothing is left to collect, the second tap counts as having read it.
    tap("btnGetAll");
    ASSERT_TRUE(until("Mail"));
    EXPECT_EQ(see<Label>("mails/0/title").text, "军团来信");
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Mail));
    tap("btnGetAll");
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Mail));
}

TEST_F(Mail, TheBoxOpensWithTheNewestLetter) {
    for (int letter = 0; letter < 9; letter++) sendMail(*player, std::to_string(letter), "");
    pass(0.2);
    for (int visit = 0; visit < 2; visit++) {
        showMailWnd();
        EXPECT_EQ(see<Rows>("mails").offset().y, 0);
        // Row 9 is the last of ten: nine letters and the greeting. The second visit must start at
        // offset 0 again and not where the first one ended.
        see<Rows>("mails").showRow(9);
        tap("close");
    }
}

TEST_F(Mail, LettersThatWaitedTogetherStandByTheirDates) {
    player->line = {};
    sendMail(*player, "今日", "");
    // The older a letter is, the later it is written here, and one goes by owe and the other by
    // sendMail. Sorting by arrival would therefore put them the wrong way round; sorting by date
    // gives today, yesterday, the day before.
    for (int days : {1, 2}) {
        AtMoment earlier(serverTime() - days * 86400);
        if (days == 1) owe(player->id(), "昨日", "", {});
        else sendMail(*player, "前日", "");
    }
    arrive();
    showMailWnd();
    for (auto [place, title] : {std::pair("mails/0/title", "今日"), {"mails/1/title", "昨日"}, {"mails/2/title", "前日"}})
        EXPECT_EQ(see<Label>(place).text, title);
}

TEST_F(Mail, AHeroWhoComesWithItShowsHimself) {
    sendMail(*player, "来投", "", {{Type::Hero, 2002, 1}});
    showMailWnd();
    tap("mails/0/btnGet");
    tap("btnGet");
    ASSERT_TRUE(frontWindow()->name.starts_with("PubGet")) << frontWindow()->name;
    // The hero's presentation takes several taps to get through. The limit of 20 lets the test
    // fail if the mail window never returns, instead of looping for ever.
    for (int taps = 0; taps < 20 && frontWindow()->name != "Mail"; taps++) {
        stage.tap({740, 20});
        pass(1);
    }
    ASSERT_TRUE(until("Mail")) << frontWindow()->name;
    EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(2002));
    EXPECT_TRUE(see<Node>("mails/1/taken").visible);
}

TEST_F(Mail, NobodyJoinsAndNoExperienceIsGainedWithoutAWord) {
    // Returns the count announced for one award, or 0 if it was not in the list.
    auto told = [](int type, int id) {
        for (auto& award : g_Self->kDataChange.awardList)
            if (award.type == type && award.id == id) return award.count;
        return 0;
    };
    sendMail(*player, "来投", "", {{Type::Hero, 2002, 1}, {Type::Hero, 2003, 1}, {Type::RoleExp, 0, 5}});
    showMailWnd();
    tap("mails/0/btnGet");
    tap("btnGet");
    for (int taps = 0; taps < 20 && frontWindow()->name != "Mail"; taps++) {
        stage.tap({740, 20});
        pass(1);
    }
    EXPECT_EQ(told(Type::Hero, 2002), 1);
    EXPECT_EQ(told(Type::Hero, 2003), 0);  // he has shown himself
    EXPECT_EQ(told(Type::RoleExp, 0), 5);

    sendMail(*player, "来投", "", {{Type::Hero, 2001, 1}});
    for (int letter = 0; letter < 2; letter++) sendMail(*player, "任务", "", {{Type::RoleExp, 0, 15}, {Type::VipExp, 0, 10}});
    pass(0.2);
    tap("btnGetAll");
    EXPECT_EQ(told(Type::Hero, 2001), 1);
    // Two letters of 15 make 30. The 5 from the letter before are not in it, so the list starts
    // afresh with each claim, and equal awards are added up in it.
    EXPECT_EQ(told(Type::RoleExp, 0), 30);
    EXPECT_EQ(told(Type::VipExp, 0), 20);
}

TEST_F(Mail, PaysOnceAndNotAfterItsTime) {
    int gold = other->count({Type::Gold});
    for (int count : {100, 20}) sendMail(*other, "犒赏", "", {{Type::Gold, 0, count}});
    // Both letters still hold gold, so deleting them is refused. Letter 2 is then taken alone, and
    // taking all may add just letter 1: 100 + 20 = 120 in total.
    EXPECT_EQ(refusalOf(*other, MSG_ID::WS_Mail_Delete_Req, {{"DelList", Value::list({1, 2})}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(*other, MSG_ID::WS_Mail_GetAward_Req, {{"MailId", 2}}), 0);
    EXPECT_EQ(refusalOf(*other, MSG_ID::WS_Mail_GetAward_Req, {{"MailId", 2}}), EErrorCode::AwardAlreadyGain);
    asks(*other, MSG_ID::WS_Mail_GetAllAward_Req);
    EXPECT_EQ(other->count({Type::Gold}), gold + 120);

    sendMail(*other, "犒赏", "", {{Type::Gold, 0, 5}});
    asks(*other, MSG_ID::WS_Mail_GetList_Req);
    moveClock(29 * 86400'000LL);
    asks(*other, MSG_ID::WS_Login_GameComplete_Req);  // he is there in its last days
    // 29 + 2 = 31 days have now passed. Having been listed for him and his visit in between do not
    // extend the letter's life, and its id is no longer known.
    moveClock(2 * 86400'000LL);
    EXPECT_EQ(refusalOf(*other, MSG_ID::WS_Mail_GetAward_Req, {{"MailId", 3}}), EErrorCode::InvalidId);
}

TEST_F(Mail, AFullBoxKeepsWhatCarriesAwards) {
    sendMail(*player, "犒赏", "", {{Type::Gold, 0, 5}});
    player->line = {};
    // The letter with gold is older than all 110 that follow. A box cut to its newest 100 would
    // lose it, so letters without awards have to make room first.
    for (int i = 0; i < 110; i++) sendMail(*player, "闲话", "");
    arrive();
    EXPECT_EQ(kMailHandler->MailList.size(), 100);
    EXPECT_TRUE(kMailHandler->MailList.find("Title", "犒赏"));
}
