// Windows that aren't built yet: whoever builds one deletes its line.
#include "mail.h"
#include "ui/bubble.h"

void showMailWnd() { notOpenYet(); }
void showMailContentWnd(const Value&) { notOpenYet(); }
