/*
 * Collects the entries of a section, from the hero handler or the fragment handler, and draws the
 * card for one of them. templateOf evens out the two shapes of entry, so listOf can filter either
 * kind. Both cards begin with showLikeness for portrait, stars, tags and name; the hero card then
 * adds level, power and duty, the fragment card its count and progress.
 */
#include "sections.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/lineup/qoFormation.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

static std::vector<Value> entriesOf(EHeroTabType section) {
    switch (section) {
    case EHeroTabType::Battle: return kHeroHandler->getWorkHeros();
    case EHeroTabType::Entourage: return kHeroHandler->getEntourageHeros();
    case EHeroTabType::UnUse: return kHeroHandler->getNoUseHeros();
    // Any section not named above lands here and yields fragments, not heroes.
    default: return kHeroFragHandler->getSortedHeroFragsByType();
    }
}

Value heroesOf(EHeroTabType section) {
    Value list = Value::list();
    for (auto& entry : entriesOf(section)) list.add(entry);
    return list;
}

// A hero entry keeps its template under HeroBaseInfo, a fragment entry at its top level.
int templateOf(const Value& entry) { return (entry["HeroBaseInfo"] ? entry["HeroBaseInfo"] : entry)["TemplateId"].num(); }

bool isNewHero(int hero) { return kHeroHandler->isNewHero.contains(hero); }

// The test is given the template id, not the entry. The order of the entries is kept, and the list
// passed in stays unchanged.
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

// The order decides when several hold: partner goes before working, and that before entourage. A
// hero with no duty gets an empty path.
const char* dutyBadgeOf(int hero) {
    if (kFormation->isPartner(hero)) return "image/hero/hero_support.png";
    if (kFormation->isWorking(hero)) return "image/hero/hero_fighting.png";
    return kHeroHandler->isEntourage(hero) ? "image/hero/hero_bench.png" : "";
}

void showHeroCard(const Layout& card, const OwnHero& hero, EHeroTabType section) {
    showLikeness(card, hero.info, hero.aptitude());
    card.digits("level")->show(hero.level);
    card.digits("power")->show(hero.info["FV"].num());
    const char* idle = isNewHero(hero.id) ? "image/hero/hero_new.png" : "image/hero/hero_unuse.png";
    card.image("state")->show(section == EHeroTabType::UnUse ? idle : dutyBadgeOf(hero.id));
}

void showFragCard(const Layout& card, const Value& fragments) {
    auto& hero = qoHeroTable[templateOf(fragments)];
    // At least 1, because the count is divided by it below.
    int count = fragments["Count"].num(), needed = std::max(kHeroFragHandler->getHeroComposeNeeds(hero.id).needFrag, 1);
    // There is no owned hero to draw, so the fields that showLikeness needs are put together from
    // the table.
    showLikeness(card, {{"TemplateId", hero.id}, {"Quality", hero.quality}, {"Star", hero.star}}, hero.rarity);
    card.digits("count")->show(fmt::format("{}/{}", count, needed));
    // Rounded up to whole percents, so a single fragment already shows, and held at 99: 1 of 80
    // gives 0.02, 80 of 80 gives 0.99. That enough are there is told by the compose node.
    card.bar("bar")->show(std::min(std::ceil(100.0 * count / needed), 99.0) / 100);
    card.node("compose")->visible = count >= needed;
}
