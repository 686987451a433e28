// What waits for the player in the regular activities. All is read from the snapshot when it is asked.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"

enum class MealTime { Early, Open, Missed, Taken, OnTheHour };  // in the very second of its start or end it is neither open nor missed
MealTime mealTimeOf(const Value& meal);

struct qoGiftHandler {
    bool hasGift() const;  // in any tab of the activity window
    bool hasSignGift() const;
    bool hasAccumGift() const;  // for days in a row
    bool hasUpgradeGift() const;
    bool hasTiliGift() const;
    bool hasVIPGift() const;
    bool hasCardGift() const;
    bool hasSigniaCardGift() const;
    bool hasAnswerGift() const;
    bool hasDesireGift() const;
    bool hasHeroSummonGift() const;
    bool hasVipDailyGift() const;
    bool hasLuckCat() const;            // the lucky cat can be fed,
    bool getBtnLuckCatVisible() const;  // or will be
    bool hasSamllGift() const;          // a small one of the day

    bool isSigniaCardShow() const;
    int getActivityTabCount() const { return EActivityType::E_MAX - !isSigniaCardShow(); }  // with the group tab, which has no page
    bool isUpgradeGiftTaken(int level) const;
    bool isFirstCardGiftOffered() const;
    bool isFirstCardGiftEarned() const;  // and not taken yet
    Value getAwardListByVip(int vip) const;
    int gettedVip() const;  // the highest level whose gift he has taken

    bool getCreateDayVisible() const;  // gifts for the 15th and the 30th day
    bool hasCreateDayGift() const;
    bool hasCreateDayGiftByDay(int day) const;
    struct DayGift {  // 2: taken
        Value awardList;
        int state = 0;
    };
    DayGift getAwardListByDay(int day) const;
    struct LessTime {
        double activity = 0, day15 = 0, day30 = 0;
    };
    LessTime getCreateDayLessTime() const;  // seconds until it ends, and until each can be claimed

    bool firstHeroSummon = false, firstSigniaCard = false, firstDbCardGift = false;  // he has looked at it since he came
};
inline Handler<qoGiftHandler> kGiftHandler;
