// A skill of one hero. Most are a few values, and what a hit does besides its damage; the others write their cast as steps.
// How to write one: units/README.md.
#pragma once
#include "Cast.h"
#include "Use.h"
#include "qoCombat.h"
#include "rules/hero/qoHeroSkillTable.h"

struct SkillWords : BuffWords {  // skills say Random_1 or Hunmi; nobody else has to live with such names
    struct SelfWord {            // both a side and a target: aim = {Self, Self}
        constexpr operator ESideType() const { return ESideType::Self; }
        constexpr operator ETargetType() const { return ETargetType::Self; }
    };
    static constexpr SelfWord Self{};
    using ESideType::Enemy;
    using ETargetType::Default, ETargetType::Random_1, ETargetType::Random_2, ETargetType::Random_3, ETargetType::Random_5,
        ETargetType::Random_1_Died, ETargetType::Random_1_EXCLUDESELF, ETargetType::RandomRow, ETargetType::Condition_MinHpPercent,
        ETargetType::Condition_MaxHp, ETargetType::Condition_MinMp, ETargetType::Condition_MaxMp, ETargetType::Condition_MaxForce,
        ETargetType::Condition_MinIntelligence, ETargetType::Condition_MaxIntelligence, ETargetType::Condition_MaxPhyAttack,
        ETargetType::Condition_MinPhyDefend, ETargetType::Condition_MinMagicDefend;
    using enum ESubTargetType;
    using enum EPassiveTriggerType;
    using enum State;
    using ECombatBubble::MpUp, ECombatBubble::MpDown, ECombatBubble::JianMian, ECombatBubble::JianMianPhysic, ECombatBubble::FanTan,
        ECombatBubble::XiShou, ECombatBubble::ViolentUp, ECombatBubble::MaxHpUp, ECombatBubble::PhysicDefendUp,
        ECombatBubble::PhysicDefendDown, ECombatBubble::MagicDefendUp, ECombatBubble::MagicDefendDown, ECombatBubble::PhysicMagicDefendUp,
        ECombatBubble::PhysicMagicDefendDown, ECombatBubble::PhysicDamageUp, ECombatBubble::MagicDamageUp,
        ECombatBubble::PhysicMagicDamageUp, ECombatBubble::PhysicMagicDamageDown;
    using EPathType::Bezier;
};

class qoBaseSkill : public SkillWords {
public:
    struct Aim {
        ESideType side = Enemy;
        ETargetType target = Default;
        ESubTargetType area = All;
    };
    enum Form { Place, Magic, Melee, Missile, Death };  // Magic shows its effect on the targets before it hits them

    // What a unit's file says of it
    virtual ~qoBaseSkill() = default;
    virtual void initMy() {}
    virtual void play(Cast& cast);                         // the steps of a use that has its targets; by itself those of its form
    virtual void action() { playFor(*this); }              // one use, in his turn or set off by its trigger
    virtual bool playFor(qoBaseSkill& source);             // as a part of that skill's turn: choose targets, play. False: nobody to hit
    virtual void onHit(qoHero& /*target*/, const Hit&) {}  // after a blow that did damage; of a missile 0.4 s after it landed
    virtual void hited(const Hit& hit);                    // a missile's call, also when it did nothing: ends the turn, then onHit
    virtual double getDamageRatio(const qoHero& /*target*/) const { return ratio; }
    virtual double getDamageAbs(const qoHero& /*target*/) const { return getDamageAbsBase(); }
    virtual bool isViolent(const qoHero& /*target*/) { return false; }            // a certain critical hit
    virtual bool isMustViolent(const qoHero& /*target*/) { return mustViolent; }  // that can't be dodged either
    virtual bool noViolent(const qoHero& /*target*/) { return false; }
    virtual bool canClearImmuneShield(const qoHero& /*target*/) { return false; }
    virtual bool checkTriggerRate() { return true; }  // of a LootAttack: strike now?

