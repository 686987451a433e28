/*
 * Fills the rows that tell where a thing comes from and makes their buttons lead there. showWays
 * splits the ways in two: campaign levels are drawn by showLevel and followed by goToLevel,
 * everything else by showSource and goToSource, which look up its line in the sources table. A
 * level relies on passedValue, which must be set before the rows are filled; a source asks for its
 * lock when it is drawn and again when it is tapped. Both paths hide the window before they open
 * the target.
 */
#include "qoGetWayItem.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "features/activity/activity.h"
#include "features/campaign/campaign.h"
#include "features/city/qoFunHelper.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/guide/qoGuide.h"
#include "features/legion/legion.h"
#include "features/shop/shop.h"
#include "features/tavern/tavern.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "features/worldmap/worldmap.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/colors.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "rules/worldmap/qoWorldTables.h"
#include <fmt/core.h>

using Way = EItemGetWayType;
static constexpr float AboveNote = 14;  // a name with a second line below it

// The tab is a template argument so that each shop becomes a plain function that fits
// WaySource::open. The maze tab checks a lock of its own, since its line in the table names only
// that of the shop.
template <int Tab> static void openShop() {
    if (Tab != EShopTab::Maze || !qoFunHelper::isLockAndTip(EFuncType::Maze)) showShopWnd(Tab);
}
static void openTrial() { kHeroTrialHandler->openHeroTrial(); }
static void openTower() { kPataHandler->openPata(); }
static void openTomb() { kYuanzhengHandler->openYuanzheng(); }
static void openWorld() {
    for (auto* name : {"GodLevelUp", "God"}) hideWindow(name);
    showWorld();
}
static void openWishes() {
    if (!qoFunHelper::isLockAndTip(EFuncType::Activity)) showActivityWnd(EActivityType::Desire);
}

struct WaySource {
    int type;
    const char *name, *icon;
    void (*open)();  // without it the row only tells
    int lock = 0;    // the feature that must be open
};
// The line with type 0 must stay last: sourceOf falls back to it for a type that no other line
// has.
static constexpr WaySource sources[] = {
    {Way::GetWay_ShopNormal, "普通商店(有几率产出)", "shangDian", openShop<EShopTab::Normal>, EFuncType::Shop},
    {Way::GetWay_ShopShenMi, "神秘商店(有几率产出)", "shangDian", openShop<EShopTab::Mystery>, EFuncType::Shop},
    {Way::GetWay_ShopHonor, "荣誉商店(有几率产出)", "jingJiChang", openShop<EShopTab::Arena>, EFuncType::Shop},
    {Way::GetWay_MazeShop, "古村商店(有几率产出)", "guCun", openShop<EShopTab::Maze>, EFuncType::Shop},
    {Way::GetWay_ShopWorld, "世界商店(有几率产出)", "shiJie", nullptr, EFuncType::World},
    {Way::GetWay_WishTurn, "愿望转盘(有几率产出)", "huoDong", openWishes},
    {Way::GetWay_Pub, "酒馆(有几率产出)", "jiuGuan", showPubWnd},
    {Way::GetWay_Yuanzheng, "摸金校尉(有几率产出)", "moJinXiaoWei", openTomb, EFuncType::Bgz},
    {Way::GetWay_YuanzhengJiFen, "摸金校尉积分(有几率产出)", "moJinXiaoWei", openTomb, EFuncType::Bgz},
    {Way::GetWay_Trial, "武将试炼(有几率产出)", "fengHuoTai", openTrial, EFuncType::Trial},
    {Way::GetWay_Pata, "定军山(有几率产出)", "dingJunShan", openTower, EFuncType::Pata},
    {Way::GetWay_PataJiFen, "定军山积分(有几率产出)", "dingJunShan", openTower, EFuncType::Pata},
    {Way::GetWay_PataDiaoluo, "定军山掉落(有几率产出)", "dingJunShan", openTower, EFuncType::Pata},
    {Way::GetWay_WorldTask, "世界任务(有几率产出)", "shiJie", openWorld, EFuncType::World},
    {Way::GetWay_WorldNode, "世界资源点", "nongTian", openWorld, EFuncType::World},
    {Way::GetWay_VipGift, "VIP礼包(有几率产出)", "vipexp", showVipTequan},
    {Way::GetWay_Legionwar, "军团争霸(有几率产出)", "junTuan", showLegionSceneWnd, EFuncType::Legion},
    {0, "关注最新活动动态", "huoDong", nullptr},
};

// The legion war asks for membership here, not for the lock in its line; goToSource still checks
// that lock.
static bool isClosed(const WaySource& source) {
    return source.type == Way::GetWay_Legionwar ? !g_Self->hasLegion() : qoFunHelper::isLockNoTip(source.lock);
}

