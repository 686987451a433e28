// What each unit's skills do besides damage, a line a skill. He stands before a wounded Huaman and three swordsmen, two of them
// in his row.
#include "battle_fixture.h"

// Tries the skills one by one from a table. A Deed names a unit and a slot, what may have to be
// prepared, and a condition that the skill must bring about; the small helpers here count states,
// buffs and lost MP for those conditions. The test sets up a new Field for each deed, brings
// wounds and MP to fixed values, prepares, and sees that the condition does not hold yet. Then it
// plays the turns, lets the battle tick on and asks the same condition again.
static int count(Field& field, State state) { return qoBaseSkill::count(field.battle.getHeros(ForceType::Right), state); }
// Tells whether a buff is on him, for effects such as BUFF_TYPE_MISC_SUODING that the conditions
// look up as buffs and not as a State.
static bool has(qoHero& hero, int buff) { return hero.battle.buffs.heroHasBuff(hero, buff); }
// Counts the enemies below 50 MP, which works because the test gives each of them exactly 50
// before the turn. One who gained MP, or lost and regained it, is not counted.
static int lostMp(Field& field) { return int(std::ranges::count_if(field.battle.getHeros(ForceType::Right), [](qoHero* hero) { return hero->curMp < 50; })); }

// The rows fill this by position, so a row with a before must also write out awake and turns, even
// when they are the usual 0 and 1.
struct Deed {
    // Both negative slots let the first swordsman strike with his slot 0; they differ only in that
    // -2 leaves the hero a single HP, so the blow kills.
    int unit, slot;                                  // slot -1: he is hit; -2: he dies
    // Shown with unit and slot when a deed fails, as in "4008_-2 seals her killer".
    const char* does;
    // Asked twice, before the turns and after them, so it must only look and change nothing.
    // Ratios such as 0.3 are compared exactly: a skill that reaches its value by other sums may
    // miss it by a rounding.
    bool (*did)(Field& field, qoHero& he);
    // More turns are for what does not show in one: shooting back comes now and then and gets 20,
    // a stun by chance gets 5, and the blow of one who is black already needs a second.
    int awake = 0, turns = 1;
    // Runs after the common wounds and MP are set, so it may overrule them, as when one swordsman
    // gets 60 MP to be the one with most.
    void (*before)(Field& field, qoHero& he) = nullptr;
};

