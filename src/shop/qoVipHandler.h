// VIP levels: what the server offers for each. So far only the gifts.
#pragma once
#include "player/Handler.h"
#include "player/qoSelf.h"

struct qoVipHandler {
    Value getVipGiftDetailByLevel(int level) const { return g_GameData["VipInfo"]["VipGift"].find("Level", level); }
};
inline Handler<qoVipHandler> kVipHandler;
