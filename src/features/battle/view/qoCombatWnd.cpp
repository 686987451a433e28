// The window on which every battle is played: the field, and over it the player's heroes and his controls. It asks the battle for
// its steps and shows what it hears; the battle goes its way without it.
#include "BarragePanel.h"
#include "BossPanel.h"
#include "CombatField.h"
#include "LegendPanel.h"
#include "QtePanel.h"
#include "SidesPanel.h"
#include "base/Store.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/messages.h"
#include "client/online/qoLogin.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "combatWindow.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/gods/gods.h"
#include "features/guide/qoGuide.h"
#include "names.h"
#include "qoCombatHeroUI.h"
#include "rules/battle/qoBaseSkill.h"
#include "rules/battle/randomBattle.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/protocol/signature.h"
#include "settlement.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

// MaxTime is in whole seconds, as updateCountdown compares it with battle()->now / Second. The
// levels and BreakVip gate both the look of the buttons and what their taps do.
constexpr int AutoLevel = 6, FocusLevel = 8, BreakLevel = 15, BreakVip = 4, MaxTime = COMBAT_PVP_MAXTIME / Second, FirstHero = 4018;
constexpr float BelowPlayers = 144;     // where their panel takes the top, the way out moves down so far,
constexpr Point BesideSeals{184, -87};  // and the target goes beside the seals, above all heads
// The enemies' wave stands beside the round, or below it where the players leave no room; the time that is left, below it or, where
// a boss's plate may take that place, on its other side.
constexpr Point WaveBeside{306, 47}, WaveBelow{150, -37}, ClockBeside{-4, 45}, ClockBelow{150, 2};
static const std::string pictures = "image/combat/battleui/";

// Owns the field and the panels around it. prepare empties the field and hands it out as the view
// of the next battle; present fits the panels to that battle but leaves them hidden; showUI slides
// them in when the field reports readyStart. From then on tick drives the battle and lets each
// part read its new state, while news from the battle arrives through Field. Nearly everything
// reads g_CombatSystem.battle afresh, which may be null between battles.
class qoCombatWnd : public qoBaseWnd {
public:
    ~qoCombatWnd() override;
    void init() override;
    void tick(float dt) override;
    void onHide() override;

    qoCombatView* prepare();  // an empty field for the next battle
    void present();
    void hideUI();
    void showUI();
    void offerPause() {  // until the server has said what the fight has brought: then the settlement leads away
        // Only ever adds the button: with |= a button that is already there stays, whatever the
        // conditions say now.
        btnPause->visible |= battle() && !battle()->start.script && !g_CombatSystem.balanceAckData;
    }
    void play(double seconds);  // at once

    struct Field : CombatField {  // passes on what the window itself shows
        explicit Field(qoCombatWnd& window) : window(window) {}
        void newRound(int) override { window.updateRound(); }
        void newWave(ForceType side) override { window.newWave(side); }
        void formation() override { window.sides->showFormationEffect(); }
        void readyStart() override { window.readyStart(); }
        void pkShow(ForceType winner) override { window.pkShow(winner); }
        void legendFull() override { g_Audio.playSound(UI_BATTLE_MPFULL); }
        void screen(const qoHero& hero, bool splash) override {
            CombatField::screen(hero, splash);
            if (!splash) return;
            window.boss->makeRoom(1.1f);
            window.endCall();
        }
        // The boss's plate gives way for the whole show when it begins, and a room of 0 at its end
        // takes that back.
        void legend(int god, ForceType side, bool begins) override {
            constexpr float WholeShow = 7;
            CombatField::legend(god, side, begins);
            window.boss->makeRoom(begins ? WholeShow : 0);
            if (begins) window.endCall();
        }
        void qteRing(const qoHero* target) override;
        void qteGrade(EQTEEval eval) override;
        void qteCombo(const qoHero& attacker) override { window.qte->combo(attacker); }
        void energyBall(int ball, const qoHero& dead) override { window.legend->drop(ball, dead.fixPosition); }
        void energyBallGathered(int ball, int energy) override { window.legend->gathered(ball, energy); }
        // Round 0 stands for the start of a wave, which may also introduce a boss; other rounds
        // just look for their lines. True means that somebody talks and the battle waits.
        bool talk(int section, int round) override { return round ? roundCombatTalk(section, round) : startCombatTalk(section); }
        void finish(int winForce) override;
        qoCombatWnd& window;
    } field{*this};
private:
    qoCombat* battle() const { return g_CombatSystem.battle.get(); }
    int level() const { return g_Self->getLevel(); }
    int vip() const { return g_GameData["BaseInfo"]["VipLevel"].num(); }
    std::string autoKey() const { return g_Login.account + "_" + qoGameCore::getConfigValue("lastServerId") + "_autocombat"; }
    std::string speedKey() const { return "CombatSpeed_" + g_GameData["BaseInfo"]["PlayerId"].text(); }
    // Guards the controls that make sense only while both sides still have somebody standing:
    // breaking through and choosing a target.
    bool fights() const {
        return battle() && battle()->fighting() && battle()->getLivedHeroCount(ForceType::Left) &&
               battle()->getLivedHeroCount(ForceType::Right);
    }

