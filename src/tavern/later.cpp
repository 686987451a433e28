// Windows that aren't built yet: whoever builds one deletes its line.
#include "tavern.h"
#include "ui/bubble.h"

void showPubWnd() { notOpenYet(); }
void showPubGetItemWnd(const Value&) { notOpenYet(); }
void showPubGetHeroWnd(const Value&, const Call&, bool, bool) { notOpenYet(); }
void showPubGetNewHeroWnd(const Value&, const Call&, bool, bool) { notOpenYet(); }
void showPubGetTenWnd(const Value&) { notOpenYet(); }
void showPubTenNotifyWnd() { notOpenYet(); }
