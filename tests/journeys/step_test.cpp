// Every feature, disturbed in every way: afterwards the client holds what the server holds, nothing has been paid or given twice,
// and the city can be reached by taps. Each errand meets one disturbance here, and all of them with GAME_LONG=1.
#include "base/Store.h"
#include "rules/common/texts.h"
#include "rules/protocol/signature.h"
#include "server/host/Answer.h"
#include "server/people/contests.h"
#include "server/social/mail.h"
#include "support/Shaken.h"
#include <algorithm>
#include <cstdlib>
#include <gtest/gtest.h>
#include <tuple>

namespace {

using M = MSG_ID;
enum Dealt { Once, EachTap };

struct Errand {
    MSG_ID request;  // that its last tap leads to
    Dealt dealt;
    const char* route;
};

constexpr Errand errands[] = {
    // The city's offers
    {M::WS_ActivityAct_CrazyUpgrade_Req, Once, "btnWelfare/button 9/open btnGet"},
    {M::WS_ActivityAct_CrazyAnswerCommit_Req, EachTap, "btnWelfare/button 3/open choose btnSure"},
    {M::WS_ActivityAct_CreateDayAward_Req, Once, "btnCreateDay/button btnGet"},
    {M::WS_ActivityAct_DailySign_Req, Once, "btnWelfare/button 1/open sign"},
    {M::WS_ActivityAct_GetVipDailyAward_Req, EachTap, "btnWelfare/button 2/open btnGet"},
    {M::WS_ActivityAct_HeroSummonVote_Req, EachTap, "@heroSummon btnVote btnOne"},
    {M::WS_ActivityAct_LuckyDiamond_Req, EachTap, "@luckcat btnGet"},
    {M::WS_ActivityAct_RebateAward_Req, Once, "btnRebate/button btnGet"},
    {M::WS_ActivityAct_WishTabRefresh_Req, EachTap, "@desire btnRefresh right"},
    {M::WS_ActivityAct_WishTabRun_Req, EachTap, "@desire btnBegin"},
    {M::WS_ActivityOs_FVAward_Req, EachTap, "btnSeven/button tab4 btnGet"},
    {M::WS_Common_DiamondExchange_Req, EachTap, "@exchangeGold btnUse"},
    {M::WS_Dolls_PutCoin_Req, EachTap, "@wawaji btnInput confirm"},
    {M::WS_Shop_Buy_Req, Once, "@shop buy btnBuy"},
    {M::WS_Shop_Refresh_Req, EachTap, "@shop btnRefresh right"},
    {M::WS_Vip_VipGiftBuy_Req, EachTap, "@vip btnPage btnBuy"},
    {M::WS_Office_GetAward_Req, Once, "@office getAward"},
    // Activities that the server runs
    {M::WS_ActivityGm_ConsumSum_Req, EachTap, "btnGmActivity/button 22/open tiers/1/claim"},
    {M::WS_ActivityGm_CrossTurntable_Req, EachTap, "btnCrossTurntable/button once"},
    {M::WS_ActivityGm_GetCrossTurntableBox_Req, Once, "btnCrossTurntable/button box2/open"},
    {M::WS_ActivityGm_ForceBuyFight_Req, EachTap, "btnLimitForce/button add right"},
    {M::WS_ActivityGm_FundBuy_Req, Once, "btnGmActivity/button buy"},
    {M::WS_ActivityGm_GetThemeBox_Req, Once, "btnGmActivity/button 11/open box1/open"},
    {M::WS_ActivityGm_ItemExchange_Req, EachTap, "btnGmActivity/button 11/open trades/1/exchange confirm exchange"},
    {M::WS_ActivityGm_LimitTimeHero_Req, EachTap, "btnLimitHero/button hero1 draw"},
    {M::WS_ActivityGm_LimitTimeShop_Req, EachTap, "btnGmActivity/button 16/open buy confirm btnBuy"},
    {M::WS_ActivityGm_RobTreasure_Req, EachTap, "btnRobber/button btnOnce"},
    {M::WS_ActivityGm_ScratchCard_Req, Once, "btnGmActivity/button 37/open card1"},
    // Tasks
    {M::WS_DailyTask_Complete_Req, EachTap, "menuTask tab2 dailyTasks/0/btnGetAward"},
    {M::WS_MainTask_Award_Req, EachTap, "menuTask tab1 btnGetAward"},
    {M::WS_GuideBook_Award_Req, EachTap, "btnGuideBook/button btnGet"},
    {M::WS_KingRoad_BuyLevel_Req, EachTap, "btnKingRoad/button btnBuyLevel btnBuy right"},
    {M::WS_KingRoad_RefreshTask_Req, EachTap, "btnKingRoad/button tab2 btnRefresh right"},
    // Heroes and what they carry
    {M::WS_Bar_Draw_Req, EachTap, "@pub btnPub"},
    {M::WS_HeroSoul_Buy_Req, EachTap, "@pub btnPreView btnSoul btnTouch btnTouch btnUse 1/offer/btnBuy"},
    {M::WS_Hero_FastUpgrade_Req, EachTap, "@hero_levelup btnFast right"},
    {M::WS_Hero_WearEquip_Req, Once, "@hero_skill btnFrame btnUnload"},
    {M::WS_Equip_Compose_Req, EachTap, "menuBag filter5 act compose"},
    {M::WS_Equip_OpenHole_Req, EachTap, "@equip_upgrade tab2 frame yes"},
    {M::WS_Equip_UpStar_Req, EachTap, "@equip_upgrade tab4 starUp"},
    {M::WS_Equip_Upgrade_Req, EachTap, "@equip_upgrade upgradeSuper"},
    {M::WS_God_Change_Req, Once, "@formation god btnArrowleft btnSure"},
    {M::WS_God_FastUpgrade_Req, EachTap, "@god_levelup btnAuto right"},
    {M::WS_Tech_Upgrade_Req, EachTap, "@tech btnUp"},
    {M::WS_Common_SetRoleName_Req, Once, "btnHead changeName sure"},
    // Alone
    {M::WS_GameLevel_FightStart_Req, Once, "@normalSweep btnAttack btnFight"},
    {M::WS_GameLevel_FightResult_Req, Once, "@normalSweep btnAttack btnFight"},
    {M::WS_GameLevel_SaoDang_Req, EachTap, "@normalSweep btnSweep"},
    {M::WS_Treasure_Start_Req, EachTap, "@forceTreasure btnGo"},
    {M::WS_Trial_SaoDang_Req, EachTap, "@trial btnOpen btnSweep"},
    {M::WS_Pata_FightResult_Req, Once, "@pata btnFight Embattle:btnFight"},
    {M::WS_Pata_StartSaoDang_Req, Once, "@pata btnSweep"},
    {M::WS_Pata_SaoDangNext_Req, EachTap, "@pata btnSweep PataSaoDangAward:btnNext"},
    {M::WS_Bgz_GetScoreAward_Req, EachTap, "@bgz btnJiFen touch"},
    {M::WS_Maze_ChallengeStart_Req, Once, "@maze village1 right"},
    {M::WS_Maze_MapMove_Req, EachTap, "@maze village1 right btnMyP road3"},
    {M::WS_Maze_BuyCombatNum_Req, EachTap, "@maze btnHome btnBuy right"},
    {M::WS_Maze_GetGongPinAward_Req, Once, "@maze btnGongPin btnGet"},
    // The world
    {M::WS_WorldRes_Gain_Req, EachTap, "@world node23/btn"},
    {M::WS_WorldRes_GainAll_Req, EachTap, "@world btn_fastgetRes"},
    {M::WS_WorldSpe_AwardBox_Req, Once, "@world node45/btn btnOpen"},
    {M::WS_WorldSpe_FaceStart_Req, Once, "@world node46/btn btnScissors"},
    {M::WS_WorldSpe_BgzBribe_Req, EachTap, "@world node48/btn btnBuy"},
    {M::WS_WorldSpe_HCFightStart_Req, EachTap, "@world node47/btn btnFight btnFight"},
    {M::WS_WorldSpe_HCGiveUp_Req, Once, "@world node47/btn btnLetGo right"},
    {M::WS_WorldBoss_FightResult_Req, Once, "@world_boss btnFight btnCommon Embattle:btnFight"},
    {M::WS_WorldTask_Gain_Req, Once, "@world_task btnGet"},
    {M::WS_ShopKing_GetAward_Req, Once, "@world node1/btn card"},
    // Against others
    {M::WS_Arena_FightStart_Req, Once, "@arena btnFight btnFight btnFight"},
    {M::WS_Arena_FightResult_Req, Once, "@arena btnFight btnFight btnFight"},
    {M::WS_CrossServer_MatchFightStart_Req, Once, "@kuafuzhan btnRandom"},
    {M::WS_CrossServer_MatchFightResult_Req, Once, "@kuafuzhan btnRandom"},
    {M::WS_CrossServer_CommonFightResult_Req, Once, "@csworship btnChallenge"},
    {M::WS_CrossServer_Worship_Req, Once, "@csworship btnWorship"},
    {M::WS_MineWar_CollectRes_Req, EachTap, "@minecross point8/touch"},
    {M::WS_MineWar_OccupyEmptyPoint_Req, Once, "@minecross point3/touch fight right"},
    {M::WS_MineWar_FightStart_Req, Once, "@minecross point13/touch fight"},
    {M::WS_MineWar_FightResult_Req, Once, "@minecross point13/touch fight"},
    {M::WS_MineWar_CrossServerFightStart_Req, Once, "@minecross btnServer servers/1/row point3/touch btnDestroy btnSecretly"},
    {M::WS_MineWar_CrossServerFightResult_Req, Once, "@minecross btnServer servers/1/row point3/touch btnDestroy btnSecretly"},
    // The legion
    {M::WS_LegionGame_BuyBless_Req, EachTap, "@legion bless bless right"},
    {M::WS_LegionGame_DinnerGain_Req, Once, "@legion party leftover"},
    {M::WS_LegionGame_RollingOpen_Req, EachTap, "@legion cat start"},
    {M::WS_LegionGame_TrainComplete_Req, Once, "@legion train collect"},
    {M::WS_LegionGame_Welfare_Req, Once, "@legion welfare get"},
    {M::WS_LegionBoss_GetAward_Req, Once, "@legion boss 1/chest"},
    {M::WS_LegionBoss_FightResult_Req, Once, "@legion boss fight fight btnFight"},
    {M::WS_LegionDispute_FightStart_Req, EachTap, "@legion dispute fight"},
    {M::WS_ForKing_BuyCombatNum_Req, EachTap, "@forking add right"},
    {M::WS_ForKing_FightResult_Req, Once, "@forking fight"},
    // Friends and letters
    {M::WS_Friends_Action_Req, EachTap, "menuFriend tab2 btnMeet choose"},
    {M::WS_Friends_ApplyPass_Req, EachTap, "menuFriend tab3 btnAgree"},
    {M::WS_Friends_GetTiliAll_Req, Once, "menuFriend btnGetAll"},
    {M::WS_Friends_GiveTili_Req, Once, "menuFriend btnGive"},
    {M::WS_FriendsBoss_FightResult_Req, Once, "@friendboss open fight btnFight"},
    {M::WS_Mail_GetAllAward_Req, Once, "btnMail btnGetAll"},
    {M::WS_Mail_GetAward_Req, Once, "btnMail open btnGet"},
};

enum Disturbance { Nothing, CutBefore, CutAfter, Denied, Delayed, Morning, MorningUnheard, Rival, Disturbances };
constexpr const char* names[] = {"Nothing", "CutBefore", "CutAfter", "Denied", "Delayed", "Morning", "MorningUnheard", "Rival"};

using Case = std::tuple<int, int>;  // an errand and a disturbance

std::vector<Case> cases() {
    std::vector<Case> all;
    for (int errand = 0; errand < int(std::size(errands)); errand++)
        for (int disturbance = 0; disturbance < Disturbances; disturbance++)
            if (std::getenv("GAME_LONG") || disturbance == errand % (Disturbances - 1) + 1) all.emplace_back(errand, disturbance);
    return all;
}

struct InStep : testing::TestWithParam<Case>, Shaken {
    const Errand& errand = errands[std::get<0>(GetParam())];
    std::vector<std::string> steps = Split(errand.route, " ");
    int taps = 0;

