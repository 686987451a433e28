// What the units' skills do besides damage.
#include "battle_fixture.h"

TEST(Units, CaocaoSpendsAFullGauge) {
    Field field({{1001}}, {{1016, 1}, {1016, 2}});
    qoHero& caocao = field.left();
    caocao.energy.addCount(9);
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
    field.right(1).curMp = 60;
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
        EXPECT_EQ(field.left().curHp > 1000, learnt == 1);
        EXPECT_EQ(field.right().isChaofeng(), learnt == 1);
    }
}

TEST(Units, TroopsDoWhatTheyAreFor) {
    Field spears({{3, 1}}, {{1, 1}, {1, 4}, {1, 2}});
    spears.turn(0, 0);
    EXPECT_LT(spears.right(2).curHp, 9e5);           // cells 1 and 4 are a row
    EXPECT_EQ(spears.right(1).curHp, 9e5);

    Field monk({{25, 1}, {1, 2}}, {{1}});
    monk.left(0).curHp = 1000;
    monk.turn(0, 0);
    EXPECT_EQ(monk.left(0).curHp, 1000 + 9e5 * 0.02);
    monk.turn(0, 1);
    EXPECT_TRUE(monk.left(1).is(State::ImmunePhysic));

    Field swords({{1}}, {{1}}), shields({{2}}, {{1}});
    swords.turn(0, 1);
    double once = 600 + swords.left().skill(1)->getDamageAbsBase() / 3;
    EXPECT_NEAR(9e5 - swords.right().curHp, 3 * once, 3 * once * 0.03);
    shields.turn(0, 1);
    EXPECT_DOUBLE_EQ(shields.left().extraPhysicDamageDefendRatio, 0.5);
}

TEST(Units, DaoshiRisesOnce) {
    Field field({{1, 1, 9e5, 1e6}}, {{24, 1, 1000}, {1, 2}});
    qoHero& daoshi = field.right();
    field.turn(0, 0);
    for (int i = 0; i < 320 && !daoshi.curHp; i++) field.tick();
    for (int i = 0; i < 100; i++) field.tick();
    EXPECT_EQ(daoshi.curHp, 500);
    EXPECT_EQ(daoshi.curMp, 100);
    field.turn(0, 0);
    for (int i = 0; i < 320; i++) field.tick();
    EXPECT_TRUE(daoshi.isDie() && daoshi.isRealDied);
}
