// Features that have opened while the player was busy elsewhere: each is announced when he is back in his city, one at a time,
// also after a restart. tips/tips.h announces one at once.
//
//   kNewFunctions->pushHomeFunShow(record);
#pragma once
#include "client/player/Handler.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <vector>

class NewFunctions {
public:
    NewFunctions();  // with those that waited when the game ended
    void pushHomeFunShow(const qoFunctionUnlockRecord& func);
    void popHomeFunShow(const qoFunctionUnlockRecord& func);
    static void setNewFunLocalFlag(const qoFunctionUnlockRecord& func, bool waits);  // kept on the device
    void checkNewFunction();                                                         // every frame
private:
    std::vector<const qoFunctionUnlockRecord*> waitShowNewFunList;
    bool lastOnlyMainVisible = false;
};
extern Handler<NewFunctions> kNewFunctions;
