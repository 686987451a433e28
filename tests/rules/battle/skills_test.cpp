// What each unit's skills do besides damage, a line a skill. He stands before a wounded Huaman and three swordsmen, two of them
// in his row.
#include "rules/hero/qoHeroTable.h"
#include "support/battle_fixture.h"

#include <map>

// Counts the swordsmen in a given state through the same helper the skills have. Many rows compare
// the number exactly, since hitting one too many is as wrong as hitting none.
static int count(Field& field, State state) { return qoBaseSkill::count(field.battle.getHeros(ForceType::Right), state); }
// Asks for a buff by its type, where is() asks for a state. Rows use it for locks
// (BUFF_TYPE_MISC_SUODING) and for changes of a property, which they look up by buff type.
static bool has(qoHero& hero, int buff) { return hero.battle.buffs.heroHasBuff(hero, buff); }
// The test starts each swordsman at 50 MP, so whoever is below that has been drained. The
// comparison is strict: one who still has 50, or has gained some, is not counted. It counts heads
// and not points, so a row that cares about the amount reads curMp itself.
static int lostMp(Field& field) {
    return int(std::ranges::count_if(field.battle.getHeros(ForceType::Right), [](qoHero* hero) { return hero->curMp < 50; }));
}
// Gives the number of taunted swordsmen, which rows can set against another count: 2007_0 and
// 1005_0 want lostMp to equal it, so that as many lose MP as are taunted.
static int taunted(Field& field) { return int(std::ranges::count_if(field.battle.getHeros(ForceType::Right), &qoHero::isChaofeng)); }
// The total is three swordsmen at 9e5 each, 27e5, less what they have now. It holds only for a
// right side of three with that HP. HP taken away by a set-up counts as lost too: one set to 1 HP
// already gives 899999 before any blow.
static double lostHp(Field& field) { return 27e5 - field.battle.getCombatPlayer(ForceType::Right).getCurTotalHp(); }

// Two can die by any blow while the third keeps his full 9e5. That tells a chain that goes on
// after a kill from one that stops: 4021_2 wants the third hurt, 2012_2 wants him untouched.
static void twoDying(Field& field, qoHero&) { field.right(0).curHp = field.right(1).curHp = 1; }
// Only the first swordsman is made immune to damage; the other two stay as they were. The null
// pointer means that no hero is named as the one who gave the buff.
static void immune(Field& field, qoHero&) { field.battle.buffs.createBuff(nullptr, field.right(), BUFF_TYPE_IMMUNE_ALLDAMAGE, 0, 0, 2); }
// Kills the friend before the skill is used, for the rows about raising the dead. Those rows ask
// whether his HP is above 0, which the set-up makes false.
static void fallen(Field& field, qoHero& he) {
    // The loss of 1e6 is more than the 4e5 the friend has, and more than his full 9e5, so he dies
    // whatever HP the test gives him. It goes through addHp with the hero as its source, where an
    // assignment to curHp would pass by whatever addHp does about a death.
    field.left(1).addHp(&he, -1e6);
    field.settle();
}
// The three points stand for the melodies already played. The row then wants the friend alive and
// the count back at 0, so neither half of its check holds before the skill: the friend is dead and
// the count is 3.
static void fallenAfterMelodies(Field& field, qoHero& he) {
    he.energy.addCount(3);
    fallen(field, he);
}
// A row that wants the shield at 0 would be true from the start without this one, and the test
// demands that it is false first. With 50 points on him the first look finds 50, and the second
// must find 0.
static void shielded(Field& field, qoHero&) {
    field.right().curHp = 8e5;
    field.right().setShield(Shield::PM, 50);
}
// Sets up a hero who is about to die as a ghost, next to an enemy whom any blow kills. The row
// then wants that enemy dead and the hero back at his full 9e5.
static void ghostBesideTheDying(Field& field, qoHero& he) {
    he.setState(State::Yegui, true);
    field.right(1).curHp = 1;
}
// Marks the second and third swordsman, not the first. The row counts the throws: one for the
// skill itself and one for each mark, 1 + 2 = 3.
static void twoInTheStorm(Field& field, qoHero&) {
    for (int place : {1, 2}) field.right(place).setState(State::Baofeng, true);
}
// The first dies by any hit and the second by one of 1200 or more, while the third is at full HP.
// The arrows must go through both and still reach the third, whose MP the row wants to have risen
// from 50 to 52.
static void dyingAndWeak(Field& field, qoHero&) {
    field.right(0).curHp = 1;
    field.right(1).curHp = 1200;
}
// With the other two at 0 HP only the cursed one is left to choose, so the row can name the exact
// MP he must end with: 31 of his 50.
static void aloneAndCursed(Field& field, qoHero&) {
    field.right(1).curHp = field.right(2).curHp = 0;
    field.right().setState(State::Zuzhou, true);
}
// The three stand at 9e5, 8e5 and 7e5, so the two with least HP are the second and the third. The
// row wants the first untouched, and the second to lose more than one and a half times what the
// third loses.
static void othersWounded(Field& field, qoHero&) {
    field.right(1).curHp = 8e5;
    field.right(2).curHp = 7e5;
}
// Plays the real battle on until round 4, as the growth in question starts there. The loop looks
// at nothing but the round number, so the line-up must last that long; a change to the fighters'
// HP or strength has to respect this.
static void inTheFourthRound(Field& field, qoHero&) {
    while (field.battle.round.getCurRound() < 4) field.battle.step();
    field.settle();
    // The hero has fought on his own for three rounds and may carry buffs from them. They are
    // taken off so that his magic damage bonus starts from nothing: eight turns must then bring it
    // to 0.6, six steps of 0.1.
    field.battle.buffs.removeHeroAllBuff(field.left());
}
// Gives each swordsman one thing he leads in: the first MP, the second force, the third
// intelligence. The row wants these three to be silenced, charmed and stunned in that order, so a
// skill that mixes up its choices is caught.
static void eachBestAtOneThing(Field& field, qoHero&) {
    field.right(0).curMp = 80;
    field.right(1).force = field.right(2).intelligence = 200;
}
// The third swordsman burns before the skill is used. For 2009_1 he must then be scorched and the
// other two burning, so the count of State::Dianran goes from 1 to 2, not to 3; for 2009_2 all
// three must burn.
static void ignite(Field& field, qoHero& he) { field.battle.buffs.createBuff(&he, field.right(2), BUFF_TYPE_MISC_DIANRAN, 0, 0, 2); }
// The hero himself is taunted here, by the first swordsman. The buff comes from the enemy, as it
// would in battle, so skills that react to a taunt or shake it off meet a real control buff and
// not just a state that was switched on.
static void taunt(Field& field, qoHero& he) { field.battle.buffs.createControlBuff(&field.right(), he, BUFF_TYPE_CONTROL_CHAOFENG); }

// One row is one claim about one skill: who uses it, under what conditions, and how to see that it
// worked. A unit and slot may have several rows with different set-ups, and the order of the rows
// does not matter, as each gets its own battle.
struct Deed {
    // From 0 upwards the slot goes to field.turn as it is, and the hero uses that skill himself.
    // With a negative slot he does not act: the first swordsman does, so that the hero's answer to
    // a blow or to his death can be seen.
    int unit, slot;  // slot -1: he is hit; -2: he dies
    // Serves only as a label in the failure message, after unit and slot, as in "4008_1 heals her
    // side". The test reads no meaning from it.
    const char* does;
    // Runs twice, first after the set-up, when it must be false, and again after the turns, when
    // it must be true. It has no memory of the first run, so it has to compare with the known
    // starting values and must not change anything itself.
    bool (*did)(Field& field, qoHero& he);
    // More than one turn is for skills that work by chance, with enough tries for the effect to
    // show, and for those that build up: 3005_0 needs three turns to reach its third charge. A row
    // with many turns may need another number when the odds or the order of random draws change.
    int awake = 0, turns = 1;
    // Runs after the usual HP and MP have been given out, so it can replace them. Null means the
    // usual set-up will do.
    void (*before)(Field& field, qoHero& he) = nullptr;
};

