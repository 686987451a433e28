// What heroes are worth. Growth alone is in the tables; each feature adds its own part:
//
//   static Strength tech([](Player& player, const Value& hero, Bonus& bonus) { bonus.add({EAttrType::HP, EAttrAdditionType::Fixed, 500}); });
//
// When something of a player has changed, the attributes and fight values of his heroes are worked out anew.
#pragma once
#include "rules/common/enums.h"
#include "rules/hero/attributes.h"
#include "server/host/Answer.h"
#include "server/people/Presence.h"

namespace server {

struct Bonus {                          // by EAttrType
    HeroAttributes points{}, shares{};  // a share of 0.2 makes it a fifth more
    void add(const Attr& attr) { (attr.addition == EAttrAdditionType::Percent ? shares : points).at(attr.type) += attr.value; }
    void add(int type, double value) { points.at(type) += value; }
};

struct Strength : Listed<Strength> {
    // `needs`: what counts away counts at home too
    explicit Strength(void (*add)(Player& player, const Value& hero, Bonus& bonus), Presence needs = Presence::Away)
        : add(add), needs(needs) {}
    void (*const add)(Player&, const Value&, Bonus&);
    const Presence needs;
};
HeroAttributes powerOf(Player& player, const Value& hero, Presence presence);  // his entry holds the one at home
int worthOf(const HeroAttributes& power, const Value& skills);                 // a hero's fight value, whoever leads him

inline Value infoOf(const Value& hero) { return hero["HeroBaseInfo"]; }
inline const qoHeroRecord& kindOf(const Value& hero) { return qoHeroTable[infoOf(hero)["TemplateId"].num()]; }
inline Value attrEntry(int type, int value) { return Value::list({type, EAttrAdditionType::Fixed, value}); }

constexpr int firstHero = 4018;  // whom every player has from the start
bool owns(const Player& player, int hero);
Value newHero(int templateId);                                     // his entry, with nothing learnt and nothing worn
void unlockSkills(const Value& hero);                              // those that his quality allows
int addHeroExp(Player& player, Value hero, int exp);               // up to the player's level; the levels that he rose
void lightSoul(Player& player, int hall, int position, int soul);  // refuses one that is lit already
Value templeBuffs(Player& player);                                 // the ids of those that its rooms give to all who fight
void releasePartner(Player& player, int partner);
HeroAttributes formationBonus(Player& player);  // what the line-up's shape and its partners give to each who fights
void weighFormation(Player& player);            // after its heroes

// What is paid for a hero is remembered, for the day when he starts again. Some of it he can pass on to another hero.
enum class Growth { Learnt, Inborn };
void spendOn(Player& player, const Value& hero, Growth kind, const std::vector<Award>& prices);
void countAsSpentOn(Player& player, const Value& hero, Growth kind, const std::vector<Award>& prices);  // without paying them

}