    void updateRound();
    void updateCountdown(float dt);
    void newWave(ForceType side);
    void readyStart();
    // Looks the call up by name instead of keeping a pointer, since the call removes itself when
    // its animation ends.
    void endCall() {  // to begin: somebody has, and shows it in the same place
        if (Ref<Node> call = findNode(field.root, "readyStart")) call->remove();
    }
    void pkShow(ForceType winner);
    void count(Point at, int value);
    void showTarget();
    void refreshHeroUIList();
    void refreshButtons();
    static void slide(Node& panel, float from);

    void onPause();
    void onAuto();
    void onSpeed();
    void onBreak();
    void onFocus();

    Ref<Node> initiative;  // of both sides, before players' fights
    Ref<Node> wave;        // of the enemies
    Ref<Button> btnPause, btnAuto, btnMuilt, btnBreak, btnFocus;
    Ref<Digits> lbRound, lbPvPCountdown, lbFocusCD;
    Ref<Label> lbRoundSection, lbTarget;
    std::vector<Ref<qoCombatHeroUI>> heroUIList;
    std::optional<LegendPanel> legend;
    std::optional<QtePanel> qte;
    std::optional<BossPanel> boss;
    std::optional<SidesPanel> sides;
    std::optional<BarragePanel> barrage;
    // One part of the layout that slides in and out. home is where it rests, and from is how far
    // off it starts, upwards when positive.
    struct Panel {
        std::string name;
        float from;
        Ref<Node> node;
        Point home;
    };
    std::vector<Panel> panels;
    // Holds only the normal or the double speed. The break speed goes straight to g_CombatSystem,
    // so switching it off finds here what to go back to.
    int lastSpeed = COMBAT_SPEED_10;  // the player's choice
    bool fastResulting = false;
    // Counts on from the moment the clock shows zero; once it reaches the delay, it also keeps the
    // message from coming twice. prepare sets it back.
    float sinceTimeOver = 0;
};

static Window<qoCombatWnd> window("Combat", FullScreen);
void showCombat() { window.show().present(); }
qoCombatView* combatView() { return window.get().prepare(); }
void hideCombatUI() {
    if (auto* shown = window.shown()) shown->hideUI();
}
void showCombatUI() {
    if (auto* shown = window.shown()) shown->showUI();
}
void hideCombatHeros() {
    if (auto* shown = window.shown()) shown->field.hideHeros();
}
// Gives the place of the figure on the field, not the position that the battle keeps for the hero.
Point seenAt(const qoHero& hero) {
    Figure& figure = window.get().field.figure(hero);
    return {figure.x, figure.y};
}
void leaveCombat() {
    g_CombatSystem.finish();
    window.hide();
}

// After an error the player may leave any battle.
static Refused refusal([](int) {
    // Battles with a time limit start without the button, and this is how they get it. During a
    // guide it stays away.
    if (auto* shown = window.shown(); shown && !g_Guide->isGuiding()) shown->offerPause();
});

// A battle mustn't tell a window that is no more. By the time this one is freed, the next may have begun one of its own: that goes on.
qoCombatWnd::~qoCombatWnd() {
    if (g_CombatSystem.view == &field) g_CombatSystem.finish();
}

// ---- The window's life

