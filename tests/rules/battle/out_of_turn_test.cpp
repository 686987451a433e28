// Where skills meet: follow-ups for blows out of turn, big skills that something comes between, turns and stuns.
#include "rules/battle/randomBattle.h"
#include "support/battle_fixture.h"

constexpr int Swordsman = 1, Archer = 5, Daoshi = 24, Xunyou = 1017, Yuji = 4007;

// Drives a field whose skills a test has begun by hand; stepUntil serves where rounds and waves
// must come by themselves. After 60 * 32 = 1920 ticks it gives up and returns false, so the caller
// has to check the answer. The condition is asked again at the end and must not change anything.
template <class Done> static bool tickUntil(Field& field, Done done) {
    for (int i = 0; i < 60 * 32 && !done(); i++) field.tick();
    return done();
}
// Has twice the patience of tickUntil, 3840 steps, since whole rounds may pass before the
// condition holds.
template <class Done> static bool stepUntil(qoCombat& battle, Done done) {
    for (int i = 0; i < 120 * 32 && !done(); i++) battle.step();
    return done();
}

// Fills the mana first, so a refusal has some other reason than want of mana.
static bool tap(qoHero& hero) {
    hero.curMp = 100;
    return hero.checkAndExecBigSkill();
}

// Deals no damage: it only names the attacker and wakes the answer. The name must be set first,
// since the answer is aimed at lastAttacker.
static void hitBy(qoHero& attacker, qoHero& target) {  // as at the end of that one's use
    target.lastAttacker = &attacker;
    target.execPassiveSkill(EPassiveTriggerType::Beattacked);
}

static void enterVoid(qoHero& hero) { hero.battle.buffs.createBuff(&hero, hero, BUFF_TYPE_MISC_YUJI, 0, 0, 30); }

// Follow-ups

TEST(FollowUps, ComeOnceWhoeverStruck) {
    // Each case is begun in two fresh fields: one counts the follow-ups, the other shows that one
    // comes for a death.
    struct Case {
        const char* what;
        int unit;
        void (*begin)(Field& field, qoHero& hero);
    };
    // Tries until an answer has begun and then stops at once, as a second one would spoil the
    // count of 1. It is static so that the lambdas below can use it without a capture; with one
    // they wouldn't convert to the function pointer in Case.
    static constexpr auto answer = [](Field& field, qoHero& hero) {
        for (int i = 0; i < 100 && !hero.cast; i++) hitBy(field.right(), hero);
    };
    for (auto [what, unit, begin] : {
             Case{"an arrow in answer", 1023, answer},
             {"an answer from the void", Yuji,
              [](Field&field, qoHero&hero) {
                  enterVoid(hero);
                  answer(field, hero);
              }},
             {"an answer that goes on with the big skill", 4101,
              [](Field&field, qoHero&hero) {
                  hero.energy.count = 4;
                  field.battle.buffs.createBuff(&hero, hero, BUFF_TYPE_MISC_HEIHUA, 0, 0, 2);
                  answer(field, hero);
              }},
             {"a halberd for a fallen friend", 4001,
              [](Field&field, qoHero&hero) {
                  // The friend is only named as fallen and goes on living; his country is set
                  // before the trigger that asks about him.
                  field.left(1).country = ECountryType::Qun;
                  field.battle.lastDiedHero = &field.left(1);
                  hero.execPassiveSkill(EPassiveTriggerType::FriendDied);
              }},
             {"the bolt of one who rises", 4017,
              [](Field&, qoHero&hero) {
                  hero.addHp(nullptr, -1e7);
                  hero.execPassiveSkill(EPassiveTriggerType::DeathAttack);
              }},
             {"missiles while a new round begins", 2011,
              [](Field&, qoHero&hero) {
                  // The flags of the round are cleared right after the cast has begun, so the
                  // skill has to finish across that border.
                  tap(hero);
                  hero.clearRoundFlag();
              }},
             {"lanterns that fall after their cast has ended", 19, [](Field&, qoHero&hero) { tap(hero); }},
         }) {
        Field counting({{.unit = unit, .awake = 1}, {Swordsman, 2}}, {{Xunyou}});  // he gathers a point for each follow-up
        counting.right().setState(State::ImmuneControl, true);
        begin(counting, counting.left());
        counting.settle();
        // Exactly one: 0 would be a follow-up lost, 2 the same one given twice.
        EXPECT_EQ(counting.right().energy.count, 1) << what;

        // With 10 hit points the enemy dies of the blow, and only a follow-up for it lets him
        // rise. Being healed then shows in cureStat.
        Field killing({{.unit = unit, .awake = 1}, {Swordsman, 2}}, {{Daoshi, 1, 10}});
        begin(killing, killing.left());
        killing.settle();
        EXPECT_GT(killing.right().cureStat, 0) << what << ": no second life";
    }
}

