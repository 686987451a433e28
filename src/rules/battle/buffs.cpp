/*
 * Turns each sort of buff into a row of data and runs the buffs of a battle by it. createBuff()
 * goes from the id to its record and from there to the kind, tests the immunities, takes away what
 * the new buff replaces and puts it into buffList. Powers are never edited in place: changed() has
 * the heroes concerned worked out again, and lay() adds the live buffs one by one. remove() goes
 * the same way back, and update() looks for what has ended. Hooks of a kind may kill or lay new
 * buffs, so removals go through removeIf(), which works on a copy.
 */
#include "base/log.h"
#include "qoBaseSkill.h"
#include "rules/common/Cells.h"
#include <algorithm>
#include <fmt/format.h>

Table<qoBuffRecord> qoBuffTable("config/buff", [](Cells& c, qoBuffRecord& r) {
    // Read as a number first: anything but 0 means that the buff can be cleared.
    double canClear = 0;
    c >> r.id >> r.name >> r.description >> r.buffType >> r.pataDesc >> r.param1 >> r.param2 >> r.round >> r.replaceadd;
    c >> canClear >> r.bossImmune;
    r.canClear = canClear != 0;
});

using enum ECombatBubble;
using enum Change::Op;
using P = Powers;

static Change flag(State state) { return {.op = Flag, .state = state}; }
// The amount is k times the source, so by default it is param1 as it stands.
static Change add(double Powers::*what, Src src = Src::P1, double k = 1) { return {Add, what, src, k}; }
// so much less of the damage
static Change spare(double Powers::*what, Src src = Src::P1, double k = 1) { return {Factor, what, src, k}; }

// What all of one sort have in common.
static BuffKind::Rules control(const char* look, ECombatBubble bubble, std::vector<Change> set) {
    // The bubble is the same both ways, so announce() shows it whatever param1 is, also at 0.
    return {.anchor = Anchor::Head, .look = look, .up = bubble, .down = bubble, .debuff = Bad::Always, .dies = true, .set = std::move(set)};
}
// The sign of param1 picks the bubble and, unless the caller says otherwise, decides whether it is
// a debuff.
static BuffKind::Rules property(ECombatBubble up, ECombatBubble down, std::vector<Change> set, Bad debuff = Bad::ByP1) {
    return {.up = up, .down = down, .debuff = debuff, .set = std::move(set)};
}
// Only a negative param1 makes it a debuff. The same kind with a positive one heals and can't be
// cleared as something bad.
static BuffKind::Rules wound(const char* look, std::vector<Change> set) {
    return {.anchor = Anchor::Head, .look = look, .debuff = Bad::ByP1, .set = std::move(set)};
}
// What is left of the shield is kept with the hero under this kind, not in the buff. isEnd() goes
// by that amount, so the number of rounds doesn't end such a buff.
static BuffKind::Rules pool(const char* look, Shield kind) {
    return {.anchor = Anchor::Front, .look = look, .dies = true, .shield = true, .pool = kind};
}
// Nothing but a state for the hero's skills and rules to ask about. It names no debuff rule and no
// bubble.
static BuffKind::Rules mark(Anchor anchor, const char* look, State state, bool dies = false) {
    return {.anchor = anchor, .look = look, .dies = dies, .set = {flag(state)}};
}
// Bad whatever its params are, so it is refused under ImmuneDebuff even with 0 and 0.
static BuffKind::Rules curse(const char* look, std::vector<Change> set, bool dies = true) {
    return {.anchor = Anchor::Head, .look = look, .debuff = Bad::Always, .dies = dies, .set = std::move(set)};
}

// The first list is taken by value, so the shared lists below stay as they are when they are
// joined.
static std::vector<Change> both(std::vector<Change> one, std::vector<Change> two) {
    one.insert(one.end(), two.begin(), two.end());
    return one;
}
// Param1 is a share and param2 a flat amount. For defence the shares multiply: 0.3 leaves 0.7 of
// the damage, and another buff of 0.5 leaves 0.35 of it. These lists have to stand above kinds,
// which copies them: the objects of one source file are set up from top to bottom.
static const std::vector<Change> physicDamage = {add(&P::extraPhysicDamageRatio), add(&P::extraPhysicDamageAbs, Src::P2)},
                                 magicDamage = {add(&P::extraMagicDamageRatio), add(&P::extraMagicDamageAbs, Src::P2)},
                                 physicDefence = {spare(&P::extraPhysicDamageDefendRatio), add(&P::extraPhysicDamageDefendAbs, Src::P2)},
                                 magicDefence = {spare(&P::extraMagicDamageDefendRatio), add(&P::extraMagicDamageDefendAbs, Src::P2)};

// Who burns or poisons him, and how strong that one is now: the loss at each turn goes by it.
static void ignited(Buff& b) {
    // Both DIANRAN and ZHUOSHAO come through here, so the later one overwrites who it was and how
    // strong. Without an attacker the strength is 0.
    b.hero->dianranAttacker = b.attacker;
    b.hero->dianranAttack = b.attacker ? b.attacker->magicAttack : 0;
}
// Runs after a poison is laid, and also alone as its refused hook: a hero under ImmuneDebuff keeps
// the poison off but still loses these 10.
static void sickened(Buff& b) {
    b.hero->addMp(-10);
    b.hero->battle.bubble(MpDown, *b.hero);
}
static void poisoned(Buff& b) {
    b.hero->zhongduAttacker = b.attacker;
    b.hero->zhongduAttack = b.attacker ? b.attacker->magicAttack : 0;
    sickened(b);
}

