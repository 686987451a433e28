// What the player has been told of his rise: his level, and the features that have opened. It is kept on the device, so whatever came
// while nobody could tell him is told when he is next in his city: after a lost answer, or a game closed before its settlement. Features
// are announced one at a time; the next one waits until the lesson of the last has ended. tips/tips.h announces one at once.
#pragma once
#include "client/player/Handler.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <vector>

class NewFunctions {
public:
    NewFunctions();      // with those that waited when the game ended
    void onEnterGame();  // a device that sees him for the first time takes all that is so for told
    void onSecond();     // features that have opened join those that wait
    bool hasRisen() const { return levelTold > 0 && level() > levelTold; }
    int tellLevel();  // his present one; gives the last that he knew
    void pushHomeFunShow(const qoFunctionUnlockRecord& func);
    void popHomeFunShow(const qoFunctionUnlockRecord& func);
    static void setNewFunLocalFlag(const qoFunctionUnlockRecord& func, bool waits);
    void checkNewFunction();  // every frame
    const std::vector<const qoFunctionUnlockRecord*>& waiting() const { return waitShowNewFunList; }
private:
    static int level();
    std::vector<const qoFunctionUnlockRecord*> waitShowNewFunList;
    int levelTold = 0;
};
extern Handler<NewFunctions> kNewFunctions;