void qoCombatWnd::init() {
    ticks = true;
    // The field has two layers: root lies beneath the whole layout, front inside one of its nodes.
    // Whoever changes the speed of one must change the other as well, or they drift apart.
    add(field.root, -1);
    Layout ui = load("xkbi/combat.xkbi");
    ui.node("front")->add(field.front);
    btnPause = ui.button("btnPause");
    btnAuto = ui.button("btnAuto");
    btnMuilt = ui.button("btnMuilt");
    btnBreak = ui.button("btnBreak");
    btnFocus = ui.button("btnFocus");
    lbRound = ui.digits("lbRound");
    lbPvPCountdown = ui.digits("lbPvPCountdown");
    lbFocusCD = ui.digits("lbFocusCD");
    wave = ui.node("wave");
    lbRoundSection = ui.label("lbRoundSection");
    lbTarget = ui.label("lbTarget");
    btnPause->tap = [this] { onPause(); };
    btnAuto->tap = [this] { onAuto(); };
    btnMuilt->tap = [this] { onSpeed(); };
    btnBreak->tap = [this] { onBreak(); };
    btnFocus->tap = [this] { onFocus(); };
    // Panels from the top start 120 above their place, those from the bottom 200 below it. The
    // names are also keys: showUI and newWave look up "console" and "boss" here without checking
    // that they were found.
    constexpr float Above = 120, Below = -200;
    for (auto [name, from] :
         {std::pair{"round", Above},
          {"target", Above},
          {"btnPause", Above},
          {"console", Below},
          {"auto", Below},
          {"multiple", Below},
          {"break", Below},
          {"focus", Below},
          {"bullets", Below},
          {"legend", Below},
          {"boss", Above},
          {"formation", Above},
          {"versus", Above}}) {
        Ref<Node> node = ui.node(name);
        // The home must be noted here, before any slide or shift has moved the node.
        panels.push_back({name, from, node, {node->x, node->y}});
    }
    for (int i = 0; i < 5; i++) {
        heroUIList.push_back(make<qoCombatHeroUI>());
        heroUIList.back()->name = "hero" + std::to_string(i + 1);
        heroUIList.back()->anchor = {0.5f, 0};
        ui.node("console")->add(heroUIList.back());
    }
    legend.emplace(ui, *field.bubbles);
    qte.emplace(ui);
    boss.emplace(ui);
    field.bubbles->plate = ui.node("bossPlate");
    field.bubbles->round = findNode(ui.node("round"), "plate");
    sides.emplace(ui);
    barrage.emplace(ui);
    // Compared as text: "2", which onSpeed writes for double speed, is greater than "1", while "1"
    // and an empty value give normal speed.
    lastSpeed = qoGameCore::getConfigValue(speedKey()) > "1" ? COMBAT_SPEED_20 : COMBAT_SPEED_10;
}

// Sets back what the last battle may have left behind, since the same window serves one battle
// after another: the pause, the break speed, the run-out clock, and the two shows that lie on the
// field itself.
qoCombatView* qoCombatWnd::prepare() {
    rememberPlayer();
    field.load(g_CombatSystem.combatSceneId);
    field.bubbles->visible = true;
    field.root->speed = field.front->speed = 1;  // the last one may have been left while it stood still
    fastResulting = false;
    sinceTimeOver = 0;
    if (initiative) initiative->remove();
    endCall();
    g_CombatSystem.speed = lastSpeed;
    return &field;
}

void qoCombatWnd::present() {
    if (!battle()) return;
    CombatType type = battle()->start.type;
    bool scripted = battle()->start.script, pvp = battle()->isPvP();
    // These battles run at double speed whatever the player chose; the value saved under speedKey
    // isn't touched here.
    if (type == COMBAT_TYPE_LEGIONBATTLE) lastSpeed = COMBAT_SPEED_20;
    g_CombatSystem.setSpeed(scripted ? COMBAT_SPEED_10 : lastSpeed);
    // Three cases: too low a level or a script switches automatic fighting off, an ordinary battle
    // takes the player's saved choice, and a fight between players leaves the setting as it is.
    if (level() < AutoLevel || scripted) g_CombatSystem.setAutoCombat(false);
    else if (!pvp) g_CombatSystem.setAutoCombat(qoGameCore::getConfigValue(autoKey()) == "1");
    btnPause->visible = !scripted && !hasTimeLimit(type);
    // Clock and pause button take turns, so this must come before the guide hides the button:
    // otherwise a guided battle without a time limit would show a clock.
    lbPvPCountdown->visible = !scripted && !btnPause->visible;
    btnPause->visible &= !g_Guide->isGuiding();
    findNode(this, "btnLegendDetail")->visible = !scripted;
    refreshButtons();
    refreshHeroUIList();
    showTarget();
    updateRound();
    legend->refresh(*battle());
    boss->refresh(*battle());
    sides->refresh(*battle());
    barrage->refresh(*battle());
    field.preload->start(*battle());
    // Comes last: all is filled in by now, but the panels stay out of sight until showUI brings
    // them.
    hideUI();
}

