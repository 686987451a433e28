// The player's equipment, worn by nobody. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoBagEquipHandler {
    bool getCanEnchant(EEquipBagTab) const { return false; }            // whether a gem or a hole is to be had for some piece
    bool getCanJueXing(EEquipBagTab) const { return false; }            // whether some piece can rise in quality
    int getFvBagEquip(int) const { return 0; }                          // the fight value of a template
};
inline Handler<qoBagEquipHandler> kBagEquipHandler;
