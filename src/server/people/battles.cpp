/*
 * Builds the waves of a battle and the signed order that holds them. Foes made from a template go
 * through powerOf and foeEntry into a wave; a player's heroes go through waveOf, either from his
 * line-up or from his reserves. Both end in the same hero entries, so battle can set any wave
 * against any other. Changes to a wave, such as scale makes, belong before battle, because the
 * signature is taken over the finished order.
 */
#include "battles.h"
#include "rules/common/constants.h"
#include "rules/hero/fashion.h"
#include "rules/hero/growth.h"
#include "rules/protocol/signature.h"
#include "server/heroes/heroes.h"
#include <algorithm>
#include <cmath>

namespace server {

static Value entry(const Value& info, const Value& attrs, const Value& skills) {
    return {{"HeroBaseInfo", info}, {"HeroAttr", attrs}, {"SkillList", skills}};
}

// ---- Those whom nobody plays

double strengthFor(double power) { return power > 1 ? std::pow(power, 1.4) : power; }

HeroAttributes powerOf(const Foe& foe) {
    auto& kind = qoHeroTable[foe.templateId];
    auto power = attributesOf(kind, gradeAt(kind, foe.level), foe.bonus.points, foe.bonus.shares);
    // Strength touches just the types from Force to MagicDefend, and does so after the bonus is
    // in, so what he wears is multiplied too. Later types keep the worth of his level.
    for (int type = EAttrType::Force; type <= EAttrType::MagicDefend; type++) power[type] *= foe.strength;
    return power;
}

static Value skillsOf(const Foe& foe) {
    auto& kind = qoHeroTable[foe.templateId];
    int quality = gradeAt(kind, foe.level).quality;
    Value skills = Value::list();
    // A skill that his quality has not opened yet stays in the list at level 0: if it needs
    // quality 3, a foe of level 40 has it at 0 with quality 2 and at 40 with quality 3. Slots
    // without a skill are left out.
    for (int slot = 0; slot < 5; slot++)
        if (kind.skillId[slot] > 0)
            skills.add({{"SkillId", kind.skillId[slot]}, {"Level", quality >= kind.skillLvl[slot] ? foe.level : 0}});
    return skills;
}

int worthOf(const Foe& foe) { return worthOf(powerOf(foe), skillsOf(foe)); }

static Value foeEntry(const Foe& foe) {
    auto& kind = qoHeroTable[foe.templateId];
    HeroGrade grade = gradeAt(kind, foe.level);
    auto power = powerOf(foe);
    Value attrs = Value::list();
    for (int type = EAttrType::Force; type <= EAttrType::MaxNum; type++) attrs.add(attrEntry(type, int(power[type])));
    return entry(
        {{"TemplateId", kind.id},
         {"AvatarId", kind.avatarId},
         {"Index", foe.cell},
         {"Level", foe.level},
         {"Quality", grade.quality},
         {"Star", grade.star},
         {"Boss", int(foe.boss)},
         {"AwakeLevel", 0},
         {"KnowledgeExp", foe.initiative}},
        attrs, skillsOf(foe));
}

void scale(Value hero, int fromAttr, int toAttr, double factor) {
    Value attrs = Value::list();
    // Both ends of the range are included. The first field of an attribute is its type, the third
    // its value. Fractions are cut off, so 105 times 1.5 gives 157, and scaling twice may lose a
    // little more than scaling once by the product.
    for (Value attr : hero["HeroAttr"])
        attrs.add(attrEntry(attr[0].num(), int(attr[2].real() * (attr[0].num() >= fromAttr && attr[0].num() <= toAttr ? factor : 1))));
    hero.set("HeroAttr", attrs);
}

Value wave(const std::vector<Foe>& foes) {
    Value heroes = Value::list();
    for (auto& foe : foes) heroes.add(foeEntry(foe));
    return {{"HeroList", heroes}};
}

// ---- Players

static constexpr int GridCells = 9;

static int bestFashionOf(const Value& hero) {  // of those that he owns, worn or not; 0 without one
    int best = 0;
    // The first fashion is taken without a comparison, as there is no best one to look up yet. On
    // equal rates the earlier one stays.
    for (Value fashion : hero["FashionList"])
        if (!best || qoFashionTable[fashion.num()].attrRate > qoFashionTable[best].attrRate) best = fashion.num();
    return best;
}

// cells lists template ids from the first cell to the ninth, 0 for an empty one. Cells are
// numbered from 1 but the list from 0. A hero whom the player doesn't own is passed over without a
// refusal, and one hero is enough for a wave.
static Value waveOf(Player& player, const Value& cells, Presence presence = Presence::AtHome) {
    Value heroes = Value::list();
    HeroAttributes bonus = formationBonus(player);
    for (int cell = 1; cell <= GridCells; cell++) {
        int id = cells[cell - 1].num();
        if (!owns(player, id)) continue;
        Value hero = player.hero(id), info = infoOf(hero), skills = Value::list();
        Value shown = {{"Index", cell}, {"Boss", 0}, {"FashionMaxRateId", bestFashionOf(hero)}};
        for (auto* field : {"TemplateId", "AvatarId", "Level", "Quality", "Star", "AwakeLevel", "KnowledgeExp"})
            shown.set(field, info[field]);
        for (Value skill : hero["SkillList"])
            if (skill["SkillId"].num() > 0) skills.add({{"SkillId", skill["SkillId"]}, {"Level", skill["Level"]}});
        Value attrs = Value::list();
        HeroAttributes power = powerOf(player, hero, presence);
        // His own power is rounded down and the bonus of the formation up, each by itself: 100.7
        // and 10.2 make 100 + 11 = 111.
        for (int type = EAttrType::Force; type <= EAttrType::MaxNum; type++)
            attrs.add(attrEntry(type, int(power[type]) + int(std::ceil(bonus[type]))));
        heroes.add(entry(shown, attrs, skills));
    }
    if (!heroes.size()) refuse(EErrorCode::ConditionNotMet);
    Value all = {{"HeroList", heroes}, {"BuffList", templeBuffs(player)}}, god = player.show("GodInfo");
    if (god["GodId"].num() > 0)
        all.set("BattleGod",
                {{"GodId", god["GodId"]},
                 {"Level", god["Level"]},
                 {"Star", god["Star"]},
                 {"Energy", god["Energy"]},
                 {"Power", god["Power"]},
                 {"SkillList", god["SkillList"]}});
    describeLineup(player, all, presence);
    return all;
}

Value lineup(Player& player, Presence presence) { return waveOf(player, player.show("Formation")["Layout"], presence); }

// They step into the places of the line-up.
std::vector<Value> reserves(Player& player, int waves) {
    Value layout = player.show("Formation")["Layout"];
    std::vector<Value> bench, all;
    for (Value hero : player.data["HeroList"]) bench.push_back(infoOf(hero));
    // Whoever stands in the line-up leaves the bench, so no hero fights in both.
    for (int cell = 0; cell < GridCells; cell++)
        std::erase_if(bench, [&](const Value& hero) { return hero["TemplateId"].num() == layout[cell].num(); });
    std::ranges::stable_sort(bench, std::greater(), [](const Value& hero) { return hero["FV"].num(); });
    // Each turn fills the occupied cells of the line-up with the next best heroes: 5 cells and a
    // bench of 8 give a wave of 5 and one of 3, even if three waves were asked for. With an empty
    // line-up nobody would be placed, and waveOf ends the loop by refusing.
    for (auto next = bench.begin(); next != bench.end() && int(all.size()) < waves;) {
        Value cells = Value::list();
        for (int cell = 0; cell < GridCells; cell++)
            cells.add(layout[cell].num() && next != bench.end() ? (*next++)["TemplateId"].num() : 0);
        all.push_back(waveOf(player, cells));
    }
    return all;
}

Value battle(Player& player, const std::vector<Value>& own, const std::vector<Value>& foes, const Value& enemy) {
    // Set before the fields of BaseInfo, so one of the same name there would replace it.
    Value self = {{"FV", player.own("Formation")["FV"].num()}};
    for (auto [name, value] : player.data["BaseInfo"].fields()) self.set(name, value);
    Value order = {{"RandomSeed", roll(1, 999999999)},    {"MaxRound", MAX_FIGHT_ROUND},
                   {"SelfBaseInfo", Value::list({self})}, {"EnemyBaseInfo", enemy ? Value::list({enemy}) : Value::list()},
                   {"SelfFormation", Value::list()},      {"EnemyFormation", Value::list()}};
    for (auto& wave : own) order["SelfFormation"].add(wave);
    for (auto& wave : foes) order["EnemyFormation"].add(wave);
    // Comes last, after all the waves are in; a field changed later would no longer match the
    // signature.
    order.set("Sign", fightReqAckSign(order));
    return order;
}

}
