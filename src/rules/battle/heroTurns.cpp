// A hero's turns: what he does when it is his, and what he does besides.
#include "base/log.h"
#include "qoBaseSkill.h"
#include <algorithm>
#include <fmt/format.h>

void qoHero::newMyRound() {
    if (!isDie()) {
        int round = battle.round.getCurRound();
        Time delay = 0.1_s;
        // Each change gets a delay 0.3 s longer than the one before it: 0.1, 0.4, then 0.7 s.
        auto change = [&](qoHero* source, double amount) { addHp(source, amount, false, 1, std::exchange(delay, delay + 0.3_s)); };
        auto suffer = [&](qoHero* source, double loss) {
            // In the first round a loss leaves him 10 HP, yet is at least 1: a loss of 80 takes 40
            // from 50 HP, and 1 from 8 HP.
            if (round <= 1) loss = std::max(std::min(loss, curHp - 10), 1.0);
            change(source, -loss);
            if (isDie()) lastAttacker = source;
        };
        if (buffRoundHpAdd != 0 && round > 1) change(nullptr, buffRoundHpAdd);
        if (is(State::Zhongdu)) {
            suffer(zhongduAttacker, std::min(maxHp * 0.1, zhongduAttack));
            addMp(-10);
            battle.bubble(ECombatBubble::MpDown, *this);
        }
        // The limit of 8 percent comes before the doubling: with maxHp 1000 and dianranAttack 200
        // the smaller of 80 and 160 is 80, which Zhuoshao makes 160.
        if (is(State::Dianran) || is(State::Zhuoshao))
            suffer(dianranAttacker, std::min(maxHp * 0.08, dianranAttack * 0.8) * (is(State::Zhuoshao) ? 2 : 1));
        if (!is(State::Canfei) && !is(State::ZuociSoul) && !is(State::Yikong))
            curMp = std::clamp(curMp + buffRoundMpAdd + (isBigBoss() ? 25 : 20), 0.0, maxMp);
    }
    layBuffs();
}

void qoHero::roundBegin() {
    // This has to come before the test for Hunmi, so that a stun taken off here doesn't cost him
    // this turn. newMyRound() must precede the test as well, for its losses may kill him.
    battle.buffs.liftServedStun(*this);
    hadTurn = true;
    newMyRound();
    bool acts = false;
    if (!isDie() && !is(State::Hunmi) && !is(State::Buqu) && !is(State::ZuociSoul) && !is(State::Jiaoxie)) {
        battle.buffs.newHeroRound(*this);
        accumRoundCount++;
        roundEnded = false;
        acts = execSequenceSkill();
    } else {
        accumRoundCount++;
        battle.buffs.newHeroRound(*this);
        if (isDie()) {
            // Even dead he can have a turn: a DeathAttack skill that is running after this becomes
            // curSkill, and the round waits for it.
            execPassiveSkill(EPassiveTriggerType::DeathAttack);
            for (auto& skill : skills)
                if (skill->runsAt(EPassiveTriggerType::DeathAttack) && skill->isActioning()) {
                    curSkill = skill.get();
                    acts = true;
                }
            battle.checkLiuchanShieldTrans(*this);
        }
    }
    // A skill that was over at once still counts as acting; updateRoundEndFlag() then finds it
    // finished and ends the turn.
    roundEnded = !acts;
    if (acts) {
        qteEval = EQTEEval::Bad;
        qteComboCount = 0;
        qteTarget = nullptr;
    }
}

void qoHero::roundBeginQteNormal() {
    roundEnded = false;
    curSkill = skill(0);
    // Marked as a repeat, the attack neither books nor runs follow-ups.
    if (curSkill) curSkill->execSkill(true);
}

bool qoHero::execSequenceSkill() {
    if (!battle.isPvP() && forceType == ForceType::Right && checkAndExecBigSkill()) return true;
    int slot = 0;
    // Under Meihuo or Fengyin he uses slot 0 and keeps his place in the sequence. A script
    // replaces the slot, but the index has moved on by then.
    if (!is(State::Meihuo) && !is(State::Fengyin)) {
        curSkillSequenceIndex++;
        if (curSkillSequenceIndex >= int(mySkillSequence.size())) curSkillSequenceIndex = 0;
        slot = mySkillSequence.empty() ? -1 : mySkillSequence[curSkillSequenceIndex];
        if (auto* script = battle.start.script) slot = script->getAttackSlot(*this);
    }
    if (slot == 1 && battle.start.script && checkAndExecBigSkill()) return true;
    curSkill = skill(slot);
    if (!curSkill) {
        echoInfo(fmt::format("角色技能不存在:{}, skillId={}", name, templateId * 10 + slot));
        // False makes roundBegin() end the turn at once, so a missing skill doesn't hold up the
        // battle.
        return false;
    }
    curSkill->execSkill();
    return true;
}