TEST(FollowUps, ComeForAFirstStrike) {
    Field field({{Swordsman, 1}, {Daoshi, 2}}, {{4013}}, COMBAT_TYPE_LEVEL);
    qoHero &archer = field.right(), &daoshi = field.left(1);
    field.battle.autoCombat = false;
    // Looks at the cast before its first target, since there may be no cast yet.
    auto aimsAtHim = [&] { return archer.curSkill == archer.skill(4) && archer.cast && &archer.cast->first() == &daoshi; };
    ASSERT_TRUE(stepUntil(field.battle, aimsAtHim));
    // He is weakened only once the shot is aimed at him, so that this shot kills him and nothing
    // earlier does.
    daoshi.curHp = 1;
    ASSERT_TRUE(stepUntil(field.battle, [&] { return daoshi.isDie(); }));
    EXPECT_TRUE(stepUntil(field.battle, [&] { return !daoshi.isDie(); }));
}

TEST(FollowUps, ComeForWhomNoBlowHasKilled) {
    for (int unit : {Daoshi, 4101}) {
        for (bool weapon : {false, true}) {
            Field field({{.unit = unit, .hp = 1000}}, {{Swordsman}});
            qoHero& hero = field.left();
            field.battle.buffs.createBuff(&hero, field.right(), BUFF_TYPE_MISC_LIUCHAN, 3, 0, 9);  // throws half of a blow back
            // Makes his own blow so heavy that the half thrown back is far more than his 1000 hit
            // points.
            hero.addPhysicAttack(1e5);
            hero.addMagicAttack(1e5);
            // The weapon's blow comes without any hero's skill; the other way he dies of what he
            // dealt himself. In both cases no enemy's skill has killed him, and still he must
            // rise.
            if (weapon) field.battle.calcLegendDamage(hero, EAttackType::Magic, 1e7);
            else hero.skill(0)->strike(field.right());
            ASSERT_TRUE(hero.isDie());
            EXPECT_TRUE(tickUntil(field, [&] { return !hero.isDie(); })) << unit << (weapon ? " by a weapon" : " by a reflection");
        }
    }
    Field field({{.unit = 4102}}, {{Daoshi, 1, 1000}});
    field.left().store(Gauge::Xuebao).cur = 0;  // he drains the enemy before he calls his dead
    field.turn(0, 2);
    EXPECT_TRUE(tickUntil(field, [&] { return !field.right().isDie(); }));
}

TEST(FollowUps, EndBetweenTwoWhoAnswerEveryBlow) {
    struct Eye : qoCombatView {
        // Writes down who is struck, not who strikes: "rlr" is the left one's blow, the answer to
        // it, and the answer to that.
        void behit(const qoHero& hero, int) override { blows += hero.forceType == ForceType::Left ? 'l' : 'r'; }
        std::string blows;
    } eye;
    for (int unit : {2004, 1007}) {
        eye.blows.clear();
        Fighter fighter{.unit = unit, .skills = {1, 1, 1, 0, 1}};
        Field field({fighter}, {fighter}, COMBAT_TYPE_LOCALTEST, 4);  // a seed by which no stun ends it
        // Listens only from here on, so nothing from the setting up of the field gets into the
        // string.
        field.battle.view = &eye;
        for (qoHero* hero : field.battle.getHeros()) {
            hero->setState(State::Xuesha, true);
            hero->curHp = hero->maxHp * 0.4;
        }
        field.turn(0, 2);
        EXPECT_EQ(eye.blows, "rlr") << unit;  // he strikes, is answered, and answers that
    }
}

