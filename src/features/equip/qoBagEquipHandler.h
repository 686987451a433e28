// The player's equipment: what nobody wears stands in his bag's list, what a hero wears in that hero's entry.
#pragma once
#include "client/player/Handler.h"
#include "client/player/Roster.h"
#include "rules/bag/qoItemTable.h"

class qoBagEquipHandler {
public:
    struct Cell {
        Value bagItem;
        bool isFrag = false;
    };
    std::vector<Cell> getEquipList(EEquipTab tab) const;  // of the bag's window: what can be composed, pieces, other fragments
    std::vector<Value> getEquipFromHeroBagBySubType(EEquipTab tab) const;
    std::vector<Value> getBagEquipByPos(EEquipType slot, EHeroType wearer) const;  // the best first
    Value getItemFromHeroBagByItemId(const Value& equipId) const;                  // also from heroes

    int getFvBagEquip(int itemId) const;                                     // of a piece or a gem that nobody has yet, as it comes
    std::vector<std::string> getBagEquipMainList(const Value& equip) const;  // a line an attribute
    std::string getBagEquipMain(const Value& equip) const;                   // the main ones in one line, as level and stars make them

    int isAddition(const Value& holes) const;  // neighbours of one shape, 0 to 5
    bool isEquipGemShapeSame(const Value& equip) const { return isAddition(equip["GemList"]) == 5; }
    int exChangeGem(int gemLevel) const { return gemLevel >= 1 && gemLevel <= 8 ? (gemLevel + 1) / 2 : 5; }

    bool getEquipCanEnchant(const Value& equip) const;  // a gem or a hole is to be had,
    bool getEquipCanJueXing(const Value& equip) const;  // a quality,
    bool getEquipCanCuilian(const Value& equip) const;  // or some tempering
    bool getCanEnchant(EEquipTab tab) const;
    bool getCanJueXing(EEquipTab tab) const;
};
extern Handler<qoBagEquipHandler> kBagEquipHandler;
bool isThisType(const qoItemRecord& item, EEquipTab tab);
