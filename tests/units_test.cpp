// What the units' skills do besides damage.
#include "battle_fixture.h"

// Plays chosen turns of small battles and checks what they leave behind: states, gauges, MP,
// healing and who was struck. A test lists the units of the left and the right side, sets HP, MP
// or a gauge by hand so that the effect will show, and calls turn(), whose second number picks the
// attack. tick() then lets time go by for what comes later. Figures listed without HP start with
// 9e5, so a comparison with 9e5 asks whether one was struck.
TEST(Units, CaocaoSpendsAFullGauge) {
    Field field({{1001}}, {{1016, 1}, {1016, 2}});
    qoHero& caocao = field.left();
    caocao.energy.addCount(9);
    // Asked before the turn, which spends from the gauge: 5 are left after it, and none after the
    // next.
    EXPECT_DOUBLE_EQ(caocao.skill(1)->getDamageRatio(field.right()), 3.5);
    field.turn(0, 1);
    EXPECT_EQ(caocao.energy.count, 5);
    field.turn(0, 2);                                // its end sets off the strike
    EXPECT_EQ(caocao.energy.count, 0);
    EXPECT_LT(field.right(1).curHp, 9e5);
}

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

TEST(Units, DianweiTurnsKillsIntoStrengthAndHeals) {
    // The first enemy has 10 HP, so that one blow kills him.
    Field field({{1002}}, {{1016, 1, 10}, {1016, 2}});
    qoHero& dianwei = field.left();
    dianwei.curHp = 1000;
    field.turn(0, 0);
    EXPECT_TRUE(field.right().isDie());
    EXPECT_DOUBLE_EQ(dianwei.own.extraPhysicDamageRatio, 0.3);
    EXPECT_GT(dianwei.curHp, 1000);
    EXPECT_TRUE(dianwei.roundReduce.enable);
}

TEST(Units, DianweiAnswersATauntOnlyWithHisFourthSkill) {
    // Skills count from 0, so learnt, the fifth in the list, is the level of the fourth skill. The
    // blows go to the taunter in both runs; only without that skill does the taunt outlast the
    // turn.
    for (int learnt : {0, 1}) {
        Field field({{.unit = 1002, .skills = {1, 1, 1, 0, learnt}}}, {{1016, 1}, {1016, 9}});
        qoHero &dianwei = field.left(), &taunter = field.right(1);
        field.battle.buffs.createControlBuff(&taunter, dianwei, BUFF_TYPE_CONTROL_CHAOFENG);
        field.turn(0, 1);
        EXPECT_EQ(field.right().curHp, 9e5);         // every blow goes to who taunts him
        EXPECT_EQ(dianwei.isChaofeng(), learnt == 0);
    }
}

TEST(Units, ChengongLivesOnFire) {
    Field field({{4005}}, {{1, 1}, {1, 4}});
    qoHero& chengong = field.left();
    EXPECT_DOUBLE_EQ(chengong.extraPhysicDamageDefendRatio, 0.7);        // since he came
    chengong.curHp = 1000;
    field.turn(0, 2);                                // the whole row burns
    EXPECT_TRUE(field.right(0).is(State::Dianran) && field.right(1).is(State::Dianran));
    // Lighting the fire heals nothing yet; that waits for his next turn.
    EXPECT_EQ(chengong.curHp, 1000);
    EXPECT_DOUBLE_EQ(chengong.skill(1)->getDamageRatio(field.right()), 1.3);
    field.turn(0, 0);                                // and heals him before his next blow
    EXPECT_GT(chengong.curHp, 1000);
}

TEST(Units, ChengyuBreaksTheWeakest) {
    Field field({{.unit = 1018, .awake = 1}}, {{1, 1, 9e5}, {1, 2, 9e5}, {1, 3, 9e5}});
    field.right(2).curHp = 1;
    field.right(1).curHp = 8e5, field.right(1).curMp = 60;
    field.turn(0, 1);
    EXPECT_LT(field.right(0).curHp, 9e5);            // three are struck alike, and the last falls;
    // Filled again, so that the 0 below can only come from the second turn.
    field.right(1).curMp = 60;
    // He has been struck once already, so the second turn is measured against this and not against
    // 9e5.
    double first = field.right(0).curHp;
    field.turn(0, 1);
    EXPECT_EQ(field.right(0).curHp, first);          // of two only the weaker, and he loses everything
    EXPECT_EQ(field.right(1).curMp, 0);
    EXPECT_TRUE(field.right(1).is(State::Hunmi) && field.right(1).is(State::Zuzhou));
}

TEST(Units, ChenwuLivesOnHisBlows) {
    for (int learnt : {0, 1}) {
        Field field({{.unit = 3019, .skills = {1, 1, learnt}}}, {{1}});
        field.left().curHp = 1000;
        field.turn(0, 0);
        // Healing and taunt hang on the same skill: without it his HP doesn't rise above 1000 and
        // the enemy stays untaunted.
        EXPECT_EQ(field.left().curHp > 1000, learnt == 1);
        EXPECT_EQ(field.right().isChaofeng(), learnt == 1);
    }
}

