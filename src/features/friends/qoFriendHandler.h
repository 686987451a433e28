// The player's friends, those who want to be, and the bosses that they have found. A friend is the server's
// {PlayerBaseInfo, FriendsBaseData, ActionList}.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "friends.h"

struct qoFriendHandler {
    void openFriend();  // the window, once the friends are known
    void updateFriendinfo(const Value& data);
    void updateFriendList(const Value& list);
    void updateFriendsData(const Value& entry);
    void updateFriendsBaseInfo(const Value& info);
    void delFriendsById(Uid player);
    void passFriendApply(const Value& entry);
    void delFriendsApplyListById(Uid player);
    void clearFriendsApplyList();

    Value getFriendInfoById(Uid player) const;  // none for a stranger
    Value getFriendJhList() const;              // who has been met least today first, then the closest
    bool isTiliSpent() const;                   // he has given all that he may today
    bool canGiveTili() const;                   // to any friend
    bool canTakeTili() const;                   // from any
    bool isFull() const;                        // he may have no more of them
    bool hasFriendsApply() const;
    bool hasFriendsTiliNotify() const;  // stamina to give or to take
    bool hasFriendsJhNotify() const;

    bool haveNewBoss();                      // one that the player has found, and shows it
    Value bossNow(const Value& boss) const;  // what is known of it by now: friends wear it down too. None once it has left.
    void updateBoss(const Value& boss);      // after a fight against it

    Value frienddata;  // {FriendsList, FriendsApplyList, FriendsBaseInfo}; none until asked for
    Value FriendsSearchAckData, FriendsRecommendAckData;
    bool bfriendinfoReq = false;  // the window waits for the data
    bool firstInJhUI = false;     // he has looked at the interactions

    Value bossList = Value::list(), newBossInfo, curBossInfo;
    bool haveNewFriendBoss = false, openFriendBoss = false;
    double hitStat = 0;  // the damage of his last fight against one
};
inline Handler<qoFriendHandler> kFriendHandler;
