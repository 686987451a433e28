/*
 * Row attacks whose damage is split by the number of targets, next to a passive that turns lost HP
 * into power. Slot 3 keeps its growth in the hero's energy gauge, refreshed whenever HP changes,
 * and uses it to soften blows, add damage and heal him. Slot 0 makes locked enemies tremble, which
 * slots 2 and 4 then exploit. Slots 0 and 2 also share targetCount, which must be above zero
 * before any damage is worked out.
 */
#include "kinds.h"
#include <algorithm>

// He rides through whole rows. Awake, he makes the locked tremble, and grows with every tenth of his HP that he has lost.

struct qoMateng_3 : qoBaseSkill {  // awake, his gauge holds that growth in per cent
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
        reduceStep = DamageStep::RoundShields;
        hero->energy.visible = hero->isAwake();
    }
    void action() override {
        popupSkillBubble();
        for (qoHero* other : selectTarget()) {
            if (!other->isForceHero()) continue;
            // The buff is a share of the receiver's base HP, hence the division. With an attack of
            // 1000, a flat 50 and a base of 5000 it is 150 / 5000 = 0.03.
            other->addBuffMaxHp(hero, (hero->physicAttack * 0.1 + getDamageAbsBase()) / other->baseMaxHp);
            bubble(MaxHpUp, *other);
        }
    }
    double growth() const { return hero->energy.count / 100.0; }
    void hpChanged() override {
        // Dividing before multiplying leaves full tens: at 37 percent HP, 63 becomes 60 and growth
        // is 0.6. It follows the present HP, so healing takes it down again.
        if (hero->isAwake()) hero->energy.count = (100 - hero->getHpPercent()) / 10 * 10;
    }
    double reduce(double damage, const Hit&) override {
        if (growth() > 0) bubble(JianMian, *hero);
        // At a growth of 0.6 a blow of 1000 does 400. The floor keeps every blow at 1 or more.
        return std::max(damage * (1 - growth()), 1.0);
    }
    // An attack of 1000 adds 600 at a growth of 0.6, whatever the damage was before.
    double strengthen(double damage, const Hit&) override { return damage + hero->physicAttack * growth(); }
    void dealt(const Hit& hit) override { addHp(*hero, hit.damage * growth()); }
};

struct qoMateng_4 : QuietSkill {
    void initMy() override { ratio = 0.2; }
    double strengthen(double damage, const Hit& hit) override {
        // Needs all three: awake, a trembling target and a hit not marked as softened. Otherwise
        // the damage passes unchanged.
        return hero->isAwake() && hit.target.is(Zhanli) && !hit.softened ? damage + hero->physicAttack * 0.3 : damage;
    }
};

static void ride(Cast& cast) { cast.charge().start(10_f).at(14_f).hitAll().tail().back(); }

struct qoMateng_0 : HelpedSkill<qoMateng_4> {  // shared out among the row
    int targetCount = 0;                       // of its last use
    void initMy() override { aim = {Enemy, Default, Row}; }
    // Three targets take a third each, a single one takes it all. The flat part is split in the
    // same way below.
    double getDamageRatio(const qoHero& target) const override { return HelpedSkill::getDamageRatio(target) / targetCount; }
    double getDamageAbs(const qoHero& target) const override { return HelpedSkill::getDamageAbs(target) / targetCount; }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake() && hasBuff(target, BUFF_TYPE_MISC_SUODING)) createZhanliBuff(target);
    }
    void play(Cast& cast) override {
        // Taken before the rides are queued, as their hits divide by it. Being a stored number, it
        // stays the same for a second ride even if the first one kills.
        targetCount = int(cast.targets().size());
        ride(cast);
        // The second ride needs slot 4 and a lucky roll, and a redo never gets it.
        if (!isQteRedo && helper() && isSucceedRate(200)) ride(cast);
    }
};

struct qoMateng_1 : qoBaseSkill {
    bool killTargeted = false;
    void initMy() override { ratio = 3; }
    void onHit(qoHero& target, const Hit& hit) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        killTargeted = killTargeted || hit.killed;
    }
    void play(Cast& cast) override {
        // A kill of an earlier cast must not set the enemies trembling again.
        killTargeted = false;
        cast.screen().charge().start().at(32_f).lift().hitAll().tail().back().then([this] {
            // Checked after he is back, when the hit has been dealt.
            if (!killTargeted || !hero->isAwake()) return;
            for (qoHero* enemy : enemies()) createZhanliBuff(*enemy);
        });
    }
};

struct qoMateng_2 : HelpedSkill<qoMateng_0> {  // slot 0 twice, and a little harder
    void initMy() override {
        aim = {Enemy, Default, Row};
        ratio = 0.1;
        sequenceName = "phyattack";
    }
    // Applied to the ratio and the flat part alike, so the whole damage against a trembling target
    // grows by half.
    double factor(const qoHero& target) const { return hero->isAwake() && target.is(Zhanli) ? 1.5 : 1; }
    double getDamageRatio(const qoHero& target) const override { return HelpedSkill::getDamageRatio(target) * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return HelpedSkill::getDamageAbs(target) * factor(target); }
    void play(Cast& cast) override {
        // Zero means that slot 0 hasn't been played yet. Its damage would then divide by zero, so
        // the size of this row stands in.
        if (helper()->targetCount == 0) helper()->targetCount = int(cast.targets().size());
        ride(cast);
        ride(cast);
    }
};

static Unit<qoMateng_0, qoMateng_1, qoMateng_2, qoMateng_3, qoMateng_4> mateng{4012, {.charges = 100, .stops = {15, 300, 15}}};
