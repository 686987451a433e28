/*
 * Sends the requests of the activities and takes in the server's answers. An answer usually
 * changes the player's data, replaces the records of its kind in g_GameData and then sends an
 * event, at which open pages can draw themselves anew. Plain claims share one table of templates,
 * while answers that need more, such as a hero to reveal or a battle to start, have handlers of
 * their own. What must last from a request to its answer, or from an answer to its window, is kept
 * in kGmActivityHandler.
 */
#include "msg_ActivityGm.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/items.h"
#include "features/shop/shop.h"
#include "features/tavern/tavern.h"
#include "gmactivity.h"
#include "qoGmActivityHandler.h"
#include "timeForce.h"
#include <algorithm>
#include <utility>

using M = MSG_ID;

// An answer brings all records of its own kind, under that kind's name.
static void replace(const Value& ack, std::string_view kind) {
    // Without the record set by a full fetch there is nothing to write into, and the answer's part
    // is dropped.
    if (Value all = g_GameData["ActivityGm"]; all.isRecord()) all.set(kind, ack["RetData"][kind]);
}

static void told(const Value& ack, std::string_view kind, Event event) {
    // The records change before the event goes out, or its listeners would read the old ones.
    replace(ack, kind);
    sendEvent(event);
}

// For answers whose gain needs no showing: the player's data is brought up to date first, so that
// a page redrawn at the event counts the new things too.
static void claimed(const Value& ack, std::string_view kind) {
    g_Self->kDataChange.update(ack);
    told(ack, kind, Event_GmActivity_Ack);
}

namespace {
template <size_t Length> struct KindName {  // lets a template be given "Fund"
    // The length includes the closing zero, 5 for "Fund", so text can be passed on as an ordinary
    // C string. The member is public because a type used as a template argument must have no
    // private parts.
    constexpr KindName(const char (&name)[Length]) { std::ranges::copy(name, text); }
    char text[Length]{};
};
}

// Looks for a newly joined hero in the answer, and only the first one counts. Unlike claimed, it
// does not update the player's data itself but gives the whole answer to revealThenGain before the
// records are replaced.
template <KindName Kind> static void claimOf(const Value& ack) {
    int joins = ack["RetData"]["DataChange"]["Hero"]["New"][0]["HeroBaseInfo"]["TemplateId"].num();
    revealThenGain(joins, ack);
    told(ack, Kind.text, Event_GmActivity_Ack);
}

template <KindName Kind> static void exchangeOf(const Value& ack) {
    // The batch window goes first, so that it does not stand in the way of what is revealed next.
    hideWindow("ItemBatchConfirm");
    claimOf<Kind>(ack);
}

// The name is the key under which the answer carries its records, not always that of the message:
// the theme boxes belong to "ItemExchange", and all three scratch answers to "ScratchCard". A
// wrong name would store the wrong part.
static Ack claims[] = {
    {M::WS_ActivityGm_FundAward_Ack, claimOf<"Fund">},
    {M::WS_ActivityGm_FundWelfare_Ack, claimOf<"FundWelfare">},
    {M::WS_ActivityGm_RechargeDaily_Ack, claimOf<"RechargeDaily">},
    {M::WS_ActivityGm_RechargeDailySum_Ack, claimOf<"RechargeDailySum">},
    {M::WS_ActivityGm_RechargeDailySingle_Ack, claimOf<"RechargeDailySingle">},
    {M::WS_ActivityGm_RechargeSingle_Ack, claimOf<"RechargeSingle">},
    {M::WS_ActivityGm_RechargeSum_Ack, claimOf<"RechargeSum">},
    {M::WS_ActivityGm_ConsumSum_Ack, claimOf<"ConsumSum">},
    {M::WS_ActivityGm_ConsumDailySum_Ack, claimOf<"ConsumDailySum">},
    {M::WS_ActivityGm_GetBarDrawGift_Ack, claimOf<"BarDrawGift">},
    {M::WS_ActivityGm_GetCollectHeroGift_Ack, claimOf<"CollectHeroGift">},
    {M::WS_ActivityGm_DailyActive_Ack, claimOf<"DailyActive">},
    {M::WS_ActivityGm_GetChatHornGift_Ack, claimOf<"ChatHornGift">},
    {M::WS_ActivityGm_ItemExchange_Ack, exchangeOf<"ItemExchange">},
    {M::WS_ActivityGm_GetThemeBox_Ack, claimOf<"ItemExchange">},
    {M::WS_ActivityGm_JiZiGet_Ack, exchangeOf<"JiZiYouLi">},
    {M::WS_ActivityGm_MutualExchange_Ack, exchangeOf<"MutualExchange">},
    {M::WS_ActivityGm_LimitTimeScore_Ack, claimOf<"LimitTimeHero">},
    {M::WS_ActivityGm_ScratchCard_Ack, claimOf<"ScratchCard">},
    {M::WS_ActivityGm_ScratchGetAward_Ack, claimOf<"ScratchCard">},
    {M::WS_ActivityGm_ScratchReset_Ack, claimOf<"ScratchCard">},
    {M::WS_ActivityGm_LimitTimeAnswerSubmit_Ack, claimOf<"LimitTimeAnswer">},
    {M::WS_ActivityGm_ForceGetAward_Ack, claimOf<"LimitTimeForce">},
};

