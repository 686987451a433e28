// Whether a feature is still closed to the player, and a window that tells him why:
//
//   if (qoFunHelper::isLockAndTip(EFuncType::Trial)) return;
#pragma once
#include "rules/common/enums.h"

namespace qoFunHelper {
bool isLock(EFuncType func, bool withTip);
inline bool isLockAndTip(EFuncType func) { return isLock(func, true); }
inline bool isLockNoTip(EFuncType func) { return isLock(func, false); }

EFuncType lockOfBuilding(EBuildingType building);  // 0: it is always open
bool isBuildingLockCheckPopTip(EBuildingType building, bool withTip);
inline bool isBuildingLockAndTip(EBuildingType building) { return isBuildingLockCheckPopTip(building, true); }
inline bool isBuildingLockNoTip(EBuildingType building) { return isBuildingLockCheckPopTip(building, false); }
}
