/*
 * Plays a scripted battle inside the ordinary combat system and leads from it to the title and the
 * naming of the player. The window is itself the battle's script: the battle asks it who attacks,
 * with which skill, whom, and how hard. The answers come from the table of turns, where
 * getNextAttackerHero moves the shared cursor `turn` and the others read it. onRound adds the
 * scenes between the blows, timed on the staging node. The last scene calls end, and so does
 * onFrameUpdate if the battle is gone earlier.
 */
#include "qoFirstCombat.h"
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/msg_Sync.h"
#include "client/online/online.h"
#include "client/ui/Window.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/qoCombatTest.h"
#include "features/battle/view/CombatField.h"
#include "features/battle/view/combatWindow.h"
#include "guide.h"
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>
#include <cmath>

namespace {

// ---- Who plays, and what each does

enum Role { Qianbing1, Qianbing2, Sunquan, Huanggai, Zhouyu, Lejin, Caocao, Gongjianshou1, Gongjianshou2, Xiongmao, Roles };
// Indexed by Role, so the rows must follow the order of the enum. Roles up to Zhouyu fight on the
// left, the others on the right, which is why two of them can share cell 6.
constexpr struct {
    int hero, cell;
} cast[Roles] = {{3, 1}, {3, 3}, {3001, 4}, {3012, 6}, {3008, 8}, {1008, 2}, {1001, 5}, {5, 7}, {5, 9}, {902, 6}};

struct Turn {
    int round;
    Role who;
    int slot;                   // of his skill
    std::vector<Role> targets;  // none: as his skill chooses
    double share = 0;           // of their health that it takes; 0: by their ranks
};
const std::vector<Role> wei{Gongjianshou1, Gongjianshou2, Lejin, Caocao};
// Rows must stay sorted by round, because nextTurn searches forward from the last one played. A
// share of 1.1 is more than the whole health, so a blow in one section kills.
const Turn turns[] = {
    {1, Lejin, 0, {Qianbing1}, 1.1},
    {1, Caocao, 0, {Qianbing2}, 1.1},
    {1, Sunquan, 0, {Gongjianshou1}},
    {1, Huanggai, 0, {Caocao}},
    {1, Zhouyu, 2, wei},
    {2, Gongjianshou1, 1, {Sunquan}},
    {2, Gongjianshou2, 1, {Huanggai}},
    {2, Lejin, 1, {Zhouyu}, 0.25},
    {2, Caocao, 1, {Zhouyu}, 0.25},
    {2, Sunquan, 1, wei},
    {2, Huanggai, 1, wei},
    {2, Zhouyu, 1, wei, 0.3},
    {5, Xiongmao, 1, {}, 1.9},
};
// Looked up before the turn's own share. In round 2 Sunquan strikes all of `wei`, but only
// Gongjianshou1 takes 1.1 of his health; for the others the ranks decide.
constexpr struct {
    int round;
    Role who, target;
    double share;
} exceptions[] = {{2, Sunquan, Gongjianshou1, 1.1}, {2, Huanggai, Gongjianshou2, 1.1 / 5}, {5, Xiongmao, Huanggai, 0.95}};

// Rounds 3 and 4 have no rows in the table: they consist of their scene, which holds the battle,
// and are over when nobody's turn is left.
constexpr int FireRound = 3, PandaRound = 4, GodRound = 5, LastRound = 6;
constexpr int RedCliff = 23, Fireball = 150011, Burst = 150013, Smoke = 3001;

// The cell is a parameter of its own because a hero who changes sides stands elsewhere than the
// cast says.
Value entryOf(Role role, int cell) {
    return {{"HeroAttr", Value::list()},
            {"HeroBaseInfo",
             {{"Boss", 0}, {"FV", 1}, {"Index", cell}, {"Level", 1}, {"Quality", 1}, {"Star", 1}, {"TemplateId", cast[role].hero}}}};
}

// Both ends are included, so the roles of one side must be neighbours in the enum.
Value waveOf(Role first, Role last) {
    Value heroes = Value::list();
    for (int role = first; role <= last; role++) heroes.add(entryOf(Role(role), cast[role].cell));
    return {{"HeroList", heroes}};
}

// Has the form of a battle from the server. Only the own side gets a BattleGod, with no energy, so
// that it can't act before round 5 fills it. MaxRound lies well beyond the last round played, so
// the limit doesn't cut the film short.
Value battleRecord() {
    Value own = waveOf(Qianbing1, Zhouyu), skill = {{"Index", 1}, {"SkillId", 101}, {"Level", 1}};
    own.set("BattleGod",
            {{"GodId", 1}, {"Level", 1}, {"Star", 1}, {"Energy", 0}, {"Power", 1}, {"FV", 1}, {"SkillList", Value::list({skill})}});
    return {{"MaxRound", 20},
            {"RandomSeed", 208113},
            {"SelfBaseInfo", Value::list()},
            {"EnemyBaseInfo", Value::list()},
            {"SelfFormation", Value::list({own})},
            {"EnemyFormation", Value::list({waveOf(Lejin, Gongjianshou2)})}};
}

// It lies over the combat window, where its eyes close.
class qoFirstCombat : public qoBaseWnd, CombatScript {
public:
    void init() override;
    void start();
    void onFrameUpdate(double) override;
private:
    void onRound(int round) override;
    qoHero* getNextAttackerHero(qoHero*) override;
    // Before the last round, a round is over when no row is left for it. The last round is never
    // reported as over; it stays open until end leaves the battle.
    bool curRoundIsOver(const qoHero*) override { return round() < LastRound && !nextTurn(); }
    int getAttackSlot(const qoHero& hero) override { return acts(hero) ? turn->slot : 0; }
    Targets selectTarget(qoHero& attacker, const qoBaseSkill&) override;
    Hit calcDamage(qoHero& attacker, qoHero& target, qoBaseSkill& skill) override;
    double calcLegendDamage(qoHero& target) override;

