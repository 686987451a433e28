// A hero's body: running in, showing himself, falling, rising, and where he stands.
#include "qoBaseSkill.h"
#include "rules/common/motions.h"
#include <algorithm>

// A motion that isn't in the list has length 0. The others count 0.1 s less than the avatar's own
// figure, but not below 0: 1.2 s becomes 1.1 s, 0.05 s becomes 0.
Time qoHero::getAnimDuration(std::string_view motion) const {
    static constexpr std::string_view measured[] = {"idle", "show", "phyattack", "skill1", "skill2", "skill3", "skill4", "win", "die"};
    if (std::ranges::find(measured, motion) == std::end(measured)) return 0;
    return std::max(Time(::getAnimDuration(avatar, motion) * Second + 0.5) - 0.1_s, 0);
}

// The state changes only after the switch, so what the cases call still sees the old one. Asking
// for the present state does nothing, which lets update() ask for HeroState_Die again and again
// while he lies there.
void qoHero::setCurrState(HeroState next) {
    if (next == state || next == HeroState_Invalid) return;
    if (state == HeroState_Die && !execDiedEnd) diedEnd();  // he rises before his death was booked
    // Noted before the state changes; the Revived skills run last, with the new state in place.
    bool rose = state == HeroState_Revive;
    stateTime = stateLength = 0;
    switch (next) {
    case HeroState_Enter: {
        // Between 1.1 and 1.7 s: a draw of 9 leaves 2 and gives 1.3 s. act() counts it down and
        // then asks for Show.
        moving = isStatue() ? 0.2_s : Time(1.1_s + battle.luck.range() % 7 * 0.1_s);
        battle.view->enter(*this, moving);
        break;
    }
    case HeroState_Show:
        execPassiveSkill(EPassiveTriggerType::InitShow);
        stateLength = getAnimDuration(showSequence) + 0.3_s;
        battle.view->animate(*this, showSequence, false);
        break;
    case HeroState_Fight: isReadyFight = true; break;
    case HeroState_Die:
        resume();
        isReadyFight = true;  // nobody waits for him
        enterDiedTime = battle.now;
        execDiedEnd = false;
        stateLength = getAnimDuration("die");
        if (std::ranges::none_of(skills, [](auto& skill) { return skill->keepsPower; }) && energy.kind == Energy::Charges)
            energy.clearCount();
        battle.view->died(*this);
        break;
    case HeroState_Revive:
        resume();
        stateLength = std::min(getAnimDuration(reviveSequence), 1.8_s);
        isRealDied = false;
        battle.view->revived(*this);
        break;
    case HeroState_Win: battle.view->animate(*this, "win", true); break;
    default: break;
    }
    state = next;
    if (rose) execPassiveSkill(EPassiveTriggerType::Revived);
}

void qoHero::diedEnd() {
    using enum EPassiveTriggerType;
    // Set first, so that a skill set off below which changes his state doesn't book the same death
    // twice.
    execDiedEnd = true;
    battle.lastDiedHero = this;
    for (qoHero* other : battle.getHeros()) {
        if (other->isDie() || other == this) continue;
        other->execPassiveSkill(NonMyDied);
        other->execPassiveSkill(other->forceType == forceType ? FriendDied : EnemyDied);
    }
    // One of those skills may have raised him; the battle is told of his death only if he is still
    // dead.
    isRealDied = isDie();
    if (isRealDied) battle.heroDied(*this);
}

void qoHero::act(Time span) {
    if (paused) {
        for (auto& skill : skills) skill->use.hold();
        return;
    }
    if (Ref<Cast> playing = cast) playing->advance(span);  // held: one of its steps may start another
    if (moving > 0 && !isDie() && (moving -= span) <= 0) {
        moving = 0;
        setCurrState(HeroState_Show);
    }
    // Only the fall is timed here, by span; Show and Revive are timed in update(), by Step.
    if (state != HeroState_Die) return;
    stateTime += span;
    if (stateTime >= stateLength && !execDiedEnd) diedEnd();
}

void qoHero::update() {
    if (state == HeroState_Invalid) return;
    if (state == HeroState_Show && (stateTime += Step) >= stateLength) setCurrState(HeroState_Fight);
    else if (state == HeroState_Revive && (stateTime += Step) > stateLength) setCurrState(HeroState_Fight);
    comeHome();

    dieAccumTime = isDie() ? dieAccumTime + Step : 0;
    // He can be dead before he is in HeroState_Die. Unless his unit falls at once, he stands for
    // 0.8 s at battle.speed 100, 0.4 s at 200, and longer while he is the quick-time target.
    bool falls = isDie() && (traits->fallsAtOnce || dieAccumTime > 0.8_s * 100 / battle.speed);
    if (falls && battle.qte.getQteTarget() != this) setCurrState(HeroState_Die);

    updateRoundEndFlag();
    mpFullTime = curMp >= maxMp ? mpFullTime + Step : 0;
}

