// Two sides from a few lines, a turn of one skill, and what it changed:
//
//   Field field({{.unit = 1001}}, {{.unit = 1016, .cell = 5, .hp = 10}});
//   field.turn(0, 2);                               // the first hero of the left side plays his slot 2 to its very end
//   EXPECT_TRUE(field.right(0).isDie());
#pragma once
#include "rules/battle/qoBaseSkill.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <gtest/gtest.h>

struct Fighter {
    int unit = 1001, cell = 1;
    double hp = 9e5, attack = 900, defend = 300;
    int awake = 0, level = 30;
    std::vector<int> skills = {};  // levels of slots 0 to 4; none: all are learnt
    double hit = 0, dodge = 0, violent = 0;
    bool boss = false;

    Value entry() const {
        Value attrs = Value::list(), levels;
        for (double value : {100.0, 100.0, 100.0, hp, attack, defend, attack, defend, violent, 0.0, hit, dodge, 0.0, 0.0})
            attrs.add(Value::list({attrs.size() + 1, 1, value}));
        for (size_t slot = 0; slot < skills.size(); slot++)
            levels.add({{"SkillId", qoHeroTable[unit].skillId[slot]}, {"Level", skills[slot]}});
        Value entry = {{"HeroBaseInfo", {{"TemplateId", unit}, {"Index", cell}, {"Level", level}, {"AwakeLevel", awake}, {"Boss", boss}}},
                       {"HeroAttr", attrs}};
        if (levels) entry.set("SkillList", levels);
        return entry;
    }
};
using Team = std::vector<Fighter>;

inline Value formation(const Team& team) {  // one wave
    Value heros = Value::list();
    for (auto& fighter : team) heros.add(fighter.entry());
    return {{"HeroList", heros}};
}

inline Value battleInfo(const Team& left, const Team& right, int seed = 1) {
    return {{"RandomSeed", seed},
            {"MaxRound", 20},
            {"SelfFormation", Value::list({formation(left)})},
            {"EnemyFormation", Value::list({formation(right)})}};
}

class Field {
public:
    Field(const Team& left, const Team& right, CombatType type = COMBAT_TYPE_LOCALTEST, int seed = 1)
        : battle({.record = battleInfo(left, right, seed), .type = type}) {
        while (battle.state != CombatState_Fight) battle.step();  // they have run in, and those who do something then have done it
        battle.round.start();
    }
    qoHero& left(int i = 0) { return *battle.getHeros(ForceType::Left)[i]; }
    qoHero& right(int i = 0) { return *battle.getHeros(ForceType::Right)[i]; }

    // A hero plays one of his skills until nobody acts any more.
    void turn(qoHero& hero, int slot, bool redo = false) {
        hero.roundEnded = false;
        hero.curSkill = hero.skill(slot);
        hero.curSkill->execSkill(redo);
        settle();
        EXPECT_TRUE(hero.roundEnded) << "a turn without an end";
    }
    void turn(int i, int slot) { turn(left(i), slot); }

    void settle() {
        auto busy = [&] {
            return battle.effects.flying() ||
                   std::ranges::any_of(battle.getHeros(), [](qoHero* hero) { return hero->cast || hero->hasSkillExecing(); });
        };
        for (int i = 0; i < 60 * 32 && (i < 2 || busy()); i++) tick();
    }
    void tick() { battle.stepHeros(); }  // everything but the rounds

    qoCombat battle;
};
