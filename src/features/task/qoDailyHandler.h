// Daily tasks and the boxes of the day and the week. They stand in the snapshot as DailyTask.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

struct qoDailyHandler {
    void updateDailyTask(const Value& dailyTask);
    bool hasFinishDaily() const;  // with an award to collect
};
inline Handler<qoDailyHandler> kDailyHandler;
