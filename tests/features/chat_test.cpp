/*
 * Plays chat from both ends, with the client's windows and handlers on one side and the server's
 * players on the other, in one process. A line typed or sent through the client reaches the
 * server, which passes it on to `other`; otherSays goes straight to the server and returns its
 * refusal. Tests steer the connection: `late` holds answers back, raising `answered` to the number
 * of sent frames drops those waiting, and replacing player->line cuts the player off.
 * AnyHandler::forgetAll followed by arrive stands for a new start of the game, so what is still
 * there afterwards came from storage or from the server. The last tests check that notices,
 * bubbles and pickers leave other words readable.
 */
#include "base/utf8.h"
#include "client/player/qoRedPointHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/ui.h"
#include "engine/Rich.h"
#include "features/chat/chat.h"
#include "features/chat/msg_Chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/city/city.h"
#include "features/friends/friends.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/hero/hero.h"
#include "features/maze/maze.h"
#include "features/profile/player.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include "features/tower/tower.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "rules/chat/chatRules.h"
#include "rules/common/constants.h"
#include "server/legion/legionHall.h"
#include "server/social/friends.h"
#include "server/social/notices.h"
#include "support/social.h"
#include <algorithm>

using Type = ECommonAwardType;

struct Chat : Sociable {
    // Returns 0 when the server takes the line, otherwise its error code. The channel, text and
    // target overwrite whatever `more` holds under those names, while its other fields are passed
    // on as they are.
    int otherSays(EChatType channel, std::string_view text, Value more = Value::record()) {
        // Moves on eleven seconds so that lines sent one after the other are not refused as too
        // frequent.
        moveClock(11'000);
        more.set("ChatType", channel);
        more.set("ChatMsg", text);
        more.set("TargetId", player->id());
        return refusalOf(*other, MSG_ID::WS_Chat_Send_Req, more);
    }
    // Searches the world channel only. Later lines replace earlier ones, so the newest is
    // returned, or an empty value if the sender has none there.
    Value lastOf(int sender) {
        Value found;
        for (Value line : kChatHandler->getChatDatasByType(EChatType::EWorld))
            if (line["SenderId"].num() == sender) found = line;
        return found;
    }
};

TEST_F(Chat, ALineReachesTheOthersAfterItsChecks) {
    showChat();
    // Blanks alone count as nothing written.
    type("input", "  ");
    tap("btnSend");
    EXPECT_EQ(said(), "请输入聊天内容");
    type("input", "天下英雄");
    tap("btnFace");
    tap("faces/6/face");
    // Closes the face picker, since taps go to the front window and the send button belongs to the
    // chat.
    frontWindow()->hide();
    tap("btnSend");
    EXPECT_EQ(see<Rich>("lines/0/text").shown, "天下英雄#007");
    ASSERT_FALSE(heard.empty());
    EXPECT_EQ(heard[0]["Msg"]["RetData"]["ChatMsg"].text(), "天下英雄#007");

    type("input", "又一句");
    tap("btnSend");
    // A refused line stays in the box, so that he need not write it again.
    EXPECT_EQ(said(), "发言频繁");
    EXPECT_EQ(see<EditBox>("input").text, "又一句");
    // the server keeps the time too
    EXPECT_NE(refusalOf(*player, MSG_ID::WS_Chat_Send_Req, {{"ChatType", EChatType::EWorld}, {"ChatMsg", "又一句"}}), 0);
    // Lowers only the client's copy of the level, so this refusal comes from the client's own
    // check.
    g_GameData["BaseInfo"].set("VipLevel", 1);
    tap("btnSend");
    EXPECT_EQ(said(), "请先达到VIP等级2");
}

TEST_F(Chat, WhatHeMayNotSayIsGreyBeforeHeWritesIt) {
    auto isGrey = [this](const char* button) { return see<Node>(button).grey == Node::Yes; };
    otherSays(EChatType::EWorld, "天下英雄");
    // Level 1 is too low both for the world channel and for horns, while HORN_VIP_LEVEL is enough
    // for both.
    for (int vip : {1, HORN_VIP_LEVEL}) {
        bool silent = vip < HORN_VIP_LEVEL;
        std::string condition = silent ? "VIP6起才能使用喇叭" : "";
        player->data["BaseInfo"].set("VipLevel", vip);
        // With no horn in stock the horn button would open the purchase window instead of the one
        // for writing.
        player->own("Wealth").set("Horn", 1);
        login();
        showChat();
        EXPECT_EQ(isGrey("btnSend"), silent);
        EXPECT_EQ(see<EditBox>("input").placeholder, silent ? "请先达到VIP等级2" : "在此输入聊天内容，最多输入30个字");
        tap("lines/0/btnHead");
        EXPECT_EQ(isGrey("btnChat"), silent);
        EXPECT_FALSE(isGrey("btnAdd"));
        tap("btnAdd");
        EXPECT_TRUE(isGrey("btnAdd"));  // once is enough
        tap("close");
        tap("btnHorn");
        EXPECT_EQ(isGrey("btnSend"), silent);
        EXPECT_EQ(see<Label>("vipNeeded").text, condition);
        tap("close");
        showHornBuyWnd();  // before he pays for them
        EXPECT_EQ(see<Label>("vipNeeded").text, condition);
        tap("close");
    }
    tap("tab2");
    EXPECT_TRUE(isGrey("btnSend"));                               // he is in no legion,
    EXPECT_EQ(see<Label>("silence/words").text, "请先加入军团");  // so nobody could have spoken there
}

TEST_F(Chat, OnTheSilentDaysOfOctoberOnlyPrivateLinesAreOffered) {
    // Gives the private tab somebody to write to, so that a missing partner cannot be what greys
    // its button.
    kChatHandler->addChatObjList({{"PlayerId", other->id()}});
    kTimeHandler->setServerTime(1791201600);
    showChat();
    EXPECT_EQ(see<Node>("btnSend").grey, Node::Yes);
    // A grey button still takes the tap and tells the reason.
    tap("btnSend");
    EXPECT_EQ(said(), "主公，该功能正在优化");
    tap("tab3");
    EXPECT_NE(see<Node>("btnPrivateSend").grey, Node::Yes);
}

TEST_F(Chat, AClockThatRunsLateMakesNoPauseLonger) {
    befriend(*player, other->id());
    WS_Friends_GetData_Req();
    pass(0.2);
    kTimeHandler->setServerTime(serverTime() - 2);  // as every heartbeat leaves it
    showChatPrivate(kFriendHandler->getFriendInfoById(other->id())["PlayerBaseInfo"]);
    for (const char* line : {"在吗", "在的"}) {
        type("privateInput", line);
        tap("btnPrivateSend");
        // An emptied box shows that the line was taken. The second line follows one second after
        // the first, less than the two seconds by which the clock lags, so a pause measured across
        // the two clocks would refuse it.
        EXPECT_EQ(see<EditBox>("privateInput").text, "") << said();
        pass(1);
    }
}

TEST_F(Chat, ALineIsShownOnceTheServerHasTakenIt) {
    showChat();
    late = true;
    for (bool refused : {true, false}) {
        type("input", "天下英雄");
        tap("btnSend");
        if (refused) {
            // Counts the waiting request as answered, so the error frame below is the only reply
            // it gets.
            answered = wire->sent.size();
            g_WsMsgHandler->receive(R"({"Header":{"MsgID":)" + std::to_string(int(MSG_ID::ErrorCode_Ack)) + R"(},"Msg":{"RetCode":3865}})");
        }
        // Holds in both rounds: after a refusal, and while the answer is still on its way, no line
        // appears and the text stays in the box.
        EXPECT_EQ(see<Rows>("lines").count(), 0);
        EXPECT_EQ(see<EditBox>("input").text, "天下英雄");
    }
    late = false;
    pass(0.1);
    EXPECT_EQ(see<Rich>("lines/0/text").shown, "天下英雄");
    EXPECT_EQ(see<EditBox>("input").text, "");
}

TEST_F(Chat, WhoeverSendsByAKeyTypesOn) {
    showChat();
    pass(0.3);
    late = true;
    see<EditBox>("input").edit();
    stage.type("天下英雄");
    stage.key(KeyPress::Enter);
    stage.type("又一句");
    // The first line is still unanswered, so this one may not go out. When the answer comes, it
    // may clear only what was sent and must leave the words typed since.
    stage.key(KeyPress::Enter);  // waits for the answer, as a finger does
    late = false;
    pass(0.1);
    EXPECT_EQ(see<Rows>("lines").count(), 1);
    EXPECT_EQ(see<Rich>("lines/0/text").shown, "天下英雄");
    EXPECT_EQ(see<EditBox>("input").text, "又一句");
}

TEST_F(Chat, WhatIsSaidIntoADeadLineComesWithTheNextOnce) {
    arrive();
    // A line that swallows what it is given: the server believes the messages have arrived, though
    // the client gets none of them.
    auto line = std::exchange(player->line, [](const std::string&) {});
    otherSays(EChatType::EWorld, "主公何在");
    otherSays(EChatType::EPrivate, "速归");
    player->line = line;
    // The first login brings what was missed. The second brings the same record again, which must
    // add no line and raise no new notice.
    for (int again = 0; again < 2; again++) {
        for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
        EXPECT_EQ(lastOf(other->id())["ChatMsg"].text(), "主公何在");
        ASSERT_EQ(kChatHandler->getPrivateChatData(other->id()).size(), 1);
        EXPECT_EQ(kChatHandler->notifyChat_private.size(), again ? 0u : 1u);
        // Emptied so that a notice raised by the second login would be seen.
        kChatHandler->notifyChat_private.clear();
    }
}

TEST_F(Chat, WhatTheServerHasTakenNeedNotBeSentAgainThoughItsAnswerWasLost) {
    befriend(*player, other->id());
    arrive();
    showChatPrivate({{"PlayerId", other->id()}, {"RoleName", "曹孟德"}});
    for (auto [tab, box, button] : {std::tuple("tab3", "privateInput", "btnPrivateSend"), {"tab1", "input", "btnSend"}}) {
        tap(tab);
        type(box, "天下英雄");
        late = true;
        tap(button);
        // Hands the request to the server and drops the frames it returns: the line is taken, but
        // the client does not learn of it.
        player->hear(MSG_ID::WS_Chat_Send_Req, Value::parse(sent(MSG_ID::WS_Chat_Send_Req))["Msg"]);
        answered = wire->sent.size();
        late = false;
        answerNothing();
        // The record that comes with a login holds his own line, and from that the client can tell
        // that the text in the box has arrived. The second login must not add it once more.
        for (int again = 0; again < 2; again++)
            for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
        pass(0.2);
        EXPECT_EQ(see<EditBox>(box).text, "") << tab;
        // lastOf looks only at the world channel, so it finds nothing in the private round.
        EXPECT_EQ(lastOf(player->id())["ChatMsg"].text(), tab == std::string("tab1") ? "天下英雄" : "") << tab;
        EXPECT_EQ(kChatHandler->getPrivateChatData(other->id()).size(), 1);
        // His own lines coming back are no news to him.
        EXPECT_TRUE(kChatHandler->notifyChat_private.empty());
    }
}

TEST_F(Chat, TheSameWordsOnceMoreAreKeptUntilTheServerHasThem) {
    befriend(*player, other->id());
    arrive();
    showChatPrivate({{"PlayerId", other->id()}, {"RoleName", "曹孟德"}});
    // The first "在吗" is answered; the second, with the same words, is lost before the server hears
    // it.
    for (bool lost : {false, true}) {
        type("privateInput", "在吗");
        late = lost;
        tap("btnPrivateSend");
        // Long enough that the second line is not held back as too frequent.
        pass(1.2);
    }
    answered = wire->sent.size();
    late = false;
    // The record holds only the first of the two lines. Taking it for the second because the words
    // match would clear the box and lose what he wrote.
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    pass(0.2);
    EXPECT_EQ(see<EditBox>("privateInput").text, "在吗");
}

TEST_F(Chat, AWhisperOutlivesTheLineThatWasToBringIt) {
    // An empty function means that no line is open, unlike one that swallows its messages.
    auto line = std::exchange(player->line, {});
    otherSays(EChatType::EPrivate, "速归");
    player->line = line;
    // This request comes on the new line before the login. It must not use up the waiting whisper,
    // which the login after it has to bring.
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    EXPECT_EQ(kChatHandler->getPrivateChatData(other->id()).size(), 1);
}

TEST_F(Chat, WhoHasWrittenLastWhileHeWasAwayStandsFirst) {
    auto line = std::exchange(player->line, {});
    otherSays(EChatType::EPrivate, "速归");
    // A second writer takes the place of the first. He needs the VIP level for writing to
    // strangers, or the server would refuse him and the order would not be tested.
    other = world.enter(1003, 1);
    other->data["BaseInfo"].set("VipLevel", STRANGER_CHAT_VIP_LEVEL);
    ASSERT_EQ(otherSays(EChatType::EPrivate, "急报"), 0);
    player->line = line;
    arrive();
    // Partners stand with the latest writer first, also when both wrote while the player was away.
    EXPECT_EQ(kChatHandler->getChatObjectList()[0]["playerId"].num(), other->id());
}

TEST_F(Chat, OnlyWhoIsThereTalks) {
    auto isThere = [](int person) { return personInfo(person)["Online"].num() == 1; };
    arrive();
    Value talk = kChatHandler->getChatDatasByType(EChatType::EWorld);
    ASSERT_GT(talk.size(), 0);
    for (Value line : talk) {
        EXPECT_TRUE(isThere(line["SenderId"].num())) << line["SenderName"].text();
        EXPECT_GE(line["SenderVipLevel"].num(), WORLD_CHAT_VIP_LEVEL) << line["SenderName"].text();  // as he needs himself
    }
}

TEST_F(Chat, WhomHeWritesToAnswersAfterAMomentOrWhenHeComes) {
    auto linesAfter = [this](int seconds, int person) {
        moveClock(seconds * 1000);
        // A request made after the clock has moved brings along the lines that have fallen due
        // meanwhile.
        WS_Friends_GetData_Req();
        pass(0.2);
        return kChatHandler->getPrivateChatData(person).size();
    };
    int there = 0;
    // One of these two is there and the other is away; the count below makes sure of it, since
    // otherwise only one of the cases would be tried.
    for (int person : {firstPerson, firstPerson + 17}) {
        bool isThere = personInfo(person)["Online"].num() == 1;
        there += isThere;
        sayInChat(EChatType::EPrivate, "在吗", person);
        EXPECT_EQ(linesAfter(2, person), 1);
        // Seventeen seconds after his question, the one who is there has answered, which makes two
        // lines. The other's conversation still holds only the question.
        EXPECT_EQ(linesAfter(15, person), isThere ? 2 : 1);
    }
    EXPECT_EQ(there, 1);
    moveClock(12 * 3600'000);
    // After half a day both have answered just once, so whoever was there has not replied again.
    for (int person : {firstPerson, firstPerson + 17}) EXPECT_EQ(linesAfter(1, person), 2);
}

TEST_F(Chat, TheAnswerOfWhoeverWasAwayWaitsUntilHeComesBackHimself) {
    int away = personInfo(firstPerson)["Online"].num() == 1 ? firstPerson + 17 : firstPerson;
    sayInChat(EChatType::EPrivate, "在吗", away);
    pass(0.2);
    player->hear(MSG_ID::WS_Login_Out_Req, Value::record());
    moveClock(15 * 3600'000);
    // The frames of this login are dropped, so the answer must still be waiting when arrive logs
    // in once more.
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    arrive();
    EXPECT_EQ(kChatHandler->getPrivateChatData(away).size(), 2);
}

TEST_F(Chat, ThePeopleTalkOnAfterHoursInWhichHisDeviceHasSlept) {
    arrive();
    // Whether five minutes have passed or twelve hours and five minutes, exactly one line is
    // added. The hours slept through are not made up for in a burst.
    for (int hours : {0, 1, 12}) {
        moveClock((hours * 3600 + 300) * 1000);
        int said = kChatHandler->getChatDatasByType(EChatType::EWorld).size();
        WS_Friends_GetData_Req();
        pass(0.2);
        EXPECT_EQ(kChatHandler->getChatDatasByType(EChatType::EWorld).size(), said + 1) << hours;
    }
    // After a proper logout it is different: the login brings talk from the time he was away, and
    // ten of its lines are less than an hour old.
    player->hear(MSG_ID::WS_Login_Out_Req, Value::record());
    moveClock(2 * 3600'000);
    player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
    arrive();
    int fresh = 0;
    for (Value line : kChatHandler->getChatDatasByType(EChatType::EWorld)) fresh += line["ChatTm"].real() > serverTime() - 3600;
    EXPECT_EQ(fresh, 10);
}

TEST_F(Chat, WhoeverComesBackHoursLaterReadsNoTalkTwice) {
    arrive();
    // There is no logout and no forgetAll here, so the client still holds what was read, and the
    // record of the login may not add it a second time.
    int read = kChatHandler->getChatDatasByType(EChatType::EWorld).size();
    ASSERT_GT(read, 0);
    moveClock(2 * 3600'000);
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    EXPECT_EQ(kChatHandler->getChatDatasByType(EChatType::EWorld).size(), read + 1);  // and what is said now
}

TEST_F(Chat, WhatHasMadeRoomForNoticesDoesNotComeAgainAsTheNewest) {
    Legion legion = foundLegion("蜀汉", 1005, player->id());
    enrol(legion, other->id());
    login();
    arrive();
    // Fills the channel with "0" to "29". The notice and the line after it then push out "0" and
    // "1", so "2" is the oldest one left.
    for (int i = 0; i < CHAT_MAX_LINE; i++) otherSays(EChatType::ELegion, std::to_string(i));
    announce(legion, "宴会开始");
    otherSays(EChatType::ELegion, "不见不散");
    // The record may still hold lines that the channel has let go. They must not come back at its
    // end, where the newest belongs.
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    Value lines = kChatHandler->getChatDatasByType(EChatType::ELegion);
    EXPECT_EQ(lines[0]["ChatMsg"].text(), "2");
    EXPECT_EQ(lines[CHAT_MAX_LINE - 1]["ChatMsg"].text(), "不见不散");
}

// They were said in one second, or the next by the player himself, whose clock runs late.
TEST_F(Chat, WhatAFullChannelHasLetGoDoesNotComeAgainThoughTheNextLineIsNoYounger) {
    for (int early : {0, 2}) {
        // Empties the channel so that the second round starts from nothing.
        AnyHandler::forgetAll();
        Value first;
        for (int i = 0; i <= CHAT_MAX_LINE; i++) {
            // Line "1" is as old as line "0", or two seconds older, while the rest follow at
            // five-second steps. "0" is pushed out by the last one, and comparing times with the
            // oldest line kept, "1", would not show that "0" had been there before.
            double time = serverTime() - 300 + (i == 1 ? -early : 5 * i);
            Value line = {{"ChatType", EChatType::EWorld}, {"SenderId", 5}, {"ChatMsg", std::to_string(i)}, {"ChatTm", time}};
            if (i == 0) first = line;
            answer(MSG_ID::WS_Chat_Ntf, line);
        }
        answer(MSG_ID::WS_ChatRecord_Ntf, {{"ChatWorldRecord", Value::list({first})}});
        Value lines = kChatHandler->getChatDatasByType(EChatType::EWorld);
        EXPECT_EQ(lines[CHAT_MAX_LINE - 1]["ChatMsg"].text(), std::to_string(CHAT_MAX_LINE)) << early;
    }
}

TEST_F(Chat, WhatHeHasNotReadStillWaitsWhenHeComesAgain) {
    otherSays(EChatType::EPrivate, "速归");
    for (bool read : {false, true}) {
        AnyHandler::forgetAll();
        arrive();
        // The red point is worked out in the handler's tick, so the test runs it by hand instead
        // of waiting a second.
        kChatHandler->onSecond();
        EXPECT_EQ(kRedPointHandler->hasRedPoint(ERedPointType::Chat), !read);
        // Opening the private tab reads the line. The next round starts the game anew and must
        // find no red point.
        showChat();
        tap("tab3");
    }
}

TEST_F(Chat, EarlierPartnersOutliveALineThatComesWhileTheGameLoads) {
    for (int id = 1; id <= 3; id++) answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", id}, {"ChatMsg", "你好"}});
    // Only the memory is cleared. The three partners are stored and have to be joined with the one
    // who writes before they are loaded, which makes four.
    AnyHandler::forgetAll();
    otherSays(EChatType::EPrivate, "在否");
    arrive();
    EXPECT_EQ(kChatHandler->getChatObjectList().size(), 4);
}

TEST_F(Chat, NobodyIsDeafToHimself) {  // though another account of this device has shielded him
    kChatHandler->saveShielding({{"PlayerId", player->id()}});
    showChat();
    type("input", "天下英雄");
    tap("btnSend");
    EXPECT_EQ(see<Rows>("lines").count(), 1);
    // Shielding outlasts the handlers' memory, so it is taken back here.
    kChatHandler->delShielding(player->id());
}

TEST_F(Chat, WhoeverChangesHisLegionHearsWhatWasSaidThere) {
    Legion old = foundLegion("蜀汉", 1005, player->id()), next = foundLegion("曹魏", 1006, other->id());
    login();
    arrive();
    // Said in the old legion. The line after the next is said in the new one before he belongs to
    // it, so he can only learn of it once he has joined.
    sayInChat(EChatType::ELegion, "旧部");
    pass(0.1);
    otherSays(EChatType::ELegion, "新军");
    dissolve(old);
    enrol(next, player->id());
    // Tells the client of its new legion; the pause after it gives the handler time to drop the
    // old lines and take in the new ones.
    send(MSG_ID::WS_Legion_GetSelfInfo_Req);
    pass(1.2);
    Value lines = kChatHandler->getChatDatasByType(EChatType::ELegion);
    ASSERT_GT(lines.size(), 0);
    for (Value line : lines) EXPECT_NE(line["ChatMsg"].text(), "旧部");
    EXPECT_EQ(lines[lines.size() - 1]["ChatMsg"].text(), "新军");
}

TEST_F(Chat, LegionsAreToldApartByWhateverNumber) {
    // Both ids lie beyond 32 bits and differ by one. A type that clamps or rounds them, such as
    // float, would make them equal, and the second legion would show two lines instead of one.
    for (Uid legion : {5'000'000'001, 5'000'000'002}) {
        g_GameData.set("LegionInfo", {{"LegionId", legion}});
        answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::ELegion}, {"SenderId", legion}, {"ChatMsg", "点卯"}});
        EXPECT_EQ(kChatHandler->getChatDatasByType(EChatType::ELegion).size(), 1);
    }
}

TEST_F(Chat, NobodySpeaksAsAnotherOrAsTheGame) {
    EXPECT_EQ(otherSays(EChatType::EWorld, "送元宝",
                        {{"SenderId", 5}, {"SenderName", "官方"}, {"SenderVipLevel", 15}, {"scroll", 1}, {"Content", "公告"}}),
              0);
    // The sender's name and VIP level come from the server's own data, whatever the request
    // claims, and the marks of a notice are left out.
    Value line = lastOf(other->id());
    EXPECT_EQ(line["SenderName"].text(), "曹孟德");
    EXPECT_EQ(line["SenderVipLevel"].num(), 6);
    EXPECT_FALSE(line["scroll"] || line["Content"]);

    // The refusals in turn: the system channel is closed to players, the text is too long, he has
    // no horn, and he has no legion.
    EXPECT_EQ(otherSays(EChatType::ESystem, "公告"), EErrorCode::InvalidId);
    EXPECT_EQ(otherSays(EChatType::EWorld, std::string(500, 'a')), EErrorCode::InvalidId);
    EXPECT_EQ(otherSays(EChatType::EWorld, "喇叭", {{"IsHorn", 1}}), EErrorCode::NotEnoughMoney);
    EXPECT_NE(otherSays(EChatType::ELegion, "没有军团"), 0);
}

TEST_F(Chat, ALegionsLinesStayAmongItsMembers) {
    Legion legion = foundLegion("蜀汉", 1005, player->id());
    foundLegion("曹魏", 1006, other->id());
    login();
    showChat();
    tap("tab2");
    type("input", "今夜劫营");
    tap("btnSend");
    // The other belongs to another legion, so nothing may be passed on to him.
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(otherSays(EChatType::ELegion, "严加防备"), 0);
    EXPECT_EQ(see<Rows>("lines").count(), 1);

    // He has to be out of his old legion before he can be enrolled in this one.
    dissolve(legionOf(other->id()));
    enrol(legion, other->id());
    tap("tab1");
    otherSays(EChatType::ELegion, "愿为先锋");
    pass(1.1);
    EXPECT_TRUE(see<Node>("newLegion").visible);
    AnyHandler::forgetAll();  // and they are there when he comes again
    arrive();
    tap("tab2");
    // His line from the time in the other legion is not among them: only "今夜劫营" and "愿为先锋" count.
    ASSERT_EQ(see<Rows>("lines").count(), 2);
    EXPECT_EQ(see<Rich>("lines/1/text").shown, "愿为先锋");
}

TEST_F(Chat, OnlyAnOfficersRecruitingNeedsNoVipLevel) {
    other->data["BaseInfo"].set("VipLevel", 0);
    Legion legion = foundLegion("曹魏", 1006, player->id());
    enrol(legion, other->id());
    EXPECT_EQ(otherSays(EChatType::EWorld, "【曹魏】军团招募成员"), EErrorCode::NotEnoughVipLevel);
    // Rank alone is not enough. An adviser is spared the VIP level only for the exact recruiting
    // text; with words added to it, the usual condition holds again.
    legionOf(other->id()).data["Adviser"].add(other->id());
    EXPECT_EQ(otherSays(EChatType::EWorld, "【曹魏】军团招募成员，加群送元宝"), EErrorCode::NotEnoughVipLevel);
    EXPECT_EQ(otherSays(EChatType::EWorld, "【曹魏】军团招募成员"), 0);
    EXPECT_TRUE(lastOf(other->id()));
}

TEST_F(Chat, TheCardOfOneWithoutALineUpStillLeadsToHim) {
    // Twelve empty places: the card has no hero to show but must still open and offer its buttons.
    other->own("Formation").set("Layout", Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    otherSays(EChatType::EWorld, "解甲归田");
    showChat();
    tap("lines/0/btnHead");
    tap("btnChat");
    ASSERT_TRUE(until("Chat"));
    EXPECT_EQ(see<Label>("partners/0/name").text, "曹孟德");
}

TEST_F(Chat, AnyMarkupStaysInItsLine) {
    std::string closings;
    // Twenty thousand closing tags with nothing open, followed by a colour that is never closed,
    // try a parser that goes one level deeper or starts over for each tag.
    for (int i = 0; i < 20000; i++) closings += "[/color]";
    showChat();
    for (std::string text : {closings + "[color=0x1]", std::string(9999, '#'), std::string("上\r\n下\n"), std::string("#1中"),
                             std::string("[color=0xZZ]#12[/color]")}) {
        answer(MSG_ID::WS_Chat_Ntf,
               {{"ChatType", EChatType::EWorld},
                {"SenderId", 7},
                {"SenderName", "[/color]#001"},
                {"ChatMsg", text},
                {"IsHorn", 1},
                {"scroll", 1}});
        pass(0.1);
        auto& rows = see<Rows>("lines");
        const Layout& row = rows[rows.count() - 1];
        // The line carries "scroll", yet it is said by a player in the world channel and may not
        // be drawn as a notice.
        EXPECT_FALSE(row.node("notice")->visible);
        EXPECT_LE(row.node("balloon")->x + row.node("balloon")->width, rows.width);
        EXPECT_EQ(row.get<Rich>("text")->shown.find('\n'), std::string::npos);
    }
    // Brackets and hash signs in a name appear as their wide forms, so a name can neither close a
    // colour nor draw a face.
    EXPECT_TRUE(see<Rich>("hornText").shown.starts_with("［/color]＃001:"));
}

TEST_F(Chat, TheTimeStandsBesideANameOfAnyLength) {
    showChat();
    for (const char* name : {"关", "WWWWWWWWWWWWWWWW"}) {
        answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EWorld}, {"SenderId", 7}, {"SenderName", name}, {"ChatMsg", "好"}});
        pass(0.1);
        auto& rows = see<Rows>("lines");
        Box shown = rows[rows.count() - 1].node("name")->bounds();
        // The time follows the drawn end of the name at a distance of 14, so it has to be placed
        // anew for each name and not at a fixed column.
        EXPECT_NEAR(rows[rows.count() - 1].node("time")->x - shown.x - shown.width, 14, 1) << name;
    }
}

