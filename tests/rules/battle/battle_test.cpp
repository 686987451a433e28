/*
 * Plays small battles and checks the numbers and the order of events that come out. Most tests
 * build a Field from two short lists of units, written as unit, cell, HP, attack and defence,
 * change a hero or give him a buff, then call one rule directly or play a turn and let it settle.
 * Tests of rounds, waves and whole battles build a qoCombat from a record instead and step it
 * until something has happened. Where the outcome alone tells too little, a view is attached to
 * the battle and notes what it is told.
 */
#include "rules/battle/randomBattle.h"
#include "rules/hero/qoHeroTable.h"
#include "support/battle_fixture.h"
#include <cstring>

// Chance

TEST(Chance, DrawsOnlyForWhatIsOpen) {
    Chance chance(5);
    EXPECT_FALSE(chance.isSucceedRate(0));
    EXPECT_FALSE(chance.isSucceedRate(-5));
    EXPECT_TRUE(chance.isSucceedRate(1000));
    // Rates of 0 or less and of 1000 are settled without touching the generator. A draw more or
    // less would shift all later chances, so replays depend on this count.
    EXPECT_EQ(chance.draws, 0);
    EXPECT_TRUE(chance.isSucceedRate(999));  // certain too, but it draws
    EXPECT_EQ(chance.draws, 1);
    int hits = 0;
    for (int i = 0; i < 100000; i++) hits += chance.isSucceedRate(50);
    // A rate of 50 succeeds 6 times in 100, not 5. The standard deviation over 100000 tries is
    // about 75, so 300 allows four of them, while 5000 hits would fail clearly.
    EXPECT_NEAR(hits, 6000, 300);  // 6 of 100
}

// Damage

static double blow(Field& field, int times = 1) {  // what the right hero's normal attack does to the left one, on average: never critical
    double sum = 0;
    // calcDamage really deals the blow, so with many repetitions the left hero needs HP enough to
    // outlast them.
    for (int i = 0; i < times; i++) sum += field.battle.calcDamage(field.right(), field.left(), *field.right().skill(0)).damage;
    return sum / times;
}

TEST(Damage, FollowsAttackAndDefence) {
    struct Case {
        double attack, defend, expected;
    };
    // Against low defence the two are subtracted: 1000 - 300 = 700. The next two cases fit attack
    // * attack / (4.25 * defence): 1000000 / 2550 is about 392, and 1000000 / 8500 about 118. The
    // last would give next to nothing and is held at 1.
    for (auto [attack, defend, expected] :
         {Case{1000, 300, 700}, {1000, 600, 1000 / 2.55}, {1000, 2000, 1000.0 * 1000 / 8500}, {10, 9000, 1}}) {
        Field field({{1, 1, 9e7, 900, defend}}, {{1, 1, 9e5, attack}});
        // The skill adds a flat amount of its own, which has to go on top of what attack and
        // defence give.
        double absolute = field.right().skill(0)->getDamageAbsBase();
        EXPECT_NEAR(blow(field, 50), expected + absolute, (expected + absolute) * 0.02 + 1) << attack << " against " << defend;
    }
}