// Whether the hero is owned is asked at the time of the call, so this must run before the gain is
// added; afterwards he would always count as owned.
static void reveal(int hero) { showPubGetHeroWnd({{"Id", hero}, {"bHave", kHeroHandler->hasHeroByTemplateId(hero)}}); }

static void ask(M id, Uid actId) { send(id, {{"ActId", actId}}); }
static void ask(M id, Uid actId, int index) { send(id, {{"ActId", actId}, {"Index", index}}); }
static void ask(M id, Uid actId, int index, int count) { send(id, {{"ActId", actId}, {"Index", index}, {"Count", count}}); }

void WS_ActivityGm_GetData_Req() { send(M::WS_ActivityGm_GetData_Req); }
static Ack fetched(M::WS_ActivityGm_GetData_Ack, [](const Value& ack) {
    // This replaces the records of all kinds at once; later answers exchange one kind each.
    g_GameData.set("ActivityGm", ack["RetData"]);
    sendEvent(Event_GmActivity_Ack);
});

// ---- Claims

void claimTier(const TierKind& kind, Uid actId, const Value& tier) {
    // The answer to this claim takes its hero from here, so he is noted from the tier before the
    // request leaves.
    if (kind.kind == "LoginDailySum") kGmActivityHandler->lastTemplateId = heroAmong(tier["AwardList"]);
    // One name serves as the field to read from the tier and the field to send. If it were "Level"
    // and the tier held 5 there, the request would carry Level 5.
    Value fields = {{kind.need, tier[kind.need]}};
    if (kind.kind != "FundWelfare") fields.set("ActId", actId);
    send(kind.claim, fields);
}
static Ack loggedIn(M::WS_ActivityGm_LoginDailySum_Ack, [](const Value& ack) {
    // Taking the hero out leaves 0 behind, so a later answer cannot reveal him a second time.
    revealThenGain(std::exchange(kGmActivityHandler->lastTemplateId, 0), ack);
    told(ack, "LoginDailySum", Event_GmActivity_Ack);
});

void WS_ActivityGm_FundBuy_Req() { send(M::WS_ActivityGm_FundBuy_Req); }
static Ack fundBought(M::WS_ActivityGm_FundBuy_Ack, [](const Value& ack) {
    // Buying changes two kinds. This one is replaced without an event, and the event sent by
    // claimed then finds both up to date.
    replace(ack, "FundWelfare");
    claimed(ack, "Fund");
});

void WS_ActivityGm_FundAward_Req(int level) { send(M::WS_ActivityGm_FundAward_Req, {{"Level", level}}); }
void WS_ActivityGm_DailyActive_Req(Uid actId) { ask(M::WS_ActivityGm_DailyActive_Req, actId); }
void WS_ActivityGm_GetChatHornGift_Req(Uid actId, int claimed) {
    send(M::WS_ActivityGm_GetChatHornGift_Req, {{"ActId", actId}, {"Count", claimed}});
}

// ---- Exchanges and purchases

