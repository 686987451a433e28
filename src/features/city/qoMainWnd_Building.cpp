/*
 * Builds the houses of the city from their numbers, shows their state and answers their touches.
 * The layout makes them through the two kinds at the end, which call build; from the number it
 * finds the record with the action and the question whether something waits. refresh then works
 * out lock, news, offer and dot from the player's data, and has to run again when these change.
 * The terrace is a house with two leaders on it, and decides by the side touched which window
 * opens. Signs go before pictures when a finger falls on both, for walkers as well as for houses.
 */
#include "qoMainWnd_Building.h"
#include "base/Store.h"
#include "city.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/qoUIAnimation.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "features/activity/activity.h"
#include "features/arena/arena.h"
#include "features/cross/cross.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/equip/equip.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/gods/gods.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroSoulHallHandler.h"
#include "features/mail/mail.h"
#include "features/maze/qoMazeHandler.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/shop/shop.h"
#include "features/tavern/tavern.h"
#include "features/tech/tech.h"
#include "features/temple/temple.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/worldmap.h"
#include "qoFunHelper.h"
#include "qoLinkHelper.h"
#include "rules/common/colors.h"
#include "rules/common/constants.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "waiting.h"

// ---- What each of them is

static bool soulWaits() {
    return kHeroSoulHallHandler->hasHeroSoulHall() || kRedPointHandler->hasTargetTaskRed(ETargetTaskType::HeroSoulHall);
}
static bool templeWaits() { return kHeroFragHandler->getHeroCanTemple(); }

// A mode of all servers that the player hasn't entered today is worth a look too.
static struct {
    ECSType mode;
    EFuncType lock;
    // Kept from the last refreshCSRedState, so kuafuWaits doesn't ask the settings at each
    // refresh; a change there shows after the next call.
    bool fresh;
} modes[] = {{ECSType::Maze, EFuncType::Maze}, {ECSType::Minecross, EFuncType::MineWar}, {ECSType::Crossserver, EFuncType::CrossServer}};
void refreshCSRedState() {
    for (auto& mode : modes) mode.fresh = kSetHandler->getCSFirstRedType(mode.mode);
}
static bool kuafuWaits() {
    // The maze's own red point counts once the player's base info is there; otherwise a single
    // fresh and open mode is enough.
    if (kMazeHandler->mazeSelfBaseInfo && kMazeHandler->getMazeRed()) return true;
    for (auto& mode : modes)
        if (mode.fresh && !qoFunHelper::isLockNoTip(mode.lock)) return true;
    return false;
}

static void openSmithy() {
    if (g_IOSTSCheck) showHeroDecompose();
    else showDecomposeList();
}
static void openRank() {
    if (!g_IOSTSCheck) WS_Rank_Arena_Req();
}
static void openSoulHall() {
    // The hall's lock isn't among those that the general touch asks for, so it is asked for here,
    // with its tip.
    if (!qoFunHelper::isLockAndTip(EFuncType::HeroSoul)) showHeroSoulHall();
}

using Type = EBuildingType;
// Found by type, so the order of the rows is free. A row may lack its action or its question; both
// are tested before they are called. The terrace has neither, as it answers touches itself.
static const BuildingRecord records[] = {
    {Type::Pub, 150, showPubWnd, red<ERedPointType::Pub>},
    {Type::Bgz, -150, showShenShanListWnd, red<ERedPointType::Bgz>},
    {Type::World, -500, showWorld, red<ERedPointType::World>},
    {Type::Trial, -300, [] { kHeroTrialHandler->openHeroTrial(); }, red<ERedPointType::HeroTrial>},
    {Type::WaWa, -300, WS_Dolls_GetInfo_Req, red<ERedPointType::Wawaji>},
    {Type::Arena, 300, showArenaWnd, red<ERedPointType::Arena>},
    {Type::Shop, -600, [] { showShopWnd(); }, red<ERedPointType::Shop>},
    {Type::Legion, -664, [] { execLink("legion"); }, red<ERedPointType::Legion>},
    {Type::Worship, -600},
    {Type::God, 600, showGodWnd, godWaits},
    {Type::Tech, 600, [] { showTechWnd(ETechTab::Hero); }, red<ERedPointType::Tech>},
    {Type::Smithy, 600, openSmithy},
    {Type::Rank, 550, openRank},
    {Type::Kuafu, 550, showCrossServerList, kuafuWaits},
    {Type::Mail, 550, showMailWnd, red<ERedPointType::Mail>},
    {Type::Home, 550, [] { showHeroTempleWnd(1); }, templeWaits},
    {Type::HeroSoul, 550, openSoulHall, soulWaits},
};

