// Chat, friends and mail.
#include "client/online/messages.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/named.h"
#include "features/chat/Broadcast.h"
#include "features/chat/chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/friends/friends.h"
#include "features/friends/msg_Friends.h"
#include "features/friends/qoFriendHandler.h"
#include "features/mail/mail.h"
#include "features/mail/qoMailHandler.h"
#include "samples.h"

// These are the same, whatever has come since.
static Value oldestFriend() {
    // The request only goes out here. awaitAnswers then polls the network so that an answer can
    // reach frienddata before the loop reads it.
    WS_Friends_GetData_Req();
    awaitAnswers();
    Value oldest;
    // Keeps the lowest PlayerId, whatever the order of the list: of 907, 412 and 650 it is 412. An
    // empty list gives back the default Value, which tests as false.
    for (Value known : kFriendHandler->frienddata["FriendsList"])
        if (!oldest || known["PlayerBaseInfo"]["PlayerId"].num() < oldest["PlayerBaseInfo"]["PlayerId"].num()) oldest = known;
    return oldest;
}

static void askFriendBosses() {
    send(MSG_ID::WS_FriendsBoss_GetInfo_Req);
    awaitAnswers();
}

// Asks for nothing itself, so it sees just the mails that MailList already holds. Mails without
// awards are passed over, and of the others the lowest MailId wins, so newer mails do not change
// the choice.
static Value oldestParcel() {
    Value oldest;
    for (Value mail : kMailHandler->MailList)
        if (mail["AwardList"].size() && (!oldest || mail["MailId"].whole() < oldest["MailId"].whole())) oldest = mail;
    return oldest;
}

static const Sample samples[] = {
    {"Broadcast",
     [] {
         if (auto* loading = shownWindow("Loading")) loading->hide(false);  // notices wait for it
         g_Broadcast.refresh({{"Repeat", 1},
                              {"Tm", kTimeHandler->getServerTime()},
                              {"Content", "[color=0xFFB51E]常山赵子龙[/color]在酒馆中招募到了[color=0xFF8FD4]吕布[/color]，天下震动！"}});
     }},
    {"ChatFace", [] { showChatFaceWnd(nullptr); }},
    {"ChatURL", [] { showChatURLWnd(nullptr); }},
    {"ChatTip", [] { showChatTip(kChatHandler->getChatDatasByType(EChatType::EWorld)[0]); }},
    {"FriendInfo", [] { showFriendInfo(oldestFriend()); }},
    {"FriendRecommend", [] { showFriendRecommend(oldestFriend()["PlayerBaseInfo"]); }},
    {"FriendBossBalance",
     [] {
         // Has to come first, since curBossInfo is taken from the bossList that the answer brings.
         askFriendBosses();
         endSample(3);
         kFriendHandler->curBossInfo = kFriendHandler->bossList[0];
         kFriendHandler->hitStat = 386400;
         showFriendBossBalance();
     }},
    {"FriendBubble", [] { showFriendBubble(oldestFriend()); }},
    {"FriendJiaohu", [] { showFriendJiohuWnd(oldestFriend()); }},
    {"MailDetail", [] { showMailContentWnd(oldestParcel()); }},
    {"FriendBossList",
     [] {
         // Waits before the window opens, so that an answered boss list is there from the start.
         askFriendBosses();
         showFriendBossListWnd();
     }},
};
