// The player's heroes by what they do, and those whom he hasn't got yet with their fragments.
#include "client/player/qoRedPointHandler.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "features/bag/bag.h"
#include "features/city/qoLinkHelper.h"
#include "features/equip/equip.h"
#include "features/hero/hero.h"
#include "features/hero/qoHeroFragHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "sections.h"
#include <fmt/core.h>

namespace {

// Two filters work together: the main tab chooses the group of heroes and the sub tab narrows it
// to a kingdom. Either choice ends in doSelectTab(), which redraws and scrolls to the start.
// refresh() fills one of three panels, picked by panel(), and then renews the notices on the main
// tabs. Cards of owned heroes lead to their details, and those of missing heroes to composing or
// to ways of getting fragments.
constexpr int subTabs = 5;  // all, then a kingdom each
// Exactly five still count as fitting; the sixth makes the line crowded.
constexpr int LineupInView = 5;

void openFragments(const Value& fragments) {
    int hero = templateOf(fragments), needed = kHeroFragHandler->getHeroComposeNeeds(hero).needFrag;
    // Having just enough is enough: with 30 needed, a Count of 30 opens composing and 29 shows
    // where to get them. The second window is given the full number needed, not the shortfall.
    if (fragments["Count"].num() >= needed) return showFragComposeWnd(fragments, ELinkType::Hero);
    showHeroGetWay(hero, {ECommonAwardType::HeroFrag, hero, needed});
}

class qoHeroListWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
    void onUpdateNotify();
private:
    void doSelectTab() override;
    void onSubBtn(int number);
    Rows& panel() const;
    void fitLineup(bool crowded);
    void showCard(const Layout& card, const Value& entry, const Value& list);

    // 1 shows all kingdoms. Higher numbers are one above the kingdom they stand for, so 3 shows
    // country 2.
    int currSubTab = 1;
    std::optional<Layout> ui;
};

Window<qoHeroListWnd> window("HeroList", FullScreen, showHeroListWnd);

void qoHeroListWnd::init() {
    ui = load("xkbi/herolist.xkbi");
    for (int i = 1; i <= subTabs; i++) ui->onTap(fmt::format("sub{}", i), [this, i] { onSubBtn(i); });
    pulse(*ui->node("new3"));
    ui->onTap("btnPreView", showHeroHandbookWnd);
    initTab(*ui);
    showCB = [this] {
        // Set before selectTab(), because the list drawn for the tab is filtered by it.
        currSubTab = 1;
        selectTab(EHeroTabType::Battle);
    };
}

void qoHeroListWnd::onSubBtn(int number) {
    currSubTab = number;
    // Called directly, so the main tab stays as it is while the kingdom changes.
    doSelectTab();
}

void qoHeroListWnd::doSelectTab() {
    // A selection made while the window is hidden draws nothing.
    if (!isShow()) return;
    for (int i = 1; i <= subTabs; i++) ui->button(fmt::format("sub{}", i))->selected = i == currSubTab;
    refresh();
    panel().scrollTo({});
}

// Those who fight have tall cards; the many others lie three to a line.
Rows& qoHeroListWnd::panel() const {
    // The three panels must keep these names, as refresh() hides the others by comparing them. The
    // tabs besides Battle and UnObtain share "heroes".
    return *ui->rows(currTab == EHeroTabType::Battle ? "lineup" : currTab == EHeroTabType::UnObtain ? "fragments" : "heroes");
}

void qoHeroListWnd::refresh() {
    Value list = listOf(heroesOf(currTab), [this](int hero) { return currSubTab == 1 || qoHeroTable[hero].country == currSubTab - 1; });
    for (const char* name : {"lineup", "heroes", "fragments"}) ui->node(name)->visible = name == panel().name;
    ui->rows("lineup")->step = list.size() > LineupInView ? 250 : 267;
    panel().fill(list, [&](const Layout& card, const Value& entry) { showCard(card, entry, list); });
    // After fill(), since it alters the cards that are in the panel by then.
    if (currTab == EHeroTabType::Battle) fitLineup(list.size() > LineupInView);
    ui->node("nobody")->visible = !list.size();
    ui->label("why")->show(currTab == EHeroTabType::UnObtain ? "此类武将已尽归帐下" : "帐下暂无此类武将");
    kRedPointHandler->refreshHero();
    onUpdateNotify();
}

// Five fill the view. With supporters among them the cards are smaller, so that the next one can be seen to follow.
void qoHeroListWnd::fitLineup(bool crowded) {
    float size = crowded ? 0.92f : 1;
    for (int i = 0; i < panel().count(); i++) {
        Node& card = *panel()[i].root();
        card.scale = size;
        // Half of the lost width goes to the left: a card 200 wide at 0.92 moves by 200 * 0.08 / 2
        // = 8. The shift is relative to the present x, so this may run only once for each placing
        // of the cards.
        card.x -= card.width * (1 - size) / 2;
    }
}

void qoHeroListWnd::showCard(const Layout& card, const Value& entry, const Value& list) {
    if (currTab == EHeroTabType::UnObtain) {
        showFragCard(card, entry);
        return card.onTap("btnTouch", [entry] { openFragments(entry); });
    }
    showHeroCard(card, OwnHero(entry), currTab);
    card.get<Dot>("dot")->show(kHeroHandler->getHeroNotify(entry));
    // Copies the entry and the list, which refresh() holds only as locals, so that the details can
    // step through the same filtered heroes.
    card.onTap("btnTouch", [this, entry, list] { showHeroDetailWnd(entry, list, currTab); });
}

void qoHeroListWnd::onUpdateNotify() {
    ui->get<Dot>("dot1")->show(kHeroHandler->getBattleHeroNotify());
    ui->get<Dot>("dot2")->show(kHeroHandler->getEntourageHeroNotify());
    // Tab 3 has a pulsing mark instead of a dot. It shows when at least one unused hero is new,
    // whatever kingdom is selected.
    ui->node("new3")->visible = listOf(heroesOf(EHeroTabType::UnUse), isNewHero).size();
    ui->get<Dot>("dot4")->show(kHeroHandler->getUnObtainHeroNotify());
}

}

void createHeroListWnd() { window.get(); }
void showHeroListWnd() { window.show().onUpdateNotify(); }

static Link links[] = {
    {"hero", showHeroListWnd},
    {"fate", showHeroListWnd},
    {"suicong", showHeroListWnd},
    {"xilian", showHeroListWnd},
};
