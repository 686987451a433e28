// Buffs. A kind is a row of one table (buffs.cpp): what it lays over its bearer's powers, and a function only where a row
// can't say it. Skills create them by the words of BuffWords; a duration counts the bearer's own turns.
//
//   {BUFF_TYPE_PROPERTY_PHYSICATTACK, {.up = PhysicAttackUp, .down = PhysicAttackDown, .set = {{Add, &Powers::physicAttack}}}},
#pragma once
#include "Powers.h"
#include "base/Ref.h"
#include "clock.h"
#include "rules/common/Table.h"
#include <string>

class qoCombat;
class qoBaseSkill;
struct Buff;

struct qoBuffRecord {  // config/buff
    int id = 0;
    std::string name, description;
    int buffType = 0;
    double pataDesc = 0, param1 = 0, param2 = 0;
    int round = 0, replaceadd = 0;  // 1: one of an id on a hero, 2: one from each attacker
    bool canClear = false, bossImmune = false;
};
extern Table<qoBuffRecord> qoBuffTable;

enum class Bad { Never, Always, ByP1, BothNegative };  // when a buff counts as a debuff
enum class Src { P1, P2, One };

struct Change {  // one thing that a buff lays over its bearer's powers
    enum Op { Add, AddOfBase, Factor, Flag, FlagIfBad, FlagIfFrom, Taunt, Turn } op;
    double Powers::*what = nullptr;  // Add, AddOfBase: + amount; Factor: x (1 - amount)
    Src src = Src::P1;
    double k = 1;  // amount = k x param1, param2 or 1; FlagIfFrom: only casters of that family
    State state{};
    TurnShield Powers::*shield = nullptr;  // Turn: ratio is param1, abs is param2
};

struct BuffKind {
    int type;
    struct Rules {
        Anchor anchor = Anchor::None;
        const char* look = "";
        ECombatBubble up = ECombatBubble::Unknown, down = ECombatBubble::Unknown;  // by the sign of param1
        Bad debuff = Bad::Never;
        bool dies = false, shield = false;  // ends with its bearer's death; counts among his shields
        bool wholeSide = false;             // one bears it, all of his side who stood at its start have it
        Shield pool = Shield::Count;        // set to param1, emptied at the end; a spent pool ends the buff
        std::vector<Change> set{};
        void (*on)(Buff&) = nullptr;       // what a row can't say: at its start,
        void (*off)(Buff&) = nullptr;      // at its end,
        void (*update)(Buff&) = nullptr;   // at every step,
        void (*refused)(Buff&) = nullptr;  // and on one whom no debuff sticks to
    } is;
};

struct Buff : Counted {
    const BuffKind* kind = nullptr;
    const qoBuffRecord* row = nullptr;
    qoHero *attacker = nullptr, *hero = nullptr;  // the attacker may be missing
    double param1 = 0, param2 = 0;
    int round = 0, heroEndActionIndex = 0, startRound = 1;
    Time bubbleDelay = 0, startTime = 0;
    std::vector<qoHero*> side;  // wholeSide: those whom it covers
    bool gone = false;
    int id() const { return row->id; }
    bool isDebuff() const;
    bool isEnd() const;
    bool isServedStun() const;  // it has cost him its turns, and only stays to be seen
    void lay(Powers& powers) const;
};

