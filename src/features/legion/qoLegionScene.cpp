// The legion's grounds: a building for each of its features, under its badge and announcement.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "engine/Stage.h"
#include "features/city/city.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/shop/shop.h"
#include "qoLegionWnd.h"
#include "rules/common/texts.h"
#include "rules/legion/qoLegionTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <fmt/core.h>
#include <utility>

using Tech = ELegionTechType;

// ---- What each building is for

static void openWar() {
    openLegionWar();
    kLegionWarHandler->firstFight = true;
}

static bool isTooLowForDispute() { return qoFunHelper::isLockNoTip(EFuncType::LegionDispute); }  // he, not his legion

static void openDispute() {
    // Looks only at the player's own lock. The legion's level has been checked by
    // onBuildingTouch() before this runs, if the legion's data were there.
    if (isTooLowForDispute()) showBubble("玩家需要满足参赛等级，并且入公会满48小时后方可参加 诸侯纷争");
    else askLegionDispute();
}

namespace {
// One row for each building: tech decides from which legion level it is open, name finds the
// building in the layout, open runs at a tap, and waits tells whether its dot shows. A null waits
// means that the building never has a dot.
struct Feature {
    int tech;
    const char* name;
    void (*open)();
    bool (*waits)();
};
}
// The buildings keep pointers to these rows, so the table must live as long as they do. Each name
// must also be that of a building in the scene's layout, because init() looks them up by it.
static constexpr Feature features[] = {
    {Tech::LegionDispute, "dispute", openDispute, [] { return kLegionHandler->hasNotifyDispute(); }},
    {Tech::LegionBoss, "boss", showLegionBoss, [] { return kLegionHandler->hasBossAwardGet() || kLegionHandler->hasBossFight(); }},
    {Tech::Legion, "hall", showLegionMemberWnd, nullptr},
    {Tech::Treasure, "cat", showLegionLuckyCat, [] { return kLegionHandler->hasNotifyRolling(); }},
    {Tech::Bless, "bless", showLegionBless, nullptr},
    {Tech::LegionDonate, "donate", showLegionDonateWnd, nullptr},
    {Tech::LegionBattle, "war", openWar, [] { return kLegionHandler->hasNotifyLegionWar(); }},
    {Tech::DinnerOpen, "party", askLegionParty, [] { return kLegionHandler->hasNotifyDinner(); }},
    {Tech::LegionWelfare, "welfare", showLegionWelfare, [] { return kLegionHandler->hasNotifyWelfare(); }},
    {Tech::Training, "train", showLegionHeroTrain, [] { return kLegionHandler->hasNotifyTrain(); }},
};

static std::string opensAt(Tech tech) { return fmt::format("{}级军团开启", qoLegionTechTable.getUnlocak(tech)); }

// The first case that fits wins. The dinner's hours therefore stand before the level test and show
// at any legion level; for the other buildings the legion's level comes first, then the player's
// own lock for the dispute, and last the date of the next war.
static std::string noteOf(Tech tech) {
    if (tech == Tech::DinnerOpen) return "营业时间：晚19点-次日凌晨5点";
    if (!kLegionHandler->isOpen(tech)) return opensAt(tech);
    if (tech == Tech::LegionDispute && isTooLowForDispute()) return qoFunctionUnlockTable[EFuncType::LegionDispute].unlockDesc;
    int state = warState();
    // The date is shown only if the war's base info is there and its state is Unopen or Normal; in
    // other states the note is empty.
    bool atPeace = tech == Tech::LegionBattle && warBaseInfo() && (state == ELegionWarState::Unopen || state == ELegionWarState::Normal);
    return atPeace ? getDateBySecond(warBaseInfo()["ApplyStartTm"].whole()) + "开启" : "";
}

// ---- A building: <legionbuilding name="cat" text="翻滚吧宝藏" at="300,60" size="240,240"/>

class qoLegionBuilding : public Button {
public:
    void build(std::string_view caption);
    void serve(const Feature& served);
    void refresh();
    bool press(const Touch& touch) override;
private:
    void onBuildingTouch() const;
    // Null until serve() is called. refresh(), press() leading to a tap, and the tap itself rely
    // on it, so serve() has to come between the loading of the layout and the first refresh.
    const Feature* feature = nullptr;
    const Ref<Image> house = make<Image>();
    const Layout sign{"xkbi/tb_legionsign.xkbi"};
};
static Kind<qoLegionBuilding> kind("legionbuilding", [](qoLegionBuilding& building, const Element& e) { building.build(e["text"]); });