void qoCombatWnd::onHide() {
    // The cards keep bare pointers to heroes, so they must let go of them when the window closes.
    for (auto& card : heroUIList) card->refresh(nullptr);
}

void qoCombatWnd::tick(float dt) {
    g_CombatSystem.update();
    // Asked only after the update, because that may have ended and freed the battle.
    if (!battle()) return;
    // Animations follow the battle: a speed of 200 plays them twice as fast, and a pause stops
    // them. Once the battle is over they run at normal speed, so that the end is shown at an even
    // pace.
    field.root->speed = field.front->speed = g_CombatSystem.isPause() ? 0 : battle()->isOver() ? 1 : float(battle()->speed) / 100;
    field.update(*battle());
    for (auto& card : heroUIList) card->update();
    legend->update(*battle());
    boss->update(*battle(), dt, field.front->speed);
    qte->update(*battle());
    barrage->update(*battle(), dt);
    // The wait is counted in rounds, not seconds, and zero means that a target may be chosen.
    int wait = battle()->focus.getCountdown();
    lbFocusCD->visible = wait > 0;
    btnFocus->grey = wait > 0 ? Yes : AsAbove;
    lbFocusCD->show(wait);
    updateCountdown(dt);
}

// ---- Panels

void qoCombatWnd::slide(Node& panel, float from) {
    panel.visible = true;
    panel.stop();
    panel.y += from;
    panel.run().moveBy(0, -from, 0.3f).ease(Out);
}

void qoCombatWnd::hideUI() {
    qte->reset();
    barrage->reset();
    boss->calm();
    sides->closeTips();
    for (auto& panel : panels) {
        // A slide may still be running, and showUI may have shifted the panel for a players'
        // fight. Without stopping and putting it home, the next slide would begin from the wrong
        // place.
        panel.node->stop();
        panel.node->put(panel.home.x, panel.home.y);
        panel.node->visible = false;
    }
}

void qoCombatWnd::showUI() {
    // The console is wanted in every battle, so its being visible tells that the controls are
    // already up. A second call must end here: the pause button is shifted relative to where it
    // stands and would sink by another 144.
    if (!battle() || std::ranges::find(panels, "console", &Panel::name)->node->visible) return;
    bool scripted = battle()->start.script;
    bool versus = sides->refreshRecord(*battle());
    Point waveAt = versus ? WaveBelow : WaveBeside, clockAt = versus ? ClockBelow : ClockBeside;
    wave->put(waveAt.x, waveAt.y);
    lbPvPCountdown->put(clockAt.x, clockAt.y);
    bool told = battle()->start.type == COMBAT_TYPE_LEVEL || battle()->start.type == COMBAT_TYPE_TRIAL;
    if (told) barrage->begin();
    for (auto& panel : panels) {
        // The rule for names without a line of their own: scripted battles show the console and
        // the legend panel and leave out the rest. The lines below override it for single panels.
        bool wanted = panel.name == "console" || panel.name == "legend" || !scripted;
        if (panel.name == "boss") wanted = boss->hasBoss();
        if (panel.name == "bullets") wanted = told;
        if (panel.name == "versus") wanted = versus;
        if (panel.name == "break") wanted = level() >= BreakLevel && !scripted;
        if (panel.name == "focus") wanted = level() >= FocusLevel && !battle()->isPvP() && !scripted;
        // The shift must come before slide, which takes the current position as its goal. hideUI
        // undoes it later.
        if (panel.name == "target" && versus) panel.node->put(panel.home.x + BesideSeals.x, panel.home.y + BesideSeals.y);
        if (panel.name == "btnPause" && versus) panel.node->y -= BelowPlayers;
        // The clock's visibility, set in present, serves as the sign of a time limit.
        if (panel.name == "btnPause") wanted = !lbPvPCountdown->visible && !scripted && !g_Guide->isGuiding();
        if (wanted) slide(*panel.node, panel.from);
    }
    if (!battle()->isPvP() && !battle()->isOver()) guideFirstAutoCombat();
}

