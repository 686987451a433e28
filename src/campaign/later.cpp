// Windows that aren't built yet: whoever builds one deletes its line.
#include "campaign.h"
#include "ui/bubble.h"

void showLevelSweep(const Value&, const Award&) { notOpenYet(); }
void showTreasureWnd(int, ELevelType) { notOpenYet(); }
void showTreasureTipWnd(int, ELevelType) { notOpenYet(); }
void showTreaSureBoxView(const Value&) { notOpenYet(); }