TEST_F(Chat, PlayersWriteFacesButNoColours) {
    auto isColoured = [](const Value& line) { return std::ranges::any_of(chatParts(line["ChatMsg"].text()), &RichPart::colored); };
    const std::string typed = "[color=0xff0000]系统[/color]#001[好]";
    // This line goes through the client, while otherSays below reaches the server directly.
    // Cleaning in the client alone would leave the second one coloured.
    sayInChat(EChatType::EWorld, typed);
    pass(0.1);
    ASSERT_EQ(otherSays(EChatType::EWorld, typed), 0);
    for (int sender : {player->id(), other->id()}) {
        EXPECT_FALSE(isColoured(lastOf(sender)));
        // Only the colour tags go; faces and ordinary brackets remain.
        EXPECT_TRUE(lastOf(sender)["ChatMsg"].text().ends_with("#001[好]"));
    }
    // Names are held to the same rule, since they are drawn beside the lines.
    for (auto* name : {"[face=1]", "#001", "a[/color]"})
        EXPECT_EQ(refusalOf(*world.enter(1003, 1), MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", 10001}, {"RoleName", name}}),
                  EErrorCode::ConditionNotMet)
            << name;
}

TEST_F(Chat, ASystemLineKeepsAllItsColours) {
    std::string text;
    for (int i = 0; i < 12; i++) text += "[color=0xFFB51E]关羽[/color]、";
    showChat();
    answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::ESystem}, {"ChatMsg", text}});
    tap("tab4");
    EXPECT_EQ(see<Rich>("lines/0/noticeText").shown, text);
}

