// The forge: one piece of equipment, and five ways to better it. A hero's pieces can be leafed through.
#include "base/Store.h"
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTabWnd.h"
#include "client/ui/quality.h"
#include "equip.h"
#include "features/bag/bag.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "forge.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <cmath>
#include <optional>

// ---- What all pages do

ForgePage::ForgePage(const char* file) : ui(file) { add(ui.root()); }

// hero and equip are stored before show runs, because the page's own show and slot() read them.
void ForgePage::refresh(int wearer, const Value& piece) {
    hero = wearer;
    equip = piece;
    auto* item = qoItemTable.find(equip["TemplateId"].num());
    // Without a record the page hides, so it can't go on showing the piece before.
    visible = item;
    if (!item) return echo("fail to get item record: " + equip["TemplateId"].text());
    ui.get<qoItem>("piece")->refreshEquip(equip);
    ui.get<qoItem>("piece")->setNeedTip(false);
    ui.label("title")->show(equipName(equip));
    ui.label("title")->color(qoColor::getItemColor(equip["Quality"].num()));
    show(*item);
}

Value ForgePage::slot() const { return equipSlot(hero, equip["EquipId"]); }

// Rounds up to a whole percent and stops at 99: 1 of 300 gives 0.01, so a start can be seen, and
// 300 of 300 gives 0.99, so the result never reaches 1. A need of 0 or less gives 0.
double gaugeOf(int held, int need) { return need > 0 ? std::min(std::ceil(100.0 * held / need), 99.0) / 100 : 0; }

// ---- The tabs

namespace {
// Leaving a field out switches its test off: func 0 means no lock and no mark, quality 0 sets no
// bar, and a null waits means no dot.
struct ForgeTab {
    Ref<ForgePage> (*create)();
    int func = 0, quality = 0;  // from when on it is open; a tab with a function is marked new until it has been seen
    const char* refusal = "";
    bool (*waits)(const Value& equip) = nullptr;  // its red dot
};
}
// The order must be that of EEquipForgeTab: tab n is read as forgeTabs[n - 1], and init builds the
// pages in this order too.
static const ForgeTab forgeTabs[] = {
    {createEquipDetail_Upgrade},
    {createEquipDetail_Enchant, EFuncType::GemSet, EItemQuality::Blue, "蓝色以上品质可以装备镶嵌",
     [](const Value& equip) { return kBagEquipHandler->getEquipCanEnchant(equip); }},
    {createEquipDetail_Cuilian, EFuncType::Cuilian, EItemQuality::Purple, "紫色以上品质可以装备淬炼",
     [](const Value& equip) { return kBagEquipHandler->getEquipCanCuilian(equip); }},
    {createEquipDetail_StarUp, EFuncType::EquipUpStar, EItemQuality::Purple, "紫色以上品质可以装备升星"},
    {createEquipDetail_Compose, 0, 0, "指定装备不能进行装备进阶",
     [](const Value& equip) { return kBagEquipHandler->getEquipCanJueXing(equip); }},
};

// The player's id is part of the key, so each player has marks of his own: player 12 and tab 3
// give EquipGuide12_3.
static std::string seenKey(int tab) { return "EquipGuide" + std::to_string(g_Self->getPlayerId()) + "_" + std::to_string(tab); }

// Shows one piece and the page of the current tab. present and browse change equip and then call
// selectTab, which comes through doSelectTab to showPiece; refresh fetches the piece anew and
// calls showPiece directly unless its tab has closed. Upgrade has neither function nor quality to
// meet, so it is open for any piece and serves as the way out where another tab fails.
class qoEquipDetailWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& piece, int wearer, int wanted);
private:
    bool bopen(int number) override;
    void doSelectTab() override;
    bool isOpen(int number) const;
    void showPiece();
    void refreshDetail();
    void visibleNotify();
    void browse(int step);

    std::optional<Layout> ui;
    std::vector<Ref<ForgePage>> module;
    Value equip;
    int hero = 0;
};
static Window<qoEquipDetailWnd> window("EquipDetail", FullScreen);
void showEquipDetailWnd(const Value& equip, int hero, EEquipForgeTab tab) { window.show().present(equip, hero, tab); }

