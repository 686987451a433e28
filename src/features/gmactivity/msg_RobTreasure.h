// The treasure raid's draws and boxes. The answers replace its record in the snapshot's ActivityGm.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void WS_ActivityGm_RobTreasure_Req(Uid activity, ERobTreasureType type);
void WS_ActivityGm_GetRobTreasureBox_Req(Uid activity, int box);
