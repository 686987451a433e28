// What other features may open here.
#pragma once

void showYuanZhengWnd();
void showYuanzhengScoreAwardWnd();
void showYuanzhengPlayerWnd();  // the guard of the hole that was picked last
