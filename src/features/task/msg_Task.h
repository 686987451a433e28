// Daily tasks, main tasks and those of the guide book: asking for them, and taking their awards.
#pragma once
#include "rules/common/enums.h"

void WS_DailyTask_GetData_Req();
void WS_DailyTask_Complete_Req(EDailyTaskType task);
void WS_DailyTask_Award_Req(int active);  // a box, by the activeness that opens it
void WS_DailyTask_WeekAward_Req(int active);

void WS_MainTask_GetData_Req();
void WS_MainTask_Award_Req(int task);

void WS_GuideBook_GetData_Req();
void WS_GuideBook_Award_Req(EFuncType func);