void WS_ActivityGm_ItemExchange_Req(Uid actId, int index, int count) { ask(M::WS_ActivityGm_ItemExchange_Req, actId, index, count); }
void WS_ActivityGm_GetThemeBox_Req(Uid actId, int box) { ask(M::WS_ActivityGm_GetThemeBox_Req, actId, box); }
void WS_ActivityGm_JiZiGet_Req(Uid actId, int index, int count) { ask(M::WS_ActivityGm_JiZiGet_Req, actId, index, count); }
void WS_ActivityGm_MutualExchange_Req(Uid actId, int index, int count) { ask(M::WS_ActivityGm_MutualExchange_Req, actId, index, count); }
void WS_ActivityGm_LimitTimeScore_Req(Uid actId, int index) { ask(M::WS_ActivityGm_LimitTimeScore_Req, actId, index); }

void WS_ActivityGm_LimitTimeShop_Req(Uid actId, int index, int count) { ask(M::WS_ActivityGm_LimitTimeShop_Req, actId, index, count); }
static Ack bought(M::WS_ActivityGm_LimitTimeShop_Ack, [](const Value& ack) {
    // The confirm window closes before the goods are shown, and only when the server has answered.
    hideBuyConfirm();
    claimOf<"LimitTimeShop">(ack);
});

void WS_ActivityGm_LimitTimeHero_Req(Uid actId) { ask(M::WS_ActivityGm_LimitTimeHero_Req, actId); }
static Ack drawn(M::WS_ActivityGm_LimitTimeHero_Ack, [](const Value& ack) {
    // Just the first award is shown, a hero in the tavern's window and anything else in the award
    // window. The reveal comes before claimed adds the gain, as it must still see whether the hero
    // was owned before. An empty list shows nothing, but data and records are updated all the
    // same.
    if (auto awards = awardsOf(ack["RetData"]["AwardList"]); !awards.empty()) {
        if (awards[0].type == ECommonAwardType::Hero) reveal(awards[0].id);
        else showAwardWnd({awards[0]});
    }
    claimed(ack, "LimitTimeHero");
});

// ---- Games

void WS_ActivityGm_CipherBox_Req(Uid actId, const Value& cipher) {
    send(M::WS_ActivityGm_CipherBox_Req, {{"ActId", actId}, {"Cipher", cipher}});
}
static Ack guessed(M::WS_ActivityGm_CipherBox_Ack, [](const Value& ack) {
    if (ack["RetData"]["Result"].flag()) hideWindow("Bubble");  // the verdict on his last try may still be to come
    else showBubble("好可惜啊，差一点就成功了，不要灰心，再接再厉吧！", 1.5, 1.5);
    // A wrong try passes through here as well, so the count of tries on the page follows the
    // server.
    claimed(ack, "CipherBox");
});

void WS_ActivityGm_ScratchCard_Req(Uid actId, int card) { ask(M::WS_ActivityGm_ScratchCard_Req, actId, card); }
void WS_ActivityGm_ScratchGetAward_Req(Uid actId, int index) { ask(M::WS_ActivityGm_ScratchGetAward_Req, actId, index); }
void WS_ActivityGm_ScratchReset_Req(Uid actId) { ask(M::WS_ActivityGm_ScratchReset_Req, actId); }

// Asked quietly, as the quiz page repeats it on its own: every ten seconds or so, and every second
// once a question's time is up.
void WS_ActivityGm_LimitTimeAnswer_Req() { send(M::WS_ActivityGm_LimitTimeAnswer_Req, {}, Quietly); }
static Ack questioned(M::WS_ActivityGm_LimitTimeAnswer_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    // The event differs from that of other answers on purpose: the quiz page drops a sent pick at
    // Event_GmActivity_Ack, and a mere look for news must not do that.
    told(ack, "LimitTimeAnswer", Event_LimitTimeAnswer_Ack);
});
void WS_ActivityGm_LimitTimeAnswerSubmit_Req(Uid actId, Uid question, int answer) {
    send(M::WS_ActivityGm_LimitTimeAnswerSubmit_Req, {{"ActId", actId}, {"QuestionId", question}, {"AnswerIndex", answer}});
}

// ---- The boss