// clang-format off
static const Deed deeds[] = {
    {4008, 0, "plays a melody that heals who is hit", [](Field& f, qoHero&) { return f.left(1).is(State::Qinyin) && f.left(1).qinyinCureValue > 450; }},
    {4008, 1, "heals her side", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5; }},
    {4008, 2, "raises a friend after three melodies", [](Field& f, qoHero& he) { return f.left(1).curHp > 0 && he.energy.count == 0; }, 0, 1,
        fallenAfterMelodies},
    {4008, -2, "seals her killer", [](Field& f, qoHero&) { return f.right().is(State::Fengyin); }},
    {1101, 0, "lays stones", [](Field& f, qoHero& he) { return !f.battle.getCombatPlayer(ForceType::Right).qipan.isEmpty() && he.energy.count == 0 && f.right(0).curHp + f.right(1).curHp + f.right(2).curHp < 27e5; }, 0, 1,
        [](Field&, qoHero& he) { for (int i = 0; i < 4; i++) he.energy.addStone(Heiqi); }},
    {1101, 0, "charmed, lays them on his own side, though the other's is full", [](Field& f, qoHero&) { return !f.battle.getCombatPlayer(ForceType::Left).qipan.isEmpty(); }, 0, 1,
        [](Field& f, qoHero& he) {
            // All nine cells of the enemy's board are taken, so there is no free cell left on it.
            // The row looks at the hero's own board, which starts empty, and wants at least one
            // stone there.
            for (int cell = 1; cell <= 9; cell++) f.battle.getCombatPlayer(ForceType::Right).qipan.setQizi(cell, Heiqi, 0, {}, {});
            f.settle();
            // The charm comes last, when the full board has been settled, so that the turn that
            // follows starts with both in place.
            he.setState(State::Meihuo, true);
        }},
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
    {1022, 1, "breaks shields", [](Field& f, qoHero&) { return f.right().getShield(Shield::PM) == 0; }, 0, 1, shielded},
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
        fallen},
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
    {2011, 2, "breaks shields", [](Field& f, qoHero&) { return f.right().getShield(Shield::PM) == 0; }, 0, 1, shielded},
    {4010, 1, "heals twice the badly wounded", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 + 1300; }, 1},
    {4010, 2, "raises the dead", [](Field& f, qoHero&) { return f.left(1).curHp > 0; }, 0, 1, fallen},
    {4018, 0, "braces himself", [](Field&, qoHero& he) { return he.extraPhysicDamageRatio == 0.2; }},
    {4018, 2, "stuns", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 1; }},
    {3021, 1, "stuns by chance", [](Field& f, qoHero&) { return count(f, State::Hunmi) > 0; }, 0, 5},
    {2101, 1, "drives all back or stuns them, and grows", [](Field& f, qoHero& he) { return f.right(1).cell == 5 && f.right(0).is(State::Hunmi) && he.extraPhysicDamageRatio >= 0.3; }},
    {2101, 0, "goes on with a full gauge", [](Field& f, qoHero&) { return f.right().curHp < 9e5 - 1500; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(2); }},
    {2101, -2, "rises with the dragon in his eyes", [](Field& f, qoHero& he) { return !he.isDie() && count(f, State::Meihuo) == 1; }, 0, 1, [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&he, he, BUFF_TYPE_MISC_LONGYAN, 0, 0, 3); }},
    {4002, 0, "poisons a row", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 2; }},
    {4002, 1, "spreads poison", [](Field& f, qoHero&) { return count(f, State::Zhongdu) == 2; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zhongdu, true); }},
    {4002, 2, "hunts the poisoned", [](Field& f, qoHero&) { return f.right(1).curHp < 9e5; }, 0, 1, [](Field& f, qoHero&) { f.right(1).setState(State::Zhongdu, true); }},
    {2017, 0, "cripples", [](Field& f, qoHero&) { return count(f, State::Canfei) == 1; }, 1},
    {2017, 1, "pays for the night ghost", [](Field&, qoHero& he) { return he.is(State::Yegui) && he.curHp == 2e5 && he.buffRoundHpAdd > 1.8e5; }},
    {2017, 2, "drinks as a ghost", [](Field& f, qoHero& he) { return he.curHp > 5e5 && he.curHp - 5e5 == lostHp(f); }, 1, 1, [](Field&, qoHero& he) { he.setState(State::Yegui, true); }},
    {2017, -2, "rises by a kill", [](Field& f, qoHero& he) { return f.right(1).isDie() && he.curHp == 9e5; }, 1, 1, ghostBesideTheDying},
    {7, 1, "gives his side MP", [](Field& f, qoHero& he) { return he.curMp == 10 && f.left(1).curMp == 10; }},
    {2023, 0, "locks", [](Field& f, qoHero&) { return has(f.right(), BUFF_TYPE_MISC_SUODING); }},
    {1008, 0, "is healed by a kill", [](Field&, qoHero& he) { return he.curHp > 6.8e5 && he.extraPhysicDamageAbs > 0; }, 0, 1, [](Field& f, qoHero&) { f.right().curHp = 1; }},
    {1008, 1, "stuns, and drains the cursed", [](Field& f, qoHero&) { return f.right().is(State::Hunmi) && lostMp(f) == 1; }, 1, 1, [](Field& f, qoHero&) { f.right().setState(State::Zuzhou, true); }},
    {1008, 2, "mends, then locks", [](Field& f, qoHero& he) { return he.curHp > 5e5 && has(f.right(), BUFF_TYPE_MISC_SUODING); }},
    {22, 0, "heals the weakest", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5; }},
    {22, 1, "turns damage into HP", [](Field& f, qoHero&) { return lostHp(f) > 0 && f.left(1).curHp == 4e5 + lostHp(f); }},
    {3018, 0, "drinks a little and takes MP", [](Field& f, qoHero& he) { return he.curHp > 5e5 + 189 && lostMp(f) == 1; }, 1},
    {3018, 1, "drinks all", [](Field& f, qoHero& he) { return lostHp(f) > 0 && he.curHp == 5e5 + lostHp(f); }},
    {3018, 2, "is immune when alone", [](Field&, qoHero& he) { return he.is(State::ImmunePhysic); }, 1, 1, [](Field& f, qoHero&) { f.left(1).curHp = 0; }},
    {2001, 0, "spends five points on Shu", [](Field& f, qoHero& he) { return f.left(1).extraViolentPercent == 0.5 && he.energy.count < 5; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(5); }},
    {2001, 1, "heals, and makes the next skill critical", [](Field& f, qoHero&) { return f.left(1).curHp > 4.9e5 && f.left(1).nextMustViolent; }},
    {2001, 2, "shares his HP", [](Field& f, qoHero& he) { return he.curHp == f.left(1).curHp && he.curHp > 6.3e5; }},
    {4020, 0, "takes MP", [](Field& f, qoHero&) { return lostMp(f) == 1; }, 1},
    {4020, 1, "cleanses, and heals more when outnumbered", [](Field& f, qoHero&) { return !f.left(1).is(State::Chenmo) && f.left(1).curHp > 4e5 + 1280; }, 0, 1,
        [](Field& f, qoHero&) { f.battle.buffs.createControlBuff(&f.right(), f.left(1), BUFF_TYPE_CONTROL_CHENMO); }},
    {4020, 2, "heals two", [](Field& f, qoHero& he) { return f.left(1).curHp > 4e5 && he.curHp > 5e5; }, 1},
    {2102, 0, "shoots thrice at the locked, then feeds the shielded", [](Field&, qoHero& he) { return he.skill(0)->thisRoundHitCount == 3 && he.curMp == 20; }, 0, 1,
        [](Field& f, qoHero& he) { for (int i : {0, 1, 2}) f.battle.buffs.createBuff(&he, f.right(i), BUFF_TYPE_MISC_SUODING, 0, 0, 2); }},
    {2102, 1, "raises the shield", [](Field&, qoHero& he) { return he.liuchanShieldLevel == 2; }},
    {2102, 2, "taunts all, and controls the lowest row", [](Field& f, qoHero&) { return taunted(f) == 3 && (f.right(1).is(State::Hunmi) || f.right(1).is(State::Chenmo)); }, 0, 1,
        [](Field& f, qoHero&) { f.right(1).cell = 3; }},
    {2102, -1, "locks who hits him, and loses the shield", [](Field& f, qoHero& he) { return has(f.right(), BUFF_TYPE_MISC_SUODING) && !he.is(State::LiuchanShield); }},
    {2021, 0, "mostly sweeps twice", [](Field& f, qoHero&) { return f.right().curMp > 55; }, 0, 5},
    {3013, 0, "silences the taunted, and gains MP", [](Field& f, qoHero& he) { return f.right().is(State::Chenmo) && he.curMp == 10; }, 1, 1,
        [](Field& f, qoHero& he) { f.battle.buffs.createControlBuff(&he, f.right(), BUFF_TYPE_CONTROL_CHAOFENG); }},
    {3013, 1, "heals the weakest", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 + 1280; }},
    {3013, 2, "gives MP and takes them", [](Field& f, qoHero&) { return f.left(1).curMp == 30 && lostMp(f) == 1; }, 0, 1, [](Field&, qoHero& he) { he.curMp = 50; }},
    {3006, 0, "shoots thrice at the simple", [](Field&, qoHero& he) { return he.skill(0)->thisRoundHitCount == 3; }, 0, 1, [](Field&, qoHero& he) { he.intelligence = 200; }},
    {3006, 1, "steals MP, and strikes again for the burning", [](Field&, qoHero& he) { return he.curMp == 30 && he.skill(1)->thisRoundHitCount == 10; }, 0, 1,
        [](Field& f, qoHero&) { f.right(1).setState(State::Zhuoshao, true); }},
    {3006, 2, "spreads a fire", [](Field& f, qoHero&) { return count(f, State::Dianran) == 2 && f.right().is(State::Zhuoshao); }, 0, 2},
    {3006, -2, "rises when the scorched kill him", [](Field&, qoHero& he) { return he.curHp == 45000 && he.curMp == 100; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zhuoshao, true); }},
    {3005, 0, "gathers, and hardens", [](Field& f, qoHero& he) { return he.energy.count == 1 && taunted(f) == 1 && lostHp(f) == 0 && he.extraPhysicDamageDefendRatio == 0.8; }},
    {3005, 0, "strikes with the third charge", [](Field& f, qoHero& he) { return he.energy.count == 0 && taunted(f) == 3; }, 0, 3},
    {3005, 1, "gathers", [](Field&, qoHero& he) { return he.energy.count == 1; }},
    {3005, 2, "heals by his charges", [](Field&, qoHero& he) { return he.curHp > 7.25e5; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(2); }},
    {4021, 0, "drinks, and locks one", [](Field& f, qoHero& he) { return he.curHp > 5e5 && has(f.right(0), BUFF_TYPE_MISC_SUODING) && !has(f.right(1), BUFF_TYPE_MISC_SUODING); }, 1},
    {4021, 1, "drinks, and charms the weakest whom she leaves alive", [](Field& f, qoHero& he) { return he.curHp > 5e5 && f.right(2).is(State::Meihuo); }, 1, 1, [](Field& f, qoHero&) { f.right(1).curHp = 1; f.right(2).curHp = 5e5; }},
    {4021, 2, "goes on while she kills", [](Field& f, qoHero&) { return f.right(1).isDie() && f.right(2).curHp < 9e5; }, 0, 1, twoDying},
    {2007, 0, "taunts and takes MP", [](Field& f, qoHero&) { return taunted(f) > 0 && lostMp(f) == taunted(f); }},
    {2007, 1, "throws at those who aren't locked", [](Field& f, qoHero&) { return f.right(0).curMp == 50 && f.right(1).curMp == 52 && has(f.right(2), BUFF_TYPE_MISC_SUODING); }, 0, 1,
        [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&he, f.right(), BUFF_TYPE_MISC_SUODING, 0, 0, 2); }},
    {2007, 2, "silences", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 1; }},
    {4012, 0, "makes the locked tremble", [](Field& f, qoHero&) { return count(f, State::Zhanli) == 1; }, 1, 1, [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&he, f.right(), BUFF_TYPE_MISC_SUODING, 0, 0, 2); }},
    {4012, 1, "makes all tremble by a kill", [](Field& f, qoHero&) { return count(f, State::Zhanli) == 2; }, 1, 1, [](Field& f, qoHero&) { f.right().curHp = 1; }},
    {4012, 2, "rides twice, also before his first normal attack", [](Field& f, qoHero& he) { return he.skill(2)->thisRoundHitCount == 4 && lostHp(f) < 5000; }},
    {2010, 0, "opens with a roar", [](Field& f, qoHero&) { return taunted(f) == 3 && count(f, State::Canfei) == 1 && f.right().is(State::Hunmi); }, 1},
    {2010, 1, "stuns who has most MP", [](Field& f, qoHero&) { return f.right(2).is(State::Hunmi); }, 1, 1, [](Field& f, qoHero&) { f.right(2).curMp = 80; }},
    {2010, 2, "heals himself", [](Field&, qoHero& he) { return he.curHp == 6.8e5; }},
    {2010, -1, "scorns the crippled", [](Field& f, qoHero& he) { return lostHp(f) > 0 && he.curHp > 5e5 - 200; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Canfei, true); }},
    {2018, 0, "heals and gives MP", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 && f.left(1).curMp == 20; }, 1},
    {2018, 1, "heals and shields", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 && f.left(1).roundReduce.enable; }, 1},
    {2018, 2, "lets the weakest mend, doubly when low", [](Field& f, qoHero&) { return f.left(1).buffRoundHpAdd > 900; }, 1},
    {2019, 0, "taunts and mends", [](Field& f, qoHero& he) { return taunted(f) == 1 && he.curHp == 5.45e5; }},
    {2019, 1, "makes two immune", [](Field& f, qoHero& he) { return f.left(1).is(State::ImmuneMagic) && he.is(State::ImmunePhysic) && he.curHp == 6.35e5; }},
    {17, 1, "mends itself", [](Field&, qoHero& he) { return he.curHp == 9e5; }},
    {10, 1, "shoots through immunity", [](Field& f, qoHero&) { return lostHp(f) > 0; }, 0, 1, immune},
    {16, 1, "cripples by chance", [](Field& f, qoHero&) { return count(f, State::Canfei) > 0; }, 0, 10},
    {4004, 0, "makes a last stand", [](Field& f, qoHero& he) { return he.extraPhysicDamageRatio == 0.5 && taunted(f) == 1; }, 0, 1, [](Field&, qoHero& he) { he.curHp = 1e5; }},
    {4004, 1, "shields his side", [](Field& f, qoHero& he) { return f.left(1).getShield(Shield::PM) > he.maxHp * 0.2; }},
    {4004, 2, "cleanses himself", [](Field&, qoHero& he) { return !he.isChaofeng() && he.curHp > 5e5; }, 0, 1, taunt},
    {2005, 0, "heals all, the weakest most", [](Field& f, qoHero& he) { return he.curHp > 5e5 && f.left(1).curHp > 4e5 + 500 && lostHp(f) == 0; }},
    {2005, 1, "raises the dead", [](Field& f, qoHero&) { return !f.left(1).isDie(); }, 0, 1, [](Field& f, qoHero&) { f.left(1).curHp = 0; }},
    {2005, 2, "lets the weakest mend", [](Field& f, qoHero&) { return f.left(1).buffRoundHpAdd > 130; }},
    {2005, -2, "makes the weakest immune", [](Field& f, qoHero&) { return f.left(1).is(State::ImmunePhysic); }},
    {3023, 0, "shoots through immunity", [](Field& f, qoHero&) { return lostHp(f) > 0; }, 0, 1, immune},
    {3023, 1, "shoots thrice", [](Field&, qoHero& he) { return he.skill(1)->thisRoundHitCount == 3; }},
    {8, 1, "stuns by chance", [](Field& f, qoHero&) { return count(f, State::Hunmi) > 0; }, 0, 5},
    {12, 0, "taunts", [](Field& f, qoHero&) { return taunted(f) == 1; }},
    {12, 1, "shields his side", [](Field& f, qoHero&) { return f.left(1).getShield(Shield::PM) == 1.8e5; }},
    {15, 1, "hits all, and stuns by chance", [](Field& f, qoHero&) { return count(f, State::Hunmi) > 0 && f.right(2).curHp < 9e5; }, 0, 5},
    {11, 1, "silences who has most MP", [](Field& f, qoHero&) { return f.right(2).is(State::Chenmo); }, 0, 1, [](Field& f, qoHero&) { f.right(2).curMp = 80; }},
    {14, 1, "charms by chance", [](Field& f, qoHero&) { return count(f, State::Meihuo) > 0; }, 0, 6},
    {14, -2, "rises", [](Field&, qoHero& he) { return he.curHp == 4.5e5; }},
    {20, 0, "taunts all and mends", [](Field& f, qoHero& he) { return taunted(f) == 3 && he.curHp == 5.45e5; }},
    {21, 1, "taunts all", [](Field& f, qoHero&) { return taunted(f) == 3; }},
    {21, -1, "shoots back now and then", [](Field& f, qoHero&) { return lostHp(f) > 0; }, 0, 20},
    {3020, -1, "silences now and then", [](Field& f, qoHero&) { return f.right().is(State::Chenmo); }, 0, 20},
    {1004, 0, "curses one for each of Wei", [](Field& f, qoHero&) { return count(f, State::Zuzhou) == 1; }},
    {1004, 1, "curses all", [](Field& f, qoHero&) { return count(f, State::Zuzhou) == 3; }},
    {1004, 2, "lives on a curse", [](Field&, qoHero& he) { return he.curMp == 50 && he.extraMagicDamageRatio == 0.1; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zuzhou, true); }},
    {1004, -1, "curses who hits him", [](Field& f, qoHero& he) { return f.right().is(State::Zuzhou) && he.curMp == 6; }},
    {3003, 0, "becomes the overlord when taunted", [](Field&, qoHero& he) { return he.is(State::ImmuneDebuff) && !he.isChaofeng(); }, 0, 1, taunt},
    {3003, 1, "throws once more for each mark", [](Field&, qoHero& he) { return he.skill(1)->thisRoundHitCount == 3; }, 0, 1,
        twoInTheStorm},
    {3003, 2, "marks, then lets the mark burst", [](Field& f, qoHero&) { return f.right().is(State::Hunmi) && !f.right().is(State::Baofeng); }, 0, 2},
    {3003, -2, "stuns the strongest", [](Field& f, qoHero&) { return f.right(1).is(State::Hunmi); }, 0, 1, [](Field& f, qoHero&) { f.right(1).force = 200; }},
    {3002, 0, "gets half of a loss back, and taunts all", [](Field& f, qoHero& he) { return he.curHp == 4.5e5 && taunted(f) == 3; }, 0, 1, [](Field&, qoHero& he) { he.addHp(nullptr, -1e5); }},
    {3002, 1, "takes MP once", [](Field& f, qoHero&) { return f.right(0).curMp == 24 && f.right(2).curMp == 24; }},
    {3002, 2, "halves the hardest hitter", [](Field& f, qoHero&) { return f.right().extraPhysicDamageRatio == -0.5; }},
    {3002, -2, "leaves his strength to Wu", [](Field& f, qoHero&) { return f.left(1).maxHp == 13.5e5; }, 0, 1, [](Field& f, qoHero&) { f.left(1).country = ECountryType::Wu; }},
    {3001, 2, "shields his side", [](Field& f, qoHero&) { return f.left(1).getShield(Shield::Sunquan) > 1800; }},
    {3001, -1, "answers the loss of his shield, once", [](Field& f, qoHero&) { return f.right(2).curMp == 51; }, 0, 6},
    {3007, 0, "goes on with arrows while he kills", [](Field& f, qoHero& he) { return f.right(1).isDie() && f.right(2).curMp == 52 && he.curHp > 5e5 + 850; }, 0, 1,
        dyingAndWeak},
    {3007, 1, "shoots through immunity, and grows", [](Field& f, qoHero& he) { return lostHp(f) > 0 && he.extraPhysicDamageRatio == 0.5 && he.curHp == 5e5; }, 0, 1, immune},
    {3007, 2, "gathers himself", [](Field&, qoHero& he) { return he.nextMustViolent && he.extraPhysicDamageRatio == 1; }},
    {2020, 0, "cripples by chance", [](Field& f, qoHero&) { return f.right().is(State::Canfei); }, 0, 20},
    {2020, 1, "throws four times", [](Field&, qoHero& he) { return he.skill(1)->thisRoundHitCount == 4; }},
    {1019, 0, "goes for the weakest", [](Field& f, qoHero&) { return f.right(2).curMp == 52; }, 0, 1, [](Field& f, qoHero&) { f.right(2).curHp = 5e5; }},
    {1020, 0, "poisons", [](Field& f, qoHero&) { return f.right().is(State::Zhongdu); }},
    {1020, -2, "strikes the poisoned", [](Field& f, qoHero&) { return f.right(1).curHp < 9e5 && f.right(2).curHp == 9e5; }, 0, 1, [](Field& f, qoHero&) { f.right(1).setState(State::Zhongdu, true); }},
    {2012, 1, "drinks", [](Field& f, qoHero& he) { return lostHp(f) > 0 && std::abs(he.curHp - 5e5 - lostHp(f) * 0.4) <= 1; }},
    {2012, 2, "pursues after a kill, once", [](Field& f, qoHero&) { return f.right(1).isDie() && f.right(2).curHp == 9e5; }, 0, 1, twoDying},
    {2012, -1, "hardens", [](Field&, qoHero& he) { return he.extraMagicDamageDefendRatio == 0.8; }},
    {4014, 0, "taunts a column", [](Field& f, qoHero&) { return taunted(f) == 2 && !f.right(2).isChaofeng(); }},
    {4014, 2, "heals himself", [](Field&, qoHero& he) { return he.curHp > 6.8e5; }},
    {4014, -1, "mends now and then", [](Field&, qoHero& he) { return he.curHp > 5e5; }, 0, 20},
    {1005, 0, "taunts and takes MP", [](Field& f, qoHero&) { return taunted(f) > 0 && lostMp(f) == taunted(f); }},
    {1005, 1, "keeps what he tears out", [](Field& f, qoHero& he) { return f.right().maxHp < 6.3e5 && std::abs(he.maxHp + f.right().maxHp - 18e5) < 1 && he.is(State::ImmuneMagic); }},
    {1005, 2, "stuns three", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 3; }},
    {1005, -1, "throws the blows of the cursed back", [](Field& f, qoHero&) { return lostHp(f) > 100 && taunted(f) == 1; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zuzhou, true); }},
    {1006, 0, "shoots through immunity", [](Field& f, qoHero&) { return f.right().curHp < 9e5; }, 0, 1, immune},
    {1006, 1, "stuns all who have less force", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 2; }, 0, 1, [](Field& f, qoHero&) { f.right(1).force = f.right(2).force = 99; }},
    {1006, 2, "hits the wounded critically", [](Field& f, qoHero&) { return f.right().curHp < 2.7e5 - 2800; }, 0, 1, [](Field& f, qoHero&) { f.right().curHp = 2.7e5; }},
    {1006, -2, "unmans all", [](Field& f, qoHero&) { return f.right(2).curMp == 0 && f.right(2).extraMagicDamageRatio == -0.25; }},
    {3015, 0, "plays for two", [](Field& f, qoHero& he) { return f.left(1).is(State::Qinyin) && he.is(State::Qinyin); }, 1},
    {3015, 1, "silences who has most MP", [](Field& f, qoHero&) { return f.right(2).is(State::Chenmo); }, 1, 1, [](Field& f, qoHero&) { f.right(2).curMp = 80; }},
    {3015, 2, "heals and gives MP", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 && f.left(1).curMp == 20; }},
    {3015, -1, "rallies her side", [](Field& f, qoHero&) { return f.left(1).extraMagicDamageRatio == 0.2 && f.right().extraPhysicDamageRatio == -0.3; }, 1},
    {3015, -2, "heals her side and drains the other", [](Field& f, qoHero& he) { return f.left(1).curHp > 4e5 && f.right(2).curMp == 0 && he.isDie(); }},
    {2016, 0, "thirsts when low", [](Field& f, qoHero& he) { return he.is(State::Xuesha) && he.curHp > 4.9e5 && count(f, State::Canfei) == 1; }, 1, 1, [](Field&, qoHero& he) { he.curHp = 4e5; }},
    {2016, 1, "drinks from every blow, and stuns", [](Field& f, qoHero& he) { return he.curHp > 4.9e5 + 1000 && count(f, State::Hunmi) > 0; }, 1, 1, [](Field&, qoHero& he) { he.curHp = 4e5; }},
    {2016, 2, "shields more for each of Shu", [](Field& f, qoHero&) { return f.left(1).getShield(Shield::PM) > 9e5 * 0.13; }, 1},
    {902, 1, "silences all", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 3; }},
    {902, 2, "goes on with a storm that breaks shields", [](Field& f, qoHero&) { return f.right(1).getShield(Shield::PM) == 0; }, 0, 1, [](Field& f, qoHero&) { f.right(1).setShield(Shield::PM, 5e4); }},
    {901, 2, "storms through immunity", [](Field& f, qoHero&) { return f.right().curHp < 9e5; }, 0, 1, immune},
    {903, 0, "weakens now and then", [](Field& f, qoHero&) { return f.right().extraPhysicDamageRatio == -0.5; }, 0, 12},
    {903, 2, "bites", [](Field& f, qoHero&) { return f.right().curHp < 2.7e5 && f.right().curHp > 2.6e5; }},
    {903, 2, "then swallows", [](Field& f, qoHero&) { return f.right().isDie(); }, 0, 2},
    {1007, 0, "roars and is shielded when low", [](Field& f, qoHero& he) { return taunted(f) == 3 && he.getShield(Shield::Qidun) > 9e5; }, 0, 1, [](Field&, qoHero& he) { he.curHp = 4e5; }},
    {1007, 1, "stuns", [](Field& f, qoHero&) { return f.right().is(State::Hunmi); }},
    {1007, 2, "taunts and weakens all", [](Field& f, qoHero&) { return taunted(f) == 3 && f.right(2).extraPhysicDamageRatio == -0.1; }},
    {1007, -1, "answers when low", [](Field& f, qoHero&) { return lostHp(f) > 0; }, 0, 1, [](Field&, qoHero& he) { he.curHp = 4e5; }},
    {1009, 0, "goes on with slot 2 now and then", [](Field& f, qoHero& he) { return f.left(1).getShield(Shield::Xuhuang) > 0 && he.curHp > 5e5; }, 0, 40},
    {1009, 1, "arms his side", [](Field& f, qoHero&) { return f.left(1).getShield(Shield::Xuhuang) == 9e4; }},
    {1009, -1, "answers the loss of his mail, once", [](Field& f, qoHero&) { return f.right().curMp == 51; }, 0, 3, [](Field&, qoHero& he) { he.setShield(Shield::Xuhuang, 10); }},
    {1017, 0, "gathers one for each enemy", [](Field&, qoHero& he) { return he.energy.count == 3; }},
    {1017, 1, "echoes on the best defended", [](Field& f, qoHero& he) { return f.right(2).curHp < 9e5 && f.right(1).curHp == 9e5 && he.energy.count == 2; }},
    {1017, 2, "silences, and spends a full gauge", [](Field& f, qoHero& he) { return f.right().is(State::Chenmo) && he.energy.count == 3; }, 0, 1, [](Field&, qoHero& he) { he.energy.addCount(11); }},
    {1017, -1, "has foreseen the cursed", [](Field&, qoHero& he) { return he.energy.count == 2 && he.cureStat > 0; }, 1, 1, [](Field& f, qoHero&) { f.right().setState(State::Zuzhou, true); }},
    {1010, 0, "takes MP, and rallies his side", [](Field& f, qoHero&) { return lostMp(f) == 1 && f.left(1).curMp == 5 && f.left(1).extraMagicDamageRatio == 0.1; }, 1},
    {1010, 1, "charms", [](Field& f, qoHero&) { return count(f, State::Meihuo) == 1; }},
    {1010, 2, "wards off magic", [](Field& f, qoHero& he) { return he.extraMagicDamageDefendRatio == 0.5 && f.left(1).extraMagicDamageDefendRatio == 0.5; }},
    {1010, -2, "silences all", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 3; }},
    {3017, 0, "mends when outnumbered", [](Field&, qoHero& he) { return he.curHp > 5.18e5; }},
    {3017, 1, "covers his side", [](Field& f, qoHero&) { return f.left(1).xushengRoundReduce.enable; }},
    {3017, 2, "taunts all", [](Field& f, qoHero&) { return taunted(f) == 3; }},
    {2003, 0, "takes MP, and doubles a friend", [](Field& f, qoHero& he) { return lostMp(f) == 3 && he.extraMagicDamageRatio + f.left(1).extraMagicDamageRatio == 1; }, 1},
    {2003, 1, "stuns two beside Shu", [](Field& f, qoHero&) { return count(f, State::Hunmi) == 2 && count(f, State::Chenmo) == 1; }, 1},
    {2003, 1, "silences two beside Wei", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 2; }, 0, 1, [](Field& f, qoHero& he) { he.country = f.left(1).country = ECountryType::Wei; }},
    {4015, 0, "spurs himself on", [](Field&, qoHero& he) { return he.extraPhysicDamageRatio > 0.11; }},
    {4015, 2, "strikes twice", [](Field&, qoHero& he) { return he.skill(2)->thisRoundHitCount == 2; }},
    {4016, 0, "is proud, and stuns now and then", [](Field& f, qoHero& he) { return has(he, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC) && he.curMp == 80 && f.right().is(State::Hunmi); }, 1, 8},
    {4016, 1, "doubles one kind for all", [](Field& f, qoHero&) { return f.left(1).extraMagicDamageRatio + f.left(1).extraPhysicDamageRatio == 1; }},
    {4016, 1, "doubles the two best in their own kinds", [](Field& f, qoHero& he) { return f.left(1).extraPhysicDamageRatio == 1 && he.extraMagicDamageRatio > 1; }, 1, 1,
        [](Field& f, qoHero&) { f.left(1).force = 200; }},
    {4019, 0, "taunts the strongest and the wisest", [](Field& f, qoHero&) { return taunted(f) == 2 && !f.right().isChaofeng(); }, 1, 1,
        [](Field& f, qoHero&) { f.right(1).force = f.right(2).intelligence = 200; }},
    {4019, 1, "silences who has most MP", [](Field& f, qoHero&) { return f.right(2).is(State::Chenmo); }, 1, 1, [](Field& f, qoHero&) { f.right(2).curMp = 80; }},
    {4019, 2, "stuns the strongest", [](Field& f, qoHero&) { return f.right(1).is(State::Hunmi); }, 1, 1, [](Field& f, qoHero&) { f.right(1).force = 200; }},
    {4019, -2, "curses one and blesses his side", [](Field& f, qoHero&) {
        // Maximum HP is compared and not current HP, because the friend starts wounded and blows
        // change only what he has left. The enemies' maxima add up to 27e5 and the friend's is
        // 9e5: the first must fall by more than 180, the second rise by more than 360. His MP must
        // go from 0 to exactly 40.
        return count(f, State::Meihuo) == 1 && f.battle.getCombatPlayer(ForceType::Right).getMaxTotalHp() < 27e5 - 180 && f.left(1).maxHp > 9e5 + 360 && f.left(1).curMp == 40;
    }, 1, 1, [](Field&, qoHero& he) { he.intelligence = 200; }},
    {4007, 0, "drinks from the poisoned", [](Field&, qoHero& he) { return he.curHp > 5e5; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zhongdu, true); }},
    {4007, 1, "taunts the one swordsman who is poisoned", [](Field& f, qoHero& he) { return he.is(State::Yikong) && taunted(f) == 1; }},
    {4007, 2, "disarms", [](Field& f, qoHero&) { return f.right().is(State::Jiaoxie); }},
    {1014, 0, "takes more MP of the cursed", [](Field& f, qoHero&) { return f.right().isChaofeng() && f.right().curMp == 31; }, 1, 1,
        aloneAndCursed},
    {1014, 1, "follows the throw with a taunting blow", [](Field& f, qoHero& he) { return f.right().isChaofeng() && f.right().curMp == 42 && he.extraPhysicDamageRatio == 0.5; }, 1},
    {1014, 1, "heals by a kill instead", [](Field& f, qoHero& he) { return he.curHp == 6.8e5 && taunted(f) == 0; }, 0, 1, twoDying},
    {1014, 2, "hardens, and frees himself", [](Field&, qoHero& he) { return he.nextMustViolent && he.extraPhysicDamageDefendRatio == 0.5 && !he.isChaofeng() && he.extraMagicDamageRatio == 0.2; }, 0, 1, taunt},
    {1014, -2, "rises charmed", [](Field&, qoHero& he) { return he.curHp > 4.5e5 && he.is(State::Meihuo); }},
    {1015, 1, "hides", [](Field&, qoHero& he) { return he.is(State::ZhangchunhuaDark); }},
    {1015, 2, "strikes out of the dark first", [](Field& f, qoHero& he) { return f.right().is(State::Jiaoxie) && !he.is(State::ZhangchunhuaDark) && he.skill(2)->thisRoundHitCount == 2; }, 0, 1,
        [](Field& f, qoHero&) { f.turn(0, 1); }},
    {1015, -1, "strikes back when outnumbered", [](Field& f, qoHero&) { return f.right().is(State::Hunmi); }, 1, 1, [](Field& f, qoHero&) { f.turn(0, 0); }},
    {1015, 0, "gains by a death", [](Field&, qoHero& he) { return he.curHp > 5e5 && he.curMp == 50; }, 0, 1, twoDying},
    {2004, 0, "opens with his roar", [](Field& f, qoHero&) { return count(f, State::Canfei) == 3; }},
    {2004, 2, "thirsts when taunted, and drinks", [](Field& f, qoHero& he) { return he.is(State::Xuesha) && lostHp(f) > 2000 && he.curHp > 5e5 + lostHp(f); }, 0, 1, taunt},
    {2004, -1, "strikes back while he thirsts", [](Field& f, qoHero&) { return lostHp(f) > 0; }, 0, 1, [](Field&, qoHero& he) { he.setState(State::Xuesha, true); }},
    {1012, 0, "goes on with the big skill after a kill", [](Field& f, qoHero& he) { return count(f, State::Zuzhou) == 2 && he.curMp == 0; }, 1, 1, [](Field& f, qoHero&) { f.right(2).curHp = 1; }},
    {1012, 1, "locks the two with least HP", [](Field& f, qoHero&) { return has(f.right(1), BUFF_TYPE_MISC_SUODING) && f.right().curHp == 9e5 && 8e5 - f.right(1).curHp > 1.5 * (7e5 - f.right(2).curHp); }, 0, 1,
        othersWounded},
    {1012, 2, "cripples and takes MP", [](Field& f, qoHero&) { return f.right().is(State::Canfei) && lostMp(f) == 1; }, 1},
    {1012, -2, "rises behind a shield", [](Field&, qoHero& he) { return he.curHp == 10 && he.getShield(Shield::Qidun) > 4.5e5; }},
    {4017, 0, "calls lightning on all first", [](Field& f, qoHero&) { return f.right(1).curHp < 9e5 && f.right(2).curHp < 9e5; }, 1},
    {4017, 1, "bursts when it kills", [](Field& f, qoHero&) { return f.right(2).isDie() && f.right(0).curHp < 9e5 && f.right(1).curHp < 9e5; }, 0, 1, [](Field& f, qoHero&) { f.right(2).curHp = 1; }},
    {4017, 2, "silences who has most MP", [](Field& f, qoHero&) { return f.right(1).is(State::Chenmo); }, 0, 1, [](Field& f, qoHero&) { f.right(1).curMp = 80; }},
    {4017, -2, "rises with his big skill", [](Field& f, qoHero& he) { return !he.isDie() && count(f, State::Hunmi) == 1; }, 1},
    {1102, 0, "restores a friend of Wei before himself", [](Field& f, qoHero& he) { return f.left(1).curMp == 20 && f.left(1).curHp > 4e5 && he.curMp == 20 && taunted(f) == 1; }, 0, 1,
        [](Field& f, qoHero&) { f.left(1).country = ECountryType::Wei; }},
    {1102, 0, "goes on against the cursed", [](Field& f, qoHero& he) { return lostMp(f) == 1 && he.curMp == 40; }, 0, 1, [](Field& f, qoHero&) { f.right().setState(State::Zuzhou, true); }},
    {1102, 1, "cuts one down every third time", [](Field& f, qoHero& he) { return f.right().getHpPercent() <= 11 && f.right().curHp > 8e4 && f.right().is(State::Hunmi) && he.energy.count == 0; }, 0, 3,
        [](Field& f, qoHero&) { f.right().curHp = 4e5; }},
    {1102, -1, "takes MP once a round", [](Field& f, qoHero&) { return f.right().curMp == 40; }, 0, 2},
    {1011, 0, "heals, and goes on now and then", [](Field& f, qoHero& he) { return he.curHp == 9e5 && f.right().curMp > 50 + 20; }, 0, 20},
    {1011, 1, "stuns", [](Field& f, qoHero& he) { return f.right().is(State::Hunmi) && he.skill(1)->thisRoundHitCount == 3; }, 1},
    {1011, 2, "adds a blow only for an earlier debuff", [](Field& f, qoHero&) { return f.right().is(State::Hunmi) && f.right().curMp == 53; }, 0, 2},
    {4022, 1, "throws five bolts", [](Field&, qoHero& he) { return he.skill(1)->thisRoundHitCount == 5; }},
    {4022, -2, "rises", [](Field&, qoHero& he) { return he.curHp > 4.5e5 && he.curHp < 4.6e5; }},
    {3011, 0, "takes MP of a column", [](Field& f, qoHero&) { return lostMp(f) == 2; }, 1},
    {3011, 1, "stuns the strongest", [](Field& f, qoHero&) { return f.right(2).is(State::Hunmi); }, 1, 1, [](Field& f, qoHero&) { f.right(2).force = 200; }},
    {3011, 2, "silences", [](Field& f, qoHero&) { return count(f, State::Chenmo) == 1; }},
    {3011, 0, "grows six times from the fourth round on", [](Field&, qoHero& he) { return std::abs(he.extraMagicDamageRatio - 0.6) < 1e-9; }, 0, 8,
        inTheFourthRound},
    {3011, -1, "silences from behind a shield", [](Field& f, qoHero&) { return f.right().is(State::Chenmo); }, 1, 1,
        [](Field& f, qoHero& he) { f.battle.buffs.createBuff(&he, he, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1e5, 0, 9); }},
    {4006, 0, "heals the weakest, and now and then the next", [](Field& f, qoHero& he) { return f.left(1).curHp > 4e5 && he.curHp > 5e5; }, 0, 20},
    {4006, 1, "raises the dead", [](Field& f, qoHero&) { return !f.left(1).isDie(); }, 0, 1, fallen},
    {4006, 2, "turns damage into HP", [](Field& f, qoHero&) { return lostHp(f) > 0 && f.left(1).curHp == 4e5 + lostHp(f); }},
    {4006, -1, "mends now and then", [](Field&, qoHero& he) { return he.cureStat > 0; }, 0, 20},
    {2103, 0, "locks the fullest row", [](Field& f, qoHero& he) { return has(f.right(2), BUFF_TYPE_MISC_SUODING) && f.right(1).curHp == 9e5 && he.energy.count == 2; }},
    {2103, 0, "flies with a full gauge, and coils", [](Field& f, qoHero& he) { return has(f.right(1), BUFF_TYPE_MISC_SUODING) && he.is(State::Panlong) && he.curHp > 5e5 && he.energy.count == 0; }, 0, 2},
    {2103, 1, "controls three in three ways", [](Field& f, qoHero& he) { return f.right(0).is(State::Chenmo) && f.right(1).is(State::Meihuo) && f.right(2).is(State::Hunmi) && !he.is(State::Panlong); }, 0, 1,
        eachBestAtOneThing},
    {2103, 1, "flies after two controls on one", [](Field&, qoHero& he) { return he.is(State::Panlong); }},
    {2103, 2, "raises one of Shu once he is coiled", [](Field& f, qoHero& he) { return f.left(1).curHp > 0 && f.left(1).is(State::ImmuneMagic) && he.curMp == 50; }, 0, 2, fallen},
    {2014, 0, "spends a full gauge on his shield", [](Field&, qoHero& he) { return he.is(State::ZhaoyunShield) && he.energy.count == 0 && he.curMp == 30 && he.curHp > 5e5; }, 0, 1,
        [](Field&, qoHero& he) { he.energy.addCount(8); }},
    {2014, 1, "hits each once", [](Field& f, qoHero& he) { return he.energy.count == 3 && f.right(0).curMp == 51 && f.right(2).curMp == 51; }},
    {2014, 1, "goes on charging under the shield, and heals", [](Field& f, qoHero& he) { return count(f, State::Hunmi) > 0 && he.curHp > 5e5 + 1500; }, 0, 1,
        [](Field&, qoHero& he) { he.setState(State::ZhaoyunShield, true); }},
    {2014, 2, "charges seven times", [](Field& f, qoHero& he) { return he.energy.count == 7 && count(f, State::Hunmi) > 0 && he.curHp == 5e5; }},
    {1013, 0, "heals by her damage", [](Field& f, qoHero&) { return lostHp(f) > 0 && f.left(1).curHp == 4e5 + std::ceil(lostHp(f) * 0.4); }},
    {1013, 1, "raises one whose death comes between", [](Field& f, qoHero& he) { return !f.left(1).isDie() && he.curHp > 5e5 && he.curMp == 50; }, 0, 1, fallen},
    {1013, 2, "heals and gives MP", [](Field& f, qoHero&) { return f.left(1).curHp > 4e5 && f.left(1).curMp == 10; }},
    {1013, -2, "heals as she dies", [](Field& f, qoHero& he) { return he.isDie() && f.left(1).curHp > 4e5; }},
    {1021, 0, "throws a second sword now and then", [](Field& f, qoHero&) { return f.right().curMp > 50 + 20; }, 0, 20},
    {1021, 1, "breaks shields now and then", [](Field& f, qoHero&) { return f.right().getShield(Shield::PM) == 0; }, 0, 12, [](Field& f, qoHero&) { f.right().setShield(Shield::PM, 5e5); }},
    {2022, 0, "taunts", [](Field& f, qoHero&) { return taunted(f) == 1; }},
    {2022, 1, "heals a fifth", [](Field&, qoHero& he) { return he.curHp == 6.8e5; }},
    {4023, 1, "charms now and then", [](Field& f, qoHero&) { return count(f, State::Meihuo) > 0; }, 0, 8},
    {4023, -2, "rises", [](Field&, qoHero& he) { return he.curHp > 4.5e5 && he.curHp < 4.6e5; }},
    {3016, 0, "taunts, weakens, and grows five times", [](Field& f, qoHero& he) { return f.right().extraPhysicDamageRatio == -0.2 && taunted(f) > 0 && he.maxHp > 11.25e5 && he.maxHp < 11.3e5; }, 0, 12},
    {3016, 1, "stuns the last", [](Field& f, qoHero&) { return f.right(2).is(State::Hunmi); }},
    {3016, 2, "shields himself", [](Field&, qoHero& he) { return he.getShield(Shield::PM) > 3.6e5 && he.curMp == 30; }, 1},
    {3016, -2, "kneels", [](Field&, qoHero& he) { return he.curHp > 4.5e5 && he.is(State::Buqu); }},
    {3016, -2, "awake, fights on at once", [](Field&, qoHero& he) { return he.curMp == 50 && !he.is(State::Buqu); }, 1},
    {2009, 0, "ignites or cripples", [](Field& f, qoHero&) { return count(f, State::Dianran) > 0 && count(f, State::Canfei) > 0 && lostMp(f) == 3; }, 0, 8},
    {2009, 1, "scorches who burns and ignites the others", [](Field& f, qoHero&) { return f.right(2).is(State::Zhuoshao) && count(f, State::Dianran) == 2; }, 0, 1, ignite},
    {2009, 2, "spreads a fire, after the weather", [](Field& f, qoHero&) { return f.right(2).is(State::Hunmi) && count(f, State::Dianran) == 3 && f.right(1).curHp < 9e5; }, 0, 1, ignite},
    {2009, -2, "rises beyond harm and stuns his killer", [](Field& f, qoHero& he) { return !he.isDie() && he.is(State::ImmunePhysic) && f.right().is(State::Hunmi); }},
    {2013, 0, "cripples, and heals only by the second blow", [](Field& f, qoHero& he) { return f.right().is(State::Canfei) && he.curHp > 5e5 && he.curMp == 20; }, 1, 2},
    {2013, 1, "shields another of Shu too", [](Field& f, qoHero& he) { return he.getShield(Shield::PM) > 2700 && f.left(1).getShield(Shield::PM) > 2700; }, 1},
    {2013, 2, "stuns the strongest", [](Field& f, qoHero&) { return f.right(1).is(State::Hunmi); }, 1, 1, [](Field& f, qoHero&) { f.right(1).force = 200; }},
    {3022, 0, "silences now and then", [](Field& f, qoHero&) { return f.right().is(State::Chenmo); }, 0, 40},
    {3022, 1, "gives MP", [](Field& f, qoHero& he) { return he.curMp == 10 && f.left(1).curMp == 10; }},
};
// clang-format on

