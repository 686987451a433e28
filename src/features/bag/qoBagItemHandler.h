// The bag: what the player has of materials, boxes, keys, gems and fashions. Entries are the server's {TemplateId, Count, TimeLimit}.
//
//   if (kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::ChangeName) > 0) ...
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <vector>

class qoBagItemHandler {
public:
    int getItemCount(EItemType type, int subType = 0) const;  // subType 0: all
    int getItemCountByTemplateId(int item) const;
    int getFreshCount(int item) const;  // of what can be given in payment: none once its time is over
    std::vector<Value> getItemListBySubType(EItemType type, int subType) const;
    std::vector<Value> getBagByType(EItemTab tab) const;  // sorted, as the bag shows them
    static bool isVisibleByBagItemType(EItemType type, EItemTab tab);
    std::vector<Value> getExpiredItems() const;  // their time is over
    bool hasBox() const;                         // that can be opened
    bool hasFashion() const;                     // for a hero whom the player has
    bool getItemCanCompose(int item) const;      // there is a recipe, and all that it takes

    std::vector<Value> getComposeGems() const;                // the lowest first
    std::vector<Value> getGemsAtType(EGemShape shape) const;  // the highest first
    int getGemsCountByLevel(int level) const;

    std::vector<Value> getEquipDecomposeList(Uid exceptEquipId = 0) const;  // pieces that smelting takes by itself
    static bool autoAddRule(const Value& equip);

    Value canSelectBagItem;  // the box whose choices were asked for
    int lastTemplateId = 0;  // the fashion that was asked for
};
extern Handler<qoBagItemHandler> kBagItemHandler;