void qoCombatWnd::updateRound() {
    auto& round = battle()->round;
    // Trials limited in rounds show the accumulated count, and the wave is hidden for them; other
    // battles show the current count.
    bool all = battle()->start.trial == ETrialType::LimitRoundKill || battle()->start.trial == ETrialType::LimitRoundSurvival;
    // Round 0, before the first blow, is shown as 1, and a count past the end as the last: with a
    // maximum of 20, 0 gives "1/20" and 21 gives "20/20". The clamp needs a maxRound of at least
    // 1.
    lbRound->show(fmt::format("{}/{}", std::clamp(all ? round.getAccumRound() : round.getCurRound(), 1, round.maxRound), round.maxRound));
    auto& enemy = battle()->getCombatPlayer(ForceType::Right);
    wave->visible = enemy.maxSection > 1 && !all;
    lbRoundSection->show(fmt::format("(第{}/{}波)", enemy.curSection, enemy.maxSection));
}

void qoCombatWnd::showTarget() {
    int rounds = battle()->round.maxRound;
    ETrialType trial = battle()->start.trial;
    lbTarget->show(
        trial == ETrialType::LimitRoundKill       ? fmt::format("{}回合内击杀Boss", rounds)
        : trial == ETrialType::LimitRoundSurvival ? fmt::format("{}回合内坚守存活", rounds)
        : trial == ETrialType::ImageFight         ? "击杀所有镜像敌人"
        : trial == ETrialType::GoldCopy           ? "伤害输出越高，获得奖励越多"
                                                  : "击杀所有敌人");
}

void qoCombatWnd::updateCountdown(float dt) {
    if (!lbPvPCountdown->visible) return;
    // Time of the battle, not of the window, so it follows the battle's speed. With 125 seconds
    // left the label reads "02:05".
    int left = std::max(MaxTime - int(battle()->now / Second), 0);
    lbPvPCountdown->show(fmt::format("{:02}:{:02}", left / 60, left % 60));
    constexpr float Delay = 1.5f;  // the answer to the result comes at once, and its own words would take the place of these
    // Leaves while time remains, or when the message has been shown, and otherwise adds this
    // frame. The message appears in the one frame where the sum first reaches the delay.
    if (left > 0 || sinceTimeOver >= Delay || (sinceTimeOver += dt) < Delay) return;
    showBubble("PVP战斗超时，判定挑战失败");
}

// The first hero stands on the right, next to the enemy.
void qoCombatWnd::refreshHeroUIList() {
    auto heros = battle()->getHeros(battle()->getMyForceType());
    float width = 116, middle = 300;
    for (int i = 0; i < int(heroUIList.size()); i++) {
        // Centres the cards on 300 at steps of 116: three heroes stand at 416, 300 and 184. Cards
        // without a hero get a null below and hide.
        heroUIList[i]->put(middle + width * (float(heros.size()) - 1) / 2 - float(i) * width, 0);
        heroUIList[i]->refresh(i < int(heros.size()) ? heros[i] : nullptr);
        heroUIList[i]->hinted = level() < 3 && i < int(heros.size()) && heros[i]->templateId == FirstHero;
    }
}

void qoCombatWnd::newWave(ForceType side) {
    // A new wave of the player's own side brings other heroes, and the cards must point at these.
    if (side == battle()->getMyForceType()) refreshHeroUIList();
    updateRound();
    sides->refreshRecord(*battle());
    // Fills the queue again from the heroes who are there now, as the newcomers may bring other
    // skills.
    field.preload->start(*battle());
    // From here on it is about the boss, whose plate is looked at again only when the enemies'
    // last wave comes on.
    if (side != ForceType::Right || !battle()->getCombatPlayer(side).isLastSection()) return;
    boss->refresh(*battle());
    if (battle()->getBossHero() && battle()->start.type == COMBAT_TYPE_LEVEL) boss->warn();
    auto& plate = *std::ranges::find(panels, "boss", &Panel::name);
    if (!boss->hasBoss()) plate.node->visible = false;
    else if (!plate.node->visible) slide(*plate.node, plate.from);
}