TEST(Skills, DoWhatTheyAreFor) {
    // Every row gets a new battle and goes through the same steps: usual set-up, own set-up, first
    // look, turns, a wait, second look. The expectations don't stop the loop, so one run shows
    // every row that fails.
    for (auto& deed : deeds) {
        // The trace is added to each failure until the end of this pass, as in "3010_2 takes up
        // his shield". Without it a failure would only show the line of the check, which all rows
        // share.
        SCOPED_TRACE(std::to_string(deed.unit) + "_" + std::to_string(deed.slot) + " " + deed.does);
        // The places matter to many rows. Cells 1 and 4 are in one row and 1 and 2 in one column:
        // "taunts a column" wants two taunted but not the third swordsman, and a skill for the
        // rearmost of a row must find the third. The friend's last skill is switched off.
        Field field({{.unit = deed.unit, .awake = deed.awake}, {.unit = 2024, .cell = 2, .skills = {1, 1, 0}}},
                    {{.unit = 1, .cell = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 4}});
        qoHero& he = field.left();
        // At 5e5 of 9e5 he can both gain and lose, and many rows count from here. A heal of a
        // fifth gives 5e5 + 1.8e5 = 6.8e5, one of 5 percent 5.45e5. Changing this number means
        // changing those rows.
        he.curHp = 5e5;
        // From 0, whatever MP a skill gives can be read off directly: a row that wants 20 means
        // that 20 were gained and not spent.
        he.curMp = 0;
        // The friend has less than the hero, 4e5 against 5e5, so skills that look for the weakest
        // on their own side choose him. Rows about healing then ask whether he has more than 4e5.
        field.left(1).curHp = 4e5;
        field.left(1).curMp = 0;
        // Half-way values show a change in both directions: below 50 means that MP was taken,
        // above it that some was gained. lostMp relies on this number.
        for (int i : {0, 1, 2}) field.right(i).curMp = 50;
        // It comes after the usual values so that it can overrule them, as 4004_0 does when it
        // puts the hero at 1e5 for his last stand, and before the first look, so that a set-up
        // which does the skill's work by itself is found out.
        if (deed.before) deed.before(field, he);
        EXPECT_FALSE(deed.did(field, he));  // it is the skill's doing
        // With 1 HP left the swordsman's blow is deadly. It is set after the first look, which
        // therefore still sees the hero at 5e5, and it replaces any HP that the row's own set-up
        // gave him.
        if (deed.slot == -2) he.curHp = 1;
        for (int turn = 0; turn < deed.turns; turn++) {
            // For both negative slots the first swordsman strikes with his slot 0. Being hit and
            // dying differ only in the HP the hero has at that moment. With many turns and slot -1
            // he is hit again and again, which gives an answer that comes by chance its tries.
            if (deed.slot < 0) field.turn(field.right(), 0);
            else field.turn(0, deed.slot);
        }
        // The second look waits 100 ticks after the last turn, so that effects which arrive late
        // are counted. What a row checks must therefore also last that long and not wear off in
        // between.
        for (int i = 0; i < 100; i++) field.tick();
        EXPECT_TRUE(deed.did(field, he));
    }
}

