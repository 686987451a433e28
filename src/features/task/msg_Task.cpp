/*
 * Carries the requests for daily tasks, main tasks and the guide book, and feeds the answers to
 * the handlers or straight into the snapshot. Answers that bring awards also go through
 * kDataChange, except for a completed daily task: its gains are held back, edited and then
 * revealed. Box answers for day and week share one handler, as do the two of the guide book.
 */
#include "msg_Task.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/Gains.h"
#include "client/player/qoSelf.h"
#include "features/city/newFunctions.h"
#include "features/tips/tips.h"
#include "qoDailyHandler.h"
#include "qoTaskHandler.h"
#include "rules/player/qoPlayerUpgradeTable.h"

// ---- Daily

static void takeDaily(const Value& ack) {
    kDailyHandler->updateDailyTask(ack["RetData"]["DailyTask"]);
    g_Self->kDataChange.update(ack);
}

void WS_DailyTask_GetData_Req() { send(MSG_ID::WS_DailyTask_GetData_Req); }
static Ack daily(MSG_ID::WS_DailyTask_GetData_Ack, [](const Value& ack) { kDailyHandler->updateDailyTask(ack["RetData"]["DailyTask"]); });

void WS_DailyTask_Complete_Req(EDailyTaskType task) { send(MSG_ID::WS_DailyTask_Complete_Req, {{"TaskType", task.number}}); }

// Exp starts over at each level, so the need of every level passed is added. From level 5 with 80
// to level 6 with 30, if level 5 needs 100, that is 30 - 80 + 100 = 50.
static int expBetween(const Value& before, const Value& now) {
    double exp = now["Exp"].real() - before["Exp"].real();
    for (int level = before["Level"].num(); level < now["Level"].num(); level++) exp += qoPlayerUpgradeTable.getExpNeed(level);
    return Value(exp).num();
}

static Ack completed(MSG_ID::WS_DailyTask_Complete_Ack, [](const Value& ack) {
    // The old record has to be taken before updateBaseInfo brings in the new one, or there would
    // be no difference to count.
    Value before = g_GameData["BaseInfo"], now = ack["RetData"]["BaseInfo"];
    g_Self->updateBaseInfo(now);
    kDailyHandler->updateDailyTask(ack["RetData"]["DailyTask"]);
    // Held instead of shown at once, because the list of awards is still changed below before
    // reveal.
    Ref<Gains> won = hold(ack);
    if (kNewFunctions->hasRisen())  // that tells of the stamina itself
        std::erase_if(won->awards, [](auto& award) { return award.type == ECommonAwardType::Tili; });
    // The experience is worked out from the two records and put at the head of the list. Without a
    // gain no such entry appears.
    if (int exp = expBetween(before, now); exp > 0) won->awards.insert(won->awards.begin(), {ECommonAwardType::RoleExp, 0, exp});
    reveal(won);
    // Comes after reveal, so the awards are dealt with before the check for a new level.
    checkShowLevelUpWnd();
});

void WS_DailyTask_Award_Req(int active) { send(MSG_ID::WS_DailyTask_Award_Req, {{"Active", active}}); }
void WS_DailyTask_WeekAward_Req(int active) { send(MSG_ID::WS_DailyTask_WeekAward_Req, {{"Active", active}}); }
static Ack dayBox(MSG_ID::WS_DailyTask_Award_Ack, takeDaily), weekBox(MSG_ID::WS_DailyTask_WeekAward_Ack, takeDaily);

// ---- Main

void WS_MainTask_GetData_Req() { send(MSG_ID::WS_MainTask_GetData_Req); }
static Ack mainTasks(MSG_ID::WS_MainTask_GetData_Ack, [](const Value& ack) { kTaskHandler->updateMainTask(ack["RetData"]["MainTask"]); });

void WS_MainTask_Award_Req(int task) { send(MSG_ID::WS_MainTask_Award_Req, {{"TaskId", task}}); }
static Ack mainTaken(MSG_ID::WS_MainTask_Award_Ack, [](const Value& ack) {
    kTaskHandler->updateMainTask(ack["RetData"]["MainTask"]);
    g_Self->kDataChange.update(ack);
});

// ---- The guide book

static void takeBook(const Value& ack) {
    // Serves the plain fetch as well as the claim, so both go through kDataChange and end in the
    // same event.
    g_GameData.set("GuideBook", ack["RetData"]["GuideBook"]);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_GuideBook_Ack);
}

void WS_GuideBook_GetData_Req() { send(MSG_ID::WS_GuideBook_GetData_Req); }
void WS_GuideBook_Award_Req(EFuncType func) { send(MSG_ID::WS_GuideBook_Award_Req, {{"FuncType", func.number}}); }
static Ack book(MSG_ID::WS_GuideBook_GetData_Ack, takeBook), bookTaken(MSG_ID::WS_GuideBook_Award_Ack, takeBook);
