// What the windows of heroes have in common.
#pragma once
#include "engine/Layout.h"
#include "rules/common/records.h"
#include "rules/hero/attributes.h"
#include <optional>

class qoItem;
struct qoFateRecord;
struct qoItemRecord;

// An entry of the player's heroes, its numbers held within what tables can answer. False for nobody and for an unknown template.
struct OwnHero {
    OwnHero() = default;
    explicit OwnHero(const Value& entry);
    explicit operator bool() const { return record().id; }
    const qoHeroRecord& record() const { return qoHeroTable[id]; }
    OwnHero again() const;  // as he is now
    int aptitude() const { return record().rarity + awake; }

    Value entry, info;                                                            // info: his HeroBaseInfo
    int id = 0, level = 0, exp = 0, star = 0, quality = 0, awake = 0, stage = 0;  // stage: of his training
};

int bounded(const Value& number, int most = 999);  // from 0
HeroAttributes getHeroAttributeTable(const Value& hero);

void setHeroName(Label& label, const Value& heroBaseInfo);
void showTags(const Layout& ui, const qoHeroRecord& hero, int aptitude);  // the images rarity, type and country
void showExp(Bar& bar, int exp, int need);
int playClickVoice(const qoHeroRecord& hero);  // the sound's id
void openComments(int hero);
std::string hallPicture(std::string_view part, int number);  // "moon", 2: that of Shu

void showAura(const Layout& ui, int hero);                // around the figure of an awakened one; 0 hides it
void showOnStand(const Layout& ui, const OwnHero& hero);  // as "hero", under his name; for nobody the sign "add"

// Strength, intelligence and stamina, a row each, and what they will become unless the top is reached.
using Triple = std::array<double, 3>;
void showRise(Rows& rows, std::string_view caption, const Triple& now, const std::optional<Triple>& next);
double toTenths(double growth);

std::string fateAmount(const qoFateRecord& fate);                                    // "物攻+20%"
const char* skillKind(int slot);                                                     // "主动技能"
void showFood(const Layout& row, const qoItemRecord& item, std::string_view worth);  // a pill or a dessert, grey when there is none
void showEmptySlot(qoItem& cell, int slot);                                          // the shadow of what belongs there

// What something costs, side by side around its place, with what the player has of it: <costs name="costs" at="370,170"/>.
struct Costs : Node {
    void show(const std::vector<Award>& price);
    bool leadsToSources = true;  // of what is touched; touch="tip" shows its tip instead
};
bool affords(const std::vector<Award>& price);  // else he learns where to get the first thing he lacks, or which money
