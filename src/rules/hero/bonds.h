// Fates, which raise an attribute while certain heroes are owned or a certain equipment is worn; the slots for partners; and
// the desserts that heroes like.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include <string>

struct qoFateRecord {
    int id = 0, templateId = 0;  // of the hero who has it
    std::string fateName;
    int fateType = 0, unlockLvl = 0, changeGold = 0;  // EFateType::Hero, or the kind of equipment
    std::vector<int> fateCondition;
    EAttrType fateAttr;
    double growthPercent = 0, growthValue = 0;
};
class FateTable {  // over the files of heroes and of equipment
public:
    const qoFateRecord* getRecord(int id) const;
    std::vector<const qoFateRecord*> getRecordTemplateId(int hero) const;
    std::vector<const qoFateRecord*> getHeroFateRecord(int hero, int type) const;  // in the order in which they open
    bool isFateItem(int hero, int item) const;                                     // one of his fates asks for this equipment
    std::string getFateName(int id) const;                                         // the heroes whose fate this hero or equipment completes
};
extern const FateTable qoFateTable;

struct qoHeroServantRecord {
    struct Slot {
        EAttrType attrType;
        int attrLevel = 0;
        double percent = 0;
        int heroId = 0;
        double specialPercent = 0;
    };
    int id = 0;
    Slot slots[3];
};
extern Table<qoHeroServantRecord> qoHeroServantTable;

struct qoHeroSatisfyRecord {
    int heroType = 0;
    std::vector<int> dessertList;
};
extern Table<qoHeroSatisfyRecord> qoHeroSatisfyTable;
std::vector<int> plainDesserts(int heroType);  // those that nobody studies with, so they can all be given at one tap
