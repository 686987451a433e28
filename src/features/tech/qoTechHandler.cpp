/*
 * Joins the server's TechList with the rules in qoTechTable to tell what is studied and what can
 * be raised. getStudyedTech hides an entry until the player reaches its unlock level, while
 * getStudyedTechLevel reads it regardless. canUpgrade builds on the first, and the red dot builds
 * on canUpgrade. A new list is stored before the dot is refreshed, which would otherwise be judged
 * by the old one.
 */
#include "qoTechHandler.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoWealthHandler.h"
#include "features/city/qoFunHelper.h"
#include "rules/tech/qoTechTable.h"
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
    // Higher levels first, equal ones by id: level 3 with id 7, level 5 with id 9 and level 3 with
    // id 2 come out as 9, 2, 7.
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

bool qoTechHandler::parterEnableByPos(EParterAttrType position) const {
    // A position without a technology has level 0 and so stays closed, although its open level of
    // 0 would be met.
    return getParterTechLevelByPos(position) > 0 && g_Self->getLevel() >= getParterTechOpenLevel(position);
}

bool qoTechHandler::canUpgrade(int id) const {
    auto* tech = qoTechTable.find(id);
    if (!tech) return false;
    int level = getStudyedTech(id)["Level"].num();
    // The top level is tested first, so neither the needed level nor the cost is looked up beyond
    // it.
    return level < tech->maxLvl && tech->needLevel(level) <= g_Self->getLevel() &&
           kWealthHandler->hasEnoughMoney(ECommonAwardType::Food, tech->getTechUpgradeCost(level));
}

static bool isFormation(const Value& entry) { return qoTechTable[entry["TechId"].num()].type == ETechType::Formation; }

// Formations count as a group: with three raised and only two ready there is no hint. The test for
// more than 0 keeps an empty list, where both counts are 0, from passing as ready.
bool qoTechHandler::hasTechFormationCanUpgrade() const {
    int ready = 0, raised = 0;
    for (Value entry : g_GameData["TechList"]) {
        if (!isFormation(entry)) continue;
        ready += canUpgrade(entry["TechId"].num());
        raised += entry["Level"].num() > 0;
    }
    return ready > 0 && ready == raised;
}

// One of the other technologies is enough; formations are left out of the loop because they have
// the stricter rule above.
bool qoTechHandler::hasTechCanUpgrade() const {
    for (Value entry : g_GameData["TechList"])
        if (!isFormation(entry) && canUpgrade(entry["TechId"].num())) return true;
    return hasTechFormationCanUpgrade();
}

void qoTechHandler::updateTechList(const Value& list) {
    // An answer without a list leaves the known one in place.
    if (!list.isList()) return;
    g_GameData.set("TechList", list);
    kRedPointHandler->refreshTech();
}

static RedPoint techsToRaise(ERedPointType::Tech, [] {
    return kTechHandler->hasTechCanUpgrade() && !qoFunHelper::isBuildingLockNoTip(EBuildingType::Tech);
});