// Judges the piece alone, not whether the function is unlocked. Compose goes by a nonzero
// qualityUpgradeId, so the quality in its row is never compared.
static bool suits(const Value& equip, int tab) {
    if (tab == EEquipForgeTab::Compose) return itemOf(equip).qualityUpgradeId;
    return tab == EEquipForgeTab::Upgrade || equip["Quality"].num() >= forgeTabs[tab - 1].quality;
}

// A weapon, or else armour, or else the best piece; there is one.
static Value choose(const std::vector<Value>& pieces) {
    for (int kind : {EEquipType::Weapon, EEquipType::Armor})
        for (auto& piece : pieces)
            if (itemOf(piece).subType == kind) return piece;
    return *std::ranges::max_element(pieces, {}, [](const Value& piece) { return piece["Quality"].num(); });
}

// Working heroes come before the bag, and the first hero with a fitting piece ends the search even
// if a later one has a better. False means that nothing was opened.
static bool openFirst(EEquipForgeTab tab, bool (*fits)(const Value& equip, int tab)) {
    for (auto& hero : kHeroHandler->getWorkHeros()) {
        std::vector<Value> worn;
        for (Value slot : hero["EquipList"])
            if (slot["Equip"] && fits(slot["Equip"], tab)) worn.push_back(slot["Equip"]);
        if (worn.empty()) continue;
        showEquipDetailWnd(choose(worn), heroIdOf(hero), tab);
        return true;
    }
    std::vector<Value> spare;
    for (Value piece : g_GameData["BagEquipList"])
        if (fits(piece, tab)) spare.push_back(piece);
    if (spare.empty()) return false;
    showBagWnd();
    showEquipDetailWnd(choose(spare), 0, tab);
    return true;
}

// Advice leads to a piece that it can help. Where there is none, the tab says why.
static void openEquip(EEquipForgeTab tab) {
    auto canRise = [](const Value& equip, int) { return equip["Level"].num() < g_Self->getLevel(); };
    auto any = [](const Value&, int) { return true; };
    // The second pass runs when the first has opened nothing, and takes any piece; the bag opens
    // when that finds none either.
    if (!openFirst(tab, tab == EEquipForgeTab::Upgrade ? canRise : suits) && !openFirst(tab, any)) showBagWnd();
}

static void strengthen() {  // what he wears isn't in the bag
    if (g_GameData["BagEquipList"].size()) showBagWnd();
    else openEquip(EEquipForgeTab::Upgrade);
}

static Link links[] = {
    {"equip", strengthen},
    {"equip_compose", [] { openEquip(EEquipForgeTab::Compose); }},
    {"equip_cuilian", [] { openEquip(EEquipForgeTab::Cuilian); }, EFuncType::Cuilian},
    {"equip_emchant", [] { openEquip(EEquipForgeTab::Emchant); }, EFuncType::GemSet},
    {"equip_fate", [] { openEquip(EEquipForgeTab::Upgrade); }},
    {"equip_starup", [] { openEquip(EEquipForgeTab::StarUp); }, EFuncType::EquipUpStar},
    {"equip_upgrade", [] { openEquip(EEquipForgeTab::Upgrade); }},
};

void disableXilian() {
    if (auto* forge = window.shown()) static_cast<Button&>(*findNode(forge, "btnXilian")).enabled = false;
}

void qoEquipDetailWnd::init() {
    ui = load("xkbi/equipDetail.xkbi");
    for (auto& kind : forgeTabs) {
        module.push_back(kind.create());
        // The size is read after push_back, so the pages go into page1 to page5.
        ui->node("page" + std::to_string(module.size()))->add(module.back());
    }
    initTab(*ui);
    ui->onTap("left", [this] { browse(-1); });
    ui->onTap("right", [this] { browse(1); });
    ui->onTap("getWay", [this] { kGetWayHandler->openGetWay(equip["TemplateId"].num()); });
}

// A tab that isn't open says why, and the first one shows the piece.
void qoEquipDetailWnd::present(const Value& piece, int wearer, int wanted) {
    // Stored before bopen is asked, since bopen judges the stored piece.
    equip = piece;
    hero = wearer;
    // The range is tested first because bopen uses the number as an index: 0 would read before the
    // table.
    bool known = wanted >= 1 && wanted <= EEquipForgeTab::MaxNum;
    selectTab(known && bopen(wanted) ? wanted : EEquipForgeTab::Upgrade);
    ui->get<Scroll>("sheetView")->scrollTo({});
}

