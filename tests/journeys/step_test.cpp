// Every feature, disturbed in every way: afterwards the client holds what the server holds, what was tapped for has been paid and
// given once, and the city can be reached by taps. Each errand meets one disturbance here, and all of them with GAME_LONG=1.
#include "base/Store.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/Scene.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "features/hero/hero.h"
#include "features/shop/msg_Vip.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "server/host/Answer.h"
#include "server/host/cashier.h"
#include "server/legion/legionWar.h"
#include "support/Shaken.h"
#include <algorithm>
#include <cstdlib>
#include <fmt/core.h>
#include <gtest/gtest.h>
#include <tuple>

namespace {

using M = MSG_ID;
// One row of the table below. The route is split at its spaces: InStep follows all steps but the
// last to get ready, sets the disturbance, and only then takes the last step, which has to bring
// about the request. What has to be arranged on the server first goes into before; rows that need
// nothing leave it null.
struct Errand {
    MSG_ID request;  // that its last tap leads to
    const char* route;
    void (*before)(Shaken& game) = nullptr;
};

// Rearranges the running war on the server: the player's legion fights for red, and the blue
// fighter with the highest rank by DKP waits at point 1103, where the player is put as well. The
// routes of the war rows start from that point or lead to its neighbour 1104.
void goToWar(Shaken& game) {  // an enemy stands where he does
    transact([&] {
        War war = warNow();
        Legion legion = legionOf(game.player->id());
        war.data["Forces"].set(std::to_string(legion.id()), RedForce);
        Fighter foe = war.ranked("DKP", BlueForce).front();
        // The whole list is replaced by this one fighter, so no other can get in the way. The
        // player must therefore be enlisted afterwards, or the replacement would throw him out
        // again.
        war.data.set("Fighters", Value::list({foe.data}));
        for (auto* what : {"ArriveTm", "FightTm", "ProtectTm"}) foe.data.remove(what);
        foe.data.set("BackCityTm", serverTime() + 9999);
        foe.data.set("ToPoint", 1103);
        war.enlist(game.player->id(), legion).data.set("ToPoint", 1103);
        qoGameCore::setConfigValue("legionWarGuide", SprintfYYYYMMDD(int64_t(war.data["FightStartTm"].real())));
    });
    // The change was made behind the client's back, so it gets time to hear of it before the first
    // tap.
    game.pass(3);
}

// The phase is a template argument because Errand holds a plain function pointer, which can't
// carry a value along. Each phase so becomes a function of its own that fits the table.
template <int phase> void comeTo(Shaken& game) {  // the dan race, or the ladder
    transact([&] { playerOf(game.player->id())->data["CrossServer"].set("FightType", phase); });
    game.pass(3);
}

// The point is the one that the route of the WS_MineWar_OccupyEmptyPoint_Req row touches, so the
// two must be changed together. Points count from 1 in the windows but from 0 in the data: point 3
// is entry 2. Only the mine of the player's own server is cleared.
void vacate(Shaken& game) {  // nobody stands where he goes, however the people have settled
    constexpr int Point = 3;
    transact([&] { sharedByAll("MineWar")[game.player->data["ServerId"].num()]["Points"][Point - 1].set("Slots", Value::list()); });
    game.pass(3);
}

// The position of a row decides which disturbance it meets in the short run, so a row put in the
// middle shifts that of all rows after it. Two rows may share a route and wait for different
// requests, as the start and the result of an arena fight do. A request may stand here only once,
// because the tests are named after it and the names have to differ.
constexpr Errand errands[] = {
    // The city's offers
    {M::WS_ActivityAct_CrazyUpgrade_Req, "btnWelfare/button 9/open btnGet"},
    {M::WS_ActivityAct_CrazyAnswerCommit_Req, "btnWelfare/button 3/open choose btnSure"},
    {M::WS_ActivityAct_CreateDayAward_Req, "btnCreateDay/button btnGet"},
    {M::WS_ActivityAct_DailySign_Req, "btnWelfare/button 1/open sign"},
    {M::WS_ActivityAct_GetVipDailyAward_Req, "btnWelfare/button 2/open btnGet"},
    {M::WS_ActivityAct_HeroSummonVote_Req, "@heroSummon btnVote btnOne"},
    {M::WS_ActivityAct_LuckyDiamond_Req, "@luckcat btnGet"},
    {M::WS_ActivityAct_RebateAward_Req, "btnRebate/button btnGet"},
    {M::WS_ActivityAct_WishTabRefresh_Req, "@desire btnRefresh right"},
    {M::WS_ActivityAct_WishTabRun_Req, "@desire btnBegin"},
    {M::WS_ActivityOs_FVAward_Req, "btnSeven/button tab4 btnGet"},
    {M::WS_Common_DiamondExchange_Req, "@exchangeGold btnUse"},
    {M::WS_Dolls_PutCoin_Req, "@wawaji btnInput confirm"},
    {M::WS_Dolls_Grab_Req, "@wawaji btnInput confirm btnBegin"},
    {M::WS_Shop_Buy_Req, "@shop buy btnBuy"},
    {M::WS_Shop_Refresh_Req, "@shop btnRefresh right"},
    {M::WS_Vip_VipGiftBuy_Req, "@vip btnPage btnBuy"},
    {M::WS_Office_GetAward_Req, "@office getAward"},
    // Activities that the server runs
    {M::WS_ActivityGm_ConsumSum_Req, "btnGmActivity/button 22/open tiers/1/claim"},
    {M::WS_ActivityGm_CipherBox_Req, "btnGmActivity/button 30/open check"},
    {M::WS_ActivityGm_ScratchReset_Req, "btnGmActivity/button 37/open card1 reset right"},
    {M::WS_ActivityGm_LimitTimeAnswerSubmit_Req, "btnGmActivity/button 39/open answer1 sure"},
    {M::WS_ActivityGm_LimitTimeScore_Req, "btnGmActivity/button 12/open exchange"},
    {M::WS_ActivityAct_Tili_Req, "btnWelfare/button 8/open btnEat"},
    {M::WS_ActivityOs_LoginAward_Req, "btnSeven/button tab1 btnGet"},
    {M::WS_ActivityGm_CrossTurntable_Req, "btnCrossTurntable/button once"},
    {M::WS_ActivityGm_GetCrossTurntableBox_Req, "btnCrossTurntable/button box2/open"},
    {M::WS_ActivityGm_ForceBuyFight_Req, "btnLimitForce/button add right"},
    {M::WS_ActivityGm_FundBuy_Req, "btnGmActivity/button buy"},
    {M::WS_ActivityGm_GetThemeBox_Req, "btnGmActivity/button 11/open box1/open"},
    {M::WS_ActivityGm_ItemExchange_Req, "btnGmActivity/button 11/open trades/1/exchange confirm exchange"},
    {M::WS_ActivityGm_LimitTimeHero_Req, "btnLimitHero/button hero1 draw"},
    {M::WS_ActivityGm_LimitTimeShop_Req, "btnGmActivity/button 16/open buy confirm btnBuy"},
    {M::WS_ActivityGm_RobTreasure_Req, "btnRobber/button btnOnce"},
    {M::WS_ActivityGm_ScratchCard_Req, "btnGmActivity/button 37/open card1"},
    // Tasks
    {M::WS_DailyTask_Complete_Req, "menuTask tab2 dailyTasks/0/btnGetAward"},
    {M::WS_MainTask_Award_Req, "menuTask tab1 btnGetAward"},
    {M::WS_GuideBook_Award_Req, "btnGuideBook/button btnGet"},
    {M::WS_KingRoad_BuyLevel_Req, "btnKingRoad/button btnBuyLevel btnBuy right"},
    {M::WS_KingRoad_RefreshTask_Req, "btnKingRoad/button tab2 tasks/1/btnRefresh right"},
    // The bag
    {M::WS_Bag_OpenBox_Req, "menuBag tab2 filter2 items/2/cell act confirm"},
    {M::WS_Bag_SaleItem_Req, "menuBag tab2 filter3 sellOne confirm right"},
    {M::WS_Bag_SelectableBoxOpen_Req, "menuBag tab2 filter2 act awards/0/cell confirm right"},
    {M::WS_Equip_ConfirmResolve_Req, "menuBag filter2 resolve btnUse"},
    // Heroes and what they carry
    {M::WS_Bar_Draw_Req, "@pub btnPub"},
    {M::WS_HeroSoul_Buy_Req, "@pub btnPreView btnSoul btnTouch btnTouch btnUse 1/offer/btnBuy"},
    {M::WS_Hero_FastUpgrade_Req, "@hero_levelup btnFast right"},
    {M::WS_Hero_Knowledge_Req, "@hero_skill tab7 btnStudy"},
    {M::WS_Hero_UpgradeSkill_Req, "@hero_skill btnAddUp"},
    {M::WS_Hero_WearEquip_Req, "@hero_skill btnFrame btnUnload"},
    {M::WS_Equip_Compose_Req, "menuBag filter5 act compose"},
    {M::WS_Equip_Cuilian_Req, "@equip_cuilian stone1"},
    {M::WS_Equip_Decompose_Req, "@equipDecompose autoAdd smelt btnUse"},
    {M::WS_Equip_OpenHole_Req, "@equip_upgrade tab2 frame yes"},
    {M::WS_Equip_UpStar_Req, "@equip_upgrade tab4 starUp"},
    {M::WS_Equip_Upgrade_Req, "@equip_upgrade upgradeSuper"},
    {M::WS_God_Change_Req, "@formation god btnArrowleft btnSure"},
    {M::WS_God_FastUpgrade_Req, "@god_levelup btnAuto right"},
    {M::WS_Tech_Upgrade_Req, "@tech btnUp"},
    {M::WS_Common_SetRoleName_Req, "btnHead changeName sure"},
    // Alone
    {M::WS_GameLevel_FightStart_Req, "@normalSweep btnAttack btnFight"},
    {M::WS_GameLevel_FightResult_Req, "@normalSweep btnAttack btnFight"},
    {M::WS_GameLevel_SaoDang_Req, "@normalSweep btnSweep"},
    {M::WS_Treasure_Start_Req, "@forceTreasure btnGo"},
    {M::WS_Trial_SaoDang_Req, "@trial btnOpen btnSweep"},
    {M::WS_Pata_FightResult_Req, "@pata btnFight Embattle:btnFight"},
    {M::WS_Pata_StartSaoDang_Req, "@pata btnSweep"},
    {M::WS_Pata_SaoDangNext_Req, "@pata btnSweep PataSaoDangAward:btnOk"},
    {M::WS_Bgz_GetScoreAward_Req, "@bgz btnJiFen touch"},
    {M::WS_Maze_ChallengeStart_Req, "@maze village1 right"},
    {M::WS_Maze_MapMove_Req, "@maze village1 right btnMyP road1"},
    {M::WS_Maze_BuyCombatNum_Req, "@maze btnHome btnBuy right"},
    {M::WS_Maze_GetGongPinAward_Req, "@maze btnGongPin btnGet"},
    // The world
    {M::WS_WorldRes_Gain_Req, "@world node23/btn"},
    {M::WS_WorldRes_GainAll_Req, "@world btn_fastgetRes"},
    {M::WS_WorldSpe_AwardBox_Req, "@world node45/btn btnOpen"},
    {M::WS_WorldSpe_FaceStart_Req, "@world node46/btn btnScissors"},
    {M::WS_WorldSpe_BgzBribe_Req, "@world node48/btn btnBuy"},
    {M::WS_WorldSpe_HCFightStart_Req, "@world node47/btn btnFight btnFight"},
    {M::WS_WorldSpe_HCGiveUp_Req, "@world node47/btn btnLetGo right"},
    {M::WS_WorldBoss_FightResult_Req, "@world_boss btnFight btnCommon Embattle:btnFight"},
    {M::WS_WorldTask_Gain_Req, "@world_task btnGet"},
    {M::WS_ShopKing_GetAward_Req, "@world node1/btn card"},
    // Against others
    {M::WS_Arena_FightStart_Req, "@arena btnFight btnFight btnFight"},
    {M::WS_Arena_FightResult_Req, "@arena btnFight btnFight btnFight"},
    {M::WS_Arena_SaoDang_Req, "@arena rivals/4/btnSweep"},
    {M::WS_CrossServer_CombatBuy_Req, "@kuafuzhan btnAdd right"},
    {M::WS_CrossServer_CombatFightStart_Req, "@kuafuzhan btnAppoint candidates/0/fight right"},
    {M::WS_CrossServer_MatchFightStart_Req, "@kuafuzhan btnRandom"},
    {M::WS_CrossServer_MatchFightResult_Req, "@kuafuzhan btnRandom"},
    {M::WS_CrossServer_CommonFightResult_Req, "@csworship btnChallenge"},
    {M::WS_CrossServer_Worship_Req, "@csworship btnWorship"},
    {M::WS_MineWar_BuyCount_Req, "@minecross btnAdd right"},
    {M::WS_MineWar_CollectRes_Req, "@minecross point8/touch"},
    {M::WS_MineWar_OccupyEmptyPoint_Req, "@minecross point3/touch fight right", vacate},
    {M::WS_MineWar_FightStart_Req, "@minecross point13/touch fight"},
    {M::WS_MineWar_FightResult_Req, "@minecross point13/touch fight"},
    {M::WS_MineWar_CrossServerFightStart_Req, "@minecross btnServer servers/1/row point3/touch btnDestroy btnSecretly"},
    {M::WS_MineWar_CrossServerFightResult_Req, "@minecross btnServer servers/1/row point3/touch btnDestroy btnSecretly"},
    // The legion
    {M::WS_LegionGame_BuyBless_Req, "@legion bless bless right"},
    {M::WS_LegionGame_DinnerGain_Req, "@legion party leftover"},
    {M::WS_LegionGame_RollingOpen_Req, "@legion cat start"},
    {M::WS_LegionGame_TrainComplete_Req, "@legion train collect"},
    {M::WS_LegionGame_Welfare_Req, "@legion welfare get"},
    {M::WS_LegionBoss_GetAward_Req, "@legion boss 1/chest"},
    {M::WS_LegionBoss_FightResult_Req, "@legion boss fight fight btnFight"},
    {M::WS_LegionDispute_FightStart_Req, "@legion dispute fight"},
    {M::WS_ForKing_BuyCombatNum_Req, "@forking add right"},
    {M::WS_ForKing_FightResult_Req, "@forking fight"},
    // Friends and letters
    {M::WS_Friends_Action_Req, "menuFriend tab2 btnMeet choose"},
    {M::WS_Friends_ApplyPass_Req, "menuFriend tab3 btnAgree"},
    {M::WS_Friends_ApplyRefuse_Req, "menuFriend tab3 btnRefuse right"},
    {M::WS_Friends_Delete_Req, "menuFriend open btnDelete right"},
    {M::WS_Friends_FightStart_Req, "menuFriend open btnFight btnFight"},
    {M::WS_Friends_GetTili_Req, "menuFriend friends/2/btnGet"},
    {M::WS_Friends_GetTiliAll_Req, "menuFriend btnGetAll"},
    {M::WS_Friends_GiveTili_Req, "menuFriend btnGive"},
    {M::WS_Friends_GiveTiliAll_Req, "menuFriend btnGiveAll"},
    {M::WS_FriendsBoss_FightStart_Req, "@friendboss open fight btnFight"},
    {M::WS_FriendsBoss_FightResult_Req, "@friendboss open fight btnFight"},
    {M::WS_Mail_GetAllAward_Req, "btnMail btnGetAll"},
    {M::WS_Mail_GetAward_Req, "btnMail open btnGet"},
    // What can't be asked for twice
    {M::WS_ActivityGm_ForceFightStart_Req, "btnLimitForce/button fight GmTimeForceTeam:fight right"},
    // The wars
    {M::WS_LegionWar_Move_Req, "@legion_battle 1104/open move", goToWar},
    {M::WS_LegionWar_ResGain_Req, "@legion_battle 1103/open gather", goToWar},
    {M::WS_LegionWar_FightResult_Req, "@legion_battle 1103/open enter fight", goToWar},
    {M::WS_CrossServer_DanRaceFightResult_Req, "@kuafuzhan btnPromote", comeTo<ECrossServerFightType::DanRace>},
    {M::WS_CrossServer_LadderFightStart_Req, "@kuafuzhan btnRight btnRight btnRight btnRight place6/fight right",
     comeTo<ECrossServerFightType::LadderRace>},
};

// The last entry is no disturbance but their number, so new ones go before it. The order matters:
// cases() counts through it, and the names below are looked up by the same index.
enum Disturbance { Nothing, CutBefore, CutAfter, Denied, Delayed, Silence, Morning, MorningUnheard, Rival, Disturbances };
// Must keep the order of the enum, or a test would bear the name of another disturbance.
constexpr const char* names[] = {"Nothing", "CutBefore", "CutAfter", "Denied", "Delayed", "Silence", "Morning", "MorningUnheard", "Rival"};

using Case = std::tuple<int, int>;  // an errand and a disturbance

// The short run gives each errand one disturbance in turn and leaves out Nothing: errand 0 gets 0
// % 8 + 1 = 1, CutBefore; errand 7 gets 8, Rival; errand 8 begins again with CutBefore. The long
// run pairs every errand with all nine, Nothing included. Only whether GAME_LONG is set counts,
// not its value, so GAME_LONG=0 plays the long run too.
std::vector<Case> cases() {
    std::vector<Case> all;
    for (int errand = 0; errand < int(std::size(errands)); errand++)
        for (int disturbance = 0; disturbance < Disturbances; disturbance++)
            if (std::getenv("GAME_LONG") || disturbance == errand % (Disturbances - 1) + 1) all.emplace_back(errand, disturbance);
    return all;
}

// One errand under one disturbance, each in a game of its own. The members are initialised in the
// order they are declared, and steps reads errand, so errand has to stay above it.
struct InStep : testing::TestWithParam<Case>, Shaken {
    const Errand& errand = errands[std::get<0>(GetParam())];
    const int disturbance = std::get<1>(GetParam());
    std::vector<std::string> steps = Split(errand.route, " ");

