// The requests of the disputes and of the contest for the throne. Those of the audience with the emperor are the shop's.
#pragma once
#include "rules/common/enums.h"

void WS_LegionDispute_GetDetail_Req();
void WS_LegionDispute_FightStart_Req();  // finds opponents; the fight waits for the call below
bool startLegionDisputeCombatBattle();

void WS_ForKing_GetDetail_Req();
void WS_ForKing_FightStart_Req();  // its answer starts the fight
void WS_ForKing_BuyCombatNum_Req();

void askDisputeRanks(ELegionDisputeType type);  // its answer opens the list
