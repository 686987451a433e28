/*
 * Puts incoming main and daily tasks into the shared snapshot g_GameData and answers from there
 * whether an award waits. Both updates turn away data of the wrong shape before they touch the
 * snapshot. They then store, send their event and refresh the red point in that order, so that
 * whoever reacts reads the new data.
 */
#include "qoTaskHandler.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/city/qoFunHelper.h"
#include "qoDailyHandler.h"
#include "rules/task/taskState.h"

void qoTaskHandler::updateMainTask(const Value& list) {
    if (!list.isList()) return echoError("warning: invalid mainTask");
    sortTasks(list);
    g_GameData.set("MainTask", list);
    sendEvent(Event_Task_Ack);
    kRedPointHandler->refreshTask();
}

bool qoTaskHandler::hasFinishTask() const { return !qoFunHelper::isLockNoTip(EFuncType::MainTask) && anyWaiting(g_GameData["MainTask"]); }

void qoDailyHandler::updateDailyTask(const Value& dailyTask) {
    if (!dailyTask.isRecord()) return echoError("warning: invalid dailyTask");
    g_GameData.set("DailyTask", dailyTask);
    sendEvent(Event_Daily_Ack);
    kRedPointHandler->refreshTask();
}

bool qoDailyHandler::hasFinishDaily() const {
    Value daily = g_GameData["DailyTask"];
    // A locked feature reports nothing, even if its awards wait.
    if (qoFunHelper::isLockNoTip(EFuncType::DailyTask)) return false;
    return anyWaiting(daily["TaskList"]) || anyWaiting(daily["AwardList"]) || anyWaiting(daily["WeekTaskInfo"]["AwardList"]);
}

static RedPoint tasksDone(ERedPointType::Task, [] { return kTaskHandler->hasFinishTask() || kDailyHandler->hasFinishDaily(); });
