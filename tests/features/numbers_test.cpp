// Real servers give out numbers far beyond 32 bits. Each goes back as it came, and neighbours are told apart.
#include "client/player/qoTimeHandler.h"
#include "features/chat/msg_Chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/mail/mail.h"
#include "features/maze/qoMazeHandler.h"
#include "rules/protocol/signature.h"
#include "support/game.h"

struct LargeNumbers : Game {
    // 2^53 is 9007199254740992, so these are the last two whole numbers below it. From there on a
    // double can no longer tell each number from its neighbour.
    static constexpr Uid Self = 9'007'199'254'740'990, Other = Self + 1;
    LargeNumbers() { g_GameData.set("BaseInfo", {{"PlayerId", Self}, {"Level", 60}, {"VipLevel", 10}}); }
    bool wasSent(MSG_ID request, const std::string& field) { return sent(request).find(field) != std::string::npos; }
};

TEST_F(LargeNumbers, OfLetters) {
    // Cut to 32 bits these ids would become 705032705 and 705032706. The second letter stands in
    // row 0, so the tap must send the id ending in 2.
    answer(MSG_ID::WS_Mail_GetList_Ack, {{"MailList", Value::list({{{"MailId", 5'000'000'001}}, {{"MailId", 5'000'000'002}}})}});
    showMailWnd();
    tap("mails/0/open");
    EXPECT_TRUE(wasSent(MSG_ID::WS_Mail_Read_Req, R"("MailId":5000000002)")) << sent();
}

TEST_F(LargeNumbers, OfPlayers) {
    sayInChat(EChatType::EPrivate, "久仰", Other);
    EXPECT_TRUE(wasSent(MSG_ID::WS_Chat_Send_Req, R"("SenderId":9007199254740990)")) << sent();
    EXPECT_TRUE(wasSent(MSG_ID::WS_Chat_Send_Req, R"("TargetId":9007199254740991)"));
    answer(MSG_ID::WS_Chat_Send_Ack, Value::record());
    EXPECT_EQ(kChatHandler->getPrivateChatData(Other).size(), 1);
    EXPECT_EQ(kChatHandler->getPrivateChatData(Other + 1).size(), 0);
}

TEST_F(LargeNumbers, OfMoments) {  // after January 2038
    // Beyond 2147483647, the largest signed 32-bit number, in which this moment would turn
    // negative.
    constexpr int64_t Then = 2'222'222'222;
    kTimeHandler->setServerTime(Then);
    answer(MSG_ID::WS_Mail_GetList_Ack, {{"MailList", Value::list({{{"MailId", 1}, {"SenderTm", Then}}})}});
    showMailWnd();
    EXPECT_EQ(see<Label>("mails/0/time").text, "2040/06/02 03:57");
    kMazeHandler->mazeChallengeInfo = {{"ChallengeEndTm", Then + 60}};
    EXPECT_NEAR(kMazeHandler->challengeTimeLeft(), 60, 1);
}

TEST_F(LargeNumbers, AreSignedWithFourteenDigits) {
    // The first number needs an exponent at fourteen digits. The second has fifteen digits, and
    // its last 5 is an exact tie, which goes to the even neighbour: ...12345 becomes
    // 1.2345678901234e+14.
    EXPECT_EQ(fightResultReqSign({{"Seed", 1e15}}, 123456789012345, "t"),
              fightResultReqSign({{"Seed", "1e+15"}}, "1.2345678901234e+14", "t"));
}
