// VIP levels: what the server offers for each.
#pragma once
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"

struct qoVipHandler {
    Value getVipGiftDetailByLevel(int level) const { return g_GameData["VipInfo"]["VipGift"].find("Level", level); }
    bool hasGift(int first, int last) const {  // one of these levels has a gift that he can still buy
        for (int level = first; level <= last; level++)
            if (getVipGiftDetailByLevel(level)["State"].num() == 1) return true;
        return false;
    }
    int lastTemplateId = 0;  // the hero in the gift that was asked for
};
inline Handler<qoVipHandler> kVipHandler;
