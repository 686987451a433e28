// What other features may open here.
#pragma once
#include "rules/common/enums.h"

void showTaskWnd(ETaskType tab);
void showSevenWnd();
void showSevenPopWnd();