TEST(FollowUps, EndBetweenTheVoidAndOneWhoAnswersEveryBlow) {
    Field field({{2004}}, {{Yuji}});
    qoHero& zhangfei = field.left();
    zhangfei.setState(State::Xuesha, true);
    enterVoid(field.right());
    field.turn(0, 2);
    // Proves that the void did answer; otherwise the quiet checked next would mean nothing.
    EXPECT_GT(zhangfei.behitStat, 0);
    EXPECT_FALSE(zhangfei.cast || field.right().cast || field.battle.effects.flying());
}

// He still strikes back while the last enemy falls: whoever has left the field mustn't come back for the blow.
TEST(FollowUps, EndBeforeTheNextWave) {
    // Counts changes of hit points for a hero who has already been freed. Only his address is
    // compared, and while gone is null nothing counts.
    struct Ear : qoCombatView {
        void freed(const qoHero& hero) override { gone = &hero; }
        void hpChanged(const qoHero& hero, double, bool, int, Time, Time) override { late += &hero == gone; }
        const qoHero* gone = nullptr;
        int late = 0;
    };
    Value record = battleInfo({{Swordsman}}, {{Swordsman}});
    record["EnemyFormation"].add(formation({{Swordsman}}));
    // Tries the answer at moments four steps apart after the enemy's death, from 0 up to 56 steps.
    for (int steps = 0; steps < 60; steps += 4) {
        Ear ear;
        qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL}, &ear);
        qoHero &enemy = *battle.getHeros(ForceType::Right)[0], &hero = *battle.getHeros(ForceType::Left)[0];
        ASSERT_TRUE(stepUntil(battle, [&] { return battle.fighting() && battle.round.getCurRound() == 1; }));
        enemy.addHp(nullptr, -1e9);
        ASSERT_TRUE(stepUntil(battle, [&] { return enemy.state == HeroState_Die && !hero.isActing(); }));
        for (int i = 0; i < steps; i++) battle.step();
        // Once the enemy has been freed there is no later moment to try, so the loop ends.
        if (ear.gone) break;
        qoBaseSkill& answer = *hero.skill(0);
        // Starts the skill by hand instead of through execSkill, since the target must be the
        // fallen enemy. The use has to be begun before its cast is played.
        answer.use.begin();
        answer.play(*answer.cast({&enemy}, answer));
        // Waits until the next wave is fighting, so that a blow landing late would have been
        // counted by then.
        ASSERT_TRUE(stepUntil(battle, [&] { return ear.gone && battle.fighting(); }));
        EXPECT_EQ(ear.late, 0) << steps;
    }
}

// At the highest speed an attack has less time, but what has begun is still played.
TEST(Waves, WaitForAnAttackThoughThePlayerSpeedsUpTheBattle) {
    Value record = battleInfo({{Swordsman}}, {{Swordsman}});
    record["EnemyFormation"].add(formation({{Swordsman}}));
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL});
    qoHero &enemy = *battle.getHeros(ForceType::Right)[0], &hero = *battle.getHeros(ForceType::Left)[0];
    ASSERT_TRUE(stepUntil(battle, [&] { return battle.fighting() && battle.round.getCurRound() == 1; }));
    enemy.addHp(nullptr, -1e9);
    ASSERT_TRUE(stepUntil(battle, [&] { return enemy.state == HeroState_Die && !hero.isActing(); }));
    qoBaseSkill& answer = *hero.skill(0);
    answer.use.begin();
    // The wait holds the attack back for four seconds, so it is still pending when the speed
    // changes.
    answer.play(answer.cast({&enemy}, answer)->wait(4_s));
    // Two seconds at 32 steps each: half of the wait is over when the player speeds up.
    for (int i = 0; i < 2 * 32; i++) battle.step();
    battle.speed = COMBAT_SPEED_BREAK;
    ASSERT_TRUE(stepUntil(battle, [&] { return battle.getCombatPlayer(ForceType::Right).curSection == 2; }));
    // Felling him took 1e9 already, so only more than that shows that the attack was still played.
    EXPECT_GT(enemy.behitStat, 1e9);
}

