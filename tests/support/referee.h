// Watches a whole battle and notes every breach of the rules that hold in all of them:
//
//   Referee referee(wildBattle(7));
//   while (!referee.battle.isOver()) referee.step();
//   EXPECT_EQ(referee.breaches, "");
//
// It sees what a screen sees, and gives each hero one more passive skill, which does nothing but tell what happens to him.
#pragma once
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <utility>

class Referee : qoCombatView {
    struct Account {
        const qoHero* struckBy = nullptr;  // and not yet followed up
        bool bigSkill = false;             // paid for, and without effect so far
        Ref<Cast> lastCast;
        Time paidAt = 0;
        int turns = 0, roundOfTurn = 0;
        Ref<Buff> stun, servedStun;            // that he had before this step, and that has cost him a turn
        bool darkens = false, strays = false;  // strays: what he does began while he was charmed
        bool left = false;                     // the field, with his wave
    };
    std::map<const qoHero*, Account> accounts;  // before the battle, which tells of its heroes while it is made
public:
    explicit Referee(const CombatStart& start) : battle(start, this) {}

    void step() {
        for (; watched < battle.allHeros.size(); watched++) watch(*battle.allHeros[watched]);
        for (qoHero* hero : battle.getHeros()) lookAt(*hero);  // after the player's taps
        timeouts = battle.round.timeouts;
        battle.step();
        for (qoHero* hero : battle.getHeros()) {
            lookAt(*hero);
            checkPlace(*hero);
        }
    }

    qoCombat battle;
    std::string breaches;
    int followUps = 0, bigSkills = 0, stuns = 0;  // that it has seen through

private:
    struct Witness : qoBaseSkill {
        Referee* referee = nullptr;
        void suffered(const Hit& hit) override {
            if (hit.attacker.forceType == hero->forceType) referee->struckFriend(hit);
            if (!hit.skill.srcSkill->isQteRedo && !isRepeating(hit.attacker)) referee->accounts[hero].struckBy = &hit.attacker;
        }
        void action() override { referee->followUps += std::exchange(referee->accounts[hero].struckBy, nullptr) != nullptr; }
        void turnBegins(qoHero& whose) override {
            if (&whose == hero) referee->turnBegins(whose);
        }
        static bool isRepeating(const qoHero& hero) { return hero.curSkill && hero.curSkill->isQteRedo; }
    };

    void watch(qoHero& hero) {
        auto witness = std::make_unique<Witness>();
        witness->referee = this;
        witness->hero = &hero;
        witness->slot = 9;
        witness->aim.side = ESideType::Self;
        witness->alsoWhenDead = true;
        hero.skills.push_back(std::move(witness));
    }

    void note(const qoHero& hero, std::string_view what) {
        breaches += fmt::format("{:.2f} s, unit {}: {}\n", double(battle.now) / Second, hero.templateId, what);
    }

    // Allowed are a rule that names his own side, an answer at whoever struck, and what began while he was charmed.
    void struckFriend(const Hit& hit) {
        using enum EPassiveTriggerType;
        const qoBaseSkill& source = *hit.skill.srcSkill;
        bool answers = source.runsAt(Beattacked) || source.runsAt(DeathAttack);
        bool strays = hit.attacker.is(State::Meihuo) || accounts[&hit.attacker].strays;
        if (hit.skill.isDamageSkill() && !answers && !strays)
            note(hit.attacker, fmt::format("struck his friend {}", hit.target.templateId));
    }

    bool isStunned(const qoHero& hero) {  // and so answers nothing
        return (hero.is(State::Hunmi) || accounts[&hero].stun) && !hero.isDie();
    }

    // A turn that begins because time ran out doesn't wait for what is still under way.
    void turnBegins(const qoHero& whose) {
        for (qoHero* hero : battle.getHeros()) {
            Account& account = accounts[hero];
            if (account.struckBy && !isStunned(*hero) && timeouts == battle.round.timeouts)
                note(*hero, fmt::format("no follow-up for the blow of {}", std::exchange(account.struckBy, nullptr)->templateId));
        }
        Account& account = accounts[&whose];
        bool otherwiseHeld = whose.isDie() || whose.is(State::Buqu) || whose.is(State::ZuociSoul) || whose.is(State::Jiaoxie);
        if (whose.curSkill || otherwiseHeld) return;
        if (Buff* present = battle.buffs.getHeroBuff(whose, BUFF_TYPE_CONTROL_HUNMI)) account.stun = present;
        if (!account.stun) return;
        if (std::exchange(account.servedStun, account.stun).get() == account.stun.get()) note(whose, "one stun cost two turns");
        stuns++;
    }

