// What other features may open here.
#pragma once
#include "base/Value.h"

void showArenaWnd();
void hideArenaWnd();
void showArenaRecordWnd();
void showArenaPlayerWnd(const Value& opponent);  // an entry of the handler's PlayerList
void showArenaHistoryBestWnd();
void showEmbattleArena(const Value& opponent);  // his PlayerFormationInfo
void showArenaRankUp();
void showArenaWorshipWnd();
