// Windows that aren't built yet: whoever builds one deletes its line.
#include "tips.h"
#include "ui/bubble.h"

void showRulePubWnd() { notOpenYet(); }
