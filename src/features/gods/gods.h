// What other features may open here.
#pragma once

void showGodWnd();
void showGodListWnd();
void showGodDetailWnd(int god);
void hideGodDetailWnd();
void showGodLevelUpWnd();
void showGodStarUpWnd();
void showGodSkillUpWnd(int slot);  // from 1
