// Activities that the server runs. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"
#include "player/Handler.h"
#include "player/qoTimeHandler.h"

struct qoGmActivityHandler {
    bool getGmActivityDoubleDrop(EActDoubleDropType) const { return false; }            // whether it runs now
    bool getGmActivityHeroReset() const { return false; }
    bool hasGmActivityGift() const { return false; }
    int getActivityGmCount() const { return 0; }                        // tabs to show
    bool getTimeHeroGift() const { return false; }                      // something waits in that activity: limited heroes,
    bool getTimeForceGift() const { return false; }                     // the limited boss,
    bool getChatHornGiftGift() const { return false; }                  // gifts of the chat's horn,
    bool getLimitTimeGiftGift() const { return false; }                 // limited gifts,
    bool hasCrossTurntableGift() const { return false; }                // the turntable of all servers
    bool isShowTime(double start, double end) const {                   // 0 and 0: always
        double now = kTimeHandler->getServerTime();
        return (start == 0 && end == 0) || (start <= now && now <= end);
    }

    ERobTreasureType robTreasureType;                                   // of the treasure raid's last draw,
    Value robTreasureAckData;                                           // and its answer
};
inline Handler<qoGmActivityHandler> kGmActivityHandler;
