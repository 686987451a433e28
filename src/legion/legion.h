// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"
#include <string_view>

void showLegionNoWnd();
void showLegionSceneWnd();
void showLegionMemberWnd();
// The member is a record with a PlayerBaseInfo inside; its PlayerId is what the window uses to ask
// for his line-up.
void showLegionMemInfo(const Value& member);
// Takes the same record as showLegionMemInfo, which hands its own on to this one. An empty member
// leaves the window on the one it showed last.
void showLegionMemMgr(const Value& member);
void showLegionLimitSetWnd();
void showLegionIconSelWnd();
void showChangeLegionIconWnd();
void showChangeLegionSignWnd();
void showLegionJoinCdClearWnd(int secondsLeft, int kind);            // 1 joining again, 2 renaming again, 3 quitting
void showLegionLog(const Value& logList, ELegionPartLogType kind);

void showLegionDonateWnd();
void showLegionDonateOpe();
void showLegionDonateOther(ELegionTechType tech);
void showLegionLuckyCat();
void showLegionParty();
void showLegionHeroTrain();
void showLegionHeroTrainSelect(int slot);
void showLegionWelfare();
void showLegionBless();
void showLegionRed();
// The text is a view, so the caller's string has to stay alive during the call.
void showLegionRedSendBox(ELegionHongbaoType type, std::string_view text);
void showLegionRedRank(ELegionHongbaoType type);

void showLegionBoss();
void showLegionBossHalo();
void showLegionBossDamageRank(int boss);
void showLegionBossAwardRank();
void showLegionBossBalance();
void askLegionParty();                               // shows it with the answer