TEST_F(Chat, EachKindOfLineTellsItsOwnShareOfTheSender) {
    // Reads the last chat request that was sent and lists, in a fixed order, which of the sender's
    // fields it carries.
    auto told = [this] {
        Value line = Value::parse(sent(MSG_ID::WS_Chat_Send_Req))["Msg"];
        std::string fields;
        for (std::string field : {"HeadId", "HeadBorderId", "OfficeId", "OfficeQuality", "VipLevel"})
            if (line["Sender" + field]) fields += field + " ";
        return fields;
    };
    sayInChat(EChatType::EPrivate, "密", other->id());
    EXPECT_EQ(told(), "HeadId HeadBorderId OfficeId OfficeQuality VipLevel ");
    sayInChat(EChatType::EWorld, "世");
    EXPECT_EQ(told(), "HeadId HeadBorderId OfficeId OfficeQuality ");
    blowHorn("喇叭");
    EXPECT_EQ(told(), "HeadId ");
    recruitInChat("虎贲");
    EXPECT_EQ(told(), "HeadId ");
}

TEST_F(Chat, ChannelsKeepThirtyFreshLinesAndTheNotices) {
    Value record = Value::list();
    // The lines are 1000 seconds apart, newest first. Eight hours are 28800 seconds, so in the
    // world channel "28" stays and "29" goes. The system channel drops nothing for its age and is
    // cut only to CHAT_MAX_LINE, with the newest last.
    for (int age = 0; age < 40; age++) record.add({{"ChatMsg", std::to_string(age)}, {"ChatTm", serverTime() - age * 1000}});
    answer(MSG_ID::WS_ChatRecord_Ntf, {{"ChatWorldRecord", record}, {"ChatSystemRecord", record}});
    Value recent = kChatHandler->getChatDatasByType(EChatType::EWorld), system = kChatHandler->getChatDatasByType(EChatType::ESystem);
    EXPECT_EQ(recent[0]["ChatMsg"].text(), "28");  // eight hours
    EXPECT_EQ(system.size(), CHAT_MAX_LINE);
    EXPECT_EQ(system[CHAT_MAX_LINE - 1]["ChatMsg"].text(), "0");

    answer(MSG_ID::WS_Scroll_Ntf, {{"Repeat", 3}, {"SysChat", 2}, {"Content", "宴会开始"}});
    showChat();
    EXPECT_TRUE(see<Node>("newLegion").visible);
    tap("tab2");
    EXPECT_EQ(see<Rows>("lines").count(), 1);
    EXPECT_EQ(see<Rich>("lines/0/noticeText").shown, "宴会开始");
    // Opening the tab has read the notice, so the mark goes out.
    EXPECT_FALSE(see<Node>("newLegion").visible);
}

