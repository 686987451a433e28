// Keeps an open window true. It names the records that it shows, and is refreshed when one of them no longer reads the same, whatever
// has changed it: a notice, the morning, another player's deed, a late answer, a new line.
//
//   void qoOfficeWnd::init() {
//       ui = load("xkbi/office.xkbi");
//       keepUp(*this, {"OfficeBaseInfo", [] { return g_Self->hasLegion(); }, gameDay}, [this] { refresh(); });
//   }
//
// So refresh() may come at any moment: it keeps the tab, the place in a list and every choice that can still be made. Whoever opens a
// window still shows it himself. What changes during a show of the window's own is shown when that is over:
//
//   keepUp(*this, {"ActivityAct"}, [this] { refresh(); }, [this] { return isTurning(); });
#pragma once
#include "base/Value.h"
#include <vector>

class qoBaseWnd;

// A block of the player's snapshot, by its name, or whatever a function reads. Countdowns ("LeftTm") don't count as a change.
struct Subject {
    Subject(const char* block);
    template <class Read>
    requires std::invocable<Read&> Subject(Read read) : read([read] { return Value(read()); }) {}
    Function<Value()> read;
};
int gameDay();  // a number that rises at five in the morning

void keepUp(qoBaseWnd& window, std::vector<Subject> subjects, Function<void()> refresh, Function<bool()> isPerforming = {});

// For the ground: that a message has been taken in, that a window opens, and each frame of one that is open. What a window shows is
// looked at when messages have come, and once a second, since time alone changes things too.
void noteNews();
void beginKeepingUp(qoBaseWnd& window);
void goOnKeepingUp(qoBaseWnd& window, bool isSecondOver);