static void WS_ActivityGm_ForceFightResult_Req(const Value& start, const qoCombat& battle) {
    // The boss stands on the right, so his remaining share is read there, and the damage done to
    // him from the left. Team and random seed are returned just as the start answer gave them,
    // which ties the result to that fight.
    Value result = {
        {"ActId", start["ActId"]},
        {"HpPercent", battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent()},
        {"HurtHp", battle.getCombatPlayer(ForceType::Left).getBigBossHitHpStat()},
        {"TeamList", start["TeamList"]},
        {"RandomSeed", start["BattleInfo"]["RandomSeed"]}};
    sendSigned(M::WS_ActivityGm_ForceFightResult_Req, result);
}
// Ties the boss fight to its result request, its balance window and the way back; the handlers for
// start and result below both work through this one object.
static CombatMode bossFight(COMBAT_TYPE_GMTIMEFORCE, WS_ActivityGm_ForceFightResult_Req, showGmTimeForceBalanceWnd, backToGmTimeForce);

void WS_ActivityGm_ForceFightStart_Req(Uid actId, const Value& teamList) {
    send(M::WS_ActivityGm_ForceFightStart_Req, {{"ActId", actId}, {"TeamList", teamList}});
}
static Ack started(M::WS_ActivityGm_ForceFightStart_Ack, [](const Value& ack) {
    // An answer that is told again must not start a second battle.
    if (isToldAgain(ack["RetData"])) return;
    Value boss = kGmActivityHandler->timeForceInfo;
    // The boss enters with what earlier fights have left him, or with 100 percent if nothing is
    // known of him. The event goes out only if the battle could be started.
    if (bossFight.start(ack["RetData"], {.bossHpPercent = boss ? boss["LeftHpPercent"].real() : 100}))
        sendEvent(Event_LevelBattleReady_Ack);
});
static Ack fought(M::WS_ActivityGm_ForceFightResult_Ack, [](const Value& ack) {
    // The fight is settled as Win1 whatever the boss has left. Records and player data follow, and
    // the event comes last so that its listeners find everything in place.
    bossFight.settled(ack["RetData"], ack["RetData"]["AwardList"], EBattleResult::Win1);
    replace(ack, "LimitTimeForce");
    g_Self->kDataChange.update(ack);
    sendEvent(Event_GmForceBossFightResult_Ack);
});

void WS_ActivityGm_ForceGetAward_Req(Uid actId) { ask(M::WS_ActivityGm_ForceGetAward_Req, actId); }
void WS_ActivityGm_ForceBuyFight_Req(Uid actId) { ask(M::WS_ActivityGm_ForceBuyFight_Req, actId); }
static Ack anotherFight(M::WS_ActivityGm_ForceBuyFight_Ack, [](const Value& ack) {
    // The extra fight is in the records before the bubble reports the purchase.
    claimed(ack, "LimitTimeForce");
    showBubble("购买成功");
});

// ---- The turntable

void WS_ActivityGm_CrossTurntable_Req(Uid actId, ECrossTurntableType type) {
    send(M::WS_ActivityGm_CrossTurntable_Req, {{"ActId", actId}, {"Type", type}});
}
static Ack turned(M::WS_ActivityGm_CrossTurntable_Ack, [](const Value& ack) {
    kGmActivityHandler->crossTurntableAckData = ack["RetData"];
    markOwnedHeroes(ack["RetData"]["ItemList"]);
    // The player's data is not updated here, unlike for a box: the answer is kept in turned by way
    // of hold. Heroes are marked before that, and all that the turntable's window may need is set
    // before the event.
    kGmActivityHandler->turned = hold(ack);
    told(ack, "CrossTurntable", Event_CrossTurntable_Ack);
});

void WS_ActivityGm_GetCrossTurntableBox_Req(Uid actId, int box) { ask(M::WS_ActivityGm_GetCrossTurntableBox_Req, actId, box); }
static Ack boxOpened(M::WS_ActivityGm_GetCrossTurntableBox_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    // Boxes have an event of their own, so that opening one is not taken for a turn of the table.
    told(ack, "CrossTurntable", Event_CrossTurntableBox_Ack);
});

void WS_ActivityGm_CrossTurntableRank_Req(Asking how) { send(M::WS_ActivityGm_CrossTurntableRank_Req, {}, how); }
static Ack ranked(M::WS_ActivityGm_CrossTurntableRank_Ack, [](const Value& ack) {
    // The ranking is no part of the activity's records, so it goes into a field of its own and
    // nothing is replaced.
    kGmActivityHandler->crossTurntableRankAckData = ack["RetData"];
    sendEvent(Event_CrossTurntableRank_Ack);
});