const BuildingRecord* buildingConfig(EBuildingType type) {
    // The records are static, so a house may keep the pointer for as long as it lives.
    for (const BuildingRecord& record : records)
        if (record.buildingType == type) return &record;
    return nullptr;
}

// ---- A house

static bool isOneOf(int number, std::initializer_list<int> types) {
    for (int type : types)
        if (type == number) return true;
    return false;
}
// as new, until touched
static bool isAnnounced(int number) { return isOneOf(number, {Type::Legion, Type::Shop, Type::Rank, Type::Smithy}); }
// The player's id is part of the key, so each player on a device has marks of his own: player 1001
// and house 7 give BuildIngGuide1001_7. The spelling belongs to what is already stored; another
// one would make the houses look new again.
static std::string guideKey(int number) { return "BuildIngGuide" + std::to_string(g_Self->getPlayerId()) + "_" + std::to_string(number); }

static bool dropsDouble(int number) {
    auto doubles = [](EActDoubleDropType type) { return kGmActivityHandler->getGmActivityDoubleDrop(type); };
    if (number == Type::Trial) return doubles(EActDoubleDropType::HeroTrial);
    // Two modes lie behind this house, and either of them is enough.
    return number == Type::Bgz && (doubles(EActDoubleDropType::Pata) || doubles(EActDoubleDropType::Bgz));
}

static bool isSale(int number) {
    if (number != Type::Pub && number != Type::Shop) return false;
    // The first entry of the activity decides. Without one info is empty, and there is no sale.
    Value info = g_GameData["ActivityGm"][number == Type::Pub ? "DiscountBar" : "DiscountShop"][0]["GmBaseInfo"];
    return info && kGmActivityHandler->isShowTime(info["ActStartTm"].real(), info["ActEndTm"].real());
}

static bool isNew(int number) { return isAnnounced(number) && qoGameCore::getConfigValue(guideKey(number)) != "1"; }

static const char* offerOf(int number) {
    // Sales are for the pub and the shop, double drops for the trial and Bgz, so no house has
    // both, and the order here decides nothing.
    if (isSale(number)) return "image/main/scene/banner/discount.png";
    return dropsDouble(number) ? "image/main/scene/banner/double.png" : "";
}

// To be called once, before refresh, which uses the parts made here. The size of the node must be
// set already, as the parts are placed by it.
void qoBuildingCommon::build(int shown) {
    number = shown;
    config = buildingConfig(number);
    zoom = 1.05f;
    // onTouch is virtual, so the terrace gets its own answer through this same tap.
    tap = [this] { onTouch(); };
    house = make<Image>("image/main/scene/building_" + std::to_string(number) + ".png", width, height);
    // Anchor and place are the same share of the size, so the picture fills the node's box, while
    // a stretch starts near its foot.
    house->anchor = {0.5f, 0.05f};
    house->put(width / 2, height * 0.05f);
    sign = hanging = make<Node>(126, 42);
    sign->put(width / 2, height * 0.05f - 8);
    plate = make<Image>("image/main/scene/banner/banner_" + std::to_string(number) + ".png", 126, 42);
    plate->put(63, 21);
    lock = make<Image>("image/common/lock.png", 34, 34);
    lock->put(4, 24);
    mark = make<Image>("image/hero/hero_new.png", 40, 40);
    mark->put(10, 50);
    offer = make<Image>("", 40, 40);
    condition = make<Label>(TextStyle{.size = 20, .color = rgb(0xF7F0E0), .outline = 2});
    condition->put(63, 56);  // on the house itself: not on the roofs before it, and not on the street or under the menu
    conditionPlate = make<Image>();
    conditionPlate->put(63, 56);
    // Added before the text, so that the slip lies behind it.
    sign->add(conditionPlate);
    notify = make<Dot>();
    notify->put(122, 38);
    std::pair<const char*, Ref<Node>> parts[] = {
        {"plate", plate}, {"lock", lock}, {"mark", mark}, {"offer", offer}, {"condition", condition}, {"notify", notify}};
    for (auto& [name, part] : parts) {
        part->name = name;
        sign->add(part);
    }
    add(house);
    add(sign);
    if (number == Type::Kuafu) refreshCSRedState();
}

