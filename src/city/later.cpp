// Windows that aren't built yet: whoever builds one deletes its line.
#include "city.h"
#include "ui/bubble.h"

void showBeStrongWnd() { notOpenYet(); }
void hideBeStrongWnd() {}
