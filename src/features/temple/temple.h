// What other features may open here.
#pragma once
#include "rules/common/enums.h"

void showHeroTempleWnd(ETempleRoomType room);
void showHeroTempleSelectWnd(ETempleRoomType room);
