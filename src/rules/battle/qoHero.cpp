// Who a hero is, and what he has: properties, HP, MP, shields, states.
#include "base/log.h"
#include "qoBaseSkill.h"
#include "rules/hero/attributes.h"
#include "rules/hero/qoAvatarTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>

// The order of the calls matters: readTemplate sets heroRecord, which the two later calls read,
// and hasBossHalo must stand before readProperties, because the boss factors ask for it. A factor
// of 0 or less counts as 1, as the properties are divided by it.
qoHero::qoHero(qoCombat& battle, qoCombatPlayer& player, const Value& entry, double factor)
    : battle(battle), player(player), forceType(player.forceType) {
    Value info = entry["HeroBaseInfo"];
    level = std::clamp(info["Level"].num(), 1, 200);
    quality = std::max(info["Quality"].num(), 1);
    star = std::max(info["Star"].num(), 1);
    awakeLevel = info["AwakeLevel"].num();
    cell = info["Index"].num();
    fixPosition = position = getCombatHeroPos(forceType, cell);
    readTemplate(info);
    hasBossHalo = isBigBoss() || info["Boss"].num() == 1;
    readProperties(entry["HeroAttr"], factor > 0 ? factor : 1);
    loadSkill(entry["SkillList"]);
}
qoHero::~qoHero() = default;

// An entry without a positive AvatarId gets the looks of the template. Traits and gauge go by the
// family of the looks, not by the template, so avatar must be known first.
void qoHero::readTemplate(const Value& info) {
    templateId = info["TemplateId"].num();
    heroRecord = &qoHeroTable[templateId];
    avatarId = info["AvatarId"].num() > 0 ? info["AvatarId"].num() : heroRecord->avatarId;
    avatar = qoAvatarTable[avatarId].parentAvatarId;
    name = heroRecord->name;
    heroType = heroRecord->heroType;
    attackType = heroRecord->attackType;
    country = heroRecord->country;
    traits = &AnyUnit::traitsOf(avatar);
    energy.kind = traits->gauge;
    energy.maxCount = traits->charges;
}

// What the HP of the properties are multiplied by. The first match counts, so a statue gets 100 in
// whatever battle it stands. A friend boss of degree 2 shrinks with his level: at level 90 it is
// 200 * 100^-0.3, about 50.
static double bossHpFactor(const qoHero& hero) {
    const CombatStart& start = hero.battle.start;
    if (hero.isStatue()) return 100;
    if (hero.isLevelBoss() || hero.isTrialBoss()) return 5;
    if (hero.isLegionBoss()) return 720;
    if (hero.isFriendBoss()) return start.bossDegree == 1 ? 40 : start.bossDegree == 2 ? 200 * std::pow(hero.level + 10, -0.3) : 1;
    if (hero.isWorldBoss()) return 4000;
    if (hero.isTimeForceBoss()) return 20;
    if (hero.isLegionWarBoss()) return hero.avatar == 901 ? 40 : hero.avatar == 902 ? 100 : hero.avatar == 903 ? 30 : 1;
    return 1;
}

// What a boss starts with as extra damage ratio, physical and magic alike. Statues and legion war
// bosses have no case here and get 0.
static double bossDamageRatio(const qoHero& hero) {
    if (hero.isLevelBoss() || hero.isTrialBoss()) return 0.5;
    if (hero.isLegionBoss()) return 1.5;
    if (hero.isFriendBoss()) return 0.5;
    return hero.isWorldBoss() ? 2 : hero.isTimeForceBoss() ? 0.5 : 0;
}

// Of a battle that no server has a part in: from the template alone.
static HeroAttributes localProperties(const qoHeroRecord& hero, int level) {
    // Growth counts from level 2 on: at level 1 a hero has just his base values.
    double force = hero.forceBase + hero.forceGrowth * (level - 1);
    double intelligence = hero.intelligenceBase + hero.intelligenceGrowth * (level - 1);
    double tili = hero.tiliBase + hero.tiliGrowth * (level - 1);
    HeroAttributes values{};
    values[EAttrType::Force] = force;
    values[EAttrType::Intelligence] = intelligence;
    values[EAttrType::Tili] = tili;
    values[EAttrType::HP] = hero.hpBase + 10 * tili;
    values[EAttrType::PhysicAttack] = hero.physicAttackBase + 2 * force + tili;
    values[EAttrType::PhysicDefend] = hero.physicDefendBase + force + tili;
    values[EAttrType::MagicAttack] = hero.magicAttackBase + 2 * intelligence;
    values[EAttrType::MagicDefend] = hero.magicDefendBase + intelligence;
    values[EAttrType::Hit] = 950 + hero.hitBase;
    values[EAttrType::Dodge] = hero.dodgeBase;
    values[EAttrType::Violent] = 50 + hero.violentBase;
    values[EAttrType::Tough] = hero.toughBase;
    values[EAttrType::PierceDamage] = hero.pierceDamageBase;
    values[EAttrType::Block] = hero.blockBase;
    return values;
}

