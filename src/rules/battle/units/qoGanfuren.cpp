/*
 * Slots 1 and 2 cure through the shared care method, which also gives MP when slot 4 is there.
 * Slots 0, 1 and 2 hook slot 3, a further cure that plays only while her own MP is low; a redo of
 * slot 0 leaves it out. Being awake raises the MP gift and slot 3's ratio, and adds effects to
 * slots 0 and 2.
 */
#include "kinds.h"

// A healer. Her gentleness (slot 4) makes every cure stronger, and gives MP with it.

struct qoGanfuren_4 : NamedSkill {
    void initMy() override { ratio = 0.05; }
};

struct GanfurenSkill : HelpedSkill<qoGanfuren_4> {  // slots 1 and 2
    void care(qoHero& target) {
        cure(target);
        if (!helper()) return;
        // Both conditions must hold for 20: an awakened healer still gives 10 to a target that is
        // not Shu.
        target.addMp(hero->isAwake() && target.isCountryShu() ? 20 : 10);
        bubble(MpUp, target, 0.3_s);
    }
};

struct qoGanfuren_3 : QuietSkill {  // whenever she has few MP
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        sequenceName = "skill2";
        ratio = hero->isAwake() ? 0.4 : 0.1;
    }
    void actionEx(Cast& cast) {
        // The limit is inclusive: at 20 MP she still cures, at 21 she does not.
        if (hero->curMp > 20) return;
        cast.start()
            .then([this] { createInstantEffect(*hero, 2003); })
            .at(10_f)
            .then([this] {
                // The target is picked when the step runs, so HP changed since the cast began is
                // taken into account.
                for (qoHero* target : selectTarget()) calcCure(*target);
            })
            .tail();
    }
};

struct qoGanfuren_0 : qoBaseSkill {
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoGanfuren_3>();
        cast.start()
            .at(12_f)
            .shootAll()
            .each([this](qoHero& target) {
                if (!isQteRedo && hero->isAwake() && target.is(Canfei)) giveMp(target, -10);
            })
            .tail();
    }
};

struct qoGanfuren_1 : GanfurenSkill {
    void initMy() override {
        aim = {Self, Random_1};
        ratio = 0.5;
    }
    void action() override {  // those who need it most
        size_t count = isSucceedRate(500) ? 2 : 3;
        // The targets come from weakest, not from the aim above. Under Meihuo the search turns to
        // the enemy side, so her cure goes there.
        if (Cast* steps = cast(weakest(hero->is(Meihuo) ? enemies() : friends(), count), *this)) play(*steps);
    }
    void play(Cast& cast) override {
        cast.screen().start().at(25_f).each([this](qoHero& target) { care(target); }).tail().lift().back().hook<qoGanfuren_3>();
    }
};

struct qoGanfuren_2 : GanfurenSkill {
    void initMy() override { aim = {Self, Condition_MinHpPercent}; }
    void play(Cast& cast) override {
        cast.start()
            .at(10_f)
            .each([this](qoHero& target) {
                care(target);
                if (hero->isAwake()) createBuff(target, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, getDamageAbs(target), 2);
            })
            .tail()
            .hook<qoGanfuren_3>();
    }
};

static Unit<qoGanfuren_0, qoGanfuren_1, qoGanfuren_2, qoGanfuren_3, qoGanfuren_4> ganfuren{2008};
