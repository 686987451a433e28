// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

// Where an item that the player looks for can be had: the map, entered by EForceEnterWay::FragWay, points there.
inline int g_curFragLevelMode = 0, g_curFragForceId = 0, g_curFragLevelId = 0;

void showWarPath(ELevelType level, int from = 0);  // the chapter that he comes back from
bool mayEnterForce(ELevelType level, int force);   // or it says what is missing
void showWarForce(ELevelType level, int force, EForceEnterWay way = EForceEnterWay::Normal);
void hideWarForce();
EForceEnterWay enterWayOfWarForce();  // how the player entered the map last: fights lead back to it in the same way
void showForceAward(ELevelType level, int force, int stars);
void showLevelDialog(ELevelType level, int force, int levelId, const Award& wanted = {});
void hideLevelDialog();
void showEmbattleLevel(ELevelType level, int force, int levelId);
void showLevelSweep(const Value& result, const Award& wanted = {});
void showTreasureWnd(int force, ELevelType level);
void showTreasureTipWnd(int force, ELevelType level);
void showTreaSureBoxView(const Value& awardList);  // what a box holds
