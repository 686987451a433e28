// What the legion's windows show alike, and what lists elsewhere show of legions: levels, offices, lines of logs.
// Those that take a layout fill its controls of the names given.
#pragma once
#include "engine/Layout.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

struct qoLegionTechRecord;

namespace qoLegionHelp {
void setLegionLvTexture(Image& image, int level);
void setOfficeTexture(Image& image, ELegionOffice office);

void showLegion(const Layout& ui, const Value& baseInfo);                          // badge, name, level
void showProgress(const Layout& ui, const std::string& bar, int value, int most);  // that bar, and its label <bar>Text
void showLegionExp(const Layout& ui);                                              // of the player's own: exp
void showAwards(const Layout& ui, const std::vector<Award>& awards);               // award1, award2 ...: as many as it has
std::string outOf(int some, int all);                                              // "2/3"

int getLegionMaxExp(int level);
std::vector<const qoLegionTechRecord*> getLegionDonateList();  // those with levels, as they open
struct DonateType {
    std::string picture, text;
};
DonateType getDonateType(ELegionTechType tech);

std::string getLogDesc(const Value& entry);
std::string getBlessLogDesc(const Value& entry);
std::string getPartyLogDesc(const Value& entry);
std::string getLogTime(const Value& entry);  // "2024-01-31 09:05"

struct Limit {  // the value is held within its ends
    std::string text;
    int value;
};
Limit getLimitedLevel(int level);
Limit getLimitedType(int index);  // 1 anybody, 2 by application
}
