// What the player has studied, and whether he could study more.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <vector>

class qoTechHandler {
public:
    Value getStudyedTech(int tech) const;     // {TechId, Level}; none before he has reached its level
    int getStudyedTechLevel(int tech) const;  // whatever his own level
    bool isVisible(int tech) const { return getStudyedTechLevel(tech) > 0; }
    std::vector<Value> sortFormationList() const;  // the studied formations, the highest first

    // Places for partners, which technology opens
    int getParterTechLevelByPos(EParterAttrType position) const;
    int getParterTechOpenLevel(EParterAttrType position) const;  // the player's level for it
    bool parterEnableByPos(EParterAttrType position) const;

    bool canUpgrade(int tech) const;          // his level allows it, and his food
    bool hasTechFormationCanUpgrade() const;  // all shapes that he has raised could rise again
    bool hasTechCanUpgrade() const;
    void updateTechList(const Value& list);
};
extern Handler<qoTechHandler> kTechHandler;
