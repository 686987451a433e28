// What other features may open here.
#pragma once
#include "rules/common/enums.h"

void showTechListWnd();
void showTechWnd(ETechTab tab);
