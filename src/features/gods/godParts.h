// What the windows of the god weapons show alike, each in the controls of its own layout.
#pragma once
#include "client/ui/qoBaseWnd.h"
#include "rules/gods/godRules.h"

namespace godParts {

Value godInfo();  // of the snapshot

void showGod(const Layout& ui, int god);  // name, type, description
void showStar(Image& badge, int star);
void showSkill(const Layout& ui, int skill, int level);  // skill, and level on its levelBadge; grey at level 0

void showPrice(const Layout& ui, const godRules::Price& price);       // stones, stonesOwned, gold, goldNeeded
bool leadToWhatLacks(qoBaseWnd& from, const godRules::Price& price);  // false when he has it all

}
