// The features that open as the player grows: when, and how they are announced.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

struct qoFunctionUnlockRecord {
    int id = 0;  // an EFuncType
    std::string name;
    int requireForce = 0, requireLevel = 0;  // a chapter whose boss is beaten, the player's level; 0: none
    int showTime = 0;                        // an EFunShowTime
    std::string icon, functionDesc, unlockDesc, linkIcon, linkUrl;
    int guideBookTime = 0;  // 1: the guide book tells of it
    std::string guideBookIcon;
    std::vector<Award> AwardList;  // for its tasks in the guide book

    ELevelType forceMode() const { return id == EFuncType::NightmareLevel ? ELevelType::Elite : ELevelType::Normal; }  // of requireForce
};
extern Table<qoFunctionUnlockRecord> qoFunctionUnlockTable;
