#include "msg_Mail.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/tavern/tavern.h"
#include "mail.h"
#include "qoMailHandler.h"
#include <utility>

static Ack listed(MSG_ID::WS_Mail_GetList_Ack, [](const Value& ack) { kMailHandler->updateMailList(ack["RetData"]["MailList"]); });

static Uid lastRead = -1;
void WS_Mail_Read_Req(Uid mailId) { send(MSG_ID::WS_Mail_Read_Req, {{"MailId", lastRead = mailId}}); }
static Ack wasRead(MSG_ID::WS_Mail_Read_Ack, [](const Value& ack) {
    if (ack["Ret"].num() == 0) kMailHandler->updateMailRead(lastRead);
});

void WS_Mail_GetAward_Req(Uid mailId) {
    kMailHandler->lastTemplateId = heroAmong(kMailHandler->MailList.find("MailId", mailId)["AwardList"]);
    send(MSG_ID::WS_Mail_GetAward_Req, {{"MailId", mailId}});
}
static Ack taken(MSG_ID::WS_Mail_GetAward_Ack, [](const Value& ack) {
    revealThenGain(std::exchange(kMailHandler->lastTemplateId, 0), ack);
    kMailHandler->updateMailDetail(ack["RetData"]["MailDetail"]);
    hideMailContentWnd();
});

void WS_Mail_GetAllAward_Req() { send(MSG_ID::WS_Mail_GetAllAward_Req); }
static Ack allTaken(MSG_ID::WS_Mail_GetAllAward_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    kMailHandler->updateMailList(ack["RetData"]["MailList"]);
});

void WS_Mail_Delete_Req(Uid mailId) { send(MSG_ID::WS_Mail_Delete_Req, {{"DelList", Value::list({mailId})}}); }
static Ack deleted(MSG_ID::WS_Mail_Delete_Ack, [](const Value& ack) {
    kMailHandler->deleteMailList(ack["RetData"]);
    hideMailContentWnd();
});
