/*
 * Tells how far the player has studied each technology, joining the fixed records of qoTechTable
 * with the entries of TechList. The formation list goes through getStudyedTech, which also demands
 * the unlock level; the queries by position first find the technology there and answer 0 where
 * there is none.
 */
#include "qoTechHandler.h"
#include "player/qoSelf.h"
#include "qoTechTable.h"
#include <algorithm>

Handler<qoTechHandler> kTechHandler;

Value qoTechHandler::getStudyedTech(int tech) const {
    auto* record = qoTechTable.find(tech);
    return record && g_Self->getLevel() >= record->unlockLvl ? g_GameData["TechList"].find("TechId", tech) : Value();
}

int qoTechHandler::getStudyedTechLevel(int tech) const { return g_GameData["TechList"].find("TechId", tech)["Level"].num(); }

std::vector<Value> qoTechHandler::sortFormationList() const {
    std::vector<Value> studied;
    for (auto& tech : qoTechTable)
        if (Value entry = getStudyedTech(tech.id); entry && tech.type == ETechType::Formation) studied.push_back(entry);
    // Higher levels come first, equal ones by rising TechId.
    std::ranges::stable_sort(studied, [](auto& a, auto& b) {
        int higher = a["Level"].num() - b["Level"].num();
        return higher ? higher > 0 : a["TechId"].num() < b["TechId"].num();
    });
    return studied;
}

int qoTechHandler::getParterTechLevelByPos(EParterAttrType position) const {
    auto* tech = qoTechTable.getParterTechRecord(position);
    return tech ? getStudyedTechLevel(tech->id) : 0;
}

int qoTechHandler::getParterTechOpenLevel(EParterAttrType position) const {
    auto* tech = qoTechTable.getParterTechRecord(position);
    return tech ? tech->unlockLvl : 0;
}

// The player's level is tested here because getStudyedTechLevel reads TechList without that test.
bool qoTechHandler::parterEnableByPos(EParterAttrType position) const {
    return getParterTechLevelByPos(position) > 0 && g_Self->getLevel() >= getParterTechOpenLevel(position);
}
