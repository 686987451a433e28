// Main tasks. They stand in the snapshot as MainTask.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

struct qoTaskHandler {
    void updateMainTask(const Value& list);
    bool hasFinishTask() const;  // with an award to collect
};
inline Handler<qoTaskHandler> kTaskHandler;