    void approach() {
        for (size_t i = 0; i + 1 < steps.size(); i++) ASSERT_TRUE(follow(steps[i])) << steps[i] << " in " << front();
    }
    void act() {  // and waits for the request, which a march or a battle may come before
        asked.clear();
        taps += follow(steps.back());
        for (int second = 0; second < 15 && !std::ranges::count(asked, errand.request); second++) pass(1);
    }
    void actUnder(Fate fate) {
        befall(errand.request, fate);
        act();
        ASSERT_TRUE(hasBefallen()) << "it is never asked, in " << front();
    }
    void actAgain() {
        constexpr double CircleLasts = 11;
        pass(CircleLasts);
        if (nameOf(errand.request).ends_with("FightResult_Req")) return;  // the client itself has sent it again
        bool asksAgain = steps.back() == "right" && follow(steps[steps.size() - 2]);
        taps += follow(steps.back()) || asksAgain;
    }
    void actOnNews() {
        settle();
        EXPECT_EQ(differences(), "") << "before the tap";
        act();
    }

    // He writes, asks for friendship, joins the player's legion and gives to it, and takes his place in the arena.
    void meddle() {
        auto rival = world.enter(1002, 1);
        auto ask = [&](MSG_ID request, const Value& fields) {
            Value answer = Value::parse(rival->hear(request, fields).at(0))["Msg"];
            EXPECT_FALSE(answer["RetCode"]) << nameOf(request) << " " << answer.json();
            return answer["RetData"];
        };
        transact([&] {
            for (auto* name : {"HeroList", "Formation", "LevelStars", "Wealth"})
                if (player->data[name]) rival->data.set(name, Value::parse(player->data[name].json()));
            rival->data["BaseInfo"].set("RoleName", "曹孟德");
            rival->data["BaseInfo"].set("Level", player->level());
            enterArena(*rival, player->show("SelfArenaInfo")["ArenaBaseInfo"]["Rank"].num() + 1);
            rival->own("SelfArenaInfo").set("Offered", Value::list({{{"Id", player->id()}}}));
            sendMail(*player, "战书", "明日决战。", {{ECommonAwardType::Gold, 0, 1}});
        });
        ask(M::WS_Friends_Apply_Req, {{"PlayerId", player->id()}});
        ask(M::WS_Legion_Apply_Req, {{"LegionId", player->show("LegionInfo")["LegionId"]}});
        Value battle = ask(M::WS_Arena_FightStart_Req, {{"PlayerId", player->id()}})["BattleInfo"];
        Value result = {{"RandomSeed", battle["RandomSeed"]}, {"Result", EBattleResult::Win3}, {"PlayerId", player->id()}};
        result.set("Sign", fightResultReqSign(result, rival->id(), rival->ticket));
        ask(M::WS_Arena_FightResult_Req, result);
    }
};

TEST_P(InStep, Stays) {
    ASSERT_NO_FATAL_FAILURE(approach());
    switch (std::get<1>(GetParam())) {
    case CutBefore: actUnder(LostRequest); break;
    case CutAfter: actUnder(LostAnswer); break;
    case Denied: actUnder(Refused); break;
    case Delayed:
        actUnder(Late);
        actAgain();
        break;
    case MorningUnheard: cut(); [[fallthrough]];
    case Morning:
        turnDay();
        actOnNews();
        break;
    case Rival:
        meddle();
        actOnNews();
        break;
    default: act(); ASSERT_TRUE(std::ranges::count(asked, errand.request)) << "it is never asked, in " << front();
    }
    settle();
    EXPECT_TRUE(findCity()) << "caught in " << front();
    pass(3);
    EXPECT_EQ(differences(), "");
    EXPECT_LE(dealings[errand.request], errand.dealt == Once ? 1 : taps);
}

INSTANTIATE_TEST_SUITE_P(Journey, InStep, testing::ValuesIn(cases()), [](const testing::TestParamInfo<Case>& info) {
    return std::string(nameOf(errands[std::get<0>(info.param)].request)) + "_" + names[std::get<1>(info.param)];
});

}