TEST(Damage, ChangesInItsOrder) {
    struct Case {
        const char* what;
        void (*set)(qoHero& attacker, qoHero& target);
        double factor;
    };
    // Ratios of the same kind are summed before they multiply: 1 + 0.5 - 0.2 = 1.3, not 1.5 * 0.8
    // = 1.2. The turn shield multiplies afterwards: 1.5 * (1 - 0.5) = 0.75. The curse carries a
    // negative value and so adds a quarter.
    for (auto [what, set, factor] : {
             Case{"extra damage", [](qoHero&a, qoHero&) { a.addExtraPhysicDamageRatio(0.5); }, 1.5},
             {"defence and weakness add up",
              [](qoHero&a, qoHero&t) {
                  a.addExtraPhysicDamageRatio(0.5);
                  t.addExtraPhysicDamageDefendRatio(0.2);
              },
              1.3},
             {"a turn shield takes its part of what is left",
              [](qoHero&a, qoHero&t) {
                  a.addExtraPhysicDamageRatio(0.5);
                  t.battle.buffs.createBuff(&t, t, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, 0, 2);
              },
              0.75},
             {"a curse", [](qoHero&a, qoHero&t) { t.battle.buffs.createBuff(&a, t, BUFF_TYPE_MISC_ZUZHOU, -0.25, 0, 2); }, 1.25},
             {"magic alone is held off", [](qoHero&, qoHero&t) { t.addExtraMagicDamageDefendRatio(0.9); }, 1},
         }) {
        // Two fields built alike, one left as it is: in the quotient everything they share cancels
        // out, and only the change can move it away from 1.
        Field plain({{1, 1, 9e7}}, {{1, 1, 9e5, 1000}}), changed({{1, 1, 9e7}}, {{1, 1, 9e5, 1000}});
        set(changed.right(), changed.left());
        EXPECT_NEAR(blow(changed, 50) / blow(plain, 50), factor, 0.02) << what;
    }
}

TEST(Damage, IsRefusedByTheImmune) {
    Field field({{1}}, {{1}});
    field.battle.buffs.createBuff(&field.left(), field.left(), BUFF_TYPE_IMMUNE_PHYSICDAMAGE, 0, 0, 1);
    EXPECT_EQ(blow(field), 0);
    // A refused blow must not leave a follow-up waiting either.
    EXPECT_FALSE(field.battle.followUps.pending());
    // The same skill counts as magic once its owner's attack type does, and the immunity covers
    // physical damage alone.
    field.right().attackType = EAttackType::Magic;
    EXPECT_GT(blow(field), 0);
}

TEST(Damage, GivesMpToBoth) {
    Field field({{1}}, {{1, 1, 10}});
    // The target has 10 HP, so the first blow kills. The second meets a dead man and must not
    // report another kill, or whatever hangs on a kill would happen twice.
    EXPECT_TRUE(field.battle.calcDamage(field.left(), field.right(), *field.left().skill(0)).killed);
    EXPECT_EQ(field.left().curMp, 30);
    EXPECT_FALSE(field.battle.calcDamage(field.left(), field.right(), *field.left().skill(0)).killed);  // only once
}

TEST(Damage, BelowNothingFillsNoShield) {
    Field field({{3102}}, {{1, 1, 9e5, 1}});
    field.right().setState(State::Dianran, true);  // for who burns he takes more off than there is
    // The reductions outweigh the damage, yet each of the three blows does the least amount, 1. A
    // negative result would otherwise be free to turn up as shield.
    EXPECT_EQ(blow(field, 3), 1);
    EXPECT_EQ(field.left().getShield(Shield::Physic), 0);
}

TEST(Damage, InTheVoidIsNoticedOnlyWithTheSkillForIt) {
    // The fourth skill is the one that matters. The damage is 0 with it and without it; the only
    // difference is whether the blow leaves its attacker in lastAttacker.
    for (int learnt : {0, 1}) {
        Field field({{.unit = 4007, .skills = {1, 1, 1, learnt, 0}}}, {{1}});
        field.battle.buffs.createBuff(&field.left(), field.left(), BUFF_TYPE_MISC_YUJI, 0, 0, 30);
        EXPECT_EQ(blow(field), 0);
        EXPECT_EQ(field.left().lastAttacker != nullptr, learnt);
    }
}

// Properties

TEST(Properties, OfALocalBattleComeFromTheTemplate) {
    Value record = battleInfo({{.unit = 4003, .level = 1}}, {{1}});
    // With the list of attributes emptied, the battle has to work them out from the hero table and
    // the level.
    record["SelfFormation"][0]["HeroList"][0].set("HeroAttr", Value::list());
    qoCombat battle({.record = record});
    qoHero& hero = *battle.getHeros(ForceType::Left)[0];
    auto& row = qoHeroTable[4003];
    EXPECT_EQ(hero.maxHp, row.hpBase + 10 * row.tiliBase);
    EXPECT_EQ(hero.magicAttack, row.magicAttackBase + 2 * row.intelligenceBase);
    EXPECT_EQ(hero.hit, 950 + row.hitBase);
}

