// The player's line-up, for every fight to come: heroes are dragged from the list to their cells, from cell to cell, and away.
// Each move is saved at once.
#include "Camp.h"
#include "Reach.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "client/ui/fit.h"
#include "features/battle/view/qoCombatScene.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/guide/qoGuide.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "features/rank/rank.h"
#include "features/tech/qoTechHandler.h"
#include "lineup.h"
#include "lineupControls.h"
#include "qoFormation.h"
#include "qoFormationHelper.h"
#include "rules/battle/places.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/gods/qoGodTables.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tech/qoTechTable.h"
#include <algorithm>
#include <fmt/core.h>

// Holds no line-up of its own. Moves go into kFormation through dropped() and onAutoFormation(),
// and lineUp() draws the ground, the list, the shapes and the partners from there again.
// onChange() adds announce(), which waits and then tells of the shape if it is another one than
// before; a plain refresh() only draws.
class qoFormationWnd : public qoBaseWnd {
public:
    void init() override;
    void open(bool fromEmbattle);
    void onHide() override;
    bool onBack() override;
    void refresh() override { lineUp(0); }
private:
    void onChange(float pause = 0) {
        lineUp(pause);
        announce();
    }
    void lineUp(float pause);  // the figures walk to their places after that time
    void refreshHeroes();
    void refreshShapes();
    void refreshPartners();
    void announce();
    void onCell(int cell);
    void onAutoFormation();

    std::optional<Layout> ui;
    Ref<Camp> camp;
    std::vector<Ref<Node>> locks;  // of the partners' cells
    std::vector<Ref<Dot>> calls;   // on those that wait for somebody
    int lastTechId = 0;            // the shape that the player has been told of
    int autos = 0;                 // line-ups made for him: each takes the next shape
    // Set by each open() and used up by onHide(), so one visit goes back at most once.
    bool backToEmbattle = false;
};
static Window<qoFormationWnd> window("Formation", FullScreen, [] { showFormationWnd(); });
void showFormationWnd(bool fromEmbattle) { window.show().open(fromEmbattle); }

static Link way("formation", [] { showFormationWnd(); });

// Partners stand behind the back column.
static Point place(int cell) {
    if (!qoFormation::isPartnerCell(cell)) return getCombatHeroPos(ForceType::Left, cell);
    // Cell 10 stands 170 to the left of cell 7, 11 of cell 8 and 12 of cell 9, so partners follow
    // if the places of battle are moved.
    Point back = getCombatHeroPos(ForceType::Left, cell - 3);
    return {back.x - 170, back.y};
}

// ---- The rules of moving heroes

static bool refuse(const char* why) {
    showBubble(why);
    return false;
}

// Decides a move and carries it out. From is 0 for a hero out of the list, to is 0 where there is
// no cell. True means that kFormation has changed and the save has been sent; with false nothing
// has been touched.
static bool dropped(int hero, int from, int to) {
    bool fights = from && !qoFormation::isPartnerCell(from), alone = kFormation->getWorkingHeroCount() <= 1;
    if (to == Camp::Away) {
        // A hero from the list who is let go beside the ground has no cell to leave.
        if (!from) return false;
        if (fights && alone) return refuse("至少要上阵一位角色");
        kFormation->remove(from);
    } else {
        if (!to || qoFormation::isLocked(to)) return false;
        // Only somebody from the list or from a partner's cell who comes to an empty cell of
        // battle makes one more who fights. On a taken cell he changes places with its hero or
        // puts him out, and the number stays, so a full line-up allows that.
        bool joins = !fights && !qoFormation::isPartnerCell(to) && !kFormation->at(to);
        if (joins && kFormation->getWorkingHeroCount() >= MAX_FIGHT_CELL) return refuse("可上阵战斗角色已满");
        // The last one who fights may not go to a partner's cell, even if the partner there would
        // change places with him.
        if (fights && qoFormation::isPartnerCell(to) && alone) return refuse("至少要上阵一位角色");
        // From the ground the two change places; from the list the newcomer takes the cell and
        // whoever stood there leaves the line-up.
        if (from) kFormation->exchange(from, to);
        else kFormation->replace(to, hero);
    }
    kFormation->save();
    return true;
}

// ---- The window

