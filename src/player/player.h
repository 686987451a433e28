// What other features may open here.
#pragma once
#include "core/enums.h"

void showSettingWnd();
void showSettingHeadWnd();
void showChangeHead();
void showChangeName(EChangeBaseInfoType what);