    // What the battle asks the skills of a hero, whatever their trigger
    virtual double reduce(double damage, const Hit&) { return damage; }      // of a blow that he takes, at reduceStep
    virtual double strengthen(double damage, const Hit&) { return damage; }  // of a blow of his, after the shields
    // of a blow that a hero of his side deals or takes
    virtual void share(const Hit&, bool /*deals*/, double& /*ratio*/, double& /*abs*/) {}
    virtual void suffered(const Hit&) {}  // he is about to lose the damage: reflections
    virtual void dealt(const Hit&) {}     // he did damage, by any of his skills
    virtual void hpChanged() {}
    virtual bool noticesInVoid(const qoBaseSkill& /*blow*/) { return false; }  // true: it counts as a hit, though nothing hurts him
    virtual bool friendViolent() { return false; }                             // a hero of his side hit critically; true: that is enough
    virtual void turnBegins(qoHero& /*whose*/) {}                              // of any hero
    virtual bool actionDead() { return false; }                                // between turns, while he lies dead: true when it acted

    // Its values
    Form form = Place;
    Aim aim;
    double ratio = 1;
    Time hitFrame = 0, riseEffectDelayTime = 0;
    Time attackHitDelayTime = -1;  // 5/30 s for Magic, but for big skills; else 0
    Time skillDurationTime = 0;    // its animation's length, unless it says otherwise
    Time numberDelay = 0.1_s;      // from a blow to the number of its damage
    int damageSectionCount = 1;    // blows over which the damage of one use is split
    int landings = 1;              // missiles that land before the turn ends
    std::string sequenceName;
    EPassiveTriggerType passiveTriggerType = Unknown;
    Time maxTimeout = 5_s;
    EPathType missilePathType = EPathType::Line;
    qoHeroSkillRecord skillRecord;             // its row: a copy, which it may change
    DamageStep reduceStep = DamageStep::None;  // where the damage formula asks reduce()
    bool alsoWhenDead = false;                 // a Beattacked skill that runs as DeathAttack too
    bool actsControlled = false;               // no control stops his passive skills, nor can he be immune to it
    bool keepsPower = false;                   // his death keeps MP and charges
    bool creditsQinyin = false;                // heals by a melody are his side's work

    // Of the present use
    int slot = 0;
    bool isQteRedo = false, mustViolent = false;
    int thisRoundHitCount = 0, landed = 0;
    Use use{*this};                // that it began itself;
    qoBaseSkill* srcSkill = this;  // whose it plays in: its own, or that of the sibling that chained it
    Targets hurtList;              // whom its strike() has done damage, each once

    // For the battle
    void execSkill(bool redo = false);
    bool isActioning() const { return use.isActioning(); }
    void immediatelyEnd();
    void enterIdle(bool followUp = true);
    void checkHitedTargetPassiveSkill();  // see FollowUps.h; a quick-time repeat has none
    void addHitedTarget(qoHero& target);
    ESideType getSideType() const { return getSideType(aim); }  // a charmed hero's is the other one
    ESideType getSideType(const Aim& aim) const;
    bool isDamageSkill() const { return aim.side == Enemy; }
    bool runsAt(EPassiveTriggerType trigger) const;
    int getLevel() const { return hero->getSkillLevel(slot); }
    double getDamageAbsBase() const { return skillRecord.value(getLevel()); }

    // Casts. Without a target there is none (nullptr) and the turn of srcSkill is over.
    Cast* cast() { return cast(selectTarget(), *this); }
    Cast* cast(Targets targets, qoBaseSkill& source);  // as a part of that skill's turn
    bool endUse() { return srcSkill->use.end(); }      // of a cast that holds; false: something had ended it before
    Targets selectTarget() const { return selectTarget(aim); }
    Targets selectTarget(Aim aim) const;
    Targets selectUncharmed(Aim aim) const;                       // of these sides, whomever he fights for now
    static Targets around(qoHero& primary, ESubTargetType area);  // the living ones of his row or column, or next to him; and himself
    static Targets weakest(Targets from, size_t count);           // those with the lowest HP percentages

    // Siblings: nothing while they aren't learnt
    template <class Skill> Skill* sibling() const;
    template <class Skill> bool chain() {  // it goes on with this turn, in place of what is left of the present cast
        auto* next = sibling<Skill>();
        return next && next->playFor(*srcSkill);
    }

