// Picks one of the player's heroes for somebody else. Who asks says whom to leave out, who doesn't fit, and what becomes of the choice.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTabWnd.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/lineup/qoFormation.h"
#include "rules/hero/growth.h"
#include "sections.h"
#include <algorithm>
#include <tuple>

namespace {

// Each opening function describes its request as a Purpose, and one window serves them all.
// present() stores it and selects a starting tab; refresh() leaves out the excluded heroes, greys
// those with an obstacle and ties the choice to each card. A tap then either runs the choice or
// shows the obstacle as a bubble. The choice may send a request, open another window or hand the
// id back to the asker.
struct Purpose {
    E_HeroSelWnd_usefor usefor = -1;
    // These heroes don't appear at all, unlike those with an obstacle, who stay visible in grey.
    std::vector<int> cannotSelList;
    Function<void(const OwnHero& hero)> choose;
    // An empty text means that the hero fits. As a plain function pointer it takes only lambdas
    // that capture nothing; by default everybody fits.
    const char* (*obstacle)(const OwnHero& hero) = [](const OwnHero&) { return ""; };
};

class qoHeroSelectWnd : public qoTabWnd {
public:
    void init() override;
    void present(const Purpose& wanted);
    void refresh() override;
private:
    void doSelectTab() override;

    Purpose purpose;
    Ref<Rows> heroes;
};

Window<qoHeroSelectWnd> window("HeroSelect", Dark);

void qoHeroSelectWnd::init() {
    Layout ui = load("xkbi/heroSelectwnd.xkbi");
    heroes = ui.rows("heroes");
    heroes->empty = ui.node("nobody");
    initTab(ui);
    // A change to the heroes may make the list outdated, so the window closes. This also ends the
    // choice of a partner, which by itself only sends a request.
    on(Event_Update_Hero, [this] { hide(); });
}

void qoHeroSelectWnd::present(const Purpose& wanted) {
    // Copied before the tab is selected, because the drawing reads it and the opening functions
    // pass a temporary.
    purpose = wanted;
    selectTab(purpose.usefor == E_HeroSelWnd_usefor::E_Partner ? EHeroTabType::UnUse : EHeroTabType::Battle);
}

void qoHeroSelectWnd::doSelectTab() {
    refresh();
    heroes->scrollTo({});
}

void qoHeroSelectWnd::refresh() {
    // Nobody has asked yet, so there is nothing to draw.
    if (!purpose.choose) return;
    Value list = listOf(heroesOf(currTab), [this](int hero) { return !std::ranges::count(purpose.cannotSelList, hero); });
    // Compared from left to right: FV decides, aptitude breaks a tie, and level breaks the next.
    // (900, 5, 40) comes before (900, 5, 38).
    auto worth = [](const OwnHero& hero) { return std::tuple(hero.info["FV"].num(), hero.aptitude(), hero.level); };
    // Only partners are sorted, strongest first; other purposes keep the order of listOf().
    if (purpose.usefor == E_HeroSelWnd_usefor::E_Partner)
        list.sort([&](const Value& a, const Value& b) { return worth(OwnHero(a)) > worth(OwnHero(b)); });
    heroes->fill(list, [this](const Layout& card, const Value& entry) {
        showHeroCard(card, OwnHero(entry), currTab);
        std::string obstacle = purpose.obstacle(OwnHero(entry));
        card.root()->grey = obstacle.empty() ? AsAbove : Yes;
        // The card keeps its own copies, so the tap doesn't depend on the window's purpose, which
        // the next request replaces.
        card.onTap("btnTouch", [choose = purpose.choose, obstacle, entry] {
            if (obstacle.empty()) choose(OwnHero(entry));
            else showBubble(obstacle);
        });
    });
}

void handBack(const Picked& picked, const OwnHero& hero) {
    // Hidden before the asker is told, so that if he opens this window again it isn't closed
    // straight afterwards.
    window.hide();
    picked(hero.id);
}

}

void showHeroSelectSwapEquip(const Value& hero) {
    // The hero is left out himself, as he can't swap with himself. No obstacle is given, so all
    // the others can be chosen.
    window.show().present(
        {E_HeroSelWnd_usefor::E_SwapEquip, {templateOf(hero)}, [hero](const OwnHero& other) { showHeroSwapWnd(other.entry, hero); }});
}

void showHeroSelectPartner(int slot, int hero) {
    window.show().present(
        {E_HeroSelWnd_usefor::E_Partner,
         {hero},
         [=](const OwnHero& partner) { WS_Hero_PutOnPartner_Req(slot, hero, partner.id); },
         [](const OwnHero& partner) { return kFormation->isInFormation(partner.id) ? "上阵的武将不能担任随从" : ""; }});
}

void showHeroSelect(const Picked& picked) {
    window.show().present(
        {E_HeroSelWnd_usefor::E_SelHero,
         {},
         [picked](const OwnHero& hero) { handBack(picked, hero); },
         [](const OwnHero& hero) { return hero.level < LevelToReset ? "武将达到10级以上才可回炉" : ""; }});
}

void showHeroSelectChuangong(const Picked& picked, const std::vector<int>& except) {
    window.show().present({E_HeroSelWnd_usefor::E_SelChuangong, except, [picked](const OwnHero& hero) { handBack(picked, hero); },
                           [](const OwnHero& hero) { return hero.record().rarity < ERarityType::A ? "良将不可以进行传功操作" : ""; }});
}

void hideHeroSelect() { window.hide(); }
