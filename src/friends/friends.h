// What other features may open here.
#pragma once
#include "engine/Value.h"

void showFriendWnd();
void showFriendInfo(const Value& friendDetail);
void showFriendRecommend(const Value& player);
void showFriendBubble(const Value& friendDetail);
void showFriendJiohuWnd(const Value& friendData);
void showFriendBossListWnd();
void showFriendBossBalance();
void askFriendBoss();                                // shows the bosses with the answer
