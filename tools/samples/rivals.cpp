// The modes against and with others.
#include "client/player/qoSelf.h"
#include "features/arena/arena.h"
#include "features/arena/qoArenaHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "features/cross/cross.h"
#include "features/cross/msg_CrossServer.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/legion/legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/msg_LegionWar.h"
#include "features/legionwar/warDisplay.h"
#include "features/minewar/minewar.h"
#include "features/rank/msg_Player.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/rank.h"
#include "features/rank/standings.h"
#include "samples.h"

static Value sampleMember() {
    int adviser = kLegionHandler->legionDetail["ManagerInfo"]["Adviser"][0].num();
    return {{"PlayerBaseInfo", {{"PlayerId", adviser}, {"RoleName", "燕人张翼德"}, {"HeadId", 2004}, {"Level", 60}}}};
}

static const Sample samples[] = {
    {"CSResult",
     [] {
         g_CombatSystem.balanceAckData = {
             {"Result", 3},
             {"NewLadderRank", 48},
             {"NewOfficeId", 1053},
             {"BestOffice", 1},
             {"BestAwardList", Value::list({{{"Count", 600}}})}};
         showCSResultWnd(true);
     }},
    {"ArenaRankUp",
     [] {
         kArenaHandler->oldRank = 128;
         kArenaHandler->ArenaBaseInfo = {{"Rank", 96}};
         showArenaRankUp();
     }},
    {"ArenaPlayer",
     [] {
         showArenaPlayerWnd({{"PlayerFormationInfo", {{"PlayerTipsInfo", ownPlayerCard()}}}});
     }},
    {"CSLadderPlayer", [] { showCSLadderPlayerWnd(kCrossServerHandler->getLadderByRank(1)); }},
    {"CSLog",
     [] {
         showCSLogWnd({});
         WS_CrossServer_GetLogData_Req(ECrossServerLogType::DanRace);
     }},
    {"CSYesNo",
     [] {
         showCSYesNoWnd({{"Score", 5}, {"NewOfficeId", 1025}});
     }},
    {"LegionBossBalance",
     [] {
         endSample(EBattleResult::Win1);
         showLegionBossBalance();
     }},
    {"LegionBossDamageRank", [] { showLegionBossDamageRank(1); }},
    {"LegionJoinCdClear", [] { showLegionJoinCdClearWnd(71999, LegionWait::Join); }},
    {"LegionMemInfo", [] { showLegionMemInfo(sampleMember()); }},
    {"LegionMemMgr", [] { showLegionMemMgr(sampleMember()); }},
    {"LegionLog", [] { showLegionLog({}, ELegionPartLogType::Party); }},
    {"LegionRedSendBox", [] { showLegionRedSendBox(ELegionHongbaoType::SeniorGold, "确定花费98钻石发【高级金币红包】吗?"); }},
    {"ForKing",
     [] {
         askForKing();
         showForKingWnd();
     }},
    {"LegionWarForce",
     [] {
         showLegionWarForceWnd(true);
         askLegionWarMap();
     }},
    {"LegionWarBalance",
     [] {
         endSample(EBattleResult::Win3);
         showLegionWarBalance();
     }},
    {"LegionWarBossBalance",
     [] {
         endSample(EBattleResult::Win1);
         showLegionWarBossBalance();
     }},
    {"MineCrossNodeInfo",
     [] {
         showMineCrossNodeInfoWnd({{"PointId", 8}});
     }},
    {"MineCrossRank",
     [] {
         showMineCrossRankWnd({});
         WS_Rank_Comm_Req(ERankType::MineWarScore);
     }},
    {"RankTipSingle", [] { showRankTipSingleWnd(g_GameData["HeroList"][0], true); }},
    {"RankTip",
     [] {
         showRankTipWnd({});
         WS_Player_BaseFormation_Req(g_Self->getPlayerId());
     }},
};
