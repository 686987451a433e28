// What the player can ask of the server in the hero trials and at the claw machine.
#pragma once
#include "rules/common/enums.h"

void WS_Trial_GetInfo_Req();  // the answer opens the window
void WS_Trial_FightStart_Req(ETrialType trial, ETrialLevel level);
void WS_Trial_SaoDang_Req(ETrialType trial, ETrialLevel level);

void WS_Dolls_GetInfo_Req();  // the answer opens the window
void WS_Dolls_PutCoin_Req(int count);
void WS_Dolls_Grab_Req(int index);  // of the doll in the claw; 0 for none