class qoBuffSystem {
public:
    explicit qoBuffSystem(qoCombat& battle) : battle(battle) {}
    Buff* createBuff(qoHero* attacker, qoHero& target, int buffId, double param1, double param2, int rounds, Time bubbleDelay = 0);
    void createControlBuff(qoHero* attacker, qoHero& target, int buffId, Time bubbleDelay = 0);  // as its row says
    void removeBuff(const qoHero& hero, int buffId);
    void removeHeroAllBuff(const qoHero& hero);
    void removeHeroAllDebuff(const qoHero& hero);  // those that can be cleared
    void clearHeroShield(qoHero& hero);
    void clearHeroImmuneShield(const qoHero& hero);
    Buff* getHeroBuff(const qoHero& hero, int buffId) const;
    bool heroHasBuff(const qoHero& hero, int buffId) const { return getHeroBuff(hero, buffId); }
    bool heroHasDebuffThisRound(const qoHero& hero) const;
    bool heroHasShield(const qoHero& hero) const;
    bool hasSunquanShield(const qoHero& hero) const;
    void lay(const qoHero& hero, Powers& powers) const;  // every live buff of his, oldest first
    void update();
    void liftServedStun(const qoHero& hero);
    void newHeroRound(qoHero& hero);  // one of his own turns begins
private:
    template <class Test> void removeIf(Test test);
    void remove(Buff& buff);
    void changed(const Buff& buff) const;
    qoCombat& battle;
    std::vector<Ref<Buff>> buffList;  // oldest first
};
bool isControlBuffId(int buffId);  // for immunity: stun, charm, silence, seal, disarm

// The buffs that skills lay most, with the values that the game fixes. The skill's hero is the attacker.
class BuffWords {
public:
    qoHero* hero = nullptr;
protected:
    Buff* createBuff(qoHero& target, int buffId, double param1, double param2, int rounds, Time bubbleDelay = 0);
    void createControlBuff(qoHero& target, int buffId, Time bubbleDelay = 0);
    void removeBuff(qoHero& target, int buffId);
    bool hasBuff(const qoHero& target, int buffId) const;

    Buff* createFaliShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC, amount); }
    Buff* createZhaoyunShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_ZHAOYUN, amount, 2); }
    Buff* createDaqiaoShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC_DAQIAO, amount); }
    Buff* createQiShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC_QIDUN, amount); }
    Buff* createSunquanShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC_SUNQUAN, amount); }
    Buff* createXuhuangShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG, amount); }
    Buff* createDongzhuoSPShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_PHYSICMAGIC_DONGZHUOSP, amount); }
    Buff* createZhouyuSPShield(qoHero& target, double amount) { return shield(target, BUFF_TYPE_SHIELD_ZHUOYUSP, amount, 2); }
    void createWudiImmuneShield(qoHero& target, int rounds) { shield(target, BUFF_TYPE_IMMUNE_ALLDAMAGE, 0, rounds); }
    void createLiuChanShield(qoHero& target, int level) { createBuff(target, BUFF_TYPE_MISC_LIUCHAN, level, 0, 1000); }

    void createJiuqiDebuff(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_JIUQI, 0, 0, 2); }
    void createBaofengDebuff(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_BAOFENG, 0, 0, 30); }
    void createSuodingBuff(qoHero& target) { shield(target, BUFF_TYPE_MISC_SUODING, 0, 2); }
    void createZuzhouBuff(qoHero& target, Time bubbleDelay = 0) { createBuff(target, BUFF_TYPE_MISC_ZUZHOU, -0.25, 0, 2, bubbleDelay); }
    void createZhanliBuff(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_ZHANLI, 0, 0, 2); }
    void createWushengBuff(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_WUSHENG, 0, 0, 1); }
    void createDianranBuff(qoHero& target);   // not on who is scorched
    void createZhuoshaoBuff(qoHero& target);  // turns an ignite into a scorch
    void createJiaoxieBuff(qoHero& target);   // only on physical attackers
    void createZhongduBuff(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_ZHONGDU, 0, 0, 3); }

    void createBuquBuff() { createBuff(*hero, BUFF_TYPE_MISC_ZHOUTAI, 0, 0, 1); }  // on the hero himself
    void createXueshaBuff() { shield(*hero, BUFF_TYPE_MISC_XUESHA, 0, 30); }
    Buff* createChuisiBuff() { return createBuff(*hero, BUFF_TYPE_MISC_GUOJIA_CHUISI, 0, 0, 2); }
    void createMowangBuff() { createBuff(*hero, BUFF_TYPE_MISC_MONGWANG, 0, 0, 3000); }
    void createPanlongBuff() { createBuff(*hero, BUFF_TYPE_MISC_PANLONG, 0, 0, 3); }
private:
    Buff* shield(qoHero& target, int buffId, double amount, int rounds = 10000);  // with the sound of something rising
};
