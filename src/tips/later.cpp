// Windows that aren't built yet: whoever builds one deletes its line.
#include "tips.h"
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
void showVipLevelUpWnd() { notOpenYet(); }
void showShowNewMazeToolWnd(int) { notOpenYet(); }