    // What skills do
    qoCombat& battle() const { return hero->battle; }
    Targets friends() const;  // the living ones of his side, himself too
    Targets enemies() const;
    static int count(const Targets& heros, State state);  // how many of them are in it: count(enemies(), Zuzhou)
    bool isSucceedRate(double perMille) const { return battle().chance.isSucceedRate(perMille); }
    Hit calcDamage(qoHero& target, double fixedDamage = -1) { return battle().calcDamage(*hero, target, *this, fixedDamage); }
    Hit strike(qoHero& target, double fixedDamage = -1);  // a blow: damage, how he takes it, onHit()
    double calcCure(qoHero& target);                      // by his attack, ratio and absolute value
    void cure(qoHero& target) {
        calcCure(target);
        createCureEffect(target);
    }
    void addHp(qoHero& target, double amount) { target.addHp(hero, amount); }
    void heal(qoHero& target, double amount) {
        addHp(target, amount);
        createCureEffect(target);
    }
    void giveMp(qoHero& target, double mp);                                           // with its bubble
    void shoot(Point to, Function<void()> landed = {}, Function<void()> ended = {});  // to a place: when it lands, and 0.4 s later
    void popupSkillBubble(Time delay = 0);
    void popupStringBubble(std::string_view text);  // the same with another text
    void bubble(ECombatBubble kind, const qoHero& over, Time delay = 0);
    void createInstantEffect(const qoHero& on, int effectId, Time delay = 0);
    void createCureEffect(const qoHero& on);
    void createBombEffect(ForceType side, Point place, int effectId);
    void setEffects(int rise, int fly, int hit, int target);  // where one skill looks now so, now so
    void playSound(const char* path);
private:
    Targets select(Aim aim, ESideType side) const;
};

template <class Skill> Skill* qoBaseSkill::sibling() const {
    for (auto& skill : hero->skills)
        if (auto* found = dynamic_cast<Skill*>(skill.get())) return found;
    return nullptr;
}

template <class Skill, class... More> Cast& Cast::hook(More&&... more) {
    for (auto& other : hero.skills)
        if (auto* found = dynamic_cast<Skill*>(other.get())) {
            Ref<Strike> own = strike;
            as(*found, {&hero});
            found->actionEx(*this, std::forward<More>(more)...);
            strike = own;
            break;
        }
    return *this;
}

// What the battle asks of a unit besides its skills. It goes by the looks: a boss who bears them shares it.
struct UnitTraits {
    Energy::Kind gauge = Energy::Charges;
    int charges = 1000;              // that fill it
    std::array<int, 5> stops{};      // how much further before its target it stops, by slot
    bool fliesInto = false;          // it stops at its target itself
    double violent = 1, damage = 1;  // factors of its chance of a critical hit, and of its damage
    bool fallsAtOnce = false;        // the others stand for a moment more
};

// The skills of every unit that the battle knows, by their slots. A skill's id is the unit's, then the slot.
//
//   static Unit<qoCaoren_0, qoCaoren_1> caoren{1016, {.stops = {5}}};
class AnyUnit {
public:
    static std::unique_ptr<qoBaseSkill> create(qoHero& hero, int skillId);
    static bool isSkillExist(int skillId) { return find(skillId / 10, 0, skillId % 10); }
    static const UnitTraits& traitsOf(int avatar);
protected:
    using Create = qoBaseSkill* (*)();
    AnyUnit(int id, const UnitTraits& traits, std::vector<int> avatars, std::initializer_list<Create> slots)
        : id(id), traits(traits), avatars(std::move(avatars)), slots(slots), next(first) {
        first = this;
    }
private:
    static const AnyUnit* find(int id, int avatarId, int slot);
    static AnyUnit* first;
    int id;
    UnitTraits traits;
    std::vector<int> avatars;  // a variant for these looks alone
    std::vector<Create> slots;
    AnyUnit* next;
};

template <class... Skills> struct Unit : AnyUnit {
    explicit Unit(int id, const UnitTraits& traits = {}, std::vector<int> avatars = {})
        : AnyUnit(id, traits, std::move(avatars), {[]() -> qoBaseSkill* { return new Skills; }...}) {}
};
