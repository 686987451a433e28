// What any feature may put up, and the bag.
#include "app/saveTrouble.h"
#include "app/textMessage.h"
#include "client/core/faults.h"
#include "client/online/msg_Area.h"
#include "client/online/online.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/FaultDialog.h"
#include "client/ui/MessageBox.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "engine/Stage.h"
#include "features/bag/bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/newFunctions.h"
#include "features/friends/qoFriendHandler.h"
#include "features/guide/guide.h"
#include "features/guide/qoGuideWnd.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/items.h"
#include "features/tips/tips.h"
#include "rules/common/constants.h"
#include "samples.h"

// Puts up windows that belong to no single mode, each under a name in the table below. An entry
// first writes the data its window reads, into g_GameData or a handler, and then calls the show
// function, so the order within an entry matters. Those writes stay in the shared player data
// after the window is gone. This helper serves the entries whose show function takes no hero: it
// leaves the strongest one's id in lastTemplateId, and needs a player with at least one hero.
static void chooseStrongest() { kHeroHandler->lastTemplateId = kHeroHandler->getSortedHeros().front()["HeroBaseInfo"]["TemplateId"].num(); }

static const Sample samples[] = {
    {"AccountPop",
     [] {
         // The account has to be in g_Login before the window opens, since it is not passed along.
         g_Login.account = "player1001";
         showAccountPopWnd();
     }},
    {"SaveTrouble",
     [] {
         showSaveTrouble(
             {"the save world.db is damaged and was kept as world.db.damaged-1", "存档损坏，无法读取的部分已恢复到最近的备份。"});
     }},
    {"TextMessage", [] { showTextMessage("【短信】验证码 148970"); }},
    {"BagTimeLimit",
     [] {
         // Expired items the player already has are used as they are. Only without them is the
         // whole bag list replaced, by two entries with a TimeLimit of 1.
         if (kBagItemHandler->getExpiredItems().empty())
             g_GameData.set(
                 "BagItemList",
                 Value::parse(R"([{"TemplateId":2040301,"Count":12,"TimeLimit":1},{"TemplateId":2030001,"Count":40,"TimeLimit":1}])"));
         showBagTimeLimitWnd();
     }},
    {"MessageBox", [] { g_MessageBox.showYesNo("确定花费[color=0xC8402C]50钻石[/color]购买体力？", {}); }},
    {"MessageNewBox", [] { showMessageNewBoxWnd("分解后装备无法恢复，是否继续？", "装备分解", {}, "继续分解", {}, "取消分解"); }},
    {"Bubble", [] { showBubble("钻石不足"); }},
    {"EffectUIPlay", [] { showEffectUIPlayWnd(UI_EFFECT_SHENGJI_SUC); }},
    {"FightPowerUp",
     [] {
         // The new value is worked out from the present one before Formation is replaced: a fight
         // value of 50000 becomes 62860, so there is a rise of 12860 to tell of.
         g_GameData.set("Formation", {{"FV", g_Self->getFightValue() + 12860}});
         showFightPowerUpWnd();
     }},
    {"Hint", [] { showHintWnd("提示", "每日五点刷新挑战次数。"); }},
    {"BoxPreView", [] { showBoxPreViewWnd(3040275); }},
    {"Compose",
     [] {
         showComposeWnd(2070601);
         showComposeWnd(2060601);
     }},
    {"CountSelect", [] { showCountSelcetWnd(20, {}); }},
    {"GetWayNewHero", [] { showHeroGetWay(2002); }},
    {"GetWay", [] { showGetWayWnd(2040301); }},
    {"ItemBatchConfirm",
     [] {
         // An entry as the window expects it: one index with a list of awards, here two of
         // different types.
         Value entry = Value::parse(R"({"Index":1,"AwardList":[{"Type":24,"Id":2002,"Count":20},{"Type":2,"Id":0,"Count":500}]})");
         showItemBatchConfirmWnd(EBatchType::E_JIZI, entry, 1, 3, {});
     }},
    {"ItemBatch", [] { showItemBatchWnd(EBatchType::E_BARMONEY, 5); }},
    {"ItemCanSelect",
     [] {
         Value list = Value::list();
         // Seven fragments of different heroes, each wrapped in an Item field, with the box they
         // are chosen from passed beside them.
         for (int hero : {1001, 2002, 2004, 3001, 4001, 1002, 2014})
             list.add({{"Item", {{"Type", ECommonAwardType::HeroFrag}, {"Id", hero}, {"Count", 20}}}});
         showItemCanSelcetWnd(list, {{"TemplateId", 3062311}, {"Count", 1}});
     }},
    {"ItemCountSelect",
     [] {
         // The player's own stack is taken when he has one; otherwise a made-up stack of 36 gives
         // the window something to count.
         Value pills = g_GameData["BagItemList"].find("TemplateId", 2040301);
         showItemCountSelcetWnd(pills ? pills : Value{{"TemplateId", 2040301}, {"Count", 36}}, EBagItemOption::E_SALE);
     }},
    {"Guide",
     [] {
         // The finger points at the root of the stage, because no real button belongs to this
         // sample.
         pointFinger(*g_Stage->root, hideGuideWnd);
         g_Stage->root->run().wait(3).then(hideGuideWnd);  // no step is there to take it away
     }},
    {"GuideTalk", [] { showGuideTalkWnd(601); }},
    {"GuideTitle", [] { showGuideTitleWnd(1); }},
    {"Award",
     [] {
         // Each triple is type, id and count, so the last one is 10 of id 2002 in type 24.
         showAwardWnd({{1, 0, 12000}, {2, 0, 50}, {21, 1031001, 1}, {24, 2002, 10}});
     }},
    {"AwardMuch",
     [] {
         // The first count has nine digits, which tries the room for long numbers; seven awards
         // stand side by side.
         showAwardMuchWnd({{1, 0, 120000000}, {2, 0, 500}, {3, 0, 8000}, {4, 0, 60}, {5, 0, 5}, {6, 0, 300}, {7, 0, 300}});
     }},
    {"Preview",
     [] {
         Value list = Value::list();
         // The entries 1 and 2 have State true, the other five false. Counts run from 100 to 700.
         for (int i = 1; i <= 7; i++)
             list.add({{"State", i < 3}, {"AwardList", Value::list({{{"Type", i}, {"Id", 0}, {"Count", i * 100}}})}});
         showPreviewWnd({{"BoxList", list}});
     }},
    {"ShowFriendBoss",
     [] {
         Value boss{
             {"BossTid", 902},
             {"BossDegree", 2},
             {"Level", 30},
             {"HpPercent", 64},
             {"FightCount", 1},
             {"TotalFightCount", 5},
             {"EndTm", kTimeHandler->getServerTime() + 12000}};
         // The handler gets the same boss as the window, so that its list and the window agree.
         kFriendHandler->bossList = Value::list({boss});
         showFriendBossWnd(boss);
     }},
    {"ShowNewBoss", [] { showShowNewBossWnd(4001, 0, 0); }},
    {"ShowNewGod", [] { showNewGodWnd(5); }},
    {"ShowNewMazeTool", [] { showShowNewMazeToolWnd(7011); }},
    {"ShowHeroAwake",
     [] {
         // The show function takes no hero, so the choice must be made before it.
         chooseStrongest();
         showAwakeSuccessWnd();
     }},
    {"ShowHeroStarUp",
     [] {
         // As above, the hero comes from lastTemplateId; only the tab is passed.
         chooseStrongest();
         showHeroStarUpWnd(EHeroDetailTab::StarUp);
     }},
    {"ShowPubShare", [] { showShowPubShareWnd(4001); }},
    {"ShowNewRole", [] { showNewRoleWnd(10002); }},
    {"TipCommon", [] { showAwardTip(ECommonAwardType::Hero, 2002); }},
    {"ShowLevelUp",
     [] {
         // Told while the old level still stands. Raising Level first would leave no step between
         // the two for the check at the end.
         kNewFunctions->tellLevel();
         g_GameData["BaseInfo"].set("Level", g_Self->getLevel() + 1);
         checkShowLevelUpWnd();
     }},
    {"RuleCommon", [] { showRuleWnd(RuleType_ForKing); }},
    {"TipEventComplete", [] { popupEventComplete("科技【屯田】升级完成"); }},
    {"ServerNotice",
     [] {
         // The window opens before the notices are asked for, and is there when the answer comes.
         showServerNotice();
         AS_NoticeList_Req(1);
     }},
    {"Fault", [] { showFault(faultText("nothing has happened")); }},
};
