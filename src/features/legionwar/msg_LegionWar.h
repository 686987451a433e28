// The requests of the legion war. With `open` the answer opens the window that shows it.
#pragma once
#include "rules/common/enums.h"

// who wants to know the war's state
struct WarAsker {
    enum { Grounds = 2, BuffTip = 3, BuffList = 4, SignUp = 6, Result = 7, Field = 8, Map = 10 };
};

void WS_LegionWar_Apply_Req(int force);
void WS_LegionWar_GetBaseInfo_Req(int asker);
void WS_LegionWar_ApplyList_Req();                   // always opens the sign-up,
void WS_LegionWar_ResultInfo_Req();                  // and the result
void WS_LegionWar_MapInfo_Req(bool open = false);    // the map, for one who looks on,
void WS_LegionWar_GetDetail_Req(bool open = false);  // and for one who takes part
void askLegionWarMap();                              // opens it as the one that he is
void WS_LegionWar_PointTipsInfo_Req(int point);
void WS_LegionWar_MarkPoint_Req(int point);
void WS_LegionWar_AchieveAward_Req(int achievement);
void WS_LegionWar_LegionRank_Req();
void WS_LegionWar_SelfRank_Req(ELegionWarRankType type);
void WS_LegionWar_LogData_Req(ELegionWarLogType type);

void WS_LegionWar_ResGain_Req();
void WS_LegionWar_Move_Req(int point);
void WS_LegionWar_BackCity_Req();
void WS_LegionWar_CancelBackCity_Req(bool diamond);  // completes the rest for a price, or breaks it off
void WS_LegionWar_GetPointDetail_Req(bool open = false);
void WS_LegionWar_FightStart_Req();  // the server chooses whom: a player or the boss
void startLegionWarBattle();         // with the answer that is held
void startLegionWarBossBattle();
