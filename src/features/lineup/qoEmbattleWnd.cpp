// The window before every fight: both sides stand on the battlefield where they will fight, and the player's fingers still move his
// own. What a mode's fight is like it is told (embattle.h).
#include "Camp.h"
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "client/online/Mishap.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "embattle.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/qoCombatScene.h"
#include "features/legion/qoLegionHandler.h"
#include "features/tech/qoTechHandler.h"
#include "lineup.h"
#include "lineupControls.h"
#include "mates.h"
#include "qoFormation.h"
#include "qoFormationHelper.h"
#include "rules/battle/places.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/player/qoHeadBorderTable.h"
#include <algorithm>
#include <cmath>

// Lives on between fights: init builds the scene, both troops and the layout once, and setUp fills
// them anew for each fight. From then on refresh redraws everything from kFormation, kHired and
// fight, whether the player moved a hero, picked a helper or came back from another window.
class qoEmbattleWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void prepare(const Embattle& next);
    void comeBack();
    void onHide() override;
    bool onBack() override;
    // Gives back the way out of a fixed fight, in the flag that onBack reads as well as on the
    // button.
    void unfix() {
        fight.fixed = false;
        ui->button("close")->visible = true;
    }

    Embattle fight;
private:
    void setUp(const Embattle& next);
    void silence();
    void showOwn();
    void showEnemies();
    void showTeam();
    std::string whyNot() const;
    void onFight();
    void onFormationChanged();
    void announce();
    void showHead(int place, const Value& info);
    void talk();
    void say(int bubble, const Troop& troop, std::vector<std::string> qoHeroRecord::*lines);

    std::optional<Layout> ui;
    Ref<qoCombatScene> scene;
    Ref<Camp> own;
    Ref<Troop> enemies;
    // The shape last seen, so that the badge appears only when it changes.
    int lastShape = 0;
    Embattle waiting;  // while the player is at his formation
};
static Window<qoEmbattleWnd> window("Embattle", FullScreen);

// show comes first because prepare already needs the layout that init loads.
void embattle(const Embattle& fight) { window.show().prepare(fight); }
void hideEmbattle() { window.hide(); }
void showEmbattleAndRefreshItems() { window.show().comeBack(); }
void refreshTeamList() {
    if (auto* shown = window.shown()) shown->refresh();
}
void gotoPrevWnd() {
    // Works while the window is hidden too, since hiding leaves fight as it was; that is how a
    // finished battle finds its way back.
    if (auto& leave = window.get().fight.leave) leave();
}

// A fight that can't be begun holds nobody.
static Mishap failed([](Mishap::Kind) {
    if (auto* shown = window.shown()) shown->unfix();
});

Handler<Hired> kHired;
Value Hired::ids() const {
    Value ids = Value::list();
    // In the order picked, which is also that of the heads.
    for (auto& player : players) ids.add(player["PlayerBaseInfo"]["PlayerId"]);
    return ids;
}

// ---- Opening

static Point ownPlace(int cell) { return getCombatHeroPos(ForceType::Left, cell); }
static Point enemyPlace(int cell) { return getCombatHeroPos(ForceType::Right, cell); }

void qoEmbattleWnd::init() {
    scene = make<qoCombatScene>();
    enemies = make<Troop>(false, BattleCells, enemyPlace);
    own = make<Camp>(BattleCells, ownPlace);
    own->name = "own";
    enemies->name = "enemies";
    own->dropped = [](int, int from, int to) {
        // Below 1 there is no cell under the finger: nothing is exchanged or saved, and false says
        // that the drop didn't count.
        if (to < 1) return false;
        kFormation->exchange(from, to);
        kFormation->save();
        return true;
    };
    own->changed = [this] { onFormationChanged(); };
    add(scene);
    ui.emplace(load("xkbi/embattle.xkbi"));
    ui->root()->solid = false;  // the field behind it is for fingers too
    solid = true;
    tellSummaries(*ui);
    ui->onTap("btnFight", [this] { onFight(); });
    ui->onTap("btnFormation", [this] {
        // Copied before hiding, for another fight may overwrite the current one before comeBack
        // runs.
        waiting = fight;
        hide();
        showFormationWnd(true);
    });
    for (auto* head : {"head2", "head3"}) ui->onTap(head, showTeamForce);
    askAnew([] { return kLegionHandler->baseInfo()["MemberCount"]; },
            [this] {
                if (fight.team) askForMates(Mates::Legion);  // one of them may have been hired
            });
    on(Event_Update_Formation, [this] { onFormationChanged(); });
    on(Event_LegionTickOutAck, [this] {
        if (fight.forLegion) hide();
    });
}

void qoEmbattleWnd::prepare(const Embattle& next) {
    // The order matters: the speakers are chosen from the troops, and these are filled by the
    // refresh at the end of setUp.
    setUp(next);
    talk();
}

// What he has found out about his heroes there may have led him into another fight meanwhile.
void qoEmbattleWnd::comeBack() {
    if (waiting.forLegion && !g_Self->hasLegion()) return hide();  // he has been thrown out meanwhile
    setUp(waiting);
    silence();
}

