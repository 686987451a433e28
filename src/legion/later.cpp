// Windows that aren't built yet: whoever builds one deletes its line.
#include "legion.h"
#include "ui/bubble.h"

void showLegionNoWnd() { notOpenYet(); }
void showLegionSceneWnd() { notOpenYet(); }
void showLegionMemberWnd() { notOpenYet(); }
void showLegionMemInfo(const Value&) { notOpenYet(); }
void showLegionMemMgr(const Value&) { notOpenYet(); }
void showLegionLimitSetWnd() { notOpenYet(); }
void showLegionIconSelWnd() { notOpenYet(); }
void showChangeLegionIconWnd() { notOpenYet(); }
void showChangeLegionSignWnd() { notOpenYet(); }
// Neither the seconds left nor the kind is looked at, so joining, renaming and quitting all get
// the same answer.
void showLegionJoinCdClearWnd(int, int) { notOpenYet(); }
// The log is passed by reference and dropped, whichever kind is asked for.
void showLegionLog(const Value&, ELegionPartLogType) { notOpenYet(); }
void showLegionDonateWnd() { notOpenYet(); }
void showLegionDonateOpe() { notOpenYet(); }
void showLegionDonateOther(ELegionTechType) { notOpenYet(); }
void showLegionLuckyCat() { notOpenYet(); }
void showLegionParty() { notOpenYet(); }
void showLegionHeroTrain() { notOpenYet(); }
// The slot is ignored, so this does just what showLegionHeroTrain does.
void showLegionHeroTrainSelect(int) { notOpenYet(); }
void showLegionWelfare() { notOpenYet(); }
void showLegionBless() { notOpenYet(); }
void showLegionRed() { notOpenYet(); }
// The text is not kept, so it needs to live no longer than the call.
void showLegionRedSendBox(ELegionHongbaoType, std::string_view) { notOpenYet(); }
void showLegionRedRank(ELegionHongbaoType) { notOpenYet(); }
void showLegionBoss() { notOpenYet(); }
void showLegionBossHalo() { notOpenYet(); }
void showLegionBossDamageRank(int) { notOpenYet(); }
void showLegionBossAwardRank() { notOpenYet(); }
void showLegionBossBalance() { notOpenYet(); }
// Sends nothing to the server and answers at once, so a caller can't count on an answer arriving
// later.
void askLegionParty() { notOpenYet(); }
