// Windows that aren't built yet: whoever builds one deletes its line.
#include "worldmap.h"
#include "ui/bubble.h"

// These match the declarations in worldmap.h, so callers link already. A line left beside the real
// function would define it twice and break the link.
void showWorld() { notOpenYet(); }
void showWorldRobInfoWnd(int) { notOpenYet(); }
void showWorldBoxWnd(int) { notOpenYet(); }
void showWorldGameWnd(int) { notOpenYet(); }
void showWorldYuanZheng() { notOpenYet(); }
void showWorldResWnd(int) { notOpenYet(); }
void showWorldResInfoWnd(int) { notOpenYet(); }
// Parameters stay unnamed because nothing reads them: whatever node or Value comes in, the player
// sees the same bubble.
void showWorldLeftResWnd(const Value&) { notOpenYet(); }
void showWorldFastGetResWnd(const Value&) { notOpenYet(); }
void showCDClearWnd(int) { notOpenYet(); }
void showWorldTaskWnd(const Value&) { notOpenYet(); }
void showWorldTaskSetWnd(const Value&) { notOpenYet(); }
void showWorldHeroSelectWnd() { notOpenYet(); }
void showWorldBoss() { notOpenYet(); }
void showWorldBossInspire() { notOpenYet(); }
void showWorldBossAward() { notOpenYet(); }
void showWorldBossRank(const Value&) { notOpenYet(); }
void showWorldBossBalance() { notOpenYet(); }
void showRobberWnd() { notOpenYet(); }
void showRobberAwardWnd(bool, int) { notOpenYet(); }
