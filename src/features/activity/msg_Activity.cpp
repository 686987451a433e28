/*
 * Sends the player's requests in the regular activities and takes in the server's answers. Each
 * request is a bare send under its message id; a static Ack object ties the id of an answer to its
 * handler. The handlers put the returned records into g_GameData, mostly under "ActivityAct", pass
 * on the gains, and then send events. The data has to be in place before the event goes out,
 * because the listeners read it from there. The wheel and the lucky cat also leave their result in
 * kActivityHandler, for their page to play out.
 */
#include "msg_Activity.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/Gains.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/tavern/tavern.h"
#include "qoActivityHandler.h"

// Makes the block first if it isn't a record yet, so an answer may come before the full data. An
// earlier record of that name is replaced as a whole. No event is sent: that is left to the
// caller.
static void put(const char* block, const char* name, const Value& record) {
    if (!g_GameData[block].isRecord()) g_GameData.set(block, Value::record());
    g_GameData[block].set(name, record);
}

static void store(const char* name, const Value& record) {
    put("ActivityAct", name, record);
    sendEvent(Event_Activity_Ack);
}

// The common answer: his gains, and the activity's record under its own name.
static void claimed(const Value& ack, const char* name) {
    // The gains go in before store sends its event, so whoever redraws on it finds both the goods
    // and the record up to date.
    g_Self->kDataChange.update(ack);
    store(name, ack["RetData"][name]);
}

// For answers that bring the new VIP total instead of the experience gained. The difference is
// added to the awards shown: from 120 to 150 he sees 30.
static void claimedWithVipExp(const Value& ack, const char* name) {
    Value data = ack["RetData"];
    auto expIn = [](const Value& vip) { return vip["VipBaseInfo"]["Exp"].num(); };
    Ref<Gains> won = hold(ack);
    // Must come before VipInfo is overwritten below, or both sides would be the new total and the
    // gain 0.
    addGain(won->awards, {ECommonAwardType::VipExp, 0, expIn(data["VipInfo"]) - expIn(g_GameData["VipInfo"])});
    reveal(won);
    g_GameData.set("VipInfo", data["VipInfo"]);
    // An answer without BaseInfo leaves the player's base data as it is.
    if (data["BaseInfo"]) g_Self->updateBaseInfo(data["BaseInfo"]);
    store(name, data[name]);
}

static Ack all(MSG_ID::WS_ActivityAct_GetData_Ack, [](const Value& ack) {
    // Replaces the whole block: a record that was stored singly before is gone unless this answer
    // has it too.
    g_GameData.set("ActivityAct", ack["RetData"]);
    sendEvent(Event_Seven_Ack);
    sendEvent(Event_Activity_Ack);
});

// ---- Gifts

void WS_ActivityAct_DailySign_Req() { send(MSG_ID::WS_ActivityAct_DailySign_Req); }
static Ack signedIn(MSG_ID::WS_ActivityAct_DailySign_Ack, [](const Value& ack) {
    // The hero is taken out and reset to 0 in one step, so that he isn't shown again at the next
    // sign-in.
    revealThenGain(std::exchange(kActivityHandler->lastTemplateId, 0), ack);
    store("DailySign", ack["RetData"]["DailySign"]);
});

void WS_ActivityAct_Tili_Req() { send(MSG_ID::WS_ActivityAct_Tili_Req); }
void WS_ActivityAct_TiliAdded_Req(int index) { send(MSG_ID::WS_ActivityAct_TiliAdded_Req, {{"Index", index}}); }
static void eaten(const Value& ack) { claimed(ack, "Tili"); }
// Both meals are answered with the full "Tili" record, so one handler serves for the two.
static Ack meal(MSG_ID::WS_ActivityAct_Tili_Ack, eaten), lateMeal(MSG_ID::WS_ActivityAct_TiliAdded_Ack, eaten);

void WS_ActivityAct_CrazyUpgrade_Req(int level) { send(MSG_ID::WS_ActivityAct_CrazyUpgrade_Req, {{"Level", level}}); }
static Ack raced(MSG_ID::WS_ActivityAct_CrazyUpgrade_Ack, [](const Value& ack) {
    claimed(ack, "CrazyUpgrade");
    // A rank above 0 won the double award and 0 missed it; a negative one says nothing.
    if (int rank = ack["RetData"]["Rank"].num(); rank >= 0)
        showBubble(rank > 0 ? "恭喜您，获得了前100名双倍奖励" : "很遗憾，没有获得前100名双倍奖励");
});

void WS_ActivityAct_OnlineAward_Req() { send(MSG_ID::WS_ActivityAct_OnlineAward_Req); }
static Ack online(MSG_ID::WS_ActivityAct_OnlineAward_Ack, [](const Value& ack) { claimed(ack, "OnlineAward"); });

