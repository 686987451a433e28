// Windows that aren't built yet: whoever builds one deletes its line.
#include "arena.h"
#include "ui/bubble.h"

void showArenaPlayerWnd(const Value&) { notOpenYet(); }
void showArenaHistoryBestWnd() { notOpenYet(); }
void showArenaRankUp() { notOpenYet(); }
void showArenaWorshipWnd() { notOpenYet(); }
