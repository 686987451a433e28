// The kinds of skill that many units have, to derive from.
//
//   struct qoArcher_2 : NamedSkill {                 // lends slot 0 a fifth more
//       void initMy() override { ratio = 0.2; }
//   };
//   struct qoArcher_0 : HelpedSkill<qoArcher_2, ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 300>> { ... };
#pragma once
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>
#include <utility>

// One without a use of its own: a hook, or values that its siblings read.
struct QuietSkill : qoBaseSkill {
    QuietSkill() { aim = {Self, Self}; }
    void action() override {}
};

// The same, but its name shows when the hero enters.
struct NamedSkill : QuietSkill {
    NamedSkill() { passiveTriggerType = InitShow; }
    void action() override { popupSkillBubble(); }
};

// Lays a control on whom it hurts.
template <int BuffId, int PerMille = 1000> struct ControlSkill : qoBaseSkill {
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(PerMille)) createControlBuff(target, BuffId);
    }
};

// Stronger by the ratio and the absolute value of a sibling, once that is learnt.
template <class Helper, class Base = qoBaseSkill> struct HelpedSkill : Base {
    Helper* helper() const { return this->template sibling<Helper>(); }
    double getDamageRatio(const qoHero& target) const override {
        return Base::getDamageRatio(target) + (helper() ? helper()->getDamageRatio(target) : 0);
    }
    double getDamageAbs(const qoHero& target) const override {
        return Base::getDamageAbs(target) + (helper() ? helper()->getDamageAbs(target) : 0);
    }
};

// The usual steps, and after them those of a sibling, but for a quick-time repeat.
template <class Hook, class Base = qoBaseSkill> struct HookedSkill : Base {
    void play(Cast& cast) override {
        Base::play(cast);
        if (!this->isQteRedo) cast.template hook<Hook>();
    }
};

// Missiles one after the other, each aimed when it leaves. The use ends when all that found a mark have landed.
struct VolleySkill : qoBaseSkill {
    std::vector<Time> shots;  // since the start
    virtual Targets marks(size_t shot) { return selectTarget({Enemy, shot == 0 ? Default : Random_1}); }
    void play(Cast& cast) override {
        landings = int(shots.size());
        if (slot == 1) cast.screen();
        cast.start().hold();
        for (size_t shot = 0; shot < shots.size(); shot++) cast.at(shots[shot]).then([this, shot] { fire(marks(shot)); });
        rest(cast);
        if (slot == 1) cast.lift();
        cast.back().idle(false);
    }
    virtual void rest(Cast& cast) { cast.tail(); }  // after the last shot
    void hited(const Hit& hit) override {
        if (hit.damage > 0) onHit(hit.target, hit);
        countShot();
    }
private:
    void fire(const Targets& targets) {
        if (targets.empty()) countShot();
        else battle().effects.createMissileEffect(*this, *targets.front());
    }
    void countShot() {
        if (++landed == landings) endUse();
    }
};

// A big skill that shields his whole side with a fifth of his own greatest HP.
struct WallSkill : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.screen().start().then([this] { createInstantEffect(*hero, skillRecord.targetEffectId); }).at(35_f).lift();
        cast.at(60_f).each([this](qoHero& target) { createFaliShield(target, hero->maxHp * 0.2); }).tail().back();
    }
};

// A big skill whose drum gives his whole side MP.
struct DrumSkill : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        sequenceName = "skill2";
    }
    void play(Cast& cast) override {
        cast.screen().start().targetEffects().sound("audio/sound/rise_normal.mp3").each([this](qoHero& target) { giveMp(target, 10); });
        cast.tail(25_f).lift().back();
    }
};

// Once a battle, when he has been killed.
struct DyingSkill : qoBaseSkill {
    bool triggered = false;
    DyingSkill() {
        form = Death;
        aim = {Self, Self};
        passiveTriggerType = DeathAttack;
    }
    void action() override {
        if (!std::exchange(triggered, true)) playFor(*this);
    }
};

// He falls, and rises again with half of his HP.
struct RisingSkill : DyingSkill {
    virtual double secondLife() const { return hero->maxHp * 0.5 + getDamageAbsBase(); }
    void play(Cast& cast) override {
        cast.wait(hero->getDiedDeltaTime()).start().at(hitFrame).then([this] { addHp(*hero, secondLife()); }).riseEffect().tail();
    }
};

// What a skill's ratio and absolute value leave of a blow at its hero.
inline double lessened(double damage, const Hit& hit, const qoBaseSkill& by) {
    return std::max(damage * (1 - by.ratio) - by.getDamageAbsBase() / hit.skill.damageSectionCount, 1.0);
}

// The first of those who have most of something, or nobody: highest(enemies(), &qoHero::force)
template <class Worth> qoHero* highest(const Targets& heros, Worth worth) {
    return heros.empty() ? nullptr : *std::ranges::max_element(heros, {}, worth);
}

// Of some heroes, he with most force and he with most intelligence, who may be the same.
inline Targets strongestAndWisest(const Targets& heros) {
    qoHero *strongest = highest(heros, &qoHero::force), *wisest = highest(heros, &qoHero::intelligence);
    return strongest == wisest ? Targets{strongest} : Targets{strongest, wisest};
}

// Each in turn has his share of a chance; the first, if none takes it.
inline qoHero* drawOne(const Targets& heros) {
    for (qoHero* hero : heros)
        if (hero->battle.chance.isSucceedRate(1000.0 / double(heros.size()))) return hero;
    return heros.empty() ? nullptr : heros.front();
}

// Those of some heroes whom a blow has left alive.
inline Targets living(Targets heros) {
    std::erase_if(heros, [](const qoHero* hero) { return hero->isDie(); });
    return heros;
}

// Who struck him last, if that one can be struck back: a blow out of somebody's death is answered by nobody.
inline qoHero* livingAttacker(const qoHero& hero) { return hero.lastAttacker && !hero.lastAttacker->isDie() ? hero.lastAttacker : nullptr; }

// The living ones of his side but himself.
inline Targets othersOf(const qoHero& hero) {
    Targets others = hero.battle.getHeros(hero.forceType, true);
    std::erase(others, &hero);
    return others;
}
