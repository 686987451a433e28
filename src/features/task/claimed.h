// Which targets the player has been paid for.
#pragma once
#include "client/player/qoSelf.h"
#include "rules/common/enums.h"

inline Value claimedTargets(ETargetTaskType type) { return g_GameData["TargetTask"].find("TaskType", type)["GetList"]; }  // their ids

inline bool isTargetClaimed(ETargetTaskType type, int target) {
    for (Value id : claimedTargets(type))
        if (id.num() == target) return true;
    return false;
}
