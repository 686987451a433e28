/*
 * ZhurongSkill holds the cast that slots 0 and 2 share: hits are noted in a flag, and once the
 * hero is back that flag decides whether the healing of qoZhurong_4 is chained. The two slots
 * differ in the control buffs they add through onHit() and hitDone(). qoZhurong_1 stands apart
 * with its own play(), which hands out shields.
 */
#include "kinds.h"

// The daughter of the fire god cripples, and heals herself whenever she has hit one who was crippled already.

struct qoZhurong_3 : NamedSkill {  // strengthens the normal attack, and lets it cripple
    void initMy() override { ratio = 0.2; }
};

struct qoZhurong_4 : QuietSkill {
    void initMy() override {
        ratio = 0.2;
        sequenceName = "show";
    }
    void play(Cast& cast) override {
        cast.start().at(10_f).cureAll();
        if (hero->isAwake()) cast.then([this] { giveMp(*hero, 20); });
        cast.tail();
    }
};

struct ZhurongSkill : qoBaseSkill {  // slots 0 and 2
    bool hitCanfeiTarget = false;
    void onHit(qoHero& target, const Hit&) override { hitCanfeiTarget = hitCanfeiTarget || target.is(Canfei); }
    virtual void hitDone() {}
    void play(Cast& cast) override {
        // The flag lives in the skill and not in the cast, so without this reset a hit from an
        // earlier play would bring the healing again.
        hitCanfeiTarget = false;
        cast.charge().start().at(hitFrame).hitAll().then([this] { hitDone(); }).tail().back().then([this] {
            if (hitCanfeiTarget && !isQteRedo) chain<qoZhurong_4>();
        });
    }
};

struct qoZhurong_0 : HelpedSkill<qoZhurong_3, ZhurongSkill> {
    void initMy() override { hitFrame = 17_f; }
    void onHit(qoHero& target, const Hit& hit) override {
        // The base looks for Canfei before this hit can add it below, so a target crippled just
        // now doesn't count toward the healing.
        ZhurongSkill::onHit(target, hit);
        if (isQteRedo || !helper()) return;
        // Awake, a target outside Shu is crippled even when the roll fails; one of Shu still
        // depends on the roll.
        if (isSucceedRate(200) || (hero->isAwake() && !target.isCountryShu())) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
};

struct qoZhurong_1 : qoBaseSkill {  // awake, it shields another of Shu too
    void initMy() override { aim = {Self, hero->isAwake() ? Random_5 : ETargetType::Self}; }
    void play(Cast& cast) override {
        Targets shu = cast.targets();
        // The hero is taken out because the loop below adds him itself; otherwise he could be
        // drawn and shielded twice.
        std::erase_if(shu, [this](qoHero* other) { return other == hero || !other->isCountryShu(); });
        cast.screen()
            .start()
            .at(44_f)
            .then([this, shu] {
                for (qoHero* target : {drawOne(shu), hero})
                    if (target) createFaliShield(*target, 3 * hero->physicAttack + getDamageAbsBase());
            })
            .tail()
            .back()
            .lift();
    }
};

struct qoZhurong_2 : ZhurongSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        hitFrame = 15_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        ZhurongSkill::onHit(target, hit);
    }
    void hitDone() override {
        // living() drops those the hits have killed, and the test for null covers a list that ends
        // up empty.
        if (qoHero* strongest = highest(living(hurtList), &qoHero::force); strongest && hero->isAwake())
            createControlBuff(*strongest, BUFF_TYPE_CONTROL_HUNMI);
    }
};

static Unit<qoZhurong_0, qoZhurong_1, qoZhurong_2, qoZhurong_3, qoZhurong_4> zhurong{2013};
