/*
 * Tells how many fragments the player has and which pieces they can make. The fragments come from
 * a roster keyed by TemplateId, the price of a piece from the table of its quality. isComplete
 * joins the two, and both the notice and the search for a piece to compose rest on it.
 */
#include "qoEquipFragHandler.h"
#include "client/player/Roster.h"
#include "rules/bag/qoItemTable.h"
#include "rules/equip/qoEquipTables.h"
#include <algorithm>

Handler<qoEquipFragHandler> kEquipFragHandler;
static Roster fragments{"EquipFrag", "EquipFragList", [](const Value& frag) { return frag["TemplateId"]; }, Event_Update_FragEquip};

Value qoEquipFragHandler::getEquipFragData(int equip) const { return fragments.find(equip); }

qoEquipFragHandler::Needs qoEquipFragHandler::getEquipComposeNeeds(int equip) const {
    auto& needs = qoEquipQualityTable[qoItemTable[equip].quality];
    return {needs.composeFragNum, needs.composeGold};
}

bool qoEquipFragHandler::isComplete(const Value& frag) const {
    return frag["Count"].num() >= getEquipComposeNeeds(frag["TemplateId"].num()).frags;
}

std::vector<Value> qoEquipFragHandler::getFragListByType(EEquipTab tab) const {
    std::vector<Value> list;
    // Other tabs get an empty list, and so no notice either.
    if (tab != EEquipTab::All && tab != EEquipTab::Suipian) return list;
    for (Value frag : fragments.list())
        if (qoItemTable.find(frag["TemplateId"].num())) list.push_back(frag);
    std::stable_sort(list.begin(), list.end(), [](auto& a, auto& b) { return a["Count"].num() > b["Count"].num(); });
    return list;
}

bool qoEquipFragHandler::hasFragNotify(EEquipTab tab) const {
    return std::ranges::any_of(getFragListByType(tab), [this](auto& frag) { return isComplete(frag); });
}

int qoEquipFragHandler::getEquipFragCanComposeId() const {
    for (Value frag : fragments.list())
        if (int id = frag["TemplateId"].num(); qoItemTable.isEquip(id) && isComplete(frag)) return id;
    return 0;
}