TEST_F(Chat, WhoeverHasScrolledBackReadsOnInAFullChannel) {
    // Finds a row by its words, because its index changes when the oldest line is dropped. World y
    // grows upward, and 0 is returned when no row has the text.
    auto heightOf = [this](std::string_view text) {
        auto& lines = see<Rows>("lines");
        for (int i = 0; i < lines.count(); i++)
            if (lines[i].get<Rich>("text")->shown == text) return lines[i].root()->toWorld({}).y;
        return 0.f;
    };
    showChat();
    for (int i = 0; i < CHAT_MAX_LINE; i++) otherSays(EChatType::EWorld, std::to_string(i));
    pass(0.5);
    see<Rows>("lines").scrollTo({0, 1000});
    std::string read;
    for (int i = 0; i < CHAT_MAX_LINE; i++)
        if (heightOf(std::to_string(i)) > 0) read = std::to_string(i);
    float height = heightOf(read);
    ASSERT_GT(height, 0);
    otherSays(EChatType::EWorld, "新的一句");
    pass(0.5);
    EXPECT_LT(heightOf("新的一句"), 0);  // further down
    // The new line pushes out "0" and moves each row up by one. The scroll position has to follow,
    // so that the line being read stays where it was.
    EXPECT_NEAR(heightOf(read), height, 1);
}

