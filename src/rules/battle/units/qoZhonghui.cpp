#include "kinds.h"

// His swords fly: with slot 2 now and then a second one, harder if the first has hit. The big skill may break shields.

struct qoZhonghui_2 : QuietSkill {
    void initMy() override { ratio = 0.2; }
};

struct qoZhonghui_0 : HelpedSkill<qoZhonghui_2> {
    // What his skill promises counts from the first sword's hit: its report comes after the second has landed.
    double getDamageRatio(const qoHero& target) const override {
        return thisRoundHitCount > 0 ? HelpedSkill::getDamageRatio(target) : ratio;
    }
    double getDamageAbs(const qoHero& target) const override {
        return thisRoundHitCount > 0 ? HelpedSkill::getDamageAbs(target) : getDamageAbsBase();
    }
    void play(Cast& cast) override {
        landings = !isQteRedo && helper() && isSucceedRate(200) ? 2 : 1;
        cast.start().at(19_f).shootAll();
        if (landings == 2) cast.then([this] { helper()->popupSkillBubble(); }).at(28_f).shootAll();
        cast.tail();
    }
};

struct qoZhonghui_1 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Random_5};
        hitFrame = 34_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) battle().buffs.clearHeroShield(target);
    }
};

static Unit<qoZhonghui_0, qoZhonghui_1, qoZhonghui_2> zhonghui{1021};
