// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"
#include "player/records.h"

void showWarPath(ELevelType level, bool animated = true);
void showWarForce(ELevelType level, int force, EForceEnterWay way = EForceEnterWay::Normal);
void showForceAward(ELevelType level, int force, int stars);
void showLevelDialog(ELevelType level, int force, int levelId, const Award& wanted = {});
// Like the three below, it is defined in later.cpp; a second definition elsewhere would break the
// link.
void showLevelSweep(const Value& result, const Award& wanted = {});
// Here force comes before level, the reverse of showWarForce() and showForceAward().
void showTreasureWnd(int force, ELevelType level);
void showTreasureTipWnd(int force, ELevelType level);
void showTreaSureBoxView(const Value& awardList);
