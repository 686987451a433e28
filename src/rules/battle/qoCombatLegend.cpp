/*
 * Runs one side's god weapon. Its passive skills are looked up in a table and change each hero's
 * properties once he is presented to it. Rounds and balls dropped by the fallen add energy, and at
 * 100 the big skill may be let loose, which spends it all. The skill is laid out as a queue of
 * timed steps that hold this object, and update() plays them as action time passes, so nothing
 * strikes or heals without it. The same call collects the balls, which feed the weapon of the side
 * opposite the fallen hero.
 */
#include "qoBaseSkill.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <cmath>

// The ids start at 1, so that 0 can mean no weapon. The constructor accepts the range from the
// first to the last, so a new weapon belongs at the end.
enum Weapon { Tianmingzhu = 1, Fangcunhe, Banyuehu, Lanyupan, Ruyijie };

namespace {
enum Whom { Nobody, Gives, Takes };  // its own side gains, or the other one loses
enum Power { PhysicAttack, PhysicDefend, MagicAttack, MagicDefend, HitRate, Dodge, Violent, Tough, Pierce, Block, RoundHp, MaxHp };
enum By { Points, Percent };  // the skill's first value, or its second, which heroes count per mille

// A row with a single gift leaves the second at Nobody, which matches neither side and is skipped.
struct Gift {
    Whom whom = Nobody;
    Power power{};
    By by{};
};
// The index is compared with the record's Index. Rows start at 2, because 1 is the big skill,
// whose values strike() and serve() read.
struct Passive {
    Weapon weapon;
    int index;
    Gift gifts[2];
};
}

// clang-format off
static constexpr Passive passives[] = {
    {Tianmingzhu, 2, {{Gives, MagicAttack, Points}, {Gives, HitRate, Percent}}},
    {Tianmingzhu, 3, {{Gives, Block, Percent}, {Takes, MagicAttack, Points}}},
    {Tianmingzhu, 4, {{Gives, MagicDefend, Points}, {Gives, Tough, Percent}}},
    {Tianmingzhu, 5, {{Gives, HitRate, Percent}, {Takes, MagicDefend, Points}}},
    {Tianmingzhu, 6, {{Gives, Pierce, Percent}, {Takes, MaxHp, Points}}},
    {Tianmingzhu, 7, {{Gives, Violent, Percent}, {Takes, RoundHp, Points}}},
    {Tianmingzhu, 8, {{Gives, MagicAttack, Points}}},
    {Tianmingzhu, 9, {{Gives, Pierce, Points}}},
    {Fangcunhe, 2, {{Gives, PhysicDefend, Points}, {Gives, Tough, Percent}}},
    {Fangcunhe, 3, {{Gives, Dodge, Percent}, {Takes, PhysicAttack, Points}}},
    {Fangcunhe, 4, {{Gives, HitRate, Percent}, {Takes, PhysicDefend, Points}}},
    {Fangcunhe, 5, {{Gives, PhysicAttack, Points}, {Gives, Pierce, Percent}}},
    {Fangcunhe, 6, {{Gives, MaxHp, Points}, {Gives, Dodge, Percent}}},
    {Fangcunhe, 7, {{Gives, RoundHp, Points}, {Gives, Block, Percent}}},
    {Fangcunhe, 8, {{Gives, PhysicDefend, Points}}},
    {Fangcunhe, 9, {{Gives, Block, Points}}},
    {Banyuehu, 2, {{Gives, MagicDefend, Points}, {Gives, Dodge, Percent}}},
    {Banyuehu, 3, {{Gives, Pierce, Percent}, {Takes, MagicDefend, Points}}},
    {Banyuehu, 4, {{Gives, MagicAttack, Points}, {Gives, Violent, Percent}}},
    {Banyuehu, 5, {{Gives, Dodge, Percent}, {Takes, MagicAttack, Points}}},
    {Banyuehu, 6, {{Gives, Block, Percent}, {Takes, MaxHp, Points}}},
    {Banyuehu, 7, {{Gives, RoundHp, Points}, {Gives, Tough, Percent}}},
    {Banyuehu, 8, {{Gives, PhysicDefend, Points}}},
    {Banyuehu, 9, {{Takes, RoundHp, Points}}},
    {Lanyupan, 2, {{Gives, PhysicAttack, Points}, {Gives, Violent, Percent}}},
    {Lanyupan, 3, {{Gives, PhysicDefend, Points}, {Gives, Block, Percent}}},
    {Lanyupan, 4, {{Gives, Tough, Percent}, {Takes, PhysicAttack, Points}}},
    {Lanyupan, 5, {{Gives, Violent, Percent}, {Takes, PhysicDefend, Points}}},
    {Lanyupan, 6, {{Gives, HitRate, Percent}, {Takes, MaxHp, Points}}},
    {Lanyupan, 7, {{Gives, Pierce, Percent}, {Takes, RoundHp, Points}}},
    {Lanyupan, 8, {{Gives, PhysicAttack, Points}}},
    {Lanyupan, 9, {{Gives, Pierce, Points}}},
    {Ruyijie, 2, {{Gives, Pierce, Percent}, {Takes, MagicDefend, Points}}},
    {Ruyijie, 3, {{Gives, HitRate, Percent}, {Takes, PhysicDefend, Points}}},
    {Ruyijie, 4, {{Takes, MaxHp, Points}, {Takes, Block, Percent}}},
    {Ruyijie, 5, {{Gives, MagicAttack, Points}, {Takes, Dodge, Percent}}},
    {Ruyijie, 6, {{Gives, PhysicAttack, Points}, {Gives, Violent, Percent}}},
    {Ruyijie, 7, {{Takes, RoundHp, Points}, {Takes, Tough, Percent}}},
    {Ruyijie, 8, {{Gives, MagicAttack, Points}}},
    {Ruyijie, 9, {{Gives, PhysicAttack, Points}}},
};
// clang-format on

