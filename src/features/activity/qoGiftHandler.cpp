/*
 * Tells which gifts of the activities wait for the player. The answers are worked out afresh at
 * each call from the records in g_GameData, his level, VIP level and wealth, and the server's
 * clock; nothing is stored or requested here. hasGift joins the tests of the single activities
 * into one, and the activity window uses the same tests for its tabs. The records are filled by
 * the handlers of the server's answers, so most tests first make sure that theirs exists.
 */
#include "qoGiftHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "qoActivityHandler.h"
#include "rules/activity/tables.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <fmt/core.h>

// An empty list gives false.
template <class Test> static bool some(const Value& list, Test holds) {
    for (Value entry : list)
        if (holds(entry)) return true;
    return false;
}

// A State other than 0 settles it whatever the hour. For a meal from 12 to 14, 11:59:59 is Early,
// 12:00:00 OnTheHour, 12:00:01 Open and 14:00:01 Missed.
MealTime mealTimeOf(const Value& meal) {
    if (meal["State"].num() != 0) return MealTime::Taken;
    // The hour is padded to two digits so that comparing the strings compares the times:
    // "09:00:00" sorts before "12:00:00", but "9:00:00" would sort after it.
    auto hour = [&](const char* field) { return fmt::format("{:02}:00:00", meal[field].num()); };
    std::string now = kTimeHandler->getTimeOfDay(), start = hour("StartHour"), end = hour("EndHour");
    // Start and end are cases of their own, so Open, the one that hasTiliGift counts, excludes
    // both.
    if (now == start || now == end) return MealTime::OnTheHour;
    return now < start ? MealTime::Early : now < end ? MealTime::Open : MealTime::Missed;
}

bool qoGiftHandler::hasGift() const {
    if (!g_GameData["ActivityAct"] || qoFunHelper::isLockNoTip(EFuncType::Activity)) return false;
    return hasSignGift() || hasAccumGift() || hasUpgradeGift() || hasTiliGift() || hasCardGift() || hasSigniaCardGift() || hasVIPGift() ||
           hasAnswerGift() || hasDesireGift() || hasHeroSummonGift() || hasVipDailyGift() || hasLuckCat();
}

// The record is checked as well, so that missing data isn't taken for a day without a sign-in.
bool qoGiftHandler::hasSignGift() const { return activityOf("DailySign").isRecord() && activityOf("DailySign")["SignToday"].num() == 0; }
bool qoGiftHandler::hasAccumGift() const { return bool(activityOf("SerialLogin")["LoginAward"].find("State", 1)); }
bool qoGiftHandler::hasTiliGift() const {
    return some(activityOf("Tili"), [](const Value& meal) { return mealTimeOf(meal) == MealTime::Open; });
}
bool qoGiftHandler::hasDesireGift() const {
    // A gift here means a free spin; one that costs a ticket doesn't count.
    return activityOf("WishTurntable").isRecord() && activityOf("WishTurntable")["RunCost"].num() == 0;
}
bool qoGiftHandler::hasSamllGift() const { return bool(g_GameData["VipInfo"]["DailyLimitShop"].find("State", 1)); }

bool qoGiftHandler::isUpgradeGiftTaken(int level) const {
    // The record is a plain list of the levels already claimed.
    return some(activityOf("CrazyUpgrade"), [=](const Value& taken) { return taken.num() == level; });
}

bool qoGiftHandler::hasUpgradeGift() const {
    // Without this, a missing record would look like one with nothing claimed, and all levels
    // reached would count as gifts.
    if (!activityOf("CrazyUpgrade")) return false;
    return std::ranges::any_of(qoActCrazyUpgradeTable, [this](auto& row) {
        return row.level <= g_Self->getLevel() && !isUpgradeGiftTaken(row.level);
    });
}

bool qoGiftHandler::hasAnswerGift() const {
    Value quiz = activityOf("CrazyAnswer");
    // Questions remain up to and including the last: of 10, index 10 is still open and 11 is past
    // the end. After that, the award counts until its state is 1.
    return quiz.isRecord() && (quiz["SubjectIndex"].num() <= quiz["SubjectCount"].num() || quiz["AwardState"].num() != 1);
}

bool qoGiftHandler::hasHeroSummonGift() const {
    Value summon = activityOf("SummonInfo");
    bool voting = summon["State"].num() == 0;
    // The VIP level matters during the vote alone; in the other states a lower level passes.
    if (!summon.isRecord() || (voting && g_Self->getVipLevel() < 3)) return false;
    // Until firstHeroSummon is set, the tab calls for attention even without a ticket.
    return !firstHeroSummon || (voting && kWealthHandler->hasEnoughMoney(ECommonAwardType::VoteTicket, 1));
}

bool qoGiftHandler::getBtnLuckCatVisible() const {
    Value cat = activityOf("LuckyDiamond");
    return cat["Diamond"].num() > 0 && g_Self->getVipLevel() >= cat["NeedVip"].num();
}

