// What the units' skills do besides damage.
#include "engine/Stage.h"
#include "features/battle/view/Figure.h"
#include "rules/battle/randomBattle.h"
#include "support/battle_fixture.h"
#include <tuple>

// Each test sets two small teams on a Field, lets chosen heroes use chosen skills, and reads the
// state that is left behind. The usual path is turn(index, slot) for a hero of the left team, or
// turn(hero, slot) for either team, after which HP, MP, gauges, states and buffs are compared with
// fixed numbers. A test that must look inside a use starts it with execSkill or execPassiveSkill
// and moves time on with tick, step or settle. Values such as curHp are often written beforehand,
// so that a heal, a kill or a choice of target shows clearly.
TEST(Units, CaocaoSpendsAFullGauge) {
    Field field({{1001}}, {{1016, 1}, {1016, 2}});
    qoHero& caocao = field.left();
    caocao.energy.addCount(9);
    EXPECT_DOUBLE_EQ(caocao.skill(1)->getDamageRatio(field.right()), 3.5);
    field.turn(0, 1);
    EXPECT_EQ(caocao.energy.count, 5);
    field.turn(0, 2);  // its end sets off the strike
    EXPECT_EQ(caocao.energy.count, 0);
    EXPECT_LT(field.right(1).curHp, 9e5);
}

// The three turns share one field, so what an earlier skill left is still there for the later
// ones. The taunt is therefore read right after the turn that lays it.
TEST(Units, CaorenHoldsTheLine) {
    Field field({{.unit = 1016, .awake = 1}}, {{1, 1}});
    field.turn(0, 0);
    EXPECT_TRUE(field.right().isChaofeng());
    EXPECT_TRUE(field.right().is(State::Zuzhou));
    field.turn(0, 2);
    EXPECT_TRUE(field.right().is(State::Hunmi));
    field.turn(0, 1);
    EXPECT_TRUE(field.left().roundReduce.enable);
}

TEST(Units, CaopiEndsHisTurnThoughAFriendTauntsHimAndAStrangersStonesFillHisSide) {
    Field field({{1101, 1}, {25, 2}}, {{1}});
    qoCombatQipan& board = field.battle.getCombatPlayer(ForceType::Left).qipan;
    // All nine cells are taken before the battle settles, so his own board has no room for another
    // stone. What he adds must then show on the enemy's board, even with a friend as the taunter.
    for (int cell = 1; cell <= 9; cell++) board.setQizi(cell, Heiqi, 0, {}, {});
    field.settle();
    field.battle.buffs.createControlBuff(&field.left(1), field.left(0), BUFF_TYPE_CONTROL_CHAOFENG);
    field.turn(0, 0);
    EXPECT_FALSE(field.battle.getCombatPlayer(ForceType::Right).qipan.isEmpty());
}

// Two turns give four entries, the plain id and then the fire id each time. A single turn would
// not show that the order starts afresh with the next use.
TEST(Units, JiangweisSecondBlowIsOfFire) {
    // Declared before the field and so destroyed after it, since the battle keeps only this
    // object's address.
    struct Eye : qoCombatView {
        void behit(const qoHero&, int effectId) override { seen.push_back(effectId); }
        std::vector<int> seen;
    } eye;
    Field field({{2101}}, {{1}});
    field.battle.view = &eye;
    field.left().skill(2)->skillRecord.hitEffectId = 1002;  // whatever the table says
    for (int turn = 0; turn < 2; turn++) field.turn(0, 2);
    EXPECT_EQ(eye.seen, (std::vector{1002, 21010021, 1002, 21010021}));
}

TEST(Units, WhomABlowHasKilledIsNotSaidToBeTaunted) {
    struct Eye : qoCombatView {
        void bubble(ECombatBubble kind, const qoHero&, double, Time, Time) override {
            taunted = taunted || kind == ECombatBubble::CtrlChaofeng;
        }
        bool taunted = false;
    };
    constexpr int Zhoucang = 2022;
    // With 10 HP the blow is meant to kill, with 9e5 it can't. The bubble is compared with whether
    // the enemy still lives, so both outcomes go through one expectation.
    for (double hp : {10.0, 9e5}) {
        Eye eye;
        Field field({{Zhoucang}}, {{1, 1, hp}});
        field.battle.view = &eye;
        field.turn(0, 0);
        EXPECT_EQ(eye.taunted, !field.right().isDie()) << hp;
    }
}

// Some set out from his enemy's side, some come down at once.
TEST(Units, WhatACharmedHeroThrowsFliesAtHisOwnSide) {
    struct Eye : qoCombatView {
        void bombEffect(const qoHero&, ForceType, Point at, int) override { places.push_back(at.x); }
        std::vector<float> places;
    };
    constexpr int Caocao = 1001, Zhugeliang = 2009, Lvmeng = 3005;
    constexpr float Middle = 740;
    // Each entry is unit, slot and the points put into his gauge beforehand. Only the first names
    // its type, and the others take theirs from it.
    for (auto [unit, slot, gauge] : {std::tuple{Caocao, 4, 5}, {Zhugeliang, 0, 0}, {Lvmeng, 0, 3}}) {
        Eye eye;
        Field field({{unit, 2}, {1, 1}, {1, 3}}, {{1}});
        // Heroes are indexed by cell and not by their place in the list: the thrower is listed
        // first but stands in cell 2, behind the friend in cell 1, so he is left(1).
        qoHero &hero = field.left(1), &enemy = field.right();
        field.battle.view = &eye;
        hero.energy.addCount(gauge);
        field.battle.buffs.createControlBuff(&enemy, hero, BUFF_TYPE_CONTROL_MEIHUO);
        field.turn(hero, slot);
        // The friend in cell 1 must be hurt in every case. The x of the effect alone would not
        // tell, as for two of the three units it lies on the enemy's half.
        EXPECT_LT(field.left().curHp, field.left().maxHp) << unit;
        EXPECT_FALSE(eye.places.empty()) << unit;
        // Zhugeliang's effects must all lie left of the middle and those of the other two must
        // not. The loop would pass with no places at all, hence the check for emptiness before it.
        for (float place : eye.places) EXPECT_EQ(place < Middle, unit == Zhugeliang) << unit;
    }
}

TEST(Units, DianweiTurnsKillsIntoStrengthAndHeals) {
    Field field({{1002}}, {{1016, 1, 10}, {1016, 2}});
    qoHero& dianwei = field.left();
    // Far below his maximum, so that there is room for the heal to show.
    dianwei.curHp = 1000;
    field.turn(0, 0);
    EXPECT_TRUE(field.right().isDie());
    EXPECT_DOUBLE_EQ(dianwei.own.extraPhysicDamageRatio, 0.3);
    EXPECT_GT(dianwei.curHp, 1000);
    EXPECT_TRUE(dianwei.roundReduce.enable);
}

// The last of the five skill levels decides. In both runs the blows go to the taunter in cell 9
// and not to the enemy in cell 1, but only with that level at 1 is the taunt gone afterwards.
TEST(Units, DianweiAnswersATauntOnlyWithHisFourthSkill) {
    for (int learnt : {0, 1}) {
        Field field({{.unit = 1002, .skills = {1, 1, 1, 0, learnt}}}, {{1016, 1}, {1016, 9}});
        qoHero &dianwei = field.left(), &taunter = field.right(1);
        field.battle.buffs.createControlBuff(&taunter, dianwei, BUFF_TYPE_CONTROL_CHAOFENG);
        field.turn(0, 1);
        EXPECT_EQ(field.right().curHp, 9e5);  // every blow goes to who taunts him
        EXPECT_EQ(dianwei.isChaofeng(), learnt == 0);
    }
}