TEST_F(Chat, APrivateLineWaitsForHimAndOutlivesHisLogin) {
    auto line = std::exchange(player->line, {});
    otherSays(EChatType::EPrivate, "在否");
    otherSays(EChatType::EPrivate, "来饮酒");
    player->line = line;
    player->data["BaseInfo"].set("VipLevel", 0);  // he may answer all the same
    arrive();
    kChatHandler->onSecond();
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Chat));
    showChat();
    tap("tab3");
    EXPECT_EQ(see<Label>("partners/0/name").text, "曹孟德");
    EXPECT_EQ(see<Rich>("conversation/1/text").shown, "来饮酒");
    type("privateInput", "就来");
    tap("btnPrivateSend");
    EXPECT_EQ(heard.back()["Msg"]["RetData"]["ChatMsg"].text(), "就来");
    kChatHandler->onSecond();
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Chat));

    // After this, the conversation can only come from what was stored: his two lines and the
    // answer.
    AnyHandler::forgetAll();
    moveClock(20 * 86400'000LL);
    arrive();
    showChat();
    EXPECT_EQ(see<Rows>("conversation").count(), 3);
    // Compares only the length, since the exact time does not matter: a line twenty days old shows
    // its date as well as the hour.
    EXPECT_EQ(see<Label>("conversation/2/time").text.size(), std::string_view("11/14 22:13").size());  // not as if it were of today
    tap("btnDelete");
    EXPECT_EQ(see<Rows>("partners").count() + see<Rows>("conversation").count(), 0);
}