// Goes through the table of heroes and asks for each skill id whether there is code behind it. An
// id of 0 or below counts as an empty place and is passed over. A new hero in the table is covered
// at once, and a missing skill is reported with his name and the id.
TEST(Skills, ExistForEveryIdThatAHeroNames) {
    for (auto& hero : qoHeroTable)
        for (int id : hero.skillId)
            if (id > 0) EXPECT_TRUE(AnyUnit::isSkillExist(id)) << hero.name << " " << id;
}

// "造成150%伤害": whoever is hit worst loses at least that much of a plain blow.
TEST(Skills, HurtAsMuchAsTheirTextsSay) {
    // Takes the place of the battle's view and adds up what each enemy loses. Listening to the
    // changes, and not comparing HP before and after, lets it see whether each hit was critical.
    struct Wounds : qoCombatView {
        // The key is the hero's address, which is good as long as the battle lives; the map is
        // read while it does.
        std::map<const qoHero*, double> lost;
        // A loss arrives as a negative amount, so subtracting it makes the sum grow, and healing
        // makes it shrink. The unnamed arguments are not needed here.
        void hpChanged(const qoHero& hero, double amount, bool violent, int, Time, Time) override {
            // A critical hit is counted at half, so that luck does not help a skill to its
            // promised number: a critical loss of 180000 adds 90000, one plain blow. Changes on
            // the left side, such as the hero's own healing, are left out.
            if (hero.forceType == ForceType::Right) lost[&hero] -= violent ? amount / 2 : amount;
        }
    };
    // This is the attacker's 1e5 less the targets' defence of 1e4. It must be changed together
    // with those two numbers below, since all percentages are measured by it: a loss of 135000 is
    // 150 percent.
    constexpr double PlainBlow = 90000;
    for (auto& hero : qoHeroTable)
        for (int slot = 0; slot <= 2; slot++) {
            // The promise is read from the skill's own text, so a change to a number in the table
            // is checked without touching the test.
            const std::string& text = qoHeroSkillTable[hero.skillId[slot]].descBase;
            // Finds the digits just before the first "%伤害". In "造成150%伤害" end is at the percent
            // sign and the search runs back from the 0 over the digits, so start is at the 1. If
            // the text begins with the digits, nothing else is found, and npos + 1 wraps round to
            // 0, the right place. Later percentages in the text are not looked at.
            size_t end = text.find("%伤害"), start = text.find_last_not_of("0123456789", end - 1) + 1;
            // These two phrases say that the damage is split among the targets or given as a
            // total. No single enemy has to lose the whole percentage then, so the comparison
            // below would not fit.
            bool shared = text.find("分摊") != text.npos || text.find("共造成") != text.npos;
            // A text without the phrase leaves end at npos and start without meaning, so neither
            // may be used before this line.
            if (end == text.npos || shared) continue;
            // With 9e8 HP none of them dies, which would cut a loss short or set off what follows
            // a kill. Their attack of 1 keeps them from mattering to the hero, and the defence of
            // 1e4 is part of PlainBlow.
            Team targets(3, {.unit = 1, .hp = 9e8, .attack = 1, .defend = 1e4});
            // Halving the cell gives the index: 1 / 2 = 0, 2 / 2 = 1 and 4 / 2 = 2. The cells are
            // those of the deeds above, so skills for a row or a column find more than one target.
            for (int cell : {1, 2, 4}) targets[size_t(cell) / 2].cell = cell;
            // Declared before the field and so destroyed after it: the battle holds a pointer to
            // this view and must not outlive it.
            Wounds wounds;
            Field field({{.unit = hero.id, .attack = 1e5}}, targets);
            // The view is attached when the field stands and before the first turn, so the whole
            // of the skill's damage is heard.
            field.battle.view = &wounds;
            field.turn(0, slot);
            // Hits may land after the turn itself, so the sum is taken only after 60 more ticks.
            for (int i = 0; i < 60; i++) field.tick();
            // The worst hit enemy decides, because a skill may give its full percentage to one
            // target and less, or nothing, to the others.
            double most = 0;
            for (auto& [who, lost] : wounds.lost) most = std::max(most, lost / PlainBlow * 100);
            // A skill that did no damage in this set-up is passed over. Otherwise 5 percent are
            // allowed for rounding and spread, so a text of 150 needs more than 142.5. There is no
            // upper limit, as further blows may add to the sum. stod stops at the percent sign by
            // itself.
            if (most > 0) EXPECT_GT(most, std::stod(text.substr(start)) * 0.95) << hero.name << " " << text;
        }
}

