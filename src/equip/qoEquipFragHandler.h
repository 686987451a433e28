// Fragments of equipment. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoEquipFragHandler {
    struct Needs { int frags = 0, gold = 0; };
    Needs getEquipComposeNeeds(int) const { return {}; }                // of a template
    int getEquipFragCount(int) const { return 0; }
    bool hasFragNotify(EEquipBagTab) const { return false; }            // whether some piece can be composed
};
inline Handler<qoEquipFragHandler> kEquipFragHandler;
