// Windows that aren't built yet: whoever builds one deletes its line.
#include "temple.h"
#include "ui/bubble.h"

void showHeroTempleWnd(ETempleRoomType) { notOpenYet(); }
void showHeroTempleSelectWnd(ETempleRoomType, const Value&) { notOpenYet(); }
void showOfficeWnd() { notOpenYet(); }
