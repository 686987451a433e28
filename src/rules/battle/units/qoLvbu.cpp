/*
 * Slots 0, 1 and 2 begin a turn, and rage() and again() prolong it through slot 4 or slot 3. Both
 * hand on srcSkill, the skill that the turn began with, so follow-ups know whose killTarget to
 * use. Slot 4 leads to a throw of slot 2, slot 3 to an attack of slot 0. Their lastRound ends the
 * chain, as each can go off only once a round. The second set of classes changes timing, animation
 * and effects and keeps these rules.
 */
#include "rules/battle/qoBaseSkill.h"

// A kill enrages him (slot 4), and he throws his halberd once more; alone or wounded he catches his breath (slot 3) and attacks
// again. Each happens once a round. As the ghost of Hulao he looks and moves in another way, the rest is the same.

struct LvbuSkill : qoBaseSkill {
    bool killTarget = false;  // in the turn that began with it
    int lastRound = 0;
    LvbuSkill() { maxTimeout = 7_s; }
    // Only slots 3 and 4 write lastRound: slot 3 has it set by again(), slot 4 sets it in its own
    // play().
    bool spent() const { return lastRound == battle().round.getCurRound(); }
    bool rage();  // true: it goes on with the turn
    bool again();
};

struct qoLvbu_0 : LvbuSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 16_f;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        giveMp(target, -10);
        // The kill is noted with the skill that began the turn, which may be slot 1 while slot 0
        // only follows up. Slot 2 is left out, since it judges a kill in hited(). The cast relies
        // on all his skills being LvbuSkills.
        if (hit.killed && srcSkill->slot <= 1) static_cast<LvbuSkill*>(srcSkill)->killTarget = true;
    }
    void play(Cast& cast) override {
        if (srcSkill == this) killTarget = false;
        cast.charge().start().at(hitFrame).hitAll().tail().back().then([this] {
            // Rage goes first. If there was no kill, or slot 4 can't act, slot 3 gets its chance;
            // after a redo neither does.
            if (isQteRedo || (static_cast<LvbuSkill*>(srcSkill)->killTarget && rage())) return;
            again();
        });
    }
};

struct qoLvbu_1 : LvbuSkill {
    void initMy() override { aim = {Enemy, Random_1}; }
    void onHit(qoHero& target, const Hit& hit) override {
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        // Keeps a kill from any of the five jumps, whatever the later ones do.
        killTarget = killTarget || hit.killed;
    }
    void jump(Cast& cast) {  // to somebody else
        cast.aimAgain()
            .then([this, &cast] {
                // Read when the step runs, so these are the targets that aimAgain() has just
                // chosen.
                for (qoHero* target : cast.targets()) hero->moveTo(target->getBeattackPosition(*hero, slot), 0);
            })
            .sound("audio/sound/effect_qiang_attack.mp3");
    }
    void play(Cast& cast) override {
        killTarget = false;
        cast.screen().start().at(25_f);
        for (int i = 0; i < 5; i++) {
            jump(cast);
            cast.animate("skill1", 26_f, 1.5);
            if (i > 0) cast.riseEffect();
            // The animation runs at 1.5 times its speed, so its 11th frame comes after 11 * 2 / 3,
            // about 7.3 frames.
            cast.wait(11_f * 2 / 3).targetEffects().hitAll().wait(4_f);
        }
        cast.lift().back();
        end(cast);
    }
    // Shared with the second form. Only a kill prolongs the turn here; slot 3 gets its chance
    // later, after the throw that rage brings.
    void end(Cast& cast) {
        cast.then([this] {
            if (killTarget) rage();
        });
    }
};

struct qoLvbu_2 : LvbuSkill {
    bool rages = false;  // a throw out of rage enrages no further
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        ratio = 2;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void hited(const Hit& hit) override {
        if (hit.damage > 0) battle().buffs.clearHeroShield(hit.target);
        // endUse() is left to the last skill of the chain: if rage() or again() has started
        // something, the turn is still going on.
        if ((!rages && hit.killed && rage()) || again()) return;
        endUse();
    }
    Targets comrades() const {  // of no kingdom
        Targets others = selectTarget({Self, Random_5});
        std::erase_if(others, [this](qoHero* other) { return other == hero || !other->isCountryQun(); });
        return others;
    }
    void action() override {
        // Cleared only for a throw of his own choice. Slot 4 sets the flag and calls playFor(),
        // which doesn't pass through here.
        rages = false;
        playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start()
            .at(7_f)
            .then([this] {
                // MP is given before the halberd flies and the damage bonus after it. The list is
                // made anew each time, so whoever falls in between gets no bonus.
                for (qoHero* other : comrades()) giveMp(*other, 20);
            })
            .at(28_f)
            .shootAll()
            .then([this] {
                for (qoHero* other : comrades()) createBuff(*other, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.2, 0, 1);
            })
            .tail()
            .back();
    }
};