// What took the place of his attack may know no way back; and who was raised or driven back stands elsewhere, too.
void qoHero::comeHome() {
    // This also takes a hero to his new cell when execBitui() met him in the middle of a skill.
    // moveTo() sets position at once, so one order is enough.
    if (!isDie() && !isPlaying() && !waitingCast && !paused && position != fixPosition) moveTo(fixPosition, FIGHT_RETREAT_TIME);
}

const char* qoHero::getIdleWeakSequence() const {
    if (is(State::Yikong)) return "";  // he stays as his flight left him
    if (is(State::Buqu)) return "skill4_2";
    if (is(State::ZhangchunhuaDark)) return "skill1_2";
    return is(State::Hunmi) || getHpPercent() < 30 || is(State::Chuisi) ? "weak" : "idle";
}

void qoHero::moveTo(Point to, Time span) {
    position = to;
    battle.view->move(*this, to, span);
}

Point qoHero::frontHeroPos() const {
    return {position.x + float(forceType == ForceType::Left ? getCombatGridOffset() : -getCombatGridOffset()), position.y};
}

Point qoHero::getBeattackPosition(const qoHero& attacker, int slot) const {
    if (attacker.traits->fliesInto) return position;
    Point front = frontHeroPos();
    // A left hero at x 300 with a stop of 5 is attacked from 300 + 123 + 5 = 428, a right one at
    // 900 from 900 - 123 - 5 = 772.
    int further = attacker.traits->stops[slot];
    return {front.x + float(forceType == ForceType::Left ? further : -further), front.y};
}

void qoHero::playBehitAnimation(int effectId, const qoBaseSkill* skill, bool shake) {
    if (isExecBigSkilling() || is(State::ZhangchunhuaDark) || is(State::Yikong)) return;
    resume();
    battle.view->behit(*this, effectId);
    if (shake || (skill && skill->slot == 1)) battle.view->shake(skill ? skill->hero : nullptr);
}

void qoHero::playDodgeAnimation() {
    if (!isDie() && !isExecBigSkilling()) battle.view->animate(*this, "dodge", false);
}

Time qoHero::getDiedDeltaTime() const {
    // In frames of 1/30 s it is 45 less those since he fell, held between 1 and 35: 35 for the
    // first 10 frames, 25 after 20.
    return state == HeroState_Die ? std::clamp(1.5_s - (battle.now - enterDiedTime), 1_f, 35_f) : 1.5_s;
}

bool qoHero::execBitui(qoHero& source) {
    auto on = [&](int cell, bool living) -> qoHero* {
        for (qoHero* hero : player.heros)
            if (hero != this && hero->cell == cell && !(living && hero->isDie())) return hero;
        return nullptr;
    };
    // The back column has no cell behind it, and a living hero blocks the way; then he gets Hunmi
    // and keeps his cell.
    if (cell >= 7 || on(cell + 3, true)) {
        battle.buffs.createControlBuff(&source, *this, BUFF_TYPE_CONTROL_HUNMI);
        return false;
    }
    if (qoHero* dead = on(cell + 3, false)) {
        // The cell he is leaving has to be ruled out by itself, since on() passes over him. With
        // him in 1, the dead one in 4 and others in 2 and 3, the dead one goes to 5.
        int free = 1;
        while (free < 9 && (free == cell || on(free, false))) free++;
        dead->cell = free;
        dead->fixPosition = getCombatHeroPos(forceType, free);
        dead->moveTo(dead->fixPosition, 0);
    }
    // Looked up before cell changes: from 2 he goes to 5, and the one behind him is in 8.
    qoHero* behind = on(cell + 6, true);
    cell += 3;
    fixPosition = getCombatHeroPos(forceType, cell);
    // Cell and fixPosition are new already, but the debuffs and the buff for source are left out.
    if (isPlaying()) return true;  // he goes there when he has done
    moveTo(fixPosition, 2 * FIGHT_CHARGE_TIME);
    if (behind) transferDebuff(*behind);
    if (source.jituiLongyan) battle.buffs.createBuff(&source, source, BUFF_TYPE_MISC_LONGYAN, 0, 0, 3);
    return true;
}

void qoHero::transferDebuff(qoHero& target) {
    static constexpr struct {
        State state;
        int buff;
    } controls[] = {
        {State::Chenmo, BUFF_TYPE_CONTROL_CHENMO}, {State::Hunmi, BUFF_TYPE_CONTROL_HUNMI},
        {State::Meihuo, BUFF_TYPE_CONTROL_MEIHUO}, {State::Fengyin, BUFF_TYPE_CONTROL_FENGYIN},
        {State::Canfei, BUFF_TYPE_CONTROL_CANFEI}, {State::Zhongshang, BUFF_TYPE_CONTROL_ZHONGSHANG},
    };
    // Here state is the table's, not the hero's own. Target gets each of these controls that he is
    // in, and nothing here takes them off him.
    for (auto& [state, buff] : controls)
        if (is(state)) battle.buffs.createControlBuff(this, target, buff);
    if (is(State::Jiaoxie) && target.attackType == EAttackType::Physic)
        battle.buffs.createBuff(nullptr, target, BUFF_TYPE_MISC_JIAOXIE, 0, 0, 1);
}
