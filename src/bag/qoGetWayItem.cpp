/*
 * Fills a list of the ways to come by an item, and leads the player to the one he taps. showWays
 * splits them in two: campaign levels, which bring their own data in the ItemWay, and the others,
 * which are looked up by type in the sources table. A row there pairs a name with a test whether
 * the way is closed and a function that opens it. A closed way is greyed, but its tap is set all
 * the same.
 */
#include "qoGetWayItem.h"
#include "activity/activity.h"
#include "campaign/campaign.h"
#include "campaign/qoForceTables.h"
#include "core/colors.h"
#include "expedition/qoYuanzhengHandler.h"
#include "legion/legion.h"
#include "player/qoFunHelper.h"
#include "player/qoSelf.h"
#include "shop/shop.h"
#include "tavern/tavern.h"
#include "tower/qoPataHandler.h"
#include "trial/qoHeroTrialHandler.h"
#include "ui/Window.h"
#include "ui/bubble.h"
#include "worldmap/worldmap.h"

using Way = EItemGetWayType;

// Stands in the column "closed", so false means a way that is never greyed.
static bool always() { return false; }
static bool hasLegion() { return g_GameData["LegionInfo"]["LegionId"].num() > 0; }
static bool noLegion() { return !hasLegion(); }
// Asked while the list is filled, before any tap that a tip could explain; hence NoTip here, and
// the tipping variants in the functions that open something.
static bool shopClosed() { return qoFunHelper::isBuildingLockNoTip(EBuildingType::Shop); }
static bool worldClosed() { return qoFunHelper::isBuildingLockNoTip(EBuildingType::World); }
static bool trialClosed() { return qoFunHelper::isBuildingLockNoTip(EBuildingType::Trial); }
static bool tombClosed() { return qoFunHelper::isLockNoTip(EFuncType::Bgz); }
static bool towerClosed() { return qoFunHelper::isLockNoTip(EFuncType::Pata); }

// The tab is a template argument because the table holds plain function pointers, which carry no
// data. The || stops at the first lock, so a player without either gets one tip, not two.
template <int Tab> static void openShop() {
    if (qoFunHelper::isLockAndTip(EFuncType::Shop) || (Tab == EShopTab::Maze && qoFunHelper::isLockAndTip(EFuncType::Maze))) return;
    showShopWnd(Tab);
}
static void openWorld() { if (!qoFunHelper::isLockAndTip(EFuncType::World)) showWorld(); }
static void openTrial() { if (!qoFunHelper::isLockAndTip(EFuncType::Trial)) kHeroTrialHandler->openHeroTrial(); }
static void openTower() { kPataHandler->openPata(); }
static void openTomb() { kYuanzhengHandler->openYuanzheng(); }
static void openWishes() { if (!qoFunHelper::isLockAndTip(EFuncType::Activity)) showActivityWnd(EActivityType::Desire); }
static void openLegion() { hasLegion() ? showLegionSceneWnd() : showLegionNoWnd(); }

