/*
 * Slots 0, 1 and 2 share one frame: begin clears the sums, the hits add up damage and note a kill,
 * and end passes both to the passives once the blows are over. Energy points are the state they
 * share: slot 0 moves them by one, slot 1 turns them over, and slot 2 turns them into MP. Slot 4
 * reads the mood for bonuses and healing, while slot 3 stores harm done to friends, which slot 1
 * adds to its blows and then clears.
 */
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>

// A ruler with two faces. Up to five points of violence make him a tyrant (from three on): he strikes his own people, and his
// side of Wu hits harder. With few of them he is mild, and his side suffers less.

constexpr int bloom = 2004;  // a healing light

struct SunhaoSkill : qoBaseSkill {  // slots 0, 1 and 2
    double damageValue = 0;
    bool killTargeted = false;
    SunhaoSkill() { maxTimeout = 7_s; }
    void onHit(qoHero&, const Hit& hit) override {
        damageValue += hit.damage;
        killTargeted = killTargeted || hit.killed;
    }
    void begin() {
        damageValue = 0;
        killTargeted = false;
    }
    // Defined below slots 3 and 4, since it calls into both and needs their full types.
    void end(Cast& cast);
};

struct qoSunhao_3 : qoBaseSkill {  // what he does to his friends feeds his big skill, and he may raise them again
    qoHero* fallen = nullptr;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        skillRecord.riseEffectId = 0;
    }
    void action() override {
        popupSkillBubble();
        hero->store(Gauge::SunhaoFriendDamage) = {0, 5 * hero->physicAttack};
    }
    void share(const Hit& hit, bool deals, double& ratio, double&) override {
        // The two bonuses mirror each other: with 2 points he gets 0.15 * 2 = 0.3 when he strikes
        // and 0.15 * 3 = 0.45 when he is struck.
        if ((deals ? &hit.attacker : &hit.target) == hero) ratio += 0.15 * (deals ? hero->energy.count : 5 - hero->energy.count);
    }
    void dealt(const Hit& hit) override {
        Amount& store = hero->store(Gauge::SunhaoFriendDamage);
        // Absorbed damage counts too, and all of it double: 80 dealt and 20 absorbed add 200, up
        // to the limit set in action.
        if (hit.target.forceType == hero->forceType) store.cur = std::min(store.cur + 2 * (hit.damage + hit.absorbed), store.max);
    }
    bool killFriend(qoBaseSkill& source, qoHero& target) {
        if (!target.isDie() || target.forceType != hero->forceType || hero->energy.isFull()) return false;
        fallen = &target;
        return playFor(source);
    }
    void play(Cast& cast) override {
        cast.start()
            .at(48_f)
            .then([this] {
                addHp(*fallen, hero->energy.count * (2 * hero->physicAttack + getDamageAbsBase()));
                createInstantEffect(*fallen, bloom);
            })
            .tail();
    }
};

struct qoSunhao_4 : qoBaseSkill {  // his side of Wu, by his mood
    int lastStatus = 0;
    void initMy() override {
        passiveTriggerType = InitShow;
        skillRecord.riseEffectId = 0;
    }
    void action() override { popupSkillBubble(); }
    void share(const Hit& hit, bool deals, double& ratio, double& abs) override {
        bool gives = !hero->isDie() && hero->energy.isBaojun() == deals && (deals ? hit.attacker : hit.target).isCountryWu();
        // A nonzero abs means that a bonus was already given for this hit.
        if (gives && abs == 0) {  // one Sunhao is enough
            ratio += 0.2;
            abs = getDamageAbsBase();
        }
    }
    void actionEx(Cast& cast) {
        int status = hero->energy.isBaojun() ? 2 : 1;
        // lastStatus starts at 0, which is neither mood, so the first call announces one; after
        // that a bubble needs a change of mood.
        if (std::exchange(lastStatus, status) == status) return;
        cast.start()
            .at(20_f)
            .sound("audio/sound/vo_male.mp3")
            .then([this] {
                for (qoHero* friendly : friends())
                    if (friendly->isCountryWu()) bubble(hero->energy.isBaojun() ? PhysicMagicDamageUp : PhysicMagicDefendUp, *friendly);
            })
            .tail();
    }
    void damage2Cure(double amount) {  // a tyrant lives on it; what he doesn't need goes to the weakest
        if (!hero->energy.isBaojun() || amount < 1) return;
        // Taken before addHp changes curHp: with 500 to give and 300 HP missing, 200 are left for
        // the weakest.
        double rest = amount - (hero->maxHp - hero->curHp);
        addHp(*hero, amount);
        createInstantEffect(*hero, bloom);
        Targets others = friends();
        std::erase_if(others, [this](qoHero* other) { return other == hero || !other->isCountryWu(); });
        if (rest <= 1 || others.empty()) return;
        qoHero& weakest = **std::ranges::min_element(others, {}, &qoHero::getHpPercent);
        addHp(weakest, rest);
        createInstantEffect(weakest, bloom);
    }
};

