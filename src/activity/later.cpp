// Windows that aren't built yet: whoever builds one deletes its line.
#include "activity.h"
#include "ui/bubble.h"

void showActivityWnd(EActivityType) { notOpenYet(); }
void showActivityVoteWnd(EActivityConfiType, int, int) { notOpenYet(); }
void showActBeginnerWnd() { notOpenYet(); }
void showSubjectWnd() {}                              // opens by itself after the login
void showRebateAwardWnd() { notOpenYet(); }
void showOnlineAwardWnd(const Value&) { notOpenYet(); }
void showMonthGiftWnd() { notOpenYet(); }
void showWawajiWnd() { notOpenYet(); }