// Param1 is a share with a sign, and the hero's methods get it without one: -0.2 becomes a
// reduction by 0.2.
static void changeMaxHp(Buff& b) {
    if (b.param1 < 0) b.hero->reduceBuffMaxHp(-b.param1);
    else b.hero->addBuffMaxHp(b.attacker, b.param1);
}
// The reverse of changeMaxHp(), worked out from the same param1, which therefore must not change
// while the buff lives.
static void restoreMaxHp(Buff& b) {
    // Given back in points: with -0.2 and a baseMaxHp of 1000 he gets 200.
    if (b.param1 < 0) b.hero->addBuffMaxHpPoint(-b.param1 * b.hero->baseMaxHp);  // he has it back; nobody healed him
    else b.hero->reduceBuffMaxHp(b.param1);
}

// The void ends at its own time, but only his skill leaves it.
static void voidEnds(Buff& b) {
    // End index less rounds is his count when it was laid, so the void lasts to the second count
    // after that, whatever its rounds. Laid at 3 for 5 rounds: the index is 8, and last is 8 - 5 +
    // 2 = 5. It is over when turn 5 has ended, or at 6.
    int last = b.heroEndActionIndex - b.round + 2, now = b.hero->accumRoundCount;
    bool over = b.hero->isDie() || b.hero->battle.state == CombatState_Finish || now > last || (now == last && b.hero->roundEnded);
    // This only raises the flag and leaves the buff in place. It is called at every update, hence
    // the test whether the flag is up already.
    if (over && !b.hero->is(State::YikongNeedExit)) b.hero->setState(State::YikongNeedExit, true);
}