TEST(Properties, SufferABlockPenaltyWhateverCameFirst) {
    Field field({{1}}, {{1}});
    qoHero& hero = field.left();
    hero.addBlock(-50);
    // The penalty of 50 doesn't show, for block is not shown below the base value, but it is
    // remembered: the 100 added next yields only 50 more. Were it cut off when it came, the order
    // of the two calls would change the result.
    EXPECT_EQ(hero.block, hero.base.block);  // what he came with is his
    hero.addBlock(100);
    EXPECT_EQ(hero.block, hero.base.block + 50);
}

// HP

TEST(Hp, GoesThroughWoundsShieldsAndBosses) {
    Field field({{1, 1, 1000}}, {{1}});
    qoHero& hero = field.left();
    hero.curHp = 100;
    hero.setState(State::Zhongshang, true);
    hero.setState(State::Zhuoshao, true);
    // Wounds and burning together leave 35 of the 100 healed. cureStat counts what arrived, not
    // what was offered.
    hero.addHp(&hero, 100);
    EXPECT_EQ(hero.curHp, 135);
    EXPECT_EQ(hero.cureStat, 35);

    hero.setShield(Shield::Physic, 200);
    hero.setShield(Shield::PM, 100);
    // Magic uses up the PM shield alone: 500 - 100 = 400. The physical shield of 200 has to
    // survive this for the next sum to come out.
    EXPECT_EQ(hero.useDamageShield(500, EAttackType::Magic), 400);
    hero.setShield(Shield::PM, 100);
    // A physical blow goes through both: 500 - 100 - 200 = 200.
    EXPECT_EQ(hero.useDamageShield(500, EAttackType::Physic), 200);

    Field world({{1}}, {{1, 1, 1000}}, COMBAT_TYPE_WORLDBOSS);
    // The 1000 HP from the record is replaced by the boss's own 4000000, and a twentieth of that,
    // 200000, is the most that one loss may take.
    EXPECT_EQ(world.right().maxHp, 4e6);
    world.right().addHp(nullptr, -3e6);
    EXPECT_EQ(world.right().curHp, 4e6 - 2e5);  // a twentieth at once
}

// Buffs

TEST(Buffs, LeaveNothingBehind) {
    Field field({{1001}}, {{1}});
    qoHero& hero = field.left();
    for (auto& row : qoBuffTable) {
        // Rows that are only variants of another buff type are skipped.
        if (row.id != row.buffType || row.id == BUFF_TYPE_MISC_GUOJIA_CHUISI) continue;  // the dying struggle ends in death
        // Copies just the Powers part of the hero. It is taken anew for each row, so a difference
        // is reported for the buff that made it.
        Powers before = hero;
        double maxHp = hero.maxHp;
        // A buff that is refused has nothing to remove.
        if (!field.battle.buffs.createBuff(&field.right(), hero, row.id, 0.3, 50, 3)) continue;
        field.battle.buffs.removeBuff(hero, row.id);
        // These three states are cleared by hand, so the comparison of states below says nothing
        // about them.
        hero.setState(State::Yikong, false);
        hero.setState(State::YikongNeedExit, false);
        hero.setState(State::DongbaiHeihuaTriggered, false);
        EXPECT_EQ(hero.states, before.states) << row.id;
        EXPECT_EQ(hero.physicAttack, before.physicAttack) << row.id;
        EXPECT_EQ(hero.extraPhysicDamageRatio, before.extraPhysicDamageRatio) << row.id;
        EXPECT_EQ(hero.extraMagicDamageDefendRatio, before.extraMagicDamageDefendRatio) << row.id;
        EXPECT_EQ(hero.buffRoundHpAdd, before.buffRoundHpAdd) << row.id;
        EXPECT_EQ(hero.chaofengSrc, nullptr) << row.id;
        EXPECT_EQ(hero.getMsPercent(), 0) << row.id;
        EXPECT_EQ(hero.maxHp, maxHp) << row.id;
    }
}

