/*
 * Resolves a hero and a fashion into the name, figure and bonus that the windows show, falling
 * back to the hero's own look.
 */
#include "outfits.h"
#include "base/number.h"
#include "features/hero/qoHeroAvatar.h"
#include "rules/hero/fashion.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <cmath>

Outfit::Outfit(int hero, int fashion) : hero(hero), name(qoHeroTable[hero].name) {
    auto* record = qoFashionTable.find(fashion);
    // The defaults of the members then stand, with the hero's own name.
    if (!record) return;
    id = fashion;
    avatar = record->avatarId;
    item = record->itemTid;
    quality = record->quality;
    rate = record->attrRate;
    name = qoAvatarTable[avatar].name;
    description = record->description;
}

// Keeps two decimals at most: 0.0333 becomes 333, then "3.33%".
std::string percentText(double share) { return textOf(std::round(share * 10000) / 100) + "%"; }

std::string Outfit::bonus() const { return rate > 0 ? "攻击、防御、血量+" + percentText(rate) : "无属性加成"; }
std::string Outfit::fullName() const { return name.ends_with(qoHeroTable[hero].name) ? name : name + "-" + qoHeroTable[hero].name; }
void Outfit::dress(const Layout& ui) const { ui.get<qoHeroAvatar>("avatar")->refresh(hero, avatar); }
