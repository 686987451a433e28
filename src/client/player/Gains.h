// What answers bring of money, things and heroes, whatever they are about. Most have a window of it: g_Self->kDataChange.update(ack).
// Where a handler does neither that nor this, it is taken in after it, silently.
//
// And what an answer has brought, where a show comes before its sight. He owns it all at once, so that news of his purse never meet old
// amounts; only the amounts on the screen and the window of his gains wait.
//
//   won = hold(ack);                                 // the answer comes
//   reveal(won);                                     // the reels stand
#pragma once
#include "base/Value.h"
#include "rules/common/records.h"
#include <vector>

void takeIn(const Value& ack);  // once, however often it is called

void addGain(std::vector<Award>& gains, const Award& gain);  // to what there is of its kind

struct Gains : Counted {
    std::vector<Award> awards;
    bool haveWindow = false;  // of their own, in place of the common one
};

Ref<Gains> hold(const Value& ack);   // until they are revealed, or nobody holds them any more
void reveal(Ref<Gains>& gains);      // nothing, when it has been done
void tellLeaver(Ref<Gains>& gains);  // who won't see their own window: the common one tells him all
int unseen(int currency);            // how much of an ECommonAwardType is his, but not yet on the screen
bool isAnyUnseen();                  // a show goes on, and nothing may tell how it ends

// What has come while the line was down, or by an answer that was lost with it: the difference between what he held and the new
// snapshot. Noted before that takes its place, and told once, by whoever knows that he waits for it.
void noteMissed(const Value& snapshot);
void tellMissed();
