// The seven days: asking for their ladders, and taking or buying a step of one. Every answer ends in Event_Seven_Ack.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void WS_ActivityOs_GetData_Req();
void WS_ActivityOs_Award_Req(ESevenType ladder, const Value& step);  // each ladder has a message of its own
