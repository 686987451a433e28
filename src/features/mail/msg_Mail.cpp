/*
 * Sends the player's mailbox requests and passes the answers to kMailHandler, which holds the
 * letters and tells the windows. Two things are remembered between a request and its answer: the
 * id of the letter being read, and the hero found in the letter being emptied. Experience gained
 * is worked out from the stored letters, so it has to be counted before an answer overwrites them.
 */
#include "msg_Mail.h"
#include "client/online/messages.h"
#include "client/player/Gains.h"
#include "features/tavern/tavern.h"
#include "mail.h"
#include "qoMailHandler.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <utility>

static Ack listed(MSG_ID::WS_Mail_GetList_Ack, [](const Value& ack) { kMailHandler->updateMailList(ack["RetData"]["MailList"]); });

// Set as the read request goes out, because the answer's handler takes the id from here and looks
// only at Ret in the answer.
static Uid lastRead = -1;
void WS_Mail_Read_Req(Uid mailId) { send(MSG_ID::WS_Mail_Read_Req, {{"MailId", lastRead = mailId}}); }
static Ack wasRead(MSG_ID::WS_Mail_Read_Ack, [](const Value& ack) {
    if (ack["Ret"].num() == 0) kMailHandler->updateMailRead(lastRead);
});

// A letter that gives an award here has a list that isn't empty, so isPending comes down to
// AwardState being 0.
static std::vector<Award> experienceIn(const Value& mails) {  // his own and his VIP level's, of those that he hasn't emptied yet
    std::vector<Award> all;
    for (Value mail : mails)
        for (auto& award : awardsOf(mail["AwardList"]))
            if ((award.type == ECommonAwardType::RoleExp || award.type == ECommonAwardType::VipExp) && qoMailHandler::isPending(mail))
                addGain(all, {award.type, 0, award.count});
    return all;
}

void WS_Mail_GetAward_Req(Uid mailId) {
    kMailHandler->lastTemplateId = heroAmong(kMailHandler->MailList.find("MailId", mailId)["AwardList"]);
    send(MSG_ID::WS_Mail_GetAward_Req, {{"MailId", mailId}});
}
static Ack taken(MSG_ID::WS_Mail_GetAward_Ack, [](const Value& ack) {
    // The stored letter is fetched before updateMailDetail replaces it. The new one is marked as
    // emptied, and experienceIn would find nothing in it.
    Value mail = ack["RetData"]["MailDetail"], before = kMailHandler->MailList.find("MailId", mail["MailId"]);
    // The exchange sets the hero back to 0, so that he is handed on for one answer only.
    revealThenGain(std::exchange(kMailHandler->lastTemplateId, 0), ack, experienceIn(Value::list({before})));
    kMailHandler->updateMailDetail(mail);
    hideMailContentWnd();
});

void WS_Mail_GetAllAward_Req() { send(MSG_ID::WS_Mail_GetAllAward_Req); }
static Ack allTaken(MSG_ID::WS_Mail_GetAllAward_Ack, [](const Value& ack) {
    // Counted over the old list, for the same reason as with a single letter.
    revealThenGain(0, ack, experienceIn(kMailHandler->MailList));
    kMailHandler->updateMailList(ack["RetData"]["MailList"]);
});

void WS_Mail_Delete_Req(Uid mailId) { send(MSG_ID::WS_Mail_Delete_Req, {{"DelList", Value::list({mailId})}}); }
static Ack deleted(MSG_ID::WS_Mail_Delete_Ack, [](const Value& ack) {
    kMailHandler->deleteMailList(ack["RetData"]);
    hideMailContentWnd();
});
