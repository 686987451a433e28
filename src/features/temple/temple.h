// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showHeroTempleWnd(ETempleRoomType room);
void showHeroTempleSelectWnd(ETempleRoomType room, const Value& detail);  // detail: its entry of TempleInfo
