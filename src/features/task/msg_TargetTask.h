// Targets that pay once: of the campaign, the tower, the trials, the handbook and the soul hall.
#pragma once

void WS_TargetTask_Award_Req(int target);
