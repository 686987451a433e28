// Windows that aren't built yet: whoever builds one deletes its line.
#include "rank.h"
#include "ui/bubble.h"

void showRankListWnd(ERankTab) { notOpenYet(); }
void showRankTipWnd(const Value&) { notOpenYet(); }
void showRankTipSingleWnd(const Value&, bool) { notOpenYet(); }
void showOsRankWnd() { notOpenYet(); }
void showMainLvbuWnd() { notOpenYet(); }
void showMainLvbuSubWnd() { notOpenYet(); }
void askRankArena() { notOpenYet(); }