// left() and right() without a number mean the first of a side: he himself and the swordsman in
// cell 1. left(1) is the wounded friend, and right(2) in cell 4 stands behind right(0), which
// makes a row of two. An enemy below 9e5 HP has been hit, and below 9e5 - 1500 hit more than once.
// Cells go back by three: 2101 drives right(1) from 2 to 5, while right(0) has right(2) behind him
// in cell 4 and is stunned instead. A before that kills the friend calls settle() afterwards.
static const Deed deeds[] = {
    {4008, 0, "plays a melody that heals who is hit", [](Field& f, qoHero&) { return f.left(1).is(State::Qinyin) && f.left(1).qinyinCureValue > 450; }},
    {4008, 1, "heals her side", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5; }},
    {4008, 2, "raises a friend after three melodies", [](Field& f, qoHero& he) { return f.left(1).curHp > 0 && he.energy.count == 0; }, 0, 1,
        [](Field& f, qoHero& he) { he.energy.addCount(3), f.left(1).addHp(&he, -1e6), f.settle(); }},
    {4008, -2, "seals her killer", [](Field& f, qoHero&) { return f.right().is(State::Fengyin); }},
    {1101, 0, "lays stones", [](Field& f, qoHero& he) { return !f.battle.getCombatPlayer(ForceType::Right).qipan.isEmpty() && he.energy.count == 0 && f.right(0).curHp + f.right(1).curHp + f.right(2).curHp < 27e5; }, 0, 1,
        [](Field&, qoHero& he) { for (int i = 0; i < 4; i++) he.energy.addStone(Heiqi); }},
    {1101, 1, "lifts all of a colour", [](Field& f, qoHero&) { return f.battle.getCombatPlayer(ForceType::Right).qipan.getQiziCount(Heiqi) == 0 && f.right(2).curHp < 9e5; }, 0, 1,
        [](Field& f, qoHero&) { for (int cell : {1, 5, 9}) f.battle.getCombatPlayer(ForceType::Right).qipan.setQizi(cell, Heiqi, 0, {}, {}); f.settle(); }},
    {1101, 2, "goes on with stones of one colour", [](Field&, qoHero& he) { return he.extraMagicDamageRatio == 0.3; }},
    {1023, 0, "taunts the weakest", [](Field& f, qoHero&) { return f.right(0).isChaofeng(); }},
    {1023, 1, "taunts all", [](Field& f, qoHero&) { return f.right(0).isChaofeng() && f.right(2).isChaofeng(); }},
    {1023, -1, "shoots back now and then", [](Field& f, qoHero&) { return f.right().curHp < 9e5; }, 0, 20},
    {3009, 0, "takes MP", [](Field& f, qoHero& he) { return lostMp(f) == 1 && he.curMp == 10; }, 1},
    {3009, 1, "shields her side", [](Field& f, qoHero&) { return f.left(1).getShield(Shield::Daqiao) > 450; }},
    {3009, 2, "stuns the strongest", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 1; }},
    {3009, -1, "costs who hits her MP", [](Field& f, qoHero&) { return f.right().curMp == 40; }},
    {1022, 1, "breaks shields", [](Field& f, qoHero&) { return f.right().getShield(Shield::PM) == 0; }, 0, 1, [](Field& f, qoHero&) { f.right().curHp = 8e5, f.right().setShield(Shield::PM, 50); }},
    {4009, 0, "dances for who is charmed", [](Field& f, qoHero& he) { return count(f, State::Meihuo) == 2 && he.curHp > 5e5; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Meihuo, true); }},
    {4009, 1, "charms the simplest", [](Field& f, qoHero&) { return count(f, State::Meihuo) >= 1; }, 1},
    {4009, 2, "charms", [](Field& f, qoHero&) { return count(f, State::Meihuo) == 1; }, 1},
    {4009, -2, "leaves her MP to the strongest", [](Field& f, qoHero&) { return f.left(1).curMp == 50; }, 1},
    {3010, 0, "taunts", [](Field& f, qoHero&) { return f.right(0).isChaofeng() || f.right(1).isChaofeng() || f.right(2).isChaofeng(); }},
    {3010, 1, "stuns the strongest", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 1; }},
    {3010, 2, "takes up his shield", [](Field&, qoHero& he) { return he.dingfengRoundReduce.enable && he.curMp == 20 && he.curHp > 6e5; }, 1},
    {3010, -1, "gets angry when weakened", [](Field& f, qoHero& he) { return he.extraPhysicDamageRatio == 0.5 && f.left(1).curHp > 4e5; }, 0, 1,
        [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&f.right(), he, BUFF_TYPE_MISC_ZUZHOU, -0.25, 0, 2); }},
    {3010, -2, "leaves his shield to the strongest", [](Field& f, qoHero&) { return f.left(1).dingfengRoundReduce.enable; }, 1},
    {4101, 0, "counts her blows", [](Field&, qoHero& he) { return he.energy.count == 1; }},
    {4101, 1, "stuns somebody", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 1; }},
    {4101, 2, "is black, and strikes at once when she was so already", [](Field& f, qoHero& he) { return he.is(State::DongbaiHeihua) && f.right(2).curHp < 9e5; }, 0, 2},
    {4101, -2, "comes back black", [](Field&, qoHero& he) { return he.is(State::DongbaiHeihua) && !he.isDie(); }},
    {4011, 0, "taunts", [](Field& f, qoHero&) { return f.right(0).isChaofeng() || f.right(1).isChaofeng() || f.right(2).isChaofeng(); }},
    {4011, 1, "eats when somebody is charmed", [](Field& f, qoHero& he) { return he.curHp > 6e5 && f.right(2).isChaofeng(); }, 1, 1, [](Field& f, qoHero&) { f.right().setState(State::Meihuo, true); }},
    {4011, 2, "swells up when worn down", [](Field&, qoHero& he) { return he.maxHp > 13e5; }, 0, 1, [](Field&, qoHero& he) { he.curHp = 2e5; }},
    {4102, 0, "is a demon king once his pool is spent", [](Field&, qoHero& he) { return he.is(State::Mowang) && he.extraPhysicDamageRatio == 0.3 && he.curHp > 6e5; }, 0, 1, [](Field&, qoHero& he) { he.store(Gauge::Xuebao).cur = 0; }},
    {4102, 1, "fills his pool", [](Field& f, qoHero& he) { return he.store(Gauge::Xuebao).cur > 181000 && f.right(2).isChaofeng(); }},
    {4102, 2, "raises a friend and shields all", [](Field& f, qoHero&) { return f.left(1).curHp > 0 && f.left(1).getShield(Shield::DongzhuoSP) > 9e4 && f.left(1).curMp == 30; }, 0, 1,
        [](Field& f, qoHero& he) { f.left(1).addHp(&he, -1e6), f.settle(); }},
    {2008, 0, "drains a cripple", [](Field& f, qoHero&) { return lostMp(f) == 1; }, 1, 1, [](Field& f, qoHero&) { f.right().setState(State::Canfei, true); }},
    {2008, 1, "heals and gives MP", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 && f.left(1).curMp == 10; }},
    {2008, 2, "shields whom she heals", [](Field& f, qoHero&) { return f.left(1).roundReduce.enable && f.left(1).curMp == 20; }, 1},
    {3004, 0, "plunders", [](Field& f, qoHero&) { return lostMp(f) == 2 && has(f.right(), BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC); }},
    {3004, 1, "charms", [](Field& f, qoHero&) { return count(f, State::Meihuo) == 1; }},
    {3004, 2, "silences", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 1; }},
    {3004, -1, "throws a stun back", [](Field& f, qoHero& he) { return count(f, State::Hunmi) == 1 && !he.is(State::Hunmi); }, 0, 1,
        [](Field& f, qoHero& he) { f.battle.buffs.createControlBuff(&f.right(), he, BUFF_TYPE_CONTROL_HUNMI); }},
    {4013, 0, "counts his arrows", [](Field&, qoHero& he) { return he.energy.count >= 1; }},
    {4013, 2, "shoots twice at least", [](Field&, qoHero& he) { return he.energy.count >= 2; }},
    {4013, 1, "spends them", [](Field& f, qoHero& he) { return he.energy.count == 0 && f.right(2).curHp < 9e5 - 1500; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(8); }},
    {5, 1, "hits three times", [](Field& f, qoHero&) { return f.right().curHp < 9e5 - 1500; }},
    {9, 1, "hits all", [](Field& f, qoHero&) { return f.right(2).curHp < 9e5; }},
    {2015, 0, "drinks, and locks a cripple", [](Field& f, qoHero& he) { return he.curHp > 5e5 && has(f.right(), BUFF_TYPE_MISC_SUODING); }, 1, 1, [](Field& f, qoHero&) { f.right().setState(State::Canfei, true); }},
    {2015, 1, "stuns the rearmost of a row", [](Field& f, qoHero&) { return !f.right(0).is(State::Hunmi) && f.right(2).is(State::Hunmi); }, 1},
    {2015, 2, "guards herself against a cripple", [](Field&, qoHero& he) { return he.is(State::ImmunePhysic); }, 1, 1,
        [](Field& f, qoHero&) { for (int i : {0, 1, 2}) f.right(i).setState(State::Canfei, true); }},
    {2002, 0, "strikes a cripple with slot 2", [](Field& f, qoHero& he) { return he.energy.count == 2 && has(f.right(), BUFF_TYPE_MISC_SUODING); }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Canfei, true); }},
    {2002, 1, "gains by who survives", [](Field&, qoHero& he) { return he.energy.count == 1 && he.curHp > 5e5; }},
    {2002, 2, "is the god of war with three points", [](Field& f, qoHero& he) { return he.is(State::Wusheng) && f.right().is(State::Canfei); }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(3); }},
    {1003, 0, "poisons a row", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 2; }},
    {1003, 1, "silences the poisoned", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 3; }, 0, 1, [](Field& f, qoHero&) { for (int i : {0, 1, 2}) f.right(i).setState(State::Zhongdu, true); }},
    {1003, 2, "heals the weakest", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5; }},
    {1003, -2, "comes back from his first death", [](Field& f, qoHero& he) { return he.is(State::Chuisi) && he.curHp == he.maxHp && f.left(1).curMp >= 50; }},
    {23, 0, "poisons", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 1; }},
    {2024, 1, "silences who has most MP", [](Field& f, qoHero&) { return f.right(2).is(State::Chenmo); }, 0, 1, [](Field& f, qoHero&) { f.right(2).curMp = 60; }},
    {3012, 0, "taunts, and strikes harder for his wounds", [](Field& f, qoHero& he) { return f.right(0).isChaofeng() + f.right(1).isChaofeng() + f.right(2).isChaofeng() == 1 && he.extraPhysicDamageRatio > 0.1; }},
    {3012, 1, "taunts all and takes MP", [](Field& f, qoHero&) { return f.right(0).isChaofeng() && f.right(2).isChaofeng() && f.right().curMp < 30; }, 1},
    {3012, 2, "takes MP for himself", [](Field& f, qoHero& he) { return lostMp(f) == 1 && he.curMp == 20; }, 1},
    {3012, -2, "strikes when he dies", [](Field& f, qoHero&) { return f.right(2).curHp < 9e5; }},
    {13, 0, "taunts", [](Field& f, qoHero&) { return f.right(0).isChaofeng() || f.right(1).isChaofeng() || f.right(2).isChaofeng(); }},
    {13, 1, "heals himself", [](Field&, qoHero& he) { return he.curHp == 9e5; }},
    {2006, 0, "drains", [](Field& f, qoHero&) { return lostMp(f) == 1; }},
    {2006, 1, "curses all", [](Field& f, qoHero&) { return count(f, State::Zuzhou) == 3; }},
    {2006, 2, "arms clever heads", [](Field&, qoHero& he) { return he.extraPhysicDamageDefendRatio == 0.5 && he.extraMagicDamageRatio >= 0.5; }},
    {2011, 0, "locks somebody first", [](Field& f, qoHero& he) { return has(f.right(0), BUFF_TYPE_MISC_SUODING) + has(f.right(1), BUFF_TYPE_MISC_SUODING) + has(f.right(2), BUFF_TYPE_MISC_SUODING) == 1 && he.extraPhysicDamageRatio > 0.2; }},
    {2011, 2, "breaks shields", [](Field& f, qoHero&) { return f.right().getShield(Shield::PM) == 0; }, 0, 1, [](Field& f, qoHero&) { f.right().curHp = 8e5, f.right().setShield(Shield::PM, 50); }},
    {4010, 1, "heals twice the badly wounded", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 + 1300; }, 1},
    {4010, 2, "raises the dead", [](Field& f, qoHero&) { return f.left(1).curHp > 0; }, 0, 1, [](Field& f, qoHero& he) { f.left(1).addHp(&he, -1e6), f.settle(); }},
    {4018, 0, "braces himself", [](Field&, qoHero& he) { return he.extraPhysicDamageRatio == 0.2; }},
    {4018, 2, "stuns", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 1; }},
    {3021, 1, "stuns by chance", [](Field& f, qoHero&) { return count(f, State::Hunmi) > 0; }, 0, 5},
    {2101, 1, "drives all back or stuns them, and grows", [](Field& f, qoHero& he) { return f.right(1).cell == 5 && f.right(0).is(State::Hunmi) && he.extraPhysicDamageRatio >= 0.3; }},
    {2101, 0, "goes on with a full gauge", [](Field& f, qoHero&) { return f.right().curHp < 9e5 - 1500; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(2); }},
    {2101, -2, "rises with the dragon in his eyes", [](Field& f, qoHero& he) { return !he.isDie() && count(f, State::Meihuo) == 1; }, 0, 1, [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&he, he, BUFF_TYPE_MISC_LONGYAN, 0, 0, 3); }},
    {4002, 0, "poisons a row", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 2; }},
    {4002, 1, "spreads poison", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 2; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zhongdu, true); }},
    {4002, 2, "hunts the poisoned", [](Field& f, qoHero&) { return f.right(1).curHp < 9e5; }, 0, 1, [](Field& f, qoHero&) { f.right(1).setState(State::Zhongdu, true); }},
};

