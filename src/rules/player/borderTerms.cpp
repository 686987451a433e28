/*
 * Holds what each frame asks for and measures a player's merits against it. termOf() finds the
 * term of a frame; isMet() lets reached() turn the term's kind into one number and compares this
 * with the count. Vip, level and the like are read straight from the merits, while heroes and
 * fashions are counted from the list of heroes.
 */
#include "borderTerms.h"
#include "rules/common/enums.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

// The rows are grouped by what they ask and not sorted by frame, so the search must go through
// them one by one. A frame has one row, as only the first would be found.
static constexpr BorderTerm terms[] = {
    {3, BorderTerm::Vip, 10},
    {2, BorderTerm::Vip, 13},
    {1, BorderTerm::Vip, 16},
    {5, BorderTerm::Wei, 15},
    {6, BorderTerm::Shu, 15},
    {7, BorderTerm::Wu, 15},
    {8, BorderTerm::Qun, 15},
    {11, BorderTerm::Level, 20},
    {12, BorderTerm::Level, 40},
    {13, BorderTerm::Level, 60},
    {14, BorderTerm::Level, 80},
    {15, BorderTerm::Level, 100},
    {16, BorderTerm::NightmareChapters, 10},
    {17, BorderTerm::NightmareChapters, 20},
    {18, BorderTerm::NightmareChapters, 30},
    {19, BorderTerm::NightmareChapters, 40},
    {20, BorderTerm::Fashions, 5},
    {9, BorderTerm::Fashions, 10},
    {21, BorderTerm::Fashions, 15},
    {10, BorderTerm::Fashions, 20},
    {22, BorderTerm::Heroes, 20},
    {23, BorderTerm::Heroes, 40},
    {24, BorderTerm::Heroes, 60},
    {26, BorderTerm::Heroes, 80},
    {25, BorderTerm::Days, 100},
    {27, BorderTerm::Friends, 40},
    {28, BorderTerm::TowerLayers, 100},
};

// The pointer leads into the constant table and stays good for the whole run.
const BorderTerm* termOf(int border) {
    auto* term = std::ranges::find(terms, border, &BorderTerm::border);
    return term == std::end(terms) ? nullptr : term;
}

// The country comes from the hero's template, since the count looks up each TemplateId in the hero
// table; a match adds 1, anything else 0.
static int heroesOf(const Value& heroes, int country) {
    int count = 0;
    for (Value hero : heroes) count += qoHeroTable[hero["HeroBaseInfo"]["TemplateId"].num()].country == country;
    return count;
}

// Fashions are added up over all heroes: two heroes with 4 and 6 together reach the 10 that frame
// 9 asks for.
static int fashionsOf(const Value& heroes) {
    int count = 0;
    for (Value hero : heroes) count += hero["FashionList"].size();
    return count;
}

// A new kind of term needs its case here, or it falls through to 0 and no positive count is met.
static int reached(const Merits& merits, BorderTerm::Of what) {
    switch (what) {
    case BorderTerm::Vip: return merits.vip;
    case BorderTerm::Level: return merits.level;
    case BorderTerm::Wei: return heroesOf(merits.heroes, ECountryType::Wei);
    case BorderTerm::Shu: return heroesOf(merits.heroes, ECountryType::Shu);
    case BorderTerm::Wu: return heroesOf(merits.heroes, ECountryType::Wu);
    case BorderTerm::Qun: return heroesOf(merits.heroes, ECountryType::Qun);
    case BorderTerm::Heroes: return merits.heroes.size();
    case BorderTerm::Fashions: return fashionsOf(merits.heroes);
    case BorderTerm::NightmareChapters: return merits.nightmareChapters;
    case BorderTerm::Days: return merits.days;
    case BorderTerm::Friends: return merits.friends;
    case BorderTerm::TowerLayers: return merits.towerLayers;
    }
    return 0;
}

// The count itself is enough: vip 10 meets a term of 10.
bool isMet(const BorderTerm& term, const Merits& merits) { return reached(merits, term.of) >= term.count; }