// Starts from zeros, or from made-up values in a scripted battle or a local test without
// attributes. Then the entry's own attributes overwrite these one by one, in a scripted battle
// too.
void qoHero::readProperties(const Value& attrs, double factor) {
    HeroAttributes values{};
    if (battle.start.script) {
        values = localProperties(*heroRecord, level);
        for (int type : {EAttrType::Force, EAttrType::Intelligence, EAttrType::Tili}) values[type] = 1;
        for (int type : {EAttrType::PhysicAttack, EAttrType::PhysicDefend, EAttrType::MagicAttack, EAttrType::MagicDefend})
            values[type] = 10000;
        values[EAttrType::HP] = templateId > 1000 ? 50000 : 10000;
    } else if (battle.start.type == COMBAT_TYPE_LOCALTEST && !attrs.size()) values = localProperties(*heroRecord, level);
    // Each attribute is a list of type, kind of addition and value; unknown types are skipped, and
    // a repeated type keeps its last value. Fixed ones are rounded to the nearest, the others up:
    // 1234 with factor 10 is 123.4, which gives 123 if Fixed and 124 if not.
    for (Value attr : attrs) {
        int type = attr[0].num();
        double value = attr[2].real() / factor;
        if (type >= 1 && type <= EAttrType::MaxNum)
            values[type] = std::ceil(attr[1].num() == EAttrAdditionType::Fixed ? std::floor(value + 0.5) : value);
    }
    force = values[EAttrType::Force];
    intelligence = values[EAttrType::Intelligence];
    tili = values[EAttrType::Tili];
    own.physicAttack = values[EAttrType::PhysicAttack];
    own.physicDefend = values[EAttrType::PhysicDefend];
    own.magicAttack = values[EAttrType::MagicAttack];
    own.magicDefend = values[EAttrType::MagicDefend];
    own.hit = values[EAttrType::Hit];
    own.dodge = values[EAttrType::Dodge];
    own.violent = values[EAttrType::Violent];
    own.tough = values[EAttrType::Tough];
    own.pierceDamage = values[EAttrType::PierceDamage];
    own.block = values[EAttrType::Block];
    // Taken before the boss ratio goes into own, so base doesn't hold that ratio.
    base = own;
    own.extraPhysicDamageRatio = own.extraMagicDamageRatio = bossDamageRatio(*this);

    // Doubled between players, and at least 1, so that nobody enters the field dead and the
    // percentages never divide by 0.
    maxHp = baseMaxHp = curHp = std::max(values[EAttrType::HP] * bossHpFactor(*this) * (battle.isPvP() ? 2 : 1), 1.0);
    // A big boss may come in already wounded. At 0 percent he still has 1 HP. bigBossInitHp below
    // remembers this start, so that only the damage of this battle is reported.
    if (isBigBoss()) curHp = std::clamp(maxHp * battle.start.bossHpPercent / 100, 1.0, maxHp);
    bigBossInitHp = curHp;
    curMp = battle.start.type == COMBAT_TYPE_LOCALTEST ? 0 : battle.isPvP() ? 20 : forceType == ForceType::Left ? 70 : 0;
    store(Gauge::Xuebao).max = maxHp;
    // Has to follow the last change of own: it makes the live powers equal to it without going
    // through layBuffs.
    static_cast<Powers&>(*this) = own;
}

