// Windows that aren't built yet: whoever builds one deletes its line.
#include "legionwar.h"
#include "ui/bubble.h"

void showLegionWarJoinWnd() { notOpenYet(); }
void showLegionWarBattleFieldWnd() { notOpenYet(); }
void showLegionWarForce() { notOpenYet(); }
// Taking part and looking on are not told apart: the flag is ignored, here and in the next two.
void showLegionWarForceWnd(bool) { notOpenYet(); }
void showLegionWarForceMainWnd(bool) { notOpenYet(); }
// The place of the finger and the point are dropped as well, so nothing depends on where the map
// was touched.
void showLegionWarStageWnd(float, float, bool, const Value&) { notOpenYet(); }
void showLegionWarRankWnd(int) { notOpenYet(); }
void showLegionWarBuffWnd() { notOpenYet(); }
void showLegionWarLogWnd() { notOpenYet(); }
void showLegionWarAchieveWnd() { notOpenYet(); }
// Neither the list nor the side is read; red and blue get the same answer.
void showLegionWarForceListWnd(const Value&, int) { notOpenYet(); }
void showLegionWarResultWnd() { notOpenYet(); }
void showLegionWarBackWnd() { notOpenYet(); }
void showLegionWarAwardWnd() { notOpenYet(); }
void showLegionWarBossBalance() { notOpenYet(); }
void showLegionWarBalance() { notOpenYet(); }
void showLegionDisputeWnd() { notOpenYet(); }
void showLegionDisputeRankWnd(ELegionDisputeType, const Value&) { notOpenYet(); }
void showForKingWnd() { notOpenYet(); }
void showForKingRankListWnd() { notOpenYet(); }
// From here on the functions that ask the server send nothing. They answer at once, and no later
// event follows from them.
void askLegionWarResult() { notOpenYet(); }
void askLegionWarMap() { notOpenYet(); }
void askLegionWarDetail() { notOpenYet(); }
void askLegionWarApply() { notOpenYet(); }
void askForKing() { notOpenYet(); }
void askLegionWarPoint() { notOpenYet(); }
void askLegionDispute() { notOpenYet(); }
// These two are empty on purpose of their contract: they show nothing, so callers may use them
// without the player having tapped anything.
void refreshLegionWar() {}
void refreshForKing() {}
