/*
 * Slots 0, 1 and 4 lay curses, and the rest of the kit counts them. Slot 3, hooked before slots 0
 * and 2, turns the number of cursed enemies into a magic buff; slot 2 gains MP from a cursed
 * target; slot 4 gains MP and softens blows by the same count. The count is taken afresh each
 * time, so nothing has to be kept in step.
 */
#include "kinds.h"
#include <algorithm>

// He spreads curses, and every cursed enemy makes him stronger, safer and richer in MP.

struct qoSimayi_3 : QuietSkill {
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        cast.start()
            .at(16_f)
            .then([this] {
                // Three cursed enemies give 0.3 and three times the flat amount; with none there
                // is no buff.
                if (int cursed = count(enemies(), Zuzhou))
                    createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.1 * cursed, getDamageAbsBase() * cursed, 1);
            })
            .tail();
    }
};

struct qoSimayi_0 : qoBaseSkill {  // one curse for each hero of Wei
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.35;
        skillRecord.riseEffectId = skillRecord.targetEffectId;
    }
    // Curses the first enemy who is neither cursed nor immune, then stops, so repeated calls work
    // down the line.
    void curseOne() {
        for (qoHero* enemy : enemies())
            if (!enemy->is(Zuzhou) && !enemy->is(ImmuneDebuff)) return createZuzhouBuff(*enemy);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoSimayi_3>();
        cast.charge(getFormationCenterFrontPos(hero->forceType))
            .start(0.3_s)
            .at(15_f)
            .hitAll()
            .then([this] {
                // After the hits, one call for each friend of Wei: two of them curse up to two
                // more enemies.
                for (qoHero* other : friends())
                    if (other->isCountryWei()) curseOne();
            })
            .back();
    }
};

struct qoSimayi_1 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit&) override { createZuzhouBuff(target); }
    void play(Cast& cast) override {
        cast.screen().start().at(26_f).then([this] { createInstantEffect(*hero, skillRecord.targetEffectId); });
        cast.wait(13_f).hitAll().back().lift();
    }
};

struct qoSimayi_2 : qoBaseSkill {
    void initMy() override { ratio = 2; }
    void onHit(qoHero& target, const Hit&) override {
        if (target.is(Zuzhou)) giveMp(*hero, 50);
    }
    void play(Cast& cast) override {
        Point place = cast.first().position;
        // Halts 425 short of the target, on the side he comes from.
        place.x -= 425 * float(forward(hero->forceType));
        cast.hook<qoSimayi_3>().charge(place).start().at(28_f).hitAll().wait(5_f).back();
    }
};

struct qoSimayi_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.15;
        passiveTriggerType = Beattacked;
        reduceStep = DamageStep::Simayi;
    }
    void action() override {
        if (!hero->lastAttacker) return;
        popupSkillBubble();
        createZuzhouBuff(*hero->lastAttacker, 0.4_s);
        // Counted after the attacker has been cursed, so he can already be among them. Four cursed
        // enemies give 20 MP.
        if (int cursed = count(enemies(), Zuzhou)) giveMp(*hero, 5 * cursed);
    }
    double reduce(double damage, const Hit& hit) override {
        int cursed = count(enemies(), Zuzhou);
        // The flat part is shared among the sections of the attack, or each of them would take it
        // off in full. With three cursed, a flat 10 and two sections, 1000 becomes 1000 * 0.55 -
        // 15 = 535. The floor of 1 also catches a result below zero.
        return cursed ? std::max(damage * (1 - ratio * cursed) - getDamageAbsBase() * cursed / hit.skill.damageSectionCount, 1.0) : damage;
    }
};

static Unit<qoSimayi_0, qoSimayi_1, qoSimayi_2, qoSimayi_3, qoSimayi_4> simayi{1004};