// The fire and the heal are two separate steps. After slot 2 both enemies burn and his HP is still
// exactly 1000. With the two of them burning his ratio reads 1.3, and only the next turn raises
// his HP.
TEST(Units, ChengongLivesOnFire) {
    Field field({{4005}}, {{1, 1}, {1, 4}});
    qoHero& chengong = field.left();
    EXPECT_DOUBLE_EQ(chengong.extraPhysicDamageDefendRatio, 0.7);  // since he came
    chengong.curHp = 1000;
    field.turn(0, 2);  // the whole row burns
    EXPECT_TRUE(field.right(0).is(State::Dianran) && field.right(1).is(State::Dianran));
    EXPECT_EQ(chengong.curHp, 1000);
    EXPECT_DOUBLE_EQ(chengong.skill(1)->getDamageRatio(field.right()), 1.3);
    field.turn(0, 0);  // and heals him before his next blow
    EXPECT_GT(chengong.curHp, 1000);
}

TEST(Units, ChengyuBreaksTheWeakest) {
    Field field({{.unit = 1018, .awake = 1}}, {{1, 1, 9e5}, {1, 2, 9e5}, {1, 3, 9e5}});
    field.right(2).curHp = 1;
    // He starts 1e5 below right(0), and the first use takes the same from both, so he is still the
    // weaker of the two when the second use chooses.
    field.right(1).curHp = 8e5;
    field.right(1).curMp = 60;
    field.turn(0, 1);
    EXPECT_LT(field.right(0).curHp, 9e5);  // three are struck alike, and the last falls;
    // Filled again because the first use may have changed it. The zero read below is then the work
    // of the second use alone.
    field.right(1).curMp = 60;
    double first = field.right(0).curHp;
    field.turn(0, 1);
    EXPECT_EQ(field.right(0).curHp, first);  // of two only the weaker, and he loses everything
    EXPECT_EQ(field.right(1).curMp, 0);
    EXPECT_TRUE(field.right(1).is(State::Hunmi) && field.right(1).is(State::Zuzhou));
}

// The third skill level carries both effects, the heal and the taunt. The run without it shows
// that neither comes from the blow itself.
TEST(Units, ChenwuLivesOnHisBlows) {
    for (int learnt : {0, 1}) {
        Field field({{.unit = 3019, .skills = {1, 1, learnt}}}, {{1}});
        field.left().curHp = 1000;
        field.turn(0, 0);
        EXPECT_EQ(field.left().curHp > 1000, learnt == 1);
        EXPECT_EQ(field.right().isChaofeng(), learnt == 1);
    }
}

TEST(Units, TroopsDoWhatTheyAreFor) {
    // Indices follow the cells and not the list: right(1) is the man in cell 2 and right(2) the
    // one in cell 4, though they are listed the other way round.
    Field spears({{3, 1}}, {{1, 1}, {1, 4}, {1, 2}});
    spears.turn(0, 0);
    EXPECT_LT(spears.right(2).curHp, 9e5);  // cells 1 and 4 are a row
    EXPECT_EQ(spears.right(1).curHp, 9e5);

    Field monk({{25, 1}, {1, 2}}, {{1}});
    monk.left(0).curHp = 1000;
    monk.turn(0, 0);
    // The monk is the wounded one himself. The heal is 2 percent of 9e5, which is 18000, so he
    // ends at 19000.
    EXPECT_EQ(monk.left(0).curHp, 1000 + 9e5 * 0.02);
    monk.turn(0, 1);
    EXPECT_TRUE(monk.left(1).is(State::ImmunePhysic));

    Field swords({{1}}, {{1}}), shields({{2}}, {{1}});
    swords.turn(0, 1);
    // One blow of three: a fixed 600 and a third of the skill's base. The whole is then 1800 plus
    // the base, and the tolerance of 3 percent is taken from that sum.
    double once = 600 + swords.left().skill(1)->getDamageAbsBase() / 3;
    EXPECT_NEAR(9e5 - swords.right().curHp, 3 * once, 3 * once * 0.03);
    shields.turn(0, 1);
    EXPECT_DOUBLE_EQ(shields.left().extraPhysicDamageDefendRatio, 0.5);
}

TEST(Units, DaoshiRisesOnce) {
    Field field({{1, 1, 9e5, 1e6}}, {{24, 1, 1000}, {1, 2}});
    qoHero& daoshi = field.right();
    field.turn(0, 0);
    // Stops at the first tick on which he has HP again. The bound turns a rising that never comes
    // into a failed expectation instead of an endless loop.
    for (int i = 0; i < 320 && !daoshi.curHp; i++) field.tick();
    // Lets the rising play out, so that 500, half of the 1000 he came with, is what he keeps and
    // not a value in passing.
    for (int i = 0; i < 100; i++) field.tick();
    EXPECT_EQ(daoshi.curHp, 500);
    EXPECT_EQ(daoshi.curMp, 100);
    field.turn(0, 0);
    // As many ticks as the first rising was allowed, this time without leaving early. Still being
    // dead afterwards means that he isn't merely slow to rise.
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_TRUE(daoshi.isDie() && daoshi.isRealDied);
}

TEST(Units, ZhouyuFightsWithFire) {
    Field field({{.unit = 3008, .skills = {1, 1, 1, 0, 1}}, {.unit = 1, .cell = 2}}, {{1, 1}, {1, 4}});
    qoHero& zhouyu = field.left();
    // Without MP the one whom the ruse picks is stunned. The pick may fall on either, so both are
    // emptied.
    field.right(1).curMp = field.right(0).curMp = 0;
    field.turn(0, 0);  // his ruse first: somebody burns, and has nothing to give
    bool first = field.right(0).is(State::Dianran);
    // From here on the two go by what happened to them and not by their cells, since chance
    // decides who burns first.
    qoHero &burning = field.right(first ? 0 : 1), &other = field.right(first ? 1 : 0);
    EXPECT_TRUE(burning.is(State::Hunmi) && !other.is(State::Dianran));
    zhouyu.curMp = 0;
    field.turn(0, 1);
    // Fire on one who burns already turns Dianran into Zhuoshao, while the one who was spared gets
    // his first Dianran. The same skill thus leaves two different states.
    EXPECT_TRUE(burning.is(State::Zhuoshao) && other.is(State::Dianran));
    EXPECT_EQ(zhouyu.curMp, 20);
    other.curHp = 1;
    field.turn(0, 2);  // the fire leaps from the dead
    EXPECT_TRUE(other.isDie() && burning.is(State::Zhuoshao));
}

// Nobody stands with him and the fourth skill level is on instead of the fifth. A single turn has
// to give both the heal and the magic ratio of 1.2.
TEST(Units, ZhouyuAloneIsStrong) {
    Field field({{.unit = 3008, .skills = {1, 1, 1, 1, 0}}}, {{1, 1}, {1, 4}});
    field.left().curHp = 1000;
    field.turn(0, 0);
    EXPECT_GT(field.left().curHp, 1000);
    EXPECT_DOUBLE_EQ(field.left().extraMagicDamageRatio, 1.2);
}

TEST(Units, ZhouyuSPSpendsHisSparks) {
    Field field({{3102}, {.unit = 3008, .cell = 2}}, {{1, 1}, {1, 2}});
    qoHero& zhouyu = field.left();
    field.left(1).curHp = 1000;
    field.battle.buffs.createControlBuff(&zhouyu, field.right(0), BUFF_TYPE_CONTROL_HUNMI);
    field.turn(0, 0);  // his very first attack is slot 2
    EXPECT_EQ(zhouyu.energy.count, 0);
    EXPECT_TRUE(field.right(0).is(State::Dianran) || field.right(1).is(State::Dianran));
    // Four are given and the attack brings the fifth. The gauge then reads 0 and not 5, because
    // reaching five spends it within the same turn.
    zhouyu.energy.addCount(4);
    zhouyu.curMp = 0;
    field.turn(0, 0);  // the fifth spark: scorched, strengthened, spent
    EXPECT_EQ(zhouyu.energy.count, 0);
    EXPECT_GE(zhouyu.curMp, 10);
    // Either of the two may be the one hit, so only the presence of the state is asked for and not
    // its bearer.
    EXPECT_TRUE(field.right(0).is(State::Zhuoshao) || field.right(1).is(State::Zhuoshao));
}

