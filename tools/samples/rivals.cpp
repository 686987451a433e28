// The modes against and with others.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/named.h"
#include "features/arena/arena.h"
#include "features/arena/msg_Arena.h"
#include "features/arena/qoArenaHandler.h"
#include "features/cross/cross.h"
#include "features/cross/msg_CrossServer.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/legion/legion.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/msg_LegionWar.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/legionwar/warDisplay.h"
#include "features/minewar/minewar.h"
#include "features/minewar/msg_MineCross.h"
#include "features/rank/msg_Player.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/rank.h"
#include "features/rank/standings.h"
#include "rules/legionwar/qoWarTables.h"
#include "samples.h"

// Opens the windows of arena, legion, legion war, cross server, mines and ranks by themselves. The
// small functions before the table send a request and poll until an answer has had time to arrive,
// and the entries call them before they read a handler's data. Where an outcome or a state of the
// war is needed that the server would not give just now, an entry writes it into the handler or
// into g_GameData. That comes before the window is shown, because the window gets its content from
// there.
static Value sampleMember() {  // the same, whoever has come since
    WS_Legion_GetMembers_Req();
    awaitAnswers();
    Value oldest;
    auto idOf = [](const Value& member) { return member["PlayerBaseInfo"]["PlayerId"].whole(); };
    // The player's own entry never counts. Of the others the lowest id wins, and a legion with no
    // other member gives back an empty Value.
    for (Value member : kLegionHandler->legionMemberDetail["MemberList"])
        if (idOf(member) != g_Self->getPlayerId() && (!oldest || idOf(member) < idOf(oldest))) oldest = member;
    return oldest;
}

static void askArena() {
    WS_Arena_GetData_Req();
    awaitAnswers();
}

static void askMines() {
    WS_MineWar_GetData_Req();
    awaitAnswers();
}

// Also takes in the answers to requests sent just before it, as lookAtWarResult relies on.
static void joinWar() {
    WS_LegionWar_GetDetail_Req();
    awaitAnswers();
}

// The caller names the time that goes with the state: ApplyEndTm for Apply, FightEndTm for
// Fighting, ApplyStartTm for Normal. It is put 480 ahead of the server's time, so 1000 becomes
// 1480, and the moment still lies in the future when the window opens.
static void pretendWarIs(ELegionWarState state, const char* until) {
    g_GameData.set("LegionWarBaseInfo", {{"State", state}, {until, kTimeHandler->getServerTime() + 480}});
}

// Both forces come in one answer, red at 0 and blue at 1; any number other than RedForce reads the
// second. The window can be hidden only after the wait, as it does not exist before the answer.
static Value signedUp(int force) {
    WS_LegionWar_ApplyList_Req();
    awaitAnswers();
    if (auto* signUp = shownWindow("LegionWarJoin")) signUp->hide(false);  // which the answer opens
    return kLegionWarHandler->forceApplyList[force == RedForce ? 0 : 1]["LegionList"];
}

// The war that is being fought, as if red had just won it.
static void lookAtWarResult() {
    Value result = Value::record();
    // Has no wait of its own: joinWar sends its request next and then polls for both, so the
    // ranking can be there before the loop reads it.
    WS_LegionWar_SelfRank_Req(ELegionWarRankType::DKP);
    joinWar();
    // The part becomes the front of the keys: red fills WinForce, WinLegionList and WinPlayerList,
    // and blue the same three with Fail.
    for (auto [part, force] : {std::pair<std::string, int>("Win", RedForce), {"Fail", BlueForce}}) {
        Value players = Value::list();
        for (Value entry : kLegionWarHandler->rankLists[EWarRankTab::DKP]) {
            // One ranking holds the players of both forces. Skipping the others keeps the order of
            // the ranking within each force.
            if (entry["ForceId"].num() != force) continue;
            Value card = entry["PlayerBaseInfo"];
            card.set("LegionName", entry["LegionName"]);
            card.set("DKP", entry["RankValue"]);
            players.add(card);
        }
        // The scores have to agree with the outcome, so red gets the higher one.
        result.set(part + "Force", {{"ForceId", force}, {"ScoreCount", force == RedForce ? 286400 : 241900}});
        // Asks anew for each force, and closes the sign-up window each time, so that it does not
        // stay open together with the result.
        result.set(part + "LegionList", signedUp(force));
        result.set(part + "PlayerList", players);
    }
    result.set("AchieveList", kLegionWarHandler->achievements());
    // Set after the last wait, so that no answer awaited above can put another state in its place.
    pretendWarIs(ELegionWarState::Normal, "ApplyStartTm");
    kLegionWarHandler->updateResultInfoData(result);
    // lookAt took the time before the requests above. Taking it again leaves their waits out of
    // the time that the window is said to need.
    opening = std::chrono::steady_clock::now();
    showLegionWarResultWnd();
}

