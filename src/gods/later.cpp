// Windows that aren't built yet: whoever builds one deletes its line.
#include "gods.h"
#include "ui/bubble.h"

void showGodWnd() { notOpenYet(); }
void showGodListWnd() { notOpenYet(); }
void showGodDetailWnd(int) { notOpenYet(); }
void showGodLevelUpWnd() { notOpenYet(); }
void showGodStarUpWnd() { notOpenYet(); }
void showGodSkillUpWnd(const Value&) { notOpenYet(); }
