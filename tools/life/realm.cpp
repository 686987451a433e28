// What strengthens all his heroes: the god weapon, technology, the soul hall and the temple.
#include "Life.h"
#include "rules/bag/qoItemTable.h"
#include "rules/gods/godRules.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/hero/souls.h"
#include "rules/tech/qoTechTable.h"
#include "rules/temple/qoTempleTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include <algorithm>

namespace life {

// Raises the level first, then the star, then the skills, since the level limits the skills and
// the star sets how many of them there are to raise.
static void growGod(Life& life) {
    using namespace godRules;
    // A function rather than a copy, so that every use reads the state after the latest upgrade.
    // The loop over the skills would otherwise keep seeing the old level.
    auto god = [&] { return life.line.known["GodInfo"]; };
    auto isThere = [&](auto* stone) { return life.line.count({Type::Item, stone->id}) > 0; };
    if (god()["Level"].num() < getGodMaxLevel(life.line.level()) && std::ranges::any_of(qoItemTable.getGodLevelUpItems(), isThere))
        life.line.ask(MSG_ID::WS_God_FastUpgrade_Req);
    if (int star = god()["Star"].num(); star < getGodMaxStar() && life.has({starPrice(star).stones}) && life.has({starPrice(star).gold}))
        life.line.ask(MSG_ID::WS_God_UpgradeStar_Req);
    // The index moves on only when a skill is at its maximum or the god's level is too low for its
    // next step; until then the same skill is raised again. Missing stones or a refusal end the
    // whole round, so later skills wait for earlier ones.
    for (int index = 1; index <= god()["Star"].num();) {
        int level = god()["SkillList"].find("Index", index)["Level"].num();
        if (level >= getGodMaxSkillLevel() || god()["Level"].num() < getSkillUpNeedLv(level + 1)) index++;
        else if (!life.has({skillPrice(level).stones}) || !life.line.ask(MSG_ID::WS_God_UpgradeSkill_Req, {{"Index", index}})) return;
    }
}

// Scouting first, for it opens the world. He keeps food for the map and the maze.
static void research(Life& life) {
    constexpr int KeptFood = 300'000;
    std::vector<const qoTechRecord*> techs{&qoTechTable[SCOUTING_TECH]};
    for (auto& tech : qoTechTable)
        if (tech.id != SCOUTING_TECH) techs.push_back(&tech);
    for (auto* tech : techs) {
        int level = life.line.known["TechList"].find("TechId", tech->id)["Level"].num();
        // The reserve must remain after paying: a cost of 50,000 needs 350,000 food. Each
        // technology is asked for once per round.
        if (level < tech->maxLvl && life.line.level() >= tech->needLevel(level) &&
            life.line.count({Type::Food}) >= tech->getTechUpgradeCost(level) + KeptFood)
            life.line.ask(MSG_ID::WS_Tech_FastUpgrade_Req, {{"TechId", tech->id}});
    }
}

// All souls of one place in the lead's hall.
static void lightSouls(Life& life) {
    for (auto& hall : qoHeroSoulHallTable)
        for (int position = 1; position <= int(std::size(hall.heroId)); position++) {
            // Positions count from 1. The search goes on until it meets the first hero of the
            // team, and ends after that one place.
            if (qoHeroSoulHallTable.getHeroID(hall.id, position) != life.team[0]) continue;
            Value lit =
                life.line.known["HeroSoulHallInfo"]["HeroSoulHallList"].find("HallId", hall.id)["HeroSoulList"].find("Position", position);
            // A soul needs both its own level and that of the hall, hence the larger of the two.
            // canSpare is asked anew for each soul.
            for (auto& soul : qoHeroSoulTable)
                if (life.line.level() >= std::max(soul.openLevel, hall.openLevel) && !lit["SoulList"].find("HeroSoulId", soul.id) &&
                    life.canSpare(soul.price))
                    life.line.ask(MSG_ID::WS_HeroSoul_Buy_Req, {{"HallId", hall.id}, {"Position", position}, {"HeroSoulId", soul.id}});
            return;
        }
}

static void sacrifice(Life& life, int hero) {
    constexpr int Plenty = 100;
    auto& kind = qoHeroTable[hero];
    // Only heroes of at least rarity S with all their stars give up fragments, as the others still
    // need them to rise.
    if (kind.rarity < ERarityType::S || baseOf(life.line.hero(hero))["Star"].num() < MAX_HERO_STAR) return;
    if (life.line.known["TempleInfo"].find("RoomType", kind.heroType)["Level"].num() >= qoTempleTable.maxLevel()) return;
    // As many as both fragments and souls allow: 30 fragments, 100 souls and a cost of 5 give 20.
    // At 0 nothing is sent.
    int count = std::min(life.line.count({Type::HeroFrag, hero}), life.line.count({Type::Soul}) / templeCost());
    if (count)
        life.line.ask(
            MSG_ID::WS_Temple_Upgrade_Req, {{"RoomType", kind.heroType}, {"FragList", Value::list({Value::list({hero, count})})}});
    life.has({{Type::HeroFrag, hero, Plenty}, {Type::Soul, 0, Plenty * templeCost()}});
}

// Needs a team with at least one hero, whose type decides who sacrifices: the lead himself and
// those who share his temple room. Research waits for unhurried days.
void growRealm(Life& life) {
    if (life.isOpen(EFuncType::God)) growGod(life);
    if (life.unhurried && life.isOpen(EFuncType::Tech)) research(life);
    lightSouls(life);
    for (int hero : life.team)
        if (qoHeroTable[hero].heroType == qoHeroTable[life.team[0]].heroType) sacrifice(life, hero);
}

}
