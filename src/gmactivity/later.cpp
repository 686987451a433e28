// Windows that aren't built yet: whoever builds one deletes its line.
#include "gmactivity.h"
#include "ui/bubble.h"

// The parameters have no names because nothing uses them, but their types must match the header,
// or callers won't link.
void showGmActivityWnd(int) { notOpenYet(); }
void showGmTimeHeroWnd(int) { notOpenYet(); }
void showTimeHeroListWnd() { notOpenYet(); }
void showGmTimeGiftWnd() { notOpenYet(); }
void showGmCrossTurntableWnd() { notOpenYet(); }
void showGmCrossTurntableAwardWnd(bool, int) { notOpenYet(); }
void showGmTimeForceFightWnd(const Value&) { notOpenYet(); }
void showGmTimeForceTeamWnd(const Value&) { notOpenYet(); }
void showGmTimeForceBalanceWnd() { notOpenYet(); }
void showGmShopBuyConfirm(const Value&, int, int) { notOpenYet(); }
void showGmWorldCupWnd() { notOpenYet(); }
void showGmWorldCupSubWnd() { notOpenYet(); }
// Stays silent, as a message here would tell the player of a window he never asked for.
void hideGmActivityWnd() {}
