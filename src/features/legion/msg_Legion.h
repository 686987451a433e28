// What the player asks of the server about legions. Answers go to kLegionHandler, and events tell the windows.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

// Finding, joining and leaving
void WS_Legion_PageList_Req(int page);
void WS_Legion_Search_Req(std::string_view name);
void WS_Legion_Create_Req(std::string_view name, int badge);
void WS_Legion_Apply_Req(Uid legion);
void WS_Legion_JoinQuick_Req();
void WS_Legion_ClearJoinCD_Req();
void WS_Legion_Quit_Req();

// Being a member
void WS_Legion_GetData_Req();
void WS_Legion_GetMembers_Req();  // Event_LegionMemberDetailAck tells that they have come
void WS_Legion_GetLog_Req();
void WS_Legion_GetApply_Req();
void WS_Legion_Donate_Req(ELegionTechType tech, ECommonAwardType money);

// Running it
void WS_LegionManage_Signature_Req(std::string_view text);
void WS_LegionManage_JoinSet_Req(int lowestLevel, bool confirm);
void WS_LegionManage_ApplyPass_Req(Uid player);
void WS_LegionManage_ApplyRefuse_Req(Uid player);  // 0: all
void WS_LegionManage_Kick_Req(Uid player);
void WS_LegionManage_OfficeSet_Req(Uid player, ELegionOffice office);
void WS_Legion_NameChange_Req(std::string_view name);
void WS_Legion_ClearNameChangeCD_Req();
void WS_Legion_IconChange_Req(int badge);

// Its games
void WS_LegionGame_RollingOpen_Req();
void WS_LegionGame_RollingContinue_Req();
void WS_LegionGame_RollingGain_Req();
void WS_LegionGame_Welfare_Req();
void WS_LegionGame_TrainStart_Req(const Value& heroes, int mode);
void WS_LegionGame_TrainComplete_Req(int slot);
void WS_LegionGame_GetDinner_Req(bool show);  // its window, with the answer
void WS_LegionGame_DinnerOpen_Req();
void WS_LegionGame_DinnerGain_Req(bool luxurious);
void WS_LegionGame_GetDinnerLog_Req();
void WS_LegionGame_GetBless_Req();
void WS_LegionGame_BuyBless_Req(EAttrType attribute);
void WS_LegionGame_GetBlessLog_Req();
void WS_LegionGame_GetHongbao_Req();
void WS_LegionGame_SendHongbao_Req(ELegionHongbaoType type, std::string_view words);
void WS_LegionGame_GainHongbao_Req(const Value& uuid);  // also to learn who has taken what

// Its bosses
void WS_LegionBoss_GetInfo_Req();
void WS_LegionBoss_GetHurtRank_Req(int boss);
void WS_LegionBoss_BuyBuff_Req(const Value& buffs);
void WS_LegionBoss_GetAward_Req(int boss);
void WS_LegionBoss_StartFight_Req(int boss);