static const std::vector<BuffKind> kinds = {
    {BUFF_TYPE_CONTROL_HUNMI, control("buff_hunmi", CtrlHunmi, {flag(State::Hunmi)})},
    {BUFF_TYPE_CONTROL_MEIHUO, control("buff_meihuo", CtrlMeihuo, {flag(State::Meihuo)})},
    {BUFF_TYPE_CONTROL_CHENMO, control("buff_chenmo", CtrlChenmo, {flag(State::Chenmo)})},
    {BUFF_TYPE_CONTROL_CHAOFENG, control("mabi", CtrlChaofeng, {{.op = Taunt}})},
    {BUFF_TYPE_CONTROL_ZHONGSHANG, control("buff_zhongshang", CtrlZhongshang, {flag(State::Zhongshang)})},
    {BUFF_TYPE_CONTROL_FENGYIN, control("fengyin", CtrlFengyin, {flag(State::Fengyin)})},
    {BUFF_TYPE_CONTROL_CANFEI, control("buff_zhongshang", CtrlCanfei, {flag(State::Canfei)})},

    {BUFF_TYPE_PROPERTY_PHYSICATTACK, property(PhysicAttackUp, PhysicAttackDown, {add(&P::physicAttack)})},
    {BUFF_TYPE_PROPERTY_PHYSICDEFEND, property(PhysicDefendUp, PhysicDefendDown, {add(&P::physicDefend)})},
    {BUFF_TYPE_PROPERTY_MAGICATTACK, property(MagicAttackUp, MagicAttackDown, {add(&P::magicAttack)})},
    {BUFF_TYPE_PROPERTY_MAGICDEFEND, property(MagicDefendUp, MagicDefendDown, {add(&P::magicDefend)})},
    {BUFF_TYPE_PROPERTY_PHYSICATTACK_MAGICATTACK,
     property(PhysicMagicAttackUp, PhysicMagicAttackDown,
              {add(&P::physicAttack), {AddOfBase, &P::physicAttack, Src::P2}, add(&P::magicAttack), {AddOfBase, &P::magicAttack, Src::P2}},
              Bad::BothNegative)},
    {BUFF_TYPE_PROPERTY_PHYSICDEFEND_MAGICDEFEND,
     property(PhysicMagicDefendUp, PhysicMagicDefendDown,
              {add(&P::physicDefend), {AddOfBase, &P::physicDefend, Src::P2}, add(&P::magicDefend), {AddOfBase, &P::magicDefend, Src::P2}},
              Bad::BothNegative)},
    {BUFF_TYPE_PROPERTY_HIT, property(Unknown, Unknown, {add(&P::hit)})},
    {BUFF_TYPE_PROPERTY_DODGE, property(DodgeUp, DodgeDown, {add(&P::dodge)})},
    {BUFF_TYPE_PROPERTY_VIOLENT, property(ViolentUp, ViolentDown, {add(&P::violent)})},
    {BUFF_TYPE_PROPERTY_TOUGH, property(Unknown, Unknown, {add(&P::tough)})},
    {BUFF_TYPE_PROPERTY_PIERCE, property(PierceUp, PierceDown, {add(&P::pierceDamage)})},
    {BUFF_TYPE_PROPERTY_BLOCK, property(BlockUp, BlockDown, {add(&P::block)})},
    {BUFF_TYPE_PROPERTY_HP, wound("buff_zhongshang", {add(&P::buffRoundHpAdd)})},
    {BUFF_TYPE_PROPERTY_MAXHP, {.up = MaxHpUp, .down = MaxHpDown, .debuff = Bad::ByP1, .on = changeMaxHp, .off = restoreMaxHp}},
    {BUFF_TYPE_PROPERTY_MP, property(Unknown, Unknown, {add(&P::buffRoundMpAdd)})},
    {BUFF_TYPE_PROPERTY_HP_KINDLE, wound("buff_zd_jiuqi", {add(&P::buffRoundHpAdd)})},
    {BUFF_TYPE_PROPERTY_HP_LIUXUE, wound("buff_zhongshang", {add(&P::buffRoundHpAdd)})},
    {BUFF_TYPE_PROPERTY_HP_ZHONGDU,
     {.anchor = Anchor::Head,
      .look = "buff_zhongdu",
      .down = ZhongDu,
      .debuff = Bad::ByP1,
      .set = {add(&P::buffRoundHpAdd), {.op = FlagIfBad, .state = State::Zhongdu}}}},
    {BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, property(PhysicDamageUp, PhysicDamageDown, physicDamage)},
    {BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, property(MagicDamageUp, MagicDamageDown, magicDamage)},
    {BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, property(PhysicMagicDamageUp, PhysicMagicDamageDown, both(physicDamage, magicDamage))},
    {BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, property(PhysicDefendUp, PhysicDefendDown, physicDefence)},
    {BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_MAGIC, property(MagicDefendUp, MagicDefendDown, magicDefence)},
    {BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC,
     property(PhysicMagicDefendUp, PhysicMagicDefendDown, both(physicDefence, magicDefence))},
    {BUFF_TYPE_PROPERTY_HP_UP, wound("buff_zhongzi", {add(&P::buffRoundHpAdd)})},
    {BUFF_TYPE_PROPERTY_HP_DOWN, wound("buff_zhongshang", {add(&P::buffRoundHpAdd)})},

    {BUFF_TYPE_IMMUNE_PHYSICDAMAGE,
     {.anchor = Anchor::Front, .look = "dun_mianyiwuli", .shield = true, .set = {flag(State::ImmunePhysic)}}},
    {BUFF_TYPE_IMMUNE_MAGICDAMAGE, {.anchor = Anchor::Front, .look = "dun_mianyifashu", .shield = true, .set = {flag(State::ImmuneMagic)}}},
    {BUFF_TYPE_IMMUNE_ALLDAMAGE,
     {.anchor = Anchor::Front, .look = "dun_mianyiwuli", .shield = true, .set = {flag(State::ImmunePhysic), flag(State::ImmuneMagic)}}},

    {BUFF_TYPE_SHIELD_PHYSICMAGIC, pool("dun_gudingzhi", Shield::PM)},
    {BUFF_TYPE_SHIELD_PHYSIC, pool("dun_xishouwuli", Shield::Physic)},
    {BUFF_TYPE_SHIELD_MAGIC, pool("dun_xishoufashu", Shield::Magic)},
    {BUFF_TYPE_SHIELD_ROUNDREDUCE,
     {.anchor = Anchor::Front, .look = "dun_xixue", .dies = true, .shield = true, .set = {{.op = Turn, .shield = &P::roundReduce}}}},
    {BUFF_TYPE_SHIELD_ROUNDREDUCE_XUSHENG,
     {.dies = true,
      .shield = true,
      .wholeSide = true,
      .set = {{.op = Turn, .shield = &P::xushengRoundReduce}},
      .on =
          [](Buff& b) {
              // Played once for the side when the buff is laid, though the shield itself goes to
              // each hero in the buff's side list.
              b.hero->battle.view->bombEffect(*b.hero, b.hero->forceType, getFormationRowCenterPos(b.hero->forceType, 5), 30170011);
          }}},
    {BUFF_TYPE_SHIELD_ROUNDREDUCE_DINGFENG,
     {.anchor = Anchor::Front,
      .look = "dingfeng_skill2_2",
      .dies = true,
      .shield = true,
      .set = {flag(State::DingfengShield), {.op = Turn, .shield = &P::dingfengRoundReduce}}}},
    {BUFF_TYPE_SHIELD_ZHAOYUN,
     {.anchor = Anchor::Front,
      .look = "buff_zhaoyun_skill3_2",
      .dies = true,
      .shield = true,
      .set = {flag(State::ZhaoyunShield), spare(&P::extraPhysicDamageDefendRatio, Src::One, 0.5),
              spare(&P::extraMagicDamageDefendRatio, Src::One, 0.5), add(&P::extraPhysicDamageRatio, Src::One, 0.3),
              add(&P::extraPhysicDamageAbs)}}},
    {BUFF_TYPE_SHIELD_PHYSICMAGIC_DAQIAO,
     {.anchor = Anchor::Front,
      .look = "daqiao_skill1_2",
      .dies = true,
      .shield = true,
      .pool = Shield::Daqiao,
      .set = {{.op = FlagIfFrom, .k = 3009, .state = State::DaqiaoAntiMp}}}},
    {BUFF_TYPE_SHIELD_PHYSICMAGIC_QIDUN, pool("dun_gudingzhi", Shield::Qidun)},
    {BUFF_TYPE_SHIELD_PHYSICMAGIC_SUNQUAN, pool("dun_gudingzhi", Shield::Sunquan)},
    {BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG, pool("dun_xixue", Shield::Xuhuang)},
    {BUFF_TYPE_SHIELD_PHYSICMAGIC_DONGZHUOSP, pool("dongzhuo_sp_skill2_3", Shield::DongzhuoSP)},
    {BUFF_TYPE_SHIELD_ZHUOYUSP, {.anchor = Anchor::Ground, .look = "zhouyu_sp_skill2_4", .dies = true, .shield = true}},

    {BUFF_TYPE_MISC_JIUQI,
     {.anchor = Anchor::Head,
      .look = "jiuqi",
      .up = MagicDefendDown,
      .down = MagicDefendDown,
      .debuff = Bad::Always,
      .set = {spare(&P::extraMagicDamageDefendRatio, Src::One, -0.5)}}},
    {BUFF_TYPE_MISC_SUOLIAN, {.debuff = Bad::Always}},
    {BUFF_TYPE_MISC_ZHONGZI,
     {.anchor = Anchor::Head,
      .look = "buff_zhongzi",
      .up = PhysicMagicDefendDown,
      .down = PhysicMagicDefendDown,
      .debuff = Bad::Always,
      .dies = true,
      .set = both(physicDefence, magicDefence)}},
    {BUFF_TYPE_MISC_XUESHA, mark(Anchor::Front, "zhangfei_skill05", State::Xuesha)},
    {BUFF_TYPE_MISC_YEGUI,
     {.anchor = Anchor::Ground,
      .look = "xiandengsishi_skill1_1",
      .debuff = Bad::ByP1,
      .set = {flag(State::Yegui), add(&P::buffRoundHpAdd)}}},
    {BUFF_TYPE_MISC_BAOFENG, curse("sunce_phyattack_2", {flag(State::Baofeng)}, false)},
    {BUFF_TYPE_MISC_ZHOUTAI, mark(Anchor::Ground, "zhoutai_skill4_1", State::Buqu)},
    {BUFF_TYPE_MISC_QINYIN,
     {.anchor = Anchor::Head,
      .look = "caiwenji_skill1_2",
      .set = {flag(State::Qinyin)},
      .on = [](Buff& b) { b.hero->qinyinCureValue = b.param1; }}},
    {BUFF_TYPE_MISC_ZHANGCHUNHUA, mark(Anchor::Ground, "zhangchunhua_skill3_2", State::ZhangchunhuaDark)},
    {BUFF_TYPE_MISC_YUJI,
     {.anchor = Anchor::Ground,
      .look = "yuji_skill1_1",
      .set = {flag(State::ImmuneControl), flag(State::ImmuneDebuff)},
      .on =
          [](Buff& b) {
              // Not among the .set changes, so the end of the buff doesn't clear it: off merely
              // raises YikongNeedExit.
              b.hero->setState(State::Yikong, true);
              // When the same buff is renewed, the old one is removed first and its off hook has
              // just raised this flag. Left up, it would already mark the new void as over.
              b.hero->setState(State::YikongNeedExit, false);
          },
      .off = [](Buff& b) { b.hero->setState(State::YikongNeedExit, true); },
      .update = voidEnds}},
    {BUFF_TYPE_MISC_SUODING,
     {.anchor = Anchor::Head,
      .look = "suoding",
      .up = PhysicMagicDefendDown,
      .down = PhysicMagicDefendDown,
      .debuff = Bad::Always,
      .set = {spare(&P::extraPhysicDamageDefendRatio, Src::One, -0.5)}}},
    {BUFF_TYPE_MISC_XIONGMAO_BIN,
     {.anchor = Anchor::Front,
      .look = "xiongmaoguai_skill2_2",
      .set = {flag(State::ImmuneControl), spare(&P::extraMagicDamageDefendRatio, Src::One, 0.5)}}},
    {BUFF_TYPE_MISC_XIONGMAO_HUO,
     {.anchor = Anchor::Front,
      .look = "xiongmaoguai_skill1_2",
      .set = {flag(State::ImmuneControl), spare(&P::extraPhysicDamageDefendRatio, Src::One, 0.5)}}},
    {BUFF_TYPE_MISC_GUOJIA_CHUISI,
     {.anchor = Anchor::Head,
      .look = "wushi_skill2_0",
      .dies = true,
      .set = {flag(State::Chuisi)},
      .off =
          [](Buff& b) {
              // Whoever outlives the mark loses more than he can have: with a maxHp of 1000 it is
              // 1002. His death ends the buff as well and brings him here, hence the test.
              if (!b.hero->isDie()) b.hero->addHp(b.hero, -(b.hero->maxHp + 2));
          }}},
    {BUFF_TYPE_MISC_LONGYAN, mark(Anchor::Front, "huanrao_blue", State::Longyan)},
    {BUFF_TYPE_MISC_ZUZHOU, curse("wushi_skill1_2", both({flag(State::Zuzhou)}, both(physicDefence, magicDefence)))},
    {BUFF_TYPE_MISC_WUSHENG, mark(Anchor::Ground, "beihouguangxiao3_yellow_2", State::Wusheng, true)},
    {BUFF_TYPE_MISC_ZUOCI, {.set = {flag(State::ZuociSoul)}, .on = [](Buff& b) { b.hero->store(Gauge::ZuociDamage).cur = 0; }}},
    {BUFF_TYPE_MISC_BAWANG,
     {.anchor = Anchor::Ground,
      .look = "beihouguangxiao1_yellow_2",
      .up = PhysicDamageUp,
      .down = PhysicDamageUp,
      .dies = true,
      .set = both({flag(State::ImmuneDebuff)}, physicDamage)}},
    {BUFF_TYPE_MISC_LIUCHAN,
     {.anchor = Anchor::Ground,
      .look = "liuchan_skill1_02",
      .shield = true,
      .set = {flag(State::LiuchanShield)},
      .on = [](Buff& b) { b.hero->liuchanShieldLevel = int(b.param1); }}},
    {BUFF_TYPE_MISC_HEIHUA,
     {.anchor = Anchor::Front,
      .look = "lvbu_3effect2_1",
      .dies = true,
      .set = {flag(State::DongbaiHeihua)},
      .on = [](Buff& b) { b.hero->setState(State::DongbaiHeihuaTriggered, true); }}},
    {BUFF_TYPE_MISC_ZHANLI,
     control(
         "buff_zhanli", Zhanli,
         {flag(State::Zhanli), add(&P::extraPhysicDamageRatio, Src::One, -0.3), spare(&P::extraPhysicDamageDefendRatio, Src::One, -0.2)})},
    {BUFF_TYPE_MISC_DIANRAN,
     {.anchor = Anchor::Head, .look = "buff_zd_jiuqi", .debuff = Bad::Always, .dies = true, .set = {flag(State::Dianran)}, .on = ignited}},
    {BUFF_TYPE_MISC_ZHUOSHAO,
     {.anchor = Anchor::Head, .look = "buff_zhuoshao", .debuff = Bad::Always, .dies = true, .set = {flag(State::Zhuoshao)}, .on = ignited}},
    {BUFF_TYPE_MISC_JIAOXIE, curse("buff_jiaoxie", {flag(State::Jiaoxie)})},
    {BUFF_TYPE_MISC_ZHONGDU,
     {.anchor = Anchor::Head,
      .look = "buff_zhongdu",
      .debuff = Bad::Always,
      .dies = true,
      .set = {flag(State::Zhongdu)},
      .on = poisoned,
      .refused = sickened}},
    {BUFF_TYPE_MISC_ZHOUYU,
     {.dies = true, .set = {flag(State::ImmuneDebuff)}, .on = [](Buff& b) { b.hero->battle.buffs.removeHeroAllDebuff(*b.hero); }}},
    {BUFF_TYPE_MISC_MONGWANG, mark(Anchor::Front, "dongzhuo_sp_skill4_3", State::Mowang)},
    {BUFF_TYPE_MISC_PANLONG, mark(Anchor::Ground, "zhaoyun_sp_skill3_2", State::Panlong)},
};

