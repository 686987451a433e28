// Windows that aren't built yet: whoever builds one deletes its line.
#include "expedition.h"
#include "ui/bubble.h"

void showYuanZhengWnd() { notOpenYet(); }
void showYuanzhengScoreAwardWnd() { notOpenYet(); }
void showYuanzhengPlayerWnd(const Value&) { notOpenYet(); }