// The three enemies have 1, 8e5 and 9e5 HP. The first dies, which gives the ratio of 0.5 and the
// halberd, and that goes for the 8e5 before the untouched 9e5. Both avatars must behave alike.
TEST(Units, LvbuGoesOnAfterAKill) {
    for (int avatar : {4001, 503}) {
        Field field({{avatar}}, {{.unit = 1, .hp = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 3}});
        qoHero& lvbu = field.left();
        field.right(1).curHp = 8e5;  // the halberd finds the weakest
        field.turn(0, 0);
        EXPECT_TRUE(field.right(0).isDie());
        EXPECT_DOUBLE_EQ(lvbu.extraPhysicDamageRatio, 0.5);
        double weakest = field.right(1).curHp;
        EXPECT_LT(weakest, 8e5 - 2000);  // and, as he stands alone, he attacks once more
        // srcSkill names the skill that set this one off, so this shows that the further attack
        // came out of slot 0.
        EXPECT_EQ(lvbu.skill(3)->srcSkill, lvbu.skill(0));
        field.turn(0, 2);
        // Makes sure that slot 1 has a kill to its name. Had it started the chain again, srcSkill
        // would name skill 1 and no longer skill 0.
        field.right(2).curHp = 1;
        field.turn(0, 1);  // nothing of it twice in a round
        EXPECT_EQ(lvbu.skill(4)->srcSkill, lvbu.skill(0));
    }
}

// Twenty seeds, because whether the event opens is a matter of chance and a single run would prove
// little.
TEST(Units, LvbuOpensNoQuickTimeEventOutOfBreath) {
    for (int seed = 1; seed <= 20; seed++) {  // half of them would
        Field field({{.unit = 4001}}, {{.unit = 1, .boss = true}, {.unit = 1, .cell = 2}}, COMBAT_TYPE_LEVEL, seed);
        field.right().curHp = field.right().maxHp / 2;
        field.left().curHp = field.left().maxHp * 0.8;
        field.left().skill(3)->execSkill();
        field.settle();
        // The skill must really have hit. Without this, a use that did nothing would also leave
        // lastQteRightRound below zero and pass.
        EXPECT_GT(field.left().damageStat, 0);
        EXPECT_LT(field.right().lastQteRightRound, 0) << seed;
    }
}

TEST(Units, LvbusHalberdInTheAirDoesNotCutOffHisBigSkill) {
    Field field({{4001}}, {{1}});  // alone, he would go on when it has landed
    qoHero& lvbu = field.left();
    // Set by hand because execSkill is called directly here. The test has to stop in the middle of
    // the use, where turn would run past.
    lvbu.curSkill = lvbu.skill(2);
    lvbu.curSkill->execSkill();
    for (int i = 0; i < 320 && !field.battle.effects.flying(); i++) field.tick();
    // An assertion that ends the test, since the rest means nothing unless the halberd is in the
    // air when the big skill begins.
    ASSERT_TRUE(field.battle.effects.flying());
    lvbu.curMp = 100;
    ASSERT_TRUE(lvbu.checkAndExecBigSkill());
    field.settle();
    // All five hits have to land. Fewer would mean that the landing halberd had started something
    // that cut the big skill short.
    EXPECT_EQ(lvbu.skill(1)->thisRoundHitCount, 5);
}

TEST(Units, LvbuKeepsHisTurnWhenAFriendFallsDuringHisRage) {
    Field field({{4001}}, {{1, 1, 1}, {1, 2}});
    qoHero& lvbu = field.left();
    lvbu.curSkill = lvbu.skill(0);
    lvbu.curSkill->execSkill();
    // The ratio leaves zero once his kill has strengthened him, so this stops in the middle of the
    // rage, before the attack that is to follow.
    for (int i = 0; i < 320 && lvbu.extraPhysicDamageRatio == 0; i++) field.tick();
    // Sets off the passive trigger directly, without anybody having to die at just this tick. The
    // follow-up must still come, and still as the child of slot 0.
    lvbu.execPassiveSkill(EPassiveTriggerType::FriendDied);
    field.settle();
    EXPECT_EQ(lvbu.skill(2)->srcSkill, lvbu.skill(0));
}

// A charmed hero's blows go to his own side, but the taunt must not follow them. Hence both the
// enemy, who has it, and the friend, who has not, are checked.
TEST(Units, LvmengTauntsAnEnemyThoughHeIsCharmed) {
    Field field({{3005}, {1, 2}}, {{1}});
    field.battle.buffs.createControlBuff(&field.right(), field.left(), BUFF_TYPE_CONTROL_MEIHUO);
    field.turn(0, 0);
    EXPECT_TRUE(field.right().isChaofeng());
    EXPECT_FALSE(field.left(1).isChaofeng());
}

TEST(Units, WhoStandsInTheVoidIsNotAmongTheHurt) {
    // Runs slot 1 of the given unit against an absent man in cell 1 and a present one in cell 2,
    // then hands the attacker and the present one to the check.
    auto bigSkillOf = [](int unit, auto check) {
        Field field({{.unit = unit, .awake = 1}}, {{4007, 1}, {1, 2}});
        qoHero& absent = field.right(0);
        // Little HP and much MP make him a tempting choice for a skill that looks for the weakest
        // or the fullest. If he were counted, the effect would miss the man in cell 2.
        absent.curHp = 1000;
        absent.curMp = 90;
        field.left().curMp = 0;
        field.battle.buffs.createBuff(&absent, absent, BUFF_TYPE_MISC_YUJI, 0, 0, 2);
        field.turn(0, 1);
        check(field.left(), field.right(1));
    };
    // He starts from 0, so the sum is also the final value: 1 MP.
    bigSkillOf(3006, [](qoHero& luxun, qoHero&) { EXPECT_EQ(luxun.curMp, 10 + 1 - 10); });  // her answer hits and poisons him
    bigSkillOf(4021, [](qoHero&, qoHero& hurt) { EXPECT_TRUE(hurt.is(State::Meihuo)); });
    bigSkillOf(2010, [](qoHero&, qoHero& hurt) { EXPECT_TRUE(hurt.is(State::Hunmi)); });
    bigSkillOf(2016, [](qoHero&, qoHero& hurt) { EXPECT_TRUE(hurt.is(State::Hunmi)); });
    bigSkillOf(4019, [](qoHero&, qoHero& hurt) { EXPECT_TRUE(hurt.is(State::Chenmo)); });
}

// The first blow fells him, and he stays with 10 HP as a soul. The second breaks the soul, brings
// him back with more than 100 HP and costs the attacker about 5400.
TEST(Units, ZuociReturnsWhatHisSoulSuffered) {
    Field field({{1, 1, 9e5, 1e5}}, {{.unit = 4003, .hp = 1000}, {.unit = 1, .cell = 2}});
    qoHero& zuoci = field.right();
    field.turn(0, 0);
    // The change into the soul and the answer later on take time after the turn has ended, so the
    // clock runs on before anything is read.
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_EQ(zuoci.curHp, 10);
    EXPECT_TRUE(zuoci.is(State::ZuociSoul));
    // Read after the first turn, so that only what the broken soul returns is measured.
    double before = field.left().curHp;
    field.turn(0, 0);  // more than the soul can hold
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_FALSE(zuoci.is(State::ZuociSoul));
    EXPECT_GT(zuoci.curHp, 100);
    EXPECT_NEAR(before - field.left().curHp, 5400, 200);
}