// A look that depends on who cast the buff, by his family.
static const char* lookOf(const Buff& buff) {
    struct Look {
        int type, avatar;
        const char* look;
    };
    static constexpr Look looks[] = {
        {BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, 2, "daodunbing_skill1_2"},
        {BUFF_TYPE_IMMUNE_ALLDAMAGE, 25, "chanshi_skill1_2"},
        {BUFF_TYPE_IMMUNE_ALLDAMAGE, 2103, "zhaoyun_sp_skill4_3"},
        {BUFF_TYPE_SHIELD_PHYSICMAGIC, 12, "fangcunhe_03"},
        {BUFF_TYPE_SHIELD_PHYSICMAGIC, 2013, "zhurong_skill1_2"},
        {BUFF_TYPE_SHIELD_PHYSICMAGIC, 3016, "zhoutai_skill3_1"},
        {BUFF_TYPE_SHIELD_ROUNDREDUCE, 1016, "judunbing_skill1_2"},
        {BUFF_TYPE_SHIELD_ROUNDREDUCE, 1002, "judunbing_skill1_2"},
        {BUFF_TYPE_SHIELD_ROUNDREDUCE, 2007, "judunbing_skill1_2"},
        {BUFF_TYPE_SHIELD_ROUNDREDUCE, 4010, "judunbing_skill1_2"},
    };
    // Without an attacker the family is 0, which matches no row above.
    int type = buff.kind->type, avatar = buff.attacker ? buff.attacker->avatar : 0;
    // Here param1 is a level: 1 and 2 have looks of their own, and any other number gets the
    // third.
    if (type == BUFF_TYPE_MISC_LIUCHAN)
        return buff.param1 == 1 ? "liuchan_skill1_02" : buff.param1 == 2 ? "liuchan_skill1_04" : "liuchan_skill1_06";
    // Has to come before the search below, where the same type and family would give the look
    // without regard to the side.
    if (type == BUFF_TYPE_IMMUNE_ALLDAMAGE && avatar == 25 && buff.hero->forceType == ForceType::Right) return "chanshi_skill1_4";
    if (type == BUFF_TYPE_SHIELD_PHYSICMAGIC && !buff.attacker) return "dun_xixue";  // from a god weapon
    // The same kind heals with a positive param1, so it mustn't look like a wound then.
    if (type == BUFF_TYPE_PROPERTY_HP && buff.param1 > 0) return "buff_zhongzi";
    // These three get their own look only for a loss. With 0 or more they skip the table and the
    // kind's look.
    bool onlyBad = type == BUFF_TYPE_PROPERTY_HP_KINDLE || type == BUFF_TYPE_PROPERTY_HP_LIUXUE || type == BUFF_TYPE_PROPERTY_HP_ZHONGDU;
    if (onlyBad && buff.param1 >= 0) return "";
    for (auto& own : looks)
        if (own.type == type && own.avatar == avatar) return own.look;
    return buff.kind->is.look;
}