// Big skills

TEST(BigSkills, BeginAtOnceWhileAnotherPlays) {
    Field field({{2009, 1}, {2002, 2}}, {{Swordsman}});
    ASSERT_TRUE(tap(field.left(0)));
    // Being paused shows that the first big skill now holds everyone else.
    ASSERT_TRUE(tickUntil(field, [&] { return field.left(1).paused; }));
    ASSERT_TRUE(tap(field.left(1)));
    field.tick();
    // The second big skill frees its own hero without stopping the first, while the enemy stays
    // held for both.
    EXPECT_FALSE(field.left(0).paused || field.left(1).paused);
    EXPECT_TRUE(field.right().paused);
    EXPECT_FALSE(tap(field.left(1))) << "it would cut off his own";
}

TEST(BigSkills, ArePlayedBeforeTheirHerosAnswer) {
    using enum EPassiveTriggerType;
    struct Case {
        int unit, slot;
        EPassiveTriggerType trigger;
    };
    // The slot is that of the skill with which the unit answers the trigger.
    for (auto [unit, slot, trigger] :
         {Case{4101, 3, Beattacked},
          {4005, 3, Beattacked},
          {1102, 4, Beattacked},
          {3015, 3, Beattacked},
          {22, 3, FriendDied},
          {2018, 4, FriendDied}}) {
        Field field({{unit}}, {{Swordsman}});
        qoHero& hero = field.left();
        // Lets everything from the start of the battle run out, so that it can't be taken for the
        // answer.
        field.settle();
        ASSERT_TRUE(tap(hero));
        // The big skill has to be under way before the trigger comes.
        field.tick();
        hero.lastAttacker = &field.right();
        hero.execPassiveSkill(trigger);
        EXPECT_TRUE(tickUntil(field, [&, slot = slot] { return hero.skill(slot)->isActioning(); })) << unit << " never answers";
        // Read at the moment when the answer begins: a hit counted by then means that the big
        // skill has struck first.
        EXPECT_GT(hero.bigSkill->thisRoundHitCount, 0) << unit;
    }
}

TEST(BigSkills, OutlastAGodWeapon) {
    Value record = battleInfo({{Swordsman, 1, 9e6}}, {{Swordsman, 1, 9e6}});
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 3}, {"Energy", 100}});
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL, .autoCombat = false});
    qoHero& hero = *battle.getHeros(ForceType::Left)[0];
    ASSERT_TRUE(stepUntil(battle, [&] { return battle.round.getCurRound() == 2; }));  // his own turn is next
    ASSERT_TRUE(tap(hero));
    // A few steps bring him into his big skill before the weapon comes between.
    for (int i = 0; i < 10; i++) battle.step();
    ASSERT_TRUE(battle.getLegend().execBigSkill());
    ASSERT_TRUE(stepUntil(battle, [&] { return battle.round.getCurRound() == 3; }));
    // All three strikes must have landed by the next round; fewer would mean that the weapon cut
    // him off.
    EXPECT_EQ(hero.bigSkill->thisRoundHitCount, 3);
}

