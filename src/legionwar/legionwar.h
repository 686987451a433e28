// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"

void showLegionWarJoinWnd();
void showLegionWarBattleFieldWnd();
void showLegionWarForce();
void showLegionWarForceWnd(bool takesPart);          // or looks on
void showLegionWarForceMainWnd(bool takesPart);
void showLegionWarStageWnd(float x, float y, bool takesPart, const Value& point);        // where the finger was
void showLegionWarRankWnd(int force);
void showLegionWarBuffWnd();
void showLegionWarLogWnd();
void showLegionWarAchieveWnd();
void showLegionWarForceListWnd(const Value& legionList, int side);   // 1 red, 2 blue
void showLegionWarResultWnd();
void showLegionWarBackWnd();
void showLegionWarAwardWnd();
void showLegionWarBossBalance();
void showLegionWarBalance();

void showLegionDisputeWnd();
void showLegionDisputeRankWnd(ELegionDisputeType type, const Value& rankList);
void showForKingWnd();
void showForKingRankListWnd();

// ask the server, and show with its answer:
void askLegionWarResult();
void askLegionWarMap();
void askLegionWarDetail();                           // the map on its first page
void askLegionWarApply();
void askLegionWarPoint();                            // the battle for a point, which opens with the answer
void askForKing();
void askLegionDispute();

// ask the server, and show nothing:
void refreshLegionWar();                             // its state, when the time of the last one is over
void refreshForKing();