TEST(Units, TroopsDoWhatTheyAreFor) {
    // right(i) follows the order of this list, not the cells: right(1) stands in cell 4 and
    // right(2) in cell 2.
    Field spears({{3, 1}}, {{1, 1}, {1, 4}, {1, 2}});
    spears.turn(0, 0);
    EXPECT_LT(spears.right(2).curHp, 9e5);           // cells 1 and 4 are a row
    EXPECT_EQ(spears.right(1).curHp, 9e5);

    Field monk({{25, 1}, {1, 2}}, {{1}});
    monk.left(0).curHp = 1000;
    monk.turn(0, 0);
    // Two per cent of the full 9e5 is 18000, so he ends at 19000.
    EXPECT_EQ(monk.left(0).curHp, 1000 + 9e5 * 0.02);
    monk.turn(0, 1);
    EXPECT_TRUE(monk.left(1).is(State::ImmunePhysic));

    Field swords({{1}}, {{1}}), shields({{2}}, {{1}});
    swords.turn(0, 1);
    // The loss is reckoned as three equal blows, each with a third of the skill's base, and may be
    // off by 3 per cent.
    double once = 600 + swords.left().skill(1)->getDamageAbsBase() / 3;
    EXPECT_NEAR(9e5 - swords.right().curHp, 3 * once, 3 * once * 0.03);
    shields.turn(0, 1);
    EXPECT_DOUBLE_EQ(shields.left().extraPhysicDamageDefendRatio, 0.5);
}

TEST(Units, DaoshiRisesOnce) {
    Field field({{1, 1, 9e5, 1e6}}, {{24, 1, 1000}, {1, 2}});
    qoHero& daoshi = field.right();
    field.turn(0, 0);
    // Stops as soon as he has HP again, or after 320 ticks; the next loop gives his rising 100
    // more to finish.
    for (int i = 0; i < 320 && !daoshi.curHp; i++) field.tick();
    for (int i = 0; i < 100; i++) field.tick();
    EXPECT_EQ(daoshi.curHp, 500);
    EXPECT_EQ(daoshi.curMp, 100);
    field.turn(0, 0);
    // As long as the longest wait for his first rising, so a second one would have had time to
    // come.
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_TRUE(daoshi.isDie() && daoshi.isRealDied);
}

TEST(Units, ZhouyuFightsWithFire) {
    Field field({{.unit = 3008, .skills = {1, 1, 1, 0, 1}}, {.unit = 1, .cell = 2}}, {{1, 1}, {1, 4}});
    qoHero& zhouyu = field.left();
    field.right(1).curMp = field.right(0).curMp = 0;
    field.turn(0, 0);                                // his ruse first: somebody burns, and has nothing to give
    // Which of the two burns isn't settled beforehand, so the test looks and names them by what it
    // finds.
    bool first = field.right(0).is(State::Dianran);
    qoHero &burning = field.right(first ? 0 : 1), &other = field.right(first ? 1 : 0);
    EXPECT_TRUE(burning.is(State::Hunmi) && !other.is(State::Dianran));
    // Emptied, so that the 20 below is what this one turn brought.
    zhouyu.curMp = 0;
    field.turn(0, 1);
    EXPECT_TRUE(burning.is(State::Zhuoshao) && other.is(State::Dianran));
    EXPECT_EQ(zhouyu.curMp, 20);
    // With 1 HP left he is sure to fall to the next blow that reaches him.
    other.curHp = 1;
    field.turn(0, 2);                                // the fire leaps from the dead
    EXPECT_TRUE(other.isDie() && burning.is(State::Zhuoshao));
}

TEST(Units, ZhouyuAloneIsStrong) {
    // Nobody stands beside him here, unlike in the test before, and the fourth skill is learnt
    // instead of the fifth.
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
    field.turn(0, 0);                                // his very first attack is slot 2
    EXPECT_EQ(zhouyu.energy.count, 0);
    EXPECT_TRUE(field.right(0).is(State::Dianran) || field.right(1).is(State::Dianran));
    // The count was just found to be 0, so four by hand leave the fifth to the turn itself.
    zhouyu.energy.addCount(4), zhouyu.curMp = 0;
    field.turn(0, 0);                                // the fifth spark: scorched, strengthened, spent
    EXPECT_EQ(zhouyu.energy.count, 0);
    EXPECT_GE(zhouyu.curMp, 10);
    EXPECT_TRUE(field.right(0).is(State::Zhuoshao) || field.right(1).is(State::Zhuoshao));
}