void qoFormationWnd::init() {
    auto scene = make<qoCombatScene>();
    scene->load(1);
    for (auto& layer : scene->children()) layer->y += 96;  // the list hides the foot, and the heroes stand higher than in a fight
    camp = make<Camp>(AllCells, place);
    camp->name = "own";
    camp->scale = 1.12f;
    camp->put(140, 14);
    camp->dropped = dropped;
    camp->changed = [this] { onChange(); };
    camp->tapped = [this](int cell) { onCell(cell); };
    scene->add(camp, Figures);
    add(scene);
    ui.emplace(load("xkbi/formation.xkbi"));
    ui->root()->solid = false;  // the ground behind it is for fingers too
    solid = true;
    tellSummaries(*ui);
    ui->onTap("btnAuto", [this] { onAutoFormation(); });
    ui->onTap("btnShapes", [this] { ui->node("shapes")->visible = true; });
    ui->get<Pad>("beside")->tapped = [this] { ui->node("shapes")->visible = false; };
    auto shelf = ui->get<Reach>("shelf");
    // A hero pulled out of the list is handed to the camp with the touch that pulls him, and
    // letting go is passed on as well, so a drag that begins in the list can end on the ground.
    shelf->pulled = [camp = camp.get()](int hero, const Touch& touch) { camp->bring(hero, touch); };
    shelf->released = [camp = camp.get()](int, const Touch& touch) { camp->lift(touch); };
    for (int position = EParterAttrType::Attack; position <= EParterAttrType::HP; position++) {
        Point at = place(BattleCells + position);
        auto stand = make<Image>("image/formation/formation_part.png", 140.f, 66.f);
        auto seal = make<Image>(fmt::format("image/formation/formation_supp_{}.png", position), 36.f, 36.f);
        auto lock = make<Image>("image/common/lock.png", 44.f, 44.f);
        auto level = make<Label>(TextStyle{.size = 20, .color = rgb(0xF7F0E0), .outline = 2, .align = 0.5f},
                                 fmt::format("(玩家{}级)", kTechHandler->getParterTechOpenLevel(position)));
        stand->put(at.x, at.y - 8);
        seal->put(at.x - 78, at.y + 14);
        lock->put(at.x, at.y + 18);
        level->put(22, -22);
        lock->add(level);
        camp->add(stand, -20);
        camp->add(seal, -5);
        camp->add(lock, 900);
        // Locks and calls grow together, one for each position in order, and refreshPartners()
        // counts on it: index 0 is cell 10, index 2 is cell 12.
        locks.push_back(lock);
        auto call = make<Dot>();
        call->name = fmt::format("call{}", BattleCells + position);
        call->put(at.x + 52, at.y + 14);
        camp->add(call, 900);
        calls.push_back(call);
    }
    auto heroes = ui->rows("heroes");
    for (auto* more : {"before", "after"}) breathe(*ui->node(more));
    heroes->scrolled = [this, heroes = heroes.get()] {
        // An arrow shows only if more than 1 is left to scroll on its side, so a tiny remainder at
        // the end doesn't keep it there.
        ui->node("before")->visible = heroes->offset().x > 1;
        ui->node("after")->visible = heroes->more(Scroll::Side) > 1;
    };
    // The answer to a save can bring another shape than the one drawn here, so the wait in
    // announce() starts anew with it. A hidden window tells nothing.
    on(Event_Update_Formation, [this] {
        if (isShow()) announce();
    });
}

void qoFormationWnd::open(bool fromEmbattle) {
    backToEmbattle = fromEmbattle;
    // Noted before onChange(), so that the shape already standing when the window opens isn't told
    // as a new one.
    lastTechId = kFormation->getTechId();
    onChange();
}

void qoFormationWnd::lineUp(float pause) {
    camp->refresh(pause);
    refreshHeroes();
    refreshShapes();
    refreshPartners();
    // The power is the server's last number and follows a move only once the answer is in; the
    // knowledge is summed from the heroes in their cells and follows at once.
    ui->digits("power")->show(kFormation->getCombatPower());
    ui->digits("knowledge")->show(kFormation->getKnowledge());
    ui->get<GodFrame>("god")->refresh();
    // No weapon, or an id that the table doesn't have, gives null; the name, the hint and the
    // noGod node all go by that.
    auto* god = qoGodBaseTable.find(g_GameData["GodInfo"]["GodId"].num());
    ui->label("godName")->show(god ? god->name : "神兵");
    ui->label("godHint")->show(god ? "轻点更换神兵" : "尚未开启");
    ui->node("noGod")->visible = !god;
}

