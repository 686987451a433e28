// The words that skills, buffs and formulas share.
#pragma once
// clang-format off
#include "rules/common/enums.h"

// Starts at 1, so a zeroed value is neither side.
enum class ForceType { Left = 1, Right };
// Whatever isn't Left flips to Left, a zero too. land() uses it to give a bomb effect the side
// facing the attacker's.
constexpr ForceType getFlipForceType(ForceType side) { return side == ForceType::Left ? ForceType::Right : ForceType::Left; }

enum class ESideType { Self = 1, Enemy };
// Two runs of numbers: 1 to 8 from Default, 21 to 32 from Self. A name put inside a run shifts
// those after it, so a new one belongs at the end of its run.
enum class ETargetType {
    Default = 1, Random_1, Random_2, Random_3, Random_4, Random_5, Random_1_Died, Random_1_EXCLUDESELF,
    Self = 21, Condition_MinHpPercent, Condition_MaxHp, Condition_MinMp, Condition_MaxMp, Condition_MaxForce, Condition_MinIntelligence,
    Condition_MaxIntelligence, Condition_MaxPhyAttack, Condition_MinPhyDefend, Condition_MinMagicDefend, RandomRow,
};
enum class ESubTargetType { All = 1, Row, Column, Ten };
// The numbers 2, 3 and 8 are left out, and the explicit values keep the later names in place:
// Beattacked is 5, LootAttack 7, EnemyDied 10.
enum class EPassiveTriggerType { Unknown, InitShow = 1, Revived = 4, Beattacked, DeathAttack, LootAttack, FriendDied = 9, EnemyDied, NonMyDied };
enum class EPathType { Line = 1, Bezier };
// No result is 0, so a zeroed value can't pass for a hit or a miss.
enum class EDamageResult { Immune = 1, Unhit, Hit, Violent };
// 2 is skipped: Good is 1, Great 3, Perfect 4. The values rank the grades, but they can't index a
// table of four.
enum class EQTEEval { Bad, Good, Great = 3, Perfect };

// What a hero is in. Buffs switch most of them on for as long as they last; hero->is(Hunmi) asks, hero->setState(Wusheng, true)
// is for what lasts without a buff.
enum class State {
    // There is no empty state: State{} is ImmunePhysic. That is also the default of Change::state
    // in buffs.h, so a change that switches a flag has to name its state.
    ImmunePhysic, ImmuneMagic, ImmuneControl, ImmuneDebuff,
    Hunmi, Meihuo, Chenmo, Fengyin, Zhongshang, Canfei, Jiaoxie,                 // stunned, charmed, silenced, sealed, wounded, crippled, disarmed
    Zhongdu, Dianran, Zhuoshao, Zuzhou, Zhanli,                                  // poisoned, ignited, scorched, cursed, trembling
    DingfengShield, ZhaoyunShield, LiuchanShield, DaqiaoAntiMp,
    Xuesha, Wusheng, Yegui, Baofeng, Panlong, Buqu, Qinyin, ZhangchunhuaDark, Yikong, YikongNeedExit,
    Chuisi, Mowang, Longyan, ZuociSoul, SunjianDiyun, DongbaiHeihua, DongbaiHeihuaTriggered,
    // Stays last, as its value is the number of states; a new state goes before it.
    Count
};

// The steps that change a blow's damage, in their order. Some are the formula's own, and at any of them the skills of the hero
// who is hit may take their part (reduceStep).
enum class DamageStep {
    // Zero, so a value that was never set names no step.
    None,
    // Moving a name moves its step, and the damage with it: 1000 plus 100, then halved, is 550,
    // but halved first it is 600.
    SunhaoBaojunAdd, ExtraDamage, HeroTypes, Reduce, LiuchanShield, Liuchan, SunhaoBaojunReduce, RoundShields, Poisoner, Zhangzhao,
    Caoren, Menghuo, Sunshangxiang, SunquanShield, Caps, Simayi, Jiaxu, Yuji, ZhangliaoSP, ZhouyuSP, PvPPower,
    AfterShields
};

// What absorbs damage, in the order in which it does, and what units gather.
enum class Shield { Physic, Magic, PM, Sunquan, Xuhuang, Daqiao, Qidun, DongzhuoSP, Count };
// Count closes this list as it does Shield, so new names go before it. Shield::Count has a second
// use in buffs.h: it is the default pool of a buff kind, and means that the kind fills none.
enum class Gauge { ZuociDamage, SunjianDamage, SunhaoFriendDamage, Xuebao, Count };

// None is the default in BuffKind::Rules, so a kind shows on its bearer only if its row names a
// place.
enum class Anchor { None, Head, Front, Ground };                                 // where a buff shows on its bearer

