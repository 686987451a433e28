// Windows that aren't built yet: whoever builds one deletes its line.
#include "tower.h"
#include "ui/bubble.h"

void showPataWnd() { notOpenYet(); }
void showPataFirstAwardWnd() { notOpenYet(); }
void showPataSaoDangBuyWnd(const Value&) { notOpenYet(); }
void showPataSaoDangAwardWnd(const Value&, bool) { notOpenYet(); }
void showPataScoreAwardWnd() { notOpenYet(); }
void doShowPataBalance() { notOpenYet(); }
void showPataBalanceWin() { notOpenYet(); }
