// The legion.
#pragma once

void WS_Legion_GetMembers_Req();                     // Event_LegionMemberDetailAck tells that they have come
