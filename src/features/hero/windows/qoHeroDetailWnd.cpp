// One of the player's heroes: he stands on the left with what he wears, and a tab for each way to grow lies on the right.
#include "base/Store.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "detail.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/lineup/qoFormation.h"
#include "rules/hero/bonds.h"
#include "sections.h"
#include <fmt/core.h>

namespace {

// What the window must know of a tab: how to make its panel, which function unlocks it (0 for
// none) and whether a hero has something to do there. Without waits the tab has no red dot.
struct Page {
    Ref<HeroPanel> (*create)();
    EFuncType lock = 0;
    bool (*waits)(const OwnHero& hero) = nullptr;  // its red dot
    bool announced = false;                        // marked as new until the player has seen it
};
// The order is that of the tab numbers, which start at 1, so tab n is pages[n - 1] and its nodes
// are called page, dot and new with n behind.
constexpr Page pages[EHeroDetailTab::Max] = {
    {createHeroDetailDetailPanel},
    {createHeroDetailSkillPanel, 0, [](auto& hero) { return kHeroHandler->getHeroCanskillUp(hero.entry); }},
    {createHeroDetailJuexingPanel, 0, [](auto& hero) { return kHeroHandler->getHeroCanJuxingUp(hero.entry); }},
    {createHeroDetailWnd_StarupPanel, 0, [](auto& hero) { return kHeroFragHandler->getHeroCanStarUp(hero.id); }},
    {createHeroFateDetailPanel, EFuncType::Fate, nullptr, true},
    {createHeroDetailXiliangPanel, EFuncType::HeroRefresh, [](auto& hero) { return kHeroHandler->getHeroCanXiLian(hero.entry); }},
    {createHeroDetailWnd_KnowledgePanel, EFuncType::Knowledge, [](auto& hero) { return kHeroHandler->getHeroCanKnowledge(hero.entry); }},
    {createHeroPartnerDetailPanel, EFuncType::Follower, [](auto& hero) { return kHeroHandler->getHeroCanParners(hero.entry); }, true},
};

bool isLocked(const Page& page) { return page.lock && qoFunHelper::isLockNoTip(page.lock); }
// Kept apart by player and tab: player 7 who has seen tab 5 gets "HeroGuide7_5".
std::string seenKey(int tab) { return fmt::format("HeroGuide{}_{}", g_Self->getPlayerId(), tab); }

// present() and refresh() set the hero and his list, then redraw() fills the fixed panels, settles
// which tabs can be seen and selects one. Of the pages only the selected one is filled, in
// doSelectTab(), so the others may still hold an earlier hero.
class qoHeroDetailWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void onHide() override { hideHeroEquipSlotTips(); }
    void present(const Value& shown, const Value& list, EHeroTabType section, EHeroDetailTab chosen = 0);
    int heroId() const { return hero.id; }
    // Changes only what the panel shows; the hero kept here stays as he was, so the next redraw
    // brings back his real level.
    void preview(int level, int exp, int need) { layerBase->showLevel(level, exp, need); }
private:
    // Tells the player why a tab is locked, which isLocked() must not do, as it runs at each
    // redraw.
    bool bopen(int number) override { return !pages[number - 1].lock || !qoFunHelper::isLockAndTip(pages[number - 1].lock); }
    void doSelectTab() override;
    void selectShowHero(int index);
    void redraw(int chosen);
    void visibleNotify();

    OwnHero hero;
    Value heroDescList;
    EHeroTabType heroType = EHeroTabType::Battle;
    int curIndex = 0;
    std::optional<Layout> ui;
    Ref<HeroPanel> layerAvatar = createHeroDetailAvatarPanel();
    Ref<LevelPanel> layerBase = createHeroDetailBasePanel();
    std::vector<Ref<HeroPanel>> module;
};

Window<qoHeroDetailWnd> window("HeroDetail", FullScreen);

void qoHeroDetailWnd::init() {
    ui = load("xkbi/heroDetail.xkbi");
    ui->node("layerAvatar")->add(layerAvatar);
    ui->node("layerBase")->add(layerBase);
    for (auto& page : pages) {
        module.push_back(page.create());
        // The panel is already in the vector, so the first one goes to page1.
        ui->node(fmt::format("page{}", module.size()))->add(module.back());
    }
    ui->onTap("btnLeft", [this] { selectShowHero(curIndex - 1); });
    ui->onTap("btnRight", [this] { selectShowHero(curIndex + 1); });
    for (const char* arrow : {"btnLeft", "btnRight"}) sway(*ui->node(arrow), 3);
    // These belong to the two announced pages, so another announced page would need its mark here
    // too.
    for (const char* mark : {"new5", "new8"}) pulse(*ui->node(mark));
    initTab(*ui);
}

int placeOf(const Value& heroes, int id) {
    for (int i = 0; i < heroes.size(); i++)
        if (templateOf(heroes[i]) == id) return i;
    return -1;
}

void qoHeroDetailWnd::present(const Value& shown, const Value& list, EHeroTabType section, EHeroDetailTab chosen) {
    hero = OwnHero(shown);
    heroDescList = list;
    heroType = section;
    // Without a hero the state is stored but nothing is drawn.
    if (!shown) return;
    kHeroHandler->isNewHero.erase(hero.id);
    ui->node("btnLeft")->visible = ui->node("btnRight")->visible = list.size() > 1;
    curIndex = placeOf(list, hero.id);
    // A chosen tab of 0 keeps the current one, which is how the arrows go through the heroes
    // without leaving a tab.
    redraw(chosen ? int(chosen) : currTab);
    // The card belonged to what the previous hero wears.
    hideHeroEquipSlotTips();
}