bool qoGiftHandler::hasLuckCat() const {
    return getBtnLuckCatVisible() && kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, activityOf("LuckyDiamond")["Diamond"].num());
}

// ---- VIP levels and cards

bool qoGiftHandler::hasVIPGift() const {
    Value week = activityOf("LoginVip");
    return week.isRecord() && week["State"].num() != 1 && g_GameData["DailyTask"]["ActiveCount"].num() >= VIP_GIFT_ACTIVENESS;
}

bool qoGiftHandler::hasVipDailyGift() const {
    return some(activityOf("VipAward")["StateList"], [](const Value& gift) {
        return gift["State"].num() == 0 && gift["Vip"].num() <= g_Self->getVipLevel();
    });
}

Value qoGiftHandler::getAwardListByVip(int vip) const { return activityOf("VipAward")["ItemList"].find("Vip", vip)["AwardList"]; }

// The highest VIP level whose gift is claimed, 0 if there is none, and at most MAX_VIPLEVEL.
int qoGiftHandler::gettedVip() const {
    int highest = 0;
    for (Value gift : activityOf("VipAward")["StateList"])
        if (gift["State"].num() == 1) highest = std::max(highest, gift["Vip"].num());
    return std::min(highest, MAX_VIPLEVEL);
}

static Value firstCardGifts() {
    Value info = g_GameData["VipInfo"];
    return Value::list({info["FirstTwoCard"], info["FirstMonthCard"], info["FirstQuarterCard"]});
}
bool qoGiftHandler::isFirstCardGiftOffered() const {
    // State 2 closes a gift, so a single one in another state keeps the offer up. VipInfo is
    // tested first, because absent gifts would not be in state 2 either.
    return g_GameData["VipInfo"] && !g_IOSTSCheck && some(firstCardGifts(), [](const Value& gift) { return gift["State"].num() != 2; });
}
bool qoGiftHandler::isFirstCardGiftEarned() const { return !g_IOSTSCheck && firstCardGifts().find("State", 1); }

bool qoGiftHandler::hasCardGift() const {
    Value info = g_GameData["VipInfo"], cards = Value::list({info["MonthCard"], info["QuarterCard"], info["TwoCard"]});
    // All three records have to be there before any of them is judged.
    if (some(cards, [](const Value& card) { return !card; })) return false;
    return cards.find("DailyAward", 1) || (isFirstCardGiftOffered() && !firstDbCardGift) || isFirstCardGiftEarned();
}

bool qoGiftHandler::isSigniaCardShow() const {
    // Days left on a card he holds keep it in view even when the sale is over; otherwise the first
    // sale must be running.
    if (activityOf("SigniaCard")["LeftDay"].num() > 0) return true;
    Value sale = g_GameData["ActivityGm"]["SigniaCard"][0];
    return sale && kGmActivityHandler->isRunning(sale);
}

bool qoGiftHandler::hasSigniaCardGift() const {
    Value card = activityOf("SigniaCard");
    return card.isRecord() && isSigniaCardShow() && (card["State"].num() == 1 || !firstSigniaCard);
}

// ---- The first month

static Value createDays() { return activityOf("CreateDayAward")["DayList"]; }
static bool isUntaken(const Value& day) { return day["State"].num() != 2; }
// LeftTm is a moment on the server's clock and not a duration: the gift is due once that moment
// has come, as long as the activity itself hasn't ended.
static bool isDue(const Value& day) {
    return isUntaken(day) && day["LeftTm"].real() <= kTimeHandler->getServerTime() && kGiftHandler->getCreateDayLessTime().activity >= 0;
}

bool qoGiftHandler::getCreateDayVisible() const {
    return activityOf("CreateDayAward")["ActLeftTm"].flag() && some(createDays(), isUntaken);
}
bool qoGiftHandler::hasCreateDayGift() const { return some(createDays(), isDue); }
bool qoGiftHandler::hasCreateDayGiftByDay(int day) const {
    return some(createDays(), [=](const Value& gift) { return gift["Day"].num() == day && isDue(gift); });
}

// An unknown day gives a default DayGift; if a day is listed twice, the later entry counts.
qoGiftHandler::DayGift qoGiftHandler::getAwardListByDay(int day) const {
    DayGift last;
    for (Value gift : createDays())
        if (gift["Day"].num() == day) last = {gift["AwardList"], gift["State"].num()};
    return last;
}

qoGiftHandler::LessTime qoGiftHandler::getCreateDayLessTime() const {
    // Turns a moment into the time left: 1000 at server time 940 gives 60, and at 1010 it gives
    // -10. A missing moment gives 0, which isDue accepts as not ended.
    auto left = [](const Value& time) { return time ? time.real() - kTimeHandler->getServerTime() : 0; };
    return {left(activityOf("CreateDayAward")["ActLeftTm"]), left(createDays().find("Day", 15)["LeftTm"]),
            left(createDays().find("Day", 30)["LeftTm"])};
}