    qoCombat& battle() const { return *g_CombatSystem.battle; }
    // Delayed steps must ask this before they touch battle(), which dereferences its pointer. It
    // also tells this battle from another one that may have begun meanwhile.
    bool runs() const { return g_CombatSystem.battle && battle().start.script == this; }
    int round() const { return battle().round.getCurRound(); }
    // Compares addresses, not ids, so heroes[] must point to the present object of a role. join
    // sees to that when a hero is made anew.
    bool acts(const qoHero& hero) const { return turn && heroes[turn->who] == &hero; }
    const Turn* nextTurn() const;
    double shareOf(const qoHero& attacker, const qoHero& target) const;

    void after(float seconds, Function<void()> step);
    void hold(float seconds);
    void playFireAnim();
    void launch(Point to);
    void resetHerosAnim();
    void leave(Role role);
    qoHero& join(Role role, ForceType side, int cell);
    void jumpHero(Role role, int cell);
    void closeEyeAnim();
    void end();

    // Not owned: the heroes belong to the battle, and these pointers are of no use after it.
    qoHero* heroes[Roles]{};
    const Turn* turn = nullptr;  // that began last
    const Ref<Node> staging = make<Node>();
    Ref<qoUIAnimation> animEye;
    bool over = false;  // its window stays a little longer
};
Window<qoFirstCombat> window("FirstCombat", Passing | EveryFrame, startFirstCombat);

void qoFirstCombat::init() {
    add(staging);
    animEye = load("xkbi/guide_xianzi.xkbi").get<qoUIAnimation>("eye");
}

void qoFirstCombat::start() {
    g_CombatSystem.combatSceneId = RedCliff;
    g_CombatSystem.combatTalkId = FirstBattleTalk;
    // The scene and the talk are set beforehand, so that they are in place when the battle is
    // built.
    bool started =
        startCombatTest({{"LevelType", 1}, {"LevelId", 10001}, {"ForceId", 1}, {"BattleInfo", battleRecord()}}, {.script = this});
    window.show();
    animEye->visible = false;
    // Must be reset before the early return: if the battle didn't start, onFrameUpdate calls end
    // only while this is false.
    over = false;
    if (!started) return;
    turn = nullptr;
    for (int role = 0; role < Roles; role++) {
        heroes[role] = battle().getLiveHeroByFormationIndex(role <= Zhouyu ? ForceType::Left : ForceType::Right, cast[role].cell);
        // Loads the panda too, though he joins only in round 4, so that his entrance doesn't have
        // to wait for files.
        g_Audio.preLoadMgr.preHero(cast[role].hero);
    }
}

// Should the battle not begin, or end before its script, the story goes on all the same.
void qoFirstCombat::onFrameUpdate(double) {
    if (!runs() && !over) end();
}

// The closed eyes cover the field until the title stands.
void qoFirstCombat::end() {
    constexpr float TitleStands = 0.5f;
    // Set before the battle is left, or the next frame would find no battle running and end it a
    // second time.
    over = true;
    // Drops the steps still pending, which would otherwise fire into a battle that is gone.
    staging->stop();
    leaveCombat();
    g_CombatSystem.combatTalkId = 0;
    showGuideTitleWnd(2, showRoleCreateWnd);
    animEye->run().wait(TitleStands).then([this] { hide(); });
}

// ---- In the rules' place

const Turn* qoFirstCombat::nextTurn() const {
    // Changes nothing, so curRoundIsOver may ask as often as it likes. Rows of dead heroes are
    // skipped. The round is compared first, so the panda's row isn't looked into before round 5,
    // when he has joined.
    const Turn* next = std::find_if(turn ? turn + 1 : turns, std::end(turns), [this](const Turn& each) {
        return each.round == round() && !heroes[each.who]->isDie();
    });
    return next == std::end(turns) ? nullptr : next;
}

qoHero* qoFirstCombat::getNextAttackerHero(qoHero*) {
    const Turn* next = nextTurn();
    // Besides the reset in start, this is the only place where the cursor moves. Slot, targets and
    // share all read it afterwards.
    return next ? heroes[(turn = next)->who] : nullptr;
}

Targets qoFirstCombat::selectTarget(qoHero& attacker, const qoBaseSkill&) {
    Targets targets;
    // An empty list leaves the choice to the skill. That happens when it isn't this hero's turn,
    // when his row names nobody, or when all it names are dead.
    if (!acts(attacker)) return targets;
    for (Role role : turn->targets)
        if (!heroes[role]->isDie()) targets.push_back(heroes[role]);
    return targets;
}

double qoFirstCombat::shareOf(const qoHero& attacker, const qoHero& target) const {
    constexpr int FirstHero = 1000;  // below it are soldiers
    for (auto& blow : exceptions)
        if (blow.round == round() && heroes[blow.who] == &attacker && heroes[blow.target] == &target) return blow.share;
    if (acts(attacker) && turn->share > 0) return turn->share;
    // By rank, a soldier loses 0.75 of his health to a general and 0.25 to another soldier; a
    // general loses 0.15 to a general and 0.05 to a soldier.
    return (target.templateId < FirstHero ? 0.75 : 0.15) / (attacker.templateId < FirstHero ? 3 : 1);
}

Hit qoFirstCombat::calcDamage(qoHero& attacker, qoHero& target, qoBaseSkill& skill) {
    Hit hit{attacker, target, skill};
    // Taken before the blow, so that only the section that kills is reported as killing, not those
    // that strike a dead man after it.
    bool lived = !target.isDie();
    // The share is of the health left at this section, not of the full health. With 1000 left, a
    // share of 0.25 and two sections, the first takes 125 plus a random 90 to 200.
    hit.damage = std::ceil(shareOf(attacker, target) * target.curHp / skill.damageSectionCount + randomInt(90, 200));
    target.lastAttacker = &attacker;
    target.addHp(&attacker, -hit.damage);
    skill.addHitedTarget(target);
    hit.killed = lived && target.isDie();
    return hit;
}

double qoFirstCombat::calcLegendDamage(qoHero& target) {
    // A sixth of what is left, rounded up: 600 loses 100.
    double damage = std::ceil(target.curHp / 6);
    target.addHp(nullptr, -damage);
    return damage;
}

// ---- The film

void qoFirstCombat::onRound(int round) {
    if (round == FireRound) playFireAnim();
    if (round == PandaRound) resetHerosAnim();
    // The legend starts without energy, so it is filled first and strikes in the same call.
    if (round == GodRound) {
        battle().getLegend().addEnergy(100);
        battle().getLegend().execBigSkill();
    }
    if (round == LastRound) closeEyeAnim();
}

void qoFirstCombat::after(float seconds, Function<void()> step) {
    // Each call starts its own wait, so steps ordered together run side by side. Whether the
    // battle still runs is asked when the time is up, not when the step is ordered.
    staging->run().wait(seconds).then([this, step = std::move(step)] {
        if (runs()) step();
    });
}

// Nobody's turn begins, but all go on with what they do.
void qoFirstCombat::hold(float seconds) {
    // Steps per second while the battle is paused: a hold of 2 seconds moves the heroes 64 times.
    constexpr float Rate = 32;
    battle().pause(true);
    staging->run()
        .wait(1 / Rate)
        .then([this] {
            if (runs()) battle().stepHeros();
        })
        .repeat(int(seconds * Rate));
    after(seconds, [this] { battle().pause(false); });
}

void qoFirstCombat::playFireAnim() {
    constexpr Point places[] = {{460, 560}, {460, 360}, {460, 160}, {600, 460}, {600, 360}, {600, 260}, {740, 460}, {740, 360},
                                {740, 260}, {880, 460}, {880, 360}, {880, 260}, {880, 460}, {880, 360}, {880, 260}};
    float at = 0;
    // The order holds the numbers 1 to 15 shuffled, hence the -1 below. Launches follow each other
    // by 0.085 to 0.17 seconds, and every fifth brings a sound, three in all.
    for (int launched = 0; int place : battle().luck.order(int(std::size(places)))) {
        at += 0.085f + float(battle().chance.randomRange(0, 0.085));
        after(at, [this, to = places[place - 1]] { launch(to); });
        if (++launched % 5 == 0) after(at, [] { g_Audio.playSound("audio/sound/bomb_3.mp3"); });
    }
    hold(at + 1);  // until the last one has burst
}

void qoFirstCombat::launch(Point to) {
    Missile fire(*heroes[Zhouyu]->skill(0));
    fire.from = {to.x + 700, to.y + 900};
    fire.to = to;
    fire.effectId = Fireball;
    // Must equal the delay of the burst below, or the fireball would burst before or after it
    // lands.
    fire.flight = 0.5_s;
    fire.arc = false;
    battle().view->missile(fire);
    after(0.5f, [this, to] {
        battle().view->bombEffect(*heroes[Zhouyu], ForceType::Right, to, Burst);
        battle().view->shake(nullptr);
    });
}

// Takes a hero out of his side and off the screen, but his object stays in allHeros, so pointers
// still held to him don't dangle.
void qoFirstCombat::leave(Role role) {
    qoHero& hero = *heroes[role];
    battle().buffs.removeHeroAllBuff(hero);
    hero.stopCasts();
    std::erase(hero.player.heros, &hero);
    battle().view->freed(hero);
}

// Builds a new hero from a fresh entry. allHeros owns him and his side keeps a bare pointer,
// sorted by cell because the new one is appended at the end.
qoHero& qoFirstCombat::join(Role role, ForceType side, int cell) {
    qoCombatPlayer& player = battle().getCombatPlayer(side);
    heroes[role] = battle().allHeros.emplace_back(std::make_unique<qoHero>(battle(), player, entryOf(role, cell), 1)).get();
    player.heros.push_back(heroes[role]);
    std::ranges::stable_sort(player.heros, {}, &qoHero::cell);
    return *heroes[role];
}

void qoFirstCombat::resetHerosAnim() {
    constexpr float Jump = 5 / 3.f, Giant = 2;
    battle().getLegend().gatherEnergyBallImmediate();
    // The own soldiers must be gone first: Lejin and Caocao jump into their cells, 3 and 1.
    for (Role role : {Qianbing1, Qianbing2, Gongjianshou1, Gongjianshou2}) leave(role);
    join(Xiongmao, ForceType::Right, cast[Xiongmao].cell).setCurrState(HeroState_Enter);
    if (auto* field = dynamic_cast<CombatField*>(battle().view)) field->figure(*heroes[Xiongmao]).scale = Giant;
    battle().view->newWave(ForceType::Left);
    after(Jump, [this] {
        jumpHero(Lejin, cast[Qianbing2].cell);
        jumpHero(Caocao, cast[Qianbing1].cell);
        battle().view->newWave(ForceType::Left);  // their cards
    });
    hold(Jump + 1.25f);
}

// A hero belongs to his side for good: who changes it is made anew, as wounded as he was.
void qoFirstCombat::jumpHero(Role role, int cell) {
    // Read before join, which replaces the pointer with a new hero at full health.
    double health = heroes[role]->curHp;
    leave(role);
    qoHero& hero = join(role, ForceType::Left, cell);
    hero.curHp = health;
    hero.setCurrState(HeroState_Show);
    battle().view->instantEffect(hero, Smoke, 0);
    g_Audio.playSound("audio/sound/ui_click_guide.mp3");
}

void qoFirstCombat::closeEyeAnim() {
    constexpr float Dazed = 2;
    WS_Common_ProcessTracking_Req(EProcessTracking::FirstFightEnd);
    // The eyes begin to close after 2 seconds and end is called about 5.6 seconds in. The hold
    // lasts a second longer, so the battle can't go on behind closed eyes.
    hold(Dazed + EyeSeconds + 1);
    after(Dazed, [this] {
        animEye->visible = true;
        animEye->play("animation_2");
    });
    after(Dazed + EyeSeconds, [this] { end(); });
}

}

void startFirstCombat() { window.get().start(); }
