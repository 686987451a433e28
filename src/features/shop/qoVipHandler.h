// VIP levels: what the server offers for each.
#pragma once
#include "client/player/Handler.h"
#include "client/player/qoSelf.h"

struct qoVipHandler {
    Value getVipGiftDetailByLevel(int level) const { return g_GameData["VipInfo"]["VipGift"].find("Level", level); }
    int lastTemplateId = 0;  // the hero in the gift that was asked for
};
inline Handler<qoVipHandler> kVipHandler;