// While his gauge holds points he is the tyrant. It goes from 5 to 3 over the two attacks with
// slot 0, and slot 1 then empties both the gauge and the store of damage done to friends.
TEST(Units, SunhaoHasTwoFaces) {
    Field field({{3101}, {.unit = 1, .cell = 2}}, {{1, 1}, {1, 2}});
    qoHero &sunhao = field.left(), &friendly = field.left(1);
    sunhao.curMp = 0;
    field.turn(0, 1);  // mild: it fills his gauge and gives him MP
    EXPECT_EQ(sunhao.energy.count, 5);
    EXPECT_EQ(sunhao.curMp, 75);
    field.turn(0, 0);  // the tyrant strikes his own
    EXPECT_LT(friendly.curHp, 9e5);
    EXPECT_GT(sunhao.store(Gauge::SunhaoFriendDamage).cur, 0);
    // One HP, so that the next blow surely kills. Any HP above 1 afterwards can then only come
    // from his being raised.
    friendly.curHp = 1;
    field.turn(0, 0);  // and raises whom he killed
    for (int i = 0; i < 100; i++) field.tick();
    EXPECT_GT(friendly.curHp, 1);
    EXPECT_EQ(sunhao.energy.count, 3);
    field.turn(0, 1);
    EXPECT_EQ(sunhao.energy.count, 0);
    EXPECT_EQ(sunhao.store(Gauge::SunhaoFriendDamage).cur, 0);
}

// The same skill, with company of Wu, hurts all three and charms one; with company of Shu it hurts
// and stuns a single enemy. The heal and the later ratio of 0.4 must come with either.
TEST(Units, SunshangxiangFollowsHerCompany) {
    for (int company : {3019, 2024}) {  // of Wu; of Shu
        Field field({{.unit = 3014, .awake = 1}, {.unit = company, .cell = 2}, {.unit = company, .cell = 3}}, {{1, 1}, {1, 2}, {1, 3}});
        qoHero& lady = field.left();
        for (int i = 0; i < 3; i++) field.right(i).curMp = 50;
        lady.curHp = 1000;
        field.turn(0, 1);
        // Heads are counted because the skill chooses whom it charms or stuns, and the test
        // doesn't depend on which one it is.
        int hurt = 0, charmed = 0, stunned = 0;
        for (int i = 0; i < 3; i++) {
            hurt += field.right(i).curHp < 9e5;
            charmed += field.right(i).is(State::Meihuo);
            stunned += field.right(i).is(State::Hunmi);
        }
        EXPECT_EQ(hurt, company == 3019 ? 3 : 1);
        EXPECT_EQ(charmed, company == 3019);
        EXPECT_EQ(stunned, company == 3019 ? 0 : 1);
        EXPECT_GT(lady.curHp, 1500);
        field.turn(0, 0);
        EXPECT_DOUBLE_EQ(lady.extraPhysicDamageRatio, 0.4);
    }
}

// The lantern reaches cells 1 and 5, which share no row. The thrower stuns by chance, so he gets
// five turns and needs only one enemy stunned at the end.
TEST(Units, MachinesBurnAndStun) {
    Field lantern({{19}}, {{1, 1}, {1, 5}});
    lantern.turn(0, 1);
    for (int i : {0, 1}) EXPECT_TRUE(lantern.right(i).is(State::Dianran));
    Field thrower({{18}}, {{1, 1}, {1, 4}, {1, 7}, {1, 2}, {1, 3}});
    int stunned = 0;
    for (int turn = 0; turn < 5; turn++) thrower.turn(0, 1);
    for (int i = 0; i < 5; i++) stunned += thrower.right(i).is(State::Hunmi);
    EXPECT_GT(stunned, 0);
}

// Nobody takes a turn here: setting up the field is enough to bring in the effects of entering.
TEST(Units, HelpTheirSideAsTheyEnter) {
    // One unit and its companion in cell 2, with a test of what the entry did. The text is used
    // only to name the case when it fails.
    struct Case {
        int unit, other;
        const char* does;
        bool (*did)(qoHero& he, qoHero& other);
    };
    for (auto [unit, other, does, did] : {
             // Both end with the same maximum, more than a tenth above the 9e5 they came with.
             // Comparing the two catches a share given to one only.
             Case{4004, 1, "gives all the same HP", [](qoHero&he, qoHero&other) { return other.maxHp > 9.9e5 && other.maxHp == he.maxHp; }},
             {4012, 1, "gives HP to those of force", [](qoHero&, qoHero&other) { return other.maxHp > 9e5 + 90; }},
             {4012, 2, "and to no others", [](qoHero&, qoHero&other) { return other.maxHp == 9e5; }},
             {4014, 2, "shields the fighters", [](qoHero&, qoHero&other) { return other.getShield(Shield::PM) > 45000; }},
             {4014, 11, "not the scholars", [](qoHero&, qoHero&other) { return other.getShield(Shield::PM) == 0; }},
             {3001, 3023, "shields Wu",
              [](qoHero&he, qoHero&other) {
                  // A defend ratio is the share of the damage that still gets through: 1 changes
                  // nothing and 0.9 takes a tenth off.
                  return other.extraMagicDamageDefendRatio == 0.9 && he.skill(0)->getDamageRatio(other) == 1.2;
              }},
             {1005, 1019, "is tougher for each of Wei", [](qoHero&he, qoHero&) { return he.extraPhysicDamageDefendRatio == 0.8; }},
             {902, 901, "wear their hides",
              [](qoHero&he, qoHero&other) { return he.extraPhysicDamageDefendRatio == 0.5 && other.extraMagicDamageDefendRatio == 0.5; }},
             {4015, 2, "spurs the fighters on", [](qoHero&, qoHero&other) { return other.extraPhysicDamageRatio == 0.05; }},
             {4016, 11, "and the scholars", [](qoHero&, qoHero&other) { return other.extraMagicDamageRatio == 0.05; }},
             {2022, 1, "wards off blades",
              [](qoHero&he, qoHero&) { return he.extraPhysicDamageDefendRatio == 0.8 && he.extraMagicDamageDefendRatio == 1; }},
             {903, 1, "is beyond control", [](qoHero&he, qoHero&) { return he.is(State::ImmuneControl); }},
         }) {
        Field field({{unit}, {other, 2}}, {{1}});
        EXPECT_TRUE(did(field.left(0), field.left(1))) << unit << " " << does;
    }
}

// Every turn of the friend is one sure critical hit. At hits = 5 the gauge is back at 0 and the
// bonus goes from 0.25 to 0.5. From hits = 15 it stays at 1, as 1 + 15 / 5 reaches the limit of 4.
TEST(Units, LiubeiAnswersTheFifthCriticalHitOfHisSideAtOnce) {
    Field field({{2001}, {2023, 2}}, {{1}});
    qoHero &liubei = field.left(0), &leitong = field.left(1);
    for (int hits = 1; hits <= 30; hits++) {
        leitong.setNextRoundViolent();
        field.turn(1, 0);
        EXPECT_EQ(liubei.energy.count, hits % 5);
        EXPECT_EQ(leitong.extraViolentPercent, 0.25 * std::min(1 + hits / 5, 4));  // one as he entered, four at most
    }
}

