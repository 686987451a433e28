// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"
#include <string_view>

void showLegionNoWnd();
void endLegionSearch();     // his application was granted
void showLegionSceneWnd();  // or, for who is in no legion, where he finds one
void hideLegionScene();
void showJoinedLegion();  // its scene, in place of the window in which he looked for one
void showLegionMemberWnd();
void showLegionMemInfo(const Value& member);
void showLegionMemMgr(const Value& member);
void showLegionLimitSetWnd();
void showLegionIconSelWnd();
void showChangeLegionIconWnd();
void showChangeLegionSignWnd();
enum class LegionWait { Join = 1, Rename = 2, Quit = 3 };  // until he may join or rename again; what quitting will cost him
void showLegionJoinCdClearWnd(int secondsLeft, LegionWait kind);
void showLegionLog(const Value& logList, ELegionPartLogType kind);

void showLegionDonateWnd();
void showLegionDonateOpe();
void showLegionDonateOther(ELegionTechType tech);
void showLegionLuckyCat();
void showLegionParty();
void showLegionHeroTrain();
void showLegionHeroTrainSelect();
void showLegionWelfare();
void showLegionBless();
void showLegionRed();
void showLegionRedSendBox(ELegionHongbaoType type, std::string_view text);
void showLegionRedRank(ELegionHongbaoType type);

void showLegionBoss();
void showLegionBossHalo();
void showLegionBossDamageRank(int boss);
void showLegionBossAwardRank();
void showLegionBossBalance();

void hideLegionWnds();  // all that a member sees
void askLegionParty();  // shows it with the answer