void qoFormationWnd::refreshHeroes() {
    std::vector<Value> heroes = kHeroHandler->getSortedHeros();
    auto shelf = ui->get<Reach>("shelf");
    ui->rows("heroes")->fill(int(heroes.size()), [&](const Layout& row, int index) {
        Value entry = heroes[size_t(index)], info = entry["HeroBaseInfo"];
        int hero = info["TemplateId"].num();
        bool fights = kFormation->isWorking(hero), helps = kFormation->isPartner(hero);
        auto head = row.get<qoItem>("head");
        head->refreshHero(info, !fights && !helps);
        head->setNeedTip(false);
        HeroName name = heroName(info);
        row.label("name")->show(name.text);
        row.label("name")->color(qoColor::getItemColor(name.color));
        fitWidth(*row.label("name"), row.root()->width - 8);
        row.image("mark")->show(fights ? "image/formation/formation_work.png" : helps ? "image/formation/formation_zhiyuan.png" : "");
        auto card = row.button("card");
        // A held 0 means that there is nobody to pull. Partners and idle heroes keep their id and
        // can be pulled from here.
        card->down = [shelf = shelf.get(), hero, fights] { shelf->hold(fights ? 0 : hero); };  // who fights is moved on the ground
        // Keeps the id and looks the hero up when tapped, so the window shows him as he is then,
        // not as he was when the row was filled.
        card->tap = [hero] { showRankTipSingleWnd(kHeroHandler->getHeroByTemplateId(hero), true); };
    });
}

// ---- Shapes

void qoFormationWnd::refreshShapes() {
    int tech = kFormation->getTechId();
    // The cells can draw a shape that the player hasn't studied. It is then described as shape 0,
    // which gives the texts for no shape, though tech keeps its id for the list below.
    Value studied = kTechHandler->getStudyedTech(tech);
    auto text = qoFormationHelper::getFormationDesc(studied ? tech : 0, studied["Level"].num());
    ui->get<ShapeSign>("shape")->refresh();
    ui->node("noShape")->visible = !studied;
    ui->label("shapeName")->show(text.name);
    ui->label("bonus1")->show(text.bonus1);
    ui->label("bonus2")->show(text.bonus2);

    ui->button("btnShapes")->visible = !qoFunHelper::isLockNoTip(EFuncType::Tech);
    layRow({ui->node("btnShapes"), ui->node("btnAuto")}, ui->node("side")->width / 2, 14);
    std::vector<Value> shapes = kTechHandler->sortFormationList();
    // Shapes that the tech handler doesn't show are dropped before the rows are counted, so the
    // note for an empty list also appears if none but those were there.
    std::erase_if(shapes, [](auto& shape) { return !kTechHandler->isVisible(shape["TechId"].num()); });
    ui->node("noShapes")->visible = shapes.empty();
    ui->rows("studied")->fill(int(shapes.size()), [&](const Layout& row, int index) {
        // Copied into the handlers below, which are called long after the list of shapes is gone.
        int id = shapes[size_t(index)]["TechId"].num();
        row.node("used")->visible = id == tech;
        row.image("icon")->show(qoFormationHelper::iconOf(id));
        row.label("title")->show(qoTechTable[id].name);
        row.digits("level")->show(shapes[size_t(index)]["Level"].num());
        row.button("shape")->down = [this, id] {
            showFormationTip(id);
            camp->showShape(getFormationCells(id));
        };
        // Letting go undoes both things that pressing did: the tip and the cells drawn on the
        // ground.
        row.button("shape")->up = [this] {
            hideFormationTip();
            camp->showShape(nullptr);
        };
    });
}

// A new shape is told once the player has let it stand for a second.
void qoFormationWnd::announce() {
    auto badge = ui->get<qoFormationBadge>("badge");
    // Each call drops the wait before it, so of several quick moves only the last is told. Hiding
    // the node also takes a strike that is still going out of sight.
    badge->stop();
    badge->visible = false;
    badge->run().wait(1).then([this, badge = badge.get()] {
        int tech = kFormation->getTechId();
        // The shape is compared when the second is over, not when the move is made: one broken and
        // formed again within that time tells nothing. The new id is kept even if it is 0, so
        // forming the old shape later counts as new.
        if (std::exchange(lastTechId, tech) == tech) return;
        badge->visible = true;
        // For shape 0 or level 0 show() keeps the picture hidden, so a broken or unstudied shape
        // passes without a strike.
        badge->show(tech, kTechHandler->getStudyedTech(tech)["Level"].num());
    });
}

