// A draw in the tavern. Event_BarDraw_Ack tells that its awards stand in the handler.
#pragma once
#include "rules/common/enums.h"
#include "engine/Call.h"

void WS_Bar_Draw_Req(EBarDrawType kind, const Call& heroSeen = {});