struct qoLvbu_3 : LvbuSkill {
    void initMy() override { skillRecord.riseEffectId = 0; }
    // friends() counts him, so a size of 1 means that he is alone.
    bool canTrigger() const { return !spent() && (friends().size() == 1 || hero->getHpPercent() <= 90); }
    virtual void heal(Cast& cast) {
        cast.sound("audio/sound/vo_male.mp3").at(14_f).then([this] {
            recover();
            createCureEffect(*hero);
        });
    }
    void recover() { addHp(*hero, hero->physicAttack * 0.2 + getDamageAbsBase()); }
    void play(Cast& cast) override {
        heal(cast.start());
        cast.tail()
            .then([this] {
                hero->lastQteLeftRound = battle().round.getCurRound();  // no quick-time event comes of this attack
                // again() has marked the round already, so when this attack ends and asks for slot
                // 3 once more, it is refused and the chain stops.
                chain<qoLvbu_0>();
            })
            .back();
    }
};

struct qoLvbu_4 : LvbuSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = FriendDied;
        hitFrame = 5_f;
        sequenceName = "skill1";
        skillDurationTime = 25_f;
        skillRecord.riseEffectId = 0;
    }
    bool canTrigger() const { return !spent() && !enemies().empty(); }
    void action() override {  // somebody of no kingdom has fallen beside him
        qoHero* dead = battle().lastDiedHero;
        bool moved = dead && dead != hero && dead->forceType == hero->forceType && dead->isCountryQun();
        // Acts only if he is idle or already in this skill. In the midst of another skill the
        // death is passed over, not kept for later.
        if (moved && (!hero->curSkill || hero->curSkill == this)) rage();
    }
    void play(Cast& cast) override {
        lastRound = battle().round.getCurRound();
        cast.start().at(hitFrame).then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.5, getDamageAbsBase(), 2, 1_s); });
        cast.tail().then([this, source = srcSkill] {  // a friend's death meanwhile makes it its own source
            auto* halberd = sibling<qoLvbu_2>();
            if (halberd) {
                // Must be set before playFor(), or a kill by this throw would ask for rage again.
                halberd->rages = true;
                halberd->playFor(*source);
            }
        });
    }
};

// Defined down here because it needs the complete qoLvbu_4, as again() needs qoLvbu_3. False means
// that nothing was started and the caller has to go on by itself.
bool LvbuSkill::rage() {
    auto* fury = sibling<qoLvbu_4>();
    return fury && fury->canTrigger() && fury->playFor(*srcSkill);
}

bool LvbuSkill::again() {
    auto* breath = sibling<qoLvbu_3>();
    if (!breath || !breath->canTrigger()) return false;
    // Marked before the skill starts, so nothing that it sets off can call it a second time in
    // this round.
    breath->lastRound = battle().round.getCurRound();
    return breath->playFor(*srcSkill);
}

struct qoLvbu2_0 : qoLvbu_0 {
    void initMy() override {
        // The base class goes first, as it would otherwise put its 16 frames over the 31 set here.
        qoLvbu_0::initMy();
        hitFrame = 31_f;
        skillRecord.riseEffectId = 0;
    }
};

struct qoLvbu2_1 : qoLvbu_1 {
    void initMy() override {
        qoLvbu_1::initMy();
        maxTimeout = 9_s;
        skillRecord.riseEffectId = 0;
    }
    void play(Cast& cast) override {
        killTarget = false;
        cast.screen().start().wait(std::max(skillDurationTime, 0.1_s));
        for (int i = 0; i < 5; i++) {
            jump(cast);
            cast.animate("skill1_1").wait(13_f).hitAll().wait(10_f);
        }
        // Five jumps leave him among the enemies, so he is moved back to his fixPosition before
        // end() can start the throw.
        cast.lift().animate("skill1_2").move([this] { return hero->fixPosition; }, 13_f).wait(45_f);
        end(cast);
    }
};

struct qoLvbu2_2 : qoLvbu_2 {
    void initMy() override {
        qoLvbu_2::initMy();
        setEffects(0, 5030021, 5030022, 0);
    }
};

struct qoLvbu2_3 : qoLvbu_3 {
    // Same recovery as in the first form, but without the cure effect.
    void heal(Cast& cast) override {
        cast.at(14_f).sound("audio/sound/vo_male.mp3").then([this] { recover(); });
    }
};

struct qoLvbu2_4 : qoLvbu_4 {
    void initMy() override {
        qoLvbu_4::initMy();
        hitFrame = 15_f;
        sequenceName = "skill4";
        skillDurationTime = 0;
    }
};

static Unit<qoLvbu_0, qoLvbu_1, qoLvbu_2, qoLvbu_3, qoLvbu_4> lvbu{4001, {.stops = {0, 30}}};
static Unit<qoLvbu2_0, qoLvbu2_1, qoLvbu2_2, qoLvbu2_3, qoLvbu2_4> lvbu2{4001, {.stops = {400, 265}}, {503, 40012, 40013}};
