// Windows that aren't built yet: whoever builds one deletes its line.
#include "friends.h"
#include "ui/bubble.h"

void showFriendWnd() { notOpenYet(); }
void showFriendInfo(const Value&) { notOpenYet(); }
void showFriendRecommend(const Value&) { notOpenYet(); }
void showFriendBubble(const Value&) { notOpenYet(); }
void showFriendJiohuWnd(const Value&) { notOpenYet(); }
void showFriendBossListWnd() { notOpenYet(); }
void showFriendBossBalance() { notOpenYet(); }
void askFriendBoss() { notOpenYet(); }