// Null for a type that has no row. The pointer stays good for the whole battle, as the list is
// constant.
static const BuffKind* findKind(int type) {
    for (auto& kind : kinds)
        if (kind.type == type) return &kind;
    return nullptr;
}

// What ImmuneControl keeps off in createBuff(). It isn't the same as the kinds built by control():
// CHAOFENG, ZHONGSHANG, CANFEI and ZHANLI are missing, so just ImmuneDebuff stops those, while
// JIAOXIE is here though it is a curse().
bool isControlBuffId(int id) {
    return id == BUFF_TYPE_CONTROL_HUNMI || id == BUFF_TYPE_CONTROL_MEIHUO || id == BUFF_TYPE_CONTROL_CHENMO ||
           id == BUFF_TYPE_CONTROL_FENGYIN || id == BUFF_TYPE_MISC_JIAOXIE;
}

// Zero is not bad: under ByP1 it takes a param1 below 0, and under BothNegative -5 with 0 is still
// no debuff.
bool Buff::isDebuff() const {
    Bad bad = kind->is.debuff;
    return bad == Bad::Always || (bad == Bad::ByP1 && param1 < 0) || (bad == Bad::BothNegative && param1 < 0 && param2 < 0);
}

// The order matters. Death and the end of the battle come first, then a pool is judged by what is
// left in it alone, and only the remaining kinds go by the hero's count. Laid at count 3 for 2
// rounds, a buff lives through 4, ends in 5 once his turn is over, and is gone at once at 6.
bool Buff::isEnd() const {
    if (kind->is.dies && hero->isDie()) return true;
    if (hero->battle.state == CombatState_Finish) return true;
    if (kind->is.pool != Shield::Count) return hero->getShield(kind->is.pool) <= 0;
    if (hero->accumRoundCount != heroEndActionIndex) return hero->accumRoundCount > heroEndActionIndex;
    if (!isServedStun()) return hero->roundEnded;
    constexpr Time LeastSeen = 0.5_s;
    // A stun that has done its work stays for half a second from its beginning, so that it can be
    // seen. The round is the other limit: one begun in round 2 ends by round 4 even if less time
    // has passed.
    return hero->battle.round.getCurRound() > startRound + 1 || hero->battle.now - startTime >= LeastSeen;
}

