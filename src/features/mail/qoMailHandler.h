// The player's mailbox: a copy of the server's list, which the server has the client fetch whenever it has changed.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

class qoMailHandler {
public:
    void updateMailList(const Value& list);
    void updateMailDetail(const Value& mail);
    void updateMailRead(Uid mailId);
    void deleteMailList(const Value& ids);

    Value getMailList() const;  // what waits for him first, then the newest
    int getUnReadCount() const;
    bool hasAward() const;                     // or something unread
    static bool isPending(const Value& mail);  // its awards not taken; without any, not read

    Value MailList = Value::list();
    int lastTemplateId = 0;  // the hero in the letter that is being emptied: the answer need not name him again
private:
    bool remove(const Value& mailId);
};
inline Handler<qoMailHandler> kMailHandler;