TEST(Buffs, LastSoManyOfTheBearersTurns) {
    Field field({{1}}, {{1}});
    qoHero& hero = field.left();
    auto& buffs = field.battle.buffs;
    // One turn of this hero alone, without waiting for the round to reach him: the flags of the
    // last turn go, the new one begins, and all it sets off is played out.
    auto turn = [&] {
        hero.clearRoundFlag();
        hero.roundBegin();
        field.settle();
    };
    buffs.createBuff(&field.right(), hero, BUFF_TYPE_PROPERTY_PHYSICATTACK, 100, 0, 2);
    turn();
    // The buff of 100 on an attack of 900 lasts two turns: it still counts in the first and is
    // gone after the second.
    EXPECT_EQ(hero.physicAttack, 1000);
    turn();
    EXPECT_EQ(hero.physicAttack, 900);

    buffs.createControlBuff(&field.right(), hero, BUFF_TYPE_CONTROL_HUNMI);
    // His enemy's HP tells whether he acted: it stays the same in the turn the stun costs him and
    // drops in the next.
    double hp = field.right().curHp;
    turn();
    EXPECT_EQ(field.right().curHp, hp);  // it costs him one turn,
    for (int i = 0; i < 20; i++) field.tick();
    turn();
    EXPECT_LT(field.right().curHp, hp);  // not two
}

