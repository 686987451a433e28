// A draw in the tavern. Event_BarDraw_Ack tells that its awards stand in the handler.
#pragma once
#include "engine/Call.h"
#include "rules/common/enums.h"

void WS_Bar_Draw_Req(EBarDrawType kind, const Call& heroSeen = {});
