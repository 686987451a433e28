// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"

void showHeroTempleWnd(ETempleRoomType room);
void showHeroTempleSelectWnd(ETempleRoomType room, const Value& detail);         // detail: its entry of TempleInfo
void showOfficeWnd();
