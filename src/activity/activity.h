// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"

// A window that gets a body of its own must lose its line in later.cpp, or linking fails.
void showActivityWnd(EActivityType tab);
void showActivityVoteWnd(EActivityConfiType what, int hero, int cost);
void showActBeginnerWnd();
void showSubjectWnd();
void showRebateAwardWnd();
void showOnlineAwardWnd(const Value& awardList);
void showMonthGiftWnd();
void showWawajiWnd();