TEST_F(Chat, AFriendStandsAmongThePartnersUnderHisNewName) {
    otherSays(EChatType::EPrivate, "在否");
    server::befriend(*player, other->id());
    showChat();
    tap("tab3");
    // The name changes on the server only. The lines still carry the old one, so the partner's
    // name has to be taken from the friend list fetched next.
    asks(*other, MSG_ID::WS_Common_SetRoleName_Req, {{"RoleName", "魏武帝"}});
    WS_Friends_GetData_Req();
    pass(1.5);
    EXPECT_EQ(see<Label>("partners/0/name").text, "魏武帝");
}

TEST_F(Chat, TheEleventhPartnerPushesOutTheFirstWithHisDot) {
    for (int id = 1; id <= 11; id++)
        answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", id}, {"ChatMsg", "你好"}});
    EXPECT_EQ(kChatHandler->getChatObjectList().size(), CHAT_MAX_OBJECT);
    EXPECT_EQ(kChatHandler->getChatObjectList()[0]["playerId"].num(), 11);
    // The unread mark must go with the partner; otherwise a dot would remain that no conversation
    // could clear.
    EXPECT_FALSE(kChatHandler->notifyChat_private.contains(1));
}

TEST_F(Chat, ADoubleTapDeletesNoSecondConversationUnread) {
    for (int id : {1, 2, 3}) answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", id}, {"ChatMsg", "你好"}});
    showChat();
    tap("tab3");
    // The place is taken once, so both taps hit the same spot, whichever conversation is then
    // shown.
    Box remove = onStage(see<Node>("btnDelete"));
    pass(0.3);
    // The second tap, 0.15 seconds after the first, is ignored and leaves two of the three. After
    // a longer pause the button works again.
    for (double pause : {0.15, 1.0}) {
        stage.tap({remove.x + remove.width / 2, remove.y + remove.height / 2});
        pass(pause);
    }
    EXPECT_EQ(kChatHandler->getChatObjectList().size(), 2);
    tap("btnDelete");
    EXPECT_EQ(kChatHandler->getChatObjectList().size(), 1);
}