bool qoHero::canExecBigSkill() const {
    bool held = is(State::Chenmo) || is(State::Hunmi) || is(State::Meihuo) || is(State::Buqu) || is(State::Fengyin) || is(State::ZuociSoul);
    if (!battle.fighting() || isDie() || curMp < maxMp || held || !bigSkill) return false;
    if (battle.getLegend().isExecBigSkilling() || battle.getEnemyLegend().isExecBigSkilling()) return false;
    if (battle.getCombatPlayer(getFlipForceType(forceType)).getCurTotalHp() <= 0) return false;
    if (battle.qte.isQteFxVisible() || battle.qte.getQteTarget()) return false;
    // A second one would cut off the first, or be ended by its last missile.
    return !isExecBigSkilling() && !battle.effects.any([this](const Missile& missile) { return &missile.skill == bigSkill; });
}

bool qoHero::checkAndExecBigSkill() {
    if (!canExecBigSkill()) return false;
    // curSkill is emptied before the old skill ends, so that whatever its end sets off doesn't
    // find it there as the present one.
    if (curSkill) std::exchange(curSkill, nullptr)->immediatelyEnd();
    curMp = 0;
    curSkill = bigSkill;
    bigSkill->execSkill();
    battle.round.lastNormalSeqTime = 0;
    return true;
}

bool qoHero::checkAutoBigSkill() {
    if (!battle.isPvP() && (forceType == ForceType::Right || !battle.autoCombat)) return false;
    // That is one second of full MP when battle.speed equals COMBAT_SPEED_10, and half a second at
    // twice that speed.
    return mpFullTime > 1_s * COMBAT_SPEED_10 / battle.speed && checkAndExecBigSkill();
}

bool qoHero::isActing() const {
    // A running InitShow skill doesn't count, so it holds up no turn.
    auto holdsTurns = [](auto& skill) { return skill->passiveTriggerType != EPassiveTriggerType::InitShow && skill->isActioning(); };
    return std::ranges::any_of(skills, holdsTurns);
}

bool qoHero::hasSkillExecing() const { return curSkill && curSkill->isActioning(); }
bool qoHero::isExecSkill(EPassiveTriggerType trigger) const {
    return std::ranges::any_of(skills, [&](auto& skill) { return skill->runsAt(trigger) && skill->isActioning(); });
}

void qoHero::execPassiveSkill(EPassiveTriggerType trigger) {
    using enum EPassiveTriggerType;
    if (battle.start.script) return;
    if (is(State::Hunmi) && trigger != Revived && trigger != DeathAttack && !actsControlled()) return;
    for (auto& skill : skills)
        if (skill->runsAt(trigger)) skill->execSkill();
}

bool qoHero::execLootAttackSkill() {
    for (auto& skill : skills) {
        // The rate is asked last, so not for skills of another trigger nor for a hero in Hunmi.
        // The first skill that passes is the only one to run.
        if (skill->passiveTriggerType != EPassiveTriggerType::LootAttack || is(State::Hunmi) || !skill->checkTriggerRate()) continue;
        roundEnded = false;
        curSkill = skill.get();
        curSkill->execSkill();
        return true;
    }
    return false;
}
bool qoHero::lootAttackIsOver() const { return !hasSkillExecing(); }

void qoHero::updateRoundEndFlag() {
    // Without a curSkill roundEnded stays as it was set; only a skill that has finished turns it
    // to true here.
    if (!curSkill || curSkill->isActioning()) return;
    curSkill = nullptr;
    roundEnded = true;
}

void qoHero::clearHeroAddedProperty() {
    qteEval = EQTEEval::Bad;
    qteComboCount = 0;
    qteTarget = nullptr;
    lastQteLeftRound = -100;
    lastAttacker = zhongduAttacker = dianranAttacker = nullptr;
    for (int id : {1, 2, 3, 4, 5, 10, 11, 55, 34, 207, 204}) battle.buffs.removeBuff(*this, id);
    battle.buffs.removeHeroAllDebuff(*this);
    if (battle.isPvP()) battle.buffs.removeHeroAllBuff(*this);
}

bool qoHero::isQting() const { return !isDie() && qteTarget && lastQteLeftRound == battle.round.getCurRound(); }
