// The treasure raid's draws and boxes. The answers replace its record in the snapshot's ActivityGm.
#pragma once
#include "rules/common/enums.h"

void WS_ActivityGm_RobTreasure_Req(int activity, ERobTreasureType type);
void WS_ActivityGm_GetRobTreasureBox_Req(int activity, int box);
