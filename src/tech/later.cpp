// Windows that aren't built yet: whoever builds one deletes its line.
#include "tech.h"
#include "ui/bubble.h"

void showTechListWnd() { notOpenYet(); }
void showTechWnd(ETechTab) { notOpenYet(); }
