// What the player can ask of the server in the arena.
#pragma once
#include "base/Value.h"

constexpr int ArenaScene = 6;  // the battlefield of its fights

void WS_Arena_GetData_Req();  // with other opponents each time
void WS_Arena_FightStart_Req(Uid opponent);
void WS_Arena_SaoDang_Req(Uid opponent);  // spends the challenges left on one who stands below him
void WS_Arena_Reset_Req();                // buys the day's challenges anew
void WS_Arena_Signature_Req(std::string_view declaration);
void WS_Arena_Like_Req(Uid leader);
void WS_Arena_RecordList_Req();
void WS_Common_BattleRecord_Req(const Value& record);  // plays an entry of the handler's RecordList again