static void change(qoHero& hero, Power power, double by) {
    switch (power) {
    case PhysicAttack: return hero.addPhysicAttack(by);
    case PhysicDefend: return hero.addPhysicDefend(by);
    case MagicAttack: return hero.addMagicAttack(by);
    case MagicDefend: return hero.addMagicDefend(by);
    case HitRate: return hero.addHit(by);
    case Dodge: return hero.addDodge(by);
    case Violent: return hero.addViolent(by);
    case Tough: return hero.addTough(by);
    case Pierce: return hero.addPierceDamage(by);
    case Block: return hero.addBlock(by);
    case RoundHp: return hero.addBuffRoundHp(by);
    // Losses go through a method of their own that takes a positive amount, hence the changed
    // sign.
    case MaxHp:
        if (by < 0) hero.reduceBuffMaxHpPoint(-by);
        else hero.addBuffMaxHpPoint(by);
    }
}

qoCombatLegend::qoCombatLegend(qoCombat& battle, ForceType side, const Value& battleGod)
    : battle(battle), forceType(side), battleGod(battleGod) {
    int id = battleGod["GodId"].num();
    // An unknown id leaves godId and energy at 0, and the weapon counts as empty.
    if (id < Tianmingzhu || id > Ruyijie) return;
    godId = id;
    // In PvP 30 points are missing at the start: three balls, or the beginnings of rounds 2 to 4,
    // fill them.
    energy = battle.isPvP() ? 70 : std::clamp(battleGod["Energy"].num(), 0, 100);
}

qoCombatLegend::Values qoCombatLegend::getSkillValue(int index) const {
    for (Value own : battleGod["SkillList"]) {
        const qoGodSkillRecord* skill = qoGodSkillTable.find(own["SkillId"].num());
        if (own["Index"].num() != index || !skill) continue;
        int level = own["Level"].num();
        // A missing or negative Factor counts as 1, which also keeps the division below from
        // dividing by zero.
        double factor = battleGod["Factor"].real() > 0 ? battleGod["Factor"].real() : 1;
        // Power grows by a tenth per level, compounded. With base1 100, powerFactor 0.5, Power
        // 2000, Factor 1 and level 2 the first value is 100 + 1000 * 1.21 = 1310. The second grows
        // evenly: base2 5 and lvlFactor 1 give 7. At level 0 found is false though the numbers are
        // filled in.
        return {level > 0, skill->base1 + skill->powerFactor * battleGod["Power"].real() / factor * std::pow(1.1, level),
                skill->base2 + level * skill->lvlFactor};
    }
    return {};
}

void qoCombatLegend::execInitPassiveSkill(qoHero& hero) {
    // Called once for each weapon, so a hero gets the gifts of his own and the losses of the
    // other. The changes add up: presenting him twice to the same weapon would count them twice.
    Whom his = hero.forceType == forceType ? Gives : Takes;
    for (const Passive& passive : passives) {
        if (passive.weapon != godId) continue;
        Values values = getSkillValue(passive.index);
        for (const Gift& gift : passive.gifts) {
            if (!values.found || gift.whom != his) continue;
            // A second value of 12 becomes 120 per mille, and -120 for an opponent.
            double amount = gift.by == Points ? values.first : 10 * values.second;
            change(hero, gift.power, his == Gives ? amount : -amount);
        }
    }
}

