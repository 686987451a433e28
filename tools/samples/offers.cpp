// Shops, tasks and activities.
#include "client/player/qoSelf.h"
#include "features/activity/activity.h"
#include "features/activity/qoActivityHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/gmactivity/timeForce.h"
#include "features/shop/shop.h"
#include "features/task/task.h"
#include "features/trial/msg_HeroTrial.h"
#include "samples.h"

// Each entry names a window and gives the function that opens it with something to show.
// Constructing the entries links them into the list behind Sample::first, where lookAt finds one
// by its window name and calls the function. lookAt has polled the network before that, so what
// the server sent may be there already. Several entries therefore fill g_GameData only where a
// value is absent, and always before the window is shown.
static const Sample samples[] = {
    {"OnlineAward", [] { showOnlineAwardWnd(activityOf("OnlineAward")["AwardList"]); }},
    {"ActivityVote",
     [] {
         bool drawing = activityOf("SummonInfo")["State"].num() == 1;
         showActivityVoteWnd(drawing ? EActivityConfiType::Draw : EActivityConfiType::Vote, 2002);
     }},
    {"Wawaji",
     [] {
         showWawajiWnd();
         // Sent after the window is up and not awaited here, so the answer comes in at a later
         // poll.
         WS_Dolls_GetInfo_Req();
     }},
    {"GmTimeForceFight", [] { showGmTimeForceFightWnd(gmRecords("LimitTimeForce")[0]); }},
    {"GmTimeForceBalance",
     [] {
         Value boss = gmRecords("LimitTimeForce")[0];
         endSample(EBattleResult::Win1);
         g_CombatSystem.balanceAckData = {{"ActId", boss["ActId"]}, {"Result", 1}, {"HurtHp", 1286400}};
         g_CombatSystem.awardList = boss["AwardList"];
         showGmTimeForceBalanceWnd();
     }},
    {"GmTimeForceTeam", [] { showGmTimeForceTeamWnd(gmRecords("LimitTimeForce")[0]); }},
    {"GmTimeHero", [] { showGmTimeHeroWnd(1); }},
    {"ShopAutoSell",
     [] {
         if (!g_GameData["BagItemList"].find("TemplateId", 2031301))
             g_GameData.set("BagItemList", Value::list({{{"TemplateId", 2031301}, {"Count", 4}}}));
         showShopAutoSell();
     }},
    {"ShopBuyConfirm",
     [] {
         // Five pieces for 500: the count goes in once within goods and once by itself. The
         // callback is empty, so agreeing does nothing here.
         Award goods{ECommonAwardType::EquipFrag, 1031063, 5}, price{ECommonAwardType::EquipSoul, 0, 500};
         showBuyConfirm(goods, goods.count, price, [] {}, {});
     }},
    {"SevenPop",
     [] {
         if (!g_GameData["ActivityOs"]["LoginAward"]) g_GameData.set("ActivityOs", {{"LoginAward", {{"HeroTid", 2014}}}});
         showSevenPopWnd();
     }},
    {"Robber",
     [] {
         if (!gmRecords("RobTreasure")[0]) g_GameData.set("ActivityGm", {{"RobTreasure", Value::list({{{"TotalTimes", 0}}})}});
         showRobberWnd();
     }},
};
