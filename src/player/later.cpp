// Windows that aren't built yet: whoever builds one deletes its line.
#include "player.h"
#include "ui/bubble.h"

void showSettingWnd() { notOpenYet(); }
void showSettingHeadWnd() { notOpenYet(); }
void showChangeHead() { notOpenYet(); }
void showChangeName(EChangeBaseInfoType) { notOpenYet(); }