std::vector<std::string> qoCombatLegend::popPassiveBubble() const {
    std::vector<std::string> names;
    for (Value own : battleGod["SkillList"])
        if (own["Index"].num() > 1 && own["Level"].num() > 0 && qoGodSkillTable.find(own["SkillId"].num()))
            names.push_back(qoGodSkillTable[own["SkillId"].num()].name);
    return names;
}

void qoCombatLegend::addEnergy(int n) {
    if (isEmpty()) return;
    // Announced just on the way across 100, and just for the player's own weapon: 95 + 10
    // announces and stops at 100, further energy stays silent.
    if (energy < 100 && energy + n >= 100 && forceType == battle.getMyForceType()) battle.view->legendFull();
    energy = std::min(energy + n, 100);
}
void qoCombatLegend::newRound(int round) {
    // The first round brings nothing.
    if (round > 1) addEnergy(10);
}

// Nothing else keeps the weapons back.
bool qoCombatLegend::isFree() const {
    // Either weapon's skill blocks both, right up to its last queued step, as do a quick-time
    // event and a side without HP.
    bool both = battle.getCombatPlayer(ForceType::Left).getCurTotalHp() > 0 && battle.getCombatPlayer(ForceType::Right).getCurTotalHp() > 0;
    return isCanExec() && !battle.getLegend().isExecBigSkilling() && !battle.getEnemyLegend().isExecBigSkilling() && battle.fighting() &&
           both && !battle.qte.isQteFxVisible() && !battle.qte.getQteTarget();
}
bool qoCombatLegend::canTouch() const { return !battle.isPvP() && isFree(); }
bool qoCombatLegend::execBigSkill() {
    if (!canTouch()) return false;
    release();
    return true;
}
bool qoCombatLegend::checkAutoExecBigSkill() {
    // Outside PvP a weapon acts by itself just in a scripted battle; otherwise it waits for
    // execBigSkill().
    if (!(battle.isPvP() || battle.start.script) || !isFree()) return false;
    release();
    return true;
}

void qoCombatLegend::release() {
    energy = 0;
    bool serves = godId == Fangcunhe || godId == Banyuehu;
    // The living are noted now, since the skill reaches them much later.
    targetList = battle.getHeros(serves ? forceType : getFlipForceType(forceType), true);
    if (targetList.empty()) return;
    // The steps' times count from here.
    played = 0;
    auto close = [this] {
        battle.view->legend(godId, forceType, false);
        for (qoHero* hero : battle.getHeros()) hero->resume();
    };
    steps.push_back({0, [this] {
                         battle.view->legend(godId, forceType, true);
                         // Everyone stands still during the show; close, queued further down, lets
                         // them go again.
                         for (qoHero* hero : battle.getHeros()) hero->pause();
                     }});
    // Steps must be queued in order of time, as update() looks just at the front one: a late step
    // ahead of an early one would hold it back.
    auto soundAt = [this](Time at, const char* path) { steps.push_back({at, [this, path] { battle.view->sound(path); }}); };
    for (Time at : {Time(0), 68_f}) soundAt(at, "audio/sound/legend_jinguangxuanmu.mp3");
    if (serves) {
        int count = int(targetList.size());
        for (int i = 0; i < count; i++) steps.push_back({150_f + i * 10_f, [this, i] { serve(*targetList[i]); }});
        // The heroes are served 10_f apart, and the show closes no earlier than 198_f: three
        // heroes give 150 + 30 + 18 = 198, five give 150 + 50 + 3 = 203.
        Time end = 150_f + count * 10_f + std::max(48_f - count * 10_f, 3_f);
        steps.push_back({end, close});
        // An empty step: it keeps the queue filled and so holds both weapons back a little longer.
        steps.push_back({end + 20_f, [] {}});
    } else {
        Time first = godId == Lanyupan ? 161_f : 163_f;
        for (int i = 0; i < 3; i++) {
            soundAt(first + i * 10_f - 5_f, "audio/sound/bomb_2.mp3");
            // Queued ahead of the first blow at the same time, so the heroes are already free when
            // it lands.
            if (i == 0) steps.push_back({first, close});
            steps.push_back({first + i * 10_f, [this] { strike(godId == Ruyijie); }});
        }
        steps.push_back({first + 38_f, [] {}});
    }
}

