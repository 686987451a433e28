/*
 * Slot 0 builds its attack from slashes: the first may be followed by a pursuit with the numbers
 * of slot 2 or, when he is awake, by a plain second slash. Slot 2 borrows that plain slash when
 * its target carries a debuff. Slot 3 supplies the chance of the pursuit and the heal after the
 * normal attack, and slot 4 holds the extra damage which the attacking slots draw on through
 * HelpedSkill.
 */
#include "kinds.h"

// One of his blows follows the other, and all are harder against heroes of force or stamina.

struct qoZhangliao_3 : QuietSkill {  // lets the normal attack go on, and heal him
    bool isCanTrigger() const { return isSucceedRate(hero->isAwake() ? 250 : 200); }
    void actionEx(Cast& cast) {
        // With maxHp 3000 and a base of 50 he regains 350.
        cast.then([this] { addHp(*hero, hero->maxHp * 0.1 + getDamageAbsBase()); });
    }
};

struct qoZhangliao_4 : NamedSkill {
    static bool daunts(const qoHero& target) { return target.isForceHero() || target.isTiliHero(); }
    // Zero for everybody else, so other heroes take the plain damage of the attacking skill.
    double getDamageRatio(const qoHero& target) const override { return daunts(target) ? 0.3 : 0; }
    double getDamageAbs(const qoHero& target) const override { return daunts(target) ? getDamageAbsBase() : 0; }
};

struct qoZhangliao_0 : HelpedSkill<qoZhangliao_4> {
    // While it is null, slot 0 uses its own numbers. It changes only inside steps, so each blow
    // finds the value meant for it.
    const qoBaseSkill* lender = nullptr;  // of the second blow's damage: slot 2
    double getDamageRatio(const qoHero& target) const override {
        return lender ? lender->getDamageRatio(target) : HelpedSkill::getDamageRatio(target);
    }
    double getDamageAbs(const qoHero& target) const override {
        return lender ? lender->getDamageAbs(target) : HelpedSkill::getDamageAbs(target);
    }
    void slash(Cast& cast) {
        // Cleared in a step and not while the cast is built: a pursuit queued earlier sets it when
        // it runs, and this slash must undo that just before its own hit.
        cast.then([this] { lender = nullptr; }).charge().start(10_f).at(13_f).hitAll().tail().back();
    }
    void pursue(Cast& cast, qoBaseSkill& pursuit) {
        cast.charge(cast.first().getBeattackPosition(*hero, 2))
            .animate("skill2")
            .then([this, &pursuit] {
                lender = hero->skill(2);
                pursuit.popupSkillBubble();
                createInstantEffect(*hero, skillRecord.riseAttackEffectId);
            })
            .wait(14_f)
            .hitAll()
            .wait(hero->getAnimDuration("skill2") - 14_f)
            .back();
    }
    void actionSimple(Cast& cast) {  // once more, also after slot 2
        isQteRedo = false;
        if (Targets targets = selectTarget(); !targets.empty()) slash(cast.as(*this, targets));
    }
    void play(Cast& cast) override {
        slash(cast);
        // A redo is the single slash: no pursuit, no second slash, no heal.
        if (isQteRedo) return;
        // The pursuit is rolled first and excludes the second slash. Awake, with slot 3 present,
        // that makes 25 percent for the pursuit and 20 percent of the other 75, so 15, for the
        // slash.
        if (auto* pursuit = sibling<qoZhangliao_3>(); pursuit && pursuit->isCanTrigger()) pursue(cast, *pursuit);
        else if (hero->isAwake() && isSucceedRate(200)) actionSimple(cast);
        // Hooked last, so the heal follows all the blows.
        cast.hook<qoZhangliao_3>();
    }
};

struct qoZhangliao_1 : HelpedSkill<qoZhangliao_4> {
    void initMy() override {
        ratio = 3;
        damageSectionCount = 3;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake()) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    // Three hit times for the three sections set in initMy; change them together.
    void play(Cast& cast) override { cast.screen().charge().start().hitsAt({32_f, 35_f, 41_f}).tail().lift().back(); }
};

struct qoZhangliao_2 : HelpedSkill<qoZhangliao_4, ControlSkill<BUFF_TYPE_CONTROL_HUNMI>> {
    void initMy() override {
        form = Melee;
        hitFrame = 14_f;
        riseEffectDelayTime = 6_f;
        ratio = 2;
    }
    void play(Cast& cast) override {
        qoBaseSkill::play(cast);
        // Asked while the steps are put together, before the blow lands, so a stun from this very
        // blow doesn't count.
        if (battle().buffs.heroHasDebuffThisRound(cast.first())) sibling<qoZhangliao_0>()->actionSimple(cast);
    }
};

static Unit<qoZhangliao_0, qoZhangliao_1, qoZhangliao_2, qoZhangliao_3, qoZhangliao_4> zhangliao{1011, {.stops = {10, 90, 10}}};