// The flag may be spent only by a skill that runs. An answer that is considered and dropped, as in
// the enemy's turn, has to leave it set for his own attack.
TEST(Units, KeepASureCriticalHitForASkillThatPlays) {
    Field field({{.unit = 2010}}, {{.unit = 1}});
    qoHero& menghuo = field.left();
    menghuo.setNextRoundViolent();
    field.turn(field.right(), 0);  // whom he would answer if he were crippled
    EXPECT_TRUE(menghuo.nextMustViolent);
    field.turn(menghuo, 0);
    EXPECT_FALSE(menghuo.nextMustViolent);
}

// Losing 45 percent of his HP gives 40 points. They take 40 percent off a blow, so 1000 becomes
// 600, and his own blow of 1000 grows by 0.4 * 900 to 1360.
TEST(Units, MatengGrowsWithHisWounds) {
    Field field({{.unit = 4012, .awake = 1, .skills = {1, 1, 0, 1, 0}}}, {{1}});
    qoHero &mateng = field.left(), &enemy = field.right();
    mateng.addHp(nullptr, -0.45 * mateng.maxHp);
    EXPECT_EQ(mateng.energy.count, 40);
    EXPECT_NEAR(enemy.skill(0)->calcDamage(mateng, 1000).damage, 600, 1);
    // Read before calcDamage and not after, because working out his blow already heals him: 0.4 *
    // 1360 is 544.
    double hp = mateng.curHp;
    EXPECT_NEAR(mateng.skill(0)->calcDamage(enemy, 1000).damage, 1000 + 0.4 * 900, 1);
    EXPECT_NEAR(mateng.curHp - hp, 0.4 * 1360, 2);
}

// The mark lies on the enemy and comes from the hero himself. The last value is the share of a
// blow of 1e4 that still reaches him, for 2102 half of 0.7, which is 3500.
TEST(Units, WardOffWhomTheyHaveMarked) {
    struct Case {
        int unit, buff;
        double left;
    };
    for (auto [unit, buff, left] :
         {Case{1004, BUFF_TYPE_MISC_ZUZHOU, 0.85}, {2102, BUFF_TYPE_MISC_SUODING, 0.5 * 0.7}, {2010, BUFF_TYPE_CONTROL_CANFEI, 0.3}}) {
        Field field({{unit}}, {{1}});
        field.battle.buffs.createBuff(&field.left(), field.right(), buff, 0, 0, 2);
        EXPECT_NEAR(field.right().skill(0)->calcDamage(field.left(), 1e4).damage, 1e4 * left, 25) << unit;
    }
}

TEST(Units, MachaoHasOneChanceARoundToChargeBack) {
    int charges = 0;
    for (int seed = 1; seed <= 20; seed++) {
        Field field({{2007}}, {{1}}, COMBAT_TYPE_LOCALTEST, seed);
        field.turn(field.right(), 0);
        // Taken after the first blow, whether he charged or not. The five further blows in the
        // same round must leave it as it is, so a missed chance isn't given again.
        double hp = field.right().curHp;
        charges += hp < 9e5 && field.right().is(State::Chenmo) && field.left().roundReduce.enable;
        for (int i = 0; i < 5; i++) field.turn(field.right(), 0);
        EXPECT_EQ(field.right().curHp, hp);
    }
    // Over twenty seeds some charges must happen and some must fail. The bounds are wide because
    // only the presence of chance is tested, not its exact rate.
    EXPECT_GT(charges, 0);
    EXPECT_LT(charges, 14);
}

TEST(Units, MachaoChargesBackToTheEndHoweverLate) {
    Field field({{2007}}, {{1}});
    auto& round = field.battle.round;
    qoBaseSkill& charge = *field.left().skill(3);
    while (!charge.isActioning() && round.getCurRound() < 20) {
        // Written anew before each step, so that whenever the charge begins, the round already
        // counts as one that has lasted long.
        round.lastNormalSeqTime = 5_s;  // a long skill struck him
        field.battle.step();
    }
    ASSERT_TRUE(charge.isActioning());
    while (charge.isActioning()) field.battle.step();
    EXPECT_EQ(round.timeouts, 0);
}

// Each answers the other's blow, so an answer could call forth the next without end. That turn
// returns at all, and leaves neither with a use under way, is the proof.
TEST(Units, TwoCrippledMenghuosDoNotStrikeBackForEver) {
    Field field({{2010}}, {{2010}});
    for (qoHero* hero : field.battle.getHeros()) field.battle.buffs.createControlBuff(hero, *hero, BUFF_TYPE_CONTROL_CANFEI);
    field.turn(0, 1);
    EXPECT_LT(field.left().curHp, 9e5);
    EXPECT_FALSE(field.left().cast || field.right().cast);
}

TEST(Units, TakeTheirPartOffABlow) {
    struct Case {
        int unit, awake, enemies;
        double left;
    };
    for (auto [unit, awake, enemies, left] :
         {Case{4007, 0, 1, 0.5}, {1102, 0, 1, 0.7}, {3011, 0, 1, 0.6}, {3011, 0, 2, 1}, {1014, 1, 1, 0.5}, {1014, 0, 1, 1}}) {
        // Unit 3011 takes 0.6 of a blow against a single enemy but all of it against two, so the
        // size of the enemy team is part of the case.
        Field field({{.unit = unit, .awake = awake}}, enemies == 1 ? Team{{1, 1}} : Team{{1, 1}, {1, 2}});
        // Only 1014 is charmed. For him the halving depends on being awake as well, which is why
        // he appears twice, with 0.5 and with 1.
        field.left().setState(State::Meihuo, unit == 1014);
        EXPECT_NEAR(field.right().skill(0)->calcDamage(field.left(), 1e4).damage, 1e4 * left, 50) << unit << " against " << enemies;
    }
}

TEST(Units, YujiPassesTwoTurnsInTheVoid) {
    Field field({{.unit = 4007, .skills = {1, 1, 0, 1, 0}}}, {{1}});
    qoHero &yuji = field.left(), &enemy = field.right();
    // Below the maximum, so that the heal on his return can be seen.
    yuji.curHp = 5e5;
    field.turn(0, 1);
    for (int turn = 0; turn < 2; turn++) {
        // Beginning his turns without an attack counts down his stay. During these two the enemy
        // must lose nothing and he must gain no MP.
        yuji.roundBegin();
        field.settle();
    }
    EXPECT_EQ(enemy.curHp, 9e5);
    EXPECT_EQ(yuji.curMp, 0);

    field.turn(enemy, 0);
    // A blow into the void costs him nothing but still poisons the one who struck.
    EXPECT_EQ(yuji.curHp, 5e5);
    EXPECT_TRUE(enemy.is(State::Zhongdu));

    double before = enemy.curHp;
    // The third beginning ends his stay: the states go, he heals, the enemy suffers, and a blow of
    // 1e4 counts in full again.
    yuji.roundBegin();
    field.settle();
    EXPECT_FALSE(yuji.is(State::Yikong) || yuji.is(State::ImmuneDebuff));
    EXPECT_GT(yuji.curHp, 5e5 + 675);
    EXPECT_LT(enemy.curHp, before);
    EXPECT_EQ(enemy.skill(0)->calcDamage(yuji, 1e4).damage, 1e4);  // no longer halved
}