void qoEmbattleWnd::setUp(const Embattle& next) {
    fight = next;
    // The battle that follows takes its scene and talk from here, so they must be replaced for
    // each fight, even with the default 1 and 0.
    g_CombatSystem.combatSceneId = fight.scene;
    g_CombatSystem.combatTalkId = fight.talk;
    scene->load(fight.scene);
    // Both troops were made once in init and are put back into the scene after each load.
    scene->add(enemies, Figures);
    scene->add(own, Figures);

    Value info = g_GameData["BaseInfo"];
    ui->image("ownFace")->show(qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()));
    ui->image("ownBorder")->show(qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image);
    ui->label("ownName")->show(g_Self->getName());
    ui->image("foeFace")->show(fight.face);
    ui->image("foeBorder")->show(qoHeadBorderTable.getHeadBorderPath(fight.border).image);
    ui->label("foeName")->show(fight.enemy);
    ui->node("foePower")->visible = fight.power > 0;
    auto power = ui->digits("enemyPower");
    // Power may be a sum of fractions; 1234.9 is shown as 1234.
    power->show(std::floor(fight.power));
    // The word stands left of the number and so must be placed after it is shown, when its width
    // is known. At x 500, with a width of 120 scaled by 0.5, it goes to 500 - 60 - 10 = 430.
    ui->node("foeWord")->x = power->x - power->width * power->scale - 10;
    ui->node("knowledge")->visible = fight.knowledge;
    ui->node("team")->visible = fight.team;
    ui->node("inspired")->visible = fight.inspired;
    ui->button("close")->visible = !fight.fixed;

    // Set before anything is drawn, so that opening the window doesn't announce a shape that was
    // already there.
    lastShape = kFormation->getTechId();
    refresh();
}

void qoEmbattleWnd::refresh() {
    // The player's side comes first: in a mirror fight showEnemies copies what stands there.
    // Likewise those who left are dropped before the heads are drawn.
    showOwn();
    showEnemies();
    dropWhoLeft(kHired->players);
    showTeam();
    // Grey is only a look: a tap still reaches onFight, which tells the reason.
    ui->node("btnFight")->grey = whyNot().empty() ? AsAbove : Yes;
}

void qoEmbattleWnd::showOwn() {
    own->refresh();
    ui->digits("power")->show(kFormation->getCombatPower());
    ui->digits("knowledgeSum")->show(kFormation->getKnowledge());
    ui->get<ShapeSign>("shape")->refresh();
    ui->get<GodFrame>("god")->refresh();
    ui->get<Dot>("notify")->show(kRedPointHandler->hasRedPoint(ERedPointType::Formation));
    // Loading starts now so that the battle finds the sounds ready; onFight and onHide stop it.
    for (int cell = 1; cell <= BattleCells; cell++) g_Audio.preLoadMgr.preHero(own->heroIn(cell));
}

void qoEmbattleWnd::showEnemies() {
    std::vector<Standing> heroes;
    // Mirror goes before enemies, which such a fight may have set as well. With neither, the other
    // side is empty.
    if (fight.mirror) heroes = own->standing();
    else if (fight.enemies) heroes = fight.enemies();
    enemies->show(heroes);
    for (auto& hero : heroes) g_Audio.preLoadMgr.preHero(hero.hero);
}

// ---- What the player changes

void qoEmbattleWnd::onFormationChanged() {
    // Nothing is drawn while hidden, as setUp or the next refresh will do it; the shape is noted
    // so that the badge doesn't appear late.
    if (!isShow()) {
        lastShape = kFormation->getTechId();
        return;
    }
    refresh();
    // The bubbles were placed over heroes who may have moved or left.
    silence();
    announce();
}

void qoEmbattleWnd::announce() {
    int shape = kFormation->getTechId();
    // exchange stores the new shape and returns the old: going from 3 to 5 shows the badge, and
    // the next change of heroes with 5 still set doesn't.
    if (std::exchange(lastShape, shape) != shape)
        ui->get<qoFormationBadge>("badge")->show(shape, kTechHandler->getStudyedTech(shape)["Level"].num());
}

// ---- Players who join

void qoEmbattleWnd::showHead(int place, const Value& info) {
    std::string number = std::to_string(place);
    ui->image("face" + number)->show(info ? qoIconHelper::getPlayerHeadIconPath(info["HeadId"].num()) : "");
    ui->image("border" + number)->show(info ? qoHeadBorderTable.getHeadBorderPath(info["HeadBorderId"].num()).image : "");
    // Place 1 is the player's own and has no sign for being free.
    if (place > 1) ui->node("free" + number)->visible = !info;
}

void qoEmbattleWnd::showTeam() {
    auto& hired = kHired->players;
    showHead(1, g_GameData["BaseInfo"]);
    // The first hired player takes place 2, the second place 3; with one hired, place 3 gets an
    // empty Value and shows as free.
    for (size_t i = 0; i < 2; i++) showHead(int(i) + 2, i < hired.size() ? hired[i]["PlayerBaseInfo"] : Value());
}

// ---- One of them provokes, one of his answers

