// Windows that aren't built yet: whoever builds one deletes its line.
#include "battle.h"
#include "ui/bubble.h"

void showCombatFocus() { notOpenYet(); }
void showCombatPause() { notOpenYet(); }
void showBulletScreen(EBarrageDungeonType, int, int) { notOpenYet(); }
void showBattleRecord(const Value&) { notOpenYet(); }
void showBalanceData(const Value&, int) { notOpenYet(); }
void showBalance(bool) { notOpenYet(); }
void showBalanceWin(bool) { notOpenYet(); }
void showBalanceLose() { notOpenYet(); }
bool startCombatTalk(int) { return false; }
bool roundCombatTalk(int, int) { return false; }
bool finishCombatTalk() { return false; }