// Runs when the layout is loaded, and takes the size and name that the element has given. For a
// size of 240 by 240 the house is centred at 120, 120 and the sign is put at 120, -2, just outside
// the building's own box.
void qoLegionBuilding::build(std::string_view caption) {
    house->resize(width, height);
    house->put(width / 2, height / 2);
    house->show("image/legion/grounds/" + name + ".png");
    sign.root()->put(width / 2, height * 0.05f - 14);
    sign.image("plate")->show(fmt::format("image/legion/banner/banner_{}.png", caption));
    add(house, -1);
    hanging = sign.root();
    add(hanging, 1);  // before what the layout lets move there
    zoom = 1.04f;
}

// Keeps the address of the row, not a copy, which is why the caller must pass an element of the
// lasting table and not a temporary.
void qoLegionBuilding::serve(const Feature& served) {
    feature = &served;
    tap = [this] { onBuildingTouch(); };
}

void qoLegionBuilding::refresh() {
    // The dispute has two locks, the legion's level and the player's own; the other buildings have
    // the first alone. The same result drives the greying and the lock on the sign.
    bool open = kLegionHandler->isOpen(feature->tech) && !(feature->tech == Tech::LegionDispute && isTooLowForDispute());
    Grey closed = open ? AsAbove : Yes;
    for (auto& part : children())  // the house, and what moves there
        if (part != sign.root()) part->grey = closed;
    sign.node("plate")->grey = closed;
    sign.node("lock")->visible = !open;
    sign.label("note")->show(noteOf(feature->tech));
    // The null test must come first, since some features have no function to ask.
    sign.get<Dot>("notify")->show(feature->waits && feature->waits());
}

// The picture is larger than the house, and a finger beside it means the one behind.
bool qoLegionBuilding::press(const Touch& touch) {
    // For a size of 240 by 240, touches count from 24 to 216 across and from 0 to 168 along the
    // height. The sign is tested separately because it reaches beyond that box.
    bool onHouse = Box{width * 0.1f, 0, width * 0.8f, height * 0.7f}.has(toOwn(touch.at)) || sign.root()->has(touch.at);
    return onHouse && Button::press(touch);
}

// The level is tested only once the legion's data are there; before that the feature opens without
// this test. A feature's further conditions, such as the player's lock for the dispute, are left
// to its own open function.
void qoLegionBuilding::onBuildingTouch() const {
    if (kLegionHandler->legionDetail && !kLegionHandler->isOpen(feature->tech))
        return showBubble(fmt::format("需要军团等级{}级开启", qoLegionTechTable.getUnlocak(feature->tech)));
    feature->open();
}

// ---- The scene

// They follow a finger slowly, and stay where it leaves them: <legiongrounds name="grounds" size="1480,720" inside="1680,720">
class qoLegionGrounds : public Scroll {
    // The base class goes first, then the grounds are told to scroll to where they already are, so
    // that this target replaces whatever motion the lift has begun.
    void lift(const Touch& touch) override {
        Scroll::lift(touch);
        scrollTo(offset());
    }
};
static Kind<qoLegionGrounds> groundsKind("legiongrounds", [](qoLegionGrounds& grounds, const Element& e) {
    // The size of the content, as against the size of the view: 1680 inside 1480 leaves 200 to
    // scroll sideways. settle() comes after the resize and so works with the new size.
    Point inside = e.pair("inside");
    grounds.way = Scroll::Side;
    grounds.bounces = false;
    grounds.pace = 0.3f;
    grounds.content->resize(inside.x, inside.y);
    grounds.settle();
});

class qoLegionScene : public qoLegionWnd {
public:
    void init() override;
    void present();
    void refresh() override;
    // When the time of the war's present state has run out, asks for the war's data again, so that
    // a scene left open does not stay with an old state.
    void onSecond() override {
        if (warBaseInfo() && warTimeLeft() == 0) refreshLegionWar();
    }
private:
    std::vector<Ref<qoLegionBuilding>> Building;
    Ref<Node> announcement;
};

static Window<qoLegionScene> window("LegionScene", FullScreen, showLegionSceneWnd);
void showLegionSceneWnd() {
    if (g_Self->hasLegion()) window.show().present();
    else showLegionNoWnd();
}
void hideLegionScene() { window.hide(); }

static void openLegion() {
    hideBeStrongWnd();
    showLegionSceneWnd();
}

// Leads a link to one building: opens the scene, and if the legion's level suffices, the
// building's window over it. A player without a legion stops after the first step, as openLegion()
// has already shown him the other window.
static void openBuilding(ELegionTechType tech, void (*show)(), const char* refusal) {
    openLegion();
    if (!g_Self->hasLegion()) return;
    // Captures by value because it may run long after this function has returned. The refusal is
    // only a pointer, so callers must pass a string that lasts, as the literals in the links do.
    auto enter = [=] {
        int level = qoLegionTechTable.getUnlocak(tech);
        // The required level is put before the refusal: for level 3 and "级军团开启" the bubble says
        // "3级军团开启".
        if (kLegionHandler->level() < level) showBubble(std::to_string(level) + refusal);
        else if (window.shown()) show();  // he may have gone on while the answer was on its way
    };
    if (kLegionHandler->legionDetail) enter();
    else kLegionHandler->onceKnown = enter;  // the scene has asked for it
}