// The stun has reached its last count and cost him that turn. isEnd() may still keep it for show,
// while liftServedStun() takes it away without waiting.
bool Buff::isServedStun() const {
    bool turnIsOver = hero->roundEnded || !hero->hadTurn;  // or was in the round before
    return kind->type == BUFF_TYPE_CONTROL_HUNMI && hero->accumRoundCount == heroEndActionIndex && turnIsOver;
}

// Adds this buff to powers that are being worked out from the start. It must not touch anything
// but p, since it runs again whenever any buff of the hero comes or goes.
void Buff::lay(Powers& p) const {
    for (auto& change : kind->is.set) {
        // With Src::One the amount is k itself, for kinds whose strength is fixed and not given by
        // the caller.
        double amount = change.k * (change.src == Src::P1 ? param1 : change.src == Src::P2 ? param2 : 1);
        switch (change.op) {
        case Add: p.*change.what += amount; break;
        // Goes by the hero's base value, not by what p has gathered so far, so the order of the
        // buffs doesn't matter: base 200 and 0.1 add 20 each time.
        case AddOfBase: p.*change.what += amount * (hero->base.*change.what); break;
        // A positive amount protects and a negative one exposes: 0.5 halves what is left of the
        // damage, -0.5 makes it 1.5 times as much.
        case Factor: p.*change.what *= 1 - amount; break;
        case Flag: p.states[size_t(change.state)] = true; break;
        case FlagIfBad:
            if (param1 < 0) p.states[size_t(change.state)] = true;
            break;
        case FlagIfFrom:
            // For this op k is the family number that the attacker must have, not a factor.
            if (attacker && attacker->avatar == change.k) p.states[size_t(change.state)] = true;
            break;
        // Not summed: with two taunts the one laid later in the list holds.
        case Taunt: p.chaofengSrc = attacker; break;
        // Replaces the shield as a whole, so the newest of its sort counts and two don't add up.
        case Turn: p.*change.shield = {true, param1, param2}; break;
        }
    }
}

static void announce(const Buff& buff) {
    auto& is = buff.kind->is;
    // Some kinds name no anchor and still get a look from their caster, as the physical defence of
    // family 2. Those are shown in front.
    Anchor anchor = is.anchor == Anchor::None ? Anchor::Front : is.anchor;
    if (const char* look = lookOf(buff); *look) buff.hero->battle.view->buffEffect(*buff.hero, buff.id(), anchor, look);
    // A kind with one bubble for both ways shows it even at 0. With two different ones, a param1
    // of 0 shows none.
    bool always = is.up == is.down;
    ECombatBubble kind = always || buff.param1 > 0 ? is.up : buff.param1 < 0 ? is.down : Unknown;
    // A hero who acts while controlled may get a control in spite of ImmuneDebuff. It is laid
    // then, but without a bubble.
    if (kind != Unknown && !(buff.hero->is(State::ImmuneDebuff) && buff.isDebuff()))
        buff.hero->battle.bubble(kind, *buff.hero, 0, buff.bubbleDelay);
}

