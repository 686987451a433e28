// One unit on the field. It lives until the battle is freed, so skills, buffs and steps may point at it.
#pragma once
#include "Powers.h"
#include "base/Ref.h"
#include "base/Value.h"
#include "clock.h"
#include "places.h"
#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <vector>

class Cast;
class Use;
class qoBaseSkill;
class qoCombat;
struct qoCombatPlayer;
struct qoHeroRecord;
struct UnitTraits;

struct Energy {                                           // the charges that a unit gathers and spends
    enum Kind { Charges, Stones, Baoli } kind = Charges;  // go stones; violence, which every blow that he takes adds to
    int count = 0, maxCount = 1000;
    bool visible = false;
    std::array<int, 5> stones{};  // Stones: their colours
    void addCount(int n = 1) { count = std::max(0, std::min(count + n, maxCount)); }
    void clearCount() {
        count = 0;
        stones = {};
    }
    void addStone(int colour) {
        if (count < int(stones.size())) stones[count++] = colour;
    }
    bool isFull() const { return count >= maxCount; }
    bool isBaojun() const { return visible && count >= 3; }  // the tyrant's gauge is past its half
};

struct Amount {
    double cur = 0, max = 0;
};

struct qoHero : Powers {
    qoHero(qoCombat& battle, qoCombatPlayer& player, const Value& entry, double factor);
    ~qoHero();
    qoHero(const qoHero&) = delete;

    // Who he is
    qoCombat& battle;
    qoCombatPlayer& player;  // his side
    const ForceType forceType;
    int templateId = 0, avatarId = 0, avatar = 0;  // avatar: the family that his looks belong to (parentAvatarId)
    const qoHeroRecord* heroRecord = nullptr;
    const UnitTraits* traits = nullptr;  // of his family
    std::string name;
    EHeroType heroType = EHeroType::Force;
    EAttackType attackType = EAttackType::Physic;
    ECountryType country = ECountryType::Qun;
    int level = 1, quality = 1, star = 1, awakeLevel = 0, fv = 0, vip = 0;
    bool isAwake() const { return awakeLevel > 0; }
    bool isStatue() const { return templateId == 601; }  // that sheds gold when it is struck
    bool isCountryWei() const { return country == ECountryType::Wei; }
    bool isCountryShu() const { return country == ECountryType::Shu; }
    bool isCountryWu() const { return country == ECountryType::Wu; }
    bool isCountryQun() const { return country == ECountryType::Qun; }
    bool isForceHero() const { return heroType == EHeroType::Force; }
    bool isIntelligenceHero() const { return heroType == EHeroType::Intelligence; }
    bool isTiliHero() const { return heroType == EHeroType::Tili; }

    // HP, MP, shields, gauges
    double force = 0, intelligence = 0, tili = 0;
    double curHp = 1, maxHp = 1, baseMaxHp = 1, buffMaxHpAdd = 0, bigBossInitHp = 1, curMp = 0, maxMp = 100;
    Time mpFullTime = 0;  // for so long his MP have been full
    double damageStat = 0, behitStat = 0, cureStat = 0;
    int killStat = 0;
    Energy energy;
    bool isDie() const { return curHp <= 0; }
    int getHpPercent() const;  // rounded up
    int getMpPercent() const;
    double getBigBossDamagePercent() const;
    void addHp(qoHero* source, double amount, bool violent = false, int bubbles = 1, Time delay = 0.1_s, Time interval = 0.2_s,
               double absorbed = 0);
    void loseHp(qoHero* to, double hp);  // by a reflection or a god weapon: whom it kills gets his follow-up, as after a blow
    void rise(double hp);                // by his own strength. addHp raises him so only while a skill of his death plays
    void addMp(double amount);
    void addBuffMaxHp(qoHero* source, double ratio);
    void reduceBuffMaxHp(double ratio);
    void addBuffMaxHpPoint(double points);  // without a number over him
    void reduceBuffMaxHpPoint(double points) { reduceBuffMaxHp(points / baseMaxHp); }
    void setShield(Shield kind, double amount) { shields[size_t(kind)] = {amount, amount}; }
    double getShield(Shield kind) const { return shields[size_t(kind)].cur; }
    double useDamageShield(double damage, EAttackType type);  // what is left of it
    Amount& store(Gauge kind) { return stores[size_t(kind)]; }
    int getMsPercent() const;  // the bars over his head: shields,
    int getZcPercent() const;  // what he gathers,
    int getDzPercent() const;  // and his blood shield