struct WaySource { int type; const char* name; bool (*closed)(); void (*open)(); };                     // without open it only tells
static constexpr WaySource sources[] = {
    {Way::GetWay_ShopNormal, "普通商店(有几率产出)", shopClosed, openShop<EShopTab::Normal>},
    {Way::GetWay_ShopShenMi, "神秘商店(有几率产出)", shopClosed, openShop<EShopTab::Mystery>},
    {Way::GetWay_ShopHonor, "荣誉商店(有几率产出)", shopClosed, openShop<EShopTab::Arena>},
    {Way::GetWay_MazeShop, "古村商店(有几率产出)", shopClosed, openShop<EShopTab::Maze>},
    {Way::GetWay_ShopWorld, "世界商店(有几率产出)", worldClosed, nullptr},
    {Way::GetWay_WishTurn, "愿望转盘(有几率产出)", always, openWishes},
    {Way::GetWay_Pub, "酒馆(有几率产出)", always, showPubWnd},
    {Way::GetWay_Yuanzheng, "摸金校尉(有几率产出)", tombClosed, openTomb},
    {Way::GetWay_YuanzhengJiFen, "摸金校尉积分(有几率产出)", tombClosed, openTomb},
    {Way::GetWay_Trial, "武将试炼(有几率产出)", trialClosed, openTrial},
    {Way::GetWay_Pata, "定军山(有几率产出)", towerClosed, openTower},
    {Way::GetWay_PataJiFen, "定军山积分(有几率产出)", towerClosed, openTower},
    {Way::GetWay_PataDiaoluo, "定军山掉落(有几率产出)", towerClosed, openTower},
    {Way::GetWay_WorldTask, "世界任务(有几率产出)", worldClosed, openWorld},
    {Way::GetWay_WorldNode, "世界资源点", worldClosed, openWorld},
    {Way::GetWay_VipGift, "VIP礼包(有几率产出)", always, showVipTequan},
    {Way::GetWay_Legionwar, "军团争霸(有几率产出)", noLegion, openLegion},
    {0, "关注最新活动动态", always, nullptr},
};

// The first match wins. A type that isn't in the table gets its last row, the general hint without
// an action, so that row has to stay last.
static const WaySource& sourceOf(int type) {
    for (auto& source : sources) if (source.type == type) return source;
    return std::end(sources)[-1];
}

// ---- Levels of the campaign

static void showLevel(const Layout& row, const ItemWay& way) {
    struct Mode { const char* name; Color color; };
    Mode mode = way.levelType == ELevelType::Elite ? Mode{"(精英)", rgb(0x8656A4)} : way.levelType == ELevelType::Nightmare ? Mode{"(噩梦)", rgb(0xC8402C)} : Mode{"(普通)", rgb(0x2F7D5B)};
    row.label("name")->show(qoForceTable.getRecordName(way.forceId));
    // Relative to where the label stands: a second run on the same row would raise it by 32 in
    // all.
    row.label("name")->y += 16;
    row.label("level")->show(qoForceSetTable.getRecordName(way.levelId));
    row.label("mode")->show(mode.name);
    row.label("mode")->color(mode.color);
    // Comes after show, since it needs the width of the text now in the label: x 100 and width 80
    // put the mode at 192.
    row.label("mode")->x = row.label("level")->x + row.label("level")->width + 12;
}

static void goToLevel(const ItemWay& way, const Award& wanted, qoBaseWnd& window) {
    if (!way.passedValue) return showBubble("关卡未开放");
    g_curFragLevelMode = way.levelType, g_curFragForceId = way.forceId, g_curFragLevelId = way.levelId;
    window.hide();
    showWarForce(way.levelType, way.forceId, EForceEnterWay::FragWay);
    // A Nightmare way ends at the force; the others go on to the level's dialog, with the award he
    // is after.
    if (way.levelType != ELevelType::Nightmare) showLevelDialog(way.levelType, way.forceId, way.levelId, wanted);
}

void showWays(Rows& rows, const std::vector<ItemWay>& ways, const Award& wanted, qoBaseWnd& window) {
    rows.fill(int(ways.size()), [&](const Layout& row, int i) {
        ItemWay way = ways[i];
        auto go = row.button("go");
        if (way.wayType == Way::GetWay_ForceAward) {
            showLevel(row, way);
            row.root()->grey = way.passedValue ? Node::AsAbove : Node::Yes;
            // Copies way and wanted, which may be gone by the time of the tap. The window is only
            // referred to and must outlive the tap.
            go->tap = [=, &window] { goToLevel(way, wanted, window); };
            return;
        }
        const WaySource& source = sourceOf(way.wayType);
        row.label("name")->show(source.name);
        row.root()->grey = source.closed() ? Node::Yes : Node::AsAbove;
        // A source without open gets no visible button; the tap below calls open without asking.
        go->visible = source.open;
        go->tap = [&source, &window] {
            window.hide();
            source.open();
        };
    });
    rows.scrollTo({});
}