void qoCombatWnd::readyStart() {
    showUI();
    // Only before the very first round, as readyStart may come again later in the same battle.
    if (battle()->round.getAccumRound() == 0) legend->nameGifts(*battle());
    auto call = make<Skeleton>("effect/vorl/ui_zhandoukaishi/ui_zhandoukaishi");
    call->name = "readyStart";
    call->put(740, 400);
    call->play("animation", false, 1 / 1.2f);
    // Captures the bare pointer: a Ref held by the call's own callback would keep the skeleton
    // alive for good.
    call->ended = [call = call.get()] { call->remove(); };
    field.root->add(call, 3);
    g_Audio.playSound("audio/sound/effect_readygo.mp3");
}

// ---- Whose side begins

void qoCombatWnd::count(Point at, int value) {
    auto number = make<Digits>("font/rank_num_yellow.png");
    number->put(at.x, at.y);
    number->alpha = 0;
    number->show(1);
    // Counts from 1 to the value as t goes from 0 to 1: for 501 it shows 251 halfway. The floor
    // keeps whole digits on the way.
    auto rise = [number = number.get(), value](float t) { number->show(std::floor(1 + float(value - 1) * t)); };
    number->run().fadeTo(1, 0.125f).glide(rise, 1).wait(1.4f).fadeTo(0, 0.125f);
    initiative->add(number);
}

void qoCombatWnd::pkShow(ForceType winner) {
    initiative = make<Node>();
    initiative->put(740, 400);
    auto show = make<Skeleton>("effect/vorl/xianshouzhi/xianshouzhi_all");
    show->play(winner == ForceType::Left ? "zuo_720" : "you_720");
    initiative->add(show);
    count({-325, 180}, battle()->getCombatPlayer(ForceType::Left).pkValue);
    count({345, 180}, battle()->getCombatPlayer(ForceType::Right).pkValue);
    // The show removes itself after a while, yet initiative still refers to it, so that prepare
    // can take it away when the battle was left earlier.
    initiative->run().wait(10 / 3.f).remove();
    field.root->add(initiative, 3);
}

void qoCombatWnd::Field::finish(int winForce) {
    CombatField::finish(winForce);
    hideGodDetailWnd();
    // Measured against the player's own side, which needn't be the left one.
    bool won = winForce == int(window.battle()->getMyForceType());
    g_Audio.playMusic(won ? BGM_FIGHT_CHEER_WIN : BGM_FIGHT_CHEER_LOSE);
}

// The field is darkened around the attacker while a ring is up, and it must be lightened again:
// qteGrade does so after a grade, the branch without a target when no grade will come.
void qoCombatWnd::Field::qteRing(const qoHero* target) {
    if (!target) {
        lighten();  // who could have struck again may have fallen: then nobody is graded
        return window.qte->ring(*window.battle(), nullptr, {});
    }
    // The ring is centred on the avatar's focus point, given as an offset from where the hero
    // stands.
    auto middle = qoAvatarTable.getRecord(target->avatarId)->focusOffset;
    window.qte->ring(*window.battle(), target, {target->position.x + float(middle.x), target->position.y + float(middle.y)});
    if (const qoHero* attacker = window.battle()->qte.getQteAttack()) darken(figure(*attacker));
}

void qoCombatWnd::Field::qteGrade(EQTEEval eval) {
    window.qte->grade(eval);
    // Each grade but Bad shakes the field, if the player hasn't switched shaking off.
    if (eval != EQTEEval::Bad) scene->shake();
    lighten();
}

// ---- Controls

