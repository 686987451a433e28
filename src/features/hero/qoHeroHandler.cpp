/*
 * Answers questions about the player's heroes from heroRoster, which keys the entries by template
 * id. Sorted lists are built in two steps: heroesWhere filters the roster, then highestFirst sorts
 * the result by a rank. The small helpers define who serves as a partner and who is idle, and the
 * lists and the partner check share them. updateHeroList replaces the whole list and tells
 * listeners. Comments on a hero are kept apart, in heroCommentList.
 */
#include "qoHeroHandler.h"
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "features/lineup/qoFormation.h"
#include "rules/hero/attributes.h"
#include "rules/hero/bonds.h"
#include "rules/hero/growth.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <set>
#include <tuple>

Handler<qoHeroHandler> kHeroHandler;
Roster heroRoster{
    "Hero", "HeroList", [](const Value& hero) { return hero["HeroBaseInfo"]["TemplateId"]; }, Event_Update_Hero, ERedPointType::Formation};

static bool serves(const Value& hero) { return hero["PartnerInfo"]["MasterTid"].num() != 0; }
// Awakening adds to rarity, so rarity 3 with awake level 1 ranks equal to rarity 4.
static int aptitude(const Value& hero) { return qoHeroTable[heroIdOf(hero)].rarity + baseInfoOf(hero)["AwakeLevel"].num(); }
static int power(const Value& hero) { return baseInfoOf(hero)["FV"].num(); }
static int level(const Value& hero) { return baseInfoOf(hero)["Level"].num(); }
static bool isIdle(const Value& hero) { return !serves(hero) && !kFormation->isInFormation(heroIdOf(hero)); }

Value qoHeroHandler::getHeroByTemplateId(int hero) const { return heroRoster.find(hero); }
int qoHeroHandler::getHeroCount() const { return heroRoster.list().size(); }

int qoHeroHandler::getHeroLevel(int hero) const {
    Value entry = getHeroByTemplateId(hero);
    return entry ? level(entry) : 1;
}
int qoHeroHandler::getHeroAvatarId(int hero) const {
    Value entry = getHeroByTemplateId(hero);
    return entry ? baseInfoOf(entry)["AvatarId"].num() : 1;
}

Value qoHeroHandler::getHeroEquipByPos(int hero, EEquipType slot) const {
    return getHeroByTemplateId(hero)["EquipList"].find("EEquipType", slot);
}

template <class Test> static std::vector<Value> heroesWhere(Test test) {
    std::vector<Value> heroes;
    for (Value hero : heroRoster.list())
        if (test(hero)) heroes.push_back(hero);
    return heroes;
}
// Ranks that are tuples compare from left to right, so later fields only break ties; full ties
// keep the order they came in, since the sort is stable.
template <class Rank> static std::vector<Value> highestFirst(std::vector<Value> heroes, Rank rank) {
    std::stable_sort(heroes.begin(), heroes.end(), [&](auto& a, auto& b) { return rank(a) > rank(b); });
    return heroes;
}

std::vector<Value> qoHeroHandler::getHeroEquips(int hero) const {
    std::vector<Value> worn;
    for (Value equip : getHeroByTemplateId(hero)["EquipList"]) worn.push_back(equip);
    // The minus turns the descending sort round: slots 3, 1, 2 rank as -3, -1, -2 and come out as
    // 1, 2, 3.
    return highestFirst(worn, [](auto& equip) { return -equip["EEquipType"].num(); });
}

int qoHeroHandler::getEmboitement(int hero, const std::vector<int>& suit) const {
    int pieces = 0;
    // Each slot adds at most 1, however often its item stands in suit.
    for (int slot = EEquipType::Mount; slot <= EEquipType::Magic; slot++)
        pieces += std::ranges::count(suit, getHeroEquipByPos(hero, slot)["Equip"]["TemplateId"].num()) > 0;
    return pieces;
}

