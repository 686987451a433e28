// What an answer has brought, where a show comes before its sight. He owns it all at once, so that news of his purse never meet old
// amounts; only the amounts on the screen and the window of his gains wait.
//
//   won = hold(ack);                                 // the answer comes
//   reveal(won);                                     // the reels stand
#pragma once
#include "base/Ref.h"
#include "rules/common/records.h"
#include <vector>

class Value;

struct Gains : Counted {
    std::vector<Award> awards;
    bool haveWindow = false;  // of their own, in place of the common one
};

Ref<Gains> hold(const Value& ack);  // until they are revealed, or nobody holds them any more
void reveal(Ref<Gains>& gains);     // nothing, when it has been done
int unseen(int currency);           // how much of an ECommonAwardType is his, but not yet on the screen

// What has come by an answer that was lost with the line, told from what he held and the new snapshot: before that takes its place.
void tellMissed(const Value& snapshot);
