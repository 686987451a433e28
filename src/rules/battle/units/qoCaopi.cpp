/*
 * Stones go from the hero's hand, kept in his energy, to a board that belongs to each side, and
 * they deal damage as they land or are lifted. Slot 0 draws a stone and lays the hand; a full
 * board sends it on to slot 1, which lifts one colour, and an empty board sends slot 1 back to
 * slot 0. Both hold their use open and count stones in rest(), which passes to slot 3 or ends the
 * use. Slot 2 recolours the board and chains to slot 0 or 1, while slot 4 adds stones to the hand.
 */
#include "rules/battle/qoBaseSkill.h"

// He plays go on the enemy's formation. Laying his stones (slot 0) and lifting those of a colour (slot 1) hurts, and each may
// hand over to the other; what lies there in the end heals or guards him (slot 3).

struct StoneSkill : qoBaseSkill {
    int hitIndex = 0, hitCount = 0;  // stones that have come to rest, of how many
    StoneSkill() { maxTimeout = 9_s; }
    qoCombatQipan& board(ForceType side) const { return battle().getCombatPlayer(side).qipan; }
    // The board opposite his own side, even while charm turns his targets round; slots 0 and 1
    // therefore go by the side of their first target instead.
    qoCombatQipan& board() const { return board(getFlipForceType(hero->forceType)); }
    void addRandomQizi() { hero->energy.addStone(isSucceedRate(500) ? Heiqi : Baiqi); }
    void rest();
};

struct qoCaopi_3 : StoneSkill {
    void initMy() override { aim = {Self, Self}; }
    void action() override {}
    // Refuses while another skill than the source is in progress or when no stone lies on the
    // enemy's board. The false makes rest() end the use of the skill that asked.
    bool playFor(qoBaseSkill& source) override {
        if ((hero->curSkill && hero->curSkill != &source) || board().isEmpty()) return false;
        return StoneSkill::playFor(source);
    }
    void play(Cast& cast) override {
        cast.start()
            .at(23_f)
            .then([this] {
                // Only a majority of white heals; a tie guards. Two black and three white heal,
                // with 600 magic attack and a base of 80, for 380, while two of each give the
                // defence buff.
                if (board().getQiziCount(Heiqi) < board().getQiziCount(Baiqi)) {
                    playSound("audio/sound/rise_normal.mp3");
                    addHp(*hero, hero->magicAttack * 0.5 + getDamageAbsBase());
                    createInstantEffect(*hero, 2003);
                } else createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.5, 0, 2);
            })
            .tail();
    }
};

// Only the last stone goes further: of three, the first two just count, and the third tries slot 3
// and ends the use if that refuses. The test is for equality, so both counters must start from 0
// in each use.
void StoneSkill::rest() {
    if (++hitIndex == hitCount && !chain<qoCaopi_3>()) endUse();
}

struct qoCaopi_4 : StoneSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        sequenceName = "show";
    }
    // The count takes in the living of Wei on his side; the one taken off is himself.
    int others() const { return battle().getLiveCountryCount(hero->forceType, ECountryType::Wei) - 1; }
    void action() override {
        if (others() > 0) StoneSkill::action();
    }
    void play(Cast& cast) override {
        cast.start()
            .at(16_f)
            .sound("audio/sound/rise_normal.mp3")
            .then([this] {
                // Counted again, since friends may have fallen since action(). Three others bring
                // three black stones, 0.15 more magic damage and three times the base value.
                int more = others();
                if (more <= 0) return;
                for (int i = 0; i < more; i++) hero->energy.addStone(Heiqi);
                hero->addExtraMagicDamageRatio(0.05 * more);
                hero->addExtraMagicDamageAbs(getDamageAbsBase() * more);
                bubble(MagicDamageUp, *hero);
            })
            .tail()
            .back();
    }
    void checkLuozi(const Stone& stone) {  // one that lands on a cursed hero brings another
        qoHero* under = battle().getLiveHeroByFormationIndex(stone.side, stone.cell);
        if (under && under->is(Zuzhou)) {
            popupSkillBubble();
            addRandomQizi();
        }
    }
};

