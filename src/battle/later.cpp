// Windows that aren't built yet: whoever builds one deletes its line.
#include "battle.h"
#include "ui/bubble.h"

void showBulletScreen(EBarrageDungeonType, int, int) { notOpenYet(); }
void showBattleRecord(const Value&) { notOpenYet(); }
void showBalanceData(const Value&, int) { notOpenYet(); }