    // States and powers. What skills add by these lasts for the battle; what buffs add goes with them.
    bool is(State state) const { return states[size_t(state)]; }
    void setState(State state, bool on) {
        own.states[size_t(state)] = on;
        layBuffs();
    }
    bool isChaofeng() const { return chaofengSrc; }
    bool isControlled() const {
        return is(State::Chenmo) || is(State::Hunmi) || is(State::Meihuo) || is(State::Fengyin) || is(State::Jiaoxie);
    }
    void addPhysicAttack(double v) {
        own.physicAttack += v;
        layBuffs();
    }
    void addPhysicDefend(double v) {
        own.physicDefend += v;
        layBuffs();
    }
    void addMagicAttack(double v) {
        own.magicAttack += v;
        layBuffs();
    }
    void addMagicDefend(double v) {
        own.magicDefend += v;
        layBuffs();
    }
    void addHit(double v) {
        own.hit += v;
        layBuffs();
    }
    void addDodge(double v) {
        own.dodge += v;
        layBuffs();
    }
    void addViolent(double v) {
        own.violent += v;
        layBuffs();
    }
    void addTough(double v) {
        own.tough += v;
        layBuffs();
    }
    void addPierceDamage(double v) {
        own.pierceDamage += v;
        layBuffs();
    }
    void addBlock(double v) {
        own.block += v;
        layBuffs();
    }
    void addBuffRoundHp(double v) {
        own.buffRoundHpAdd += v;
        layBuffs();
    }
    void addExtraPhysicDamageRatio(double v) {
        own.extraPhysicDamageRatio += v;
        layBuffs();
    }
    void addExtraPhysicDamageAbs(double v) {
        own.extraPhysicDamageAbs += v;
        layBuffs();
    }
    void addExtraMagicDamageRatio(double v) {
        own.extraMagicDamageRatio += v;
        layBuffs();
    }
    void addExtraMagicDamageAbs(double v) {
        own.extraMagicDamageAbs += v;
        layBuffs();
    }
    void addExtraPhysicDamageDefendRatio(double v) {
        own.extraPhysicDamageDefendRatio *= 1 - v;
        layBuffs();
    }
    void addExtraPhysicDamageDefendAbs(double v) {
        own.extraPhysicDamageDefendAbs += v;
        layBuffs();
    }
    void addExtraMagicDamageDefendRatio(double v) {
        own.extraMagicDamageDefendRatio *= 1 - v;
        layBuffs();
    }
    void addExtraMagicDamageDefendAbs(double v) {
        own.extraMagicDamageDefendAbs += v;
        layBuffs();
    }
    void addExtraViolentPercent(double v) {
        own.extraViolentPercent += v;
        layBuffs();
    }
    void addExtraViolentAbs(double v) {
        own.extraViolentAbs += v;
        layBuffs();
    }
    void addPMReduceRate(double v) {
        own.pmReduceRate += v;
        layBuffs();
    }
    void addPMReduceRatio(double v) {
        own.pmReduceRatio += v;
        layBuffs();
    }
    void addPMReduce(double v) {
        own.pmReduceAbs += v;
        layBuffs();
    }
    void setNextRoundViolent() { nextMustViolent = true; }  // his next skill hits critically
    void layBuffs();                                        // after any change of own or of his buffs
    Powers base, own;                                       // as he came, and with what lasts
    qoBaseSkill* pmReduceSkill = nullptr;                   // whose name pops when that reduction helps him
    bool nextMustViolent = false;

    // Skills
    std::vector<std::unique_ptr<qoBaseSkill>> skills;  // by slot; those that he hasn't learnt are missing
    qoBaseSkill *curSkill = nullptr, *bigSkill = nullptr;
    std::vector<int> mySkillSequence;  // the slots of his turns
    int curSkillSequenceIndex = -1;
    qoBaseSkill* skill(int slot) const;
    int getSkillLevel(int slot) const { return skillLevels[slot]; }
    bool actsControlled() const;  // no control stops his passive skills
    Ref<Cast> cast, waitingCast;  // the steps that he plays, and those for the end of his big skill: see Use.h
    Use* bigUse() const;          // in which his big skill plays, paid for or as a link of a chain
    void playWaitingCast();
    void stopCasts();
    bool isActing() const;  // by any skill that the next turn has to wait for
    bool isPlaying() const { return cast.get() || moving > 0; }

