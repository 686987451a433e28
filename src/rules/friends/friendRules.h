// The numbers of friendship, which the client and the server both go by.
#pragma once
#include "rules/common/keyed.h"
#include "rules/shop/qoVipTable.h"

struct EGiftState {  // GetTili of a friend
    enum { Waits = 0, Taken = 1, None = 2 };
};

namespace friendRules {

constexpr int Interactions = 6;  // the kinds that a player may choose; the higher ones tell of fights
constexpr int Sparring = 7;
constexpr int TopGoodwill = 5, DeletionsADay = 3;

inline Value config() { return keyed("config/gameCommon")["friendsConfig"]; }
inline int tiliMax() { return config()["tiliMax"].num(); }
inline int actionLimit() { return config()["actionLimit"].num(); }
inline int getFriendlyByLv(int level) { return config()["friendsLevel"].find("level", level)["friendly"].num(); }  // to reach the next
inline Value getActionInfo(int kind) { return config()["friendsAction"].find("actionType", kind); }
inline int mostFriends(int vip) { return qoVipTable.find(vip) ? qoVipTable[vip].friendsNum : 20; }

}