void qoHeroDetailWnd::selectShowHero(int index) {
    if (!heroDescList) return;
    int count = heroDescList.size();
    if (!count) return hide();
    // Goes round at both ends: with five heroes, 5 leads to 0 and -1 to 4. This also covers a hero
    // who isn't in the list, whose index is -1.
    curIndex = index >= count ? 0 : index < 0 ? count - 1 : index;
    present(heroDescList[curIndex], heroDescList, heroType);
}

void qoHeroDetailWnd::refresh() {
    hero = hero.again();
    // He may be gone since the window opened, and then there is nothing left to show.
    if (!hero.entry) return hide();
    Value listed = Value::list(), now = heroesOf(heroType);
    // Those who have left the section drop out, and newcomers aren't added until the window is
    // opened again.
    for (Value entry : heroDescList)  // in the order of the list that he was opened from: who grows takes nobody's place
        if (int place = placeOf(now, templateOf(entry)); place >= 0) listed.add(now[place]);
    heroDescList = listed;
    curIndex = placeOf(heroDescList, hero.id);
    redraw(currTab);
}

void qoHeroDetailWnd::redraw(int chosen) {
    ui->image("ground")->show(hallPicture("terrace", hero.record().country));
    layerAvatar->refresh(hero);
    layerBase->refresh(hero);
    // Must run before the tab is chosen, because the test below reads the visibility that it sets.
    visibleNotify();
    // A tab that is hidden or locked for this hero gives way to the first one, as does the
    // partners' tab when the table has no entry for him.
    bool offered =
        tab(chosen)->visible && !isLocked(pages[chosen - 1]) && (chosen != EHeroDetailTab::Partner || qoHeroServantTable.find(hero.id));
    selectTab(offered ? chosen : int(EHeroDetailTab::Detail));
}

// The row ends with the first tab that is still locked, so that the player sees what comes next.
void qoHeroDetailWnd::visibleNotify() {
    bool ended = false;
    for (int number = 1; auto& page : pages) {
        bool locked = isLocked(page);
        bool suits = number != EHeroDetailTab::Partner || (hero && hero.aptitude() != ERarityType::B);
        setTabVisible(number, suits && !ended);
        tab(number)->grey = locked ? Yes : AsAbove;
        tab(number)->alpha = locked ? 0.7f : 1;
        if (page.waits) ui->get<Dot>(fmt::format("dot{}", number))->show(page.waits(hero));
        if (page.announced) ui->node(fmt::format("new{}", number))->visible = !locked && qoGameCore::getConfigValue(seenKey(number)) != "1";
        // Set after the tab has been shown, so the locked one itself stays in sight. If 6 is the
        // first locked tab, it appears grey, while 7 and 8 are hidden.
        ended |= locked;
        number++;
    }
}

// Filling the page and marking it as seen belong together: the "new" mark goes at once, and the
// stored 1 keeps visibleNotify() from showing it again.
void qoHeroDetailWnd::doSelectTab() {
    module[currTab - 1]->refresh(hero);
    if (!pages[currTab - 1].announced) return;
    ui->node(fmt::format("new{}", currTab))->visible = false;
    qoGameCore::setConfigValue(seenKey(currTab), 1);
}

}

void showHeroDetailWnd(const Value& hero, const Value& heroList, EHeroTabType section, EHeroDetailTab tab) {
    window.show().present(hero, heroList, section, tab);
}

// The first of those who fight whom that could help now, or else the first of the line-up; none when it is empty.
static Value openHero(EHeroDetailTab tab, bool (*waits)(const OwnHero& hero) = nullptr) {
    // A tab brings its own test, so the one passed in counts only for tab 0. A page without a test
    // leaves the first hero chosen.
    if (tab) waits = pages[tab - 1].waits;
    Value heroes = heroesOf(EHeroTabType::Battle), chosen = heroes[0];
    // Runs backwards so that the last match written is the foremost one: if heroes 1 and 3 could
    // use help, 1 remains.
    for (int i = kFormation->getWorkingHeroCount() - 1; waits && i >= 0; i--)  // partners follow them
        if (waits(OwnHero(heroes[i]))) chosen = heroes[i];
    if (chosen) showHeroDetailWnd(chosen, heroes, EHeroTabType::Battle, tab);
    // Handed back so that a caller can open a further window for the same hero on top.
    return chosen;
}

static void openLevel() {
    // A hero counts as able to rise while his level is below the player's.
    auto mayRise = [](const OwnHero& hero) { return hero.level < g_Self->getLevel(); };
    if (Value hero = openHero(0, mayRise)) showHeroDetailAddExpWnd(hero);
}

static void openFashion() {
    auto hasFashions = [](const OwnHero& hero) { return !hero.record().fashionList.empty(); };
    if (Value hero = openHero(0, hasFashions)) showHeroFashionWnd(hero["HeroBaseInfo"]["TemplateId"].num());
}

// The names by which other places lead here. Entries with a function type are tied to its lock;
// the others have none.
static Link links[] = {
    {"hero_fashion", openFashion},
    {"hero_fate", [] { openHero(EHeroDetailTab::Fate); }, EFuncType::Fate},
    {"hero_levelup", openLevel},
    {"hero_phase", [] { openHero(EHeroDetailTab::Phase); }},
    {"hero_skill", [] { openHero(EHeroDetailTab::Skill); }},
    {"hero_star", [] { openHero(EHeroDetailTab::StarUp); }},
};

// 0 stands for no hero and means that the window isn't open.
int heroInDetail() { return window.shown() ? window.shown()->heroId() : 0; }

void previewHeroLevel(int level, int exp, int need) {
    // Without the window there is no panel to change, and the preview is simply dropped.
    if (auto* detail = window.shown()) detail->preview(level, exp, need);
}
