/*
 * Answers questions about fates from two files that share one layout, then defines the tables of
 * partners and of liked desserts. FateTable has no data of its own: its methods search the two
 * file-local tables, heroes first, and the pointers they return lead into these.
 */
#include "bonds.h"
#include "growth.h"
#include "qoHeroTable.h"
#include "rules/common/Cells.h"
#include "rules/common/enums.h"
#include <algorithm>

static void fill(Cells& c, qoFateRecord& r) {
    c >> r.id >> r.templateId >> r.fateName >> r.fateType >> r.unlockLvl >> r.changeGold >> r.fateCondition >> r.fateAttr >>
        r.growthPercent >> r.growthValue;
}
static Table<qoFateRecord> ofHeroes("config/fateHero", fill), ofEquipment("config/fateEquip", fill);
constinit const FateTable qoFateTable;

template <class Visit> static void eachFate(Visit visit) {
    for (auto* table : {&ofHeroes, &ofEquipment})
        for (auto& fate : *table) visit(fate);
}

// An id that is in both files gives the row of the heroes' file.
const qoFateRecord* FateTable::getRecord(int id) const {
    auto* fate = ofHeroes.find(id);
    return fate ? fate : ofEquipment.find(id);
}

std::vector<const qoFateRecord*> FateTable::getRecordTemplateId(int hero) const {
    std::vector<const qoFateRecord*> fates;
    eachFate([&](auto& fate) {
        if (fate.templateId == hero) fates.push_back(&fate);
    });
    return fates;
}

std::vector<const qoFateRecord*> FateTable::getHeroFateRecord(int hero, int type) const {
    auto fates = getRecordTemplateId(hero);
    std::erase_if(fates, [&](auto* fate) { return fate->fateType != type; });
    // Lower unlock levels come first. The ids are crossed over in the pairs, so at the same level
    // the higher id goes first.
    std::stable_sort(fates.begin(), fates.end(), [](auto* a, auto* b) {
        return std::pair(a->unlockLvl, b->id) < std::pair(b->unlockLvl, a->id);
    });
    return fates;
}

bool FateTable::isFateItem(int hero, int item) const {
    // Fates of type Hero are left out, because the numbers in their condition are heroes and could
    // equal an item's id.
    auto asksForIt = [&](auto* fate) { return fate->fateType != EFateType::Hero && std::ranges::count(fate->fateCondition, item); };
    return std::ranges::any_of(getRecordTemplateId(hero), asksForIt);
}

std::string FateTable::getFateName(int id) const {
    constexpr int most = 13;
    std::string names;
    int count = 0;
    // Goes from the condition back to the owner of the fate. Owners without a template are passed
    // over, and -1 finds nobody. A hero is named once for every match, so two of his fates can
    // name him twice.
    eachFate([&](auto& fate) {
        auto* hero = qoHeroTable.find(fate.templateId);
        if (!hero || id == -1) return;
        for (int needed : fate.fateCondition)
            if (needed == id && count++ < most) names += (count > 1 ? "," : "") + hero->name;
    });
    return !count ? "无" : count < most ? names : names + "......";
}

Table<qoHeroServantRecord> qoHeroServantTable("config/heroServant", [](Cells& c, qoHeroServantRecord& r) {
    c >> r.id;
    for (auto& slot : r.slots) c >> slot.attrType >> slot.attrLevel >> slot.percent >> slot.heroId >> slot.specialPercent;
});
Table<qoHeroSatisfyRecord> qoHeroSatisfyTable("config/heroSatisfy", [](Cells& c, qoHeroSatisfyRecord& r) {
    c >> r.heroType >> r.dessertList;
});

std::vector<int> plainDesserts(int heroType) {
    // A copy, so that the table keeps its full list. From desserts 1, 2 and 3, a lesson that takes
    // 2 leaves 1 and 3.
    std::vector<int> plain = qoHeroSatisfyTable[heroType].dessertList;
    for (auto& lesson : qoHeroKnowledgeTable)
        for (auto& part : lesson.item) std::erase(plain, part.id);
    return plain;
}
