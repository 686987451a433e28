// Windows that aren't built yet: whoever builds one deletes its line.
#include "trial.h"
#include "ui/bubble.h"

void showHeroTrialWnd() { notOpenYet(); }
void showHeroTrialDetailWnd(ETrialType) { notOpenYet(); }
void showHeroTrialSweepWnd(const Value&) { notOpenYet(); }
