/*
 * Keeps the letters the server has sent and works out from them which still wait for the player. A
 * whole list replaces the old one, while a single changed letter is taken out and added again.
 * Both then send the list event and refresh the red point, whose condition is hasAward.
 */
#include "qoMailHandler.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"

static bool holdsAwards(const Value& mail) { return mail["AwardList"].size() > 0 && mail["AwardState"].num() == 0; }

// A letter with awards goes by AwardState alone: read but not emptied, it is still pending. One
// without awards is done once ReadState is no longer 0.
bool qoMailHandler::isPending(const Value& mail) { return mail["AwardList"].size() > 0 ? holdsAwards(mail) : mail["ReadState"].num() == 0; }

void qoMailHandler::updateMailList(const Value& list) {
    if (!list.isList()) return echoError("warning: invalid mailList");
    MailList = list;
    sendEvent(Event_Update_MailList);
    kRedPointHandler->refreshMail();
}

bool qoMailHandler::remove(const Value& mailId) {
    for (int i = 0; i < MailList.size(); i++) {
        if (MailList[i]["MailId"].whole() != mailId.whole()) continue;
        // Removing shifts the later letters down, so the loop ends here instead of going on with a
        // stale index.
        MailList.remove(i);
        return true;
    }
    return false;
}

void qoMailHandler::updateMailDetail(const Value& mail) {
    if (!mail.isRecord()) return echoError("warning: invalid mailDetail");
    // A letter that isn't in the list is reported and not added.
    if (!remove(mail["MailId"])) return echoError("warning: no match exist mailDetail");
    // It goes to the end of the list. getMailList restores the order when it is next asked.
    MailList.add(mail);
    sendEvent(Event_Update_MailList);
    sendEvent(Event_Update_MailDetail);
    kRedPointHandler->refreshMail();
}

void qoMailHandler::updateMailRead(Uid mailId) {
    Value mail = MailList.find("MailId", mailId);
    if (!mail) return;
    mail.set("ReadState", 1);
    updateMailDetail(mail);
}

void qoMailHandler::deleteMailList(const Value& ids) {
    int before = MailList.size();
    for (Value id : ids) remove(id);
    // Ids that match no letter leave the size as it was, and then no event is sent.
    if (MailList.size() < before) sendEvent(Event_Update_MailList);
}

Value qoMailHandler::getMailList() const {
    // Sorts the stored list itself. With letters 5 and 9 pending and 12 done, the order becomes 9,
    // 5, 12.
    MailList.sort([](const Value& a, const Value& b) {
        return isPending(a) != isPending(b) ? isPending(a) : a["MailId"].whole() > b["MailId"].whole();
    });
    return MailList;
}

int qoMailHandler::getUnReadCount() const {
    int count = 0;
    for (Value mail : MailList) count += mail["ReadState"].num() != 1;
    return count;
}

bool qoMailHandler::hasAward() const {
    for (Value mail : MailList)
        if (mail["ReadState"].num() == 0 || holdsAwards(mail)) return true;
    return false;
}

static RedPoint awardsWait(ERedPointType::Mail, [] { return kMailHandler->hasAward(); });
