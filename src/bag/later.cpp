// Windows that aren't built yet: whoever builds one deletes its line.
#include "bag.h"
#include "ui/bubble.h"

void showItemBatchWnd(EBatchType, const Value&, int, int, const Value&) { notOpenYet(); }
void showItemBatchConfirmWnd(EBatchType, const Value&, int, int) { notOpenYet(); }
void showComposeWnd(int, int) { notOpenYet(); }
void showGetWayWnd(int, const Award&) { notOpenYet(); }
void showHeroGetWay(int, const Award&) { notOpenYet(); }
