/*
 * Sends the player's mail requests and takes in the answers. Each static Ack ties a handler to a
 * message id; the handler passes the news about mails to kMailHandler and gains to
 * g_Self->kDataChange.
 */
#include "msg_Mail.h"
#include "mail.h"
#include "qoMailHandler.h"
#include "hero/qoHeroHandler.h"
#include "online/messages.h"
#include "player/qoSelf.h"
#include "tavern/tavern.h"
#include "ui/Scene.h"

static Ack listed{MSG_ID::WS_Mail_GetList_Ack, [](const Value& ack) { kMailHandler->updateMailList(ack["RetData"]["MailList"]); }};

// The handler of the read answer takes its mail id from here, not from the answer. It holds one
// id, that of the latest request.
static int lastRead = -1;
void WS_Mail_Read_Req(int mailId) { send(MSG_ID::WS_Mail_Read_Req, {{"MailId", lastRead = mailId}}); }
static Ack wasRead{MSG_ID::WS_Mail_Read_Ack, [](const Value& ack) {
    if (ack["Ret"].num() == 0) kMailHandler->updateMailRead(lastRead);
}};

// A hero who came with the letter shows himself first, and the gains after him.
static void receive(const Value& ack) {
    // Stays 0 without a hero; of several heroes the last counts.
    int hero = 0;
    for (auto& award : awardsOf(ack["RetData"]["MailDetail"]["AwardList"]))
        if (award.type == ECommonAwardType::Hero) hero = award.id;
    if (hero <= 0) return g_Self->kDataChange.update(ack);
    // hasHeroByTemplateId must be asked before the update, which could add this very hero. The
    // lambda keeps its own ack because it runs after this handler has returned.
    showPubGetHeroWnd({{"Id", hero}, {"bHave", kHeroHandler->hasHeroByTemplateId(hero)}}, {g_Scene.get(), [ack] { g_Self->kDataChange.update(ack); }});
}

void WS_Mail_GetAward_Req(int mailId) { send(MSG_ID::WS_Mail_GetAward_Req, {{"MailId", mailId}}); }
static Ack taken{MSG_ID::WS_Mail_GetAward_Ack, [](const Value& ack) {
    // With a hero the gains are still waiting when this returns, but the mail is updated and its
    // window hidden at once.
    receive(ack);
    kMailHandler->updateMailDetail(ack["RetData"]["MailDetail"]);
    hideMailContentWnd();
}};

void WS_Mail_GetAllAward_Req() { send(MSG_ID::WS_Mail_GetAllAward_Req); }
static Ack allTaken{MSG_ID::WS_Mail_GetAllAward_Ack, [](const Value& ack) {
    // Goes past receive, so no hero is shown first here.
    g_Self->kDataChange.update(ack);
    kMailHandler->updateMailList(ack["RetData"]["MailList"]);
}};

void WS_Mail_Delete_Req(int mailId) { send(MSG_ID::WS_Mail_Delete_Req, {{"DelList", Value::list({mailId})}}); }
static Ack deleted{MSG_ID::WS_Mail_Delete_Ack, [](const Value& ack) {
    kMailHandler->deleteMailList(ack["RetData"]);
    hideMailContentWnd();
}};