TEST(Buffs, ReplaceOrStack) {
    Field field({{1}, {1, 2}}, {{1}});
    qoHero& bearer = field.right();
    auto& buffs = field.battle.buffs;
    // The second attacker comes twice, and his later buff replaces his earlier one: 900 + 50 + 50
    // = 1000, where stacking all three would give 1050. Of taunts there is one at a time, whoever
    // it comes from, and the latest wins.
    for (qoHero* attacker : {&field.left(0), &field.left(1), &field.left(1)}) {
        buffs.createBuff(attacker, bearer, BUFF_TYPE_PROPERTY_PHYSICATTACK, 50, 0, 3);
        buffs.createControlBuff(attacker, bearer, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    EXPECT_EQ(bearer.physicAttack, 1000);  // one from each attacker
    EXPECT_EQ(bearer.chaofengSrc, &field.left(1));
    buffs.removeBuff(bearer, BUFF_TYPE_CONTROL_CHAOFENG);
    EXPECT_FALSE(bearer.isChaofeng());  // there was but one
}

TEST(Buffs, MayLowerTheGreatestHp) {  // as the maze's traps do
    Value record = battleInfo({{1, 1, 1000}}, {{1}});
    record["SelfFormation"][0].set("BuffList", Value::list({30018}));
    qoCombat battle({.record = record, .type = COMBAT_TYPE_MAZENPC});
    qoHero& hero = *battle.getHeros(ForceType::Left)[0];
    EXPECT_EQ(hero.maxHp, 800);
    // Current HP comes down along with the maximum, from 1000 to 800, since it may not exceed it.
    EXPECT_EQ(hero.curHp, 800);

    struct Eye : qoCombatView {
        // Sums whatever change of HP is announced. Giving back the 200 has to happen silently, or
        // it would appear as healing.
        void hpChanged(const qoHero&, double amount, bool, int, Time, Time) override { healed += amount; }
        double healed = 0;
    } eye;
    battle.view = &eye;
    battle.buffs.removeBuff(hero, 30018);  // at the latest when the battle is won
    EXPECT_EQ(hero.maxHp, 1000);
    EXPECT_EQ(hero.curHp, 1000);
    EXPECT_EQ(eye.healed, 0) << "nobody has healed him";
    EXPECT_EQ(hero.cureStat, 0);
}

TEST(Buffs, OfAWholeSideLeaveOutWhoWasDead) {
    Field field({{3017, 1}, {1, 2}, {1, 3}}, {{1}});
    // He is dead while the skill is cast and gets HP only afterwards, so a buff on him could only
    // have come from being counted among the living.
    field.left(2).addHp(nullptr, -1e7);
    field.turn(0, 1);
    field.left(2).addHp(nullptr, 100);
    EXPECT_TRUE(field.left(1).xushengRoundReduce.enable);
    EXPECT_FALSE(field.left(2).xushengRoundReduce.enable);
}

TEST(Buffs, PoisonTakesMpOfTheImmuneToo) {
    Field field({{1}}, {{1}});
    field.right().curMp = 50;
    field.right().setState(State::ImmuneDebuff, true);
    EXPECT_FALSE(field.battle.buffs.createBuff(&field.left(), field.right(), BUFF_TYPE_MISC_ZHONGDU, 0, 0, 3));
    // The poison is refused as a debuff, which createBuff reports with false, but its loss of 10
    // MP is taken nonetheless.
    EXPECT_EQ(field.right().curMp, 40);
}

TEST(Buffs, LiuchansShieldLeavesTheLastOfShuWithHisLife) {
    Field field({{2102, 1, 10}, {1, 2}}, {{1}});
    field.left(1).country = ECountryType::Wei;
    field.settle();
    // Without this the last check would pass for a hero who had no shield to begin with. The
    // country of his comrade is changed and settled before, so that he is the only one left who
    // counts.
    ASSERT_TRUE(field.left().is(State::LiuchanShield));
    // With 10 HP he can't take the blow on his own, so this is where the shield has to give way.
    field.turn(field.right(), 0);
    EXPECT_FALSE(field.left().is(State::LiuchanShield));
}

// Targets

TEST(Targets, OfTheCharmedIgnoreTheFocus) {
    // If the focus bound him, all 20 seeds would pick the third enemy. A free choice among three
    // gives about 7, so 15 lies well between the two.
    int focused = 0;
    for (int seed = 1; seed <= 20; seed++) {
        Field field({{1}}, {{1, 1}, {1, 2}, {1, 3}}, COMBAT_TYPE_LEVEL, seed);
        field.battle.focus.setTarget(&field.right(2));
        field.left().setState(State::Meihuo, true);
        focused += field.left().skill(0)->selectUncharmed({ESideType::Enemy, ETargetType::Random_1}).front() == &field.right(2);
    }
    EXPECT_LT(focused, 15);
}

TEST(Targets, AreNotBoundByAFriendsTaunt) {  // which a charm may leave behind
    for (int unit : {1, 1003}) {             // one enemy, and a row of them
        Field field({{unit, 1}, {1, 2}}, {{1, 1}, {1, 4}});
        field.battle.buffs.createControlBuff(&field.left(1), field.left(0), BUFF_TYPE_CONTROL_CHAOFENG);
        // Makes sure the friend's taunt has taken hold; otherwise the turn below would prove
        // nothing.
        ASSERT_TRUE(field.left(0).isChaofeng());
        field.turn(0, 0);
        EXPECT_EQ(field.left(1).behitStat, 0) << unit;
        EXPECT_GT(field.right(0).behitStat, 0) << unit;
    }
}

// Missiles

TEST(Missiles, LandWhereTheyStartToo) {  // a charmed archer's, at those around him
    Field field({{5}}, {{1}});
    // Owner and target are the same hero, so the flight has no length. It must still land and cost
    // him HP.
    field.battle.effects.createMissileEffect(*field.left().skill(0), field.left());
    field.settle();
    EXPECT_LT(field.left().curHp, 9e5);
}

// Turns, rounds and waves

struct Turns : qoCombatView {  // who acts, as "L1 R1 ..."
    const qoCombat* battle = nullptr;
    const qoHero* last = nullptr;
    std::string told;
    void look() {
        const qoHero* now = battle->round.attackerHero;
        if (now && now != last) told += (now->forceType == ForceType::Left ? "L" : "R") + std::to_string(now->cell) + " ";
        last = now;
    }
};

TEST(Rounds, WaitForTheBadgesThatAreShown) {
    Team shaped = {{.cell = 1}, {.cell = 3}, {.cell = 5}, {.cell = 7}, {.cell = 9}}, single = {{}};
    auto waits = [](const Team& left, const Team& right, int studied, CombatType type) {
        Value record = battleInfo(left, right);
        record["SelfFormation"][0].set("TechDetail", {{"Level", studied}});
        qoCombat battle({.record = record, .type = type});
        while (battle.state != CombatState_Fight) battle.step();
        Time began = battle.now;
        while (!battle.round.getCurRound()) battle.step();
        // The wait is measured from the start of the fight to the first round; more than two
        // seconds means that time was given to the badges. Whether the own side has studied its
        // shape comes from Level in its TechDetail.
        return battle.now - began > 2_s;
    };
    EXPECT_TRUE(waits(shaped, single, 1, COMBAT_TYPE_LEVEL));
    EXPECT_FALSE(waits(shaped, single, 0, COMBAT_TYPE_LEVEL)) << "a shape that he hasn't studied";
    EXPECT_TRUE(waits(single, shaped, 0, COMBAT_TYPE_LEVEL)) << "enemies' shapes are to be seen all the same";
    EXPECT_FALSE(waits(single, shaped, 0, COMBAT_TYPE_ARENA));
}

TEST(Rounds, AlternateBetweenTheSides) {
    Turns turns;
    qoCombat battle({.record = battleInfo({{1, 1}, {1, 2}}, {{1, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}}), .type = COMBAT_TYPE_LEVEL}, &turns);
    turns.battle = &battle;
    while (battle.round.getCurRound() < 2) {
        battle.step();
        turns.look();
    }
    // The sides take turns while both have someone left to act, then the three remaining on the
    // right follow one another. The loop ends as soon as the second round begins, so each hero
    // appears once.
    EXPECT_EQ(turns.told, "L1 R1 L2 R2 R3 R4 R5 ");
    EXPECT_EQ(battle.round.timeouts, 0);
}

TEST(Rounds, WaitForAnAnswerHoweverLateInALongTurn) {
    constexpr int Zhouyu = 3008, Zhoushi = 4023;  // his ruses come before his blow, and she rises from it
    // Several seeds, because chance decides how the blows and the answers to them fall together.
    for (int seed = 1; seed <= 6; seed++) {
        qoCombat battle({.record = battleInfo({{Zhouyu}}, {{Zhoushi, 1, 500}, {1, 9}}, seed), .autoCombat = true});
        while (!battle.isOver()) battle.step();
        EXPECT_EQ(battle.round.timeouts, 0) << seed;
    }
}

TEST(Rounds, GiveNoTurnWhileTheLastEnemyFalls) {
    Field field({{1, 1}, {1, 2}}, {{1}});
    field.right().addHp(nullptr, -1e6);
    field.battle.round.lastNormalSeqTime = 7_s;  // a long skill felled him
    // The round is updated directly, without stepping the battle, so the enemy is already felled
    // while the battle hasn't yet drawn the consequence. Nobody may be given a turn in between.
    for (int i = 0; i < 3; i++) field.battle.round.update();
    EXPECT_EQ(field.left().accumRoundCount, 0);
}

TEST(Waves, FollowEachOther) {
    // An attack of 90000 against 100 HP: a single blow is enough for each enemy.
    Value record = battleInfo({{1, 1, 9e6, 90000}}, {{1, 1, 100}});
    record["EnemyFormation"].add(formation({{1, 4, 100}, {1, 5, 100}}));
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL});
    while (!battle.isOver() && battle.getCombatPlayer(ForceType::Right).curSection == 1) battle.step();
    EXPECT_EQ(battle.getHeros(ForceType::Right).size(), 2u);
    EXPECT_EQ(battle.round.getCurRound(), 1);  // counted anew, but for the whole battle
    // The first wave took one round and the second is in its first: 1 + 1 = 2.
    EXPECT_EQ(battle.round.getAccumRound(), 2);
    while (!battle.isOver()) battle.step();
    EXPECT_EQ(battle.result.result, EBattleResult::Win3);
}

