// Windows that aren't built yet: whoever builds one deletes its line.
#include "bag.h"
#include "ui/bubble.h"

void showBagWnd() { notOpenYet(); }
void showBagTimeLimitWnd() { notOpenYet(); }
void showBagBatchWnd() { notOpenYet(); }
void showItemCountSelcetWnd(const Value&, EBagItemOption) { notOpenYet(); }
void showOtherCountSelcetWnd(int) { notOpenYet(); }
void showMagnifierCountSelcetWnd(int, int, ELevelType) { notOpenYet(); }
void showItemBatchWnd(EBatchType, const Value&, int, int, const Value&) { notOpenYet(); }
void showItemBatchConfirmWnd(EBatchType, const Value&, int, int) { notOpenYet(); }
void showCountSelcetWnd(int, const Picked&) { notOpenYet(); }
void showItemCanSelcetWnd(const Value&, const Value&) { notOpenYet(); }
void showBoxPreViewWnd(int) { notOpenYet(); }
void showComposeWnd(int, int) { notOpenYet(); }
void showGetWayWnd(int, const Award&) { notOpenYet(); }
void showHeroGetWay(int, const Award&) { notOpenYet(); }