enum class ECombatBubble {
    // Unknown is what a buff kind has for up and down until its row names a bubble.
    Unknown, SelfAddHp, SelfDecHp, SelfViolentAddHp, SelfViolentDecHp, EnemyAddHp, EnemyDecHp, EnemyViolentAddHp, EnemyViolentDecHp,
    CtrlHunmi, CtrlMeihuo, CtrlChenmo, CtrlChaofeng, CtrlZhongshang,
    // A buff kind names both halves of such a pair, and the sign of param1 picks one: a physical
    // attack buff has PhysicAttackUp for a gain and PhysicAttackDown for a loss.
    PhysicAttackUp, PhysicAttackDown, PhysicDefendUp, PhysicDefendDown, MagicAttackUp, MagicAttackDown, MagicDefendUp, MagicDefendDown,
    PhysicMagicAttackUp, PhysicMagicAttackDown, PhysicMagicDefendUp, PhysicMagicDefendDown,
    HitUp, HitDown, DodgeUp, DodgeDown, ViolentUp, ViolentDown, ToughUp, ToughDown, ResistUp, ResistDown, PierceUp, PierceDown, BlockUp, BlockDown,
    MaxHpUp, MaxHpDown, Unhit, ImmunePhysic, ImmuneMagic, ImmuneAll, MpUp, MpDown, KillMpBack, Died, Relived,
    XiShou, ZhuanYi, FanTan, JianMian, ZhongDu, Focus, Redo,
    PhysicDamageUp, PhysicDamageDown, MagicDamageUp, MagicDamageDown, PhysicMagicDamageUp, PhysicMagicDamageDown,
    CtrlFengyin, CtrlCanfei, JianMianPhysic, JianMianMagic, Zhanli,
};

// Unscoped, so that a name can go straight in where an int is wanted, as in createBuff's buffId
// and BuffKind::type. The thousands group the ids, and each group's first value is written out.
enum BuffId {
    // This block is not the set that control immunity asks about: disarm, BUFF_TYPE_MISC_JIAOXIE,
    // is 5026. Ask isControlBuffId() rather than test a range.
    BUFF_TYPE_CONTROL_HUNMI = 1001, BUFF_TYPE_CONTROL_MEIHUO, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG, BUFF_TYPE_CONTROL_ZHONGSHANG,
    BUFF_TYPE_CONTROL_FENGYIN, BUFF_TYPE_CONTROL_CANFEI,
    BUFF_TYPE_PROPERTY_PHYSICATTACK = 2001, BUFF_TYPE_PROPERTY_PHYSICDEFEND, BUFF_TYPE_PROPERTY_MAGICATTACK, BUFF_TYPE_PROPERTY_MAGICDEFEND,
    BUFF_TYPE_PROPERTY_PHYSICATTACK_MAGICATTACK = 2006, BUFF_TYPE_PROPERTY_PHYSICDEFEND_MAGICDEFEND,
    BUFF_TYPE_PROPERTY_HIT = 2011, BUFF_TYPE_PROPERTY_DODGE, BUFF_TYPE_PROPERTY_VIOLENT, BUFF_TYPE_PROPERTY_TOUGH, BUFF_TYPE_PROPERTY_PIERCE, BUFF_TYPE_PROPERTY_BLOCK,
    BUFF_TYPE_PROPERTY_HP, BUFF_TYPE_PROPERTY_MAXHP, BUFF_TYPE_PROPERTY_MP, BUFF_TYPE_PROPERTY_HP_KINDLE, BUFF_TYPE_PROPERTY_HP_LIUXUE, BUFF_TYPE_PROPERTY_HP_ZHONGDU,
    BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC = 2041, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC,
    BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_MAGIC, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC,
    BUFF_TYPE_PROPERTY_HP_UP, BUFF_TYPE_PROPERTY_HP_DOWN,
    BUFF_TYPE_IMMUNE_PHYSICDAMAGE = 3001, BUFF_TYPE_IMMUNE_MAGICDAMAGE, BUFF_TYPE_IMMUNE_ALLDAMAGE,
    // The order of these ids is not the order of absorbing, which Shield sets: Daqiao is 4008 and
    // Sunquan 4010, yet Sunquan's pool comes before Daqiao's.
    BUFF_TYPE_SHIELD_PHYSICMAGIC = 4001, BUFF_TYPE_SHIELD_PHYSIC, BUFF_TYPE_SHIELD_MAGIC, BUFF_TYPE_SHIELD_ROUNDREDUCE, BUFF_TYPE_SHIELD_ROUNDREDUCE_XUSHENG,
    BUFF_TYPE_SHIELD_ROUNDREDUCE_DINGFENG, BUFF_TYPE_SHIELD_ZHAOYUN, BUFF_TYPE_SHIELD_PHYSICMAGIC_DAQIAO, BUFF_TYPE_SHIELD_PHYSICMAGIC_QIDUN,
    BUFF_TYPE_SHIELD_PHYSICMAGIC_SUNQUAN, BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG, BUFF_TYPE_SHIELD_PHYSICMAGIC_DONGZHUOSP, BUFF_TYPE_SHIELD_ZHUOYUSP,
    BUFF_TYPE_MISC_JIUQI = 5001, BUFF_TYPE_MISC_SUOLIAN, BUFF_TYPE_MISC_ZHONGZI, BUFF_TYPE_MISC_XUESHA, BUFF_TYPE_MISC_YEGUI, BUFF_TYPE_MISC_BAOFENG,
    BUFF_TYPE_MISC_ZHOUTAI, BUFF_TYPE_MISC_QINYIN, BUFF_TYPE_MISC_ZHANGCHUNHUA, BUFF_TYPE_MISC_YUJI, BUFF_TYPE_MISC_SUODING, BUFF_TYPE_MISC_XIONGMAO_BIN,
    BUFF_TYPE_MISC_XIONGMAO_HUO, BUFF_TYPE_MISC_GUOJIA_CHUISI, BUFF_TYPE_MISC_LONGYAN, BUFF_TYPE_MISC_ZUZHOU, BUFF_TYPE_MISC_WUSHENG, BUFF_TYPE_MISC_ZUOCI,
    BUFF_TYPE_MISC_BAWANG, BUFF_TYPE_MISC_LIUCHAN, BUFF_TYPE_MISC_HEIHUA, BUFF_TYPE_MISC_ZHANLI, BUFF_TYPE_MISC_LVBUABS, BUFF_TYPE_MISC_DIANRAN,
    // 5029 and 5030 are left out, so ZHOUYU is 5028 and MONGWANG starts again at 5031.
    BUFF_TYPE_MISC_ZHUOSHAO, BUFF_TYPE_MISC_JIAOXIE, BUFF_TYPE_MISC_ZHONGDU, BUFF_TYPE_MISC_ZHOUYU, BUFF_TYPE_MISC_MONGWANG = 5031, BUFF_TYPE_MISC_PANLONG,
    BUFF_TYPE_LI_ZHI = 10001, BUFF_TYPE_ZHI_TI, BUFF_TYPE_TI_LI,
};

