// Windows that aren't built yet: whoever builds one deletes its line.
#include "kingroad.h"
#include "ui/bubble.h"

void showKingRoadWnd() { notOpenYet(); }
void showKingRoadSubjectWnd() { notOpenYet(); }
void showKingRoadActiveWnd() { notOpenYet(); }
void showKingRoadLevelUpWnd() { notOpenYet(); }