// Without a skill list every skill of the template has level 1; with one, the level is looked up
// by skill id, not by position.
void qoHero::loadSkill(const Value& levels) {
    for (int slot = 0; slot < int(skillLevels.size()); slot++)
        skillLevels[slot] =
            heroRecord->skillId[slot] <= 0 ? 0
            : levels                       ? levels.find("SkillId", heroRecord->skillId[slot])["Level"].num()
                                           : 1;
    for (int slot : heroRecord->skillSequence)
        if (slot >= 0 && slot < 5 && skillLevels[slot] > 0) mySkillSequence.push_back(slot);
    // Slots 0 and 1 are made even at level 0, the others only if learnt, and a scripted battle
    // stops after slot 2. An id that create doesn't know is logged and left out. So an index into
    // skills is not a slot.
    for (int slot = 0; slot < int(skillLevels.size()); slot++) {
        if (heroRecord->skillId[slot] <= 0 || (slot >= 2 && skillLevels[slot] <= 0) || (slot >= 3 && battle.start.script)) continue;
        if (auto skill = AnyUnit::create(*this, heroRecord->skillId[slot])) skills.push_back(std::move(skill));
        else echoInfo(fmt::format("------------------ invalid skillId = {}", heroRecord->skillId[slot]));
    }
    // Looked up after the loop, when skills is complete. It is null if slot 1 has no skill.
    bigSkill = skill(1);
}

// Searches by slot, since skills has gaps; null if that slot is missing.
qoBaseSkill* qoHero::skill(int slot) const {
    for (auto& skill : skills)
        if (skill->slot == slot) return skill.get();
    return nullptr;
}

bool qoHero::actsControlled() const {
    return std::ranges::any_of(skills, [](auto& skill) { return skill->actsControlled; });
}

// Rebuilds the live powers from own each time, so calling it again never adds a buff twice. For
// the same reason a value written straight into the live powers is lost at the next call: lasting
// changes belong in own.
void qoHero::layBuffs() {
    Powers& now = *this;
    now = own;
    battle.buffs.lay(*this, now);
    // The floor comes after all buffs are laid, and only the live values are cut. If own.hit is
    // -30, hit is 0 here, but a later addHit(50) leads to 20, not 50.
    for (double Powers::*property : {&Powers::physicAttack, &Powers::physicDefend, &Powers::magicAttack, &Powers::magicDefend, &Powers::hit,
                                     &Powers::dodge, &Powers::violent, &Powers::tough, &Powers::pierceDamage})
        now.*property = std::max(now.*property, 0.0);
    // The floor is the block he came with, not 0: with 20 in base and 15 in own he still has 20.
    now.block = std::max(now.block, base.block);  // what is added to it never falls below nothing
    // Comes last, so that it compares the attacks with buffs and floors applied: 800 and 1200 both
    // become 1200.
    if (is(State::Longyan)) now.physicAttack = now.magicAttack = std::max(now.physicAttack, now.magicAttack);
}

// Rounded up so that 0 means dead: 1 HP of 10000 still shows 1.
int qoHero::getHpPercent() const { return std::min(int(std::ceil(curHp * 100 / maxHp)), 100); }
int qoHero::getMpPercent() const { return std::min(int(std::ceil(curMp * 100 / maxMp)), 100); }
// The loss since the start of this battle as a share of full HP, to three decimals. With 1000000
// at full, 600000 at the start and 487654 left, 11.2346 becomes 11.235.
double qoHero::getBigBossDamagePercent() const {
    return std::clamp(std::floor((bigBossInitHp - curHp) / maxHp * 100 * 1000 + 0.5) / 1000, 0.0, 100.0);
}

// Keeps small amounts from vanishing: 0.2 becomes 1 and -0.2 becomes -1, while 0 stays 0.
static double awayFromZero(double amount) { return amount > 0 ? std::ceil(amount) : std::floor(amount); }

// A positive amount heals, a negative one hurts. The guard stops only his own healing once he is
// dead; healing from another source passes and revives him.
void qoHero::addHp(qoHero* source, double amount, bool violent, int bubbles, Time delay, Time interval, double absorbed) {
    // Killed in the middle of his attack, he isn't raised by what it would have healed.
    if (amount > 0 && source == this && isDie() && !isExecSkill(EPassiveTriggerType::DeathAttack)) return;
    changeHp(source, amount, violent, bubbles, delay, interval, absorbed);
}

// Takes hp as a positive number. Whether he lived is noted first, so that a loss dealt to a dead
// hero books no second follow-up. Without a killer he counts as his own.
void qoHero::loseHp(qoHero* to, double hp) {
    bool lived = !isDie();
    addHp(to, -hp);
    if (lived && isDie()) battle.followUps.book(to ? *to : *this, *this);
}