    void lookAt(qoHero& hero) {
        Account& account = accounts[&hero];
        if (!battle.fighting() || isStunned(hero)) account.struckBy = nullptr;
        account.stun = battle.buffs.getHeroBuff(hero, BUFF_TYPE_CONTROL_HUNMI);
        account.strays = hero.is(State::Meihuo) || (account.strays && isBusy(hero));
        followBigSkill(hero, account);
        if (std::exchange(account.turns, hero.accumRoundCount) != hero.accumRoundCount &&
            std::exchange(account.roundOfTurn, battle.round.getAccumRound()) == battle.round.getAccumRound())
            note(hero, "a second turn in the round");
        checkShields(hero);
        if (hero.paused && (battle.isOver() || !isAnybodyHolding())) {
            note(hero, "left paused");
            hero.resume();
        }
        if (battle.isOver() && hero.isDie() && hero.state != HeroState_Die) note(hero, "left standing without HP");
    }

    bool isBusy(const qoHero& hero) const {
        return hero.cast || hero.isActing() || battle.effects.any([&](const Missile& missile) { return &missile.attacker == &hero; });
    }

    // Every use of a big skill is watched from its first cast, paid for by a tap, by the automatic mode or in his turn. It has
    // taken effect when a missile of it flies, or when the last of its steps has been played.
    void followBigSkill(qoHero& hero, Account& account) {
        bool plays = hero.cast && &hero.cast->use.source == hero.bigSkill;
        if (plays && account.lastCast.get() != hero.cast.get()) {
            if (!account.bigSkill) account.paidAt = battle.now;
            account.bigSkill = true;
            hero.cast->then([this, &account] { tookEffect(account); });
        }
        account.lastCast = hero.cast;
        bool late = battle.now - account.paidAt > 60_s;
        if (!account.bigSkill || (plays && !late)) return;
        if (!hero.isDie() && battle.fighting()) note(hero, late ? "his big skill never ends" : "his big skill was cut off");
        account.bigSkill = false;
    }
    void tookEffect(Account& account) { bigSkills += std::exchange(account.bigSkill, false); }
    void missile(const Missile& missile) override {
        if (missile.skill.srcSkill == missile.attacker.bigSkill) tookEffect(accounts[&missile.attacker]);
    }

    void stone(const Stone&, bool, Time) override {  // Caopi's missiles
        for (qoHero* hero : battle.getHeros())
            if (hero->energy.kind == Energy::Stones && hero->cast && &hero->cast->use.source == hero->bigSkill) tookEffect(accounts[hero]);
    }

    void checkPlace(const qoHero& hero) {
        bool idle = !hero.isDie() && !hero.isPlaying() && !hero.waitingCast && !hero.paused;
        if (idle && battle.fighting() && hero.position != hero.fixPosition) note(hero, "left away from his place");
    }

    void checkShields(qoHero& hero) {
        static constexpr std::pair<Shield, BuffId> pools[] = {
            {Shield::Physic, BUFF_TYPE_SHIELD_PHYSIC},
            {Shield::Magic, BUFF_TYPE_SHIELD_MAGIC},
            {Shield::PM, BUFF_TYPE_SHIELD_PHYSICMAGIC},
            {Shield::Sunquan, BUFF_TYPE_SHIELD_PHYSICMAGIC_SUNQUAN},
            {Shield::Xuhuang, BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG},
            {Shield::Daqiao, BUFF_TYPE_SHIELD_PHYSICMAGIC_DAQIAO},
            {Shield::Qidun, BUFF_TYPE_SHIELD_PHYSICMAGIC_QIDUN},
            {Shield::DongzhuoSP, BUFF_TYPE_SHIELD_PHYSICMAGIC_DONGZHUOSP},
        };
        for (auto [pool, buff] : pools) {
            if (hero.getShield(pool) == 0 || battle.buffs.heroHasBuff(hero, buff)) continue;
            note(hero, "a shield without a buff");
            hero.setShield(pool, 0);
        }
    }

    bool isAnybodyHolding() {
        bool weapon = battle.getLegend().isExecBigSkilling() || battle.getEnemyLegend().isExecBigSkilling();
        return weapon || std::ranges::any_of(battle.getHeros(), [this](qoHero* hero) { return accounts[hero].darkens; });
    }
    void screen(const qoHero& hero, bool) override { accounts[&hero].darkens = true; }
    void lift(const qoHero& hero) override { accounts[&hero].darkens = false; }
    void freed(const qoHero& hero) override { accounts[&hero].left = true; }
    void hpChanged(const qoHero& hero, double, bool, int, Time, Time) override {
        if (accounts[&hero].left) note(hero, "struck after his wave had left the field");
    }
    void qteRing(const qoHero* target) override {
        if (target && target->forceType == ForceType::Left) note(*target, "a quick-time event over one of the player's own");
    }

    size_t watched = 0;
    int timeouts = 0;  // before this step
};
