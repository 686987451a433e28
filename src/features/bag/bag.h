// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

void showBagWnd();
void showBagTimeLimitWnd();
void showBagBatchWnd();
void showItemCountSelcetWnd(const Value& bagItem, EBagItemOption option);
void showOtherCountSelcetWnd(int coins);                           // coins of the claw machine
void showMagnifierCountSelcetWnd(int maps, const Picked& picked);  // for so many hunts
void showItemBatchWnd(EBatchType type, const Value& entry = {}, const Function<int()>& most = {}, Uid actId = 0, const Value& extra = {});
void showItemBatchConfirmWnd(EBatchType type, const Value& entry, Uid actId, int count, const Function<int()>& most);
void showCountSelcetWnd(int count, const Picked& picked);
void showItemCanSelcetWnd(const Value& awardList, const Value& bagItem);
void showBoxPreViewWnd(int item);  // what the box may hold
void showComposeWnd(int item, int count = 0);
void showGetWayWnd(int item, const Award& wanted = {});
void showHeroGetWay(int hero, const Award& wanted = {});