void qoHero::rise(double hp) { changeHp(this, hp, false, 1, 0.1_s, 0.2_s, 0); }

// All changes of HP by healing or damage end here. The amount is first weakened or capped, then
// rounded, then counted, and only then applied, so the statistics show what is left after the
// reductions.
void qoHero::changeHp(qoHero* source, double amount, bool violent, int bubbles, Time delay, Time interval, double absorbed) {
    bool heals = amount > 0, soul = is(State::ZuociSoul);
    if (amount == 0 || (!heals && (is(State::ZhangchunhuaDark) || is(State::Yikong)))) return;
    // The reductions of healing multiply: with this state and one of the two burning states below,
    // 100 becomes 70 and then 35. Both burning states together still halve it only once.
    if (heals && is(State::Zhongshang)) amount *= 0.7;
    // Must come before curHp changes, as isDie reads it.
    if (heals && isDie()) setCurrState(HeroState_Revive);
    // One blow takes at most 5 percent of a big boss's full HP: with 100000, a loss of 8000 is cut
    // to 5000. It is max and not min because losses are negative.
    if (!heals && isBigBoss() && !isFriendBoss()) amount = std::max(amount, -0.05 * maxHp);
    if (heals && (is(State::Dianran) || is(State::Zhuoshao))) amount /= 2;
    amount = awayFromZero(amount);
    if (source && heals) source->cureStat += amount;
    // Counted before the clamp to the HP he has left: 500 dealt to a hero with 200 adds 500.
    // Damage from his own side isn't counted for the source, but behitStat takes it.
    if (source && !heals && source->forceType != forceType) source->damageStat -= amount;  // what modes with a boss report
    if (!heals) behitStat -= amount;

    // As a soul he loses no HP: the loss fills a gauge up to its max instead. Healing still goes
    // to his HP.
    if (heals || !soul) {
        int before = getHpPercent();
        curHp = std::clamp(curHp + amount, 0.0, maxHp);
        if (!heals && is(State::SunjianDiyun)) {
            Amount& gathered = store(Gauge::SunjianDamage);
            // Half of the blow is gathered, with the part that his shields took: a loss of 300
            // with 100 absorbed adds 200.
            gathered.cur = std::min(gathered.cur + (absorbed - amount) / 2, gathered.max);
        }
        // The skills hear of it when curHp is already new, and before death empties his MP.
        for (auto& skill : skills) skill->hpChanged();
        if (isDie()) {
            if (std::ranges::none_of(skills, [](auto& skill) { return skill->keepsPower; })) curMp = 0;
            // Set once he dies from 40 percent or more by a single loss, and never taken back
            // here.
            huatuoAwakeYXOk = huatuoAwakeYXOk || before >= 40;
        }
    } else {
        Amount& gathered = store(Gauge::ZuociDamage);
        gathered.cur = std::min(gathered.cur - amount, gathered.max);
    }
    // The number shown includes what was absorbed: -300 with 100 absorbed shows -400. With 0
    // bubbles the view isn't told at all.
    if (bubbles > 0) battle.view->hpChanged(*this, heals ? amount : std::floor(amount - absorbed), violent, bubbles, delay, interval);
}

// The dead and those in Yikong neither gain nor lose MP; the other two states stop only gains.
void qoHero::addMp(double amount) {
    if (isDie() || is(State::Yikong) || (amount > 0 && (is(State::Canfei) || is(State::ZuociSoul)))) return;
    curMp = std::clamp(curMp + awayFromZero(amount), 0.0, maxMp);
}

// Ratios add up and always refer to baseMaxHp: 0.2 and then 0.3 on 1000 give 1500, not 1560. The
// gain in full HP is also healed through addHp, so states that weaken healing shrink it and it
// counts as the source's cure.
void qoHero::addBuffMaxHp(qoHero* source, double ratio) {
    if (ratio < 0) return echoInfo(fmt::format("warning: invalid addBuffMaxHp param: {}", ratio));
    double before = maxHp;
    buffMaxHpAdd += ratio;
    maxHp = std::max(baseMaxHp * (1 + buffMaxHpAdd), 1.0);
    if (!isDie()) addHp(source, maxHp - before);
}

