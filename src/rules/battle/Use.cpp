#include "Use.h"
#include "qoBaseSkill.h"
#include <algorithm>

constexpr Time LongestChain = 120_s;  // several times what any needs that ends by itself

void Use::begin() {
    actioning = isActioning();  // one whose time ran out doesn't come back to life
    began = source.battle().now;
    played = 0;
    big = false;
}

void Use::play(Ref<Cast> steps) {
    qoHero& hero = *source.hero;
    qoBaseSkill& opener = steps->opener;
    if (const Use* other = hero.bigUse(); other && other != this && !hero.isDie()) {
        hero.waitingCast = std::move(steps);
        return;
    }
    if (!isActioning()) {
        actioning = true;
        began = source.battle().now;
        if (last != began) played = 0;            // else it goes on from its own end, as after a missile
        hero.battle.round.lastNormalSeqTime = 0;  // the next turn waits for an answer, however late in a long one that comes
    }
    if (hero.cast) {
        hero.cast->cutOff();
        for (auto& skill : hero.skills)
            if (&skill->use != this) skill->use.end();
    }
    opener.srcSkill = &source;
    bool plays = &opener == hero.bigSkill;
    if (plays) {
        big = true;
        hero.resume();  // though another's big skill had stopped him
    }
    if (plays || source.maxTimeout > 5_s) hero.battle.round.checkBigSkillSeqTime(std::max(source.maxTimeout, opener.maxTimeout));
    hero.cast = std::move(steps);
}

bool Use::end() {
    bool acted = isActioning();
    if (acted) last = source.battle().now;
    actioning = false;
    return acted;
}

bool Use::isActioning() const {
    Time limit = source.battle().fastResulting() ? source.maxTimeout * 3 / 10 : source.maxTimeout;
    return actioning && source.battle().now - began < limit;
}

bool Use::isEndless() const { return played > LongestChain; }

void Use::advance(Time span) {
    last = source.battle().now;
    played += span;
    if (big) hold();  // its steps come to their end: only what they wait for is timed
}

void Use::hold() { began += Step; }

// What a hero has under way

Use* qoHero::bigUse() const {
    for (auto& skill : skills)
        if (skill->use.isBig() && skill->use.isActioning()) return &skill->use;
    return nullptr;
}

void qoHero::playWaitingCast() {
    if (!waitingCast || (isExecBigSkilling() && !isDie())) return;
    Ref<Cast> next = std::exchange(waitingCast, nullptr);
    if (isDie() || !battle.fighting()) return;
    battle.round.lastNormalSeqTime = 0;
    Use& use = next->use;
    use.play(std::move(next));
}

void qoHero::stopCasts() {
    cast = waitingCast = nullptr;
    for (auto& skill : skills) skill->use.end();
}