// Null means that nothing was laid, so a caller who wants to go on with the buff has to test for
// it. The pointer isn't his to keep: buffList owns the buff, and it may end at any update.
Buff* qoBuffSystem::createBuff(qoHero* attacker, qoHero& target, int buffId, double param1, double param2, int rounds, Time bubbleDelay) {
    const qoBuffRecord* row = qoBuffTable.find(buffId);
    if (!row) {
        echoInfo(fmt::format("warning: buffid is not exist: {}", buffId));
        return nullptr;
    }
    if (row->bossImmune && target.isBigBoss()) return nullptr;
    // Heroes who act while controlled take controls even when immune, as they have a use for them.
    if (isControlBuffId(buffId) && target.is(State::ImmuneControl) && !target.actsControlled()) return nullptr;
    bool marks = buffId == BUFF_TYPE_MISC_BAOFENG || buffId == BUFF_TYPE_MISC_SUODING || buffId == BUFF_TYPE_MISC_ZUZHOU;
    if (marks && target.is(State::ZuociSoul)) return nullptr;
    // The id names a row of the config and the row names the kind, so several ids can share one
    // behaviour.
    const BuffKind* kind = findKind(row->buffType);
    if (!kind) return nullptr;

    // With replaceadd 1 a buff of this id goes whoever laid it, otherwise only the same
    // attacker's, so those of two attackers stand side by side. It has to happen before the new
    // pool is filled, because remove() sets the pool to 0.
    removeIf([&](const Buff& old) {
        return old.id() == buffId && old.hero == &target && (row->replaceadd == 1 || (attacker && old.attacker == attacker));
    });
    Ref<Buff> buff = make<Buff>();
    buff->kind = kind;
    buff->row = row;
    buff->attacker = attacker;
    buff->hero = &target;
    buff->param1 = param1;
    buff->param2 = param2;
    buff->round = rounds;
    buff->bubbleDelay = bubbleDelay;
    // Counted on the hero's own count, not in rounds of the battle: at 3 with 2 rounds it is 5.
    buff->heroEndActionIndex = target.accumRoundCount + rounds;
    // What is laid before the first round counts as laid in round 1.
    buff->startRound = std::max(battle.round.getCurRound(), 1);
    buff->startTime = battle.now;
    // Taken down once, at this moment. lay() goes by this list for as long as the buff lives.
    if (kind->is.wholeSide) buff->side = battle.getHeros(target.forceType, true);
    if (target.is(State::ImmuneDebuff) && buff->isDebuff() && !(isControlBuffId(buffId) && target.actsControlled())) {
        // The hook gets a buff that was never in the list and has changed no powers. It is gone
        // when this returns, so the hook must not keep it.
        if (kind->is.refused) kind->is.refused(*buff);
        return nullptr;
    }
    announce(*buff);
    // It must be in the list before changed() is called, or the powers would be worked out without
    // it.
    buffList.push_back(buff);
    // Sets the pool to param1 and doesn't add to it. Left at 0, the buff would end at the next
    // update.
    if (kind->is.pool != Shield::Count) target.setShield(kind->is.pool, param1);
    changed(*buff);
    // Last of all, so that the hook finds the new states in force: ZHOUYU clears the debuffs when
    // ImmuneDebuff already keeps new ones off.
    if (kind->is.on) kind->is.on(*buff);
    return buff.get();
}

// Strength and length come from the config row and not from the skill. In a scripted battle nobody
// is controlled this way.
void qoBuffSystem::createControlBuff(qoHero* attacker, qoHero& target, int buffId, Time bubbleDelay) {
    const qoBuffRecord& row = qoBuffTable[buffId];
    if (battle.start.script || target.isStatue() || target.is(State::ZuociSoul)) return;
    createBuff(attacker, target, buffId, row.param1, row.param2, row.round, bubbleDelay);
}

// Whoever calls this must hold a reference of his own: the list gives up its one below, and the
// buff is still used after that.
void qoBuffSystem::remove(Buff& buff) {
    // A hook may come back to the same buff. Only the first call does the work, so off runs once.
    if (std::exchange(buff.gone, true)) return;
    std::erase_if(buffList, [&](auto& each) { return each.get() == &buff; });
    if (buff.kind->is.pool != Shield::Count) buff.hero->setShield(buff.kind->is.pool, 0);
    // After the erasure, so that the powers are worked out without it, and before off, which then
    // sees the hero as he is now.
    changed(buff);
    if (buff.kind->is.off) buff.kind->is.off(buff);
}

// Newest first, over those that are there now: what ends may kill, and a death brings new buffs.
template <class Test> void qoBuffSystem::removeIf(Test test) {
    // The copy holds a reference to each buff, which keeps it alive through remove() and its
    // hooks. What the hooks add isn't tested in this pass, and what they remove is skipped by its
    // gone mark.
    std::vector<Ref<Buff>> there = buffList;
    for (size_t i = there.size(); i-- > 0;)
        if (!there[i]->gone && test(*there[i])) remove(*there[i]);
}

void qoBuffSystem::removeBuff(const qoHero& hero, int buffId) {
    removeIf([&](const Buff& b) { return b.hero == &hero && b.id() == buffId; });
}
// Takes also those that can't be cleared, unlike the methods for debuffs and shields below.
void qoBuffSystem::removeHeroAllBuff(const qoHero& hero) {
    removeIf([&](const Buff& b) { return b.hero == &hero; });
}
void qoBuffSystem::removeHeroAllDebuff(const qoHero& hero) {
    removeIf([&](const Buff& b) { return b.hero == &hero && b.row->canClear && b.isDebuff(); });
}