// However late he lets it loose: neither the end of the battle nor the next wave cuts it off.
TEST(BigSkills, ArePlayedInTheLastRoundToo) {
    // With one wave the end of the battle threatens the skill, with two the coming of the next
    // wave.
    for (int waves : {1, 2}) {
        Value record = battleInfo({{Swordsman, 1, 9e6}}, {{Swordsman, 1, 9e8}});
        // One round only, and an enemy with 9e8 hit points, so that the round's end and not a
        // death closes the fight.
        record.set("MaxRound", 1);
        record["SelfFormation"][0].set("BattleGod", {{"GodId", 3}, {"Energy", 100}});
        for (int i = 1; i < waves; i++)
            for (const char* side : {"SelfFormation", "EnemyFormation"}) record[side].add(formation({{Swordsman}}));
        for (bool weapon : {false, true})
            for (Time late = 0;; late += 2 * Step) {
                // Each pass is a new battle in which the skill comes two steps later than in the
                // pass before. The loop has no limit of its own and ends only through the break
                // below.
                qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL, .autoCombat = false});
                qoHero& hero = *battle.getHeros(ForceType::Left)[0];
                ASSERT_TRUE(stepUntil(battle, [&] { return battle.round.getCurRound() == 1; }));
                Time then = battle.now + late;
                ASSERT_TRUE(stepUntil(battle, [&] { return battle.now >= then || battle.isOver(); }));
                // The moment lies beyond the fight: the battle is over, or another hero stands in
                // his place because the wave has changed.
                if (battle.isOver() || battle.getHeros(ForceType::Left)[0] != &hero) break;
                // A refusal is allowed, as he may not be able to cast just then. The rule is only
                // that whatever was accepted is played to its end.
                if (weapon ? !battle.getLegend().execBigSkill() : !tap(hero)) continue;
                ASSERT_TRUE(stepUntil(battle, [&] { return battle.isOver() || battle.getHeros(ForceType::Left)[0] != &hero; }));
                // A weapon must no longer be playing when the wave changes or the battle ends; a
                // hero must have struck all three times.
                if (weapon) EXPECT_FALSE(battle.getLegend().isExecBigSkilling()) << late << " in " << waves;
                else EXPECT_EQ(hero.bigSkill->thisRoundHitCount, 3) << late << " in " << waves;
            }
    }
}

TEST(BigSkills, CountAsSuchInAChain) {
    Field field({{.unit = 1012, .awake = 1}}, {{Swordsman, 1, 10}, {Swordsman, 2}});
    // The ordinary attack is sure to kill the first enemy, which lets the chain go on to the
    // second.
    field.right().curHp = 1;
    field.left().skill(0)->execSkill();
    // Only skill 0 was ordered. The pause of the second enemy shows that the chain has come to the
    // big skill.
    ASSERT_TRUE(tickUntil(field, [&] { return field.right(1).paused; }));
    EXPECT_TRUE(field.left().isExecBigSkilling());
}

TEST(BigSkills, HoldTheOthersForAWhileAtMost) {
    Field field({{Swordsman}}, {{Swordsman}});
    Time began = field.battle.now;
    // Nobody lifts this pause, so it has to run out by itself, after 4.5 seconds give or take one
    // step.
    field.battle.pauseExclude(field.left());
    ASSERT_TRUE(tickUntil(field, [&] { return !field.right().paused; }));
    EXPECT_NEAR(field.battle.now - began, 4.5_s, Step);
}

TEST(BigSkills, FreeOnlyWhomTheyStrike) {  // Zhaoyun's spears, a cell at a time
    Field field({{2014}}, {{Swordsman, 1}, {Swordsman, 5}, {Swordsman, 9}});
    ASSERT_TRUE(tap(field.left()));
    ASSERT_TRUE(tickUntil(field, [&] { return field.left().damageStat > 0; }));
    // Taken at the first damage, when some may not have been struck yet: whoever was hit is free,
    // and whoever wasn't is still held.
    for (qoHero* enemy : field.battle.getHeros(ForceType::Right)) EXPECT_EQ(enemy->paused, enemy->behitStat == 0);
}

