// Friends.
#pragma once

void WS_Friends_GetData_Req();                       // Event_TeamForce tells that they have come