    // Turns
    bool roundEnded = false;
    bool hadTurn = false;     // in this round; a big skill ends his round too, but is no turn
    int accumRoundCount = 0;  // his own turns so far, the lost ones too
    void clearRoundFlag() {
        curSkill = nullptr;
        roundEnded = hadTurn = false;
    }
    void roundBegin();
    void roundBeginQteNormal();
    bool hasSkillExecing() const;
    bool isExecBigSkilling() const { return bigUse(); }
    bool canExecBigSkill() const;
    bool checkAndExecBigSkill();
    bool checkAutoBigSkill();
    void execPassiveSkill(EPassiveTriggerType trigger);
    bool isExecSkill(EPassiveTriggerType trigger) const;  // one of that trigger is acting
    bool execLootAttackSkill();
    bool lootAttackIsOver() const;
    void clearHeroAddedProperty();  // the other side's next wave comes

    // Body and place
    HeroState state = HeroState_Invalid;
    bool isReadyFight = false, isRealDied = false, paused = false, hasBossHalo = false;
    int cell = 1;  // his formation index
    Point fixPosition, position;
    void setCurrState(HeroState state);
    bool isReviving() const { return state == HeroState_Revive; }
    void pause() { paused = true; }
    void resume() { paused = false; }
    void update();        // a step of the clock,
    void act(Time span);  // and so much of action
    Time getAnimDuration(std::string_view sequence) const;
    const char* getIdleWeakSequence() const;
    std::string showSequence = "show", reviveSequence = "idle";
    void moveTo(Point to, Time span);
    Point frontHeroPos() const;
    Point getBeattackPosition(const qoHero& attacker, int slot) const;
    void playBehitAnimation(int effectId, const qoBaseSkill* skill, bool shake = false);
    void playDodgeAnimation();
    Time getDiedDeltaTime() const;  // what his last skill waits while he falls

    // Bosses
    bool isBigBoss() const;
    bool isLevelBoss() const;
    bool isTrialBoss() const;
    bool isLegionBoss() const;
    bool isFriendBoss() const;
    bool isWorldBoss() const;
    bool isTimeForceBoss() const;
    bool isLegionWarBoss() const;

    // Driven back by a column. False: he can't and is stunned instead.
    bool execBitui(qoHero& source);

    // Who did what to him, and what only single rules read
    qoHero *lastAttacker = nullptr, *zhongduAttacker = nullptr, *dianranAttacker = nullptr;
    double zhongduAttack = 0, dianranAttack = 0, qinyinCureValue = 0;
    int liuchanShieldLevel = 0;
    bool chuisiKilled = false, huatuoAwakeYXOk = false, jituiLongyan = false;
    int recordExtraDodge = 0, recordExtraViolent = 0;

    // A quick-time event that he is in
    int lastQteLeftRound = -100, lastQteRightRound = -100, qteComboCount = 0;
    EQTEEval qteEval = EQTEEval::Bad;
    qoHero* qteTarget = nullptr;
    bool isQting() const;

private:
    friend class qoCombat;
    void changeHp(qoHero* source, double amount, bool violent, int bubbles, Time delay, Time interval, double absorbed);
    void newMyRound();
    bool execSequenceSkill();
    void updateRoundEndFlag();
    void comeHome();
    void diedEnd();
    void readTemplate(const Value& info);
    void readProperties(const Value& attrs, double factor);
    void loadSkill(const Value& levels);
    void transferDebuff(qoHero& target);

    std::array<Amount, size_t(Shield::Count)> shields{};
    std::array<Amount, size_t(Gauge::Count)> stores{};
    std::array<int, 5> skillLevels{};
    Time stateTime = 0, stateLength = 0, dieAccumTime = 0, enterDiedTime = 0, moving = 0;
    bool execDiedEnd = false;
};