std::vector<Value> qoHeroHandler::getWorkHeros() const {
    auto heroes = heroesWhere([](auto& hero) { return kFormation->isInFormation(heroIdOf(hero)); });
    // true ranks above false, so those whom the formation doesn't hold as partners come first,
    // whatever their power.
    return highestFirst(heroes, [](auto& hero) { return std::tuple(!kFormation->isPartner(heroIdOf(hero)), power(hero), level(hero)); });
}
std::vector<Value> qoHeroHandler::getEntourageHeros() const {
    return highestFirst(heroesWhere(serves), [](auto& hero) { return std::tuple(aptitude(hero), power(hero), level(hero)); });
}
std::vector<Value> qoHeroHandler::getNoUseHeros() const {
    return highestFirst(heroesWhere(isIdle), [](auto& hero) { return std::tuple(aptitude(hero), power(hero), level(hero)); });
}
std::vector<Value> qoHeroHandler::getSortedHeros() const {
    auto heroes = heroesWhere([](auto& hero) { return !serves(hero); });
    return highestFirst(heroes, [](auto& hero) { return std::tuple(power(hero), baseInfoOf(hero)["Quality"].num(), level(hero)); });
}
std::vector<Value> qoHeroHandler::getHeroByTabType(EHeroTab tab) const {
    return heroesWhere([&](auto& hero) {
        // A tab's value is one above the hero type it shows; a tab below All gets an empty list.
        return tab == EHeroTab::All || (tab > EHeroTab::All && qoHeroTable.getHeroType(heroIdOf(hero)) == tab - 1);
    });
}
bool qoHeroHandler::isEntourage(int hero) const { return serves(getHeroByTemplateId(hero)); }

// A list asks this for each of its heroes, so it looks for one who would do and doesn't sort them all.
bool qoHeroHandler::getHeroCanParner(const Value& hero, int slot) const {
    auto* slots = qoHeroServantTable.find(heroIdOf(hero));
    if (!slots || slot < 1 || slot > 3 || serves(hero)) return false;
    int partner = hero["PartnerInfo"]["PartnerList"][slot - 1].num();
    // The level is checked for an empty slot only; a filled one goes straight to the comparison of
    // power.
    if (!partner && level(hero) < slots->slots[slot - 1].attrLevel) return false;
    // A replacement must be stronger by at least 1: against a partner of power 5000 it needs 5001,
    // while for an empty slot 0 is enough.
    int least = partner ? power(getHeroByTemplateId(partner)) + 1 : 0;
    for (Value other : heroRoster.list())
        if (power(other) >= least && isIdle(other)) return true;
    return false;
}

int qoHeroHandler::getHasCountryNum(int country) const {
    return int(heroesWhere([&](auto& hero) {
                   auto& kind = qoHeroTable[heroIdOf(hero)];
                   return kind.heroBookShow && kind.country == country;
               }).size());
}

std::vector<int> qoHeroHandler::getExitFasionList(std::vector<int> fashions) const {
    std::set<int> owned;
    for (Value hero : heroRoster.list())
        for (Value fashion : hero["FashionList"]) owned.insert(fashion.num());
    // The list that came in is filtered, rather than the set returned, so the caller's order is
    // kept.
    std::erase_if(fashions, [&](int fashion) { return !owned.count(fashion); });
    return fashions;
}

void qoHeroHandler::updateHeroList(const Value& list) {
    if (!list.isList()) return;
    g_GameData.set("HeroList", list);
    // Sent after the list is stored, so listeners read the new one.
    sendEvent(Event_Update_Hero);
}

// The first three are the best ones; the newest follows them, and of more than fifty the last goes.
void qoHeroHandler::addHeroCommentToList(const Value& comment) {
    constexpr int best = 3, most = 50;
    Value list = Value::list();
    int place = 0;
    for (Value old : heroCommentList) {
        // With a, b, c, d, e the new comment lands before d: a, b, c, new, d, e.
        if (place++ == best) list.add(comment);
        // The bound is the larger of 50 and the old length: 10 old ones become 11, 50 stay 50 and
        // lose their last, 60 stay 60.
        if (list.size() < std::max(most, heroCommentList.size())) list.add(old);
    }
    // With three or fewer the loop never meets a fourth comment, so the new one is still to be
    // added.
    if (place <= best) list.add(comment);
    heroCommentList = list;
}

std::array<double, 3> getHeroGrow(const Value& info, int star, int quality) {
    auto* hero = qoHeroTable.find(info["TemplateId"].num());
    if (!hero) echo("getHeroGrow hero template id: " + info["TemplateId"].text());
    return hero ? growthOf(*hero, {.quality = quality, .star = star, .awake = info["AwakeLevel"].num() > 0}) : std::array<double, 3>();
}

HeroName heroName(const Value& info) {
    // A step of 0 leaves the name bare; a step of 2 appends +2.
    auto [color, step] = qoHeroQualityTable.exchangeHeroQuality(info["Quality"].num());
    std::string text = (info["AwakeLevel"].num() > 0 ? "真·" : "") + qoHeroTable[info["TemplateId"].num()].name;
    return {step ? text + "+" + std::to_string(step) : text, color};
}
