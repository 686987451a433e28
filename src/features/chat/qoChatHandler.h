// What has been said: the lines of the channels, the horns that wait to be shown, and what is unread. Private conversations, their
// partners and the shielded players are kept on the device, and outlive the login.
//
//   kChatHandler->onNewChatNtf(line);
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <deque>
#include <optional>
#include <set>
#include <string>

constexpr int LongestChatLine = 2000;  // signs, with the marks: far beyond any that could be read, against a line without end

class qoChatHandler {
public:
    qoChatHandler();
    void onSecond();

    // Lines, the oldest first
    void onNewChatNtf(const Value& line);  // heard, said by the player, or a notice with scroll = 1
    void onLoginChatNtf(const Value& record);
    bool hasFiled(const Value& speech) const;           // of the player's own
    Value getChatDatasByType(EChatType channel) const;  // none of the private one
    Value getPrivateChatData(Uid partner) const;

    // What the player may do
    bool isCdEnd(EChatType channel) const;
    void setCdInfo(const Value& info);
    std::string whySilent(EChatType channel, Uid target = 0) const;  // empty when he may speak there
    bool chatLimit(EChatType channel, Uid target = 0) const;         // true: he may not, and has been told why
    int secondsUntilReport() const;

    // Partners, the newest first: {playerId, RoleName, Level ...}
    void addChatObjList(const Value& player);  // a PlayerBaseInfo
    void delChatObjList(Uid partner);
    const Value& getChatObjectList();
    void markRead(Uid partner);
    Uid nextPartner();  // who has written what isn't read yet, else the newest

    // Those whom he doesn't want to hear on this server, the newest first: {playId, name, level, headId}
    Value getShielding() const;
    bool isShielded(Uid player) const;
    void saveShielding(const Value& player);  // a PlayerBaseInfo
    void delShielding(Uid player);

    std::deque<Value> hornChats;
    Uid curPartner = 0;       // whose conversation the private tab shows
    bool notifyChat = false;  // one of the two below, as of the last second
    bool notifyChat_legion = false;
    std::set<Uid> notifyChat_private;  // partners whose lines he hasn't read: kept with them
    std::optional<double> isReportCD;  // when his last report was accepted, on the steady clock
private:
    void insert(EChatType channel, const Value& line);
    void announceHorn(const Value& line);
    void newPrivateChat(Uid partner, const Value& line);
    bool knows(Uid partner, const Value& line) const;
    void hearFrom(const Value& sender);
    void followLegion();
    void saveChatObjList() const;

    Value worldChats = Value::list(), cityChats = Value::list(), systemChats = Value::list();
    Value chatobjList;  // read when first asked
    Value shielding;
    Uid legion = 0;         // whose lines are held
    double lastSpoken = 0;  // as the server has told when it took his line: his own clock runs late, and each pause would be longer
    int64_t toldAt;
};
inline Handler<qoChatHandler> kChatHandler;
