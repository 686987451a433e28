// Into the game and out of it.
#pragma once

void WS_Login_Game_Req();          // who plays is known to g_Login
void WS_Login_GameComplete_Req();  // everything has been loaded: the activities come
void WS_Login_Out_Req();
void WS_Common_GetGameEnv_Req();
