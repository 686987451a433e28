// What other features may open here.
#pragma once
#include "engine/Value.h"

void showYuanZhengWnd();
void showYuanzhengScoreAwardWnd();
void showYuanzhengPlayerWnd(const Value& expedition);