static int wearerOf(const Value& equip) {
    // Compares the piece's own id, not its template, so a second piece of the same kind isn't
    // mistaken for it.
    for (Value hero : heroRoster.list())
        for (Value worn : hero["EquipList"])
            if (worn["Equip"]["EquipId"].whole() == equip["EquipId"].whole()) return heroIdOf(hero);
    return 0;
}

void qoEquipDetailWnd::refresh() {
    if (Value now = kBagEquipHandler->getItemFromHeroBagByItemId(equip["EquipId"])) {  // what has been spent can still be read
        equip = now;
        hero = wearerOf(now);  // another window may have put it on somebody, or taken it off
    }
    if (isOpen(currTab)) showPiece();
    else selectTab(EEquipForgeTab::Upgrade);
}

void qoEquipDetailWnd::showPiece() {
    // Just the current page is refreshed; the others catch up when their tab is selected.
    module[currTab - 1]->refresh(hero, equip);
    visibleNotify();
    refreshDetail();
}

void qoEquipDetailWnd::browse(int step) {
    std::vector<Value> worn = kHeroHandler->getHeroEquips(hero);
    int count = int(worn.size());
    // Also keeps the modulo below from dividing by 0.
    if (!count) return;
    auto here = std::ranges::find(worn, itemOf(equip).subType, [](const Value& slot) { return slot["EEquipType"].num(); });
    // count is added so that a step back from the first doesn't go negative: with 4 pieces, 0 - 1
    // + 4 gives 3, the last. Forward from 3, 8 % 4 gives 0.
    equip = worn[(int(here - worn.begin()) + step + count) % count]["Equip"];
    selectTab(isOpen(currTab) ? currTab : EEquipForgeTab::Upgrade);
}

void qoEquipDetailWnd::refreshDetail() {
    describePiece(*ui, equip);
    auto stars = ui->get<Stars>("stars");
    stars->visible = equip["Star"].num() > 0;
    stars->showHalves(equip["Star"].num());
    Value wearer = kHeroHandler->getHeroByTemplateId(hero)["HeroBaseInfo"];
    ui->label("wearer")->show(wearer ? qoHeroTable[hero].name : "无");
    colorByQuality(*ui->label("wearer"), wearer ? heroName(wearer).color : EItemQuality::White);
    for (auto* name : {"left", "right"}) ui->node(name)->visible = kHeroHandler->getHeroEquips(hero).size() > 1;
}

bool qoEquipDetailWnd::isOpen(int number) const {
    // A number below 1 would index before the table.
    if (number < 1) return false;
    int func = forgeTabs[number - 1].func;
    return suits(equip, number) && !(func && qoFunHelper::isLockNoTip(func));
}

// Unlike isOpen, this one tells the player why. The lock is tried first, so for a piece that fails
// both tests the tab's own refusal isn't shown.
bool qoEquipDetailWnd::bopen(int number) {
    auto& kind = forgeTabs[number - 1];
    if (!equip || (kind.func && qoFunHelper::isLockAndTip(kind.func))) return false;
    if (!suits(equip, number)) showBubble(kind.refusal);
    return suits(equip, number);
}

void qoEquipDetailWnd::doSelectTab() {
    // Marked as seen before showPiece, so that visibleNotify takes the mark away in the same go.
    if (forgeTabs[currTab - 1].func) qoGameCore::setConfigValue(seenKey(currTab), "1");
    module[currTab - 1]->present();
    showPiece();
}

void qoEquipDetailWnd::visibleNotify() {
    // Upgrade is left out: it has no lock, dot or mark.
    for (int number = EEquipForgeTab::Emchant; number <= EEquipForgeTab::MaxNum; number++) {
        auto& kind = forgeTabs[number - 1];
        std::string suffix = std::to_string(number);
        bool open = isOpen(number);
        tab(number)->grey = open ? AsAbove : Yes;
        tab(number)->alpha = open ? 1 : 0.6f;
        if (kind.waits) ui->get<Dot>("dot" + suffix)->show(open && kind.waits(equip));
        if (kind.func) ui->node("new" + suffix)->visible = open && qoGameCore::getConfigValue(seenKey(number)) != "1";
    }
}