void qoEmbattleWnd::say(int bubble, const Troop& troop, std::vector<std::string> qoHeroRecord::*lines) {
    std::string number = std::to_string(bubble);
    std::vector<Standing> speakers = troop.standing();
    // A hero without a line of the wanted kind can't be chosen.
    std::erase_if(speakers, [&](auto& hero) { return (qoHeroTable[hero.hero].*lines).empty(); });
    auto coversSomebody = [&](const Standing& speaker) {
        return std::ranges::any_of(troop.standing(), [&](const Standing& other) {
            // A bubble rises over its speaker's head, so it hides whoever stands higher and less
            // than 200 to the side: speaking at (300, 200) covers a hero at (420, 280), but not
            // one at (520, 280). One side's places do for both.
            Point own = ownPlace(speaker.cell), behind = ownPlace(other.cell);  // the sides mirror each other
            return behind.y > own.y && std::abs(behind.x - own.x) < 200;
        });
    };
    auto isBesideInitiative = [&](const Standing& speaker) { return &troop == own.get() && fight.knowledge && speaker.cell == 7; };
    auto spare = [&](auto covers) {  // who would cover something with his bubble, as long as another can speak
        // If everybody left would cover something, nobody is removed, so this never silences a
        // troop.
        if (!std::ranges::all_of(speakers, covers)) std::erase_if(speakers, covers);
    };
    // First the heroes, then the sign: the second call chooses only among those whom the first has
    // left, so keeping a hero in view counts for more.
    spare(coversSomebody);
    spare(isBesideInitiative);
    Node& node = *ui->node("taunt" + number);
    // Hidden by alpha because talk and silence switch visible on their own, and would bring back
    // an empty bubble.
    node.alpha = speakers.empty() ? 0 : 1;
    if (speakers.empty()) return;
    const Standing& speaker = speakers[size_t(randomInt(0, int(speakers.size()) - 1))];
    auto& words = qoHeroTable[speaker.hero].*lines;
    TextStyle style{.size = 22, .color = rgb(0x1C1A17), .align = 0.5f};
    Ref<Label> line = ui->label("line" + number);
    line->restyle(style);
    line->show(words[size_t(randomInt(0, int(words.size()) - 1))]);
    if (line->width > 260) {  // in lines of the same length
        style.width = line->width / std::ceil(line->width / 260) + 24;
        line->restyle(style);
    }
    Ref<Image> plate = ui->image("plate" + number);
    // Only after the last restyle, since wrapping changes both width and height. The text keeps 22
    // free on each side.
    plate->resize(line->width + 44, line->height + 44);
    plate->show("image/main/main_hitme.png");
    line->put(0, line->height / 2 + 28);
    constexpr float Powers = 624;  // the fighters' numbers begin there: a rider's helmet is hidden rather than they
    Point head = troop.headOf(speaker.cell);
    // With a plate 100 high the bubble stands at 524 at most, so a head at 560 gets it there
    // instead of at 568.
    node.put(head.x, std::min(head.y + 8, Powers - plate->height));
}

void qoEmbattleWnd::talk() {
    Ref<Node> provoke = ui->node("taunt1"), answer = ui->node("taunt2");
    say(1, *enemies, &qoHeroRecord::shortWord1);
    say(2, *own, &qoHeroRecord::shortWord2);
    provoke->visible = true;
    answer->visible = false;
    // An earlier talk may still be running, and its steps would hide the new bubbles too soon.
    provoke->stop();
    // The provocation stands alone for three seconds, then the answer replaces it for three more.
    // All steps run on the first bubble, so stopping that one node ends both.
    provoke->run()
        .wait(3)
        .then([answer = answer.get()] { answer->visible = true; })
        .then([provoke = provoke.get()] { provoke->alpha = 0; })
        .wait(3)
        .then([answer = answer.get()] { answer->visible = false; });
}

void qoEmbattleWnd::silence() {
    ui->node("taunt1")->visible = ui->node("taunt2")->visible = false;
    // Hiding alone wouldn't do: a step still waiting would make the answer visible again.
    ui->node("taunt1")->stop();
}

// ---- To battle, or away

std::string qoEmbattleWnd::whyNot() const {
    // An empty line-up is named before the mode's own reason. An empty text means that the fight
    // may begin, and so does a mode without a refusal.
    if (kFormation->isEmpty()) return "请选择上阵角色";
    return fight.refusal ? fight.refusal() : "";
}

void qoEmbattleWnd::onFight() {
    // Asked again at the tap, for a refusal can change without any refresh in between.
    if (std::string why = whyNot(); !why.empty()) return showBubble(why);
    g_Audio.preLoadMgr.stop();
    // The window stays open: here the fight is only asked for, and the mode may still answer with
    // a bubble.
    if (fight.fight) fight.fight();
}

bool qoEmbattleWnd::onBack() {
    // true with nothing done: the back key is used up, and the player stays.
    if (fight.fixed) return true;
    // Hidden before the earlier window opens; fight survives hiding, so gotoPrevWnd still finds
    // leave.
    hide();
    gotoPrevWnd();
    return true;
}

void qoEmbattleWnd::onHide() { g_Audio.preLoadMgr.stop(); }