// Freed before the blow, an enemy would go on with his own attack in the darkened field.
TEST(BigSkills, HoldWhomTheyStrikeUntilTheBlow) {
    // Dark lasts from the moment the screen is darkened until it is lifted; only in between are
    // the enemies watched.
    struct Eye : qoCombatView {
        void screen(const qoHero&, bool) override { dark = true; }
        void lift(const qoHero&) override { dark = false; }
        bool dark = false;
    } eye;
    for (int unit : unitsWithSkills()) {
        Field field({{.unit = unit, .awake = 1}}, {{Swordsman, 1}, {Swordsman, 5}, {Swordsman, 9}});
        field.battle.view = &eye;
        // A big skill without damage has no blow to wait for.
        if (!field.left().bigSkill->isDamageSkill()) continue;
        ASSERT_TRUE(tap(field.left())) << unit;
        ASSERT_TRUE(tickUntil(field, [&] { return eye.dark; })) << unit;
        int early = 0;
        for (int i = 0; i < 60 * 32 && eye.dark; i++) {
            // Looks before each tick for enemies who can move though nothing has struck them.
            for (qoHero* enemy : field.battle.getHeros(ForceType::Right)) early += eye.dark && !enemy->paused && enemy->behitStat == 0;
            field.tick();
        }
        EXPECT_EQ(early, 0) << unit;
    }
}

TEST(BigSkills, LeaveTheArrowThatTheyCutOffWithoutFire) {
    Field field({{4005}}, {{Swordsman}});
    qoHero& chengong = field.left();
    (chengong.curSkill = chengong.skill(0))->execSkill();
    ASSERT_TRUE(tickUntil(field, [&] { return field.battle.effects.flying(); }));
    // The arrow is already in the air when the big skill ends the attack that shot it, so it lands
    // without that attack.
    ASSERT_TRUE(tap(chengong));
    field.settle();
    EXPECT_FALSE(field.right().is(State::Dianran));
}

// Turns

TEST(Turns, ComeOnceARoundThoughSomebodyIsRaised) {
    Field field({{Swordsman, 1}, {Swordsman, 2}, {Swordsman, 3}, {Swordsman, 4}}, {{Swordsman}}, COMBAT_TYPE_LEVEL);
    field.battle.autoCombat = false;
    // He is dead before his turn comes, and is raised only after the last of his side has had his.
    field.left(2).addHp(nullptr, -1e7);
    ASSERT_TRUE(stepUntil(field.battle, [&] { return field.left(3).accumRoundCount == 1; }));
    field.left(2).addHp(&field.left(3), 1000);
    ASSERT_TRUE(stepUntil(field.battle, [&] { return field.battle.round.getCurRound() == 2; }));
    // The raised one still gets his turn in this round, and nobody gets a second one because the
    // order has changed.
    for (qoHero* hero : field.battle.getHeros()) EXPECT_EQ(hero->accumRoundCount, 1) << hero->cell;
}

TEST(Turns, AreLostToAStunAlikeAtEverySpeed) {
    for (int speed : {COMBAT_SPEED_10, COMBAT_SPEED_20, COMBAT_SPEED_BREAK}) {
        Field field({{1016}}, {{Swordsman}}, COMBAT_TYPE_LEVEL);  // Caoren stuns in his second turn
        field.battle.autoCombat = false;
        field.battle.speed = speed;
        int acted = 0;
        // Watches rounds 1 to 3, in which the enemy has three turns and loses one of them.
        while (field.battle.round.getCurRound() < 4) {
            int turns = field.right().accumRoundCount;
            field.battle.step();
            // A turn lost to a stun is counted like any other but brings no cast. The step in
            // which the count rises therefore tells the two apart.
            acted += field.right().accumRoundCount > turns && field.right().cast;
        }
        EXPECT_EQ(acted, 2) << speed;
    }
}

TEST(Turns, LeaveAFullHeroAsMuchOfTheFightAtEverySpeed) {  // before he casts his big skill by himself
    for (int speed : {COMBAT_SPEED_10, COMBAT_SPEED_20, COMBAT_SPEED_BREAK}) {
        Field field({{Swordsman}}, {{Swordsman}}, COMBAT_TYPE_LEVEL);
        field.battle.speed = speed;
        field.left().curMp = 100;
        int steps = 0;
        // Checks before each tick and stops when he casts. The limit of 100 only keeps the loop
        // finite.
        for (; steps < 100 && !field.left().checkAutoBigSkill(); steps++) field.tick();
        // Turns steps into seconds of action. At a speed of 100, 38 steps give 38 / 32 = 1.19; at
        // 200, 19 steps give the same.
        EXPECT_NEAR(steps * speed / 100.0 / 32, 1.2, 0.1) << speed;  // seconds of action
    }
}

