/*
 * Works out which gifts of the regular activities to show and which can be claimed. It keeps
 * nothing itself: each call reads g_GameData afresh and compares it with the player's level, money
 * or the server's time.
 */
#include "qoGiftHandler.h"
#include "player/qoSelf.h"
#include "player/qoTimeHandler.h"
#include "player/qoWealthHandler.h"

static Value activity(const char* name) { return g_GameData["ActivityAct"][name]; }

bool qoGiftHandler::getBtnLuckCatVisible() const {
    Value cat = activity("LuckyDiamond");
    return cat["Diamond"].num() > 0 && g_Self->getVipLevel() >= cat["NeedVip"].num();
}

bool qoGiftHandler::hasLuckCat() const { return getBtnLuckCatVisible() && kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, activity("LuckyDiamond")["Diamond"].num()); }

bool qoGiftHandler::getCreateDayVisible() const {
    Value gifts = activity("CreateDayAward");
    if (!gifts["ActLeftTm"].num()) return false;
    // A day in state 2 no longer counts, so the gifts vanish once every day has reached it.
    for (Value day : gifts["DayList"]) if (day["State"].num() != 2) return true;
    return false;
}

bool qoGiftHandler::hasCreateDayGift() const {
    for (Value day : activity("CreateDayAward")["DayList"])
        if (day["State"].num() != 2 && day["LeftTm"].real() <= kTimeHandler->getServerTime()) return true;
    return false;
}

qoGiftHandler::LessTime qoGiftHandler::getCreateDayLessTime() const {
    Value gifts = activity("CreateDayAward"), days = gifts["DayList"];
    // LeftTm is a moment, not a span: 1000 at server time 940 leaves 60. A missing one gives 0,
    // and one that has passed gives a negative number.
    auto left = [](const Value& time) { return time ? time.real() - kTimeHandler->getServerTime() : 0; };
    return {left(gifts["ActLeftTm"]), left(days.find("Day", 15)["LeftTm"]), left(days.find("Day", 30)["LeftTm"])};
}

bool qoGiftHandler::hasSamllGift() const { return bool(g_GameData["VipInfo"]["DailyLimitShop"].find("State", 1)); }
