// What the player does with his mail. The list itself comes when the server says so.
#pragma once

void WS_Mail_Read_Req(int mailId);
void WS_Mail_GetAward_Req(int mailId);
void WS_Mail_GetAllAward_Req();
void WS_Mail_Delete_Req(int mailId);
