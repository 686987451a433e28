// The lines that players write over fights of the same level.
#pragma once
#include "base/Value.h"

void WS_Barrage_Send_Req(const Value& line);   // DungeonType LevelId LevelWave SMsg FontColor FontPos
void WS_Barrage_Pull_Req(const Value& fight);  // DungeonType LevelId LevelWave
