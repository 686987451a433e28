// What other features may open here.
#pragma once
#include "rules/common/enums.h"

void showSettingWnd();
void showSettingHeadWnd();
void showChangeHead();
void showChangeName(EChangeBaseInfoType what);
