// Features that have opened: each is announced when the player is back in his city, one at a time, also after a restart. The next one
// waits until the lesson of the last has ended. tips/tips.h announces one at once.
//
//   kNewFunctions->hasRisen(levelBefore);            // all that opened on the way
#pragma once
#include "client/player/Handler.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <vector>

class NewFunctions {
public:
    NewFunctions();                              // with those that waited when the game ended
    void hasRisen(int levelBefore);              // to the level that he has now
    void hasPassed(ELevelType mode, int level);  // a level of the campaign, for the first time
    void pushHomeFunShow(const qoFunctionUnlockRecord& func);
    void popHomeFunShow(const qoFunctionUnlockRecord& func);
    static void setNewFunLocalFlag(const qoFunctionUnlockRecord& func, bool waits);  // kept on the device
    void checkNewFunction();                                                         // every frame
    const std::vector<const qoFunctionUnlockRecord*>& waiting() const { return waitShowNewFunList; }
private:
    void hasOpened(const qoFunctionUnlockRecord& func);
    std::vector<const qoFunctionUnlockRecord*> waitShowNewFunList;
};
extern Handler<NewFunctions> kNewFunctions;