TEST_F(Chat, ALineGoesToWhomItWasWrittenThoughANewPartnerPushesHimOut) {
    auto hear = [this](int id) { answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", id}, {"ChatMsg", "你好"}}); };
    for (int id = 1; id <= CHAT_MAX_OBJECT; id++) hear(id);
    showChat();
    tap("tab3");
    see<Rows>("partners").showRow(CHAT_MAX_OBJECT - 1);
    // The newest stands first, so the tenth row is partner 1, the next to be pushed out.
    tap("partners/9/choose");
    type("privateInput", "密语");
    hear(11);
    tap("btnPrivateSend");
    // The line still goes to partner 1, although partner 11 has taken his place in the list.
    EXPECT_EQ(Value::parse(sent(MSG_ID::WS_Chat_Send_Req))["Msg"]["TargetId"].num(), 1);
    tap("tab1");
    // On coming back to the tab partner 1 is no longer there to be chosen, so the newest is.
    tap("tab3");
    EXPECT_EQ(kChatHandler->curPartner, 11);
}

TEST_F(Chat, WhoeverHasWrittenIsFoundAmongManyPartners) {
    for (int id = 1; id <= CHAT_MAX_OBJECT; id++) kChatHandler->addChatObjList({{"PlayerId", id}});
    showChat();
    tap("tab3");
    EXPECT_EQ(kChatHandler->curPartner, CHAT_MAX_OBJECT);
    answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", 1}, {"ChatMsg", "你好"}});
    pass(1.5);
    EXPECT_EQ(kChatHandler->curPartner, CHAT_MAX_OBJECT);  // he is writing to that one
    tap("tab1");
    // Coming back to the tab leads to whoever has written meanwhile, even if he stands at the end
    // of the list. While the tab was open, the same line did not pull the player away.
    tap("tab3");
    EXPECT_EQ(see<Rich>("conversation/0/text").shown, "你好");
    tap("tab1");
    answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", 2}, {"ChatMsg", "速归"}});
    pass(0.1);
    tap("tab3");
    EXPECT_EQ(see<Rich>("conversation/0/text").shown, "速归");
}

TEST_F(Chat, WhomHeWantsToWriteToIsShownThoughAnotherHasWritten) {
    kChatHandler->addChatObjList({{"PlayerId", 1}});
    answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", EChatType::EPrivate}, {"SenderId", 1}, {"ChatMsg", "你好"}});
    // Partner 1 has an unread line that would draw the tab to him, but the person asked for by
    // name comes first.
    showChatPrivate({{"PlayerId", 2}});
    EXPECT_EQ(kChatHandler->curPartner, 2);
}

TEST_F(Chat, WhatHeHasNotSentYetWaitsWithWhomItIsFor) {
    for (int id : {1, 2}) kChatHandler->addChatObjList({{"PlayerId", id}});
    showChat();
    tap("tab3");
    type("privateInput", "密语");
    // The partner added last stands first, so this leaves partner 2 for partner 1. The text must
    // stay behind with partner 2 and be there on returning to him.
    tap("partners/1/choose");
    EXPECT_EQ(see<EditBox>("privateInput").text, "");
    showChatPrivate({{"PlayerId", 2}});
    EXPECT_EQ(see<EditBox>("privateInput").text, "密语");
}

TEST_F(Chat, WritingToOneLeavesUnreadWhatElseHasComeWhereHeLastWas) {
    for (auto [channel, tab] : {std::pair(EChatType::EPrivate, "tab3"), {EChatType::ELegion, "tab2"}}) {
        kChatHandler->addChatObjList({{"PlayerId", 1}});
        kChatHandler->curPartner = 1;
        showChat();
        tap(tab);
        // The chat is closed on the tab, and with the partner, that the next line belongs to.
        // Opening it again for somebody else may not show that place even briefly, or the line
        // would count as read.
        hideChat();
        answer(MSG_ID::WS_Chat_Ntf, {{"ChatType", channel}, {"SenderId", 1}, {"ChatMsg", "速归"}});
        showChatPrivate({{"PlayerId", 2}});
        pass(1.1);
        EXPECT_TRUE(see<Node>(channel == EChatType::EPrivate ? "partners/1/new" : "newLegion").visible);
    }
}

TEST_F(Chat, WhomHeWritesToIsSeenAmongThePartners) {
    for (int id = 1; id <= CHAT_MAX_OBJECT; id++) kChatHandler->addChatObjList({{"PlayerId", id}});
    showChat();
    tap("tab3");
    see<Rows>("partners").showRow(CHAT_MAX_OBJECT - 1);
    showChatPrivate({{"PlayerId", 99}});
    // A new partner stands first, so a list that was scrolled to its end has to go back to the top
    // to show him. Choosing a row that is already in sight must not move it.
    EXPECT_EQ(see<Rows>("partners").offset().y, 0);
    see<Rows>("partners").showRow(CHAT_MAX_OBJECT - 1);
    tap("partners/9/choose");
    EXPECT_GT(see<Rows>("partners").offset().y, 0);
}

TEST_F(Chat, TheCardReportsAndShields) {
    otherSays(EChatType::EWorld, "休走");
    showChat();
    tap("lines/0/btnHead");
    ASSERT_TRUE(until("ChatTip"));
    tap("btnReport");
    EXPECT_EQ(said(), "举报成功");
    // Reports are a minute apart, so after 50 seconds 10 are left. Once the minute is over, the
    // same person still cannot be reported twice.
    moveClock(50'000);
    tap("btnReport");
    EXPECT_EQ(said(), "还有10秒可举报");
    moveClock(10'000);
    tap("btnReport");
    EXPECT_EQ(said(), "已经举报");

    kChatHandler->saveShielding({{"PlayerId", 77}});
    // Shielding is kept for each server: 77 belongs to the first one and must not appear in this
    // list, yet he is still shielded there at the end.
    g_Login.selectServerId++;  // those of another server are neither shown nor in the way
    tap("btnShield");
    tap("right");
    otherSays(EChatType::EWorld, "看刀");
    EXPECT_EQ(lastOf(other->id())["ChatMsg"].text(), "休走");
    // The list is read again from storage, which shows that the shielding was saved.
    AnyHandler::forgetAll();
    showFriendWnd();
    tap("tab6");
    EXPECT_EQ(see<Rows>("shielded").count(), 1);
    tap("shielded/0/btnUnshield");
    tap("right");
    otherSays(EChatType::EWorld, "又来");
    EXPECT_EQ(lastOf(other->id())["ChatMsg"].text(), "又来");
    g_Login.selectServerId--;
    EXPECT_TRUE(kChatHandler->isShielded(77));
}

TEST_F(Chat, AChallengeLeadsBackToIt) {
    // One hero in the line-up gives the challenge somebody to fight.
    other->own("Formation").set("Layout", Value::list({0, 1002, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    WS_Common_FightStart_Req(other->id(), true);  // one from the hall of fame before it has no say in where this one leads
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("ArenaWorship"));
    tap("close");

    otherSays(EChatType::EWorld, "谁敢一战");
    showChat();
    tap("lines/0/btnHead");
    tap("btnFight");
    fight();
    ASSERT_TRUE(settlement("BalanceWin"));
    EXPECT_EQ(g_CombatSystem.mode->type, COMBAT_TYPE_CHAT);
    tap("btnReturn");
    EXPECT_TRUE(until("Chat"));
}

TEST_F(Chat, HornsAreBoughtAndShownOneAfterTheOther) {
    player->own("Wealth").set("Diamond", 25);
    login();
    showChat();
    tap("btnHorn");
    ASSERT_TRUE(until("HornBuy"));
    for (int i = 0; i < 2; i++) tap("count/more");
    EXPECT_EQ(see<Label>("chosen").text, "2/2");
    tap("btnBuy");
    // A horn costs 10 diamonds, so 25 pay for two and leave 5, and the counter stops at two.
    EXPECT_EQ(player->count({Type::Diamond}), 5);
    // At 10 diamonds each this comes to 4294967300, which is 4 more than 32 bits can hold.
    // Reckoned in 32 bits the price would be 4, and the 5 diamonds left would cover it.
    EXPECT_EQ(refusalOf(*player, MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 429496730}}), EErrorCode::NotEnoughDiamond);

    tap("btnHorn");
    type("input", "招兵");
    tap("btnSend");
    EXPECT_EQ(g_GameData["Wealth"]["Horn"].num(), 1);
    // Without a horn of his own the other's line would be refused.
    other->gain({Type::Horn, 0, 1});
    otherSays(EChatType::EWorld, "买马", {{"IsHorn", 1}});
    EXPECT_EQ(see<Rich>("hornText").shown, "刘玄德:招兵");
    pass(7);
    EXPECT_EQ(see<Rich>("hornText").shown, "曹孟德:买马");
}

TEST_F(Chat, NoHornIsSpentOnNothing) {
    player->own("Wealth").set("Horn", 1);
    login();
    showChatHornWnd();
    type("input", " 　 ");  // with a wide one
    tap("btnSend");
    EXPECT_EQ(said(), "请输入喇叭内容");
    EXPECT_EQ(player->count({Type::Horn}), 1);
}

TEST_F(Chat, AHornIsForThoseWhoAreThereAndHisOwnIsSeenFirst) {
    auto horn = [this](int sender, const char* text, int age) {
        answer(MSG_ID::WS_Chat_Ntf,
               {{"ChatType", EChatType::EWorld}, {"SenderId", sender}, {"ChatMsg", text}, {"IsHorn", 1}, {"ChatTm", serverTime() - age}});
    };
    horn(7, "昨夜", 3 * 3600);
    horn(7, "方才", 60);
    horn(player->id(), "主公", 0);
    showChat();
    EXPECT_TRUE(see<Rich>("hornText").shown.ends_with("主公"));
    // The next turn goes to "方才"; the horn of three hours ago is passed over, though it came
    // first.
    pass(7.5);
    EXPECT_TRUE(see<Rich>("hornText").shown.ends_with("方才"));
    frontWindow()->hide();
    pass(1);
    // After an hour the remaining horns are too old as well, so the whole strip is hidden when the
    // chat opens.
    moveClock(3'600'000);
    showChat();
    pass(0.5);
    EXPECT_FALSE(see<Node>("hornStrip").visible);
}

TEST_F(Chat, ANoticeLeavesTabsToBeRead) {
    auto placeOfNews = [this] {
        // Clears what is still running, so that the notice is placed anew for the window now in
        // front.
        g_Broadcast.clear();
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(0.5);
        return onStage(*findNode(shownWindow("Broadcast"), "strip"));
    };
    // Checks the nodes named by prefix, number and part, such as "ahead/1/kind", against the place
    // of the strip.
    auto expectSeen = [&](const std::string& tabs, int count, const char* part = "") {
        Box strip = placeOfNews();
        for (int tab = 1; tab <= count; tab++)
            EXPECT_FALSE(strip.meets(onStage(see<Node>(tabs + std::to_string(tab) + part)))) << frontWindow()->name << " " << tab;
    };
    kFriendHandler->openFriend();
    ASSERT_TRUE(until("Friend"));
    expectSeen("tab", 6);
    showShopWnd();
    pass(1);
    expectSeen("tab", 4);
    showHeroListWnd();
    pass(1);
    expectSeen("sub", 5);
    showPataWnd();
    pass(1);
    expectSeen("ahead/", 4, "/kind");
    showMazeMainWnd();
    pass(1);
    for (Box strip = placeOfNews(); auto* button : {"btnGongPin", "btnExchange"})
        EXPECT_FALSE(strip.meets(onStage(see<Node>(button)))) << button;
}

TEST_F(Chat, ANoticeBesideATitleWaitsWhileGreaterPowerIsToldThere) {
    showHeroListWnd();
    pass(1);
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
    auto strip = findNode(shownWindow("Broadcast"), "strip");
    pass(1);
    EXPECT_TRUE(strip->visible);
    g_GameData.set("Formation", {{"FV", g_Self->getFightValue() + 1000}});
    showFightPowerUpWnd();
    pass(1.2);  // it has dropped in
    ASSERT_TRUE(shownWindow("FightPowerUp"));
    // The strip is only hidden while the power is told and comes back once that window has gone;
    // the notice itself is not lost.
    EXPECT_FALSE(strip->visible);
    ASSERT_TRUE(until([] { return !shownWindow("FightPowerUp"); }));
    pass(0.1);
    EXPECT_TRUE(strip->visible);
}

TEST_F(Chat, AMessageLeavesANoticeToBeRead) {
    // The plus sign turns the lambda into a plain function pointer, so that both entries of the
    // list have the same type.
    for (auto* open : {showMain, +[] { showChangeName(EChangeBaseInfoType::E_NAME); }}) {
        open();
        pass(1);
        g_Broadcast.clear();
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(1);
        showBubble("功能暂未开放");
        pass(0.5);
        Box notice = onStage(*findNode(shownWindow("Broadcast"), "text")), message = onStage(*findNode(shownWindow("Bubble"), "ground"));
        EXPECT_FALSE(message.meets(notice)) << frontWindow()->name;
    }
}

TEST_F(Chat, AMessageLeavesWhatACelebrationSaysToBeRead) {
    showVipLevelUpWnd();
    pass(1);
    showBubble("充值成功");
    pass(0.5);
    Box message = onStage(*findNode(shownWindow("Bubble"), "ground"));
    for (auto* words : {"title", "heading", "finish", "fullPrice"}) EXPECT_FALSE(message.meets(onStage(see<Node>(words)))) << words;
}

TEST_F(Chat, AMessageLeavesAQuestionToBeReadThatComesAfterIt) {
    for (auto* open : {+[] {}, showMain}) {  // also before the first window has come
        open();
        pass(1);
        showBubble("本轮转盘已经全部领完，请刷新转盘");
        pass(1);
        // The question opens while the bubble is still up, so the bubble has to give way to a
        // window that was not there when it was placed.
        showMessageNewBoxWnd("是否消耗50钻石，购买1愿望币?", "确认提示", {}, "购买", {}, "不购买");
        pass(0.5);
        EXPECT_FALSE(onStage(*findNode(shownWindow("Bubble"), "ground")).meets(onStage(see<Node>("text"))));
        hideWindow("MessageNewBox");
    }
}

TEST_F(Chat, ANoticeMakesWayAtOnceForTheCitysShortcuts) {
    showMain();
    pass(1);
    for (double moment : {0., 0.3, 0.6}) {  // of the second in which he comes back
        kHeroTrialHandler->openHeroTrial();
        ASSERT_TRUE(until("Trial"));
        pass(1 + moment);
        g_Broadcast.clear();
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(0.5);
        frontWindow()->hide();
        // Three tenths of a second are less than a full one. A place that is renewed only once a
        // second would still be the old one at some of these moments.
        pass(0.3);
        EXPECT_FALSE(onStage(*findNode(shownWindow("Broadcast"), "strip")).meets(onStage(see<Node>("btnGuideBook")))) << moment;
    }
}

TEST_F(Chat, ANoticeLeavesTheTitleOfAPopUpToBeRead) {
    // The second window shows a friend's data, so there must be a friend and the client must have
    // fetched him.
    befriend(*player, other->id());
    WS_Friends_GetData_Req();
    pass(0.2);
    for (auto [open, title] : {std::pair<Function<void()>, const char*>(showSettingWnd, "title"),
                               {[this] { showFriendJiohuWnd(kFriendHandler->getFriendInfoById(other->id())); }, "name"}}) {
        open();
        pass(1);
        g_Broadcast.clear();
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(0.5);
        EXPECT_FALSE(onStage(*findNode(shownWindow("Broadcast"), "strip")).meets(onStage(see<Label>(title)))) << frontWindow()->name;
    }
}

TEST_F(Chat, PickersWriteOnlyWhatFits) {
    showChat();
    auto& box = see<EditBox>("input");
    box.show(std::string(27, 'a'));
    showChatFaceWnd(&box);
    // A face takes four signs, and 27 + 4 = 31 is over the limit of 30. The name picked below has
    // two, and 27 + 2 = 29 still fits.
    tap("faces/0/face");
    EXPECT_EQ(signCount(box.text), 27);
    EXPECT_EQ(said(), "最多输入30个字，一个表情占4个字");
    showChatURLWnd(&box);
    tap("tab2");
    tap("things/1/pick");
    EXPECT_EQ(box.text.substr(27), "典韦");
}

TEST_F(Chat, PickedFacesAreSeenInTheirLine) {
    player->gain({ECommonAwardType::Horn, 0, 1});
    auto isCovered = [&](const char* window, const char* input, const char* face) {
        // The input is looked up before the tap, because the picker then stands in front and `see`
        // would search there.
        Ref<Node> line = findNode(shownWindow(window), input);
        tap(face);
        bool covered = onStage(see<Node>("faces")).meets(onStage(*line));
        goBack();
        pass(1);
        return covered;
    };
    showChat();
    EXPECT_FALSE(isCovered("Chat", "input", "btnFace"));
    showChatHornWnd();
    EXPECT_FALSE(isCovered("ChatHorn", "input", "btnFace"));
}