// "飞刀的伤害提高20%" is a fifth of what it did before; "走马荐贤多造成20%伤害" a fifth of a plain blow, whatever it did before.
static void expectGrowth(const std::string& text, size_t from, double before, double after) {
    // The first digit after the skill's name begins the promised number. Starting at from keeps
    // percentages that stand earlier in the text out of it.
    size_t number = text.find_first_of("0123456789", from);
    // The words between the name and the number decide how to compare. With "提高" the growth is
    // relative: 2.0 to 2.4 is 20 percent. Without it the number is added to the ratio: 2.0 to 2.2
    // is 20 percent of a plain blow.
    bool ofItself = text.substr(from, number - from).find("提高") != text.npos;
    // The tolerance is one percentage point. The relative form divides by the ratio before, so
    // that skill must do damage without the help as well.
    EXPECT_NEAR(ofItself ? after / before - 1 : after - before, std::stod(text.substr(number)) / 100, 0.01) << text;
}
// Takes each skill from slot 1 to 4 as the helper and looks in its text for the name of a skill in
// slots 0 to 2. Where it promises that skill more damage, the ratio is measured without and with
// the helper.
TEST(Skills, StrengthenEachOtherAsTheirTextsSay) {
    for (auto& hero : qoHeroTable)
        for (int helper = 1; helper < 5; helper++)
            for (int slot = 0; slot < 3; slot++) {
                const std::string &text = qoHeroSkillTable[hero.skillId[helper]].descBase,
                                  &name = qoHeroSkillTable[hero.skillId[slot]].name;
                // A phrase that is not found gives npos, the largest value there is, so min takes
                // the one that was found, or the earlier if both were. Only if neither is there
                // does from stay npos.
                size_t from = std::min(text.find(name + "的伤害提高"), text.find(name + "多造成"));
                // An empty name would match the bare phrase in any text. A "比" just before the
                // name means that the skill is only compared with, as in "more than", and is not
                // the one that grows.
                if (name.empty() || from == text.npos || text.substr(0, from).ends_with("比")) continue;
                // Builds a battle of its own for each call, so the two measurements cannot
                // influence each other. The only difference between them is whether the helper is
                // learnt.
                auto ratio = [&](int learnt) {
                    // All five skills are learnt to begin with, so other bonuses are there in both
                    // measurements and only the helper's share remains as the difference.
                    Fighter he{.unit = hero.id, .skills = {1, 1, 1, 1, 1}};
                    he.skills[size_t(helper)] = learnt;
                    Field field({he}, {{.unit = 1}});
                    // The skill is used once before its ratio is read, so a bonus that takes hold
                    // only in the course of a turn is there to be measured.
                    field.turn(0, slot);
                    // Points gathered in that turn can raise the ratio too, as the case of unit
                    // 1001 below shows. They are cleared so that the growth comes from the helper
                    // and not from the gauge.
                    field.left().energy.clearCount();
                    // Asks the skill for its ratio against the enemy without striking again, so no
                    // damage, chance or critical hit blurs the number.
                    return field.left().skill(slot)->getDamageRatio(field.right());
                };
                expectGrowth(text, from, ratio(0), ratio(1));
            }
    // The big skill of unit 1001 grows by the points in his gauge and says so in its own text. No
    // helper is switched on or off here, so the case is measured apart from the loop above.
    Field field({{.unit = 1001}}, {{.unit = 1}});
    auto& whip = *field.left().bigSkill;
    // Read before the point is added, in the same battle and against the same enemy, so that the
    // one point is the whole difference.
    double before = whip.getDamageRatio(field.right());
    field.left().energy.addCount();
    const std::string& text = whip.skillRecord.descBase;
    // The promise stands after the last "点" in the text, so the search starts there and passes by
    // the numbers that come earlier.
    expectGrowth(text, text.rfind("点"), before, whip.getDamageRatio(field.right()));
}