void SunhaoSkill::end(Cast& cast) {
    cast.hook<qoSunhao_4>().then([this, &target = cast.first()] {
        if (auto* mood = sibling<qoSunhao_4>()) mood->damage2Cure(damageValue);
        if (auto* mercy = sibling<qoSunhao_3>(); mercy && killTargeted && !isQteRedo) mercy->killFriend(*this, target);
    });
}

struct qoSunhao_0 : SunhaoSkill {
    void initMy() override {
        ratio = 1.5;
        hero->energy.visible = true;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        bool own = target.forceType == hero->forceType;
        hero->energy.addCount(own ? -1 : 1);
        // The point is counted first, so the hit that takes him from 2 to 3 points makes him a
        // tyrant and no longer adds the control.
        if (!own && sibling<qoSunhao_4>() && !hero->energy.isBaojun()) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        SunhaoSkill::onHit(target, hit);
    }
    void action() override {
        // The fewer points, the surer an enemy is struck: the rate is 1000 at none, 400 at three
        // and 0 at five, when he turns on a friend.
        if (isSucceedRate((5 - hero->energy.count) * 200)) aim = {Enemy, Random_1};
        else aim = {Self, Random_1_EXCLUDESELF};
        SunhaoSkill::action();
    }
    void play(Cast& cast) override {
        begin();
        end(cast.charge().start().at(43_f).hitAll().tail().back());
    }
};

struct qoSunhao_1 : SunhaoSkill {
    int mpCount = 0, violentCount = 0;
    void initMy() override {
        ratio = 2;
        damageSectionCount = 3;
    }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() + hero->store(Gauge::SunhaoFriendDamage).cur; }
    bool isViolent(const qoHero&) override { return violentCount-- > 0; }  // so many of his blows
    void play(Cast& cast) override {
        begin();
        int points = hero->energy.count;
        bool tyrant = hero->energy.isBaojun();
        // Three, four or five points give one, two or three violent blows; isViolent counts them
        // down.
        violentCount = tyrant ? points - 2 : 0;
        mpCount = tyrant ? 0 : 5 - points;
        // The points turn over before the blows land, so the old ones are kept above, and the
        // shares and healing of this cast follow the new mood.
        hero->energy.addCount(tyrant ? -points : 5);
        cast.screen().charge().start().at(46_f).lift().hitsAt({46_f, 59_f, 86_f}).tail().back().then([this] {
            hero->store(Gauge::SunhaoFriendDamage).cur = 0;
            if (mpCount > 0) giveMp(*hero, 15 * mpCount);
        });
        end(cast);
    }
};

struct qoSunhao_2 : SunhaoSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 2;
    }
    void shiftMp(const Targets& targets) {
        int points = hero->energy.count;
        bool tyrant = hero->energy.isBaojun();
        // A tyrant with 4 points takes 60 MP from each target, but not if no damage was done; with
        // 1 point he gives each friend 60. This has to run after hitAll, which fills damageValue.
        if (!tyrant || damageValue > 0)
            for (qoHero* other : tyrant ? targets : friends()) giveMp(*other, 15 * (tyrant ? -points : 5 - points));
    }
    void play(Cast& cast) override {
        begin();
        end(cast.charge().start().at(42_f).hitAll().at(55_f).then([this, targets = cast.targets()] { shiftMp(targets); }).tail().back());
    }
};

static Unit<qoSunhao_0, qoSunhao_1, qoSunhao_2, qoSunhao_3, qoSunhao_4> sunhao{
    3101, {.gauge = Energy::Baoli, .charges = 5, .stops = {205, 205, 150}}};