TEST(Units, ZhangheHuntsToTheEndBeforeAnybodyElseActs) {
    Field field({{1, 1}, {.unit = 1012, .cell = 2, .awake = 1}}, {{1, 1}, {1, 2}, {1, 3}, {1, 4}}, COMBAT_TYPE_LEVEL);
    qoHero& zhanghe = field.left(1);
    // With his friend stunned, Zhanghe is the one from whom the first use on this side is awaited.
    field.left().setState(State::Hunmi, true);
    field.right().curHp = 1;
    field.battle.speed = COMBAT_SPEED_10;
    field.battle.autoCombat = false;
    while (!zhanghe.cast) field.battle.step();
    EXPECT_EQ(zhanghe.curSkill, zhanghe.skill(4));
    // The check comes before every step of the hunt, and a failed one ends the test at once. An
    // enemy's turn squeezed in between two of his blows can't go unnoticed.
    for (; zhanghe.cast; field.battle.step()) ASSERT_EQ(field.right(1).accumRoundCount, 0);
    EXPECT_TRUE(field.right().isDie());
    EXPECT_EQ(qoBaseSkill::count(field.battle.getHeros(ForceType::Right), State::Zuzhou), 2);
    while (zhanghe.accumRoundCount == 0) field.battle.step();  // it has cost him no turn
    EXPECT_EQ(field.battle.round.getCurRound(), 1);
}

// Slot 1 is started but not ticked, so the enemy strikes while it is under way. An answer would
// cost the point that must still be there at the end.
TEST(Units, ZhangliaoSPDoesNotAnswerABlowAtThePriceOfHisBigSkill) {
    Field field({{1102}}, {{1}});
    field.left().skill(1)->execSkill();
    field.turn(field.right(), 0);
    EXPECT_EQ(field.left().energy.count, 1);
}

// The HP is taken with no attacker at all, and 1e6 is more than the 9e5 he has. His rising
// therefore can't depend on there being a killer.
TEST(Units, ZhangjiaoRisesWhateverKilledHim) {
    Field field({{4017, 1}, {1, 2}}, {{1}});
    field.left().addHp(nullptr, -1e6);
    while (field.battle.round.getCurRound() == 1) field.battle.step();
    EXPECT_GT(field.left().cureStat, 400);
}

TEST(Units, ZhangjiaosRisingIsNotCutOffByHisIdle) {
    // Keeps only the latest of the two kinds of call. An animation that begins after the rising
    // would write over the word, and the test would see it.
    struct : qoCombatView {
        std::string last;
        void revived(const qoHero&) override { last = "rising"; }
        void animate(const qoHero&, std::string_view sequence, bool, Time, double) override { last = sequence; }
    } view;
    Field field({{4017, 1}, {1, 2}}, {{1}});
    qoHero& zhangjiao = field.left();
    field.battle.view = &view;
    zhangjiao.addHp(nullptr, -1e6);
    ASSERT_TRUE(zhangjiao.skill(4)->actionDead());
    while (zhangjiao.cast) field.tick();
    EXPECT_EQ(view.last, "rising");
}

// The first hit kills the only enemy, so the count has to stay at one. The gauge is spent all the
// same.
TEST(Units, ZhangliaoSPThrowsNothingAtTheFallen) {
    Field field({{1102}}, {{1, 1, 10}});
    qoHero& zhangliao = field.left();
    zhangliao.energy.count = 2;
    field.turn(0, 1);
    EXPECT_EQ(zhangliao.skill(1)->thisRoundHitCount, 1);
    EXPECT_EQ(zhangliao.energy.count, 0);
}

// Both kill their only enemy with the first blow, so the chain finds no target. The MP of the one
// and the gauge of the other must still be at zero.
TEST(Units, AChainIsPaidForThoughNobodyIsLeftForIt) {
    Field hunt({{.unit = 1012, .awake = 1}}, {{1, 1, 10}});
    hunt.turn(0, 0);
    EXPECT_EQ(hunt.left().curMp, 0);  // the kill gave him 30
    Field flight({{2103}}, {{1, 1, 10}});
    flight.left().energy.count = 2;
    flight.turn(0, 0);
    EXPECT_EQ(flight.left().energy.count, 0);
}

TEST(Units, ZhangzhaoSilencesWhoeverHitHimLast) {
    Field field({{.unit = 3011, .awake = 1}}, {{1, 1}, {1, 2}});
    qoHero& zhangzhao = field.left();
    field.battle.buffs.createBuff(&zhangzhao, zhangzhao, BUFF_TYPE_SHIELD_PHYSICMAGIC, 100, 0, 3);  // with it he answers for sure
    zhangzhao.lastAttacker = &field.right(0);
    zhangzhao.execPassiveSkill(EPassiveTriggerType::Beattacked);
    // Changed after the passive skill was set off but before it strikes. The target has to be
    // looked up at the blow and not remembered from the start.
    zhangzhao.lastAttacker = &field.right(1);
    field.settle();
    EXPECT_FALSE(field.right(0).is(State::Chenmo));
    EXPECT_TRUE(field.right(1).is(State::Chenmo));
}

// The poison takes her last HP as her turn begins. The 20 MP of that same turn must still reach
// the friend in cell 2.
TEST(Units, ZhenjiHandsOnTheMpOfTheTurnInWhichSheDies) {
    Field field({{.unit = 1013, .skills = {1, 1, 1, 1, 0}}, {1, 2}}, {{1}});
    field.battle.buffs.createBuff(&field.right(), field.left(), BUFF_TYPE_MISC_ZHONGDU, 0, 0, 3);
    field.left().curHp = 1;
    field.left().roundBegin();
    field.settle();
    EXPECT_EQ(field.left(1).curMp, 20);
}

TEST(Units, ZhonghuisSecondSwordIsHarder) {
    Field field({{1021}}, {{1}});
    qoBaseSkill& swords = *field.left().skill(0);
    // A second landing comes by chance, so uses are repeated until one has it. Settling stands
    // before the new use, so the loop is left with a use that has just begun and hit nobody yet.
    for (int turn = 0; turn < 50 && swords.landings == 1; turn++) {
        field.settle();
        swords.execSkill();
    }
    ASSERT_EQ(swords.landings, 2);
    // Asked before the first hit and again after it. The ratio depends on thisRoundHitCount and
    // goes from 1 to 1.2 within one use.
    EXPECT_EQ(swords.getDamageRatio(field.right()), 1);
    while (swords.thisRoundHitCount == 0) field.tick();
    EXPECT_EQ(swords.getDamageRatio(field.right()), 1.2);
}

TEST(Units, DongbaiGoesOnFromAKillThoughHerChainComesBack) {
    for (int slot : {1, 2}) {
        // The first enemy dies of 1000 HP, and the second is there so that the chain has somebody
        // to go on to.
        Field field({{4101}}, {{1, 1, 1000}, {1, 2}});
        qoHero& dongbai = field.left();
        field.battle.buffs.createBuff(&dongbai, dongbai, BUFF_TYPE_MISC_HEIHUA, 0, 0, 9);
        dongbai.energy.count = 2;
        field.turn(0, slot);
        EXPECT_TRUE(field.right(0).isDie());
        EXPECT_EQ(dongbai.energy.count, 3) << slot;  // full and spent, then two for the kill and one for the skill
    }
}

// Notes when the others are let go and compares it with the time at which the use began. Both
// sides are turned into seconds, so the last 0.2 is a tolerance in seconds.
TEST(Units, SuncesSpearsHoldTheOthersToTheirEnd) {
    struct Eye : qoCombatView {
        void lift(const qoHero& hero) override { lifted = hero.battle.now; }
        Time lifted = 0;
    } eye;
    Field field({{3003}}, {{1}});
    field.battle.view = &eye;
    Time began = field.battle.now;
    field.turn(0, 1);
    EXPECT_NEAR(double(eye.lifted - began) / Second, double(26_f + field.left().getAnimDuration("skill1") + 0.2_s) / Second, 0.2);
}