TEST(Waves, GiveWayWhenTheirRoundsAreOver) {
    // With an attack of 10 against 900000000 HP nobody can fall, so only the limit of two rounds
    // can end a wave.
    Value record = battleInfo({{2, 1, 9e8, 10}}, {{2, 1, 9e8, 10}});
    record["SelfFormation"].add(formation({{1, 1, 9e8, 10}}));
    record["EnemyFormation"].add(formation({{1, 1, 9e8, 10}}));
    record.set("MaxRound", 2);
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL});
    while (!battle.isOver()) battle.step();
    // When the rounds are used up it is the left side that sends its next wave, while the right
    // keeps its first. Once the left has no more, the battle is lost for it.
    EXPECT_EQ(battle.getCombatPlayer(ForceType::Left).curSection, 2);
    EXPECT_EQ(battle.getCombatPlayer(ForceType::Right).curSection, 1);
    EXPECT_EQ(battle.round.getAccumRound(), 5);  // two and the step beyond, then the last wave's two
    EXPECT_EQ(battle.result.result, EBattleResult::Fail);
}

// The last blow of the last round fells the guards: that is no victory over those behind them.
TEST(Waves, ComeOnThoughTheOneBeforeFellInItsLastRound) {
    // The first hero hits with 10 and the second with 90000, so the guard is felled within the
    // only round allowed.
    Value record = battleInfo({{1, 1, 9e6, 10}, {1, 2, 9e6, 90000}}, {{1, 1, 100}});
    record["EnemyFormation"].add(formation({{1, 1, 9e8, 10}}));
    record.set("MaxRound", 1);
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL});
    while (!battle.isOver()) battle.step();
    // The next wave has to come on although no round was left to the one before. It can't be
    // felled in its own single round, and so the battle is lost.
    EXPECT_EQ(battle.getCombatPlayer(ForceType::Right).curSection, 2);
    EXPECT_EQ(battle.result.result, EBattleResult::Fail);
}