struct qoCaopi_1 : StoneSkill {
    int riseEffectId = 0;
    void initMy() override {
        aim = {Enemy, Random_5};
        // Taken out of the record and kept here, because play() shows this effect itself, at a
        // place of its own.
        riseEffectId = std::exchange(skillRecord.riseEffectId, 0);
    }
    // Full until the first stone has come to rest, a tenth afterwards: a base of 200 counts as 200
    // and then as 20.
    double getDamageRatio(const qoHero&) const override { return hitIndex < 1 ? 1 : 0.1; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
    void play(Cast& cast) override;
    void take(const Targets& targets);
};

struct qoCaopi_0 : StoneSkill {
    EQiziType colour = NoQizi;  // of the stone that strikes
    void initMy() override {
        ratio = 0.4;
        hero->energy.visible = true;
    }
    // Goes by the colour that land() has just set: white gives him 5 MP for each hit, black has an
    // even chance to control the one hit.
    void onHit(qoHero& target, const Hit&) override {
        if (colour == Baiqi) giveMp(*hero, 5);
        else if (isSucceedRate(500)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    // The stone is drawn before the board is checked, so it is already in hand when a full board
    // hands over to slot 1. Without targets nothing is drawn, and the result tells whether a cast
    // was given.
    bool playFor(qoBaseSkill& source) override {
        Targets targets = selectTarget();
        srcSkill = &source;
        if (!targets.empty()) addRandomQizi();
        if (!targets.empty() && board(targets.front()->forceType).isFull()) return chain<qoCaopi_1>();  // a charmed one's is his own side's
        Cast* steps = cast(targets, source);
        if (steps) play(*steps);
        return steps;
    }
    void play(Cast& cast) override {
        hitIndex = hitCount = 0;
        cast.start().at(18_f).then([this, side = cast.first().forceType] { lay(side); }).tail().hold();
    }
    void lay(ForceType side) {
        Time delay = 0;
        auto gauge = hero->energy.stones;
        // Each stone leaves a quarter of a second after the one before: three go at 0, 0.25 and
        // 0.5 s, and hitCount ends at 3.
        for (int i = 0; i < hero->energy.count; i++, delay += 0.25_s, hitCount++) {
            if (board(side).isFull()) {  // the rest stays in hand
                // Out of reach for a board of nine cells, so stones still on their way can't make
                // rest() end the use that slot 1 is taking over.
                hitCount = 10;
                chain<qoCaopi_1>();
                return;
            }
            board(side).setRandomPosQizi(
                EQiziType(gauge[i]), delay, [this](const Stone& stone) { land(stone); }, [this](const Stone&) { rest(); });
        }
        hero->energy.clearCount();
    }
    // The colour must be set before the blows, as onHit reads it. Living heroes on the stone's
    // cell and on those next to it are struck, so one hero can be hit by several stones of a hand.
    void land(const Stone& stone) {
        if (auto* luck = sibling<qoCaopi_4>()) luck->checkLuozi(stone);
        colour = stone.colour;
        for (qoHero* target : battle().getHeros(stone.side, true))
            if (target->cell == stone.cell || isNextTo(target->cell, stone.cell)) strike(*target);
    }
};

// The reset also restores the full damage of the first stone, as getDamageRatio reads hitIndex.
// The targets are kept from the start of the cast, so each lifted stone strikes that same group.
void qoCaopi_1::play(Cast& cast) {
    hitIndex = hitCount = 0;
    Point middle = getCombatHeroPos(cast.first().forceType, 5);
    cast.screen().sound("audio/sound/rise_normal.mp3").start().bomb();
    cast.then([this, middle] { createBombEffect(getFlipForceType(hero->forceType), {middle.x, middle.y + 170}, riseEffectId); });
    cast.at(82_f).lift().then([this, targets = cast.targets()] { take(targets); }).tail().hold();
}

void qoCaopi_1::take(const Targets& targets) {
    playSound("audio/sound/vo_male.mp3");
    qoCombatQipan& stones = board(targets[0]->forceType);
    if (stones.isEmpty()) {
        chain<qoCaopi_0>();
        return;
    }
    bool white = isSucceedRate(500);
    // A board of one colour overrules the draw: all black gives black even if white was drawn. So
    // at least one stone is lifted, and rest() is called to bring the held use to its end.
    EQiziType colour = stones.isAllOneColor(Baiqi) || (white && !stones.isAllOneColor(Heiqi)) ? Baiqi : Heiqi;
    Time delay = 0;
    for (int cell = 1; cell <= 9; cell++) {
        if (stones.getQizi(cell) != colour) continue;
        stones.setQizi(
            cell, NoQizi, delay,
            [this, targets](const Stone&) {
                for (qoHero* target : targets) strike(*target);
            },
            [this](const Stone&) { rest(); });
        // The delay grows only for stones that are lifted, not for cells passed over: three of
        // them go at 0, 14 and 28 frames.
        delay += 14_f;
        hitCount++;
    }
}

struct qoCaopi_2 : StoneSkill {  // turns all stones to one colour, and goes on with what suits it
    bool white = true;
    void initMy() override {
        aim = {Enemy, Condition_MinMagicDefend};
        sequenceName = "skill4";
    }
    // The colour is found at frame 38 and read only in the last step, so the chain has to be
    // chosen there and not while the steps are built. White goes on to lay more stones; otherwise
    // slot 1 lifts them, and if it finds the board empty it turns to slot 0 by itself.
    void play(Cast& cast) override {
        cast.start()
            .at(38_f)
            .sound("audio/sound/rise_normal.mp3")
            .then([this, side = cast.first().forceType] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.3, getDamageAbsBase(), 2);
                white = board(side).randomOneColor();
            })
            .tail()
            .then([this] {
                if (white) chain<qoCaopi_0>();
                else chain<qoCaopi_1>();
            });
    }
};

static Unit<qoCaopi_0, qoCaopi_1, qoCaopi_2, qoCaopi_3, qoCaopi_4> caopi{1101, {.gauge = Energy::Stones, .charges = 5}};