// A third of the blow. The box of rain always strikes those who stood when it was let loose, unless the next wave has come meanwhile.
void qoCombatLegend::strike(bool drains) {
    Values values = getSkillValue(1);
    // One of three equal blows: a first value of 900 gives 300 each, and a second of 30 gives 10,
    // passed on below as a rate of 100.
    double damage = values.first / 3, chance = values.second / 3;
    Targets targets = battle.getHeros(getFlipForceType(forceType), true);
    // The first noted hero tells whether the wave is still the same. His side's full list is
    // searched, so he is found there even if he has died since.
    if (drains && std::ranges::count(battle.getHeros(getFlipForceType(forceType)), targetList.front())) targets = targetList;
    for (qoHero* target : targets) {
        // A hero's big skill may have paused the target again between two blows; all weapons but
        // Tianmingzhu free him.
        if (godId != Tianmingzhu) target->resume();
        battle.calcLegendDamage(*target, EAttackType::Magic, damage);
        if (drains || damage > 0) {
            target->playBehitAnimation(1001, nullptr, true);
            battle.view->sound("audio/sound/attack_quantou.mp3");
        }
        if (drains) {
            target->addMp(-chance);
            battle.bubble(ECombatBubble::MpDown, *target);
        } else if (damage > 0 && !battle.start.script && battle.chance.isSucceedRate(10 * chance)) {
            battle.buffs.createControlBuff(target, *target, godId == Tianmingzhu ? BUFF_TYPE_CONTROL_HUNMI : BUFF_TYPE_CONTROL_CHENMO);
        }
    }
}

void qoCombatLegend::serve(qoHero& target) {
    Values values = getSkillValue(1);
    if (godId == Fangcunhe) {
        battle.view->sound("audio/sound/rise_normal.mp3");
        battle.buffs.createBuff(nullptr, target, BUFF_TYPE_SHIELD_PHYSICMAGIC, values.first, 0, 10000);
        if (!battle.start.script && battle.chance.isSucceedRate(10 * values.second))
            battle.buffs.createBuff(&target, target, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.2, 0, 2);
    } else {
        // The healing varies by 5% either way: 1000 gives 950 to 1050.
        target.addHp(nullptr, values.first * battle.chance.randomRange(0.95, 1.05), false, 3, 0, 0.4_s);
        target.addMp(values.second);
        battle.bubble(ECombatBubble::MpUp, target);
    }
    battle.view->sound("audio/sound/cure.mp3");
}

void qoCombatLegend::heroDied(qoHero& hero) {
    // Outside PvP the side's own dead drop nothing, so its opponent gains no energy from them.
    if (isEmpty() || (hero.forceType == forceType && !battle.isPvP())) return;
    // A scripted battle skips the draw and drops a ball each time.
    if (!battle.start.script && !battle.chance.isSucceedRate(400)) return;
    balls.push_back({nextBall++, hero.forceType, battle.now, 0});
    battle.view->energyBall(balls.back().id, hero);
}

void qoCombatLegend::feed(Ball& ball) {
    // The flag lets a ball feed once, however often it is reached.
    if (std::exchange(ball.gathered, true)) return;
    battle.getCombatPlayer(getFlipForceType(ball.side)).legend.addEnergy(10);
    battle.view->energyBallGathered(ball.id, 10);
}

void qoCombatLegend::gather(Ball& ball) {
    // update() asks again in each step for balls that gather by themselves; without this the wait
    // would start afresh.
    if (std::exchange(ball.gathering, true)) return;
    // A ball that appeared 15_f ago waits another 25_f, one older than 40_f none. Its age is taken
    // from the unscaled clock, but the wait then runs down with speed.
    ball.left = std::max(40_f - (battle.now - ball.appeared), 0);  // it is to be seen for a while
}

void qoCombatLegend::gatherEnergyBall(int id) {
    // An id that is already gone does nothing. The energy itself comes later, from update().
    for (auto& ball : balls)
        if (ball.id == id) gather(ball);
}

void qoCombatLegend::gatherEnergyBallImmediate() {
    // Feeds without the wait, including balls that nobody has touched.
    for (auto& ball : balls) feed(ball);
    balls.clear();
}

void qoCombatLegend::update(Time span) {
    for (auto& ball : balls) {
        // Balls of this side's own dead serve the opponent and gather by themselves. The others
        // wait for a touch, except in PvP or automatic battle.
        if (ball.side == forceType || battle.autoCombat || battle.isPvP()) gather(ball);
        if (ball.gathering && (ball.left -= span) <= 0) feed(ball);
    }
    // Removed after the loop, since erasing inside it would invalidate its iterators.
    std::erase_if(balls, [](auto& ball) { return ball.gathered; });

    played += span;
    // A long span may make several steps due; they run in order within this one call.
    while (!steps.empty() && steps.front().at <= played) {
        // The function is copied and its step removed before it runs, so it stays alive and may
        // itself change the queue.
        Function<void()> run = steps.front().run;
        steps.erase(steps.begin());
        run();
    }
}