TEST(Turns, WaitForAnAttackThatABigSkillHeldUp) {
    constexpr int Caozhang = 1023, DongzhuoSP = 4102;
    Field field({{Caozhang}}, {{DongzhuoSP}}, COMBAT_TYPE_LEVEL);
    field.battle.autoCombat = false;
    qoHero& enemy = field.right();
    enemy.store(Gauge::Xuebao).cur = 0;  // so his attack takes long
    ASSERT_TRUE(stepUntil(field.battle, [&] { return enemy.hasSkillExecing(); }));
    ASSERT_TRUE(tap(field.left()));
    // The big skill holds him in the middle of his attack, so his turn takes longer than usual.
    ASSERT_TRUE(stepUntil(field.battle, [&] { return enemy.roundEnded; }));
    // He is still the attacker when his round ends, so nobody else's turn began while he was held.
    EXPECT_EQ(field.battle.round.attackerHero, &enemy);
}

TEST(Turns, EndAtHome) {  // also when his own answer or big skill has cut off the attack for which he had left
    for (int unit : unitsWithSkills())
        for (bool taps : {false, true}) {
            Field field({{.unit = unit, .awake = 1}}, {{Swordsman}});
            qoHero& hero = field.left();
            field.settle();
            (hero.curSkill = hero.skill(0))->execSkill();
            // Waits until he has left his place. Some attack from where they stand, and then the
            // end of the cast is enough, so the result isn't checked.
            tickUntil(field, [&] { return hero.position != hero.fixPosition || !hero.cast; });
            if (taps) tap(hero);
            else hitBy(field.right(), hero);
            field.settle();
            EXPECT_TRUE(hero.position == hero.fixPosition) << unit << (taps ? " after his big skill" : " after his answer");
        }
}

TEST(Turns, EndAtHomeAlsoForWhoWasRaisedOrDrivenBackMeanwhile) {
    constexpr int Zhanghe = 1012;  // who has a second life
    for (int unit : {Zhanghe, Swordsman}) {
        Field field({{Swordsman}}, {{unit}});
        qoHero& hero = field.right();
        hero.skill(0)->execSkill();
        // He must be away from home when he is killed or driven back, or there would be no way
        // back to test.
        ASSERT_TRUE(tickUntil(field, [&] { return hero.position != hero.fixPosition; }));
        if (unit == Zhanghe) {
            // Kills him and calls his second life by hand, while his attack is still out in the
            // field.
            hero.addHp(nullptr, -1e7);
            hero.execPassiveSkill(EPassiveTriggerType::DeathAttack);
        } else EXPECT_TRUE(hero.execBitui(field.left()));
        field.settle();
        EXPECT_FALSE(hero.isDie());
        EXPECT_TRUE(hero.position == hero.fixPosition) << unit;
    }
}

TEST(Turns, DoNotRaiseWhomAReflectionKilled) {
    struct Case {
        int unit, slot;
    };
    // The slot is the skill he uses in his turn. He dies of his own blow thrown back and must
    // still be dead when the turn is over.
    for (auto [unit, slot] : {Case{1011, 0}, {2012, 2}, {3018, 1}, {2002, 1}, {4021, 1}, {25, 0}}) {
        Field field({{unit}}, {{Swordsman}});
        qoHero& hero = field.left();
        hero.curHp = 5;
        field.battle.buffs.createBuff(&hero, field.right(), BUFF_TYPE_MISC_LIUCHAN, 3, 0, 9);  // throws half of a blow back
        // Half of such a blow is far more than the 5 hit points he has left.
        hero.addPhysicAttack(1e5);
        field.turn(hero, slot);
        EXPECT_TRUE(hero.isDie()) << unit;
    }
}