// Whoever has just been recruited has his big skill, but not yet those that lend it their force.
TEST(Skills, ARecruitsBigSkillHurtsInEarnest) {
    // Each hero is tried with four seeds, because a big skill may choose its targets or its blows
    // by chance, and one lucky battle would prove little.
    for (auto& hero : qoHeroTable)
        for (int seed = 1; seed <= 4; seed++) {
            Fighter recruit{.unit = hero.id, .attack = 9000};
            // The recruit knows just those skills that are unlocked at level 1. Unlock levels of
            // 1, 1 and 20 would give him 1, 1 and 0, so a big skill cannot lean on a helper that
            // comes later.
            for (int unlockedAt : hero.skillLvl) recruit.skills.push_back(unlockedAt == 1);
            // There must be three enemies with the usual HP, as lostHp counts from 27e5; with
            // fewer it would report a loss that no skill caused.
            Field field({recruit}, {{.unit = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 3}}, COMBAT_TYPE_LEVEL, seed);
            // Slot 1 is the big skill. The loss is read straight after this turn, with no further
            // ticks.
            field.turn(0, 1);
            // Big skills that do no damage, such as those that only heal, are passed over. The
            // others must take more than 1000 in all from the three enemies, a ninth of the
            // recruit's attack of 9000. The seed in the message lets a failure be played again.
            if (double lost = lostHp(field); lost > 0) EXPECT_GT(lost, 1000) << hero.name << ", seed " << seed;
        }
}
