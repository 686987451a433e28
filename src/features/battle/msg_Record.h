// The player's recent fights against others.
#pragma once
#include "rules/common/enums.h"
#include <string_view>

void WS_Common_RecordList_Req();  // shows the battle records
void WS_Common_RecordInfo_Req(std::string_view uuid, EBattleType battle);