TEST(Units, LvbuGoesOnAfterAKill) {
    // Both ids have to pass the same checks.
    for (int avatar : {4001, 503}) {
        Field field({{avatar}}, {{.unit = 1, .hp = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 3}});
        qoHero& lvbu = field.left();
        field.right(1).curHp = 8e5;                  // the halberd finds the weakest
        field.turn(0, 0);
        EXPECT_TRUE(field.right(0).isDie());
        EXPECT_DOUBLE_EQ(lvbu.extraPhysicDamageRatio, 0.5);
        double weakest = field.right(1).curHp;
        EXPECT_LT(weakest, 8e5 - 2000);              // and, as he stands alone, he attacks once more
        // The additional attack sits in slot 3 and points back to the skill it was made from; slot
        // 4 is looked at in the same way below.
        EXPECT_EQ(lvbu.skill(3)->srcSkill, lvbu.skill(0));
        field.turn(0, 2);
        // Sets up a second kill in the same round.
        field.right(2).curHp = 1;
        field.turn(0, 1);                            // nothing of it twice in a round
        EXPECT_EQ(lvbu.skill(4)->srcSkill, lvbu.skill(0));
    }
}

TEST(Units, ZuociReturnsWhatHisSoulSuffered) {
    Field field({{1, 1, 9e5, 1e5}}, {{.unit = 4003, .hp = 1000}, {.unit = 1, .cell = 2}});
    qoHero& zuoci = field.right();
    field.turn(0, 0);
    for (int i = 0; i < 320; i++) field.tick();
    // One per cent of the 1000 HP he was listed with.
    EXPECT_EQ(zuoci.curHp, 10);
    EXPECT_TRUE(zuoci.is(State::ZuociSoul));
    // Taken just before the second blow, so that the difference below holds only what came back to
    // the striker.
    double before = field.left().curHp;
    field.turn(0, 0);                                // more than the soul can hold
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_FALSE(zuoci.is(State::ZuociSoul));
    EXPECT_GT(zuoci.curHp, 100);
    EXPECT_NEAR(before - field.left().curHp, 5400, 200);
}

TEST(Units, SunhaoHasTwoFaces) {
    Field field({{3101}, {.unit = 1, .cell = 2}}, {{1, 1}, {1, 2}});
    qoHero &sunhao = field.left(), &friendly = field.left(1);
    // From 0, so that the 75 is all gain.
    sunhao.curMp = 0;
    field.turn(0, 1);                                // mild: it fills his gauge and gives him MP
    EXPECT_EQ(sunhao.energy.count, 5);
    EXPECT_EQ(sunhao.curMp, 75);
    field.turn(0, 0);                                // the tyrant strikes his own
    EXPECT_LT(friendly.curHp, 9e5);
    EXPECT_GT(sunhao.store(Gauge::SunhaoFriendDamage).cur, 0);
    // With 1 HP he dies of the next strike, and anything above 1 afterwards shows that he was
    // raised.
    friendly.curHp = 1;
    field.turn(0, 0);                                // and raises whom he killed
    for (int i = 0; i < 100; i++) field.tick();
    EXPECT_GT(friendly.curHp, 1);
    // Two fewer than the 5 from before the two strikes. The turn after this empties both the gauge
    // and the stored damage.
    EXPECT_EQ(sunhao.energy.count, 3);
    field.turn(0, 1);
    EXPECT_EQ(sunhao.energy.count, 0);
    EXPECT_EQ(sunhao.store(Gauge::SunhaoFriendDamage).cur, 0);
}

TEST(Units, SunshangxiangFollowsHerCompany) {
    for (int company : {3019, 2024}) {               // of Wu; of Shu
        Field field({{.unit = 3014, .awake = 1}, {.unit = company, .cell = 2}, {.unit = company, .cell = 3}}, {{1, 1}, {1, 2}, {1, 3}});
        qoHero& lady = field.left();
        for (int i = 0; i < 3; i++) field.right(i).curMp = 50;
        lady.curHp = 1000;
        field.turn(0, 1);
        int hurt = 0, charmed = 0, stunned = 0;
        // A comparison adds 1 when it holds, so one pass counts all three. With 3019 beside her
        // three are hurt, one of them charmed; with 2024 one is hurt and one stunned.
        for (int i = 0; i < 3; i++) hurt += field.right(i).curHp < 9e5, charmed += field.right(i).is(State::Meihuo), stunned += field.right(i).is(State::Hunmi);
        EXPECT_EQ(hurt, company == 3019 ? 3 : 1);
        EXPECT_EQ(charmed, company == 3019);
        EXPECT_EQ(stunned, company == 3019 ? 0 : 1);
        EXPECT_GT(lady.curHp, 1500);
        field.turn(0, 0);
        EXPECT_DOUBLE_EQ(lady.extraPhysicDamageRatio, 0.4);
    }
}

TEST(Units, MachinesBurnAndStun) {
    Field lantern({{19}}, {{1, 1}, {1, 5}});
    lantern.turn(0, 1);
    for (int i : {0, 1}) EXPECT_TRUE(lantern.right(i).is(State::Dianran));
    Field thrower({{18}}, {{1, 1}, {1, 4}, {1, 7}, {1, 2}, {1, 3}});
    int stunned = 0;
    // Five turns are played before anyone is counted, and a single stunned figure at the end is
    // enough.
    for (int turn = 0; turn < 5; turn++) thrower.turn(0, 1);
    for (int i = 0; i < 5; i++) stunned += thrower.right(i).is(State::Hunmi);
    EXPECT_GT(stunned, 0);
}
