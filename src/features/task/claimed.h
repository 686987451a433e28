// Which targets the player has been paid for.
#pragma once
#include "base/lists.h"
#include "client/player/qoSelf.h"
#include "rules/common/enums.h"

inline Value claimedTargets(ETargetTaskType type) { return g_GameData["TargetTask"].find("TaskType", type)["GetList"]; }  // their ids

inline bool isTargetClaimed(ETargetTaskType type, int target) { return holds(claimedTargets(type), target); }