static const Sample samples[] = {
    {"CSResult",
     [] {
         kCrossServerHandler->resultData = {
             {"Result", 3},
             {"NewLadderRank", 48},
             {"NewOfficeId", 1053},
             {"BestOffice", 1},
             {"BestAwardList", Value::list({{{"Count", 600}}})}};
         showCSResultWnd(true);
     }},
    {"ArenaRankUp",
     [] {
         // The old rank has to be the larger number for a rise: from 128 to 96.
         kArenaHandler->oldRank = 128;
         kArenaHandler->ArenaBaseInfo = {{"Rank", 96}};
         showArenaRankUp();
     }},
    {"ArenaPlayer",
     [] {
         askArena();
         showArenaPlayerWnd(kArenaHandler->PlayerList[0]);
     }},
    {"CSLadderPlayer",
     [] {
         WS_CrossServer_GetData_Req();
         awaitAnswers();
         showCSLadderPlayerWnd(kCrossServerHandler->getLadderByRank(1));
     }},
    {"CSLog",
     [] {
         // Opens empty; the request goes out afterwards, and its answer comes in at a later poll.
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
    {"LegionLog",
     [] {
         showLegionLog({}, ELegionPartLogType::Party);
         WS_LegionGame_GetDinnerLog_Req();
     }},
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
    {"ArenaHistoryBest",
     [] {
         askArena();
         kArenaHandler->IsBestRank = 14;
         kArenaHandler->AwardList = Value::list({{{"Type", ECommonAwardType::Diamond}, {"Id", 0}, {"Count", 140}}});
         showArenaHistoryBestWnd();
     }},
    {"LegionRedRank",
     [] {
         WS_LegionGame_GetHongbao_Req();
         awaitAnswers();
         // Two rounds are needed: the first brings the envelopes, the second opens the first of
         // them by its UUID. Only then is its ranking shown, for the Type of the same envelope.
         Value envelope = kLegionHandler->legionDetail["LegionHongbao"][0];
         WS_LegionGame_GainHongbao_Req(envelope["UUID"]);
         awaitAnswers();
         showLegionRedRank(envelope["Type"].num());
     }},
    {"LegionWarJoin",
     [] {
         // Called for what it does, not for the list it returns: the sign-up data arrive, and the
         // window that the answer opened is closed again. It is then opened anew with the war in
         // its Apply state.
         signedUp(RedForce);
         pretendWarIs(ELegionWarState::Apply, "ApplyEndTm");
         showLegionWarJoinWnd();
     }},
    {"LegionWarForceList", [] { showLegionWarForceListWnd(signedUp(RedForce), RedForce); }},
    {"LegionWarResult", lookAtWarResult},
    {"LegionWarAchieve",
     [] {
         joinWar();
         showLegionWarAchieveWnd();
     }},
    {"LegionWarLog",
     [] {
         joinWar();
         showLegionWarLogWnd();
     }},
    {"MineCrossBuffList",
     [] {
         askMines();
         showMineCrossBuffWnd();
     }},
    {"MineCrossResOut",
     [] {
         askMines();
         showMineCrossResOutWnd();
     }},
    {"LegionWarBack",
     [] {
         pretendWarIs(ELegionWarState::Fighting, "FightEndTm");
         joinWar();
         // There may be no entry for the player, and then nothing is set. Otherwise the return to
         // the city lies 600 ahead, so there is still time to wait.
         if (Value self = kLegionWarHandler->selfInfo()) self.set("BackCityTm", kTimeHandler->getServerTime() + 600);
         showLegionWarBackWnd();
     }},
    {"LegionParty",
     [] {
         // A dinner that has come from the server is kept. Without one the whole legionDetail is
         // replaced by a record that holds just a dinner with OpenState 0.
         if (!kLegionHandler->legionDetail["LegionDinner"]) kLegionHandler->legionDetail = {{"LegionDinner", {{"OpenState", 0}}}};
         showLegionParty();
     }},
    {"LegionWarBattleField",
     [] {
         joinWar();
         kLegionWarHandler->LegionWarPointDetail = Value::record();  // all there is without a server
         WS_LegionWar_GetPointDetail_Req();
         awaitAnswers();
         showLegionWarBattleFieldWnd();
     }},
};