// ---- Partners

void qoFormationWnd::refreshPartners() {
    bool anyoneIsIdle = !kHeroHandler->getNoUseHeros().empty();
    for (size_t i = 0; i < locks.size(); i++) {
        int cell = BattleCells + 1 + int(i);
        locks[i]->visible = qoFormation::isLocked(cell);
        // Reads the lock set just above, so the order matters. A cell calls only if it is open and
        // empty and some hero is idle.
        calls[i]->show(anyoneIsIdle && !locks[i]->visible && !kFormation->at(cell));
    }
}

void qoFormationWnd::onCell(int cell) {
    static constexpr const char* places[] = {"攻击位", "防御位", "生存位"};
    int position = cell - BattleCells;
    // Only partners' cells can be locked, so position is 1 to 3 here: cell 11 gives 2 and reads
    // places[1]. An open cell without a hero does nothing.
    if (qoFormation::isLocked(cell))
        showBubble(fmt::format("玩家{}级开启【援军科技】援军{}", kTechHandler->getParterTechOpenLevel(position), places[position - 1]));
    else if (Value hero = kHeroHandler->getHeroByTemplateId(kFormation->at(cell))) showRankTipSingleWnd(hero, true);
}

// ---- A line-up made for him: the five strongest in the next shape, the sturdy ones in front, the next best as partners

void qoFormationWnd::onAutoFormation() {
    std::vector<Value> shapes = kTechHandler->sortFormationList();
    // With three shapes the taps give the first, second, third and then the first again. With
    // none, 0 is asked for and the count stands still, which also avoids dividing by zero.
    const bool* shape = getFormationCells(shapes.empty() ? 0 : shapes[size_t(autos++) % shapes.size()]["TechId"].num());
    // A shape without cells would leave nothing to fill, so 2001 serves instead.
    if (!shape) shape = getFormationCells(2001);

    std::vector<int> heroes;
    for (auto& hero : kHeroHandler->getSortedHeros()) heroes.push_back(hero["HeroBaseInfo"]["TemplateId"].num());
    // Parts those who fight from those left for partners: of eight heroes the first five and the
    // other three. With fewer than five everybody fights and reserve is the end.
    auto reserve = heroes.begin() + std::min<int>(int(heroes.size()), MAX_FIGHT_CELL);
    // Only those who fight are put in order, so nobody crosses over from the reserve. Lower ranks
    // come first and get the lower cells, which are nearer the front; the stable sort keeps heroes
    // of one rank in the order of strength they came in.
    std::stable_sort(heroes.begin(), reserve, [](int a, int b) {
        auto rank = [](int hero) {
            int type = qoHeroTable[hero].heroType;
            return type == EHeroType::Tili ? 0 : type;
        };
        return rank(a) < rank(b);
    });

    qoFormation::Slots slots{};
    auto next = heroes.begin();
    for (int cell = 1; cell <= BattleCells; cell++)
        if (shape[cell - 1] && next != reserve) slots[size_t(cell)] = *next++;
    for (int cell = BattleCells + 1; cell <= AllCells; cell++)
        if (!qoFormation::isLocked(cell) && reserve != heroes.end()) slots[size_t(cell)] = *reserve++;
    // Replaces the whole line-up, so whoever isn't placed here leaves it. It is saved once, not
    // cell by cell.
    kFormation->replaceSlots(slots);
    kFormation->save();
    onChange(0.15f);
}

// ---- Away

bool qoFormationWnd::onBack() {
    // During the guide the player can't leave with fewer than two heroes at work. Owning two is
    // part of the test, for with a single hero the demand couldn't be met and the window would
    // never close.
    if (g_Guide->isGuiding() && kHeroHandler->getWorkHeros().size() < 2 && kHeroHandler->getHeroCount() >= 2) {
        showBubble("请把所有武将托上阵");
        return true;
    }
    hide();
    return true;
}

void qoFormationWnd::onHide() {
    // Closed here, so that the next visit doesn't begin with the list of shapes open.
    ui->node("shapes")->visible = false;
    // The mark is cleared before the other window is called, so a later hide doesn't lead there
    // again unless open() asks for it.
    if (std::exchange(backToEmbattle, false)) showEmbattleAndRefreshItems();
}

static Kind<Reach> reach("reach", nullptr);
