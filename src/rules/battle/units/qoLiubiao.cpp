/*
 * Slot 1 clears and heals the whole selection, slot 2 heals the friend with the lowest HP share,
 * and slot 0 only strikes. Both heals draw on slot 3, which counts only while his side has fewer
 * heroes than the enemy; slot 2 draws on slot 4 as well.
 */
#include "kinds.h"

// A healer whose hand is the stronger while his side is outnumbered.

struct qoLiubiao_3 : NamedSkill {
    bool outnumbered() const { return friends().size() < enemies().size(); }
    // The sides are compared at each call, so a death in mid-battle switches the bonus on or off.
    // Equal numbers give nothing.
    double getDamageRatio(const qoHero&) const override { return outnumbered() ? ratio : 0; }
    double getDamageAbs(const qoHero&) const override { return outnumbered() ? getDamageAbsBase() : 0; }
};

struct qoLiubiao_4 : NamedSkill {  // strengthens slot 2, and lets it heal once more
    void action() override { popupSkillBubble(sibling<qoLiubiao_3>() ? 1_s : 0); }
};

struct qoLiubiao_0 : qoBaseSkill {
    void play(Cast& cast) override {
        cast.start().at(14_f).targetEffects();
        if (!isQteRedo && hero->isAwake()) cast.each([this](qoHero& target) { giveMp(target, -10); });
        cast.wait(5_f).hitAll().tail().back();
    }
};

struct qoLiubiao_1 : HelpedSkill<qoLiubiao_3> {
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(27_f)
            .targetEffects()
            .each([this](qoHero& target) {
                // Debuffs go before the cure, so none of them is left on the target when the
                // healing is worked out.
                battle().buffs.removeHeroAllDebuff(target);
                battle().calcCure(*hero, target, *this, 7_f);
                if (hero->isAwake()) giveMp(target, 20);
            })
            .tail()
            .lift();
    }
};

struct qoLiubiao_2 : HelpedSkill<qoLiubiao_4, HelpedSkill<qoLiubiao_3>> {
    void initMy() override { aim = {Self, Condition_MinHpPercent}; }
    void tend(qoHero& target) {
        calcCure(target);
        createInstantEffect(target, skillRecord.targetEffectId);
    }
    void play(Cast& cast) override {
        cast.start().at(10_f).each([this](qoHero& target) {
            tend(target);
            // The shield belongs to this first step; whoever gets the second heal gets no shield
            // from it.
            if (hero->isAwake() && target.isCountryQun()) createBuff(target, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, getDamageAbs(target), 2);
        });
        // Slot 4 is required for a second heal. Awake, he is sure of it, and the roll isn't made.
        if (helper() && (hero->isAwake() || isSucceedRate(500)))
            cast.wait(5_f).each([this](qoHero& first) {
                // The second heal looks for the weakest apart from the first target, and returns
                // to the first when nobody else is there.
                Targets next = weakest(othersOf(first), 1);
                tend(next.empty() ? first : *next.front());
            });
        cast.tail();
    }
};

static Unit<qoLiubiao_0, qoLiubiao_1, qoLiubiao_2, qoLiubiao_3, qoLiubiao_4> liubiao{4020};
