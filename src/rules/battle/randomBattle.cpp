/*
 * Makes up whole battles from a seed. Units and weapons are drawn into formations, formations into
 * waves, and the waves of both sides go into the record of a CombatStart. One Random is handed
 * through all these steps, so the same seed and tables give the same battle. Adding, dropping or
 * moving a draw changes whatever is drawn after it.
 */
#include "randomBattle.h"
#include "qoBaseSkill.h"
#include "rules/hero/attributes.h"
#include <algorithm>

// A unit counts as playable if the skill of its first slot exists; the others are never drawn.
std::vector<int> unitsWithSkills() {
    std::vector<int> units;
    for (auto& hero : qoHeroTable)
        if (AnyUnit::isSkillExist(hero.skillId[0])) units.push_back(hero.id);
    return units;
}

// Gives 0 to n - 1 from two draws put together: 37 and 42 make 3742, which for n = 7 gives 4. n
// must be above 0.
static int below(Random& chance, int n) {  // one draw a statement: compilers differ in the order within one
    int high = chance.RandomRange() * 100;
    return (high + chance.RandomRange()) % n;
}

static Value hero(Random& chance, int unit, int cell, int level) {
    HeroGrade grade{.level = level, .quality = 1 + level / 5, .star = 1 + below(chance, 7), .awake = below(chance, 2) == 1};
    HeroAttributes power = attributesOf(qoHeroTable[unit], grade);
    Value attrs = Value::list(), skills = Value::list();
    for (int type = 1; type <= EAttrType::MaxNum; type++) attrs.add(Value::list({type, EAttrAdditionType::Fixed, power[type]}));
    // The level is drawn from 0 to the hero's own. Ids that end in 0 or 1 get at least 1; the
    // others may get 0, which loadSkill leaves out from slot 2 on.
    for (int id : qoHeroTable[unit].skillId)
        // some aren't learnt
        if (id > 0) skills.add({{"SkillId", id}, {"Level", std::max(below(chance, level + 1), id % 10 < 2 ? 1 : 0)}});
    return {{"HeroBaseInfo",
             {{"TemplateId", unit},
              {"Index", cell},
              {"Level", level},
              {"Quality", grade.quality},
              {"Star", grade.star},
              {"AwakeLevel", grade.awake},
              {"Boss", 0}}},
            {"HeroAttr", attrs},
            {"SkillList", skills}};
}

// The skill ids follow from the weapon: weapon 3 has 301 to 309. Their levels reach a fifth of the
// given level, so 0 to 12 at level 60.
static Value weapon(Random& chance, int level) {  // GodId 0: none
    int id = below(chance, 6);
    Value skills = Value::list();
    for (int index = 1; index <= 9; index++)
        skills.add({{"Index", index}, {"SkillId", id * 100 + index}, {"Level", below(chance, level / 5 + 1)}});
    return {{"GodId", id}, {"Energy", below(chance, 101)}, {"Power", level * 100}, {"SkillList", skills}};
}

// Collected at the first call and then kept, so qoHeroTable must be loaded before any battle is
// made up.
static const std::vector<int>& everybody() {
    static const std::vector<int> units = unitsWithSkills();
    return units;
}

static Value formationOf(const std::vector<int>& units, Random& chance, int heroes, int level) {
    Value list = Value::list();
    std::vector<int> cells = {1, 2, 3, 4, 5, 6, 7, 8, 9};
    for (int i = 0; i < heroes; i++) {
        // A cell is taken off the list once used, so no two heroes stand on the same one, and
        // heroes can't exceed 9. Units are not taken off and may come twice.
        int at = below(chance, int(cells.size())), cell = cells[at];
        cells.erase(cells.begin() + at);
        list.add(hero(chance, units[below(chance, int(units.size()))], cell, level));
    }
    return {{"HeroList", list}, {"BattleGod", weapon(chance, level)}};
}

Value randomFormation(Random& chance, int heroes, int level) { return formationOf(everybody(), chance, heroes, level); }

// With most at 5 each wave is full and no size is drawn; otherwise a wave has 1 to most heroes.
static Value waves(Random& chance, int count, int most, int level) {
    Value all = Value::list();
    for (int i = 0; i < count; i++) all.add(randomFormation(chance, most == 5 ? 5 : 1 + below(chance, most), level));
    return all;
}

CombatStart randomBattle(int seed) {
    Random chance(seed);
    Value record = {
        {"RandomSeed", seed}, {"MaxRound", 20}, {"SelfFormation", waves(chance, 1, 5, 60)}, {"EnemyFormation", waves(chance, 1, 5, 60)}};
    return {.record = record, .type = COMBAT_TYPE_ARENA};
}

// Varies what randomBattle holds fixed: level, number and size of waves, battle type, speed and
// the settings of bosses.
CombatStart wildBattle(int seed) {
    static constexpr CombatType types[] = {COMBAT_TYPE_LEVEL,      COMBAT_TYPE_ARENA,      COMBAT_TYPE_WORLDBOSS,   COMBAT_TYPE_TRIAL,
                                           COMBAT_TYPE_LEGIONBOSS, COMBAT_TYPE_FRIENDBOSS, COMBAT_TYPE_ARENARECORD, COMBAT_TYPE_PATA};
    static constexpr int speeds[] = {COMBAT_SPEED_10, COMBAT_SPEED_20, COMBAT_SPEED_BREAK};
    Random chance(seed);
    int level = 1 + below(chance, 110);
    int lefts = 1 + below(chance, 3), rights = 1 + below(chance, 4), most = 4 + below(chance, 2);
    Value left = waves(chance, lefts, most, level), right = waves(chance, rights, most, level);
    // Half the time the first hero of the last enemy wave is marked as boss. He exists, as there
    // is at least one wave and none is empty.
    right[right.size() - 1]["HeroList"][0]["HeroBaseInfo"].set("Boss", below(chance, 2));
    CombatStart start{
        .record = {{"RandomSeed", seed}, {"MaxRound", 5 + below(chance, 20)}, {"SelfFormation", left}, {"EnemyFormation", right}}};
    start.type = types[below(chance, std::size(types))];
    // Drawn for trials only, so the draws after it shift with the type.
    if (start.type == COMBAT_TYPE_TRIAL) start.trial = 1 + below(chance, ETrialType::MaxCount);
    start.speed = speeds[below(chance, std::size(speeds))];
    start.bossHpPercent = below(chance, 101);
    start.bossDegree = below(chance, 4);
    // Gives -1, 0 or 1.
    start.recordLeftWin = below(chance, 3) - 1;
    return start;
}

// Each side is five copies of one unit or five draws from a small company, repeats allowed, so
// that rare skills meet often.
CombatStart oddBattle(int seed) {
    Random chance(seed);
    int level = 1 + below(chance, 110);
    auto side = [&] {
        int alone = everybody()[below(chance, int(everybody().size()))];
        const std::vector<int> companies[] = {
            {alone},
            {25, 1016, 3010, 4009},        // taunters, and one who charms
            {25, 1016, 3010, 4009, 1101},  // and one who lays stones on either side
        };
        return Value::list({formationOf(companies[below(chance, 3)], chance, 5, level)});
    };
    Value left = side(), right = side();
    return {.record = {{"RandomSeed", seed}, {"MaxRound", 20}, {"SelfFormation", left}, {"EnemyFormation", right}},
            .type = below(chance, 2) ? COMBAT_TYPE_ARENA : COMBAT_TYPE_LEVEL};
}