void WS_ActivityAct_RebateAward_Req() { send(MSG_ID::WS_ActivityAct_RebateAward_Req); }
static Ack rebate(MSG_ID::WS_ActivityAct_RebateAward_Ack, [](const Value& ack) { claimedWithVipExp(ack, "RebateAward"); });

void WS_ActivityAct_RedeemCode_Req(std::string_view code) { send(MSG_ID::WS_ActivityAct_RedeemCode_Req, {{"RedeemCode", code}}); }
// A code belongs to no activity record, so there are just gains to take in, and no activity event.
static Ack redeemed(MSG_ID::WS_ActivityAct_RedeemCode_Ack, [](const Value& ack) { g_Self->kDataChange.update(ack); });

void WS_ActivityAct_GetCreateDayAward_Req() { send(MSG_ID::WS_ActivityAct_GetCreateDayAward_Req); }
// Here RetData is itself the record, whereas the answer to a claim nests it under
// "CreateDayAward". Both end up under the same name.
static Ack createDays(MSG_ID::WS_ActivityAct_GetCreateDayAward_Ack, [](const Value& ack) { store("CreateDayAward", ack["RetData"]); });

void WS_ActivityAct_CreateDayAward_Req(int day) { send(MSG_ID::WS_ActivityAct_CreateDayAward_Req, {{"Day", day}}); }
static Ack createDay(MSG_ID::WS_ActivityAct_CreateDayAward_Ack, [](const Value& ack) { claimed(ack, "CreateDayAward"); });

// ---- VIP levels and cards

void WS_ActivityAct_LoginVip_Req() { send(MSG_ID::WS_ActivityAct_LoginVip_Req); }
static Ack vipLogin(MSG_ID::WS_ActivityAct_LoginVip_Ack, [](const Value& ack) { claimedWithVipExp(ack, "LoginVip"); });

void WS_ActivityAct_GetVipDailyAward_Req(int vip) { send(MSG_ID::WS_ActivityAct_GetVipDailyAward_Req, {{"Vip", vip}}); }
static Ack privilege(MSG_ID::WS_ActivityAct_GetVipDailyAward_Ack, [](const Value& ack) { claimed(ack, "VipAward"); });

// The cards' records live in "VipInfo" and not in "ActivityAct", so store can't be used; the event
// is sent here instead.
static void paidByCards(const Value& ack, std::initializer_list<const char*> cards) {
    for (auto* card : cards) put("VipInfo", card, ack["RetData"][card]);
    g_Self->kDataChange.update(ack);
    sendEvent(Event_Activity_Ack);
}

void WS_ActivityAct_VipCardAward_Req(EVipGoodsType card) { send(MSG_ID::WS_ActivityAct_VipCardAward_Req, {{"GoodsType", card}}); }
// Both records are replaced, whichever card he has claimed for.
static Ack oneCard(MSG_ID::WS_ActivityAct_VipCardAward_Ack, [](const Value& ack) { paidByCards(ack, {"MonthCard", "QuarterCard"}); });

void WS_ActivityAct_TwoCardAward_Req() { send(MSG_ID::WS_ActivityAct_TwoCardAward_Req); }
static Ack bothCards(MSG_ID::WS_ActivityAct_TwoCardAward_Ack, [](const Value& ack) { paidByCards(ack, {"TwoCard"}); });

void WS_ActivityAct_GetSigniaCard_Req() { send(MSG_ID::WS_ActivityAct_GetSigniaCard_Req); }
// RetData is the record itself, as with the days after creation; the claim below has it one level
// deeper.
static Ack signia(MSG_ID::WS_ActivityAct_GetSigniaCard_Ack, [](const Value& ack) { store("SigniaCard", ack["RetData"]); });

void WS_ActivityAct_SigniaCard_Req() { send(MSG_ID::WS_ActivityAct_SigniaCard_Req); }
static Ack signiaPaid(MSG_ID::WS_ActivityAct_SigniaCard_Ack, [](const Value& ack) { claimed(ack, "SigniaCard"); });

// ---- Luck

void WS_ActivityAct_WishTabRun_Req() { send(MSG_ID::WS_ActivityAct_WishTabRun_Req); }
// The record, the slot's Index and the gains are all set before the event, since toTurn reads the
// three of them. put is used rather than store, so no Event_Activity_Ack goes out; the page
// redraws itself when the pointer rests.
static Ack spun(MSG_ID::WS_ActivityAct_WishTabRun_Ack, [](const Value& ack) {
    put("ActivityAct", "WishTurntable", ack["RetData"]["WishTurntable"]);
    kActivityHandler->wishTurntableSoltType = ack["RetData"]["Index"].num();
    kActivityHandler->won = hold(ack);
    sendEvent(Event_WishTurntable_Ack);
    // An open page has taken the gains during the event. If they are still here, no page plays
    // them out, and they are shown now.
    reveal(kActivityHandler->won);
});

void WS_ActivityAct_WishTabRefresh_Req() { send(MSG_ID::WS_ActivityAct_WishTabRefresh_Req); }
static Ack newSlots(MSG_ID::WS_ActivityAct_WishTabRefresh_Ack, [](const Value& ack) { claimed(ack, "WishTurntable"); });