void qoHero::addBuffMaxHpPoint(double points) {
    constexpr int NoBubbles = 0;
    double before = maxHp;
    // Kept as a ratio, so that reduceBuffMaxHpPoint can take the same points back: 500 on a base
    // of 2000 is 0.25.
    buffMaxHpAdd += points / baseMaxHp;
    maxHp = std::max(baseMaxHp * (1 + buffMaxHpAdd), 1.0);
    if (!isDie()) addHp(nullptr, maxHp - before, false, NoBubbles);
}

// Takes only the HP above the new maximum. If 1500 falls to 1000, a hero with 1400 drops to 1000
// and one with 800 keeps them. It never kills.
void qoHero::reduceBuffMaxHp(double ratio) {
    if (ratio < 0) return echoInfo(fmt::format("warning: invalid reduceBuffMaxHp param: {}", ratio));
    buffMaxHpAdd -= ratio;
    maxHp = std::max(baseMaxHp * (1 + buffMaxHpAdd), 1.0);
    if (!isDie()) curHp = std::clamp(curHp, 1.0, maxHp);  // the dead stay dead
}

// Goes through the shields in the order of the enum, leaving out the one against the other type of
// damage. Each takes what it can: 500 against a shield of 200 passes 300 on. The max stays, so the
// bar sinks.
double qoHero::useDamageShield(double damage, EAttackType type) {
    for (size_t kind = 0; kind < shields.size(); kind++) {
        if (kind == size_t(type == EAttackType::Physic ? Shield::Magic : Shield::Physic)) continue;
        double taken = std::clamp(damage, 0.0, std::max(shields[kind].cur, 0.0));  // reductions may have left less than nothing
        shields[kind].cur -= taken;
        damage -= taken;
    }
    return damage;
}

// The check of max keeps a gauge that was never set from dividing by 0; it counts as empty.
static int percent(const Amount& amount) { return amount.max > 0 ? std::min(int(std::ceil(amount.cur * 100 / amount.max)), 100) : 0; }

// All shields share one bar: 300 of 1000 and 0 of 500 make 20 percent.
int qoHero::getMsPercent() const {
    Amount sum;
    for (auto& shield : shields) {
        sum.cur += shield.cur;
        sum.max += shield.max;
    }
    return sum.max > 1 ? percent(sum) : 0;
}
// One bar serves three gauges, and the soul state goes first. It reads stores directly because
// store() isn't const.
int qoHero::getZcPercent() const {
    Gauge kind = is(State::ZuociSoul) ? Gauge::ZuociDamage : is(State::SunjianDiyun) ? Gauge::SunjianDamage : Gauge::SunhaoFriendDamage;
    return percent(stores[size_t(kind)]);
}
int qoHero::getDzPercent() const { return percent(stores[size_t(Gauge::Xuebao)]); }

// Goes by side and battle type alone, so the constructor can use it to set hasBossHalo.
bool qoHero::isBigBoss() const {
    CombatType type = battle.start.type;
    return forceType == ForceType::Right &&
           (type == COMBAT_TYPE_LEGIONWARBOSS || type == COMBAT_TYPE_FRIENDBOSS || type == COMBAT_TYPE_LEGIONBOSS ||
            type == COMBAT_TYPE_WORLDBOSS || type == COMBAT_TYPE_GMTIMEFORCE);
}
// isBigBoss doesn't cover this type, so the halo comes only from the Boss mark of the entry, and
// his unmarked companions are no bosses.
bool qoHero::isLevelBoss() const { return hasBossHalo && battle.start.type == COMBAT_TYPE_LEVEL; }
bool qoHero::isTrialBoss() const { return hasBossHalo && battle.start.type == COMBAT_TYPE_TRIAL; }
bool qoHero::isLegionBoss() const { return hasBossHalo && battle.start.type == COMBAT_TYPE_LEGIONBOSS; }
bool qoHero::isFriendBoss() const { return forceType == ForceType::Right && battle.start.type == COMBAT_TYPE_FRIENDBOSS; }
bool qoHero::isWorldBoss() const { return forceType == ForceType::Right && battle.start.type == COMBAT_TYPE_WORLDBOSS; }
bool qoHero::isTimeForceBoss() const { return forceType == ForceType::Right && battle.start.type == COMBAT_TYPE_GMTIMEFORCE; }
bool qoHero::isLegionWarBoss() const { return forceType == ForceType::Right && battle.start.type == COMBAT_TYPE_LEGIONWARBOSS; }
