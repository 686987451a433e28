// Windows that aren't built yet: whoever builds one deletes its line.
#include "tips.h"
#include "battle/battle.h"
#include "ui/bubble.h"

void showSkillDescTips(int, int, bool, int) { notOpenYet(); }
void showRuleEquipWuXingWnd() { notOpenYet(); }
void showRulePubWnd() { notOpenYet(); }
void showRuleArenaWnd() { notOpenYet(); }
void showRuleLegionWarWnd() { notOpenYet(); }
void showRuleCrossServerWnd() { notOpenYet(); }
void showRuleMineCrossWnd() { notOpenYet(); }
void showRuleCipherBoxWnd(ERuleWeixinType) { notOpenYet(); }
void showRuleWorldBossWnd() { notOpenYet(); }
bool checkShowLevelUpWnd() { return false; }
void showVipLevelUpWnd() { notOpenYet(); }
void showLadderUpWnd() { notOpenYet(); }
void showAwakeSuccessWnd() { notOpenYet(); }
void showHeroStarUpWnd(EHeroDetailTab) { notOpenYet(); }
void showNewGodWnd(int, const Call&) { notOpenYet(); }
void showFriendBossWnd(const Value&) { notOpenYet(); }
void showShowNewBossWnd(int, int section, int round) { roundCombatTalk(section, round); }        // as if it had been closed
void showShowNewMazeToolWnd(int) { notOpenYet(); }
void showShowPubShareWnd(int) { notOpenYet(); }
