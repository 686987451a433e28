/*
 * Slot 3 puts a level 1 shield on him at his entry and slot 1 raises the highest one in his side,
 * up to level 3. Slots 0, 1 and 2 end by setting off slot 4, which heals every holder and gives
 * him MP. Slot 3 also marks those who hit him, and slot 0 shoots again when it hurts somebody with
 * that mark.
 */
#include "kinds.h"
#include <algorithm>
#include <utility>

// His father's shield halves damage and passes from one hero of Shu to the next with every blow. His big skill raises its level,
// and slot 4 feeds whoever holds it.

struct qoLiuchan_4 : QuietSkill {
    void initMy() override {
        sequenceName = "skill4_1";
        skillDurationTime = 45_f;
    }
    Targets holders() const {
        Targets side = battle().getHeros(hero->forceType);
        std::erase_if(side, [](qoHero* other) { return !other->is(LiuchanShield); });
        return side;
    }
    void actionEx(Cast& cast) {
        if (holders().empty()) return;
        // The cast that comes in still has the targets of the skill before it, so the holders are
        // put in their place.
        cast.as(*this, holders())
            .start()
            .at(30_f)
            .each([this](qoHero& holder) {
                addHp(holder, hero->maxHp * 0.05 + getDamageAbsBase());
                createInstantEffect(holder, 2004);
                giveMp(holder, 20);
            })
            .sound("audio/sound/rise_normal.mp3")
            .tail();
    }
    // Without a holder it refuses before a cast is begun.
    bool playFor(qoBaseSkill& source) override { return !holders().empty() && qoBaseSkill::playFor(source); }
    void play(Cast& cast) override { actionEx(cast); }
};

struct qoLiuchan_0 : qoBaseSkill {  // up to three shots, while they hit somebody who is locked
    int hitCount = 0;
    void initMy() override {
        aim = {Enemy, Random_1};
        maxTimeout = 7_s;
    }
    void action() override {
        // Only a fresh use resets the count. The repeats out of hited() go straight to playFor(),
        // so they keep it: the third shot brings it to 3 and ends the row.
        hitCount = 0;
        playFor(*this);
    }
    void play(Cast& cast) override {
        hitCount++;
        cast.start().at(33_f).aimAgain(true).shootAll().tail().back();
    }
    void hited(const Hit& hit) override {
        if (hit.damage > 0) createControlBuff(hit.target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (!endUse()) return;  // his big skill came between
        if (hit.damage > 0 && hasBuff(hit.target, BUFF_TYPE_MISC_SUODING) && hitCount < 3) playFor(*this);
        else chain<qoLiuchan_4>();
    }
};

struct qoLiuchan_1 : qoBaseSkill {
    static constexpr int TopLevel = 3;
    void initMy() override {
        aim = {Self, Self};
        skillDurationTime = 80_f;
        maxTimeout = 10_s;
    }
    static int levelOf(const qoHero* other) { return other->is(LiuchanShield) ? other->liuchanShieldLevel : 0; }
    // Level 0 means that nobody holds a shield, and he gets a new one. From 1 or 2 the old shield
    // is taken off and made again one level higher on the same hero, so 2 becomes 3. At 3 nothing
    // changes.
    void raiseShield() {
        // The list is shuffled, so among holders of equal level chance decides.
        qoHero* holder = highest(battle().getLiveHerosRandomSort(hero->forceType), levelOf);
        int level = holder ? levelOf(holder) : 0;
        if (level == 0) createLiuChanShield(*hero, 1);
        else if (level < TopLevel) {
            removeBuff(*holder, BUFF_TYPE_MISC_LIUCHAN);
            createLiuChanShield(*holder, level + 1);
        }
    }
    void play(Cast& cast) override {
        // Chosen before the cast starts, since the sequence must be known by then: "skill1_2" if
        // some friend holds a shield of level 1 or 2.
        bool raises = std::ranges::any_of(friends(), [](qoHero* other) { return levelOf(other) > 0 && levelOf(other) < TopLevel; });
        sequenceName = raises ? "skill1_2" : "skill1_1";
        cast.screen()
            .start()
            .targetEffects()
            .at(59_f)
            .sound("audio/sound/vo_male.mp3")
            .then([this] {
                addHp(*hero, hero->maxHp * 0.3 + getDamageAbsBase());
                raiseShield();
            })
            .tail()
            .lift()
            .back()
            .hook<qoLiuchan_4>();
    }
};

struct qoLiuchan_2 : qoBaseSkill {  // shared out among all; the lower the row, the surer the control
    void initMy() override {
        aim = {Enemy, Random_5};
        maxTimeout = 7_s;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Indexed by the row of the target, which must lie between 0 and 3. Row 0 never gets the
        // second control, row 1 rolls with 200, row 2 with 400.
        constexpr int byRow[] = {0, 200, 400, 1000};
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (!isSucceedRate(byRow[getTargetFormationRow(target.cell)])) return;
        createControlBuff(target, isSucceedRate(500) ? BUFF_TYPE_CONTROL_HUNMI : BUFF_TYPE_CONTROL_CHENMO);
    }
    void play(Cast& cast) override {
        // Keeps the sum at 2 however many are hit: four targets take 0.5 each, a single one the
        // full 2. There must be at least one, as first() is read too.
        ratio = 2.0 / double(cast.targets().size());
        Point place = getCombatHeroPos(cast.first().forceType, 5);
        place.x -= 525 * float(forward(hero->forceType));
        cast.charge(place)
            .start()
            .at(81_f)
            .sound("audio/sound/vo_male.mp3")
            .at(117_f)
            .sound("audio/sound/bomb_2.mp3")
            .hitAll()
            .tail()
            .back()
            .hook<qoLiuchan_4>();
    }
};

struct qoLiuchan_3 : qoBaseSkill {  // he enters with the shield; who hits him is locked, and hurts less from then on
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        ratio = 0.3;
        reduceStep = DamageStep::Liuchan;
    }
    void play(Cast& cast) override {
        cast.start().at(41_f).then([this] { createLiuChanShield(*hero, 1); }).tail();
    }
    double reduce(double damage, const Hit& hit) override {
        // The first blow of an attacker does full damage and only marks him. From the next one on,
        // as long as the mark lasts, his damage is lessened.
        if (!hasBuff(hit.attacker, BUFF_TYPE_MISC_SUODING)) {
            createSuodingBuff(hit.attacker);
            return damage;
        }
        bubble(JianMian, *hero);
        return lessened(damage, hit, *this);
    }
};

static Unit<qoLiuchan_0, qoLiuchan_1, qoLiuchan_2, qoLiuchan_3, qoLiuchan_4> liuchan{2102};
