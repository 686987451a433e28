// What other features may open here.
#pragma once
#include "core/enums.h"

void showTaskWnd(ETaskType tab);
void showSevenWnd();
void showSevenPopWnd();