TEST(Turns, GoOnFromARepeatWithAnOrdinarySkill) {
    Field field({{2103}}, {{Swordsman}});
    qoHero& zhaoyun = field.left();
    zhaoyun.energy.count = 2;
    zhaoyun.skill(0)->execSkill(true);
    ASSERT_TRUE(tickUntil(field, [&] { return field.battle.effects.flying(); }));
    // Remembers the damage so far, so that only the next blow is measured.
    double before = zhaoyun.damageStat;
    ASSERT_TRUE(tickUntil(field, [&] { return zhaoyun.damageStat > before; }));
    // The bound is 600 * 1.3 * 1.9 = 1482, which the difference must exceed.
    EXPECT_GT(zhaoyun.damageStat - before, 600 * 1.3 * 1.9);  // critical, since the repeat has locked him
}

TEST(Turns, AreAnsweredAtWhoHitLast) {
    for (int unit : {2004, 1015, Yuji}) {
        Field field({{.unit = unit, .awake = 1}}, {{Swordsman, 1}, {Archer, 2}});
        qoHero& hero = field.left();
        field.settle();
        if (unit == Yuji) enterVoid(hero);
        else field.turn(0, 0);  // that readies Zhangchunhua
        hero.setState(State::Xuesha, true);
        double first = field.right(0).behitStat, last = field.right(1).behitStat;
        hitBy(field.right(0), hero);
        // The answer has been called for against the first enemy, but another strikes before it is
        // played. It must look for its target late enough to find this one.
        hero.lastAttacker = &field.right(1);
        field.settle();
        // Exactly equal, since not even a part of the answer may fall on the first.
        EXPECT_EQ(field.right(0).behitStat, first) << unit;
        EXPECT_GT(field.right(1).behitStat, last) << unit;
    }
}

// Chains

TEST(Chains, EndThoughTheyComeRoundForEver) {
    // Plays itself again as soon as its screen is lifted, so nothing in the skill ever ends the
    // chain.
    struct Circle : qoBaseSkill {
        void play(Cast& cast) override {
            cast.screen().start().wait(1_s).lift().then([this] { playFor(*srcSkill); });
        }
    };
    // Does the same with missiles: each hit ends the use and shoots again. Between two shots no
    // cast need be playing.
    struct Volley : qoBaseSkill {
        void initMy() override { form = Missile; }
        void hited(const Hit&) override {
            endUse();
            playFor(*srcSkill);
        }
    };
    // Slot 1 is the big skill, so the chain is tried as an ordinary attack and as one that holds
    // the others.
    for (int slot : {0, 1})
        for (bool shoots : {false, true}) {
            Field field({{Swordsman}}, {{Swordsman}});
            field.battle.speed = COMBAT_SPEED_BREAK;
            qoHero& hero = field.left();
            auto& skill = hero.skills[slot];
            if (shoots) skill = std::make_unique<Volley>();
            else skill = std::make_unique<Circle>();
            // A skill put in by hand knows neither its hero nor its slot. Both are set before
            // initMy, where Volley chooses its form.
            skill->hero = &hero;
            skill->slot = slot;
            skill->initMy();
            // For slot 1 the old big skill has just been destroyed with its unique_ptr, so the
            // hero's pointer to it must be renewed.
            hero.bigSkill = hero.skill(1);
            skill->execSkill();
            // All three must be quiet: with a missile in the air the chain goes on although no
            // cast is playing.
            auto rests = [&] { return !hero.cast && !skill->isActioning() && !field.battle.effects.flying(); };
            EXPECT_TRUE(tickUntil(field, rests)) << slot << shoots;
            // The battle has to end the chain and also let go of whoever it held.
            EXPECT_FALSE(field.right().paused);
        }
}

TEST(FollowUps, WhoDiesOfACharmingArrowTurnsAgainstNobodyOfHisSide) {
    Field field({{3004}}, {{.unit = 3012, .hp = 10}, {1, 2}, {1, 3}});
    field.turn(0, 1);
    EXPECT_TRUE(field.right(0).isDie());
    // His friend still has the full 9e5, so the dying one's blow didn't fall on his own side; the
    // loss on the left shows that it was struck all the same.
    EXPECT_EQ(field.right(1).curHp, 9e5);
    EXPECT_LT(field.left().curHp, 9e5);
}