    // Prepares the server and walks up to the last tap without making it: of "@pub btnPub" only
    // "@pub" is followed. An ASSERT in here leaves only this function, so the caller has to check
    // for a fatal failure itself.
    void approach() {
        if (errand.before) errand.before(*this);
        for (size_t i = 0; i + 1 < steps.size(); i++) ASSERT_TRUE(follow(steps[i])) << steps[i] << " in " << front();
    }
    void act() {  // and waits for the request, which a march or a battle may come before
        // The way here may have sent the same request already. Only what is asked from now on may
        // end the wait.
        asked.clear();
        // The result of the tap isn't checked here. What counts is whether the request comes
        // within 15 seconds, and that is for the caller to judge.
        follow(steps.back());
        for (int second = 0; second < 15 && !std::ranges::count(asked, errand.request); second++) pass(1);
    }
    void actUnder(Fate fate) {
        // The fate must be laid on the request before the tap, since the request may go out at
        // once.
        befall(errand.request, fate);
        act();
        ASSERT_TRUE(hasBefallen()) << "it is never asked, in " << front();
    }
    // Notices come, but no answer, and he taps again and again.
    void insist() {
        // Each round lets a notice through while the answer is still out, then taps the last two
        // steps again: of four steps, those at 2 and 3. The smaller of 2 and the number of steps
        // is taken off, so a route of a single step begins at 0 instead of wrapping below it. Taps
        // that find nothing to touch don't count as failures, for a locked screen is a good answer
        // to them.
        for (int i = 0; i < 3; i++) {
            player->sync(M::WS_SyncData_UpgradeInfo_Req);
            pass(0.3);
            for (size_t last = steps.size() - std::min<size_t>(steps.size(), 2); last < steps.size(); last++) tapAnyway(steps[last]);
        }
    }
    void actOnNews() {
        // Client and server have to agree before the tap. A difference found here comes from the
        // news itself, and is told apart from what the tap does afterwards.
        settle();
        EXPECT_EQ(differences(), "") << "before the tap";
        act();
    }
};

// First the approach, then the errand under its disturbance, then one judgement for all: after
// settling, the player must find the city, client and server must hold the same, and the request
// must not have been dealt with more than once.
TEST_P(InStep, Stays) {
    ASSERT_NO_FATAL_FAILURE(approach());
    switch (disturbance) {
    // The two cuts differ in what the server knows. With CutBefore the request never arrives and
    // nothing is paid. With CutAfter the server has dealt with it and only the client doesn't
    // know, so asking again carelessly would pay twice.
    case CutBefore: actUnder(LostRequest); break;
    case CutAfter: actUnder(LostAnswer); break;
    case Denied: actUnder(Refused); break;
    case Delayed:
        actUnder(Late);
        insist();
        break;
    // Like Delayed, but the wait then goes on for NET_TIMEOUT, so the client's patience ends as
    // well.
    case Silence:
        actUnder(Late);
        insist();
        pass(NET_TIMEOUT);
        break;
    // The line is cut before the day turns, so the client can't hear of it as it happens and has
    // to learn it when settling.
    case MorningUnheard: cut(); [[fallthrough]];
    case Morning:
        turnDay();
        actOnNews();
        break;
    // Here, as on a new morning, the request itself isn't demanded: the change may have taken away
    // what was to be tapped. Only the state at the end is judged.
    case Rival:
        meddle();
        actOnNews();
        break;
    // No fate is laid on the request here, so hasBefallen() can't prove that it went out. The list
    // of requests is searched instead.
    default: act(); ASSERT_TRUE(std::ranges::count(asked, errand.request)) << "it is never asked, in " << front();
    }
    settle();
    // The way to the city is tried before the states are compared, so whatever those taps cause is
    // compared too.
    std::string fault = findCity() ? "" : "caught in " + front() + "\n";
    pass(3);
    fault += differences();
    // Zero times is no fault, since a lost or refused request may rightly come to nothing. Only a
    // second dealing is.
    if (int times = dealings[errand.request]; times > 1) fault += "dealt " + std::to_string(times) + " times\n";
    // The faults are gathered in one text, so a single failure tells all that went wrong.
    EXPECT_EQ(fault, "");
}

// Whose answer is lost with the line has paid, and is told what he got when it is back.
TEST(LostAnswers, AreToldByTheirGains) {
    // The first two rows are the same draw: once the server hears it and only the answer is lost,
    // once the request itself is lost. In the second case nothing was paid, and so nothing may be
    // told.
    const struct {
        MSG_ID request;
        const char* route;
        bool heard;
    } draws[] = {
        {M::WS_Bar_Draw_Req, "@pub btnPub", true},
        {M::WS_Bar_Draw_Req, "@pub btnPub", false},
        {M::WS_GameLevel_SaoDang_Req, "@normalSweep btnSweep", true},
        {M::WS_ActivityGm_CrossTurntable_Req, "btnCrossTurntable/button once", true},
        {M::WS_ActivityGm_LimitTimeHero_Req, "btnLimitHero/button hero1 draw", true},
    };
    for (auto& [request, route, heard] : draws) {
        // A new game for each row, so that neither gains nor disturbances of one reach the next.
        Shaken game;
        game.befall(request, heard ? Shaken::LostAnswer : Shaken::LostRequest);
        ASSERT_TRUE(game.follow(route)) << route;
        game.pass(1);
        ASSERT_TRUE(game.hasBefallen()) << route;
        // Emptied after the loss and before the line is mended, so whatever stands in the list
        // later was told on the return.
        g_Self->kDataChange.awardList.clear();
        game.settle();
        // Compares in both directions: gains must be told if the server heard the request, and
        // none may be invented if it didn't.
        EXPECT_EQ(!g_Self->kDataChange.awardList.empty(), heard) << route;
    }
}

TEST(LostAnswers, OfARechargeAreToldWithAllThatItBrought) {
    constexpr int BeginnersPack = 25001;
    // The same purchase three times: with the line whole, with the line down before the payment is
    // made, and with the line breaking as the client's own request for the order is answered. All
    // three must end with the same gains and the same words.
    enum Line { Healthy, DownWhileHePays, GoesWithTheAnswer };
    for (Line line : {Healthy, DownWhileHePays, GoesWithTheAnswer}) {
        Shaken game;
        std::string order, said;
        g_Login.channel = EChannelType::qo;
        // The hook stands in for the shop outside the game and only keeps the text of the order.
        // It refers to a local variable, so it is taken away again before that one is gone.
        qoGlobalUtil::pay = [&](std::string_view text) { order = text; };
        buyOffer(BeginnersPack);
        game.pass(0.5);
        qoGlobalUtil::pay = {};
        g_Self->kDataChange.awardList.clear();
        // The cut comes after the order is placed and before it is paid, so the payment reaches
        // the server while the client is away.
        if (line == DownWhileHePays) game.cut();
        if (line == GoesWithTheAnswer) game.befall(M::WS_Vip_SuccessOrder_Req, Shaken::LostAnswer);
        ASSERT_TRUE(payOrder(order));
        game.pass(1);
        ASSERT_TRUE(game.hasBefallen());
        game.mend();
        // A bubble may be gone again before two seconds are over, so it is looked for every tenth
        // of a second, and the last text seen is kept.
        for (int i = 0; i < 20; i++) {
            game.pass(0.1);
            if (auto* bubble = shownWindow("Bubble")) said = dynamic_cast<Label&>(*findNode(bubble, "text")).text;
        }
        // Writes each gain as type, id and count: "1:-1x200000" is type 1 with id -1, 200000 of
        // it. The order of the gains is part of what is compared, and so is the space after each.
        std::string gains;
        for (auto& gain : g_Self->kDataChange.awardList) gains += fmt::format("{}:{}x{} ", gain.type, gain.id, gain.count);
        EXPECT_EQ(gains, "1:-1x200000 2:-1x300 12:-1x5 32:-1x12 21:1040501x1 ") << line;  // money, and a piece of equipment
        EXPECT_EQ(said, "充值成功") << line;
        EXPECT_EQ(game.differences(), "") << line;
    }
}

// An empty list would tell him that nobody is there.
TEST(LostAnswers, ThatAWindowShowsAreAskedForAgain) {
    // The path in shown leads to something in a row of the list, mostly the first, so it can be
    // found only once the list has been filled.
    const struct {
        MSG_ID request;
        const char *route, *shown;
        void (*before)(Shaken& game);
    } lists[] = {
        {M::WS_MineWar_GetPointData_Req, "@minecross point13/touch", "slots/0/occupant", nullptr},
        {M::WS_MineWar_ServerList_Req, "@minecross btnServer", "servers/0/row", nullptr},
        {M::WS_Shop_GetShopItems_Req, "@shop", "goods/0/buy", nullptr},
        {M::WS_Shop_GetShopItems_Req, "@world_shop", "goods/0/buy", nullptr},
        {M::WS_Rank_Comm_Req, "@pata btnRank", "scores/0/name", nullptr},
        {M::WS_KingRoad_GetRankList_Req, "@kingroad tab4", "ranks/0/name", nullptr},
        {M::WS_LegionBoss_GetHurtRank_Req, "@legion_boss rank", "ranks/0/damage", nullptr},
        {M::WS_World_GetLog_Req, "@world btnLog", "news/0/text", nullptr},
        {M::WS_Friends_Recommend_Req, "@friend tab5", "recommended/0/btnAdd", nullptr},
        {M::WS_LegionWar_LegionRank_Req, "@legion_battle rank", "list/0/name", goToWar},
        {M::WS_LegionWar_LogData_Req, "@legion_battle record", "list/0/text", goToWar},
    };
    for (auto& list : lists) {
        Shaken game;
        // The war has to be arranged before the fate is laid, because this lets three seconds pass
        // in which the client may ask for things.
        if (list.before) list.before(game);
        game.befall(list.request, Shaken::LostRequest);
        ASSERT_TRUE(game.follow(list.route)) << list.route;
        game.pass(1);
        ASSERT_TRUE(game.hasBefallen()) << list.route;
        game.settle();
        // Nothing has been tapped since the request was lost, so the window must have asked again
        // by itself. A missing node counts as a failure just like a hidden one.
        auto shown = findNode(frontWindow(), list.shown);
        EXPECT_TRUE(shown && shown->shown()) << list.route;
    }
}

// The old offers would be taken at the new prices.
TEST(LostAnswers, AreMadeUpForBeforeAnythingCanBeTouched) {
    // With these the answer changes what the next tap would cost or bring, so the client must not
    // be usable while it still shows the old state.
    for (auto [request, route] :
         {std::pair(M::WS_ActivityGm_LimitTimeHero_Req, "btnLimitHero/button hero1 draw"),
          {M::WS_ActivityAct_WishTabRun_Req, "@desire btnBegin"},
          {M::WS_ActivityGm_ForceBuyFight_Req, "btnLimitForce/button add right"},
          {M::WS_LegionGame_BuyBless_Req, "@legion bless bless right"}}) {
        Shaken game;
        game.befall(request, Shaken::LostAnswer);
        ASSERT_TRUE(game.follow(route)) << route;
        game.pass(2);
        ASSERT_TRUE(game.hasBefallen()) << route;
        game.mend();
        // Time goes on in tenths, at least one, until the lock is off. The states are then
        // compared at the first moment at which a finger could touch something, not after a
        // comfortable wait that would hide a lock opened too early.
        do game.pass(0.1);
        while (game.stage.locked());
        EXPECT_EQ(game.differences(), "") << route;
    }
}

TEST(LostAnswers, LeaveTheCoinInTheClawMachine) {
    Shaken game;
    game.befall(M::WS_Dolls_PutCoin_Req, Shaken::LostAnswer);
    ASSERT_TRUE(game.follow("@wawaji btnInput confirm"));
    game.pass(1);
    ASSERT_TRUE(game.hasBefallen());
    game.settle();
    auto* machine = shownWindow("Wawaji");
    ASSERT_TRUE(machine);
    // The window must show what the server counts. The check below that the count is above zero
    // proves that the coin has really gone in; otherwise both could agree on none.
    EXPECT_EQ(dynamic_cast<Label&>(*findNode(machine, "coins")).text, "X" + game.player->data["Dolls"]["DollsCount"].text());
    EXPECT_GT(game.player->data["Dolls"]["DollsCount"].num(), 0);
}

// Who wanted to leave when the line broke leaves when it is back.
TEST(LostAnswers, KeepNobodyInTheGame) {
    Shaken game;
    game.befall(M::WS_Login_Out_Req, Shaken::LostAnswer);
    ASSERT_TRUE(game.follow("btnHead return"));
    game.pass(1);
    ASSERT_TRUE(game.hasBefallen());
    game.settle();
    // The server has let him go but the client never heard it. Without a player object the client
    // is out of the game, so settling must not have logged him in again.
    EXPECT_FALSE(g_Self);
}

TEST(LostAnswers, LeaveNothingToBeDoneAgain) {
    Shaken game;
    // Reads the level shown on one side of the window in front, so the test compares what the
    // player sees.
    auto level = [](const char* side) { return dynamic_cast<Digits&>(*findNode(frontWindow(), side + std::string("/level"))).text; };
    showHeroChuangong();
    ASSERT_TRUE(game.follow("left/btnHero heroes/1/btnTouch right/btnHero heroes/1/btnTouch"));
    std::string taught = level("left"), teacher = level("right");
    // The errand exchanges the two levels. Were they equal from the start, the exchange couldn't
    // be seen.
    ASSERT_NE(taught, teacher);
    game.befall(M::WS_Hero_Chuangong_Req, Shaken::LostAnswer);
    ASSERT_TRUE(game.follow("btnChuangong right"));
    game.settle();
    ASSERT_TRUE(game.hasBefallen());
    // The levels must be exchanged exactly once. With 10 on the left and 50 on the right, one
    // exchange gives 50 and 10; if the client asked again after the lost answer, a second one
    // would bring back 10 and 50.
    EXPECT_EQ(level("left"), teacher);
    EXPECT_EQ(level("right"), taught);
}

// Names each test by its request and its disturbance instead of a number, so a single case can be
// picked by a filter. The one for errand 0 in the short run ends in "_CutBefore".
INSTANTIATE_TEST_SUITE_P(Journey, InStep, testing::ValuesIn(cases()), [](const testing::TestParamInfo<Case>& info) {
    return std::string(nameOf(errands[std::get<0>(info.param)].request)) + "_" + names[std::get<1>(info.param)];
});

}