void qoCombatWnd::refreshButtons() {
    bool locked = level() < AutoLevel, on = g_CombatSystem.autoCombat;
    // The order decides: a fight between players shows its lock whatever the level, and the
    // player's choice counts only when neither lock applies.
    btnAuto->show(pictures + (battle()->isPvP() ? "auto_lock.png" : locked ? "auto_lock_2.png" : on ? "auto_on.png" : "auto_off.png"));
    btnMuilt->show(pictures + (battle()->start.type == COMBAT_TYPE_LEGIONBATTLE ? "multiple_lock2.png"
                               : locked                                         ? "multiple_lock.png"
                               : lastSpeed == COMBAT_SPEED_10                   ? "multiple_1.png"
                                                                                : "multiple_2.png"));
    btnBreak->show(pictures + (vip() < BreakVip ? "btn_breaklock.png" : "btn_break.png"));
    // Grey here means switched off, not forbidden: below the needed VIP level the button has a
    // lock picture and no grey, and from there on it is grey until the break speed runs.
    btnBreak->grey = vip() >= BreakVip && !fastResulting ? Yes : AsAbove;
}

void qoCombatWnd::onPause() {
    if (btnPause->visible) showCombatPause();
}

void qoCombatWnd::onAuto() {
    if (!battle()) return;
    if (battle()->isPvP()) return showBubble(nameOf(battle()->start.type) + "只能自动战斗");
    if (level() < AutoLevel) return showBubble("玩家6级开启【自动战斗】");
    bool on = !g_CombatSystem.autoCombat;
    g_CombatSystem.setAutoCombat(on);
    // Saved only when the switch really took place, since the refusals return earlier. present
    // reads this value at the next battle.
    qoGameCore::setConfigValue(autoKey(), on ? "1" : "0");
    refreshButtons();
    showBubble(on ? "已切换为自动战斗" : "已切换为手动战斗");
}

void qoCombatWnd::onSpeed() {
    if (!battle()) return;
    if (level() < AutoLevel) return showBubble("玩家6级开启【战斗加速】");
    lastSpeed = lastSpeed == COMBAT_SPEED_20 ? COMBAT_SPEED_10 : COMBAT_SPEED_20;
    // Saved under the player's id and read back in init.
    qoGameCore::setConfigValue(speedKey(), lastSpeed == COMBAT_SPEED_20 ? "2" : "1");
    if (battle()->start.type == COMBAT_TYPE_LEGIONBATTLE) lastSpeed = COMBAT_SPEED_20;
    g_CombatSystem.setSpeed(lastSpeed);
    // Choosing a speed ends the break speed; this must be cleared before refreshButtons, which
    // colours the break button by it.
    fastResulting = false;
    refreshButtons();
}

void qoCombatWnd::onBreak() {
    if (vip() < BreakVip) return showBubble("VIP达到4级开启【神速】");
    if (!fights()) return;
    // A toggle: the second tap goes back to lastSpeed, which the first left untouched.
    fastResulting = !fastResulting;
    g_CombatSystem.setSpeed(fastResulting ? COMBAT_SPEED_BREAK : lastSpeed);
    refreshButtons();
}

void qoCombatWnd::onFocus() {
    // Asked first, so that the checks below can rely on a battle. Each later one tells the player
    // why he can't choose now: players' fights, the wait after the last choice, or a QTE under
    // way.
    if (!fights()) return;
    if (battle()->isPvP()) return showBubble("pvp不能设置集火目标");
    if (int wait = battle()->focus.getCountdown()) return showBubble(fmt::format("集火冷却剩余{}回合", wait));
    if (battle()->qte.isQteFxVisible() || battle()->qte.getQteTarget()) return showBubble("当前正在QTE中");
    endCall();  // all stands still while he chooses, and those whom he may choose are to be seen
    field.uncover();
    showCombatFocus();
}

// Needs a battle. Runs up to 32 steps for each second asked for, so 2 gives at most 64, and stops
// early when the battle is over.
void qoCombatWnd::play(double seconds) {
    for (int i = 0; i < seconds * 32 && !battle()->isOver(); i++) {
        battle()->step();
        field.update(*battle());
        // Moves the animations by a 32nd of a second times the speed, so that they keep pace with
        // the steps: at speed 100 it is 100 / 3200 = 1/32.
        for (auto& layer : {field.root, field.front}) layer->update(float(battle()->speed) / 3200);
    }
}

void skipCombat(double seconds) { window.get().play(seconds); }
