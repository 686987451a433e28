#include "qoBaseSkill.h"
#include "rules/gods/qoGodTables.h"
#include <algorithm>
#include <cmath>

enum Weapon { Tianmingzhu = 1, Fangcunhe, Banyuehu, Lanyupan, Ruyijie };

// What the passive skills 2 to 9 of the five weapons do: "MA+A" gives its own side magic attack by the skill's first value,
// "MD-A" takes magic defence from the other one; B is ten times the second value.
static constexpr std::string_view passives[8][5] = {
    {"MA+A HIT+B", "PD+A TOU+B", "MD+A DOD+B", "PA+A CRI+B", "INC+B MD-A"},
    {"RED+B MA-A", "DOD+B PA-A", "INC+B MD-A", "PD+A RED+B", "HIT+B PD-A"},
    {"MD+A TOU+B", "HIT+B PD-A", "MA+A CRI+B", "TOU+B PA-A", "MHP-A RED-B"},
    {"HIT+B MD-A", "PA+A INC+B", "DOD+B MA-A", "CRI+B PD-A", "MA+A DOD-B"},
    {"INC+B MHP-A", "MHP+A DOD+B", "RED+B MHP-A", "HIT+B MHP-A", "PA+A CRI+B"},
    {"CRI+B RHP-A", "RHP+A RED+B", "RHP+A TOU+B", "INC+B RHP-A", "RHP-A TOU-B"},
    {"MA+A", "PD+A", "PD+A", "PA+A", "MA+A"},
    {"INC+A", "RED+A", "RHP-A", "INC+A", "PA+A"},
};

static void change(qoHero& hero, std::string_view what, double by) {
    struct Power {
        std::string_view name;
        void (qoHero::*add)(double);
    };
    static constexpr Power powers[] = {
        {"PA", &qoHero::addPhysicAttack}, {"PD", &qoHero::addPhysicDefend}, {"MA", &qoHero::addMagicAttack},
        {"MD", &qoHero::addMagicDefend},  {"HIT", &qoHero::addHit},         {"DOD", &qoHero::addDodge},
        {"CRI", &qoHero::addViolent},     {"TOU", &qoHero::addTough},       {"INC", &qoHero::addPierceDamage},
        {"RED", &qoHero::addBlock},       {"RHP", &qoHero::addBuffRoundHp},
    };
    if (what == "MHP") {
        if (by < 0) hero.reduceBuffMaxHpPoint(-by);
        else hero.addBuffMaxHpPoint(by);
        return;
    }
    for (auto& power : powers)
        if (power.name == what) (hero.*power.add)(by);
}

qoCombatLegend::qoCombatLegend(qoCombat& battle, ForceType side, const Value& battleGod)
    : battle(battle), forceType(side), battleGod(battleGod) {
    int id = battleGod["GodId"].num();
    if (id < Tianmingzhu || id > Ruyijie) return;
    godId = id;
    energy = battle.isPvP() ? 70 : std::clamp(battleGod["Energy"].num(), 0, 100);
}

qoCombatLegend::Values qoCombatLegend::getSkillValue(int index) const {
    for (Value own : battleGod["SkillList"]) {
        const qoGodSkillRecord* skill = qoGodSkillTable.find(own["SkillId"].num());
        if (own["Index"].num() != index || !skill) continue;
        int level = own["Level"].num();
        double factor = battleGod["Factor"].real() > 0 ? battleGod["Factor"].real() : 1;
        return {level > 0, skill->base1 + skill->powerFactor * battleGod["Power"].real() / factor * std::pow(1.1, level),
                skill->base2 + level * skill->lvlFactor};
    }
    return {};
}

