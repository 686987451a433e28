// What other features may open here.
#pragma once

void showKingRoadWnd();
void showKingRoadSubjectWnd();
void showKingRoadActiveWnd();
void showKingRoadLevelUpWnd();