void qoBuffSystem::clearHeroShield(qoHero& hero) {
    removeIf([&](const Buff& b) { return b.hero == &hero && b.row->canClear && b.kind->is.shield; });
    // Empties also the pools of shields that can't be cleared. Their buffs are still in the list,
    // and end at the next update because nothing is left in the pool.
    for (int kind = 0; kind < int(Shield::Count); kind++) hero.setShield(Shield(kind), 0);
}

void qoBuffSystem::clearHeroImmuneShield(const qoHero& hero) {
    removeIf([&](const Buff& b) {
        // Goes by a range of ids, so whatever is numbered between these two is taken as well.
        return b.hero == &hero && b.row->canClear && b.id() >= BUFF_TYPE_IMMUNE_PHYSICDAMAGE && b.id() <= BUFF_TYPE_IMMUNE_ALLDAMAGE;
    });
}

// The oldest one, if several attackers have laid it. The pointer is good only until the buff is
// removed.
Buff* qoBuffSystem::getHeroBuff(const qoHero& hero, int buffId) const {
    for (auto& buff : buffList)
        if (buff->hero == &hero && buff->id() == buffId) return buff.get();
    return nullptr;
}

// In spite of the name no round is asked about: any live debuff that can be cleared counts.
bool qoBuffSystem::heroHasDebuffThisRound(const qoHero& hero) const {
    return std::ranges::any_of(buffList, [&](auto& b) { return b->hero == &hero && b->row->canClear && b->isDebuff(); });
}
// Goes by the kind's shield mark, so immunities count too and not just pools with something left
// in them.
bool qoBuffSystem::heroHasShield(const qoHero& hero) const {
    return std::ranges::any_of(buffList, [&](auto& b) { return b->hero == &hero && b->kind->is.shield; });
}
bool qoBuffSystem::hasSunquanShield(const qoHero& hero) const {
    return heroHasBuff(hero, BUFF_TYPE_SHIELD_PHYSICMAGIC_SUNQUAN) || heroHasBuff(hero, BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG);
}

// Oldest first, as they stand in the list, which is why the newest taunt or turn shield prevails.
// A hero who bears a buff and is in its side list too gets it once.
void qoBuffSystem::lay(const qoHero& hero, Powers& powers) const {
    for (auto& buff : buffList)
        if (buff->hero == &hero || std::ranges::find(buff->side, &hero) != buff->side.end()) buff->lay(powers);
}

// A buff for the whole side changes the powers of others than its bearer, so all of them have to
// be worked out again, when it comes and when it goes.
void qoBuffSystem::changed(const Buff& buff) const {
    if (!buff.kind->is.wholeSide) return buff.hero->layBuffs();
    for (qoHero* hero : battle.getHeros(buff.hero->forceType)) hero->layBuffs();
}

// The test does work too: a kind's update hook runs at each call, before the question whether the
// buff has ended.
void qoBuffSystem::update() {
    removeIf([](Buff& b) {
        if (b.kind->is.update) b.kind->is.update(b);
        return b.isEnd();
    });
}
// Doesn't wait for the half second that isEnd() allows for show.
void qoBuffSystem::liftServedStun(const qoHero& hero) {
    removeIf([&](const Buff& b) { return b.hero == &hero && b.isServedStun(); });
}
// Looks at this hero's buffs alone and doesn't run the update hooks.
void qoBuffSystem::newHeroRound(qoHero& hero) {
    removeIf([&](const Buff& b) { return b.hero == &hero && b.isEnd(); });
}

// The hero of these words is the attacker, so using the buff again replaces his own earlier one.
Buff* BuffWords::createBuff(qoHero& target, int buffId, double param1, double param2, int rounds, Time bubbleDelay) {
    return hero->battle.buffs.createBuff(hero, target, buffId, param1, param2, rounds, bubbleDelay);
}
void BuffWords::createControlBuff(qoHero& target, int buffId, Time bubbleDelay) {
    hero->battle.buffs.createControlBuff(hero, target, buffId, bubbleDelay);
}
void BuffWords::removeBuff(qoHero& target, int buffId) { hero->battle.buffs.removeBuff(target, buffId); }
bool BuffWords::hasBuff(const qoHero& target, int buffId) const { return hero->battle.buffs.heroHasBuff(target, buffId); }

// The amount goes in as param1, which for a pool is also what the pool is filled with.
Buff* BuffWords::shield(qoHero& target, int buffId, double amount, int rounds) {
    hero->battle.view->sound("audio/sound/rise_normal.mp3");
    return createBuff(target, buffId, amount, 0, rounds);
}
// A target is under DIANRAN or ZHUOSHAO, not both: where the second burns already, the first isn't
// laid.
void BuffWords::createDianranBuff(qoHero& target) {
    if (!hasBuff(target, BUFF_TYPE_MISC_ZHUOSHAO)) createBuff(target, BUFF_TYPE_MISC_DIANRAN, 0, 0, 2);
}
// Only a target already under DIANRAN gets this, and it takes that one's place with 2 rounds of
// its own.
void BuffWords::createZhuoshaoBuff(qoHero& target) {
    if (!hasBuff(target, BUFF_TYPE_MISC_DIANRAN)) return;
    removeBuff(target, BUFF_TYPE_MISC_DIANRAN);
    createBuff(target, BUFF_TYPE_MISC_ZHUOSHAO, 0, 0, 2);
}
// Heroes with another type of attack are passed over without a word.
void BuffWords::createJiaoxieBuff(qoHero& target) {
    if (target.attackType == EAttackType::Physic) createBuff(target, BUFF_TYPE_MISC_JIAOXIE, 0, 0, 1);
}