TEST(Skills, DoWhatTheyAreFor) {
    for (auto& deed : deeds) {
        // Names the deed in whatever fails in this round; the checks do not stop the loop, so one
        // run shows all the deeds that fail.
        SCOPED_TRACE(std::to_string(deed.unit) + "_" + std::to_string(deed.slot) + " " + deed.does);
        // A new field for each deed, so no buff, shield or lost HP passes on to the next. Cells 1,
        // 2 and 4 give a row of two and one man beside it, so that "a row", "all" and "one" come
        // out as 2, 3 and 1.
        Field field({{.unit = deed.unit, .awake = deed.awake}, {.unit = 2024, .cell = 2, .skills = {1, 1, 0}}}, {{.unit = 1, .cell = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 4}});
        qoHero& he = field.left();
        // The friend has fewer HP than the hero, so a heal for the weakest goes to her. Both start
        // without MP, so what they gain can be checked to the point, such as 10 or 20.
        he.curHp = 5e5, he.curMp = 0, field.left(1).curHp = 4e5, field.left(1).curMp = 0;
        // The mark that lostMp measures by; change one and the other must follow. An exact loss
        // can be read from it too, such as the 40 left to one who hits 3009.
        for (int i : {0, 1, 2}) field.right(i).curMp = 50;
        if (deed.before) deed.before(field, he);
        // Stands after before, so that a preparation which already fulfils the condition is caught
        // as well. In the deed that raises a friend it also proves that she is really dead: 4e5
        // less 1e6 leaves nothing above 0.
        EXPECT_FALSE(deed.did(field, he));           // it is the skill's doing
        // Done only now, after the first check, so that the condition is first asked of a hero
        // with his usual 5e5 HP.
        if (deed.slot == -2) he.curHp = 1;
        // A slot of his own is played by him, the first on the left; with a negative one the first
        // swordsman acts, and the skill under test has to answer by itself.
        for (int turn = 0; turn < deed.turns; turn++) deed.slot < 0 ? field.turn(field.right(), 0) : field.turn(0, deed.slot);
        // Gives what follows a turn time to happen. A state that a condition looks for must
        // therefore outlast these 100 ticks, and a deed whose effect fades sooner would fail
        // although the skill worked.
        for (int i = 0; i < 100; i++) field.tick();
        // he still refers into field, which lives until the end of the round, so a hero who died
        // and came back can be asked here as well.
        EXPECT_TRUE(deed.did(field, he));
    }
}
