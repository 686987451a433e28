// Windows that aren't built yet: whoever builds one deletes its line.
#include "city.h"
#include "ui/bubble.h"

void showMainExpTipWnd() { notOpenYet(); }
void showShenShanListWnd() { notOpenYet(); }
void showLockTipWnd(EFuncType) { notOpenYet(); }
void showBeStrongWnd() { notOpenYet(); }
void hideBeStrongWnd() {}