enum CombatType {
    // The gaps are part of the numbering: CHAT is 5 after YUANZHENG's 3, and TRIAL is 12 after
    // OCCUPY_PLAYER's 9. Add a new type at the end, or with its own number, or those behind it
    // shift.
    COMBAT_TYPE_UNKNOWN, COMBAT_TYPE_LEVEL, COMBAT_TYPE_ARENA, COMBAT_TYPE_YUANZHENG, COMBAT_TYPE_CHAT = 5, COMBAT_TYPE_ARENARECORD, COMBAT_TYPE_PATA,
    COMBAT_TYPE_LOCALTEST, COMBAT_TYPE_OCCUPY_PLAYER, COMBAT_TYPE_TRIAL = 12, COMBAT_TYPE_FRIEND = 14, COMBAT_TYPE_RANDROB, COMBAT_TYPE_LEGIONBATTLE,
    COMBAT_TYPE_LEGIONBOSS, COMBAT_TYPE_WORLDBOSS = 21, COMBAT_TYPE_FRIENDBOSS, COMBAT_TYPE_LEGIONWARBOSS, COMBAT_TYPE_CSMATCH, COMBAT_TYPE_CSCOMBAT,
    COMBAT_TYPE_CSDANRACE, COMBAT_TYPE_CSLADDER, COMBAT_TYPE_MINEWAR, COMBAT_TYPE_CSCOMMON, COMBAT_TYPE_CSCOMMONWOR, COMBAT_TYPE_GMTIMEFORCE,
    COMBAT_TYPE_LEGIONDISPUTE, COMBAT_TYPE_FOFKING, COMBAT_TYPE_MAZENPC, COMBAT_TYPE_MAZEPLAY, COMBAT_TYPE_ARENACOMMONWOR,
};
bool isPvPCombatType(CombatType type);
bool hasTimeLimit(CombatType type);  // it can't be paused, and ends after COMBAT_PVP_MAXTIME

// This enum and the next two are unscoped and share one scope, so the prefixes keep their names
// apart. Their values overlap: HeroState_Fight is 4, CombatState_Fight and FightSubState_Fight are
// both 2, so a comparison across them can hold by accident.
enum HeroState { HeroState_Invalid, HeroState_Wait, HeroState_Enter, HeroState_Show, HeroState_Fight, HeroState_Die, HeroState_Revive, HeroState_Win };
enum CombatState { CombatState_Invalid, CombatState_Ready, CombatState_Fight, CombatState_Mp, CombatState_Finish };
// Starts at 1, which leaves 0 for no sub-state.
enum FightSubState { FightSubState_Mp = 1, FightSubState_Fight, FightSubState_NextSection };
