/*
 * Works out the red marks by asking the conditions that features have registered, and keeps the
 * last result for each type in stateList.
 */
#include "qoRedPointHandler.h"
#include "qoSelf.h"

Handler<qoRedPointHandler> kRedPointHandler;

void qoRedPointHandler::refresh(ERedPointType type) {
    bool waits = false;
    // Stops at the first condition that holds; a type for which none is registered ends up closed.
    for (auto* point = RedPoint::first; point && !waits; point = point->next) waits = point->type == type && point->waits();
    setStateValue(type, waits ? REDPOINT_STATE_OPEN : REDPOINT_STATE_CLOSE);
}

void qoRedPointHandler::refreshAll() {
    for (int type = 1; type <= ERedPointType::E_MAX; type++) refresh(type);
}

bool qoRedPointHandler::hasTargetTaskRed(ETargetTaskType type, int p1, int p2) const {
    TargetQuery targets{type, p1, p2, g_GameData["TargetTask"].find("TaskType", type)["GetList"]};
    for (auto* point = TargetRedPoint::first; point; point = point->next)
        if (point->type == type) return point->waits(targets);
    return false;
}

bool TargetQuery::isClaimed(int task) const {
    for (Value id : claimed)
        if (id.num() == task) return true;
    return false;
}