TEST(Waves, FollowThoughSomebodyFellWhileHeCameIn) {
    for (Time after : {0.5_s, 2.5_s}) {  // on his way, or while he shows himself
        struct : qoCombatView {
            int falls = 0;
            void died(const qoHero&) override { falls++; }
        } eye;
        Value record = battleInfo({{1, 1, 100}}, {{1}, {1, 2}});
        record["SelfFormation"].add(formation({{1}}));
        qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL}, &eye);
        qoHero& late = *battle.getHeros(ForceType::Right)[0];
        while (battle.now < after) battle.step();
        // Proves that he is struck down before he is ready, in both cases; a hero already in place
        // would test something else.
        ASSERT_FALSE(late.isReadyFight);
        // The battle must still open with one of the enemies dead, and his fall must be told
        // exactly once. The limit of 60 seconds turns a battle that hangs into a failed test.
        late.addHp(nullptr, -1e7);
        while (!battle.isOpened() && battle.now < 60_s) battle.step();
        EXPECT_EQ(eye.falls, 1);
        // He is brought back after the opening, so the fight goes on with somebody who fell before
        // it began.
        late.rise(1000);
        auto& guests = battle.getCombatPlayer(ForceType::Left);
        while (battle.now < 120_s && !(guests.curSection == 2 && guests.heros[0]->accumRoundCount)) battle.step();
        // Reached in time only if the left side's second wave came in and its first hero got a
        // turn.
        EXPECT_LT(battle.now, 120_s);
    }
}

