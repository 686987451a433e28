// What waits for the player in the regular activities. The gifts of their window are still to come.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoGiftHandler {
    bool hasGift() const { return false; }
    int getActivityTabCount() const { return EActivityType::E_MAX; }
    bool hasLuckCat() const;                         // the lucky cat can be fed,
    bool getBtnLuckCatVisible() const;               // or will be
    bool getCreateDayVisible() const;                // gifts for the 15th and the 30th day
    bool hasCreateDayGift() const;
    struct LessTime { double activity = 0, day15 = 0, day30 = 0; };
    LessTime getCreateDayLessTime() const;           // seconds until it ends, and until each can be claimed
    bool hasSamllGift() const;                       // a small one of the day
};
inline Handler<qoGiftHandler> kGiftHandler;