void qoCombatLegend::execInitPassiveSkill(qoHero& hero) {
    if (isEmpty()) return;
    bool own = hero.forceType == forceType;
    for (int index = 2; index <= 9; index++) {
        Values values = getSkillValue(index);
        std::string_view gifts = values.found ? passives[index - 2][godId - 1] : "";
        while (!gifts.empty()) {
            std::string_view gift = gifts.substr(0, gifts.find(' '));
            gifts.remove_prefix(std::min(gift.size() + 1, gifts.size()));
            char sign = gift[gift.size() - 2];
            double by = gift.back() == 'A' ? values.first : 10 * values.second;
            if (own == (sign == '+')) change(hero, gift.substr(0, gift.size() - 2), own ? by : -by);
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
    if (energy < 100 && energy + n >= 100 && forceType == battle.getMyForceType()) battle.view->legendFull();
    energy = std::min(energy + n, 100);
}
void qoCombatLegend::newRound(int round) {
    if (round > 1) addEnergy(10);
}

// Nothing else keeps the weapons back.
bool qoCombatLegend::isFree() const {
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
    if (!(battle.isPvP() || battle.start.script) || !isFree()) return false;
    release();
    return true;
}

void qoCombatLegend::release() {
    energy = 0;
    bool serves = godId == Fangcunhe || godId == Banyuehu;
    targetList = battle.getHeros(serves ? forceType : getFlipForceType(forceType), true);
    if (targetList.empty()) return;
    played = 0;
    auto close = [this] {
        battle.view->legend(godId, forceType, false);
        for (qoHero* hero : battle.getHeros()) hero->resume();
    };
    steps.push_back({0, [this] {
                         battle.view->legend(godId, forceType, true);
                         for (qoHero* hero : battle.getHeros()) hero->pause();
                     }});
    if (serves) {
        int count = int(targetList.size());
        for (int i = 0; i < count; i++) steps.push_back({150_f + i * 10_f, [this, i] { serve(*targetList[i]); }});
        Time end = 150_f + count * 10_f + std::max(48_f - count * 10_f, 3_f);
        steps.push_back({end, close});
        steps.push_back({end + 20_f, [] {}});
    } else {
        Time first = godId == Lanyupan ? 161_f : 163_f;
        steps.push_back({first, close});
        for (int i = 0; i < 3; i++) steps.push_back({first + i * 10_f, [this] { strike(godId == Ruyijie); }});
        steps.push_back({first + 38_f, [] {}});
    }
}

// A third of the blow. The box of rain always strikes those who stood when it was let loose.
void qoCombatLegend::strike(bool drains) {
    Values values = getSkillValue(1);
    double damage = values.first / 3, chance = values.second / 3;
    for (qoHero* target : drains ? targetList : battle.getHeros(getFlipForceType(forceType), true)) {
        if (godId != Tianmingzhu) target->resume();
        battle.calcLegendDamage(*target, EAttackType::Magic, damage);
        if (drains || damage > 0) target->playBehitAnimation(1001, nullptr, true);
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
        battle.buffs.createBuff(nullptr, target, BUFF_TYPE_SHIELD_PHYSICMAGIC, values.first, 0, 10000);
        if (!battle.start.script && battle.chance.isSucceedRate(10 * values.second))
            battle.buffs.createBuff(&target, target, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.2, 0, 2);
    } else {
        target.addHp(nullptr, values.first * battle.chance.randomRange(0.95, 1.05), false, 3, 0, 0.4_s);
        target.addMp(values.second);
        battle.bubble(ECombatBubble::MpUp, target);
    }
    battle.view->sound("audio/sound/cure.mp3");
}

void qoCombatLegend::heroDied(qoHero& hero) {
    if (isEmpty() || (hero.forceType == forceType && !battle.isPvP())) return;
    if (!battle.start.script && !battle.chance.isSucceedRate(400)) return;
    balls.push_back({nextBall++, hero.forceType, battle.now, 0});
    battle.view->energyBall(balls.back().id, hero);
}

void qoCombatLegend::feed(Ball& ball) {
    if (std::exchange(ball.gathered, true)) return;
    battle.getCombatPlayer(getFlipForceType(ball.side)).legend.addEnergy(10);
    battle.view->energyBallGathered(ball.id, 10);
}

void qoCombatLegend::gather(Ball& ball) {
    if (std::exchange(ball.gathering, true)) return;
    ball.left = std::max(40_f - (battle.now - ball.appeared), 0);  // it is to be seen for a while
}

void qoCombatLegend::gatherEnergyBall(int id) {
    for (auto& ball : balls)
        if (ball.id == id) gather(ball);
}

void qoCombatLegend::gatherEnergyBallImmediate() {
    for (auto& ball : balls) feed(ball);
    balls.clear();
}

void qoCombatLegend::update(Time span) {
    for (auto& ball : balls) {
        if (ball.side == forceType || battle.autoCombat || battle.isPvP()) gather(ball);
        if (ball.gathering && (ball.left -= span) <= 0) feed(ball);
    }
    std::erase_if(balls, [](auto& ball) { return ball.gathered; });

    played += span;
    while (!steps.empty() && steps.front().at <= played) {
        Function<void()> run = steps.front().run;
        steps.erase(steps.begin());
        run();
    }
}
