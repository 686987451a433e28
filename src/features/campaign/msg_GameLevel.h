// Fights, sweeps, resets and chests of the campaign.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

// team: players hired for a nightmare
void WS_GameLevel_FightStart_Req(int force, int level, ELevelType mode, const Value& team = Value::list());
// wanted: what the player looks for
void WS_GameLevel_SaoDang_Req(int force, int level, ELevelType mode, int count, const Award& wanted = {});
void WS_GameLevel_Reset_Req(int force, int level, ELevelType mode);
void WS_GameLevel_StarAward_Req(int force, ELevelType mode, int stars);
