// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showCrossServerList();
void seenToday(ECSType mode);  // the mark on its way in goes out
void enterCrossServer();       // the war hall or the ladder, by where the player stands in the season
void showCSWarHallWnd();
void showCSWorshipWnd();
void showCSPastWnd();
void showCSLogWnd(const Value& logList);
void showCSRuneSelectWnd();
void showCSYesNoWnd(const Value& result);
void showCSMatchWnd(ECSFightType type);
void showCSLadderWnd();
void showCSPlayerWnd(const Value& player = {});  // or the player himself
void showCSLadderPlayerWnd(const Value& player);
void showCSResultWnd(bool ofLadder);  // or of the dan race
