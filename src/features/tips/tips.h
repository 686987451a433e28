// What other features may open here.
#pragma once
#include "base/Value.h"
#include "engine/Call.h"
#include "rules/common/enums.h"
#include <string_view>

void showHeroTip(const Value& hero);  // all tips share one window
// For an item that is equipment the tip also shows its sheet.
void showAwardTip(ECommonAwardType type, int id);
// A level of 0 is shown as not yet active.
void showSkillTip(int skill, int level);
// Only SkillId is read from the value; an unknown skill opens nothing.
void showGodEquipSkillTips(const Value& skill);
void showPictureTip(std::string_view picture, std::string_view title, std::string_view line, std::string_view text);
void showSkillDescTips(int level, int skill, bool left, int slot);
void hideSkillDescTips();
void hideCommonTip();

// An unknown number gives a short message and no sheet.
void showRuleWnd(int rule);  // one of RuleType_...
void showRuleEquipWuXingWnd();
void showRulePubWnd();
void showRuleArenaWnd();
void showRuleLegionWarWnd();
void showRuleCrossServerWnd();
void showRuleMineCrossWnd();
void showRuleCipherBoxWnd(ERuleWeixinType page);
void showRuleWorldBossWnd();

bool checkShowLevelUpWnd();  // whether there was something to celebrate
bool checkShowNewFuncWndImmRecord(EFuncType func);
// Opens at once, even during a fight; a rise that comes with a payment waits for a free moment
// instead.
void showVipLevelUpWnd();
void showLadderUpWnd();
void showAwakeSuccessWnd();
void showHeroStarUpWnd(EHeroDetailTab what);  // Phase or StarUp
void showNewRoleWnd(int avatar);
void showNewGodWnd(int god, const Call& closed = {});
void showFriendBossWnd(const Value& boss);
void showShowNewBossWnd(int hero, int section, int round);
void showShowNewMazeToolWnd(int event);
void showShowPubShareWnd(int hero);
// The window closes by itself once no order is pending.
void showWaitMomentWnd();
// Shown for 3 seconds; another call replaces the text and starts the time again.
void popupEventComplete(std::string_view text);
