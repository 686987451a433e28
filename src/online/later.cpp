// Windows that aren't built yet: whoever builds one deletes its line.
#include "online.h"
#include "ui/bubble.h"

void showLoadingWnd() { notOpenYet(); }
