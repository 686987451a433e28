// Fragments of equipment. Their ids are those of the pieces that they make.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <vector>

class qoEquipFragHandler {
public:
    struct Needs {
        int frags = 0, gold = 0;
    };
    int getEquipFragCount(int equip) const { return getEquipFragData(equip)["Count"].num(); }
    Value getEquipFragData(int equip) const;  // or none
    Needs getEquipComposeNeeds(int equip) const;
    bool isComplete(const Value& frag) const;                   // enough for a piece
    std::vector<Value> getFragListByType(EEquipTab tab) const;  // the most first; only for all equipment, or for fragments
    bool hasFragNotify(EEquipTab tab) const;                    // some piece can be composed
    int getEquipFragCanComposeId() const;                       // the first such piece, or 0
    bool hasComposeEquipFrag() const { return getEquipFragCanComposeId() > 0; }
};
extern Handler<qoEquipFragHandler> kEquipFragHandler;
