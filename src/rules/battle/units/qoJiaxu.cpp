/*
 * Zhongdu ties the skills together: slots 0, 1 and 2 put it on enemies or profit from it, and each
 * hooks slot 3, which spreads it further. Slot 4 counts the carriers on the target's side and
 * offers its figures to the others through HelpedSkill. It also halves the damage he takes from
 * attackers who carry it. Slot 2 picks its prey by it and changes its own aim to do so.
 */
#include "kinds.h"

// Poison: the more of an enemy's side carry it, the more each of them suffers.

struct qoJiaxu_4 : NamedSkill {
    void initMy() override { reduceStep = DamageStep::Jiaxu; }
    int poisoned(const qoHero& target) const { return count(battle().getHeros(target.forceType, true), Zhongdu); }
    // Grows with the whole side, not with the target alone: three carriers make 0.3 and three
    // times the flat base, even if this target is not one of them.
    double getDamageRatio(const qoHero& target) const override { return 0.1 * poisoned(target); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * poisoned(target); }
    double reduce(double damage, const Hit& hit) override {
        // Other attackers' damage passes unchanged and without a bubble; 200 from a carrier
        // becomes 100.
        if (!hit.attacker.is(Zhongdu)) return damage;
        bubble(JianMian, *hero);
        return damage * 0.5;
    }
};

using JiaxuSkill = HelpedSkill<qoJiaxu_4>;

struct MercilessSkill : qoBaseSkill {  // twice as hard at who has lost half of his HP
    // Exactly 50% still counts as 1.
    static int factor(const qoHero& target) { return target.getHpPercent() < 50 ? 2 : 1; }
    double getDamageRatio(const qoHero& target) const override { return ratio * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * factor(target); }
};

struct qoJiaxu_3 : JiaxuSkill {  // spreads it, or strikes where everybody has it
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.5;
        skillRecord.riseEffectId = 40020040;
    }
    void action() override {}
    void actionEx(Cast& cast) {
        Targets targets = selectTarget();
        // With no carrier there is nothing to spread, so no step is added. The targets are kept
        // for the later step, but their state is counted anew when it runs.
        if (count(targets, Zhongdu) == 0) return;
        cast.start().then([this] { createInstantEffect(*hero, 40020041); }).at(15_f).then([this, targets] { spread(targets); }).tail(4_f);
    }
    void spread(const Targets& targets) {
        // Each carrier infects one more: 2 of 5 become 4, and 3 of 5 become 5, as only two are
        // left to infect. carriers stays fixed during the loop, so those infected in it can't turn
        // the spreading into strikes halfway.
        size_t carriers = count(targets, Zhongdu), left = carriers;
        for (qoHero* target : targets) {
            if (carriers == targets.size()) strike(*target);
            else if (left > 0 && !target->is(Zhongdu)) {
                left--;
                createInstantEffect(*target, 40020042);
                createInstantEffect(*target, 40020043);
                createZhongduBuff(*target);
            }
        }
    }
};

struct qoJiaxu_0 : JiaxuSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        // A redo only does damage.
        if (!isQteRedo) createZhongduBuff(target);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoJiaxu_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoJiaxu_1 : JiaxuSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        damageSectionCount = 4;
        maxTimeout = 7_s;
    }
    double getDamageAbs(const qoHero& target) const override {
        // Half of the HP a carrier has lost, capped at twice his magicAttack: with 500 of 2000 HP
        // left it would be 750, but a magicAttack of 300 limits it to 600.
        double wounds = target.is(Zhongdu) ? std::min(2 * hero->magicAttack, 0.5 * (target.maxHp - target.curHp)) : 0;
        return JiaxuSkill::getDamageAbs(target) + wounds;
    }
    void play(Cast& cast) override {
        // The four frames match damageSectionCount; change them together.
        cast.screen().hook<qoJiaxu_3>().start().at(25_f).bomb().hitsAt({33_f, 41_f, 49_f, 57_f}).tail().lift();
    }
};

struct qoJiaxu_2 : HelpedSkill<qoJiaxu_4, MercilessSkill> {  // hunts those who carry it
    void initMy() override { ratio = 0.7; }
    void onHit(qoHero& target, const Hit&) override {
        // aim remembers how playFor found its target: Random_1 means that no carrier was there, so
        // the one enemy hit is given the poison.
        if (aim.target == Random_1) createZhongduBuff(target);
    }
    bool playFor(qoBaseSkill& source) override {
        // Has to be set again each time, because an earlier call may have left Random_1 here.
        aim = {Enemy, Random_5};
        Targets found = selectTarget();
        std::erase_if(found, [](qoHero* target) { return !target->is(Zhongdu); });
        if (found.empty()) {
            aim = {Enemy, Random_1};
            found = selectTarget();
        }
        Cast* steps = cast(found, source);
        if (steps) play(*steps);
        return steps;
    }
    void play(Cast& cast) override {
        // The number of carriers varies from play to play, so it is set anew before the shots are
        // laid out.
        landings = int(cast.targets().size());
        cast.hook<qoJiaxu_3>().start().at(18_f).shootAll().tail();
    }
};

static Unit<qoJiaxu_0, qoJiaxu_1, qoJiaxu_2, qoJiaxu_3, qoJiaxu_4> jiaxu{4002};
