// Windows that aren't built yet: whoever builds one deletes its line.
#include "cross.h"
#include "ui/bubble.h"

// Each of these makes the same single call, so a feature can open such a window without asking
// first whether it exists.
void showCrossServerList() { notOpenYet(); }
void showCSWarHallWnd() { notOpenYet(); }
void showCSWorshipWnd() { notOpenYet(); }
void showCSPastWnd() { notOpenYet(); }
// The parameter has no name because nothing reads it; its type keeps the signature that callers
// use.
void showCSLogWnd(const Value&) { notOpenYet(); }
void showCSRuneSelectWnd() { notOpenYet(); }
void showCSYesNoWnd(const Value&) { notOpenYet(); }
void showCSMatchWnd(ECSFightType) { notOpenYet(); }
void showCSLadderWnd() { notOpenYet(); }
void showCSPlayerWnd(const Value&) { notOpenYet(); }
void showCSLadderPlayerWnd(const Value&) { notOpenYet(); }
void showCSResultWnd(bool) { notOpenYet(); }
void askCrossServer() { notOpenYet(); }
void askCrossServerDetail() { notOpenYet(); }
