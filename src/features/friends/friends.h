// What other features may open here.
#pragma once
#include "base/Value.h"

void showFriendWnd();  // with what is known: kFriendHandler->openFriend() asks first
void hideFriendWnd();
void showFriendInfo(const Value& friendDetail);
void showFriendRecommend(const Value& player);  // a PlayerBaseInfo
void showFriendBubble(const Value& friendDetail);
void showFriendJiohuWnd(const Value& friendDetail);
void showFriendBossListWnd();
void hideFriendBossListWnd();
void showFriendBossBalance();
void showEmbattleFriendBoss(const Value& boss);
void askFriendBoss();  // shows the bosses with the answer