// What still keeps the player from the thing, or else where in the source it is
static std::string noteOn(const ItemWay& way, const WaySource& source) {
    // The first obstacle wins: a player who lacks both the VIP level and the player level reads
    // only about the VIP level.
    if (way.fromVip > g_Self->getVipLevel()) return fmt::format("VIP{}起出售", way.fromVip);
    if (way.fromLevel > g_Self->getLevel()) return fmt::format("玩家达到{}级后出售", way.fromLevel);
    if (way.wayType == Way::GetWay_MazeShop && qoFunHelper::isLockNoTip(EFuncType::Maze))  // it opens after the shops
        return qoFunctionUnlockTable[EFuncType::Maze].unlockDesc;
    if (isClosed(source)) return source.type == Way::GetWay_Legionwar ? "需加入军团" : qoFunctionUnlockTable[source.lock].unlockDesc;
    // Reached only when nothing stands in the way. What levelId means depends on the kind: a world
    // node, a trial, a floor of the tower or a VIP level.
    switch (way.wayType) {
    case Way::GetWay_ShopWorld: return "在世界地图上寻访商人";
    case Way::GetWay_WorldNode: return qoWorldNodeTable[way.levelId].name + "等处";
    case Way::GetWay_Trial: return qoHeroTrialBaseTable[way.levelId].name;
    case Way::GetWay_PataDiaoluo: return fmt::format("第{}层翻牌可得", way.levelId);
    case Way::GetWay_VipGift: return fmt::format("VIP{}可购买", way.levelId);
    }
    return "";
}

static const WaySource& sourceOf(int type) {
    for (auto& source : sources)
        if (source.type == type) return source;
    return std::end(sources)[-1];
}

static void showSource(const Layout& row, const ItemWay& way) {
    auto& source = sourceOf(way.wayType);
    row.image("icon")->show("image/icon/fun/" + std::string(source.icon) + ".jpg");
    row.label("name")->show(source.name);
    // goToSource calls open without a check, so a line that has none must not offer the button.
    row.node("go")->visible = source.open;
    row.root()->grey = isClosed(source) ? Node::Yes : Node::AsAbove;
    std::string note = noteOn(way, source);
    // Without a note the name stays where the layout put it. The shift below is relative, so it
    // counts on a row in its original place: done twice it would move the name by 28.
    if (note.empty()) return;
    row.label("name")->y += AboveNote;
    row.label("level")->show(note);
}

static void goToSource(const ItemWay& way, qoBaseWnd& window) {
    auto& source = sourceOf(way.wayType);
    window.hide();
    // VIP gifts open at the level that sells them. The function in their table line is not called
    // from here, but it keeps their button visible.
    if (way.wayType == Way::GetWay_VipGift) showVipTequanOf(way.levelId);
    else if (!qoFunHelper::isLockAndTip(source.lock)) source.open();
}

// ---- Levels of the campaign

static void showLevel(const Layout& row, const ItemWay& way) {
    struct Mode {
        const char* name;
        Color color;
        int func;
    };
    // Whatever is neither elite nor nightmare is shown as normal.
    Mode mode =
        way.levelType == ELevelType::Elite ? Mode{"(精英)", rgb(0x8656A4), EFuncType::EliteLevel}
        : way.levelType == ELevelType::Nightmare
            ? Mode{"(噩梦)", rgb(0xC8402C), EFuncType::NightmareLevel}
            : Mode{"(普通)", rgb(0x2F7D5B), EFuncType::NormalLevel};
    row.image("icon")->show(qoIconHelper::getLockIconPath(mode.func));
    row.label("name")->show(qoForceTable.getRecordName(way.forceId));
    row.label("name")->y += AboveNote;
    row.label("level")->show(qoForceSetTable.getRecordName(way.levelId));
    row.label("mode")->show(mode.name);
    row.label("mode")->color(mode.color);
    // Placed by the width of the level's name, so that text has to be set first.
    row.label("mode")->x = row.label("level")->x + row.label("level")->width + 12;
    row.root()->grey = way.passedValue ? Node::AsAbove : Node::Yes;
}

static void goToLevel(const ItemWay& way, const Award& wanted, qoBaseWnd& window) {
    // The window stays open here, so the player can pick another source.
    if (!way.passedValue) return showBubble("关卡未开放");
    // Written before showWarForce, so whatever runs under that call already finds the new level
    // here.
    g_curFragLevelMode = way.levelType;
    g_curFragForceId = way.forceId;
    g_curFragLevelId = way.levelId;
    window.hide();
    showWarForce(way.levelType, way.forceId, EForceEnterWay::FragWay);
    // One that drops the whole piece adds nothing to its fragments: sweeps that waited for them would never end.
    Award sought = way.itemType == wanted.type ? wanted : Award();
    // A nightmare level leads only as far as its force; no level dialog opens on top.
    if (way.levelType != ELevelType::Nightmare) showLevelDialog(way.levelType, way.forceId, way.levelId, sought);
}

void showWays(Rows& rows, const std::vector<ItemWay>& ways, const Award& wanted, qoBaseWnd& window) {
    rows.fill(int(ways.size()), [&](const Layout& row, int i) {
        // Copied because the tap comes later, when the caller's vector may be gone: the windows
        // pass a temporary or a local one.
        ItemWay way = ways[i];
        bool level = way.wayType == Way::GetWay_ForceAward;
        if (level) showLevel(row, way);
        else showSource(row, way);
        // The way and the wanted award are captured by value, the window by reference, so it must
        // live as long as its rows.
        row.onTap("go", [=, &window] {
            if (g_Guide->isGuiding()) return;
            if (level) goToLevel(way, wanted, window);
            else goToSource(way, window);
        });
    });
}
