// What other features may open here.
#pragma once
#include "core/enums.h"

void showTechListWnd();
void showTechWnd(ETechTab tab);
