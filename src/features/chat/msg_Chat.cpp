/*
 * Builds the player's chat lines, sends them, and passes on what the server answers or pushes. The
 * answer to a line isn't used as its text: the line waits in spoken, and the answer makes
 * kChatHandler file that copy and then runs the caller's callback. If the answer is lost, the
 * record that the server sends can settle the waiting line instead. Lines of others go straight to
 * kChatHandler, while buying horns and reporting a player are plain requests with a small handler
 * each.
 */
#include "msg_Chat.h"
#include "base/clock.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/online/qoLogin.h"
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "qoChatHandler.h"
#include "rules/chat/chatRules.h"
#include "rules/common/filter.h"
#include "rules/protocol/addresses.h"
#include <utility>

// The fields that all lines share. IsHorn and TargetId are defaults here, which blowHorn and
// sayInChat overwrite.
static Value lineOf(EChatType channel, std::string_view text) {
    return {{"ChatType", channel},
            {"ChatMsg", text},
            {"IsHorn", 0},
            {"TargetId", 0},
            {"ChatTm", kTimeHandler->getServerTime()},
            {"LinkList", Value::list()},
            {"SenderId", g_Self->getPlayerId()},
            {"SenderName", g_Self->getName()},
            {"SenderLevel", g_Self->getLevel()},
            {"SenderHeadId", g_GameData["BaseInfo"]["HeadId"].num()}};
}

// For words that the player typed: they are masked, then rid of marks. recruitInChat calls lineOf
// directly, so its ready-made line goes through neither step.
static Value typedLine(EChatType channel, std::string_view text) { return lineOf(channel, withoutMarks(repValidText(text))); }

struct Speech {
    Value line;
    Call taken;
};
static Handler<Speech> spoken;  // until the server has taken it

// There is a single slot, filled before the request leaves, so that the answer finds the line and
// its callback together.
static void say(const Value& line, const Call& taken = {}) {
    spoken->line = line;
    spoken->taken = taken;
    WS_Chat_SendReq(line);
}

void sayInChat(EChatType channel, std::string_view text, Uid target, const Call& taken) {
    Value line = typedLine(channel, text), office = g_GameData["OfficeBaseInfo"];
    line.set("TargetId", target);
    line.set("SenderHeadBorderId", g_GameData["BaseInfo"]["HeadBorderId"].num());
    line.set("SenderOfficeId", office["OfficeId"].num());
    line.set("SenderOfficeQuality", office["OfficeQuality"].num());
    if (channel == EChatType::EPrivate) line.set("SenderVipLevel", g_Self->getVipLevel());
    say(line, taken);
}

void blowHorn(std::string_view text) {
    Value line = typedLine(EChatType::EWorld, text);
    // This flag is what makes onNewChatNtf announce the line as a horn besides filing it in the
    // world channel.
    line.set("IsHorn", 1);
    say(line);
}

void recruitInChat(const std::string& legion) { say(lineOf(EChatType::EWorld, recruitingLine(legion))); }

void WS_Chat_SendReq(const Value& line) { send(MSG_ID::WS_Chat_Send_Req, line); }
static Ack said(MSG_ID::WS_Chat_Send_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    kChatHandler->setCdInfo(ack["RetData"]["CDInfo"]);
    // Emptying the slot while reading it means that a further answer files nothing twice. The
    // callback runs after filing, so it already finds the line in its channel.
    if (Value line = std::exchange(spoken->line, {})) {
        kChatHandler->onNewChatNtf(line);
        spoken->taken();
    }
});

static Ack heard(MSG_ID::WS_Chat_Ntf, [](const Value& ack) {
    ack["RetData"].remove("scroll");  // no player's line may pass for a notice of the game
    kChatHandler->onNewChatNtf(ack["RetData"]);
});
static Ack missed(MSG_ID::WS_ChatRecord_Ntf, [](const Value& ack) {
    // This has to be asked before the record is filed. If a matching line was held already, a
    // match afterwards would prove nothing about the waiting one, which therefore stays in its
    // slot.
    bool saidBefore = kChatHandler->hasFiled(spoken->line);  // the same words, a moment ago
    kChatHandler->onLoginChatNtf(ack["RetData"]);
    if (saidBefore || !kChatHandler->hasFiled(spoken->line)) return;
    spoken->line = {};  // only the answer was lost with the line, so it needn't be sent again
    spoken->taken();
});

void WS_Common_BuyHorn_Req(int count) { send(MSG_ID::WS_Common_BuyHorn_Req, {{"Count", count}}); }
static Ack bought(MSG_ID::WS_Common_BuyHorn_Ack, [](const Value& ack) { g_Self->kDataChange.update(ack); });

// The fields that begin with L describe the sender of the line, those with R the player who
// reports him.
void WS_Chat_TipOff_Req(const Value& line) {
    send(MSG_ID::WS_Chat_TipOff_Req,
         {{"AreaId", g_playformType},
          {"GroupId", g_Login.selectServerId},
          {"ChannelId", g_Login.kx_channel},
          {"Time", kTimeHandler->getServerTime()},
          {"LRoleId", line["SenderId"].whole()},
          {"LRole", line["SenderName"].text()},
          {"LLevel", line["SenderLevel"].num()},
          {"LVip", line["SenderVipLevel"].num()},
          {"Content", line["ChatMsg"].text()},
          {"RRoleId", g_Self->getPlayerId()},
          {"RRole", g_Self->getName()},
          {"RLevel", g_Self->getLevel()},
          {"RVip", g_Self->getVipLevel()}});
}
static Ack reported(MSG_ID::WS_Chat_TipOff_Ack, [](const Value& ack) {
    // Any result but 1 leaves the pause alone. Only an accepted report starts it, in seconds of
    // the device's clock, which secondsUntilReport compares with the same clock.
    if (ack["RetData"]["Result"].num() != 1) return showBubble("已经举报");
    showBubble("举报成功");
    kChatHandler->isReportCD = double(millisecondNow()) / 1000;
});
