/*
 * Zhongdu, laid by slot 0, makes slot 1's silence certain and lets slot 2 heal him as well as his
 * friend. Slot 3 handles his first death: it helps the others, puts him into Chuisi with his HP
 * restored, and arms slot 4. Slot 4 then waits for the chuisiKilled flag before it strikes back.
 */
#include "kinds.h"

// He dies twice. The first time his friends gain by it, and he comes back for two rounds; who kills him then pays for it (slot 4).

struct qoGuojia_0 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Default, Row};
        hitFrame = 14_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override { createZhongduBuff(target); }
};

struct qoGuojia_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        sequenceName = "skill2";
    }
    void onHit(qoHero& target, const Hit&) override {
        if (target.is(Zhongdu) || isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
    // While he is Chuisi every hit of this skill is violent.
    bool isMustViolent(const qoHero&) override { return mustViolent || hero->is(Chuisi); }
    void action() override {  // it chooses when it strikes
        cast({hero}, *this)->screen().start().at(18_f).aimAgain().hitAll().tail().lift().back();
    }
};

struct qoGuojia_2 : qoBaseSkill {  // the strongest enemy's HP measure what his weakest friend gets
    // Carries the amount from the healing step to the one after the tail. It stays 0, and he gets
    // nothing, unless the enemy is Zhongdu.
    double own = 0;
    void initMy() override {
        aim = {Enemy, Condition_MaxHp};
        sequenceName = "skill1";
    }
    void play(Cast& cast) override {
        own = 0;
        cast.start()
            .at(22_f)
            .then([this, &enemy = cast.first()] {
                // The enemy's present HP is the ceiling: with 900 HP left against 1000 * 1.5 + 200
                // = 1700, the friend gets 900. The enemy itself loses nothing here.
                double amount = std::min(enemy.curHp, hero->magicAttack * 1.5 + getDamageAbsBase());
                for (qoHero* weakest : selectTarget({Self, Condition_MinHpPercent})) {
                    heal(*weakest, amount);
                    if (enemy.is(Zhongdu)) own = amount;
                }
            })
            .tail()
            .then([this] {
                if (own > 0) heal(*hero, own);
            });
    }
};

struct qoGuojia_4 : qoBaseSkill {
    void initMy() override {
        form = Death;
        aim = {Enemy, Random_5};
    }
    void action() override {
        // Reading the flag also clears it, so one such death brings one revenge and any other call
        // ends here.
        if (!std::exchange(hero->chuisiKilled, false)) return;
        cast({hero}, *this)
            ->start()
            .at(hitFrame)
            .then([this] {
                if (qoHero* killer = livingAttacker(*hero)) strike(*killer);
                // Only enemies with strictly lower intelligence are disarmed; an equal one is
                // spared.
                for (qoHero* enemy : enemies())
                    if (enemy->intelligence < hero->intelligence) createJiaoxieBuff(*enemy);
            })
            .tail();
    }
};

struct qoGuojia_3 : DyingSkill {
    void initMy() override { ratio = 0.5; }
    void play(Cast& cast) override {
        cast.start().at(hitFrame).then([this] { leave(); }).tail();
    }
    void leave() {
        // The others are served before his own state changes, and he is not among them; his own
        // heal follows below.
        for (qoHero* other : othersOf(*hero)) {
            giveMp(*other, 50);
            cure(*other);
        }
        createChuisiBuff();
        heal(*hero, hero->maxHp);
        // Slot 4 gets its trigger only now, so it cannot answer the death that is being handled
        // here.
        if (auto* revenge = sibling<qoGuojia_4>()) revenge->passiveTriggerType = DeathAttack;
    }
};

static Unit<qoGuojia_0, qoGuojia_1, qoGuojia_2, qoGuojia_3, qoGuojia_4> guojia{1003};