TEST(Units, WhatAPandaBitesOffAndItsBlowAreReadOneAfterTheOther) {
    struct Eye : qoCombatView {
        // A number may be ordered now and shown later, so what counts is the present time plus the
        // delay.
        void hpChanged(const qoHero& hero, double, bool, int, Time delay, Time) override { shown.push_back(hero.battle.now + delay); }
        std::vector<Time> shown;
    } eye;
    Field field({{903}}, {{1}});
    field.battle.view = &eye;
    field.turn(0, 2);
    // Ends the test when there are not two entries, because the next line reads both.
    ASSERT_EQ(eye.shown.size(), 2);
    EXPECT_GT(eye.shown[1] - eye.shown[0], 0.5_s);
}

TEST(Units, WhoIsHitByAHookAnswersEveryTime) {
    Field field({{902}}, {{1, 1}, {1017, 2}});  // only the storm reaches Xunyou, who gathers a point for each skill that hits him
    // Keeps control effects off him, so that nothing but the two hits decides what he gathers.
    field.right(1).setState(State::ImmuneControl, true);
    field.turn(0, 2);
    field.turn(0, 2);
    EXPECT_EQ(field.right(1).energy.count, 2);
}

// The use and its extra strike must count as two skills, so the other one holds 2 points. He
// himself goes from 11 down to 1, which means that a full gauge was spent on the way.
TEST(Units, XunyousExtraStrikeIsAnsweredApartFromTheUseBeforeIt) {
    for (int slot : {0, 1, 2}) {
        Field field({{1017}}, {{1017}});  // the other one gathers a point for each
        field.left().energy.addCount(11);
        field.turn(0, slot);
        EXPECT_EQ(field.left().energy.count, 1) << slot;
        EXPECT_EQ(field.right().energy.count, 2) << slot;
    }
}

// As with Zhangzhao, the target is read late. The first attacker must not be touched at all, so a
// blow that goes to both would fail too.
TEST(Units, XuhuangStrikesBackAtWhoHitHimLast) {
    Field field({{1009}}, {{1, 1}, {1, 2}});
    qoHero& xuhuang = field.left();
    field.battle.buffs.clearHeroShield(xuhuang);
    xuhuang.lastAttacker = &field.right(0);
    xuhuang.execPassiveSkill(EPassiveTriggerType::Beattacked);
    xuhuang.lastAttacker = &field.right(1);  // while he is on his way
    field.settle();
    EXPECT_EQ(field.right(0).behitStat, 0);
    EXPECT_GT(field.right(1).behitStat, 0);
}

// He turns towards his own side only in the use that strikes a friend, with 5 points, and must
// face the enemy again when it is over.
TEST(Units, SunhaoFacesTheFriendWhomHeStrikes) {
    Stage stage;  // frees the figures
    for (int points : {0, 5}) {
        Field field({{3101}, {1, 2}}, {{1}});
        qoHero& sunhao = field.left();
        auto figure = make<Figure>(sunhao);
        sunhao.energy.addCount(points);
        (sunhao.curSkill = sunhao.skill(0))->execSkill();
        for (int i = 0; i < 30; i++) field.tick();
        // The figure doesn't follow the hero by itself: it is brought up to date by hand in the
        // middle of the use and once more after it.
        figure->update(sunhao);
        EXPECT_EQ(figure->charmed, points == 5);
        field.settle();
        figure->update(sunhao);
        EXPECT_FALSE(figure->charmed);
    }
}

TEST(Units, NoUseHasToBeCutOff) {  // wounded and outnumbered, so that hooks play; or against one who falls at once
    for (int unit : unitsWithSkills())
        for (Team enemies : {Team{{1, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}}, Team{{1, 1, 1}}}) {
            for (int slot : {0, 1, 2}) {
                Field field({{.unit = unit, .awake = 1}, {3001, 2}}, enemies);
                qoHero& hero = field.left();
                // Not every unit uses slot 2. It is tried only where the hero's own sequence
                // contains it.
                if (slot == 2 && std::ranges::count(hero.mySkillSequence, 2) == 0) continue;
                hero.curHp = 2e5;
                hero.curMp = 60;
                // Half a gauge lets effects that need charges take part. Other kinds of energy are
                // left as they are.
                if (hero.energy.kind == Energy::Charges) hero.energy.addCount(hero.energy.maxCount / 2);
                qoBaseSkill& skill = *(hero.curSkill = hero.skill(slot));
                Time began = field.battle.now;
                for (skill.execSkill(); skill.isActioning();) field.tick();
                // A use that runs as long as maxTimeout has not ended by itself, so the time spent
                // must stay strictly below it.
                EXPECT_LT(field.battle.now - began, skill.maxTimeout) << unit << "_" << slot << " against " << enemies.size();
            }
        }
}

// Both skills are looked at without a tick in between, so the change from one to the other must be
// complete when execPassiveSkill returns.
TEST(Units, AUseEndsWhenAPassiveSkillCutsItOff) {
    Field field({{22}, {1, 2}}, {{1}});
    qoHero& healer = field.left();
    healer.skill(0)->execSkill();
    healer.execPassiveSkill(EPassiveTriggerType::FriendDied);
    EXPECT_FALSE(healer.skill(0)->isActioning());
    EXPECT_TRUE(healer.skill(3)->isActioning());
}

TEST(Units, AQuickTimeEventEndsWithARepeatThatHurtsNobody) {
    Field field({{3005}}, {{1, 1}, {1, 2}});
    qoHero& lvmeng = field.left();
    lvmeng.lastQteLeftRound = field.battle.round.getCurRound();
    lvmeng.qteTarget = &field.right();
    // Makes sure that the event is open beforehand. Otherwise its absence at the end would say
    // nothing about the repeat.
    ASSERT_TRUE(field.battle.qte.getQteTarget());
    field.turn(lvmeng, 0, true);  // he only gathers a charge
    EXPECT_FALSE(field.battle.qte.getQteTarget());
}

TEST(Units, AQuickTimeEventEndsWithTheLastEnemy) {
    for (int blow : {1, 2}) {  // of a use that began with a tap in time
        Field field({{1}}, {{1, 1, 10}});
        field.left().lastQteLeftRound = field.battle.round.getCurRound();
        field.left().qteTarget = &field.right();
        field.battle.round.setRedoHero(&field.left());
        // Makes the next strike count as the first or the second blow of the use, without playing
        // the blows before it.
        field.left().skill(0)->thisRoundHitCount = blow - 1;
        field.left().skill(0)->strike(field.right());
        field.tick();
        EXPECT_FALSE(field.battle.qte.isQteFxVisible()) << blow;
        EXPECT_FALSE(field.battle.qte.getQteTarget()) << blow;
    }
}

// Unit 24 comes back after his death. He must have lost more than the 10 HP he came with and be
// alive at the end, though the hero's turn was already marked as over.
TEST(Units, WhomABigSkillKillsMayRiseThoughItsHerosTurnWasOver) {
    for (int unit : {2009, 2011, 2002, 3012, 4013, 5}) {  // Zhugeliang's fire; missiles and bombs
        Field field({{unit}}, {{24, 1, 10}});
        qoHero& hero = field.left();
        hero.roundEnded = true;
        hero.curMp = 100;
        ASSERT_TRUE(hero.checkAndExecBigSkill());
        field.settle();
        EXPECT_GT(field.right().behitStat, 10) << unit;
        EXPECT_FALSE(field.right().isDie()) << unit;
    }
}

TEST(Units, GuanfengLocksOnlyWhenAwake) {
    for (int awake : {0, 1}) {
        Field field({{.unit = 2015, .awake = awake}}, {{1}});
        // The lock comes by chance, hence many turns. They also give the sleeping hero every
        // occasion to show one, which he must not.
        for (int turn = 0; turn < 30; turn++) field.turn(0, 0);
        EXPECT_EQ(field.battle.buffs.heroHasBuff(field.right(), BUFF_TYPE_MISC_SUODING), awake == 1);
    }
}