void qoBuildingCommon::stepForward() {
    // The picture leaves for the parent and takes the house's own point there. The sign stays
    // behind with the house, whose z of 1 keeps it in front of the picture.
    house->put(x, y);
    parent()->add(house);
    setZ(1);
}

// The soul hall bears no lock, and counts as open everywhere but at its door.
static EFuncType openedBy(int number) { return number == Type::HeroSoul ? EFuncType::HeroSoul : qoFunHelper::lockOfBuilding(number); }

void qoBuildingCommon::refresh() {
    EFuncType func = openedBy(number);
    // A house that no feature opens has 0 here and isn't locked.
    bool locked = func && qoFunHelper::isLockNoTip(func);
    house->grey = plate->grey = locked ? Yes : AsAbove;
    // Asked separately from locked, for the soul hall differs: grey and with its condition, but
    // without the lock.
    lock->visible = qoFunHelper::isBuildingLockNoTip(number);
    condition->visible = conditionPlate->visible = locked;
    condition->show(locked ? qoFunctionUnlockTable[func].unlockDesc : "");
    // The text must be shown before its width is read. With 8 to spare on either side, a text 100
    // wide gets a slip of 116; the picture is made anew only if that has changed.
    if (float wide = condition->width + 16; locked && conditionPlate->width != wide) {
        conditionPlate->resize(wide, 28);
        conditionPlate->show("image/common/slip.png");
    }
    mark->visible = !locked && isNew(number);
    std::string offered = offerOf(number);
    offer->visible = !offered.empty();
    // Beside the mark if there is one, else in its place: x 50 or 10. On a locked house it moves
    // up from 50 to 84, over the condition.
    offer->put(mark->x + (mark->visible ? mark->width : 0), mark->y + (locked ? 34 : 0));
    if (offer->path != offered) offer->show(offered);
    // A locked house shows no dot, and its question isn't even asked.
    notify->show(!locked && config && config->waits && config->waits());
    // More than looks: signedAt passes over a hidden sign, so it takes no touches either.
    sign->visible = opens() && !(number == Type::Rank && g_IOSTSCheck);
}

void qoBuildingCommon::onTouch() {
    // The lock comes first, so that a locked house tells its condition even if it has no action.
    if (qoFunHelper::isBuildingLockAndTip(number) || !config || !config->open) return;
    config->open();
    // The rank opens nothing while g_IOSTSCheck is set, so that touch doesn't use up its mark.
    // Elsewhere the mark goes with the refresh below.
    if (isAnnounced(number) && !(number == Type::Rank && g_IOSTSCheck)) qoGameCore::setConfigValue(guideKey(number), 1);
    refresh();
}

const qoBuildingCommon* qoBuildingCommon::signedAt(const Node& city, Point at) {
    for (auto& part : city.children())
        if (auto* house = dynamic_cast<qoBuildingCommon*>(part.get()); house && house->sign->visible && house->sign->has(at)) return house;
    return nullptr;
}

// The picture is wider than what it shows, and a finger beside the house means the next one.
bool qoBuildingCommon::press(const Touch& touch) {
    // A sign may hang over a neighbour's picture. If one is hit, its house alone takes the touch;
    // the box below matters where there is none.
    auto* meant = signedAt(*parent(), touch.at);
    // The middle 72 percent of the width and the lower 72 of the height: for a house of 200 by 100
    // that is x from 28 to 172 and y up to 72.
    bool onHouse = meant ? meant == this : Box{width * 0.14f, 0, width * 0.72f, height * 0.72f}.has(toOwn(touch.at));
    return onHouse && Button::press(touch);
}

void qoBuildingCommon::lift(const Touch& touch) {
    Button::lift(touch);
    // Ends the spring of an earlier touch, so that two don't pull at the picture together. It is
    // pressed flat at once, then shoots up a little and settles at its size after 0.26 seconds.
    house->stop();
    house->stretchX = 1.05f;
    house->stretchY = 0.95f;
    house->run().stretchTo(0.98f, 1.03f, 0.1f).ease(Out).stretchTo(1, 1, 0.16f).ease(InOut);
}

// ---- The terrace of the leaders: the arena's on the left, that of all servers on the right

class qoBuildingService : public qoBuildingCommon {
public:
    void seatLeaders();
    void refresh() override;
    void onTouch() override;
    bool press(const Touch& touch) override;
private:
    struct Leader {
        Ref<Node> stand;
        Ref<qoUIAnimation> hero;
        Ref<Label> name;
    };
    Leader seat(float x);
    static void show(const Leader& leader, int hero, const std::string& name, int office);
    // Until there is a first of all servers the terrace has no sign, and its right side opens
    // nothing.
    bool opens() const override { return bool(kCrossServerHandler->getPlayerInfoByRank(1)["PlayerBaseInfo"]); }
    Leader arena, all;
    bool left = false;  // where the finger went down
};

