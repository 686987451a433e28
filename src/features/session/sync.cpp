#include "sync.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/task/qoDailyHandler.h"
#include "features/tavern/qoPubHandler.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include <algorithm>

static constexpr MSG_ID synced[] = {
    MSG_ID::WS_SyncData_GameInfo_Req,
    MSG_ID::WS_SyncData_UpgradeInfo_Req,
    MSG_ID::WS_Arena_GetData_Req,
    MSG_ID::WS_Arena_RecordList_Req,
    MSG_ID::WS_SyncData_Formation_Req,
    MSG_ID::WS_SyncData_HeroList_Req,
    MSG_ID::WS_MainTask_GetData_Req,
    MSG_ID::WS_DailyTask_GetData_Req,
    MSG_ID::WS_Mail_GetList_Req,
    MSG_ID::WS_Friends_GetData_Req,
    MSG_ID::WS_Legion_GetSelfInfo_Req,
    MSG_ID::WS_Legion_GetApply_Req,
    MSG_ID::WS_Legion_GetData_Req,
    MSG_ID::WS_LegionGame_GetDinner_Req,
    MSG_ID::WS_WorldRes_GetInfo_Req,
    MSG_ID::WS_ActivityOs_GetData_Req,
    MSG_ID::WS_ActivityGm_GetData_Req,
    MSG_ID::WS_Vip_SuccessOrder_Req,
    MSG_ID::WS_LegionGame_GetBless_Req,
    MSG_ID::WS_LegionBoss_GetInfo_Req,
    MSG_ID::WS_WorldBoss_GetInfo_Req,
    MSG_ID::WS_Treasure_GetInfo_Req,
    MSG_ID::WS_World_GetInfo_Req,
    MSG_ID::WS_LegionGame_GetHongbao_Req,
    MSG_ID::WS_GameLevel_GetData_Req,
    MSG_ID::WS_Shop_GetShopItems_Req,
    MSG_ID::WS_Tech_GetData_Req,
    MSG_ID::WS_Pata_GetInfo_Req,
    MSG_ID::WS_LegionWar_GetDetail_Req,
    MSG_ID::WS_LegionWar_GetPointDetail_Req,
    MSG_ID::WS_LegionWar_GetBaseInfo_Req,
    MSG_ID::WS_LegionWar_ResultInfo_Req,
    MSG_ID::WS_LegionWar_MapInfo_Req,
    MSG_ID::WS_LegionWar_ApplyList_Req,
    MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Req,
    MSG_ID::WS_CrossServer_GetData_Req,
    MSG_ID::WS_MineWar_GetData_Req,
    MSG_ID::WS_Maze_GetSelfBaseInfo_Req,
    MSG_ID::WS_Maze_GetSelfMapInfo_Req,
    MSG_ID::WS_Maze_GetChallengeInfo_Req,
    MSG_ID::WS_ActivityAct_GetData_Req,
    MSG_ID::WS_KingRoad_GetBaseInfo_Req,
};

// Some answers open a window when the last one who asked wanted that.
static void openNothing(MSG_ID request) {
    switch (request) {
    case MSG_ID::WS_LegionGame_GetDinner_Req: kLegionHandler->showLegionDinner = false; break;
    case MSG_ID::WS_LegionWar_GetDetail_Req: kLegionWarHandler->openForceWnd = false; break;
    case MSG_ID::WS_LegionWar_GetPointDetail_Req: kLegionWarHandler->openBattleWnd = false; break;
    case MSG_ID::WS_LegionWar_MapInfo_Req: kLegionWarHandler->openMapWnd = false; break;
    default: break;
    }
}

void WS_SyncData_Ntf(const Value& notice) {
    auto* id = std::ranges::find(synced, MSG_ID(notice["SyncId"].whole()));
    if (id == std::end(synced)) return;
    openNothing(*id);
    send(*id, *id == MSG_ID::WS_LegionWar_GetBaseInfo_Req ? Value{{"test", 1}} : Value(), true);
}
static Ack told(MSG_ID::WS_SyncData_Ntf, WS_SyncData_Ntf);

static Ack gameInfo(MSG_ID::WS_SyncData_GameInfo_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    for (auto* block : {"SelfArenaInfo", "CDInfo", "DailyRefresh", "LegionInfo", "ActivityAct", "OfficeBaseInfo", "VipInfo"})
        if (data[block]) g_GameData.set(block, data[block]);
    kPataHandler->resynchronise(data["PataInfo"]);
    if (data["GameEnvInfo"].isRecord()) g_Self->updateGameEnvInfo(data["GameEnvInfo"]);
    kWealthHandler->updateWealth(data["Wealth"]);
    if (data["DailyTask"]) kDailyHandler->updateDailyTask(data["DailyTask"]);
    if (data["TrialInfo"]) kHeroTrialHandler->updateAllTrialInfo(data["TrialInfo"]);
    if (data["BarInfo"]) kPubHandler->updateBarInfoAwardList(data["BarInfo"]);
    kYuanzhengHandler->updateYuanzhengInfo(data["BgzInfo"]);
    kRedPointHandler->refreshAll();
    if (data["ActivityAct"]) sendEvent(Event_Activity_Ack);
    if (data["VipInfo"]) sendEvent(Event_Update_Diamond);
});
