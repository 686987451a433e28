// Friends and their boss. So far it only answers what other features ask.
#pragma once
#include "friends.h"
#include "engine/Value.h"
#include "player/Handler.h"

struct qoFriendHandler {
    bool hasFriendsApply() const { return false; }
    bool hasFriendsTiliNotify() const { return false; }                 // stamina to give or to take
    bool hasFriendsJhNotify() const { return false; }
    bool haveNewBoss();                                                 // one that the player has found, and shows it
    void openFriend() { showFriendWnd(); }
    Value frienddata, bossList, newBossInfo, curBossInfo;
    Value FriendsRecommendAckData;                                      // players whom he might befriend
    bool haveNewFriendBoss = false;
};
inline Handler<qoFriendHandler> kFriendHandler;
