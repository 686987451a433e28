// Windows that aren't built yet: whoever builds one deletes its line.
#include "guide.h"
#include "ui/bubble.h"

void showGuideWnd() { notOpenYet(); }
void hideGuideWnd() {}
void showGuideTalkWnd(int, const Call&, bool) {}
void showGuideTitleWnd(int, const Call&) { notOpenYet(); }
void showGuideXianziWnd() { notOpenYet(); }
void showFirstWorldWnd() { notOpenYet(); }
void showGuideBookWnd(int) { notOpenYet(); }