TEST(Waves, AreOverWhereNobodyStands) {
    // There are two ways to a wave without anybody: a formation with no heroes, and one whose only
    // unit is unknown.
    Value wave = formation({{1, 1, 100}}), empty = formation({}), stranger = formation({{99999, 1}});
    auto isWon = [](const Value& waves, int trial = 0) {
        Value record = battleInfo({{1, 1, 9e6, 90000}}, {});
        record.set("EnemyFormation", waves);
        // Such a record is accepted, so it is the battle itself that has to cope with the gaps.
        EXPECT_EQ(qoCombat::refuse(record), "");
        qoCombat battle({.record = record, .type = trial ? COMBAT_TYPE_TRIAL : COMBAT_TYPE_LEVEL, .trial = trial});
        while (!battle.isOver() && battle.now < 600_s) battle.step();
        return battle.result.result == EBattleResult::Win3;
    };
    // Empty waves come first, in between, last and alone, since each place is reached from a
    // different state of the battle. The final case repeats it in a trial, where surviving is what
    // counts.
    EXPECT_TRUE(isWon(Value::list({empty, wave, stranger, wave})));
    EXPECT_TRUE(isWon(Value::list({wave, empty})));
    EXPECT_TRUE(isWon(Value::list({empty, stranger})));
    EXPECT_TRUE(isWon(Value::list({empty, stranger}), ETrialType::LimitRoundSurvival));
}

// Whole battles

static std::string play(const CombatStart& start) {
    qoCombat battle(start);
    while (!battle.isOver()) battle.step();
    // The number of draws is told along with the HP, so two battles that end alike but took
    // different ways still differ.
    std::string told = std::to_string(battle.round.getAccumRound()) + " rounds, " + std::to_string(battle.chance.draws) + " draws:";
    for (qoHero* hero : battle.getHeros()) told += " " + std::to_string(hero->curHp);
    return told;
}

TEST(Battle, GoesTheSameWayFromTheSameRecord) {
    EXPECT_EQ(play(randomBattle(7)), play(randomBattle(7)));
    EXPECT_NE(play(randomBattle(7)), play(randomBattle(8)));
    CombatStart one = randomBattle(7), other = randomBattle(7);
    // Both seeds are above 2147483647, the greatest 32-bit signed number, and one apart. If they
    // were cut to that limit or rounded as floats they would become the same, and so would the
    // battles.
    one.record.set("RandomSeed", 3'000'000'000);
    other.record.set("RandomSeed", 3'000'000'001);
    EXPECT_NE(play(one), play(other));
}

TEST(Battle, LeavesOutWhomNobodyKnows) {
    Value record = battleInfo({{1, 1}, {99999, 2}, {99999, 10}}, {{1}});
    EXPECT_EQ(qoCombat::refuse(record), "");
    // Both strangers are dropped, wherever they stand, and the known hero fights on alone.
    EXPECT_EQ(qoCombat({.record = record, .type = COMBAT_TYPE_LEVEL}).getHeros(ForceType::Left).size(), 1u);
}

TEST(Battle, HasThePlayerOnTheRightOnlyInAReplay) {
    Value record = battleInfo({{1}}, {{1}});
    // The player is recorded as the enemy. The replay therefore shows him on the right, while in a
    // trial the same record and the same id leave him on the left.
    record.set("EnemyBaseInfo", Value::list({Value{{"PlayerId", 7}}}));
    EXPECT_EQ(qoCombat({.record = record, .type = COMBAT_TYPE_ARENARECORD, .playerId = 7}).getMyForceType(), ForceType::Right);
    EXPECT_EQ(qoCombat({.record = record, .type = COMBAT_TYPE_TRIAL, .playerId = 7}).getMyForceType(), ForceType::Left);
}
