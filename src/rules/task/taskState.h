// How far a task, a box or a step of a ladder has come: the State of its entry.
#pragma once
#include "base/Value.h"

enum TaskState { Task_Going = 0, Task_Waiting = 1, Task_Taken = 2 };

inline int stateOf(const Value& entry) { return entry["State"].num(); }
inline bool anyWaiting(const Value& list) { return bool(list.find("State", Task_Waiting)); }

inline void sortTasks(const Value& list) {  // what can be taken first, what has been last
    auto rank = [](const Value& task) { return stateOf(task) == Task_Waiting ? 0 : stateOf(task) == Task_Taken ? 2 : 1; };
    list.sort([&](const Value& a, const Value& b) { return rank(a) < rank(b); });
}
