// Windows that aren't built yet: whoever builds one deletes its line.
#include "task.h"
#include "ui/bubble.h"

void showTaskWnd(ETaskType) { notOpenYet(); }
void showSevenWnd() { notOpenYet(); }
void showSevenPopWnd() { notOpenYet(); }
