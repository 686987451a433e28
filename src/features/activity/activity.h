// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showActivityWnd(EActivityType tab);
void showActivityVoteWnd(EActivityConfiType what, int hero);
void showActBeginnerWnd();
void showSubjectWnd();
void showRebateAwardWnd();
void showOnlineAwardWnd(const Value& awardList);
void showMonthGiftWnd();
void showWawajiWnd();

bool isNeedEffectId(int id);  // the awards that shine in a pack for sale
bool isNeedEffectType(int type);