// The price goes at once, so that all that the reels show is a gain.
static void feedCat() {
    Value wealth = g_GameData["Wealth"];
    // With 1000 diamonds and a price of 100, the purse shows 900 while the reels still roll.
    wealth.set("Diamond", wealth["Diamond"].real() - activityOf("LuckyDiamond")["Diamond"].real());
    sendEvent(Event_Update_Wealth);
}

void WS_ActivityAct_LuckyDiamond_Req() { send(MSG_ID::WS_ActivityAct_LuckyDiamond_Req); }
static Ack drawn(MSG_ID::WS_ActivityAct_LuckyDiamond_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // Has to run before the new "LuckyDiamond" record is put: that one carries the price of the
    // next draw, and the price to take off is the one he has just paid.
    feedCat();
    kActivityHandler->HitDiamond = data["HitDiamond"].num();
    kActivityHandler->won = hold(ack);
    kActivityHandler->RecordList = data["RecordList"];
    put("ActivityAct", "LuckyDiamond", data["LuckyDiamond"]);
    // This event goes first, so that the page holds its gains, and with them its shut button,
    // before the general one is sent.
    sendEvent(Event_LuckyDiamond_Ack);
    sendEvent(Event_Activity_Ack);
    reveal(kActivityHandler->won);
});

void WS_ActivityAct_LuckyDiamondLog_Req() { send(MSG_ID::WS_ActivityAct_LuckyDiamondLog_Req); }
static Ack winners(MSG_ID::WS_ActivityAct_LuckyDiamondLog_Ack, [](const Value& ack) {
    // Replaces the list that a draw also brings; the page reads it from the handler at its next
    // change of names.
    kActivityHandler->RecordList = ack["RetData"]["RecordList"];
    sendEvent(Event_LuckyRecord_Ack);
});

// ---- The quiz

static void advanceQuiz(const Value& ack) {
    Value quiz = activityOf("CrazyAnswer"), now = ack["RetData"]["ActCrazyAnswer"];
    // Without a quiz in store there is nothing to advance, and an answer without quiz data must
    // not wipe the progress.
    if (!quiz.isRecord() || !now) return;
    // Just the progress is copied field by field; whatever else the stored quiz holds stays as it
    // was.
    for (auto* field : {"SubjectIndex", "UniqueIndex", "SubjectCount", "TrueCount", "AwardState"}) quiz.set(field, now[field]);
}

void WS_ActivityAct_CrazyAnswerCommit_Req(int subjectIndex, int uniqueIndex, int answer) {
    send(MSG_ID::WS_ActivityAct_CrazyAnswerCommit_Req, {{"SubjectIndex", subjectIndex}, {"UniqueIndex", uniqueIndex}, {"Answer", answer}});
}
static Ack answered(MSG_ID::WS_ActivityAct_CrazyAnswerCommit_Ack, [](const Value& ack) {
    advanceQuiz(ack);
    sendEvent(Event_CrazyAnswerCommit_Ack);
});

void WS_ActivityAct_CrazyAnswerGetAward_Req() { send(MSG_ID::WS_ActivityAct_CrazyAnswerGetAward_Req); }
static Ack quizPrize(MSG_ID::WS_ActivityAct_CrazyAnswerGetAward_Ack, [](const Value& ack) {
    advanceQuiz(ack);
    g_Self->kDataChange.update(ack);
    // The first event is the one that a committed answer sends as well, the second is for whatever
    // depends on the gifts that are left.
    sendEvent(Event_CrazyAnswerCommit_Ack);
    sendEvent(Event_Activity_Ack);
});

// ---- The hero summon

void WS_ActivityAct_GetHeroSummonInfo_Req() { send(MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Req); }
static Ack summonInfo(MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Ack, [](const Value& ack) {
    // This answer only informs; votes and draws go through claimed, because they bring gains too.
    store("SummonInfo", ack["RetData"]["SummonInfo"]);
});

void WS_ActivityAct_HeroSummonVote_Req(int hero, HeroSummonVoteType times) {
    send(MSG_ID::WS_ActivityAct_HeroSummonVote_Req, {{"TemplateId", hero}, {"VoteType", times}});
}
static Ack voted(MSG_ID::WS_ActivityAct_HeroSummonVote_Ack, [](const Value& ack) {
    claimed(ack, "SummonInfo");
    showBubble("供奉成功");
});

void WS_ActivityAct_HeroSummonDraw_Req(int hero, HeroSummonDrawType times) {
    send(MSG_ID::WS_ActivityAct_HeroSummonDraw_Req, {{"TemplateId", hero}, {"DrawType", times}});
}
static Ack summoned(MSG_ID::WS_ActivityAct_HeroSummonDraw_Ack, [](const Value& ack) { claimed(ack, "SummonInfo"); });
