// What the player does with his mail. The list itself comes when the server says so.
#pragma once
#include "base/Value.h"

void WS_Mail_Read_Req(Uid mailId);
void WS_Mail_GetAward_Req(Uid mailId);
void WS_Mail_GetAllAward_Req();
void WS_Mail_Delete_Req(Uid mailId);