// His name stands at his feet and leads away from the other's, however long it is.
qoBuildingService::Leader qoBuildingService::seat(float x) {
    Leader leader{make<Node>(), make<qoUIAnimation>(), make<Label>(TextStyle{.size = 20, .outline = 2})};
    leader.stand->scale = 0.42f;  // the figure sets its own size
    leader.stand->put(width * x, height * 0.21f);
    leader.stand->add(leader.hero);
    // The left name ends 14 before the middle and the right one begins 14 after it: at a width of
    // 400 they stand at 186 and 214 and can't meet.
    leader.name->anchor.x = x < 0.5f ? 1 : 0;
    leader.name->x = width / 2 + (x < 0.5f ? -14 : 14);
    add(leader.stand);
    add(leader.name);
    return leader;
}

// Must run before the first refresh, which fills both seats.
void qoBuildingService::seatLeaders() {
    arena = seat(0.232f);
    all = seat(0.753f);
    auto halo = make<qoUIAnimation>();
    halo->refreshBone("effect/vorl/guang_guangzhu/guang_guangzhu");
    halo->play("animation", true);
    // Behind the figure, on the same stand, so it is hidden along with him.
    all.stand->add(halo, -1);
}

void qoBuildingService::show(const Leader& leader, int hero, const std::string& name, int office) {
    // A hero of 0 means that nobody holds the place; stand and name are both hidden.
    leader.stand->visible = leader.name->visible = hero;
    if (!hero) return;
    leader.hero->refreshHeroTemplateId(hero);
    // Started only if he does something else, so a refresh doesn't throw him back to the beginning
    // of the motion.
    if (leader.hero->playing() != "idle") leader.hero->play("idle", true);
    leader.name->show(name);
    leader.name->color(qoColor::getItemColor(office));
}

void qoBuildingService::refresh() {
    qoBuildingCommon::refresh();
    Value best = kCrossServerHandler->getPlayerInfoByRank(1), player = best["PlayerBaseInfo"];
    // The last four digits of the server's number are shown: 10023 becomes S23.
    std::string name = "S" + std::to_string(player["ServerId"].num() % 10000) + "-" + player["RoleName"].text();
    show(all, player["HeadId"].num(), name, best["PlayerAchieveInfo"]["OfficeQuality"].num());
    best = kRankHandler->getArenaRankData(1);
    show(arena, best["HeadId"].num(), best["RoleName"].text(), best["OfficeQuality"].num());
    bool locked = qoFunHelper::isBuildingLockNoTip(number);
    all.stand->grey = locked ? Yes : AsAbove;
    // The left leader goes by the arena's lock, the right one by the terrace's own, so one may be
    // grey without the other.
    arena.stand->grey = qoFunHelper::isBuildingLockNoTip(EBuildingType::Arena) ? Yes : AsAbove;
    constexpr float AtTheirFeet = 0.155f, AboveTheCondition = 0.265f;
    // While the terrace is locked its condition takes the place at their feet, and the names go
    // above it: at a height of 200 from 31 to 53.
    for (auto& name : {arena.name, all.name}) name->y = height * (locked ? AboveTheCondition : AtTheirFeet);
}

bool qoBuildingService::press(const Touch& touch) {
    // Kept here because onTouch isn't told where the finger was.
    left = toOwn(touch.at).x < width / 2;
    return qoBuildingCommon::press(touch);
}

void qoBuildingService::onTouch() {
    // Each side asks for its own lock with its own tip. The house's general touch isn't called, as
    // the terrace's record has no action.
    if (left) {
        if (!qoFunHelper::isBuildingLockAndTip(EBuildingType::Arena)) showArenaWorshipWnd();
    } else if (!qoFunHelper::isBuildingLockAndTip(number) && opens()) {
        showCSWorshipWnd();
    }
}

// The number in the layout's element decides which house it becomes: its pictures, its record and
// its lock all follow from it.
static Kind<qoBuildingCommon> building("building", [](qoBuildingCommon& b, const Element& e) { b.build(int(e.number("number"))); });
static Kind<qoBuildingService> leaders("leaders", [](qoBuildingService& b, const Element& e) {
    b.build(int(e.number("number")));
    b.seatLeaders();
});
