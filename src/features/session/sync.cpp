/*
 * Answers the server's notices of change by asking again for the data they name. WS_SyncData_Ntf
 * looks the request up in syncIds, lowers the flag that would let its answer open a window, and
 * sends it with Quietly; a notice whose id is not listed is dropped. gameInfo takes in a whole
 * bundle of blocks: stored data and handlers come first, red points and events last.
 */
#include "sync.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/Gains.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/task/qoDailyHandler.h"
#include "features/tavern/qoPubHandler.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "rules/protocol/syncIds.h"
#include <algorithm>

// Some answers open a window when the last one who asked wanted that.
static void openNothing(MSG_ID request) {
    switch (request) {
    case MSG_ID::WS_LegionGame_GetDinner_Req: kLegionHandler->showLegionDinner = false; break;
    case MSG_ID::WS_LegionWar_GetDetail_Req: kLegionWarHandler->openForceWnd = false; break;
    case MSG_ID::WS_LegionWar_MapInfo_Req: kLegionWarHandler->openMapWnd = false; break;
    default: break;
    }
}

void WS_SyncData_Ntf(const Value& notice) {
    auto* id = std::ranges::find(syncIds, MSG_ID(notice["SyncId"].whole()));
    if (id == std::end(syncIds)) return;
    // The flag has to be down before the request goes out, since it is there for the answer to
    // look at.
    openNothing(*id);
    g_GameData.set("canGetBattleRecord", true);  // it may be others who have fought him
    send(*id, *id == MSG_ID::WS_LegionWar_GetBaseInfo_Req ? Value{{"test", 1}} : Value(), Quietly);
}
static Ack told(MSG_ID::WS_SyncData_Ntf, WS_SyncData_Ntf);

static Ack gameInfo(MSG_ID::WS_SyncData_GameInfo_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // A block that the answer leaves out keeps its old value.
    for (auto* block : {"SelfArenaInfo", "CDInfo", "DailyRefresh", "LegionInfo", "ActivityAct", "OfficeBaseInfo", "VipInfo"})
        if (data[block]) g_GameData.set(block, data[block]);
    kPataHandler->updatePataInfo(data["PataInfo"]);
    if (data["GameEnvInfo"].isRecord()) g_Self->updateGameEnvInfo(data["GameEnvInfo"]);
    takeIn(ack);
    if (data["DailyTask"]) kDailyHandler->updateDailyTask(data["DailyTask"]);
    if (data["TrialInfo"]) kHeroTrialHandler->updateAllTrialInfo(data["TrialInfo"]);
    if (data["BarInfo"]) kPubHandler->updateBarInfoAwardList(data["BarInfo"]);
    kYuanzhengHandler->updateYuanzhengInfo(data["BgzInfo"]);
    // Comes after the handlers have taken in their blocks, so that the red points rest on the new
    // data; the events follow for the same reason.
    kRedPointHandler->refreshAll();
    if (data["ActivityAct"]) sendEvent(Event_Activity_Ack);
    if (data["VipInfo"]) sendEvent(Event_Update_Diamond);
});
