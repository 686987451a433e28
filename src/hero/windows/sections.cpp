/*
 * Sorts the player's heroes and fragments into sections and fills the cards that show them.
 * heroesOf gathers the entries of a section and listOf narrows such a list by hero id. Both kinds
 * of card start from showLikeness and then add what is their own: level, power and state for a
 * hero, progress for fragments.
 */
#include "sections.h"
#include "hero/qoHeroFragHandler.h"
#include "hero/qoHeroHandler.h"
#include "lineup/qoFormation.h"
#include "ui/effects.h"
#include "ui/qoIconHelper.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

static std::vector<Value> entriesOf(EHeroTabType section) {
    switch (section) {
    case EHeroTabType::Battle: return kHeroHandler->getWorkHeros();
    case EHeroTabType::Entourage: return kHeroHandler->getEntourageHeros();
    case EHeroTabType::UnUse: return kHeroHandler->getNoUseHeros();
    // Whatever is not one of the three hero sections gets fragments, so a new section needs its
    // own case above.
    default: return kHeroFragHandler->getSortedHeroFragsByType();
    }
}

Value heroesOf(EHeroTabType section) {
    Value list = Value::list();
    for (auto& entry : entriesOf(section)) list.add(entry);
    return list;
}

// An owned hero keeps its id inside HeroBaseInfo, while a fragment entry has it at the top; this
// reads both, so lists of either kind can go through listOf.
int templateOf(const Value& entry) { return (entry["HeroBaseInfo"] ? entry["HeroBaseInfo"] : entry)["TemplateId"].num(); }

bool isNewHero(int hero) { return kHeroHandler->isNewHero.contains(hero); }

// Builds a new list in the same order and leaves the given one alone; keep is asked with the
// hero's template id, not with the entry.
Value listOf(const Value& entries, const Function<bool(int)>& keep) {
    Value kept = Value::list();
    for (Value entry : entries)
        if (keep(templateOf(entry))) kept.add(entry);
    return kept;
}

// ---- Cards

static void showLikeness(const Layout& card, const Value& info, int aptitude) {
    int id = info["TemplateId"].num();
    card.button("btnTouch")->show(hallPicture("card", heroName(info).color));
    card.image("portrait")->show(qoIconHelper::getHeroCardIconPath(id, info["AvatarId"].num()));
    card.get<Stars>("stars")->show(info["Star"].num(), 5, info["AwakeLevel"].num() > 0);
    showTags(card, qoHeroTable[id], aptitude);
    setHeroName(*card.label("name"), info);
}

static const char* stateOf(int hero, EHeroTabType section) {
    // A hero in cells 9 to 11 of the line-up counts as a partner and gets the support picture.
    if (section == EHeroTabType::Battle) return kFormation->isPartner(hero) ? "support" : "fighting";
    if (section == EHeroTabType::Entourage) return "bench";
    return isNewHero(hero) ? "new" : "unuse";
}

void showHeroCard(const Layout& card, const OwnHero& hero, EHeroTabType section) {
    showLikeness(card, hero.info, hero.aptitude());
    card.digits("level")->show(hero.level);
    card.digits("power")->show(hero.info["FV"].num());
    card.image("state")->show(fmt::format("image/hero/hero_{}.png", stateOf(hero.id, section)));
}

void showFragCard(const Layout& card, const Value& fragments) {
    auto& hero = qoHeroTable[templateOf(fragments)];
    // At least 1, because the bar below divides by it.
    int count = fragments["Count"].num(), needed = std::max(kHeroFragHandler->getHeroComposeNeeds(hero.id).needFrag, 1);
    // There is no owned hero to show yet, so the likeness comes from the table's own quality and
    // star.
    showLikeness(card, {{"TemplateId", hero.id}, {"Quality", hero.quality}, {"Star", hero.star}}, hero.rarity);
    card.digits("count")->show(fmt::format("{}/{}", count, needed));
    // Rounded up to whole percents and held at 99: 30 of 80 is 37.5, shown as 0.38, while 80 of 80
    // stays at 0.99. That the hero can be composed is told by the node below, not by a full bar.
    card.bar("bar")->show(std::min(std::ceil(100.0 * count / needed), 99.0) / 100);
    card.node("compose")->visible = count >= needed;
}