// The reverse of Zhangzhao: her killer has to be noted when the passive skill is set off, since
// what she knew of him is cleared before the skill plays.
TEST(Units, CaiwenjiSealsHerKillerThoughHeIsForgottenMeanwhile) {  // as at a change of waves
    Field field({{4008}}, {{1}});
    qoHero& caiwenji = field.left();
    caiwenji.lastAttacker = &field.right();
    caiwenji.execPassiveSkill(EPassiveTriggerType::DeathAttack);
    caiwenji.clearHeroAddedProperty();
    field.settle();
    EXPECT_TRUE(field.right().is(State::Fengyin));
}

// Charmed and with no friend to strike, he has no target. The enemy must still get his turn, and
// the limit of 60 seconds makes a standstill fail instead of hang.
TEST(Units, ZhangheCharmedAndAloneHoldsNobodyUp) {
    Field field({{1012, 1}}, {{1, 1}}, COMBAT_TYPE_LEVEL);
    field.left().setState(State::Meihuo, true);
    while (field.battle.now < 60_s && field.right().accumRoundCount == 0) field.battle.step();
    EXPECT_GT(field.right().accumRoundCount, 0);
}

// The pool is a fifth of the 10000 he came with. Taken from the raised maximum of 15000 it would
// be 3000.
TEST(Units, DongzhuoSPFillsHisPoolByTheHpThatHeCameWith) {
    Field field({{.unit = 4102, .hp = 10000, .skills = {1, 1, 0, 0, 1}}}, {{1}});
    field.left().addBuffMaxHp(nullptr, 0.5);
    field.turn(0, 0);
    EXPECT_EQ(field.left().store(Gauge::Xuebao).cur, 2000);
}

// The buff pays him MP for each skill he uses, so staying below 20 after the enemy's blow shows
// that he didn't answer.
TEST(Units, WeiyanAnswersWithHisThirdSkillOnlyWhenAwake) {
    Field field({{.unit = 2012, .skills = {1, 1, 1, 1, 0}}}, {{1}});
    field.battle.buffs.createBuff(&field.left(), field.left(), BUFF_TYPE_MISC_LIUCHAN, 2, 0, 9);  // pays for each skill of his
    field.turn(field.right(), 0);
    EXPECT_LT(field.left().curMp, 20);
}

// Modes with a boss report the sum of it.
TEST(Units, HaveDealtOnlyWhatTheOtherSideLost) {
    Field liaohua({{2017}}, {{1}}), liubei({{2001}, {1, 2}}, {{1}}), guojia({{1003}, {1, 2}}, {{1}});
    liaohua.turn(0, 1);  // he pays for it with his own HP
    liubei.left().curHp = 5e5;
    liubei.turn(0, 2);  // a friend's are for both
    // Guojia is killed twice, and after the first death the clock runs until he stands again. The
    // second death must not be undone, so that one isn't waited for.
    for (int deaths : {1, 2}) {
        guojia.left().curHp = 1;
        guojia.turn(guojia.right(), 0);
        while (deaths == 1 && guojia.left().isDie()) guojia.tick();
    }
    for (int i = 0; i < 100; i++) guojia.tick();
    for (Field* field : {&liaohua, &liubei, &guojia})
        EXPECT_EQ(field->battle.getCombatPlayer(ForceType::Left).getBigBossHitHpStat(), field->right().behitStat) << field->left().name;
    EXPECT_LT(guojia.left().behitStat, guojia.left().maxHp);  // two blows; the end of his respite takes nothing from the dead
}

// The strike is set off at four points and the fifth comes before it plays. It has to empty the
// gauge and not just take off the four it started with.
TEST(Units, CaocaosStrikeSpendsWhatHeGainsDuringIt) {
    Field field({{1001}}, {{1}});
    field.left().energy.count = 4;
    field.left().execPassiveSkill(EPassiveTriggerType::Beattacked);
    field.left().energy.addCount();
    field.settle();
    EXPECT_EQ(field.left().energy.count, 0);
}

// The enemy has 10 HP and dies of the blow itself. The heal must come although the crippled target
// is already dead by then.
TEST(Units, ZhaoyunSPDrinksFromTheCrippleWhomHeKills) {
    Field field({{2103}}, {{1, 1, 10}});
    field.left().curHp = 8e5;
    field.battle.buffs.createControlBuff(&field.left(), field.right(), BUFF_TYPE_CONTROL_CANFEI);
    field.turn(0, 2);
    EXPECT_GT(field.left().curHp, 8e5);
}

TEST(Units, ZhouyuThrowsFiveFireballsInAScriptedBattle) {
    // Stands in for the usual rules: nobody is next to act, the round never ends, and every enemy
    // is a target. What happens comes from the one big skill started below.
    struct : CombatScript {
        int blows = 0;
        void onRound(int) override {}
        qoHero* getNextAttackerHero(qoHero*) override { return nullptr; }
        bool curRoundIsOver(const qoHero*) override { return false; }
        int getAttackSlot(const qoHero&) override { return 1; }
        Targets selectTarget(qoHero& attacker, const qoBaseSkill&) override { return attacker.battle.getHeros(ForceType::Right); }
        Hit calcDamage(qoHero& attacker, qoHero& target, qoBaseSkill& skill) override {
            // One call is one blow, so this is the total over both enemies and not the number for
            // each.
            blows++;
            return {attacker, target, skill};
        }
        double calcLegendDamage(qoHero&) override { return 0; }
    } script;
    qoCombat battle({.record = battleInfo({{3008}}, {{1, 1}, {1, 2}}), .script = &script});
    battle.getHeros(ForceType::Left)[0]->bigSkill->execSkill();
    for (int i = 0; i < 10 * 32; i++) battle.stepHeros();
    EXPECT_EQ(script.blows, 5);
}

TEST(Units, NobodyStrikesBackAtTheDead) {  // whose last blow was their death
    for (int unit : {2007, 1023, 21})
        for (int seed = 1; seed <= 20; seed++) {
            Field field({{unit}}, {{3012}, {1, 2}}, COMBAT_TYPE_LOCALTEST, seed);
            qoHero& dead = field.right();
            // Takes exactly what he has left. He dies before his own last blow, which is then
            // played by settle.
            dead.loseHp(&field.left(), dead.curHp);
            double suffered = dead.behitStat;
            field.settle();
            // Proves that the last blow did land, so there was something to answer. The dead man's
            // behitStat must nevertheless stay where it was.
            EXPECT_LT(field.left().curHp, 9e5) << unit;
            EXPECT_EQ(dead.behitStat, suffered) << unit;
        }
}

// The chosen target dies of the very blow that would stun him, so the stun has to pass to the
// other enemy.
TEST(Units, WasteNoCertainStunOnTheDead) {
    struct Case {
        int unit, slot, apart;  // apart: by how many cells the two stand
    };
    for (auto [unit, slot, apart] : {Case{2010, 0, 1}, {2010, 1, 1}, {2013, 2, 1}, {2016, 1, 1}, {2015, 1, 3}})
        for (int seed = 1; seed <= 10; seed++) {
            Field field({{.unit = unit, .awake = 1}}, {{1, 1}, {1, 1 + apart}}, COMBAT_TYPE_LOCALTEST, seed);
            // The comparison serves as an index: 1 for unit 2015, whose target stands behind in
            // cell 4, and 0 for the others. The opposite comparison further down picks the
            // survivor.
            qoHero& chosen = field.right(unit == 2015);  // the strongest, who has most MP, or the rearmost
            chosen.force = 1000;
            chosen.curMp = 90;
            chosen.curHp = 10;
            field.turn(0, slot);
            EXPECT_TRUE(chosen.isDie() && field.right(unit != 2015).is(State::Hunmi)) << unit << "_" << slot;
        }
}
