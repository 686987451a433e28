// What other features may open here.
#pragma once
#include "base/Value.h"

void showGodWnd();
void showGodListWnd();
void showGodDetailWnd(int god);
void hideGodDetailWnd();
void showGodLevelUpWnd();
void showGodStarUpWnd();
void showGodSkillUpWnd(const Value& skill);
