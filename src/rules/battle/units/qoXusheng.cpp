/*
 * Compares the living numbers of both sides and lets the result drive healing and stuns.
 * qoXusheng_3 is hooked behind slots 0 and 2 and heals only when enemies outnumber friends. Slot 0
 * wants equal numbers and the presence of qoXusheng_4, which has no code of its own. Slot 1 puts
 * the shield on him alone and hooks nothing.
 */
#include "areas.h"
#include "kinds.h"

// He builds a false wall before his whole side, and counts heads: outnumbered he mends, evenly matched he may stun.

struct qoXusheng_3 : QuietSkill {
    void initMy() override { sequenceName = "skill4"; }
    void actionEx(Cast& cast) {
        // Counted as the steps are queued, so a death in the next 16 frames changes nothing. Five
        // enemies against three friends give 2; with 1000 max HP and a base of 10 he mends 2 * (20
        // + 10) = 60.
        int more = int(enemies().size()) - int(friends().size());
        if (more > 0) cast.start().at(16_f).then([this, more] { addHp(*hero, more * (hero->maxHp * 0.02 + getDamageAbsBase())); }).tail();
    }
};

struct qoXusheng_4 : QuietSkill {};  // lets slot 0 stun

struct qoXusheng_0 : HookedSkill<qoXusheng_3> {
    void initMy() override {
        form = Melee;
        hitFrame = 11_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        bool even = enemies().size() == friends().size();
        if (!isQteRedo && sibling<qoXusheng_4>() && even && isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
};

struct qoXusheng_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.screen().start().at(30_f).then([this] {
            createBuff(*hero, BUFF_TYPE_SHIELD_ROUNDREDUCE_XUSHENG, 0.5, getDamageAbsBase(), 3);
        });
        cast.tail().lift().back().idle().wait(FIGHT_RANGEWAIT_TIME);
    }
};

struct qoXusheng_2 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        ForceType side = cast.first().forceType;
        cast.start().at(18_f).then(areaAt(*this, side, offMiddle(side, 0, 250))).wait(21_f).hitAll().tail().back().hook<qoXusheng_3>();
    }
};

static Unit<qoXusheng_0, qoXusheng_1, qoXusheng_2, qoXusheng_3, qoXusheng_4> xusheng{3017};
