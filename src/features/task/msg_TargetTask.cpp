/*
 * Claims the award of a target and, on the answer, replaces the whole TargetTask record first,
 * then books the changes and works out four red points, since several features share that record;
 * the event goes out last, so listeners find everything up to date.
 */
#include "msg_TargetTask.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"

void WS_TargetTask_Award_Req(int target) { send(MSG_ID::WS_TargetTask_Award_Req, {{"TaskId", target}}); }
static Ack awarded(MSG_ID::WS_TargetTask_Award_Ack, [](const Value& ack) {
    g_GameData.set("TargetTask", ack["RetData"]["TargetTask"]);
    g_Self->kDataChange.update(ack);
    kRedPointHandler->refreshHeroTrial();
    kRedPointHandler->refreshHeroSoulHall();
    kRedPointHandler->refreshBgz();
    kRedPointHandler->refreshGameLevel();
    sendEvent(Event_TargetTask_Award);
});