// Whoever has no legion is led to those that he may join.
template <int tech> static bool isLegionTooLow() {
    // True only if the level is known to be too low. Without a legion, or before its data have
    // come, the answer is false, and openBuilding() sorts out those cases itself.
    return g_Self->hasLegion() && kLegionHandler->legionDetail && !kLegionHandler->isOpen(tech);
}

static Link links[] = {
    {"legion", openLegion, EFuncType::Legion},
    {"legion_boss", [] { openBuilding(Tech::LegionBoss, showLegionBoss, "级军团开启军团Boss"); }, EFuncType::Legion,
     isLegionTooLow<Tech::LegionBoss>},
    {"legion_donate", [] { openBuilding(Tech::LegionDonate, showLegionDonateWnd, "级军团开启"); }, EFuncType::Legion,
     isLegionTooLow<Tech::LegionDonate>},
    {"legion_luckcat", [] { openBuilding(Tech::Treasure, showLegionLuckyCat, "级军团开启"); }, EFuncType::Legion,
     isLegionTooLow<Tech::Treasure>},
    {"legion_party", [] { openBuilding(Tech::DinnerOpen, askLegionParty, "级军团开启军团宴会"); }, EFuncType::Legion,
     isLegionTooLow<Tech::DinnerOpen>},
};

static bool isOfficer() { return kLegionHandler->myOffice() != ELegionOffice::Member; }

void qoLegionScene::init() {
    arrange("xkbi/legionscene.xkbi");
    announcement = ui->node("announcement");
    // The layout must be loaded by now. Each building gets its row here, once, before any refresh
    // can reach it.
    for (auto& feature : features) Building.emplace_back(ui->get<qoLegionBuilding>(feature.name))->serve(feature);

    auto grounds = ui->get<Scroll>("grounds");
    // Halfway between the two ends of the scrolling range. The scene starts there, and the shift
    // of the distant picture is measured from there, so it is zero at the start.
    float middle = (grounds->least().x + grounds->most().x) / 2;
    grounds->scrollTo({middle, 0});
    grounds->scrolled = [middle, grounds = grounds.get(), distant = ui->node("far")] {  // what is far moves a tenth as fast
        // At 100 beyond the middle the distant picture is shifted by 90 along with the offset,
        // which leaves 10 of apparent movement.
        distant->x = (grounds->offset().x - middle) * 0.9f;
    };
    ui->get<Pad>("anywhere")->pressed = [this](const Touch&) {
        announcement->visible = false;
        return false;  // the touch goes on to the grounds
    };

    // One button with two uses: officers edit the announcement, members unfold it or fold it
    // again.
    ui->button("notice")->down = [this] {
        if (isOfficer()) showChangeLegionSignWnd();
        else announcement->visible = !announcement->visible;
    };
    ui->onTap("changeBadge", [] {
        if (isOfficer()) showChangeLegionIconWnd();
    });
    ui->onTap("shop", [] { showShopWnd(EShopTab::Arena); });
    ui->onTap("red", [] {
        if (kLegionHandler->isOpen(Tech::Hongbao)) showLegionRed();
        else showBubble(opensAt(Tech::Hongbao));
    });
}

// The announcement is hidden before refresh(), because refresh() may open it for a first visit; in
// the other order it would vanish at once. The data are requested only if there are none yet, and
// in that case refresh() returns without drawing.
void qoLegionScene::present() {
    refreshForKing();
    announcement->visible = false;
    if (!kLegionHandler->legionDetail) WS_Legion_GetData_Req();
    refresh();
}

void qoLegionScene::refresh() {
    if (!kLegionHandler->legionDetail) return;
    qoLegionHelp::showLegion(*ui, kLegionHandler->baseInfo());
    qoLegionHelp::showLegionExp(*ui);
    ui->label("signature")->show(kLegionHandler->baseInfo()["Signature"].text());
    for (auto& building : Building) building->refresh();
    ui->node("red")->grey = kLegionHandler->isOpen(Tech::Hongbao) ? AsAbove : Yes;
    // exchange() returns the old flag and sets it in the same step, so the announcement opens by
    // itself once and not again while the flag stays set. This stands behind the test for data, so
    // the flag is not used up before there is a text to show.
    if (!std::exchange(kLegionHandler->firstOpenLegion, true)) announcement->visible = true;
    ui->get<Dot>("redWaits")->show(kLegionHandler->hasNotifyHongbao());
}
