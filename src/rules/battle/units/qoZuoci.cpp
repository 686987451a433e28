/*
 * His death and return are run by qoZuoci_3, which is first triggered by death and then by being
 * attacked. The first death puts on the soul buff and switches the trigger; later calls of
 * action() compare the damage gauge with its maximum. When it is full, the skill plays itself and
 * hooks qoZuoci_4, which cures his friends and divides the gathered damage among its targets. Both
 * skills reach the gauge through the hero's store.
 */
#include "kinds.h"

// He dies only as a man: his soul stands on, gathers all that is done to it, and when it is full he comes back and returns it.

constexpr const char* thunder = "audio/sound/bomb_2.mp3";

struct qoZuoci_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 10_f;
        hero->reviveSequence = "skill4";
    }
};

struct qoZuoci_1 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO, 300> {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 1.5;
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(25_f)
            .then([this] {
                // The bomb is placed by position 5 and not by a target, so it appears at the same
                // spot whoever is drawn.
                Point middle = getCombatHeroPos(hero->forceType, 5);
                createBombEffect(hero->forceType, {middle.x, middle.y + 100}, skillRecord.riseAttackEffectId);
            })
            .sound(thunder)
            .wait(12_f)
            .bomb()
            .sound(thunder)
            .wait(7_f)
            .hitAll()
            .tail()
            .lift()
            .back()
            .idle()
            .wait(1_s);
    }
};

struct qoZuoci_2 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 200> {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 1.2;
    }
    void play(Cast& cast) override {
        cast.start()
            .at(9_f)
            .bomb()
            .sound(thunder)
            .wait(4_f)
            .hitAll()
            .wait(0.5_s)
            .sound(thunder)
            .wait(0.5_s)
            .sound(thunder)
            .tail(39_f)
            .idle()
            .wait(8_f);
    }
};

struct qoZuoci_4 : qoBaseSkill {
    double thrown = 0;  // at each; 0: it heals
    void initMy() override { aim = {Enemy, Random_2}; }
    // One skill serves two purposes: with thrown at 0 the ratio is 1 and the base amount counts,
    // while above 0 the ratio drops out and the share alone is the amount.
    double getDamageRatio(const qoHero&) const override { return thrown > 0 ? 0 : 1; }
    double getDamageAbs(const qoHero&) const override { return thrown > 0 ? thrown : getDamageAbsBase(); }
    void actionEx(Cast& cast) {
        skillRecord.hitEffectId = 40030002;
        cast.start()
            .at(10_f)
            .then([this] {
                // This has to come before the cures, or a share left from an earlier throw would
                // be used as their amount.
                thrown = 0;
                for (qoHero* friendly : friends()) cure(*friendly);
                Targets targets = selectTarget();
                // The divisor is at least 1, so an empty choice of targets doesn't divide by zero.
                // With 9000 gathered and two targets, each is struck for 4500.
                thrown = hero->store(Gauge::ZuociDamage).cur / std::max(targets.size(), size_t(1));
                for (qoHero* target : targets) strike(*target);
            })
            .tail();
    }
};

struct qoZuoci_3 : qoBaseSkill {
    bool soulTriggered = false, reviveTriggered = false;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = DeathAttack;
        ratio = 0.2;
        sequenceName = "show";
        // With a magicAttack of 1500 the gauge is full at 9000.
        hero->store(Gauge::ZuociDamage).max = 6 * hero->magicAttack;
    }
    // The trigger type tells the two stages apart. In the second, the exchange stands last in the
    // condition, so reviveTriggered is used up only when he is a soul and the gauge is full.
    void action() override {
        Amount& gathered = hero->store(Gauge::ZuociDamage);
        if (passiveTriggerType == DeathAttack) actionDead();
        else if (hero->is(ZuociSoul) && gathered.cur >= gathered.max && !std::exchange(reviveTriggered, true)) {
            removeBuff(*hero, BUFF_TYPE_MISC_ZUOCI);
            playFor(*this);
        }
    }
    bool actionDead() override {
        // Only the first death raises the soul; a later call changes nothing and returns false.
        if (std::exchange(soulTriggered, true)) return false;
        popupSkillBubble();
        createBuff(*hero, BUFF_TYPE_MISC_ZUOCI, 0, 0, 30);
        hero->rise(10);
        createCureEffect(*hero);
        // From here on action() takes its other branch and watches the gauge.
        passiveTriggerType = Beattacked;
        return true;
    }
    void play(Cast& cast) override { cast.start().cureAll().tail().back().hook<qoZuoci_4>(); }
};

static Unit<qoZuoci_0, qoZuoci_1, qoZuoci_2, qoZuoci_3, qoZuoci_4> zuoci{4003, {.fallsAtOnce = true}};
